/*
 * Holds the materials and a few meshes that the test ground is built from. The shared ones are
 * static fields, made once when the class is first used, while Board, Arrow and Tree make a new
 * one for each call. Textured paints a picture through a canvas callback and wraps it in a
 * material. The painters below build on each other: Grained and Noise clear the canvas first, so
 * lines, cracks and gaps have to be drawn after them. Random patterns use fixed seeds and come out
 * the same on each run.
 */
using System.Collections.Concurrent;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Places.ProvingGround;

/// <summary>What the test ground is made of.</summary>
internal static class DriveMaterials
{
    /// <summary>
    /// Has to stay above the colour fields: static fields are set in the order of the text, and
    /// Orange and the others call Paint, which would find null here.
    /// </summary>
    private static readonly ConcurrentDictionary<string, Material> Paints = [];

    public static readonly Material Grass = Textured("#86954F", 512, canvas => Grained(canvas, "#E4E6DC", (0.012f, 4, 190), (0.22f, 2, 120)));
    public static readonly Material Asphalt = Textured("#FFFFFF", 1024, Tarmac, 0.2f);
    public static readonly Material Road = Textured("#FFFFFF", 512, Lane, 0.25f);
    public static readonly Material Concrete = Textured("#B8B2A6", 256, Slabs);
    public static readonly Material Gravel = Textured("#B7A88C", 256, canvas => Noise(canvas, "#E8E8E8", 7000, 90));
    public static readonly Material Sand = Textured("#DCC48F", 256, canvas => Noise(canvas, "#F4F4F4", 5000, 24));
    public static readonly Material Kerb = Textured("#FFFFFF", 64, canvas => Stripes(canvas, "#C8322B", "#EFE9DE"));
    public static readonly Material Warning = Textured("#FFFFFF", 64, canvas => Stripes(canvas, "#F2B01E", "#23262B"));
    public static readonly Material Wood = Textured("#C79A62", 128, Planks);
    public static readonly Material Puddle = new Material("Lit").Set("_Color", Color.Hex("#2E3236")).Set("_Smoothness", 0.96f);
    public static readonly Material Rail = new Material("Lit").Set("_Color", Color.Hex("#AEB4BA")).Set("_Metallic", 0.5f).Set("_Smoothness", 0.45f);
    public static readonly Material Orange = Paint("#FF6A1F");
    public static readonly Material White = Paint("#F3F1EA");
    public static readonly Material Black = Paint("#1B1D21");
    public static readonly Material Bark = Paint("#5E4A38");
    public static readonly Material Leaves = new Material("Foliage").Set("_Color", Color.Hex("#6E8B3D"));
    public static readonly Mesh Cone = MakeCone();

    /// <summary>A painted board with writing on it.</summary>
    public static Material Board(string text, string ground, string letters, float aspect) => Textured("#FFFFFF", (int)(128 * aspect), 128, canvas =>
    {
        canvas.Clear(SKColor.Parse(ground));
        using var font = new SKFont(Lettering.Slanted, 96);
        // Leaves 20 pixels free at each side. With an aspect of 4 the room is 472 pixels, so a
        // text of 590 is squeezed to 0.8 of its width; shorter texts keep their shape.
        var room = 128 * aspect - 40;
        if (font.MeasureText(text) is var length && length > room) font.ScaleX = room / length;
        using var paint = new SKPaint { Color = SKColor.Parse(letters), IsAntialias = true };
        canvas.DrawText(text, 64 * aspect, 98, SKTextAlign.Center, font, paint);
    }, 0.3f);

    /// <summary>An arrow that shows the way round a bend.</summary>
    public static Material Arrow(bool right) => Textured("#FFFFFF", 256, 128, canvas =>
    {
        canvas.Clear(SKColor.Parse("#F3F1EA"));
        using var paint = new SKPaint { Color = SKColor.Parse("#D8321F"), IsAntialias = true };
        // Mirrors about x = 128, the middle of the 256 pixels. It affects only what is drawn
        // afterwards, so it must come before the loop.
        if (!right) canvas.Scale(-1, 1, 128, 0);
        // Chevrons start at -30, 60, 150 and 240. Each band is 45 pixels wide with a gap of 45,
        // and the outer ones are cut off by the edges.
        for (var x = -30; x < 256; x += 90)
        {
            using var path = new SKPath();
            path.AddPoly([new(x, 0), new(x + 45, 0), new(x + 90, 64), new(x + 45, 128), new(x, 128), new(x + 45, 64)]);
            canvas.DrawPath(path, paint);
        }
    }, 0.3f);

