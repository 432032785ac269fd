using Orvo.Contract;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>The silver of a match, and how often the player has come to this kind of match.</summary>
public sealed class ModeController : Component
{
    private const int MostVisits = 3;

    public static ModeController? instance { get; private set; }

    /// <summary>All silver that the match has brought, as its results tell it.</summary>
    public int money { get; set; }

    /// <summary>Silver from pickups. It is paid with the results.</summary>
    public int moneyForSilverBooster { get; set; }

    protected override void OnWake()
    {
        instance = this;
        Probes.Add("match.silver", static () => instance?.money);
    }

    protected override void OnStart()
    {
        if (RoomClient.Current is not { Offline: false, Room: { } room }) return;
        // Nothing reads these counts at present.
        var key = $"GameRules{(int)room.Properties.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown)}";
        if (Store.Main.GetInt(key) < MostVisits) Store.Main.Set(key, Store.Main.GetInt(key) + 1);
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }
}
