using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Looks;

/// <summary>A ghost that rides on a car. Often, when the car sets off, it is startled and flutters up from its seat.</summary>
public sealed class GhostController : Component
{
    // Seconds that a fright lasts; metres by which the ghost leaps in it, and by which it always bobs.
    private const float Fright = 1.6f, Leap = 0.2f, Bob = 0.012f;

    private Tarvo_CarControllerV3? _carController;
    private float _timer, sinceFright = Fright;
    private bool wasSettingOff;

    /// <summary>The visible part, which moves while the object itself stays on its seat.</summary>
    public Transform _visual = null!;

    /// <summary>Kilometres an hour from which the car has set off.</summary>
    public int _speedThreshold = 4;

    /// <summary>Seconds in which nothing startles it again.</summary>
    public float _cooldownTime = 6;

    /// <summary>How often it is startled when the car sets off, in percent.</summary>
    public int _animationChance = 75;

    public bool CanPlay() => Draw.Int(0, 100) <= _animationChance;

    protected override void OnFrame()
    {
        _carController ??= Object.GetInParents<Tarvo_CarControllerV3>();
        Float();
        if (_timer > 0)
        {
            _timer -= Clock.FrameTime;
            return;
        }
        var isSettingOff = _carController is { gearDirection: 1, currentGear: 0, gasInput: > 0.5f } car && car.Speed >= _speedThreshold;
        // One draw for each time, however many frames it lasts.
        if (isSettingOff && !wasSettingOff && CanPlay()) (_timer, sinceFright) = (_cooldownTime, 0);
        wasSettingOff = isSettingOff;
    }

    private void Float()
    {
        sinceFright = MathF.Min(sinceFright + Clock.FrameTime, Fright);
        var fear = MathF.Sin(MathF.PI * MathF.Sqrt(sinceFright / Fright));
        var time = (float)Clock.Time;
        _visual.LocalPosition = new Vector3(0, Bob * (1 + MathF.Sin(time * 2)) + Leap * fear, 0);
        // It leans back, and shivers as it comes down.
        _visual.LocalAngles = new Vector3(-24 * fear, 10 * MathF.Sin(time * 0.7f) + 20 * fear * MathF.Sin(time * 24), 0);
    }
}
