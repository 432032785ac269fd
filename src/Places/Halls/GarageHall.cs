using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Drawings;
using SkiaSharp;
using static Orvo.Places.Stagecraft;

namespace Orvo.Places.Halls;

/// <summary>
/// An old workshop that somebody loves: brick and steel from the days of steam, warm tubes over the car, the blue hour in the windows.
/// The car stands in the middle and faces the door, along -z; the windows are at its right.
/// </summary>
internal static partial class GarageHall
{
    private const float HalfWidth = 9;
    private const float HalfLength = 10;
    private const float Height = 5.6f;

    /// <summary>Metres from the middle of one window to that of the next. Piers and beams keep the same distance.</summary>
    internal const float WindowStep = 4.7f;

    /// <summary>The layer of what only the floor's mirror shows, where drawing has to be quick: a simple car instead of the real one.</summary>
    public static readonly int MirrorLayer = GameLayers.Mirror;

    /// <summary>The light over the car: its direction and its colour.</summary>
    public static readonly Vector3 KeyWay = Vector3.Normalize(new Vector3(-0.42f, -1, 0.34f));
    public static readonly Color KeyColor = Color.Hex("#FFE0BC");

    private static readonly int ThingLayer = GameLayers.GarageThings;

    /// <summary>The evening sky outside. The sun is gone; inside, the light over the car takes its place.</summary>
    public static readonly SkyLook Light = SkyLook.Dusk with
    {
        Top = Color.Hex("#1B2A52"),
        Horizon = Color.Hex("#6C7FAE"),
        Ground = Color.Hex("#4B4038"),
        Glow = Color.Hex("#FFB07A"),
        SunHeight = 3,
        SunHeading = 262,
        Fill = 2.8f,
        Clouds = 0.35f,
        Stars = 0.2f,
        HazeDistance = 0,
        Night = 0.8f,
    };

    private static readonly Material Painted = new Material("Lit") { Name = "Painted" }.Set("_Smoothness", 0.3f);
    private static readonly Material Metal = new Material("Lit") { Name = "Metal" }.Set("_Metallic", 0.85f).Set("_Smoothness", 0.55f);
    private static readonly Material Tubes = Glowing("Tubes", "#FFF1DE", 2.4f).Set("_MainTex", Drawing.Texture(64, 256, Softbox, repeats: false));
    private static readonly Material Amber = Glowing("Amber", "#FF8A2A", 1.1f);
    private static readonly Material Cold = Glowing("Cold", "#BFE6FF", 1.1f);

    private static readonly Lazy<Texture> ConcretePicture = new(static () => Drawing.Texture(1024, 1024, Concrete));
    private static readonly Lazy<Texture> BrickPicture = new(static () => Drawing.Texture(512, 512, Brick));
    private static readonly Lazy<Texture> CityPicture = new(static () => Drawing.Texture(4096, 1024, City));

    private static readonly Color Steel = Color.Hex("#3B424C");
    private static readonly Color Red = Color.Hex("#A8161B");
    private static readonly Color Accent = Color.Hex("#FF7A1A");

    /// <summary>Draws the hall's large pictures, once. May take long: to be called on another thread.</summary>
    public static void Prepare() => _ = (ConcretePicture.Value, BrickPicture.Value, CityPicture.Value);

    /// <summary>Builds the hall piece by piece and tells how far it is, 0 to 1.</summary>
    public static IEnumerable<float> Build(SceneObject garage)
    {
        var hall = new SceneObject("Hall", garage);
        // Small things are left out of the floor's mirror where time is short.
        var things = new SceneObject("Things", garage) { Layer = ThingLayer };
        (Action<SceneObject> Make, SceneObject Parent)[] parts =
        [
            (Floor, hall), (Walls, hall), (Windows, hall), (Roof, hall), (Strips, hall), (Sign, hall), (Bench, things), (Cabinets, things), (Wheels, things),
            (Lounge, things), (Lift, things), (DoorSide, things),
        ];
        for (var i = 0; i < parts.Length; i++)
        {
            parts[i].Make(parts[i].Parent);
            yield return (i + 1f) / parts.Length;
        }
        foreach (var root in new[] { hall, things })
        {
            StaticBatch.Merge(root, cell: 100);
            yield return 1;
            RoomLight.Shine(root);
            // The car's shadow falls on the floor alone.
            foreach (var renderer in root.GetInChildren<MeshRenderer>(hidden: true)) renderer.ReceivesShadows = renderer.Material?.Name is "Floor" or "Marks";
            yield return 1;
        }
        var probe = new SceneObject("Probe", hall).Add<ReflectionProbe>();
        probe.Transform.LocalPosition = new Vector3(0, 1.3f, 0);
        (probe.Size, probe.Range) = (256, 40);
        probe.Mask &= ~(1 << CarShade.Layer | 1 << MirrorLayer);
    }

