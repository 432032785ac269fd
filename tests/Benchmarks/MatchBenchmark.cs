using System.Diagnostics;
using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Graphics;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Game.Shell;
using Orvo.Online.Rooms;
using Orvo.Tests.Engine.Graphics;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// What the frames of a match cost the player's computer: alone, and with nine others in sight, at 1280 x 720 on Low. The others and the room service are in a process
/// of their own. The environment variable MAPS chooses some of the maps: "Desert ArenaStadium".
/// </summary>
internal sealed class MatchBenchmark : Benchmark
{
    private const string Car = "TOKARI_SARN";
    private const int Rounds = 10, Warming = 4, Frames = 12;

    private static readonly (string Map, GameType Mode)[] Drives =
    [
        ("Desert", GameType.Race), ("Detroit", GameType.FreeRoam), ("ArenaStadium", GameType.FreeRoam), ("ArenaStadium", GameType.Crown),
        ("ArenaStadium", GameType.Bomb), ("ArenaStadium", GameType.Hunt),
    ];

    private readonly Stopwatch watch = new();
    private HiddenWindow window = null!;
    private double physics;
    private long shown = Stopwatch.GetTimestamp();

    public override string Name => "match";

    public override void Run(Action<string, double> print)
    {
        using (window = HiddenWindow.Open(1280, 720, out var problem) ?? throw new InvalidOperationException(problem))
        {
            Loop.TakeThread();
            Orvo.Places.AllPlaces.Register();
            Quality.Level = QualityLevel.Low;
            Loop.Add(Phase.BeforeSteps, () => physics -= Clock.ThreadMilliseconds);
            // In a frame without a physics step only this second one is called.
            Loop.Add(Phase.AfterSteps, () => physics += physics < 0 ? Clock.ThreadMilliseconds : 0);
            var chosen = Environment.GetEnvironmentVariable("MAPS")?.Split(' ');
            foreach (var (map, mode) in Drives)
                if (chosen?.Contains(map) ?? true) Drive(map, mode, print);
        }
    }

    private void Drive(string map, GameType mode, Action<string, double> print)
    {
        var name = map.ToLowerInvariant() + (map == "ArenaStadium" ? "." + mode.ToString().ToLowerInvariant() : "");
        using var rivals = new Rivals(map);
        var client = RoomClient.Current;
        client.Door = _ => Task.FromResult(new RoomPass("127.0.0.1", rivals.Port, rivals.Pass));
        client.Connect("eu", "orvo", "1", "PLAYER");
        Until(() => client.InLobby);
        client.CreateRoom(Rivals.Room, new RoomOptions { MaxPlayers = 10 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)mode,
            [RoomPropsKey.MAP_KEY] = (int)Enum.Parse<Maps>(map),
            [RoomPropsKey.PATH_KEY] = 0,
        });
        Until(() => client.InRoom);
        CarPark.Now.Lend(Car);
        MapWorkshop.Get(map);
        watch.Restart();
        Scenes.Load(map);
        Until(() => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        print(name + ".load.s", watch.Elapsed.TotalSeconds);
        // The game does this behind its loading screen.
        Warmup.Begin(SceneLoader.Draws, map);
        Until(static () => !Warmup.IsUnderWay);
        MatchCarSpawner.Instance!.PlayerCarObj!.Add<RoadRider>(rider => rider.Road = new Convoy(map));

        Until(() => GameManager.Instance!.currentGameMode.gameState == GameState.Started);
        rivals.Come(SettingMapBorders.Instance!.bounds);
        var cars = GameManager.Instance!.currentGameMode.listOfCars;
        Until(() => cars.Count == Rivals.Count + 1 && cars.TrueForAll(static car => car.Skin.IsInitialize));
        if (GameManager.Instance.currentGameMode is PartyMode party) Begin(party);
        for (var i = 0; i < 60; i++) Frame();

        // In turns, so that the road and the machine's other work affect both alike.
        var (alone, together) = (new Cost(this), new Cost(this));
        for (var round = 0; round < Rounds; round++)
        {
            together.Measure();
            foreach (var car in cars) car.Object.Active = car.IsMine;
            alone.Measure();
            foreach (var car in cars) car.Object.Active = true;
        }
        together.Tell(name + ".", print);
        alone.Tell(name + ".alone.", print);
        print(name + ".cars.main.ms", together.Main - alone.Main);
        print(name + ".cars.all.cores.ms", together.All - alone.All);
        client.LeaveRoom();
        client.Disconnect();
        Loop.Reset();
    }

