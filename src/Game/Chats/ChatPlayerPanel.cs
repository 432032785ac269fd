using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Friends.Gifts;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Chats;

/// <summary>What the player can do with somebody else in his room.</summary>
internal sealed class ChatPlayerPanel : BesidePanel
{
    private ChatController chat = null!;
    private Action changed = null!;
    private Action<string> showProfile = null!;
    private RoomPlayer player = null!;
    private Label nickname = null!, coins = null!;
    private Button addFriends = null!, delFriendButton = null!, muteButton = null!;

    /// <param name="changed">Called when a friend was added or removed.</param>
    public static ChatPlayerPanel Make(ChatController chat, Action changed, Action<string> showProfile) => Make<ChatPlayerPanel>(400, made =>
    {
        (made.chat, made.changed, made.showProfile) = (chat, changed, showProfile);
        return
        [
            made.nickname = Title("", Theme.Caption).With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)).Width(360),
            made.coins = Text(color: Theme.Silver),
            Choice(Icon.Chat, "writePrivately", made.Write),
            made.addFriends = Choice(Icon.AddPerson, "addFriend", () => made.AddFriend().ByItself("A new friend")),
            made.delFriendButton = Choice(Icon.Trash, "removeFriend", () => made.RemoveFriend().ByItself("A friend less")),
            Choice(Icon.Gift, "giveGift", made.Give).WhileMoneyOffered(),
            Choice(Icon.Person, "showProfile", made.ShowProfile),
            made.muteButton = Choice(Icon.Mute, "muteVoice", made.SwitchVoice),
        ];
    });

    public void Open(RoomPlayer player, ChatPlayer tile)
    {
        this.player = player;
        nickname.Text = ChatController.NameOf(player);
        var car = GameManager.Instance?.GetPlayerCar(player);
        // The silver that he has earned in this match.
        coins.Object.Active = car is { CurrentSl: > 0 };
        coins.Text = $"<sprite=4> {RollingNumber.Grouped(car?.CurrentSl ?? 0)}";
        var isFriend = Friendships.Has(player.UserId);
        (addFriends.Object.Active, delFriendButton.Object.Active) = (!isFriend, isFriend);
        ShowVoice();
        OpenAt(tile.RectOf());
    }

    /// <summary>Turns to the private channel with him, or from there back to the main one.</summary>
    private void Write()
    {
        Close();
        chat.TurnTo(chat.CurrentChannel.PartnerId == player.UserId ? chat.MainChannel : chat.ChannelWith(player));
    }

    private async Task AddFriend()
    {
        if (!await Friendships.Add(player.UserId, ChatController.NameOf(player))) return;
        Close();
        changed();
    }

    // The HUD asks, and not this panel: a question ends with the component that asks it, and the panel closes first.
    private async Task RemoveFriend()
    {
        Close();
        if (UIObject.instance is { } hud && await Friendships.Remove(hud, player.UserId, ChatController.NameOf(player))) changed();
    }

    private void Give()
    {
        Close();
        GiftController.CurrentGiftController?.ShowGiftSelectionPanel(player.UserId, ChatController.NameOf(player));
    }

    private void ShowProfile()
    {
        Close();
        showProfile(player.UserId);
    }

    private void SwitchVoice()
    {
        if (GameManager.Instance?.VoiceOf(player) is { } voice) voice.IsMuted = !voice.IsMuted;
        ShowVoice();
    }

    private void ShowVoice()
    {
        var voice = GameManager.Instance?.VoiceOf(player);
        muteButton.Usable = voice is not null;
        muteButton.Label!.Says(voice is { IsMuted: true } ? "unmuteVoice" : "muteVoice");
    }
}
