using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Orvo.Engine;

/// <summary>Values that a script can ask for by name: "speed", "screen", "balance.SL". Every subsystem adds its own.</summary>
public static class Probes
{
    /// <summary>How many lambdas within each other are searched for things that are gone.</summary>
    private const int Deepest = 3;

    private static readonly Dictionary<string, Func<object?>> Known = new(StringComparer.OrdinalIgnoreCase);

    public static IEnumerable<string> Names => Known.Keys.Order();

    public static void Add(string name, Func<object?> read) => Known[name] = read;

    /// <summary>Forgets what was read from things that are gone: it would keep them in memory, with the whole place where they stood.</summary>
    internal static void ForgetTheGone() => Forget(Known);

    internal static void Forget<T>(Dictionary<string, T> known) where T : Delegate
    {
        foreach (var (name, act) in known)
            if (IsOver(act)) known.Remove(name);
    }

    private static bool IsOver(object? user, int depth = 0) => user switch
    {
        IMortal thing => thing.IsDestroyed,
        Delegate act => IsOver(act.Target, depth),
        // The compiler keeps what a lambda uses in an object of a class that it has made.
        not null when depth < Deepest && user.GetType().IsDefined(typeof(CompilerGeneratedAttribute)) =>
            Array.Exists(user.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic), field => IsOver(field.GetValue(user), depth + 1)),
        _ => false,
    };

    /// <summary>The value as text, numbers with a dot; null when nothing goes by this name.</summary>
    public static string? Read(string name) =>
        Known.TryGetValue(name, out var read) ? Convert.ToString(read(), CultureInfo.InvariantCulture) ?? "" : null;
}
