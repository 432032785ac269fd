using Orvo.Contract.Scripts;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Chats;

// What others say. The sender is known from the call itself: a name in the message proves nothing.
public sealed partial class ChatController
{
    private readonly SpamGuard spam = new(Settings.chatRateTime, Settings.chatMaxRate);

    /// <summary>Seconds by which two clients may date the same words differently.</summary>
    private const double ClocksApart = 0.5;

    /// <summary>Players who have sent what they had said before this player came.</summary>
    private readonly HashSet<RoomPlayer> tellers = [];

    public void OnMessageRecieved(string message, CallInfo info)
    {
        if (!IsHeard(info)) return;
        if (message == LerpCar.Welcome) Greet(info.Sender);
        else Add(MainChannel, MessageOf(info.Sender, ObsceneWordsFilter.GetFilteredString(Cut(message)), info.SentAt));
    }

    public void OnPrivateMessageRecieved(string message, CallInfo info)
    {
        if (!IsHeard(info)) return;
        // A private message travels with the recipient's car, so the player's own messages arrive with his partner's.
        if ((info.Sender.IsLocal ? info.View.Owner : info.Sender) is { } partner)
            Add(ChannelWith(partner), MessageOf(info.Sender, ObsceneWordsFilter.GetFilteredString(Cut(message)), info.SentAt, isPrivate: true));
    }

    public void OnSendGiftMessage(string recipientId, string giftId, CallInfo info)
    {
        if (!IsKnownGift(giftId) || Client.Room?.Find(recipientId) is not { } recipient) return;
        if (!IsHeard(info)) return;
        var gift = MessageOf(info.Sender, "", info.SentAt);
        gift.recipientId = recipientId;
        gift.recipientNickname = NameOf(recipient);
        gift.giftId = giftId;
        gift.text = TellGift(gift);
        Add(MainChannel, gift);
    }

    /// <summary>Adds a line of a figure of the game, such as the fortune teller, for this player alone.</summary>
    public void Tell(string nickname, string text) => Add(MainChannel, new Message { nickname = nickname, text = text, SaidAt = Client.ServerTime });

    /// <summary>Each player tells a newcomer what he himself has said so far.</summary>
    public void OnPlayerConnected(RoomPlayer player)
    {
        var (messages, gifts, moments) = ChatHistory.Of(Client.LocalPlayer.UserId, MainChannel.Messages);
        if (messages.Length > 0) View.Call(player, OnChatHistoryRecieved, messages, gifts, moments);
    }

    /// <summary>
    /// Adds what another player had said before this one came. Only the first call of each player counts. What is known already is left out: the line
    /// may have broken, or something was said just as this player came.
    /// </summary>
    [Remote]
    private void OnChatHistoryRecieved(string[] messages, string[] gifts, double[] moments, CallInfo info)
    {
        if (!tellers.Add(info.Sender)) return;
        foreach (var told in new ChatHistory(messages, gifts, moments).Read())
        {
            if (told.IsGift && !IsKnownGift(told.giftId)) continue;
            var message = MessageOf(info.Sender, ObsceneWordsFilter.GetFilteredString(Cut(told.text)), Math.Min(told.SaidAt, info.SentAt));
            if (told.IsGift)
            {
                (message.giftId, message.recipientId) = (told.giftId, told.recipientId);
                message.recipientNickname = Client.Room?.Find(told.recipientId) is { } recipient ? NameOf(recipient) : told.recipientNickname;
                message.text = TellGift(message);
            }
            if (!MainChannel.Messages.Exists(known => IsSame(known, message)))
                MainChannel.Messages.Insert(MainChannel.Messages.FindLastIndex(known => known.SaidAt <= message.SaidAt) + 1, message);
        }
        if (IsOpen) window!.Show(CurrentChannel);

        static bool IsSame(Message one, Message other) =>
            one.playfabID == other.playfabID && one.text == other.text && Math.Abs(one.SaidAt - other.SaidAt) < ClocksApart;
    }

    private void Add(ChatChannel channel, Message message)
    {
        channel.Messages.Add(message);
        // Messages of hidden players make no sound.
        if (!message.IsHidden) Hud?.PlayClip(Settings.newMessageClip);
        if (IsOpen)
        {
            window!.Add(channel);
            return;
        }
        if (message.IsHidden || Hud is not { } hud) return;
        hud.NewMessages++;
        hud.PopUp(message);
    }

    // A greeting only pops up over the road, where its sender's name stands above it. Nobody wants to read it later.
    private void Greet(RoomPlayer player)
    {
        var hello = MessageOf(player, Say("ChatWelcomeMsg"), Client.ServerTime);
        if (!IsOpen && !hello.IsHidden) Hud?.PopUp(hello);
    }

    /// <summary>Whether what a player sends counts. One who floods the room is reported, and then silent for a while.</summary>
    private bool IsHeard(in CallInfo info)
    {
        if (info.Sender.IsLocal) return true;
        var (sender, now) = (info.Sender.UserId, Client.ServerTime);
        if (spam.IsSilenced(sender, now)) return false;
        if (spam.CompletesFlood(sender, info.SentAt, now)) ServerApi.User.ReportPlayer(sender, ReportReason.Spam).ByItself("A report");
        return true;
    }

    private static bool IsKnownGift(string giftId) => OrvoSettings.Economy.Product(giftId) is { Gift: true };

    private static Message MessageOf(RoomPlayer sender, string text, double saidAt, bool isPrivate = false) => new()
    {
        IsPrivate = isPrivate,
        text = text,
        nickname = NameOf(sender),
        playfabID = sender.UserId,
        SaidAt = saidAt,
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
