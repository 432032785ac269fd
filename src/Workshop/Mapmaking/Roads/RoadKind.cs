namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>What a strip beside the road is made of and how it lies.</summary>
/// <param name="Width">Metres.</param>
/// <param name="Rise">How many metres its outer edge lies above its inner one, where the strip before it ends.</param>
/// <param name="Material">How it looks.</param>
/// <param name="Surface">How tyres roll and sound on it.</param>
internal readonly record struct Strip(float Width, float Rise, string Material, string Surface, Color Color);

/// <summary>A kind of road: its width, lines, edges and furniture. Each road of a map names its kind.</summary>
internal sealed record RoadKind(string Name, float Width)
{
    private static readonly Color Kerbstone = Color.Hex("#B9B4AA");
    private static readonly Color Slabs = Color.Hex("#ABA59B");

    /// <summary>Blue enough to stay grey in the light of an evening.</summary>
    private static readonly Color Street = Color.Hex("#5C6673");
    private static readonly Color DarkStone = Color.Hex("#9A9CA4"), DarkSlabs = Color.Hex("#83848E");

    /// <summary>Blue enough to look grey between red rocks.</summary>
    private static readonly Color Canyon = Color.Hex("#4E6068");

    /// <summary>Blue enough to stay grey in the low sun of an airfield.</summary>
    private static readonly Color Runway = Color.Hex("#4C5768");

