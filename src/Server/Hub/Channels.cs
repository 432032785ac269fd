using Orvo.Contract.Hub;

namespace Orvo.Server.Hub;

/// <summary>
/// The open channels and who is in them, at this server and at others. The chat hub and the news of other servers change them; the voice relay
/// reads them on its own thread. The numbers of channels and voices are valid at this server only.
/// </summary>
internal sealed class Channels
{
    private readonly Lock guard = new();
    private readonly Dictionary<string, Channel> byName = new(StringComparer.Ordinal);
    private readonly Dictionary<int, Channel> byNumber = [];
    private readonly Dictionary<string, HashSet<string>> byConnection = new(StringComparer.Ordinal);
    private int lastNumber;

    /// <param name="Voice">His number in the channel, by which listeners tell whose voice they hear.</param>
    /// <param name="Server">Where he is connected, if not here.</param>
    public sealed record Member(string Player, string Connection, int Voice, string? Server);

    private sealed class Channel(string name, int number, ChatCapability capability)
    {
        public string Name => name;
        public int Number => number;
        public ChatCapability Capability => capability;
        public int LastVoice { get; set; }
        public Member[] Members { get; set; } = [];
    }

    /// <summary>
    /// Seats a player, who loses any earlier seat in this channel. The others are told within the lock, so that everybody hears of comings and goings
    /// in the same order.
    /// </summary>
    public Task Join(
        string name, ChatCapability capability, string player, string connection, string? server, Func<ChannelEntry, Member, Member[], Task> tell)
    {
        lock (guard)
        {
            var joined = byConnection.GetValueOrDefault(connection) ?? [];
            if (joined.Count >= ChatLimits.Channels && !joined.Contains(name)) throw new ArgumentException("Nobody can follow so many channels.");
            if (!byName.TryGetValue(name, out var channel))
            {
                channel = new Channel(name, ++lastNumber, capability);
                byName[name] = byNumber[channel.Number] = channel;
            }
            if (channel.Capability != capability) throw new ArgumentException("The channel carries something else.");
            foreach (var old in channel.Members)
                if (old.Player == player) Forget(old.Connection, name);
            joined.Add(name);
            byConnection[connection] = joined;
            var others = channel.Members.Where(other => other.Player != player).ToArray();
            var member = new Member(player, connection, ++channel.LastVoice, server);
            channel.Members = [.. others, member];
            var entry = new ChannelEntry(name, channel.Number, capability, [.. channel.Members.Select(m => new ChannelMember(m.Player, m.Voice))]);
            return tell(entry, member, others);
        }
    }

    public Task Leave(string name, string connection, Func<Member, Member[], Task> tell)
    {
        lock (guard)
        {
            if (!byName.TryGetValue(name, out var channel) || Array.Find(channel.Members, m => m.Connection == connection) is not { } member)
                return Task.CompletedTask;
            Forget(connection, name);
            channel.Members = [.. channel.Members.Where(other => other != member)];
            if (channel.Members.Length == 0)
            {
                byName.Remove(name);
                byNumber.Remove(channel.Number);
            }
            return tell(member, channel.Members);
        }
    }

    public string[] Of(string connection)
    {
        lock (guard) return [.. byConnection.GetValueOrDefault(connection) ?? []];
    }

    /// <summary>Visits every seat. Nobody can join or leave meanwhile.</summary>
    public void Each(Action<string, ChatCapability, Member> look)
    {
        lock (guard)
            foreach (var channel in byName.Values)
                foreach (var member in channel.Members) look(channel.Name, channel.Capability, member);
    }

    public Member[] In(string name)
    {
        lock (guard) return byName.TryGetValue(name, out var channel) ? channel.Members : [];
    }

    private void Forget(string connection, string name)
    {
        if (byConnection.TryGetValue(connection, out var joined) && joined.Remove(name) && joined.Count == 0) byConnection.Remove(connection);
    }

    /// <summary>Everybody in a channel that this connection has joined and that carries text; null for any other.</summary>
    public Member[]? Readers(string name, string connection)
    {
        lock (guard)
            return byName.TryGetValue(name, out var channel) && channel.Capability != ChatCapability.AudioOnly
                && Array.Exists(channel.Members, m => m.Connection == connection)
                ? channel.Members
                : null;
    }

    /// <summary>Everybody in the voice channel of this number, if the speaker is in it; otherwise nobody.</summary>
    /// <param name="voice">The number of his voice there.</param>
    public Member[] Listeners(int number, string speaker, out string name, out int voice)
    {
        Channel? channel;
        lock (guard) channel = byNumber.GetValueOrDefault(number);
        name = channel?.Name ?? "";
        return Listeners(channel, speaker, out voice);
    }

    /// <summary>The same for a speaker at another server, where the channel has another number.</summary>
    public Member[] Listeners(string name, string speaker, out int number, out int voice)
    {
        Channel? channel;
        lock (guard) channel = byName.GetValueOrDefault(name);
        number = channel?.Number ?? 0;
        return Listeners(channel, speaker, out voice);
    }

    private static Member[] Listeners(Channel? channel, string speaker, out int voice)
    {
        // The list is only ever replaced as a whole, so it can be read without the lock.
        var members = channel is null or { Capability: ChatCapability.TextOnly } ? [] : channel.Members;
        var member = Array.Find(members, member => member.Player == speaker);
        voice = member?.Voice ?? 0;
        return member is null ? [] : members;
    }
}
