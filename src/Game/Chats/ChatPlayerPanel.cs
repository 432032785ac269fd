using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Chats;

/// <summary>What the player can do with another one of his room.</summary>
internal sealed class ChatPlayerPanel : BesidePanel
{
    private ChatController chat = null!;
    private Action changed = null!;
    private RoomPlayer player = null!;
    private Label nickname = null!, coins = null!;
    private Button addFriends = null!, delFriendButton = null!, muteButton = null!;

    /// <param name="changed">The player has a friend more or less.</param>
    public static ChatPlayerPanel Make(ChatController chat, Action changed) => Make<ChatPlayerPanel>(400, made =>
    {
        (made.chat, made.changed) = (chat, changed);
        return
        [
            made.nickname = Title("", Theme.Caption).With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)).Width(360),
            made.coins = Text(color: Theme.Silver),
            Choice(Icon.Chat, "writePrivately", made.Write),
            made.addFriends = Choice(Icon.AddPerson, "addFriend", () => made.AddFriend().ByItself("A new friend")),
            made.delFriendButton = Choice(Icon.Person, "removeFriend", made.RemoveFriend),
            made.muteButton = Choice(Icon.Mute, "muteVoice", made.SwitchVoice),
        ];
    });

    public void Open(RoomPlayer player, ChatPlayer tile)
    {
        this.player = player;
        nickname.Text = ChatController.NameOf(player);
        var car = GameManager.Instance?.GetPlayerCar(player);
        coins.Object.Active = car is { CurrentSl: > 0 };
        coins.Text = $"<sprite=4> {RollingNumber.Grouped(car?.CurrentSl ?? 0)}";
        var isFriend = Friendships.Has(player.UserId);
        (addFriends.Object.Active, delFriendButton.Object.Active) = (!isFriend, isFriend);
        ShowVoice();
        OpenAt(tile.RectOf());
    }

    private void Write()
    {
        Close();
        chat.Turn(chat.CurrentChannel.PartnerId == player.UserId ? chat.MainChannel : chat.ChannelWith(player));
    }

    private async Task AddFriend()
    {
        if (!await Friendships.Add(player.UserId, ChatController.NameOf(player))) return;
        Close();
        changed();
    }

    private void RemoveFriend()
    {
        Close();
        Services.Find<IFriendsRemover>()?.RemoveFromFriends(player.UserId, changed);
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
