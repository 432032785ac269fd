namespace Orvo.Engine.Animation;

/// <summary>Turns a head towards a target; back and neck help as far as their share goes.</summary>
public sealed class HeadAim
{
    /// <summary>Degrees by which the head turns at most.</summary>
    private const float Aside = 75, Up = 45;

    public required Transform Body { get; init; }

    /// <summary>From the lowest bone to the head, with the share of the turn that each takes.</summary>
    public required (Transform Bone, float Share)[] Bones { get; init; }
    public Transform? Target { get; set; }
    /// <summary>0 to 1. It is multiplied by the weight of the whole body, which <see cref="Solve"/> is given.</summary>
    public float Weight { get; set; } = 1;

    /// <summary>The head stays as it is, for a camera that sits in it.</summary>
    public bool IsFixed { get; set; }

    public void Solve(float weight)
    {
        weight *= Weight;
        if (Target is not { } target || weight <= 0 || IsFixed) return;
        var head = Bones[^1].Bone;
        var (way, now) = (Body.DirectionToLocal(target.Position - head.Position), Body.DirectionToLocal(head.Forward));
        if (way.LengthSquared() < 1e-6f) return;
        // The nearer the neck comes to its limit, the less it goes on turning.
        var aside = Soft(Maths.DeltaAngle(Heading(now), Heading(way)), Aside) * weight;
        var up = Soft(Pitch(way) - Pitch(now), Up) * weight;
        foreach (var (bone, share) in Bones)
        {
            var yaw = Maths.AxisAngle(Body.Up, aside * share);
            var pitch = Maths.AxisAngle(Vector3.Transform(Body.Right, yaw), up * share);
            bone.Rotation = pitch * yaw * bone.Rotation;
        }
    }

    private static float Heading(Vector3 way) => MathF.Atan2(way.X, way.Z) * Maths.ToDegrees;
    private static float Pitch(Vector3 way) => -MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length()) * Maths.ToDegrees;

    private static float Soft(float angle, float most) => most * MathF.Tanh(angle / most);
}
