using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>
/// The lives of all players, each kept by its own. Who has hit somebody tells him, and he loses a life if it can be so; then he is safe for a moment.
/// It sits beside a network view.
/// </summary>
public sealed class PlayersHealth : NetworkComponent
{
    private const string HealthKey = "Health", ShieldKey = "PlayerShield";

    private readonly RoomClient client = RoomClient.Current;
    private readonly Dictionary<RoomPlayer, int> hits = [];

    public int Lives { get; set; } = 1;

    /// <summary>Seconds for which nobody can be hit again.</summary>
    public float SafeTime { get; set; }

    /// <summary>Whether the rules let a player hit this one now.</summary>
    public Func<RoomPlayer, bool> MayHit { get; set; } = static _ => true;

    /// <summary>Somebody has lost a life, and who has taken it. Everybody hears it.</summary>
    public Signal<RoomPlayer, RoomPlayer> HasHit { get; } = new();

    public int GetValue(RoomPlayer player) => player.Properties.TryGet<int>(HealthKey, out var left) ? left : Lives;
    public int GetLostHealth(RoomPlayer player) => Lives - GetValue(player);
    public bool IsDead(RoomPlayer player) => GetValue(player) < 1;

    public bool IsDefended(RoomPlayer player) =>
        RoomMoment.Read(player.Properties.Get<string>(ShieldKey)) is { } began && client.ServerTime - began < SafeTime;

    /// <summary>The player has hit somebody.</summary>
    public void Hit(RoomPlayer victim) => View.Call(victim, TakeHit);

    protected override void OnWake() => Reset();

    // What is left of them counts for no other game.
    protected override void OnDestroyed() => Reset();

    private void Reset() => client.LocalPlayer.SetProperties(new PropertyTable { [HealthKey] = null, [ShieldKey] = null });

    [Remote]
    private void TakeHit(CallInfo info)
    {
        var self = client.LocalPlayer;
        if (IsDead(self) || IsDefended(self) || !MayHit(info.Sender) || !HaveMet(info.Sender, self, info)) return;
        self.SetProperties(new PropertyTable { [HealthKey] = GetValue(self) - 1, [ShieldKey] = RoomMoment.At(client.ServerTime) });
        View.Call(To.All, TellHit, info.Sender);
    }

    [Remote]
    private void TellHit(RoomPlayer by, CallInfo info)
    {
        // Two who are friends cannot give each other more than there is.
        var before = hits.GetValueOrDefault(info.Sender);
        if (by == info.Sender || before >= Lives || !HaveMet(by, info.Sender, info)) return;
        hits[info.Sender] = before + 1;
        HasHit.Raise(info.Sender, by);
    }

    private static bool HaveMet(RoomPlayer one, RoomPlayer other, in CallInfo info) =>
        GameManager.Instance is not { } match || match.currentGameMode.Judges.Met(match.GetPlayerCar(one), match.GetPlayerCar(other), info);
}
