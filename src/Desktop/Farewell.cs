using System.Runtime.InteropServices;

namespace Orvo.Desktop;

/// <summary>
/// Ctrl+C and a computer that shuts down close the game like its window does. The system soon kills a program that lingers, so a game that is still
/// busy after a few seconds only saves its data and ends.
/// </summary>
internal sealed class Farewell : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan LastPatience = TimeSpan.FromSeconds(15);
    private readonly ManualResetEventSlim over = new();
    private readonly PosixSignalRegistration interrupted;
    private readonly PosixSignalRegistration ended;
    private Timer? last;

    public Farewell()
    {
        interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    }

    /// <summary>
    /// Called when all is stored: ends the program by force if that takes too long. A graphics driver that hangs while the window closes must not
    /// keep the player from starting again.
    /// </summary>
    public int GoWith(int status)
    {
        last = new Timer(_ => App.Leave(status), null, LastPatience, Timeout.InfiniteTimeSpan);
        return status;
    }

    public void Dispose()
    {
        last?.Dispose();
        over.Set();
        interrupted.Dispose();
        ended.Dispose();
    }

    // Runs on a thread of its own, and waits there, because Windows ends the program when this method returns.
    private void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        Loop.Post(App.Quit);
        if (over.Wait(Patience)) return;
        Store.Main.Save();
        Store.Device.Save();
        App.Leave(1);
    }
}
