using System.Diagnostics;
using System.Net;
using LiteNetLib;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>
/// Carries rooms between clients over UDP. One thread does it all, in rounds: take what came in, answer, send.
/// So nothing here is locked, and messages for one client share a datagram.
/// </summary>
public sealed partial class RoomService(ILogger<RoomService> log, TimeProvider time) : IDisposable
{
    /// <summary>How long a round lasts: too short to be felt, long enough to fill datagrams.</summary>
    private const int RoundMs = 4;
    private const double ListInterval = 0.2;
    private const double HouseholdInterval = 1;

    /// <summary>A client that lets this many messages pile up does not listen any more.</summary>
    private const int LongestQueue = 20_000;

    private readonly Passes passes = new(time);
    private readonly Dictionary<(string Region, string Version), Lobby> lobbies = [];
    private readonly Dictionary<string, Guest> guests = new(StringComparer.Ordinal);
    private readonly PacketWriter packet = new();
    private readonly Stopwatch clock = Stopwatch.StartNew();
    private readonly double started = time.GetUtcNow().ToUnixTimeMilliseconds() / 1000.0;
    private volatile bool stopping;
    private NetManager? net;
    private Thread? thread;
    private double nextList;
    private double nextHousehold;
    private int toldOnline;

    // The library prints a line for each damaged datagram, which strangers could fill a disk with.
    static RoomService() => NetDebug.Logger = new Silence();

    public int Port => net?.LocalPort ?? 0;

    /// <summary>Seconds since 1970, the same for all clients. It never steps back.</summary>
    public double Now => started + clock.Elapsed.TotalSeconds;

    public long BytesSent => net?.Statistics.BytesSent ?? 0;

    /// <summary>Lets a signed-in player in, once, within a minute.</summary>
    public string Admit(string playerId) => passes.Issue(playerId);

    /// <summary>Opens the port and begins; 0 takes any free port.</summary>
    public void Start(int port, IPAddress? address = null)
    {
        var manager = new NetManager(new Events(this))
        {
            // A fragmented message beyond this is never put together.
            MaxFragmentsCount = RoomLimits.Message / 1000 + 1,
            MaxPacketPerManualReceive = 4096,
            PacketPoolSize = 20_000,
            DisconnectTimeout = 6000,
            EnableStatistics = true,
            IPv6Enabled = address is null,
        };
        var opened = address is null ? manager.StartInManualMode(port) : manager.StartInManualMode(address, IPAddress.IPv6Any, port);
        if (!opened) throw new InvalidOperationException($"The room service cannot open UDP port {port}.");
        net = manager;
        thread = new Thread(Run) { Name = "Rooms", IsBackground = true };
        thread.Start();
        log.LogInformation("Rooms are open on UDP port {Port}", Port);
    }

    public void Dispose()
    {
        stopping = true;
        thread?.Join();
    }

    private void Run()
    {
        var last = clock.Elapsed.TotalMilliseconds;
        while (!stopping)
        {
            try
            {
                net!.PollEvents();
                Household();
                var now = clock.Elapsed.TotalMilliseconds;
                net.ManualUpdate((float)(now - last));
                last = now;
            }
            catch (Exception fault)
            {
                // One bad message must not end everybody's game.
                log.LogError(fault, "A round of the room service failed");
            }
            Thread.Sleep(guests.Count == 0 ? RoundMs * 4 : RoundMs);
        }
        net!.DisconnectAll([(byte)Refusal.Closing]);
        net.Stop();
    }

    private void Household()
    {
        var now = Now;
        if (now >= nextList)
        {
            nextList = now + ListInterval;
            foreach (var lobby in lobbies.Values) lobby.Publish();
        }
        if (now < nextHousehold) return;
        nextHousehold = now + HouseholdInterval;
        foreach (var lobby in lobbies.Values)
            foreach (var room in lobby.Rooms.Values.ToList())
            {
                room.ExpireAbsent(now);
                CloseIfEmpty(lobby, room);
            }
        foreach (var guest in guests.Values.ToList())
            if (guest.Peer.GetPacketsCountInReliableQueue(0, true) > LongestQueue) TurnAway(guest, Refusal.Misbehaved, "it does not listen");
        if (toldOnline == guests.Count) return;
        toldOnline = guests.Count;
        packet.Clear().Byte((byte)RoomNotice.PlayersOnline).Int(toldOnline);
        foreach (var guest in guests.Values) guest.Tell(packet);
    }

