using System.Diagnostics.CodeAnalysis;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>Knows the clans' seasons, and keeps them as the server's calendar and news tell. "Local" is the player's own clan in the current one.</summary>
internal sealed class SeasonService : ISeasonService
{
    private static readonly TimeSpan toNextTry = TimeSpan.FromSeconds(15);

    private readonly SocialServices all;
    private readonly Dictionary<string, Season> known = [];
    private readonly ReactiveProperty<Season?> currentSeason = new();
    private readonly ReactiveProperty<Season?> nextSeason = new();
    private readonly ReactiveProperty<bool> isSeasonActive = new();
    private readonly ReactiveProperty<SeasonParticipant?> local = new();

    public SeasonService(SocialServices all)
    {
        this.all = all;
        LocalPoints = local.Select(static clan => clan?.Points ?? Observable.Return(0L)).Switch().ToReadOnlyReactiveProperty();
        LocalPosition = local.Select(static clan => clan?.Position ?? Observable.Return(0)).Switch().ToReadOnlyReactiveProperty();
        all.Clans.UserClan.Subscribe(_ => FindLocal());
    }

    public Signal<Season> OnStart { get; } = new();
    public Signal<Season> OnFinish { get; } = new();
    public ReadOnlyReactiveProperty<Season?> CurrentSeason => currentSeason;
    public ReadOnlyReactiveProperty<Season?> NextSeason => nextSeason;
    public ReadOnlyReactiveProperty<bool> IsSeasonActive => isSeasonActive;
    public ReadOnlyReactiveProperty<SeasonParticipant?> Local => local;
    public ReadOnlyReactiveProperty<long> LocalPoints { get; }
    public ReadOnlyReactiveProperty<int> LocalPosition { get; }

    private static BackendClient Backend => OnlineServices.Backend;
    private ClanSeasonConfig Calendar => all.MetaData.SeasonConfig;

    public bool TryGetSeasonFromId(string? id, [NotNullWhen(true)] out Season? season)
    {
        if (known.TryGetValue(id ?? "", out season)) return true;
        if (!Calendar.TryGetSeason(id, out var config)) return false;
        known[config.SeasonId] = season = new Season(config);
        return true;
    }

    public bool TryGetPrevSeason([NotNullWhen(true)] out Season? season)
    {
        season = null;
        return Calendar.TryGetPrevSeason(OnlineServices.Now, out var config) && TryGetSeasonFromId(config.SeasonId, out season);
    }

    public SeasonRank? GetRank(Clan clan) => currentSeason.Value?.GetParticipant(clan.Id)?.Rank.Value;

    public async Task<Result<int>> AddPoints(int points)
    {
        var request = BackendClient.NewRequest();
        while (true)
        {
            var answer = await Backend.Run(SocialFunctions.AddSeasonPoints, new(points), request);
            if (answer.Error is not { IsUndecided: true }) return answer;
            await Task.Delay(toNextTry, Engine.Streams.RealTime);
            // Another player may have signed in meanwhile, with another clan.
            if (all != SocialServices.Now) return answer;
        }
    }

    public async Task<Result> ClaimReward()
    {
        if (all.Profile.UserProfile.CurrentValue is not { LastSeasonResult.Value: { } result } own) return Result.Success();
        var claimed = await Backend.Run(SocialFunctions.ClaimSeasonReward, new(result.SeasonId));
        // "Claimed already" means that the answer to an earlier try was lost: the player has the reward.
        if (claimed.Error is { ErrorCode: not ErrorCode.SEASON_REWARD_ALREADY_CLAIMED }) return claimed;
        own.SetClaimedSeasonReward();
        if (PlayfabController.instance is { } client) await client.Refresh(client.GetUserVirtualCurrency);
        await all.Profiles.LoadSeasonResult();
        return Result.Success();
    }

    public async Task<Result<SeasonLeaderboard>> GetLeaderboardPagination(int page, int pageSize, bool loadClans) =>
        Take(await Backend.Run(SocialFunctions.GetSeasonLeaderboardPagination, new(pageSize, page, loadClans)));

    /// <summary>The calendar was loaded: shows its current season.</summary>
    public void TakeCalendar()
    {
        var now = OnlineServices.Now;
        // Until the next one begins, the last one stays on show.
        var current = Calendar.GetCurrentSeason(now) ?? (Calendar.TryGetPrevSeason(now, out var last) ? last : null);
        Show(current?.SeasonId);
    }

