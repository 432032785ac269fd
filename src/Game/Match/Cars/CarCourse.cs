namespace Orvo.Game.Match.Cars;

/// <summary>
/// Where another player's car is by now. What its owner told is already old: since then the car has braked and turned on as it did before.
/// </summary>
public sealed class CarCourse
{
    /// <summary>Harder than any tyre holds, in metres per second squared: the car hit something, and will not go on that way.</summary>
    private const float Hardest = 20;
    /// <summary>Seconds after which a car that is no longer heard of slows down, and within which it comes to rest.</summary>
    private const float Trust = 0.45f, Fading = 0.8f;
    /// <summary>Seconds between two messages that still belong together.</summary>
    private const double Together = 0.7;

    private CarState last;
    private double sentAt;
    private Vector3 change;

    public bool IsKnown { get; private set; }

    public void Hear(in CarState state, double sent)
    {
        var between = sent - sentAt;
        change = IsKnown && between is > 0.01 and < Together ? (state.Velocity - last.Velocity) / (float)between : Vector3.Zero;
        if (change.Length() > Hardest) change = Vector3.Zero;
        (last, sentAt, IsKnown) = (state, sent, true);
    }

    public BodyMotion At(double time)
    {
        var age = (float)Math.Clamp(time - sentAt, 0, Trust + Fading);
        var fade = Math.Max(age - Trust, 0);
        // The same way, driven ever slower.
        var driven = age - fade * fade / (2 * Fading);
        var pace = 1 - fade / Fading;
        // Brakes end at a stand and do not turn the car back.
        var braking = Vector3.Dot(last.Velocity, change);
        if (braking < 0 && last.Velocity.LengthSquared() < -braking * driven) (driven, pace) = (last.Velocity.LengthSquared() / -braking, 0);
        var turn = last.Spin.Length() * driven;
        return new BodyMotion(
            last.Position + (last.Velocity + change * (driven / 2)) * driven,
            turn < 1e-4f ? last.Rotation : Quaternion.CreateFromAxisAngle(Vector3.Normalize(last.Spin), turn) * last.Rotation,
            (last.Velocity + change * driven) * pace,
            last.Spin * pace);
    }
}
