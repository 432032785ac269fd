using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>A floor of sand between walls of red rock, which rise in steps; above them stand lonely towers.</summary>
internal sealed class Canyon : Land
{
    /// <summary>The least heights of the steps of rock beside the roads, lowest first. No car climbs them.</summary>
    private static readonly float[] Tiers = [13.2f, 13.2f, 14];

    private static readonly Color Yard = Color.Hex("#77706A"), Shoulder = Color.Hex("#C58F63");
    private static readonly Color Sand = Color.Hex("#D89A66"), PaleSand = Color.Hex("#E8BC8A"), RedSand = Color.Hex("#B9683F"), Scrub = Color.Hex("#A89A5E"),
        Bed = Color.Hex("#EBCBA0"), Rock = Color.Hex("#DDA27E");

    private readonly LandmarkDesign[] arches, towers, things;
    private readonly Lie lie;

    public Canyon(MapDesign design, RoadField roads) : base(design, roads)
    {
        arches = [.. design.Landmarks.Where(landmark => landmark.Kind is "arch" or "railway")];
        towers = [.. design.Landmarks.Where(landmark => landmark.Kind == "butte")];
        things = [.. design.Landmarks.Where(landmark => landmark.Kind is not ("arch" or "railway" or "butte" or "gantry"))];
        lie = new Lie(design);
        var inner = design.Reach + 140;
        Steps =
        [
            .. Enumerable.Range(0, Tiers.Length).Select(tier =>
                new LandStep(place => BehindTier(tier, place), place => Tiers[tier] + 2.5f * (1 + PlaneNoise.At(place * 0.005f, Seed + 60 + tier)), inner, Cell: 5)),
            // Each tower is a broad body with a narrower head.
            .. towers.Select(tower => new LandStep(place => BehindTower(tower, place), _ => tower.Length * 0.66f, inner, Cell: 5)),
            .. towers.Select(tower => new LandStep(place => BehindTower(tower, place) - Math.Max(7, tower.Size * 0.36f), _ => tower.Length * 0.34f, inner, Cell: 5)),
            new LandStep(place => BehindHorizon(place, 0), place => 62 + 34 * PlaneNoise.At(place * 0.0016f, Seed + 70), design.Reach + 850, Cell: 22),
            new LandStep(place => BehindHorizon(place, 0.3f), _ => 48, design.Reach + 850, Cell: 22),
        ];
    }

    public override IReadOnlyList<LandStep> Steps { get; }

    protected override float Wild(Vector2 place)
    {
        var hills = PlaneNoise.Layers(place * 0.0045f, 2, Seed) * 8 + PlaneNoise.Layers(place * 0.013f, 2, Seed + 9) * 2;
        return lie.At(place) + hills - 2.2f * WashAt(place);
    }

    protected override float Rise(float distance, Vector2 place) => distance * 0.03f + Math.Max(0, distance - 7) * 0.16f;

    public override GroundLook Look(Vector3 place, Vector3 normal, float roadDistance)
    {
        var flat = new Vector2(place.X, place.Z);
        if (UseAt(flat) == "yard") return new GroundLook("Road", "Asphalt", Yard);
        if (normal.Y < RockFrom(place)) return new GroundLook("Rock", "Concrete", Rock);
        var patches = PlaneNoise.Layers(flat * 0.014f, 3, Seed + 31);
        var color = Color.Lerp(Color.Lerp(Sand, PaleSand, patches * 1.2f), RedSand, Math.Max(0, -patches * 1.6f));
        color = Color.Lerp(color, Scrub, Math.Clamp(PlaneNoise.Layers(flat * 0.02f, 2, Seed + 32) * 2 - 0.5f, 0, 0.55f));
        color = Color.Lerp(color, Bed, 0.8f * WashAt(flat));
        // What fell from the walls colours their feet, and sand gathers on the road's edge.
        color = Color.Lerp(color, RedSand, 0.75f * Maths.Smooth(1 + FromWall(flat) / 11));
        return new GroundLook("Sand", "Sand", Color.Lerp(Shoulder, color, Math.Clamp(roadDistance / 6, 0, 1)));
    }

