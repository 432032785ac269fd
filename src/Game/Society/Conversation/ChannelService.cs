using Orvo.Contract.Hub;
using Orvo.Online.Voice;

namespace Orvo.Game.Society.Conversation;

/// <summary>Channels of one kind. A wish to join lasts until the channel is joined or left again, whatever happens to the line.</summary>
public abstract class ChannelService(ChannelLine line, ChatCapability capability)
{
    // Seconds between two tries to join a channel.
    private const double FirstPause = 1, LongestPause = 30;

    private readonly HashSet<string> waiting = new(StringComparer.Ordinal), connected = new(StringComparer.Ordinal);

    public Signal<string> Joined { get; } = new();
    public Signal<string> Left { get; } = new();
    public Signal<ChatParticipant> ParticipantAdded { get; } = new();
    public Signal<ChatParticipant> ParticipantRemoved { get; } = new();

    public IReadOnlyCollection<string> ConnectedChannels => connected;

    private protected ChatClient Client => line.Client;

    public bool HasConnection(string channel) => connected.Contains(channel);

    /// <summary>Everybody in a joined channel, the player too.</summary>
    public IReadOnlyList<ChatParticipant> ParticipantsOf(string channel) =>
        HasConnection(channel) ? Client.ActiveChannels.GetValueOrDefault(channel) ?? [] : [];

    /// <summary>Ends when the channel is joined, or no longer wanted.</summary>
    public async Task Join(string channel)
    {
        channel = channel.Replace(" ", "");
        if (Knows(channel)) return;
        waiting.Add(channel);
        for (var pause = FirstPause; waiting.Contains(channel); pause = Math.Min(2 * pause, LongestPause))
        {
            try
            {
                await line.LogIn();
                if (!waiting.Contains(channel)) return;
                await line.Client.Join(channel, capability);
                // The player has left the channel again while the server was asked.
                if (!Knows(channel)) await line.Client.Leave(channel);
                return;
            }
            catch (Exception fault)
            {
                Log.Info($"The channel {channel} can't be joined yet: {fault.Message}");
            }
            await Task.Delay(TimeSpan.FromSeconds(pause));
        }
    }

    public async Task Leave(string channel)
    {
        // A channel that is not joined yet is only no longer waited for.
        if (!waiting.Remove(channel) && connected.Contains(channel)) await line.Client.Leave(channel);
    }

    /// <summary>Whether the channel is joined, or still to be.</summary>
    internal bool Knows(string channel) => waiting.Contains(channel) || connected.Contains(channel);

    internal virtual void OnJoined(string channel)
    {
        if (waiting.Remove(channel) && connected.Add(channel)) Joined.Raise(channel);
    }

    internal void OnLeft(string channel)
    {
        if (connected.Remove(channel)) Left.Raise(channel);
    }
}
