namespace Orvo.Contract.Social;

/// <summary>A message that the server pushes, with the record that it carries as JSON.</summary>
public sealed record PushSignal<T>(string Name);

/// <summary>All messages of the social services.</summary>
public static class SocialSignals
{
    public static readonly PushSignal<ClanMemberJoinedSignal> ClanMemberJoined = new("ClanMemberJoined");
    public static readonly PushSignal<ClanMemberLeavedSignal> ClanMemberLeaved = new("ClanMemberLeaved");
    public static readonly PushSignal<ClanMemberKickedSignal> ClanMemberKicked = new("ClanMemberKicked");
    /// <summary>To the player himself, while the one before is for his clan.</summary>
    public static readonly PushSignal<KickedFromClanSignal> KickedFromClan = new("KickedFromClan");
    public static readonly PushSignal<MemberCountChangedSignal> MembersCountChanged = new("MembersCountChanged");
    public static readonly PushSignal<MemberRoleChangedSignal> MemberRoleChanged = new("MemberRoleChanged");

    /// <summary>To the founder: his clan is there. Refusals come as answers to his request.</summary>
    public static readonly PushSignal<ClanResultSignal> ClanCreation = new("ClanCreationSignal");
    /// <summary>To the player who wanted to join: he is a member. Refusals come as answers to his request.</summary>
    public static readonly PushSignal<ClanResultSignal> JoiningClan = new("JoiningClanSignal");

    public static readonly PushSignal<ClanDetailChangedSignal> ClanDetailChanged = new("ClanDetailChanged");
    public static readonly PushSignal<VisibilityChangedSignal> VisibilityChanged = new("VisibilityChanged");
    public static readonly PushSignal<RegionChangedSignal> RegionChanged = new("RegionChanged");
    public static readonly PushSignal<ProfileDetailsChangedSignal> ProfileDetailChanged = new("ProfileDetailChanged");

    /// <summary>To a player whom a clan has asked to come.</summary>
    public static readonly PushSignal<InviteSignal> ClanInviteReceived = new("ClanInviteReceived");
    /// <summary>To the clan that has asked him.</summary>
    public static readonly PushSignal<InviteSignal> ClanInviteSend = new("ClanInviteSend");
    /// <summary>To a clan that a player has asked to let him in.</summary>
    public static readonly PushSignal<InviteSignal> JoinRequestReceived = new("JoinRequestReceived");
    public static readonly PushSignal<InviteRemovedSignal> InviteToClanRemoved = new("InviteToClanRemoved");
    public static readonly PushSignal<InviteRemovedSignal> JoinRequestRemoved = new("JoinRequestRemoved");
    /// <summary>
    /// Removes what is open between a player and one clan, invite or request: he has joined another clan, or this one has come to its end.
    /// </summary>
    public static readonly PushSignal<InviteRemovedSignal> AllInviteFromProfileRemoved = new("AllInviteFromProfileRemoved");

    public static readonly PushSignal<SeasonParticipantChangeSignal> SeasonParticipantChanged = new("SeasonParticipantChanged");
    public static readonly PushSignal<FinishSeasonSignal> SeasonFinished = new("SeasonFinished");
    public static readonly PushSignal<StartSeasonSignal> SeasonStarted = new("SeasonStarted");

    public static readonly PushSignal<InviteSignal> VsInviteReceived = new("VsInviteReceived");
    public static readonly PushSignal<VsInviteDeclinedSignal> VsInviteDeclined = new("VsInviteDeclinedSignal");
    public static readonly PushSignal<VsSearchStateChangedSignal> VsSearchStateChanged = new("VsSearchStateChanged");
    public static readonly PushSignal<VersusCreatingProcessSignal> VersusCreatingProcess = new("VersusCreatingProcess");
    public static readonly PushSignal<VersusStartedSignal> VersusStarted = new("VersusStarted");
    public static readonly PushSignal<VersusFinishedSignal> VersusFinished = new("VersusFinished");
    public static readonly PushSignal<VsParticipantChangedSignal> VsParticipantChanged = new("VsParticipantChanged");
    public static readonly PushSignal<VsSubParticipantAddedSignal> VsSubParticipantAdded = new("VsSubParticipantAdded");
    public static readonly PushSignal<VsSubParticipantRemovedSignal> VsSubParticipantRemoved = new("VsSubParticipantRemoved");

