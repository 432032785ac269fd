namespace Orvo.Workshop.Peoplemaking;

/// <summary>The way hair lies: combed back, parted to the sides, or down all round.</summary>
internal enum HairFlow { Back, Side, Down }

/// <summary>Hair as its designer writes it; lengths in millimetres.</summary>
internal sealed record HairDesign
{
    public HairFlow Flow { get; init; } = HairFlow.Back;

    /// <summary>How thick the hair lies on the head, at its top and at its sides, and how much it towers over the brow.</summary>
    public float Top { get; init; } = 16;
    public float Sides { get; init; } = 6;
    public float Quiff { get; init; } = 6;

    /// <summary>Where it begins over the brow, against the usual line.</summary>
    public float Line { get; init; }

    /// <summary>How far it falls below the ears; 0 is short.</summary>
    public float Long { get; init; }

    /// <summary>How wide a strand is, how deep the grooves between strands are, and how much they wave.</summary>
    public float Strand { get; init; } = 22;
    public float Groove { get; init; } = 1.5f;
    public float Wave { get; init; } = 0.4f;

    /// <summary>Tight curls in place of strands: how wide one is.</summary>
    public float Curls { get; init; }

    /// <summary>The side on which it is parted, -1 to 1.</summary>
    public float Part { get; init; } = 0.4f;

    /// <summary>Loose locks over the hair: their number, length and width, and how far they stand off.</summary>
    public int Locks { get; init; }
    public float Length { get; init; } = 70;
    public float Width { get; init; } = 6;
    public float Lift { get; init; } = 3;
    public float Curl { get; init; }

    /// <summary>Locks that fall over the brow.</summary>
    public int Fringe { get; init; }

    /// <summary>Locks that lie across the front, from the parting to the other side.</summary>
    public int Swept { get; init; }

    /// <summary>A tail or a bun: its place on the head's middle line (0 the crown, 1 the nape), its length and its thickness.</summary>
    public float[]? Tail { get; init; }

    /// <summary>Every so many locks one has the second colour.</summary>
    public int Streaks { get; init; }
}
