namespace Orvo.Workshop.Coursemaking;

/// <summary>A skills test as a designer writes it: pieces that follow one another. content/courses/README.md explains them.</summary>
internal sealed record CourseDesign
{
    /// <summary>Where the start platform begins: [x, height, z, heading].</summary>
    public float[] Start { get; init; } = [0, 0, 0, 0];

    /// <summary>The colour by which one tells this course from the others: kerbs and rings of the pillars.</summary>
    public Color Trim { get; init; } = Color.Hex("#6C5BC0");

    /// <summary>Eye and what it looks at, [x, y, z, x, y, z], for the picture of the course.</summary>
    public float[] View { get; init; } = [120, 80, -120, 0, 0, 0];
    public PieceDesign[] Pieces { get; init; } = [];

    public static CourseDesign Read(string name) => DataFile.Read<CourseDesign>($"courses/{name}.json");
}

/// <summary>One piece. What a kind does not need is left out; angles are degrees, lengths metres.</summary>
internal sealed record PieceDesign
{
    public string Kind { get; init; } = "road";
    public float Length { get; init; }

    /// <summary>How far the way turns on the piece, to the right above 0.</summary>
    public float Turn { get; init; }

    /// <summary>How steeply it climbs at the piece's end. Like the bank and the width, it stays until another piece changes it.</summary>
    public float? Pitch { get; init; }

    /// <summary>How far it leans at the piece's end, to the right above 0.</summary>
    public float? Bank { get; init; }
    public float? Width { get; init; }

    /// <summary>How much higher the way goes on behind a gap or a ferry, and how far to the right.</summary>
    public float Rise { get; init; }
    public float Aside { get; init; }

    /// <summary>A gap is flown over through a hoop.</summary>
    public bool Hoop { get; init; }

    /// <summary>Where a teleport leads: [x, height, z, heading].</summary>
    public float[] To { get; init; } = [];

    /// <summary>Seconds of a whole round of what moves, and the share of it that has passed at the beginning.</summary>
    public float Period { get; init; } = 8;
    public float Phase { get; init; }

    /// <summary>Kilometres an hour: what a boost gives, and how fast a good driver takes any other piece.</summary>
    public float Speed { get; init; }

    /// <summary>A checkpoint's gifts: a full tank of nitro, and the car with which one goes on.</summary>
    public bool Nitro { get; init; }
    public string? Car { get; init; }

    /// <summary>What the wheels feel; the road's own when nothing is named.</summary>
    public string? Surface { get; init; }
}
