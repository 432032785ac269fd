using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using LiteNetLib.Utils;
using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>
/// A datagram connection to a service. It lives on however long the game is busy; what arrives waits in the inbox for the main loop.
/// </summary>
internal sealed class Link : INetEventListener, IDisposable
{
    private readonly NetManager net;
    private readonly Func<ReadOnlySpan<byte>, bool>? early;
    private readonly BadLine? line;
    private NetPeer? peer;
    private volatile bool closing;

    /// <param name="key">The key that came with the pass in the hello; it seals the messages.</param>
    /// <param name="early">Sees each message as it comes in, on the links' thread; answers true if nobody else needs the message.</param>
    public Link(IPEndPoint service, PacketWriter hello, byte[] key, Func<ReadOnlySpan<byte>, bool>? early = null, LineQuality? quality = null)
    {
        this.early = early;
        net = new NetManager(this, new SealedLine(key)) { IPv6Enabled = service.AddressFamily == AddressFamily.InterNetworkV6, DisconnectTimeout = 6000 };
        if (!net.StartInManualMode(0)) throw new IOException("No UDP port can be opened.");
        if (quality is not null) line = new BadLine(service, quality);
        peer = net.Connect(line?.Entrance ?? service, hello.Written);
        // The library measures in real time how long answers take. Where time is simulated, that must not delay what is sent again.
        if (Rounds.Current.IsSimulated) peer.ResendRttMultiplier = 0;
        Rounds.Current.Add(Turn);
    }

    public enum Happening { Opened, Message, Closed }

    public readonly record struct Arrival(Happening What, NetPacketReader? Data = null, DisconnectReason Reason = default, Refusal Refusal = Refusal.None);

    public ConcurrentQueue<Arrival> Inbox { get; } = new();

    /// <summary>Seconds since the service was last heard; it answers at least once a second.</summary>
    public double Silence => peer is { } open ? open.TimeSinceLastPacket / 1000 : double.PositiveInfinity;

    /// <summary>
    /// Looks up the address of a service by its host's name. Services listen at IPv4 and IPv6 addresses; IPv4 works everywhere.
    /// </summary>
    public static async Task<IPEndPoint> Find(string host, int port, CancellationToken end = default)
    {
        var addresses = await Dns.GetHostAddressesAsync(host, end).ConfigureAwait(false);
        return new IPEndPoint(Array.Find(addresses, address => address.AddressFamily == AddressFamily.InterNetwork) ?? addresses[0], port);
    }

    public void Send(ReadOnlySpan<byte> message, bool reliable = true) =>
        peer?.Send(message, 0, reliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);

    /// <summary>Says goodbye at once, for the program may be about to end; nothing more arrives.</summary>
    public void Dispose()
    {
        peer?.Disconnect();
        closing = true;
    }

    void INetEventListener.OnPeerConnected(NetPeer to) => Inbox.Enqueue(new Arrival(Happening.Opened));

    void INetEventListener.OnPeerDisconnected(NetPeer from, DisconnectInfo info)
    {
        peer = null;
        var refusal = info.AdditionalData is { AvailableBytes: > 0 } told ? (Refusal)told.GetByte() : Refusal.None;
        Inbox.Enqueue(new Arrival(Happening.Closed, null, info.Reason, refusal));
    }

    void INetEventListener.OnNetworkReceive(NetPeer from, NetPacketReader data, byte channel, DeliveryMethod method)
    {
        if (early?.Invoke(data.PeekRemainingBytesSpan()) == true) data.Recycle();
        else Inbox.Enqueue(new Arrival(Happening.Message, data));
    }

    void INetEventListener.OnMessageDelivered(NetPeer to, object tracked) { }
    void INetEventListener.OnConnectionRequest(ConnectionRequest request) => request.RejectForce();
    void INetEventListener.OnNetworkError(IPEndPoint from, SocketError error) { }
    void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint from, NetPacketReader data, UnconnectedMessageType type) => data.Recycle();
    void INetEventListener.OnNetworkLatencyUpdate(NetPeer from, int latency) { }
    void INetEventListener.OnNtpResponse(NtpPacket packet) { }
    void INetEventListener.OnPeerAddressChanged(NetPeer from, IPEndPoint old) { }

    private bool Turn(double milliseconds)
    {
        if (closing)
        {
            net.Stop();
            line?.Dispose();
            return false;
        }
        net.PollEvents();
        net.ManualUpdate((float)milliseconds);
        return true;
    }
}
