namespace Orvo.Engine;

/// <summary>Notes every error that is logged until it is disposed, so that a test can fail on those that it did not announce.</summary>
public sealed class FaultWatch : IDisposable
{
    private readonly Lock gate = new();
    private readonly List<(string Text, bool HasCome)> announced = [];
    private string? surprise;

    public FaultWatch() => Log.Written += Note;

    /// <summary>The first error that was not announced, with its trace.</summary>
    public string? Surprise
    {
        get
        {
            lock (gate) return surprise;
        }
    }

    /// <summary>An announced error that has not come.</summary>
    public string? Missing
    {
        get
        {
            lock (gate) return announced.Find(static fault => !fault.HasCome).Text;
        }
    }

    /// <summary>From now on errors that contain this text are expected, and one of them has to come.</summary>
    public void Announce(string text)
    {
        lock (gate) announced.Add((text, false));
    }

    public void Dispose() => Log.Written -= Note;

    private void Note(LogKind kind, string message, string? stack)
    {
        if (kind != LogKind.Error) return;
        lock (gate)
        {
            var index = announced.FindIndex(fault => message.Contains(fault.Text, StringComparison.Ordinal));
            if (index >= 0) announced[index] = announced[index] with { HasCome = true };
            else surprise ??= stack is null ? message : $"{message}\n{stack}";
        }
    }
}
