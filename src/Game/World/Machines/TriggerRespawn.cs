using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Routes;
using Orvo.Game.People;

namespace Orvo.Game.World.Machines;

/// <summary>Brings back the player's car, or the player on foot, from where neither can stay.</summary>
public sealed class TriggerRespawn : Component
{
    /// <summary>Seconds between two rescues. A second one at once would put the car farther back than needed.</summary>
    private const double Rest = 0.5;

    private double restsUntil;

    /// <summary>The sound of a rescue.</summary>
    public string? Audio { get; set; }

    protected override void OnTriggerEnter(Collider other) => Bring(other);
    protected override void OnTriggerStay(Collider other) => Bring(other);

    private void Bring(Collider other)
    {
        if (Clock.Time < restsUntil) return;
        var car = CarTag.GetCarTagFromCollider(other) is { LerpCar.IsMine: true } own ? own : null;
        var avatar = other.Object.Get<LerpCharacter>() is { IsLocal: true, IsWalking: true } walker ? walker : null;
        if (car is null && avatar is null) return;
        restsUntil = Clock.Time + Rest;
        if (Audio is not null) Sound.Play(Audio, Transform.Position);
        car?.Object.Get<RespawnSystem>()?.Respawn();
        avatar?.Respawn();
    }
}
