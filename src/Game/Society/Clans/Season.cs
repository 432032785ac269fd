using System.Diagnostics.CodeAnalysis;
using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Online;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>A season of the clans, with those lines of its table that are known. Screens follow it; only the services change it.</summary>
public sealed class Season(ClanSeason config)
{
    public string Id { get; } = config.SeasonId;
    public Period Period { get; } = config.Period;
    /// <summary>From the lowest to the highest.</summary>
    public IReadOnlyList<SeasonRankConfig> Ranks { get; } = config.Ranks;
    /// <summary>The points that everybody begins with.</summary>
    public long InitialPoints => config.InitialPoints;

    /// <summary>Told each second; zero once it has begun. Nothing in the game reads it.</summary>
    public Observable<TimeSpan> TimeUntilStart => Until(Period.StartDate);
    /// <summary>Told each second; zero once it has ended. Nothing in the game reads it.</summary>
    public Observable<TimeSpan> TimeUntilEnd => Until(Period.EndDate);

    /// <summary>Clans, with their members below them.</summary>
    public ReactiveCollection<SeasonParticipant> Participants { get; } = [];

    public bool IsActive(DateTime moment) => Period.In(moment);

    public SeasonParticipant? GetParticipant(string? clanId) => Participants.FirstOrDefault(clan => clan.Id == clanId);

    public bool TryGetConfig(SeasonRank rank, [NotNullWhen(true)] out SeasonRankConfig? config) => Find(PlaceOf(rank), out config);

    public bool TryGetNextRank(SeasonRank rank, [NotNullWhen(true)] out SeasonRankConfig? next) => Find(PlaceOf(rank) is >= 0 and var at ? at + 1 : -1, out next);

    /// <summary>Takes a page of the table: clans, perhaps with lines of their members.</summary>
    public void PatchParticipants(IReadOnlyList<SeasonParticipantDetail> lines)
    {
        var members = lines.Where(static line => !line.IsRoot()).ToLookup(static line => line.ParentId);
        foreach (var clan in lines.Where(static line => line.IsRoot())) PatchSubParticipants(clan, members[clan.Id]);
    }

    /// <summary>Takes the line of one clan and lines of its members. Members without a line stay as they are.</summary>
    public void PatchSubParticipants(SeasonParticipantDetail clan, IEnumerable<SeasonParticipantDetail> members)
    {
        var participant = GetParticipant(clan.Id);
        var isNew = participant is null;
        participant ??= new SeasonParticipant(clan.Id);
        participant.Take(clan);
        foreach (var member in members) participant.Patch(member);
        if (isNew) Participants.Add(participant);
    }

    /// <summary>Takes the lines of one clan and all its members. Members without a line are no longer there.</summary>
    public void MatchSubParticipants(SeasonParticipantDetail clan, IReadOnlyCollection<SeasonParticipantDetail> members)
    {
        PatchSubParticipants(clan, members);
        var known = GetParticipant(clan.Id)!.SubParticipants;
        foreach (var gone in known.Where(member => members.All(line => line.Id != member.Id)).ToArray()) known.Remove(gone);
    }

    public void AddSubParticipant(string clanId, string memberId)
    {
        if (GetParticipant(clanId) is not { } clan) return;
        clan.Patch(new() { Id = memberId, Points = InitialPoints, Position = clan.SubParticipants.Count, Rank = clan.Rank.Value });
    }

    public void RemoveSubParticipant(string clanId, string memberId)
    {
        if (GetParticipant(clanId) is { } clan && clan.GetMember(memberId) is { } member) clan.SubParticipants.Remove(member);
    }

    private static Observable<TimeSpan> Until(DateTime moment) => Observable.Interval(TimeSpan.FromSeconds(1), Engine.Streams.RealTime).Prepend(Unit.Default)
        .Select(_ => moment - OnlineServices.Now is { Ticks: > 0 } left ? left : TimeSpan.Zero).DistinctUntilChanged();

    private int PlaceOf(SeasonRank rank) => Array.FindIndex(config.Ranks, known => known.ConvertToRank() == rank);

    private bool Find(int place, [NotNullWhen(true)] out SeasonRankConfig? config) => (config = Ranks.ElementAtOrDefault(place)) is not null;
}

/// <summary>How far a clan has come in a season, or a member of it.</summary>
public sealed class SeasonParticipant(string id)
{
    public string Id { get; } = id;
    public ReactiveProperty<long> Points { get; } = new();
    /// <summary>From 0: among the clans, or among the clan's members.</summary>
    public ReactiveProperty<int> Position { get; } = new();
    public ReactiveProperty<SeasonRank> Rank { get; } = new();
    /// <summary>A clan's members.</summary>
    public ReactiveCollection<SeasonParticipant> SubParticipants { get; } = [];

    public SeasonParticipant? GetMember(string memberId) => SubParticipants.FirstOrDefault(member => member.Id == memberId);

    public void Take(SeasonParticipantDetail line)
    {
        Points.Value = line.Points;
        Position.Value = line.Position;
        Rank.Value = line.Rank;
        foreach (var member in SubParticipants) member.Rank.Value = line.Rank;
    }

    public void Patch(SeasonParticipantDetail line)
    {
        if (GetMember(line.Id) is { } known)
        {
            known.Take(line);
            return;
        }
        var member = new SeasonParticipant(line.Id);
        member.Take(line);
        SubParticipants.Add(member);
    }
}
