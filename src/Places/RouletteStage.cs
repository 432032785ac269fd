using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Shell;
using Orvo.Workshop.Carmaking;
using static Orvo.Engine.Ui.Kit;
using static Orvo.Places.Stagecraft;

namespace Orvo.Places;

/// <summary>The stage of the roulette: a dark hall, a ring of light, and what there is to win on a turning plate.</summary>
[Scene("Roulette")]
public static class RouletteStage
{
    private const float Radius = 3.4f;

    private static readonly SkyLook Dark = SkyLook.Studio with
    {
        Top = Color.Hex("#39315C"),
        Horizon = Color.Hex("#1B1830"),
        Ground = Color.Hex("#0D0C14"),
        Glow = Color.Hex("#4A3A7C"),
        SunStrength = 0.4f,
        Fill = 1.7f,
    };

    public static IEnumerable Build()
    {
        var prize = Prize();
        yield return System.Threading.Tasks.Task.Run(() => CarWorkshop.Config(prize));
        new SceneObject("Sky").Add<Sky>().Look = Dark;
        var hall = new SceneObject("Hall");
        Put(hall, "Floor", Shapes.Plane(60, 60), new Material("Lit") { Name = "Floor" }.Set("_Color", Color.Hex("#1A1826")).Set("_Smoothness", 0.7f),
            Vector3.Zero, Shadows.Off);
        Put(hall, "Dome", Shapes.Cylinder(16, 16, 14, 48), new Material("Lit/TwoSided") { Name = "Dome" }.Set("_Color", Color.Hex("#171425"))
            .Set("_Smoothness", 0.2f), new Vector3(0, 6.9f, 0), Shadows.Off);
        Ring(hall, Radius + 0.15f, 0.05f, 96, Color.Hex("#E9B724"), 0.9f);
        Ring(hall, 7, 0.04f, 120, Color.Hex("#9B6BFF"), 1.4f);
        Pillars(hall);
        StaticBatch.Merge(hall, cell: 100);
        yield return 0.6f;

        var plate = new SceneObject("Plate");
        Put(plate, "Plate", Shapes.Cylinder(Radius, Radius + 0.08f, 0.16f, 72), new Material("Lit").Set("_Color", Color.Hex("#2A2640")).Set("_Metallic", 0.6f)
            .Set("_Smoothness", 0.6f), new Vector3(0, 0.08f, 0));
        var car = StandingCar.Build(plate, prize, Color.Hex("#E9B724")).Transform;
        car.LocalPosition = new Vector3(0, 0.16f, 0);
        plate.Add<Turntable>();
        var lamp = new SceneObject("Spotlight").Add<Light>();
        (lamp.Kind, lamp.Color, lamp.Range, lamp.Angle, lamp.Strength) = (LightKind.Spot, Color.Hex("#FFF3DC"), 12, 80, 130);
        lamp.Transform.Position = new Vector3(-2, 7, -3);
        lamp.Transform.LookAt(Vector3.Zero);
        var probe = new SceneObject("Probe").Add<ReflectionProbe>();
        probe.Transform.Position = new Vector3(0, 1.2f, 0);
        probe.Mask &= ~(1 << CarShade.Layer);

        var camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = 40;
        camera.Transform.Position = new Vector3(0, 1.9f, -8.4f);
        camera.Transform.LookAt(new Vector3(0, 1.05f, 0));
        Canvas.Create("Roulette").Holds(Layout());
    }

    private static Component Layout() => Column(Theme.Gap, name: "Screen").Fill(48, 36, 48, 40).Holds(
        Row(14, name: "Header").Height(72).Holds(
            IconButton(Icon.Back, Leave, "backButton").AsBack(),
            Title().Shadowed().Says("prizeRoulette")),
        Area().Grow().Holds(UiController.SoonNote()));

    /// <summary>Back to the shop, which shows what the roulette gives.</summary>
    private static void Leave()
    {
        UiController.startScene = ScreenId.CarShop;
        SceneLoader.Open(OrvoSettings.Instance.GarageSceneNameIgnoreRoulette);
    }

    /// <summary>The first car that a running roulette gives.</summary>
    private static string Prize()
    {
        var prizes = OrvoSettings.Economy.Roulettes.GetEnabled().SelectMany(static roulette => roulette.slots);
        return prizes.Select(static slot => OrvoSettings.Economy.Pack(slot.reward.Value)).FirstOrDefault(static pack => pack is not null)?.GetCarId()
            ?? CarWorkshop.Cars[^1].Id;
    }

    private static void Pillars(SceneObject hall)
    {
        var body = new Material("Lit") { Name = "Pillar" }.Set("_Color", Color.Hex("#2C2740")).Set("_Smoothness", 0.5f);
        var (gold, violet) = (Glow(Color.Hex("#E9B724"), 0.8f), Glow(Color.Hex("#9B6BFF"), 1));
        for (var i = 0; i < 18; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 18);
            var pillar = Put(hall, "Pillar", Shapes.Box(new Vector3(1, 7, 0.5f)), body, new Vector3(sin * 11, 3.5f, cos * 11), Shadows.Off);
            var light = Put(hall, "Light", Shapes.Box(new Vector3(0.09f, 6.2f, 0.06f)), i % 3 == 0 ? gold : violet, new Vector3(sin * 10.7f, 3.3f, cos * 10.7f),
                Shadows.Off);
            pillar.Transform.LocalAngles = light.Transform.LocalAngles = new Vector3(0, i * 20, 0);
        }
    }
}

/// <summary>Turns slowly, as things on show do.</summary>
internal sealed class Turntable : Component
{
    private const float DegreesASecond = 14;

    private float angle = 205;

    protected override void OnFrame() => Transform.LocalAngles = new Vector3(0, angle += DegreesASecond * Clock.FrameTime, 0);
}
