using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>Lies on the road with the crown: a player who drives into it wears the crown.</summary>
public sealed class CrownTrigger : Component
{
    protected override void OnTriggerEnter(Collider other) => Take(other);

    // A car that had to wait for the crown may already stand in it when the wait is over.
    protected override void OnTriggerStay(Collider other) => Take(other);

    private static void Take(Collider other)
    {
        if (!CarTag.IsCar(other, out var tag) || tag.LerpCar is not { IsMine: true, TimeWaitCrown: <= 0, Owner: { } owner }) return;
        // The last argument: the crown was not stolen from afar.
        if (GameManager.Instance?.currentGameMode is PartyMode { gameState: GameState.Started, Holder: null, MayAct: true } mode)
            mode.View.Call(To.All, GameMode.SetNewOwner, owner, mode.View.Client.ServerTime, false);
    }
}
