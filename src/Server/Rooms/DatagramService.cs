using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using LiteNetLib;
using LiteNetLib.Utils;
using Orvo.Contract.Rooms;
using Orvo.Server.Cluster;

namespace Orvo.Server.Rooms;

/// <summary>
/// A service over UDP. One thread does it all, in rounds: take what came in, answer, send. So it needs no locks, and messages for one client share
/// a datagram.
/// </summary>
public abstract class DatagramService : IDisposable
{
    /// <summary>How long a round lasts: too short to be felt, long enough to fill datagrams.</summary>
    private const int RoundMs = 2;

    private readonly TimeProvider time;
    private readonly long startTimestamp;
    private readonly double startSeconds;
    private readonly ILogger log;
    private readonly Seals seals;
    private volatile bool stopping;
    private NetManager? net;
    private Action[] round = [];
    private double updatedMs;
    private Thread? thread;
    private Passes? passes;

    // The library prints a line for each damaged datagram, which strangers could fill a disk with.
    static DatagramService() => NetDebug.Logger = new Silence();

    private protected DatagramService(ILogger log, TimeProvider time, INeighbours? neighbours)
    {
        this.log = log;
        this.time = time;
        seals = new Seals(time);
        startTimestamp = time.GetTimestamp();
        Neighbours = neighbours;
        startSeconds = time.GetUtcNow().ToUnixTimeMilliseconds() / 1000.0;
    }

    public int Port => net?.LocalPort ?? 0;
    public long BytesSent => net?.Statistics.BytesSent ?? 0;

    /// <summary>Seconds since 1970. It never steps back.</summary>
    public double Now => startSeconds + time.GetElapsedTime(startTimestamp).TotalSeconds;

    private protected abstract bool IsIdle { get; }

    /// <summary>The servers beside this one, if it can have any.</summary>
    private protected INeighbours? Neighbours { get; }

    private protected Passes Passes => passes ?? throw new InvalidOperationException($"{GetType().Name} is not open yet.");

    /// <summary>Makes a pass that lets a signed-in player in once, within a minute.</summary>
    public string Admit(string playerId) => Passes.Issue(playerId);

    /// <summary>Opens the port and begins; 0 takes any free port.</summary>
    /// <param name="key">Signs the passes; by default one that nobody else has.</param>
    /// <param name="clock">Says how old a pass is; by default this machine's.</param>
    public void Start(int port, IPAddress? address = null, byte[]? key = null, TimeProvider? clock = null)
    {
        Open(port, address, key, clock);
        thread = new Thread(Run) { Name = GetType().Name, IsBackground = true };
        thread.Start();
    }

    /// <summary>Only opens the port. A caller that simulates time runs the service's rounds itself.</summary>
    public void Open(int port, IPAddress? address = null, byte[]? key = null, TimeProvider? clock = null)
    {
        passes = new Passes(clock ?? time, key ?? RandomNumberGenerator.GetBytes(32), NameAt(Neighbours?.Own));
        var manager = new NetManager(new Events(this), seals)
        {
            // A fragmented message beyond this is never put together. Each fragment carries more than 900 bytes.
            MaxFragmentsCount = RoomLimits.Message / 900 + 1,
            MaxPacketPerManualReceive = 4096,
            PacketPoolSize = 20_000,
            // Milliseconds.
            DisconnectTimeout = 6000,
            EnableStatistics = true,
            IPv6Enabled = address is null,
        };
        var opened = address is null ? manager.StartInManualMode(port) : manager.StartInManualMode(address, IPAddress.IPv6Any, port);
        if (!opened) throw new InvalidOperationException($"{GetType().Name} cannot open UDP port {port}{(address is null ? "" : $" at {address}")}. Is another program using it?");
        net = manager;
        round = [net.PollEvents, Household, Send, Update, seals.Tidy];
        log.LogInformation("{Service} is open on UDP port {Port}", GetType().Name, Port);
    }

