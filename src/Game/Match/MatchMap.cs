using Orvo.Engine.Physics;
using Orvo.Game.Base;

namespace Orvo.Game.Match;

/// <summary>Everything that a match finds on its map. It sits on the object of the game manager.</summary>
public sealed class MatchMap : Component
{
    /// <summary>The side of a cell of <see cref="Surface"/>, in metres.</summary>
    private const float Cell = 3;
    /// <summary>The highest step between two cells that a car can take, in metres.</summary>
    private const float Step = 0.9f;

    private NavSurface? surface;

    public static MatchMap? Instance { get; private set; }

    /// <summary>One entry for each <see cref="Orvo.Contract.GameType"/> from race to event.</summary>
    public GameModeData[] gameModesData = [];

    /// <summary>Start places of the party modes in their order. Free roam draws one, but never the last, though nothing else needs that one.</summary>
    public SceneObject[] RespawnPositionArena = [];

    /// <summary>By number of the route, as in the settings.</summary>
    public List<PathConfig> pathConfigs = [];
    public TrainingPlaces? training;

    /// <summary>By the name of a task, an activity or anything else to find: where a driver starts who comes for it.</summary>
    public Dictionary<string, Transform> TaskStarts { get; } = [];

    /// <summary>Places that offer tasks for a single driver.</summary>
    public List<Transform> SoloTasks { get; } = [];

    /// <summary>Where bots can drive: roads and what lies beside them.</summary>
    public NavSurface Surface => surface ??= SurfaceFile is { } file ? NavSurface.Open(file, Ground, Cell, Step) ?? Measure(file) : Measure();

    /// <summary>The file that keeps the measured surface; null to measure it each time.</summary>
    public string? SurfaceFile { get; set; }

    /// <summary>Whether a place lies in the water or off the map; cars are taken from there.</summary>
    public Func<Vector3, bool>? IsLost { get; set; }

    /// <summary>Whether a car would stand in a post or a sign, also in one that was knocked over and will come back.</summary>
    public Func<Transformation, bool>? IsTaken { get; set; }

    /// <summary>Its roads lie under snow.</summary>
    public bool IsSnowy { get; set; }

    /// <summary>The part of the map on which cars can drive.</summary>
    public Bounds Ground { get; set; }

    protected override void OnWake() => Instance = this;

    // Measured while the loading picture is still up, since it takes a while.
    protected override void OnStart() => _ = Surface;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    private NavSurface Measure(string? file = null)
    {
        var measured = NavSurface.Measure(Ground, Cell, Step, allows: static collider => collider.Surface?.Name is "Asphalt" or "Gravel" or "Concrete");
        try
        {
            if (file is not null) measured.Save(file);
        }
        catch (Exception full) when (full is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The surface of the map will be measured again: {full.Message}");
        }
        return measured;
    }
}
