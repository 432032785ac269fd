using Orvo.Game.Data;

namespace Orvo.Game.Match;

/// <summary>What one kind of match needs of the map it is played on. All but pickups and barriers is the same for all kinds.</summary>
public sealed record GameModeData
{
    /// <summary>Its direct children are the places of pickups, fewer than 100. A place's number among them is its slot.</summary>
    public Transform? boostersParent;
    /// <summary>Places of drift points; their slots count from 100.</summary>
    public Transform? driftBoostersParent;
    public Transform? bombardmentSpawnsParent;
    public Transform? crownSpawnsParent;
    public Transform? gearsSpawnPoint;
    /// <summary>The bag from which pickups are drawn.</summary>
    public List<Booster.BoosterType> availableBoosters = [];
    /// <summary>Seconds that the party modes last.</summary>
    public float endTimerValue = 300;
    /// <summary>By route: what disappears when it is raced.</summary>
    public List<EnabledObjects> objectsToDisable = [];
    /// <summary>By route: what appears then.</summary>
    public List<EnabledObjects> objectsToEnable = [];
    public List<AIPath> aiPaths = [];
    /// <summary>The doll that watches the cars, at the end of its course.</summary>
    public Transform? observer;
    /// <summary>The point that the doll's course leads to.</summary>
    public Transform? finish;
}

public sealed class EnabledObjects
{
    public int ConfigId;
    public List<SceneObject> Objects = [];
}

/// <summary>A line that some of the bots drive.</summary>
public sealed class AIPath
{
    /// <summary>Its own index in the list of paths.</summary>
    public int pathTypeId;
    public int botsCount;
    public Tarvo_AIWaypointsContainer? waypointsContainer;
}

/// <summary>A place where a pickup may lie. The weights are chances; what is missing to 1 is the chance of an empty place.</summary>
public sealed class BoosterChance : Component
{
    public Chance[] variations = [];

    public sealed class Chance
    {
        public Booster.BoosterType booster;
        public float weight = 1;
        /// <summary>Everybody collects it for himself.</summary>
        public bool onlyLocalDestroy;
    }
}
