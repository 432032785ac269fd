namespace Orvo.Workshop.Carmaking.Shaping;

/// <summary>Where the lines of a new <see cref="Sheet"/> run, in the two numbers by which a <see cref="BodyShell"/> counts its skin.</summary>
public static class Grid
{
    /// <summary>The lines that run up the skin: into how many pieces they divide half of the nose, a side and half of the tail.</summary>
    public static float[] Around(int nose, int side, int tail) =>
    [
        .. Enumerable.Range(0, nose).Select(i => i / (float)nose),
        .. Enumerable.Range(0, side).Select(i => 1 + i / (float)side),
        .. Enumerable.Range(0, tail + 1).Select(i => 3 - (1 - i / (float)tail)),
    ];

    /// <summary>The lines that run around the skin: close together where it bends.</summary>
    /// <param name="upper">Into how many pieces they divide the upper side, from its edge to the middle of the car.</param>
    /// <param name="fine">Whether they follow each bend closely, for a car that is seen from near.</param>
    public static float[] Up(ShellDesign design, int upper, bool fine)
    {
        var rows = new SortedSet<float> { 0 };
        for (var i = 1; i < design.Lines.Length; i++)
        {
            var soft = design.Lines[i].Soft;
            if (fine && soft > 0.12f) rows.UnionWith([i - soft * 0.6f, i - soft * 0.25f, i + soft * 0.25f, i + soft * 0.6f]);
            if (fine) rows.UnionWith([i - soft, i, i + soft]);
            else rows.UnionWith(soft > 0.1f ? [i - soft * 0.6f, i + soft * 0.6f] : [i]);
        }
        for (var i = 1; i <= upper; i++)
        {
            var soft = design.Lines[^1].Soft;
            rows.Add(design.Lines.Length - 1 + soft + (1 - soft) * i / upper);
        }
        // Wheel arches and creases bend even what lies flat between two lines.
        if (fine)
            foreach (var (low, high) in rows.Zip(rows.Skip(1)).Where(gap => gap.First < design.Lines.Length - 1 && gap.Second - gap.First > 0.25f).ToList())
                rows.UnionWith([low + (high - low) / 3, low + (high - low) * 2 / 3]);
        // Rows that nearly meet become one.
        var kept = new List<float>();
        foreach (var row in rows)
            if (kept.Count == 0 || row - kept[^1] > 0.012f) kept.Add(row);
        kept[^1] = design.Lines.Length;
        return [.. kept];
    }
}
