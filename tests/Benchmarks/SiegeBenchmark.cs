/*
 * Loads a room service in another process and watches how the states of ten drivers in a quiet
 * room are delayed. Those drivers' cars add to the static RoomsBenchmark.Car.Delays, which the
 * local Measure clears before each phase and evaluates after it. The phases are a calm one, joins
 * to a room with much kept data, and messages with very many property names. RoomsBenchmark.Frame
 * has to run during all waiting, since it advances the drivers too. The list of rooms is timed
 * last, without looking at delays.
 */
using System.Diagnostics;
using System.Net;
using LiteNetLib;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// What ten drivers feel of players who ask the room service for as much as they can: the times of their states, calm and under siege. In the end, how
/// soon a newcomer sees a list of 2,000 rooms.
/// </summary>
internal sealed class SiegeBenchmark : Benchmark
{
    private const int Rooms = 2000;

    public override string Name => "siege";

    public override void Run(Action<string, double> print)
    {
        using var service = new RoomsBenchmark.Service();
        var drivers = service.FillRoom("QUIET", 10);
        Measure("calm", () => RoomsBenchmark.Play(5));

        var host = service.Connect();
        RoomsBenchmark.Until(() => host.InLobby);
        host.CreateRoom("HEAVY", new(), []);
        RoomsBenchmark.Until(() => host.InRoom);
        var thing = new SceneObject("Manager");
        // The view is added inside host.Run, as FillRoom does for its cars, so that it belongs to
        // this client and not to another in the same process.
        host.Run(() => thing.Add<NetworkView>().Id = 1);
        // The room keeps all these calls, and whoever joins is sent 4 MB.
        for (var i = 0; i < 41; i++)
        {
            // 41 calls of 100,000 bytes are 4.1 million, just above the 4,000,000 that a joiner
            // below waits for.
            thing.Get<NetworkView>()!.Call(To.AllKept, "Note", new byte[100_000]);
            RoomsBenchmark.Play(0.2);
        }
        Measure("heavy_joins", () =>
        {
            for (var i = 0; i < 5; i++)
            {
                using var joiner = service.Intrude();
                // Written by hand because an Intruder has no room logic; fields must come in this
                // order.
                joiner.Send(new PacketWriter().Byte((byte)RoomRequest.JoinRoom).Text("HEAVY").Text("").UInt(0));
                var watch = Stopwatch.StartNew();
                while (joiner.Received < 4_000_000 && watch.Elapsed.TotalSeconds < 5) RoomsBenchmark.Frame();
                // The wait ends at 4,000,000 bytes or after 5 seconds, so read both figures
                // together: fewer megabytes mean that the time ran out.
                print($"heavy_join_{i}.mb", joiner.Received / 1e6);
                print($"heavy_join_{i}.s", watch.Elapsed.TotalSeconds);
            }
        });

        // Somebody names far more properties than any room has: first those that the lobby should show, then some to be set.
        Measure("many_keys", () =>
        {
            using var stranger = service.Intrude();
            var create = new PacketWriter().Byte((byte)RoomRequest.CreateRoom).Text("KEYS");
            new RoomOptions().Write(create);
            // The count goes ahead of the names and must equal the number of texts that the loop
            // writes.
            create.UInt(24_000);
            for (var i = 0; i < 24_000; i++) create.Text($"{i:x}");
            stranger.Send(create.UInt(0).UInt(0));
            var write = new PacketWriter().Byte((byte)RoomRequest.SetRoomProperties).UInt(14_000);
            // The minus sign keeps these names apart from the hexadecimal ones above.
            for (var i = 0; i < 14_000; i++) write.Text($"-{i:x}").Value(true);
            stranger.Send(write);
            RoomsBenchmark.Play(5);
        });

        var owners = new List<RoomClient>();
        // Owners come in batches of 100, and each batch must be in the lobby before it creates
        // rooms and in its rooms before the next one starts.
        while (owners.Count < Rooms)
        {
            var more = Enumerable.Range(0, 100).Select(_ => service.Connect()).ToList();
            RoomsBenchmark.Until(() => more.All(owner => owner.InLobby));
            // owners.Count grows only after the whole batch is in, so the names go on without
            // gaps: with 200 owners, the sixth of the batch creates "ROOM 205".
            foreach (var owner in more) owner.CreateRoom($"ROOM {owners.Count + more.IndexOf(owner)}", new(),
                new() { ["map"] = 3, ["mode"] = 4, ["cc"] = "SSAB", ["vc"] = "vc.1234567890.12345678", ["pass"] = "" }, "map", "mode", "cc", "pass");
            RoomsBenchmark.Until(() => more.All(owner => owner.InRoom));
            owners.AddRange(more);
        }
        var viewer = service.Connect();
        var listing = Stopwatch.StartNew();
        while (viewer.Rooms.Count < Rooms && listing.Elapsed.TotalSeconds < 10) RoomsBenchmark.Frame();
        print("listed.rooms", viewer.Rooms.Count);
        print("listed.s", listing.Elapsed.TotalSeconds);
        foreach (var player in owners.Concat(drivers).Append(viewer).Append(host)) player.Dispose();

        // At least one delay must arrive during the siege, or the indexes below fail. Of 1,000
        // sorted delays, p99 is the one at index 990.
        void Measure(string name, Action siege)
        {
            RoomsBenchmark.Car.Delays.Clear();
            siege();
            RoomsBenchmark.Car.Delays.Sort();
            print(name + ".p99.ms", RoomsBenchmark.Car.Delays[RoomsBenchmark.Car.Delays.Count * 99 / 100]);
            print(name + ".worst.ms", RoomsBenchmark.Car.Delays[^1]);
        }
    }

    /// <summary>A client that sends any message it likes and only counts the bytes that come back.</summary>
    internal sealed class Intruder : IDisposable
    {
        private readonly EventBasedNetListener listener = new();
        private readonly NetManager net;
        private readonly NetPeer peer;

        public Intruder(int port, string pass)
        {
            var (shown, key) = KeyedPass.Read(pass);
            // UnsyncedEvents raises events on the library's own thread, so nobody has to poll this
            // client. AutoRecycle returns each packet after the handler, which therefore only
            // takes its length.
            net = new NetManager(listener, new SealedLine(key)) { UnsyncedEvents = true, AutoRecycle = true };
            listener.NetworkReceiveEvent += (_, data, _, _) => Received += data.AvailableBytes;
            net.Start();
            peer = net.Connect(new IPEndPoint(IPAddress.Loopback, port), new PacketWriter().Byte(RoomLimits.ProtocolVersion).Text(shown).Text("eu").Text("orvo")
                .Text("1").Written);
            // The constructor returns only once connected, so Send can be used at once; Until
            // throws after 60 seconds.
            RoomsBenchmark.Until(() => peer.ConnectionState == ConnectionState.Connected);
        }

        public long Received { get; private set; }

        /// <summary>
        /// Reliable and ordered delivery splits messages too large for one packet, and keeps the
        /// creation of a room ahead of the properties set afterwards.
        /// </summary>
        public void Send(PacketWriter message) => peer.Send(message.Written, 0, DeliveryMethod.ReliableOrdered);

        public void Dispose() => net.Stop();
    }
}
