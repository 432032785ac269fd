namespace Orvo.Contract.Social;

/// <summary>What a contest between clans counts. The numbers are agreed on. Contests are drawn from those that economy/clans.json lists.</summary>
public enum ClanVersusTask
{
    DriftPoints = 0,
    DriftModifier = 1,
    /// <summary>In matches and in free roam, as for the three after it.</summary>
    AnyMedal = 2,
    OnlyGoldMedal = 3,
    OnlySilverMedal = 4,
    OnlyBronzeMedal = 5,
    MetersAir = 6,
    TimeOnSpeed = 7,
    DriftDonut = 8,
    Camera = 9,
    WinsInGameMode = 10,
    SpentNitro = 11,
    DriftPointsKissTheWall = 12,
    CollectedBoosters = 13,
    /// <summary>Nothing in the game counts it.</summary>
    DriftPointsPairDrift = 14,
    DriftPointsDestructor = 15,
    /// <summary>How often the trick was done, and not its points; the same goes for the two after it.</summary>
    DriftPointsBackward = 16,
    DriftPointsBigAngle = 17,
    DriftPointsJump = 18,
    WinsCrown = 19,
    WinsRace = 20,
    WinsDrift = 21,
    WinsBomb = 22,
    CrownTime = 23,
    /// <summary>How often a drift match has brought as many points as the contest's target.</summary>
    TargetDriftPoints = 24,
    SpeedRecord = 25,
    DriftPointsRecord = 26,
    DragWin = 27,
    /// <summary>In matches alone, as for the two after it.</summary>
    GoldMedalInAnyMode = 28,
    SilverMedalInAnyMode = 29,
    AnyMedalInAnyMode = 30,
    /// <summary>Counts won matches with the bomb, just as <see cref="WinsBomb"/> does.</summary>
    ShortestBombTime = 31,
}
