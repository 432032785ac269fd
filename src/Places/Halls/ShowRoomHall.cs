using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Garage;
using Orvo.Workshop.Drawings;
using SkiaSharp;
using static Orvo.Places.Stagecraft;

namespace Orvo.Places.Halls;

/// <summary>
/// Where cars for sale stand: a dark round hall in which nothing shines but the car, a ring round its plate, and long lights above that draw its
/// shoulders.
/// </summary>
internal static class ShowRoomHall
{
    /// <summary>Metres: the hall's radius and height, and the radius of the car's plate.</summary>
    private const float Radius = 12, Height = 6, Plate = 2.9f;

    private static readonly SkyLook HallLight = SkyLook.Studio with
    {
        Top = Color.Hex("#8C99AE"),
        Horizon = Color.Hex("#5A6270"),
        Ground = Color.Hex("#2A2A2E"),
        Glow = Color.Hex("#3A4252"),
        SunStrength = 0,
        Fill = 2.1f,
    };

    private static readonly Lazy<Texture> Ground = new(static () => Drawing.Texture(512, 512, PaintFloor));
    private static readonly Lazy<Texture> Panel = new(static () => Drawing.Texture(128, 256, PaintPanel));

    /// <summary>Builds the hall into an object that is hidden meanwhile.</summary>
    public static IEnumerable Build(SceneObject hall)
    {
        yield return Task.Run(static () => _ = (Ground.Value, Panel.Value));
        hall.Add<Sky>().Look = HallLight;
        var walls = new SceneObject("Walls", hall);
        var mirror = Floor(hall, walls);
        yield return null;
        Walls(walls);
        yield return null;
        // The car reflects the lamps, and the floor does not: there they would look like marks of paint.
        var lamps = new SceneObject("Lamps", hall) { Layer = GameLayers.GarageThings };
        Lamps(lamps);
        var podium = Podium(hall);
        foreach (var part in new[] { walls, lamps, podium })
        {
            yield return null;
            StaticBatch.Merge(part, cell: 100);
        }
        foreach (var renderer in walls.GetInChildren<MeshRenderer>(hidden: true)) renderer.ReceivesShadows = renderer.Material?.Name == "Show floor";

        var key = new SceneObject("Key light", hall).Add<Light>(static light =>
            (light.Kind, light.Color, light.Strength, light.CastsShadows) = (LightKind.Sun, Color.Hex("#FFF3E2"), 1.15f, true));
        key.Transform.Rotation = Maths.LookRotation(Vector3.Normalize(new Vector3(0.35f, -1, 0.45f)));
        // Lights from behind, cold on one side and warm on the other; computers that draw slowly do without.
        if (Quality.Detail > 0)
        {
            Rim(hall, new Vector3(-5.5f, 3.2f, 4.6f), Color.Hex("#8FB8FF"));
            Rim(hall, new Vector3(5.5f, 3, 4.6f), Color.Hex("#FFB27A"));
        }
        var probe = new SceneObject("Probe", hall).Add<ReflectionProbe>();
        probe.Transform.LocalPosition = new Vector3(0, 1.2f, 0);
        (probe.Size, probe.Range, probe.IsPatient) = (256, 40, true);
        probe.Mask &= ~(1 << CarShade.Layer | 1 << GameLayers.Mirror);
        var merged = walls.GetInChildren<MeshRenderer>(hidden: true).Where(static part => part.Enabled).Select(static part => part.Object);
        hall.Add<Unveiling>(veil => veil.Parts = [.. merged, lamps, podium, mirror, probe.Object]);
    }

    private static SceneObject Floor(SceneObject hall, SceneObject walls)
    {
        var floor = new Material("Polished") { Name = "Show floor" }.Set("_MainTex", Ground.Value).Set("_Color", Color.Hex("#2C2F37"))
            .Set("_Polish", 0.62f).Set("_Blur", 0.014f);
        Put(walls, "Floor", Shapes.Plane(Radius * 2, Radius * 2, 8), floor, Vector3.Zero, Shadows.Off);
        const int Hidden = 1 << GameLayers.GarageThings;
        var mirrored = new SceneObject("Floor mirror", hall);
        mirrored.Add<FloorMirror>(mirror => (mirror.Floor, mirror.QuickMask, mirror.FullMask) =
            (floor, Layers.Seen & ~(1 << CarShade.Layer | Hidden), Layers.Seen & ~(1 << GameLayers.Mirror | Hidden)));
        Ring(walls, Plate, 0.012f, 96, Theme.Accent, 1.1f);
        Ring(walls, Plate + 0.16f, 0.008f, 96, Color.Hex("#DDE6F2"), 0.35f);
        return mirrored;
    }

