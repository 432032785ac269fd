using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Progression;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games;

// The end: everybody tells what he has reached, and is paid for it.
public sealed partial class EventMode
{
    private const float SecondsForOthers = 3, SecondsToResults = 2;

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        base.EndGame();
        Game.EndGame();
        // Their signs would stand over the results.
        foreach (var car in listOfCars)
            if (!car.IsDestroyed) car.UIContainer.Active = false;
        View.Call(To.AllKept, SyncEndData, new PropertyTable(Game.GetEndData()) { ["time"] = gameTime });
        UIObject.instance?.ShowEnd();
        StartRoutine(WaitingSyncing(Client.Asked));
    }

    /// <summary>Equals share a place.</summary>
    public override int PlaceOf(RoomPlayer player)
    {
        var place = 0;
        for (var i = 0; i < endPlayers.Count; i++)
        {
            if (i > 0 && Game.GetRank(endPlayers[i].endData) != Game.GetRank(endPlayers[i - 1].endData)) place++;
            if (endPlayers[i].player == player) return place;
        }
        return -1;
    }

    protected override bool HasReached(EndPlayer row) => Game.GetRank(row.endData) > 0;

    protected override void SortEndPlayersList(List<EndPlayer> rows) =>
        rows.Sort((a, b) => Compare(a, b, row => Game.GetRank(row.endData), static row => row.player.Number));

    protected override int GetMedalFromData(PropertyTable data) => Game.GetMedal(data);

    // Whoever lost his line would see himself alone, and first: there is no place until the room knows what he has reached.
    private IEnumerator WaitingSyncing(uint told)
    {
        waitOthers = true;
        yield return Wait.Seconds(SecondsToResults);
        while (!Client.HasTaken(told)) yield return null;
        waitOthers = false;
        for (var began = Clock.Time; endPlayers.Count < Client.Room?.PlayerCount && Clock.Time - began < SecondsForOthers - SecondsToResults;) yield return null;
        Current<ICareerRewards>.It?.CountRewards(endPlayers);
        ShowResults();
    }

    protected override void ShowResults()
    {
        base.ShowResults();
        var place = PlaceOf(Client.LocalPlayer);
        var data = OwnRow.endData;
        var (medal, silver, score) = (Game.GetMedal(data), ModeController.instance!.money, Game.GetRank(data));
        PlayfabController.instance?.SetTaskProgress(silver, false, "task_9");
        RewardMedal(medal);
        RewardEvent(place, medal).ByItself();
        var key = Identity.Own($"{Game.Name}_best");
        var best = Math.Max(Store.Main.GetInt(key), score);
        Store.Main.Set(key, best);
        if (UIObject.instance is { } hud)
        {
            hud.watchGameButton.Object.Active = false;
            hud.ShowResults(endPlayers, EarnedPlace, silver, totalCP, score, best);
        }
    }

    // Shown is what the server has credited.
    private async Task RewardEvent(int place, int medal)
    {
        if (!EventService.IsEventActive) return;
        var (hud, before) = (UIObject.instance, EventService.CurrentPoints);
        var isCredited = await EventService.AddPoint(place, (int)MathF.Ceiling(gameTime), medal);
        // After a broken line the player may be elsewhere by now.
        if (hud.Alive() is null) return;
        if (isCredited) hud!.AddEventPoints(EventService.CurrentPoints - before);
        if (!EventService.CanEarnPoints(1, out _)) hud!.AddNotice("dailyLimitReached");
    }
}
