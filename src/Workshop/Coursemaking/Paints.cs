namespace Orvo.Workshop.Coursemaking;

/// <summary>The colours of a course. Whatever a driver must recognise at a glance has a colour of its own.</summary>
internal static class Paints
{
    public const string Start = "#2FC98C", Boost = "#2E9BFF", Danger = "#F0405A", Goal = "#F5BC1E", Portal = "#A06BFF";
    public const string Cream = "#FFF3DF", Dark = "#4A3F6B", White = "#FFFFFF";
}

/// <summary>How a piece of way is painted: its top in panels that change along the way, its edges and its body.</summary>
internal sealed record DeckLook(string Panel, string OtherPanel, string Edge, string OtherEdge, string Body)
{
    /// <summary>Whether low rails keep the wheels on the way.</summary>
    public bool HasKerbs { get; init; } = true;
    public float PanelLength { get; init; } = 4;

    /// <summary>The colour of arrows on the ground that point ahead; null for none.</summary>
    public string? Arrows { get; init; }

    /// <summary>The colour of a broken line along the middle, which shows how fast one drives; null for none.</summary>
    public string? Dashes { get; init; }

    /// <summary>The panels also change from left to right, like the squares of a flag.</summary>
    public bool IsChecked { get; init; }
}
