using Orvo.Game.Base;
using Orvo.Game.Friends.Gifts;
using Orvo.Game.Match;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Rooms;

namespace Orvo.Game.Chats;

/// <summary>Presents given during a match. The giver drives on, and the room's chat tells of the present.</summary>
public sealed class GameplayGiftController : GiftController, IMatchGifts
{
    /// <summary>Looks for presents that came during the match. The player unpacks them in his garage.</summary>
    public void OnEndGame() => Gifts.CheckReceivingGift().ByItself("A look for presents");

    protected override void OnWake()
    {
        base.OnWake();
        Current<IMatchGifts>.It = this;
    }

    protected override void OnSendGift(string playerId, string nickName, string giftId)
    {
        // The open chat shows the present by itself, unless the receiver has left the room.
        if (ChatController.Instance is not { IsOpen: true } || RoomClient.Current.Room?.Find(playerId) is null) ShowSent(giftId);
        SoundManager.instance?.PlayClip(Data.OrvoSettings.Instance.confrimClickClip);
        ChatController.Instance?.SendGiftMessage(playerId, giftId);
    }
}
