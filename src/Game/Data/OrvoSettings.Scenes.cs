using System.Text.Json.Serialization;
using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>The garages that settings can name; the scene has the same name. Only Old_Garage is built.</summary>
public enum GarageType
{
    Old_Garage,
    Old_Garage_New_Year,
    Old_Garage_Halloween,
    New_Garage,
}

/// <summary>Regions of the room service.</summary>
public enum CloudRegionCode
{
    eu,
    us,
    asia,
    jp,
    none,
    au,
    usw,
    sa,
    cae,
    kr,
    @in,
    ru,
    rue,
}

/// <summary>A season that has its own variants of maps.</summary>
public enum GameEventType
{
    None,
    Winter,
    Autumn,
    Halloween,
}

// Scenes, rooms and maps.
public partial class OrvoSettings
{
    /// <summary>Players meet in rooms only if this and <see cref="photonAppId"/> are the same in their games.</summary>
    public string photonVersion = "";
    public string photonAppId = "";
    /// <summary>The regions to choose from, in the order shown.</summary>
    public List<CloudRegionCode> ConnectiogRegions = [CloudRegionCode.eu, CloudRegionCode.cae, CloudRegionCode.@in];

    /// <summary>Tells the music which scene is the start menu. It doesn't decide with which scene the game begins.</summary>
    public string startMenuSceneName = "StartMainMenu";
    /// <summary>Shown while a map or the garage loads, except on the way to the roulettes and back.</summary>
    public string loadingSceneName = "LoadingScreen";
    public string rouletteSceneName = "Roulette";
    public GarageType garageType = GarageType.Old_Garage;
    /// <summary>Tried out instead of the real garage while <see cref="pushAlternativeGarage"/> is set.</summary>
    public GarageType alternativeGarageType = GarageType.Old_Garage;
    public bool pushAlternativeGarage;
    /// <summary>Every player sees the other look of the loading screens, and not only half of them.</summary>
    public bool pushAlternativeLoading;
    /// <summary>Nothing reads these two.</summary>
    public bool pushDefaultGarage;
    public bool alternativeGarageAvailable;
    public bool showUpdateLogWithNewVersion = true;

    /// <summary>One entry a game type, in the order of <see cref="GameType"/>.</summary>
    public List<GameTypeSettings> gameTypeSettings = [];
    public Maps trainingMaps = Maps.Desert;
    /// <summary>The path of that map on which the training begins with a free drive. The path that follows it is raced.</summary>
    public int pathConfig;
    public List<MapSettingsForRaceAndDrift> mapsSettingsForRaceAndDrift = [];
    public List<MapSettingsForSkillsTest> mapsSettingsForSkillsTest = [];
    /// <summary>The season in force: that of the event that the server runs now.</summary>
    [JsonIgnore] public GameEventType currentEvent => EventMaps.SeasonOf(Passes.Now.RunningEvent?.Event ?? SpecialEvent.None);
    public List<EventMapSettings> EventMapSettings = [];
    /// <summary>Maps to play on only while a seasonal event runs. Any will do: nothing reads which one stands here.</summary>
    public Dictionary<Maps, SpecialEvent> eventMaps = [];
    /// <summary>Maps to play on only during the special event that stands here.</summary>
    public Dictionary<Maps, SpecialEvent> specialEventMaps = [];
    /// <summary>Nothing reads this.</summary>
    public List<Maps> playFromEventRoutMaps = [];
    /// <summary>By the number of the game type: the career level that marks it as new to the player. Nothing is closed before.</summary>
    public int[] gameTypeUnlockLevels = [];
    /// <summary>A thing that was knocked over is put back only when a space this many times its own size is free of cars and people.</summary>
    public float DangerRespawnCollisionHandlerZone = 4;
    /// <summary>Nothing in the game reads it: <see cref="gameTypeSettings"/> tell where a mode is played.</summary>
    public List<string> maps = [];
    /// <summary>Nothing reads this.</summary>
    public Maps playFromEventCreateMap = Maps.Detroit_Winter;

    [JsonIgnore] public List<MapSettingsForRaceAndDrift> MapsSettingsForRaceAndDrift => mapsSettingsForRaceAndDrift;
    [JsonIgnore] public List<MapSettingsForSkillsTest> MapsSettingsForSkillsTest => mapsSettingsForSkillsTest;

    /// <summary>What the routes of a map ask and bring, by their numbers.</summary>
    public IReadOnlyList<PathConfigData> RoutesOf(Maps map) => mapsSettingsForRaceAndDrift.Find(entry => entry.map == map)?.pathConfigDatas ?? [];

    /// <summary>What a course of the skills test asks and brings.</summary>
    public PathConfigDataSkillsTest? CourseOf(Maps map, int course) =>
        mapsSettingsForSkillsTest.Find(entry => entry.map == map)?.pathConfigDatas.ElementAtOrDefault(course);

    public string GarageSceneNameIgnoreRoulette => (pushAlternativeGarage ? alternativeGarageType : garageType).ToString();

    /// <summary>The roulette's scene stands in for the garage while it is open.</summary>
    public string GarageSceneName => Scenes.Active.Name == rouletteSceneName ? rouletteSceneName : GarageSceneNameIgnoreRoulette;

    public bool TryGetIndexOfRegion(CloudRegionCode code, out int index) => (index = ConnectiogRegions.IndexOf(code)) >= 0;
}
