using System.Runtime.InteropServices;

namespace Orvo.Desktop;

/// <summary>
/// Ctrl+C and a computer that shuts down close the game like its window does. The system soon kills who lingers, so a game that is deep in work by then
/// writes down what it keeps and goes.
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

    /// <summary>All is stored. A graphics driver that hangs while the window closes must not keep the player from starting again.</summary>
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

    // It has a thread of its own, however busy all others are, and stays because Windows ends the program when it returns.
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
