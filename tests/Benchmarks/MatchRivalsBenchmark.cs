/*
 * Hosts a room service and nine simulated cars in a process of its own, led by lines on standard
 * input. Run and the Rivals class of MatchBenchmark speak in a fixed order: the map comes in, the
 * port and the pass go out, then six edges of the world come in. Only then do the nine clients
 * join the room, which the player must have created by that time. Drive gives each client a car
 * and a match object, and RivalCar takes its states from one shared Convoy. The next line, or the
 * end of the input, stops it all.
 */
using System.Globalization;
using System.Net;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Contract.Rooms;
using Orvo.Engine.Graphics;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;
using Orvo.Server.Rooms;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// The helper of <see cref="MatchBenchmark"/>: a room service, and nine cars that drive ahead of the player's once they are told how large the map is.
/// </summary>
internal sealed class MatchRivalsBenchmark : Benchmark
{
    /// <summary>
    /// MatchBenchmark passes this word as the argument when it starts the program again, so it has
    /// to stay equal to Name.
    /// </summary>
    public const string Only = "match-rivals";
    private const int Rivals = 9;

    public override string Name => Only;

    public override void Run(Action<string, double> print)
    {
        using var service = new RoomService(NullLogger<RoomService>.Instance, TimeProvider.System);
        service.Start(0, IPAddress.Loopback);
        var map = Console.ReadLine()!;
        Console.WriteLine(service.Port);
        Console.WriteLine(service.Admit("player"));
        // The input ends here if the other process gives up before its match has started; then no
        // car is made.
        if (Console.ReadLine() is not { } first) return;
        // The order is that of Rivals.Come: the smallest x, y and z, then the largest. The first
        // line is already read, so five remain.
        float[] edges = [Read(first), .. Enumerable.Range(0, 5).Select(static _ => Read(Console.ReadLine()!))];
        var world = new WorldRanges(new Bounds(new(edges[0], edges[1], edges[2]), new(edges[3], edges[4], edges[5])));

        CarWorkshop.Register();
        var convoy = new MatchBenchmark.Convoy(map);
        // Counting starts at 1 because number 0 in the convoy is the player's car. Numbers 1 and 2
        // drive 9 metres ahead of it, number 9 drives 45 metres ahead.
        for (var i = 1; i <= Rivals; i++)
        {
            var pass = service.Admit($"rival {i}");
            var rival = new RoomClient { Door = _ => Task.FromResult(new RoomPass("127.0.0.1", service.Port, pass)) };
            rival.Connect("eu", "orvo", "1", $"RIVAL {i}");
            RoomsBenchmark.Until(() => rival.InLobby);
            rival.JoinRoom("RACE");
            RoomsBenchmark.Until(() => rival.InRoom);
            rival.Run(() => Drive(rival, i, convoy, world));
        }
        // ReadLine blocks, so it waits on another thread while this one keeps the frames going. It
        // also returns, with null, when Rivals.Dispose closes the input.
        var leaves = Task.Run(static () => Console.ReadLine());
        while (!leaves.IsCompleted) RoomsBenchmark.Frame();

        static float Read(string number) => float.Parse(number, CultureInfo.InvariantCulture);
    }

    private static void Drive(RoomClient rival, int number, MatchBenchmark.Convoy convoy, WorldRanges world)
    {
        // Steps of three through the list, wrapping at its end, vary the models; the hue moves on
        // by a ninth for each car.
        var model = CarList.All[number * 3 % CarList.All.Count].Id;
        rival.LocalPlayer.SetProperties((CarLook.Stock(model) with { Paint = new Coat(Color.FromHsv(number / 9f, 0.7f, 0.8f)) }).ToProperties());
        var view = new SceneObject("Car").Add<NetworkView>();
        var car = view.Object.Add<RivalCar>();
        (car.Number, car.Convoy, car.World) = (number, convoy, world);
        // The same id goes out with the spawn call below, which ties the car that the master is
        // asked for to this view.
        view.Id = rival.ReserveViewId();
        var game = new SceneObject("Game").Add<NetworkView>();
        game.Object.Add<RivalGame>();
        game.Id = SceneViews.Match;
        game.Call(To.Master, "SpawnOnNetwork", Vector3.Zero, Quaternion.Identity, new object?[] { "", model }, view.Id, rival.ReserveViewId(), false);
    }

    private sealed class RivalCar : NetworkComponent, IObserved
    {
        /// <summary>
        /// One writer is used again for each state; WriteState clears it first, so states do not
        /// pile up.
        /// </summary>
        private readonly PacketWriter packet = new();

        public int Number { get; set; }
        public MatchBenchmark.Convoy Convoy { get; set; } = null!;
        public WorldRanges World { get; set; }

        public ReadOnlySpan<byte> WriteState()
        {
            // The place follows from the server's time alone. RoadRider asks its own Convoy in the
            // same way, so both processes agree on the line of cars without exchanging it.
            var state = Convoy.At(Number, View.Client.ServerTime) with { PathValue = 0 };
            state.Write(packet.Clear(), World);
            return packet.Written;
        }

        /// <summary>
        /// What others send cannot move this car, since its path is calculated.
        /// </summary>
        public void ReadState(ReadOnlySpan<byte> state, double sentAt) { }

        /// <summary>Everybody asks each car how strong it is.</summary>
        [Remote]
        private void AskTACOM(RoomPlayer asking) => View.Call(asking, "SendTACOM", 1f, 100f, 100f, 100f, 100f);

        [Remote]
        private void AskForCoins(RoomPlayer asking) => View.Call(asking, "SetCoins", 0);

        /// <summary>
        /// The boosters have no effect here: a slowed or frozen car would leave its place in the
        /// convoy.
        /// </summary>
        [Remote]
        private void SlowdownBooster(bool yourMistake) { }

        [Remote]
        private void FreezingBooster() { }

        [Remote]
        private void SyncTime(float time) { }
    }

    /// <summary>Accepts the calls that a match sends to everybody.</summary>
    private sealed class RivalGame : NetworkComponent
    {
        [Remote]
        private void SyncGameTime(float time, double timeStamp) { }

        [Remote]
        private void SyncDataAfterReconnectRequest() { }

        [Remote]
        private void SpawnBooster(int slot, int kind, bool onlyLocalDestroy) { }

        [Remote]
        private void SpawnCrown(Vector3 position) { }

        [Remote]
        private void SetCrownPosition(Vector3 position) { }

        /// <summary>
        /// In a hunt, MatchBenchmark.Begin calls this forty times, with an id and a place as here.
        /// </summary>
        [Remote]
        private void SpawnGear(int id, Vector3 position) { }

        /// <summary>
        /// The call goes by the constant's text, not by the method's name. The parameters follow
        /// the order in which Begin sends them: player, time, flag.
        /// </summary>
        [Remote(GameMode.SetNewOwner)]
        private void HearOwner(RoomPlayer owner, double timestamp, bool byPickup) { }

        [Remote(GameMode.SetNewHunter)]
        private void HearHunter(RoomPlayer hunter, double timestamp, bool byPickup) { }
    }
}
