using Orvo.Contract.Social;

namespace Orvo.Contract.Scripts;

/// <summary>
/// Functions of the social services. They act for the player who is signed in, in his own clan. A Function has the type of its argument and then that of its
/// answer; those without the second answer only whether it went well. A FunctionOf needs no argument.
/// </summary>
public static class SocialFunctions
{
    private const string VersionKey = "_ver2";

    /// <summary>Finds the clan by one of its members, <see cref="GetClanDetail"/> by its own id.</summary>
    public static readonly Function<GetUserClanDetailQuery, ClanDetailsDto> GetUserClanDetail = new("GetUserClanDetail" + VersionKey);
    public static readonly Function<GetClanDetailQuery, ClanDetailsDto> GetClanDetail = new("GetClanDetails" + VersionKey);
    public static readonly Function<GetClansDetailsQuery, ClanListDto> GetClansDetails = new("GetClansDetails" + VersionKey);
    public static readonly Function<GetFilteredClansDetailsQuery, ClanListDto> GetClansDetailByFilter = new("GetFilteredClansDetails" + VersionKey);

    public static readonly Function<TagQuery> ValidateTag = new("ValidateClanTag" + VersionKey);
    public static readonly Function<NameQuery> ValidateName = new("ValidateClanName" + VersionKey);
    public static readonly Function<CreateClanCommand, ClanDetailsDto> CreateClan = new("CreateClan_new" + VersionKey);
    public static readonly Function<JoinToClanCommand, ClanDetailsDto> JoinToClan = new("JoinToClan_new" + VersionKey);
    public static readonly Function<LeaveClanCommand> LeaveClan = new("LeaveClan_new" + VersionKey);

    public static readonly Function<InviteCommand, ClanDetailsDto> AcceptInviteToClan = new("AcceptInviteToClan" + VersionKey);
    public static readonly Function<InviteCommand> DeclineInviteToClan = new("DeclineInviteToClan" + VersionKey);
    public static readonly Function<InviteCommand, Invite> SendJoinRequestToClan = new("SendJoinRequestToClan" + VersionKey);

    public static readonly Function<InviteCommand, Invite> SendInviteToClan = new("SendInviteToClan" + VersionKey);
    public static readonly Function<InviteCommand, ClanDetailsDto> AcceptJoinRequest = new("AcceptJoinRequestToClan" + VersionKey);
    public static readonly Function<InviteCommand> DeclineJoinRequest = new("DeclineJoinRequestToClan" + VersionKey);

    public static readonly Function<KickMemberCommand> KickMember = new("KickMember" + VersionKey);
    public static readonly Function<ChangeMemberRoleCommand> ChangeMemberRole = new("ChangeMemberRole" + VersionKey);
    public static readonly Function<ChangeVisibilityCommand> ChangeVisibility = new("ChangeClanVisibility" + VersionKey);
    public static readonly Function<ChangeRegionCommand> ChangeRegion = new("ChangeClanRegion" + VersionKey);
    public static readonly Function<ClanCustomizationRequest, ClanDetailsDto> Customize = new("CustomizeClan" + VersionKey);

    /// <summary>Puts the clan points that the player has in his purse into the clan's bank.</summary>
    public static readonly FunctionOf<ClanDetailsDto> TransferClanBalance = new("TransferClanBalance" + VersionKey);
    public static readonly Function<BuyClanLevelCommand, ClanDetailsDto> BuyLevel = new("BuyClanLevel" + VersionKey);
    public static readonly Function<BuyClanLevelAccessCommand, ClanDetailsDto> BuyLevelAccess = new("BuyClanLevelAccess" + VersionKey);
    public static readonly Function<ExtendMechanicCommand, ClanDetailsDto> ExtendMechanicAccess = new("ExtendMechanicAccess" + VersionKey);

    public static readonly Function<GetProfileDetailQuery, ProfileDto> GetProfileDetail = new("GetProfileDetail" + VersionKey);
    public static readonly Function<GetProfilesDetailsQuery, ProfileListDto> GetProfilesDetails = new("GetProfilesDetails" + VersionKey);
    public static readonly Function<UpsertProfileCommand> UpdateProfileDetail = new("UpsertProfileDetail" + VersionKey);

    /// <summary>Which other players have the game open, whatever they do in it.</summary>
    public static readonly Function<CompanyQuery, Company> FindCompany = new("FindCompany" + VersionKey);

    /// <summary>Answers how many of the points the clan was given.</summary>
    public static readonly Function<AddSeasonPointsCommand, int> AddSeasonPoints = new("AddSeasonPoints" + VersionKey);
    public static readonly Function<ClaimSeasonRewardCommand, ModifyBalanceResult> ClaimSeasonReward = new("ClaimSeasonReward" + VersionKey);
    public static readonly Function<GetSeasonLeaderboardPageQuery, SeasonLeaderboard> GetSeasonLeaderboardPagination =
        new("GetSeasonLeaderboardPagination" + VersionKey);

