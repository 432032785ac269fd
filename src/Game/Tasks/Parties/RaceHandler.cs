using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Skills;
using Orvo.Game.Society.Clans;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Tasks.Points;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks.Parties;

/// <summary>
/// A race of the street. Every game measures its own player and tells the others his result. In the end every game puts all results in the same order.
/// </summary>
public sealed class RaceHandler : PartyHandler
{
    private const float SecondsToResults = 3, SecondsBetweenLooks = 0.5f;

    /// <summary>Seconds by which the starts of two players may differ.</summary>
    private const float StartsApart = 2.5f;

    /// <summary>The result of each player who has finished: seconds, or points in a drift.</summary>
    private readonly Dictionary<RoomPlayer, float> finished = [];
    private readonly Dictionary<LerpCar, TrackWatch> ways = [];

    // Metres that each player had driven before the race began.
    private readonly Dictionary<RoomPlayer, float> driven = [];
    // Room time at which this player was let go.
    private double began = double.PositiveInfinity;
    private FinishTrigger finish = null!;
    private DriveSkillsHandler tricks = null!;
    private ChallengePanel? together;
    // The second of the race in which the list of members is next renewed, and the metres from the start to the finish.
    private float nextLook, startDistance;
    private bool isLocalPlayerFinished;

    public new RaceTaskConfig Config => (RaceTaskConfig)base.Config;

    private bool IsDrift => Config.scoreType == RaceScore.DriftPoints;
    private TextPanelTMP? Timer => Config.isDragRacing ? null : IsDrift ? Hud?.driftTimer : Hud?.raceTimer;
    /// <summary>
    /// The player's result so far: seconds, or points in a drift, which a tandem gives only for sliding close to another car. Seconds are measured by the
    /// room's clock, which goes on while this game hangs.
    /// </summary>
    private float OwnScore => !IsDrift ? (float)(RoomClient.Current.ServerTime - began)
        : Config.isDriftTandem ? Drift.GetCountComletedSkills(SkillType.KissTheWall) : (int)Drift.TotalPointsWithCurrent;

    public override void UpdateTask(float deltaTime)
    {
        base.UpdateTask(deltaTime);
        if (!IsTaskActive) return;
        var left = UIObject.CachedNiceTime(Math.Max(0, (int)MathF.Ceiling(Config.maxTaskTime - ElapsedTime)));
        Timer?.SetText(left);
        if (Config.isDragRacing) Hud?.RacePanel.SetTimer(left);
        if (Config.isDragRacing && !isLocalPlayerFinished)
            Hud?.RacePanel.SetFillAmount(Maths.Fraction(startDistance, 0, Vector3.Distance(LocalCar.Position, finish.Transform.Position)));
        if (Config.isDriftTandem && Members.Count < Config.minPlayers && !isLocalPlayerFinished)
        {
            Fail("taskSystem_otherPlayerIsEmpty");
            return;
        }
        if (!isLocalPlayerFinished)
        {
            WatchTrack();
            OfferCancel(deltaTime);
        }
        if (IsTaskActive && ElapsedTime >= nextLook && (Members.Count == 1 || GameManager.Instance!.currentGameMode.SeesOthers)) ShowMembers();
        if (!IsTaskActive || ElapsedTime < Config.maxTaskTime) return;
        if (isLocalPlayerFinished) EndTask();
        else Fail("taskSystem_failReason_timeIsOver");
    }

    public override void EndTask()
    {
        if (!IsTaskActive) return;
        IsTaskActive = false;
        SetUI(false);
        GameManager.Instance!.currentGameMode.OwesReward = true;
        Step(ShowOrder());
    }

