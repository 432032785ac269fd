using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;

namespace Orvo.Tests.Benchmarks;

internal sealed partial class GarageBenchmark
{
    // So many of the slowest screens are named; and the seconds that the garage gets to come to rest first.
    private const int Slowest = 10, Settling = 5;

    /// <summary>
    /// Opens every screen for the first time since the start, in the garage of a player with one car, and measures how long the picture stands still at
    /// most. Pictures that are not on the disk yet are made meanwhile, as on the first day after a new version.
    /// </summary>
    private static void MeasureScreens(Action<string, double> print)
    {
        using var game = new PlayedGame();
        game.PlayKnown("newcomer.1.txt");
        game.Play($"until scene = Old_Garage 600\nuntil screen > 0 60\nwait {Settling}\n"
            + string.Concat(GarageScreen.All.Keys.Order().Select(static screen => $"screen {screen}\nwait 0.6\n")));
        var garage = game.Frames.Where(static frame => frame.Scene == "Old_Garage" && frame.Screen is not ("" or "0")).ToArray();
        var screens = garage.Where(frame => frame.Time > garage[0].Time + Settling).GroupBy(static frame => frame.Screen)
            .Select(static frames => (Name: frames.Key, Length: frames.Max(static frame => frame.Length), Work: frames.Max(static frame => frame.Work)))
            .OrderByDescending(static screen => screen.Work).ToArray();
        print("screen.ms", screens[0].Work);
        print("screen.wall.ms", screens.Max(static screen => screen.Length));
        foreach (var screen in screens.Take(Slowest)) print($"screen.{screen.Name}.ms", screen.Work);
    }

    /// <summary>Visits the whole garage in this process, so that what is measured next does not wait for the compiler, as in the game.</summary>
    private void WarmUp()
    {
        Loop.Reset();
        Loop.TakeThread();
        CarPark.Now.Cars["mine"] = new CarInfo { carId = "mine", carName = Car };
        CarPark.Now.Tuning["mine"] = new CarInstanceTuning();
        CarPark.Now.Extensions.AddRange(Enum.GetValues<GarageExtension>());
        Catalogue.Now.Models = [];
        Scenes.Load("Old_Garage");
        while (CarManager.instance?.currentCarInstance is null) Frame();
        foreach (var screen in GarageScreen.All.Keys.Order())
        {
            Loop.Post(() => UiController.instance!.SwitchScreen(screen));
            for (var i = 0; i < 9; i++) Frame();
        }
    }
}
