using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>
/// A whole number that each player of the room has and all see, such as his catches. It stands in his properties, so whoever was away for a moment
/// finds it right, and hears of the change when he is back.
/// </summary>
public class PlayersValue
{
    private readonly string key;

    /// <param name="owner">It tells of changes as long as he lives.</param>
    public PlayersValue(Component owner, string key)
    {
        ArgumentException.ThrowIfNullOrEmpty(key);
        this.key = key;
        var client = RoomClient.Current;
        client.PlayerPropertiesChanged += Hear;
        owner.Destroyed.Register(() => client.PlayerPropertiesChanged -= Hear);
    }

    public Signal<RoomPlayer, int> ValueChanged { get; } = new();

    public int GetValue(RoomPlayer player) => player.Properties.Get<int>(key);
    public void SetValue(RoomPlayer player, int value) => player.SetProperty(key, value);
    public void Reset(RoomPlayer player) => SetValue(player, 0);

    /// <summary>However many add at once, nothing is lost.</summary>
    public void Add(RoomPlayer player, int amount)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(amount);
        Change(player, value => value + amount).ByItself(key);
    }

    /// <inheritdoc cref="RoomPlayer.Change"/>
    protected Task<bool> Change(RoomPlayer player, Func<int, int> change) => player.Change(key, change);

    protected virtual void OnChanged(RoomPlayer player, int value) => ValueChanged.Raise(player, value);

    private void Hear(RoomPlayer player, PropertyTable changes)
    {
        if (changes.ContainsKey(key)) OnChanged(player, changes.Get<int>(key));
    }
}
