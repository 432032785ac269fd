namespace Orvo.Online.Rooms;

/// <summary>Gives each line, a connection to a service, its turn: it takes in what came, and sends what is due.</summary>
/// <param name="hasThread">
/// Whether a thread of their own keeps the lines alive however long the game is busy. Without it, whoever simulates time calls Turn.
/// </param>
internal sealed class Rounds(TimeProvider time, bool hasThread = false)
{
    private const int LengthMs = 2;
    private readonly Lock guard = new();
    private Func<double, bool>[] lines = [];
    private double last;

    /// <summary>The rounds that take care of every line opened from now on.</summary>
    public static Rounds Current { get; set; } = new(TimeProvider.System, hasThread: true);

    /// <summary>Time is simulated, and the real clock tells nothing about it.</summary>
    public bool IsSimulated => !hasThread;

    /// <summary>Seconds of a steady clock.</summary>
    public double Now => time.GetTimestamp() / (double)time.TimestampFrequency;

    /// <param name="turn">Hears how many milliseconds have passed, and answers whether the line is still open.</param>
    public void Add(Func<double, bool> turn)
    {
        lock (guard)
        {
            lines = [.. lines, turn];
            if (lines.Length > 1) return;
            last = Now;
            if (hasThread) new Thread(Run) { Name = "Online links", IsBackground = true }.Start();
        }
    }

    /// <returns>False when the last line has ended.</returns>
    public bool Turn()
    {
        var now = Now;
        var goesOn = true;
        foreach (var turn in lines)
        {
            try
            {
                if (!turn((now - last) * 1000)) goesOn = Remove(turn);
            }
            catch (Exception fault)
            {
                Log.Fault(fault, "A link");
            }
        }
        last = now;
        return goesOn;
    }

    private void Run()
    {
        while (Turn()) Thread.Sleep(LengthMs);
    }

    private bool Remove(Func<double, bool> ended)
    {
        lock (guard) return (lines = [.. lines.Where(turn => turn != ended)]).Length > 0;
    }
}
