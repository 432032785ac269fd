using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking;

namespace Orvo.Places.Halls;

/// <summary>An old sign: now and then its gas goes out for a blink.</summary>
internal sealed class NeonLife : Component
{
    public Material Glow { get; set; } = null!;
    public Material Tube { get; set; } = null!;

    protected override void OnStart() => StartRoutine(Live());

    private IEnumerator Live()
    {
        while (true)
        {
            yield return Wait.Seconds(Draw.Float(7, 22));
            for (var blink = Draw.Int(1, 4); blink > 0; blink--)
            {
                Shine(0.25f);
                yield return Wait.Seconds(Draw.Float(0.03f, 0.08f));
                Shine(1);
                yield return Wait.Seconds(Draw.Float(0.05f, 0.2f));
            }
        }
    }

    private void Shine(float strength)
    {
        Glow.Set("_Color", Color.White * strength);
        Tube.Set("_Color", Color.White * (0.4f + 0.6f * strength));
    }
}

/// <summary>Shows the player's own time.</summary>
internal sealed class WallClock : Component
{
    private static readonly Material Face = new("Lit") { Name = "Clock" };
    private readonly Transform[] hands = new Transform[3];

    protected override void OnWake()
    {
        Part(Object, Shapes.Cylinder(0.36f, 0.36f, 0.05f, 32), Vector3.Zero, "#16181B").LocalAngles = new Vector3(90, 0, 0);
        Part(Object, Shapes.Cylinder(0.32f, 0.32f, 0.06f, 32), Vector3.Zero, "#F3EEDF").LocalAngles = new Vector3(90, 0, 0);
        for (var hour = 0; hour < 12; hour++)
        {
            var (sin, cos) = MathF.SinCos(hour * MathF.PI / 6);
            Part(Object, Shapes.Box(new Vector3(0.016f, hour % 3 == 0 ? 0.07f : 0.04f, 0.01f)), new Vector3(sin * 0.27f, cos * 0.27f, -0.033f),
                "#16181B").LocalAngles = new Vector3(0, 0, -hour * 30);
        }
        foreach (var (i, length, width, color) in (ReadOnlySpan<(int, float, float, string)>)[(0, 0.17f, 0.024f, "#16181B"), (1, 0.25f, 0.016f, "#16181B"),
            (2, 0.27f, 0.007f, "#FF4B3C")])
        {
            hands[i] = new SceneObject("Hand", Object).Transform;
            Part(hands[i].Object, Shapes.Box(new Vector3(width, length, 0.008f)), new Vector3(0, length / 2 - 0.03f, -0.038f - i * 0.006f), color);
        }
    }

    protected override void OnFrame()
    {
        var now = DateTime.Now.TimeOfDay;
        hands[0].LocalAngles = new Vector3(0, 0, -(float)(now.TotalHours % 12 * 30));
        hands[1].LocalAngles = new Vector3(0, 0, -(float)(now.TotalMinutes % 60 * 6));
        hands[2].LocalAngles = new Vector3(0, 0, -now.Seconds * 6);
    }

    private static Transform Part(SceneObject parent, Mesh mesh, Vector3 place, string color)
    {
        var part = Stagecraft.Put(parent, "Part", mesh, Face, place, Shadows.Off);
        part.Tint = Color.Hex(color);
        return part.Transform;
    }
}

/// <summary>A car that somebody is putting together again. It appears when it is made, and the garage opens without waiting for it.</summary>
internal sealed class Project : Component
{
    private const string Car = "TOKARI_AKUMO";

    protected override void OnStart() => StartRoutine(Arrive());

    private IEnumerator Arrive()
    {
        yield return Task.Run(() => CarWorkshop.Config(Car));
        var car = CarSkin.Show(CarLook.Stock(Car), Object, static skin => (skin.IsSimple, skin.HasShade) = (true, false));
        // It has no wheels yet: all four hang in one object.
        car.Wheels[0].Parent!.Object.Destroy();
        var primer = new Material("Lit") { Name = "Primer" }.Set("_Color", Color.Hex("#8C9092"));
        foreach (var part in car.Visuals!.GetInChildren<MeshRenderer>())
        {
            part.Shadows = Shadows.Off;
            if (part.Material?.Shader == "Brenk/CarShaders/CarPaint") part.Material = primer;
        }
    }
}
