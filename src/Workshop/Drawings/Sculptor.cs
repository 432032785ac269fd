using System.Runtime.InteropServices;

namespace Orvo.Workshop.Drawings;

/// <summary>What a sculpture is made of.</summary>
internal readonly record struct Matter(Vector3 Color, float Metal, float Rough)
{
    public static readonly Matter Steel = new(new(0.66f, 0.69f, 0.74f), 1, 0.22f);
    public static readonly Matter Cast = new(new(0.46f, 0.48f, 0.52f), 0.85f, 0.6f);
    public static readonly Matter Iron = new(new(0.23f, 0.24f, 0.27f), 0.8f, 0.45f);
    public static readonly Matter Brass = new(new(0.95f, 0.68f, 0.30f), 1, 0.25f);
    public static readonly Matter Red = new(new(0.72f, 0.022f, 0.02f), 0, 0.3f);
    public static readonly Matter Black = new(new(0.035f, 0.038f, 0.045f), 0, 0.35f);
}

/// <summary>The distance of a point from a sculpture, negative inside, and the material that is nearest there.</summary>
internal readonly record struct Sculpted(float Distance, Matter Matter)
{
    public static Sculpted operator |(Sculpted a, Sculpted b) => a.Distance < b.Distance ? a : b;
}

/// <summary>
/// Renders things that are described by their distance from any point, lit as in a photographer's studio. This runs on the
/// processor alone, so the pictures also exist where there is no graphics card.
/// </summary>
internal static class Sculptor
{
    /// <summary>Each pixel is the mean of so many rays across, and as many down.</summary>
    private const int Samples = 2;
    /// <summary>After so many steps a ray counts as having missed the sculpture.</summary>
    private const int Steps = 90;
    /// <summary>The radius of the ball in which rays look for a sculpture.</summary>
    private const float Ball = 1.02f;
    // The share of the distance by which a ray moves on: rows, grooves and twists make distances inexact, and a full step could jump through them.
    private const float StepShare = 0.75f;

    /// <param name="sculpture">Fits into a ball of radius 1.</param>
    /// <param name="tilt">Degrees by which it is tilted towards the viewer.</param>
    /// <param name="turn">Degrees by which it is turned round.</param>
    public static Sprite Picture(int side, Func<Vector3, Sculpted> sculpture, float tilt, float turn)
    {
        var pixels = new byte[side * side * 4];
        var pose = Maths.FromAngles(0, turn, 0) * Maths.FromAngles(tilt, 0, 0);
        var (right, up, ahead) = (Vector3.Transform(Vector3.UnitX, pose), Vector3.Transform(Vector3.UnitY, pose), Vector3.Transform(Vector3.UnitZ, pose));
        Parallel.For(0, side, y =>
        {
            for (var x = 0; x < side; x++)
            {
                var sum = Vector4.Zero;
                for (var i = 0; i < Samples * Samples; i++)
                {
                    var across = ((x + (i % Samples + 0.5f) / Samples) / side * 2 - 1) * 1.04f;
                    var height = (1 - (y + (i / Samples + 0.5f) / Samples) / side * 2) * 1.04f;
                    if (Look(sculpture, right * across + up * height, ahead, up) is { } seen) sum += new Vector4(seen, 1);
                }
                if (sum.W == 0) continue;
                var color = Display(new Vector3(sum.X, sum.Y, sum.Z) / sum.W);
                var at = (y * side + x) * 4;
                (pixels[at], pixels[at + 1], pixels[at + 2]) = ((byte)(color.X * 255), (byte)(color.Y * 255), (byte)(color.Z * 255));
                pixels[at + 3] = (byte)(sum.W / (Samples * Samples) * 255);
            }
        });
        return new Sprite(new Texture(side, side, pixels) { Repeats = false });
    }

    /// <summary>The soft shadow that the thing in a picture throws on the card behind it.</summary>
    public static Sprite Shadow(Sprite picture)
    {
        var (side, source) = (picture.Texture.Width, picture.Texture.Pixels!);
        return Drawing.Draw(side, side, canvas =>
        {
            using var shape = new SkiaSharp.SKBitmap(new SkiaSharp.SKImageInfo(side, side, SkiaSharp.SKColorType.Rgba8888, SkiaSharp.SKAlphaType.Unpremul));
            Marshal.Copy(source, 0, shape.GetPixels(), source.Length);
            using var black = new SkiaSharp.SKPaint()
                .Use(SkiaSharp.SKImageFilter.CreateBlur(side * 0.035f, side * 0.035f))
                .Use(SkiaSharp.SKColorFilter.CreateBlendMode(SkiaSharp.SKColors.Black, SkiaSharp.SKBlendMode.SrcIn));
            canvas.DrawBitmap(shape, 0, 0, black);
        });
    }

