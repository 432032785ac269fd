using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society.Clans;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Tasks.Points;
using Orvo.Game.Tasks.Records;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A challenge from its countdown to its medal. Its kinds say what counts, and show it.</summary>
public abstract class ChallengeHandler : TaskHandler
{
    private const string TimeIsOver = "taskSystem_failReason_timeIsOver";

    private readonly List<Collectable> collectables = [];
    private FinishTrigger? finish;

    public new ChallengeTaskConfig Config => (ChallengeTaskConfig)base.Config;

    /// <summary>Seconds since the start, and what things on the way have added or taken.</summary>
    public float ElapsedTime { get; private set; }

    public bool IsPlayerFinished { get; private set; }

    protected ChallengePanel Panel { get; private set; } = null!;
    protected int CollectedCount { get; private set; }
    protected int CollectablesCount => collectables.Count;

    /// <summary>Whether a panel shows the result so far. A race shows only its time.</summary>
    protected virtual bool UseScorePanel => true;

    /// <summary>Whether there is a way to keep to: it is drawn on the map, leads to the finish, and a driver who leaves it is called back.</summary>
    protected virtual bool UseTrackCalculation => true;

    protected virtual TRS StartPlace => Config.Places.StartOf(0);

    /// <summary>Whether the car has grip here, or slides easily.</summary>
    protected abstract bool HasTraction { get; }

    /// <summary>The result so far: points, tricks or targets, and in a race the seconds that are left.</summary>
    /// <param name="time">Seconds that have passed. They count only in a race.</param>
    public abstract float GetScore(float time);

    protected virtual TextPanelTMP? TimePanel => null;

    public override void StartTask(IReadOnlyList<RoomPlayer> partyMembers, double timestamp)
    {
        base.StartTask(partyMembers, timestamp);
        Panel = Put(ChallengePanel.Make());
        Hud?.leftList.Holds(Panel);
        Step(Begin());
    }

    public override void UpdateTask(float deltaTime)
    {
        base.UpdateTask(deltaTime);
        if (!IsTaskActive) return;
        if (Config is AprilChallengeTaskConfig { HasItsCommands: false })
        {
            // No second try is offered: it would fail in the same way.
            FailTaskForLocalClient("activateOrDeactivateCheats");
            return;
        }
        ElapsedTime += deltaTime;
        foreach (var thing in collectables)
            if (thing.TakeBy(LocalCar.Position, hits: !thing.OnlyInDrift || Drift.IsDrifting)) Collect();
        if (UseTrackCalculation) WatchTrack();
        UpdateUI();
        OfferCancel(deltaTime);
        if (ElapsedTime < Config.maxTaskTime) return;
        if (Config.EmptyFinish) Finish();
        else Fail(TimeIsOver);
    }

    public override void EndTask()
    {
        base.EndTask();
        IsTaskActive = false;
        SetUI(false);
        Step(Reward());
    }

    public override void FailTaskForLocalClient(string reasonLocalizationKey)
    {
        SetUI(false);
        base.FailTaskForLocalClient(reasonLocalizationKey);
    }

    /// <summary>Adds to the time that has passed; below 0 the player gains seconds.</summary>
    protected void EncreaseTime(float seconds) => ElapsedTime += seconds;

    protected virtual void OnTaskInit() { }
    protected virtual void OnStartTask() { }
    protected virtual void OnCollectablePickup() { }
    protected virtual void OnTaskDestroy() { }

    protected virtual void PlaceOnTheWay(TRS place) => collectables.Add(Put(Collectable.Make(place, Config.challengeType == ChallengeType.Drift)));

    protected virtual void SetUI(bool isActive)
    {
        TimePanel?.SetActive(isActive);
        Panel.Object.Active = isActive && UseScorePanel;
    }

