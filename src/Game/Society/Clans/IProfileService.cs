using System.Diagnostics.CodeAnalysis;
using Orvo.Contract.Social;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>The players that the game has met, as others see them, and what the player himself tells clans.</summary>
public interface IProfileService
{
    /// <summary>The player's own profile; null until it is loaded.</summary>
    ReadOnlyReactiveProperty<Profile?> UserProfile { get; }

    /// <summary>A profile that is known already.</summary>
    bool TryGetProfile(string? userId, [NotNullWhen(true)] out Profile? profile);

    Task<Result<Profile>> LoadProfile(string profileId, ProfileConstraints constraints);
    Task<Result<IReadOnlyList<Profile>>> LoadProfiles(IReadOnlyCollection<string> ids, ProfileConstraints constraints);

    /// <summary>Lets others know the player's new name or career.</summary>
    Task<Result> UpdateUserDetail();

    Task<Result> AcceptInviteToClan(string clanId);
    Task<Result> DeclineInviteToClan(string clanId);
    Task<Result> SendJoinRequestToClan(string clanId);
}
