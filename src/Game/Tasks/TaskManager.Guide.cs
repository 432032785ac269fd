using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Game.Tasks.Points;
using Orvo.Game.Tasks.Records;
using Orvo.Game.Widgets;

namespace Orvo.Game.Tasks;

// Who stands about is shown the way to the nearest task that he can drive alone and has not won yet. Who has never taken one is told what pays in the streets,
// and led there while he drives, too.
public partial class TaskManager
{
    private const float SecondsToLookAround = 2, SecondsOfWelcome = 9, SecondsBetweenLooks = 0.5f;

    /// <summary>Metres from which a task's own sign is read, which the marker would cover.</summary>
    private const float SignIsRead = 100;

    private IEnumerator GuideToTasks()
    {
        while (OwnCar is null || UIObject.instance is not { gameUI.Active: true }) yield return null;
        yield return Wait.Seconds(SecondsToLookAround);
        if (UIObject.instance is not { } hud) yield break;
        if (FreeRoam.IsNewToStreets) hud.NotificationPanel.ShowNotification(Welcome.Words, SecondsOfWelcome, Icon.Flag, controller: new Welcome(this));
        var marker = hud.AddWaypoint();
        marker.Init(WaypointType.Custom, outline: false, Assets.Load<Sprite>("Markers/Coin"), LocalizationService.Instance.GetTextByKey("firstChallenge"));
        TaskPoint? aim = null;
        while (true)
        {
            if (FreeRoam.IsNewToStreets && CurrentTask.Alive() is not null) FreeRoam.IsNewToStreets = false;
            var isLed = IsLocalPlayerFree() && offered is null && (FreeRoam.IsNewToStreets || StandsAbout && !HasOffer(hud));
            // He stops elsewhere the next time.
            if (!isLed) aim = null;
            else if (!IsForOne(aim)) aim = NearestForOne();
            var isWanted = aim is not null && OwnCar is { } car && Vector3.Distance(aim.Position, car.Position) > SignIsRead;
            if (marker.Active != isWanted) marker.SetEnabled(isWanted);
            if (isWanted) marker.UpdateWaypoint(aim!.Position + 3 * Vector3.UnitY);
            yield return aim is null ? Wait.Seconds(SecondsBetweenLooks) : null;
        }
    }

    /// <summary>Whoever takes a task has understood, and has other things to read.</summary>
    private sealed class Welcome(TaskManager tasks) : IExternalNotificationController
    {
        private double? end;

        public static string Words => LocalizationService.Instance.GetTextByKey("streetsPay");

        public bool IsNotificationActive() => Clock.Time < (end ??= Clock.Time + SecondsOfWelcome) && tasks.CurrentTask.Alive() is null;

        public string GetText() => Words;

        public Wait? CreateAwaiter() => null;
    }

    private static bool StandsAbout => !EyesOnRoad.Are && Current<IMatchPeople>.It?.IsDriving != false && UIObject.instance?.congregationMode is not { IsEnabled: true };

    // Beside him is something to do already.
    private static bool HasOffer(UIObject hud)
    {
        for (var i = 0; i < hud.activityUI.Transform.ChildCount; i++)
            if (hud.activityUI.Transform.Child(i).Object.Active) return true;
        return false;
    }

    // The cheapest car has front drive, and slides nowhere.
    private static bool IsForOne(TaskPoint? point) => point is { Object.Active: true, CurrentTaskConfig: { maxPlayers: 1, IsForSliding: false } task }
        && !RecordsManager.HasMedal(task.TaskRecordsKey, Medal.Gold);

    private TaskPoint? NearestForOne() => OwnCar is { } car
        ? points.Where(IsForOne).MinBy(point => Vector3.DistanceSquared(point.Position, car.Position))
        : null;
}
