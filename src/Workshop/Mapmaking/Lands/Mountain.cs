using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Meadows in the valley, woods on the slopes, and above them rock and snow.</summary>
internal sealed class Mountain(MapDesign design, RoadField roads) : Land(design, roads)
{
    /// <summary>How deep lakes are, and how far from the water their banks begin.</summary>
    private const float WaterDepth = 5, Shore = 95;

    /// <summary>From which height on the mountains around the valley are flattened near a summit.</summary>
    private const float Ramparts = 190;

    /// <summary>
    /// Slopes whose normal points up less than this are too steep for wheels to hold, and drive as bare rock. Gentler ones drive as grass or snow, even
    /// where rock shows through.
    /// </summary>
    private const float Wall = 0.77f;

    /// <summary>How many metres above the snow line snow begins to cover steep slopes, too.</summary>
    private const float Firn = 50;
    /// <summary>How many metres above it snow covers all but the steepest walls.</summary>
    private const float Cap = 145;

    private static readonly Color Meadow = Color.Hex("#7BA043"), DryMeadow = Color.Hex("#9DA94F"), Wood = Color.Hex("#4A5F35"), Moss = Color.Hex("#667440"),
        Alp = Color.Hex("#8E9058"), Scree = Color.Hex("#8D8C88"), Snow = Color.Hex("#D3DEE9"), Shade = Color.Hex("#AEC0D6"), Beach = Color.Hex("#BDB69F"),
        Shoulder = Color.Hex("#A08F62"), Lush = Color.Hex("#55802F");
    private static readonly Color Rock = Color.Hex("#9A9DA3"), WarmRock = Color.Hex("#A89B8C"), PaleRock = Color.Hex("#E2DED6"), Yard = Color.Hex("#77787A");
    private readonly Lie lie = new(design);
    private readonly Streams streams = new(design);
    private readonly AreaDesign[] lakes = [.. design.Land.Areas.Where(area => area.Kind == "water")];

    /// <summary>Steeper than this, rock begins to show through grass and snow; up high there is less to hold them.</summary>
    public override float RockFrom(Vector3 place) => Maths.LerpFree(0.79f, 0.86f, Maths.Smooth((place.Y - TreeLine) / 30));

    public override bool HidesThings => true;

    public override bool HasOutlines => true;

    public override float Tilt(Vector2 place) => 26 * PlaneNoise.At(place * 0.0036f, Seed + 37);

    /// <summary>The height up to which trees grow, and the one from which on snow lies.</summary>
    private float TreeLine => Design.Land.Number("tree line", 100);
    private float SnowLine => Design.Land.Number("snow line", 130);

    protected override float Wild(Vector2 place)
    {
        var road = DistanceToWay(place);
        var free = Maths.Smooth((road - 12) / 110);
        var height = lie.At(place) + PlaneNoise.Layers(place * 0.011f, 3, Seed) * (4 + 16 * free) + free * 10;
        // Above the trees the ground is full of humps that ice has left.
        height += Maths.Smooth((height - TreeLine) / 30) * Maths.Smooth((road - 7) / 16) * 3.4f * PlaneNoise.Layers(place * 0.035f, 2, Seed + 6);
        foreach (var peak in Design.Land.Peaks) height = SoftMax(height, Peak(peak, place));
        height = SoftMax(height, Chain(place));
        foreach (var lake in lakes) height = Bank(lake, place, height);
        return height;
    }

    protected override float Gorge(Vector2 place)
    {
        var depth = streams.DepthAt(place);
        // Gorges end at the shore of a lake.
        foreach (var lake in lakes)
            if (depth > 0) depth *= Maths.Smooth((Areas.Distance(lake.Points, place) - 6) / 40);
        return depth;
    }

    /// <summary>Ridges run down from the top in all directions, and valleys between them.</summary>
    /// <param name="peak">Its x, z, height and radius.</param>
    private float Peak(float[] peak, Vector2 place)
    {
        var away = place - new Vector2(peak[0], peak[1]);
        var share = 1 - away.Length() / peak[3];
        if (share < -0.5f) return float.MinValue;
        // Few folds: large faces read as a mountain from afar, many small ones as crumpled paper.
        var ridge = 1 - MathF.Abs(PlaneNoise.Layers(place * (2.3f / peak[3]), 2, Seed + (int)peak[0])) * 2.4f;
        return peak[2] * (share * (0.66f + 0.42f * ridge) + 0.22f * Math.Max(0, share) * share) + PlaneNoise.At(place * 0.016f, Seed + 3) * 5;
    }

