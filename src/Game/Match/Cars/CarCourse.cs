namespace Orvo.Game.Match.Cars;

/// <summary>
/// Estimates where another player's car is by now. Its owner's last message is already old: since then the car is taken to have
/// braked and turned as it did before.
/// </summary>
public sealed class CarCourse
{
    /// <summary>Harder than any tyre holds, in metres per second squared: the car hit something, and will not go on that way.</summary>
    private const float Hardest = 20;
    /// <summary>Seconds of silence after which a car is taken to slow down.</summary>
    private const float SlowsAfter = 0.45f;
    /// <summary>Seconds that it then takes to stop.</summary>
    private const float SecondsToStop = 0.8f;
    /// <summary>Seconds after which nobody can say where the car is.</summary>
    private const double LostAfter = 2;
    /// <summary>Seconds for which a driver is taken to go on turning the wheel.</summary>
    private const float SecondsOfSteering = 0.2f;
    /// <summary>The most seconds between two messages that still tell how the car braked and turned.</summary>
    private const double LongestGap = 0.7;
    /// <summary>A car that gets this many metres further between two messages than it could drive was put somewhere else.</summary>
    private const float Leap = 2;

    private CarState last;
    private double sentAt;
    /// <summary>By how much the car's speed and spin changed in each second.</summary>
    private Vector3 change, spinChange;

    /// <summary>A message has come.</summary>
    public bool IsKnown { get; private set; }

    /// <summary>The car has been silent for so long that its player's connection must be cut or his game over.</summary>
    public bool IsLost(double time) => time - sentAt > LostAfter;

    /// <summary>Takes in a message. Returns whether the car drove there from its last place; false for the first message, and when it was put elsewhere.</summary>
    public bool Hear(in CarState state, double sent)
    {
        var between = sent - sentAt;
        // Between two messages the car may have been somewhat faster than both of them say.
        var drove = IsKnown && Vector3.Distance(state.Position, last.Position)
            < Leap + 1.3f * Math.Max(state.Velocity.Length(), last.Velocity.Length()) * (float)between;
        (change, spinChange) = IsKnown && between is > 0.01 and < LongestGap
            ? ((state.Velocity - last.Velocity) / (float)between, (state.Spin - last.Spin) / (float)between) : default;
        if (change.Length() > Hardest) change = spinChange = Vector3.Zero;
        (last, sentAt, IsKnown) = (state, sent, true);
        return drove;
    }

    /// <summary>A silent car is taken to slow down and stop. Turns its seconds of silence into the seconds at its old speed that would take it as far.</summary>
    internal static float SecondsDriven(double silence)
    {
        var age = (float)Math.Clamp(silence, 0, SlowsAfter + SecondsToStop);
        var fade = Math.Max(age - SlowsAfter, 0);
        return age - fade * fade / (2 * SecondsToStop);
    }

    public BodyMotion At(double time)
    {
        var age = (float)Math.Clamp(time - sentAt, 0, SlowsAfter + SecondsToStop);
        var fade = Math.Max(age - SlowsAfter, 0);
        var seconds = SecondsDriven(age);
        var pace = 1 - fade / SecondsToStop;
        // Braking ends when the car stands; it doesn't drive the car backwards.
        var braking = Vector3.Dot(last.Velocity, change);
        if (braking < 0 && last.Velocity.LengthSquared() < -braking * seconds) (seconds, pace) = (last.Velocity.LengthSquared() / -braking, 0);
        // A driver who turns the wheel goes on turning it for a moment.
        var steered = Math.Min(seconds, SecondsOfSteering);
        var turn = last.Spin * seconds + spinChange * (steered * (seconds - steered / 2));
        return new BodyMotion(
            last.Position + (last.Velocity + change * (seconds / 2)) * seconds,
            BodyMotion.Turned(last.Rotation, turn),
            (last.Velocity + change * seconds) * pace,
            (last.Spin + spinChange * steered) * pace);
    }
}