    private static Material Glowing(string name, string color, float strength) =>
        new Material("Lamp") { Name = name }.Set("_Color", Color.White).Set("_EmissionColor", Color.Hex(color)).Set("_Intensity", strength)
            .Set("_Smoothness", 0.2f);

    private static void Floor(SceneObject hall)
    {
        var floor = new Material("Polished") { Name = "Floor" }.Set("_MainTex", ConcretePicture.Value).Set("_Color", Color.Hex("#5C5D61"))
            .Set("_Polish", 0.9f).Set("_Blur", 0.011f);
        Put(hall, "Floor", RoomLight.Split(Shapes.Plane(HalfWidth * 2, HalfLength * 2, 6), 1.2f), floor, Vector3.Zero, Shadows.Off);
        new SceneObject("Floor mirror", Unmerged(hall)).Add<FloorMirror>(mirror => (mirror.Floor, mirror.QuickMask, mirror.FullMask) =
            (floor, Layers.Seen & ~(1 << CarShade.Layer | 1 << ThingLayer), Layers.Seen & ~(1 << MirrorLayer)));
        // The bay is marked as on a starting grid.
        var paint = new Material("Lit") { Name = "Marks" }.Set("_Smoothness", 0.2f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Mark(new Vector3(side * 1.75f, 0.004f, 0), 0.07f, 6.2f, Color.Hex("#C9C4B8"));
        Mark(new Vector3(0, 0.004f, -3.05f), 3.5f, 0.07f, Color.Hex("#C9C4B8"));
        for (var i = -3; i <= 3; i++) Mark(new Vector3(i * 0.5f, 0.005f, -3.4f), 0.25f, 0.3f, Accent);

        void Mark(Vector3 place, float width, float length, Color color) =>
            Put(hall, "Mark", RoomLight.Split(Shapes.Plane(width, length), 1), paint, place, Shadows.Off).Tint = color;
    }

    /// <summary>The parent of things that must not be merged with the hall, since they move or change.</summary>
    private static SceneObject Unmerged(SceneObject hall) => hall.Transform.Parent!.Object;

    private static void Walls(SceneObject hall)
    {
        var bricks = new Material("Lit") { Name = "Bricks" }.Set("_MainTex", BrickPicture.Value).Set("_Smoothness", 0.1f);
        Wall(new Vector3(0, Height / 2, HalfLength), new Vector3(HalfWidth * 2, Height, 0.4f));
        Wall(new Vector3(0, Height / 2, -HalfLength), new Vector3(HalfWidth * 2, Height, 0.4f));
        Wall(new Vector3(HalfWidth, Height / 2, 0), new Vector3(0.4f, Height, HalfLength * 2));

        // The wall at the car's right is mostly window: four of them between piers.
        Wall(new Vector3(-HalfWidth, Sill / 2, 0), new Vector3(0.4f, Sill, HalfLength * 2));
        Wall(new Vector3(-HalfWidth, (Top + Height) / 2, 0), new Vector3(0.4f, Height - Top, HalfLength * 2));
        for (var i = 0; i <= 4; i++) Wall(new Vector3(-HalfWidth, (Sill + Top) / 2, (i - 2) * WindowStep), new Vector3(0.4f, Top - Sill, 0.9f));

        // Painted up to the sills, as in any workshop.
        var dado = Color.Hex("#2F4A50");
        foreach (var (place, size) in (ReadOnlySpan<(Vector3, Vector3)>)
        [
            (new(0, 0, HalfLength - 0.205f), new(HalfWidth * 2, 0, 0.02f)), (new(0, 0, -HalfLength + 0.205f), new(HalfWidth * 2, 0, 0.02f)),
            (new(HalfWidth - 0.205f, 0, 0), new(0.02f, 0, HalfLength * 2)), (new(-HalfWidth + 0.205f, 0, 0), new(0.02f, 0, HalfLength * 2)),
        ])
        {
            Panel(place with { Y = 0.52f }, size with { Y = 1.04f }, dado);
            Panel(place with { Y = 1.07f }, size with { Y = 0.06f } + new Vector3(0.03f, 0, 0.03f), Color.Hex("#C9B68A"));
            Panel(place with { Y = 0.09f }, size with { Y = 0.18f } + new Vector3(0.04f, 0, 0.04f), Color.Hex("#1B1F24"));
        }

        void Panel(Vector3 place, Vector3 size, Color color) =>
            Put(hall, "Panel", RoomLight.Split(Shapes.Box(size), 1.3f), Painted, place, Shadows.Off).Tint = color;

        void Wall(Vector3 place, Vector3 size)
        {
            var mesh = RoomLight.Split(Shapes.Box(size), 1.3f);
            // Every brick has the same size, however large the wall.
            for (var i = 0; i < mesh.Uv.Length; i++)
            {
                var (point, normal) = (mesh.Positions[i] + place, mesh.Normals[i]);
                mesh.Uv[i] = MathF.Abs(normal.Y) > 0.5f ? new Vector2(point.X, point.Z) / 1.9f
                    : new Vector2(MathF.Abs(normal.X) > 0.5f ? point.Z : point.X, -point.Y) / 1.9f;
            }
            Put(hall, "Wall", mesh, bricks, place, Shadows.Off);
        }
    }

    /// <summary>The heights at which the windows begin and end.</summary>
    private const float Sill = 1.1f, Top = 4.5f;

    /// <summary>Steel frames, radiators below them, and the city behind.</summary>
    private static void Windows(SceneObject hall)
    {
        for (var i = 0; i < 4; i++)
        {
            var middle = (i - 1.5f) * WindowStep;
            Box(hall, new Vector3(-HalfWidth, Sill + 0.03f, middle), new Vector3(0.6f, 0.08f, 3.8f), Steel);
            for (var bar = 0; bar <= 4; bar++)
                Box(hall, new Vector3(-HalfWidth, (Sill + Top) / 2, middle + (bar - 2) * 0.95f), new Vector3(0.07f, Top - Sill, 0.05f), Steel);
            for (var bar = 1; bar <= 4; bar++)
                Box(hall, new Vector3(-HalfWidth, Sill + bar * (Top - Sill) / 4, middle), new Vector3(0.07f, 0.05f, 3.8f), Steel);
            for (var rib = 0; rib < 14; rib++)
                Box(hall, new Vector3(-HalfWidth + 0.34f, 0.52f, middle + (rib - 6.5f) * 0.13f), new Vector3(0.16f, 0.66f, 0.07f), Color.Hex("#B9B2A2"));
            Box(hall, new Vector3(-HalfWidth + 0.34f, 0.24f, middle), new Vector3(0.08f, 0.06f, 2.2f), Color.Hex("#B9B2A2"));
        }
        var city = new Material("Unlit/Transparent") { Name = "City" }.Set("_MainTex", CityPicture.Value);
        Put(hall, "City", Shapes.Quad(64, 16), city, new Vector3(-26, 4.2f, 0), Shadows.Off).Transform.LocalAngles = new Vector3(0, -90, 0);
    }

    private static void Roof(SceneObject hall)
    {
        Box(hall, new Vector3(0, Height + 0.1f, 0), new Vector3(HalfWidth * 2 + 0.4f, 0.2f, HalfLength * 2 + 0.4f), Color.Hex("#2A2D33"));
        for (var i = 0; i < 5; i++)
        {
            var z = (i - 2) * WindowStep;
            Box(hall, new Vector3(0, Height - 0.08f, z), new Vector3(HalfWidth * 2, 0.06f, 0.24f), Steel);
            Box(hall, new Vector3(0, Height - 0.28f, z), new Vector3(HalfWidth * 2, 0.36f, 0.05f), Steel);
            Box(hall, new Vector3(0, Height - 0.47f, z), new Vector3(HalfWidth * 2, 0.05f, 0.24f), Steel);
        }
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            Put(hall, "Duct", Shapes.Cylinder(0.24f, 0.24f, HalfLength * 2, 16), Metal, new Vector3(side * 6.6f, Height - 0.85f, 0),
                Shadows.Off).Transform.LocalAngles = new Vector3(90, 0, 0);
    }

    /// <summary>Long soft lights beside the car: they draw its shoulders, and every bonnet below mirrors them.</summary>
    private static void Strips(SceneObject hall)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Strip(new Vector3(side * 1.35f, 3.6f, 0), 0.55f, 7.4f, side * 12);
            Strip(new Vector3(side * 4.4f, 4.1f, 0), 0.4f, 9.4f, side * 45);
        }

