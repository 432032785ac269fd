using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Cluster;
using Orvo.Server.Hub;

namespace Orvo.Server.Clans;

/// <summary>What players are told of their clans. Everything is read as it is sent, so that nobody hears of a state that has passed.</summary>
internal sealed class ClanNews(IPush push, ClanViews views, IGrainFactory grains)
{
    public Task ToClan<T>(string clan, PushSignal<T> signal, T content, string? except = null) =>
        push.ToClan(clan, signal.Name, ContractJson.Write(content), except);

    public Task ToPlayer<T>(string player, PushSignal<T> signal, T content) => push.ToPlayer(player, signal.Name, ContractJson.Write(content));

    public Task Founded(string player) => TellResult(player, SocialSignals.ClanCreation);

    public Task Joined(string player) => TellResult(player, SocialSignals.JoiningClan);

    /// <summary>Somebody whom the clan has let in sees it before he hears that he is a member.</summary>
    public async Task LetIn(string player, string clan) =>
        await ToPlayer(player, SocialSignals.ClanDetailChanged, new(clan, await views.Clan(clan, ClanConstraints.Full)));

    public async Task Entered(string player, string clan)
    {
        if (await views.Member(clan, player) is { } member) await ToClan(clan, SocialSignals.ClanMemberJoined, new(member));
        await Counted(clan);
    }

    public Task Counted(string clan) => Moving.Insist(() => grains.GetGrain<IClanVoice>(clan).TellCount());

    public async Task Changed(string clan, ClanConstraints parts, string? except = null) =>
        await ToClan(clan, SocialSignals.ClanDetailChanged, new(clan, await views.Clan(clan, parts)), except);

    public Task Note(string clan, SystemMessageReceivedSignal note) => ToClan(clan, SocialSignals.SystemMessageReceived, note);

    public async Task ProfileChanged(string player)
    {
        if (await views.ClanOf(player) is { } clan)
            await ToClan(clan, SocialSignals.ProfileDetailChanged, new(player, await views.Profile(player, ProfileConstraints.Default)), except: player);
    }

    private async Task TellResult(string player, PushSignal<ClanResultSignal> signal)
    {
        var result = Result<ClanDetailsDto>.Success(await views.Clan(await views.ClanOf(player), ClanConstraints.Full));
        await ToPlayer(player, signal, new(player, Compressor.Compress(ContractJson.Write(result))));
    }
}

/// <summary>Tells a clan's totals, one after another: whichever is heard last is the true one.</summary>
internal interface IClanVoice : IGrainWithStringKey
{
    /// <summary>Answers whether the clan is still there.</summary>
    Task<bool> TellCount();
}

internal sealed class ClanVoice(ClanViews views, ClanNews news) : Grain, IClanVoice
{
    private string Clan => this.GetPrimaryKeyString();

    public async Task<bool> TellCount()
    {
        if (await views.Counter(Clan) is not { } counter) return false;
        await news.ToClan(Clan, SocialSignals.MembersCountChanged, new(Clan, counter));
        return true;
    }
}
