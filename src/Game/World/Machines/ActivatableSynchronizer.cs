using Orvo.Online.Rooms;

namespace Orvo.Game.World.Machines;

/// <summary>
/// Keeps the switches of a machine alike for everybody in the room, also for players who come later: what the master sees counts. Parts that move
/// without end follow <see cref="Match.MapClock"/>, and need no messages.
/// </summary>
public sealed class ActivatableSynchronizer : NetworkComponent
{
    private Trigger[] switches = [];

    protected override void OnStart()
    {
        switches = [.. Object.GetInChildren<Trigger>(hidden: true)];
        foreach (var one in switches) one.OnStateChanged += Tell;
        View.Client.RoomJoined += Ask;
        Ask();
    }

    protected override void OnDestroyed() => View.Client.RoomJoined -= Ask;

    private void Ask()
    {
        if (View.Client is { InRoom: true, LocalPlayer.IsMaster: false }) View.Call(To.Master, RequestStatesFromMaster);
    }

    private void Tell(bool _)
    {
        if (View.Client is { InRoom: true, LocalPlayer.IsMaster: true }) Tell(To.Others);
    }

    private void Tell(Receivers to) => View.Call<object[]>(to, SetActivatablesStateOnClient, [.. switches.Select(static one => (object)one.IsActive)]);

    [Remote(IsQuestion = true)]
    private void RequestStatesFromMaster(CallInfo info)
    {
        if (View.Client.LocalPlayer.IsMaster) Tell(info.Sender);
    }

    [Remote(From = Caller.Master)]
    private void SetActivatablesStateOnClient(object[] states)
    {
        if (states.Length != switches.Length) return;
        for (var i = 0; i < states.Length; i++)
            if (states[i] is bool state) switches[i].IsActive = state;
    }
}
