namespace Orvo.Game.Data.EventGames;

/// <summary>Bring sand to your team's castle, and take it from the others'.</summary>
public sealed record SandyCastleMiniGameConfig
{
    /// <summary>Seconds.</summary>
    public required float PlayTime { get; init; }

    /// <summary>The level at which a castle is done.</summary>
    public required int MaxSandBoxLevel { get; init; }

    /// <summary>At this level all are told that a castle is nearly done, and from then on its side is marked at the top of their screens.</summary>
    public required int NotificationLevelStart { get; init; }
    public required float WarningDisplayDuration { get; init; }

    /// <summary>Pieces after which the heap lies elsewhere.</summary>
    public required int MoveHeapAfterPiecesTaken { get; init; }

    /// <summary>Seconds for which a castle is safe after a theft.</summary>
    public required float SandboxShieldDurationAfterSteal { get; init; }

    /// <summary>A car's speed inside a castle, as a factor on its usual speed.</summary>
    public required float SpeedCoefInsideCastle { get; init; }

    /// <summary>The sound of sand that the player takes from the heap.</summary>
    public required string Collect { get; init; }
    /// <summary>The sound of his own side's castle that grows.</summary>
    public required string Build { get; init; }
    /// <summary>The sound when it is robbed.</summary>
    public required string Drop { get; init; }
    /// <summary>The sound of sand that the player robs from a castle or a car.</summary>
    public required string Steal { get; init; }

    /// <summary>The sound of another team that is nearly done.</summary>
    public required string Hurry { get; init; }
    /// <summary>The sound of the end.</summary>
    public required string Finish { get; init; }

    public required MedalSettings Medal { get; init; }

    /// <summary>The level of the castle and the thefts that medals ask for: gold both, silver the first, bronze the second.</summary>
    public sealed record MedalSettings(int SandBoxLevelGold, int StealSandGold, int SandBoxLevelSilver, int StealSandBronze);
}
