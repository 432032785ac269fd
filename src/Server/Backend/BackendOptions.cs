using System.Text.RegularExpressions;

namespace Orvo.Server.Backend;

/// <summary>Settings of the backend, from the section "Backend" of the configuration.</summary>
public sealed partial class BackendOptions
{
    internal const int ShortestKey = 24;

    /// <summary>The file that keeps everything, or "Host=..." and more for a PostgreSQL database that many servers share.</summary>
    public string Database { get; set; } = "data/orvo.db";

    public bool IsShared => HostSetting().IsMatch(Database);

    /// <summary>The folder for this server's own files, such as its certificate.</summary>
    public string Folder => Path.GetDirectoryName(IsShared ? FormerHome.Find("data/certificate.pfx") : Path.GetFullPath(Database))!;

    /// <summary>The folder "content"; by default the nearest one above the program.</summary>
    public string Content { get; set; } = FindContent();

    /// <summary>Older versions of the game have to be updated first.</summary>
    public string OldestVersion { get; set; } = typeof(BackendOptions).Assembly.GetName().Version!.ToString(2);

    /// <summary>
    /// Things sold for real money are handed out as test purchases. Nothing here ever takes money, so by default only the server inside the game does it.
    /// </summary>
    public bool TestPurchases { get; set; }

    /// <summary>What one player may ask for, on average. Ten times as much may come at once.</summary>
    public int RequestsPerSecond { get; set; } = 40;

    /// <summary>
    /// How many players may share one address. As many accounts can be made from it at once, and as many more each hour. Behind a proxy, set
    /// ASPNETCORE_FORWARDEDHEADERS_ENABLED=true, or all players seem to come from the proxy's address.
    /// </summary>
    public int PlayersPerAddress { get; set; } = 50;

    /// <summary>
    /// Lets whoever knows it look after players, with posts to /backend/operator such as {"Player": "Comet", "Do": "ban", "With":
    /// {"Reason": "Cheating", "Hours": 24}} and this key as bearer token. Without a key, or with a short one, nobody can.
    /// </summary>
    public string? OperatorKey { get; set; }

    public static BackendOptions Of(IConfiguration configuration)
    {
        var options = configuration.GetSection("Backend").Get<BackendOptions>() ?? new BackendOptions();
        // Taken for a file, such a text would become a name on the disk that shows the password.
        if (options.Database.Contains("://") || !options.IsShared && AnySetting().IsMatch(options.Database))
            throw new InvalidOperationException("Backend:Database takes a file, or \"Host=...;Database=...;Username=...;Password=...\".");
        if (!options.IsShared) options.Database = FormerHome.Find(options.Database);
        return options;
    }

    [GeneratedRegex(@"(^|;)\s*(Host|Server)\s*=", RegexOptions.IgnoreCase)]
    private static partial Regex HostSetting();

    [GeneratedRegex(@"(^|;)\s*\w[\w ]*=")]
    private static partial Regex AnySetting();

    private static string FindContent()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "content", "economy", "cars.json"))) return Path.Combine(folder.FullName, "content");
        return "content";
    }
}
