/*
 * Times physics steps of 0.02 seconds in a scene that is built in code. Run makes the map and
 * times it together with its first step, adds cars and crates, lets them move for 250 steps and
 * then measures 500 more. MakeCar appends its wheels to a shared list, four per car, and Step
 * relies on that order to tell cars and wheels apart. The printed bytes are those allocated on the
 * calling thread only.
 */
using System.Diagnostics;
using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;

namespace Orvo.Tests.Benchmarks;

/// <summary>A full room: 16 driven cars and 300 loose bodies on a map of 200,000 triangles.</summary>
internal sealed class PhysicsBenchmark : Benchmark
{
    /// <summary>Squares along each side of the map; each is two triangles.</summary>
    private const int Side = 316;
    /// <summary>
    /// With 316 squares the map reaches from -158 * 3 = -474 to 474 on both axes.
    /// </summary>
    private const float Spacing = 3;

    public override string Name => "physics";

    public override void Run(Action<string, double> print)
    {
        Loop.Reset();
        var clock = Stopwatch.StartNew();
        MakeMap();
        Loop.Advance(0.02);
        print("map.load.ms", clock.Elapsed.TotalMilliseconds);

        var wheels = new List<Wheel>();
        // A grid of 4 by 4 cars, 14 apart: car 5 starts at x -7 and z -7.
        for (var i = 0; i < 16; i++) MakeCar(new Vector3(i % 4 * 14 - 21, 2.5f, i / 4 * 14 - 21), wheels);
        // Fifteen rows of twenty, each row 0.2 higher than the one before. Crate 45 is in column 5
        // of row 2, at x -20, y 3.4 and z -22.
        for (var i = 0; i < 300; i++) MakeCrate(new Vector3(i % 20 * 4 - 40, 3 + i / 20 * 0.2f, i / 20 * 4 - 30));

        // These steps are one whole round of driving forwards and back, and the 500 measured ones
        // are two more, so both directions count in the same proportion as they occur.
        for (var i = 0; i < 250; i++) Step(i);
        var before = GC.GetAllocatedBytesForCurrentThread();
        var times = new double[500];
        for (var i = 0; i < times.Length; i++)
        {
            clock.Restart();
            Step(250 + i);
            times[i] = clock.Elapsed.TotalMilliseconds;
        }
        print("step.ms", times.Average());
        print("step.worst.ms", times.Max());
        print("step.bytes", (GC.GetAllocatedBytesForCurrentThread() - before) / (double)times.Length);
        Loop.Reset();

        // The torque turns by the step's number: of each 250 steps the first 200 drive forwards
        // and the last 50 backwards, so step 449 still pushes with 350 and step 450 with -350.
        void Step(int number)
        {
            // Each car drives its own circle, and the crates in its way never come to rest.
            for (var i = 0; i < wheels.Count; i++)
            {
                // Of each four wheels the front two steer and the others drive.
                wheels[i].MotorTorque = i % 4 < 2 ? 0 : number % 250 < 200 ? 350 : -350;
                // i / 4 is the car, so the angle grows from 12 for the first car to 27 for the
                // last.
                wheels[i].SteerAngle = i % 4 < 2 ? 12 + i / 4 : 0;
            }
            Loop.Advance(0.02);
        }
    }

    private static void MakeMap()
    {
        var positions = new Vector3[(Side + 1) * (Side + 1)];
        // Points are stored row by row along x, which is the order that the triangle indices below
        // count on. The sines make hills of at most 1 up or down.
        for (var z = 0; z <= Side; z++)
            for (var x = 0; x <= Side; x++)
                positions[z * (Side + 1) + x] = new Vector3((x - Side / 2) * Spacing, MathF.Sin(x * 0.3f) * MathF.Cos(z * 0.2f), (z - Side / 2) * Spacing);
        var triangles = new List<int>(Side * Side * 6);
        for (var z = 0; z < Side; z++)
            for (var x = 0; x < Side; x++)
            {
                var corner = z * (Side + 1) + x;
                // Both triangles wind the same way and share the square's diagonal. The first
                // square gives 0, 317, 1 and 1, 317, 318.
                triangles.AddRange([corner, corner + Side + 1, corner + 1, corner + 1, corner + Side + 1, corner + Side + 2]);
            }
        new SceneObject("Map").Add<MeshCollider>(map => map.Mesh = new Mesh { Positions = positions, Triangles = [[.. triangles]] });
    }

    private static void MakeCar(Vector3 at, List<Wheel> wheels)
    {
        var car = new SceneObject("Car");
        car.Transform.Position = at;
        car.Add<BoxCollider>(box => (box.Size, box.Center) = (new Vector3(1.7f, 0.8f, 4.2f), new Vector3(0, 0.55f, 0)));
        car.Add<Body>(body => (body.Mass, body.CenterOfMass) = (1300, new Vector3(0, 0.3f, 0.1f)));
        for (var i = 0; i < 4; i++)
        {
            var mount = new SceneObject("Wheel", car);
            // The first two are the front wheels, which Step steers, and even numbers sit at
            // positive x. Changing this order would make Step drive or steer the wrong ones.
            mount.Transform.LocalPosition = new Vector3(i % 2 == 0 ? 0.8f : -0.8f, 0.25f, i < 2 ? 1.3f : -1.3f);
            wheels.Add(mount.Add<Wheel>(wheel => wheel.Mass = 65));
        }
    }

    private static void MakeCrate(Vector3 at)
    {
        var crate = new SceneObject("Crate");
        crate.Transform.Position = at;
        crate.Add<BoxCollider>(box => box.Size = new Vector3(0.8f));
        crate.Add<Body>(body => body.Mass = 20);
    }
}
