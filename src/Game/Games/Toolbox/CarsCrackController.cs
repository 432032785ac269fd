using Orvo.Game.Match.Cars;

namespace Orvo.Game.Games.Toolbox;

/// <summary>Tells whom the player rams with the front of his car, once for each blow. It is a part of his car.</summary>
public sealed class CarsCrackController : Component
{
    private const float SecondsOfBlow = 0.7f;

    /// <summary>When each car was last touched.</summary>
    private readonly Dictionary<LerpCar, double> last = [];

    public Signal<LerpCar> CarCrackedOtherCarLocally { get; } = new();

    protected override void OnWake() => Object.Get<LerpCar>()!.OnCrackedOtherCar += Hear;
    protected override void OnDestroyed() => Object.Get<LerpCar>()?.OnCrackedOtherCar -= Hear;

    private void Hear(LerpCar other)
    {
        var isSame = last.TryGetValue(other, out var before) && Clock.Time - before < SecondsOfBlow;
        last[other] = Clock.Time;
        if (!isSame) CarCrackedOtherCarLocally.Raise(other);
    }
}