    /// <summary>To a player to whom the server's owner has given money.</summary>
    public static readonly PushSignal<MoneyGivenSignal> MoneyGiven = new("MoneyGiven");
}

public sealed record MoneyGivenSignal(Currency Currency);

public sealed record ClanMemberJoinedSignal(ClanMemberDto Dto);

/// <param name="NewClanId">The clan that he has gone to, if any. No server sets it today.</param>
public sealed record ClanMemberLeavedSignal(string ClanId, string MemberId, string? NewClanId = null);

public sealed record ClanMemberKickedSignal(string SenderId, string ClanId, string MemberId, string? Reason);

public sealed record KickedFromClanSignal(string ProfileId, string ClanId, string? Reason);

public sealed record MemberCountChangedSignal(string ClanId, Counter MemberCounter);

public sealed record MemberRoleChangedSignal(string ClanId, string RoleId, string MemberId);

/// <param name="ResultCompressed">A packed result with the clan.</param>
public sealed record ClanResultSignal(string SenderId, string ResultCompressed);

public sealed record ClanDetailChangedSignal(string ClanId, ClanDetailsDto Dto);

public sealed record VisibilityChangedSignal(string ClanId, ClanVisibility Visibility);

public sealed record RegionChangedSignal(string ClanId, string Region);

public sealed record ProfileDetailsChangedSignal(string ProfileId, ProfileDto Dto);

/// <summary>The pieces of news that a clan's members read in their chat.</summary>
public enum SystemType
{
    Join,
    Leave,
    Kick,
    RankUp,
    LevelUp,
    BuyLevelAccess,
    ChangeAvatar,
    ChangeRole,
    AutoChangeLeader,
}

public sealed record InviteSignal(Invite Invite);

public sealed record InviteRemovedSignal(string ProfileId, string ClanId);

/// <param name="ChangeAll">The message holds the lines of all members: any other line is out of date.</param>
public sealed record SeasonParticipantChangeSignal(string ClanId, SeasonParticipantDto Dto, bool ChangeAll = false);

public sealed record FinishSeasonSignal(string ClanId, SeasonHistoryItem History, string SeasonId, string? NextSeasonId);

public sealed record StartSeasonSignal(string SeasonId);

/// <param name="ClanId">The clan that declined.</param>
/// <param name="OpponentId">The clan that had asked.</param>
public sealed record VsInviteDeclinedSignal(string ClanId, string OpponentId);

/// <param name="IsVain">The search has ended by itself, and nobody was found.</param>
public sealed record VsSearchStateChangedSignal(string ClanId, bool Value, bool IsVain = false);

/// <param name="InProcessCreating">An opponent is found, and the contest is being made.</param>
public sealed record VersusCreatingProcessSignal(string ClanId, bool InProcessCreating);

public sealed record VersusStartedSignal(VersusDto Dto);

/// <param name="Points">The points that each clan won or lost in the season by this contest.</param>
/// <param name="VsPoints">The points that each clan has made in it.</param>
/// <param name="WinnersIds">Empty after a draw.</param>
public sealed record VersusFinishedSignal(string VersusId, PointPerEntity[] Points, PointPerEntity[] VsPoints, string[] WinnersIds, VersusReward[] Reward);

/// <param name="ChangeAllSubParticipants">The message holds the lines of all members: any other line is out of date.</param>
public sealed record VsParticipantChangedSignal(VersusParticipantDto Dto, bool ChangeAllSubParticipants = false);

public sealed record VsSubParticipantAddedSignal(VersusParticipantDetail Participant);

public sealed record VsSubParticipantRemovedSignal(string VersusId, string RootParticipantId, string[] SubParticipantsIds);
