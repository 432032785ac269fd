/*
 * Times garage work by running an action together with the frame that shows it and reading the
 * thread's clock before and after. Run first measures the screens in a played game, then opens the
 * one window that all later steps draw to, warms up, and goes on to cards, part swaps, repaints
 * and nine arriving cars. Begin builds a fresh stage for the last two scenes, so whatever stands
 * on it has to be added afterwards. Frame and Cost are shared with the other measurements of the
 * class.
 */
using Orvo.Engine.Graphics;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Places;
using Orvo.Tests.Engine.Graphics;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// What a player waits for in his garage: another screen, a long list of cards, another part or colour of his car; and what nine strangers' cars cost
/// him as they arrive. Nearly all are milliseconds of the main thread, each up to the next picture.
/// </summary>
internal sealed partial class GarageBenchmark : Benchmark
{
    private const string Car = "TOKARI_SARN";

    /// <summary>
    /// Count is how many variants of a part are tried, indices 0 to Count - 1. The body kit is
    /// measured on its own in Run.
    /// </summary>
    private static readonly (TunningType Type, int Count)[] Parts =
    [
        (TunningType.bFront, 4), (TunningType.bBack, 4), (TunningType.bHood, 4), (TunningType.roof, 3), (TunningType.bSide, 4), (TunningType.splr, 5),
        (TunningType.hLights, 3), (TunningType.rLights, 3), (TunningType.fWing, 3), (TunningType.rWing, 3), (TunningType.mirrors, 3), (TunningType.acsry, 6),
    ];

    private HiddenWindow window = null!;

    public override string Name => "garage";

    public override void Run(Action<string, double> print)
    {
        MeasureScreens(print);
        using (window = HiddenWindow.Open(1280, 720, out var problem) ?? throw new InvalidOperationException(problem))
        {
            AllPlaces.Register();
            WarmUp();
            MeasureCards(print);
            CarWorkshop.MakeAll();
            Begin(new Vector3(5, 2, 7));
            var skin = CarSkin.Show(Car);
            for (var i = 0; i < 30; i++) Frame();
            // The cost of a frame in which nothing changes; it is subtracted from the repaints
            // below, but not from swaps and kits.
            var idle = Median(Enumerable.Range(0, 60).Select(_ => Cost(Frame)));
            print("idle.ms", idle);

            // With four variants the order is 1, 2, 3, 0, so each part ends on variant 0 before
            // the next one begins. ToArray runs the swaps here, in order and only once, although
            // two figures are taken from them.
            var swaps = Parts.SelectMany(part => Enumerable.Range(0, part.Count).Select(index => Cost(() =>
            {
                skin.ReplaceOnePart(part.Type, (index + 1) % part.Count);
                Frame();
            }))).ToArray();
            print("swap.ms", Median(swaps));
            print("swap.longest.ms", swaps.Max());

            print("kit.ms", Median(Enumerable.Range(1, 9).Select(i => Cost(() =>
            {
                skin.ReplaceOnePart(TunningType.bKit, i % 3);
                Frame();
            }))));

            var repaints = Enumerable.Range(0, 100).Select(i => Cost(() =>
            {
                // A hundred different hues, from 0 to 0.99, so that no paint comes twice.
                skin.Wear(skin.Look with { Paint = new Coat(Color.FromHsv(i / 100f, 0.8f, 0.8f)) });
                Frame();
            }) - idle).ToArray();
            print("repaint.ms", Median(repaints));

            Begin(new Vector3(1.5f, 3, -9));
            // The fixed seed gives the nine cars the same parts in each run, which keeps the
            // figures comparable.
            var dice = new Random(3);
            var cars = CarList.All.Take(9).Select((entry, i) =>
            {
                var car = new SceneObject(entry.Id).Add<CarSkin>();
                // Three columns 4 apart and three rows 6 apart: car 5 stands at x = 4, z = 6.
                car.Transform.Position = new Vector3((i % 3 - 1) * 4, 0, i / 3 * 6);
                var look = CarLook.Stock(entry.Id);
                car.Choose(look with
                {
                    // Place 1 is the kit's, which would cover all other parts.
                    Parts = CarSpawner.Validate(look.Config, [.. Enumerable.Range(0, 13).Select(place => place == 1 ? 0 : dice.Next(4))]),
                    Paint = new Coat(Color.FromHsv(i / 9f, 0.7f, 0.8f)),
                    Front = look.Front with { Rim = new Rim(0, i % 3) },
                    Rear = look.Rear with { Rim = new Rim(0, i % 3) },
                });
                car.IsMerged = true;
                return car;
            }).ToArray();
            for (var i = 0; i < 30; i++) Frame();
            var builds = cars.Select(static car => car.SetSkin(useAsync: true, redrawVinyls: true)).ToArray();
            // The builds go on while frames are played, and each frame's cost is kept, because the
            // longest one is the hitch that a player would notice.
            var frames = new List<double>();
            while (!Array.TrueForAll(builds, static build => build.IsCompleted)) frames.Add(Cost(Frame));
            // A failed build counts as completed too; this throws its exception here.
            foreach (var build in builds) build.GetAwaiter().GetResult();
            // Ten more frames catch work that follows the builds, and leave Max something to read
            // if all were done at once. They count in join.frames.
            for (var i = 0; i < 10; i++) frames.Add(Cost(Frame));
            print("join.ms", frames.Max());
            print("join.frames", frames.Count);
            print("nine.draws", Renderer.DrawCalls);
            print("nine.triangles", Renderer.Triangles);
        }
        Loop.Reset();
    }

    private static void Begin(Vector3 eye)
    {
        Loop.Reset();
        Loop.TakeThread();
        new SceneObject("Sky").Add<Sky>();
        Stagecraft.Floor(null, 40, Vector3.Zero);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = eye;
        camera.Transform.LookAt(new Vector3(0, 0.6f, 0));
    }

    private void Frame()
    {
        // A fixed step, so the scene moves on equally however long the frame really took.
        Loop.Advance(1 / 60.0);
        window.Show();
    }

    private static double Cost(Action work)
    {
        var start = Clock.ThreadMilliseconds;
        work();
        return Clock.ThreadMilliseconds - start;
    }

    /// <summary>
    /// Needs at least one time; of an even count it takes the upper middle one, so index 30 of 60.
    /// </summary>
    private static double Median(IEnumerable<double> times) => times.Order().ToArray() is var sorted ? sorted[sorted.Length / 2] : 0;
}
