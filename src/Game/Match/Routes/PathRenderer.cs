using Orvo.Engine.Ui;

namespace Orvo.Game.Match.Routes;

/// <summary>Shows the way on the road: arrows that run on ahead of the player's car.</summary>
public sealed class PathRenderer : Line
{
    private const float ArrowWidth = 4.6f, ArrowEvery = 12, OverRoad = 0.07f;
    private const float Strength = 0.95f;
    private const int PicturePixels = 64;
    // Points of the way: where the arrows begin before the car, and how many it sees.
    private const int First = 2, Seen = 26;

    private readonly Vector3[] shown = new Vector3[Seen];
    private Vector3[] way = [];
    private bool isLooped;
    private int nearest;

    public PathRenderer()
    {
        (Width, PictureLength, IsFlat) = (ArrowWidth, ArrowEvery, true);
        Material = new Material("Unlit/Transparent").Set("_MainTex", Arrow());
    }

    public Component? Car { get; set; }

    public void Show(BorderSpline line, bool loops)
    {
        way = [.. Enumerable.Range(0, line.Count).Select(i => line[i] + Vector3.UnitY * OverRoad)];
        (isLooped, nearest) = (loops, 0);
    }

    protected override void OnFrame()
    {
        if (Car.Alive() is not { } car || way.Length == 0) return;
        Approach(car.Transform.Position);
        var count = 0;
        for (var i = nearest + First; count < Seen && (isLooped || i < way.Length); i++) shown[count++] = way[i % way.Length];
        SetPoints(shown.AsSpan(0, count));
    }

    // They come out of the distance and are gone before the car covers them. From behind the car only the far ones are seen, so these are strong too.
    protected override Color ColorAt(int index, float t) => Theme.Accent.WithAlpha(Strength * Math.Min(1, t * 12) * Math.Min(1, (1 - t) * 3));

    private void Approach(Vector3 place)
    {
        const float Lost = 60;
        while ((isLooped || nearest + 1 < way.Length) && Away(nearest + 1) <= Away(nearest)) nearest = (nearest + 1) % way.Length;
        if (Away(nearest) < Lost * Lost) return;
        // Somebody has put the car elsewhere.
        for (var i = 0; i < way.Length; i++)
            if (Away(i) < Away(nearest)) nearest = i;

        float Away(int point) => Vector3.DistanceSquared(way[point % way.Length], place);
    }

    private static Texture Arrow()
    {
        const float Tip = 0.75f, Sweep = 0.9f, Thickness = 0.13f, Soft = 0.04f;
        var pixels = new byte[PicturePixels * PicturePixels * 4];
        for (var y = 0; y < PicturePixels; y++)
            for (var x = 0; x < PicturePixels; x++)
            {
                var (along, aside) = ((x + 0.5f) / PicturePixels, MathF.Abs((y + 0.5f) / PicturePixels - 0.5f));
                var off = MathF.Abs(along - (Tip - aside * Sweep)) - Thickness;
                var at = (y * PicturePixels + x) * 4;
                pixels[at] = pixels[at + 1] = pixels[at + 2] = byte.MaxValue;
                pixels[at + 3] = (byte)(255 * Math.Clamp(-off / Soft, 0, 1) * Math.Clamp((0.47f - aside) / Soft, 0, 1));
            }
        return new Texture(PicturePixels, PicturePixels, pixels) { Name = "Way" };
    }
}
