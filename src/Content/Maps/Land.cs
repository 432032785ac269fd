namespace Orvo.Content.Maps;

/// <summary>What a piece of ground looks like and how it drives.</summary>
internal readonly record struct GroundLook(string Material, string Surface, Color Color);

/// <summary>
/// The shape and the colours of open ground. A kind of landscape says how high the wild land is, and how it rises and
/// falls away from a road; the roads do the rest.
/// </summary>
internal abstract class Land(MapDesign design, RoadField roads)
{
    protected MapDesign Design { get; } = design;
    protected LandDesign Numbers => Design.Land;
    protected int Seed => Design.Seed;

    /// <summary>Slopes steeper than this are drawn as rock, in facets; the upward part of the normal.</summary>
    public virtual float RockFrom => 0.8f;

    public static Land Create(MapDesign design, RoadField roads) => design.Land.Kind switch
    {
        "canyon" => new Canyon(design, roads),
        "city" => new CityLand(design, roads),
        var other => throw new InvalidDataException($"There is no kind of land \"{other}\"; there are canyon and city."),
    };

    public float HeightAt(Vector2 place)
    {
        var wild = Wild(place);
        if (roads.At(place) is not { } road) return wild;
        var rough = Noise.Layers(place * 0.06f, 2, Seed + 40) * 0.5f * Maths.Smooth((road.Distance - 2) / 14);
        return Math.Clamp(wild, road.Height - Fall(road.Distance, place), road.Height + Rise(road.Distance, place)) + rough;
    }

    public float DistanceToRoad(Vector2 place) => roads.At(place)?.Distance ?? RoadField.Reach;

    /// <summary>The land without roads.</summary>
    protected abstract float Wild(Vector2 place);

    /// <summary>How far above a road the ground may be at some distance from it, and how far below.</summary>
    protected abstract float Rise(float distance, Vector2 place);

    protected virtual float Fall(float distance, Vector2 place) => Math.Max(0, distance - 3) * 0.45f;

    /// <summary>How far from a road's edge the land has its folds; points there give cliffs clean lines.</summary>
    public virtual IEnumerable<float> Folds(Vector2 edge, Vector2 outwards) => [];

    public abstract GroundLook Look(Vector3 place, Vector3 normal, float roadDistance);
}

/// <summary>Red rock in steps over a floor of sand.</summary>
internal sealed class Canyon(MapDesign design, RoadField roads) : Land(design, roads)
{
    // Away from the foot of the wall and up: scree, wall, ledge, wall, ledge, wall.
    private static readonly (float Away, float Height)[] Wall = [(0, 0), (5, 2), (9, 15), (14, 17), (18, 31), (25, 33.5f), (30, 50), (60, 58), (140, 90)];

    private static readonly Color Sand = Color.Hex("#D89A66"), PaleSand = Color.Hex("#E8BC8A"), RedSand = Color.Hex("#B9683F"), Scrub = Color.Hex("#A89A5E"), Rock = Color.Hex("#E2A37E"), DarkRock = Color.Hex("#C67F5D");

    protected override float Wild(Vector2 place)
    {
        var plains = Maths.Smooth((Noise.Layers(place * 0.0016f, 2, Seed) + Numbers.Number("open", 0.1f)) * 2.5f + 0.5f);
        // Plateaus in steps: flat for a while, then up at once.
        var rough = (Noise.Layers(place * 0.0042f, 4, Seed + 3) * 0.5f + 0.5f) * Numbers.Number("height", 70);
        var step = Numbers.Number("step", 17);
        var (floor, part) = (MathF.Floor(rough / step), rough / step - MathF.Floor(rough / step));
        var plateau = (floor + Maths.Smooth((part - 0.72f) / 0.28f)) * step + part * 2.5f;
        var dunes = 2 + Noise.Layers(place * 0.009f, 3, Seed + 9) * 4;
        var away = Math.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) - Design.Reach;
        // The rim keeps cars in: there the land is high whatever else it wanted to be.
        var rim = Maths.Smooth((away + 60) / 80);
        return Maths.LerpFree(Maths.LerpFree(plateau, dunes, plains), Math.Max(plateau, 34) + 12, rim);
    }

    protected override float Rise(float distance, Vector2 place)
    {
        var past = Past(distance, place);
        return past <= 0 ? distance * 0.03f : (distance - past) * 0.03f + WallAt(past);
    }

    public override IEnumerable<float> Folds(Vector2 edge, Vector2 outwards)
    {
        var next = 0;
        for (var away = 2f; away < 90 && next < Wall.Length - 1; away += 0.4f)
        {
            if (Past(away, edge + outwards * away) < Wall[next].Away) continue;
            next++;
            yield return away;
        }
    }

    /// <summary>How far behind the foot of the wall a place lies. The canyon is narrow here and wide there.</summary>
    private float Past(float distance, Vector2 place) =>
        distance - 7 - 26 * MathF.Pow(Noise.At(place * 0.0075f, Seed + 20) * 0.5f + 0.5f, 2) - Noise.At(place * 0.045f, Seed + 21) * 3;

    public override GroundLook Look(Vector3 place, Vector3 normal, float roadDistance)
    {
        var flat = new Vector2(place.X, place.Z);
        if (normal.Y < RockFrom)
            return new GroundLook("Rock", "Concrete", Color.Lerp(Rock, DarkRock, 0.5f + 0.5f * Noise.At(flat * 0.03f, Seed + 30)));
        var patches = Noise.Layers(flat * 0.014f, 3, Seed + 31);
        var color = Color.Lerp(Color.Lerp(Sand, PaleSand, patches * 1.2f), RedSand, Math.Max(0, -patches * 1.6f));
        color = Color.Lerp(color, Scrub, Math.Clamp(Noise.Layers(flat * 0.02f, 2, Seed + 32) * 2 - 0.5f, 0, 0.55f));
        // Sand gathers on the road's edge, and what fell from the walls colours their feet.
        color = Color.Lerp(color, RedSand, Math.Clamp((0.9f - normal.Y) * 5, 0, 0.8f));
        return new GroundLook("Sand", "Sand", Color.Lerp(Color.Hex("#C58F63"), color, Math.Clamp(roadDistance / 6, 0, 1)));
    }

    private static float WallAt(float away)
    {
        var i = 1;
        while (i < Wall.Length - 1 && Wall[i].Away < away) i++;
        return Maths.Lerp(Wall[i - 1].Height, Wall[i].Height, Maths.Fraction(Wall[i - 1].Away, Wall[i].Away, away));
    }
}

