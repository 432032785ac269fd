using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvo.Workshop.Mapmaking;

/// <summary>What a map is made from: a file in content/maps, whose README explains it. Places are [x, z] in metres.</summary>
internal sealed record MapDesign
{
    /// <summary>
    /// The map that this one is a variant of. Each entry of the variant's file replaces the same entry of that map's file, and <see cref="More"/> adds
    /// to what stands there.
    /// </summary>
    public string VariantOf { get; init; } = "";

    /// <summary>Whether snow is falling, and lies on everything that faces the sky.</summary>
    public bool IsSnowy { get; init; }

    /// <summary>What a variant adds to its map; everything else stands where it does there.</summary>
    public MoreDesign More { get; init; } = new();
    public int Seed { get; init; } = 1;

    /// <summary>Half the side of the square in which one can drive.</summary>
    public float Reach { get; init; } = 800;

    /// <summary>Party modes and free roam begin around this place.</summary>
    public float[] Heart { get; init; } = [0, 0];
    public LandDesign Land { get; init; } = new();
    public RoadDesign[] Roads { get; init; } = [];
    public RouteDesign[] Routes { get; init; } = [];
    public LandmarkDesign[] Landmarks { get; init; } = [];
    public DistrictDesign[] Districts { get; init; } = [];
    public DressingDesign[] Dressing { get; init; } = [];

    /// <summary>Where cars need the ground to themselves: x, z and metres around them in which nothing is strewn.</summary>
    public float[][] Open { get; init; } = [];
    public DeckDesign[] Decks { get; init; } = [];
    public PaintDesign[] Paint { get; init; } = [];

    /// <summary>Stands all around the place where one drives.</summary>
    public StadiumDesign? Stadium { get; init; }

    /// <summary>Where party modes put cars and things; without it they follow the roads around the heart.</summary>
    public PartyDesign? Party { get; init; }

    /// <summary>Where the doll of red light and green light stands: [x, z, height]. The first route leads northwards to it.</summary>
    public float[]? Doll { get; init; }

    /// <summary>Where drivers pick the colour of their lights.</summary>
    public float[]? LightStop { get; init; }

    /// <summary>Light and air by time: "noon", "dusk", "night".</summary>
    public Dictionary<string, SkyLook> Skies { get; init; } = [];
    /// <summary>The time of the day at which the map is shown unless another one is asked for.</summary>
    public string Time { get; init; } = "dusk";

    /// <summary>Places from which the map looks its best, each [x, y, z] of the eye and of what it looks at; the first is the map's preview.</summary>
    public float[][] Views { get; init; } = [];

    public static MapDesign Read(string map)
    {
        var file = $"maps/{map}.json";
        var own = DataFile.Read<MapDesign>(file);
        if (own.VariantOf.Length == 0) return own;
        var whole = DataFile.Read<JsonObject>($"maps/{own.VariantOf}.json");
        foreach (var (name, value) in DataFile.Read<JsonObject>(file)) whole[name] = value?.DeepClone();
        return whole.Deserialize<MapDesign>(DataFile.Format)!;
    }
}

/// <summary>Things that a variant adds to its map.</summary>
internal sealed record MoreDesign
{
    public LandmarkDesign[] Landmarks { get; init; } = [];
    public DressingDesign[] Dressing { get; init; } = [];
}

/// <summary>The ground, before roads are cut into it.</summary>
internal sealed record LandDesign
{
    public string Kind { get; init; } = "canyon";
    public Dictionary<string, float> Numbers { get; init; } = [];
    public AreaDesign[] Areas { get; init; } = [];

    /// <summary>Tops of mountains: [x, z, height, radius].</summary>
    public float[][] Peaks { get; init; } = [];

    /// <summary>Water on its way down, from its spring: places as [x, z, half its width, depth of its gorge].</summary>
    public float[][][] Streams { get; init; } = [];

    public float Number(string name, float usual) => Numbers.GetValueOrDefault(name, usual);
}

/// <summary>A piece of ground with a use of its own: a yard, a park, a lake.</summary>
internal sealed record AreaDesign
{
    public string Kind { get; init; } = "";
    /// <summary>Its outline: [x, z].</summary>
    public float[][] Points { get; init; } = [];
    public float Height { get; init; }

