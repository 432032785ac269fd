namespace Orvo.Engine.Graphics;

/// <summary>The stars over a scene: points of a few pixels in whatever size one draws, which the sky's own picture is too coarse for.</summary>
internal sealed class StarField : MeshRenderer
{
    private const int Stars = 900;

    /// <summary>Pictures of fewer rows, as mirrors have them, do without.</summary>
    private const int FewestRows = 240;

    /// <summary>The pixels may differ this much from those it was made for.</summary>
    private const float Leeway = 1.12f;

    private static readonly Material Shine = new("Stars");
    private static readonly (Vector3 Way, float Size, Color Color)[] Places = [.. Scatter()];

    private readonly QuadMesh quads = new("Stars");
    private SkyLook? shown;
    private float pixel;
    private Vector3 eye;
    private float away;

    public StarField()
    {
        Mesh = quads.Mesh;
        Material = Shine;
        Shadows = Shadows.Off;
        ReceivesShadows = ReceivesProjections = false;
        // They are around whoever looks, and behind all else that one sees through.
        LocalBounds = new Bounds(new Vector3(-1e5f), new Vector3(1e5f));
        SortOffset = 1e6f;
    }

    internal override Matrix4x4 Matrix => Matrix4x4.CreateScale(Math.Max(away, 1)) * Matrix4x4.CreateTranslation(eye);

    internal override void Face(in View view)
    {
        var (camera, look) = (view.Camera, Sky.Current);
        if (look.Stars <= 0 || Object.Get<Sky>() is not { IsOver: true } || camera.Clear != ClearMode.Sky || camera.Orthographic || view.Height < FewestRows)
        {
            quads.Mesh.Use(0, 0);
            return;
        }
        (eye, away) = (view.Eye, camera.Far * 0.97f);
        var size = 2 * MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2) / view.Height;
        if (look != shown || size > pixel * Leeway || size < pixel / Leeway) Draw(look, size);
        else quads.Mesh.Use(Stars * 4, Stars * 6);
    }

    private void Draw(SkyLook look, float size)
    {
        (shown, pixel) = (look, size);
        quads.Begin(Stars);
        foreach (var (way, share, color) in Places)
        {
            var (right, up) = (Vector3.Normalize(Vector3.Cross(way, Vector3.UnitX)), Vector3.Zero);
            up = Vector3.Cross(right, way);
            var (wide, high) = (right * (size * (1.15f + share)), up * (size * (1.15f + share)));
            // They drown in the haze over the horizon.
            var light = look.Stars * (0.4f + 0.6f * share) * Math.Clamp(way.Y * 8 - 0.4f, 0, 1) * (1 - CloudCover.At(way, look.Clouds));
            var shine = new Color(color.R * light, color.G * light, color.B * light);
            quads.Add(way - wide - high, way - wide + high, way + wide + high, way + wide - high, new Vector4(-1, -1, 1, 1), shine, shine);
        }
        quads.End();
    }

    // Most are small. There are more of them low in the sky, where one looks while driving.
    private static IEnumerable<(Vector3 Way, float Size, Color Color)> Scatter()
    {
        var random = new Random(11);
        for (var i = 0; i < Stars; i++)
        {
            var (turn, height) = (random.NextSingle() * MathF.Tau, MathF.Pow(random.NextSingle(), 1.7f) * 0.93f + 0.06f);
            var (sin, cos) = MathF.SinCos(turn);
            var way = new Vector3(sin * MathF.Sqrt(1 - height * height), height, cos * MathF.Sqrt(1 - height * height));
            var (size, warmth) = (random.NextSingle(), random.NextSingle());
            yield return (way, size * size * size * size, Color.Lerp(new Color(0.75f, 0.85f, 1), new Color(1, 0.9f, 0.75f), warmth));
        }
    }
}
