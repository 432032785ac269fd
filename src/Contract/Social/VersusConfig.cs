using System.Diagnostics.CodeAnalysis;

namespace Orvo.Contract.Social;

/// <summary>What clans compete in, for how long, and what it is worth in points of the season.</summary>
public sealed class VersusConfig
{
    public ValueFactor<VersusTaskConfig>[] AvailableTasks = [];
    /// <summary>In minutes.</summary>
    public ValueFactor<int>[] AvailablePeriods = [];
    /// <summary>Rewards are multiples of this.</summary>
    public int RoundTo;
    /// <summary>The loser loses this part of what it would have won.</summary>
    public float LoseFactor;
    /// <summary>By the clan's level.</summary>
    public ValueFactor<int>[] LevelFactors = [];
    /// <summary>By how many levels the opponent's clan is above this one; below 0 where it is beneath.</summary>
    public ValueFactor<int>[] LevelDiffFactors = [];
    public VsQuickSearchConfig QuickSearch = new();

    /// <param name="worth">What the task and the length of the contest are worth.</param>
    public int RewardFor(float worth, int level, int opponentLevel) =>
        (int)MathF.Round(worth * Nearest(LevelFactors, level) * Nearest(LevelDiffFactors, opponentLevel - level) / RoundTo) * RoundTo;

    private static float Nearest(ValueFactor<int>[] factors, int value) => factors.MinBy(entry => Math.Abs(entry.Value - value))?.Factor ?? 1;

    public bool TryGetTaskConfig(ClanVersusTask task, [NotNullWhen(true)] out VersusTaskConfig? config)
    {
        // A plain loop makes no garbage: this is asked in every frame while somebody drives.
        foreach (var entry in AvailableTasks)
            if ((config = entry.Value).Task == task) return true;
        config = null;
        return false;
    }
}

public sealed class VersusTaskConfig
{
    public ClanVersusTask Task;
    /// <summary>What has to be reached for a point, where the task sets a mark: a speed, a score.</summary>
    public int Target;
    /// <summary>The points that one player can bring a day.</summary>
    public int DayLimit;
    /// <summary>Seconds between two reports of points. Nothing reads this yet: games report all tasks at one pace.</summary>
    public int ExecuteCd;
}

/// <summary>An opponent is first looked for among clans of about the same level, then further away.</summary>
public sealed class VsQuickSearchConfig
{
    public SearchIteration[] Iterations = [];
}

/// <param name="Range">How many levels the clans may be apart.</param>
/// <param name="Cooldown">Seconds between two tries.</param>
public sealed record SearchIteration(int Range, int RetryCount, int Cooldown);
