using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// The end: everybody sends what he has reached, and gets what it is worth.
public abstract partial class GameMode
{
    private const float SecondsForLatecomers = 3;

    protected readonly List<EndPlayer> endPlayers = [];
    private bool waitsForResults;

    public IReadOnlyList<EndPlayer> EndPlayers => endPlayers;

    public virtual void EndGame()
    {
        gameState = GameState.Ended;
        PlayerProperty.SetCustomPropertyToPlayer(Client.LocalPlayer, CustomPlayerPropertyKey.GameEnded, true);
        Tarvo_Camera.Instance?.ChangeCamera(Tarvo_Camera.CameraMode.TPS);
        if (MatchCarSpawner.Instance?.PlayerCarController is { } car)
        {
            (car.gasInput, car.brakeInput, car.canControl) = (0, 0, false);
            car.HandbrakeUp();
        }
        if (UIObject.instance is { } hud) hud.gameUI.Active = false;
        StartCam.Instance?.FinishCamOn(Manager.currentGameType == GameType.Drift);
    }

    /// <summary>What a player has reached; the first word counts.</summary>
    [Remote]
    protected virtual void SyncEndData(PropertyTable data, CallInfo info)
    {
        if (endPlayers.Exists(row => row.player == info.Sender)) return;
        endPlayers.Add(new EndPlayer(info.Sender, data));
        SortEndPlayersList(endPlayers);
        UIObject.instance?.UpdateCommonGameEndTable(endPlayers);
        if (Manager.currentGameType is not (GameType.Crown or GameType.Bomb or GameType.Hunt)) return;
        if (endPlayers.Count >= Client.Room?.PlayerCount) Current<ICareerRewards>.It?.CountRewards(endPlayers);
        else if (!waitsForResults) StartRoutine(WaitingForResults());
        waitsForResults = true;
    }

    protected virtual void SortEndPlayersList(List<EndPlayer> rows) { }
    protected virtual int GetMedalFromData(PropertyTable data) => Medals.None;
    public int MedalOf(EndPlayer row) => GetMedalFromData(row.endData);
    protected int PlaceOf(RoomPlayer player) => endPlayers.FindIndex(row => row.player == player);

    protected virtual void ShowResults()
    {
        MatchCarSpawner.Instance?.PlayerCarTacom?.OnEndGame();
        SortEndPlayersList(endPlayers);
        var place = PlaceOf(Client.LocalPlayer);
        var worth = MatchAward.For(place, Client.Room!.MaxPlayers, AwardCoefficient(), Passes.Now.CurrencyMultiplier, OrvoSettings.Instance);
        TellTasks(place);
        totalSL = worth.Silver;
        totalCP += worth.CasePoints;
        var hud = UIObject.instance;
        hud?.AddAward("rewardForPlace", worth.Silver, Currency.SL);
        hud?.AddAward("rewardForPlace", worth.CasePoints, Currency.CP);
        _ = Credit();
    }

    /// <summary>How hard the route is.</summary>
    private static float AwardCoefficient()
    {
        var settings = OrvoSettings.Instance;
        var (map, route) = (Client.Room!.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Unknown), PathManager.instance?.selectedConfigId ?? 0);
        return (Manager.currentGameType == GameType.SkillsTest
            ? settings.mapsSettingsForSkillsTest.Find(entry => entry.map == map)?.pathConfigDatas.ElementAtOrDefault(route)?.awardCoef
            : settings.mapsSettingsForRaceAndDrift.Find(entry => entry.map == map)?.pathConfigDatas.ElementAtOrDefault(route)?.awardCoef) ?? 1;
    }

    private void TellTasks(int place)
    {
        if (PlayfabController.instance is not { } account) return;
        account.SetTaskProgress(1, false, "task_19");
        if (place == 0) account.SetTaskProgress(1, false, "task_18", "task_69", "task_73");
        Store.Main.Set("lastIsWin", place == 0);
    }

    // Silver is paid here and nowhere else.
    private async Task Credit()
    {
        if (PlayfabController.instance is not { IsSignedIn: true }) return;
        var answer = await ServerApi.User.AddCurrencies([new(Currency.SL, totalSL), new(Currency.CP, totalCP)]);
        if (answer.Success) Purse.Now.Fill(answer.Data);
    }

    private IEnumerator WaitingForResults()
    {
        yield return Wait.Seconds(SecondsForLatecomers);
        if (Current<ICareerRewards>.It is { IsShown: false } career) career.CountRewards(endPlayers);
    }
}

/// <summary>What a place is worth.</summary>
/// <param name="Silver">Whole hundreds.</param>
public readonly record struct MatchAward(int Silver, int CasePoints)
{
    private const float UsualPlayers = 6;
    private const int SilverStep = 100;

    public static MatchAward For(int place, int players, float route, float vip, OrvoSettings settings)
    {
        var share = players / UsualPlayers * route;
        var silver = (int)(vip * share * settings.awardsForRace.ElementAtOrDefault(place));
        return new((silver + SilverStep / 2) / SilverStep * SilverStep, (int)(vip * share * settings.awardsCPForRace.ElementAtOrDefault(place)));
    }
}
