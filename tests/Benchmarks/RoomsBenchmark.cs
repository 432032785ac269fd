using System.Diagnostics;
using System.Globalization;
using System.Net;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Online.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Benchmarks;

/// <summary>50 rooms of 10 drivers who each send their car's state 8 times a second, and a service in a process of its own.</summary>
internal sealed class RoomsBenchmark : Benchmark
{
    private const int Rooms = 50;
    private const int Drivers = 10;
    private const int Seconds = 15;

    public override string Name => "rooms";

    public override void Run(Action<string, double> print)
    {
        using var service = new Service();
        var drivers = Enumerable.Range(0, Rooms).SelectMany(i => service.FillRoom($"ROOM {i}", Drivers)).ToList();

        Play(2);
        Car.Delays.Clear();
        var (processor, bytes) = service.Read();
        var watch = Stopwatch.StartNew();
        Play(Seconds);
        var seconds = watch.Elapsed.TotalSeconds;
        var (processorAfter, bytesAfter) = service.Read();

        // Milliseconds of work in a second are tenths of a percent.
        print("core_percent", (processorAfter - processor) / seconds / 10);
        Car.Delays.Sort();
        print("p50.ms", Car.Delays[Car.Delays.Count / 2]);
        print("p99.ms", Car.Delays[Car.Delays.Count * 99 / 100]);
        print("states_per_car_s", Car.Delays.Count / seconds / (Rooms * Drivers * (Drivers - 1)));
        print("bytes_per_car_s", (bytesAfter - bytes) / seconds / (Rooms * Drivers * (Drivers - 1)));
        foreach (var driver in drivers) driver.Dispose();
    }

    internal static void Play(double seconds)
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds;) Frame();
    }

    internal static void Until(Func<bool> condition)
    {
        for (var watch = Stopwatch.StartNew(); !condition(); Frame())
            if (watch.Elapsed.TotalSeconds > 60) throw new TimeoutException("The drivers do not get into their rooms.");
    }

    internal static void Frame()
    {
        Loop.Advance(0.001);
        Thread.Sleep(1);
    }

    /// <summary>Sends as many bytes as a car's state takes, the time of sending first.</summary>
    internal sealed class Car : NetworkComponent, IObserved
    {
        private readonly byte[] state = new byte[40];

        public static List<double> Delays { get; } = [];

        public ReadOnlySpan<byte> WriteState()
        {
            BitConverter.TryWriteBytes(state, Stopwatch.GetTimestamp());
            return state;
        }

        public void ReadState(ReadOnlySpan<byte> state, double sentAt) =>
            Delays.Add(Stopwatch.GetElapsedTime(BitConverter.ToInt64(state)).TotalMilliseconds);
    }

    /// <summary>The room service in a process of its own, so that its work can be told from the drivers'.</summary>
    internal sealed class Service : IDisposable
    {
        private readonly Process process;
        private readonly int port;
        private int players;

        public Service()
        {
            var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardInput = true, RedirectStandardOutput = true };
            start.ArgumentList.Add(RoomsServiceBenchmark.Only);
            process = Process.Start(start)!;
            port = int.Parse(process.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
        }

        public RoomClient Connect()
        {
            var pass = Ask($"player {++players}");
            var driver = new RoomClient { Door = _ => Task.FromResult(new RoomPass("127.0.0.1", port, pass)) };
            driver.Connect("eu", "orvo", "1", "DRIVER");
            return driver;
        }

        public SiegeBenchmark.Intruder Intrude() => new(port, Ask($"player {++players}"));

        /// <summary>A new room of drivers; each has a car, and copies of the others'.</summary>
        public RoomClient[] FillRoom(string name, int count)
        {
            var room = Enumerable.Range(0, count).Select(_ => Connect()).ToArray();
            Until(() => room.All(driver => driver.InLobby));
            room[0].CreateRoom(name, new(), []);
            Until(() => room[0].InRoom);
            foreach (var driver in room.Skip(1)) driver.JoinRoom(name);
            Until(() => room.All(driver => driver.InRoom && driver.Room!.PlayerCount == count));
            foreach (var owner in room)
            {
                var id = owner.ReserveViewId();
                foreach (var driver in room)
                {
                    var car = new SceneObject("Car");
                    driver.Run(() => car.Add<NetworkView>().Id = id);
                    car.Add<Car>();
                }
            }
            return room;
        }

        /// <summary>Milliseconds of processor time and bytes sent until now.</summary>
        public (double Processor, long Bytes) Read()
        {
            var bytes = long.Parse(Ask(""), CultureInfo.InvariantCulture);
            process.Refresh();
            return (process.TotalProcessorTime.TotalMilliseconds, bytes);
        }

        public void Dispose()
        {
            process.StandardInput.Close();
            process.WaitForExit();
        }

        private string Ask(string question)
        {
            process.StandardInput.WriteLine(question);
            return process.StandardOutput.ReadLine()!;
        }
    }
}

/// <summary>The service that <see cref="RoomsBenchmark"/> starts. A line with a name is answered by a pass, an empty one by the bytes sent.</summary>
internal sealed class RoomsServiceBenchmark : Benchmark
{
    public const string Only = "rooms-service";

    public override string Name => Only;

    public override void Run(Action<string, double> print)
    {
        using var service = new RoomService(NullLogger<RoomService>.Instance, TimeProvider.System);
        service.Start(0, IPAddress.Loopback);
        Console.WriteLine(service.Port);
        while (Console.ReadLine() is { } line)
            Console.WriteLine(line.Length > 0 ? service.Admit(line) : service.BytesSent.ToString(CultureInfo.InvariantCulture));
    }
}
