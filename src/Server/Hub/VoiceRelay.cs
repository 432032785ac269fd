using LiteNetLib;
using Orvo.Contract.Hub;
using Orvo.Contract.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Server.Hub;

/// <summary>Passes voices on to everybody in the same channel, without listening.</summary>
internal sealed class VoiceRelay(ILogger<VoiceRelay> log, TimeProvider time, Channels channels) : DatagramService(log, time)
{
    private readonly Dictionary<string, Speaker> speakers = new(StringComparer.Ordinal);
    private readonly PacketWriter packet = new();

    /// <summary>Fifty frames a second, in a few channels at most.</summary>
    private sealed record Speaker(string Player, NetPeer Peer)
    {
        public Allowance Allowance { get; } = new(perSecond: 200, burst: 400);
    }

    private protected override bool IsIdle => speakers.Count == 0;

    private protected override void Welcome(ConnectionRequest request, ref PacketReader hello)
    {
        if (Check(request, ref hello) is not { } player) return;
        if (speakers.Remove(player, out var old)) old.Peer.Disconnect([(byte)Refusal.Replaced]);
        var speaker = new Speaker(player, request.Accept());
        speaker.Peer.Tag = speaker;
        speakers[player] = speaker;
    }

    private protected override void Receive(NetPeer peer, ReadOnlySpan<byte> message)
    {
        if (peer.Tag is not Speaker speaker) return;
        if (message.Length > ChatLimits.VoiceFrame || !speaker.Allowance.Spend(1, Now)) return;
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
        var listeners = channels.Listeners(number, speaker.Player, out var voice);
        packet.Clear().Int(number).Int(voice).Raw(reader.Rest);
        foreach (var listener in listeners)
            if (listener.Player != speaker.Player && speakers.TryGetValue(listener.Player, out var ear))
                ear.Peer.Send(packet.Written, 0, DeliveryMethod.Unreliable);
    }

    private protected override void Part(NetPeer peer)
    {
        if (peer.Tag is Speaker speaker && speakers.GetValueOrDefault(speaker.Player) == speaker) speakers.Remove(speaker.Player);
    }
}
