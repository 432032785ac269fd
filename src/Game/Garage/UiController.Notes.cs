using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

// What the player is told when he comes home: that there are lessons to learn, and what has waited for him while he was out.
public sealed partial class UiController
{
    private bool hasSeenTasks, hasReadNotes;

    private void TellNotes()
    {
        if (currentScreenID is ScreenId.Tasks or ScreenId.TasksAtStart) hasSeenTasks = true;
        if (currentScreenID != ScreenId.Main || hasReadNotes || !Identity.Now.IsLoaded) return;
        hasReadNotes = true;
        if (!hasSeenTasks && PlayfabController.TS == PlayfabController.Settled && Current<IDailyTasks>.It is { ExistLearningTasks: true })
            Social.Now.Notifications.Push(new Notification(LocalizationService.Instance.GetTextByKey("goToTaskTip"), () => SwitchScreen(ScreenId.Tasks)));
        AnimationManager.instance?.ShowNotificationsFromStack();
    }
}
