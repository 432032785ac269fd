using Orvo.Contract.Social;
using Orvo.Game.Base;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>
/// A clan as it is now. There is one object for each clan, so that screens which follow it see every later change. Only the services
/// change it.
/// </summary>
public sealed class Clan(string id)
{
    public string Id { get; } = id;
    public DateTime CreationDate { get; set; }

    public ReactiveProperty<Name> Name { get; } = new(new("", ""));
    public ReactiveProperty<Avatar> Avatar { get; } = new();
    public ReactiveProperty<ClanVisibility> Visibility { get; } = new();
    /// <summary>The id of the clan's country, as in a <see cref="Data.CountryList"/>.</summary>
    public ReactiveProperty<string> Region { get; } = new("");
    public ReactiveProperty<Counter> MembersCounter { get; } = new(new(0, 0));
    public ReactiveCollection<ClanMember> Members { get; } = [];

    /// <summary>Clan points in the bank.</summary>
    public ReactiveProperty<int> Balance { get; } = new();
    public ReactiveProperty<int> Level { get; } = new();

    /// <summary>What the clan has opened for its members, such as cars.</summary>
    public ReactiveCollection<Access> Accesses { get; } = [];
    /// <summary>What was bought beside the levels.</summary>
    public ReactiveCollection<SubLevel> AccessLevels { get; } = [];
    /// <summary>The man whom the clan can hire to repair its members' cards.</summary>
    public ReactiveProperty<ClanMechanic> Mechanic { get; } = new(new());

    /// <summary>Players who ask to be let in.</summary>
    public ReactiveCollection<Invite> RequestToJoin { get; } = [];
    /// <summary>Invitations that the clan has sent to players.</summary>
    public ReactiveCollection<Invite> SendingInvites { get; } = [];

    /// <summary>Only written: the season that runs is <see cref="ISeasonService.CurrentSeason"/>, for all clans alike.</summary>
    public ReactiveProperty<string?> SeasonId { get; } = new();
    public ReactiveProperty<SeasonRank> SeasonRank { get; } = new();
    public ReactiveCollection<SeasonHistoryItem> SeasonHistory { get; } = [];

    /// <summary>The contest that the clan is in, if any.</summary>
    public ReactiveProperty<string?> VersusId { get; } = new();
    public ReactiveProperty<Search> VersusSearch { get; } = new();
    /// <summary>The search has ended without an opponent, and the player does not know yet.</summary>
    public ReactiveProperty<bool> IsSearchVain { get; } = new();
    /// <summary>An opponent is found, and their contest is being made.</summary>
    public ReactiveProperty<bool> VersusCreateProcess { get; } = new();
    public ReactiveCollection<Invite> SendingVersusInvites { get; } = [];
    public ReactiveCollection<Invite> ReceivedVersusInvites { get; } = [];
    public ReactiveCollection<VersusHistoryItem> VersusHistory { get; } = [];

    /// <summary>The clan has another name, look, region, visibility, size, level, rank or purse.</summary>
    public Observable<Unit> Changed => field ??= Observable.Merge(Name.AsUnitObservable(), Avatar.AsUnitObservable(), Visibility.AsUnitObservable(),
        Region.AsUnitObservable(), MembersCounter.AsUnitObservable(), Balance.AsUnitObservable(), Level.AsUnitObservable(), SeasonRank.AsUnitObservable());

    public bool IsVersusActive => !string.IsNullOrEmpty(VersusId.Value);

    public ClanMember? GetMember(string? memberId) => Members.FirstOrDefault(member => member.Id == memberId);

    public bool HasAccess(AccessType type, string value) => Accesses.Contains(new Access(type, value));

    /// <summary>Whether the clan has bought one of the things that a level offers besides.</summary>
    /// <param name="parent">The level.</param>
    /// <param name="sub">The number of the thing in this level.</param>
    public bool HasAccess(int parent, int sub) => AccessLevels.Contains(new SubLevel(parent, sub));

    public bool TryGetSeasonRank(string seasonId, out SeasonRank rank)
    {
        var item = SeasonHistory.FirstOrDefault(item => item.SeasonId == seasonId);
        rank = item?.Rank ?? default;
        return item is not null;
    }

