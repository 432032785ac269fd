using Orvo.Game.Data;
using static Orvo.Game.Match.Skills.DriftCalculator;

namespace Orvo.Game.Match.Skills;

/// <summary>The car slides off the ground and slides on after it has landed; better still to the other side.</summary>
public sealed class DriftJump : DriveSkill
{
    private const float SecondsOfPraise = 0.7f;
    // Of the bar: half for the slide, half for the flight.
    private const float Half = 0.5f;

    public float TimeInTheAir = 0.5f;
    /// <summary>Seconds of sliding before the jump, and again after it.</summary>
    public float TimeInDriftAfterJump = 1;
    public string WithTransitionLocalKey = "";
    public int PointsForCompletionWithTransition = 300;
    public string WithTransitionIcon = "";

    private bool IsOnGround => CarController.IsAnyWheelGrounded;
    private static float Step => Clock.PhysicsStep;

    public override bool IsNeedToStartCalculations() => base.IsNeedToStartCalculations() && DriftCalculator.IsDrifting;

    protected override void Init() => CurrentType = SkillType.DriftJump;

    protected override IEnumerator Calculations()
    {
        CurrentType = SkillType.DriftJump;
        ShowStage("Drift", fill: 0);
        var side = DriftCalculator.Side;
        var slid = 0f;
        while (IsOnGround)
        {
            if (DriftCalculator.IsDrifting)
            {
                slid += Step;
                side = DriftCalculator.Side;
                if (Handler.CurrentProgressFill < Half) ShowStage("Drift", Handler.CurrentProgressFill + Half / TimeInDriftAfterJump * Step);
                else ShowStage("Jump", Handler.CurrentProgressFill);
            }
            // Slides before a jump add up, with any breaks between them. Only who practises the jump has to slide without a break.
            else if (IsAsked)
            {
                slid = 0;
                ShowStage("Drift", Handler.CurrentProgressFill - Half / TimeInDriftAfterJump * Step);
            }
            yield return Wait.PhysicsStep;
        }

        var flown = 0f;
        for (; !IsOnGround; flown += Step)
        {
            var fill = Handler.CurrentProgressFill + (slid >= TimeInDriftAfterJump ? 1 : -1) * Half / TimeInTheAir * Step;
            ShowStage(slid >= TimeInDriftAfterJump && fill < 1 ? "Jump" : "Drift", fill, ready: fill > 1);
            yield return Wait.PhysicsStep;
        }
        if (flown < TimeInTheAir || slid < TimeInDriftAfterJump)
        {
            ShowStage("Drift", Handler.CurrentProgressFill);
            yield break;
        }

        // The springs and the score need a moment to feel the ground again.
        yield return Wait.PhysicsStep;
        yield return Wait.PhysicsStep;
        var changesSide = IsOtherSide(side);
        for (var held = 0f; held < TimeInDriftAfterJump; held += Step) yield return Wait.PhysicsStep;
        if (DriftCalculator.IsDrifting && IsOnGround)
        {
            ShowStage("Perfect", fill: 1, done: true);
            Land(changesSide && IsOtherSide(side));
            yield return Wait.Seconds(SecondsOfPraise);
        }
        ShowStage("Drift", fill: 0);
    }

    private bool IsOtherSide(DriftSide side) => DriftCalculator.Side != DriftSide.None && DriftCalculator.Side != side;

    private void Land(bool onOtherSide)
    {
        if (!onOtherSide)
        {
            OnComplete(LocalKey, PointsForCompletion, Icon);
            return;
        }
        // Where jumps are practised, one with a landing on the other side counts, too.
        if (IsAsked) DriftCalculator.AddCountComletedSkills(SkillType.DriftJump, points: 0);
        CurrentType = SkillType.JumpTransition;
        OnComplete(WithTransitionLocalKey, PointsForCompletionWithTransition, WithTransitionIcon);
    }

    /// <summary>Leads a player who practises the jump through its stages.</summary>
    private void ShowStage(string stage, float fill, bool ready = false, bool done = false)
    {
        if (DriftCalculator.currentDriveSkill != SkillType.DriftJump) return;
        (Handler.CurrentSkillPoints, Handler.CurrentProgressFill) = (Say(stage), Math.Clamp(fill, 0, 1));
        (Handler.NeededStartAnimation, Handler.isDone) = (ready, done);
    }
}
