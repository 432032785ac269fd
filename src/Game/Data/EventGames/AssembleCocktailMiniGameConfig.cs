namespace Orvo.Game.Data.EventGames;

/// <summary>The parts of a cocktail.</summary>
public enum IngredientType
{
    Decoration,
    Straw,
    Topping,
    Juice,
    Syrup,
}

/// <summary>Find what your cocktail asks for, anywhere on the map.</summary>
public sealed record AssembleCocktailMiniGameConfig
{
    private const int UsualMostOfAKind = 3;

    public required float PlayTimeInSeconds { get; init; }

    /// <summary>Seconds for which the first cocktail is shown large.</summary>
    public required float ShowTargetAssembleDuration { get; init; }

    public required int ScoreForCocktail { get; init; }

    /// <summary>How many of each wanted ingredient lie about at the start.</summary>
    public required int SpawnTargetCount { get; init; }

    /// <summary>How many ingredients are replaced by others at a time, each at its place.</summary>
    public required int ChangeIngredientsCount { get; init; }
    /// <summary>How many seconds pass until the next ones do.</summary>
    public required int ChangeIngredientsTime { get; init; }

    /// <summary>Seconds after which an empty place is filled again.</summary>
    public required float RespawnTime { get; init; }
    /// <summary>Metres within which no car may be then.</summary>
    public required float MaxCarDistanceForCars { get; init; }

    /// <summary>
    /// By the number of players, how many of a kind there may be on the map and in the players' glasses together. Once there are so many, others are laid. One
    /// that somebody looks for and that lies nowhere is laid all the same.
    /// </summary>
    public required Dictionary<int, int> MaxSameIngredientsInRoomByPlayersMap { get; init; }

    /// <summary>The kinds of each part.</summary>
    public required Dictionary<IngredientType, Booster.BoosterType[]> IngredientsMap { get; init; }

    /// <summary>The sound of an ingredient that belongs in the cocktail.</summary>
    public required string Right { get; init; }
    /// <summary>The sound of one that does not.</summary>
    public required string Wrong { get; init; }
    /// <summary>The sound of a finished cocktail.</summary>
    public required string Done { get; init; }

    public required MedalSettings Medal { get; init; }

    public int GetMostOfAKind(int players) => MaxSameIngredientsInRoomByPlayersMap.GetValueOrDefault(players, UsualMostOfAKind);

    public bool TryGetIngredientType(Booster.BoosterType booster, out IngredientType type)
    {
        foreach (var (part, kinds) in IngredientsMap)
        {
            type = part;
            if (kinds.Contains(booster)) return true;
        }
        type = default;
        return false;
    }

    /// <summary>How many wrong ingredients a medal forgives.</summary>
    public sealed record MedalSettings(int MaxUnnecessaryIngredientsCollectedForSilver, int MaxUnnecessaryIngredientsCollectedForBronze);
}