    protected override void Prepare()
    {
        MatchCarSpawner.Instance!.SwitchTCS(!IsDrift);
        finish = PutFinish(Config.Places, ReachFinish);
        CreatePathRenderer(Config.Places.Path);
        foreach (var member in Members) ways[member] = new TrackWatch(Config.Places.Path, Config.Places.Leeway);
        startDistance = Vector3.Distance(Config.Places.StartOf(0).position, finish.Transform.Position);
        tricks = LocalCar.Object.Get<DriveSkillsHandler>()!;
        if (IsDrift)
        {
            RoomClient.Current.LocalPlayer.SetScore(0);
            tricks.Init(LocalCar.Controller, Drift, DriveSkillsSet.Of(Config.isDriftTandem ? "Tasks" : nameof(Drift)));
            Drift.ResetCompletedSkills();
        }
        else
        {
            Journal.Count(Feat.StreetRace);
        }
        ShowMembers();
    }

    protected override void Go()
    {
        began = RoomClient.Current.ServerTime;
        foreach (var member in Members) driven[member.Owner!] = member.Trail.Driven;
        finish.Object.Active = true;
        SetUI(true);
        if (!IsDrift) return;
        Drift.ResetAllPoints();
        Drift.ResetTotalPoints();
        Drift.SetActive(true);
        Drift.SetUI(isChallenge: true, isOtherPanel: Config.isDriftTandem);
        tricks.Enabled = true;
        if (!Config.isDriftTandem)
        {
            // In a drift the cars pass through each other, so that nobody is in the way.
            GameManager.Instance!.currentGameMode.LetCarsPass(Config.maxTaskTime);
            return;
        }
        // In a tandem this trick is done along other cars instead of walls.
        Drift.currentDriveSkill = SkillType.KissTheWall;
        Hud?.DriftPanelSkills.Follow(tricks, Config.TaskIcon);
        Hud?.leftList.Holds(together = Put(ChallengePanel.Make()));
    }

    protected override void Forget(LerpCar member)
    {
        base.Forget(member);
        // The others may have been waiting only for this player.
        EndWhenAllAreIn();
    }

    protected override void OnDestroyed()
    {
        SetUI(false);
        Drift.EndDrift(DriftCalculator.DriftEndReason.FinishReached);
        Drift.ResetTotalPoints();
        if (IsDrift)
        {
            Drift.currentDriveSkill = SkillType.Default;
            // When the player leaves the map, the match has ended before its task.
            if (GameManager.Instance is { } match) tricks?.Init(LocalCar.Controller, Drift, DriveSkillsSet.Of(match.currentGameType.ToString()));
        }
        base.OnDestroyed();
    }

    private void SetUI(bool isActive)
    {
        Timer?.SetActive(isActive);
        if (Config.isDragRacing) Hud?.ShowRacePanel(isActive);
        if (isActive) return;
        Hud?.DriftPanelSkills.SetActive(false);
        together?.Object.Active = false;
    }

    private void ShowMembers()
    {
        nextLook = ElapsedTime + SecondsBetweenLooks;
        if (IsDrift && !isLocalPlayerFinished && IsTaskActive) TellOwnPoints();
        together?.Show(Config, Members.Sum(static member => member.Owner!.GetScore()));
        foreach (var member in Members) ways[member].Look(member.Position);
        List.Show([.. Members.OrderByDescending(Worth)], member =>
        {
            if (finished.TryGetValue(member.Owner!, out var result)) return (Tell(result), Theme.Good);
            return (IsDrift ? Tell(member.Owner!.GetScore()) : $"{ways[member].Share:0%}", Theme.Text);
        });

        // Who has arrived stands before all who are still driving, whose share of the way is 1 at most.
        float Worth(LerpCar member) => IsDrift ? member.Owner!.GetScore() : finished.TryGetValue(member.Owner!, out var time) ? 1000 - time : ways[member].Share;
    }

    /// <summary>Lets the others see the points that the player has so far.</summary>
    private void TellOwnPoints()
    {
        var (self, points) = (RoomClient.Current.LocalPlayer, (int)OwnScore);
        if (self.GetScore() != points) self.SetScore(points);
    }

    // Players who race together count how many of them have arrived; those who drift together, the sum of their points.
    private string TellTogether(List<KeyValuePair<RoomPlayer, float>> results) => Config.FormatScore(IsDrift ? results.Sum(static row => row.Value) : results.Count);

