/*
 * Measures what dressed people cost, in two parts that share one hidden window and the gallery
 * scene. The first dresses and destroys people, timing one pass over the crowd and then each
 * person after PeopleWorkshop.Forget. The second calls Measure on the street without the crowd,
 * with it, and with its animators disabled, and prints the differences. The camera must stay where
 * Run puts it, or those three measurements would not show the same view.
 */
using System.Diagnostics;
using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Graphics;
using Orvo.Game.People.Bodies;
using Orvo.Lab;
using Orvo.Tests.Engine.Graphics;
using Orvo.Workshop.Peoplemaking;

namespace Orvo.Tests.Benchmarks;

/// <summary>What people cost: to be made, to be dressed from kept meshes, and sixteen of them on foot in a street.</summary>
internal sealed class PeopleBenchmark : Benchmark
{
    private const int Crowd = 16, Frames = 150;

    private static readonly string[] Wear = ["Shirt/3", "Outwear/0", "Outwear/1", "Cap/0", "Pants/1", "Skirts/0", "Sneakers/2", "Glasses/1", "Hairstyle/3", "Hairstyle/4"];

    public override string Name => "people";

    public override void Run(Action<string, double> print)
    {
        using var window = HiddenWindow.Open(1280, 720, out var problem) ?? throw new InvalidOperationException(problem);
        Orvo.Places.AllPlaces.Register();
        AllSamples.Register();
        Quality.Level = QualityLevel.Low;
        Scenes.Load("Gallery");
        Loop.Advance(1 / 60.0);
        var camera = Camera.Main!.Transform;
        camera.Object.Get<CameraBrain>()!.Enabled = false;
        camera.Position = new Vector3(-1.5f, 2.2f, -20);
        camera.LookAt(camera.Position + new Vector3(0.1f, -0.12f, 1));

        var watch = Stopwatch.StartNew();
        // One pass over the same sixteen outfits comes first, so whatever still has to be made is
        // counted here and not in the figures from disk.
        for (var i = 0; i < Crowd; i++) Dress(i).Object.Destroy();
        print("make_or_load_all.s", watch.Elapsed.TotalSeconds);
        var dressing = new List<double>();
        for (var i = 0; i < Crowd; i++)
        {
            // Forget runs before the watch restarts, so its own time is left out, while Destroy is
            // counted.
            PeopleWorkshop.Forget();
            watch.Restart();
            Dress(i).Object.Destroy();
            dressing.Add(watch.Elapsed.TotalMilliseconds);
        }
        // Of 16 sorted times this takes index 8, the upper of the two middle ones.
        print("dress_from_disk.ms", dressing.Order().ElementAt(Crowd / 2));
        print("dress_from_disk.worst.ms", dressing.Max());

        var (before, allBefore, frameBefore) = Measure(window);
        // Read before the crowd is dressed, since the crowd's figures below are the difference to
        // these.
        var (draws, triangles) = (Renderer.DrawCalls, Renderer.Triangles);
        var crowd = new List<Animator>();
        for (var i = 0; i < Crowd; i++)
        {
            var body = Dress(i);
            // Four columns by four rows, each column a little further back; -2.2 undoes the
            // camera's height. Person 5 is in column 1 of row 1, at x 0.1 and z 10 from the
            // camera.
            body.Transform.Position = camera.Position + new Vector3(i % 4 * 1.3f - 1.2f, -2.2f, 4 + i / 4 * 5 + i % 4);
            body.Transform.LocalAngles = new Vector3(0, i * 50, 0);
            var animator = body.Object.Add<Animator>();
            (animator.Plan, animator.Shows) = (Assets.Load<CharacterBodyConfig>($"BodyConfigs/{Type(i)}")!.AnimatorController, body.Renderers);
            animator.SetFloat("Magnitude", i % 3 == 0 ? 0 : 1);
            animator.SetFloat("Speed", 0.5f);
            crowd.Add(animator);
        }
        var (with, allWith, frameWith) = Measure(window);
        print("crowd.frame.ms", frameWith - frameBefore);
        print("crowd.main.ms", with - before);
        print("crowd.all.cores.ms", allWith - allBefore);
        print("crowd.draws", Renderer.DrawCalls - draws);
        print("crowd.triangles", Renderer.Triangles - triangles);
        // The people stay in view and only their animators stop, so the drop in main thread time
        // is the cost of animating them.
        foreach (var animator in crowd) animator.Enabled = false;
        print("crowd.moving.ms", with - Measure(window).Main);
        Loop.Reset();
    }

    private static SkinType Type(int number) => number % 2 == 0 ? SkinType.Male : SkinType.Female;

    /// <summary>
    /// The number alone decides the outfit, so each pass dresses the same people. Number 5 wears
    /// entries 5 and 19 % 10 = 9, "Skirts/0" and "Hairstyle/4".
    /// </summary>
    private static Skin Dress(int number) => PeopleSheet.Dress(Type(number), [Wear[number % Wear.Length], Wear[(number * 3 + 4) % Wear.Length]]);

    /// <summary>The work of the main thread and of all cores for a frame, and how long a median frame lasts.</summary>
    private static (double Main, double All, double Frame) Measure(HiddenWindow window)
    {
        // Forty frames go unmeasured, so that the first ones after a change of the scene do not
        // count.
        for (var i = 0; i < 40; i++) Frame();
        var process = Process.GetCurrentProcess();
        // Process may hold on to values it has read, so it is refreshed before each reading of the
        // processor time.
        process.Refresh();
        var (own, all) = (Clock.ThreadMilliseconds, process.TotalProcessorTime);
        var lengths = new double[Frames];
        for (var i = 0; i < Frames; i++)
        {
            var begun = Stopwatch.GetTimestamp();
            Frame();
            lengths[i] = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        }
        process.Refresh();
        Array.Sort(lengths);
        return ((Clock.ThreadMilliseconds - own) / Frames, (process.TotalProcessorTime - all).TotalMilliseconds / Frames, lengths[Frames / 2]);

        void Frame()
        {
            Loop.Advance(1 / 60.0);
            window.Show();
        }
    }
}
