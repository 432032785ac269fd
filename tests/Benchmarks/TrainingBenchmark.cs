using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Routes;
using Orvo.Places.Roads;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// Drivers of several skills drive the training race, as newcomers and again: how often each one wins, and whether the others race like people.
/// The last one drives off when the others are long under way.
/// </summary>
internal sealed class TrainingBenchmark : Benchmark
{
    private const int Races = 8;
    private const double Frame = 1 / 25.0;
    private const double LongestRace = 400;

    // Metres a second squared that they dare in a corner, seconds for which they stand at the start, and whether they have driven this race before.
    private static readonly (string Name, float Grip, float Late, bool Again)[] Drivers =
    [
        ("timid", 3, 0, false), ("careful", 5, 0, false), ("quick", 8, 0, false), ("expert", 11, 0, false),
        ("careful.again", 5, 0, true), ("quick.again", 8, 0, true), ("late.again", 8, 180, true),
    ];

    public override string Name => "training";

    public override void Run(Action<string, double> print)
    {
        Loop.TakeThread();
        foreach (var (name, grip, late, again) in Drivers)
        {
            var races = Enumerable.Range(0, Races).Select(_ => Race(grip, late, again)).ToArray();
            print(name + ".wins.share", races.Average(static race => race.Place == 1 ? 1 : 0));
            print(name + ".place", races.Average(static race => race.Place));
            print(name + ".time.s", races.Average(static race => race.Time));
            print(name + ".leader.ahead.m", races.Average(static race => race.Lead));
            print(name + ".nearest.m", races.Average(static race => race.Nearest));
            print(name + ".overtakings", races.Average(static race => race.Overtakings));
            print(name + ".longest.standstill.s", races.Max(static race => race.Standstill));
        }
        Loop.Reset();
    }

    private static Outcome Race(float grip, float late, bool again)
    {
        Loop.Reset();
        Orvo.Places.AllPlaces.Register();
        Store.Main.Set(TrainingRace.DrivenKey, again);
        ModeWithBots.CreateRoom();
        Scenes.Load("Desert");
        Play(() => GameManager.Instance?.currentGameMode.listOfCars.Count == 4, 60);
        var race = (TrainingRace)GameManager.Instance!.currentGameMode;
        if (!again) race.OnSelectControlType();
        Play(() => race.gameState == GameState.Started, 20);
        Play(() => false, late);
        var driver = MatchCarSpawner.Instance!.PlayerCarObj!.Add<RouteDriver>();
        driver.SideGrip = grip;
        driver.Follow(PathManager.instance!.selectedConfig!);
        var (standing, outcome, order) = (new Dictionary<LerpCar, double>(), new Outcome(), race.listOfCars.ToList());
        while (race.gameState == GameState.Started && race.gameTime < LongestRace)
        {
            Loop.Advance(Frame);
            // The player's own car is the one with the number 0.
            foreach (var car in race.listOfCars.Where(static car => car is { botsId: > 0, Controller.canControl: true }))
            {
                var still = car.Controller.Speed < 5 ? standing.GetValueOrDefault(car) + Frame : 0;
                standing[car] = still;
                outcome.Standstill = Math.Max(outcome.Standstill, still);
            }
            var ahead = race.listOfCars.Where(static car => car is { botsId: > 0 }).Max(static car => car.BotDataInstance!.Way(car.Transform.Position));
            var own = MatchCarSpawner.Instance!.PlayerCarLerpCar!;
            outcome.Lead = Math.Max(outcome.Lead, ahead - own.BotDataInstance!.Way(own.Transform.Position));
            outcome.Gaps.Add(race.listOfCars.Where(static car => car is { botsId: > 0 })
                .Min(car => Math.Abs(car.BotDataInstance!.Way(car.Transform.Position) - own.BotDataInstance!.Way(own.Transform.Position))));
            if (!order.SequenceEqual(race.listOfCars)) outcome.Overtakings++;
            order = [.. race.listOfCars];
        }
        outcome.Place = race.PlayerPlace;
        outcome.Time = race.gameTime;
        return outcome;
    }

    private static void Play(Func<bool> until, double seconds)
    {
        for (var time = 0.0; time < seconds && !until(); time += Frame) Loop.Advance(Frame);
    }

    private sealed class Outcome
    {
        public int Place { get; set; }
        public double Time { get; set; }
        public int Overtakings { get; set; }
        public double Standstill { get; set; }

        /// <summary>Metres by which the first of the others was ahead of him at most.</summary>
        public double Lead { get; set; }

        public List<double> Gaps { get; } = [];

        /// <summary>Metres to the next car, before him or behind, on average.</summary>
        public double Nearest => Gaps.Average();
    }
}
