namespace Orvo.Game.Chats;

/// <summary>Notices who floods the room: twice as many messages as anybody can type in that time.</summary>
/// <param name="span">Seconds in which <paramref name="most"/> messages are usual.</param>
internal sealed class SpamGuard(float span, int most)
{
    /// <summary>The most seconds by which a message may say it was sent before it arrived.</summary>
    private const double LongestHang = 120;

    /// <summary>When each sender has sent his last messages.</summary>
    private readonly Dictionary<string, List<double>> heard = [];
    private readonly Dictionary<string, double> silentUntil = [];

    /// <summary>Whether the sender has flooded the room and his messages are not shown for now.</summary>
    public bool IsSilenced(string sender, double now) => silentUntil.TryGetValue(sender, out var until) && now < until;

    /// <summary>Counts a message. Who has flooded the room with it is silenced.</summary>
    /// <param name="sentAt">When the sender says he sent it. After a hang, the messages of many seconds arrive at once.</param>
    /// <returns>Whether it is time to report the sender; then his count begins anew.</returns>
    public bool CompletesFlood(string sender, double sentAt, double now)
    {
        if (!heard.TryGetValue(sender, out var times)) heard[sender] = times = [];
        // The sender's own time is not trusted: a message is never newer than its arrival, nor older than the one before.
        sentAt = Math.Max(Math.Min(sentAt, now), Math.Max(now - LongestHang, times.LastOrDefault()));
        times.RemoveAll(time => sentAt - time > span);
        times.Add(sentAt);
        if (times.Count < 2 * most) return false;
        times.Clear();
        silentUntil[sender] = now + span;
        return true;
    }

    /// <summary>Begins the sender's count anew. If he is silenced, he stays so.</summary>
    public void Forget(string sender) => heard.Remove(sender);
}
