using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.NPC;

/// <summary>Snowmen that stand until a car comes: then they fall apart for everybody, and each drops one present.</summary>
public sealed class SnowmanManager : NetworkComponent
{
    private readonly Dictionary<int, SnowmanSPBooster> spawnedBoosters = [];
    private Snowman[] allSnowmans = [];

    protected override void OnStart()
    {
        allSnowmans = [.. Object.GetInChildren<Snowman>()];
        for (var i = 0; i < allSnowmans.Length; i++) allSnowmans[i].Init(i, OnLocalPlayerColliderWithSnowman);
        View.Client.RoomJoined += Ask;
        Ask();
    }

    protected override void OnDestroyed() => View.Client.RoomJoined -= Ask;

    /// <summary>Who comes later has not seen which of them have fallen.</summary>
    private void Ask()
    {
        if (View.Client is { InRoom: true, LocalPlayer.IsMaster: false }) View.Call(To.Master, AskForBroken);
    }

    [Remote(IsQuestion = true)]
    private void AskForBroken(CallInfo info)
    {
        if (View.Client.LocalPlayer.IsMaster) View.Call<int[]>(info.Sender, TakeAway, [.. allSnowmans.Where(static one => one.IsBroken).Select(static one => one.Index)]);
    }

    [Remote(From = Caller.Master)]
    private void TakeAway(int[] broken)
    {
        foreach (var snowman in allSnowmans)
            if (broken.Contains(snowman.Index)) snowman.TakeAway();
    }

    private void OnLocalPlayerColliderWithSnowman(Snowman snowman) => View.Call(To.All, DestroySnowman, snowman.Index);

    private void OnLocalPlayerPickupBooster(LerpCar car, int snowman)
    {
        SeasonalTreat.Pay(car);
        View.Call(To.All, DestroyBooster, snowman);
    }

    [Remote]
    private void DestroySnowman(int index, CallInfo info)
    {
        if (allSnowmans.ElementAtOrDefault(index) is not { IsBroken: false } snowman || !SeasonalTreat.MayTouch(info, snowman.Transform.Position)) return;
        snowman.Break();
        spawnedBoosters[index] = SnowmanSPBooster.Drop(snowman.Transform.Position, index, OnLocalPlayerPickupBooster);
    }

    [Remote]
    private void DestroyBooster(int index, CallInfo info)
    {
        if (spawnedBoosters.GetValueOrDefault(index).Alive() is { } present && SeasonalTreat.MayTouch(info, present.Transform.Position)) present.Vanish();
    }
}