    public static readonly Function<SendVersusInviteCommand, Invite> SendVersusInvite = new("SendVersusInvite_new" + VersionKey);
    public static readonly Function<OpponentCommand, VersusDto> AcceptVersusInvite = new("AcceptVersusInvite_new" + VersionKey);
    public static readonly Function<OpponentCommand> DeclineVersusInvite = new("DeclineVersusInvite_new" + VersionKey);
    public static readonly FunctionOf<ClanDetailsDto> StartQuickSearchOpponent = new("StartVersusQuickSearch" + VersionKey);
    public static readonly FunctionOf<ClanDetailsDto> CancelQuickSearchOpponent = new("CancelVersusQuickSearch" + VersionKey);
    public static readonly Function<AddVersusPointsCommand> AddVersusPoints = new("AddVersusPoints_new" + VersionKey);
}

public sealed record GetUserClanDetailQuery(string ProfileId, ClanConstraints Constraints);

public sealed record GetClanDetailQuery(string ClanId, ClanConstraints Constraints);

public sealed record GetClansDetailsQuery(string[] ClanIds, ClanConstraints Constraints);

/// <param name="ContinuationToken">What the page before gave; none for the first.</param>
public sealed record GetFilteredClansDetailsQuery(ClanFilter Filter, ClanConstraints Constraints, int PageSize, string? ContinuationToken);

public sealed record TagQuery(string Tag);

public sealed record NameQuery(string Name);

public sealed record CreateClanCommand(string DisplayName, string Tag, int LogoId, int BackId, int ColorId, ClanVisibility Visibility, string Region);

public sealed record JoinToClanCommand(string ClanId);

public sealed record LeaveClanCommand;

/// <summary>Names the other side: a player, or a clan.</summary>
public sealed record InviteCommand(string? ProfileId, string? ClanId)
{
    public static InviteCommand FromProfile(string id) => new(id, null);

    public static InviteCommand FromClan(string id) => new(null, id);
}

public sealed record KickMemberCommand(string MemberId, string? Reason);

public sealed record ChangeMemberRoleCommand(string MemberId, string RoleId);

public sealed record ChangeVisibilityCommand(ClanVisibility Visibility);

public sealed record ChangeRegionCommand(string Region);

/// <param name="Level">The level that the player was shown. A clan that has reached it already pays nothing.</param>
public sealed record BuyClanLevelCommand(int Level);

/// <param name="Ends">The end of the mechanic's time as the player saw it; none if the clan had no mechanic.</param>
public sealed record ExtendMechanicCommand(DateTime? Ends = null);

/// <param name="Parent">The clan level that offers what is bought.</param>
/// <param name="Value">The number of what is bought, within that level.</param>
public sealed record BuyClanLevelAccessCommand(int Parent, int Value);

/// <param name="CheckClan">Asks to leave out the player's clan if it has ended. The server does so without being asked.</param>
public sealed record GetProfileDetailQuery(string ProfileId, ProfileConstraints Constraints, bool CheckClan);

public sealed record GetProfilesDetailsQuery(string[] ProfileIds, ProfileConstraints Constraints);

/// <param name="ProfileIds">Players to look for, even when too many are there to name them all.</param>
public sealed record CompanyQuery(string[] ProfileIds);

/// <param name="Others">How many others have the game open.</param>
/// <param name="Few">The names of these players, as long as they are few.</param>
/// <param name="Here">Which of the players in the query have the game open.</param>
public sealed record Company(int Others, Acquaintance[] Few, string[] Here)
{
    public const int MostNamed = 8;
}

/// <param name="Name">None for a player who has not chosen one yet.</param>
public sealed record Acquaintance(string Id, string? Name);

/// <summary>The server takes over only the background: it knows the rest better.</summary>
public sealed record UpsertProfileCommand(string Id, string? Name, long Exp, bool IsPrem, int BackgroundId);

public sealed record AddSeasonPointsCommand(int Points);

/// <param name="SeasonId">The season. Rewards of several may wait for a player who was away.</param>
public sealed record ClaimSeasonRewardCommand(string SeasonId);

/// <param name="Page">From 0.</param>
public sealed record GetSeasonLeaderboardPageQuery(int Count, int Page, bool LoadClans);

/// <summary>The player's money after a change.</summary>
public sealed record ModifyBalanceResult(string PlayFabId, CurrencyValue[] Balance);

public sealed record SendVersusInviteCommand(string ReceiverId);

public sealed record OpponentCommand(string OpponentId);

public sealed record AddVersusPointsCommand(int Points);
