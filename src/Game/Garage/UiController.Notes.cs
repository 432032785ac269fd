using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Training;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;

namespace Orvo.Game.Garage;

// What the player is told when he comes home: that there are lessons to learn, and what has waited for him while he was out.
public sealed partial class UiController
{
    private bool hasLookedForNews;

    private static string SeenLessons => Identity.Own("seenLessons");

    private void TellNotes()
    {
        if (currentScreenID != ScreenId.Main || !Identity.Now.IsLoaded) return;
        var hasJustCome = !hasLookedForNews;
        if (hasJustCome)
        {
            hasLookedForNews = true;
            var seen = Store.Main.Get<string[]>(SeenLessons) ?? [];
            // Not while the player is still led through his first steps: they come first.
            if (Identity.Now.TutorialStep == PlayfabController.Settled && LearningController.StoredStep == LearningStep.None
                && Journal.Now.Lessons.Any(lesson => !seen.Contains(lesson.Id)))
                Social.Now.Notifications.Push(new Notification(LocalizationService.Instance.GetTextByKey("goToTaskTip"), () => SwitchScreen(ScreenId.Tasks)));
        }
        // Also what came while another screen was open.
        if (Social.Now.Notifications.Count > 0) AnimationManager.instance?.ShowNotificationsFromStack();
        // Comes last: the answer may be there at once, and the other notes would take its place before anybody has read it.
        if (hasJustCome) TellPopularity().ByItself();
    }

    private async Task TellPopularity()
    {
        try
        {
            if (await LikeBank.Now.Load() && !IsDestroyed && currentScreenID == ScreenId.Main) AnimationManager.instance?.ShowNotificationsFromStack();
        }
        catch (BackendException problem)
        {
            Log.Info($"How popular the player is will be read later: {problem.Message}");
        }
    }
}
