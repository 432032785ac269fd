/*
 * Plans reminders as waiting messages and tells each one when its time comes. Signing in or
 * changing the language plans everything anew through RegisterPushNotifications, while a change of
 * one membership goes through Renew for that kind alone. Renew asks IsOn and TimeOf whether and
 * when to remind, and Schedule hands the finished message to the service. OnFrame takes out what
 * is due and passes it to Tell, which picks a desktop note, a pop-up or the garage's stack of
 * notifications.
 */
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;

namespace Orvo.Game.Shell.Reminders;

/// <summary>What a player is reminded of, each switched by the server.</summary>
public enum Reminder
{
    Absence,
    DailyReward,
    Vip,
    Club,
    Event,
    RacePass,
    ClanSeason,
}

/// <summary>
/// Reminds the player of what waits for him or runs out, outside the game while he does something else, and in it otherwise. Beginners are left
/// in peace.
/// </summary>
public sealed class NotificationManager : MonoSingleton<NotificationManager>
{
    /// <summary>Up to this level of his career a player counts as a beginner.</summary>
    private const int LastQuietLevel = 3;
    private const int HourOfDailyReward = 16;
    /// <summary>
    /// The texts for absence have keys numbered from 0, so this must match how many of them the
    /// localization holds.
    /// </summary>
    private const int AbsenceTexts = 4;
    private const float SecondsBetweenLooks = 1;

    private readonly LocalNotifications service = new();
    // The numbers of the messages that wait, except for those about absence, which are only planned anew together with all others.
    private readonly Dictionary<Reminder, int> planned = [];
    private double nextLook;

    /// <summary>
    /// A live view that includes the messages about absence; it shrinks as messages are told or
    /// cancelled.
    /// </summary>
    public IReadOnlyCollection<LocalNotification> Planned => service.Waiting;

    /// <summary>16:00 UTC: today if the reward can be taken and that hour is still to come, else tomorrow.</summary>
    public static DateTime DailyRewardTime(DateTime now, bool waits)
    {
        // At 10:00 with a reward waiting this gives 16:00 today; at 16:00 sharp, or once the
        // reward is taken, it gives 16:00 tomorrow.
        var today = now.Date.AddHours(HourOfDailyReward);
        return waits && today > now ? today : today.AddDays(1);
    }

    /// <summary>Plans everything anew.</summary>
    public void RegisterPushNotifications()
    {
        // This also removes the messages about absence, whose numbers are not kept. Without it
        // each new planning would add another set of them.
        service.CancelAll();
        planned.Clear();
        foreach (var kind in Enum.GetValues<Reminder>()) Renew(kind);
    }

    /// <summary>Something that a reminder depends on has changed: the reward was taken, a membership was bought.</summary>
    public void Renew(Reminder kind)
    {
        // Cancelling comes before every check below, so a reminder that no longer applies
        // disappears even if no new one follows. The number may belong to a message already told;
        // cancelling that does nothing.
        if (planned.Remove(kind, out var old)) service.Cancel(old);
        // Level 3 is still quiet, level 4 is not. The level is read when planning, not when a
        // message falls due.
        if (Passes.Now.CareerLevel <= LastQuietLevel) return;
        var switches = RemoteConfigProvider.GetConfig<PushNotificationConfig>();
        if (kind == Reminder.Absence)
        {
            RemindOfAbsence(switches);
            return;
        }
        var now = DateTime.UtcNow;
        // A time already past is dropped, or the next look would tell it at once. If a pass ends
        // in 10 hours and the lead is 24, its time was 14 hours ago and nothing is planned.
        if (!IsOn(kind, switches) || TimeOf(kind, now) is not { } time || time <= now) return;
        var (title, text) = Texts(kind);
        planned[kind] = Schedule(kind, title, text, time);
    }

    protected override void OnWake()
    {
        base.OnWake();
        Identity.Loaded.Add(this, RegisterPushNotifications);
        // Waiting messages hold text that is already translated, so a new language means planning
        // them again.
        LocalizationService.Instance.OnChangeLocalization.Add(this, RegisterPushNotifications);
        Passes.VipChanged.Add(this, () => Renew(Reminder.Vip));
        Passes.MembershipChanged.Add(this, () => Renew(Reminder.Club));
    }

    protected override void OnFrame()
    {
        if (Clock.RealTime < nextLook) return;
        nextLook = Clock.RealTime + SecondsBetweenLooks;
        if (service.Waiting.Count == 0) return;
        // Due messages leave the service before they are told, so none is told twice. One can come
        // about a second late.
        foreach (var due in service.TakeDue(DateTime.UtcNow)) Tell(due);
    }

    private static void Tell(LocalNotification notification)
    {
        // The desktop note is tried only while the game lacks focus. If it cannot be shown, the
        // message falls through to the ways inside the game.
        if (!App.HasFocus && DesktopNotes.Show(notification.Title, notification.Text)) return;
        if (Current<IGarageScreens>.It is not { } garage)
        {
            // On the road the player has other things to do, so the message goes by itself.
            AnimationManager.instance?.ShowPopUpMessage(notification.Text);
            return;
        }
        // The action runs when the player follows the message: it reports the translated title and
        // opens the matching screen. A message about absence has no screen, so it leaves the
        // player where he is.
        Social.Now.Notifications.Push(new Notification(notification.Text, () =>
        {
            FirebaseManager.Instance.OnOpened(notification.Title);
            if (notification.Screen != ScreenId.None) garage.SwitchScreen(notification.Screen);
        }));
        AnimationManager.instance?.ShowNotificationsFromStack();
    }

