namespace Orvo.Workshop.Peoplemaking;

/// <summary>Hair as its designer writes it: what covers the head, and locks in rows over it. Lengths in millimetres.</summary>
internal sealed record HairDesign
{
    /// <summary>Thickness of the layer of hair below the locks.</summary>
    public float Base { get; init; } = 5;

    /// <summary>How much higher than usual the hair begins over the brow.</summary>
    public float Line { get; init; }
    public LockDesign[] Locks { get; init; } = [];

    /// <summary>Length of the locks that hang down at the back, from ear to ear.</summary>
    public float Long { get; init; }

    /// <summary>The height below the eyes at which long hair is cut in a straight line.</summary>
    public float Cut { get; init; }

    /// <summary>The width of round curls all over the head.</summary>
    public float Curls { get; init; }

    /// <summary>
    /// A tail, or a bun if it is shorter than about 55: its place on the head's middle line (0 the crown, 1 the nape), its length and its thickness.
    /// </summary>
    public float[]? Tail { get; init; }

    /// <summary>For hair below a hat: the height over the eyes above which it is left out.</summary>
    public float Under { get; init; }

    /// <summary>Whether short locks may hang over ears and nape.</summary>
    public bool Uncut { get; init; }

    /// <summary>The hair that women get instead.</summary>
    public HairDesign? Women { get; init; }
}

/// <summary>A row of locks.</summary>
internal sealed record LockDesign
{
    /// <summary>Where the first lock grows: degrees round the head from the brow, and up from the ears (90 is the crown).</summary>
    public float[] From { get; init; } = [0, 30];
    /// <summary>Where the last lock grows.</summary>
    public float[]? To { get; init; }
    public int Count { get; init; } = 1;

    /// <summary>The direction of the first lock: aside, up and ahead.</summary>
    public float[] Way { get; init; } = [0, 0, -1];
    /// <summary>The direction of the last lock.</summary>
    public float[]? WayTo { get; init; }
    public float Length { get; init; } = 80;
    public float Wide { get; init; } = 28;
    public float Thick { get; init; } = 10;

    /// <summary>How far a lock rises off the head in its middle.</summary>
    public float Lift { get; init; }

    /// <summary>From 0, lying on the head, to 1, standing up from it.</summary>
    public float Stand { get; init; }

    /// <summary>How far a lock swings from side to side.</summary>
    public float Wave { get; init; }

    /// <summary>How round a lock's end is: 0 pointed, 1 as wide as the lock.</summary>
    public float Blunt { get; init; }

    /// <summary>How much locks of a row differ in length and direction.</summary>
    public float Vary { get; init; } = 0.12f;

    /// <summary>Whether the row is repeated on the other side of the head.</summary>
    public bool Both { get; init; }

    /// <summary>With 3, every third lock has the second colour; with 0, none has.</summary>
    public int Streaks { get; init; }
}