    public static readonly RoadKind[] All =
    [
        new("race", 13)
        {
            Asphalt = Canyon,
            EdgeLine = Color.Hex("#F2EEE2"), MiddleLine = Color.Hex("#F2EEE2"), Dashes = true, LineWidth = 0.22f, Radius = 70, MostBank = 5, HasKerbs = true, Drift = 3.4f, Transition = 26, Mouth = 16,
            IsOpenRoad = true, IsTrack = true,
            Strips = [new(1.2f, 0.015f, "Road", "Concrete", Color.Hex("#8C857B")), new(3.2f, -0.12f, "Sand", "Gravel", Color.Hex("#C58F63"))],
        },
        // A track for races only: swept, cool asphalt, painted where cars run wide, and mown grass beyond.
        new("circuit", 13)
        {
            Asphalt = Color.Hex("#54585E"), EdgeLine = Color.Hex("#F2EEE2"), LineWidth = 0.24f, Radius = 70, MostBank = 5, HasKerbs = true, Transition = 26, Mouth = 16,
            IsOpenRoad = true, IsTrack = true, HasSlides = true,
            Strips = [new(1.2f, 0.015f, "Road", "Concrete", Color.Hex("#DAD7CC")), new(3.2f, -0.08f, "Road", "Concrete", Color.Hex("#2C6FA8"))],
        },
        new("highway", 11)
        {
            Asphalt = Canyon,
            EdgeLine = Color.Hex("#F2EEE2"), MiddleLine = Color.Hex("#F0B428"), LineWidth = 0.2f, Radius = 90, MostBank = 3, Drift = 4.2f, Transition = 26,
            Mouth = 16, IsOpenRoad = true,
            Strips = [new(1.2f, -0.02f, "Road", "Concrete", Color.Hex("#7E766D")), new(3, -0.15f, "Sand", "Gravel", Color.Hex("#C58F63"))],
        },
        // Over a mountain: narrow, with firm edges and a ditch of gravel.
        new("pass", 10.5f)
        {
            EdgeLine = Color.Hex("#F2EEE2"), MiddleLine = Color.Hex("#F2EEE2"), Dashes = true, LineWidth = 0.18f, Radius = 40, MostBank = 4, HasKerbs = true,
            Transition = 13, Mouth = 12, IsOpenRoad = true, HasSlides = true, HasFans = true,
            Strips = [new(0.9f, 0.01f, "Road", "Concrete", Color.Hex("#8F9092")), new(1.3f, -0.1f, "Gravel", "Gravel", Color.Hex("#9C9A92"))],
        },
        // Around the inside of a stadium.
        new("speedway", 15)
        {
            Asphalt = Color.Hex("#3B3F49"),
            EdgeLine = Color.Hex("#F2EEE2"), LineWidth = 0.25f, Radius = 60, HasKerbs = true, Transition = 16,
            Strips = [new(0.8f, 0, "Road", "Concrete", Color.Hex("#8C857B"))],
        },
        new("runway", 42)
        {
            Asphalt = Runway, EdgeLine = Color.Hex("#D8D3C4"), LineWidth = 0.9f, Radius = 200, Transition = 26, Mouth = 18, Drift = 2.2f, SlabLength = 7.5f,
            Strips = [new(3, -0.03f, "Road", "Concrete", Color.Hex("#8B8779"))],
        },
        new("taxiway", 18)
        {
            Asphalt = Runway, EdgeLine = Color.Hex("#C99A2E"), MiddleLine = Color.Hex("#D9A52C"), LineWidth = 0.3f, Radius = 30, Transition = 12, Mouth = 16, Drift = 2.2f, SlabLength = 6,
            Strips = [new(1.6f, -0.03f, "Road", "Concrete", Color.Hex("#8B8779"))],
        },
        // From a race road to whatever lies beside it.
        new("access", 8)
        {
            LineWidth = 0.16f, Radius = 14, Transition = 3, Mouth = 10,
            Strips = [new(1.2f, -0.02f, "Road", "Concrete", Color.Hex("#7E766D")), new(2, -0.1f, "Sand", "Gravel", Color.Hex("#C58F63"))],
        },
        new("street", 10)
        {
            Asphalt = Street,
            MiddleLine = Color.Hex("#E9E4D6"), Dashes = true, LineWidth = 0.16f, Radius = 14, Transition = 3,
            Strips = [new(0.14f, 0.13f, "Road", "Concrete", Kerbstone), new(0.3f, 0.01f, "Road", "Concrete", Kerbstone),
                new(3.6f, 0.03f, "Paving", "Concrete", Slabs)],
        },
        new("avenue", 16)
        {
            Asphalt = Street,
            MiddleLine = Color.Hex("#F0B428"), LaneLine = Color.Hex("#E9E4D6"), LineWidth = 0.16f, Radius = 20, Transition = 5,
            Strips = [new(0.14f, 0.13f, "Road", "Concrete", Kerbstone), new(0.3f, 0.01f, "Road", "Concrete", Kerbstone),
                new(4.6f, 0.03f, "Paving", "Concrete", Slabs)],
        },
        new("ring", 15)
        {
            Asphalt = Street,
            EdgeLine = Color.Hex("#F2EEE2"), LaneLine = Color.Hex("#E9E4D6"), MiddleLine = Color.Hex("#F0B428"), LineWidth = 0.2f, Radius = 90, MostBank = 3,
            Transition = 24,
            Strips = [new(0.14f, 0.1f, "Road", "Concrete", Kerbstone), new(0.3f, 0.01f, "Road", "Concrete", Kerbstone),
                new(1.8f, 0.01f, "Road", "Concrete", Color.Hex("#8D8981"))],
        },
        // Between the houses of a village: no lines, a gutter of stone, and paving to walk on.
        new("village", 8)
        {
            LineWidth = 0.15f, Radius = 16, Transition = 5, Mouth = 9,
            Strips = [new(0.5f, -0.03f, "Paving", "Concrete", Kerbstone), new(1.9f, 0.05f, "Paving", "Concrete", Slabs)],
        },
        new("lane", 7)
        {
            Asphalt = Street,
            LineWidth = 0.15f, Radius = 12, Transition = 3,
            Strips = [new(0.14f, 0.1f, "Road", "Concrete", Kerbstone), new(0.3f, 0.01f, "Road", "Concrete", Kerbstone),
                new(1.2f, 0.02f, "Paving", "Concrete", Slabs)],
        },
        // The night city's own kinds: the wide mile, streets, and backstreets where a white line keeps cars off the pedestrians.
        new("mile", 16)
        {
            MiddleLine = Color.Hex("#E4E8EE"), LaneLine = Color.Hex("#E4E8EE"), LineWidth = 0.15f, Radius = 20, Transition = 5,
            Strips = [new(0.14f, 0.13f, "Road", "Concrete", DarkStone), new(0.3f, 0.01f, "Road", "Concrete", DarkStone),
                new(4.8f, 0.03f, "Paving", "Concrete", DarkSlabs)],
        },
        new("town", 9.6f)
        {
            MiddleLine = Color.Hex("#E4E8EE"), Dashes = true, LineWidth = 0.15f, Radius = 14, Transition = 3,
            Strips = [new(0.14f, 0.13f, "Road", "Concrete", DarkStone), new(0.3f, 0.01f, "Road", "Concrete", DarkStone),
                new(3.1f, 0.03f, "Paving", "Concrete", DarkSlabs)],
        },
        new("backstreet", 7.4f)
        {
            EdgeLine = Color.Hex("#D4DAE2"), LineWidth = 0.13f, Radius = 12, Transition = 3,
            Strips = [new(0.14f, 0.02f, "Road", "Concrete", DarkStone), new(0.36f, 0.01f, "Road", "Concrete", DarkStone),
                new(0.8f, 0.03f, "Paving", "Concrete", DarkSlabs)],
        },
        new("skyway", 12)
        {
            EdgeLine = Color.Hex("#F2EEE2"), MiddleLine = Color.Hex("#E4E8EE"), LineWidth = 0.18f, Radius = 90, MostBank = 4, Transition = 22, Mouth = 12,
            Strips = [new(0.1f, 0.08f, "Road", "Concrete", DarkStone), new(0.1f, 0.01f, "Road", "Concrete", DarkStone),
                new(0.9f, 0.01f, "Road", "Concrete", DarkStone)],
        },
    ];

