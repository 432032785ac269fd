using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Tasks.Records;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A task for one driver: alone against the clock, for drift points, for one kind of trick, or for targets to shoot at.</summary>
public class ChallengeTaskConfig : TaskConfig, ICollectionItem
{
    public ChallengeType challengeType;

    /// <summary>The trick that counts.</summary>
    public SkillType skillType = SkillType.Default;

    /// <summary>The name in the settings of what a player gets who comes to the end without a medal.</summary>
    public string paysWithoutMedal = "consolation";

    /// <summary>Whether the challenge runs until the time is up, without a finish to reach.</summary>
    public bool EmptyFinish;

    /// <summary>Whether collections can send the player to this challenge. Today they can do so for all.</summary>
    public bool HasSpawnPoint { get; set; } = true;

    /// <summary>Seconds of the countdown.</summary>
    public int startTimeout = 3;
    /// <summary>Seconds for which the results stay.</summary>
    public int endTimeout = 10;

    /// <summary>
    /// Added for each thing on the way: drift points, times the multiplier, or in a race seconds to the time that has passed, so that a gain is below 0.
    /// </summary>
    public float collectablePickupScoreChange = 10;

    /// <summary>Metres a second from which a drift counts; 0 for the usual.</summary>
    public float CustomDriftSpeed;

    public ChallengeTaskConfig() => (maxPlayers, pays) = (1, "challenge");

    /// <summary>What a player gets who comes to the end without a medal.</summary>
    public RewardTableElement DefaultReward { get; internal set; } = new();

    public override string TaskIcon => challengeType switch
    {
        ChallengeType.Race => Icon.Timer,
        ChallengeType.Drift => Icon.Turn,
        ChallengeType.Attraction => Icon.Target,
        _ => Icon.Star,
    };

    /// <summary>True for all of today's challenges, as none is a delivery.</summary>
    public override bool MoreIsBetter => challengeType != ChallengeType.Delivery;

    public override bool IsForSliding => challengeType is ChallengeType.Drift or ChallengeType.Skills;

    protected override string NameKey => challengeType == ChallengeType.Skills ? "skill" + skillType : "chTaskName_" + challengeType;
    protected override string DescriptionKey => "chTaskDescription_" + challengeType;

    /// <summary>What is measured, in words.</summary>
    public string Measure => Say(ProgressInfoKey);

    public string ProgressInfoKey => "chProgress_" + challengeType;

    string ICollectionItem.Id => Name;
    string ICollectionItem.FullNameLocalized => FullName;
    float ICollectionItem.UserProgress => RecordsManager.ReadPlayerRecordFromPrefs(TaskRecordsKey).RecordValue;
    MedalTable ICollectionItem.MedalRewardInfo => rewardTable;
    bool ICollectionItem.IsCompleted(Medal medal) => RecordsManager.HasMedal(TaskRecordsKey, medal);

    public override Color GetTaskPointRayColor() => new(0.737f, 0.376f, 0.992f);

    public override TaskHandler AddHandler(SceneObject manager) => (TaskHandler)manager.Add(OrvoSettings.Instance.GetChallengeHandler(challengeType));

    public override TaskInfoPanel MakeInfoPanel() => ChallengeInfoPanel.Make();

    /// <summary>What a medal asks for, in words. For races these are seconds left, and the text says so: there, more is better.</summary>
    public string FormatGoal(float score) => challengeType == ChallengeType.Race
        ? string.Format(Say("taskSecondsLeft"), score.ToString("0", LocalizationService.Instance.Culture))
        : FormatScore(score, decimals: false);

    /// <summary>A result in words: seconds that are left, points or tricks.</summary>
    public override string FormatScore(float score, bool decimals = true) => challengeType == ChallengeType.Race
        ? $"{score.ToString(decimals ? "0.0" : "0", LocalizationService.Instance.Culture)} {Say("secondsShort")}"
        : base.FormatScore(score, decimals);
}