    /// <summary>Takes what every answer tells of a clan, even one that lists many clans.</summary>
    public void Match(ClanDetail detail)
    {
        Name.Value = detail.Name;
        Avatar.Value = detail.Avatar;
        Visibility.Value = detail.Visibility;
        Region.Value = detail.Region;
        SetVersusId(detail.VersusId);
        MembersCounter.Value = detail.MemberCounter;
        SeasonRank.Value = detail.SeasonRank;
        Mechanic.Value = detail.Mechanic;
        CreationDate = detail.CreatedAt;
        Level.Value = detail.Level.Value;
        AccessLevels.AddMissing(detail.Level.AccessLevels);
        Accesses.AddMissing(detail.Accesses.Values);
    }

    /// <summary>Takes contests and past seasons, which only an answer about this one clan tells.</summary>
    public void MatchContests(ClanDetail detail)
    {
        SetVsSearchState(detail.VersusSearch);
        ReceivedVersusInvites.Match(detail.VersusInvites.Received);
        SendingVersusInvites.Match(detail.VersusInvites.Sending);
        SeasonHistory.AddMissing(detail.SeasonHistory.Value, static item => item.SeasonId);
        VersusHistory.AddMissing(detail.VersusHistory.Value, static item => item.VersusId);
    }

    public void MatchMembers(IReadOnlyCollection<ClanMemberDetail> details)
    {
        var ids = details.Select(static detail => detail.Id).ToHashSet();
        foreach (var gone in Members.Where(member => !ids.Contains(member.Id)).ToArray()) Members.Remove(gone);
        foreach (var detail in details) Enter(detail);
        RecalculateMembersPositions();
    }

    /// <summary>Adds a member. One who is in the clan already gets the new role.</summary>
    public void AddMember(ClanMemberDetail detail)
    {
        Enter(detail);
        RecalculateMembersPositions();
    }

    public void RemoveMember(string memberId)
    {
        if (GetMember(memberId) is not { } member) return;
        Members.Remove(member);
        RecalculateMembersPositions();
    }

    /// <summary>Gives each member his place: whoever has the most points is the first.</summary>
    public void RecalculateMembersPositions()
    {
        foreach (var (place, member) in Members.OrderByDescending(static member => member.Points.Value).Index()) member.Position.Value = place;
    }

    public void SetVersusId(string? versusId)
    {
        VersusId.Value = versusId;
        if (IsVersusActive) VersusCreateProcess.Value = false;
    }

    public void SetVsSearchState(Search search)
    {
        VersusSearch.Value = search;
        if (search.IsActive) IsSearchVain.Value = false;
        if (!search.IsActive) VersusCreateProcess.Value = false;
    }

    private void Enter(ClanMemberDetail detail)
    {
        if (GetMember(detail.Id) is { } known) known.Role.Value = detail.Role;
        else Members.Add(new ClanMember(detail.Id, Id, detail.Role));
    }
}

public sealed class ClanMember(string id, string clanId, ClanRole role)
{
    public string Id { get; } = id;
    /// <summary>Nothing in the game reads it.</summary>
    public string ClanId { get; } = clanId;
    /// <summary>The player of this game.</summary>
    public bool IsLocal => Id == Data.Identity.Now.Id;
    public ReactiveProperty<ClanRole> Role { get; } = new(role);
    /// <summary>The points that he has brought the clan in this season.</summary>
    public ReactiveProperty<long> Points { get; } = new();
    /// <summary>The member's place by his points, from 0.</summary>
    public ReactiveProperty<int> Position { get; } = new();
}

internal static class ReactiveCollectionExtensions
{
    public static void AddMissing<T>(this ReactiveCollection<T> list, IEnumerable<T> items) => list.AddMissing(items, static item => item);

    /// <param name="key">What makes two items the same thing. The rest of them may differ.</param>
    public static void AddMissing<T, TKey>(this ReactiveCollection<T> list, IEnumerable<T> items, Func<T, TKey> key) =>
        list.AddRange([.. items.ExceptBy(list.Select(key), key)]);
}
