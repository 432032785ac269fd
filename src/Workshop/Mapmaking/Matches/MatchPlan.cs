using Orvo.Game.Data;

namespace Orvo.Workshop.Mapmaking.Matches;

/// <summary>A place and the heading of a car that stands there, in degrees.</summary>
internal readonly record struct Stand(Vector3 Place, float Turn);

/// <summary>What matches need of a map, as plain data.</summary>
internal sealed record MatchPlan
{
    /// <summary>Start places of party modes and free roam.</summary>
    public Stand[] Arena { get; init; } = [];
    public RoutePlan[] Routes { get; init; } = [];

    /// <summary>Places of pickups where there is no route to follow.</summary>
    public Vector3[] Pickups { get; init; } = [];
    public Vector3[] Crowns { get; init; } = [];

    /// <summary>Where bombs may fall.</summary>
    public Vector3[] Bombs { get; init; } = [];

    /// <summary>The well out of which all gears come.</summary>
    public Vector3 Gears { get; init; }

    /// <summary>The doll that watches whether cars stand still; null on maps without that game.</summary>
    public Vector3? Doll { get; init; }

    /// <summary>Where a driver picks the colour of his lights.</summary>
    public Vector3? LightStop { get; init; }

    /// <summary>The part of the map on which one can drive, where that is not all of it.</summary>
    public Bounds? Ground { get; init; }
}

internal sealed record RoutePlan
{
    /// <summary>The edges of the road, point by point.</summary>
    public Vector3[] Left { get; init; } = [];
    public Vector3[] Right { get; init; } = [];
    public bool IsLooped { get; init; }
    public int Laps { get; init; } = 1;

    /// <summary>
    /// The number of the route that this one leads to. In the training the player drives freely along such a route first, then races on the next one.
    /// </summary>
    public int? Next { get; init; }
    public Stand[] Grid { get; init; } = [];
    public Stand Finish { get; init; }
    public float FinishWidth { get; init; }
    public PickupPlan[] Pickups { get; init; } = [];
    public PickupPlan[] DriftPoints { get; init; } = [];

    /// <summary>Lines that bots follow, with a point every 40 m. The first one also counts as the line of the player's own car.</summary>
    public Vector3[][] Lines { get; init; } = [];
    public BrakePlan[] Brakes { get; init; } = [];

    /// <summary>Where barriers close the roads that a race does not take.</summary>
    public BlockPlan[] Blocks { get; init; } = [];
}

internal readonly record struct PickupPlan(Vector3 Place, Booster.BoosterType Kind);

/// <summary>A stretch of road before and in a corner, and how fast a careful driver takes it in km/h.</summary>
internal readonly record struct BrakePlan(Stand Middle, float Length, float Width, float Speed);

internal readonly record struct BlockPlan(Stand Middle, float Width);
