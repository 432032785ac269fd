using System.Globalization;

namespace Orvo.Engine;

/// <summary>
/// What a play script can do besides what a player's hands do: "shop ID", "line cut". Every subsystem adds its own, beside its <see cref="Probes"/>.
/// </summary>
public static class PlayCommands
{
    private static readonly Dictionary<string, Func<PlayCommand, Task>> Known = [];

    public static IEnumerable<string> Names => Known.Keys.Order();

    /// <summary>The script goes on once the work is done.</summary>
    public static void Add(string name, Func<PlayCommand, Task> act) => Known[name] = act;

    public static void Add(string name, Action<PlayCommand> act) => Known[name] = command =>
    {
        act(command);
        return Task.CompletedTask;
    };

    /// <inheritdoc cref="Probes.ForgetTheGone"/>
    internal static void ForgetTheGone() => Probes.Forget(Known);

    public static Func<PlayCommand, Task>? Find(string name) => Known.GetValueOrDefault(name);
}

/// <summary>A line of a play script: its first word says what to do, the others with what.</summary>
public sealed class PlayCommand(IReadOnlyList<string> words)
{
    public string Name => words[0];
    /// <summary>How many words follow the name. The first of them has the index 0.</summary>
    public int Count => words.Count - 1;

    /// <summary>Why it did not work, if it did not.</summary>
    public string? Problem { get; private set; }

    /// <summary>The script ends here, and tells why.</summary>
    public void Fail(string problem) => Problem ??= problem;

    public string Text(int index) => index < Count ? words[index + 1] : throw new FormatException("a word is missing");

    /// <summary>Waits for what the command works with, since that may still be on its way. If it does not come, the script ends here.</summary>
    public async Task<T?> Need<T>(Func<T?> find, string name) where T : class
    {
        var found = find();
        for (var secondsLeft = 30f; found is null && secondsLeft > 0; secondsLeft -= Math.Min(Clock.RealFrameTime, Clock.LongestFrame))
        {
            await Loop.NextFrame();
            found = find();
        }
        if (found is null) Fail($"there is no {name} here");
        return found;
    }

    public float Number(int index) =>
        float.TryParse(Text(index), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : throw new FormatException($"\"{Text(index)}\" is no number");

    /// <summary>Whether the word names one of these values. Numbers are no names: the key "2" is called D2.</summary>
    public bool Is<T>(int index) where T : struct, Enum => Enum.GetNames<T>().Contains(Text(index), StringComparer.OrdinalIgnoreCase);

    public T One<T>(int index) where T : struct, Enum =>
        Is<T>(index)
            ? Enum.Parse<T>(Text(index), ignoreCase: true)
            : throw new FormatException($"there is no {typeof(T).Name.ToLowerInvariant()} \"{Text(index)}\"");
}
