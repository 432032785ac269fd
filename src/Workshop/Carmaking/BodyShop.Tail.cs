using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>Details of the tail, the side of the car that its player looks at all the time.</summary>
internal sealed partial class BodyShop
{
    private void Tail()
    {
        // All of this belongs to the body itself or to the stock rear bumper.
        if (!detail.Fine || variant > 0) return;
        var trim = design.Trim;
        foreach (var (height, half, thickness, look) in trim.TailBars)
            this[Slot.Base].Add(Moulding(Across(body, height, half), thickness * 0.6f, thickness, -0.004f), look);
        if (trim.StopLamp > 0) this[Slot.Base].Add(Moulding(Across(cabin, trim.StopLamp, 0.17f), 0.012f, 0.022f, -0.004f), Swatch.StopLight);
        if (trim.RearWiper > 0) RearWiper(trim.RearWiper);
        if (trim.Reflectors is [var aside, var at])
            this[Slot.Rear].Add(Moulding(Piece(aside, at, 0.075f), 0.008f, 0.026f, -0.004f).Both(), Swatch.Red);
        if (trim.Diffuser is [var width, var from, var to, var fins]) Diffuser(width, from, to, (int)fins);
    }

    /// <summary>A dark panel that leads the air out from under the car: it grows out of the bumper, leans forward on its way down, and carries upright fins.</summary>
    private void Diffuser(float half, float low, float high, int fins)
    {
        const float Lip = 0.02f, Lean = 0.05f, Foot = 0.12f, Thick = 0.018f;
        var path = Across(body, high, half);
        if (path.Count < 2) return;
        var (part, drop) = (this[Slot.Rear], low - high);
        part.Add(Forms.Strip(path, [new(-Lip, 0.01f), new(Lip * 0.7f, 0.01f), new(Lip, 0), new(Lip, -0.014f), new(0, -0.022f),
            new(-Lean, drop + 0.024f), new(Lip - Lean, drop + 0.012f), new(Lip - Lean, drop), new(-Foot, drop), new(-Lip, 0.01f)]), Swatch.Black);
        for (var i = 0; i < fins; i++)
        {
            if (OnTail(body, half * (i + 0.5f) / fins, high) is not { } skin) continue;
            part.Add(Forms.Plate(skin.Place, -Vector3.UnitZ, Vector3.UnitY,
                [new(-Foot, drop), new(-0.02f, drop), new(Lip, drop + 0.07f), new(Lip, -0.01f), new(-Lip, -0.01f)], Thick).Both(), Swatch.Dark);
        }
    }

    /// <summary>A short line across the tail, with its middle at a distance from that of the car.</summary>
    private List<(Vector3 Place, Vector3 Out, Vector3 Up)> Piece(float x, float height, float half) =>
        [.. Enumerable.Range(-1, 3).Select(i => OnTail(body, x - i * half, height)).OfType<(Vector3 Place, Vector3 Normal)>()
            .Select(static skin => (skin.Place, Vector3.Normalize(skin.Normal with { Y = 0 }), Vector3.UnitY))];

    // The wiper lies on the rear window, from the window's foot towards one side.
    private void RearWiper(float foot)
    {
        var path = Enumerable.Range(0, 4).Select(i => OnTail(cabin, 0.03f + 0.12f * i, foot + 0.035f * i)).OfType<(Vector3 Place, Vector3 Normal)>()
            .Select(static skin => skin.Place + skin.Normal * 0.012f).ToList();
        if (path.Count < 2) return;
        this[Slot.Base].Add(Forms.Tube(path, 0.007f, 4), Swatch.Black);
        this[Slot.Base].Add(Forms.Lathe(path[0], -Vector3.UnitZ, [new(-0.01f, 0), new(-0.01f, 0.022f), new(0.014f, 0.018f), new(0.014f, 0)], 8),
            Swatch.Plastic);
    }

    /// <summary>Points across the tail at one height, as far to the left as to the right.</summary>
    private static List<(Vector3 Place, Vector3 Out, Vector3 Up)> Across(Sheet sheet, float height, float half)
    {
        const int Pieces = 3;
        var right = Enumerable.Range(0, Pieces + 1).Select(i => OnTail(sheet, half * (Pieces - i) / Pieces, height)).OfType<(Vector3 Place, Vector3 Normal)>()
            .Select(static skin => (skin.Place, Out: Vector3.Normalize(skin.Normal with { Y = 0 }), Vector3.UnitY)).ToList();
        var mirror = new Vector3(-1, 1, 1);
        return [.. right, .. right.SkipLast(1).Reverse().Select(point => (point.Place * mirror, point.Out * mirror, Vector3.UnitY))];
    }

    /// <summary>The skin of the tail at a distance from the car's middle line.</summary>
    private static (Vector3 Place, Vector3 Normal)? OnTail(Sheet sheet, float x, float height)
    {
        var shape = sheet.Shell.Design;
        // In the drawing of the unrolled skin the tail begins at the car's rear corner and ends in its middle, where the skin does, too.
        var middle = shape.Rear - shape.Width[shape.Rear];
        return sheet.Find(View.Wrap, new Vector2(middle + x + 0.002f, height));
    }
}
