using Orvo.Game.Match.Bots;

namespace Orvo.Game.Match;

/// <summary>The box that holds the whole map. Places and speeds are sent to other players as numbers within its ranges.</summary>
public sealed class SettingMapBorders : Component
{
    public static SettingMapBorders? Instance { get; private set; }

    public Bounds bounds = new(new Vector3(-0.5f), new Vector3(0.5f));

    protected override void OnWake() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}

/// <summary>On a map with this, the cars' headlamps can light the road. The settings then offer a switch for it.</summary>
public sealed class RealtimeLightsFlag : Component;

/// <summary>The line of points that a bot drives along.</summary>
public sealed class Tarvo_AIWaypointsContainer : Component
{
    public enum Type { FollowWaypoints, ChaseThisObject }

    /// <summary>Nothing in the game reads it: bots always follow the points.</summary>
    public Type type;
    /// <summary>In driving order.</summary>
    public List<Transform> waypoints = [];
    /// <summary>Nothing in the game reads it.</summary>
    public Transform? target;
}

/// <summary>Bots slow down inside.</summary>
public sealed class Tarvo_AIBrakeZone : Component
{
    /// <summary>Kilometres per hour, above zero.</summary>
    public float targetSpeed = 50;
}

/// <summary>Where cars stand in the training race: first somewhere on the map ("start"), then on the grid ("race").</summary>
public sealed class TrainingPlaces
{
    public List<Transform> botStartSpawnPoints = [];
    public List<Transform> botRaceSpawnPoints = [];
    public Transform startPlayerSpawnPoint = null!;
    public Transform racePlayerSpawnPoint = null!;
    /// <summary>In driving order.</summary>
    public List<BotTrigger> botTriggers = [];
    /// <summary>A recorded drive with which a bot shows off before the race, on maps that have one.</summary>
    public Save? partyDrive;
}

/// <summary>If the last bot is behind the player when he passes a certain point of the line that bots drive along, it is put ahead of him again.</summary>
public sealed class BotTrigger
{
    public Transform respawnPoint = null!;
    /// <summary>The number of that point.</summary>
    public int triggeredWaypoint;
    /// <summary>The point to which the bot drives from there.</summary>
    public int targetWaypoint;
    /// <summary>A recorded drive that the bot repeats at first.</summary>
    public Save? save;
}
