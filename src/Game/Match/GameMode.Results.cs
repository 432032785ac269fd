using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.Society.Clans;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// What the player's place brings him, his tasks and his clan.
public abstract partial class GameMode
{
    private static readonly Dictionary<Maps, Feat> WinsOnMaps = new()
    {
        [Maps.Desert] = Feat.DesertWin,
        [Maps.Stadium] = Feat.StadiumWin,
        [Maps.Colosseum] = Feat.ColosseumWin,
        [Maps.Colosseum_Winter] = Feat.ColosseumWin,
        [Maps.WinterLake] = Feat.WinterLakeWin,
        [Maps.Junk] = Feat.JunkWin,
        [Maps.Gymkhana] = Feat.GymkhanaWin,
        [Maps.GymkhanaArena] = Feat.GymkhanaWin,
    };

    protected Maps Map => (PlayedRoom ?? Client.Room)?.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Unknown) ?? Maps.Unknown;

    private bool isClanDue;

    /// <summary>Points that pickups of the special event have brought. The player has been given them already.</summary>
    public int boosterPumpkinPoints { get; private set; }

    /// <summary>The number of the route or the course that was driven.</summary>
    protected virtual int Route => PathManager.instance?.selectedConfigId ?? 0;

    /// <summary>A bonus from the road. Silver is paid with the results, where there are any.</summary>
    public void AddBonus(Currency currency, int amount)
    {
        if (currency == Currency.SP) boosterPumpkinPoints += amount;
        else if (currency == Currency.SL && !Manager.Card.IsEndless) ModeController.instance!.moneyForSilverBooster += amount;
        else AddCurrency(currency, amount);
    }

    /// <summary>By how much the driven route multiplies the rewards: more than 1 if it takes longer than a usual match.</summary>
    public float WorthOfWay => Manager.Card.WorthOf(Map, Route, OrvoSettings.Instance);

    /// <summary>The place that the player is paid for, from 0; <see cref="UIObject.Draw"/>, paid like the last place, when nobody has won.</summary>
    public int EarnedPlace => IsDraw ? UIObject.Draw : PlaceOf(Client.LocalPlayer);

    /// <summary>What the server's log says about the player's match, and about each car if the mode has something to add.</summary>
    protected virtual string Fact => UIObject.NiceTime(gameTime, decimals: false);
    protected virtual string? FactOf(LerpCar car) => null;

    protected virtual void ShowResults()
    {
        MatchCarSpawner.Instance?.PlayerCarTacom?.OnEndGame();
        SortEndPlayersList(endPlayers);
        var place = EarnedPlace;
        TellVersus(place, MedalOf(OwnRow));
        UIObject.instance?.UpdateCommonGameEndTable(endPlayers);
        PlayfabController.ReportAppMetricaEvent($"FinishMultiplayerMode{(int)Manager.currentGameType}",
            "map", Scenes.Active.Name, "players", PlayedRoom!.MaxPlayers, "position", PlaceOf(Client.LocalPlayer) + 1);
        TellTasks(place);
        Reward(place);
        StartRoutine(WaitForClan());
        TellBackend();
    }

    // Pays all that the result brings, and the silver that the player has picked up on the way. What is shown is what is credited.
    private void Reward(int place)
    {
        OwesReward = false;
        var (settings, mode, pickedUp) = (OrvoSettings.Instance, Manager.Card, ModeController.instance!.moneyForSilverBooster);
        var worth = MatchAward.For(mode, place, Company, WorthOfWay, Passes.Now.CurrencyMultiplier, settings);
        totalSL = worth.Silver;
        ModeController.instance.money += worth.Silver + pickedUp;
        Earnings.Now.Add(Currency.SL, worth.Silver + pickedUp);
        UIObject.instance?.AddAward("rewardForPlace", worth.Silver, Currency.SL);
        UIObject.instance?.AddAward("tookSilver", pickedUp, Currency.SL);
        Add(Currency.CP, worth.CasePoints);
        if (Current<IRacePass>.It is { IsActive: true } pass)
        {
            Add(Currency.EP, Math.Min(worth.PassPoints, pass.PointsLeft));
            if (pass.PointsLeft == 0) UIObject.instance?.AddNotice("passLimitReached");
        }
        if (PlayfabController.specialGameEvent)
        {
            Add(Currency.SP, worth.SpecialPoints);
            UIObject.instance?.AddAward("pumpkinBoosters", boosterPumpkinPoints, Currency.SP);
        }
        Current<ICareerRewards>.It?.Credit(place, MedalOf(OwnRow));
        SendReward().ByItself();

        void Add(Currency currency, int amount)
        {
            earned.Add(currency, amount);
            // Credits this amount, and what the player has earned of the currency on the way.
            Earnings.Now.Add(currency, SaveCurrency(currency));
            UIObject.instance?.AddAward("rewardForPlace", amount, currency);
        }
    }

    private static async Task SendReward()
    {
        var (earnings, hud) = (Earnings.Now, UIObject.instance);
        await earnings.Send();
        if (earnings.IsLate) hud.Alive()?.AddNotice("rewardWaits");
    }

    private void TellTasks(int place)
    {
        Store.Main.Set("lastIsWin", place == 0);
        Journal.Count(Feat.Match);
        if (place != 0) return;
        Journal.Count(Feat.Win);
        if (WinsOnMaps.TryGetValue(Map, out var win)) Journal.Count(win);
    }

    /// <summary>Counts the result for the player's clan, which may be in a contest with another one.</summary>
    private static void TellVersus(int place, Medal medal)
    {
        var versus = ClanActivitiesService.Now;
        if (place == 0) versus.TryAddVersusPoints(ClanVersusTask.WinsInGameMode, 1);
        ReadOnlySpan<ClanVersusTask> tasks = medal switch
        {
            Medal.Gold => [ClanVersusTask.AnyMedal, ClanVersusTask.AnyMedalInAnyMode, ClanVersusTask.OnlyGoldMedal, ClanVersusTask.GoldMedalInAnyMode],
            Medal.Silver => [ClanVersusTask.AnyMedal, ClanVersusTask.AnyMedalInAnyMode, ClanVersusTask.OnlySilverMedal, ClanVersusTask.SilverMedalInAnyMode],
            Medal.Bronze => [ClanVersusTask.AnyMedal, ClanVersusTask.AnyMedalInAnyMode, ClanVersusTask.OnlyBronzeMedal],
            _ => [],
        };
        foreach (var task in tasks) versus.TryAddVersusPoints(task, 1);
    }

    // The clan earns points for each player who comes in behind this one, so the routine waits until all have finished.
    // A player who leaves earlier earns his clan nothing for those still on the road.
    private IEnumerator WaitForClan()
    {
        isClanDue = true;
        if (StillDriving().Any(ClanActivitiesService.IsOfOtherClan)) UIObject.instance?.AddNotice("clanWaitsForOthers");
        while (StillDriving().Any()) yield return Wait.Seconds(gameLoopStepValue);
        TellClan().ByItself();

        IEnumerable<RoomPlayer> StillDriving() => Client.Room?.Players.Where(player => PlaceOf(player) < 0) ?? [];
    }

    /// <summary>Tells the clan about the match, once: when all are in, or when the player leaves and does not wait for the others.</summary>
    public async Task TellClan()
    {
        if (!isClanDue) return;
        isClanDue = false;
        var hud = UIObject.instance;
        if (PlayfabController.instance is not { IsSignedIn: true }) return;
        // Players who have left since count, too.
        var brought = await ClanActivitiesService.Now.TryAddScoreByPlace([.. endPlayers.Select(static row => row.player)], PlaceOf, isGameMode: true);
        Probes.Add("match.clan", () => brought.Value);
        if (hud.Alive() is null) return;
        if (brought.Error is { ErrorCode: ErrorCode.LIMIT }) hud!.AddNotice("youReachedDayLimitCP");
        // The player is shown what the clan was really given.
        hud!.AddAward("tookClanScoreFarm", brought.Value, Currency.CC);
    }

    private void TellBackend()
    {
        if (PlayfabController.instance is not { IsSignedIn: true }) return;
        var name = $"finish_{Manager.currentGameType.ToString().ToLowerInvariant()}";
        var facts = new Dictionary<string, string> { [name] = Scenes.Active.Name + Fact };
        for (var i = 0; i < listOfCars.Count; i++)
            if (FactOf(listOfCars[i]) is { } fact) facts[$"player{i}"] = listOfCars[i].Owner?.Name + fact;
        PlayfabController.WriteEvent(name, facts);
    }
}
