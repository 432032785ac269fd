using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// Ten games, each a process of its own, are after one crown for five minutes, or until somebody has worn it long enough. Two connections break. All must
/// name the same wearer, except while the news travels, and in the end the same times.
/// </summary>
internal class CrownBenchmark : Benchmark
{
    private const int Players = 10;
    // A little more than a match can last, and the rest after which all should tell the same times.
    private const double Seconds = 330, Calm = 10;

    public override string Name => "crown";

    /// <summary>The benchmark that runs in each player's process.</summary>
    protected virtual string Guests => WearerBenchmark.Only;

    public override void Run(Action<string, double> print)
    {
        var players = Guest.Gather(Players, (number, service) => new Player(Guests, number, service), static players =>
        {
            var watch = Stopwatch.StartNew();
            At(60, () => players[3].Tell("drop"));
            At(120, () => players[6].Tell("drop"));
            At(Seconds, static () => { });
            players.ForEach(static player => player.Tell("rest"));
            At(watch.Elapsed.TotalSeconds + Calm, static () => { }, evenAfterMatch: true);

            // Acts at this second. When the match ends before, it waits no longer, unless it is told to.
            void At(double moment, Action act, bool evenAfterMatch = false)
            {
                while (watch.Elapsed.TotalSeconds < moment && (evenAfterMatch || players.Exists(static player => player.Reports.Last().IsPlaying))) Thread.Sleep(100);
                act();
            }
        });

        var seen = players.ConvertAll(static player => player.Reports.ToList());
        print("seconds", seen[0].Last(static report => report.IsPlaying).Time - seen[0][0].Time);
        print("wearers", seen[0].Zip(seen[0].Skip(1)).Count(static pair => pair.First.Wearer != pair.Second.Wearer));
        print("disagree.longest.s", LongestDispute(seen));
        var last = seen.ConvertAll(static reports => reports[^1].Times);
        print("times.apart.s", last[0].Keys.Max(car => last.Max(times => times.GetValueOrDefault(car)) - last.Min(times => times.GetValueOrDefault(car))));
        print("worn.s", last[0].Values.Sum());
        print("players.left", last.Min(static times => times.Count));
    }

    /// <summary>For how long at least two of them named different wearers.</summary>
    private static double LongestDispute(List<List<Report>> seen)
    {
        var (longest, since) = (0.0, double.NaN);
        var end = seen.Min(static reports => reports.Last(static report => report.IsPlaying).Time);
        for (var time = seen.Max(static reports => reports[0].Time); time < end; time += 0.1)
        {
            var wearers = seen.ConvertAll(reports => reports.FindLast(report => report.Time <= time)!.Wearer);
            if (wearers.TrueForAll(wearer => wearer == wearers[0])) since = double.NaN;
            else if (double.IsNaN(since)) since = time;
            if (time - since > longest) longest = time - since;
        }
        return longest;
    }

    /// <summary>What a player sees in one moment.</summary>
    private sealed record Report(double Time, bool IsPlaying, int Wearer, Dictionary<int, double> Times);

    private sealed class Player(string kind, int number, RoomService service) : Guest(kind, number, service)
    {
        public ConcurrentQueue<Report> Reports { get; } = [];
        public override bool HasTold => !Reports.IsEmpty;

        protected override void Hear(string line)
        {
            if (line.Split('|') is [var time, var state, var wearer, var times])
                Reports.Enqueue(new Report(Read(time), state == "Started", (int)Read(wearer), times.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                    .Select(static word => word.Split(':')).ToDictionary(static word => (int)Read(word[0]), static word => Read(word[1]))));
        }

        private static double Read(string text) => double.Parse(text, CultureInfo.InvariantCulture);
    }
}
