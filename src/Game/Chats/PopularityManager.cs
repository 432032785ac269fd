using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society;
using Orvo.Online.Rooms;

namespace Orvo.Game.Chats;

/// <summary>Likes that the players of a room give each other: in the chat and in the table at the end. Everybody sees who is liked.</summary>
public sealed class PopularityManager : NetworkComponent, IMatchLikes
{
    /// <summary>More than any bank holds.</summary>
    private const int MostAtOnce = 10_000;
    /// <summary>No sum counts on from more than this, so that it can't overflow.</summary>
    private const int MostCounted = int.MaxValue / 2;

    /// <summary>How many likes each player of the room has received, by his id.</summary>
    private readonly Dictionary<string, int> receivedLikes = new(StringComparer.Ordinal);
    /// <summary>When this player has last liked each of the others.</summary>
    private readonly Dictionary<string, double> likedAt = new(StringComparer.Ordinal);
    /// <summary>Who has liked the player himself, and how much.</summary>
    private readonly Dictionary<string, int> givers = new(StringComparer.Ordinal);

    // When each player of the room has last liked whom, by what has arrived here.
    private readonly Dictionary<(int From, string To), double> heardAt = [];
    private readonly List<LikePlayer> hearts = [];
    private LikeStage? stage;

    /// <summary>The room whose earlier likes the player has already been told. A second report is ignored.</summary>
    private Room? toldOf;

    private static RoomClient Client => RoomClient.Current;

    public int ReceivedBy(string player) => receivedLikes.GetValueOrDefault(player);
    /// <summary>How many likes he has given the player of this game.</summary>
    public int GivenBy(string player) => givers.GetValueOrDefault(player);
    /// <summary>The player of this game has liked him.</summary>
    public bool IsLiked(string player) => likedAt.ContainsKey(player);

    /// <summary>Seconds until the player can like the same one again.</summary>
    public float PauseFor(string player) =>
        likedAt.TryGetValue(player, out var at) ? MathF.Max(0, (float)(at + OrvoSettings.Instance.pauseBetweenLikes - Clock.Time)) : 0;

    public void AddHeart(RoomPlayer player, Flow place)
    {
        var heart = LikePlayer.Make(player, this, stage!);
        hearts.Add(heart);
        place.Holds(heart);
    }

    public void Give(RoomPlayer player, int likes)
    {
        LikeBank.Now.Give(player.UserId, likes);
        likedAt[player.UserId] = Clock.Time;
        View.Call(To.All, ReceivingLike, player.UserId, likes, Client.LocalPlayer.UserId, ChatController.Instance is { IsOpen: true });
    }

    protected override void OnWake()
    {
        Current<IMatchLikes>.It = this;
        if (UIObject.instance is { } hud) hud.Holds(stage = LikeStage.Make());
        Probes.Add("likes", () => string.Join(' ', receivedLikes.OrderBy(static one => one.Key, StringComparer.Ordinal).Select(static one => one.Value)));
        Probes.Add("likes.bank", static () => LikeBank.Now.Left);
    }

    protected override void OnEnabled() => Client.NewcomerWaits += TellHistory;

    protected override void OnDisabled() => Client.NewcomerWaits -= TellHistory;

    private void TellHistory(RoomPlayer newcomer)
    {
        if (Client.LocalPlayer.IsMaster && receivedLikes.Count > 0) View.Call(newcomer, LikeHistory, receivedLikes.Keys.ToArray(), receivedLikes.Values.ToArray());
    }

    [Remote(From = Caller.Master)]
    private void LikeHistory(string[] id, int[] like)
    {
        if (toldOf == Client.Room) return;
        toldOf = Client.Room;
        foreach (var (player, likes) in id.Zip(like))
            if (likes is > 0 and <= MostCounted) receivedLikes[player] = Math.Max(likes, ReceivedBy(player));
    }

    /// <param name="fromId">Not trusted: the giver is whoever has sent the call.</param>
    /// <param name="mode">Given in the chat, and not in the table at the end.</param>
    [Remote]
    private void ReceivingLike(string toId, int value, string fromId, bool mode, CallInfo info)
    {
        hearts.RemoveAll(static heart => heart.IsDestroyed);
        if (value is < 1 or > MostAtOnce || toId == info.Sender.UserId || !IsKnown(toId)) return;
        // An honest game waits between two likes. Half of that pause is asked for, since the second may have travelled faster.
        if (heardAt.TryGetValue((info.Sender.Number, toId), out var last) && Clock.Time - last < OrvoSettings.Instance.pauseBetweenLikes / 2f) return;
        heardAt[(info.Sender.Number, toId)] = Clock.Time;
        receivedLikes[toId] = Math.Min(ReceivedBy(toId), MostCounted) + value;
        if (toId == Client.LocalPlayer.UserId)
        {
            givers[info.Sender.UserId] = Math.Min(GivenBy(info.Sender.UserId), MostCounted) + value;
            foreach (var heart in hearts)
                if (heart.Player == info.Sender) heart.Show();
        }
        var isSeen = false;
        foreach (var heart in hearts)
        {
            if (heart.Player.UserId != toId || !heart.Running) continue;
            isSeen = true;
            if (hearts.Find(other => other.Player == info.Sender && other.Running) is { } giver) stage!.Fly(giver, heart);
            else heart.CountUp();
        }
        if (toId == Client.LocalPlayer.UserId && !isSeen)
            UIObject.instance?.NotificationPanel.ShowNotification($"{RichText.Escape(ChatController.NameOf(info.Sender))} +{value}", 4, Icon.Heart);
    }

    /// <summary>Players who have left count too, while the table at the end still shows them.</summary>
    private bool IsKnown(string player) => Client.Room?.Find(player) is not null || hearts.Exists(heart => heart.Player.UserId == player);
}
