namespace Orvo.Game.Chats;

/// <summary>How long a player waits until he can write again: a moment, and longer when he has written much in a short time.</summary>
/// <param name="between">Seconds after each message.</param>
/// <param name="span">Seconds in which <paramref name="most"/> messages are allowed.</param>
internal sealed class SendPace(float between, float span, int most)
{
    private readonly Queue<double> sent = new(10);

    /// <returns>Seconds to wait after a message that is sent now.</returns>
    public float Note(double now)
    {
        sent.Enqueue(now);
        if (sent.Count > most) sent.Dequeue();
        return sent.Count < most ? between : Math.Max(between, (float)(sent.Peek() + span - now));
    }
}
