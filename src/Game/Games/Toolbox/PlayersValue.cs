using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>A whole number that each player of the room has and all see, such as his catches. It stands in his properties, where only he writes it.</summary>
public sealed class PlayersValue
{
    private readonly string key;

    public PlayersValue(string key)
    {
        ArgumentException.ThrowIfNullOrEmpty(key);
        this.key = key;
        // What he had in another match is not for this one.
        Own = 0;
    }

    public int Own
    {
        get => GetValue(RoomClient.Current.LocalPlayer);
        set => RoomClient.Current.LocalPlayer.SetProperty(key, value);
    }

    public int GetValue(RoomPlayer player) => player.Properties.Get<int>(key);
}
