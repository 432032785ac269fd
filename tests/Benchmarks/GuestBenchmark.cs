using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;
using Orvo.Places;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// A player in a process of his own: a whole game without a window. He does what he is told through the console (<see cref="Guest"/>) and says each
/// second what he sees.
/// </summary>
internal abstract class GuestBenchmark : Benchmark
{
    public const string Knock = "may I come in?", Entered = "in the room";
    private const string Room = "GUESTS";
    private const double Frame = 1 / 30.0;

    private readonly ConcurrentQueue<string> orders = [];
    private readonly BlockingCollection<string> passes = [];
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private double shown;

    protected abstract GameType Mode { get; }
    protected abstract Maps Map { get; }

    /// <summary>The player's line to the rooms; null for a perfect one. By default it is as poor as players still put up with.</summary>
    protected virtual LineQuality? Line { get; } = new() { Delay = 100, Loss = 0.05 };

    public sealed override void Run(Action<string, double> print)
    {
        var number = int.Parse(Console.ReadLine()!, CultureInfo.InvariantCulture);
        new Thread(() =>
        {
            while (Console.ReadLine() is { } line)
                // A pass is a port and a word; orders are single words.
                if (line.Contains(' ')) passes.Add(line);
                else orders.Enqueue(line);
            orders.Enqueue("leave");
        })
        { IsBackground = true }.Start();
        Loop.TakeThread();
        AllPlaces.Register();
        Enter(number);
        Begin();
        for (var next = 0; ; Advance())
        {
            if (orders.TryDequeue(out var order))
            {
                if (order == "leave") break;
                if (order == "drop") RoomClient.Current.Disconnect();
                else Obey(order);
            }
            if (watch.Elapsed.TotalSeconds < next) continue;
            next = (int)watch.Elapsed.TotalSeconds + 1;
            Console.WriteLine(Look());
        }
        GameManager.Instance!.LeaveRoom();
        RoomClient.Current.LeaveRoom();
        for (var i = 0; i < 30; i++) Advance();
    }

    /// <summary>Loads the map and waits until the player can play.</summary>
    protected abstract void Begin();
    protected abstract void Obey(string order);
    protected abstract string Look();

    protected void Until(Func<bool> condition)
    {
        for (var begun = watch.Elapsed; !condition(); Advance())
            if ((watch.Elapsed - begun).TotalMinutes > 5) throw new TimeoutException("The awaited moment has not come in five minutes.");
    }

    private void Enter(int number)
    {
        var client = RoomClient.Current;
        client.Door = async _ =>
        {
            Console.WriteLine(Knock);
            var pass = await Task.Run(() => passes.Take()).ConfigureAwait(false);
            return pass.Split(' ', 2) is [var port, var word] ? new RoomPass("127.0.0.1", int.Parse(port, CultureInfo.InvariantCulture), word)
                : throw new IOException("No pass.");
        };
        client.Line = Line;
        client.Connect("eu", "orvo", "1", $"GUEST {number}");
        Until(() => client.InLobby);
        // Messages from the others wait until the map is there.
        client.RoomJoined += () => client.Paused = GameManager.Instance is null;
        if (number > 0) client.JoinRoom(Room);
        else client.CreateRoom(Room, new RoomOptions { MaxPlayers = 10, PlayerLifetime = 60_000 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)Mode,
            [RoomPropsKey.MAP_KEY] = (int)Map,
        });
        Until(() => client.InRoom);
        Console.WriteLine(Entered);
        CarPark.Now.Lend(CarList.All[number % 3].Id);
        Store.Main.Set(MatchCarSpawner.StartPlaceKey, number);
    }

    private void Advance()
    {
        var passed = watch.Elapsed.TotalSeconds - shown;
        if (passed < Frame) Thread.Sleep((int)((Frame - passed) * 1000));
        (var before, shown) = (shown, watch.Elapsed.TotalSeconds);
        Loop.Advance(shown - before);
    }
}
