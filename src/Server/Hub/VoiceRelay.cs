using System.Collections.Concurrent;
using LiteNetLib;
using Orvo.Contract.Hub;
using Orvo.Contract.Rooms;
using Orvo.Server.Cluster;
using Orvo.Server.Rooms;

namespace Orvo.Server.Hub;

/// <summary>Passes voices on to everybody in the same channel, without decoding them.</summary>
internal sealed class VoiceRelay : DatagramService
{
    private readonly Channels channels;
    private readonly RoomVoices rooms;
    private readonly INeighbours neighbours;
    private readonly ConcurrentQueue<DistantVoice> distant = new();
    private readonly Dictionary<string, Speaker> speakers = new(StringComparer.Ordinal);
    private readonly PacketWriter packet = new();

    // Kept by player and not by connection, so that nobody gets a new allowance by connecting again.
    private readonly Dictionary<string, Allowance> allowances = new(StringComparer.Ordinal);

    public VoiceRelay(ILogger<VoiceRelay> log, TimeProvider time, Channels channels, RoomVoices rooms, INeighbours neighbours) : base(log, time, neighbours)
    {
        (this.channels, this.rooms, this.neighbours) = (channels, rooms, neighbours);
        neighbours.Hear<DistantVoice>((_, voice) => distant.Enqueue(voice));
    }

    /// <summary>Bytes: speech takes 4000 a second in each of a few channels, and after a hang some seconds of it come at once.</summary>
    private static Allowance FullAllowance => new(perSecond: 16_000, burst: 64_000);

    private sealed record Speaker(string Player, NetPeer Peer, Allowance Allowance);

    private protected override bool IsIdle => speakers.Count == 0;

    private protected override void Welcome(ConnectionRequest request, ref PacketReader hello)
    {
        if (Check(request, ref hello) is not { Player: var player }) return;
        if (speakers.Remove(player, out var old)) old.Peer.Disconnect([(byte)Refusal.Replaced]);
        foreach (var (other, left) in allowances)
            if (left.IsWhole(Now) && !speakers.ContainsKey(other)) allowances.Remove(other);
        if (!allowances.TryGetValue(player, out var allowance)) allowances[player] = allowance = FullAllowance;
        var speaker = new Speaker(player, request.Accept(), allowance);
        speaker.Peer.Tag = speaker;
        speakers[player] = speaker;
    }

    private protected override void Receive(NetPeer peer, ReadOnlySpan<byte> message)
    {
        if (peer.Tag is not Speaker speaker) return;
        if (message.Length > ChatLimits.VoiceFrame || !speaker.Allowance.Spend(message.Length, Now)) return;
        var reader = new PacketReader(message);
        int number;
        try
        {
            number = reader.Int();
        }
        catch (BadPacketException)
        {
            return;
        }
        var listeners = channels.Listeners(number, speaker.Player, out var name, out var voice);
        PassOn(listeners, name, speaker.Player, number, voice, reader.Rest);
        if (neighbours.IsAlone) return;
        var frame = reader.Rest.ToArray();
        foreach (var server in listeners.Select(listener => listener.Server).OfType<string>().Distinct())
            neighbours.Tell(new DistantVoice(name, speaker.Player, frame), server);
    }

    private protected override void Household()
    {
        // Voices from other servers arrive on other threads, and wait for this service's next round.
        while (distant.TryDequeue(out var heard))
        {
            var listeners = channels.Listeners(heard.Channel, heard.Speaker, out var number, out var voice);
            PassOn(listeners, heard.Channel, heard.Speaker, number, voice, heard.Frame);
        }
    }

    private void PassOn(Channels.Member[] listeners, string channel, string speaker, int number, int voice, ReadOnlySpan<byte> frame)
    {
        // A player who has left his room can no longer talk or listen there, though he may still be in its channel.
        if (!rooms.Hears(speaker, channel)) return;
        packet.Clear().Int(number).Int(voice).Raw(frame);
        foreach (var listener in listeners)
            if (listener.Player != speaker && rooms.Hears(listener.Player, channel) && speakers.TryGetValue(listener.Player, out var ear))
                ear.Peer.Send(packet.Written, 0, DeliveryMethod.Unreliable);
    }

    private protected override void Part(NetPeer peer)
    {
        if (peer.Tag is Speaker speaker && speakers.GetValueOrDefault(speaker.Player) == speaker) speakers.Remove(speaker.Player);
    }
}

/// <summary>A frame on its way to listeners at another server.</summary>
[GenerateSerializer, Immutable]
internal sealed record DistantVoice([property: Id(0)] string Channel, [property: Id(1)] string Speaker, [property: Id(2)] byte[] Frame);
