namespace Orvo.Game.Data;

/// <summary>
/// Tricks in a drift. The settings of a challenge name the one that counts there. The first three are stages of one trick, and stand in the order in
/// which the big-angle trick reaches them.
/// </summary>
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
