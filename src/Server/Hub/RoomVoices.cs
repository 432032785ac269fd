using Orvo.Server.Rooms;

namespace Orvo.Server.Hub;

/// <summary>Who may talk in the voice channel of a room: whoever sits there, and nobody who has only heard its name.</summary>
internal sealed class RoomVoices(RoomService rooms)
{
    /// <summary>The word of somebody who has just entered his room, or is back, may be on its way from another server.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(5), step = TimeSpan.FromMilliseconds(100);

    public static bool Concerns(string channel) => channel.StartsWith(Room.VoicePrefix, StringComparison.Ordinal);

    public bool Hears(string player, string channel) => !Concerns(channel) || rooms.Hears(player, channel);

    /// <summary>Waits a moment for the word that he sits there.</summary>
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
