namespace Orvo.Contract;

/// <summary>
/// What a player's task can count, be it a daily one or a lesson. economy/tasks.json says which task counts what. Some of those tasks are never given now.
/// </summary>
public enum Feat
{
    Kilometre,
    DesertKilometre,
    StadiumKilometre,
    ColosseumKilometre,
    WinterLakeKilometre,
    JunkKilometre,
    GymkhanaKilometre,
    Nitro,
    AirSecond,
    AirSecondWithBomb,
    AirSecondWithCrown,

    BombardmentPickup,
    UntouchablePickup,
    NitroPickup,
    SlowdownPickup,
    FistPickup,
    FreezingPickup,

    /// <summary>A match against others, driven to its end.</summary>
    Match,
    Win,
    DesertWin,
    StadiumWin,
    ColosseumWin,
    WinterLakeWin,
    JunkWin,
    GymkhanaWin,
    /// <summary>Earned by driving.</summary>
    Silver,
    GoldMedal,
    SilverMedal,
    BronzeMedal,

    Race,
    RaceWin,
    RivalBehind,
    DriftMatch,
    DriftWin,
    DriftPoint,
    BombMatch,
    BombWin,
    PassedBomb,
    MatchWithoutBomb,
    CrownMatch,
    CrownWin,
    TakenCrown,
    CrownMinute,

    FreeDrive,
    SpeedCamera,
    Donut,
    FoundGear,
    /// <summary>A challenge of the street, with a medal or without.</summary>
    Challenge,
    ChallengeMedal,
    StreetRace,
    Chase,

    NewCar,
    OilChange,
    TyreChange,
    FittedCard,
    SoldCard,
    BalancingStand,
    TuningPart,
    Garment,
    RareChest,
    LegendaryChest,
    DailyReward,
    Roulette,

    OwnName,
    /// <summary>Given to another player.</summary>
    Like,
    /// <summary>Shown over the player's own car by himself.</summary>
    Emoji,
    Emote,
    NewFriend,
    CareerLevel,
    RacePassLevel,
}
