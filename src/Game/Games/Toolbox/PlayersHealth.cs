using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>The lives of all players.</summary>
public sealed class PlayersHealth : PlayersValue
{
    private readonly RoomClient client = RoomClient.Current;
    private readonly int startHealth;
    private readonly Dictionary<RoomPlayer, int> lastHealths = [];

    public PlayersHealth(Component owner, int startHealth) : base(owner, "Health")
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(startHealth, 1);
        this.startHealth = startHealth;
    }

    public Signal<RoomPlayer> PlayerDamaged { get; } = new();
    public Signal<RoomPlayer> PlayerDied { get; } = new();

    public int GetLostHealth(RoomPlayer player) => startHealth - GetValue(player);
    public bool IsDead(RoomPlayer player) => GetValue(player) < 1;
    public void ResetAll()
    {
        foreach (var player in client.Room!.Players) Reset(player);
    }

    public new void Reset(RoomPlayer player) => SetValue(player, startHealth);

    /// <summary>Takes lives. Two hits at once both count.</summary>
    /// <returns>Whether the player was alive.</returns>
    public async Task<bool> TryDamage(RoomPlayer target, int amount)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(amount);
        if (IsDead(target)) return false;
        var wasAlive = false;
        return await Change(target, health =>
        {
            wasAlive = health > 0;
            return Math.Max(health - amount, 0);
        }) && wasAlive;
    }

    protected override void OnChanged(RoomPlayer player, int value)
    {
        base.OnChanged(player, value);
        var isHurt = lastHealths.TryGetValue(player, out var before) && value < before;
        lastHealths[player] = value;
        if (isHurt) PlayerDamaged.Raise(player);
        if (value <= 0) PlayerDied.Raise(player);
    }
}
