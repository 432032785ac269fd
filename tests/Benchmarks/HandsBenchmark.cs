using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Workshop.Carmaking;
using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// What an ordinary player makes of each car: he sees what happens 0.15 s late, and his keys are pressed or not. His best time by keys and by stick on a
/// winding road, and how far he slides round bends. CARS and GROUND choose as in the benchmark "handling".
/// </summary>
internal sealed class HandsBenchmark : Benchmark
{
    private const double Frame = 0.02;
    /// <summary>Frames until he sees what happens.</summary>
    private const int Late = 8;
    /// <summary>Metres between two points of the road.</summary>
    private const float Step = 2;

    private static readonly Vector3[] Road = [.. Wind((140, 0), (60, 90), (40, -60), (40, 60), (120, 0), (45, 180), (120, 0), (50, -90), (50, 90), (90, 0),
        (120, 100), (90, -50), (30, -80), (100, 0))];

    // What he does not know yet, frame by frame. On the road and in a drift these are different numbers.
    private readonly Queue<(float, float, float)> seen = [];
    private Tarvo_CarControllerV3 car = null!;

    public override string Name => "hands";

    /// <summary>Above 0 when the nose points to the right of the car's way.</summary>
    private float Slide => -MathF.Atan2(car.RigidBody.LocalVelocity.X, car.RigidBody.LocalVelocity.Z) * Maths.ToDegrees;

    public override void Run(Action<string, double> print)
    {
        Loop.TakeThread();
        CarWorkshop.Register();
        var chosen = Environment.GetEnvironmentVariable("CARS")?.Split(' ');
        foreach (var entry in CarWorkshop.Cars.Where(entry => chosen?.Any(name => entry.Id.EndsWith(name, StringComparison.OrdinalIgnoreCase)) ?? true))
        {
            Loop.Reset();
            new SceneObject("Ground").Add<BoxCollider>(box =>
                (box.Size, box.Center, box.Surface) = (new Vector3(20000, 1, 20000), new Vector3(0, -0.5f, 0), Surface.Named(Environment.GetEnvironmentVariable("GROUND") ?? "Asphalt")));
            car = DrivenCar.Build(entry.Id, Vector3.Zero);
            print(entry.Id + ".keys.road.s", BestStage(byKeys: true));
            print(entry.Id + ".stick.road.s", BestStage(byKeys: false));
            foreach (var radius in new[] { 20, 35, 55 })
            {
                var (slide, speed) = Drift(radius);
                print($"{entry.Id}.drift.{radius}m.deg", slide);
                print($"{entry.Id}.drift.{radius}m.kmh", speed);
            }
        }
        Loop.Reset();
    }

    private void Begin(BehaviorType manners, Vector3 place, float speed)
    {
        Release();
        car.SwitchBehaviorType(manners);
        car.externalController = false;
        car.RigidBody.Place(place + Vector3.UnitY * 0.05f, Quaternion.Identity);
        car.SetVelocityToZero();
        for (var i = 0; i < 50; i++) Loop.Advance(Frame);
        car.RigidBody.Velocity = Vector3.UnitZ * speed;
        seen.Clear();
    }

    private static void Release()
    {
        Press(gas: false, brake: false, handbrake: false, steer: 0);
        Stick(0, 0);
    }

    private static void Press(bool gas, bool brake, bool handbrake, int steer)
    {
        Devices.Feed(Key.W, gas);
        Devices.Feed(Key.S, brake);
        Devices.Feed(Key.Space, handbrake);
        Devices.Feed(Key.D, steer > 0);
        Devices.Feed(Key.A, steer < 0);
    }

    private static void Stick(float steer, float pedals)
    {
        Devices.Feed(PadAxis.LeftX, steer);
        Devices.Feed(PadAxis.RightTrigger, Math.Max(0, pedals));
        Devices.Feed(PadAxis.LeftTrigger, Math.Max(0, -pedals));
    }

    /// <summary>His best time: he dares more from run to run, until he no longer stays on the road.</summary>
    private double BestStage(bool byKeys)
    {
        var (best, failures) = (double.NaN, 0);
        for (var dare = 0.75f; dare < 16 && failures < 3; dare += 0.75f)
        {
            if (Stage(dare, byKeys) is { } time) (best, failures) = (double.IsNaN(best) ? time : Math.Min(best, time), 0);
            else failures++;
        }
        return best;
    }

