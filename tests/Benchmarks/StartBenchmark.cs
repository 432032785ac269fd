namespace Orvo.Tests.Benchmarks;

/// <summary>
/// How long a known player waits from "./play" until he stands in his garage. An earlier start creates the player and
/// everything that the game makes for itself.
/// </summary>
internal sealed class StartBenchmark : Benchmark
{
    public override string Name => "start";

    public override void Run(Action<string, double> print)
    {
        using var game = new PlayedGame();
        game.PlayKnown("newcomer.1.txt");
        var (seconds, steps) = game.Play("until scene = Old_Garage 600\nprint steps.ms\n");
        print("garage.s", seconds);
        print("steps.ms", steps);

        // The longest that the loading screen stands still. Its first frame does not count: it makes the picture that the player then looks at.
        var loading = game.Frames.Where(static frame => frame.Scene == "StartMainMenu").Skip(1).ToArray();
        print("sync.ms", loading.Max(static frame => frame.Length));
        print("sync.main.ms", loading.Max(static frame => frame.Work));
    }
}
