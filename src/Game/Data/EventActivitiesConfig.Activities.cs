using Orvo.Contract;

namespace Orvo.Game.Data;

// What the event does on the maps of the free ride, and in which variants.
public sealed partial class EventActivitiesConfig
{
    /// <summary>The variants of each activity. The first one that is available is played.</summary>
    public Dictionary<Maps, Dictionary<EventActivityType, List<BaseActivityConfig>>> availableActivities = [];

    public Dictionary<Maps, SnowFallEventActivityConfig> snowFallConfigs = [];
    public Dictionary<Maps, ChristmasTreesActivityConfig> christmasTreeConfigs = [];
    public Dictionary<Maps, SnowMenEventActivityConfig> snowMenConfigs = [];
    public Dictionary<Maps, SantaArrivalEventActivityConfig> santaArrivalConfigs = [];

    public SnowFallBaseConfig snowFallCommonConfig = new();
    public ChristmasTreeBaseConfig christmasTreeCommonConfig = new();
    public SnowMenBaseConfig snowMenCommonConfig = new();

    /// <summary>The variant that is played now; none where a map does without the activity.</summary>
    public string? GetFirstAvailableActivityNameOfMap(Maps map, EventActivityType activity) =>
        availableActivities.GetValueOrDefault(map)?.GetValueOrDefault(activity)?.Find(static variant => variant.Available)?.Key;
}

/// <summary>One way in which an activity is laid out on its map.</summary>
/// <param name="Key">The name of its object there.</param>
public sealed record BaseActivityConfig(string Key, bool Available = true);

/// <summary>It snows for a while, and presents come down with the snow.</summary>
public sealed record SnowFallEventActivityConfig
{
    /// <summary>Seconds between two snowfalls.</summary>
    public Spread StartActivityIntervalRange { get; init; } = new(100, 500);

    /// <summary>Seconds that it snows.</summary>
    public int Duration { get; init; } = 60;

    /// <summary>Event points for a present.</summary>
    public int GiftCollectReward { get; init; } = 10;

    /// <summary>Seconds from one fall of presents to the next.</summary>
    public float GiftSpawnInterval { get; init; } = 8;
    /// <summary>How many come at a time.</summary>
    public int GiftSpawnCount { get; init; } = 5;

    /// <summary>Snowfalls come by themselves, the first one after a pause. Without this none comes, as nothing else starts them.</summary>
    public bool ActivateOnStart { get; init; } = true;

    /// <summary>How often Santa comes in place of the presents, 0 to 1.</summary>
    public float SantaChance { get; init; }

    /// <summary>The next pause, in whole seconds.</summary>
    public int GetRandomActivityInterval() => (int)MathF.Ceiling(Draw.Float(StartActivityIntervalRange.From, StartActivityIntervalRange.To));
}

/// <summary>Trees grow round the player who sets them off, flash and disappear.</summary>
public sealed record ChristmasTreesActivityConfig
{
    /// <summary>Seconds that a tree stands.</summary>
    public int FlashStartAfter { get; init; } = 10;
    /// <summary>Seconds that it flashes before it goes.</summary>
    public float FlashDuration { get; init; } = 5;

    /// <summary>Event points for a tree.</summary>
    public int RewardForTree { get; init; } = 10;

    /// <summary>Metres round the car in which trees come up.</summary>
    public float SpawnBoosterRadius { get; init; } = 20;
}

/// <summary>Snowmen hop over the map until somebody drives into them.</summary>
public sealed record SnowMenEventActivityConfig
{
    /// <summary>Seconds until another snowman comes.</summary>
    public float SpawnInterval { get; init; } = 15;
    /// <summary>None comes while there are so many.</summary>
    public int MaxSnowmenOnMap { get; init; } = 3;

    /// <summary>Nothing reads these two: a snowman's direction is drawn by chance.</summary>
    public int SearchPointAngle { get; init; } = 90;
    public float SearchPointRadius { get; init; } = 15;

