using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

/// <summary>The glass of one mirror, shown while the player looks out of the car: its part of what <see cref="RearView"/> films.</summary>
public sealed class MirrorGlass : Component
{
    /// <summary>How far the mirror in the cabin sees to the side and up, as a share of the way back.</summary>
    private const float CabinReach = 0.3f;
    /// <summary>The same for a mirror on a door.</summary>
    private const float DoorReach = 0.19f;
    /// <summary>How far such a mirror looks to its own side, as a share of the way back; the one in the cabin looks straight back.</summary>
    private const float DoorTurn = 0.23f;

    private const int Corners = 24;
    /// <summary>How far the glass fills its corners: 2 is an ellipse, and more comes nearer to a rectangle.</summary>
    private const float Squareness = 4.5f;

    private Vector2 size;

    /// <summary>Puts it where a body part of the car has a mirror. Its shape follows from that, so this comes before it is first shown.</summary>
    public void Place(TRS place)
    {
        size = new Vector2(place.scale.x, place.scale.y);
        Transform.SetLocalPose(place.position, place.rotation);
    }

    protected override void OnWake()
    {
        Object.Layer = GameLayers.CarOther;
        Object.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (Shape(), RearView.Glass, Shadows.Off));
    }

    private Mesh Shape()
    {
        var side = Transform.LocalPosition.X;
        var isDoor = MathF.Abs(side) > size.X;
        var (middle, reach) = isDoor ? (MathF.Sign(side) * DoorTurn, DoorReach) : (0, CabinReach);
        var (positions, uv, triangles) = (new Vector3[Corners], new Vector2[Corners], new List<int>());
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            var at = new Vector2(Square(cos), Square(sin));
            positions[i] = new Vector3(at * size / 2, 0);
            uv[i] = RearView.At(middle + at.X * reach, at.Y * reach * size.Y / size.X);
            if (i > 1) triangles.AddRange([0, i, i - 1]);
        }
        var normals = Enumerable.Repeat(-Vector3.UnitZ, Corners).ToArray();
        return new Mesh { Name = "Mirror", Positions = positions, Normals = normals, Uv = uv, Triangles = [[.. triangles]] };

        static float Square(float part) => MathF.Sign(part) * MathF.Pow(MathF.Abs(part), 2 / Squareness);
    }
}
