using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Contract.Social;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.Society.Clans;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Modes;

/// <summary>Along a route, once or in laps: who is first over the line wins.</summary>
public sealed class Race : TimedMode
{
    private int _maxCurrentLap;

    private static PathManager Path => PathManager.instance!;

    protected override float SecondsToResults => 2;
    protected override float Way => Path.selectedConfig?.Length ?? 0;
    protected override float LeftOf(LerpCar car) => (1 - car.CurrentPathValue) * Way;
    protected override string RecordKey => Identity.Own($"{Scenes.Active.Name}{Path.selectedConfigId}Besttime");

    public override RespawnLogic RespawnOf(Tarvo_CarControllerV3 car) => new RaceRespawn(car);

    public override void StartGame()
    {
        base.StartGame();
        Path.OnLapChenged += OnLapChanged;
        Probes.Add("standings", () => string.Join(", ", listOfCars.Where(static car => !car.IsDestroyed).Select(Standing)));
        if (UIObject.instance is not { } hud) return;
        // Label 1 tells how much of the way is driven, and label 2 the lap.
        hud.infoLabels[1].SetActive(true);
        hud.infoLabels[2].SetActive(Path.selectedConfig!.isLooped);
    }

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        base.EndGame();
        Path.OnLapChenged -= OnLapChanged;
    }

    protected override void SortPlayersList() =>
        listOfCars.Sort(static (a, b) => (b.CurrentPathValue, NumberOf(a)).CompareTo((a.CurrentPathValue, NumberOf(b))));

    protected override void UpdateUI()
    {
        base.UpdateUI();
        if (UIObject.instance is not { } hud) return;
        hud.infoLabels[1].SetText(UIObject.CachedPercent((int)(Path.CarOnPathProgress * 100)));
        if (Path.selectedConfig is { isLooped: true } loop) hud.ShowLap(Path.currentLap, loop.lapCount);
    }

    protected override Medal GetMedalFromData(PropertyTable data) =>
        RouteSettings(Path.selectedConfigId) is { } route && data.TryGet<float>(TimeKey, out var time) ? Medals.For(time, route) : Medal.None;

    protected override void TellOfMatch(int place)
    {
        if (PlayfabController.instance is null) return;
        if (place == 0)
        {
            PlayfabController.UpdatePlayerStatistics("totalracewins", 1);
            PlayfabController.UpdatePlayerStatistics("totalwins", 1);
            ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.WinsRace, 1);
            Journal.Count(Feat.RaceWin);
        }
        Journal.Count(Feat.Race);
        Journal.Count(Feat.RivalBehind, Company - 1 - place);
    }

    private static string Standing(LerpCar car) => $"{car.Owner?.Number} {car.CarName} {car.CurrentPathValue:0.00}";

    private void OnLapChanged(int lap) => View.Call(To.All, PlayerChangeLap, lap);

    /// <summary>The leader's new lap brings the shared pickups back, and each player's new lap those that he takes for himself.</summary>
    [Remote(IsQuestion = true)]
    private void PlayerChangeLap(int lap, CallInfo info)
    {
        if (info.Sender.IsLocal) RespawnLocalBoosters();
        if (lap <= _maxCurrentLap) return;
        // Laps count one at a time: if somebody could claim the last one at once, no pickups would come back any more.
        _maxCurrentLap++;
        RespawnNetworkBoosters();
    }
}