    /// <summary>Water whose banks are as the land is, without quays.</summary>
    public bool IsWild { get; init; }
}

/// <summary>A quarter whose streets are lined with houses. A street belongs to the first district that holds it.</summary>
internal sealed record DistrictDesign
{
    /// <summary>Its outline: [x, z]; the whole map when there is none.</summary>
    public float[][] Points { get; init; } = [];

    /// <summary>Families of houses; one that is named twice is built twice as often.</summary>
    public string[] Houses { get; init; } = [];

    /// <summary>By what their number of floors is multiplied.</summary>
    public float Height { get; init; } = 1;

    /// <summary>Share of the lots that are built on.</summary>
    public float Share { get; init; } = 1;
}

internal sealed record RoadDesign
{
    public string Name { get; init; } = "";
    public string Kind { get; init; } = "street";
    public bool Closed { get; init; }
    /// <summary>Between its edges; without it the kind's own width counts.</summary>
    public float? Width { get; init; }

    /// <summary>Corners of the road: [x, z, height, radius]. Without a radius the kind's own is taken.</summary>
    public float[][] Points { get; init; } = [];

    /// <summary>Parts that stand on pillars, each [[x, z], [x, z]]: from the place nearest to the first point to that nearest to the second.</summary>
    public float[][][] Bridges { get; init; } = [];

    /// <summary>Parts that lead through the land instead of over it, given like bridges.</summary>
    public float[][][] Tunnels { get; init; } = [];

    /// <summary>Whether the road stands on pillars wherever it lies higher than a man, and meets other roads up there.</summary>
    public bool Raised { get; init; }
}

/// <summary>A way to race: along roads, through the places given.</summary>
internal sealed record RouteDesign
{
    public string Name { get; init; } = "";
    /// <summary>[x, z], or [x, z, height] where roads lie above each other, in the order in which one comes there.</summary>
    public float[][] Through { get; init; } = [];
    public bool Looped { get; init; }
    public int Laps { get; init; } = 1;

    /// <summary>The name of the route that follows this one, if any.</summary>
    public string? Next { get; init; }
}

/// <summary>A thing that has a place of its own in the design, unlike <see cref="DressingDesign"/>.</summary>
internal sealed record LandmarkDesign
{
    public string Kind { get; init; } = "";
    /// <summary>[x, z].</summary>
    public float[] At { get; init; } = [0, 0];
    public float Turn { get; init; }

    /// <summary>Where it ends, [x, z], for what leads from one place to another.</summary>
    public float[]? To { get; init; }
    public float Size { get; init; } = 1;

    /// <summary>What else its kind has to know: a colour, what grows on an island, which thing stands there. The README names it for each kind.</summary>
    public string Text { get; init; } = "";

    /// <summary>What else its kind measures or counts: an arch's depth, a rock tower's height, the height at which an island floats.</summary>
    public float Length { get; init; }
}

/// <summary>Many things of a kind, strewn or set in rows.</summary>
internal sealed record DressingDesign
{
    public string Kind { get; init; } = "";

    /// <summary>
    /// "ground": strewn in clusters; "slope": the same, on steep ground too; "wall": at the foot of rock, "wash": in dry streams;
    /// "road": in a row along <see cref="Road"/>; any other word: in the areas of that kind.
    /// </summary>
    public string Where { get; init; } = "ground";

    /// <summary>A kind of road, or the name of one.</summary>
    public string Road { get; init; } = "";

    /// <summary>Whether the row is set up before everything else; whatever else would have stood there is left out.</summary>
    public bool IsFirst { get; init; }

    /// <summary>Only around a place: [x, z, metres].</summary>
    public float[]? Near { get; init; }

    /// <summary>Only where the ground lies between two heights: [lowest, highest]. A row along a road takes no notice of it, nor of <see cref="To"/>.</summary>
    public float[]? Heights { get; init; }
    public float Spacing { get; init; } = 30;

    /// <summary>Metres from the nearest road, or from the wall of rock.</summary>
    public float From { get; init; } = 1;
    public float To { get; init; } = 60;

