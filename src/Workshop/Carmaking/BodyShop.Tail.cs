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
    }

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
