namespace Orvo.Workshop.Sounds.Songs;

/// <summary>
/// A piece of music as it is written down in content/sounds, in "music" or "places": sections with a chord for each bar, and parts that play
/// over them.
/// </summary>
public sealed class Song
{
    public const int StepsInBar = 16;

    /// <summary>Quarters a minute.</summary>
    public float Tempo { get; init; } = 80;

    /// <summary>How late every other sixteenth comes, as a share of its length.</summary>
    public float Swing { get; init; }

    /// <summary>The sections in the order in which they are played, then from the start again.</summary>
    public string[] Form { get; init; } = [];
    public Dictionary<string, Section> Sections { get; init; } = [];
    public Dictionary<string, Part> Parts { get; init; } = [];

    /// <summary>How many seconds the room echoes.</summary>
    public float Echo { get; init; } = 2.4f;
    public float Decibels { get; init; }

    public sealed class Section
    {
        /// <summary>One for each bar.</summary>
        public string[] Chords { get; init; } = [];
        /// <summary>The names of those that play.</summary>
        public string[] Parts { get; init; } = [];
    }

    public sealed class Part
    {
        public string Instrument { get; init; } = "";
        public Style Style { get; init; }

        /// <summary>
        /// One bar or several, with a sign for each sixteenth: x loud, o soft, a dot for a rest. Instead of x and o, arpeggios have the
        /// number of the chord's note, 0 being the lowest; the bass has 1, 5 or 8 for the chord's root, the fifth or the octave above it;
        /// and melodies have the chance of a note in tenths.
        /// </summary>
        public string Rhythm { get; init; } = "";

        /// <summary>The lowest note that it plays, as a MIDI number.</summary>
        public int Lowest { get; init; } = 55;

        /// <summary>How many sixteenths a note is held.</summary>
        public float Hold { get; init; } = 2;
        public float Decibels { get; init; }
        /// <summary>From -1, left, to 1, right.</summary>
        public float Pan { get; init; }
        /// <summary>The share of its sound that goes to the echo.</summary>
        public float Echo { get; init; } = 0.2f;
    }
}

public enum Style { Chords, Arpeggio, Bass, Melody, Drum }

/// <summary>The notes of a chord, as distances from C.</summary>
internal static class Chord
{
    private static readonly Dictionary<string, int[]> Kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["6"] = [0, 4, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["9"] = [0, 4, 7, 10, 14],
        ["maj7"] = [0, 4, 7, 11],
        ["maj9"] = [0, 4, 7, 11, 14],
        ["add9"] = [0, 4, 7, 14],
        ["sus"] = [0, 5, 7],
        ["7sus"] = [0, 5, 7, 10],
        ["9sus"] = [0, 5, 7, 10, 14],
        ["m7"] = [0, 3, 7, 10],
        ["m9"] = [0, 3, 7, 10, 14],
        ["m11"] = [0, 3, 7, 10, 14, 17],
    };

    public static int[] Read(string name)
    {
        var shift = name switch
        {
            [_, '#', ..] => 1,
            [_, 'b', ..] => -1,
            _ => 0,
        };
        // Each letter stands at its distance from C in semitones.
        var root = "C D EF G A B".IndexOf(name[0]) + shift;
        var kind = name[(shift == 0 ? 1 : 2)..];
        return Kinds.TryGetValue(kind, out var steps) && "CDEFGAB".Contains(name[0])
            ? [.. steps.Select(step => (root + step + 12) % 12)]
            : throw new InvalidDataException($"\"{name}\" is no chord.");
    }

    /// <summary>
    /// The chord within an octave above a lowest note, so that from one chord to the next each note moves by a small step. Chords of more
    /// than four notes leave their root to the bass.
    /// </summary>
    public static int[] Spread(int[] chord, int lowest) =>
        [.. chord.Skip(chord.Length > 4 ? 1 : 0).Select(note => lowest + ((note - lowest) % 12 + 12) % 12).Order()];
}
