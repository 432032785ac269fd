/*
 * Keeps one set of rules for each activity, read once on first use of Instance and shared from
 * then on. Read loads the settings by kind, gives each activity its dictionary key as its name,
 * and joins its medal results with the rewards of street tasks. Find then looks an activity up by
 * that name and its type.
 */
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Tasks;

namespace Orvo.Game.World.Activities;

/// <summary>All activities of the maps, as content/settings/Activities sets them.</summary>
public sealed class ActivitySettings
{
    /// <summary>
    /// Lazy keeps an exception from Read as well, so after a failed load each later use of Instance
    /// throws it again.
    /// </summary>
    private static readonly Lazy<ActivitySettings> Loaded = new(Read);

    public required Dictionary<string, SpeedCameraConfig> speedCameras;
    public required Dictionary<string, DriftDonutConfig> driftDonuts;
    public required Dictionary<string, DistanceJumpConfig> distanceJumps;
    public required Dictionary<string, CollectObjectConfig> collectObjects;
    public required Dictionary<string, ChaseConfig> chases;

    public static ActivitySettings Instance => Loaded.Value;

    /// <summary>
    /// Builds a new list at each call, so Find copies and walks through all kinds.
    /// </summary>
    public IEnumerable<ActivityConfig> All => [.. speedCameras.Values, .. driftDonuts.Values, .. distanceJumps.Values, .. collectObjects.Values, .. chases.Values];

    /// <exception cref="InvalidDataException">The settings don't know it.</exception>
    public static T Find<T>(string name) where T : ActivityConfig =>
        Instance.All.OfType<T>().FirstOrDefault(activity => activity.Name == name) ?? throw new InvalidDataException($"There is no \"{name}\" in content/settings/Activities.");

    private static ActivitySettings Read()
    {
        var activities = SettingsFolder.Read<ActivitySettings>("settings/Activities");
        Name(activities.speedCameras);
        Name(activities.driftDonuts);
        Name(activities.distanceJumps);
        Name(activities.collectObjects);
        Name(activities.chases);
        // Pairs by position: the first reward list goes with medals[0], the second with medals[1].
        // An activity with fewer results than rewards throws here, while surplus results are
        // ignored.
        foreach (var activity in activities.All)
            activity.RewardTable.elements = [.. StreetTasks.Instance.rewards[activity.pays].Select((paid, medal) => new RewardTableElement
            {
                scoreAmount = activity.medals[medal],
                rewards = paid,
            })];
        return activities;

        static void Name<T>(Dictionary<string, T> known) where T : ActivityConfig
        {
            foreach (var (name, activity) in known) activity.Name = name;
        }
    }
}
