namespace Orvo.Online.Rooms;

/// <summary>The service's time, told from its answers: the quickest answer of the last ones is the most exact.</summary>
internal sealed class ServerClock
{
    private const int Remembered = 8;

    /// <summary>Seconds. Two readings of one service's time never differ by so much.</summary>
    private const double OtherClock = 5;
    private readonly Lock guard = new();
    private readonly Queue<(double RoundTrip, double Offset)> answers = new();
    private double offset = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() / 1000.0 - Local;
    private double latest;

    /// <summary>Seconds of this computer's own steady clock.</summary>
    public static double Local => Rounds.Current.Now;

    /// <summary>
    /// Seconds since 1970 by the service's clock. It may stand still for a moment, but steps back only at a service whose clock is far behind the last one's.
    /// </summary>
    public double Now
    {
        get
        {
            lock (guard) return latest = Math.Max(latest, Local + offset);
        }
    }

    /// <summary>Seconds that a question and its answer took, at best.</summary>
    public double RoundTrip { get; private set; }

    /// <summary>Takes over the time of a service that this client has just met, or met again after a drop.</summary>
    public void Meet(double serviceTime)
    {
        lock (guard)
        {
            // Answers to this client's questions are more exact.
            if (answers.Count > 0) return;
            offset = serviceTime - Local;
            if (latest - serviceTime > OtherClock) latest = 0;
        }
    }

    /// <summary>Forgets the answers of a service whose connection has ended: the next one may have another clock.</summary>
    public void Forget()
    {
        lock (guard) answers.Clear();
    }

    /// <param name="asked">When the question was sent, by the <see cref="Local"/> clock.</param>
    public void Hear(double asked, double serviceTime)
    {
        lock (guard)
        {
            var roundTrip = Local - asked;
            answers.Enqueue((roundTrip, serviceTime + roundTrip / 2 - Local));
            if (answers.Count > Remembered) answers.Dequeue();
            (RoundTrip, offset) = answers.MinBy(answer => answer.RoundTrip);
        }
    }
}
