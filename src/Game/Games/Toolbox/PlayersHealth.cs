using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>
/// The lives of all players; each client counts those of its own player. A client whose player hits another tells that other's client. If the hit can
/// be true, the player who was hit loses a life, and is safe for a moment. The component sits beside a network view.
/// </summary>
public sealed class PlayersHealth : NetworkComponent
{
    private const string HealthKey = "Health", ShieldKey = "PlayerShield";

    /// <summary>Seconds by which two messages about hits may come closer together than the hits were.</summary>
    private const double ClocksApart = 1;

    private readonly RoomClient client = RoomClient.Current;

    // How often this client has seen each player being hit, and when last.
    private readonly Dictionary<RoomPlayer, (int Count, double At)> hits = [];

    // The lives that each player had lost when this client began to see the match, after it had started late or been away.
    private readonly Dictionary<RoomPlayer, int> unseen = [];

    public int Lives { get; set; } = 1;

    /// <summary>Seconds for which a player can't be hit again.</summary>
    public float SafeTime { get; set; }

    /// <summary>Whether the rules let the given player hit this client's player now.</summary>
    public Func<RoomPlayer, bool> MayHit { get; set; } = static _ => true;

    /// <summary>Sent to all with the player who has lost a life, and the one who took it.</summary>
    public Signal<RoomPlayer, RoomPlayer> HasHit { get; } = new();

    public int GetValue(RoomPlayer player) => player.Properties.TryGet<int>(HealthKey, out var left) ? left : Lives;
    public int GetLostHealth(RoomPlayer player) => Lives - GetValue(player);
    public bool IsDead(RoomPlayer player) => GetValue(player) < 1;

    /// <summary>Whether a player has no life left. This client believes it once it knows of all his losses but one, or if it was away.</summary>
    public bool HasFallen(RoomPlayer player) =>
        IsDead(player) && (player.IsLocal || Judges is not { HasSeenAll: true } || hits.GetValueOrDefault(player).Count + unseen.GetValueOrDefault(player) >= Lives - 1);

    public bool IsDefended(RoomPlayer player) =>
        RoomMoment.Read(player.Properties.Get<string>(ShieldKey)) is { } began && client.ServerTime - began < SafeTime;

    /// <summary>Tells another player that this client's player has hit him.</summary>
    public void Hit(RoomPlayer victim) => View.Call(victim, TakeHit);

    protected override void OnWake() => Reset();

    // Lives that were lost while this client saw nothing are believed, but no more than there was time for.
    protected override void OnPhysicsStep()
    {
        if (client.Room is not { } room || Judges is not { IsBlind: true } judges) return;
        foreach (var player in room.Players) unseen[player] = Math.Min(GetLostHealth(player), (int)(judges.Passed / SafeTime));
    }

    // The lives that are left do not count for the next game.
    protected override void OnDestroyed() => Reset();

    private void Reset() => client.LocalPlayer.SetProperties(new PropertyTable { [HealthKey] = null, [ShieldKey] = null });

    [Remote]
    private void TakeHit(CallInfo info) => WhenSeen(info, () =>
    {
        var self = client.LocalPlayer;
        if (IsDead(self) || IsDefended(self) || !MayHit(info.Sender) || Judges?.Met(CarOf(info.Sender), CarOf(self), info) == false) return;
        self.SetProperties(new PropertyTable { [HealthKey] = GetValue(self) - 1, [ShieldKey] = RoomMoment.At(client.ServerTime) });
        View.Call(To.AllKept, TellHit, info.Sender, info.SentAt);
    });

    /// <param name="at">Room time of the hit. Over a bad line the news comes late, and the player has driven on since.</param>
    [Remote]
    private void TellHit(RoomPlayer by, double at, CallInfo info) => WhenSeen(info, () =>
    {
        // More hits than a player has lives, or quicker ones than his safety allows, don't count: two friends could hit each other for points.
        var (count, last) = hits.GetValueOrDefault(info.Sender);
        var now = Judges?.Moment(info) ?? client.ServerTime;
        if (by == info.Sender || count >= Lives || count > 0 && now - last < SafeTime - ClocksApart) return;
        if (Judges?.WasHit(CarOf(info.Sender), CarOf(by), at, info) == false) return;
        hits[info.Sender] = (count + 1, now);
        HasHit.Raise(info.Sender, by);
    });

    private static Judges? Judges => GameManager.Instance?.currentGameMode.Judges;

    private static void WhenSeen(in CallInfo info, Action judge)
    {
        if (Judges is { } judges) judges.WhenSeen(info, judge);
        else judge();
    }

    private static LerpCar? CarOf(RoomPlayer player) => GameManager.Instance?.GetPlayerCar(player);
}
