using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>
/// Seals what leaves for each client and opens what comes from him. Datagrams without a seal are dropped, except requests to connect. From the
/// address of a connected client a new request is dropped, too, because the library would end his connection for it.
/// </summary>
internal sealed class Seals(TimeProvider time) : PacketLayerBase(DatagramSeal.Growth)
{
    /// <summary>The lowest five bits of what the library sends tell what it is.</summary>
    private const int Kinds = 0x1F;
    /// <summary>A request to connect.</summary>
    private const int Knock = 6;
    private const long TidyMs = 10_000;

    /// <summary>A connection that was silent for so long has ended, and its last farewells have arrived.</summary>
    private const long SilenceMs = 30_000;

    private readonly Dictionary<(IPAddress, int), Line> lines = [];

    // The lines by the library's number of each client, to find them quickly: far more is sent than received.
    private (NetPeer Peer, Line Line)[] peers = [];
    private readonly byte[] buffer = new byte[ushort.MaxValue];
    private byte[] lastKnock = [];
    private double nextTidy;

    private double Now => time.GetElapsedTime(0).TotalMilliseconds;

    /// <param name="Knock">The request that opened the line. It comes again when the answer got lost.</param>
    private sealed record Line(DatagramSeal Seal, byte[] Knock)
    {
        public double UsedAt { get; set; }

        /// <summary>After the end only farewells pass, and another client may connect from the same address.</summary>
        public bool HasEnded { get; set; }
    }

    /// <summary>Opens a line to the client whose request to connect has just come in.</summary>
    public void OpenLine(IPEndPoint client, byte[] key)
    {
        Forget((client.Address, client.Port));
        lines[(client.Address, client.Port)] = new Line(new DatagramSeal(key, isService: true), lastKnock) { UsedAt = Now };
    }

    public void End(NetPeer client)
    {
        if (Find(client) is { } line) line.HasEnded = true;
    }

    public void Tidy()
    {
        var now = Now;
        if (now < nextTidy) return;
        nextTidy = now + TidyMs;
        foreach (var (client, line) in lines)
            if (now - line.UsedAt > SilenceMs) Forget(client);
    }

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        var line = lines.GetValueOrDefault((endPoint.Address, endPoint.Port));
        // The library drops what has no length left.
        if (!DatagramSeal.IsSealed(data.AsSpan(0, length)))
        {
            var isNew = line is null or { HasEnded: true };
            if ((data[0] & Kinds) != Knock || !isNew && !data.AsSpan(0, length).SequenceEqual(line!.Knock)) length = 0;
            else if (isNew) lastKnock = data.AsSpan(0, length).ToArray();
            return;
        }
        if (line is null)
        {
            length = 0;
            return;
        }
        length = line.Seal.Open(data.AsSpan(0, length), buffer);
        buffer.AsSpan(0, length).CopyTo(data);
        if (length > 0) line.UsedAt = Now;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        // A client that is refused a connection has no key, and is answered without a seal.
        if (Find(endPoint) is not { } line) return;
        length = line.Seal.Seal(data.AsSpan(offset, length), buffer);
        buffer.AsSpan(0, length).CopyTo(data.AsSpan(offset));
    }

    private Line? Find(IPEndPoint client)
    {
        if (client is not NetPeer peer) return lines.GetValueOrDefault((client.Address, client.Port));
        if (peer.Id < peers.Length && peers[peer.Id] is var (known, line) && known == peer) return line;
        if (!lines.TryGetValue((peer.Address, peer.Port), out line)) return null;
        if (peer.Id >= peers.Length) Array.Resize(ref peers, Math.Max(64, 2 * peer.Id));
        peers[peer.Id] = (peer, line);
        return line;
    }

    private void Forget((IPAddress, int) client)
    {
        if (lines.Remove(client, out var line)) line.Seal.Dispose();
    }
}
