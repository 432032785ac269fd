/*
 * Runs a drift match from its setup to its rewards. The DriftCalculator of the player's car
 * gathers points, and the score is published at intervals and when a drift ends, for the live
 * list. When the time is up CheckTime calls EndGame, which sends the final score to the others and
 * starts a routine that waits for their results before ShowResults gives medals, records and
 * rewards. Scores of players pass through Judges before they count. Until SetLocalPlayerCar has
 * run there is no calculator, and the score is 0.
 */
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
using Orvo.Game.Match.Skills;
using Orvo.Game.Society.Clans;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Modes;

/// <summary>Players slide along a route for points, all at once and through each other. The one with the most points when the time is up wins.</summary>
public sealed class Drift : GameMode
{
    private const string ScoreKey = ScoreExtensions.PlayerScoreProp;
    private const float SecondsBetweenScores = 3;
    /// <summary>Seconds after the end for which the last scores are waited for.</summary>
    private const float SecondsForLatecomers = 5;

    /// <summary>Seconds that the match lasts. Most routes have their own.</summary>
    private int endTimerValue = 300;
    private DriftCalculator? localPlayerDriftCalculator;
    /// <summary>The multiple of the target of the clan's contest that the player reaches next.</summary>
    private int _addedInVersus = 1;
    private float scoredAt;

    private static PathManager Path => PathManager.instance!;
    private static string BestScoreKey => Identity.Own($"{Scenes.Active.Name}{Path.selectedConfigId}BestPoints");
    /// <summary>
    /// Whole seconds, never below zero: with 300 seconds and a game time of 12.7 it shows 288.
    /// </summary>
    private string TimeLeft => UIObject.CachedNiceTime(Math.Max(endTimerValue - (int)gameTime, 0));

    /// <summary>What the player has so far, the drift of the moment included.</summary>
    private int Score => (int)(localPlayerDriftCalculator?.TotalPointsWithCurrent ?? 0);

    public override void Init()
    {
        base.Init();
        CarsCollide = false;
        DriftPointLook.Register();
        SpawnDriftPoints();
        Probes.Add("score", () => Score);
        Probes.Add("slide", () => localPlayerDriftCalculator?.Angle ?? 0);
        // Without a room the settings of route 0 are asked for; where a route has none, the 300
        // seconds stay.
        endTimerValue = RouteSettings(Client.Room?.Properties.Get<int>(RoomPropsKey.PATH_KEY) ?? 0)?.endTimerValue ?? endTimerValue;
    }

    public override void SpawnCars(MatchCarSpawner spawner, int startPlace)
    {
        base.SpawnCars(spawner, startPlace);
        // Switched off here and again in SetLocalPlayerCar, so a change to one belongs in the
        // other, too.
        spawner.SwitchTCS(false);
    }

    public override RespawnLogic RespawnOf(Tarvo_CarControllerV3 car) => new RaceRespawn(car);

    public override void SetLocalPlayerCar(LerpCar car)
    {
        base.SetLocalPlayerCar(car);
        MatchCarSpawner.Instance?.SwitchTCS(false);
        localPlayerDriftCalculator = car.Object.Get<DriftCalculator>()!;
        localPlayerDriftCalculator.OnDriftEnd += DriftEndHandler;
        localPlayerDriftCalculator.OnMultiplierIncreased += OnMultiplierIncreaseHandler;
    }

    public override void StartGame()
    {
        base.StartGame();
        SpawnBoostersByChance();
        localPlayerDriftCalculator?.SetUI(isChallenge: true, isOtherPanel: false);
        UIObject.instance?.driftTimer.SetActive(true);
        UIObject.instance?.infoLabels[1].SetActive(true);
    }

    public override void EndGame()
    {
        // A second call must not send the result again or start another waiting routine.
        if (gameState == GameState.Ended) return;
        base.EndGame();
        // The running drift is closed before the score is published and sent, so that both carry
        // what the player has after it.
        localPlayerDriftCalculator?.EndDrift(DriftCalculator.DriftEndReason.FinishReached);
        localPlayerDriftCalculator?.SetActive(false);
        UpdateLocalPlayerScore();
        View.Call(To.AllKept, SyncEndData, new PropertyTable { [ScoreKey] = Score });
        UIObject.instance?.OnWaitingFinishUI();
        // LastRequest has to be read before anything else is sent: the routine waits for the
        // message with this player's result.
        StartRoutine(WaitOtherPlayersRoutine(Client.LastRequest));
    }

    protected override void OnFrame()
    {
        if (localPlayerDriftCalculator.Alive() is not { } drift) return;
        drift.ExternalDriftCondition = Path.carOnPath && !Path.WrongDirection;
        // Every publication renews scoredAt, also one at the end of a drift, so the three seconds
        // run from the last one, and a long drift still shows its growing score.
        if (gameState == GameState.Started && Clock.Time - scoredAt > SecondsBetweenScores) UpdateLocalPlayerScore();
        UIObject.instance?.finishChatTimer.SetText(TimeLeft);
    }

    protected override string Fact => $"{Client.LocalPlayer.GetScore()}";

    /// <summary>
    /// Most points first, and the lower number first among equals, because a and b are swapped for
    /// the score only. Scores of 900 for number 3, 900 for number 1 and 400 for number 2 give the
    /// order 1, 3, 2.
    /// </summary>
    protected override void SortPlayersList() => listOfCars.Sort((a, b) => (ScoreOf(b), NumberOf(a)).CompareTo((ScoreOf(a), NumberOf(b))));

