using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.NPC;

/// <summary>Snowmen that fall apart for everybody when a car drives into them. Each drops one present.</summary>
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

    /// <summary>Asks the room's master which snowmen had fallen and which presents still lay there when the player joined.</summary>
    private void Ask()
    {
        if (View.Client is { InRoom: true, LocalPlayer.IsMaster: false }) View.Call(To.Master, AskForBroken);
    }

    [Remote(IsQuestion = true)]
    private void AskForBroken(CallInfo info)
    {
        if (View.Client.LocalPlayer.IsMaster)
            View.Call<int[], int[]>(info.Sender, TakeAway, [.. allSnowmans.Where(static snowman => snowman.IsBroken).Select(static snowman => snowman.Index)],
                [.. spawnedBoosters.Where(static present => !present.Value.IsDestroyed).Select(static present => present.Key)]);
    }

    /// <param name="broken">The snowmen that have fallen, by their numbers.</param>
    /// <param name="presents">Those of them whose presents still lie there.</param>
    [Remote(From = Caller.Master)]
    private void TakeAway(int[] broken, int[] presents)
    {
        foreach (var snowman in allSnowmans)
        {
            if (!broken.Contains(snowman.Index)) continue;
            if (!snowman.IsBroken && presents.Contains(snowman.Index)) Drop(snowman);
            snowman.TakeAway();
            // Somebody may have taken the present while this player was out of the room.
            if (!presents.Contains(snowman.Index)) spawnedBoosters.GetValueOrDefault(snowman.Index).Alive()?.Vanish();
        }
    }

    private void Drop(Snowman snowman) =>
        spawnedBoosters[snowman.Index] = SnowmanSPBooster.Drop(snowman.Transform.Position, snowman.Index, OnLocalPlayerPickupBooster);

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
        Drop(snowman);
    }

    [Remote]
    private void DestroyBooster(int index, CallInfo info)
    {
        if (spawnedBoosters.GetValueOrDefault(index).Alive() is { } present && SeasonalTreat.MayTouch(info, present.Transform.Position)) present.Vanish();
    }
}