    private static int ScreenOf(Reminder kind) => kind switch
    {
        Reminder.DailyReward => ScreenId.DailyReward,
        Reminder.Vip => ScreenId.Vip,
        Reminder.Club => ScreenId.ClubMembership,
        Reminder.Event => ScreenId.EventPass,
        Reminder.RacePass => ScreenId.RacePass,
        Reminder.ClanSeason => ScreenId.Clan,
        _ => ScreenId.None,
    };

    /// <summary>
    /// These are keys, which Schedule translates. The last case stands for the clan season, as
    /// Absence never gets here; a new kind of reminder needs its own case here, in IsOn and in
    /// TimeOf, or it is treated as a clan season.
    /// </summary>
    private static (string Title, string Text) Texts(Reminder kind) => kind switch
    {
        Reminder.DailyReward => ("NotificationTitle", "NotificationMessageDailyReward"),
        Reminder.Vip => ("VipEndsNotificationTitle", "VipEndsNotificationText"),
        Reminder.Club => ("ClubEndsNotificationTitle", "ClubEndsNotificationText"),
        Reminder.Event => ("EventEndsNotificationTitle", "EventEndsNotificationText"),
        Reminder.RacePass => ("BpEndsNotificationTitle", "BpEndsNotificationText"),
        _ => ("ClanSeasonEndsNotificationTitle", "ClanSeasonEndsNotificationText"),
    };

    /// <summary>
    /// Without settings from the server every kind counts as switched on.
    /// </summary>
    private static bool IsOn(Reminder kind, PushNotificationConfig? switches) => switches is null || kind switch
    {
        Reminder.DailyReward => switches.dailyRewardEnabled,
        Reminder.Vip => switches.vipEnabled,
        Reminder.Club => switches.clubEnabled,
        Reminder.Event => switches.eventEnabled,
        Reminder.RacePass => switches.bpEnabled,
        _ => switches.clanSeasonEnabled,
    };

    /// <summary>None while there is nothing to remind of.</summary>
    private static DateTime? TimeOf(Reminder kind, DateTime now)
    {
        var settings = OrvoSettings.Instance;
        // Apart from the daily reward, each time is an end minus its lead in hours, and a missing
        // end yields null. For the race pass, comparisons with an unreadable date are false, so
        // such a season is passed over; if none is running, the default pair has a null End. The
        // clan season is checked for being active before its period is read.
        return kind switch
        {
            Reminder.DailyReward => DailyRewardTime(now, Bonuses.Now.DailyRewardsTaken is { canRecieved: true }),
            Reminder.Vip => Passes.Now.VipEnd?.AddHours(-settings.vipEndsBeforeInHours),
            Reminder.Club => Passes.Now.Membership is { status: true } club ? IsoDate.Read(club.dateTo)?.AddHours(-settings.clubEndsBeforeInHours) : null,
            Reminder.Event => Passes.Now.RunningEvent?.EndDate.AddHours(-settings.eventEndsBeforeInHours),
            Reminder.RacePass => Passes.Now.RacePassSeasons.Select(static season => (Start: IsoDate.Read(season.startDate), End: IsoDate.Read(season.endDate)))
                .FirstOrDefault(season => season.Start <= now && season.End > now).End?.AddHours(-settings.bpEndsBeforeInHours),
            _ => SocialServices.Now.Season is { IsSeasonActive.CurrentValue: true } clans
                ? clans.CurrentSeason.CurrentValue!.Period.EndDate.AddHours(-settings.clanSeasonEndsBeforeInHours) : null,
        };
    }

    /// <summary>
    /// Days count from the moment of planning, so planning anew starts them again. Each message
    /// draws its text independently, so two may say the same.
    /// </summary>
    private void RemindOfAbsence(PushNotificationConfig? switches)
    {
        var settings = OrvoSettings.Instance;
        ReadOnlySpan<(int Days, bool IsOn)> reminders =
        [
            (settings.firstNotifyInDays, switches?.playerAbsence1Enabled ?? true),
            (settings.secondNotifyInDays, switches?.playerAbsence2Enabled ?? true),
            (settings.thridNotifyInDays, switches?.playerAbsence3Enabled ?? true),
            (settings.fourthNotifyInDays, switches?.playerAbsence4Enabled ?? true),
        ];
        foreach (var (days, isOn) in reminders)
            if (isOn) Schedule(Reminder.Absence, "NotificationTitle", $"NotificationMessage{Draw.Int(0, AbsenceTexts)}", DateTime.UtcNow.AddDays(days));
    }

    /// <summary>
    /// Answers with the service's number, which Renew keeps for cancelling and RemindOfAbsence lets
    /// go.
    /// </summary>
    private int Schedule(Reminder kind, string title, string text, DateTime time)
    {
        var texts = LocalizationService.Instance;
        return service.Schedule(new LocalNotification(texts.GetTextByKey(title), texts.GetTextByKey(text), time, ScreenOf(kind)));
    }
}