    protected override void Show(LerpCar car, PlayerLabel label) => label.SetDriftPoints(ScoreOf(car));

    protected override void UpdateUI()
    {
        if (UIObject.instance is not { } hud) return;
        ShowPlayers(hud);
        hud.driftTimer.SetText(TimeLeft);
        hud.infoLabels[1].SetText(UIObject.CachedPercent((int)(Path.carOnPathValue * 100)));
    }

    protected override void CheckTime()
    {
        base.CheckTime();
        if (gameTime > endTimerValue) EndGame();
    }

    protected override void SortEndPlayersList(List<EndPlayer> rows) =>
        rows.Sort(static (a, b) => (b.endData.Get<int>(ScoreKey), a.player.Number).CompareTo((a.endData.Get<int>(ScoreKey), b.player.Number)));

    protected override bool HasReached(EndPlayer row) => row.endData.Get<int>(ScoreKey) > 0;

    protected override Medal GetMedalFromData(PropertyTable data) =>
        RouteSettings(Path.selectedConfigId) is { } route && data.TryGet<int>(ScoreKey, out var score) ? Medals.ForPoints(score, route) : Medal.None;

    protected override void ShowResults()
    {
        base.ShowResults();
        Tarvo_Camera.Instance?.ChangeCamera(Tarvo_Camera.CameraMode.TPS);
        var place = EarnedPlace;
        if (place == 0) CountWin();
        Journal.Count(Feat.DriftMatch);
        Journal.Count(Feat.DriftPoint, Score);
        Journal.Count(Feat.Silver, ModeController.instance!.money);
        RewardMedal(MedalOf(OwnRow));
        var best = Store.Main.GetFloat(BestScoreKey);
        // The assignment inside the call makes the results below show the new record: with 1200
        // stored and 1500 reached, 1500 is both saved and shown. Without a record even a score of
        // 0 is written.
        if (best <= 0 || Score > best) Store.Main.Set(BestScoreKey, best = Score);
        if (UIObject.instance is { } hud)
        {
            hud.EndWaiting();
            hud.watchGameButton.Object.Active = false;
            hud.ShowResults(endPlayers, place, ModeController.instance!.money, totalCP, Score, (int)best);
        }
        Current<ICareerRewards>.It?.CountRewards();
    }

    protected override void SyncEndData(PropertyTable data, CallInfo info)
    {
        // A result refused here never reaches the base method, which is left to take in those that
        // pass.
        if (IsEarly(data, info) || !Judges.HasSlidden(data.Get<int>(ScoreKey), Rules, info)) return;
        base.SyncEndData(data, info);
    }

    private DriftCalculatorSettings Rules => localPlayerDriftCalculator?.CalculatorSettings ?? new();

    /// <summary>The score that the car's player has published; 0 if this client doesn't believe it, and -1 for a car that is gone.</summary>
    private int ScoreOf(LerpCar car) => car is not { IsDestroyed: false, Owner: { } owner } ? -1
        : owner.GetScore() is var score && Judges.CanHaveSlidden(owner, score, Rules) ? score : 0;

    private static void CountWin()
    {
        PlayfabController.UpdatePlayerStatistics("totaldriftwins", 1);
        PlayfabController.UpdatePlayerStatistics("totalwins", 1);
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.WinsDrift, 1);
        Journal.Count(Feat.DriftWin);
    }

    private void DriftEndHandler(DriftCalculator.DriftEndReason reason, int earnedPoints) => UpdateLocalPlayerScore();

    private void OnMultiplierIncreaseHandler() => UIObject.instance?.PlayClip(OrvoSettings.Instance.driftComboChangedClip);

    /// <summary>Publishes the player's score. In the clan's contest it counts once for each multiple of the contest's target.</summary>
    private void UpdateLocalPlayerScore()
    {
        scoredAt = (float)Clock.Time;
        if (!IsHere) return;
        Client.LocalPlayer.SetScore(Score);
        // Each call counts one multiple at most, and later calls catch up. With a target of 1000
        // and a score of 2500, the first call adds a point for 1000, the second one for 2000, and
        // the third stops at 3000.
        if (ClanActivitiesService.Now.TargetOf(ClanVersusTask.TargetDriftPoints) is not { } target || Score < target * _addedInVersus) return;
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.TargetDriftPoints, 1);
        _addedInVersus++;
    }

    /// <param name="message">The number of the message with the player's result.</param>
    private IEnumerator WaitOtherPlayersRoutine(uint message)
    {
        waitOthers = true;
        // The player's own message is waited for without a time limit. Only the wait for the
        // others has one: it ends when there are as many results as cars, or after 305 seconds
        // where the match lasts 300.
        while (!IsTaken(message) || endPlayers.Count < listOfCars.Count && gameTime <= endTimerValue + SecondsForLatecomers)
        {
            // While others still slide the player has no final place to be paid for, so a game that is closed now doesn't wait for it.
            OwesReward = endPlayers.Count >= listOfCars.Count || gameTime > endTimerValue;
            yield return null;
        }
        waitOthers = false;
        // Offers the last published scores in place of results that have not come; ScoreOf gives 0
        // for one that is not believed and -1 for a car that is gone.
        GuessOthers(car => new() { [ScoreKey] = ScoreOf(car) });
        ShowResults();
    }
}