    /// <summary>Lines of clans, perhaps with those of their members.</summary>
    public void Take(string seasonId, IReadOnlyList<SeasonParticipantDetail> lines)
    {
        if (!TryGetSeasonFromId(seasonId, out var season)) return;
        season.PatchParticipants(lines);
        TellClans(season, lines);
    }

    public void Take(SeasonParticipantChangeSignal news)
    {
        if (!TryGetSeasonFromId(news.Dto.SeasonId, out var season)) return;
        if (news.ChangeAll) season.MatchSubParticipants(news.Dto.RootParticipant, news.Dto.SubParticipants);
        else season.PatchSubParticipants(news.Dto.RootParticipant, news.Dto.SubParticipants);
        TellClans(season, [news.Dto.RootParticipant, .. news.Dto.SubParticipants]);
    }

    public void AddMember(string clanId, string memberId) => currentSeason.Value?.AddSubParticipant(clanId, memberId);

    public void RemoveMember(string clanId, string memberId) => currentSeason.Value?.RemoveSubParticipant(clanId, memberId);

    /// <summary>The season is over, and the clan has its result.</summary>
    public void Finish(FinishSeasonSignal news)
    {
        if (all.Clans.TryGetClan(news.ClanId, out var clan) && clan.SeasonHistory.All(item => item.SeasonId != news.SeasonId)) clan.SeasonHistory.Add(news.History);
        if (TryGetSeasonFromId(news.NextSeasonId, out var next)) nextSeason.Value = next;
        if (currentSeason.Value is not { } season || season.Id != news.SeasonId) return;
        isSeasonActive.Value = false;
        OnFinish.Raise(season);
    }

    /// <summary>The server tells everybody that a season has begun, sometimes twice.</summary>
    public async Task Start(string seasonId)
    {
        if (currentSeason.Value?.Id == seasonId) return;
        // A game that has run for weeks knows only the seasons around its first day.
        if (!TryGetSeasonFromId(seasonId, out _) && await ServerApi.Clan.GetMetaData() is { Success: true, Data: var rules }) all.Take(rules);
        Show(seasonId);
        if (currentSeason.Value is not { } season) return;
        // All members begin anew, except those whose first points of this season have arrived already.
        if (all.Clans.UserClan.CurrentValue is { } own)
        {
            var begun = season.GetParticipant(own.Id);
            foreach (var member in own.Members) member.Points.Value = begun?.GetMember(member.Id)?.Points.Value ?? season.InitialPoints;
            own.RecalculateMembersPositions();
            own.SeasonRank.Value = begun?.Rank.Value ?? default;
        }
        OnStart.Raise(season);
    }

    /// <summary>Looks for a season that has started while the line was down.</summary>
    public void CatchUp()
    {
        if (Calendar.GetCurrentSeason(OnlineServices.Now) is { } due) Start(due.SeasonId).ByItself();
    }

    private void Show(string? seasonId)
    {
        TryGetSeasonFromId(seasonId, out var season);
        var now = OnlineServices.Now;
        currentSeason.Value = season;
        isSeasonActive.Value = season?.IsActive(now) == true;
        nextSeason.Value = Calendar.TryGetNextSeason(now, out var config) && TryGetSeasonFromId(config.SeasonId, out var next) ? next : null;
        FindLocal();
    }

    private void FindLocal() => local.Value = currentSeason.Value?.GetParticipant(all.Clans.UserClan.CurrentValue?.Id);

    /// <summary>Passes lines of the current season on to the clans that the game knows: their rank, and the points of their members.</summary>
    private void TellClans(Season season, IReadOnlyCollection<SeasonParticipantDetail> lines)
    {
        if (season != currentSeason.Value) return;
        FindLocal();
        foreach (var line in lines)
        {
            if (!all.Clans.TryGetClan(line.ParentId ?? line.Id, out var clan)) continue;
            if (line.IsRoot()) clan.SeasonRank.Value = line.Rank;
            else clan.GetMember(line.Id)?.Points.Value = line.Points;
        }
        foreach (var line in lines.Where(static line => line.IsRoot()))
            if (all.Clans.TryGetClan(line.Id, out var clan)) clan.RecalculateMembersPositions();
    }

    private Result<SeasonLeaderboard> Take(Result<SeasonLeaderboard> loaded)
    {
        if (loaded.Value is not { } page) return loaded;
        if (page.ClanList is { } clans) all.Clans.Take(clans);
        Take(page.SeasonId, page.Leaderboard);
        return loaded;
    }
}
