using System.Globalization;
using System.Text.Json.Serialization;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Records;

namespace Orvo.Game.World.Activities;

/// <summary>The rules of something that a driver can do on the map alone and at any time. Where it stands is told by the map.</summary>
public abstract class ActivityConfig : ICollectionItem
{
    // When the activity has last paid a medal.
    private double lastMedal = double.NegativeInfinity;

    /// <summary>Begins with the name of its map and "_", and ends with its number: "Detroit_SpeedCamera_02" is the third.</summary>
    [JsonIgnore] public string Name { get; internal set; } = "";

    [JsonIgnore] public MedalTable RewardTable { get; internal set; } = new();

    /// <summary>The results that earn bronze, silver and gold.</summary>
    public int[] medals = [];

    /// <summary>The rewards of these medals, by their name in the settings of street tasks.</summary>
    public string pays = "activity";

    /// <summary>Kilometres an hour from which speed cameras and drifted circles count.</summary>
    public int SpeedThreshold = 50;

    // Seconds.
    public int NotificationTime = 3;
    public int CooldownTime = 60;
    public int DisplayedFinishTime = 6;

    /// <summary>Seconds that the car has to stand before the player is offered to give up. If he drives backwards, he is offered that at once.</summary>
    public float ShowCancelBTime = 2;

    /// <summary>A sign of the icon font.</summary>
    public abstract string NotificationIcon { get; }

    public virtual bool MoreIsBetter => true;

    protected abstract string HeaderKey { get; }
    protected abstract string DescriptionKey { get; }
    protected virtual string RecordPrefix => "Activity";

    public string FullName => $"{Say(HeaderKey)} {int.Parse(Name.AsSpan(Name.Length - 2), CultureInfo.InvariantCulture) + 1}";

    /// <summary>What to do there.</summary>
    public string Description => Say(DescriptionKey);

    /// <summary>The key under which the room keeps its table, and this computer the player's own record.</summary>
    public string RecordKey => $"{RecordPrefix}{Name[..Name.IndexOf('_')]}_{Name}";

    /// <summary>Whole seconds until the activity pays the next medal.</summary>
    public int CooldownLeft => (int)Math.Clamp(CooldownTime - Math.Floor(Clock.RealTime - lastMedal), 0, CooldownTime);

    public bool IsCooledDown => Clock.RealTime - lastMedal > CooldownTime;

    string ICollectionItem.Id => Name;
    string ICollectionItem.FullNameLocalized => FullName;
    bool ICollectionItem.HasSpawnPoint => true;
    float ICollectionItem.UserProgress => RecordsManager.ReadPlayerRecordFromPrefs(RecordKey).RecordValue;
    public abstract string ProgressInfoKey { get; }
    MedalTable ICollectionItem.MedalRewardInfo => RewardTable;
    bool ICollectionItem.IsCompleted(Medal medal) => RecordsManager.HasMedal(RecordKey, medal);

    /// <summary>A result in words.</summary>
    public virtual string PointsFormatter(float points) => NumberFormatter.NiceNumber((long)points);

    /// <summary>The result that a medal asks for, in words.</summary>
    public virtual string GoalFormatter(float points) => PointsFormatter(points);

    /// <summary>Starts the wait for the next medal.</summary>
    internal void StartCooldown() => lastMedal = Clock.RealTime;

    protected static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
