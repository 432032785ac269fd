namespace Orvo.Game.Chats;

/// <summary>Notices who floods the room: twice as many messages as anybody can type in that time.</summary>
/// <param name="span">Seconds in which <paramref name="most"/> messages are usual.</param>
internal sealed class SpamGuard(float span, int most)
{
    private const double LongestHang = 120;

    private readonly Dictionary<string, List<double>> heard = [];
    private readonly Dictionary<string, double> silentUntil = [];

    /// <summary>He has flooded the room, and nobody reads what he writes for as long as that is counted.</summary>
    public bool IsSilenced(string sender, double now) => silentUntil.TryGetValue(sender, out var until) && now < until;

    /// <param name="sentAt">After a hang much of what was said over a while arrives at once.</param>
    /// <returns>Whether it is time to report the sender; then his count begins anew.</returns>
    public bool IsFlood(string sender, double sentAt, double now)
    {
        if (!heard.TryGetValue(sender, out var times)) heard[sender] = times = [];
        // Words arrive in the order in which they were said: none is older than the one before it, whatever its sender says.
        sentAt = Math.Max(sentAt, Math.Max(now - LongestHang, times.LastOrDefault()));
        times.RemoveAll(time => sentAt - time > span);
        times.Add(sentAt);
        if (times.Count < 2 * most) return false;
        times.Clear();
        silentUntil[sender] = now + span;
        return true;
    }

    public void Forget(string sender) => heard.Remove(sender);
}
