using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Progression;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Seasonal;

/// <summary>What earned points for the season's event.</summary>
public enum SeasonPointsSource
{
    /// <summary>Points without a name on the panel, as for following Santa.</summary>
    None,
    ChristmasTree,
    SnowMan,
    Gift,
}

/// <summary>Knows the activities of the season on this map and which of them run, and credits what the player earns with them.</summary>
public sealed class EventActivitiesManager : Component
{
    private const float SendCachedPointsInterval = 10, SecondsOfLimit = 3;

    private readonly RoomClient client = RoomClient.Current;
    private readonly List<BaseEventActivity> activities = [];

    /// <summary>The manager of this map, made when it is first needed.</summary>
    public static EventActivitiesManager Here => Current<EventActivitiesManager>.It ??= new SceneObject("Season").Add<EventActivitiesManager>();

    /// <summary>The map on which the player drives, whose settings the activities use; outside a room the winter's own map.</summary>
    public static Maps Map => RoomClient.Current.Room?.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Detroit_Winter) ?? Maps.Detroit_Winter;

    /// <summary>Points shown to the player since he entered the map.</summary>
    public int CollectedInSession { get; private set; }

    /// <summary>None until the match has a screen.</summary>
    private CommonEventActivitiesUIView? Ui => field.Alive() ?? (field = UIObject.instance.Alive() is { } hud ? CommonEventActivitiesUIView.Make(hud) : null);

    public bool IsActivityStarted(EventActivityType type) => activities.Exists(activity => activity.Type == type && activity.Object.Active);

    /// <summary>Starts an activity for all players. The room's properties name it, so whoever comes later finds it running.</summary>
    public void Activate(EventActivityType type)
    {
        if (IsActivityStarted(type)) Log.Warn($"Activity {type} has already started");
        else client.Room?.SetProperty(KeyOf(type), RoomMoment.At(client.ServerTime));
    }

    public void DeActivate(EventActivityType type)
    {
        if (StartOf(type) is not null) client.Room!.SetProperty(KeyOf(type), null);
    }

    /// <summary>When an activity was started for all players, by the room's clock; null if it was not.</summary>
    public double? StartOf(EventActivityType type) => RoomMoment.Read(client.Room?.Properties.Get<string>(KeyOf(type)));

    /// <summary>Shows the player what he has earned, and credits it. Nothing is lost when the server does not answer, nor when he leaves the map.</summary>
    public void AddSeasonPoints(int amount, SeasonPointsSource source)
    {
        var before = Worth(Earnings.Now.EventPoints);
        Earnings.Now.AddEventPoints(amount);
        var shown = Worth(Earnings.Now.EventPoints) - before;
        CollectedInSession += shown;
        if (Ui is not { } ui) return;
        ui.UpdateCollectedSeasonPointsInSession(CollectedInSession);
        if (shown > 0) ui.NotifySeasonPointsCollected(shown, source);
        else UIObject.instance!.NotificationPanel.ShowUniqueNotification(LocalizationService.Instance.GetTextByKey("dailyLimitReached"), SecondsOfLimit, Icon.Star);
    }

    internal void Add(BaseEventActivity activity)
    {
        activities.Add(activity);
        Show(activity);
    }

    protected override void OnWake()
    {
        // Puts the count of points on the driving screen.
        _ = Ui;
        Probes.Add("season.points", () => CollectedInSession);
        client.RoomPropertiesChanged += Hear;
        StartRoutine(SendPoints());
    }

    protected override void OnDestroyed()
    {
        client.RoomPropertiesChanged -= Hear;
        Earnings.Now.Send().ByItself();
    }

    private static string KeyOf(EventActivityType type) => $"activity{type}";

    /// <summary>
    /// What the server will credit for points that it does not have yet. It rounds each sum that it is told, and credits only so many a day.
    /// </summary>
    private static int Worth((int Underway, int Next) points)
    {
        var vip = Passes.Now.RunningVip;
        var worth = vip is null ? points.Underway + points.Next : vip.EventPointsFor(points.Underway) + vip.EventPointsFor(points.Next);
        if (EventService.IsEventActive) EventService.CanEarnPoints(worth, out worth);
        return worth;
    }

    private static IEnumerator SendPoints()
    {
        while (true)
        {
            yield return Wait.RealSeconds(SendCachedPointsInterval);
            if (Earnings.Now.EventPoints is not (0, 0)) Earnings.Now.Send().ByItself();
        }
    }

    private void Hear(PropertyTable changes)
    {
        foreach (var activity in activities)
            if (changes.ContainsKey(KeyOf(activity.Type))) Show(activity);
    }

    private void Show(BaseEventActivity activity) => activity.Object.Active = activity.ActivateOnStart || StartOf(activity.Type) is not null;
}
