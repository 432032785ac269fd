using System.Globalization;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// Lets drivers without a plan stray over the maps for some hours, and prints where one got stuck for good.
/// The environment variables MAPS, HOURS and SEED choose the maps, the simulated hours on each, and the draw.
/// </summary>
internal sealed class StraysBenchmark : Benchmark
{
    private const double Step = 0.02;

    /// <summary>Seconds that one drive lasts, and seconds in one place after which a driver counts as stuck.</summary>
    private const float Drive = 90, Held = 90;

    public override string Name => "strays";

    public override void Run(Action<string, double> print)
    {
        Loop.TakeThread();
        Orvo.Places.AllPlaces.Register();
        var chosen = Environment.GetEnvironmentVariable("MAPS")?.Split(' ');
        var hours = float.Parse(Environment.GetEnvironmentVariable("HOURS") ?? "1", CultureInfo.InvariantCulture);
        var seed = int.Parse(Environment.GetEnvironmentVariable("SEED") ?? "1", CultureInfo.InvariantCulture);
        foreach (var map in MapWorkshop.Maps.Where(map => chosen?.Contains(map) ?? true))
        {
            Loop.Reset();
            Scenes.Load(map);
            Loop.Advance(Step);
            Stray(map, hours * 3600, new Random(seed), print);
        }
        Loop.Reset();
    }

    private static void Stray(string name, float seconds, Random chance, Action<string, double> print)
    {
        var map = MatchMap.Instance!;
        var starts = Starts(name, map);
        var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
        var driver = car.Object.Add<StrayDriver>(driver => driver.Chance = chance);
        var (time, overturned, held) = (0f, 0, 0);
        while (time < seconds)
        {
            driver.Begin(starts[chance.Next(starts.Count)]);
            // A drive is prolonged while its driver may be stuck, until that is certain.
            for (var driven = 0f; driven < Drive || driver.Held > Drive / 3; driven += (float)Step, time += (float)Step)
            {
                Loop.Advance(Step);
                if (map.IsLost?.Invoke(car.RigidBody.Position) == true) break;
                if (driver.IsHelped)
                {
                    overturned++;
                    break;
                }
                if (driver.Held < Held) continue;
                var (place, turn) = (car.RigidBody.Position, Maths.ToAngles(car.RigidBody.Rotation).Y);
                print($"{name}.held.{++held} at {place.X:0.0} {place.Y:0.0} {place.Z:0.0}, heading", turn);
                break;
            }
        }
        print(name + ".hours", time / 3600);
        print(name + ".overturned", overturned);
        print(name + ".held", held);
    }

    /// <summary>Everywhere on the roads, and where party modes begin.</summary>
    private static List<Transformation> Starts(string name, MatchMap map) =>
    [
        .. map.RespawnPositionArena.Select(static place => new Transformation(place.Transform)),
        .. new RoadNet(MapWorkshop.Design(name).Roads).Roads.SelectMany(static road => Enumerable.Range(1, Math.Max(0, (int)(road.Length / 40) - 1))
            .Select(i => road.At(i * 40)).Select(static spot => new Transformation(spot.Place + Vector3.UnitY * 0.3f, Maths.LookRotation(spot.Forward)))),
    ];
}
