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
