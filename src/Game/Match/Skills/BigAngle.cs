using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Skills;

/// <summary>The car holds a large angle for a while. The larger it is at the end, the more it brings.</summary>
public sealed class BigAngle : DriveSkill
{
    public float TimeThreshold = 1;
    /// <summary>From the smallest angle to the largest: big, huge, backward.</summary>
    public Angle[] AngleTable = [];

    private static readonly CacheIntString Degrees = new(static degrees => degrees, static degrees => $"{degrees}°", initMin: 0, initMax: 180, initStep: 1);

    private float _smallestAngle;

    public sealed class Angle
    {
        public float AngleThreshold = 10;
        public int PointsForCompletion = 100;
        public string LocalKey = "";
        public string Icon = "";
    }

    public override bool IsNeedToStartCalculations() => base.IsNeedToStartCalculations() && DriftCalculator.IsDrifting && IsFast && IsWide;

    // Each angle ends where the next one begins: beyond that it is another trick, and the bar falls again.
    public override void ShowNearness()
    {
        // The first types of tricks are the angles of the table, in the same order.
        var asked = (int)DriftCalculator.currentDriveSkill;
        if (asked >= AngleTable.Length) return;
        var (least, most) = (AngleTable[asked].AngleThreshold, asked + 1 < AngleTable.Length ? AngleTable[asked + 1].AngleThreshold : float.MaxValue);
        var angle = DriftCalculator.IsDrifting ? DriftCalculator.Angle : 0;
        var counts = angle > least && angle <= most;
        (Handler.CurrentSkillPoints, Handler.isDone) = (Degrees[(int)angle], counts && IsFast);
        Handler.CurrentProgressFill = counts ? 1 : angle <= least ? angle / least : Math.Max(0, 1 - (angle - most) / (most - least));
    }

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
