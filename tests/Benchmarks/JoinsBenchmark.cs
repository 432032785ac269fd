using System.Diagnostics;

namespace Orvo.Tests.Benchmarks;

/// <summary>10,000 joins a second, by players who change rooms all the time, and what ten drivers in a room of their own feel of it.</summary>
internal sealed class JoinsBenchmark : Benchmark
{
    private const int Rooms = 50;
    /// <summary>Players who change rooms all the time.</summary>
    private const int Restless = 510;
    /// <summary>Joins a second by each of them.</summary>
    private const double JoinsEach = 19.8;
    private const int Seconds = 8;

    public override string Name => "joins";

    public override void Run(Action<string, double> print)
    {
        using var service = new RoomsBenchmark.Service();
        var drivers = service.FillRoom("QUIET", 10);
        var hosts = Enumerable.Range(0, Rooms).Select(i => service.FillRoom($"ROOM {i}", 1)[0]).ToList();
        var restless = Enumerable.Range(0, Restless).Select(_ => service.Connect()).ToArray();
        RoomsBenchmark.Until(() => restless.All(player => player.InLobby));
        var joins = 0;
        foreach (var player in restless) player.RoomJoined += () => joins++;
        var due = restless.Select((_, i) => i / JoinsEach / Restless).ToArray();
        RoomsBenchmark.Car.Delays.Clear();

        var before = service.Read().Processor;
        var watch = Stopwatch.StartNew();
        while (watch.Elapsed.TotalSeconds < Seconds)
        {
            for (var i = 0; i < Restless; i++)
            {
                if (watch.Elapsed.TotalSeconds < due[i] || !restless[i].IsReady) continue;
                due[i] += 1 / JoinsEach;
                restless[i].JoinRoom($"ROOM {Random.Shared.Next(Rooms)}");
            }
            RoomsBenchmark.Frame();
        }
        var seconds = watch.Elapsed.TotalSeconds;

        print("per_s", joins / seconds);
        // Milliseconds of work in a second are tenths of a percent.
        print("core_percent", (service.Read().Processor - before) / seconds / 10);
        RoomsBenchmark.Car.Delays.Sort();
        print("p99.ms", RoomsBenchmark.Car.Delays[RoomsBenchmark.Car.Delays.Count * 99 / 100]);
        // Each of the ten drivers hears from nine others.
        print("states_per_car_s", RoomsBenchmark.Car.Delays.Count / seconds / 90);
        print("lost_players", restless.Concat(hosts).Concat(drivers).Count(player => !player.IsConnected));
        foreach (var player in restless.Concat(hosts).Concat(drivers)) player.Dispose();
    }
}
