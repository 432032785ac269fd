namespace Orvo.Engine.Graphics;

/// <summary>Something large in the middle of a scene: a camera goes round it from one shot to the next, and never through.</summary>
/// <param name="place">Its middle on the ground, and which way it looks.</param>
/// <param name="half">Half its width and half its length.</param>
public sealed class Island(Transform place, Vector2 half)
{
    /// <summary>Metres that a camera keeps away from its walls.</summary>
    private const float Room = 0.5f;

    public Transform Place { get; } = place;

    /// <summary>Metres from its middle to where a camera may pass, in this direction, in radians.</summary>
    internal float Shore(float heading)
    {
        var (sin, cos) = MathF.SinCos(heading);
        return Math.Min((half.X + Room) / Math.Max(MathF.Abs(sin), 1e-4f), (half.Y + Room) / Math.Max(MathF.Abs(cos), 1e-4f));
    }
}

/// <summary>A camera's way round an island, which it keeps in sight as much as at both ends of the way.</summary>
internal sealed class IslandWalk
{
    private const int Checks = 24;

    private readonly Island island;
    private readonly Spot from;
    private readonly float detour;

    /// <summary>How far round the island the way leads, in radians; negative for the other direction.</summary>
    private float sweep;

    public IslandWalk(Island island, Vector3 position, Quaternion rotation, Vector3 goal, Quaternion goalRotation)
    {
        this.island = island;
        from = Read(position, rotation);
        var to = Read(goal, goalRotation);
        sweep = Wrap(to.Heading - from.Heading);
        // The way leads round outside the island. Only its ends may lie nearer: where a camera stands there is room.
        for (var i = 1; i < Checks; i++)
        {
            var t = (float)i / Checks;
            var missing = island.Shore(from.Heading + sweep * t) - Maths.Lerp(from.Radius, to.Radius, t);
            detour = Math.Max(detour, missing / Hill(t));
        }
    }

    /// <summary>How far round it goes: 1 is to the other side.</summary>
    public float Turn => MathF.Abs(sweep) / MathF.PI;

    /// <summary>Where the camera is after a share of the way to a goal, which may move meanwhile.</summary>
    public (Vector3 Position, Quaternion Rotation) At(Vector3 goal, Quaternion goalRotation, float share)
    {
        var to = Read(goal, goalRotation);
        // When the goal passes the far side of the island meanwhile, the camera goes on in the same direction and does not turn back.
        sweep += Wrap(to.Heading - from.Heading - sweep);
        var heading = from.Heading + sweep * share;
        var radius = Maths.Lerp(from.Radius, to.Radius, share) + detour * Hill(share);
        var place = new Vector3(MathF.Sin(heading) * radius, Maths.Lerp(from.Height, to.Height, share), MathF.Cos(heading) * radius);
        var look = heading + MathF.PI + from.Aside + Wrap(to.Aside - from.Aside) * share;
        var pitch = Maths.Lerp(from.Pitch, to.Pitch, share);
        return (island.Place.PointToWorld(place), island.Place.Rotation * Maths.FromAngles(pitch * Maths.ToDegrees, look * Maths.ToDegrees, 0));
    }

    /// <summary>The detour's share at each point of the way: 0 at both ends, 1 in the middle.</summary>
    private static float Hill(float t) => 4 * t * (1 - t);

    private static float Wrap(float angle) => MathF.IEEERemainder(angle, MathF.Tau);

    private Spot Read(Vector3 position, Quaternion rotation)
    {
        var place = island.Place.PointToLocal(position);
        var direction = Vector3.Transform(Vector3.UnitZ, Quaternion.Inverse(island.Place.Rotation) * rotation);
        var heading = MathF.Atan2(place.X, place.Z);
        return new Spot(heading, new Vector2(place.X, place.Z).Length(), place.Y,
            Wrap(MathF.Atan2(direction.X, direction.Z) - heading - MathF.PI), -MathF.Asin(Math.Clamp(direction.Y, -1, 1)));
    }

    /// <param name="Aside">How far the eye is turned away from the island's middle.</param>
    private readonly record struct Spot(float Heading, float Radius, float Height, float Aside, float Pitch);
}
