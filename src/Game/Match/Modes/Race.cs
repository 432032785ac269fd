using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Contract.Social;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Modes;

/// <summary>Along a route, once or in laps: who is first over the line wins.</summary>
public sealed class Race : GameMode
{
    private const string TimeKey = "time";
    private const float SecondsToResults = 2;

    private int _maxCurrentLap;

    private static PathManager Path => PathManager.instance!;
    private static string BestTimeKey => $"{Scenes.Active.Name}{Path.selectedConfigId}Besttime";

    public override void StartGame()
    {
        base.StartGame();
        SpawnBoostersByChance();
        Path.OnLapChenged += OnLapChanged;
        if (UIObject.instance is not { } hud) return;
        hud.infoLabels[0].SetActive(true);
        hud.infoLabels[1].SetActive(true);
        hud.infoLabels[2].SetActive(Path.selectedConfig!.isLooped);
    }

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        base.EndGame();
        Path.OnLapChenged -= OnLapChanged;
        View.Call(To.AllKept, SyncEndData, new PropertyTable { [TimeKey] = gameTime });
        UIObject.instance?.OnWaitingFinishUI();
        Loop.Delay(SecondsToResults, ShowResults, this);
    }

    public override void OnPlayerLeftRoom(RoomPlayer player)
    {
        base.OnPlayerLeftRoom(player);
        EndWatching();
    }

    // Who has finished sees the time run on for the others.
    protected override void OnFrame()
    {
        if (gameState == GameState.Ended) UIObject.instance?.finishChatTimer.SetText(UIObject.CachedNiceTime((int)gameTime));
    }

    protected override void SyncEndData(PropertyTable data, CallInfo info)
    {
        base.SyncEndData(data, info);
        TakeOffRoad(info.Sender);
    }

    // Everybody's time is his own clock's.
    protected override void CheckTime() { }

    protected override void SortPlayersList() => listOfCars.Sort(static (a, b) => b.CurrentPathValue.CompareTo(a.CurrentPathValue));

    protected override void UpdateUI()
    {
        if (UIObject.instance is not { } hud) return;
        ShowPlayers(hud);
        hud.infoLabels[0].SetText(UIObject.CachedNiceTime((int)gameTime));
        hud.infoLabels[1].SetText(UIObject.CachedPercent((int)(Path.CarOnPathProgress * 100)));
        if (Path.selectedConfig is { isLooped: true } loop) hud.ShowLap(Path.currentLap, loop.lapCount);
    }

    protected override void SortEndPlayersList(List<EndPlayer> rows) => rows.Sort(EndPlayer.Fastest);

    protected override int GetMedalFromData(PropertyTable data)
    {
        var map = Client.Room?.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Unknown);
        var route = OrvoSettings.Instance.mapsSettingsForRaceAndDrift.Find(settings => settings.map == map)?.pathConfigDatas.ElementAtOrDefault(
            Path.selectedConfigId);
        return route is not null && data.TryGet<float>(TimeKey, out var time) ? Medals.For(time, route) : Medals.None;
    }

    protected override void ShowResults()
    {
        base.ShowResults();
        var place = PlaceOf(Client.LocalPlayer);
        var data = endPlayers[place].endData;
        var time = data.Get<float>(TimeKey);
        TellOfRace(place);
        RewardMedal(GetMedalFromData(data));
        var best = Store.Main.GetFloat(BestTimeKey);
        if (best <= 0 || time < best) Store.Main.Set(BestTimeKey, best = time);
        UIObject.instance?.ShowResults(endPlayers, place, totalSL, totalCP, time, best);
        Current<ICareerRewards>.It?.CountRewards(endPlayers);
        Current<IMatchVersus>.It?.OnEndGame();
    }

    private void TellOfRace(int place)
    {
        if (PlayfabController.instance is not { } account) return;
        if (place == 0)
        {
            PlayfabController.UpdatePlayerStatistics("totalracewins", 1);
            PlayfabController.UpdatePlayerStatistics("totalwins", 1);
            Current<IMatchVersus>.It?.AddPoints(ClanVersusTask.WinsRace, 1);
            account.SetTaskProgress(1, false, "task_33", MatchCarSpawner.Instance?.PlayerCarLerpCar?.CarName ?? "", "fast_1", "fast_2", "fast_3");
        }
        account.SetTaskProgress(1, false, "task_15");
        account.SetTaskProgress(Client.Room!.MaxPlayers - 1 - place, false, "task_4");
        account.SetTaskProgress(totalSL, false, "task_9");
    }

    private void OnLapChanged(int lap) => View.Call(To.All, PlayerChangeLap, lap);

    /// <summary>The leader's new lap brings the shared pickups back, and everybody's own lap his own.</summary>
    [Remote]
    private void PlayerChangeLap(int lap, CallInfo info)
    {
        if (info.Sender.IsLocal) RespawnLocalBoosters();
        if (lap <= _maxCurrentLap) return;
        _maxCurrentLap = lap;
        RespawnNetworkBoosters();
    }
}
