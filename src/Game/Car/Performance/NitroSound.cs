/*
 * While its car is alive, tells one sound each frame whether nitro is wanted; being disabled stops
 * that sound.
 */
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Performance;

/// <summary>The hiss of burning nitro.</summary>
public sealed class NitroSound : Component
{
    private SeatSound? sound;

    public Tarvo_CarControllerV3? _carController;

    public bool IsValidCondition => _carController is { WantsNitro: true };

    protected override void OnFrame()
    {
        if (_carController.Alive() is not { } car) return;
        // Made on the first frame with a living car, then kept, even if _carController changes.
        sound ??= new SeatSound(Object, "event:/Cars/Nitro", "event:/Cars/NitroInside");
        sound.Keep(IsValidCondition, car);
    }

    protected override void OnDisabled() => sound?.Stop();
}
