using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What enlivens the side of a car that its player looks at all the time.</summary>
internal sealed partial class BodyShop
{
    private void Tail()
    {
        if (!detail.Fine || variant > 0) return;
        var trim = design.Trim;
        foreach (var (height, half, thick, look) in trim.TailBars)
            this[Slot.Base].Add(Moulding(Across(body, height, half), thick * 0.6f, thick, -0.004f), look);
        if (trim.StopLamp > 0) this[Slot.Base].Add(Moulding(Across(cabin, trim.StopLamp, 0.17f), 0.012f, 0.022f, -0.004f), Swatch.StopLight);
        if (trim.RearWiper > 0) RearWiper(trim.RearWiper);
        if (trim.Reflectors is [var aside, var at])
            this[Slot.Rear].Add(Moulding(Piece(aside, at, 0.075f), 0.008f, 0.026f, -0.004f).Both(), Swatch.Red);
        if (trim.Diffuser is [var width, var from, var to, var fins]) Diffuser(width, from, to, (int)fins);
    }

    /// <summary>Fins between the rear wheels that lead the air out from under the car, and the blade on which they stand.</summary>
    private void Diffuser(float half, float low, float high, int fins)
    {
        const float Thick = 0.014f, Deep = 0.2f;
        if (OnTail(body, 0, high) is not { } middle) return;
        var part = this[Slot.Rear];
        // The tail is round, and the blade straight: it ends before the skin only in the middle.
        var end = middle.Place.Z + 0.02f;
        for (var i = 0; i < fins; i++)
        {
            var x = half * ((i + 0.5f) / fins);
            var place = new Vector3(x, low, (OnTail(body, x, high)?.Place.Z ?? end) + 0.01f);
            part.Add(Forms.Plate(place, -Vector3.UnitZ, Vector3.UnitY,
                [new(-Deep, 0), new(place.Z - end, 0), new(place.Z - end, 0.03f), new(0, high - low), new(-0.08f, high - low)], Thick).Both(), Swatch.Fin);
        }
        part.Add(Forms.Box(new Vector3(0, low, end + Deep / 2), new Vector3(2 * half, 0.016f, Deep), 0.006f), Swatch.Fin);
    }

    private List<(Vector3 Place, Vector3 Out, Vector3 Up)> Piece(float x, float height, float half) =>
        [.. Enumerable.Range(-1, 3).Select(i => OnTail(body, x - i * half, height)).OfType<(Vector3 Place, Vector3 Normal)>()
            .Select(static skin => (skin.Place, Vector3.Normalize(skin.Normal with { Y = 0 }), Vector3.UnitY))];

    // From the foot of the window to its middle.
    private void RearWiper(float foot)
    {
        var path = Enumerable.Range(0, 4).Select(i => OnTail(cabin, 0.03f + 0.12f * i, foot + 0.035f * i)).OfType<(Vector3 Place, Vector3 Normal)>()
            .Select(static skin => skin.Place + skin.Normal * 0.012f).ToList();
        if (path.Count < 2) return;
        this[Slot.Base].Add(Forms.Tube(path, 0.007f, 4), Swatch.Black);
        this[Slot.Base].Add(Forms.Lathe(path[0], -Vector3.UnitZ, [new(-0.01f, 0), new(-0.01f, 0.022f), new(0.014f, 0.018f), new(0.014f, 0)], 8),
            Swatch.Plastic);
    }

    /// <summary>Points on the tail from one side of its middle to the other.</summary>
    private static List<(Vector3 Place, Vector3 Out, Vector3 Up)> Across(Sheet sheet, float height, float half)
    {
        const int Pieces = 3;
        var right = Enumerable.Range(0, Pieces + 1).Select(i => OnTail(sheet, half * (Pieces - i) / Pieces, height)).OfType<(Vector3 Place, Vector3 Normal)>()
            .Select(static skin => (skin.Place, Out: Vector3.Normalize(skin.Normal with { Y = 0 }), Vector3.UnitY)).ToList();
        var turned = new Vector3(-1, 1, 1);
        return [.. right, .. right.SkipLast(1).Reverse().Select(point => (point.Place * turned, point.Out * turned, Vector3.UnitY))];
    }

    private static (Vector3 Place, Vector3 Normal)? OnTail(Sheet sheet, float x, float height)
    {
        var shape = sheet.Shell.Design;
        return sheet.Find(View.Wrap, new Vector2(shape.Rear - shape.Width[shape.Rear] + x + 0.002f, height));
    }
}
