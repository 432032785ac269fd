namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>The layers in which the rock of the canyon lies, level through the whole land. They repeat every 40 m of height.</summary>
internal static class Strata
{
    public const float Period = 40;

    /// <summary>A layer: where it begins, its colour, and how far it stands out. Soft stone crumbles and leaves ledges.</summary>
    internal readonly record struct Layer(float From, string Color, float Out);

    public static readonly Layer[] Layers =
    [
        new(0, "#D98A5F", 0.9f), new(4.6f, "#B85F42", 0), new(6.4f, "#E4A274", 0.7f), new(12.2f, "#F0C79C", 1.3f), new(14f, "#C06A48", 0.1f),
        new(17.2f, "#DB8F63", 0.9f), new(23.6f, "#A9543C", 0), new(25.4f, "#E8AD80", 1.1f), new(30.8f, "#CB7650", 0.3f), new(34f, "#EDBE92", 1.2f),
        new(36f, "#BD6646", 0.2f),
    ];

    /// <summary>All layers between two heights, lowest first, each with the height at which it begins; for the first one that may lie below.</summary>
    public static IEnumerable<(float Height, Layer Layer)> Between(float low, float high)
    {
        for (var turn = MathF.Floor(low / Period) - 1; turn * Period < high; turn++)
            for (var i = 0; i < Layers.Length; i++)
            {
                var end = (i + 1 < Layers.Length ? Layers[i + 1].From : Period) + turn * Period;
                if (end > low && Layers[i].From + turn * Period < high) yield return (Layers[i].From + turn * Period, Layers[i]);
            }
    }
}
