using Orvo.Game.Match.Hud;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A challenge to earn drift points along a way.</summary>
public sealed class DriftChallengeHandler : ChallengeHandler
{
    // The points at the end; below 0 until then.
    private float final = -1;

    protected override bool HasTraction => false;
    protected override TextPanelTMP? TimePanel => Hud?.driftTimer;

    public override float GetScore(float time) => final >= 0 ? final : Drift.TotalPointsWithCurrent;

    public override void EndTask()
    {
        // The drift of the last metres counts, and what comes after the finish does not.
        final = Drift.TotalPointsWithCurrent;
        Drift.SetActive(false);
        base.EndTask();
    }

    protected override void OnStartTask()
    {
        Drift.ResetAllPoints();
        Drift.ResetTotalPoints();
        Drift.CustomMinVelocity = Config.CustomDriftSpeed;
        Drift.SetActive(true);
        Drift.SetUI(isChallenge: true, isOtherPanel: false);
    }

    protected override void OnCollectablePickup() => Drift.ChallengeBoosterPickupHandler(Config.collectablePickupScoreChange);

    protected override void SetUI(bool isActive)
    {
        base.SetUI(isActive);
        if (!isActive) Drift.SetUI(isChallenge: false, isOtherPanel: false);
    }
}