    private void Welcome(ConnectionRequest request)
    {
        var reader = new PacketReader(request.Data.GetRemainingBytesSpan());
        string? player = null;
        try
        {
            if (reader.Byte() != RoomLimits.ProtocolVersion)
            {
                request.RejectForce([(byte)Refusal.OtherVersion]);
                return;
            }
            player = passes.Redeem(reader.Text());
            if (player is not null)
            {
                var lobby = LobbyOf(Short(reader.Text()), Short(reader.Text()));
                var name = Short(reader.Text());
                if (guests.TryGetValue(player, out var old)) TurnAway(old, Refusal.Replaced, "it connected again");
                var guest = new Guest(request.Accept(), player, name, lobby);
                guest.Peer.Tag = guest;
                guests[player] = guest;
                guest.Tell(packet.Clear().Byte((byte)RoomNotice.Welcome).Text(player).Int(guests.Count).Double(Now));
                return;
            }
        }
        catch (BadPacketException)
        {
            // Not one of ours: refused below like a wrong pass.
        }
        request.RejectForce([(byte)Refusal.BadPass]);
    }

    private void Part(Guest guest)
    {
        if (guests.GetValueOrDefault(guest.UserId) == guest) guests.Remove(guest.UserId);
        guest.Lobby.Unwatch(guest);
        if (guest.Seat is not { } seat) return;
        seat.Room.Leave(seat, mayReturn: true, Now);
        CloseIfEmpty(guest.Lobby, seat.Room);
    }

    private void TurnAway(Guest guest, Refusal reason, string why)
    {
        log.LogWarning("The room service turns {Player} away: {Why}", guest.UserId, why);
        // Its seat is free before the same player sits down again; the peer's own end comes later and finds nothing.
        guest.Peer.Tag = null;
        Part(guest);
        guest.Peer.Disconnect([(byte)reason]);
    }

    private void Receive(Guest guest, NetPacketReader data)
    {
        var reader = new PacketReader(data.GetRemainingBytesSpan());
        try
        {
            var request = (RoomRequest)reader.Byte();
            if (guest.MaySpend(CostOf(request), Now)) Answer(guest, request, ref reader);
            else TurnAway(guest, Refusal.Misbehaved, "it sends too much");
        }
        catch (BadPacketException fault)
        {
            TurnAway(guest, Refusal.Misbehaved, fault.Message);
        }
    }

    private Lobby LobbyOf(string region, string version)
    {
        if (!lobbies.TryGetValue((region, version), out var lobby)) lobbies[(region, version)] = lobby = new Lobby();
        return lobby;
    }

    private static void CloseIfEmpty(Lobby lobby, Room room)
    {
        if (room.IsEmpty) lobby.Close(room);
    }

    private static string Short(string text) =>
        text.Length <= RoomLimits.Name ? text : throw new BadPacketException("A name is too long.");

    private sealed class Silence : INetLogger
    {
        public void WriteNet(NetLogLevel level, string text, params object[] values) { }
    }

    // The library calls these from inside a round.
    private sealed class Events(RoomService service) : INetEventListener
    {
        public void OnConnectionRequest(ConnectionRequest request) => service.Welcome(request);

        public void OnPeerConnected(NetPeer peer) { }

        public void OnPeerDisconnected(NetPeer peer, DisconnectInfo info)
        {
            if (peer.Tag is Guest guest) service.Part(guest);
        }

        public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method)
        {
            if (peer.Tag is Guest guest) service.Receive(guest, reader);
            reader.Recycle();
        }

        public void OnNetworkError(IPEndPoint from, System.Net.Sockets.SocketError error) { }
        public void OnNetworkReceiveUnconnected(IPEndPoint from, NetPacketReader reader, UnconnectedMessageType type) => reader.Recycle();
        public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }
        public void OnMessageDelivered(NetPeer peer, object data) { }
        public void OnNtpResponse(LiteNetLib.Utils.NtpPacket packet) { }
        public void OnPeerAddressChanged(NetPeer peer, IPEndPoint old) { }
    }
}
