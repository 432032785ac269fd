using Orvo.Game.Data;

namespace Orvo.Game.Match.Skills;

/// <summary>The sliding car breaks one thing after the other; they are paid together.</summary>
public sealed class Crash : DriveSkill
{
    public float MaxTimeBetweenDestruction = 1;

    public override bool IsNeedToStartCalculations() => base.IsNeedToStartCalculations() && IsFast && DriftCalculator.IsDrifting;

    protected override void Init() => CurrentType = SkillType.Crash;

    protected override IEnumerator Calculations()
    {
        CarController.ResetDestructedObjectsCount();
        var broken = 0;
        for (var since = 0f; IsFast && DriftCalculator.IsDrifting && since < MaxTimeBetweenDestruction; since += Clock.PhysicsStep)
        {
            if (CarController.DestructedObjectsCount > broken) (broken, since) = (CarController.DestructedObjectsCount, 0);
            yield return Wait.PhysicsStep;
        }
        if (broken == 0) yield break;
        DriftCalculator.AddCountComletedSkills(SkillType.Crash, broken);
        OnComplete(LocalKey, PointsForCompletion * broken, Icon);
    }
}
