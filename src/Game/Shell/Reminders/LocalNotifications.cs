using Orvo.Game.Base;

namespace Orvo.Game.Shell.Reminders;

/// <summary>
/// Messages that wait for their time while the game runs; each start of the game plans them anew. A player who stays away for days gets none, because
/// no desktop keeps them for a program that has ended.
/// </summary>
public sealed class LocalNotifications
{
    public const int None = -1;

    private readonly Dictionary<int, LocalNotification> waiting = [];
    private int last = None;

    public IReadOnlyCollection<LocalNotification> Waiting => waiting.Values;

    /// <summary>Answers with the number that cancels it.</summary>
    public int Schedule(LocalNotification notification)
    {
        waiting.Add(++last, notification);
        return last;
    }

    public void Cancel(int id) => waiting.Remove(id);

    public void CancelAll() => waiting.Clear();

    /// <summary>Takes out those whose time has come.</summary>
    public List<LocalNotification> TakeDue(DateTime now)
    {
        List<LocalNotification> due = [];
        foreach (var (id, notification) in waiting)
        {
            if (notification.FireTime > now) continue;
            due.Add(notification);
            waiting.Remove(id);
        }
        return due;
    }
}

/// <param name="FireTime">UTC.</param>
/// <param name="Screen">The garage's screen on which the player finds what the message tells of.</param>
public sealed record LocalNotification(string Title, string Text, DateTime FireTime, int Screen = ScreenId.None);
