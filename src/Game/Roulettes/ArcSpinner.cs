namespace Orvo.Game.Roulettes;

/// <summary>
/// How a heavy wheel turns: it follows a hand, goes on when it is thrown, and once it knows where to stop it runs out to exactly that place.
/// Places are turns, clockwise; speeds are turns a second.
/// </summary>
internal sealed class ArcSpinner
{
    /// <summary>The speed at which the wheel turns while it waits to hear where to stop.</summary>
    private const float Waiting = 1.1f;

    /// <summary>How quickly a thrown wheel comes to its waiting speed, per second.</summary>
    private const float Loss = 0.5f;

    /// <summary>The speed that a wheel loses each second when it is not told where to stop.</summary>
    private const float Friction = 0.55f;

    /// <summary>Seconds that the wheel takes at least to run out.</summary>
    private const float LeastLanding = 3.6f;

    /// <summary>A hand that has rested on the wheel for more than this many seconds holds it, and no longer throws it.</summary>
    private const float SecondsToHold = 0.08f;

    private Phase phase;
    // The speed before the hand's last movement.
    private float speedBefore;
    // Seconds for which the hand has rested on the wheel.
    private float rested;
    // Seconds for which the wheel has cruised, and has to at least.
    private float cruised, leastCruise;
    // Seconds since its landing began.
    private float landed;
    // The plan for its landing: from where, how far, and in how many seconds.
    private float from, distance, duration;
    // Where it has to stop, as a part of a turn; null until that is known.
    private float? target;
    // Whether the hand has moved the wheel since the last step.
    private bool isLed;

    private enum Phase { Rest, Held, Rolling, Cruising, Landing }

    /// <summary>The wheel's place. It goes on beyond a whole turn.</summary>
    public float Value { get; private set; }
    public float CurrentSpeed { get; private set; }

    /// <summary>Whether the wheel was thrown. Then it stops only where it is told to.</summary>
    public bool IsSpinning => phase is Phase.Cruising or Phase.Landing;

    /// <summary>Sent when the wheel stands where it was told to.</summary>
    public event Action? SpinCompleted;

    /// <summary>A hand turns the wheel by some turns in some seconds.</summary>
    public void Lead(float turns, float seconds)
    {
        if (IsSpinning) return;
        (phase, rested, isLed, speedBefore) = (Phase.Held, 0, true, CurrentSpeed);
        Value += turns;
        // The hand's own speed, without its trembling.
        CurrentSpeed = Maths.Lerp(CurrentSpeed, turns / MathF.Max(seconds, 0.001f), MathF.Min(1, seconds * 18));
    }

    /// <summary>The hand lets go.</summary>
    public void LetGo()
    {
        if (phase != Phase.Held) return;
        phase = Phase.Rolling;
        // In its last frame the hand moved for a part of the time only, so the speed before that counts if it was greater.
        if (isLed && speedBefore * CurrentSpeed >= 0 && MathF.Abs(speedBefore) > MathF.Abs(CurrentSpeed)) CurrentSpeed = speedBefore;
    }

    /// <param name="duration">Seconds before it may begin to run out.</param>
    public void StartSpin(float speed, float duration)
    {
        (phase, CurrentSpeed) = (Phase.Cruising, speed);
        (leastCruise, cruised, target) = (duration, 0, null);
    }

    /// <summary>Tells the wheel where to stop, as a part of a turn.</summary>
    public void SetTargetValue(float value) => target = value;

    /// <summary>Lets the wheel run out wherever that is: nothing was won, or nobody looks at it any more.</summary>
    public void StopSpin()
    {
        if (IsSpinning) phase = Phase.Rolling;
    }

    /// <summary>Puts the wheel at once where it would stop.</summary>
    /// <returns>False if the wheel does not spin, or has not been told where to stop.</returns>
    public bool FinishImmediately()
    {
        if (!IsSpinning || target is null) return false;
        if (phase == Phase.Cruising) BeginLanding();
        End();
        return true;
    }

    public void Step(float time)
    {
        switch (phase)
        {
            case Phase.Held:
                // A hand that rests holds the wheel. In a long frame it may have moved all the same.
                if (!isLed) rested += time;
                isLed = false;
                if (rested > SecondsToHold) CurrentSpeed *= MathF.Exp(-12 * time);
                break;
            case Phase.Rolling:
                CurrentSpeed = Maths.MoveTowards(CurrentSpeed, 0, Friction * time);
                Value += CurrentSpeed * time;
                if (CurrentSpeed == 0) phase = Phase.Rest;
                break;
            case Phase.Cruising:
                cruised += time;
                CurrentSpeed += (MathF.CopySign(Waiting, CurrentSpeed) - CurrentSpeed) * (1 - MathF.Exp(-Loss * time));
                Value += CurrentSpeed * time;
                if (target is not null && cruised >= leastCruise) BeginLanding();
                break;
            case Phase.Landing:
                landed += time;
                var left = 1 - MathF.Min(1, landed / duration);
                Value = from + distance * (1 - left * left * left);
                CurrentSpeed = 3 * distance * left * left / duration;
                if (left == 0) End();
                break;
        }
    }

    // Plans the last turns, from the present speed to a stop at the right place.
    private void BeginLanding()
    {
        // The wheel begins its landing at three times the mean speed, hence the threes here and in Step.
        var speed = MathF.Abs(CurrentSpeed);
        var way = Maths.Repeat((target!.Value - Value) * MathF.Sign(CurrentSpeed), 1);
        way += MathF.Ceiling(MathF.Max(0, speed * LeastLanding / 3 - way));
        (phase, landed) = (Phase.Landing, 0);
        (from, distance, duration) = (Value, way * MathF.Sign(CurrentSpeed), 3 * way / speed);
    }

    private void End()
    {
        (phase, CurrentSpeed, Value) = (Phase.Rest, 0, from + distance);
        SpinCompleted?.Invoke();
    }
}

/// <summary>Winds a wheel up before it is let go. The longer it is wound, the faster it runs.</summary>
internal sealed class ArcTensioner
{
    private const float SecondsToFull = 1.1f;

    /// <summary>How far the wheel is wound back at most, in turns.</summary>
    private const float Reach = 0.11f;

    // How quickly the tension grows now, per second.
    private float climbing;

    public bool IsPulling { get; private set; }

    /// <summary>0 to 1.</summary>
    public float Tension { get; private set; }

    /// <summary>What the winding adds to the wheel's place. A fully wound wheel trembles.</summary>
    public float Offset => -Reach * Tension * (2 - Tension) + (IsPulling && Tension == 1 ? 0.0022f * MathF.Sin((float)Clock.RealTime * 70) : 0);

    public void StartPull() => (IsPulling, Tension, climbing) = (true, 0, 0);

    /// <returns>The tension that it had.</returns>
    public float StopPull()
    {
        var reached = Tension;
        (IsPulling, Tension) = (false, 0);
        return reached;
    }

    public void Step(float time)
    {
        if (!IsPulling) return;
        climbing = Maths.Lerp(climbing, 1 / SecondsToFull, MathF.Min(1, time * 6));
        Tension = MathF.Min(1, Tension + climbing * time);
    }
}
