using Orvo.Workshop.Drawings;
using Orvo.Workshop.Mapmaking.Lands;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

/// <summary>The materials of the maps. A few grey textures are enough for most things, because their colours lie in the corners of the meshes.</summary>
internal static partial class MapMaterials
{
    /// <summary>Materials that many maps need. Each is painted when it is first asked for, and kept.</summary>
    private static readonly Dictionary<string, Lazy<Material>> Usual = new Dictionary<string, Func<Material>>
    {
        ["Plain"] = () => new Material("Scenery"),
        ["Toy"] = () => new Material("Scenery") { Name = "Toy" }.Set("_Smoothness", 0.28f),
        ["Cloud"] = () => new Material("Foliage/Baked") { Name = "Cloud" }.Set("_Color", Color.White),
        ["Road"] = () => Grained("Road", Draw(512, Asphalt), 0.35f),
        ["Sand"] = () => Grained("Sand", Draw(512, static canvas => Ripples(canvas, 1)), 0.2f),
        ["Shore"] = () => Grained("Shore", Draw(512, static canvas => Ripples(canvas, 1.9f)), 0.4f),
        ["Gravel"] = () => Grained("Gravel", Draw(512, canvas => Speckle(canvas, "#D2D2D2", 30000, 100, 5)), 0.4f),
        ["Snow"] = () => Grained("Snow", Draw(256, canvas => Speckle(canvas, "#F6F6F6", 2500, 10, 9)), 0.3f),
        ["Tracks"] = () => Grained("Tracks", Drawing.Texture(TracksWide, TracksLong, Tracks), 0).Set("_Smoothness", 0.3f),
        ["Drifts"] = () => Grained("Drifts", Draw(512, Drifts), 0.8f),
        ["Slush"] = () => Grained("Slush", Draw(512, Slush), 0).Set("_Smoothness", 0.3f),
        ["Puddle"] = () => new Material("Lit") { Name = "Puddle" }.Set("_Color", Color.Hex("#2E3236")).Set("_Smoothness", 0.96f),
        ["Grass"] = () => Grained("Grass", Draw(512, Turf), 0.5f),
        ["Lawn"] = () => Grained("Lawn", Draw(512, Lawn), 0.25f),
        ["Rock"] = () => Grained("Rock", Draw(1024, Layers), 0),
        ["Crag"] = () => Grained("Crag", Draw(512, Crag), 0),
        ["Massif"] = () => new Material("Scenery/Massif") { Name = "Massif" }.Set("_MainTex", RockFace.Make()).Set("_Patches", 0.5f),
        ["Paving"] = () => Grained("Paving", Draw(256, Slabs), 0.3f),
        ["Brick"] = BrickWall,
        ["Stone"] = StoneWall,
        ["Glass"] = GlassWall,
        ["Metal"] = MetalWall,
        ["Boards"] = BoardWall,
        ["Street floors"] = StreetFloors.Make,
        ["Crowd 0"] = () => Crowd.Half(0),
        ["Crowd 1"] = () => Crowd.Half(1),
        ["Ribbon"] = () => Ribbons.Material.Value,
        ["Ribbon below"] = () => Ribbons.Below.Value,
        ["Signs"] = () => Signs.Material,
        ["Posters"] = () => Posters.Material,
        // A river in which the lights of a town shine, and the same in winter. "_Banks": where its quays are, the water's height, and how strongly they shine.
        ["Water"] = () => new Material("Water") { Name = "Water" }.Set("_Color", Color.Hex("#22566A")).Set("_ShallowColor", Color.Hex("#3E7C86"))
            .Set("_WavesMult", 1.3f).Set("_Banks", new Vector4(-112, -282, -2.4f, 1)),
        ["Cold water"] = () => new Material("Water") { Name = "Cold water" }.Set("_Color", Color.Hex("#1F3A50")).Set("_ShallowColor", Color.Hex("#4B6A80"))
            .Set("_WavesMult", 0.8f).Set("_Banks", new Vector4(-112, -282, -2.4f, 1)),
        ["Sea"] = () => new Material("Water") { Name = "Sea" }.Set("_Color", Color.Hex("#1C5A78")).Set("_ShallowColor", Color.Hex("#3F93A0"))
            .Set("_WavesMult", 2.2f),
        ["Lake"] = () => new Material("Water") { Name = "Lake" }.Set("_Color", Color.Hex("#1E6E80")).Set("_ShallowColor", Color.Hex("#4FA9A6"))
            .Set("_WavesMult", 0.8f),
        ["Surf"] = () => new Material("Water") { Name = "Surf" }.Set("_Color", Color.Hex("#127296")).Set("_ShallowColor", Color.Hex("#46C2BE"))
            .Set("_WavesMult", 1.4f).Set("_Shore", new Vector4(Waterfront.Shoreline, 46, 0, 0)),
        ["Wash"] = () => new Material("Water/Wash") { Name = "Wash" }.Set("_Color", Color.Hex("#6A6A52")).Set("_ShallowColor", Color.Hex("#8CB8A4"))
            .Set("_Shore", new Vector4(Waterfront.Shoreline, 46, 0, 0)),
        ["Stream"] = () => new Material("Water") { Name = "Stream" }.Set("_Color", Color.Hex("#B9D6DE")).Set("_ShallowColor", Color.Hex("#D6E8EC"))
            .Set("_WavesMult", 1.5f).Set("_Foam", 0.3f),
        ["Leaves"] = () => new Material("Foliage/Baked") { Name = "Leaves" }.Set("_Color", Color.White).Set("_MainTex", Draw(512, Foliage)),
        ["Lamps"] = () => new Material("Lamp") { Name = "Lamps" }.Set("_Color", Color.White).Set("_EmissionColor", Color.Hex("#FFD9A0"))
            .Set("_ByNight", 1),
        ["Tunnel lamps"] = () => new Material("Lamp") { Name = "Tunnel lamps" }.Set("_EmissionColor", Color.Hex("#FFE6C4")).Set("_Intensity", 1),
    }.ToDictionary(static entry => entry.Key, static entry => new Lazy<Material>(entry.Value));

