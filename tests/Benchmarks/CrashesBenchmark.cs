using Orvo.Engine.Physics;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Benchmarks;

/// <summary>Every car against every other at 60 km/h, head-on beside the middle and into the side: none should fly or roll over.</summary>
internal sealed class CrashesBenchmark : Benchmark
{
    private const double Frame = 0.02;
    // Metres a second, and the metres that a car may rise before it counts as flying.
    private const float Speed = 60 / 3.6f, High = 0.3f;

    private readonly List<Tarvo_CarControllerV3> cars = [];

    public override string Name => "crashes";

    public override void Run(Action<string, double> print)
    {
        Loop.TakeThread();
        CarWorkshop.Register();
        Loop.Reset();
        new SceneObject("Ground").Add<BoxCollider>(box =>
            (box.Size, box.Center, box.Surface) = (new Vector3(20000, 1, 20000), new Vector3(0, -0.5f, 0), Surface.Named("Asphalt")));
        foreach (var (i, entry) in CarWorkshop.Cars.Index())
        {
            cars.Add(DrivenCar.Build(entry.Id, new Vector3(i * 100, 0, 0)));
            cars[^1].externalController = true;
        }
        Tell("offset", Rounds(static (first, second, place) =>
        {
            Throw(first, place - new Vector3(0.9f, 0, 8), 0, Speed);
            Throw(second, place + new Vector3(0, 0, 8), 180, Speed);
        }));
        Tell("side", Rounds(static (first, second, place) =>
        {
            Throw(first, place - new Vector3(0, 0, 9), 0, Speed);
            Throw(second, place, 90, 0);
        }));
        Loop.Reset();

        void Tell(string kind, List<(string Pair, float Rise, bool Rolled)> pairs)
        {
            print(kind + ".pairs", pairs.Count);
            print(kind + ".flights", pairs.Count(static pair => pair.Rise > High));
            print(kind + ".rolls", pairs.Count(static pair => pair.Rolled));
            print(kind + ".highest.m", pairs.Max(static pair => pair.Rise));
            foreach (var (pair, rise, rolled) in pairs.OrderByDescending(static pair => pair.Rise).Take(3)) print($"{kind}.{pair}.m", rise);
        }
    }

    private static void Throw(Tarvo_CarControllerV3 car, Vector3 place, float heading, float speed)
    {
        car.RigidBody.Place(place, Maths.FromAngles(0, heading, 0));
        car.SetVelocityToZero();
        car.RigidBody.Velocity = car.Transform.Forward * speed;
    }

    /// <summary>Every pair crashes once each way round. As in a round-robin tournament, each car meets another in each round.</summary>
    private List<(string Pair, float Rise, bool Rolled)> Rounds(Action<Tarvo_CarControllerV3, Tarvo_CarControllerV3, Vector3> crash)
    {
        var (pairs, order) = (new List<(string, float, bool)>(), cars.ToList());
        for (var round = 0; round < order.Count - 1; round++)
        {
            foreach (var turned in new[] { false, true })
            {
                var games = Enumerable.Range(0, order.Count / 2)
                    .Select(i => turned ? (order[^(i + 1)], order[i]) : (order[i], order[^(i + 1)])).ToArray();
                foreach (var (i, (first, second)) in games.Index()) crash(first, second, new Vector3(i * 100, 0, round * 100));
                var (highest, rolled) = (new float[games.Length], new bool[games.Length]);
                for (var time = 0.0; time < 4; time += Frame)
                {
                    Loop.Advance(Frame);
                    foreach (var (i, (first, second)) in games.Index())
                        foreach (var car in new[] { first, second })
                        {
                            highest[i] = Math.Max(highest[i], car.RigidBody.Position.Y);
                            rolled[i] |= car.Transform.Up.Y < 0.3f;
                        }
                }
                for (var i = 0; i < games.Length; i++)
                    pairs.Add(($"{Short(games[i].Item1)}-{Short(games[i].Item2)}", highest[i], rolled[i]));
            }
            var last = order[^1];
            order.RemoveAt(order.Count - 1);
            order.Insert(1, last);
        }
        return pairs;

        string Short(Tarvo_CarControllerV3 car) => CarWorkshop.Cars[cars.IndexOf(car)].Id.Split('_')[1];
    }
}
