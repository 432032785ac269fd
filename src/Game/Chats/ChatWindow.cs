using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Chats;

/// <summary>
/// Where the player reads and writes while his car rolls on: who is there, what was said, and a line for his own words. Sending them closes the chat, and he drives on.
/// </summary>
internal sealed partial class ChatWindow : Component
{
    public const int MostLetters = 200;

    private readonly Dictionary<RoomPlayer, ChatPlayer> tiles = [];
    private ChatController chat = null!;
    private int shownPause;

    /// <summary>The player has typed something and not sent it yet.</summary>
    public bool IsWriting => words.Text.Length > 0;

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

    /// <param name="isFinish">The player's match is over, and the others still drive.</param>
    public void Open(bool isFinish)
    {
        waiting.Object.Active = isFinish;
        UIObject.instance?.NewMessages = 0;
        foreach (var invite in chat.Invites) invite.readed = true;
        UIObject.instance?.ForgetPopUps();
        ShowPlayers();
        Show(chat.CurrentChannel);
        BeginToWrite();
    }

    public void Show(ChatChannel channel)
    {
        title.Text = channel.IsPrivate ? $"{Say("privateChatWith")} {channel.PartnerName}" : Say("roomChat");
        toRoom.Object.Active = channel.IsPrivate;
        messages.Remove(0, messages.Count);
        messages.Insert(0, channel.Messages.Count);
        messages.ToEnd();
        Read(channel);
    }

    /// <summary>Puts the cursor into the line a frame later, so that the key that opened the chat isn't typed into it.</summary>
    public void BeginToWrite()
    {
        Loop.Post(() =>
        {
            // Sending closes the chat, and from then on the keys drive again.
            if (!Running) return;
            // With a gamepad the keyboard on the screen would hide what was said, so it waits until the player asks for it.
            if (Devices.Last == DeviceKind.Gamepad) Focus.Show(words);
            else words.StartTyping();
            // If the line already holds words, the player goes on writing at their end.
            words.Select(words.Text.Length, words.Text.Length);
        });
    }

    /// <summary>Something was said in this channel.</summary>
    public void Add(ChatChannel channel)
    {
        if (channel == chat.CurrentChannel)
        {
            messages.Insert(messages.Count);
            Read(channel);
        }
        else
        {
            ShowUnread();
        }
    }

    /// <summary>Lists everybody who has a car here, and those who have left the room but whose private messages are still unread.</summary>
    public void ShowPlayers()
    {
        RoomPlayer[] here = [.. (GameManager.Instance?.currentGameMode.listOfCars ?? []).Where(static car => !car.IsDestroyed).Select(static car => car.Owner).OfType<RoomPlayer>()];
        RoomPlayer[] gone = [.. chat.UnreadPartners.Where(partner => !Array.Exists(here, player => player.UserId == partner.UserId))];
        foreach (var player in tiles.Keys.Except([.. here, .. gone]).ToArray()) Remove(player);
        foreach (var player in here.Concat(gone))
        {
            if (!tiles.TryGetValue(player, out var tile)) players.Holds(tiles[player] = tile = ChatPlayer.Make(player, () => Choose(player)));
            tile.Show(hasLeft: gone.Contains(player));
        }
        ShowUnread();
    }

    /// <summary>Messages of a player, or all, look different now.</summary>
    public void Refresh() => messages.Refresh();

    protected override void OnFrame()
    {
        var pause = (int)MathF.Ceiling(chat.Pause);
        if (pause == shownPause) return;
        shownPause = pause;
        send.Usable = pause == 0;
        // A pause of a second is too short to be counted down.
        send.Text = pause > 1 ? pause.ToString() : Icon.Send;
        send.Label!.Font = pause > 1 ? Font.Title : Font.Icons;
    }

    private void Send()
    {
        if (!chat.Send(words.Text)) return;
        words.Text = "";
        // After the finish the chat stays open: there is no car to drive.
        if (!waiting.Object.Active) Close();
    }

    // Enter sends as the button does. With an empty line it closes the chat.
    private void Submit(string text)
    {
        if (string.IsNullOrWhiteSpace(text)) Close();
        else send.Click();
        BeginToWrite();
    }

    private static void Close() => UIObject.instance?.CloseChat();

    private void Read(ChatChannel channel)
    {
        foreach (var message in channel.Messages) message.readed = true;
        ShowUnread();
    }

    private void ShowUnread()
    {
        unreadInRoom.Count = chat.MainChannel.Unread;
        foreach (var (player, tile) in tiles.ToArray())
        {
            var unread = player.IsLocal ? 0 : chat.UnreadFrom(player);
            if (unread == 0 && tile.HasLeft) Remove(player);
            else tile.Unread = unread;
        }
    }

    private void Remove(RoomPlayer player)
    {
        tiles[player].Object.Destroy();
        tiles.Remove(player);
    }

    private void Choose(RoomPlayer player)
    {
        // A press on a player who has left goes straight to his messages: nothing else can be done with him.
        if (tiles[player].HasLeft) chat.TurnTo(chat.ChannelWith(player));
        else playerPanel.Open(player, tiles[player]);
    }

    private void Fill(ChatMessage row, int place) => row.Show(chat.CurrentChannel.Messages[place]);
}
