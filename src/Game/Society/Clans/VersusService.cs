/*
 * Keeps one Versus object per contest id and derives the player's current contest from two things
 * that may arrive in either order: the contest id on his own clan, and the contests known here.
 * FindCurrent joins them, so it runs after a change to either. Answers from the backend flow on
 * into Start, the clan's invites or the clan service. News changes the points inside the kept
 * objects, until Finish writes the result into the clans' histories and drops the contest.
 */
using System.Diagnostics.CodeAnalysis;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Online;
using Orvo.Online.Backend;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>Asks the server what the player wants about his clan's contests, and keeps those that the server tells of, also other clans'.</summary>
internal sealed class VersusService : IVersusService
{
    private readonly SocialServices all;
    private readonly Dictionary<string, Versus> known = [];
    private readonly ReactiveProperty<Versus?> currentVersus = new();

    public VersusService(SocialServices all)
    {
        this.all = all;
        IsVersusActive = currentVersus.Select(static versus => versus is not null).ToReadOnlyReactiveProperty();
        // Switch follows the contest id of whichever clan is the player's now; without a clan the
        // id is null. The emitted id is ignored, as FindCurrent reads it from the clan itself.
        // Clans must exist before this constructor runs.
        all.Clans.UserClan.Select(static clan => clan?.VersusId ?? Observable.Return<string?>(null)).Switch().Subscribe(_ => FindCurrent());
    }

    public ReadOnlyReactiveProperty<Versus?> CurrentVersus => currentVersus;
    public ReadOnlyReactiveProperty<bool> IsVersusActive { get; }
    public VersusConfig Config => all.MetaData.VersusConfig;

    private static BackendClient Backend => OnlineServices.Backend;
    private Clan? Own => all.Clans.UserClan.CurrentValue;

    public int GetLocalRewardFromCurrentVersus() => Own is { } clan ? currentVersus.Value?.GetRewardFromParticipant(clan.Id) ?? 0 : 0;

    public bool TryGetVersus(string? id, [NotNullWhen(true)] out Versus? versus) => known.TryGetValue(id ?? "", out versus);

    public async Task<Result> InviteToVersus(string opponentId)
    {
        var sent = await Backend.Run(SocialFunctions.SendVersusInvite, new(opponentId));
        if (sent.Value is { } invite) Own?.SendingVersusInvites.Take(invite);
        return sent;
    }

    public async Task<Result> AcceptInvite(string opponentId) => (await Backend.Run(SocialFunctions.AcceptVersusInvite, new(opponentId))).Then(Start);

    public async Task<Result> DeclineInvite(string opponentId)
    {
        var declined = await Backend.Run(SocialFunctions.DeclineVersusInvite, new(opponentId));
        if (declined.IsSuccess) Own?.ReceivedVersusInvites.RemoveFrom(opponentId);
        return declined;
    }

    public async Task<Result> StartQuickSearchOpponent() => (await Backend.Run(SocialFunctions.StartQuickSearchOpponent)).Then(all.Clans.Take);

    public async Task<Result> CancelQuickSearchOpponent() => (await Backend.Run(SocialFunctions.CancelQuickSearchOpponent)).Then(all.Clans.Take);

    public Task<Result> AddPoints(int points, string request) => Backend.Run(SocialFunctions.AddVersusPoints, new(points), request);

    public Versus Take(VersusDto dto)
    {
        // A known contest keeps its object, so whoever holds it goes on seeing its points; task,
        // period and rewards stay as first received.
        if (!known.TryGetValue(dto.Id, out var versus)) known[dto.Id] = versus = new Versus(dto.Versus);
        versus.Match(dto.Participants);
        FindCurrent();
        return versus;
    }

    /// <summary>A contest has begun: neither clan looks for an opponent any more.</summary>
    public Versus Start(VersusDto dto)
    {
        // Comes before SetVersusId: the new id makes FindCurrent run, which finds the contest only
        // if it is known already.
        var versus = Take(dto);
        foreach (var id in dto.Versus.Participants)
        {
            if (!all.Clans.TryGetClan(id, out var clan)) continue;
            clan.SetVsSearchState(new(false));
            clan.SendingVersusInvites.Clear();
            clan.ReceivedVersusInvites.Clear();
            clan.SetVersusId(dto.Id);
        }
        return versus;
    }

    /// <summary>A contest is over: its clans remember the result.</summary>
    public void Finish(VersusFinishedSignal news)
    {
        foreach (var own in news.VsPoints)
        {
            if (!all.Clans.TryGetClan(own.Id, out var clan)) continue;
            // A clan that has moved on to another contest keeps that id.
            if (clan.VersusId.Value == news.VersusId) clan.SetVersusId(null);
            // The history needs the contest's task and season, so the contest is forgotten only
            // after the loop. With sides A 120 and B 90, A's entry gets 120 against 90, and B's
            // gets 90 against 120.
            if (!TryGetVersus(news.VersusId, out var versus) || Array.Find(news.VsPoints, side => side.Id != own.Id) is not { } opponent) continue;
            if (clan.VersusHistory.Any(item => item.VersusId == news.VersusId)) continue;
            var seasonPoints = Array.Find(news.Points, side => side.Id == own.Id)?.Points ?? 0;
            clan.VersusHistory.Add(new(versus.Id, opponent.Id, versus.Task, versus.SeasonId, seasonPoints, own.Points, opponent.Points));
        }
        known.Remove(news.VersusId);
        FindCurrent();
    }

    public void Take(VsParticipantChangedSignal news)
    {
        if (TryGetVersus(news.Dto.VersusId, out var versus)) versus.Match(news.Dto.RootParticipant, news.Dto.SubParticipants, news.ChangeAllSubParticipants);
    }

    public void AddMember(VersusParticipantDetail member)
    {
        if (TryGetVersus(member.VersusId, out var versus)) versus.GetParticipant(member.ParentId)?.Patch(member);
    }

    public void RemoveMembers(VsSubParticipantRemovedSignal news)
    {
        if (!TryGetVersus(news.VersusId, out var versus) || versus.GetParticipant(news.RootParticipantId) is not { } clan) return;
        // RemoveExcept wants those who stay, so the list is turned round: of members a, b and c,
        // news that b is gone passes a and c.
        clan.RemoveExcept([.. clan.SubParticipants.Select(static member => member.Id).Except(news.SubParticipantsIds)]);
    }

    /// <summary>
    /// Setting the same contest again notifies nobody, so this can be called after each change.
    /// </summary>
    private void FindCurrent() => currentVersus.Value = TryGetVersus(Own?.VersusId.Value, out var versus) ? versus : null;
}
