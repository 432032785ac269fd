using Orvo.Server.Rooms;

namespace Orvo.Server.Hub;

/// <summary>Lets only a room's players into its voice channel: it isn't enough to know the channel's name.</summary>
internal sealed class RoomVoices(RoomService rooms)
{
    /// <summary>The news that a player has just entered his room, or is back, may still be on their way from another server.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(5), step = TimeSpan.FromMilliseconds(100);

    public static bool Concerns(string channel) => channel.StartsWith(Room.VoicePrefix, StringComparison.Ordinal);

    /// <summary>Whether a player may talk and listen in a channel. Those that belong to no room are open to him as far as this class knows.</summary>
    public bool Hears(string player, string channel) => !Concerns(channel) || rooms.Hears(player, channel);

    /// <summary>Whether a player may join a channel. If it is a room's, this waits a moment for the news that he sits there.</summary>
    public async Task<bool> Admits(string player, string channel)
    {
        for (var waited = TimeSpan.Zero; !Hears(player, channel); waited += step)
        {
            if (waited > patience) return false;
            await Task.Delay(step);
        }
        return true;
    }
}
