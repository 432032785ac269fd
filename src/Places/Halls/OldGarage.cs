using Orvo.Engine.Animation;
using Orvo.Engine.Audio;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using Orvo.Places.Screens;
using Binding = Orvo.Engine.Graphics.Binding;

namespace Orvo.Places.Halls;

/// <summary>The player's garage with his car in the middle.</summary>
[Scene("Old_Garage")]
public static class OldGarage
{
    public static IEnumerable Build()
    {
        var car = TestDrive.Car;
        yield return System.Threading.Tasks.Task.Run(() =>
        {
            GarageHall.Prepare();
            GarageCar.Prepare(car);
        });
        var stage = new SceneObject("Stage").Transform;
        stage.LocalAngles = new Vector3(0, 180, 0);
        foreach (var part in Room(stage)) yield return part * 0.9f;
        new SceneObject("Ambience").Add<SoundEmitter>(emitter => (emitter.Event, emitter.PlaysWhenShown) = ("event:/Ambience/Garage", true));
        var choice = TestDrive.Make(stage);
        PhotonConnectManager.Create();
        var waiting = WaitingRoom.Make();
        choice.Race = () =>
        {
            CarPark.Now.Lend(TestDrive.Car);
            waiting.Race();
        };
        Canvas.Create("Garage").Holds(choice, waiting);
        SettingsManager.Create().Shown += isOpen =>
        {
            choice.StepAside(isOpen);
            Scenes.First<GarageVisitor>()!.LooksPast = isOpen;
        };
        Canvas.Create("Training", 1).Holds(LearningController.Make());
    }

    /// <summary>The garage without a car, piece by piece; tells how far it is, 0 to 1.</summary>
    internal static IEnumerable<float> Room(Transform stage)
    {
        new SceneObject("Sky").Add<Sky>().Look = GarageHall.Light;
        foreach (var part in GarageHall.Build()) yield return part * 0.8f;
        Lights();
        Cameras(stage);
        yield return 1;
    }

    private static void Lights()
    {
        var key = new SceneObject("Key light")
            .Add<Light>(light => (light.Kind, light.Color, light.Strength, light.CastsShadows) = (LightKind.Sun, GarageHall.KeyColor, 1, true));
        key.Transform.Rotation = Maths.LookRotation(GarageHall.KeyWay);
        key.Object.Add<TubeStart>();
        // The evening draws the car's edges from behind. The whole hall pays for a lamp, so simple pictures do without.
        var rim = new SceneObject("Rim light").Add<Light>(light =>
            (light.Kind, light.Color, light.Range, light.Angle, light.Strength) = (LightKind.Spot, Color.Hex("#8FB8FF"), 11, 80, Quality.Detail > 0 ? 60 : 0));
        rim.Transform.Position = new Vector3(-5.4f, 3.4f, 4.4f);
        rim.Transform.LookAt(new Vector3(0, 0.6f, 0));

        new SceneObject("Dust").Add<Particles>(dust =>
        {
            dust.Material = new Material("Particles/Additive");
            (dust.Shape, dust.ShapeSize, dust.Rate, dust.Life, dust.Most) = (EmitterShape.Box, new Vector3(7, 2.6f, 7), 12, new Spread(7, 12), 150);
            (dust.Speed, dust.Size, dust.Color) = (new Spread(0.01f, 0.05f), new Spread(0.008f, 0.022f), Color.Hex("#FFDDB0"));
            (dust.Force, dust.ForceInWorld) = (new Vector3(0.004f, -0.004f, 0.002f), true);
            dust.ColorOverLife = new Gradient(new(0, Color.Clear), new(0.3f, Color.White.WithAlpha(0.55f)), new(0.7f, Color.White.WithAlpha(0.4f)),
                new(1, Color.Clear));
        }).Transform.Position = new Vector3(0, 1.8f, 0);
    }

