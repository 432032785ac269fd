using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Conversation;
using Orvo.Online;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>What the members of the player's clan write to each other. It follows him from clan to clan, and is silent while he has none.</summary>
public sealed class ClanChat
{
    private static readonly TimeSpan farthestBack = TimeSpan.FromDays(30);

    private readonly ReactiveProperty<bool> isConnected = new();
    private readonly ReactiveProperty<bool> isFetching = new();
    private readonly ReactiveProperty<int> unread = new();
    private string? channel;
    /// <summary>The channels to whose signals this chat listens already. After another sign-in there are new ones.</summary>
    private TextChannels? heard;

    internal ClanChat(IClanService clans) => clans.UserClan.Select(static clan => clan?.Id).DistinctUntilChanged().Subscribe(clan => Follow(clan).ByItself());

    public ReadOnlyReactiveProperty<bool> IsConnected => isConnected;
    /// <summary>Earlier messages are being loaded.</summary>
    public ReadOnlyReactiveProperty<bool> InitialFetching => isFetching;
    public ReadOnlyReactiveProperty<int> UnreadMessagesCount => unread;
    /// <summary>The oldest first.</summary>
    public ReactiveCollection<ClanMessage> Messages { get; } = [];

    private static TextChannels Line => ChannelLine.Now.Text;

    /// <summary>Messages up to this date count as read: at first those from before the player joined the clan, and all while no date is stored.</summary>
    private DateTime LastRead
    {
        get => IsoDate.Read(Store.Main.GetText(ReadKey)) ?? DateTime.MaxValue;
        set => Store.Main.Set(ReadKey, IsoDate.Write(value));
    }

    private string ReadKey => $"lastReadMessageDate_{channel}";

    /// <returns>The part that was not sent and can be tried again; empty when all has gone.</returns>
    public Task<string> Send(string text) => Say(ObsceneWordsFilter.GetFilteredString(text), ChatTarget.User);

    /// <inheritdoc cref="Send"/>
    public Task<string> SendSmile(int smileId) => Say(smileId.ToString(CultureInfo.InvariantCulture), ChatTarget.Smile);

    public void MarkAsReadAll()
    {
        foreach (var message in Messages) message.IsRead.Value = true;
        if (Messages.Count > 0 && Messages[^1].CreatedDate > LastRead) LastRead = Messages[^1].CreatedDate;
        CountUnread();
    }

    private async Task Follow(string? clan)
    {
        var (left, joined) = (channel, clan is null ? null : ClanChannel.Of(clan));
        // If the player comes back to this clan one day, what was said without him does not count as new.
        if (left is not null) Store.Main.Delete(ReadKey);
        channel = joined;
        isConnected.Value = false;
        Messages.Clear();
        CountUnread();
        if (left is not null) await Line.Leave(left);
        if (joined is null || joined != channel) return;
        if (!Store.Main.Has(ReadKey)) LastRead = OnlineServices.Now;

        if (heard != Line)
        {
            heard = Line;
            heard.MessageReceived.Add(Hear);
            heard.Returned.Add(Fetch);
        }
        await heard.Join(joined);
        if (joined != channel) return;
        isConnected.Value = true;
        Fetch();
    }

    private Task<string> Say(string content, ChatTarget target) =>
        channel is { } joined ? Line.SendMessage(joined, content, new(null, target)) : Task.FromResult(content);

    private void Hear(ChannelMessage message)
    {
        if (message.Channel != channel) return;
        Take(message);
        CountUnread();
    }

    private void Fetch() => CatchUp().ByItself();

    /// <summary>Adds the messages that came while this game was not connected.</summary>
    private async Task CatchUp()
    {
        if (channel is not { } joined) return;
        isFetching.Value = true;
        var history = await Line.GetChatHistory(joined, OnlineServices.Now - farthestBack);
        isFetching.Value = false;
        if (joined != channel) return;
        foreach (var message in history ?? []) Take(message);
        CountUnread();
    }

    private void Take(ChannelMessage message)
    {
        if (Messages.Any(known => known.Id == message.Id) || ClanMessage.Read(message) is not { } read) return;
        // The news "has joined the clan" is not new to the one who has joined.
        var isHisArrival = read is ChatSystemMessage { Type: SystemType.Join, Payload: [var who, ..] } && who == SocialServices.Now.Profile.UserProfile.CurrentValue?.Called;
        read.IsRead.Value = read.IsLocal || isHisArrival || read.CreatedDate <= LastRead;
        var place = Messages.Count;
        while (place > 0 && Messages[place - 1].CreatedDate > read.CreatedDate) place--;
        Messages.Insert(place, read);
    }

    private void CountUnread() => unread.Value = Messages.Count(static message => !message.IsRead.Value);
}
