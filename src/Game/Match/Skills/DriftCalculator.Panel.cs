using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Match.Skills;

// Shows the drift to the player, and counts it in his clan's contest against another clan.
public sealed partial class DriftCalculator
{
    private DriftPanel? _driftUI;
    /// <summary>
    /// No drift panel is shown: the player does something else, such as a delivery, that has a display of its own. Not set in a challenge for drifting.
    /// </summary>
    private bool _isInDriftChallenge;
    /// <summary>The most points of a single drift that the contest has heard of in this match.</summary>
    private int _lastRecord;

    /// <summary>Two cars drift together: the panel then shows a multiplier of 1. Nothing in the game sets it.</summary>
    public bool isInDriftTandem;

    /// <param name="isChallenge">The drift is shown in the panel of drift challenges, which stays on the screen.</param>
    /// <param name="isOtherPanel">What the player does has a display of its own, so the drift shows no panel.</param>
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
        var staysShown = panel == UIObject.instance?.DriftPanelChallenge;
        panel.SetActive(!_isInDriftChallenge && (staysShown || IsDrifting || Multiplier > 1 || MultiplierProgress > 0 || points > 0));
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
