using Orvo.Contract.Social;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Skills;

/// <summary>The car holds a large angle for a while. The larger it is at the end, the more it brings.</summary>
public sealed class BigAngle : DriveSkill
{
    public float TimeThreshold = 1;
    /// <summary>From the smallest angle to the largest: big, huge, backward.</summary>
    public Angle[] AngleTable = [];

    private float _smallestAngle;

    public sealed class Angle
    {
        public float AngleThreshold = 10;
        public int PointsForCompletion = 100;
        public string LocalKey = "";
        public string Icon = "";
    }

    public override bool IsNeedToStartCalculations() => base.IsNeedToStartCalculations() && DriftCalculator.IsDrifting && IsFast && IsWide;

    protected override void Init() => _smallestAngle = AngleTable[0].AngleThreshold;

    private bool IsWide => DriftCalculator.Angle > _smallestAngle;

    protected override IEnumerator Calculations()
    {
        var held = 0f;
        for (; DriftCalculator.IsDrifting && IsWide && held < TimeThreshold; held += Clock.PhysicsStep) yield return Wait.PhysicsStep;
        var reached = Array.FindLastIndex(AngleTable, row => row.AngleThreshold < DriftCalculator.Angle);
        if (held < TimeThreshold || reached < 0) yield break;
        if (reached <= (int)SkillType.Backward) CurrentType = (SkillType)reached;
        var row = AngleTable[reached];
        OnComplete(row.LocalKey, row.PointsForCompletion, row.Icon);
        if (CurrentType == SkillType.BigAngle) CountForClan(ClanVersusTask.DriftPointsBigAngle, 1);
        if (CurrentType == SkillType.Backward) CountForClan(ClanVersusTask.DriftPointsBackward, 1);
    }
}
