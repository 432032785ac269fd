using Orvo.Server.Backend;
using Orvo.Server.Hub;
using Orvo.Server.Rooms;

namespace Orvo.Server;

/// <summary>The online services inside another program, on a free port of this machine only.</summary>
public sealed class OrvoServer : IAsyncDisposable
{
    private readonly Task<WebApplication> running;

    private OrvoServer(string dataFolder)
    {
        running = Task.Run(async () =>
        {
            var app = Build(
            [
                "--urls", "http://127.0.0.1:0",
                "--Backend:Database", Path.Combine(dataFolder, "orvo.db"),
                "--Rooms:Address", "127.0.0.1",
                "--Voice:Address", "127.0.0.1",
                "--Logging:LogLevel:Default", "Warning",
            ]);
            await app.StartAsync();
            return app;
        });
        Ready = GetAddress();
    }

    /// <summary>The address, as soon as requests are answered there.</summary>
    public Task<Uri> Ready { get; }

    /// <summary>Starts in the background. Everything that players own is kept in the given folder.</summary>
    public static OrvoServer Start(string dataFolder) => new(dataFolder);

    public async ValueTask DisposeAsync()
    {
        var app = await running;
        await app.StopAsync();
        await app.DisposeAsync();
    }

    /// <summary>All services of this server, one line each.</summary>
    internal static WebApplication Build(string[] args)
    {
        var builder = WebApplication.CreateBuilder(args);
        builder.AddBackend();
        builder.AddRooms();
        builder.AddHub();

        var app = builder.Build();
        app.MapBackend();
        app.MapRooms();
        app.MapHub();
        return app;
    }

    private async Task<Uri> GetAddress() => new((await running).Urls.First());
}
