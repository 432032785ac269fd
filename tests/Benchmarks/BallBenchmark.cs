using System.Globalization;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// Two games, each a process of its own, push one ball over bad lines: in turns, then both at once. A third one comes late, and in the end the ball's
/// owner is killed. All must see the ball in the same place.
/// </summary>
internal sealed class BallBenchmark : Benchmark
{
    public const float Radius = 0.9f;

    public override string Name => "ball";

    public override void Run(Action<string, double> print)
    {
        var pushes = new List<(string Name, double From, double To)>();
        RoomService room = null!;
        Kicker? late = null;
        var kickers = Guest.Gather(2, (number, service) => new Kicker(number, room = service), kickers =>
        {
            Thread.Sleep(2000);
            Push("first", 8, kickers[0]);
            Push("second", 12, kickers[1]);
            Push("both", 15, [.. kickers]);
            late = new Kicker(2, room);
            while (!late.HasTold) Thread.Sleep(100);
            Thread.Sleep(4000);
            print("late.apart.m", Apart(kickers[0], late));
            kickers[1].Tell("push");
            for (var waited = 0; waited < 300 && !(kickers[1].Last is { IsMine: true, Speed: > 5 }); waited++) Thread.Sleep(100);
            kickers[1].Kill();
            Thread.Sleep(8000);
            Rest(kickers[0]);
            print("left.apart.m", Apart(kickers[0], late));
            // The first player is the room's master, to whom the ball falls.
            print("left.is.masters", kickers[0].Last.IsMine ? 1 : 0);

            void Push(string name, double seconds, params Kicker[] who)
            {
                var from = kickers.Min(static kicker => kicker.Last.Time);
                foreach (var kicker in who) kicker.Tell("push");
                Thread.Sleep(TimeSpan.FromSeconds(seconds));
                foreach (var kicker in who) kicker.Tell("rest");
                pushes.Add((name, from, kickers.Min(static kicker => kicker.Last.Time)));
                Rest([.. kickers]);
                print(name + ".rest.apart.m", Apart(kickers[0], kickers[1]));
            }

            // Waits until the ball lies still, and then for the last messages about it.
            static void Rest(params Kicker[] who)
            {
                for (var waited = 0; waited < 400 && Array.Exists(who, static kicker => kicker.Last.Speed > 0.06); waited++) Thread.Sleep(100);
                Thread.Sleep(3000);
            }
        });
        late?.End();

        for (var i = 0; i < pushes.Count; i++)
        {
            var (name, from, end) = pushes[i];
            // The ball rolls on after a push: its figures run until the next push, and those of the last one for half a minute more.
            var to = i + 1 < pushes.Count ? pushes[i + 1].From : end + 30;
            var seen = kickers.ConvertAll(kicker => kicker.Notes.Where(note => note.Time >= from && note.Time < to).ToList());
            var apart = seen[0].Select(note => (note.Time, Apart: Distance(note, At(seen[1], note.Time)))).Where(static pair => pair.Apart >= 0).ToList();
            var sorted = apart.Select(static pair => pair.Apart).Order().ToList();
            print(name + ".rolls.m", seen[0].Zip(seen[0].Skip(1)).Sum(static pair => Distance(pair.First, pair.Second)));
            print(name + ".fastest.kmh", seen[0].Max(static note => note.Speed) * 3.6);
            print(name + ".apart.worst.m", sorted[^1]);
            print(name + ".apart.most.m", sorted[sorted.Count * 95 / 100]);
            // There is a note for each physics step, which is 0.02 s.
            print(name + ".beyond.radius.s", apart.Count(static pair => pair.Apart > Radius) * 0.02);
            print(name + ".leap.m", seen.Max(static notes => notes.Max(static note => note.Leap)));
            print(name + ".owners", seen[0].Zip(seen[0].Skip(1)).Count(static pair => pair.First.IsMine != pair.Second.IsMine));
        }
        // NOTES names a file for all that the players saw.
        if (Environment.GetEnvironmentVariable("NOTES") is { } file)
            File.WriteAllLines(file, kickers.SelectMany(static (kicker, number) => kicker.Notes.Select(note => $"{number} {note}")));
    }

    private static double Apart(Kicker one, Kicker other) => Distance(one.Last, other.Last);

    /// <summary>Metres between the places where two players saw the ball; -1 when one of them saw nothing at that time.</summary>
    private static double Distance(Note one, Note? other) => other is null ? -1 : Vector3.Distance(one.Place, other.Place);

    /// <summary>What a player saw at this time, between two of his notes.</summary>
    private static Note? At(List<Note> notes, double time)
    {
        var after = notes.FindIndex(note => note.Time >= time);
        if (after <= 0) return null;
        var (one, two) = (notes[after - 1], notes[after]);
        return one with { Place = Vector3.Lerp(one.Place, two.Place, (float)((time - one.Time) / (two.Time - one.Time))) };
    }

    /// <summary>Where a player saw the ball in one physics step.</summary>
    /// <param name="IsMine">Whether his game moved it.</param>
    /// <param name="Leap">Metres that it moved further than its speed explains.</param>
    private sealed record Note(double Time, Vector3 Place, double Speed, bool IsMine, double Leap);

    private sealed class Kicker(int number, RoomService service) : Guest(KickerBenchmark.Only, number, service)
    {
        public List<Note> Notes { get; } = [];
        public Note Last => Notes[^1];
        public override bool HasTold => Notes.Count > 0;

        protected override void Hear(string line)
        {
            foreach (var note in line.Split('|'))
                if (note.Split(';') is [var time, var x, var y, var z, var speed, var mine, var leap])
                    Notes.Add(new Note(Read(time), new Vector3((float)Read(x), (float)Read(y), (float)Read(z)), Read(speed), mine == "1", Read(leap)));
        }

        private static double Read(string text) => double.Parse(text, CultureInfo.InvariantCulture);
    }
}
