using System.Globalization;

namespace Orvo.Engine;

/// <summary>Values that a script can ask for by name: "speed", "screen", "balance.SL". Every subsystem adds its own.</summary>
public static class Probes
{
    private static readonly Dictionary<string, Func<object?>> Known = new(StringComparer.OrdinalIgnoreCase);

    public static IEnumerable<string> Names => Known.Keys.Order();

    public static void Add(string name, Func<object?> read) => Known[name] = read;

    /// <summary>The value as text, numbers with a dot; null when nothing goes by this name.</summary>
    public static string? Read(string name) =>
        Known.TryGetValue(name, out var read) ? Convert.ToString(read(), CultureInfo.InvariantCulture) ?? "" : null;
}