    private string Tell(float result) => IsDrift ? RollingNumber.Grouped((int)result) : $"{UIObject.NiceTime(result, decimals: true)} {Say("secondsShort")}";

    private void ReachFinish()
    {
        if (!IsTaskActive || isLocalPlayerFinished || !IsAtEnd) return;
        isLocalPlayerFinished = true;
        StopOffTrackCountdown();
        tricks.CompleteAll();
        Drift.EndDrift(DriftCalculator.DriftEndReason.FinishReached);
        Drift.SetActive(false);
        EndDriving();
        var score = OwnScore;
        foreach (var member in Members.ToArray())
            if (member is { IsDestroyed: false, Owner: { } owner }) View.Call(owner, ReportPartyMemberAboutFinish, score);
        if (IsTaskActive) Hud?.NotificationPanel.ShowUniqueNotification(Say("dragRacing_waitForOthers"), 5, Icon.Flag);
    }

    /// <summary>Each player's game reports his result. Only the first report counts.</summary>
    [Remote]
    private void ReportPartyMemberAboutFinish(float score, CallInfo info)
    {
        if (!float.IsFinite(score) || score < 0 || !Party.Contains(info.Sender) || !IsEarned(score, info) || !finished.TryAdd(info.Sender, score)) return;
        EndWhenAllAreIn();
    }

    // Whether the player can have driven the whole way since the race began, and slid as much or needed as long as he tells.
    private bool IsEarned(float score, in CallInfo info)
    {
        var (judges, drivenBefore) = (GameManager.Instance!.currentGameMode.Judges, driven.GetValueOrDefault(info.Sender, float.PositiveInfinity));
        return judges.HasDriven(Config.Places.Path.length, info, drivenBefore, IsDrift ? float.PositiveInfinity : score)
            && (IsDrift ? judges.HasSlidden(score, Drift.CalculatorSettings, info, drivenBefore) : judges.IsTime(score, slowest: 1, info, began, StartsApart));
    }

    private void EndWhenAllAreIn()
    {
        if (isLocalPlayerFinished && Members.TrueForAll(member => member.Owner is { } owner && finished.ContainsKey(owner))) EndTask();
    }

    private IEnumerator ShowOrder()
    {
        // A result that is still on its way counts.
        yield return Wait.Seconds(SecondsToResults);
        var order = (IsDrift ? finished.OrderByDescending(static row => row.Value) : finished.OrderBy(static row => row.Value)).ToList();
        var own = order.FindIndex(static row => row.Key.IsLocal);
        var paidRow = Config.CalculatePlaceInRewardTable([.. order.Select(static row => row.Value)], own);
        var isPaid = paidRow >= 0;
        if (own == 0 && Config.isDragRacing && order.Count > 1) ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.DragWin, 1);
        // In a competition row 0 is the first place, and sounds like gold. Otherwise the rows are medals, and gold is the last.
        var medal = Config.isCompetitive ? Medal.AtPlace(paidRow) : Medal.InRow(paidRow);
        var headline = (Config.isCompetitive, isPaid) switch
        {
            (true, true) => string.Format(Say("taskPlace"), own + 1),
            (true, false) => Say("taskNoReward"),
            (false, true) => Config.isDriftTandem ? string.Format(Say("taskTogetherScore"), TellTogether(order)) : Say("taskTogether"),
            (false, false) => string.Format(Say("taskTogetherMissed"), TellTogether(order), Config.FormatScore(Config.rewardTable[0].scoreAmount)),
        };
        yield return ShowResults(headline, isPaid ? Config.rewardTable[paidRow] : null, medal,
            [.. order.Select((row, i) => new PartyResult(Config.isCompetitive ? i + 1 : 0, row.Key, Tell(row.Value)))], Config.finishPanelDisableTime,
            placeOf: isPaid ? player => order.FindIndex(row => row.Key == player) : null);
    }
}
