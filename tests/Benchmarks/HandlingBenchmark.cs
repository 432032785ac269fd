using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Places.Roads;
using Orvo.Workshop.Carmaking;
using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// The same drives in every car, on flat ground: what a buyer would read in a test report, and how the car answers to keys and stick. Environment
/// variables choose: CARS some of the cars ("SARN PIM"), GROUND another ground than asphalt ("Gravel"), SNOW lays snow on it, and DRIVES some of the
/// drives ("gas_slide lap").
/// </summary>
internal sealed class HandlingBenchmark : Benchmark
{
    private const double Frame = 0.02;

    private Tarvo_CarControllerV3 car = null!;

    public override string Name => "handling";

    /// <summary>Above 0 when the car slides to its right.</summary>
    private float Slide => MathF.Atan2(car.RigidBody.LocalVelocity.X, car.RigidBody.LocalVelocity.Z) * Maths.ToDegrees;

    public override void Run(Action<string, double> print)
    {
        Loop.TakeThread();
        CarWorkshop.Register();
        var chosen = Environment.GetEnvironmentVariable("CARS")?.Split(' ');
        var surface = Surface.Named(Environment.GetEnvironmentVariable("GROUND") ?? "Asphalt");
        if (Environment.GetEnvironmentVariable("SNOW") is not null) Tarvo_GroundMaterials.Instance.ExchangeWithSnow();
        var drives = Environment.GetEnvironmentVariable("DRIVES")?.Split(' ');
        foreach (var entry in CarWorkshop.Cars.Where(entry => chosen?.Any(name => entry.Id.EndsWith(name, StringComparison.OrdinalIgnoreCase)) ?? true))
        {
            Loop.Reset();
            var ground = new SceneObject("Ground");
            ground.Add<BoxCollider>(box =>
                (box.Size, box.Center, box.Surface) = (new Vector3(20000, 1, 20000), new Vector3(0, -0.5f, 0), surface));
            car = DrivenCar.Build(entry.Id, Vector3.Zero);
            foreach (var (drive, measure) in new (string, Func<double>)[]
            {
                ("to50.s", () => Reach(50)),
                ("to100.s", () => Reach(100)),
                ("top.kmh", Top),
                ("stop.m", Stop),
                ("corner.g", Corner),
                ("lean.deg", Lean),
                ("gas_slide.deg", PowerSlide),
                ("stick.kmh", () => Press(() => Devices.Feed(PadAxis.LeftX, 1), () => Devices.Feed(PadAxis.LeftX, 0))),
                ("keys.kmh", () => Press(() => Devices.Feed(Key.D, true), () => Devices.Feed(Key.D, false))),
                ("drift.percent", () => 100 * new[] { 50, 70, 90 }.Min(speed => Drift(speed, UsualHand).Held)),
                ("spins.of36", Spins),
                ("lap.s", Lap),
                ("start.aside.m", Start),
                ("tuned_start.aside.m", TunedStart),
            })
            {
                if (drives is not null && !drives.Contains(drive.Split('.')[0])) continue;
                Begin();
                print($"{entry.Id}.{drive}", measure());
            }
        }
        Loop.Reset();
    }

    private static void Play() => Loop.Advance(Frame);

    private static void PlaySeconds(double seconds)
    {
        for (var time = 0.0; time < seconds; time += Frame) Play();
    }

    /// <summary>Stands the car on the ground and waits until gear changes and slides of the previous drive are over.</summary>
    private void Begin()
    {
        car.SwitchBehaviorType(BehaviorType.Racing);
        (car.externalController, car.gasInput, car.brakeInput, car.steerInput, car.handbrakeInput) = (true, 0, 0, 0, 0);
        car.RigidBody.Place(Vector3.UnitY * 0.05f, Quaternion.Identity);
        car.SetVelocityToZero();
        PlaySeconds(2);
    }