    /// <summary>The colour of the surface where no tyre has darkened it.</summary>
    public Color Asphalt { get; init; } = Color.Hex("#5B5855");

    /// <summary>Lines along both edges, in the middle, and between lanes of one direction; none where there is no colour.</summary>
    public Color? EdgeLine { get; init; }
    public Color? MiddleLine { get; init; }
    public Color? LaneLine { get; init; }
    public float LineWidth { get; init; } = 0.16f;
    /// <summary>Whether the middle line is a dashed one; otherwise it is double.</summary>
    public bool Dashes { get; init; }

    /// <summary>The radius of the road's corners in metres, unless the road's own design names one.</summary>
    public float Radius { get; init; }

    /// <summary>The radius of the kerb where this road meets another.</summary>
    public float Mouth { get; init; } = 6;

    /// <summary>How far a tight corner leans, in degrees.</summary>
    public float MostBank { get; init; }

    /// <summary>The length over which a straight becomes a corner.</summary>
    public float Transition { get; init; }

    /// <summary>Whether red and white kerbs stand where fast cars touch the edges of a corner.</summary>
    public bool HasKerbs { get; init; }

    /// <summary>Whether hairpins show the tyre marks of cars that slid through them.</summary>
    public bool HasSlides { get; init; }

    /// <summary>Whether fans have painted names and cheers on the asphalt.</summary>
    public bool HasFans { get; init; }

    /// <summary>The length in metres of the concrete slabs that the road is made of; 0 for asphalt.</summary>
    public float SlabLength { get; init; }

    /// <summary>Whether it runs through open land, with rails and signs, and no houses line it.</summary>
    public bool IsOpenRoad { get; init; }

    /// <summary>Whether it is made for races, with floodlights, tyre walls outside its corners, and boards that count down to these.</summary>
    public bool IsTrack { get; init; }

    /// <summary>How far sand blows over the edges; 0 for roads that are swept and mended.</summary>
    public float Drift { get; init; }

    /// <summary>What lies beside the asphalt, from its edge outwards.</summary>
    public Strip[] Strips { get; init; } = [];

    /// <summary>From the edge of the asphalt to the open ground.</summary>
    public float SideWidth => Strips.Sum(strip => strip.Width);

    public static RoadKind Find(string name) =>
        All.FirstOrDefault(kind => kind.Name == name)
            ?? throw new InvalidDataException($"There is no kind of road \"{name}\"; there are {string.Join(", ", All.Select(kind => kind.Name))}.");
}
