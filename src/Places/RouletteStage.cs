using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Roulettes;
using Orvo.Places.Halls;
using Orvo.Workshop.Drawings;
using SkiaSharp;
using static Orvo.Engine.Ui.Kit;
using static Orvo.Places.Stagecraft;

namespace Orvo.Places;

/// <summary>The stage of the roulettes: what there is to win on a turning plate, in the light and before the backdrop of the wheel that is open.</summary>
[Scene("Roulette")]
public static class RouletteStage
{
    /// <summary>The plate's radius in metres.</summary>
    private const float Plate = 2.75f;

    public static IEnumerable Build()
    {
        var stage = new SceneObject("Stage").Add<StageLight>();
        yield return Task.Run(static () => _ = StageLight.Ground.Value);
        Floor(stage);
        yield return 0.4f;

        // The wheel takes the right half of the picture, so the prizes stand in the left one.
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = 40;
        var view = (Place: new Vector3(0, 1.75f, -8.6f), Aim: new Vector3(2.15f, 0.72f, 0));
        camera.Transform.Position = view.Place;
        camera.Transform.LookAt(view.Aim);

        var show = new SceneObject("Prizes").Add<PrizePreview>();
        var plate = new SceneObject("Plate", show.Object);
        (show.Plate, show.Eye, show.CarView) = (plate.Transform, camera, view);
        show.PartView = (new Vector3(-0.4f, 0.95f, -6.4f), new Vector3(1.35f, 0.6f, 0));
        show.PersonView = (new Vector3(0, 1.15f, -4.5f), new Vector3(0.32f, 0.86f, 0));
        yield return 0.6f;

        var key = new SceneObject("Key light").Add<Light>(static light =>
            (light.Kind, light.Color, light.Strength, light.CastsShadows) = (LightKind.Sun, Color.Hex("#FFF3E2"), 1.25f, true));
        key.Transform.Rotation = Maths.LookRotation(Vector3.Normalize(new Vector3(0.35f, -1, 0.45f)));
        var probe = new SceneObject("Probe").Add<ReflectionProbe>();
        probe.Transform.Position = new Vector3(0, 1.2f, 0);
        (probe.Size, probe.Range) = (256, 40);
        probe.Mask &= ~(1 << CarShade.Layer | 1 << GameLayers.Mirror);
        Canvas.Create("Roulette").Holds(New<RouletteScreen>("Roulette").Fill());
    }

    private static void Floor(StageLight stage)
    {
        var floor = new Material("Polished") { Name = "Stage floor" }.Set("_MainTex", StageLight.Ground.Value).Set("_Color", Color.Hex("#34353D"))
            .Set("_Polish", 0.72f).Set("_Blur", 0.013f);
        Put(stage.Object, "Floor", Shapes.Plane(44, 34, 8), floor, Vector3.Zero, Shadows.Off);
        new SceneObject("Floor mirror", stage.Object).Add<FloorMirror>(mirror => (mirror.Floor, mirror.QuickMask, mirror.FullMask) =
            (floor, Layers.Seen & ~(1 << CarShade.Layer), Layers.Seen & ~(1 << GameLayers.Mirror)));
        stage.Rings = [Ring(Plate), Ring(Plate + 0.2f)];

        SceneObject Ring(float radius)
        {
            var ring = new SceneObject("Ring", stage.Object);
            Stagecraft.Ring(ring, radius, 0.014f, 96, Color.White, 1);
            StaticBatch.Merge(ring, cell: 100);
            return ring;
        }
    }
}

/// <summary>Gives the stage the colours and the backdrop of the open roulette.</summary>
internal sealed class StageLight : Component
{
    /// <summary>The size of the backdrop in metres.</summary>
    private const float Width = 52, Height = 17.3f;

    public static readonly Lazy<Texture> Ground = new(static () => Drawing.Texture(512, 512, PaintFloor));

    private readonly Dictionary<RouletteBackdrop, SceneObject> backdrops = [];
    private Sky sky = null!;
    private Light[] rims = [];
    private string? shown;

    public SceneObject[] Rings { get; set; } = [];

    private void Show()
    {
        if (shown == RouletteService.SelectedId) return;
        shown = RouletteService.SelectedId;
        var look = OrvoSettings.Instance.VisualOf(shown);
        sky.Look = SkyLook.Studio with
        {
            Top = Color.Lerp(look.Deep, Color.Hex("#8C99AE"), 0.62f),
            Horizon = Color.Lerp(look.Deep, look.Main, 0.42f),
            Ground = Color.Lerp(look.Deep, Color.Black, 0.2f),
            Glow = Color.Lerp(look.Deep, look.Second, 0.5f),
            SunStrength = 0,
            Fill = 2,
        };
        foreach (var (ring, color) in Rings.Zip([look.Main, look.Second]))
            foreach (var part in ring.GetInChildren<MeshRenderer>(hidden: true)) part.Material = Glow(color, 1.2f);
        foreach (var (rim, color) in rims.Zip([look.Main, look.Second])) rim.Color = Color.Lerp(color, Color.White, 0.25f);
        StartRoutine(Raise(look));
    }

    protected override void OnWake()
    {
        sky = Object.Add<Sky>();
        rims = [Rim(new Vector3(-5.5f, 3.4f, 4.4f)), Rim(new Vector3(5, 3, 4.4f))];
        RouletteService.Changed.Add(this, Show);
        Show();
    }

    // Shows a backdrop, which is painted on another thread, and once for each visit.
    private IEnumerator Raise(RouletteVisualConfig look)
    {
        if (!backdrops.TryGetValue(look.Backdrop, out var wanted))
        {
            var painting = Task.Run(() =>
                Drawing.Texture(RouletteBackdrops.Width, RouletteBackdrops.Height, canvas => RouletteBackdrops.Paint(canvas, look), repeats: false));
            yield return painting;
            if (!backdrops.TryGetValue(look.Backdrop, out wanted))
            {
                backdrops[look.Backdrop] = wanted = new SceneObject("Backdrop", Object);
                Put(wanted, "Picture", Shapes.Quad(Width, Height), new Material("Unlit") { Name = "Backdrop" }.Set("_MainTex", painting.Result),
                    new Vector3(4.5f, Height / 2 - 2.5f, 15), Shadows.Off);
                RouletteBackdrops.Furnish(wanted, look);
            }
        }
        var now = OrvoSettings.Instance.VisualOf(shown!).Backdrop;
        foreach (var (kind, backdrop) in backdrops) backdrop.Active = kind == now;
    }

    private Light Rim(Vector3 place)
    {
        var rim = new SceneObject("Rim light", Object).Add<Light>(static light => (light.Kind, light.Range, light.Angle, light.Strength) = (LightKind.Spot, 11, 80, 55));
        rim.Transform.Position = place;
        rim.Transform.LookAt(new Vector3(0, 0.6f, 0));
        return rim;
    }

    /// <summary>The light falls on the plate and fades towards the backdrop.</summary>
    private static void PaintFloor(SKCanvas canvas)
    {
        using (var light = new SKPaint().Use(SKShader.CreateRadialGradient(new(256, 256), 300,
            [SKColors.White, SKColor.Parse("#9A9A9E"), SKColor.Parse("#5C5A5C")], [0, 0.35f, 1], SKShaderTileMode.Clamp)))
            canvas.DrawRect(0, 0, 512, 512, light);
    }
}
