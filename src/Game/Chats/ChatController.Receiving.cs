using Orvo.Contract.Scripts;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Chats;

// What others say. Who it was is always who has called, never what he writes.
public sealed partial class ChatController
{
    private readonly SpamGuard spam = new(Settings.chatRateTime, Settings.chatMaxRate);

    /// <summary>In it the player was told what had been said before he came. Nobody tells that twice.</summary>
    private Room? toldOf;

    public void OnMessageRecieved(string message, CallInfo info)
    {
        Watch(info);
        if (message == LerpCar.Welcome) Greet(info.Sender);
        else Add(MainChannel, MessageOf(info.Sender, ObsceneWordsFilter.GetFilteredString(Cut(message))));
    }

    public void OnPrivateMessageRecieved(string message, CallInfo info)
    {
        // The player's own words come back through his partner's car.
        if ((info.Sender.IsLocal ? info.View.Owner : info.Sender) is { } partner)
            Add(ChannelWith(partner), MessageOf(info.Sender, ObsceneWordsFilter.GetFilteredString(Cut(message))));
    }

    public void OnSendGiftMessage(string recipientId, string giftId, CallInfo info)
    {
        if (!IsPresent(giftId) || Client.Room?.Find(recipientId) is not { } recipient) return;
        Watch(info);
        var gift = MessageOf(info.Sender, "");
        gift.recipientId = recipientId;
        gift.recipientNickname = NameOf(recipient);
        gift.giftId = giftId;
        gift.text = TellGift(gift);
        Add(MainChannel, gift);
    }

    public void Tell(string nickname, string text) => Add(MainChannel, new Message { nickname = nickname, text = text });

    /// <summary>A newcomer is told what was said, by the master alone.</summary>
    public void OnPlayerConnected(RoomPlayer player)
    {
        if (!Client.LocalPlayer.IsMaster || player.IsLocal || MainChannel.Messages.Count == 0) return;
        var (messages, senders, gifts) = ChatHistory.Of(MainChannel.Messages);
        View.Call(player, OnChatHistoryRecieved, messages, senders, gifts);
    }

    [Remote(From = Caller.Master)]
    private void OnChatHistoryRecieved(string[] messages, string[] senders, string[] gifts)
    {
        if (toldOf == Client.Room) return;
        toldOf = Client.Room;
        List<Message> told = [.. new ChatHistory(messages, senders, gifts).Read().Where(static message => !message.IsGift || IsPresent(message.giftId))];
        // Who was cut off and comes as somebody new still knows it.
        if (Client.LocalPlayer.IsMaster || told.Count == 0 || MainChannel.Messages.Exists(known => known.playfabID == told[^1].playfabID && known.text == told[^1].text))
            return;
        foreach (var message in told)
        {
            message.text = message.IsGift ? TellGift(message) : ObsceneWordsFilter.GetFilteredString(Cut(message.text));
            message.visibility = !ChatBans.Has(message.playfabID);
        }
        // Somebody may have been quicker than the master.
        MainChannel.Messages.InsertRange(0, told);
        if (IsOpen) window!.Show(CurrentChannel);
    }

    private void Add(ChatChannel channel, Message message)
    {
        Hud?.PlayClip(Settings.newMessageClip);
        channel.Messages.Add(message);
        if (IsOpen)
        {
            window!.Add(channel);
            return;
        }
        if (Hud is not { } hud) return;
        hud.NewMessages++;
        if (message.visibility) hud.PopUp(message);
    }

    // Nobody wants to read it later. The name stands over it already.
    private void Greet(RoomPlayer player)
    {
        var hello = MessageOf(player, Say("ChatWelcomeMsg"));
        if (!IsOpen && hello.visibility) Hud?.PopUp(hello);
    }

    // By when he has sent them: after a hang much of what was said over a while arrives at once.
    private void Watch(CallInfo info)
    {
        if (!info.Sender.IsLocal && spam.IsFlood(info.Sender.UserId, info.SentAt)) ServerApi.User.ReportPlayer(info.Sender.UserId, ReportReason.Spam).ByItself("A report");
    }

    private static bool IsPresent(string giftId) => OrvoSettings.Economy.Product(giftId) is { Gift: true };

    private static Message MessageOf(RoomPlayer sender, string text) => new()
    {
        text = text,
        nickname = NameOf(sender),
        playfabID = sender.UserId,
        isPlayerPremium = sender.GetPropertyOfType<bool>("premium"),
        visibility = !ChatBans.Has(sender.UserId),
    };

    private static string TellGift(Message gift)
    {
        var (own, name) = (Identity.Now.Id ?? "", Say(gift.giftId));
        var (sender, recipient) = (gift.nickname.ToUpperInvariant(), gift.recipientNickname.ToUpperInvariant());
        return Is(gift.playfabID) ? Text("youSendGiftChat", "<nick>", recipient, "<giftId>", name)
            : Is(gift.recipientId) ? Text("giftSentToYouChat", "<nick>", sender, "<giftId>", name)
            : Text("giftSentToOtherChat", "<sender>", sender, "<giftId>", name, "<recipient>", recipient);

        bool Is(string id) => string.Equals(id, own, StringComparison.InvariantCultureIgnoreCase);
        static string Text(string key, params string[] arguments) => LocalizationService.Instance.GetTextWithArgument(key, arguments);
    }

    private static string Cut(string text) => text.Length > ChatWindow.MostLetters ? text[..ChatWindow.MostLetters] : text;
}