    /// <summary>How far from its line the car is after four seconds of gas without steering, in the worst of several starts: random forces push each one aside.</summary>
    private double Start()
    {
        const int Starts = 16;
        var most = 0f;
        for (var i = 0; i < Starts; i++)
        {
            Begin();
            car.SwitchBehaviorType(i % 2 == 0 ? BehaviorType.Racing : BehaviorType.Drift);
            var (from, right) = (car.RigidBody.Position, car.Transform.Right);
            (car.useStartRandomForces, car.gasInput) = (true, 1);
            PlaySeconds(4);
            most = Math.Max(most, MathF.Abs(Vector3.Dot(car.RigidBody.Position - from, right)));
        }
        car.useStartRandomForces = false;
        return most;
    }

    /// <summary>The same with the strongest cards that a car can have.</summary>
    private double TunedStart()
    {
        var best = OrvoSettings.Instance;
        car.Tacom.SetANOMForced(best.maxA, best.maxN, best.maxO, best.maxM);
        return Start();
    }

    /// <summary>Gives full gas until the car has this speed in km/h, for a minute at most. Returns the seconds that it took.</summary>
    private double Reach(float speed)
    {
        car.gasInput = 1;
        var time = 0.0;
        for (; car.Speed < speed && time < 60; time += Frame) Play();
        return time;
    }

    private double Top()
    {
        Reach(500);
        return car.Speed;
    }

    private double Stop()
    {
        Reach(100);
        var from = car.RigidBody.Position;
        (car.gasInput, car.brakeInput) = (0, 1);
        while (car.RigidBody.LocalVelocity.Z > 0.1f) Play();
        return Vector3.Distance(from, car.RigidBody.Position);
    }

    /// <summary>The hardest bend that it holds for half a second at about 80 km/h.</summary>
    private double Corner()
    {
        var best = 0f;
        Bend(80, 6, force => best = Math.Max(best, force));
        return best;
    }

    /// <summary>Degrees by which the body that one sees leans out of a bend at 0.7 g.</summary>
    private double Lean()
    {
        var lean = 0.0;
        Bend(80, 6, force =>
        {
            if (lean == 0 && force > 0.7f)
                lean = MathF.Abs(Maths.DeltaAngle(0, car.Transform.Angles.Z + (car.chassis?.Transform.LocalAngles.Z ?? 0)));
        });
        return lean;
    }

    /// <summary>How far the tail steps out when the driver gives full gas in a bend at 45 km/h.</summary>
    private double PowerSlide()
    {
        var most = 0f;
        Bend(45, 2, _ => { }, 0.6f);
        car.gasInput = 1;
        for (var time = 0.0; time < 2; time += Frame)
        {
            Play();
            most = Math.Max(most, MathF.Abs(Slide));
        }
        return most;
    }

    /// <summary>Steers more and more at an even speed, and tells the force in the bend, in g over the last half second.</summary>
    /// <param name="speed">In km/h.</param>
    /// <param name="most">How far the wheel is turned in the end; 1 is all the way.</param>
    private void Bend(float speed, double seconds, Action<float> each, float most = 1)
    {
        const int Half = 25;
        Reach(speed);
        var lately = new Queue<Vector3>();
        for (var time = 0.0; time < seconds; time += Frame)
        {
            car.gasInput = Math.Clamp((speed - car.Speed) * 0.3f, 0, 1);
            car.steerInput = most * (float)(time / seconds);
            Play();
            lately.Enqueue(car.RigidBody.Velocity);
            if (lately.Count <= Half) continue;
            var (before, now) = (lately.Dequeue(), car.RigidBody.Velocity);
            var turned = MathF.Atan2(before.Z * now.X - before.X * now.Z, before.X * now.X + before.Z * now.Z);
            each(MathF.Abs(turned) / (Half * (float)Frame) * now.Length() / 9.81f);
        }
    }

    /// <summary>The speed that is left of 100 km/h after three seconds of full steering and full gas.</summary>
    private double Press(Action press, Action release)
    {
        Reach(100);
        car.externalController = false;
        Devices.Feed(Key.W, true);
        press();
        PlaySeconds(3);
        var speed = car.Speed;
        Devices.Feed(Key.W, false);
        release();
        return speed;
    }

    /// <summary>How many of 36 drives end in a spin when drivers, quick and slow, careful and bold, hold a slide by keys.</summary>
    private double Spins()
    {
        var hands = from late in new[] { 6, 8, 10 } from wanted in new[] { 28, 35, 42 } from bold in new[] { 15, 25 } select new Hand(late, wanted, bold);
        return hands.Sum(hand => new[] { 60, 90 }.Count(speed => Drift(speed, hand).Spins));
    }