    /// <summary>One material a colour, so that things of one colour are drawn together.</summary>
    public static Material Paint(string color) => Paints.GetOrAdd(color, static color => new Material("Lit").Set("_Color", Color.Hex(color)));

    /// <summary>
    /// The trunk is raised by half its 2.8 metres, so the origin is at its foot and a tree can be
    /// set straight on the ground. Its triangle lists are trunk first, then crown, and the
    /// materials must be given in that order.
    /// </summary>
    public static Mesh Tree()
    {
        var trunk = Shapes.Cylinder(0.18f, 0.1f, 2.8f, 6);
        (Vector3 Place, Vector3 Size)[] balls = [(new(0, 4.2f, 0), new(1.7f, 1.7f, 1.7f)), (new(0.8f, 3.3f, 0.5f), new(1.1f, 1, 1.1f)), (new(-0.7f, 3.4f, -0.5f), new(1.2f, 1, 1.2f))];
        var crown = Mesh.Merge([.. balls.Select(ball => (Shapes.Sphere(1, 8), Maths.Pose(ball.Place, Quaternion.Identity, ball.Size)))]);
        return Split(trunk, Matrix4x4.CreateTranslation(0, 1.4f, 0), crown, Matrix4x4.Identity);
    }

    /// <summary>
    /// The plate is 4 centimetres high, and the body stands on it up to 0.70 metres. The band
    /// covers heights 0.33 to 0.49 with radii 1 to 2 centimetres larger than the body's there, so
    /// it shows outside it.
    /// </summary>
    private static Mesh MakeCone()
    {
        var foot = Mesh.Merge((Shapes.Box(new Vector3(0.4f, 0.04f, 0.4f)), Matrix4x4.CreateTranslation(0, 0.02f, 0)), (Shapes.Cylinder(0.15f, 0.035f, 0.66f, 14), Matrix4x4.CreateTranslation(0, 0.37f, 0)));
        return Split(foot, Matrix4x4.Identity, Shapes.Cylinder(0.118f, 0.086f, 0.16f, 14), Matrix4x4.CreateTranslation(0, 0.41f, 0));
    }

    /// <summary>
    /// Joins two meshes but gives each its own triangle list, so that each can have a material. The
    /// cut counts indices, three a triangle: a first mesh of 100 triangles ends at 300. This relies
    /// on Merge putting everything into one list, the first mesh's triangles in front.
    /// </summary>
    private static Mesh Split(Mesh first, Matrix4x4 firstPlace, Mesh second, Matrix4x4 secondPlace)
    {
        var both = Mesh.Merge((first, firstPlace), (second, secondPlace));
        var cut = first.TriangleCount * 3;
        both.Triangles = [both.Triangles[0][..cut], both.Triangles[0][cut..]];
        return both;
    }

    private static Material Textured(string color, int size, Action<SKCanvas> draw, float smoothness = 0.12f) => Textured(color, size, size, draw, smoothness);

    private static Material Textured(string color, int width, int height, Action<SKCanvas> draw, float smoothness) =>
        new Material("Lit").Set("_Color", Color.Hex(color)).Set("_MainTex", Drawing.Texture(width, height, draw)).Set("_Smoothness", smoothness);

    private static void Tarmac(SKCanvas canvas) => Rolled(canvas, "#6B6963");

    /// <summary>
    /// The coordinates are written for the 512 pixels of Road and have to change with that size.
    /// Both edge lines keep 12 pixels from the border.
    /// </summary>
    private static void Lane(SKCanvas canvas)
    {
        Rolled(canvas, "#5C5A56");
        using var line = new SKPaint { Color = SKColor.Parse("#E8E2D4"), IsAntialias = true };
        canvas.DrawRect(12, 0, 8, 512, line);
        canvas.DrawRect(492, 0, 8, 512, line);
        // Covers 200 of 512 pixels in length, so the repeating texture turns it into a dashed
        // centre line.
        canvas.DrawRect(253, 0, 6, 200, line);
    }