    /// <summary>How much of the ground is covered. A row with less than 1 changes sides from one thing to the next; others stand on both.</summary>
    public float Share { get; init; } = 1;
    public float Size { get; init; } = 1;
}

/// <summary>Something to drive on above the ground: a ramp, a bridge, a platform.</summary>
internal sealed record DeckDesign
{
    /// <summary>The deck's middle line: [x, z, height].</summary>
    public float[][] Points { get; init; } = [];
    public float Width { get; init; } = 10;

    /// <summary>Whether cars can drive below it.</summary>
    public bool Open { get; init; }

    /// <summary>Metres between the pillars of an open deck; 0 when something else carries it.</summary>
    public float Pillars { get; init; }

    /// <summary>
    /// How far the sides of a solid deck lean outwards for each metre of height: from 3 on cars climb them. A deck with banks is a heap of earth, any other
    /// one of steel.
    /// </summary>
    public float Banks { get; init; }

    /// <summary>Lamps hang below it, if it is open. In a stadium such a deck is a stage if it also has an edge and is over 20 m wide.</summary>
    public bool Lit { get; init; }
    public string Color { get; init; } = "#7B8088";

    /// <summary>The colour of the stripes along its edges; none without it.</summary>
    public string Edge { get; init; } = "";

    /// <summary>Advertising hangs along its sides.</summary>
    public bool Boards { get; init; }
}

/// <summary>Paint on the ground: a line or a field, a sign to read from above, or tyre marks.</summary>
internal sealed record PaintDesign
{
    /// <summary>[x, z].</summary>
    public float[][] Points { get; init; } = [];

    /// <summary>A circle in place of points: [x, z, radius].</summary>
    public float[]? Circle { get; init; }
    /// <summary>The part of it that is painted, from one heading to another.</summary>
    public float[] Arc { get; init; } = [0, 360];

    /// <summary>The name of a road in place of points: the line leads along all of it but its junctions.</summary>
    public string Road { get; init; } = "";
    /// <summary>So many metres to the right of the road's middle.</summary>
    public float Across { get; init; }

    /// <summary>Pieces of 4 m to leave out at the beginning of each stretch, so that colours take turns.</summary>
    public int Skip { get; init; }

    /// <summary>Width in metres; a line that is wide enough fills a whole field.</summary>
    public float Width { get; init; } = 0.3f;
    public string Color { get; init; } = "#EFEBDF";

    /// <summary>Metres painted and metres left out.</summary>
    public float[]? Dash { get; init; }

    /// <summary>One of the signs, as wide as the line; it is read looking along its heading.</summary>
    public string Text { get; init; } = "";
    public float Turn { get; init; }

    /// <summary>Tubes of light, let into the ground.</summary>
    public bool Glows { get; init; }

    /// <summary>How many tyre marks lie in the circle.</summary>
    public int Skids { get; init; }

    /// <summary>The height of the road or deck that the paint lies on; without it the ground's own height counts.</summary>
    public float? Height { get; init; }
}

/// <summary>A rectangle with round corners, with stands around it.</summary>
internal sealed record StadiumDesign
{
    /// <summary>How far the wall is from the middle, eastwards and northwards.</summary>
    public float[] Half { get; init; } = [150, 100];
    public float Radius { get; init; } = 70;

    /// <summary>The height of the ground below the wall between cars and people.</summary>
    public float Height { get; init; }

    /// <summary>As for a show, masts with lamps lean from the wall over the track that runs along it, and after dark beams wander over the floor.</summary>
    public bool IsShow { get; init; }
}

/// <summary>Places of party modes: [x, z] on the ground, or [x, z, height] above it.</summary>
internal sealed record PartyDesign
{
    /// <summary>Where cars start: [x, z, heading].</summary>
    public float[][] Starts { get; init; } = [];
    public float[][] Pickups { get; init; } = [];
    public float[][] Crowns { get; init; } = [];
    /// <summary>Where bombs fall from the sky. The bomb that cars pass on to each other has no place of its own.</summary>
    public float[][] Bombs { get; init; } = [];

    /// <summary>Gears come out of the ground here and fall up to 10 m away.</summary>
    public float[] Gears { get; init; } = [0, 0];
}
