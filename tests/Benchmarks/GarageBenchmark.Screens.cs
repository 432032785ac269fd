using Orvo.Game.Garage;

namespace Orvo.Tests.Benchmarks;

internal sealed partial class GarageBenchmark
{
    private const int Slowest = 10;

    /// <summary>
    /// Every screen opens for the first time since the start, in the garage of a player with one car: the longest that his picture stands still. He has
    /// seen them all on another day, so that what is made but once lies on his disk.
    /// </summary>
    private static void MeasureScreens(Action<string, double> print)
    {
        using var game = new PlayedGame();
        game.PlayKnown("newcomer.1.txt");
        var tour = "until scene = Old_Garage 600\nuntil screen > 0 60\nwait 5\n"
            + string.Concat(GarageScreen.All.Keys.Order().Select(static screen => $"screen {screen}\nwait 0.6\n"));
        game.Play(tour);
        game.Play(tour);
        var screens = game.Frames.Where(static frame => frame.Scene == "Old_Garage" && frame.Screen != "").GroupBy(static frame => frame.Screen)
            .Select(static frames => (Screen: frames.Key, Length: frames.Max(static frame => frame.Length), Work: frames.Max(static frame => frame.Work)))
            .ToArray();
        print("screen.ms", screens.Max(static screen => screen.Work));
        print("screen.wall.ms", screens.Max(static screen => screen.Length));
        foreach (var (screen, length, work) in screens.OrderByDescending(static screen => screen.Work).Take(Slowest)) print($"screen.{screen}.ms", work);
    }
}
