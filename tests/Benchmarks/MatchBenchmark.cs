using System.Diagnostics;
using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Graphics;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;
using Orvo.Tests.Engine.Graphics;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// A race as its player pays for it: alone, and with nine others in sight, at 1280 x 720 on Low. The others and the room service are in a process
/// of their own.
/// </summary>
internal sealed class MatchBenchmark : Benchmark
{
    private const string Car = "TOKARI_SARN";
    private const int Warming = 60, Frames = 240;

    /// <summary>So much game time each frame stands for, so that one on a busy machine has no more to do than on a free one.</summary>
    private const double FrameTime = 1 / 60.0;

    private readonly Stopwatch steps = new();
    private HiddenWindow window = null!;
    private double physics;

    public override string Name => "match";

    public override void Run(Action<string, double> print)
    {
        using (window = HiddenWindow.Open(1280, 720, out var problem) ?? throw new InvalidOperationException(problem))
        {
            Orvo.Places.AllPlaces.Register();
            Quality.Level = QualityLevel.Low;
            Loop.Add(Phase.BeforeSteps, () => physics -= Clock.ThreadMilliseconds);
            Loop.Add(Phase.AfterSteps, () => physics += physics < 0 ? Clock.ThreadMilliseconds : 0);
            foreach (var map in new[] { "Desert", "Detroit" }) Race(map, print);
        }
    }

    private void Race(string map, Action<string, double> print)
    {
        var name = map.ToLowerInvariant();
        using var rivals = new Rivals(map);
        var client = RoomClient.Current;
        client.Door = _ => Task.FromResult(new RoomPass("127.0.0.1", rivals.Port, rivals.Pass));
        client.Connect("eu", "orvo", "1", "PLAYER");
        Until(() => client.InLobby);
        client.CreateRoom(Rivals.Room, new RoomOptions { MaxPlayers = 10 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Race,
            [RoomPropsKey.MAP_KEY] = (int)Enum.Parse<Maps>(map),
            [RoomPropsKey.PATH_KEY] = 0,
        });
        Until(() => client.InRoom);
        CarPark.Now.Lend(Car);
        MapWorkshop.Get(map);
        steps.Restart();
        Scenes.Load(map);
        Until(() => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        print(name + ".load.s", steps.Elapsed.TotalSeconds);
        MatchCarSpawner.Instance!.PlayerCarObj!.Add<RoadRider>(rider => rider.Road = new Convoy(map));

        Until(() => GameManager.Instance!.currentGameMode.gameStarted);
        var alone = Measure();
        Tell("alone.", alone);
        rivals.Come(SettingMapBorders.Instance!.bounds);
        var cars = GameManager.Instance!.currentGameMode.listOfCars;
        Until(() => cars.Count == Rivals.Count + 1 && cars.TrueForAll(static car => car.Skin.IsInitialize));
        var together = Measure();
        Tell("", together);
        print(name + ".cars.main.ms", together.Main - alone.Main);
        print(name + ".cars.all.cores.ms", together.All - alone.All);
        client.LeaveRoom();
        client.Disconnect();
        Loop.Reset();

        void Tell(string who, in Cost cost)
        {
            print($"{name}.{who}fps", cost.Fps);
            print($"{name}.{who}worst.fps", cost.WorstFps);
            print($"{name}.{who}main.ms", cost.Main);
            print($"{name}.{who}all.cores.ms", cost.All);
            print($"{name}.{who}physics.ms", cost.Physics);
            print($"{name}.{who}garbage.bytes", cost.Garbage);
            print($"{name}.{who}draws", Renderer.DrawCalls);
            print($"{name}.{who}triangles", Renderer.Triangles);
        }
    }

    private void Until(Func<bool> condition)
    {
        for (var watch = Stopwatch.StartNew(); !condition(); Frame())
            if (watch.Elapsed.TotalSeconds > 120) throw new TimeoutException("The match does not begin.");
    }

    private void Frame()
    {
        Loop.Advance(FrameTime);
        window.Show();
    }

    private readonly record struct Cost(double Fps, double WorstFps, double Main, double All, double Physics, double Garbage);

    private Cost Measure()
    {
        for (var i = 0; i < Warming; i++) Frame();
        var (frames, process) = (new List<double>(Frames), Process.GetCurrentProcess());
        var (all, main, bytes, stepped) = (process.TotalProcessorTime, Clock.ThreadMilliseconds, GC.GetAllocatedBytesForCurrentThread(), Clock.PhysicsSteps);
        physics = 0;
        for (var i = 0; i < Frames; i++)
        {
            steps.Restart();
            Frame();
            frames.Add(steps.Elapsed.TotalSeconds);
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        main = Clock.ThreadMilliseconds - main;
        process.Refresh();
        frames.Sort();
        return new Cost(Frames / frames.Sum(), 1 / frames.Skip(Frames * 9 / 10).Average(), main / Frames, (process.TotalProcessorTime - all).TotalMilliseconds / Frames,
            physics / (Clock.PhysicsSteps - stepped), bytes / (double)Frames);
    }

    /// <summary>Leads the player's car down the road, before the others.</summary>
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
        private const float Speed = 14, Piece = 280, Start = 40;

        private readonly RoadCurve road = new RoadNet(MapWorkshop.Design(map).Roads).Roads[0];

        public CarState At(int car, double time)
        {
            var spot = road.At(Start + (float)(time * Speed % Piece) + (car + 1) / 2 * 9);
            var side = car == 0 ? 0 : car % 2 == 0 ? 2.2f : -2.2f;
            return new CarState
            {
                Controls = 1 + 16 + (2 << 5),
                Position = spot.At(side),
                Velocity = spot.Forward * Speed,
                Rotation = Maths.LookRotation(spot.Forward, spot.Up),
            };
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