    /// <param name="Late">Frames until he sees what the car does.</param>
    /// <param name="Wanted">Degrees of the slide that he holds.</param>
    /// <param name="Bold">How many degrees more than that make him lift off.</param>
    private sealed record Hand(int Late, int Wanted, int Bold);

    private static readonly Hand UsualHand = new(8, 35, 20);

    /// <summary>
    /// The part of ten seconds for which a driver with three keys holds a slide of 12 to 65 degrees. He sees it late, steers into the bend or out of it, and
    /// lifts off when the tail runs away.
    /// </summary>
    private (double Held, bool Spins) Drift(int speed, Hand hand)
    {
        Begin();
        Reach(speed);
        car.SwitchBehaviorType(BehaviorType.Drift);
        car.externalController = false;
        Keys(gas: false, right: true, left: false, handbrake: true);
        PlaySeconds(0.5);
        var (seen, held, spins) = (new Queue<float>(), 0, false);
        for (var step = 0; step < 10 / Frame; step++)
        {
            var slide = -Slide;
            seen.Enqueue(slide);
            // Until he sees anything he takes it for a slide of 20 degrees.
            var known = seen.Count > hand.Late ? seen.Dequeue() : 20;
            Keys(gas: known < hand.Wanted + hand.Bold, right: known < hand.Wanted - 7, left: known > hand.Wanted + 7, handbrake: false);
            Play();
            if (slide is >= 12 and <= 65 && car.Speed > 15) held++;
            spins |= MathF.Abs(slide) > 100 && car.Speed > 5;
        }
        Keys(false, false, false, false);
        return (held * Frame / 10, spins);

        static void Keys(bool gas, bool right, bool left, bool handbrake)
        {
            Devices.Feed(Key.W, gas);
            Devices.Feed(Key.D, right);
            Devices.Feed(Key.A, left);
            Devices.Feed(Key.Space, handbrake);
        }
    }

    /// <summary>A lap of straights, bends and a hairpin, by a driver who uses three quarters of the car's grip.</summary>
    private double Lap()
    {
        var grip = (float)Corner();
        Begin();
        var middle = Course();
        var driver = car.Object.Add<RouteDriver>();
        driver.SideGrip = grip * 9.81f * 0.75f;
        driver.Follow(new PathConfig { isLooped = true, leftBorderSpline = Border(-4), rightBorderSpline = Border(4) });
        var time = 0.0;
        for (; driver.Laps < 1 && time < 200; time += Frame) Play();
        driver.Destroy();
        return time;

        BorderSpline Border(float aside) => new([.. middle.Select((point, i) =>
        {
            var ahead = Vector3.Normalize(middle[(i + 1) % middle.Length] - middle[(i + middle.Length - 1) % middle.Length]);
            return point + new Vector3(ahead.Z, 0, -ahead.X) * aside;
        })]);
    }

    /// <summary>Points two metres apart, beginning at the car and heading along its nose.</summary>
    private static Vector3[] Course()
    {
        var points = new List<Vector3>();
        var (place, heading) = (Vector3.Zero, 0f);
        foreach (var (length, turn) in new[] { (200, 0f), (60, 90f), (40, -60f), (40, 60f), (120, 0), (45, 180), (160, 0f), (50, -90f), (50, 90f) })
            for (var i = 0; i < length / 2; i++)
            {
                points.Add(place);
                heading += turn * Maths.ToRadians / (length / 2);
                place += new Vector3(MathF.Sin(heading), 0, MathF.Cos(heading)) * 2;
            }
        // A smooth curve back to the start, which it reaches in the direction of the first straight.
        var (from, steps) = (place, (int)(place.Length() / 2));
        var (a, b) = (new Vector3(MathF.Sin(heading), 0, MathF.Cos(heading)) * place.Length(), Vector3.UnitZ * place.Length());
        for (var i = 0; i < steps; i++)
        {
            var t = i / (float)steps;
            points.Add((2 * t * t * t - 3 * t * t + 1) * from + (t * t * t - 2 * t * t + t) * a + (t * t * t - t * t) * b);
        }
        return [.. points];
    }
}
