namespace Orvo.Online.Rooms;

// Answers to other players. The service counts them as this client's own messages, so nobody may make it send more of them than a player needs.
public sealed partial class RoomClient
{
    /// <summary>Seconds before the same player gets another answer to the same question.</summary>
    private const double BetweenAnswers = 1;

    private readonly Dictionary<(string Asker, object Question), NextAnswer> nextAnswers = [];
    private readonly List<Action> due = [];

    /// <summary>
    /// A player has joined: time to tell him what he doesn't hear from the calls that the room keeps for latecomers. If he joins again and again, this
    /// comes a little later.
    /// </summary>
    public event Action<RoomPlayer>? NewcomerWaits;

    /// <summary>When a player can get the next answer to his question, and the answer that waits for that moment.</summary>
    private sealed class NextAnswer(double at)
    {
        public double At { get; set; } = at;
        public Action? Waiting { get; set; }
    }

    /// <summary>
    /// Gives a player an answer that he asked for or made necessary: at once, but the same one only once a second. An answer that comes too soon
    /// waits for that moment; of several that wait, only the last is given.
    /// </summary>
    /// <param name="question">Names the question. Those with an equal one share an answer.</param>
    public void Answer(RoomPlayer asker, object question, Action answer)
    {
        var key = (asker.UserId, question);
        if (asker.IsLocal) answer();
        else if (nextAnswers.TryGetValue(key, out var next)) next.Waiting = answer;
        else
        {
            nextAnswers[key] = new NextAnswer(ServerClock.Local + BetweenAnswers);
            answer();
        }
    }

    private void GiveAnswers()
    {
        if (nextAnswers.Count == 0 || Paused) return;
        var now = ServerClock.Local;
        foreach (var (key, next) in nextAnswers)
        {
            if (next.At > now) continue;
            if (next.Waiting is { } answer) due.Add(answer);
            else nextAnswers.Remove(key);
            (next.At, next.Waiting) = (now + BetweenAnswers, null);
        }
        foreach (var answer in due) Safely(answer);
        due.Clear();
    }

    private void Welcome(RoomPlayer newcomer)
    {
        PlayerArrived?.Invoke(newcomer);
        Answer(newcomer, nameof(NewcomerWaits), () =>
        {
            if (Room?.Players.Contains(newcomer) == true) NewcomerWaits?.Invoke(newcomer);
        });
    }
}
