using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>
/// The room service's port and address are "Rooms:Port" and "Rooms:Address". "Rooms:Host" is the name under which players find
/// it, when that is not the server's own.
/// </summary>
public static class RoomSetup
{
    public static void AddRooms(this WebApplicationBuilder builder)
    {
        builder.Services.AddSingleton<RoomService>();
        builder.Services.AddSingleton<IHostedService>(services =>
            new Opening(services.GetRequiredService<RoomService>(), builder.Configuration.GetSection("Rooms")));
    }

    public static void MapRooms(this WebApplication app)
    {
        app.Services.GetRequiredService<ISessions>().SignedOut += app.Services.GetRequiredService<RoomService>().Dismiss;
        app.MapPost(RoomPassReply.Route, (HttpContext context, ISessions sessions, RoomService rooms) =>
            sessions.PlayerOf(context.SessionToken()) is { } player
                ? Results.Json(new RoomPassReply(app.Configuration["Rooms:Host"], rooms.Port, rooms.Admit(player)))
                : Results.Unauthorized());
    }
}
