using Orvo.Workshop.Mapmaking.Roads;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>What a piece of ground looks like and how it drives.</summary>
internal readonly record struct GroundLook(string Material, string Surface, Color Color)
{
    /// <summary>Drawn in layers that run level.</summary>
    public bool IsRock => Material is "Rock" or "Massif";

    /// <summary>How many metres of a wall the picture on it covers, in height and width.</summary>
    public float PictureSize => Material == "Massif" ? RockFace.Size : Strata.Period;

    /// <summary>Natural ground, which has no sharp borders of its own.</summary>
    public bool IsWild => IsRock || Material == "Grass";
}

/// <summary>
/// The shape and the colours of open ground. A kind of landscape says how high the wild land is, and how it rises and
/// falls away from a road; the roads do the rest.
/// </summary>
internal abstract class Land(MapDesign design, RoadField roads)
{
    protected MapDesign Design { get; } = design;
    protected int Seed => Design.Seed;

    /// <summary>Slopes steeper than this are drawn as rock; the upward part of the normal.</summary>
    public virtual float RockFrom(Vector3 place) => 0.8f;

    public static Land Create(MapDesign design, RoadField roads) => design.Land.Kind switch
    {
        "canyon" => new Canyon(design, roads),
        "city" => new CityLand(design, roads),
        "mountain" => new Mountain(design, roads),
        var other => throw new InvalidDataException($"There is no kind of land \"{other}\"; there are canyon, city and mountain."),
    };

    /// <summary>The height of the ground, which keeps clear of the decks of bridges.</summary>
    public float HeightAt(Vector2 place)
    {
        var height = LowAt(place);
        foreach (var step in Steps) height += step.At(place);
        return height;
    }

    /// <summary>The land without its steps.</summary>
    public float LowAt(Vector2 place) => roads.DeckOver(place) is { } deck ? Math.Min(OpenAt(place), deck - 1.8f) : OpenAt(place);

    /// <summary>The height of the ground at the foot of a step, for a place on the line along which it rises.</summary>
    public float FootAt(Vector2 place, LandStep step)
    {
        var height = LowAt(place) + LandStep.Scree;
        foreach (var other in Steps)
            if (other != step) height += other.At(place);
        return height;
    }

    private float OpenAt(Vector2 place) => roads.Tunnels.Over(place, BesideRoads(place), distance => Rise(distance, place)) - Gorge(place);

    /// <summary>How deep water has cut into the land.</summary>
    protected virtual float Gorge(Vector2 place) => 0;

    private float BesideRoads(Vector2 place)
    {
        var wild = Level(Wild(place), place);
        if (roads.At(place) is not { } road) return wild;
        var rough = PlaneNoise.Layers(place * 0.06f, 2, Seed + 40) * 0.5f * Maths.Smooth((road.Distance - 2) / 14);
        if (UseAt(place) is not (null or "water")) rough = 0;
        return Math.Clamp(wild, road.Height - Fall(road.Distance, place), road.Height + Rise(road.Distance, place)) + rough;
    }

    /// <summary>Yards and parks are as level as they are meant to be, whatever the land around them does.</summary>
    private float Level(float wild, Vector2 place)
    {
        if (UseAt(place) is "water") return wild;
        foreach (var area in Design.Land.Areas)
        {
            if (area.Kind == "water") continue;
            var inside = -Areas.Distance(area.Points, place);
            if (inside > -14) wild = Maths.LerpFree(wild, area.Height, Maths.Smooth((inside + 14) / 12));
        }
        return wild;
    }

    /// <summary>The use that an area gives to a place; null for open land.</summary>
    protected string? UseAt(Vector2 place)
    {
        foreach (var area in Design.Land.Areas)
            if (Areas.Distance(area.Points, place) < 0.05f) return area.Kind;
        return null;
    }

    /// <summary>Whether level ground needs more corners here than its shape asks for, because lamps shine on it or its colour changes quickly.</summary>
    public virtual bool NeedsCorners(Vector2 place) => UseAt(place) is "yard" or "apron" or "terrace" or "promenade" or "clay" or "beach" or "tarmac";

    public float? DeckOver(Vector2 place) => roads.DeckOver(place);

    public bool IsUnderBridge(Vector2 place) => roads.DeckOver(place) is not null;

    /// <summary>Whether the ground is thin here, over a tunnel: its triangles must stay small enough not to cut into it.</summary>
    public bool IsOverTunnel(Vector2 place) => roads.Tunnels.IsNear(place, 8);

    public float DistanceToRoad(Vector2 place) => roads.At(place)?.Distance ?? RoadField.Reach;

    /// <summary>Like <see cref="DistanceToRoad"/>, but roads in tunnels count, so that the land goes on evenly over a tunnel's mouth.</summary>
    public float DistanceToWay(Vector2 place) => Math.Min(DistanceToRoad(place), roads.Tunnels.DistanceTo(place));

    /// <summary>The land without roads.</summary>
    protected abstract float Wild(Vector2 place);

    /// <summary>How far above a road the ground may be at some distance from it, and how far below.</summary>
    protected abstract float Rise(float distance, Vector2 place);

    protected virtual float Fall(float distance, Vector2 place) => Math.Max(0, distance - 3) * 0.45f;

    /// <summary>Where the land rises at once; each step lies upon the land below it.</summary>
    public virtual IReadOnlyList<LandStep> Steps => [];

    /// <summary>Whether the land is high enough to hide things from cameras.</summary>
    public virtual bool HidesThings => Steps.Count > 0;

    /// <summary>Whether rock ends in a clean line against meadow and snow, instead of at the nearest corners of the ground.</summary>
    public virtual bool HasOutlines => false;

    /// <summary>By how much the layers of rock lie lower here than elsewhere.</summary>
    public virtual float Tilt(Vector2 place) => 0;

    /// <summary>The distance to the foot of the nearest wall of rock, as a number below zero; the least number where there is none.</summary>
    public virtual float FromWall(Vector2 place) => float.MinValue;

    /// <summary>1 in the bed of a dry stream, less at its edges, and 0 elsewhere.</summary>
    public virtual float WashAt(Vector2 place) => 0;

    /// <summary>How much other plants prevail, in spots with clear borders: 0 to 0.8.</summary>
    protected float Clumps(Vector2 place) => 0.8f * Maths.Smooth((PlaneNoise.Layers(place * 0.075f, 2, Seed + 51) - 0.05f) / 0.12f);

    public abstract GroundLook Look(Vector3 place, Vector3 normal, float roadDistance);
}