    protected virtual void UpdateUI()
    {
        TimePanel?.SetText(UIObject.CachedNiceTime(Math.Max(0, (int)MathF.Ceiling(Config.maxTaskTime - ElapsedTime))));
        TimePanel?.IsUrgent = Config.maxTaskTime - ElapsedTime < 10;
        if (UseScorePanel) Panel.Show(Config, GetScore(ElapsedTime));
    }

    protected override void OnDestroyed()
    {
        SetUI(false);
        Drift.EndDrift(Match.Skills.DriftCalculator.DriftEndReason.FinishReached);
        Drift.ResetTotalPoints();
        Drift.CustomMinVelocity = 0;
        OnTaskDestroy();
        base.OnDestroyed();
    }

    private IEnumerator Begin()
    {
        MatchCarSpawner.Instance!.SwitchTCS(HasTraction);
        TakePlace(StartPlace);
        (Config as AprilChallengeTaskConfig)?.Begin();
        OnTaskInit();
        if (UseTrackCalculation)
        {
            if (!Config.EmptyFinish) finish = PutFinish(Config.Places, ReachFinish);
            CreatePathRenderer(Config.Places.Path);
        }
        foreach (var place in Config.Places.AllCollectables) PlaceOnTheWay(place);
        SetUI(true);
        UpdateUI();
        Manager.TaskSystemUI.TaskNotification.Show(Config.FullName, Config.Description, OrvoSettings.Instance.ChallengeNotificationColor);
        // The car settles first.
        yield return Wait.Seconds(0.5f);
        yield return CountDown(Config.startTimeout);
        Manager.TaskSystemUI.TaskNotification.Hide();
        LocalCar.Controller.SetIsControllable(true);
        finish?.Object.Active = true;
        OnStartTask();
        IsTaskActive = true;
    }

    private void ReachFinish()
    {
        if (IsTaskActive && IsAtEnd) Finish();
    }

    protected void Finish()
    {
        IsPlayerFinished = true;
        EndTask();
    }

    protected override void Fail(string reason)
    {
        Manager.TaskSystemUI.RestartTaskPanel?.Show(OrvoSettings.Instance.timeToRestartAfterFailChallenge, Manager.StartPrevTask);
        FailTaskForLocalClient(reason);
    }

    private void Collect()
    {
        CollectedCount++;
        OnCollectablePickup();
    }

    private IEnumerator Reward()
    {
        EndDriving();
        var score = GetScore(ElapsedTime);
        var medal = Config.rewardTable.MedalFor(score, Config.MoreIsBetter);
        var brought = SendRewardToLocalPlayer(medal == Medal.None ? Config.DefaultReward : Config.rewardTable[medal]);
        Count(medal);
        var result = new RecordData(score, RoomClient.Current.LocalPlayer.Name);
        var before = RecordsManager.ReadPlayerRecordFromPrefs(Config.TaskRecordsKey).RecordValue;
        RecordsManager.WritePlayerRecordToPrefs(result, Config.TaskRecordsKey, Config.MoreIsBetter, medal);
        RecordsManager.WriteLocalPlayerRecordToRoomProps(Config.TaskRecordsKey, result, Config.MoreIsBetter).ByItself();
        var panel = ChallengeFinishPanel.Make(Config, medal, score, before, brought, Manager.StartPrevTask);
        Hud?.gameUI.Get<Rect>()!.Holds(Put(panel));
        yield return Wait.Seconds(Config.endTimeout);
        Manager.Complete("challenge_finish");
    }

    private static void Count(Medal medal)
    {
        Journal.Count(Feat.Challenge);
        Journal.Count(medal);
        if (medal == Medal.None) return;
        Journal.Count(Feat.ChallengeMedal);
        StatisticsManager.IncreaseStatisticValue(StatisticKeys.TOTAL_MEDALS_IN_SESSION, 1);
        if (medal == Medal.Gold) StatisticsManager.IncreaseStatisticValue(StatisticKeys.TOTAL_GOLD_MEDAL_IN_SESSION, 1);
        ClanActivitiesService.Now.AddMedal(medal);
    }
}
