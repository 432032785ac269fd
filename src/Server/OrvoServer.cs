using System.Security.Cryptography;
using Orvo.Server.Backend;
using Orvo.Server.Clans;
using Orvo.Server.Hub;
using Orvo.Server.Rooms;

namespace Orvo.Server;

/// <summary>Runs the online services inside another program, for this machine alone or for the network around it, too.</summary>
public sealed class OrvoServer : IAsyncDisposable
{
    private readonly string folder;
    private readonly Task<WebApplication> running;

    private OrvoServer(string dataFolder, int? networkPort, bool secure, TimeProvider? time)
    {
        // A full path can't be mistaken for the settings of a database, whatever the folder is called.
        folder = dataFolder = Path.GetFullPath(dataFolder);
        running = Task.Run(async () =>
        {
            string[] place = networkPort is { } port
                ? ["--urls", $"{(secure ? "https" : "http")}://0.0.0.0:{port}", .. DatagramPorts(port)]
                : ["--urls", "http://127.0.0.1:0", "--Rooms:Address", "127.0.0.1", "--Voice:Address", "127.0.0.1"];
            var app = Build([.. place, "--Backend:Database", Path.Combine(dataFolder, "orvo.db"), "--Logging:LogLevel:Default", "Warning"], inside: true, time);
            await app.StartAsync();
            return app;
        });
        Ready = GetAddress();
    }

    /// <summary>The address for this machine, as soon as requests are answered there.</summary>
    public Task<Uri> Ready { get; }

    /// <summary>The fingerprint by which games recognise this server. It stays the same as long as the data folder does.</summary>
    public string Mark => HomeCertificate.Get(folder).GetCertHashString(HashAlgorithmName.SHA256);

    /// <summary>Starts in the background. Everything that players own is kept in the given folder.</summary>
    /// <param name="networkPort">
    /// The port for other machines; rooms and voice take the next two. 0 takes any free ports, null keeps other machines out.
    /// </param>
    /// <param name="secure">Whether the server speaks HTTPS.</param>
    /// <param name="time">The server's clock, by default that of this machine.</param>
    public static OrvoServer Start(string dataFolder, int? networkPort = null, bool secure = false, TimeProvider? time = null) =>
        new(dataFolder, networkPort, secure, time);

    /// <summary>How many players have the game open at this server now, without the host.</summary>
    public int CountPlayersBut(string? host) => running.IsCompletedSuccessfully ? running.Result.Services.GetRequiredService<Presence>().Others(host).Count : 0;

    public async ValueTask DisposeAsync()
    {
        await ((Task)running).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (!running.IsCompletedSuccessfully) return; // Whoever awaits Ready gets the reason.
        await running.Result.StopAsync();
        await running.Result.DisposeAsync();
    }

    /// <summary>Puts all services of a server together.</summary>
    /// <param name="inside">Whether the server runs inside another program, which then decides when it ends and handles Ctrl+C itself.</param>
    internal static WebApplication Build(string[] args, bool inside = false, TimeProvider? time = null)
    {
        var builder = WebApplication.CreateBuilder(args);
        var settings = builder.Configuration;
        // Until the server is open, the program that starts it reports a failure itself, in plainer words than the library.
        var (isOpen, end) = (false, CancellationToken.None);
        builder.Logging.AddFilter("Microsoft.Extensions.Hosting.Internal.Host", level => isOpen && level >= LogLevel.Warning);
        if (inside)
        {
            builder.Services.AddSingleton<IHostLifetime, GuestLifetime>();
            // Nobody can pay real money in here, so what costs some is handed out.
            settings["Backend:TestPurchases"] ??= "true";
        }
        else Settings.Check(settings);
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.ConfigureHttpsDefaults(https =>
        {
            if (settings.GetSection("Kestrel:Certificates:Default").Exists()) return;
            https.ServerCertificate = HomeCertificate.Get(BackendOptions.Of(settings).Folder);
        }));
        builder.AddBackend(time);
        // If the server is stopped before it is open, the errors of the work that this cuts off aren't logged.
        builder.Logging.AddFilter("Orleans.Runtime", level => level >= LogLevel.Error && (isOpen || !end.IsCancellationRequested));
        builder.AddRooms();
        builder.AddHub();
        builder.AddClans();

        var app = builder.Build();
        app.MapBackend();
        app.MapRooms();
        app.MapHub();
        app.Lifetime.ApplicationStarted.Register(() => isOpen = true);
        end = app.Lifetime.ApplicationStopping;
        return app;
    }

    private static string[] DatagramPorts(int port) => port == 0 ? [] : ["--Rooms:Port", $"{port + 1}", "--Voice:Port", $"{port + 2}"];

    // The thread that started the server may be gone by then, so this doesn't return to it.
    private async Task<Uri> GetAddress() => new UriBuilder((await running.ConfigureAwait(false)).Urls.First()) { Host = "127.0.0.1" }.Uri;

    private sealed class GuestLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
