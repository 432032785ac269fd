using System.Diagnostics.CodeAnalysis;
using Orvo.Contract.Social;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>The clans' seasons and their tables.</summary>
public interface ISeasonService
{
    /// <summary>Raised with the new season. Nothing listens to this signal or the next one yet: screens follow the properties below.</summary>
    Signal<Season> OnStart { get; }
    /// <summary>Raised with the season that has just ended. It stays the current one until the next starts.</summary>
    Signal<Season> OnFinish { get; }

    ReadOnlyReactiveProperty<Season?> CurrentSeason { get; }
    ReadOnlyReactiveProperty<Season?> NextSeason { get; }
    ReadOnlyReactiveProperty<bool> IsSeasonActive { get; }

    /// <summary>The player's clan in the current season.</summary>
    ReadOnlyReactiveProperty<SeasonParticipant?> Local { get; }
    ReadOnlyReactiveProperty<long> LocalPoints { get; }
    /// <summary>From 0.</summary>
    ReadOnlyReactiveProperty<int> LocalPosition { get; }
    bool TryGetPrevSeason([NotNullWhen(true)] out Season? season);

    /// <summary>A clan's rank in the current season; none if it does not take part, or if its line of the table is not loaded.</summary>
    SeasonRank? GetRank(Clan clan);

    /// <summary>Brings the player's clan points, and answers how many of them it got: there is a limit to what driving can bring.</summary>
    Task<Result<int>> AddPoints(int points);
    /// <summary>Takes the reward of the season result that the player sees. If another season has one for him, its result comes next.</summary>
    Task<Result> ClaimReward();

    /// <param name="page">From 0.</param>
    Task<Result<SeasonLeaderboard>> GetLeaderboardPagination(int page, int pageSize, bool loadClans);
}