    public override float FromWall(Vector2 place)
    {
        var nearest = float.MinValue;
        foreach (var step in Steps)
            if (step.Behind(place) is <= 0 and var behind) nearest = Math.Max(nearest, behind);
        return nearest;
    }

    public override float WashAt(Vector2 place) =>
        Maths.Smooth(1.6f - MathF.Abs(PlaneNoise.Layers(place * 0.005f, 2, Seed + 41)) / 0.045f) * Maths.Smooth((DistanceToRoad(place) - 4) / 12);

    private float BehindTier(int tier, Vector2 place)
    {
        var road = DistanceToRoad(place);
        // The walls come close at the arches and leave wide places elsewhere.
        var gate = 0f;
        foreach (var arch in arches) gate = Math.Max(gate, Maths.Smooth(1.9f - Vector2.Distance(Flat(arch), place) / (36 + arch.Length / 2)));
        var width = 44 * MathF.Pow(PlaneNoise.At(place * 0.0075f, Seed + 20) * 0.5f + 0.5f, 2) + PlaneNoise.At(place * 0.05f, Seed + 21) * 2.5f;
        var ledge = tier * 13 + 3.5f * PlaneNoise.At(place * 0.012f, Seed + 24 + tier);
        var mesa = (PlaneNoise.Layers(place * 0.0034f, 2, Seed + 50) - Design.Land.Number("open", 0) - tier * 0.12f) * 210;
        var behind = Math.Min(road - 8 - width * (1 - gate) - ledge, Maths.LerpFree(mesa, 50 - tier * 26, gate));
        if (tier < 2) foreach (var tower in towers) behind = Math.Max(behind, BehindTower(tower, place) + 32 - tier * 16);
        // The two lower steps also run around the whole map and keep cars in; the highest one ends before them.
        var rim = Outside(place) + 55 + 30 * PlaneNoise.At(place * 0.006f, Seed + 27);
        behind = tier < 2 ? Math.Max(behind, rim - tier * 26) : Math.Min(behind, -rim - 12);
        // Each step keeps 9 m more away from roads, yards and things than the one below it.
        return Math.Min(Clear(place, behind + tier * 9) - tier * 9, road - 8 - tier * 9);
    }

    /// <summary>Towers are longer than wide, and no side is like the other.</summary>
    private static float BehindTower(LandmarkDesign tower, Vector2 place)
    {
        var away = place - Flat(tower);
        var (sin, cos) = MathF.SinCos(tower.Turn * Maths.ToRadians);
        var (along, across) = (away.X * sin + away.Y * cos, (away.X * cos - away.Y * sin) * 1.6f);
        var length = MathF.Sqrt(along * along + across * across);
        return tower.Size * (1 + 0.35f * PlaneNoise.At(new Vector2(along, across) / Math.Max(length, 0.01f) * 2.1f, (int)tower.At[0])) - length;
    }

    /// <summary>Tablelands beyond the part in which one drives.</summary>
    /// <param name="higher">0 for a tableland itself; above 0 for the smaller one on top of it.</param>
    private float BehindHorizon(Vector2 place, float higher) =>
        Math.Min((PlaneNoise.Layers(place * 0.0028f, 2, Seed + 71) - 0.06f - higher) * 330, Outside(place) - 170 - higher * 100);

    /// <summary>Keeps walls off yards and whatever stands on the canyon's floor.</summary>
    private float Clear(Vector2 place, float behind)
    {
        foreach (var area in Design.Land.Areas) behind = Math.Min(behind, Areas.Distance(area.Points, place) - 8);
        foreach (var thing in things) behind = Math.Min(behind, Vector2.Distance(Flat(thing), place) - 19);
        return behind;
    }

    private float Outside(Vector2 place) => Math.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) - Design.Reach;

    private static Vector2 Flat(LandmarkDesign landmark) => new(landmark.At[0], landmark.At[1]);
}
