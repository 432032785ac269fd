namespace Orvo.Engine;

public enum LogKind { Info, Warning, Error }

/// <summary>What happened, for people who look into it later. Never pass secrets.</summary>
public static class Log
{
    private static readonly Dictionary<(object? Where, Type Kind, string? Trace), int> Faults = [];
    private static readonly HashSet<string> Told = [];

    static Log() => Loop.Restarted += static () =>
    {
        lock (Faults) Faults.Clear();
        lock (Told) Told.Clear();
    };

    /// <summary>Every line, from whatever thread wrote it.</summary>
    public static event Action<LogKind, string, string?>? Written;

    public static void Info(string message) => Write(LogKind.Info, message);
    public static void Warn(string message) => Write(LogKind.Warning, message);
    public static void Error(string message, string? stack = null) => Write(LogKind.Error, message, stack);

    /// <summary>Logs an error the first time only: for things that are asked for again and again, and missing each time.</summary>
    public static void ErrorOnce(string message, string? stack = null)
    {
        lock (Told)
            if (!Told.Add(message)) return;
        Error(message, stack);
    }

    /// <summary>Logs a fault with its trace. What fails again in the same way is counted, and told at 10, 100, 1000 times.</summary>
    public static void Fault(Exception fault, object? where = null)
    {
        if (DataFile.SlipIn(fault) is { } slip)
        {
            // The author of the file needs the line in it, not a trace.
            Error(slip.Message);
            return;
        }
        // A hundred cars that fail at the same place have one fault.
        var key = (where is Component ? where.GetType() : where, fault.GetType(), fault.StackTrace);
        int times;
        lock (Faults) times = Faults[key] = Faults.GetValueOrDefault(key) + 1;
        var message = $"{(where is null ? "" : Name(where) + ": ")}{fault.GetType().Name}: {fault.Message}";
        if (times == 1) Error(message, fault.ToString());
        else if (IsPowerOfTen(times)) Error($"{message} ({times} times)");
    }

    private static bool IsPowerOfTen(int number)
    {
        while (number % 10 == 0) number /= 10;
        return number == 1;
    }

    private static void Write(LogKind kind, string message, string? stack = null)
    {
        if (kind != LogKind.Info) Console.Error.WriteLine($"{kind}: {message}{(stack is null ? "" : "\n" + stack)}");
        Written?.Invoke(kind, message, stack);
    }

    private static string Name(object where) =>
        where is Component component ? $"{component.GetType().Name} on {component.Object}" : where.ToString() ?? "";
}
