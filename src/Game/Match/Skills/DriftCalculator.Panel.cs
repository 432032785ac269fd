using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Match.Skills;

// Shows the drift to the player, and counts it in his clan's contest.
public sealed partial class DriftCalculator
{
    private DriftPanel? _driftUI;
    /// <summary>Somebody else shows the score, so the drift shows no panel. Not set by a contest that has the drift shown in a panel of its own.</summary>
    private bool _isInDriftChallenge;
    /// <summary>The most points of a single drift that the contest has heard of in this match.</summary>
    private int _lastRecord;

    /// <summary>Two cars drift together: the panel then shows a multiplier of 1. Nothing in the game sets it.</summary>
    public bool isInDriftTandem;

    /// <param name="isChallenge">A contest's own panel, which stays on the screen.</param>
    /// <param name="isOtherPanel">Somebody else shows the score, so that no panel is needed.</param>
    public void SetUI(bool isChallenge, bool isOtherPanel)
    {
        if (UIObject.instance is not { } hud) return;
        hud.DriftPanelChallenge.SetActive(false);
        hud.DriftPanel.SetActive(false);
        ChoosePanel(isChallenge, isOtherPanel);
        _driftUI!.SetMultiplierProgressbarColor(default, forcedReset: true);
    }

    protected override void OnFrame()
    {
        if (!_enabled || !_isInitialized || _driftUI.Alive() is not { } panel) return;
        var points = (int)CurrentPhaseWithCurrentPoints;
        var isContest = panel == UIObject.instance?.DriftPanelChallenge;
        panel.SetActive(!_isInDriftChallenge && (isContest || IsDrifting || Multiplier > 1 || MultiplierProgress > 0 || points > 0));
        panel.UpdateValues(points, isInDriftTandem ? 1 : Multiplier, MultiplierProgress);
    }

    private void ChoosePanel(bool isChallenge, bool isOtherPanel)
    {
        _isInDriftChallenge = isOtherPanel;
        _driftUI = isChallenge ? UIObject.instance?.DriftPanelChallenge : UIObject.instance?.DriftPanel;
    }

    private void TellVersus(int earned)
    {
        var versus = ClanActivitiesService.Now;
        versus.TryAddVersusPoints(ClanVersusTask.DriftPoints, earned);
        if (versus.PointsIn(ClanVersusTask.DriftPointsRecord) is not { } known) return;
        var gain = earned - Math.Max(known, _lastRecord);
        if (gain <= 0) return;
        _lastRecord = earned;
        versus.TryAddVersusPoints(ClanVersusTask.DriftPointsRecord, gain);
    }
}
