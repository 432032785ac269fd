using System.Diagnostics.CodeAnalysis;
using Orvo.Contract.Social;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>
/// All clans that the game has met, and the player's own. No operation throws: each answers how it went, and the clans that it concerns have
/// changed by then. What a role may do stands in <see cref="MetaData"/>.
/// </summary>
public interface IClanService
{
    /// <summary>The player's clan, if he has one.</summary>
    ReadOnlyReactiveProperty<Clan?> UserClan { get; }
    /// <summary>The player as a member of his clan.</summary>
    ReadOnlyReactiveProperty<ClanMember?> UserClanMember { get; }
    ReadOnlyReactiveProperty<bool> IsUserInClan { get; }

    /// <summary>The name of the clan that the player was in until it sent him away or ended; none once he knows.</summary>
    ReactiveProperty<string?> LostClan { get; }

    /// <summary>The rules that clans live by.</summary>
    ClanMetaData MetaData { get; }

    /// <summary>A clan that is known already.</summary>
    bool TryGetClan(string? clanId, [NotNullWhen(true)] out Clan? clan);

    Task<Result<Clan>> LoadClan(string clanId, ClanConstraints constraints);
    Task<Result<IReadOnlyList<Clan>>> LoadClans(IReadOnlyCollection<string> clanIds, ClanConstraints constraints);

    /// <summary>Loads the player's own clan anew. Fails if he has none.</summary>
    Task<Result<Clan>> LoadLocalClan(ClanConstraints constraints);

    /// <param name="continuationToken">What the page before gave; none for the first.</param>
    Task<SearchingResult<Clan>> GetClansDetailByFilter(ClanFilter filter, ClanConstraints constraints, int pageSize, string? continuationToken = null);

    /// <summary>Founds a clan in the player's country.</summary>
    Task<Result<Clan>> CreateClan(Name name, Avatar avatar, ClanVisibility visibility);

    /// <summary>Whether a tag has the right letters. <see cref="ValidateTag"/> tells whether it is free.</summary>
    Result LocalTagValidation(string? value);
    Result LocalNameValidation(string? value);
    Task<Result> ValidateTag(string value);
    Task<Result> ValidateName(string value);

    /// <summary>Joins an open clan. A closed one is asked: see <see cref="IProfileService.SendJoinRequestToClan"/>.</summary>
    Task<Result> JoinToClan(string clanId);
    Task<Result> LeaveClan();

    Task<Result> AcceptJoinRequest(string profileId);
    Task<Result> DeclineJoinRequest(string profileId);
    Task<Result> SendInviteToClan(string profileId);

    Task<Result> KickMember(string memberId, string? reason = null);
    Task<Result> ChangeMemberRole(string memberId, string roleId);
    Task<Result> Customize(ClanCustomizationRequest request);
    Task<Result> ChangeVisibility(ClanVisibility visibility);
    Task<Result> ChangeRegion(string region);

    /// <summary>Puts the clan points that the player has in his purse into his clan's bank.</summary>
    Task<Result> TransferClanBalance();
    /// <param name="level">The level after the present one.</param>
    Task<Result> BuyLevel(int level);
    /// <summary>Buys one of the things that a level offers besides, such as a car.</summary>
    /// <param name="accessIndex">The number of the thing in this level.</param>
    Task<Result> BuyLevelAccess(int level, int accessIndex);
    /// <summary>Hires the mechanic for one more span.</summary>
    Task<Result> ExtendMechanicAccess();

    bool IsLocalLeader => UserClanMember.CurrentValue is { } member && MetaData.RoleConfig.IsLeaderRole(member.Role.Value.Id);

    /// <summary>Whether the player may do it in his clan.</summary>
    bool HasLocalPermission(RolePermission permission);

    /// <summary>Whether a car is only for members of a clan that has bought it, and the player is not in such a clan.</summary>
    /// <param name="carId">A car or its pack.</param>
    /// <param name="targetLevel">The clan's level that offers it; -1 for cars that no clan opens.</param>
    bool IsCarLockedForLocal(string carId, out int targetLevel);
}
