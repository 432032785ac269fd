using System.Runtime.InteropServices;

namespace Orvo.Desktop;

/// <summary>
/// Ctrl+C and a computer that shuts down close the game like its window does. The system soon kills who lingers, so a game that is deep in work by then
/// writes down what it keeps and goes.
/// </summary>
internal sealed class Farewell : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);
    private readonly PosixSignalRegistration interrupted;
    private readonly PosixSignalRegistration ended;
    private readonly Timer last = new(static _ => Leave());
    private int asked;

    public Farewell()
    {
        interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    }

    public void Dispose()
    {
        interrupted.Dispose();
        ended.Dispose();
        last.Dispose();
    }

    private void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        if (Interlocked.Exchange(ref asked, 1) == 1) return;
        last.Change(Patience, Timeout.InfiniteTimeSpan);
        Loop.Post(App.Quit);
    }

    private static void Leave()
    {
        Store.Main.Save();
        Store.Device.Save();
        App.Leave(1);
    }
}