    /// <summary>Gives the player the crown, the bomb or the hunter's part, and lays out as many gears as a long hunt brings.</summary>
    private static void Begin(PartyMode mode)
    {
        const int Gears = 40;
        var client = RoomClient.Current;
        mode.View.Call(To.All, mode is Hunt ? GameMode.SetNewHunter : GameMode.SetNewOwner, client.LocalPlayer, client.ServerTime, false);
        for (var id = 1; mode is Hunt && id <= Gears; id++)
            mode.View.Call(To.All, "SpawnGear", id, new Vector3(id % 8 * 5 - 20, 0.5f, id / 8 * 5 - 12));
    }

    private void Until(Func<bool> condition)
    {
        for (var watch = Stopwatch.StartNew(); !condition(); Frame())
            if (watch.Elapsed.TotalSeconds > 120) throw new TimeoutException("The match does not begin.");
    }

    private void Frame()
    {
        var (before, now) = (shown, Stopwatch.GetTimestamp());
        shown = now;
        Loop.Advance(Stopwatch.GetElapsedTime(before, now).TotalSeconds);
        window.Show();
    }

    /// <summary>What frames cost, gathered over some pieces of a drive.</summary>
    private sealed class Cost(MatchBenchmark match)
    {
        /// <summary>Frames a second.</summary>
        private const double FullSpeed = 60;

        private static string? driverThread;

        private readonly List<double> frames = [];
        private readonly List<long> garbage = [];
        private readonly Process process = Process.GetCurrentProcess();
        private double all, main, driver, physics, draws, triangles;
        private long bytes, steps;

        /// <summary>
        /// Where there is no graphics card, a thread of the driver takes the drawing commands and prepares all triangles alone. No frame is faster
        /// than the work of that thread, which is measured here. Drivers name that thread after the program.
        /// </summary>
        private static double DriverMilliseconds
        {
            get
            {
                if (!OperatingSystem.IsLinux()) return 0;
                driverThread ??= Directory.GetDirectories("/proc/self/task")
                    .FirstOrDefault(static thread => File.ReadAllText(thread + "/comm").TrimEnd().EndsWith(":gl0", StringComparison.Ordinal)) ?? "";
                return driverThread == "" ? 0 : double.Parse(File.ReadAllText(driverThread + "/schedstat").Split(' ')[0], CultureInfo.InvariantCulture) / 1e6;
            }
        }

        public double Main => (main - Surplus) / frames.Count;
        public double All => (all - Surplus) / frames.Count;

        /// <summary>On a busy machine a frame holds several physics steps. One at full speed holds one, and only that is its own cost.</summary>
        private double Surplus => Math.Max(0, physics / steps * (steps - frames.Count));

        public void Measure()
        {
            for (var i = 0; i < Warming; i++) match.Frame();
            process.Refresh();
            all -= process.TotalProcessorTime.TotalMilliseconds;
            main -= Clock.ThreadMilliseconds;
            driver -= DriverMilliseconds;
            bytes -= GC.GetAllocatedBytesForCurrentThread();
            steps -= Clock.PhysicsSteps;
            match.physics = 0;
            for (var i = 0; i < Frames; i++)
            {
                garbage.Add(-GC.GetAllocatedBytesForCurrentThread());
                match.watch.Restart();
                match.Frame();
                frames.Add(match.watch.Elapsed.TotalSeconds);
                garbage[^1] += GC.GetAllocatedBytesForCurrentThread();
                draws += Renderer.DrawCalls;
                triangles += Renderer.Triangles;
            }
            bytes += GC.GetAllocatedBytesForCurrentThread();
            main += Clock.ThreadMilliseconds;
            driver += DriverMilliseconds;
            steps += Clock.PhysicsSteps;
            physics += match.physics;
            process.Refresh();
            all += process.TotalProcessorTime.TotalMilliseconds;
        }

