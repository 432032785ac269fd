using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

internal sealed partial class BodyShop
{
    /// <summary>The spoiler that covers a pick-up's whole bed.</summary>
    public const int BedCover = 4;

    /// <summary>Whether cabin and roof reach back to the car's tail, as on hatchbacks. If not, the tail's upper edge is the end of a boot.</summary>
    private bool HasTallTail => design.Cabin.Rear - design.Body.Rear < 0.30f && design.Cabin.Lines[^1].Rear[0] < 0.45f;

    private void Spoiler()
    {
        if (design.Bed.Length > 0)
        {
            BedBar();
            return;
        }
        var edge = TailEdge();
        if (edge.Count < 3) return;
        var part = this[Slot.Spoiler];
        var (middle, side) = (edge[edge.Count / 2].Place, edge[^1].Place);
        switch (variant)
        {
            case 1:
                // At the end of a roof it reaches further out, as a small roof over the rear window.
                var reach = HasTallTail ? 0.07f : 0;
                part.Add(TailStrip(edge, [new(-0.09f, 0), new(0.012f + reach, 0.028f), new(0.016f + reach, 0.018f), new(0.032f, -0.004f),
                    new(0.012f, -0.03f), new(-0.09f, -0.01f)]), Finish.Paint);
                break;
            case 2:
                part.Add(TailStrip(edge, [new(0.012f, -0.03f), new(-0.15f, -0.012f), new(-0.15f, -0.002f), new(-0.05f, 0.02f), new(0.05f, 0.072f),
                    new(0.056f, 0.06f), new(0.032f, -0.004f), new(0.012f, -0.03f)]), Finish.Paint);
                break;
            case 3 when HasTallTail:
                part.Add(Wing(middle + new Vector3(0, 0.05f, -0.06f), side.X * 0.92f, 0.2f, 0.02f), Finish.Paint);
                part.Add(Stands(middle + new Vector3(0, 0.05f, -0.02f), side.X * 0.5f, 0.07f), Swatch.Plastic);
                break;
            case 3:
                // One bow from side to side, in the style of the eighties. At its ends the upper side faces outwards, with a trace of up.
                var bowHeight = 0.15f;
                List<(Vector3, Vector3, Vector3)> bow = [];
                foreach (var (x, up, lean) in new[] { (-1f, -0.02f, 1f), (-0.99f, 0.55f, 1f), (-0.9f, 0.94f, 0.4f), (-0.6f, 1f, 0f), (0f, 1f, 0f),
                    (0.6f, 1f, 0f), (0.9f, 0.94f, -0.4f), (0.99f, 0.55f, -1f), (1f, -0.02f, -1f) })
                    bow.Add((new Vector3(side.X * 0.94f * x, side.Y + up * bowHeight, side.Z + 0.06f), -Vector3.UnitZ,
                        Vector3.Normalize(new Vector3(-lean, 1.001f - MathF.Abs(lean), 0))));
                part.Add(Forms.Strip(bow, [new(-0.08f, 0), new(0, 0.018f), new(0.09f, 0.012f), new(0.09f, -0.002f), new(0, -0.012f),
                    new(-0.08f, 0)]), Finish.Paint);
                break;
            default:
                var height = HasTallTail ? 0.17f : 0.30f;
                part.Add(Wing(middle + new Vector3(0, height, HasTallTail ? -0.06f : 0.02f), Math.Min(design.Wheels.Track + 0.06f, 0.86f), 0.26f, 0.03f),
                    Swatch.Carbon);
                part.Add(Stands(middle + new Vector3(0, height, HasTallTail ? 0.02f : 0.07f), side.X * 0.5f, height + 0.02f), Swatch.Dark);
                break;
        }
    }

    // A strip along the edge of the tail. The part in front of that edge rests on the skin, however it is curved.
    private Patch TailStrip(List<(Vector3 Place, Vector3 Out)> edge, ReadOnlySpan<Vector2> profile)
    {
        var shell = HasTallTail ? cabinShell : bodyShell;
        var strip = new Patch();
        for (var k = 0; k + 1 < profile.Length; k++)
        {
            var last = -1;
            for (var i = 0; i < edge.Count; i++)
            {
                var point = edge[i];
                var (from, to) = (At(i, profile[k]), At(i, profile[k + 1]));
                var (along, rise) = (Vector3.Dot(to - from, point.Out), to.Y - from.Y);
                var normal = Vector3.Normalize(Vector3.UnitY * along - point.Out * rise);
                strip.Add(from, normal);
                var next = strip.Add(to, normal);
                if (last > 0) strip.Quad(last - 1, next - 1, next, last);
                last = next;
            }
        }
        foreach (var end in (ReadOnlySpan<int>)[0, edge.Count - 1])
        {
            var first = strip.Places.Count;
            foreach (var corner in profile) strip.Add(At(end, corner), Vector3.UnitX * MathF.Sign(edge[end].Place.X));
            for (var k = 1; k + 1 < profile.Length; k++) strip.Triangles.Add((first, first + k, first + k + 1));
        }
        return strip.Wound();

        Vector3 At(int i, Vector2 offset)
        {
            // At both ends the strip rises gradually out of the rear wings of the body.
            var fromEnd = Math.Min(i, edge.Count - 1 - i) / (edge.Count * 0.16f);
            if (offset.Y > 0) offset.Y *= Math.Min(1, 0.25f + fromEnd);
            var place = edge[i].Place + edge[i].Out * offset.X;
            return place with { Y = (offset.X < 0 ? shell.Height(MathF.Abs(place.X), place.Z) : edge[i].Place.Y) + offset.Y };
        }
    }

