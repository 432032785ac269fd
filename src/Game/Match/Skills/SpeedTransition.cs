/*
 * Each attempt times the first side, waits for the slide to leave it, allows a limited gap, then
 * times the other side before OnComplete pays. Early exits start no cooldown, so the next attempt
 * may begin once the car drifts fast enough.
 */
using Orvo.Game.Data;
using static Orvo.Game.Match.Skills.DriftCalculator;

namespace Orvo.Game.Match.Skills;

/// <summary>The car swings from a slide on one side into one on the other, and holds both.</summary>
public sealed class SpeedTransition : DriveSkill
{
    public float TimeInDriftOnEachSide = 1;
    /// <summary>Seconds that may lie between the slides.</summary>
    public float TimeForTransition = 2;

    private DriftSide Side => DriftCalculator.Side;

    public override bool IsNeedToStartCalculations() => base.IsNeedToStartCalculations() && DriftCalculator.IsDrifting && IsFast;

    protected override void Init() => CurrentType = SkillType.SpeedTransition;

    protected override IEnumerator Calculations()
    {
        var first = Side;
        for (var held = 0f; held < TimeInDriftOnEachSide; held += Clock.PhysicsStep)
        {
            // DriftCalculator sets Side to None when a slide stops counting, so even a short break
            // ends the attempt here.
            if (Side != first) yield break;
            yield return Wait.PhysicsStep;
        }
        while (IsFast)
        {
            while (Side == first) yield return Wait.PhysicsStep;
            for (var between = 0f; Side == DriftSide.None; between += Clock.PhysicsStep)
            {
                if (between > TimeForTransition) yield break;
                yield return Wait.PhysicsStep;
            }
            for (var held = 0f; held < TimeInDriftOnEachSide; held += Clock.PhysicsStep)
            {
                // A break to None doesn't stop this timer; only the first side does.
                if (Side == first) yield break;
                yield return Wait.PhysicsStep;
            }
            if (Side != DriftSide.None && Side != first)
            {
                OnComplete(LocalKey, PointsForCompletion, Icon);
                yield break;
            }
            // The hold ended without the other side: if still fast, gap and hold are timed again
            // from 0.
            yield return Wait.PhysicsStep;
        }
    }
}
