using Orvo.Workshop.Mapmaking.Props;

namespace Orvo.Workshop.Mapmaking.Sights;

// Things that turn open ground into places to stop at.
internal sealed partial class Landmarks
{
    /// <summary>
    /// A row of parking bays, open to the front, most of them with a car. The landmark's length is that of the row in metres, its text the kind of cars.
    /// </summary>
    private void Bays(LandmarkDesign landmark, Vector2 place)
    {
        const float Width = 2.9f, Deep = 5.4f;
        var kind = landmark.Text.Length > 0 ? landmark.Text : "parked car";
        var variants = PropShop.Find(kind).Length;
        var count = (int)(landmark.Length / Width);
        var random = new Random((int)(place.X * 5 + place.Y));
        var (sin, cos) = MathF.SinCos(landmark.Turn * Maths.ToRadians);
        var (along, front) = (new Vector2(cos, -sin), new Vector2(sin, cos));
        for (var i = 0; i <= count; i++)
        {
            var line = place + along * ((i - count / 2f) * Width);
            Line(line, line + front * Deep);
            if (i == count) break;
            var middle = line + along * (Width / 2) + front * (Deep / 2);
            if (random.Next(3) == 0 || !floor.At(middle, out var height, out _)) continue;
            book.Stand(kind, random.Next(variants), new Vector3(middle.X, height, middle.Y), landmark.Turn + (random.Next(3) == 0 ? 90 : -90));
        }
        Line(place - along * (count * Width / 2), place + along * (count * Width / 2));
        for (var x = -count * Width / 2; x <= count * Width / 2; x += 1.2f)
            for (var z = 0f; z <= Deep + 3; z += 1.2f) dresser.Take(place + along * x + front * z, 0.3f);
    }

    /// <summary>A line painted on the ground, in pieces that follow its height.</summary>
    private void Line(Vector2 from, Vector2 to)
    {
        const float HalfWidth = 0.06f;
        var (way, pieces) = (Vector2.Normalize(to - from), Math.Max(1, (int)(Vector2.Distance(from, to) / 5)));
        var across = new Vector2(way.Y, -way.X) * HalfWidth;
        for (var i = 0; i < pieces; i++)
        {
            var (a, b) = (Vector2.Lerp(from, to, i / (float)pieces), Vector2.Lerp(from, to, (i + 1f) / pieces));
            if (!floor.At(a, out var low, out _) || !floor.At(b, out var high, out _)) continue;
            var page = book.At(Sight.Road, "Road", new Vector3(a.X, low, a.Y)).Near;
            page.Quad(Corner(a - across, low), Corner(b - across, high), Corner(b + across, high), Corner(a + across, low));

            int Corner(Vector2 at, float height) => page.Corner(new Vector3(at.X, height + 0.03f, at.Y), Vector3.UnitY, at / 4.5f, LotWhite);
        }
    }

    /// <summary>Sets up a single prop, named by the landmark's text.</summary>
    private void Thing(LandmarkDesign landmark, Vector2 place)
    {
        if (!floor.At(place, out var height, out _)) throw new InvalidDataException($"The {landmark.Text} at {place} stands on a road.");
        var props = PropShop.Find(landmark.Text);
        var variant = (int)MathF.Abs(place.X + place.Y) % props.Length;
        book.Stand(landmark.Text, variant, new Vector3(place.X, height, place.Y), landmark.Turn, landmark.Size);
        dresser.Take(place, props[variant].Radius * landmark.Size);
    }

    /// <summary>
    /// Sets up a row of props from one place to another, one every so many metres as the landmark's length says. It has gaps where there is no ground or
    /// something else stands.
    /// </summary>
    private void Row(LandmarkDesign landmark, Vector2 from)
    {
        var to = new Vector2(landmark.To![0], landmark.To[1]);
        var (props, count, way) = (PropShop.Find(landmark.Text), (int)MathF.Round(Vector2.Distance(from, to) / landmark.Length), to - from);
        var turn = MathF.Atan2(way.X, way.Y) * Maths.ToDegrees - 90 + landmark.Turn;
        for (var i = 0; i <= count; i++)
        {
            var (place, variant) = (Vector2.Lerp(from, to, i / (float)count), i % props.Length);
            if (!floor.At(place, out var height, out _) || !dresser.TakeIfFree(place, props[variant].Radius * landmark.Size)) continue;
            book.Stand(landmark.Text, variant, new Vector3(place.X, height, place.Y), turn, landmark.Size);
        }
    }
}
