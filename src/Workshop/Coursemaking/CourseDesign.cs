namespace Orvo.Workshop.Coursemaking;

/// <summary>A skills test as a designer writes it: pieces that follow one another. content/courses/README.md explains them.</summary>
internal sealed record CourseDesign
{
    /// <summary>Where the start platform begins: [x, height, z, heading].</summary>
    public float[] Start { get; init; } = [0, 0, 0, 0];

    /// <summary>The colour of the kerbs and of the pillars' rings, which tells this course from the others.</summary>
    public Color Trim { get; init; } = Color.Hex("#6C5BC0");

    /// <summary>From where the picture of the course is taken, and at what it looks: [x, y, z, x, y, z].</summary>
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

    /// <summary>How much higher the way goes on after a gap or a ferry.</summary>
    public float Rise { get; init; }
    /// <summary>How far to the right the way goes on after a gap or a ferry.</summary>
    public float Aside { get; init; }

    /// <summary>Whether a hoop to fly through hangs over a gap.</summary>
    public bool Hoop { get; init; }

    /// <summary>Where a teleport leads: [x, height, z, heading].</summary>
    public float[] To { get; init; } = [];

    /// <summary>Seconds that a moving thing takes for a whole round.</summary>
    public float Period { get; init; } = 8;
    /// <summary>The share of the round at which it starts.</summary>
    public float Phase { get; init; }

    /// <summary>Kilometres an hour: what a boost gives, and how fast a good driver takes any other piece; 0 for as fast as he can.</summary>
    public float Speed { get; init; }

    /// <summary>Whether a checkpoint or a teleport gives a full tank of nitro.</summary>
    public bool Nitro { get; init; }
    /// <summary>The car that a checkpoint or a teleport gives to go on with; null to keep the old one.</summary>
    public string? Car { get; init; }

    /// <summary>The surface that the wheels feel; the road's own by default.</summary>
    public string? Surface { get; init; }
}
