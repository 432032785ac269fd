namespace Orvo.Game.Data.EventGames;

/// <summary>Run down as many balls as you can.</summary>
public sealed record BrownBallMiniGameConfig
{
    /// <summary>Seconds.</summary>
    public required float PlayTime { get; init; }

    public required int SpawnBallsCount { get; init; }

    /// <summary>What every ball gives to the car that takes it.</summary>
    public required SpeedBoostConfig SpeedBoost { get; init; }

    public required int ScoreForCollectBall { get; init; }

    /// <summary>The score for a ball that brings bonus balls, in place of <see cref="ScoreForCollectBall"/>.</summary>
    public required int BonusBallsForBooster { get; init; }

    /// <summary>For a ball that freezes whoever takes it.</summary>
    public required int ScoreForFreezingBall { get; init; }

    /// <summary>The sound of a ball that the player takes.</summary>
    public required string Brown { get; init; }
    /// <summary>The sound of one that somebody else takes, heard from where it was.</summary>
    public required string OtherBrown { get; init; }

    public required MedalSettings Medal { get; init; }

    /// <summary>How many balls of a hundred bring a pickup of each kind.</summary>
    public required Dictionary<Booster.BoosterType, float> ChancesBooster { get; init; }

    /// <summary>The score that each medal asks for.</summary>
    public sealed record MedalSettings(int BallsForGold, int BallsForSilver, int BallsForBronze);
}