    // The upper edge of the tail from left to right.
    private List<(Vector3 Place, Vector3 Out)> TailEdge()
    {
        var shell = HasTallTail ? cabinShell : bodyShell;
        var right = new List<(Vector3 Place, Vector3 Out)>();
        var count = detail.Fine ? 9 : 4;
        for (var i = 0; i <= count; i++)
        {
            // Around a shell, 2 is its rear corner and 3 the middle of its tail.
            var around = Maths.Lerp(2.42f, 3, i / (float)count);
            var place = shell.Point(new Vector2(around, shell.Last + 0.04f));
            var outwards = shell.Normal(new Vector2(around, shell.Last - 0.5f)) with { Y = 0 };
            right.Add((place, outwards.LengthSquared() > 1e-6f ? Vector3.Normalize(outwards) : -Vector3.UnitZ));
        }
        var mirror = new Vector3(-1, 1, 1);
        return [.. right.Select(point => (point.Place * mirror, point.Out * mirror)), .. right.AsEnumerable().Reverse().Skip(1)];
    }

    // A wing with its curved side down, and a plate at each end.
    private static Patch Wing(Vector3 middle, float half, float chord, float thickness)
    {
        List<(Vector3, Vector3, Vector3)> span = [];
        foreach (var x in (ReadOnlySpan<float>)[-1, -0.62f, 0.62f, 1])
            span.Add((middle + new Vector3(half * x, MathF.Abs(x) > 0.9f ? 0.012f : 0, 0), -Vector3.UnitZ, Vector3.UnitY));
        var wing = Forms.Strip(span, [new(-chord / 2, -0.25f * thickness), new(-0.3f * chord, 0.15f * thickness), new(0.1f * chord, 0.5f * thickness),
            new(chord / 2, 1.5f * thickness), new(chord / 2, 1.3f * thickness), new(0.1f * chord, -0.3f * thickness), new(-0.3f * chord, -0.55f * thickness),
            new(-chord / 2, -0.25f * thickness)]);
        var plate = Forms.Plate(middle + new Vector3(half, 0, 0), -Vector3.UnitZ, Vector3.UnitY,
            [new(-0.55f * chord, -0.19f * chord), new(0.6f * chord, -0.27f * chord), new(0.6f * chord, 0.29f * chord), new(-0.35f * chord, 0.15f * chord)],
            0.008f);
        return Forms.Join(wing, plate.Both());
    }

    private static Patch Stands(Vector3 top, float x, float height) =>
        Forms.Plate(top + new Vector3(x, 0, 0), -Vector3.UnitZ, Vector3.UnitY, [new(-0.07f, 0), new(0.04f, 0), new(0.02f, -height), new(-0.13f, -height)], 0.01f)
            .Both();

    // A pick-up carries its bars behind the cab.
    private void BedBar()
    {
        if (design.Bed is not [var front, var rear, var half, _]) return;
        var (x, top, edge) = (half + 0.05f, design.Cabin.Top[0] - 0.04f, bodyShell.Height(half + 0.05f, front - 0.2f));
        var part = this[Slot.Spoiler];
        var z = front - 0.16f;
        Patch Hoop(float at, float height) => Forms.Tube(
            [new(-x, edge - 0.02f, at), new(-x + 0.04f, height - 0.08f, at), new(-x + 0.14f, height, at), new(x - 0.14f, height, at),
                new(x - 0.04f, height - 0.08f, at), new(x, edge - 0.02f, at)], 0.035f, 8);
        switch (variant)
        {
            case 1:
                part.Add(Hoop(z, top), Swatch.Chrome);
                break;
            case 2:
                part.Add(Forms.Join(Hoop(z, top), Forms.Tube([new(x - 0.06f, top - 0.1f, z), new(x, edge, z - 0.75f)], 0.03f, 8).Both()), Swatch.Black);
                break;
            case 3:
                part.Add(Forms.Join(Hoop(z, top), Hoop(z - 0.18f, top - 0.02f)), Swatch.Black);
                foreach (var lamp in (ReadOnlySpan<float>)[0.16f, 0.46f])
                    SpotLamps(Slot.Spoiler, new Vector3(lamp, top + 0.14f, z + 0.02f), 0.08f, 0.03f);
                break;
            default:
                // A cover in the car's colour with a hump behind each seat, and a wing over its end.
                part.Add(Forms.Box(new Vector3(0, edge + 0.016f, (front + rear) / 2), new Vector3(2 * half + 0.05f, 0.06f, front - rear + 0.02f), 0.025f),
                    Finish.Paint);
                part.Add(Forms.Pebble(new Vector3(half * 0.52f, edge + 0.02f, front - 0.34f), new Vector3(half * 0.62f, 0.3f, 1.7f), 2.3f, 0, 14, 10).Both(),
                    Finish.Paint);
                const float High = 0.3f;
                part.Add(Wing(new Vector3(0, edge + High, rear + 0.16f), half + 0.14f, 0.3f, 0.034f), Swatch.Carbon);
                part.Add(Stands(new Vector3(0, edge + High, rear + 0.22f), half * 0.55f, High - 0.02f), Swatch.Dark);
                break;
        }
    }
}
