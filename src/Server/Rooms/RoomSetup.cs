using System.Net;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>
/// The settings "Rooms:Port", 0 for any free UDP port, which players are told, and "Rooms:Address", the one address of
/// this machine to listen at, by default all.
/// </summary>
public static class RoomSetup
{
    public static void AddRooms(this WebApplicationBuilder builder)
    {
        builder.Services.AddSingleton<RoomService>();
        builder.Services.AddHostedService<Opening>();
    }

    public static void MapRooms(this WebApplication app) =>
        app.MapPost(RoomPassReply.Route, (HttpContext context, ISessions sessions, RoomService rooms) =>
            sessions.PlayerOf(context.SessionToken()) is { } player
                ? Results.Json(new RoomPassReply(rooms.Port, rooms.Admit(player)))
                : Results.Unauthorized());

    private sealed class Opening(RoomService rooms, IConfiguration configuration) : IHostedService
    {
        public Task StartAsync(CancellationToken cancellation)
        {
            var section = configuration.GetSection("Rooms");
            rooms.Start(section.GetValue<int>("Port"), section["Address"] is { Length: > 0 } address ? IPAddress.Parse(address) : null);
            return Task.CompletedTask;
        }

        public Task StopAsync(CancellationToken cancellation)
        {
            rooms.Dispose();
            return Task.CompletedTask;
        }
    }
}
