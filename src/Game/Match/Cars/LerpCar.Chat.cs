using Orvo.Game.Base;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

// Chat messages travel by way of the players' cars, which only pass them on to the chat.
public sealed partial class LerpCar
{
    /// <summary>Sent by a player who has just come to a match without end: the others then read for a moment that he is there.</summary>
    public const string Welcome = "//welcome//";

    private static IMatchChat? Chat => Current<IMatchChat>.It;

    /// <summary>To everybody in the room.</summary>
    public void Say(string text) => View.Call(To.All, OnMessageRecieved, text);

    /// <summary>To this car's player alone. The sender hears it, too.</summary>
    public void Whisper(string text)
    {
        if (Owner is not { } owner) return;
        View.Call(owner, OnPrivateMessageRecieved, text);
        if (!owner.IsLocal) View.Call(RoomClient.Current.LocalPlayer, OnPrivateMessageRecieved, text);
    }

    public void Invite(RoomPlayer player, int taskPointIndex, int taskIndex) => View.Call(player, OnInviteRecieved, taskPointIndex, taskIndex);

    /// <summary>Tells the room that this car's player has given somebody a present.</summary>
    public void TellGift(string recipientId, string giftId) => View.Call(To.All, SendGift, Owner?.UserId ?? "", recipientId, giftId);

    [Remote(From = Caller.Owner)]
    private void OnMessageRecieved(string message, CallInfo info) => Chat?.OnMessageRecieved(message, info);

    [Remote]
    private void OnPrivateMessageRecieved(string message, CallInfo info) => Chat?.OnPrivateMessageRecieved(message, info);

    [Remote(From = Caller.Owner)]
    private void OnInviteRecieved(int taskPointIndex, int taskIndex, CallInfo info) => Chat?.OnInviteRecieved(taskPointIndex, taskIndex, info);

    // The caller counts as the giver, whatever id he writes.
    [Remote(From = Caller.Owner)]
    private void SendGift(string senderId, string recipientId, string giftId, CallInfo info) => Chat?.OnSendGiftMessage(recipientId, giftId, info);
}
