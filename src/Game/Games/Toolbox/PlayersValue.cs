using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>A number that each player has and all see, such as how many he has caught. It stands in the player's properties, where only he writes it.</summary>
public sealed class PlayersValue
{
    private readonly string key;

    public PlayersValue(string key)
    {
        ArgumentException.ThrowIfNullOrEmpty(key);
        this.key = key;
        // The number from the last match does not count here.
        Own = 0;
    }

    public int Own
    {
        get => GetValue(RoomClient.Current.LocalPlayer);
        set => RoomClient.Current.LocalPlayer.SetProperty(key, value);
    }

    public int GetValue(RoomPlayer player) => player.Properties.Get<int>(key);
}
