using Orvo.Contract.Social;
using Orvo.Game.Base;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>A contest between two clans. Screens follow its points; only the services change it.</summary>
public sealed class Versus(VersusDetail detail)
{
    public string Id { get; } = detail.Id;
    public string SeasonId { get; } = detail.SeasonId;
    public Period Period { get; } = detail.Period;
    public ClanVersusTask Task { get; } = detail.Task;

    /// <summary>The two clans, with their members below them.</summary>
    public IReadOnlyList<VersusParticipant> Participants { get; } = [.. detail.Participants.Select(static clan => new VersusParticipant(clan))];

    /// <summary>A clan, or a member of one.</summary>
    public VersusParticipant? GetParticipant(string? id) =>
        Participants.FirstOrDefault(clan => clan.Id == id) ?? Participants.Select(clan => clan.GetMember(id)).FirstOrDefault(static member => member is not null);

    /// <summary>A clan that takes part, and the one that it plays against.</summary>
    public (VersusParticipant Own, VersusParticipant Rival)? GetSides(string? clanId) => Participants.FirstOrDefault(clan => clan.Id == clanId) is { } own
        && Participants.FirstOrDefault(clan => clan != own) is { } rival ? (own, rival) : null;

    /// <summary>What the clan gets if it wins.</summary>
    public int GetRewardFromParticipant(string clanId) => detail.Reward.Find(reward => reward.ParticipantId == clanId)?.Amount ?? 0;

    /// <summary>Takes the points of both clans and all their members.</summary>
    public void Match(IReadOnlyCollection<VersusParticipantDetail> lines)
    {
        foreach (var clan in lines.Where(static line => line.IsRoot())) Match(clan, [.. lines.Where(line => line.ParentId == clan.Id)], isAll: true);
    }

    /// <param name="isAll">Members without a line are no longer there.</param>
    public void Match(VersusParticipantDetail clan, IReadOnlyCollection<VersusParticipantDetail> members, bool isAll)
    {
        if (GetParticipant(clan.Id) is not { } participant) return;
        participant.Points.Value = clan.Points;
        if (isAll) participant.RemoveExcept([.. members.Select(static member => member.Id)]);
        foreach (var member in members) participant.Patch(member);
    }
}

/// <summary>What a clan has collected in a contest, or a member of it.</summary>
public sealed class VersusParticipant(string id)
{
    public string Id { get; } = id;
    public ReactiveProperty<int> Points { get; } = new();
    /// <summary>A clan's members.</summary>
    public ReactiveCollection<VersusParticipant> SubParticipants { get; } = [];

    public VersusParticipant? GetMember(string? memberId) => SubParticipants.FirstOrDefault(member => member.Id == memberId);

    public void Patch(VersusParticipantDetail line)
    {
        var known = GetMember(line.Id);
        var member = known ?? new VersusParticipant(line.Id);
        member.Points.Value = line.Points;
        if (known is null) SubParticipants.Add(member);
    }

    public void RemoveExcept(HashSet<string> ids)
    {
        foreach (var gone in SubParticipants.Where(member => !ids.Contains(member.Id)).ToArray()) SubParticipants.Remove(gone);
    }
}
