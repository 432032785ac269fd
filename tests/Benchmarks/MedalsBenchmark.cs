using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// How long drivers need for each route: a careful one, a quick one and a daring one. Medals for races follow from that.
/// The environment variable MAPS chooses some maps: "Detroit Tokyo".
/// </summary>
internal sealed class MedalsBenchmark : Benchmark
{
    private const double Step = 0.02;

    /// <summary>Metres a second squared that each of them dares in a corner.</summary>
    private static readonly (string Name, float Grip)[] Drivers = [("careful", 8), ("quick", 11), ("daring", 14)];

    public override string Name => "medals";

    public override void Run(Action<string, double> print)
    {
        Loop.TakeThread();
        Orvo.Places.AllPlaces.Register();
        var chosen = Environment.GetEnvironmentVariable("MAPS")?.Split(' ');
        foreach (var map in MapWorkshop.Maps.Where(map => chosen?.Contains(map) ?? true))
        {
            Loop.Reset();
            Scenes.Load(map);
            Loop.Advance(Step);
            var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
            var driver = car.Object.Add<RouteDriver>();
            for (var i = 0; i < MatchMap.Instance!.pathConfigs.Count; i++)
                foreach (var (name, grip) in Drivers)
                {
                    driver.SideGrip = grip;
                    print($"{map}.{i}.{name}.s", Drive(car, driver, MatchMap.Instance.pathConfigs[i], out var worst));
                    print($"{map}.{i}.{name}.off.m", worst);
                }
        }
        Loop.Reset();
    }

    private static double Drive(Tarvo_CarControllerV3 car, RouteDriver driver, PathConfig route, out float worst)
    {
        var start = route.spawnPointsParent.Children[0];
        car.Respawn(new Transformation(start.Position, start.Rotation));
        for (var wait = 0; wait < 50; wait++) Loop.Advance(Step);
        driver.Follow(route);
        (var time, worst) = (0.0, 0);
        // On a route that is no loop, Laps is the part of it that he has driven.
        while (driver.Laps < (route.isLooped ? route.lapCount : 0.985f) && time < 900)
        {
            Loop.Advance(Step);
            time += Step;
            worst = Math.Max(worst, driver.OffRoad);
        }
        return time;
    }
}