    /// <summary>The mountains around the valley, through which no car gets out.</summary>
    private float Chain(Vector2 place)
    {
        var outside = Math.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) - Design.Reach;
        if (outside < -160) return float.MinValue;
        var ridge = 1 - MathF.Abs(PlaneNoise.Layers(place * 0.0026f, 2, Seed + 17)) * 2.4f;
        var rise = (outside + 120) * 0.62f * Maths.Smooth(1.15f - outside / 640) + Maths.Smooth((outside + 60) / 420) * 130 * ridge;
        // The crest of the mountains is never level, even where it is kept low.
        var crest = 1 - MathF.Abs(PlaneNoise.Layers(place * 0.0058f, 2, Seed + 23)) * 3.4f;
        return lie.At(place) - 40 + rise - Math.Max(0, rise - Ramparts) * 0.75f * NearSummit(place) + Maths.Smooth((outside - 30) / 240) * 85 * crest;
    }

    /// <summary>How near a summit beyond the valley is, from 0 to 1: the mountains around it stay low and leave the sky to it.</summary>
    private float NearSummit(Vector2 place)
    {
        var near = 0f;
        foreach (var peak in Design.Land.Peaks)
            if (Math.Max(MathF.Abs(peak[0]), MathF.Abs(peak[1])) > Design.Reach)
                near = Math.Max(near, Maths.Smooth(1.5f - Vector2.Distance(place, new Vector2(peak[0], peak[1])) / 520));
        return near;
    }

    /// <summary>The greater of two heights, rounded where they are alike. The least number as the second one stands for "no mountain here".</summary>
    private static float SoftMax(float a, float b)
    {
        const float Soft = 14;
        var blend = Math.Clamp(0.5f + (b - a) / (2 * Soft), 0, 1);
        return b <= float.MinValue / 2 ? a : a + (b - a) * blend + Soft * blend * (1 - blend);
    }

    /// <summary>Leads the land down to a lake and its bed; <paramref name="height"/> is what it would be without the lake.</summary>
    private static float Bank(AreaDesign lake, Vector2 place, float height)
    {
        var away = Areas.Distance(lake.Points, place);
        if (away > Shore) return height;
        if (away < 0) return lake.Height - WaterDepth * Maths.Smooth(-away / 16);
        return Maths.LerpFree(lake.Height + away * 0.07f, Math.Max(height, lake.Height + 4), Maths.Smooth((away - 4) / (Shore - 4)));
    }

    protected override float Rise(float distance, Vector2 place) => distance * 0.08f + Math.Max(0, distance - 2.5f) * Steepness(place);

    protected override float Fall(float distance, Vector2 place) => Math.Max(0, distance - 1.5f) * Steepness(place);

    /// <summary>How steep the land beside a road may be; cars get out of every front garden.</summary>
    private float Steepness(Vector2 place)
    {
        const float Wild = 0.95f, Garden = 0.3f, Around = 30;
        var away = Design.Districts.Length == 0 ? Around : Design.Districts.Min(district => Areas.Distance(district.Points, place));
        return Maths.LerpFree(Garden, Wild, Maths.Smooth(away / Around));
    }

    /// <summary>Large beds, none like the one below it, some pale and some dark; they dip, and lose themselves along the walls.</summary>
    private Color Stone(Vector3 place, float patches)
    {
        var flat = new Vector2(place.X, place.Z);
        var bed = PlaneNoise.At(new Vector2((place.Y + Tilt(flat) + 14 * patches) / 21, PlaneNoise.At(flat * 0.0022f, Seed + 38) * 2.5f), Seed + 36);
        return Color.Lerp(Color.Lerp(Rock, WarmRock, 0.5f + patches), PaleRock, 0.5f + 0.75f * bed);
    }

    public override GroundLook Look(Vector3 place, Vector3 normal, float roadDistance)
    {
        var flat = new Vector2(place.X, place.Z);
        if (UseAt(flat) == "yard") return new GroundLook("Apron", "Asphalt", Yard);
        var patches = PlaneNoise.Layers(flat * 0.013f, 3, Seed + 31);
        var height = place.Y + patches * 16;
        var snow = Maths.Smooth((height - SnowLine + 7) / 14);
        var white = Color.Lerp(Snow, Shade, 0.45f + 0.9f * PlaneNoise.Layers(flat * 0.021f, 3, Seed + 34));
        var color = Color.Lerp(Color.Lerp(Meadow, DryMeadow, 0.5f + patches), Color.Lerp(Wood, Moss, 0.5f + patches * 1.4f), Maths.Smooth((height - 24) / 16));
        color = Color.Lerp(color, Lush, Clumps(flat) * 0.75f);
        var bald = Color.Lerp(Alp, Scree, 0.5f + 1.6f * PlaneNoise.Layers(flat * 0.03f, 2, Seed + 33));
        color = Color.Lerp(color, bald, Maths.Smooth((height - TreeLine + 12) / 24));
        color = Color.Lerp(color, white, snow);
        foreach (var lake in lakes) color = Color.Lerp(color, Beach, Maths.Smooth(1.4f - Areas.Distance(lake.Points, flat) / 5));
        color = Color.Lerp(Color.Lerp(Shoulder, color, snow * 0.6f), color, Math.Clamp(roadDistance / 1.8f, 0, 1));
        var (surface, full) = (normal.Y < Wall ? "Concrete" : snow > 0.5f ? "Snow" : "Grass", RockFrom(place));
        if (normal.Y >= full) return new GroundLook("Grass", surface, color);
        // Grass and snow grow thinner towards the steepest walls. High up, even those have white ledges.
        var bare = full - 0.11f - 0.2f * Maths.Smooth((height - SnowLine - Firn) / (Cap - Firn));
        var (dust, meadow) = (0.32f * Maths.Smooth((height - SnowLine + 10) / 50), Maths.Smooth((normal.Y - bare) / (full - bare)));
        var cover = dust + (1 - dust) * meadow;
        return new GroundLook("Massif", surface, Color.Lerp(Stone(place, patches), color, cover).WithAlpha(cover));
    }
}
