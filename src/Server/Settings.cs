using System.Globalization;
using System.Net;
using Orvo.Server.Backend;

namespace Orvo.Server;

/// <summary>Which settings there are. With a misspelt one the server would run on as if it had not been given, with another database for one.</summary>
internal static class Settings
{
    private static readonly Dictionary<string, string[]> own = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Backend"] = [.. typeof(BackendOptions).GetProperties().Where(static setting => setting.CanWrite).Select(static setting => setting.Name)],
        ["Rooms"] = ["Port", "Address", "Host", "Regions"],
        ["Voice"] = ["Port", "Address"],
        ["Cluster"] = ["Port", "Address"],
    };

    /// <summary>Read by the libraries.</summary>
    private static readonly string[] others = ["urls", "http_ports", "https_ports", "Kestrel", "Logging", "AllowedHosts", "environment", "contentRoot"];

    public static void CheckOptions(string[] args)
    {
        for (var i = 0; i < args.Length; i++)
        {
            var (name, hasValue) = args[i].Split('=', 2) is [var before, _] ? (before, true) : (args[i], false);
            if (!name.StartsWith("--", StringComparison.Ordinal)) throw new ArgumentException($"\"{name}\" is not understood. {Known}");
            if (!hasValue && (++i == args.Length || args[i].StartsWith("--", StringComparison.Ordinal))) throw new ArgumentException($"{name} needs a value.");
            var group = name[2..].Split(':')[0];
            if (own.ContainsKey(group) ? !name.Contains(':') : !others.Contains(group, StringComparer.OrdinalIgnoreCase))
                throw new ArgumentException($"There is no option {name}. {Known}");
        }
    }

    /// <summary>They may also come from the environment or a file, among much that is none of the server's business.</summary>
    public static void Check(IConfiguration settings)
    {
        foreach (var (group, names) in own)
            foreach (var setting in settings.GetSection(group).GetChildren())
                if (!names.Contains(setting.Key, StringComparer.OrdinalIgnoreCase))
                    throw new ArgumentException($"There is no setting {group}:{setting.Key}. {group} has {string.Join(", ", names)}.");
        // Who sees them only when they are needed has begun half of the server by then.
        foreach (var service in own.Keys.Select(settings.GetSection)) _ = (service.Address(), service.Port());
    }

    /// <summary>"Rooms:Address" and the like; none if it is not given.</summary>
    public static IPAddress? Address(this IConfigurationSection service) => service["Address"] is not { Length: > 0 } given ? null
        : IPAddress.TryParse(given, out var address) ? address
        : throw new ArgumentException($"{service.Path}:Address takes a number such as 192.168.0.5, not \"{given}\".");

    /// <summary>"Rooms:Port" and the like; none if it is not given.</summary>
    public static int? Port(this IConfigurationSection service) => service["Port"] is not { Length: > 0 } given ? null
        : ushort.TryParse(given, CultureInfo.InvariantCulture, out var port) ? port
        : throw new ArgumentException($"{service.Path}:Port takes a number up to {ushort.MaxValue}, not \"{given}\".");

    private static string Known => $"There are --urls, {string.Join(", ", own.Select(static group => $"--{group.Key}:{group.Value[0]}"))} and others: see the README.";
}
