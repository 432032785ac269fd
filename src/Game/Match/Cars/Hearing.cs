namespace Orvo.Game.Match.Cars;

/// <summary>Remembers when this game heard from no car at all: its own connection was broken then, and all others may have gone on unseen.</summary>
public sealed class Hearing
{
    private const int Kept = 16;

    /// <summary>The longest pause in seconds between messages of any players, over a poor connection that still works.</summary>
    private const double Pause = 0.3;

    private readonly (double From, double To)[] gaps = new (double, double)[Kept];
    /// <summary>How many gaps were ever noted; the last of them are still there.</summary>
    private int count;
    /// <summary>Room time of the latest message.</summary>
    private double last;

    /// <param name="at">Room time.</param>
    public void Add(double at)
    {
        if (at - last > Pause) gaps[count++ % Kept] = (last, at);
        last = Math.Max(last, at);
    }

    /// <summary>The end of the last silence between two moments; the first of the two if there was none.</summary>
    public double LostUntil(double since, double at)
    {
        if (at - last > Pause) return at;
        for (var i = count - 1; i >= Math.Max(count - Kept, 0); i--)
            if (gaps[i % Kept] is var gap && gap.From < at) return Math.Max(Math.Min(gap.To, at), since);
        return since;
    }
}