    /// <summary>Different materials are painted side by side when several threads ask for them.</summary>
    public static Material Find(string name) =>
        Usual.TryGetValue(name, out var usual) ? usual.Value
            : Rare.TryGetValue(name, out var rare) ? rare.Value : throw new InvalidDataException($"There is no material \"{name}\".");

    /// <param name="patches">How strongly the same grain shows many times larger, too, so that nobody notices how it repeats; 0 to 1.</param>
    private static Material Grained(string name, Texture grain, float patches) =>
        new Material("Scenery") { Name = name }.Set("_MainTex", grain).Set("_Patches", patches);

    private static Texture Draw(int size, Action<SKCanvas> draw) => Drawing.Texture(size, size, draw);

    /// <summary>Covers all of a picture with white and black grains on an even ground.</summary>
    /// <param name="strength">The alpha that no grain reaches.</param>
    /// <param name="largest">Pixels across the largest grain.</param>
    private static void Speckle(SKCanvas canvas, string ground, int count, byte strength, int largest)
    {
        canvas.Clear(SKColor.Parse(ground));
        var random = new Random(3);
        var size = canvas.DeviceClipBounds.Width;
        // Grains large enough to be seen singly are round; square ones would look like a mosaic.
        using var paint = new SKPaint { IsAntialias = largest > 2 };
        for (var i = 0; i < count; i++)
        {
            paint.Color = (i % 2 == 0 ? SKColors.White : SKColors.Black).WithAlpha((byte)random.Next(strength));
            var (x, y, width, height) = (random.Next(size), random.Next(size), random.Next(1, largest + 1), random.Next(1, largest + 1));
            // Grains that leave the picture on one side go on at the opposite side.
            foreach (var (left, top) in (ReadOnlySpan<(int, int)>)[(x, y), (x - size, y), (x, y - size)])
            {
                var grain = SKRect.Create(left, top, width, height);
                if (largest > 2) canvas.DrawOval(grain, paint);
                else canvas.DrawRect(grain, paint);
            }
        }
    }

