namespace Orvo.Engine;

public enum LogKind { Info, Warning, Error }

/// <summary>What happened, for people who look into it later. Never pass secrets.</summary>
public static class Log
{
    public static event Action<LogKind, string, string?>? Written;

    public static void Info(string message) => Write(LogKind.Info, message);
    public static void Warn(string message) => Write(LogKind.Warning, message);
    public static void Error(string message, string? stack = null) => Write(LogKind.Error, message, stack);

    public static void Fault(Exception fault, object? where = null) =>
        Error($"{(where is null ? "" : Name(where) + ": ")}{fault.GetType().Name}: {fault.Message}", fault.ToString());

    private static void Write(LogKind kind, string message, string? stack = null)
    {
        if (kind != LogKind.Info) Console.Error.WriteLine($"{kind}: {message}{(stack is null ? "" : "\n" + stack)}");
        Written?.Invoke(kind, message, stack);
    }

    private static string Name(object where) =>
        where is Component component ? $"{component.GetType().Name} on {component.Object}" : where.ToString() ?? "";
}