    // Floor and rings look the same however they are turned. These marks show that the podium turns.
    private static SceneObject Podium(SceneObject hall)
    {
        const int Marks = 48, LongOneEvery = 6;
        var podium = new SceneObject("Podium", hall);
        var glow = Glow(Color.Hex("#DDE6F2"), 0.35f);
        for (var i = 0; i < Marks; i++)
        {
            var length = i % LongOneEvery == 0 ? 0.24f : 0.1f;
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Marks);
            var place = new Vector3(sin, 0, cos) * (Plate - 0.1f - length / 2) + 0.003f * Vector3.UnitY;
            Put(podium, "Mark", Shapes.Box(new Vector3(0.02f, 0.006f, length)), glow, place, Shadows.Off).Transform.LocalAngles = new Vector3(0, i * 360f / Marks, 0);
        }
        GarageReferences.Instance?.ShowRoomPodium = podium;
        return podium;
    }

    private static void Walls(SceneObject walls)
    {
        const int Panels = 28;
        // Their picture holds the light on them, which seems to come from their feet and from the gaps between them.
        var panel = new Material("Unlit") { Name = "Panel" }.Set("_MainTex", Panel.Value);
        var width = 2.02f * Radius * MathF.Tan(MathF.PI / Panels);
        for (var i = 0; i < Panels; i++)
        {
            var turn = i * 360f / Panels;
            var (sin, cos) = MathF.SinCos(turn * Maths.ToRadians);
            var place = new Vector3(sin * Radius, Height / 2, cos * Radius);
            Put(walls, "Panel", Shapes.Box(new Vector3(width, Height, 0.1f)), panel, place, Shadows.Off).Transform.LocalAngles = new Vector3(0, turn, 0);
        }
        var dark = new Material("Lit") { Name = "Ceiling" }.Set("_Color", Color.Hex("#1A1E27"));
        Put(walls, "Ceiling", Shapes.Box(new Vector3(Radius * 2.2f, 0.1f, Radius * 2.2f)), dark, new Vector3(0, Height + 0.05f, 0), Shadows.Off);
    }

    /// <summary>Long soft lights over the car.</summary>
    private static void Lamps(SceneObject lamps)
    {
        var soft = Glow(Color.Hex("#FFF6EA"), 2.6f);
        foreach (var (x, y, lean) in (ReadOnlySpan<(float, float, float)>)[(0, 4.6f, 0), (-2.6f, 4.1f, -28), (2.6f, 4.1f, 28)])
            Put(lamps, "Lamp", Shapes.Box(new Vector3(x == 0 ? 0.9f : 0.5f, 0.05f, 7.5f)), soft, new Vector3(x, y, 0), Shadows.Off)
                .Transform.LocalAngles = new Vector3(0, 0, lean);
    }

    private static void Rim(SceneObject hall, Vector3 place, Color color)
    {
        var rim = new SceneObject("Rim light", hall).Add<Light>(light =>
            (light.Kind, light.Color, light.Range, light.Angle, light.Strength) = (LightKind.Spot, color, 11, 80, 55));
        rim.Transform.Position = place;
        rim.Transform.LookAt(new Vector3(0, 0.6f, 0));
    }

    private static void PaintPanel(SKCanvas canvas)
    {
        Fill(SKShader.CreateLinearGradient(new(0, 256), new(0, 0), [SKColor.Parse("#6B4E3C"), SKColor.Parse("#32323B"), SKColor.Parse("#1C2029")],
            [0, 0.4f, 1], SKShaderTileMode.Clamp));
        // The light of the gaps fades towards the middle, and towards the ceiling.
        var (warm, none) = (SKColor.Parse("#B0FFB27A"), SKColor.Parse("#00FFB27A"));
        Fill(SKShader.CreateCompose(
            SKShader.CreateLinearGradient(new(0, 0), new(128, 0), [warm, none, none, warm], [0, 0.22f, 0.78f, 1], SKShaderTileMode.Clamp),
            SKShader.CreateLinearGradient(new(0, 256), new(0, 40), [SKColors.White, SKColors.Transparent], SKShaderTileMode.Clamp), SKBlendMode.DstIn));

        void Fill(SKShader shader)
        {
            using var light = new SKPaint { Shader = shader };
            canvas.DrawRect(0, 0, 128, 256, light);
            shader.Dispose();
        }
    }

    /// <summary>The light falls on the middle and fades towards the walls.</summary>
    private static void PaintFloor(SKCanvas canvas)
    {
        using (var light = new SKPaint().Use(SKShader.CreateRadialGradient(new(256, 256), 256,
            [SKColors.White, SKColor.Parse("#8C8C90"), SKColor.Parse("#4C4A4C")], [0, 0.4f, 1], SKShaderTileMode.Clamp)))
            canvas.DrawRect(0, 0, 512, 512, light);
        var random = new Random(9);
        using var grain = new SKPaint { IsAntialias = true };
        for (var i = 0; i < 60; i++)
        {
            var size = random.Next(30, 120);
            grain.Color = SKColors.Black.WithAlpha((byte)random.Next(2, 10));
            canvas.DrawOval(random.Next(512), random.Next(512), size, size * 0.6f, grain);
        }
    }
}
