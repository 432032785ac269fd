using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Progression;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games;

// The end of a match: each player tells his result, and is paid for it.
public sealed partial class EventMode
{
    private const float SecondsForOthers = 3, SecondsToResults = 2;

    // Results that others have sent before the match ended here. They are judged once it has ended.
    private readonly List<(PropertyTable Data, CallInfo Info)> unjudged = [];

    // Whether the player was out and has not waited for the others.
    private bool isEarly;

    // The place for which a player who did not wait was paid. His table of results keeps it, whatever the others reach.
    private int? earlyPlace;

    public override void EndEarly()
    {
        if (gameState == GameState.Ended) return;
        isEarly = true;
        // The player no longer watches the others, so this client believes what they report.
        Judges.Return();
        StartRoutine(PassOnLead());
        EndGame();
    }

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        base.EndGame();
        Game.EndGame();
        // The signs over the cars would cover the results.
        foreach (var car in listOfCars)
            if (!car.IsDestroyed) car.UIContainer.Active = false;
        View.Call(To.AllKept, SyncEndData, new PropertyTable(Game.GetEndData(Client.LocalPlayer).Concat(Game.OwnData)) { ["time"] = gameTime });
        foreach (var (data, info) in unjudged) SyncEndData(data, info);
        var (outcome, color) = Game.Outcome;
        UIObject.instance?.ShowEnd(outcome, color);
        StartRoutine(WaitingSyncing(Client.LastRequest));
    }

    // Accepts another player's result, but not before the end, and none better than was seen.
    protected override void SyncEndData(PropertyTable data, CallInfo info)
    {
        if (gameState != GameState.Ended)
        {
            unjudged.Add((data, info));
            return;
        }
        Judges.AfterClaims(info, () => Note(data, info));
    }

    private void Note(PropertyTable data, CallInfo info)
    {
        var canCheck = !info.Sender.IsLocal && !isEarly && !Judges.IsBlind;
        if (canCheck)
        {
            var seen = Game.GetEndData(info.Sender);
            var isBelieved = Judges.Believe(Game.GetRank(data) <= Game.GetRank(seen) + Game.RankLeeway, "has reached so much", info);
            // What this client has seen replaces what the player claims.
            if (!isBelieved)
                foreach (var (key, value) in seen) data[key] = value;
        }
        base.SyncEndData(data, info);
    }

    public override int PlaceOf(RoomPlayer player)
    {
        if (player.IsLocal && earlyPlace is { } kept) return kept;
        if (endPlayers.Find(row => row.player == player) is not { } own) return -1;
        var better = endPlayers.Select(row => Game.GetRank(row.endData)).Where(rank => rank > Game.GetRank(own.endData));
        return Game.PlaceBehind(better) + (isEarly && player.IsLocal ? StillAhead : 0);
    }

    protected override bool HasReached(EndPlayer row) => isEarly || Game.GetRank(row.endData) > 0;

    // How many players may still end with more than this one.
    private int StillAhead => Client.Room?.Players.Count(player => !player.IsLocal && !HasEnded(player)
        && (!Game.IsOut(player) || Game.GetScore(player) > Game.GetScore(Client.LocalPlayer))) ?? 0;

    private bool HasEnded(RoomPlayer player) => endPlayers.Exists(row => row.player == player) || unjudged.Exists(told => told.Info.Sender == player);

    // The room's master decides when the game is over, so the role goes to somebody who still plays.
    private IEnumerator PassOnLead()
    {
        while (Verdict is null && Client.Room is { } room)
        {
            if (IsMaster && room.Players.FirstOrDefault(player => !player.IsLocal && !player.IsInactive && !HasEnded(player)) is { } next) Client.SetMaster(next);
            yield return Wait.Seconds(1);
        }
    }

    protected override void SortEndPlayersList(List<EndPlayer> rows) =>
        rows.Sort((a, b) => StandingOf(a).CompareTo(StandingOf(b)));

    protected override Medal GetMedalFromData(PropertyTable data) => Game.GetMedal(data);

    // The order in the table: among equals the better medal comes first.
    private (int, int, int) StandingOf(EndPlayer row) => (-Game.GetRank(row.endData), -(int)Game.GetMedal(row.endData), row.player.Number);

    // Waits until the room has the player's result: without a connection, the table would show him alone, in first place.
    private IEnumerator WaitingSyncing(uint told)
    {
        waitOthers = true;
        yield return Wait.Seconds(SecondsToResults);
        while (!IsTaken(told)) yield return null;
        waitOthers = false;
        for (var began = Client.ServerTime; endPlayers.Count < Client.Room?.PlayerCount && Client.ServerTime - began < SecondsForOthers - SecondsToResults;) yield return null;
        Current<ICareerRewards>.It?.CountRewards();
        // Players whose result is late are listed with what was seen of them. Otherwise two could be paid for the first place.
        if (!isEarly) GuessOthers(car => Game.GetEndData(car.Owner!));
        ShowResults();
    }

    protected override void ShowResults()
    {
        if (isEarly) earlyPlace = PlaceOf(Client.LocalPlayer);
        base.ShowResults();
        var data = OwnRow.endData;
        var (medal, silver, score) = (Game.GetMedal(data), ModeController.instance!.money, Game.GetRank(data));
        Journal.Count(Feat.Silver, silver);
        RewardMedal(medal);
        RewardEvent(EarnedPlace, medal).ByItself();
        var key = Identity.Own($"{Game.Name}_best");
        var best = Math.Max(Store.Main.GetInt(key), Game.GetRecord(data));
        Store.Main.Set(key, best);
        if (UIObject.instance is { } hud)
        {
            hud.watchGameButton.Object.Active = isEarly;
            hud.ShowResults(endPlayers, EarnedPlace, silver, totalCP, score, best);
        }
    }

    // Credits the event's points, and shows what the server has added.
    private async Task RewardEvent(int place, Medal medal)
    {
        if (!EventService.TryGetCurrentEventDetail(out var season)) return;
        var (hud, before) = (UIObject.instance, EventService.CurrentPoints);
        // A place beyond the table counts as the last one in it.
        var isCredited = await EventService.AddPoint(Math.Min(place, season.PlacePointsFactors.Count - 1), (int)MathF.Ceiling(gameTime), medal);
        // After a broken line the player may be elsewhere by now.
        if (hud.Alive() is null) return;
        if (isCredited) hud!.AddEventPoints(EventService.CurrentPoints - before);
        if (!EventService.CanEarnPoints(1, out _)) hud!.AddNotice("dailyLimitReached");
    }
}
