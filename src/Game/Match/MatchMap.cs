using Orvo.Engine.Physics;

namespace Orvo.Game.Match;

/// <summary>Everything that a match finds on its map. It sits on the object of the game manager, whose network view has the same number everywhere.</summary>
public sealed class MatchMap : Component
{
    /// <summary>The number of the game manager's network view.</summary>
    public const int ViewId = 1;

    private NavSurface? surface;

    public static MatchMap? Instance { get; private set; }

    /// <summary>One entry for each <see cref="Orvo.Contract.GameType"/> from race to event.</summary>
    public GameModeData[] gameModesData = [];

    /// <summary>Start places of the party modes in their order; free roam draws one, but never the last.</summary>
    public SceneObject[] RespawnPositionArena = [];

    /// <summary>By number of the route, as in the settings.</summary>
    public List<PathConfig> pathConfigs = [];
    public TrainingPlaces? training;

    /// <summary>Where bots can drive: roads and what lies beside them. Measured while the loading picture is still up.</summary>
    public NavSurface Surface =>
        surface ??= NavSurface.Measure(Ground, 3, 0.9f, allows: collider => collider.Surface?.Name is "Asphalt" or "Gravel" or "Concrete");

    /// <summary>Whether a place lies in the water or off the map; cars are taken from there.</summary>
    public Func<Vector3, bool>? IsLost { get; set; }

    /// <summary>The part of the map on which one can drive.</summary>
    public Bounds Ground { get; set; }

    protected override void OnWake() => Instance = this;

    protected override void OnStart() => _ = Surface;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
