/*
 * Times the interface without a window, by advancing the loop and taking the median frame from
 * Play. Run first builds one canvas of shapes with texts and measures it idle, with changing texts
 * and with rows switched on and off. It then destroys that canvas and measures lists, chats and
 * cards, each on a canvas of its own that is removed before the next. Each case first plays 50
 * frames whose time is thrown away, so that building the widgets is not counted.
 */
using System.Diagnostics;
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Tests.Benchmarks;

/// <summary>The interface's share of a frame: with 3,000 visible widgets, half of them texts, and with long lists that scroll.</summary>
internal sealed class ScreensBenchmark : Benchmark
{
    /// <summary>Each is a shape with a text in it.</summary>
    private const int Pairs = 1500;
    private const int Frames = 400;

    public override string Name => "screens";

    public override void Run(Action<string, double> print)
    {
        Screen.Resize(1920, 1080);
        Canvas.DrawsWithoutWindow = true;
        var canvas = Canvas.Create("Benchmark");
        var texts = new Label[Pairs];
        var grid = Grid(50, 38, 34, 0);
        for (var i = 0; i < Pairs; i++)
            grid.Holds(Shape(Theme.Rarity(i % 4), 6).Holds(texts[i] = Text($"{i}", 14, align: Align.Middle).Fill()));
        canvas.Holds(grid.Fill());
        Play(50);

        print("idle.ms", Play(Frames));
        var before = GC.GetAllocatedBytesForCurrentThread();
        // The loop is advanced directly here because Play allocates an array for its times, which
        // would be counted too.
        for (var i = 0; i < Frames; i++) Loop.Advance(1 / 60.0);
        print("idle.bytes", (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames);

        // A tenth changes: numbers that count, as on a busy display. Their words are made before the clock runs.
        var words = Enumerable.Range(0, 5000).Select(i => i.ToString()).ToArray();
        var frame = 0;
        void Change()
        {
            frame++;
            // Each frame changes every fifth text, 300 of 1,500, and five frames reach them all.
            // In frame 1 text 6 gets words[43].
            for (var i = frame % 5; i < Pairs; i += 5) texts[i].Text = words[(i * 7 + frame) % words.Length];
        }
        Play(200, Change);
        print("changing.ms", Play(Frames, Change));

        // A row of widgets is hidden and another one shown in the same frame.
        var rows = grid.Transform.Children;
        print("switching.ms", Play(Frames, () =>
        {
            frame++;
            for (var i = 0; i < 50; i++)
            {
                rows[frame % 20 * 50 + i].Object.Active = true;
                // The row hidden now is the one that the next frame shows, so one of the first
                // twenty rows is missing at a time. Frame 605 shows children 250 to 299 and hides
                // 300 to 349.
                rows[(frame + 1) % 20 * 50 + i].Object.Active = false;
            }
        }));
        canvas.Object.Destroy();
        // Two frames pass so that work left over from the removal is not timed with the next case.
        Play(2);

        print("list.20.ms", Scrolling(20));
        print("list.10000.ms", Scrolling(10_000));
        print("chat.100.ms", Reading(100));
        print("chat.10000.ms", Reading(10_000));
        print("cards.300.ms", Cards());
    }

    private static double Scrolling(int rows)
    {
        // The first function makes an empty row and the second fills it for an index. Row 1234
        // takes Words[234], which is "Entry 235".
        var list = List(() => ListButton(""), (row, index) => row.Text = Words[index % Words.Length], rows);
        return Scrolling(list, list.View);
    }

    /// <summary>A chat with lines of one to six rows.</summary>
    private static double Reading(int lines)
    {
        var list = UnevenList(static () => Text("").Wrapped(), (row, index) => row.Text = Lines[index % Lines.Length], lines);
        return Scrolling(list, list.View);
    }

    /// <summary>
    /// Scrolls 9 units a frame and turns round at either end, so a short list keeps moving for as
    /// long as a long one.
    /// </summary>
    private static double Scrolling(Component list, Scroll view)
    {
        var canvas = Canvas.Create("List");
        canvas.Holds(list.Size(800, 1000));
        Play(50);
        var direction = 1;
        var spent = Play(Frames, () =>
        {
            if (view.Offset.Y >= view.Range.Y) direction = -1;
            if (view.Offset.Y <= 0) direction = 1;
            view.Offset += new System.Numerics.Vector2(0, direction * 9);
        });
        canvas.Object.Destroy();
        Play(2);
        return spent;
    }

    /// <summary>300 cards of 40 widgets each, all there at once, scroll by.</summary>
    private static double Cards()
    {
        var canvas = Canvas.Create("Cards");
        var cards = Grid(5);
        for (var i = 0; i < 300; i++)
        {
            var card = CardButton();
            // Nine lines of a row, a shape and two texts make 36 widgets; the card itself comes on
            // top.
            for (var line = 0; line < 9; line++) card.Holds(Row(4).Holds(Shape(Theme.Accent).Size(20, 20), Text("Power", 14), Text(Words[i], 14)));
            cards.Holds(card);
        }
        var view = Scroll(cards);
        canvas.Holds(view.Fill());
        Play(50);
        // This goes down only, 3,600 units in 400 frames.
        var spent = Play(Frames, () => view.Offset += new System.Numerics.Vector2(0, 9));
        canvas.Object.Destroy();
        Play(2);
        return spent;
    }

    /// <summary>
    /// The question is repeated 1 to 11 times, in a pattern that returns after 11 entries: entry 0
    /// has it once, entry 3 has it 1 + 21 % 11 = 11 times.
    /// </summary>
    private static readonly string[] Lines =
        [.. Enumerable.Range(0, 1000).Select(static i => string.Concat(Enumerable.Repeat($"Who drives with me to the canyon, {i}? ", 1 + i * 7 % 11)))];

    private static readonly string[] Words = [.. Enumerable.Range(1, 1000).Select(i => $"Entry {i}")];

    /// <summary>Milliseconds of the median frame.</summary>
    private static double Play(int frames, Action? change = null)
    {
        var times = new double[frames];
        for (var i = 0; i < frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            change?.Invoke();
            Loop.Advance(1 / 60.0);
            times[i] = (Stopwatch.GetTimestamp() - start) * 1000.0 / Stopwatch.Frequency;
        }
        Array.Sort(times);
        return times[frames / 2];
    }
}