    // A narrow window needs more distance than a wide one to show a whole car.
    private static void Cameras(Transform car)
    {
        var middle = new SceneObject("Middle of the car").Transform;
        middle.Position = car.Position + new Vector3(0, 0.62f, 0);
        var aim = new SceneObject("Aim").Transform;
        aim.Position = middle.Position;
        new SceneObject("Camera").Add<Camera>(camera =>
        {
            // Beyond the city there is nothing, and near shadows are sharp ones.
            camera.Far = 46;
            camera.Mask &= ~(1 << GarageHall.MirrorLayer);
        }).Object.Add<CameraBrain>().BlendTime = 0.6f;
        new SceneObject("Views").Add<ResolutionCameraChanger>(views => views.Cameras =
        [
            new ResolutionCamera { Camera = View("Narrow", 56), MinAspect = 1, MaxAspect = 1.55f },
            new ResolutionCamera { Camera = View("Wide", 42), MinAspect = 1.55f, MaxAspect = 2.4f },
        ]).Object.Add<GarageVisitor>(visitor => (visitor.Middle, visitor.Aim) = (middle, aim));

        SceneObject View(string name, float lens) => new SceneObject(name).Add<OrbitCamera>(view =>
        {
            (view.Follow, view.LookAt, view.FieldOfView, view.Binding, view.Damping) = (middle, aim, lens, Binding.World, 0.12f);
            (view.Orbits[0], view.Orbits[1], view.Orbits[2]) = (new Orbit(2.6f, 4.6f), new Orbit(0.8f, 6), new Orbit(-0.25f, 5.4f));
            view.X.Value = 325;
        }).Object;
    }
}

/// <summary>Somebody comes in and switches on: the tubes flash, go out, and stay. It takes a moment and holds up nothing.</summary>
internal sealed class TubeStart : Component
{
    private static readonly (float Until, float Light)[] Flashes = [(0.05f, 1), (0.3f, 0.12f), (0.36f, 0.8f), (0.46f, 0.2f), (0.52f, 0.9f), (0.58f, 0.5f)];

    protected override void OnStart()
    {
        var light = Object.Get<Light>()!;
        var full = light.Strength;
        Sound.Play("event:/Garage/Enter");
        Tween.Run(0.9f, t => light.Strength = full * At(t), this);
    }

    private static float At(float t)
    {
        foreach (var (until, amount) in Flashes)
            if (t < until) return amount;
        return Maths.Lerp(0.7f, 1, (t - 0.58f) / 0.3f);
    }
}

/// <summary>Walks round the car as the player drags, and slowly by itself while he only looks.</summary>
internal sealed class GarageVisitor : Component
{
    private const float Idle = 6;
    private const float DegreesAScreen = 200;

    /// <summary>He looks past the car by so many metres that it stands free beside its sheet, or beside a large panel.</summary>
    private const float BesideSheet = 0.34f, BesidePanel = 2.5f;

    private const float WiderLens = 1.25f;

    private OrbitCamera? view;
    private double touched;
    private float aside = BesideSheet;
    private float lens;

    /// <summary>A large panel covers the left of the window.</summary>
    public bool LooksPast { get; set; }
    public Transform Middle { get; set; } = null!;
    public Transform Aim { get; set; } = null!;

    protected override void OnStart()
    {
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
            view.Turn(touch.Move.X / Screen.Width * DegreesAScreen, -touch.Move.Y / Screen.Height);
            touched = Clock.RealTime;
        }
        view.X.Input = Clock.RealTime - touched > Idle ? -0.012f : 0;
        var time = 6 * Clock.RealFrameTime;
        aside = Maths.Lerp(aside, LooksPast ? BesidePanel : BesideSheet, time);
        view.FieldOfView = Maths.Lerp(view.FieldOfView, LooksPast ? lens * WiderLens : lens, time);
        Aim.Position = Middle.Position - Vector3.Transform(Vector3.UnitX, Maths.AxisAngle(Vector3.UnitY, view.X.Value)) * aside;
    }

    private void Show(SceneObject chosen)
    {
        if (view is not null)
        {
            chosen.Get<OrbitCamera>()!.X.Value = view.X.Value;
            view.Object.Active = false;
            view.FieldOfView = lens;
        }
        view = chosen.Get<OrbitCamera>()!;
        lens = view.FieldOfView;
        chosen.Active = true;
    }
}