    /// <summary>Metres a second while it hops.</summary>
    public float MoveSpeed { get; init; } = 5;
    /// <summary>Seconds after which it decides anew whether to hop or to stand.</summary>
    public float StayStateDuration { get; init; } = 6;

    /// <summary>Event points for driving into one.</summary>
    public int CrashReward { get; init; } = 10;

    /// <summary>They come by themselves, the first one after <see cref="SpawnInterval"/>. Without this none comes, as nothing else starts them.</summary>
    public bool ActivateOnStart { get; init; } = true;
}

/// <summary>Santa drives round, faster and faster: whoever stays in his circle, which becomes smaller, earns points.</summary>
public sealed record SantaArrivalEventActivityConfig
{
    /// <summary>Seconds.</summary>
    public int Duration { get; init; } = 45;

    /// <summary>The circle's width in metres at first.</summary>
    public float AreaDiameter { get; init; } = 10;
    /// <summary>Its width at last.</summary>
    public float MinAreaDiameter { get; init; } = 5;
    /// <summary>What each gain in speed takes from it.</summary>
    public float DecreaseAreaDiameterInSpeedChange { get; init; } = 0.5f;

    /// <summary>How many seconds a player stays in the circle to earn points.</summary>
    public float RewardInterval { get; init; } = 3;
    /// <summary>How many event points he then gets.</summary>
    public int RewardPerInterval { get; init; } = 10;

    /// <summary>Santa's speed at first and at last, in metres a second.</summary>
    public Spread SpeedRange { get; init; } = new(3, 15);
    /// <summary>Seconds after which it grows.</summary>
    public float IncreaseSpeedInterval { get; init; } = 5;
    /// <summary>By how many per cent it does.</summary>
    public int IncreaseSpeedPercentage { get; init; } = 30;
}

/// <summary>How presents fall, on all maps. All texts here are names of sounds.</summary>
public sealed record SnowFallBaseConfig
{
    /// <summary>How many metres above its place a present begins to fall.</summary>
    public float SkySpawnOffset { get; init; } = 150;

    /// <summary>Metres a second on the way down, and on the way back up.</summary>
    public float FromSkyMoveSpeed { get; init; } = 5;
    public float ToSkyMoveSpeed { get; init; } = 15;

    /// <summary>How far a present has come on its way down and back up, 0 to 1, by the part of the time that has passed.</summary>
    public Curve SkyMoveCurve { get; init; } = Curve.Linear(0, 0, 1, 1);
    public Curve ToSkyMoveCurve { get; init; } = Curve.Linear(0, 0, 1, 1);

    public string CountDown { get; init; } = "";

    /// <summary>For how many seconds the countdown to the snowfall's start and end is heard.</summary>
    public int CountDownStartPlay { get; init; } = 5;

    public string Start { get; init; } = "";
    public string Stop { get; init; } = "";
    public string Collect { get; init; } = "";

    /// <summary>Heard when a present is about to land near the player.</summary>
    public string FallSound { get; init; } = "";

    /// <summary>The part of the fall after which that sound comes.</summary>
    public float PlayFallSoundOnProgress { get; init; } = 0.9f;
    /// <summary>How many metres away it is heard.</summary>
    public float MaxSoundDistance { get; init; } = 100;
}

/// <summary>What is heard of the trees, on all maps.</summary>
public sealed record ChristmasTreeBaseConfig
{
    public string PickUp { get; init; } = "";
    public string Cookies { get; init; } = "";
    public string Stop { get; init; } = "";

    /// <summary>Seconds from <see cref="Stop"/> until the trees disappear.</summary>
    public float PlayStopTrim { get; init; } = 5;
}

/// <summary>What holds for the snowmen of all maps. The texts are names of sounds.</summary>
public sealed record SnowMenBaseConfig
{
    /// <summary>Nothing reads this: a snowman that gets no further turns round at once.</summary>
    public float MaxStuckDuration { get; init; } = 5;

    public string Land { get; init; } = "";
    public string Destroy { get; init; } = "";
}

public enum EventActivityType
{
    SnowFall,
    ChristmasTrees,
    Snowmen,
    SantaArrival,
}