/// <summary>Level ground between streets, with water, parks and yards where the design has them.</summary>
internal sealed class CityLand(MapDesign design, RoadField roads) : Land(design, roads)
{
    private static readonly Color Pavement = Color.Hex("#9C978E"), Lawn = Color.Hex("#7F8F4C"), DryLawn = Color.Hex("#A39A5A"), Yard = Color.Hex("#6E6C6C"), Bank = Color.Hex("#8D8A80");

    protected override float Wild(Vector2 place)
    {
        var height = Numbers.Number("height", 0.2f) + Noise.Layers(place * 0.004f, 2, Seed) * Numbers.Number("waves", 0.3f);
        var away = Math.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) - Design.Reach;
        height += Maths.Smooth((away - 40) / 300) * 26 * (1 + Noise.Layers(place * 0.004f, 3, Seed + 5));
        foreach (var area in Numbers.Areas)
        {
            var inside = -Areas.Distance(area.Points, place);
            if (area.Kind == "water") height = Maths.LerpFree(height, area.Height - 5, Maths.Smooth(inside / 5 + 0.5f));
            else if (inside > -8) height = Maths.LerpFree(height, area.Height, Maths.Smooth(inside / 8 + 1));
        }
        return height;
    }

    protected override float Rise(float distance, Vector2 place) => Math.Max(0, distance - 2) * 0.3f;

    protected override float Fall(float distance, Vector2 place) => Math.Max(0, distance - 1) * 0.9f;

    public override GroundLook Look(Vector3 place, Vector3 normal, float roadDistance)
    {
        var flat = new Vector2(place.X, place.Z);
        if (normal.Y < RockFrom) return new GroundLook("Paving", "Concrete", Bank);
        foreach (var area in Numbers.Areas)
        {
            if (Areas.Distance(area.Points, flat) > 0) continue;
            if (area.Kind == "park") return Grass();
            if (area.Kind == "yard") return new GroundLook("Road", "Asphalt", Yard);
        }
        return Math.Max(MathF.Abs(flat.X), MathF.Abs(flat.Y)) > Design.Reach + 30 ? Grass() : new GroundLook("Paving", "Concrete", Pavement);

        GroundLook Grass() => new("Grass", "Grass", Color.Lerp(Lawn, DryLawn, 0.5f + Noise.Layers(flat * 0.02f, 2, Seed + 8)));
    }
}

/// <summary>Outlines of pieces of ground.</summary>
internal static class Areas
{
    /// <summary>How far a place is from an outline; below zero inside.</summary>
    public static float Distance(float[][] outline, Vector2 place)
    {
        var (nearest, inside) = (float.MaxValue, false);
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (new Vector2(outline[i][0], outline[i][1]), new Vector2(outline[(i + 1) % outline.Length][0], outline[(i + 1) % outline.Length][1]));
            var way = b - a;
            var t = Math.Clamp(Vector2.Dot(place - a, way) / Math.Max(1e-6f, way.LengthSquared()), 0, 1);
            nearest = Math.Min(nearest, Vector2.Distance(place, a + way * t));
            if (a.Y > place.Y != b.Y > place.Y && place.X < a.X + (place.Y - a.Y) / (b.Y - a.Y) * way.X) inside = !inside;
        }
        return inside ? -nearest : nearest;
    }
}
