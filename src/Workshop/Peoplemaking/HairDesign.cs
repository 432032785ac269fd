namespace Orvo.Workshop.Peoplemaking;

/// <summary>Hair as its designer writes it: what covers the head, and locks in rows over it. Lengths in millimetres.</summary>
internal sealed record HairDesign
{
    /// <summary>How thick it lies on the head below the locks.</summary>
    public float Base { get; init; } = 5;

    /// <summary>How much higher it begins over the brow than usual.</summary>
    public float Line { get; init; }
    public LockDesign[] Locks { get; init; } = [];

    /// <summary>How long the locks are that hang down behind, from ear to ear.</summary>
    public float Long { get; init; }

    /// <summary>Long hair ends in one line, so far below the eyes.</summary>
    public float Cut { get; init; }

    /// <summary>Round curls all over the head: how wide one is.</summary>
    public float Curls { get; init; }

    /// <summary>A tail or a bun: its place on the head's middle line (0 the crown, 1 the nape), its length and its thickness.</summary>
    public float[]? Tail { get; init; }

    /// <summary>A hat hides all that is so high over the eyes.</summary>
    public float Under { get; init; }

    /// <summary>Locks hang over ears and nape, where a barber would cut them.</summary>
    public bool Uncut { get; init; }

    /// <summary>What women wear in its place.</summary>
    public HairDesign? Women { get; init; }
}

/// <summary>A row of locks.</summary>
internal sealed record LockDesign
{
    /// <summary>Where the first and the last one grow: degrees round the head from the brow, and up from the ears (90 is the crown).</summary>
    public float[] From { get; init; } = [0, 30];
    public float[]? To { get; init; }
    public int Count { get; init; } = 1;

    /// <summary>Where the first and the last one go: aside, up and ahead.</summary>
    public float[] Way { get; init; } = [0, 0, -1];
    public float[]? WayTo { get; init; }
    public float Length { get; init; } = 80;
    public float Wide { get; init; } = 28;
    public float Thick { get; init; } = 10;

    /// <summary>How far it rises off the head in its middle.</summary>
    public float Lift { get; init; }

    /// <summary>0 lies on the head, 1 stands up from it.</summary>
    public float Stand { get; init; }

    /// <summary>How far it swings from side to side.</summary>
    public float Wave { get; init; }

    /// <summary>How round its end is: 0 pointed, 1 as wide as the lock.</summary>
    public float Blunt { get; init; }

    /// <summary>How much locks of a row differ in length and direction.</summary>
    public float Vary { get; init; } = 0.12f;

    /// <summary>The same on the other side of the head.</summary>
    public bool Both { get; init; }

    /// <summary>Every so many locks one has the second colour.</summary>
    public int Streaks { get; init; }
}
