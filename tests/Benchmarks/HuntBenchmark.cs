using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// Eight games, each a process of its own, hunt for five minutes in one room. Lines break, one player leaves, the master is killed: the gears on the
/// ground, in cars and waiting must always add up to those that were made, and all players must agree where they are.
/// </summary>
internal sealed class HuntBenchmark : Benchmark
{
    private const int Players = 8;
    // How long the hunt lasts, and the rest after which all should have seen the same.
    private const double Seconds = 300, Calm = 15;

    public override string Name => "hunt";

    public override void Run(Action<string, double> print)
    {
        var players = Guest.Gather(Players, static (number, service) => new Player(number, service), static players =>
        {
            var watch = Stopwatch.StartNew();
            At(60, () => players[3].Tell("drop"));
            At(100, () => players[5].Tell("leave"));
            At(140, () => players[1].Tell("drop"));
            // When the master is killed, the second player takes his place.
            At(180, () => players[0].Kill());
            At(230, () => players[1].Tell("drop"));
            At(Seconds, () => players.ForEach(static player => player.Tell("rest")));
            At(Seconds + Calm, static () => { });

            void At(double moment, Action act)
            {
                while (watch.Elapsed.TotalSeconds < moment) Thread.Sleep(100);
                act();
            }
        });

        print("gears", players.Max(static player => player.Reports.Max(static report => report.Made)));
        print("stolen", players.Max(static player => player.Reports.Max(static report => report.Stolen)));
        // A new gear counts as made at once, but lies on the ground only when the well has opened.
        print("wrong.longest.s", players.Max(static player => LongestWrong(player.Reports)));
        var left = players.Where(static player => !player.IsGone).ToList();
        print("players.left", left.Count);
        // Reports come once a second. In the calm at the end all players must have seen the same at least once.
        var seen = left.Select(static player => player.Reports.TakeLast((int)Calm).Select(static report => report.Places)).ToList();
        var agree = seen.Aggregate(static (all, next) => all.Intersect(next)).Any();
        print("agree", agree ? 1 : 0);
        if (agree) return;
        foreach (var player in left) Console.WriteLine(player.Reports.Last());
    }

    /// <summary>For how many seconds at most a player's gears did not add up.</summary>
    private static double LongestWrong(IEnumerable<Report> reports)
    {
        var (longest, since) = (0.0, double.NaN);
        foreach (var report in reports)
        {
            if (report.Made == report.OnGround + report.InCars + report.Waiting) since = double.NaN;
            else if (double.IsNaN(since)) since = report.Time;
            if (report.Time - since > longest) longest = report.Time - since;
        }
        return longest;
    }

    /// <summary>What a player sees of the gears in one moment.</summary>
    private sealed record Report(double Time, int Made, int OnGround, int InCars, int Waiting, int Stolen, string Places);

    private sealed class Player(int number, RoomService service) : Guest(HunterBenchmark.Only, number, service)
    {
        public ConcurrentQueue<Report> Reports { get; } = [];
        public override bool HasTold => !Reports.IsEmpty;

        protected override void Hear(string line)
        {
            if (line.Split(' ', 7) is [var time, var made, var ground, var cars, var waiting, var stolen, var places])
                Reports.Enqueue(new Report(double.Parse(time, CultureInfo.InvariantCulture), Read(made), Read(ground), Read(cars), Read(waiting),
                    Read(stolen), places));
        }

        private static int Read(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    }
}
