namespace Orvo.Online.Rooms;

// What others make this client say. To the service these are its own words, so nobody can ask for more of them than a player needs.
public sealed partial class RoomClient
{
    /// <summary>Seconds until somebody is answered the same once more.</summary>
    private const double BetweenAnswers = 1;

    private readonly Dictionary<(string Asker, object Question), Turn> turns = [];
    private readonly List<Action> due = [];

    /// <summary>Somebody has come, and waits to be told what no kept call tells him. Who comes again and again waits for it a little.</summary>
    public event Action<RoomPlayer>? NewcomerWaits;

    /// <summary>When somebody can be answered again, and what he is told then.</summary>
    private sealed class Turn(double at)
    {
        public double At { get; set; } = at;
        public Action? Waiting { get; set; }
    }

    /// <summary>
    /// Says what somebody has asked for or made necessary. It is said at once, but no more than once a second for each player: what comes too soon
    /// is said then, and of several answers the last.
    /// </summary>
    /// <param name="question">Equal for all that one answer is enough for.</param>
    public void Answer(RoomPlayer asker, object question, Action answer)
    {
        var key = (asker.UserId, question);
        if (asker.IsLocal) answer();
        else if (turns.TryGetValue(key, out var turn)) turn.Waiting = answer;
        else
        {
            turns[key] = new Turn(ServerClock.Local + BetweenAnswers);
            answer();
        }
    }

    private void GiveAnswers()
    {
        if (turns.Count == 0 || Paused) return;
        var now = ServerClock.Local;
        foreach (var (key, turn) in turns)
        {
            if (turn.At > now) continue;
            if (turn.Waiting is { } answer) due.Add(answer);
            else turns.Remove(key);
            (turn.At, turn.Waiting) = (now + BetweenAnswers, null);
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
