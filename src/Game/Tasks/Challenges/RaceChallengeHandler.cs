using Orvo.Engine.Ui;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A race against the clock. The result is the time that is left at the finish.</summary>
public class RaceChallengeHandler : ChallengeHandler
{
    private int shownCount = -1;

    protected override bool UseScorePanel => false;
    protected override bool HasTraction => true;

    public override float GetScore(float time) => Math.Max(0, Config.maxTaskTime - time);

    protected override void SetUI(bool isActive)
    {
        base.SetUI(isActive);
        if (Hud is not { } hud) return;
        if (isActive) hud.RacePanel.SetTypePanel(isTaskPanel: false, null);
        hud.ShowRacePanel(isActive);
    }

    protected override void UpdateUI()
    {
        base.UpdateUI();
        if (Hud is not { } hud) return;
        hud.RacePanel.SetTimer(UIObject.CachedNiceTime((int)MathF.Ceiling(GetScore(ElapsedTime))));
        if (shownCount == CollectedCount) return;
        // The finish counts as the last checkpoint.
        var all = CollectablesCount + 1f;
        hud.RacePanel.Checkpoints.SetText($"{CollectedCount}/{all}");
        if (shownCount >= 0) hud.RacePanel.PlayAnimation(shownCount / all, CollectedCount / all);
        shownCount = CollectedCount;
    }

    protected override void OnCollectablePickup()
    {
        // In races this is below 0: so many seconds less have passed.
        EncreaseTime(Config.collectablePickupScoreChange);
        Hud?.NotificationPanel.ShowUniqueNotification($"+{MathF.Abs(Config.collectablePickupScoreChange)} {Say("secondsShort")}", 1, Icon.Timer);
        Hud?.PlayClip(Data.OrvoSettings.Instance.goodDriftClip);
    }
}