    public void Dispose()
    {
        stopping = true;
        thread?.Join();
        if (net is not { IsRunning: true }) return;
        net.DisconnectAll([(byte)Refusal.Closing]);
        net.Stop();
    }

    /// <summary>Runs one round.</summary>
    public void Turn()
    {
        foreach (var part in round) Guard(part);
    }

    /// <summary>The name for which passes are given out, so that none opens the same service of another server.</summary>
    private protected string NameAt(string? server) => $"{GetType().Name} {server}";

    /// <summary>Uses up the pass that a newcomer brings, and answers whose it is; or turns him away.</summary>
    private protected Pass? Check(ConnectionRequest request, ref PacketReader hello)
    {
        if (hello.Byte() != RoomLimits.ProtocolVersion)
        {
            request.RejectForce([(byte)Refusal.OtherVersion]);
            return null;
        }
        var shown = hello.Text();
        var pass = Passes.Redeem(shown);
        if (pass is null) request.RejectForce([(byte)Refusal.BadPass]);
        else seals.OpenLine(request.RemoteEndPoint, Passes.KeyOf(shown));
        return pass;
    }

    private protected abstract void Welcome(ConnectionRequest request, ref PacketReader hello);
    private protected abstract void Receive(NetPeer peer, ReadOnlySpan<byte> message);

    /// <summary>A client's connection has ended.</summary>
    private protected abstract void Part(NetPeer peer);

    /// <summary>What a service does in each round besides answering its clients.</summary>
    private protected virtual void Household() { }

    /// <summary>Hands over what is to leave in this round.</summary>
    private protected virtual void Send() { }

    private void Run()
    {
        for (; !stopping; Thread.Sleep(IsIdle ? RoundMs * 8 : RoundMs)) Turn();
    }

    private void Update()
    {
        var passed = time.GetElapsedTime(startTimestamp).TotalMilliseconds - updatedMs;
        updatedMs += passed;
        net!.ManualUpdate((float)passed);
    }

    /// <summary>Logs a fault and goes on, because a failure in one part must not end everybody's game.</summary>
    private protected void Guard(Action work)
    {
        try
        {
            work();
        }
        catch (Exception fault)
        {
            log.LogError(fault, "A part of a round of {Service} failed", GetType().Name);
        }
    }

    private sealed class Silence : INetLogger
    {
        public void WriteNet(NetLogLevel level, string text, params object[] values) { }
    }

    // The library calls these from inside a round.
    private sealed class Events(DatagramService service) : INetEventListener
    {
        public void OnConnectionRequest(ConnectionRequest request)
        {
            var hello = new PacketReader(request.Data.GetRemainingBytesSpan());
            try
            {
                service.Welcome(request, ref hello);
            }
            catch (BadPacketException)
            {
                request.RejectForce([(byte)Refusal.BadPass]);
            }
        }

        public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method)
        {
            try
            {
                service.Receive(peer, reader.GetRemainingBytesSpan());
            }
            catch (Exception fault)
            {
                // The messages behind this one come from other clients, so the round goes on.
                service.log.LogError(fault, "{Service} could not take a message", service.GetType().Name);
            }
            reader.Recycle();
        }

        public void OnPeerDisconnected(NetPeer peer, DisconnectInfo info)
        {
            service.seals.End(peer);
            service.Part(peer);
        }

        public void OnPeerConnected(NetPeer peer)
        {
            // Where time is simulated, answers take no longer because a busy computer needs more of the real time.
            if (service.thread is null) peer.ResendRttMultiplier = 0;
        }

        public void OnNetworkError(IPEndPoint from, SocketError error) { }
        public void OnNetworkReceiveUnconnected(IPEndPoint from, NetPacketReader reader, UnconnectedMessageType type) => reader.Recycle();
        public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }
        public void OnMessageDelivered(NetPeer peer, object data) { }
        public void OnNtpResponse(NtpPacket packet) { }
        public void OnPeerAddressChanged(NetPeer peer, IPEndPoint old) { }
    }
}
