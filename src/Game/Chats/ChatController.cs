using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Chats;

/// <summary>
/// What the players of a room say to each other: to all, or to one. It keeps what was said as long as the match lasts, and everybody tells a newcomer
/// what he has said himself. The player reads and writes in the <see cref="ChatWindow"/>; while that is closed, messages appear over the road.
/// </summary>
public sealed partial class ChatController : NetworkComponent, IMatchChat
{
    private readonly Dictionary<string, ChatChannel> whispers = new(StringComparer.Ordinal);
    private ChatWindow? window;

    public static ChatController? Instance { get; private set; }

    /// <summary>What everybody in the room hears.</summary>
    public ChatChannel MainChannel { get; } = new();

    /// <summary>Where the player reads and writes.</summary>
    public ChatChannel CurrentChannel { get; private set; }

    public bool IsOpen => window.Alive() is { Running: true };
    public bool IsWriting => IsOpen && window!.IsWriting;

    private static RoomClient Client => RoomClient.Current;
    private static OrvoSettings Settings => OrvoSettings.Instance;
    private static UIObject? Hud => UIObject.instance;

    public ChatController() => CurrentChannel = MainChannel;

    /// <summary>What the player and another have said to each other alone.</summary>
    public ChatChannel ChannelWith(RoomPlayer player)
    {
        if (!whispers.TryGetValue(player.UserId, out var channel)) whispers[player.UserId] = channel = new ChatChannel(player);
        return channel;
    }

    /// <summary>How many private messages from this other player are still unread.</summary>
    public int UnreadFrom(RoomPlayer player) => whispers.GetValueOrDefault(player.UserId)?.Unread ?? 0;

    /// <summary>Players whose private messages wait to be read, also those who have left.</summary>
    public IEnumerable<RoomPlayer> UnreadPartners => whispers.Values.Where(static channel => channel.Unread > 0).Select(static channel => channel.Partner!);

    /// <summary>Hides what a player says, or shows it again, also what he has said already.</summary>
    public void BanAllMessages(string id)
    {
        var isVisible = !ChatBans.Switch(id);
        foreach (var channel in whispers.Values.Append(MainChannel))
            foreach (var message in channel.Messages)
                if (message.playfabID == id) message.visibility = isVisible;
    }

    public void TurnTo(ChatChannel channel)
    {
        CurrentChannel = channel;
        if (!IsOpen) return;
        window!.Show(channel);
        window.BeginToWrite();
    }

    public void Open(bool isFinish) => window?.Open(isFinish);

    // The match's screen closes the chat's window.
    public void Close() { }

    public void AddPlayersChat(LerpCar car)
    {
        if (IsOpen) window!.ShowPlayers();
    }

    /// <summary>A player has left, so the list of players is drawn anew. What he has said stays.</summary>
    public void DeletePlayersChat(string userId)
    {
        spam.Forget(userId);
        if (IsOpen) window!.ShowPlayers();
    }

    /// <summary>Players who have no name yet are known by their ids.</summary>
    internal static string NameOf(RoomPlayer player) => player.Name.Length > 0 ? player.Name : player.UserId;

    protected override void OnWake()
    {
        Instance = this;
        Current<IMatchChat>.It = this;
        if (Hud is { } hud) hud.chatUI.Get<Rect>()!.Holds(window = ChatWindow.Make(this));
        Probes.Add("chat.said", () => string.Join(" / ", MainChannel.Messages.Select(static message => $"{message.nickname}: {message.text}")));
        Probes.Add("chat.whispered", () => whispers.Values.Sum(static channel => channel.Messages.Count));
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
