using System.Runtime.InteropServices;

namespace Orvo.Desktop;

/// <summary>
/// Ctrl+C and a computer that shuts down close the game like its window does, but without a question. The system soon kills a program that lingers, so
/// a game that is still busy after a few seconds only saves its data and ends.
/// </summary>
internal sealed class Farewell : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan LastPatience = TimeSpan.FromSeconds(15);
    private readonly ManualResetEventSlim hasClosed = new();
    private readonly PosixSignalRegistration interrupted;
    private readonly PosixSignalRegistration ended;
    private Timer? forcedEnd;

    public Farewell()
    {
        interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    }

    /// <summary>
    /// Called when all is stored, and window and server have yet to close. If that takes too long the program ends by force: a graphics driver that
    /// hangs must not keep the player from starting again.
    /// </summary>
    /// <returns>The same status.</returns>
    public int GoWith(int status)
    {
        forcedEnd = new Timer(_ => App.Leave(status), null, LastPatience, Timeout.InfiniteTimeSpan);
        return status;
    }

    public void Dispose()
    {
        forcedEnd?.Dispose();
        hasClosed.Set();
        interrupted.Dispose();
        ended.Dispose();
    }

    // Runs on a thread of its own, and waits there, because Windows ends the program when this method returns.
    private void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        Loop.Post(App.Quit);
        if (hasClosed.Wait(Patience)) return;
        Store.Main.Save();
        Store.Device.Save();
        App.Leave(1);
    }
}
