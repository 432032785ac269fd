using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Game.Tasks.Deliveries;
using Orvo.Game.Tasks.Points;
using Orvo.Game.Tasks.Records;
using Orvo.Game.Widgets;

namespace Orvo.Game.Tasks;

// A marker that leads the player. If he has come to the map for a certain thing, it leads there first. After that, while he stands about, it leads to
// the nearest task that he can drive alone and has not won gold in yet. If he has never taken a task, he is told what pays in the streets, and is led
// while he drives, too.
public partial class TaskManager
{
    private const float SecondsToLookAround = 2, SecondsOfWelcome = 9, SecondsBetweenLooks = 0.5f;

    /// <summary>Metres from which a task's own sign is read, which the marker would cover.</summary>
    private const float MetresToReadSign = 100;

    /// <summary>Metres from his destination at which the player has reached it.</summary>
    private const float MetresToArrive = 30;

    /// <summary>What the player has come to this map for, until he has been there.</summary>
    public (Vector3 Place, string Name)? Destination { get; set; }

    private IEnumerator GuideToTasks()
    {
        while (OwnCar is null || UIObject.instance is not { gameUI.Active: true }) yield return null;
        yield return Wait.Seconds(SecondsToLookAround);
        if (UIObject.instance is not { } hud) yield break;
        if (FreeRoam.IsNewToStreets) hud.NotificationPanel.ShowNotification(Say("streetsPay"), SecondsOfWelcome, Icon.Flag, controller: new Notice(this, Say("streetsPay"), SecondsOfWelcome));
        var marker = hud.AddWaypoint();
        marker.Init(WaypointType.Custom, outline: false);
        TaskPoint? aim = null;
        string? shown = null;
        while (true)
        {
            if (FreeRoam.IsNewToStreets && CurrentTask.Alive() is not null) FreeRoam.IsNewToStreets = false;
            if (IsNear(Destination?.Place, MetresToArrive)) Destination = null;
            var isLedToTask = Destination is null && IsLocalPlayerFree() && ownPoint is null && (FreeRoam.IsNewToStreets || StandsAbout && !HasOffer(hud));
            // The task is forgotten, as the player may stop elsewhere the next time, where another one is the nearest.
            if (!isLedToTask) aim = null;
            else if (!IsForOne(aim)) aim = NearestForOne();
            var goal = aim is null ? Destination : (aim.Position, LocalizationService.Instance.GetTextByKey("firstChallenge"));
            var isWanted = goal is not null && IsLocalPlayerFree() && !IsNear(aim?.Position, MetresToReadSign);
            if (marker.Active != isWanted) marker.SetEnabled(isWanted);
            if (isWanted)
            {
                var (place, name) = goal!.Value;
                if (shown != name) marker.SetType(WaypointType.Custom, Assets.Load<Sprite>("Markers/Coin"), name);
                shown = name;
                marker.UpdateWaypoint(place + 3 * Vector3.UnitY);
            }
            yield return goal is null ? Wait.Seconds(SecondsBetweenLooks) : null;
        }
    }

    private static bool IsNear(Vector3? place, float metres) => place is { } there && OwnCar is { } car && Vector3.Distance(there, car.Position) <= metres;

    // Whether the player's car stands and he sits in it, but not to show it to others.
    private static bool StandsAbout => !EyesOnRoad.Are && Current<IMatchPeople>.It?.IsDriving != false && UIObject.instance?.congregationMode is not { IsEnabled: true };

    // Whether the screen already offers something to do where the player is.
    private static bool HasOffer(UIObject hud)
    {
        for (var i = 0; i < hud.activityUI.Transform.ChildCount; i++)
            if (hud.activityUI.Transform.Child(i).Object.Active) return true;
        return false;
    }

    // No sliding, as the cheapest car has front drive; and no delivery, as it keeps no medal and would be offered for ever.
    private static bool IsForOne(TaskPoint? point) => point is { Object.Active: true, CurrentTaskConfig: { maxPlayers: 1, IsForSliding: false } and not DeliveryTaskConfig and var task }
        && !RecordsManager.HasMedal(task.TaskRecordsKey, Medal.Gold);

    private TaskPoint? NearestForOne() => OwnCar is { } car
        ? points.Where(IsForOne).MinBy(point => Vector3.DistanceSquared(point.Position, car.Position))
        : null;
}
