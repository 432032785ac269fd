using System.Globalization;
using System.Reflection;

namespace Orvo.Engine;

/// <summary>
/// Something that the command line can ask for, such as "--laps 3". Each is declared once, as a public field of the class that lists the options of
/// its part of the program.
/// </summary>
/// <param name="value">Stands for the value in the help: "N", "[N]" when it can be left out, nothing for a switch.</param>
public abstract class Option(string name, string value, string help)
{
    public string Name => "--" + name;
    public string Help => help;
    public string Usage => $"{Name} {value}".TrimEnd();
    public bool IsGiven { get; private set; }

    public static IEnumerable<Option> In(Type list) =>
        list.GetFields(BindingFlags.Public | BindingFlags.Static).Select(static field => field.GetValue(null)).OfType<Option>();

    /// <summary>Takes what a command line asks for.</summary>
    /// <exception cref="OptionException">It asks for an option that is not known, or a value is missing or wrong.</exception>
    public static void Read(IReadOnlyList<string> line, IEnumerable<Option> known)
    {
        var names = known.ToDictionary(static option => option.Name);
        for (var i = 0; i < line.Count; i++)
        {
            if (!names.TryGetValue(line[i], out var option))
                throw new OptionException(line[i].StartsWith("--", StringComparison.Ordinal) ? $"There is no option {line[i]}." : $"\"{line[i]}\" is not understood.");
            option.Take(line, ref i);
        }
    }

    /// <summary>For values that name a file.</summary>
    public static string FileAt(string path) => File.Exists(path) ? Path.GetFullPath(path) : throw new OptionException($"There is no file \"{path}\".");

    private protected abstract void SetValue(string text);

    private void Take(IReadOnlyList<string> line, ref int at)
    {
        var text = "";
        if (value.Length > 0)
        {
            if (at + 1 < line.Count && !line[at + 1].StartsWith("--", StringComparison.Ordinal)) text = line[++at];
            else if (value[0] != '[') throw new OptionException($"{Name} needs a value: {Usage}.");
        }
        IsGiven = true;
        // Where a value may be left out and is, the usual one stays.
        if (text.Length > 0 || value.Length == 0) SetValue(text);
    }
}

/// <param name="usual">Its value when nobody asks for another.</param>
/// <param name="read">
/// Makes the value from the text, or throws an <see cref="OptionException"/>. Numbers, texts, names of an enumeration and switches need none.
/// </param>
public sealed class Option<T>(string name, string value, T usual, string help, Func<string, T>? read = null) : Option(name, value, help)
{
    public T Value { get; private set; } = usual;

    public static implicit operator T(Option<T> option) => option.Value;

    private protected override void SetValue(string text) => Value = read is null ? Read(text) : read(text);

    private T Read(string text)
    {
        var type = Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T);
        if (type == typeof(bool)) return (T)(object)true;
        try
        {
            return (T)(type.IsEnum ? Enum.Parse(type, text, ignoreCase: true) : Convert.ChangeType(text, type, CultureInfo.InvariantCulture));
        }
        catch (Exception problem) when (problem is FormatException or OverflowException or ArgumentException)
        {
            throw new OptionException($"{Name} can't be \"{text}\"" + (type.IsEnum ? $"; there are {string.Join(", ", Enum.GetNames(type))}." : "."));
        }
    }
}

/// <summary>The command line asks for what can't be done; the message says why.</summary>
public sealed class OptionException(string message) : Exception(message);
