using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Skills;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>
/// A challenge to do one kind of trick as often as the time allows. For slides along walls the result is their points, and for crashes the number of broken
/// things.
/// </summary>
public sealed class SkillsChallengeHandler : ChallengeHandler
{
    private DriveSkillsHandler tricks = null!;

    protected override bool HasTraction => false;
    protected override TextPanelTMP? TimePanel => Hud?.skillsTimer;

    public override float GetScore(float time) => Drift.GetCountComletedSkills(Config.skillType);

    protected override void OnTaskInit()
    {
        tricks = LocalCar.Object.Get<DriveSkillsHandler>()!;
        tricks.Init(LocalCar.Controller, Drift, DriveSkillsSet.Of("Challenge"));
        tricks.isDone = false;
        tricks.ResetSkillsProgress();
        Drift.ResetCompletedSkills();
    }

    protected override void OnStartTask()
    {
        Drift.currentDriveSkill = Config.skillType;
        Drift.ResetAllPoints();
        Drift.ResetTotalPoints();
        Drift.CustomMinVelocity = Config.CustomDriftSpeed;
        Drift.SetActive(true);
        Drift.SetUI(isChallenge: true, isOtherPanel: true);
        tricks.Enabled = true;
        Hud?.DriftPanelSkills.Follow(tricks, Config.TaskIcon);
    }

    public override void EndTask()
    {
        // A trick that is nearly done at the end counts.
        tricks.CompleteAll();
        Drift.SetActive(false);
        base.EndTask();
    }

    protected override void SetUI(bool isActive)
    {
        base.SetUI(isActive);
        if (isActive) return;
        Hud?.DriftPanelSkills.SetActive(false);
        Drift.SetUI(isChallenge: false, isOtherPanel: false);
    }

    protected override void OnTaskDestroy()
    {
        Drift.currentDriveSkill = SkillType.Default;
        // When the player leaves the map, the match has ended before its task.
        if (GameManager.Instance is { } match) tricks?.Init(LocalCar.Controller, Drift, DriveSkillsSet.Of(match.currentGameType.ToString()));
    }
}
