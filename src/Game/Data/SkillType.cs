namespace Orvo.Game.Data;

/// <summary>Tricks in a drift. Challenges ask for one of them by its number.</summary>
public enum SkillType
{
    BigAngle,
    HugeAngle,
    Backward,
    KissTheWall,
    Crash,
    SpeedTransition,
    DriftJump,
    JumpTransition,
    /// <summary>None in particular: every trick counts.</summary>
    Default,
}
