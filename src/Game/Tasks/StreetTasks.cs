using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Tasks.Challenges;
using Orvo.Game.Tasks.Deliveries;
using Orvo.Game.Tasks.Parties;

namespace Orvo.Game.Tasks;

/// <summary>All tasks of the street, as content/settings/StreetTasks sets them.</summary>
public sealed class StreetTasks
{
    private static readonly Lazy<StreetTasks> Loaded = new(Read);

    /// <summary>Rewards by the name that tasks give in "pays": a list for each medal, bronze first.</summary>
    public required Dictionary<string, TaskReward[][]> rewards;

    public required Dictionary<string, ChallengeTaskConfig> challenges;

    /// <summary>The challenges of the fair, each driven with certain typed commands switched on: see <see cref="Commands.AprilCommandType"/>.</summary>
    public required Dictionary<string, AprilChallengeTaskConfig> aprilChallenges;

    public required Dictionary<string, RaceTaskConfig> races;
    public required Dictionary<string, EscortTaskConfig> escorts;
    public required Dictionary<string, ChaseTaskConfig> chases;

    public required Dictionary<string, DeliveryTaskConfig> deliveries;

    public static StreetTasks Instance => Loaded.Value;

    public IEnumerable<TaskConfig> All => [.. Challenges, .. races.Values, .. escorts.Values, .. chases.Values, .. deliveries.Values];

    private IEnumerable<ChallengeTaskConfig> Challenges => challenges.Values.Concat(aprilChallenges.Values);

    public TaskConfig? Find(string name) => All.FirstOrDefault(task => task.Name == name);

    private static StreetTasks Read()
    {
        var tasks = SettingsFolder.Read<StreetTasks>("settings/StreetTasks");
        Name(tasks.challenges);
        Name(tasks.aprilChallenges);
        Name(tasks.races);
        Name(tasks.escorts);
        Name(tasks.chases);
        Name(tasks.deliveries);
        foreach (var task in tasks.Challenges) task.DefaultReward = new() { rewards = tasks.rewards[task.paysWithoutMedal][0] };
        foreach (var task in tasks.All)
            task.rewardTable.elements = [.. tasks.rewards[task.pays].Select((paid, medal) => new RewardTableElement
            {
                scoreAmount = task.medals.ElementAtOrDefault(medal),
                rewards = task.Pay(paid),
            })];
        return tasks;

        static void Name<T>(Dictionary<string, T> known) where T : TaskConfig
        {
            foreach (var (name, task) in known) task.Name = name;
        }
    }
}
