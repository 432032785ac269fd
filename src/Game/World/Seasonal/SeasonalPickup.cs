using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Props;

namespace Orvo.Game.World.Seasonal;

/// <summary>Something of the season that the player gets by driving into it. It needs a collider or a trigger.</summary>
public class SeasonalPickup : Component
{
    /// <summary>Whether a gentle touch is enough.</summary>
    public bool UseLowVelocity { get; set; } = true;

    /// <summary>Sent when the player's own car has touched it. Other players' games tell what they take.</summary>
    public event Action<CarTag>? Collected;

    protected CollisionHandler Handler { get; private set; } = null!;

    public void CollectBy(CarTag car) => Collected?.Invoke(car);

    protected override void OnWake()
    {
        Handler = Object.GetOrAdd<CollisionHandler>();
        // A reset time of 0: the thing never returns to its place by itself.
        (Handler.OnlyForLocalPlayer, Handler.ResetTime, Handler.CrashSound, Handler.CountsAsDestruction) = (true, 0, false, false);
    }

    protected override void OnEnabled()
    {
        Handler.OnCarHighVelocity += CollectBy;
        if (UseLowVelocity) Handler.OnCarLowVelocity += CollectBy;
    }

    protected override void OnDisabled()
    {
        Handler.OnCarHighVelocity -= CollectBy;
        Handler.OnCarLowVelocity -= CollectBy;
    }
}