    /// <summary>His time on the road; null when he left it, or needed too long.</summary>
    /// <param name="dare">Metres a second squared with which he takes bends.</param>
    private double? Stage(float dare, bool byKeys)
    {
        // Where he dares little in bends, as on snow, he also brakes gently and early.
        var brakes = Math.Min(6, dare);
        const float HalfRoad = 4;
        var speeds = new float[Road.Length];
        for (var i = Road.Length - 1; i >= 0; i--)
        {
            var bend = MathF.Abs(Turn(At(i) - At(i - 2), At(i + 2) - At(i))) * Maths.ToRadians / (2 * Step);
            speeds[i] = MathF.Sqrt(dare / Math.Max(bend, 1e-4f));
            if (i < Road.Length - 1) speeds[i] = Math.Min(speeds[i], MathF.Sqrt(speeds[i + 1] * speeds[i + 1] + 2 * brakes * Step));
        }
        Begin(BehaviorType.Racing, Vector3.Zero, 0);
        var (nearest, time) = (0, 0.0);
        for (; nearest < Road.Length - 5; time += Frame)
        {
            var (place, speed) = (car.RigidBody.Position, car.Speed / 3.6f);
            while (nearest < Road.Length - 5 && Vector3.DistanceSquared(At(nearest + 1), place) < Vector3.DistanceSquared(At(nearest), place)) nearest++;
            if (Vector3.Distance(At(nearest) with { Y = place.Y }, place) > HalfRoad || time > 250)
            {
                Release();
                return null;
            }
            // He looks at the road most of a second ahead, and feels where the car is turning to.
            const float Ahead = 0.7f;
            var goal = At(nearest + 2 + (int)(speed * Ahead / Step)) - place;
            var turning = car.RigidBody.AngularVelocity.Y * Maths.ToDegrees * Ahead / 2;
            seen.Enqueue((Turn(speed > 2 ? car.RigidBody.Velocity : car.Transform.Forward, goal) - (byKeys ? turning : turning / 2), speeds[Math.Min(nearest + (int)(speed * 0.1f), Road.Length - 1)] - speed, 0));
            var (angle, gap, _) = seen.Count > Late ? seen.Dequeue() : (0, 1, 0);
            if (byKeys) Press(gap > 0, gap < -1.5f, false, MathF.Abs(angle) > 2 ? MathF.Sign(angle) : 0);
            else Stick(Math.Clamp(angle / 10, -1, 1), Math.Clamp(gap, -1, 1));
            Loop.Advance(Frame);
        }
        Release();
        return time;

        static Vector3 At(int i) => Road[Math.Clamp(i, 0, Road.Length - 1)];
    }

    /// <summary>
    /// Slides round a bend to the right for eight seconds: staying on the road matters more than the angle. Returns how far the car slid on average, while it was on the
    /// road, and how fast it was.
    /// </summary>
    private (double Slide, double Speed) Drift(float radius)
    {
        const float Wanted = 35, HalfRoad = 5;
        var middle = new Vector3(radius, 0, 0);
        // He comes in at a speed at which the bend asks for 6 metres a second squared, and wants to keep a little more.
        Begin(BehaviorType.Drift, Vector3.Zero, MathF.Sqrt(6 * radius));
        var (slides, speeds) = (0.0, 0.0);
        // The first 75 frames, in which the slide begins, do not count.
        const int Steps = 400, First = 75;
        for (var i = 0; i < Steps; i++)
        {
            var (place, velocity) = (car.RigidBody.Position with { Y = 0 }, car.RigidBody.Velocity);
            // How far outside his line he will be in half a second.
            var aside = Vector3.Distance(place + velocity * 0.5f, middle) - MathF.Sqrt(radius * radius + velocity.LengthSquared() * 0.25f);
            seen.Enqueue((car.Speed / 3.6f - MathF.Sqrt(6.4f * radius), aside, Slide));
            var (fast, wide, slide) = seen.Count > Late ? seen.Dequeue() : (0, 0, 0);
            if (i < 25) Press(true, false, true, 1);
            else
            {
                // He keeps his speed with short presses. When he runs wide he slides more, when he comes too near the inside he slides less.
                var wanted = Math.Clamp(Wanted + wide * 4, 15, 50);
                Press(gas: wide < 1.5f && slide < 55 && fast < 0, false, false, slide < wanted - 6 ? 1 : slide > wanted + 6 ? -1 : 0);
            }
            Loop.Advance(Frame);
            if (i < First) continue;
            if (MathF.Abs(Vector3.Distance(place, middle) - radius) < HalfRoad) slides += Math.Max(0, Slide);
            speeds += car.Speed;
        }
        Release();
        return (slides / (Steps - First), speeds / (Steps - First));
    }

    private static IEnumerable<Vector3> Wind(params (float Length, float Turn)[] parts)
    {
        var (place, heading) = (Vector3.Zero, 0f);
        foreach (var (length, turn) in parts)
            for (var driven = 0f; driven < length; driven += Step)
            {
                yield return place;
                heading += turn * Maths.ToRadians * Step / length;
                place += new Vector3(MathF.Sin(heading), 0, MathF.Cos(heading)) * Step;
            }
    }

    private static float Turn(Vector3 from, Vector3 to) =>
        Maths.DeltaAngle(MathF.Atan2(from.X, from.Z) * Maths.ToDegrees, MathF.Atan2(to.X, to.Z) * Maths.ToDegrees);
}
