using Orvo.Online.Rooms;

namespace Orvo.Game.World.Machines;

/// <summary>
/// Keeps the switches of a machine alike for everybody in the room. Each client sees for itself who stands on them; the master has the last word, and
/// tells it also to those who come later. What moves on and on goes by <see cref="Match.MapClock"/> and needs no word.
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

    private void Tell(bool changed)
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
