using Orvo.Online.Rooms;

namespace Orvo.Game.Match.SkillsTests;

// After a lost connection: the player has missed which cars the others changed into, and they which one he did.
public sealed partial class SkillsTest
{
    public override void OnReconnect()
    {
        AskOthers(SyncDataAfterReconnectRequest);
        if (localPlayerCar.Alive() is { } car) View.Call(To.Others, ChangingRemotePlayersCar, car.Skin.IdCar);
    }

    [Remote(IsQuestion = true)]
    private void SyncDataAfterReconnectRequest(CallInfo info)
    {
        if (localPlayerCar.Alive() is { } car) View.Call(info.Sender, SyncDataAfterReconnectResponse, car.Skin.IdCar);
    }

    [Remote]
    private void SyncDataAfterReconnectResponse(string id, CallInfo info)
    {
        UpdateListOfCars();
        ChangingRemotePlayersCar(id, info);
    }
}
