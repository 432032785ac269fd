using System.Net;
using Orvo.Contract.Rooms;
using Orvo.Server.Backend.Players;
using Orvo.Server.Cluster;
using Limits = Orvo.Server.Backend.Limits;

namespace Orvo.Server.Rooms;

/// <summary>
/// Adds the room service to a server. Its port and address are "Rooms:Port" and "Rooms:Address". "Rooms:Host" is the name under which players find
/// it, when that is not the server's own; where there are several servers, "Rooms:Regions" are the players' regions that it is meant for.
/// </summary>
public static class RoomSetup
{
    public static void AddRooms(this WebApplicationBuilder builder)
    {
        builder.Services.AddSingleton(services => new RoomService(
            services.GetRequiredService<ILogger<RoomService>>(), services.GetRequiredService<TimeProvider>(), services.GetService<INeighbours>())
        {
            Host = builder.Configuration["Rooms:Host"],
            // A single server knows only the address that this machine has for itself. Its players find its rooms where they found it.
            OwnAddress = services.GetService<ILocalSiloDetails>()?.SiloAddress.Endpoint.Address is { } address && !IPAddress.IsLoopback(address)
                ? address.ToString()
                : null,
            Regions = builder.Configuration["Rooms:Regions"]?.Split(',', StringSplitOptions.TrimEntries) ?? [],
        });
        builder.Services.AddSingleton<IHostedService>(services =>
            new Opening(services.GetRequiredService<RoomService>(), builder.Configuration.GetSection("Rooms"),
                services.GetRequiredService<Secrets>(), services.GetRequiredService<SharedClock>()));
    }

    public static void MapRooms(this WebApplication app)
    {
        var (rooms, meetings) = (app.Services.GetRequiredService<RoomService>(), app.Services.GetRequiredService<Meetings>());
        (rooms.Met, rooms.Attended) = (meetings.Meet, meetings.Attend);
        app.Services.GetRequiredService<ISessions>().SignedOut += rooms.Dismiss;
        app.MapPost(RoomPassReply.Route, Admit);
    }

    private static async Task<IResult> Admit(HttpContext context, ISessions sessions, Limits limits, IPeople people, RoomService rooms)
    {
        if (await sessions.PlayerOf(context.SessionToken()) is not { } player) return Results.Unauthorized();
        if (!limits.Allows(player)) return Results.StatusCode(StatusCodes.Status429TooManyRequests);
        return Results.Json(rooms.Admit(player, context.Request.Query["region"], context.Request.Query["server"], await people.NameOf(player)));
    }
}