    /// <summary>The light that a ray brings back from the sculpture; null if the ray misses it.</summary>
    /// <param name="from">Where the ray passes the sculpture's middle.</param>
    private static Vector3? Look(Func<Vector3, Sculpted> sculpture, Vector3 from, Vector3 direction, Vector3 up)
    {
        // The sculpture fits into a ball, so rays that miss the ball are skipped.
        var half = Ball * Ball - from.LengthSquared();
        if (half <= 0) return null;
        half = MathF.Sqrt(half);
        var travelled = -half;
        for (var step = 0; step < Steps && travelled < half; step++)
        {
            var point = from + direction * travelled;
            var near = sculpture(point);
            if (near.Distance < 0.0015f) return Light(sculpture, point, direction, up, near.Matter);
            travelled += near.Distance * StepShare;
        }
        return null;
    }

    private static Vector3 Light(Func<Vector3, Sculpted> sculpture, Vector3 point, Vector3 direction, Vector3 up, Matter matter)
    {
        const float Step = 0.002f;
        var normal = Vector3.Normalize(new Vector3(Slope(Vector3.UnitX), Slope(Vector3.UnitY), Slope(Vector3.UnitZ)));
        // Inner corners get less light: there the sculpture is nearer than an open surface would be.
        var open = 1f;
        for (var i = 1; i <= 4; i++) open -= MathF.Max(0, i * 0.05f - sculpture(point + normal * (i * 0.05f)).Distance) * 2.4f / i;
        open = Math.Clamp(open, 0.08f, 1);

        var facing = MathF.Max(0, -Vector3.Dot(normal, direction));
        var fresnel = MathF.Pow(1 - facing, 5);
        var mirrored = Tent(Vector3.Reflect(direction, normal), up, direction, matter.Rough);
        var diffuse = Tent(normal, up, direction, 1) * matter.Color * (1 - matter.Metal);
        var shine = Vector3.Lerp(new Vector3(0.05f), matter.Color, matter.Metal);
        shine += (Vector3.One - shine) * fresnel * (1 - matter.Rough * 0.6f);
        return (diffuse + shine * mirrored) * open;

        float Slope(Vector3 axis) => sculpture(point + axis * Step).Distance - sculpture(point - axis * Step).Distance;
    }

    // The light from a direction: a dark studio with a large soft lamp above the camera's left shoulder, a strip at the right, and a little warm
    // light from below.
    private static Vector3 Tent(Vector3 direction, Vector3 up, Vector3 ahead, float rough)
    {
        var right = Vector3.Cross(up, ahead);
        var (x, y, z) = (Vector3.Dot(direction, right), Vector3.Dot(direction, up), -Vector3.Dot(direction, ahead));
        var soft = 0.08f + rough * 0.9f;
        var sky = new Vector3(0.10f, 0.115f, 0.14f) + new Vector3(0.20f, 0.22f, 0.26f) * (y * 0.5f + 0.5f);
        var lamp = Lamp(x * -0.45f + y * 0.75f + z * 0.48f, 0.80f, soft) * new Vector3(2.5f, 2.45f, 2.35f);
        var strip = Lamp(x * 0.93f + y * 0.1f + z * 0.34f, 0.90f, soft) * new Vector3(1.1f, 1.25f, 1.5f);
        var floor = Lamp(-y, 0.75f, soft) * new Vector3(0.30f, 0.20f, 0.13f);
        return sky + (lamp + strip + floor) / (1 + rough);
    }

    /// <summary>How much of a lamp is seen, from 0 to 1.</summary>
    /// <param name="towards">1 when looking straight at the lamp, less to its side.</param>
    private static float Lamp(float towards, float edge, float soft)
    {
        var t = Math.Clamp((towards - edge + soft * 0.5f) / soft, 0, 1);
        return t * t * (3 - 2 * t);
    }

    /// <summary>Turns an amount of light into the colour of a pixel.</summary>
    private static Vector3 Display(Vector3 light)
    {
        // Very bright parts are compressed softly, so that they keep their colour.
        light = light * (Vector3.One + light * 0.12f) / (Vector3.One + light * 0.55f);
        light = Vector3.Clamp(light, Vector3.Zero, Vector3.One);
        return new Vector3(MathF.Pow(light.X, 1 / 2.2f), MathF.Pow(light.Y, 1 / 2.2f), MathF.Pow(light.Z, 1 / 2.2f));
    }
}
