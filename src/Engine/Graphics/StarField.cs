namespace Orvo.Engine.Graphics;

/// <summary>The stars over a scene: points of a few pixels, however large the picture is. The sky's own picture is too coarse for them.</summary>
internal sealed class StarField : MeshRenderer
{
    private const int Stars = 640;

    /// <summary>Metres at which they are made. They are drawn as far away as the camera sees.</summary>
    private const float Away = 1000;

    /// <summary>Pictures with fewer rows than this, such as those in mirrors, show no stars.</summary>
    private const int FewestRows = 240;

    /// <summary>The stars are made anew when the size of a pixel has changed by more than this factor.</summary>
    private const float Leeway = 1.12f;

    private static readonly Material Shine = new("Stars");
    private static readonly (Vector3 Way, float Size, Color Color)[] Places = [.. Scatter()];

    /// <summary>Each star is one triangle around its disc, since a processor in place of a card pays for every triangle.</summary>
    private static readonly Vector2[] Corners = [new(0, 2), new(1.7321f, -1), new(-1.7321f, -1)];

    private readonly Mesh points = new()
    {
        Name = "Stars",
        Positions = new Vector3[Stars * 3],
        Uv = new Vector2[Stars * 3],
        Colors = new Color[Stars * 3],
        Triangles = [[.. Enumerable.Range(0, Stars * 3)]],
    };
    // For which sky the stars were made, and for pixels of which size: metres at a distance of one metre.
    private SkyLook? madeFor;
    private float madeForPixel;
    private Vector3 eye;
    private float away = Away;

    public StarField()
    {
        Mesh = points;
        Material = Shine;
        Shadows = Shadows.Off;
        ReceivesShadows = ReceivesProjections = false;
        // The stars are around every camera, and behind all other see-through things.
        LocalBounds = new Bounds(new Vector3(-1e5f), new Vector3(1e5f));
        SortOffset = 1e6f;
    }

    internal override Matrix4x4 Matrix => Matrix4x4.CreateScale(away / Away) * Matrix4x4.CreateTranslation(eye);

    internal override void Face(in View view)
    {
        var (camera, look) = (view.Camera, Sky.Current);
        if (look.Stars <= 0 || Object.Get<Sky>() is not { IsCurrent: true } || camera.Clear != ClearMode.Sky || camera.Orthographic || view.Height < FewestRows)
        {
            points.Use(0, 0);
            return;
        }
        (eye, away) = (view.Eye, camera.Far * 0.97f);
        var pixel = 2 * MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2) / view.Height;
        if (look != madeFor || pixel > madeForPixel * Leeway || pixel < madeForPixel / Leeway) Make(look, pixel);
        points.Use(Stars * 3, Stars * 3);
    }

    private void Make(SkyLook look, float pixel)
    {
        (madeFor, madeForPixel) = (look, pixel);
        for (var i = 0; i < Stars; i++)
        {
            var (way, size, color) = Places[i];
            var radius = Away * pixel * (1.15f + size);
            var wide = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way)) * radius;
            var (middle, high) = (way * Away, Vector3.Cross(way, wide));
            // They drown in the haze over the horizon.
            var light = look.Stars * (0.4f + 0.6f * size) * Math.Clamp(way.Y * 8 - 0.4f, 0, 1) * (1 - CloudCover.At(way, look.Clouds));
            var shine = new Color(color.R * light, color.G * light, color.B * light);
            for (var corner = 0; corner < 3; corner++)
            {
                var (at, uv) = (i * 3 + corner, Corners[corner]);
                (points.Positions[at], points.Uv[at], points.Colors[at]) = (middle + wide * uv.X + high * uv.Y, uv, shine);
            }
        }
        points.Changed();
        // With patches, the stars that are out of view cost nothing.
        points.MeasurePatches();
    }

    // Most are small. There are more of them low in the sky, where one looks while driving. Neighbours in the list are neighbours in the sky.
    private static IEnumerable<(Vector3 Way, float Size, Color Color)> Scatter()
    {
        var random = new Random(11);
        for (var i = 0; i < Stars; i++)
        {
            var (turn, height) = ((i + random.NextSingle() * 30) * MathF.Tau / Stars, MathF.Pow(random.NextSingle(), 1.7f) * 0.93f + 0.06f);
            var (sin, cos) = MathF.SinCos(turn);
            var way = new Vector3(sin * MathF.Sqrt(1 - height * height), height, cos * MathF.Sqrt(1 - height * height));
            var (size, warmth) = (random.NextSingle(), random.NextSingle());
            yield return (way, size * size * size * size, Color.Lerp(new Color(0.75f, 0.85f, 1), new Color(1, 0.9f, 0.75f), warmth));
        }
    }
}
