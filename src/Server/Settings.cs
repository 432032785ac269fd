/*
 * Throws an ArgumentException, with a message that tells what would be accepted, when a setting
 * has a wrong name or form. CheckOptions judges the shape and group of the command line's options,
 * and Check judges names and values in the finished configuration. Both rely on the table of
 * groups, so a setting that is missing there is refused.
 */
using System.Net;
using Orvo.Server.Backend;

namespace Orvo.Server;

/// <summary>Refuses settings that don't exist. A misspelt one would otherwise be ignored, and the server might run with another database.</summary>
internal static class Settings
{
    /// <summary>
    /// Backend's names come from the writable properties of BackendOptions, so a new property is
    /// accepted at once, while names in the other groups must be added by hand. Known shows the
    /// first name of each group as its example, so no group may be empty.
    /// </summary>
    private static readonly Dictionary<string, string[]> own = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Backend"] = [.. typeof(BackendOptions).GetProperties().Where(static setting => setting.CanWrite).Select(static setting => setting.Name)],
        ["Rooms"] = ["Port", "Address", "Host", "Regions"],
        ["Voice"] = ["Port", "Address"],
        ["Cluster"] = ["Port", "Address"],
    };

    /// <summary>Settings that the libraries read.</summary>
    private static readonly string[] others = ["urls", "http_ports", "https_ports", "Kestrel", "Logging", "AllowedHosts", "environment", "contentRoot"];

    private static readonly (string Name, Predicate<string> Fits, string Takes)[] values =
    [
        ("urls", IsUrls, "addresses such as https://0.0.0.0:5000"),
        .. from service in new[] { "Rooms", "Voice", "Cluster" }
           from value in new (string, Predicate<string>, string)[]
           {
               ($"{service}:Port", static text => ushort.TryParse(text, out _), $"a number up to {ushort.MaxValue}"),
               ($"{service}:Address", static text => IPAddress.TryParse(text, out _), "the number of an address, such as 192.168.0.5"),
           }
           select value,
        ("Backend:OldestVersion", static text => Version.TryParse(text, out _), "a version such as 0.2"),
        ("Backend:OperatorKey", static text => text.Length >= BackendOptions.ShortestKey, $"a secret of {BackendOptions.ShortestKey} letters or more"),
    ];

    public static void CheckOptions(string[] args)
    {
        for (var i = 0; i < args.Length; i++)
        {
            // Only the first equals sign divides, so a value may contain more of them:
            // "--urls=a=b" gives the name "--urls".
            var (name, hasValue) = args[i].Split('=', 2) is [var before, _] ? (before, true) : (args[i], false);
            if (!name.StartsWith("--", StringComparison.Ordinal)) throw new ArgumentException($"\"{name}\" is not understood. {Known}");
            var group = name[2..].Split(':')[0];
            // A group of our own needs a colon and a name behind it. That name is not compared
            // here: "--Rooms:Prt=1" passes, and Check refuses it once it is in the configuration.
            if (own.ContainsKey(group) ? !name.Contains(':') : !others.Contains(group, StringComparer.OrdinalIgnoreCase))
                throw new ArgumentException($"There is no option {name}. {Known}");
            // Stepping i onto the value keeps the loop from reading it as the next option. A value
            // that itself begins with two dashes must be given with an equals sign.
            if (!hasValue && (++i == args.Length || args[i].StartsWith("--", StringComparison.Ordinal))) throw new ArgumentException($"{name} needs a value.");
        }
    }

    /// <summary>Checks settings from all sources. The environment and files also hold much that is not for this server, which is skipped.</summary>
    public static void Check(IConfiguration settings)
    {
        foreach (var (group, names) in own)
            foreach (var setting in settings.GetSection(group).GetChildren())
                if (!names.Contains(setting.Key, StringComparer.OrdinalIgnoreCase))
                    throw new ArgumentException($"There is no setting {group}:{setting.Key}. {group} has {string.Join(", ", names)}.");
        // Empty and absent values are skipped, so only what was really given has to fit.
        foreach (var (name, fits, takes) in values)
            if (settings[name] is { Length: > 0 } given && !fits(given)) throw new ArgumentException($"{name} takes {takes}.");
    }

    private static bool IsUrls(string text)
    {
        try
        {
            return text.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(static url => BindingAddress.Parse(url.Trim())).All(static address =>
                // A port that can't be read is taken for a part of the host's name, and the server would open another port.
                address.Port <= ushort.MaxValue && (!address.Host.Contains(':') || address.Host is ['[', .., ']'] || address.IsUnixPipe || address.IsNamedPipe));
        }
        catch (FormatException)
        {
            return false;
        }
    }

    private static string Known => $"There are --urls, {string.Join(", ", own.Select(static group => $"--{group.Key}:{group.Value[0]}"))} and others: see server.md.";
}
