namespace Orvo.Engine.Graphics;

/// <summary>
/// An upright pillar of the world in which a camera sees only a share of whatever <see cref="MeshRenderer.GivesWay"/>. So a single tree can fade,
/// although it is drawn in one piece with its whole street. Its shadow stays.
/// </summary>
/// <param name="Extents">Half its size each way. Its ground is round, or oval.</param>
/// <param name="Turn">Degrees around its axis.</param>
/// <param name="Presence">From 0 to 1: the share that is left.</param>
public readonly record struct Gap(Vector3 Middle, Vector3 Extents, float Turn, float Presence)
{
    /// <summary>How many of them a camera can have.</summary>
    public const int Most = 8;

    private Matrix4x4 Pose => Maths.Pose(Middle, Maths.FromAngles(0, Turn, 0), Extents);

    internal bool Meets(in Bounds thing) => new Bounds(-Vector3.One, Vector3.One).Transformed(Pose).Meets(thing);

    /// <summary>From the world into the pillar, whose half size is 1 there; w is its presence.</summary>
    internal Matrix4x4 ToShader()
    {
        Matrix4x4.Invert(Pose, out var inside);
        inside.M44 = Presence;
        return inside;
    }
}
