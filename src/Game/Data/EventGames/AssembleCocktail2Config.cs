using System.Text.Json.Serialization;

namespace Orvo.Game.Data.EventGames;

/// <summary>How well a cocktail has turned out.</summary>
public enum CocktailGrade
{
    Ideal,
    Good,
    Bad,
}

/// <summary>A race in laps, and a cocktail in each: whoever drives through the right gates makes it well.</summary>
public sealed record AssembleCocktail2Config
{
    public required int LoopCount { get; init; }

    /// <summary>Seconds after which it ends for everybody.</summary>
    public required float PlayTime { get; init; }

    /// <summary>What belongs in each cocktail, in the order of the gates.</summary>
    public required Booster.BoosterType[][] Cocktails { get; init; }

    public required int ScoreForValidIngredient { get; init; }

    /// <summary>For the first at the end of a lap; the second gets half of it, the third a third.</summary>
    public required int ModifyByPlaceScore { get; init; }

    /// <summary>Per cent of a full bottle for each right ingredient.</summary>
    public required int NitroPercentageForCorrect { get; init; }
    /// <summary>Per cent of a full bottle for each cocktail.</summary>
    public required Dictionary<CocktailGrade, int> NitroPercentageByAssembleGrade { get; init; }

    /// <summary>By how many per cent an ideal cocktail makes the car faster.</summary>
    public required float IdealAssembleSpeedPercentage { get; init; }
    /// <summary>For how many seconds it does.</summary>
    public required float IdealAssembleSpeedTime { get; init; }

    /// <summary>The sound of a right ingredient.</summary>
    public required string CorrectCollect { get; init; }
    /// <summary>The sound of a wrong one.</summary>
    public required string InCorrectCollect { get; init; }
    /// <summary>The sound of a new lap.</summary>
    public required string NewLap { get; init; }

    public required MedalSettings Medal { get; init; }

    /// <summary>What a cocktail is worth.</summary>
    public required Dictionary<CocktailGrade, int> Scores { get; init; }

    [JsonIgnore] public SpeedBoostConfig IdealAssembleSpeedBoost => new(IdealAssembleSpeedPercentage / 100, MaxStackBooster: 1, IdealAssembleSpeedTime);

    /// <summary>Ideal cocktails and laps finished first: gold asks for both, silver for laps, bronze for cocktails.</summary>
    public sealed record MedalSettings(int IdealAssembleGold, int FinishedFirstGold, int FinishedFirstSilver, int IdealAssembledBronze);
}
