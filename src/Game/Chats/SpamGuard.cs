namespace Orvo.Game.Chats;

/// <summary>Notices who floods the room: twice as many messages as anybody can type in that time.</summary>
/// <param name="span">Seconds in which <paramref name="most"/> messages are usual.</param>
internal sealed class SpamGuard(float span, int most)
{
    private readonly Dictionary<string, List<double>> heard = [];

    /// <returns>Whether it is time to report the sender; then his count begins anew.</returns>
    public bool IsFlood(string sender, double now)
    {
        if (!heard.TryGetValue(sender, out var times)) heard[sender] = times = [];
        times.RemoveAll(time => time < now - span || time > now);
        times.Add(now);
        if (times.Count < 2 * most) return false;
        times.Clear();
        return true;
    }

    public void Forget(string sender) => heard.Remove(sender);
}
