using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Tasks.Points;

namespace Orvo.Game.Tasks;

/// <summary>The rules of a task of the street and what it pays. Where it runs is told by its <see cref="TaskPlaces"/>.</summary>
public abstract class TaskConfig
{
    /// <summary>Begins with the name of its map and "_", and ends with its number: "Detroit_Race_03" is the fourth.</summary>
    [JsonIgnore] public string Name { get; internal set; } = "";

    /// <summary>Where the task runs; set when a map with this task is built.</summary>
    [JsonIgnore] public TaskPlaces Places { get; internal set; } = new();

    [JsonIgnore] public MedalTable rewardTable { get; internal set; } = new();

    /// <summary>The results that earn bronze, silver and gold.</summary>
    public int[] medals = [];

    /// <summary>The rewards of these medals, by their name in the settings.</summary>
    public string pays = "";

    public int minPlayers = 1;
    public int maxPlayers = 4;

    /// <summary>Seconds in which a party gathers.</summary>
    public int partyGatheringTime = 10;

    /// <summary>Seconds after which the task is over.</summary>
    public int maxTaskTime = 60;

    /// <summary>Seconds that a driver has to stand before he is offered to give up.</summary>
    public int showCancelBTime = 2;

    /// <summary>Seconds off the way after which he has failed.</summary>
    public int outOfTrackFailTimeout = 5;

    /// <summary>Tricks go on counting when it begins. No task has this set: those that need tricks or drifts switch them on at the start signal.</summary>
    public bool UseDriveSkills;

    /// <summary>A sign of the icon font.</summary>
    public abstract string TaskIcon { get; }

    public virtual bool MoreIsBetter => true;

    /// <summary>Whether the task is won by sliding. Cars with front drive can't take part.</summary>
    public virtual bool IsForSliding => false;

    /// <summary>The colour of its column of light, by which players know the kind.</summary>
    public abstract Color GetTaskPointRayColor();

    protected abstract string NameKey { get; }
    protected abstract string DescriptionKey { get; }

    public string KindName => Say(NameKey);
    public string Description => Say(DescriptionKey);

    /// <summary>The name of its kind, and its number.</summary>
    public string FullName => $"{KindName} {Number}";

    public int Number => int.Parse(Name.AsSpan(Name.LastIndexOf('_') + 1)) + 1;

    /// <summary>The key under which the room keeps its table, and this computer the player's own record.</summary>
    public string TaskRecordsKey => Name + "_Record";

    /// <summary>What else the player should know, each as a sign and a text.</summary>
    public virtual IEnumerable<(string Icon, string Text)> Facts => [];

    /// <summary>A result in words.</summary>
    public virtual string FormatScore(float score, bool decimals = true) => RollingNumber.Grouped((int)score);

    /// <summary>Why it cannot begin in this room with the player's car, as a text's key; none when it can.</summary>
    public virtual string? Refusal =>
        IsForSliding && MatchCarSpawner.Instance?.PlayerCarController.Alive() is { WheelTypeChoice: WheelType.FWD } ? "taskSystem_fwdNotAllowed" : null;

    /// <summary>Turns the rewards that the settings name for a medal into what this task pays for it.</summary>
    public virtual TaskReward[] Pay(TaskReward[] paid) => paid;

    /// <summary>Called before the player tries the task once more, straight after the last time.</summary>
    public virtual void PrepareAgain()
    {
    }

    /// <summary>Creates what runs the task for this player.</summary>
    public abstract TaskHandler AddHandler(SceneObject manager);

    /// <summary>Makes the panel that offers tasks of this kind, once a match.</summary>
    public abstract TaskInfoPanel MakeInfoPanel();

    /// <summary>The least and the most that the task pays of each kind of reward. Kinds of which it pays nothing are left out.</summary>
    public IEnumerable<(TaskReward Least, TaskReward Most)> CalculateRewards() => rewardTable.elements.SelectMany(static row => row.Today.rewards)
        .Where(static reward => reward.rewardAmount > 0).GroupBy(static reward => reward.currency)
        .Select(static kind => (kind.MinBy(static reward => reward.rewardAmount)!, kind.MaxBy(static reward => reward.rewardAmount)!));

    protected static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
