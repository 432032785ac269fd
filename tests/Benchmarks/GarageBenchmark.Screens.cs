using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;

namespace Orvo.Tests.Benchmarks;

internal sealed partial class GarageBenchmark
{
    /// <summary>Every screen opens for the first time, in the whole garage: the longest that a player's picture stands still.</summary>
    private void MeasureScreens(Action<string, double> print)
    {
        Loop.Reset();
        Loop.TakeThread();
        CarPark.Now.Cars["mine"] = new CarInfo { carId = "mine", carName = Car };
        CarPark.Now.Tuning["mine"] = new CarInstanceTuning();
        CarPark.Now.Extensions.AddRange(Enum.GetValues<GarageExtension>());
        Catalogue.Now.Models = [];
        Scenes.Load("Old_Garage");
        // The player's car comes first; what it costs is measured elsewhere.
        while (CarManager.instance?.currentCarInstance is null) Frame();
        // Nobody presses a button in the first second. What is prepared while he looks round holds up nothing, unless a frame is longer than usual.
        for (var i = 0; i < 300; i++) Frame();
        var (longest, slowest) = (0.0, 0);
        foreach (var screen in GarageScreen.All.Keys.Order())
        {
            // As when a button is pressed: within a frame.
            Loop.Post(() => UiController.instance!.SwitchScreen(screen));
            var opening = Enumerable.Range(0, 4).Max(_ => Cost(Frame));
            if (opening > longest) (longest, slowest) = (opening, screen);
            for (var i = 0; i < 5; i++) Frame();
        }
        print("screen.ms", longest);
        print("screen.slowest", slowest);
    }
}
