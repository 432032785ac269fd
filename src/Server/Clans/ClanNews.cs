using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Cluster;
using Orvo.Server.Hub;

namespace Orvo.Server.Clans;

/// <summary>
/// What players are told of their clans. Everything is read from the database at the moment it is sent, so that nobody gets an outdated state.
/// </summary>
internal sealed class ClanNews(
    IPush push, Announcer chat, DistantChat channels, IClanMembers members, ClanRules rules, ClanViews views, VersusViews contests, IGrainFactory grains)
{
    public Task ToClan<T>(string clan, PushSignal<T> signal, T content, string? except = null) =>
        push.ToClan(clan, signal.Name, ContractJson.Write(content), except);

    public Task ToPlayer<T>(string player, PushSignal<T> signal, T content) => push.ToPlayer(player, signal.Name, ContractJson.Write(content));

    /// <summary>Tells the founder himself that his clan exists.</summary>
    public Task Founded(string player) => TellResult(player, SocialSignals.ClanCreation);

    /// <summary>Tells a new member himself that he is in.</summary>
    public Task Joined(string player) => TellResult(player, SocialSignals.JoiningClan);

    /// <summary>Shows the clan to a player whom it has let in, before he hears that he is a member.</summary>
    public async Task LetIn(string player, string clan) =>
        await ToPlayer(player, SocialSignals.ClanDetailChanged, new(clan, await views.Clan(clan, ClanConstraints.Full)));

    /// <summary>Tells a clan, and its opponents in a contest, of a new member.</summary>
    public async Task Entered(string player, string clan)
    {
        if (await views.Member(clan, player) is not { } member) return;
        await ToClan(clan, SocialSignals.ClanMemberJoined, new(member));
        await Counted(clan);
        if (await contests.RunningOf(clan) is not { } versus) return;
        var line = new VersusParticipantDetail { Id = player, ParentId = clan, VersusId = versus.Id };
        foreach (var side in versus.Versus.Participants) await ToClan(side, SocialSignals.VsSubParticipantAdded, new(line));
    }

    /// <summary>Tells a clan, and its opponents in a contest, that a member has left or was removed.</summary>
    public async Task Gone(string player, string clan)
    {
        // He may have come back meanwhile.
        if (!(await members.Of(clan)).Contains(player)) channels.SendAway(player, ClanChannel.Of(clan));
        await Counted(clan);
        if (await contests.RunningOf(clan) is not { } versus) return;
        foreach (var side in versus.Versus.Participants) await ToClan(side, SocialSignals.VsSubParticipantRemoved, new(versus.Id, clan, [player]));
    }

    /// <summary>Tells a clan how many members it has now.</summary>
    public Task Counted(string clan) => Moving.Insist(() => grains.GetGrain<IClanVoice>(clan).TellCount());

    /// <summary>Tells a clan's members what has changed in it.</summary>
    /// <param name="parts">The parts of the clan that they are sent.</param>
    /// <param name="except">The member who has changed it: he sees that in his answer.</param>
    public async Task Changed(string clan, ClanConstraints parts, string? except = null) =>
        await ToClan(clan, SocialSignals.ClanDetailChanged, new(clan, await views.Clan(clan, parts)), except);

    /// <summary>A member has brought his clan points.</summary>
    public Task Scored(string clan, string member) => Moving.Insist(() => grains.GetGrain<IClanVoice>(clan).TellPoints(member));

    public async Task VersusStarted(string id)
    {
        var versus = await contests.Find(id);
        foreach (var clan in versus.Versus.Participants) await ToClan(clan, SocialSignals.VersusStarted, new(versus));
    }

    /// <summary>A member has brought his clan points in a contest, where both clans see every point.</summary>
    public Task ScoredInVersus(string versus, string clan) => Moving.Insist(() => grains.GetGrain<IClanVoice>(clan).TellVersus(versus));

    /// <summary>Tells all members something in their chat, where it stays for those who join later.</summary>
    /// <param name="id">The notice's id.</param>
    /// <param name="payload">Whom it is about, or what was reached or bought.</param>
    public async Task Note(string clan, string id, SystemType type, string[] payload)
    {
        var detail = new ChatSystemMessageDetail(type, type == SystemType.BuyLevelAccess ? Describe(payload) : payload);
        await chat.Say(ClanChannel.Of(clan), ContractJson.Write(new ChatMessageDetail(new(id, ChatTarget.System), ContractJson.Write(detail))), await members.Of(clan));
    }

    /// <summary>Shows the other members of a player's clan what they can see of him now, such as his name and background.</summary>
    public async Task ProfileChanged(string player)
    {
        if (await views.ClanOf(player) is { } clan)
            await ToClan(clan, SocialSignals.ProfileDetailChanged, new(player, await views.Profile(player, ProfileConstraints.Default)), except: player);
    }

    /// <summary>Names what was bought.</summary>
    /// <param name="numbers">The clan level that offers it, and its number there.</param>
    private string[] Describe(string[] numbers) =>
        rules.Data.LevelConfig.TryGetLevel(int.Parse(numbers[0]), int.Parse(numbers[1]), out var level) && level.Accesses is [var access, ..]
            ? access.Type switch
            {
                AccessType.MembersCount => [nameof(AccessType.MembersCount), access.Value!],
                AccessType.Mechanic => [nameof(AccessType.Mechanic)],
                _ => [$"{access.Type}_{access.Value}"],
            }
            : numbers;

    private async Task TellResult(string player, PushSignal<ClanResultSignal> signal)
    {
        var result = Result<ClanDetailsDto>.Success(await views.Clan(await views.ClanOf(player), ClanConstraints.Full));
        await ToPlayer(player, signal, new(player, Compressor.Compress(ContractJson.Write(result))));
    }
}

