/*
 * Puts the garage scene together step by step and lets the player look round the car. Build
 * readies the car's configuration first, then raises the hall, the turned stage, the cameras, the
 * sound and the screen, yielding its progress on the way. Two orbit cameras serve narrow and wide
 * windows; GarageVisitor sits beside the changer that picks one, follows its choice and turns it
 * by touch or by itself.
 */
using Orvo.Content.Cars;
using Orvo.Content.Screens;
using Orvo.Engine.Audio;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Foundation;
using Binding = Orvo.Engine.Graphics.Binding;

namespace Orvo.Content;

/// <summary>The player's garage with his car in the middle.</summary>
[Scene("Old_Garage")]
public static class OldGarage
{
    public static IEnumerable Build()
    {
        var car = TestDrive.Car;
        yield return System.Threading.Tasks.Task.Run(() => CarWorkshop.Config(car));
        new SceneObject("Sky").Add<Sky>().Look = GarageHall.Light;
        foreach (var part in GarageHall.Build()) yield return part * 0.7f;
        var stage = new SceneObject("Stage").Transform;
        stage.LocalAngles = new Vector3(0, 180, 0);
        yield return 0.9f;
        Cameras(stage);
        new SceneObject("Ambience").Add<SoundEmitter>(emitter => (emitter.Event, emitter.PlaysWhenShown) = ("event:/Ambience/Garage", true));
        Furnishing.Add();
        Canvas.Create("Garage").Holds(TestDrive.Make(stage));
    }

    // A narrow window needs more distance than a wide one to show a whole car.
    private static void Cameras(Transform car)
    {
        var middle = new SceneObject("Middle of the car").Transform;
        middle.Position = car.Position + new Vector3(0, 0.62f, 0);
        new SceneObject("Camera").Add<Camera>().Object.Add<CameraBrain>().BlendTime = 0.6f;
        // A window of 4:3, 1.33, gets the lens of 56 and one of 16:9, 1.78, that of 42. The
        // visitor must sit on this same object, because it looks for the changer there.
        new SceneObject("Views").Add<ResolutionCameraChanger>(views => views.Cameras =
        [
            new ResolutionCamera { Camera = View("Narrow", 56), MinAspect = 1, MaxAspect = 1.55f },
            new ResolutionCamera { Camera = View("Wide", 42), MinAspect = 1.55f, MaxAspect = 2.4f },
        ]).Object.Add<GarageVisitor>();

        SceneObject View(string name, float lens) => new SceneObject(name).Add<OrbitCamera>(view =>
        {
            (view.Follow, view.LookAt, view.FieldOfView, view.Binding, view.Damping) = (middle, middle, lens, Binding.World, 0.12f);
            (view.Orbits[0], view.Orbits[1], view.Orbits[2]) = (new Orbit(2.6f, 4.6f), new Orbit(0.8f, 6), new Orbit(-0.25f, 5.4f));
            view.X.Value = 325;
        }).Object;
    }
}

/// <summary>Walks round the car as the player drags, and slowly by itself while he only looks.</summary>
internal sealed class GarageVisitor : Component
{
    private const float Idle = 6;
    private const float DegreesAScreen = 200;

    private OrbitCamera? view;
    private double touched;

    protected override void OnStart()
    {
        // Listens first and then takes up a choice already made, so that it gets a view whichever
        // of the two starts first.
        var views = Object.Get<ResolutionCameraChanger>()!;
        views.CameraChanged += Show;
        if (views.CurrentCamera is { } chosen) Show(chosen);
    }

    protected override void OnFrame()
    {
        if (view is null) return;
        foreach (var touch in Devices.Touches)
        {
            if (Pointers.Owns(touch.Id) || touch.Move == Vector2.Zero) continue;
            // A drag over half the width turns the view by 100 degrees, whatever the window's
            // size.
            view.Turn(touch.Move.X / Screen.Width * DegreesAScreen, -touch.Move.Y / Screen.Height);
            touched = Clock.RealTime;
        }
        view.X.Input = Clock.RealTime - touched > Idle ? -0.012f : 0;
    }

    /// <summary>
    /// Hands the angle round the car to the new camera before the switch, so that resizing the
    /// window does not swing the view. Switching off comes before switching on, so a camera chosen
    /// twice ends up active.
    /// </summary>
    private void Show(SceneObject chosen)
    {
        if (view is not null)
        {
            chosen.Get<OrbitCamera>()!.X.Value = view.X.Value;
            view.Object.Active = false;
        }
        view = chosen.Get<OrbitCamera>();
        chosen.Active = true;
    }
}
