/*
 * Holds the materials and small meshes of the test ground, made once when the class is first used
 * and then shared. Textured paints a picture through GalleryStreet.Draw, with one of the drawing
 * methods below as the brush, and puts it on a Lit material. The brushes lay a base colour,
 * scatter grain with Speckle and then draw lines, in that order, so the lines stay clear of grain.
 * Tree and MakeCone merge simple shapes and use Split to keep two groups of triangles for two
 * materials.
 */
using SkiaSharp;

namespace Orvo.Content;

/// <summary>What the test ground is made of.</summary>
internal static class DriveMaterials
{
    /// <summary>
    /// Where the colour is #FFFFFF the picture carries the hues itself; the others pair a pale
    /// picture with the hue in _Color.
    /// </summary>
    public static readonly Material Grass = Textured("#8C9A55", 256, canvas => Noise(canvas, "#FFFFFF", 9000, 34));
    public static readonly Material Asphalt = Textured("#FFFFFF", 512, Tarmac, 0.2f);
    public static readonly Material Road = Textured("#FFFFFF", 512, Lane, 0.25f);
    public static readonly Material Concrete = Textured("#B8B2A6", 256, Slabs);
    public static readonly Material Gravel = Textured("#B7A88C", 256, canvas => Noise(canvas, "#E8E8E8", 7000, 90));
    public static readonly Material Sand = Textured("#DCC48F", 256, canvas => Noise(canvas, "#F4F4F4", 5000, 24));
    public static readonly Material Kerb = Textured("#FFFFFF", 64, canvas => Stripes(canvas, "#C8322B", "#EFE9DE"));
    public static readonly Material Warning = Textured("#FFFFFF", 64, canvas => Stripes(canvas, "#F2B01E", "#23262B"));
    public static readonly Material Wood = Textured("#C79A62", 128, Planks);
    public static readonly Material Puddle = new Material("Lit").Set("_Color", Color.Hex("#2E3236")).Set("_Smoothness", 0.96f);
    public static readonly Material Rail = new Material("Lit/TwoSided").Set("_Color", Color.Hex("#C9CED3")).Set("_Metallic", 0.6f).Set("_Smoothness", 0.5f);
    public static readonly Material Orange = Paint("#FF6A1F");
    public static readonly Material White = Paint("#F3F1EA");
    public static readonly Material Bark = Paint("#5E4A38");
    public static readonly Material Leaves = new Material("Foliage").Set("_Color", Color.Hex("#6E8B3D"));
    public static readonly Mesh Cone = MakeCone();

    /// <summary>
    /// Makes a new material at each call, so keep the result where many objects are to share it.
    /// </summary>
    public static Material Paint(string color) => new Material("Lit").Set("_Color", Color.Hex(color));

    public static Mesh Tree()
    {
        // The trunk is 2.8 high and is raised by half of that, 1.4, to stand on the ground.
        var trunk = Shapes.Cylinder(0.18f, 0.1f, 2.8f, 6);
        (Vector3 Place, Vector3 Size)[] balls = [(new(0, 4.2f, 0), new(1.7f, 1.7f, 1.7f)), (new(0.8f, 3.3f, 0.5f), new(1.1f, 1, 1.1f)), (new(-0.7f, 3.4f, -0.5f), new(1.2f, 1, 1.2f))];
        var crown = Mesh.Merge([.. balls.Select(ball => (Shapes.Sphere(1, 8), Maths.Pose(ball.Place, Quaternion.Identity, ball.Size)))]);
        return Split(trunk, Matrix4x4.CreateTranslation(0, 1.4f, 0), crown, Matrix4x4.Identity);
    }

    private static Mesh MakeCone()
    {
        // The foot plate fills heights 0 to 0.04 and the cone 0.04 to 0.7.
        var foot = Mesh.Merge((Shapes.Box(new Vector3(0.4f, 0.04f, 0.4f)), Matrix4x4.CreateTranslation(0, 0.02f, 0)), (Shapes.Cylinder(0.15f, 0.035f, 0.66f, 14), Matrix4x4.CreateTranslation(0, 0.37f, 0)));
        // The band covers heights 0.33 to 0.49. The cone's radius there falls from about 0.10 to
        // 0.07, the band's from 0.118 to 0.086, so the band stands proud of it all the way.
        return Split(foot, Matrix4x4.Identity, Shapes.Cylinder(0.118f, 0.086f, 0.16f, 14), Matrix4x4.CreateTranslation(0, 0.41f, 0));
    }