/// <summary>Sends a clan's totals one after another, so that the last to arrive is the newest.</summary>
internal interface IClanVoice : IGrainWithStringKey
{
    /// <summary>Answers whether the clan still exists.</summary>
    Task<bool> TellCount();

    /// <summary>Always answers true.</summary>
    Task<bool> TellPoints(string member);

    /// <summary>Tells both clans, at most once a second. Always answers true, and at once.</summary>
    Task<bool> TellVersus(string versus);
}

internal sealed class ClanVoice(ClanViews views, SeasonViews seasons, VersusViews contests, ClanNews news) : Grain, IClanVoice
{
    private static readonly TimeSpan pause = TimeSpan.FromSeconds(1);

    private DateTime toldVersus;
    private bool isWaiting;

    private string Clan => this.GetPrimaryKeyString();

    public async Task<bool> TellCount()
    {
        if (await views.Counter(Clan) is not { } counter) return false;
        await news.ToClan(Clan, SocialSignals.MembersCountChanged, new(Clan, counter));
        return true;
    }

    public async Task<bool> TellPoints(string member)
    {
        await news.ToClan(Clan, SocialSignals.SeasonParticipantChanged, new(Clan, await seasons.Line(Clan, member)));
        // The clan's bank has got the same points.
        await news.Changed(Clan, new() { LoadBalance = true });
        return true;
    }

    public Task<bool> TellVersus(string versus)
    {
        if (!isWaiting) TellLater().Ignore();
        return Task.FromResult(true);

        async Task TellLater()
        {
            isWaiting = true;
            if (toldVersus + pause - DateTime.UtcNow is { Ticks: > 0 } rest) await Task.Delay(rest);
            (isWaiting, toldVersus) = (false, DateTime.UtcNow);
            var all = await contests.Find(versus);
            var change = new VsParticipantChangedSignal(new()
            {
                VersusId = versus,
                RootId = Clan,
                RootParticipant = all.Participants.Find(line => line.Id == Clan)!,
                SubParticipants = all.Participants.FindAll(line => line.ParentId == Clan),
            }, ChangeAllSubParticipants: true);
            foreach (var clan in all.Versus.Participants) await news.ToClan(clan, SocialSignals.VsParticipantChanged, change);
        }
    }
}