    /// <summary>Tarmac: fine grit, worn patches, and here and there a sealed crack.</summary>
    private static void Rolled(SKCanvas canvas, string color)
    {
        Grained(canvas, color, (0.008f, 3, 75), (0.6f, 2, 85));
        // Measures of the crack are shares of this size, so it looks alike on canvases of 512 and
        // 1024 pixels.
        var size = canvas.DeviceClipBounds.Width;
        using var seal = new SKPaint { Color = SKColor.Parse("#2C2B2A").WithAlpha(110), StrokeWidth = size / 160f, IsAntialias = true, Style = SKPaintStyle.Stroke };
        var random = new Random(9);
        using var crack = new SKPath();
        var at = new SKPoint(size * 0.3f, size * 0.15f);
        crack.MoveTo(at);
        // Each step goes down by up to 10 percent of the size and sideways by -3 to +6 percent.
        // Nine steps from 30 percent stay between about 2 and 83, so the crack does not reach the
        // left or right seam.
        for (var i = 0; i < 9; i++) crack.LineTo(at += new SKSize(size * (random.NextSingle() - 0.35f) * 0.09f, size * random.NextSingle() * 0.1f));
        canvas.DrawPath(crack, seal);
    }

    /// <summary>Covers the ground with seamless clouds of grey, each coarser or finer, by frequency, octaves and strength.</summary>
    private static void Grained(SKCanvas canvas, string color, params ReadOnlySpan<(float Pace, int Octaves, float Strength)> layers)
    {
        canvas.Clear(SKColor.Parse(color));
        var whole = new SKSizeI(canvas.DeviceClipBounds.Width, canvas.DeviceClipBounds.Height);
        using var paint = new SKPaint { BlendMode = SKBlendMode.SoftLight };
        foreach (var (pace, octaves, strength) in layers)
        {
            // Passing the whole canvas as the tile size makes the noise meet itself at the edges.
            // A smaller pace gives larger clouds: 0.012 means about 83 pixels, 0.22 about 5.
            using var noise = SKShader.CreatePerlinNoiseFractalNoise(pace, pace, octaves, 5, whole);
            // Copies the noise's red into all three colours, which makes it grey, and replaces its
            // alpha by a constant: strength 75 gives about 0.29. In soft light, brighter greys
            // then lighten the ground and darker ones darken it.
            using var grey = SKColorFilter.CreateColorMatrix([1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, strength / 255f]);
            (paint.Shader, paint.ColorFilter) = (noise, grey);
            canvas.DrawPaint(paint);
        }
    }

    private static void Slabs(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#F4F2EE"));
        Speckle(canvas, 5000, 12);
        using var gap = new SKPaint { Color = SKColor.Parse("#BDB8AE") };
        // Gaps run along the top and left edges only; the next repeat of the texture supplies the
        // other two.
        canvas.DrawRect(0, 0, 256, 3, gap);
        canvas.DrawRect(0, 0, 3, 256, gap);
    }

    private static void Planks(SKCanvas canvas)
    {
        canvas.Clear(SKColors.White);
        Speckle(canvas, 1500, 22);
        using var gap = new SKPaint { Color = SKColor.Parse("#7A6A55") };
        // Seams fall at -1, 31, 63, 95 and 127. The first shows 2 of its 3 pixels and the last 1,
        // which join into a full seam where the texture repeats.
        for (var i = 0; i < 5; i++) canvas.DrawRect(0, i * 32 - 1, 128, 3, gap);
        canvas.DrawRect(0, 0, 10, 128, gap);
        canvas.DrawRect(118, 0, 10, 128, gap);
    }

    private static void Stripes(SKCanvas canvas, string first, string second)
    {
        canvas.Clear(SKColor.Parse(first));
        using var paint = new SKPaint { Color = SKColor.Parse(second) };
        // Fills half of the 64 pixels, so that the stripes are equally wide when repeated.
        canvas.DrawRect(0, 0, 64, 32, paint);
    }

    private static void Noise(SKCanvas canvas, string ground, int count, byte strength)
    {
        canvas.Clear(SKColor.Parse(ground));
        Speckle(canvas, count, strength);
    }

    private static void Speckle(SKCanvas canvas, int count, byte strength)
    {
        var random = new Random(3);
        var (width, height) = (canvas.DeviceClipBounds.Width, canvas.DeviceClipBounds.Height);
        using var paint = new SKPaint();
        for (var i = 0; i < count; i++)
        {
            // White and black take turns, so the overall brightness hardly moves. Next leaves out
            // its upper bound: strength 12 gives an alpha of 0 to 11 out of 255.
            paint.Color = (i % 2 == 0 ? SKColors.White : SKColors.Black).WithAlpha((byte)random.Next(strength));
            canvas.DrawRect(random.Next(width), random.Next(height), random.Next(1, 5), random.Next(1, 5), paint);
        }
    }
}
