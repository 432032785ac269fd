using System.Diagnostics.CodeAnalysis;
using Orvo.Contract.Social;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>The contests between clans.</summary>
public interface IVersusService
{
    /// <summary>The contest that the player's clan is in, if any.</summary>
    ReadOnlyReactiveProperty<Versus?> CurrentVersus { get; }
    /// <summary>Whether there is such a contest, even if its time is up.</summary>
    ReadOnlyReactiveProperty<bool> IsVersusActive { get; }
    VersusConfig Config { get; }

    /// <summary>What the player's clan gets if it wins the current contest; 0 without one.</summary>
    int GetLocalRewardFromCurrentVersus();

    Task<Result> InviteToVersus(string opponentId);
    Task<Result> AcceptInvite(string opponentId);
    Task<Result> DeclineInvite(string opponentId);

    /// <summary>Lets the server look for an opponent.</summary>
    Task<Result> StartQuickSearchOpponent();
    Task<Result> CancelQuickSearchOpponent();

    /// <summary>Brings the player's clan points.</summary>
    /// <param name="request">Id of these points. Sent again with the same id, they count once.</param>
    Task<Result> AddPoints(int points, string request);
}
