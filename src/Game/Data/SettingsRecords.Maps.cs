using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>The variants of a map for each season.</summary>
public class EventMapSettings
{
    /// <summary>The usual map. In its season, a variant takes its place.</summary>
    public Maps overrideMap;
    public List<EventMap> eventMaps = [];
}

public class EventMap
{
    public GameEventType eventType;
    public Maps eventMap;
}

/// <summary>The race and drift paths of a map.</summary>
public class MapSettingsForRaceAndDrift
{
    public Maps map;
    public List<PathConfigData> pathConfigDatas = [];
}

public class PathConfigData
{
    public float awardCoef;
    public List<GameType> availableModes = [];
    /// <summary>Drift points for each medal.</summary>
    public int goldMedalPoints;
    public int silverMedalPoints;
    public int bronzeMedalPoints;
    /// <summary>Seconds for each medal, where it is time that counts.</summary>
    public int goldMedalTime;
    public int silverMedalTime;
    public int bronzeMedalTime;
    /// <summary>Seconds that a drift on it lasts.</summary>
    public int endTimerValue;
    public int lapCount;
}

/// <summary>The skills tests of a map.</summary>
public class MapSettingsForSkillsTest
{
    public Maps map;
    public List<PathConfigDataSkillsTest> pathConfigDatas = [];
}

public class PathConfigDataSkillsTest
{
    /// <summary>The course is only tried out, and not offered to players. At present none is marked so.</summary>
    public bool test;
    /// <summary>The packs of the cars that the course lends. Everybody starts in the first, and may change into others on the way.</summary>
    public List<string> IdCar = [];
    public float awardCoef;
    public int goldMedalTime;
    public int silverMedalTime;
    public int bronzeMedalTime;
    /// <summary>Nothing in the game reads it.</summary>
    public int endTimerValue;
}
