using Orvo.Engine.Ui;

namespace Orvo.Game.Match.Routes;

/// <summary>Shows the player his way: arrows that lie on the road for about a hundred metres ahead of his car.</summary>
public sealed class PathRenderer : Line
{
    private const float ArrowWidth = 4.6f, ArrowEvery = 12, OverRoad = 0.07f;
    private const float Strength = 0.95f;
    private const int PicturePixels = 64;

    /// <summary>Metres before the car: where the arrows begin, are whole, grow pale and end.</summary>
    private const float First = 7, Whole = 15, Pale = 70, Last = 102;

    /// <summary>How many points before and behind the nearest one are searched for the next nearest.</summary>
    private const int Around = 10;

    /// <summary>A car that is more metres off the way has left it or was put elsewhere: the arrows go on where it is nearest to the way.</summary>
    private const float Beside = 20;

    private Vector3[] way = [], shown = [];
    // Metres from the way's beginning to each of its points, to its end and to the car.
    private float[] walked = [];
    private float length, driven;
    private bool isLooped;
    private int nearest;

    public PathRenderer()
    {
        (Width, IsFlat) = (ArrowWidth, true);
        Material = new Material("Unlit/Transparent").Set("_MainTex", Arrow());
    }

    public Component? Car { get; set; }

    public void Show(BorderSpline line, bool loops)
    {
        way = [.. Enumerable.Range(0, line.Count).Select(i => line[i] + Vector3.UnitY * OverRoad)];
        (shown, walked) = (new Vector3[way.Length], new float[way.Length]);
        for (var i = 1; i < way.Length; i++) walked[i] = walked[i - 1] + Vector3.Distance(way[i - 1], way[i]);
        length = walked[^1] + (loops ? Vector3.Distance(way[^1], way[0]) : 0);
        // On a closed way the distance between arrows is changed a little, so that none is cut where the way closes.
        PictureLength = loops ? length / MathF.Max(1, MathF.Round(length / ArrowEvery)) : ArrowEvery;
        (isLooped, nearest) = (loops, 0);
    }

    protected override void OnFrame()
    {
        if (Car.Alive() is not { } car || way.Length < 2) return;
        FindCar(car.Transform.Position);
        var count = 0;
        while (count < way.Length && (isLooped || nearest + count < way.Length) && (count == 0 || Ahead(count - 1) < Last))
        {
            shown[count] = way[(nearest + count) % way.Length];
            count++;
        }
        PictureStart = walked[nearest];
        SetPoints(shown.AsSpan(0, count));
    }

    // The arrows appear far ahead and are gone before the car covers them. From behind the car only the far ones are seen, so these are strong, too.
    protected override Color ColorAt(int index, float t)
    {
        var ahead = Ahead(index);
        var end = isLooped ? 1 : Maths.Fraction(0, ArrowEvery, length - driven - ahead);
        return Theme.Accent.WithAlpha(Strength * end * Maths.Fraction(First, Whole, ahead) * (1 - Maths.Fraction(Pale, Last, ahead)));
    }

    /// <summary>Metres of way from the car to a point that is shown.</summary>
    private float Ahead(int index) => walked[(nearest + index) % way.Length] + (nearest + index < way.Length ? 0 : length) - driven;

    /// <summary>Finds the point of the way that is nearest to the car, and how far along the way the car is.</summary>
    private void FindCar(Vector3 place)
    {
        Search(nearest - Around, nearest + Around);
        if (Vector3.DistanceSquared(way[nearest], place) > Beside * Beside) Search(0, way.Length - 1);
        var tangent = Vector3.Normalize(Point(nearest + 1) - Point(nearest - 1));
        driven = walked[nearest] + Vector3.Dot(place - way[nearest], tangent);

        void Search(int from, int to)
        {
            for (var i = from; i <= to; i++)
                if (Vector3.DistanceSquared(Point(i), place) < Vector3.DistanceSquared(way[nearest], place)) nearest = Index(i);
        }
    }

    private Vector3 Point(int index) => way[Index(index)];

    private int Index(int point) => isLooped ? (point % way.Length + way.Length) % way.Length : Math.Clamp(point, 0, way.Length - 1);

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