        public void Tell(string name, Action<string, double> print)
        {
            frames.Sort();
            print(name + "fps", frames.Count / frames.Sum());
            print(name + "worst.fps", 1 / frames.Skip(frames.Count * 9 / 10).Average());
            print(name + "main.ms", Main);
            print(name + "driver.ms", driver / frames.Count);
            print(name + "all.cores.ms", All);
            print(name + "physics.ms", physics / steps);
            // Most frames bring nothing new: no pickup, no second on a clock, no message. Events come by time, so a slow frame holds more of them.
            garbage.Sort();
            var steady = garbage[garbage.Count / 4];
            print(name + "garbage.bytes", steady + Math.Max(0, bytes - steady * frames.Count) / frames.Sum() / FullSpeed);
            print(name + "steady.garbage.bytes", steady);
            print(name + "draws", draws / frames.Count);
            print(name + "triangles", triangles / frames.Count);
        }
    }

    /// <summary>Leads the player's car down the road, behind the others.</summary>
    private sealed class RoadRider : Component
    {
        private CarFollower? follower;

        public Convoy Road { get; set; } = null!;

        protected override void OnPhysicsStep()
        {
            follower ??= new CarFollower(MatchCarSpawner.Instance!.PlayerCarController!);
            var time = RoomClient.Current.ServerTime;
            follower.Hear(Road.At(0, time), time);
            follower.Step(time, touches: false);
        }
    }

    /// <summary>Ten cars that drive a piece of a map's first road again and again, the last one with all others in sight.</summary>
    internal sealed class Convoy(string map)
    {
        // Metres a second, the metres that they drive before they begin again, and where on the road that is.
        private const float Speed = 14, Piece = 280, Start = 40;

        // An arena has no road: there the cars drive in a circle.
        private readonly RoadCurve? road = new RoadNet(MapWorkshop.Design(map).Roads).Roads.FirstOrDefault();

        public CarState At(int car, double time)
        {
            // The player's car is number 0; the others drive in pairs ahead of it.
            var away = Start + (float)(time * Speed % Piece) + (car + 1) / 2 * 9;
            var side = car == 0 ? 0 : car % 2 == 0 ? 2.2f : -2.2f;
            var (place, forward, up) = road?.At(away) is { } spot ? (spot.At(side), spot.Forward, spot.Up) : Round(away, side);
            // The controls mean gas, forwards, second gear.
            return new CarState
            {
                Controls = 1 + 16 + (2 << 5),
                Position = place,
                Velocity = forward * Speed,
                Rotation = Maths.LookRotation(forward, up),
            };
        }

        private static (Vector3 Place, Vector3 Forward, Vector3 Up) Round(float away, float side)
        {
            const float Radius = 88, Floor = 0.5f;
            var (sin, cos) = MathF.SinCos(away / Radius);
            return (new Vector3(sin * (Radius + side), Floor, cos * (Radius + side)), new Vector3(cos, 0, -sin), Vector3.UnitY);
        }
    }

    /// <summary>The room service and nine drivers in another process.</summary>
    private sealed class Rivals : IDisposable
    {
        public const string Room = "RACE";
        public const int Count = 9;

        private readonly Process process;

        public Rivals(string map)
        {
            var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardInput = true, RedirectStandardOutput = true };
            start.ArgumentList.Add(MatchRivalsBenchmark.Only);
            process = Process.Start(start)!;
            process.StandardInput.WriteLine(map);
            Port = int.Parse(process.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
            Pass = process.StandardOutput.ReadLine()!;
        }

        public int Port { get; }
        public string Pass { get; }

        public void Come(Bounds world)
        {
            foreach (var number in new[] { world.Min.X, world.Min.Y, world.Min.Z, world.Max.X, world.Max.Y, world.Max.Z })
                process.StandardInput.WriteLine(number.ToString("R", CultureInfo.InvariantCulture));
        }

        public void Dispose()
        {
            process.StandardInput.Close();
            process.WaitForExit();
        }
    }
}
