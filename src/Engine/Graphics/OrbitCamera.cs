using Orvo.Engine.Physics;

namespace Orvo.Engine.Graphics;

/// <summary>A circle around the target: metres above it, and metres away from it along the ground.</summary>
public record struct Orbit(float Height, float Radius);

/// <summary>A value that players turn: by an input that lasts, or directly.</summary>
/// <param name="range">The usual range of the value; null lets it grow without end.</param>
public sealed class CameraAxis(float speed, (float Low, float High)? range = null)
{
    private float value;

    public float Value
    {
        get => value;
        set => this.value = (Limits ?? range) is var (low, high) ? Math.Clamp(value, low, high) : value;
    }

    /// <summary>A range that holds in place of the usual one while it is set.</summary>
    public (float Low, float High)? Limits { get; set; }

    /// <summary>-1 to 1 as from a stick: turns at full speed for as long as it lasts.</summary>
    public float Input { get; set; }

    /// <summary>How much the value changes in a second at full input.</summary>
    public float Speed { get; set; } = speed;

    internal void Update(float time) => Value += Input * Speed * time;
}

/// <summary>Circles its target on three orbits, low, middle and high, and smoothly between them.</summary>
public sealed class OrbitCamera : VirtualCamera
{
    /// <summary>Heading around the target in degrees; 0 stands behind it. It goes on beyond a full turn.</summary>
    public CameraAxis X { get; } = new(speed: 180);

    /// <summary>0 is the lowest orbit, 1 the highest.</summary>
    public CameraAxis Y { get; } = new(speed: 1, range: (0, 1)) { Value = 0.5f };

    /// <summary>From the highest to the lowest.</summary>
    public Orbit[] Orbits { get; } = [new(4.5f, 1.75f), new(2.5f, 5), new(0.5f, 4)];

    /// <summary>Layers that must not hide the target: the camera comes nearer until nothing of them stands between.</summary>
    public int Obstacles { get; set; }

    /// <summary>How far it goes from what it looks at to its place on the orbit: 1 is all the way.</summary>
    public float Share { get; set; } = 1;

    /// <summary>Turns at once, without regard to time: by degrees around the target, and by a part of the way from the lowest orbit to the highest.</summary>
    public void Turn(float degrees, float height)
    {
        X.Value += degrees;
        Y.Value += height;
    }

    protected override Vector3? Stand()
    {
        if (Follow?.Object.Alive() is null) return null;
        X.Update(Clock.RealFrameTime);
        Y.Update(Clock.RealFrameTime);
        var place = PlaceAt(X.Value, Y.Value);
        return Clear(LookAt?.Object.Alive() is null ? place : Vector3.Lerp(LookAt.Position, place, Share));
    }

    /// <summary>Where it would stand with these values if nothing were in its way. It needs something to follow.</summary>
    public Vector3 PlaceAt(float x, float y)
    {
        // Through all three orbits, rounder than straight lines between them.
        var (high, middle, low) = (Orbits[0], Orbits[1], Orbits[2]);
        var height = Through(low.Height, middle.Height, high.Height, y);
        var radius = Through(low.Radius, middle.Radius, high.Radius, y);
        var heading = Maths.AxisAngle(Vector3.UnitY, x);
        var axes = Binding == Binding.World ? Quaternion.Identity : Maths.AxisAngle(Vector3.UnitY, Maths.ToAngles(Axes).Y);
        return Follow!.Position + Vector3.Transform(new Vector3(0, height, -radius), axes * heading);
    }

    private Vector3 Clear(Vector3 place)
    {
        // The camera takes up some room itself.
        const float Eye = 0.2f;
        if (Obstacles == 0 || LookAt?.Object.Alive() is null) return place;
        var way = place - LookAt.Position;
        return PhysicsWorld.SphereCast(LookAt.Position, Eye, way, way.Length(), out var hit, Obstacles)
            ? LookAt.Position + Vector3.Normalize(way) * Math.Max(hit.Distance, Eye)
            : place;
    }

    private static float Through(float low, float middle, float high, float t)
    {
        var handle = 2 * middle - (low + high) / 2;
        return (1 - t) * (1 - t) * low + 2 * (1 - t) * t * handle + t * t * high;
    }
}