        // A glowing face in a dark tray, turned towards the car, on two wires.
        void Strip(Vector3 place, float width, float length, float lean)
        {
            var tray = Put(hall, "Tray", Shapes.Box(new Vector3(width + 0.1f, 0.07f, length + 0.1f)), Painted, place, Shadows.Off);
            (tray.Tint, tray.Transform.LocalAngles) = (Steel, new Vector3(0, 0, lean));
            var face = Put(hall, "Tube", Shapes.Box(new Vector3(width, 0.02f, length)), Tubes,
                place + Vector3.Transform(new Vector3(0, -0.036f, 0), tray.Transform.LocalRotation), Shadows.Off);
            face.Transform.LocalAngles = tray.Transform.LocalAngles;
            foreach (var z in (ReadOnlySpan<float>)[-0.42f, 0.42f])
                Box(hall, new Vector3(place.X, (place.Y + Height) / 2, z * length), new Vector3(0.015f, Height - place.Y, 0.015f), Steel);
        }
    }

    private static void Box(SceneObject hall, Vector3 place, Vector3 size, Color color, Material? material = null) =>
        Put(hall, "Box", Shapes.Box(size), material ?? Painted, place, Shadows.Off).Tint = color;

    /// <param name="top">The radius at the upper end; by default the same as below.</param>
    private static void Round(SceneObject hall, Vector3 place, float radius, float height, Color color, Material? material = null, Vector3 angles = default,
        float top = -1)
    {
        var made = Put(hall, "Round", Shapes.Cylinder(radius, top < 0 ? radius : top, height, radius > 0.2f ? 20 : 9), material ?? Painted, place, Shadows.Off);
        (made.Tint, made.Transform.LocalAngles) = (color, angles);
    }

    /// <summary>A picture on a wall; it faces along its own -z.</summary>
    private static Material Hang(SceneObject hall, string name, Sprite picture, Vector3 place, float width, float height, float turn, string shader = "Lit")
    {
        var material = new Material(shader) { Name = name }.Set("_MainTex", picture.Texture);
        Put(hall, name, Shapes.Quad(width, height), material, place, Shadows.Off).Transform.LocalAngles = new Vector3(0, turn, 0);
        return material;
    }

    // Alpha says how polished a spot is: worn paths shine, patches of old oil do not.
    private static void Concrete(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#B9B7B3"));
        var random = new Random(5);
        using var stain = new SKPaint { IsAntialias = true };
        for (var i = 0; i < 240; i++)
        {
            var (x, y, size) = (random.Next(1024), random.Next(1024), random.Next(12, 90));
            var tone = random.Next(2) == 0 ? SKColors.Black : SKColors.White;
            // Stains run over the edge and come in again on the other side.
            foreach (var (dx, dy) in new[] { (0, 0), (1024, 0), (-1024, 0), (0, 1024), (0, -1024) })
            {
                stain.Use(SKShader.CreateRadialGradient(new(x + dx, y + dy), size, [tone.WithAlpha(9), tone.WithAlpha(0)], SKShaderTileMode.Clamp));
                canvas.DrawCircle(x + dx, y + dy, size, stain);
            }
        }
        using var gap = new SKPaint { Color = SKColor.Parse("#6F6E6C") };
        foreach (var at in (ReadOnlySpan<int>)[0, 512])
        {
            canvas.DrawRect(0, at, 1024, 3, gap);
            canvas.DrawRect(at, 0, 3, 1024, gap);
        }
    }

    private static void Brick(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#6E665F"));
        var random = new Random(11);
        using var brick = new SKPaint { IsAntialias = true };
        for (var row = 0; row < 24; row++)
        {
            var (from, to) = (row * 512 / 24f, (row + 1) * 512 / 24f);
            var tones = Enumerable.Range(0, 8).Select(_ => random.NextSingle()).ToArray();
            for (var column = -1; column < 8; column++)
            {
                var tone = tones[(column + 8) % 8];
                brick.Color = Drawing.Paint(Color.Lerp(Color.Hex("#6B4538"), Color.Hex("#93624E"), tone * tone));
                canvas.DrawRoundRect(column * 64 + row % 2 * 32 + 1.5f, from + 1.5f, 61, to - from - 3, 1.5f, 1.5f, brick);
            }
        }
    }

    /// <summary>Three rows of houses in the last light: the farther, the paler. Whole floors are still at work.</summary>
    private static void City(SKCanvas canvas)
    {
        const int Width = 2048, Ground = 512;
        canvas.Clear(SKColors.Transparent);
        canvas.Scale(canvas.DeviceClipBounds.Width / (float)Width);
        using var paint = new SKPaint { IsAntialias = true };
        paint.Use(SKShader.CreateLinearGradient(new(0, 60), new(0, Ground),
            [SKColor.Parse("#00FF9A5C"), SKColor.Parse("#B8FF9A5C"), SKColor.Parse("#FFFFB27A")], SKShaderTileMode.Clamp));
        canvas.DrawRect(0, 0, Width, Ground, paint);
        var random = new Random(21);
        string[] lights = ["#FFD08A", "#FFE7C0", "#FFB765", "#CFE4FF"];
        foreach (var (roof, foot, low, high, lit) in (ReadOnlySpan<(string, string, int, int, double)>)
            [("#8A6A86", "#D98A74", 170, 330, 0.05), ("#4F466E", "#8C5F74", 120, 250, 0.2), ("#232842", "#3A3552", 50, 165, 0.34)])
            for (var x = -20; x < Width;)
            {
                var (width, height) = (random.Next(26, 78), random.Next(low, high));
                var top = Ground - height;
                House(x, top, width, roof, foot);
                switch (random.Next(5))
                {
                    case 0: House(x + width / 4, top - 12, width / 2, roof, roof, 12); break;
                    case 1: Fill(roof, x + width / 2, top - 26, 1.6f, 26); break;
                    case 2:
                        // A tank on its legs.
                        Fill(roof, x + 6, top - 13, 11, 9);
                        Fill(roof, x + 7, top - 5, 1.4f, 5);
                        Fill(roof, x + 14, top - 5, 1.4f, 5);
                        break;
                }
                for (var y = top + 7; y < 500; y += 8)
                {
                    var isBusy = random.NextDouble() < lit * 0.5;
                    for (var at = x + 5; at < x + width - 6; at += 6)
                        if (random.NextDouble() < (isBusy ? 0.85 : lit * 0.6))
                            Fill(lights[random.Next(lights.Length)], at, y, 3.4f, 4.4f, (byte)random.Next(120, 255));
                }
                x += width + random.Next(-4, 10);
            }

        void House(int x, int top, int width, string roof, string foot, int height = Ground)
        {
            paint.Color = SKColors.White;
            paint.Use(SKShader.CreateLinearGradient(new(0, top), new(0, Math.Min(top + 300, Ground)), [SKColor.Parse(roof), SKColor.Parse(foot)],
                SKShaderTileMode.Clamp));
            canvas.DrawRect(x, top, width, height, paint);
            paint.Shader = null;
            // The side that still sees the sun.
            Fill("#FFB88A", x, top, width * 0.16f, height, 60);
        }

        void Fill(string color, float x, float y, float width, float height, byte strength = 255)
        {
            paint.Shader = null;
            paint.Color = SKColor.Parse(color).WithAlpha(strength);
            canvas.DrawRect(x, y, width, height, paint);
        }
    }

    /// <summary>The cloth before a soft light. It is dim towards its edges, so that its reflection in a bonnet has no hard ones.</summary>
    private static void Softbox(SKCanvas canvas)
    {
        var (width, height) = (canvas.DeviceClipBounds.Width, canvas.DeviceClipBounds.Height);
        canvas.Clear(SKColors.White);
        using var edge = new SKPaint();
        foreach (var (end, share) in (ReadOnlySpan<(SKPoint, float)>)[(new(width, 0), 0.34f), (new(0, height), 0.06f)])
        {
            edge.Use(SKShader.CreateLinearGradient(new(0, 0), end, [SKColors.Black, SKColors.Black.WithAlpha(0), SKColors.Black.WithAlpha(0), SKColors.Black],
                [0, share, 1 - share, 1], SKShaderTileMode.Clamp));
            canvas.DrawRect(0, 0, width, height, edge);
        }
    }
}
