namespace Orvo.Game.Data;

// Daily tasks and street tasks.
public partial class OrvoSettings
{
    /// <summary>The daily tasks, by their ids.</summary>
    public Dictionary<string, TaskDescriptionData> taskDescriptionMap = [];
    /// <summary>For so many seconds after a failed challenge the player is offered to try it again.</summary>
    public float timeToRestartAfterFailChallenge = 5;
    public Color taskPointWhiteColor = new(1, 1, 1);
    public Color taskPointGreenColor = new(0, 1, 0);
    public Color taskPointRedColor = new(1, 0, 0);
    public Color TaskNotificationColor;
    public Color ChallengeNotificationColor;
    /// <summary>Nothing reads this.</summary>
    public int automaticSendIntervalInSeconds = 10;

    /// <summary>For each kind of street challenge, the name of the class that runs it.</summary>
    public Dictionary<ChallengeType, string> _challengeHandlers = new()
    {
        [ChallengeType.Race] = "RaceChallengeHandler",
        [ChallengeType.Drift] = "DriftChallengeHandler",
        [ChallengeType.Skills] = "SkillsChallengeHandler",
    };

    /// <summary>The same for the challenges of the fair, which are driven with typed commands switched on.</summary>
    public Dictionary<ChallengeType, string> _aprilChallengeHandlers = new()
    {
        [ChallengeType.Race] = "AprilRaceChallengeHandler",
        [ChallengeType.Drift] = "DriftChallengeHandler",
        [ChallengeType.Attraction] = "AprilAttractionChallengeHandler",
    };

    public string GetTaskSpriteId(string id) => taskDescriptionMap[id].spriteId;
    public TaskTooltip GetTaskTooltip(string id) => taskDescriptionMap[id].tooltip;

    public Type GetChallengeHandler(ChallengeType type) => Handler(_challengeHandlers, type);
    public Type GetAprilChallengeHandler(ChallengeType type) => Handler(_aprilChallengeHandlers, type);

    private static Type Handler(Dictionary<ChallengeType, string> handlers, ChallengeType type)
    {
        if (!handlers.TryGetValue(type, out var name)) throw new ArgumentException("Invalid challenge type");
        return typeof(OrvoSettings).Assembly.GetTypes().FirstOrDefault(known => known.Name == name)
            ?? throw new InvalidOperationException($"There is no class {name} to run a challenge.");
    }
}

public class TaskDescriptionData
{
    public TaskTooltip tooltip = new();
    public string spriteId = "";
}

/// <summary>Where a tap on a daily task leads.</summary>
public enum TaskTooltipType
{
    Text,
    Mode,
    Collection,
    BattlePass,
    ChangeNickname,
    Career,
    CharacterCustomization,
    Tuning,
    Roulette,
    DailyReward,
    Extension,
    BuyChest,
    Detail,
    Service,
}

public class TaskTooltip
{
    public TaskTooltipType type;
    public string value = "";
}
