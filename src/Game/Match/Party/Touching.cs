namespace Orvo.Game.Match.Party;

/// <summary>What goes from one car to the other when the player's car touches another one.</summary>
internal enum Passed
{
    Nothing,

    /// <summary>The player takes it.</summary>
    Crown,

    /// <summary>The other one gets it.</summary>
    Bomb,

    /// <summary>The other one hunts from now on.</summary>
    Hunt,

    /// <summary>The other one loses his gears.</summary>
    Gears,
}

/// <summary>The player's car touches another one.</summary>
/// <param name="IHold">The player wears the crown, carries the bomb or hunts.</param>
internal readonly record struct Touching(bool IHold, bool OtherHolds)
{
    public bool IsOtherSafe { get; init; }

    /// <summary>The player has picked up the fist.</summary>
    public bool HasFist { get; init; }

    /// <summary>The player has just lost the crown and must wait.</summary>
    public bool WaitsForCrown { get; init; }
    public bool IsTeammate { get; init; }
    public bool OtherHasGears { get; init; }
}
