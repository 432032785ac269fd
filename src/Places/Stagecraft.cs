using SkiaSharp;

namespace Orvo.Places;

/// <summary>What halls and stages are put together from.</summary>
public static class Stagecraft
{
    public static MeshRenderer Put(SceneObject parent, string name, Mesh mesh, Material material, Vector3 place, Shadows shadows = Shadows.On)
    {
        var thing = new SceneObject(name, parent);
        thing.Transform.LocalPosition = place;
        return thing.Add<MeshRenderer>(renderer =>
        {
            renderer.Mesh = mesh;
            renderer.Material = material;
            renderer.Shadows = shadows;
        });
    }

    /// <summary>A material that shines by itself.</summary>
    public static Material Glow(Color color, float strength) =>
        new Material("Lamp") { Name = "Glow" }.Set("_Color", color).Set("_EmissionColor", color).Set("_Intensity", strength);

    /// <summary>A ring of light on the floor.</summary>
    public static void Ring(SceneObject hall, float radius, float height, int parts, Color color, float strength)
    {
        var glow = Glow(color, strength);
        var part = Shapes.Box(new Vector3(MathF.Tau * radius / parts * 1.02f, height, 0.07f));
        for (var i = 0; i < parts; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / parts);
            var light = Put(hall, "Light", part, glow, new Vector3(sin * radius, height / 2, cos * radius), Shadows.Off);
            light.Transform.LocalAngles = new Vector3(0, i * 360f / parts, 0);
        }
    }

    /// <summary>Tiles of a floor, for a picture of 256 by 256. Only the lab's gallery has it.</summary>
    public static void Tiles(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#F0EBE2"));
        Speckle(canvas, 256, 256, 1500, 10);
        using var gap = new SKPaint { Color = SKColor.Parse("#A9A296") };
        for (var i = 0; i < 4; i++)
        {
            canvas.DrawRect(0, i * 64, 256, 2, gap);
            canvas.DrawRect(i * 64, 0, 2, 256, gap);
        }
    }

    /// <summary>
    /// A soft white spot that projectors throw onto the floor of the lab's gallery, for a picture of 128 by 128. The shadows and neon light of real cars are
    /// other pictures, from the car workshop's NeonAssets.
    /// </summary>
    public static void Neon(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Transparent);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true }.Use(SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9));
        canvas.DrawRoundRect(24, 20, 80, 88, 20, 20, paint);
    }

    /// <summary>Normals of a wall of bricks. Only the lab's gallery has one.</summary>
    public static Texture Bumps()
    {
        const int Side = 128;
        var pixels = new byte[Side * Side * 4];
        for (var y = 0; y < Side; y++)
            for (var x = 0; x < Side; x++)
            {
                var (dx, dy) = (Height(x + 1, y) - Height(x - 1, y), Height(x, y + 1) - Height(x, y - 1));
                var at = (y * Side + x) * 4;
                (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = ((byte)(127.5f - dx * 60), (byte)(127.5f + dy * 60), 255, 255);
            }
        return new Texture(Side, Side, pixels) { IsColor = false };

        static float Height(int x, int y)
        {
            var row = (y & 127) / 32;
            var (u, v) = ((x + row % 2 * 32 & 63) / 64f, (y & 31) / 32f);
            return Math.Clamp(Math.Min(Math.Min(u, 1 - u) * 16, Math.Min(v, 1 - v) * 8), 0, 1);
        }
    }

    /// <summary>A grey disc to stand on, for the lab's pictures of cars, people and things.</summary>
    public static void Floor(SceneObject? parent, float radius, Vector3 place)
    {
        var floor = new SceneObject("Floor", parent).Add<MeshRenderer>();
        floor.Mesh = Shapes.Cylinder(radius, radius, 0.04f, 48);
        floor.Material = new Material("Lit").Set("_Color", Color.Hex("#4A4F57")).Set("_Smoothness", 0.3f);
        floor.Transform.LocalPosition = place - new Vector3(0, 0.02f, 0);
    }

    private static void Speckle(SKCanvas canvas, int width, int height, int count, byte strength)
    {
        var random = new Random(3);
        using var paint = new SKPaint();
        for (var i = 0; i < count; i++)
        {
            paint.Color = (i % 2 == 0 ? SKColors.White : SKColors.Black).WithAlpha((byte)random.Next(strength));
            canvas.DrawRect(random.Next(width), random.Next(height), random.Next(1, 4), random.Next(1, 4), paint);
        }
    }
}
