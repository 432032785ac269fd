using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Rooms;

namespace Orvo.Game.Widgets;

/// <summary>
/// What lies over all screens: a message for some seconds, a bar at the bottom that leads somewhere when it is tapped, and the waiting sign.
/// Every scene with screens has one.
/// </summary>
public partial class AnimationManager : Component
{
    private const float MessageSeconds = 4;
    private const float LostSignInSeconds = 10;

    private IDisposable? popUpEnd;
    private double popUpSince;
    /// <summary>Since when the message waits for somebody to read it, by <see cref="Clock.RealTime"/>; below 0 for usual messages.</summary>
    private double unreadSince = -1;
    private Routine? popUpWaits;
    private Action? noteAction;
    /// <summary>Whether the note is shown.</summary>
    private bool check;
    /// <summary>ShowLoadingBar has switched the waiting sign on.</summary>
    private bool isLoading;
    /// <summary>How many callers of ShowWaiting wait. The sign is on for them, too.</summary>
    private int waiting;

    /// <summary>Whether the waiting sign lies over everything until an answer has come.</summary>
    public static bool IsWaiting => instance is { waiting: > 0 };

    public static AnimationManager? instance => Current<AnimationManager>.It ??= Scenes.First<AnimationManager>();

    private bool IsUnread => Devices.LastUse <= unreadSince;

    /// <summary>Shows a message in place of the one before.</summary>
    public void ShowPopUpMessage(string text, float duration = MessageSeconds)
    {
        // The player is still away, and the first message tells the reason for those that follow it.
        if (IsUnread) return;
        popUpWaits?.Stop();
        (popUpText.Text, popUpSince) = (text, Clock.Time);
        if (!popUp.Object.Active) popUp.SlideIn(0, 40, Theme.Quick);
        popUp.FadeIn(Theme.Quick);
        popUpEnd?.Dispose();
        popUpEnd = After(duration, PopUpOff);
    }

    /// <summary>Shows a message to somebody who may be away: its seconds begin when he touches mouse, keys or gamepad.</summary>
    public void ShowOnReturn(string text)
    {
        unreadSince = -1;
        ShowPopUpMessage(text);
        popUpEnd!.Dispose();
        unreadSince = Clock.RealTime;
        popUpWaits = StartRoutine(AwaitReader());
    }

    /// <summary>Tells the player that something can't be done, and why.</summary>
    public static void ShowRefusal(string reason, float duration = MessageSeconds)
    {
        instance?.ShowPopUpMessage(reason, duration);
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.errorClip);
    }

    public void PopUpOff()
    {
        popUpEnd?.Dispose();
        if (popUp.Object.Active) popUp.FadeOut(Theme.Quick);
    }

    /// <summary>
    /// Shows the waiting sign until the returned object is disposed: <c>using (AnimationManager.ShowWaiting()) await ...</c>. If several callers wait, it
    /// stays until the last of them is done.
    /// </summary>
    public static IDisposable ShowWaiting() => new Waiting(instance);

    public void ShowLoadingBar(bool state) => ShowLoadingBar(state, null);

    /// <param name="text">None for the usual text with its sign; an empty one shows neither. Any other stands beside the sign only if that was shown before.</param>
    public void ShowLoadingBar(bool state, string? text, bool showCancelButton = false)
    {
        if (string.IsNullOrEmpty(text)) loadingBarIcon.Object.Active = text is null;
        loadingBarText.Text = text ?? LocalizationService.Instance.GetTextByKey("wait");
        loadingBarText.Object.Active = loadingBarText.Text.Length > 0;
        isLoading = state;
        loadingBar.Object.Active = isLoading || waiting > 0;
        cancelButton.Object.Active = showCancelButton;
    }

    /// <summary>Takes the latest notification from the stack and shows it at the bottom. With none left, or the shown one once more, the bar closes.</summary>
    public void ShowNotificationsFromStack()
    {
        if (!Social.Now.Notifications.TryPop(out var notification))
        {
            CloseNotification();
            return;
        }
        SoundManager.instance?.NewNotification();
        if (check && notification.message == bottomNote.Text)
        {
            CloseNotification();
            return;
        }
        if (string.IsNullOrEmpty(notification.message)) return;
        bottomNote.Text = notification.message;
        noteAction = notification.action;
        if (check) return;
        check = true;
        noteBar.SlideIn(0, -40, Theme.Calm);
        noteBar.FadeIn();
    }

    protected override void OnWake() => Current<AnimationManager>.It = this;

    protected override void OnStart()
    {
        if (Identity.Now.IsLoaded && Current<IBackendSession>.It is { IsSignedIn: false, accountBanned: false, IsElsewhere: false })
        {
            ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("notLoggedIn"), LostSignInSeconds);
            RoomClient.Current.Disconnect();
            Log.Info("The sign-in was lost; the room is left.");
        }
        Current<IGarageScreens>.It?.Switched.Add(this, OnScreenSwitched);
    }

    private void Cancel()
    {
        ShowLoadingBar(false);
        SoundManager.instance?.BackButtonClick();
    }

    private IEnumerator AwaitReader()
    {
        while (IsUnread) yield return null;
        popUpEnd = After(MessageSeconds, PopUpOff);
    }

    private void OnScreenSwitched(int newScreenId, int prevScreenId)
    {
        // A message that came just before a screen opened belongs to that screen, and stays.
        const float OnTheWay = 0.5f;
        if (Clock.Time - popUpSince > OnTheWay && !IsUnread) PopUpOff();
        if (prevScreenId == ScreenId.Main && newScreenId != ScreenId.Main) CloseNotification();
    }

    private void AnswerNote()
    {
        CloseNotification();
        noteAction?.Invoke();
    }

    private void CloseNotification()
    {
        if (!check) return;
        check = false;
        if (noteBar.Object.Active) noteBar.FadeOut(Theme.Quick);
    }

    private sealed class Waiting : IDisposable
    {
        private AnimationManager? overlays;

        public Waiting(AnimationManager? overlays)
        {
            this.overlays = overlays;
            Count(1);
        }

        public void Dispose()
        {
            Count(-1);
            overlays = null;
        }

        private void Count(int change)
        {
            // The scene may have ended, and its sign with it.
            if (overlays.Alive() is not { } shown) return;
            shown.waiting += change;
            // Brings the sign up to date: in spite of the "false" it is on while somebody waits.
            if (!shown.isLoading) shown.ShowLoadingBar(false);
        }
    }
}