    /// <summary>Short blades that lean every way, in tufts of one shade; dots would look like gravel.</summary>
    private static void Turf(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#E2E2E2"));
        var random = new Random(21);
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round };
        for (var tuft = 0; tuft < 2600; tuft++)
        {
            var (x, y, strength) = (random.Next(512), random.Next(512), (byte)random.Next(8, 34));
            paint.Color = (tuft % 2 == 0 ? SKColors.White : SKColors.Black).WithAlpha(strength);
            for (var blade = 0; blade < 6; blade++)
            {
                paint.StrokeWidth = 1 + random.NextSingle();
                var (left, top) = (x + random.Next(-9, 10), y + random.Next(-7, 8));
                var (right, down) = (random.Next(-5, 6), -random.Next(4, 13));
                foreach (var shift in (ReadOnlySpan<int>)[-512, 0, 512])
                    foreach (var lift in (ReadOnlySpan<int>)[-512, 0, 512])
                        if (left + shift is > -20 and < 532 && top + lift is > -20 and < 532)
                            canvas.DrawLine(left + shift, top + lift, left + shift + right, top + lift + down, paint);
            }
        }
    }

    /// <summary>A lawn in stripes, as a mower leaves them: one dark, the next bright.</summary>
    private static void Lawn(SKCanvas canvas)
    {
        Turf(canvas);
        using var paint = new SKPaint { Color = SKColors.Black.WithAlpha(34) };
        canvas.DrawRect(0, 0, 256, 512, paint);
        paint.Color = SKColors.White.WithAlpha(40);
        canvas.DrawRect(256, 0, 256, 512, paint);
    }

    /// <summary>What wind and waves leave: low ridges with a bright and a shaded side, grains, and bits of shell; in a picture of 9 m.</summary>
    private static void Ripples(SKCanvas canvas, float steep)
    {
        const int Size = 512, Ridges = 26;
        Speckle(canvas, "#EAEAEA", 42000, 30, 2);
        var random = new Random(17);
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeCap = SKStrokeCap.Round };
        for (var i = 0; i < Ridges; i++)
            for (var piece = 0; piece < 7; piece++)
            {
                // No ridge runs far before another one takes its place.
                var (from, length, strength) = (random.Next(Size), 40 + random.Next(80), random.Next(4, 17));
                foreach (var (lift, tone) in (ReadOnlySpan<(float, SKColor)>)[(0, SKColors.Black), (-4, SKColors.White)])
                    foreach (var shift in (ReadOnlySpan<int>)[-Size, 0, Size])
                    {
                        using var line = new SKPath();
                        for (var x = 0; x <= length; x += 10)
                        {
                            var along = (from + x) * MathF.Tau / Size;
                            var y = i * Size / (float)Ridges + lift + 7 * MathF.Sin(along * 2 + i * 0.4f) + 4 * MathF.Sin(along * 5 + i * 1.3f);
                            if (x == 0) line.MoveTo(from + x + shift, y);
                            else line.LineTo(from + x + shift, y);
                        }
                        (paint.Color, paint.StrokeWidth) = (tone.WithAlpha((byte)(strength * steep)), 3.5f);
                        canvas.DrawPath(line, paint);
                    }
            }
        paint.Style = SKPaintStyle.Fill;
        for (var i = 0; i < 420; i++)
        {
            paint.Color = (i % 3 == 0 ? SKColors.Black : SKColors.White).WithAlpha((byte)random.Next(50, 130));
            canvas.DrawOval(random.Next(Size), random.Next(Size), 0.9f + random.NextSingle() * 1.3f, 0.8f + random.NextSingle(), paint);
        }
    }

    /// <summary>Stone that the sea laid down, layer on layer, with fine lines in it and cracks down through it.</summary>
    private static void Layers(SKCanvas canvas)
    {
        const float Scale = 512 / Strata.Period;
        canvas.Scale(2);
        var random = new Random(5);
        using var paint = new SKPaint();
        // Upwards in the wall is upwards in the picture.
        foreach (var (from, layer) in Strata.Between(0.01f, Strata.Period - 0.01f))
        {
            paint.Color = SKColor.Parse(layer.Color);
            canvas.DrawRect(0, 0, 512, 512 - from * Scale, paint);
        }
        // Each bed breaks off with an edge that catches the light, over a shadow; thin beds lie between. Softer lines would look smeared from near by.
        paint.IsAntialias = true;
        for (var i = 0; i < 1100; i++)
        {
            var (x, y, length, thick) = (random.Next(512), random.Next(512), random.Next(14, i < 260 ? 190 : 60), i < 260 ? 1.6f : 0.7f);
            var drop = (random.NextSingle() - 0.5f) * 2;
            foreach (var shift in (ReadOnlySpan<int>)[-512, 0, 512])
            {
                (paint.Color, paint.StrokeWidth) = (SKColor.Parse("#3A1E16").WithAlpha((byte)(i < 260 ? 48 : 26)), thick);
                canvas.DrawLine(x + shift, y, x + shift + length, y + drop, paint);
                paint.Color = SKColor.Parse("#FFF1DC").WithAlpha((byte)(i < 260 ? 44 : 24));
                canvas.DrawLine(x + shift, y - thick, x + shift + length, y + drop - thick, paint);
            }
        }
        for (var i = 0; i < 90; i++)
        {
            (paint.Color, paint.StrokeWidth) = (SKColor.Parse("#3A1E16").WithAlpha((byte)random.Next(50, 110)), 0.6f + random.NextSingle() * 0.8f);
            var (x, y, length) = (random.Next(512), random.Next(512), random.Next(10, 40));
            for (var bend = 0; bend < 3; bend++)
            {
                var (next, down) = (x + random.Next(-3, 4), y + length / 2);
                canvas.DrawLine(x, y, next, down, paint);
                (x, y) = (next, down);
            }
        }
    }

    /// <summary>Bare stone: slanting beds with dark clefts between them, and light edges where they broke.</summary>
    private static void Crag(SKCanvas canvas)
    {
        Speckle(canvas, "#E4E4E4", 9000, 22, 4);
        var random = new Random(8);
        using var paint = new SKPaint { IsAntialias = true };
        for (var i = 0; i < 900; i++)
        {
            var (x, y, length) = (random.Next(512), random.Next(512), random.Next(16, i < 200 ? 150 : 50));
            var drop = length * (0.14f + random.NextSingle() * 0.12f);
            paint.Color = (i % 3 == 0 ? SKColors.White : SKColors.Black).WithAlpha((byte)random.Next(8, i < 200 ? 46 : 30));
            paint.StrokeWidth = 1 + random.NextSingle() * (i < 200 ? 9 : 3);
            foreach (var shift in (ReadOnlySpan<int>)[-512, 0, 512])
                foreach (var lift in (ReadOnlySpan<int>)[-512, 0, 512]) canvas.DrawLine(x + shift, y + lift, x + shift + length, y + lift + drop, paint);
        }
    }

    /// <summary>
    /// Leaves upon leaves with dark gaps between them. Red is how much light gets to a leaf; green and blue are where it leans.
    /// </summary>
    private static void Foliage(SKCanvas canvas)
    {
        const int Count = 900;
        canvas.Clear(new SKColor(40, 128, 128));
        var random = new Random(12);
        using var paint = new SKPaint { IsAntialias = true };
        using var leaf = new SKPath();
        leaf.MoveTo(-1, 0);
        leaf.QuadTo(-0.2f, -0.75f, 1, 0);
        leaf.QuadTo(-0.2f, 0.75f, -1, 0);
        for (var i = 0; i < Count; i++)
        {
            // The last leaves lie on top, in full light.
            var (x, y, turn, size) = (random.Next(512), random.Next(512), random.NextSingle() * MathF.Tau, 17 + random.NextSingle() * 11);
            var (sin, cos) = MathF.SinCos(turn);
            paint.Color = new SKColor((byte)(110 + 120 * i / Count + random.Next(25)), (byte)(128 + 100 * cos), (byte)(128 + 100 * sin));
            foreach (var shift in (ReadOnlySpan<int>)[-512, 0, 512])
                foreach (var lift in (ReadOnlySpan<int>)[-512, 0, 512])
                {
                    canvas.SetMatrix(SKMatrix.CreateScale(size, size).PostConcat(SKMatrix.CreateRotation(turn))
                        .PostConcat(SKMatrix.CreateTranslation(x + shift, y + lift)));
                    canvas.DrawPath(leaf, paint);
                }
        }
    }

    private static void Slabs(SKCanvas canvas)
    {
        Speckle(canvas, "#F0F0F0", 4000, 20, 4);
        using var gap = new SKPaint { Color = SKColors.Black.WithAlpha(70) };
        for (var i = 0; i < 4; i++)
        {
            canvas.DrawRect(0, i * 64, 256, 2, gap);
            for (var j = 0; j < 2; j++) canvas.DrawRect(j * 128 + i % 2 * 64, i * 64, 2, 64, gap);
        }
    }
}
