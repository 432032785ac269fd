using Orvo.Online.Rooms;

namespace Orvo.Game.Match.SkillsTests;

// Whoever was away missed what the others changed into.
public sealed partial class SkillsTest
{
    public override void OnReconnect()
    {
        UpdateListOfCars();
        foreach (var car in listOfCars)
            if (!car.IsMine && car.Owner is { IsInactive: false } owner) View.Call(owner, SyncDataAfterReconnectRequest);
    }

    [Remote]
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
