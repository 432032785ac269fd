using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Game.Tasks.Points;
using Orvo.Game.Widgets;

namespace Orvo.Game.Tasks;

// Who has never taken a task is told what pays in the streets, and shown the way to the nearest one that he can drive alone.
public partial class TaskManager
{
    private const float SecondsToLookAround = 2, SecondsOfWelcome = 9;

    /// <summary>Metres from which a task's own sign is read, which the marker would cover.</summary>
    private const float SignIsRead = 100;

    private IEnumerator GuideNewcomer()
    {
        while (OwnCar is null || UIObject.instance is not { gameUI.Active: true }) yield return null;
        yield return Wait.Seconds(SecondsToLookAround);
        if (UIObject.instance is not { } hud) yield break;
        hud.NotificationPanel.ShowNotification(LocalizationService.Instance.GetTextByKey("streetsPay"), SecondsOfWelcome, Icon.Flag);
        var marker = hud.AddWaypoint();
        marker.Init(WaypointType.Custom, outline: false, Assets.Load<Sprite>("Markers/Coin"), LocalizationService.Instance.GetTextByKey("firstChallenge"));
        TaskPoint? aim = null;
        while (CurrentTask.Alive() is null)
        {
            if (!IsForOne(aim)) aim = NearestForOne();
            var isWanted = aim is not null && offered is null && gathering is null && OwnCar is { } car && Vector3.Distance(aim.Position, car.Position) > SignIsRead;
            if (marker.Active != isWanted) marker.SetEnabled(isWanted);
            if (isWanted) marker.UpdateWaypoint(aim!.Position + 3 * Vector3.UnitY);
            yield return null;
        }
        FreeRoam.IsNewToStreets = false;
        marker.Object.Destroy();
    }

    // The cheapest car has front drive, and slides nowhere.
    private static bool IsForOne(TaskPoint? point) => point is { Object.Active: true, CurrentTaskConfig: { maxPlayers: 1, IsForSliding: false } };

    private TaskPoint? NearestForOne() => OwnCar is { } car
        ? points.Where(IsForOne).MinBy(point => Vector3.DistanceSquared(point.Position, car.Position))
        : null;
}
