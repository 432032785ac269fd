/*
 * Measures what the panels over ten cars cost in a frame, and then the same scene with all
 * instrument clusters added. The cars stay for the second Play, so the clusters' own cost is the
 * difference between the two results. Play runs 100 frames unmeasured and then averages over 600.
 * Its inner Step moves the cars and the camera equally, which keeps the view of them the same
 * throughout.
 */
using System.Diagnostics;
using System.Numerics;
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Lab;

namespace Orvo.Tests.Benchmarks;

/// <summary>Ten moving cars with their names and what a hunt shows over them, then with every car's instruments as well.</summary>
internal sealed class PanelsBenchmark : Benchmark
{
    private const int Cars = 10, Frames = 600;

    public override string Name => "panels";

    public override void Run(Action<string, double> print)
    {
        // No window is opened here, so the canvases are told beforehand to draw all the same.
        Canvas.DrawsWithoutWindow = true;
        Clusters.Register();
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 3, -12);
        var config = new CarConfig("WREN") { uiElementsPoints = [At(-1.4f, 1), At(0, 2), At(0, 1.2f)] };
        // ToArray matters: Step goes through the cars in each frame, and a lazy query would build
        // ten new ones each time.
        var cars = Enumerable.Range(0, Cars).Select(i =>
        {
            var car = new SceneObject("Car").Add<SampleRoomCar>(made => (made.Name, made.CareerLevel) = ($"Driver {i}", i * 10));
            car.CarUI.Init(car, config);
            car.CarUI.PlayerNamePanel.SetActive(true);
            // Car 0 is the hunter; the others show from 1 to 9 out of 10.
            car.CarUI.HuntUIPanelRemotePlayer.UpdatePanel(false, i, 10, isHunter: i == 0);
            return car;
        }).ToArray();
        Play("over_cars", static _ => { });

        var clusters = Clusters.Names.Select(static name => Template.Create<Cluster>(Clusters.PathOf(name))!).ToArray();
        foreach (var cluster in clusters) cluster.CameraChangeCallback(Tarvo_Camera.CameraMode.FPS);
        Play("with_22_clusters", frame =>
        {
            foreach (var cluster in clusters)
            {
                cluster.Transform.Position += new Vector3(0, 0, 0.4f);
                // The values change with each frame, so the instruments have something new to show
                // every time.
                cluster.SetSpeed(frame * 0.2f);
                // The product is taken before the remainder, so the value runs from 3000 to below
                // 7000: frame 108 gives 6996 and frame 109 falls back to 3033.
                cluster.SetRPM(3000 + frame * 37 % 4000);
                cluster.SetNos(frame % 100 * 0.01f);
            }
        });

        void Play(string figure, Action<int> change)
        {
            // The count starts again at 0 for the measured frames, but the cars and the camera go
            // on from where these leave them.
            for (var i = 0; i < 100; i++) Step(i);
            var (watch, bytes) = (Stopwatch.StartNew(), GC.GetAllocatedBytesForCurrentThread());
            for (var i = 0; i < Frames; i++) Step(i);
            print(figure + ".ms", watch.Elapsed.TotalMilliseconds / Frames);
            print(figure + ".bytes", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);

            void Step(int frame)
            {
                // At 60 frames a second, 0.4 a frame makes 24 a second.
                foreach (var car in cars) car.Transform.Position += new Vector3(0, 0, 0.4f);
                camera.Transform.Position += new Vector3(0, 0, 0.4f);
                change(frame);
                Loop.Advance(1 / 60.0);
            }
        }
    }

    private static TRS At(float x, float y) => new(new Vector3(x, y, 0), Quaternion.Identity);
}