    /// <summary>
    /// Relies on Merge putting the first mesh's indices ahead of the second's in one list. With 12
    /// triangles in the first, the cut falls at index 36. Materials must be given in the same
    /// order: first mesh, then second.
    /// </summary>
    private static Mesh Split(Mesh first, Matrix4x4 firstPlace, Mesh second, Matrix4x4 secondPlace)
    {
        var both = Mesh.Merge((first, firstPlace), (second, secondPlace));
        var cut = first.TriangleCount * 3;
        both.Triangles = [both.Triangles[0][..cut], both.Triangles[0][cut..]];
        return both;
    }

    private static Material Textured(string color, int size, Action<SKCanvas> draw, float smoothness = 0.12f) =>
        new Material("Lit").Set("_Color", Color.Hex(color)).Set("_MainTex", GalleryStreet.Draw(size, size, draw)).Set("_Smoothness", smoothness);

    private static void Tarmac(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#55545A"));
        Speckle(canvas, 14000, 16);
    }

    private static void Lane(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#4C4B50"));
        Speckle(canvas, 14000, 14);
        using var line = new SKPaint { Color = SKColor.Parse("#E8E2D4"), IsAntialias = true };
        // Both edge lines keep 12 pixels from the border and the dash is centred on 256. On the
        // circuit one picture spans 12 metres each way, so the dash is about 4.7 metres long.
        canvas.DrawRect(12, 0, 8, 512, line);
        canvas.DrawRect(492, 0, 8, 512, line);
        canvas.DrawRect(253, 0, 6, 200, line);
    }

    private static void Slabs(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#F4F2EE"));
        Speckle(canvas, 5000, 12);
        using var gap = new SKPaint { Color = SKColor.Parse("#BDB8AE") };
        // Joints on two edges are enough, as the next repeat brings the other two.
        canvas.DrawRect(0, 0, 256, 3, gap);
        canvas.DrawRect(0, 0, 3, 256, gap);
    }

    private static void Planks(SKCanvas canvas)
    {
        canvas.Clear(SKColors.White);
        Speckle(canvas, 1500, 22);
        using var gap = new SKPaint { Color = SKColor.Parse("#7A6A55") };
        for (var i = 0; i < 5; i++) canvas.DrawRect(0, i * 32 - 1, 128, 3, gap);
        canvas.DrawRect(0, 0, 10, 128, gap);
        canvas.DrawRect(118, 0, 10, 128, gap);
    }

    private static void Stripes(SKCanvas canvas, string first, string second)
    {
        canvas.Clear(SKColor.Parse(first));
        using var paint = new SKPaint { Color = SKColor.Parse(second) };
        // Covers half of a 64-pixel picture, so the size given to Textured has to stay 64. At the
        // kerb's 3 metres per picture each colour runs for 1.5 metres.
        canvas.DrawRect(0, 0, 64, 32, paint);
    }

    private static void Noise(SKCanvas canvas, string ground, int count, byte strength)
    {
        canvas.Clear(SKColor.Parse(ground));
        Speckle(canvas, count, strength);
    }

    private static void Speckle(SKCanvas canvas, int count, byte strength)
    {
        // The fixed seed gives the same grain on every run. White and black take turns, so the
        // base colour keeps roughly its brightness; strength is the upper limit of the alpha and
        // is itself never reached.
        var random = new Random(3);
        var (width, height) = (canvas.DeviceClipBounds.Width, canvas.DeviceClipBounds.Height);
        using var paint = new SKPaint();
        for (var i = 0; i < count; i++)
        {
            paint.Color = (i % 2 == 0 ? SKColors.White : SKColors.Black).WithAlpha((byte)random.Next(strength));
            canvas.DrawRect(random.Next(width), random.Next(height), random.Next(1, 5), random.Next(1, 5), paint);
        }
    }
}
