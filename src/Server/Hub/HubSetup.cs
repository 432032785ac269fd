using System.Security.Claims;
using Microsoft.AspNetCore.SignalR;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Scripts;
using Orvo.Server.Cluster;
using Orvo.Server.Rooms;

namespace Orvo.Server.Hub;

/// <summary>Push messages, text channels and voice. The voice relay's port and address are "Voice:Port" and "Voice:Address".</summary>
public static class HubSetup
{
    public static void AddHub(this WebApplicationBuilder builder)
    {
        builder.Services.AddSignalR(options =>
        {
            options.MaximumReceiveMessageSize = 16 * 1024;
            options.KeepAliveInterval = HubRoutes.Pulse;
            options.AddFilter<Faults>();
            options.AddFilter<Lines>();
        });
        // Faults logs what fails instead of the library.
        builder.Logging.AddFilter("Microsoft.AspNetCore.SignalR.Internal.DefaultHubDispatcher", LogLevel.None);
        builder.Services.AddSingleton<Lines>();
        builder.Services.AddSingleton<Presence>();
        builder.Services.AddSingleton<Handler, CompanyHandler>();
        builder.Services.AddSingleton<Mail>();
        builder.Services.AddSingleton<IPush, Push>();
        builder.Services.AddSingleton<Channels>();
        builder.Services.AddSingleton<DistantChat>();
        builder.Services.AddSingleton<ChatArchive>();
        builder.Services.AddSingleton<Announcer>();
        builder.Services.AddSingleton<RoomVoices>();
        builder.Services.AddSingleton<VoiceRelay>();
        builder.Services.AddSingleton<IHostedService>(services =>
            new Opening(services.GetRequiredService<VoiceRelay>(), builder.Configuration.GetSection("Voice"),
                services.GetRequiredService<Secrets>(), services.GetRequiredService<SharedClock>()));
    }

    public static void MapHub(this WebApplication app)
    {
        // These have to exist before the first news from other servers arrives.
        app.Services.GetRequiredService<IPush>();
        app.Services.GetRequiredService<DistantChat>();

        // Players without a session are turned away before a connection to a hub is made.
        app.Use(async (context, next) =>
        {
            var isHub = context.Request.Path.StartsWithSegments(HubRoutes.Push) || context.Request.Path.StartsWithSegments(HubRoutes.Chat);
            if (isHub)
            {
                if (await context.RequestServices.GetRequiredService<ISessions>().PlayerOf(context.SessionToken()) is not { } player)
                {
                    context.Response.StatusCode = StatusCodes.Status401Unauthorized;
                    return;
                }
                // The server keeps each announced connection for a while, even if the client never opens it.
                if (!context.RequestServices.GetRequiredService<Limits>().Allows(player))
                {
                    context.Response.StatusCode = StatusCodes.Status429TooManyRequests;
                    return;
                }
                // The connection belongs to him from then on.
                context.User = new ClaimsPrincipal(new ClaimsIdentity([new Claim(ClaimTypes.NameIdentifier, player)], "session"));
            }
            await next(context);
        });
        app.MapHub<PushHub>(HubRoutes.Push);
        app.MapHub<ChatHub>(HubRoutes.Chat);
        app.MapGet(HubRoutes.Negotiate, async (HttpContext context, ISessions sessions) =>
        {
            // The header alone proves nothing: with it, anybody could listen to anybody's messages.
            var token = context.SessionToken();
            var player = await sessions.PlayerOf(token);
            if (player is null || player != context.Request.Headers[HubRoutes.UserHeader]) return Results.Unauthorized();
            var address = $"{context.Request.Scheme}://{context.Request.Host}{HubRoutes.Push}";
            return Results.Text(Compressor.Compress(ContractJson.Write(new NegotiateReply(address, token!))));
        });
    }

    /// <summary>The open connections of all players. They are closed when their session ends, and share the player's limits for requests.</summary>
    private sealed class Lines : IHubFilter
    {
        /// <summary>One connection to each hub, and some that were cut and have not ended yet.</summary>
        private const int MostOfPlayer = 6;

        private readonly Lock gate = new();
        private readonly Dictionary<string, List<HubCallerContext>> open = new(StringComparer.Ordinal);
        private readonly ISessions sessions;
        private readonly Limits limits;

        public Lines(ISessions sessions, Limits limits)
        {
            (this.sessions, this.limits) = (sessions, limits);
            sessions.Ended += player =>
            {
                HubCallerContext[] lines;
                lock (gate) lines = [.. open.GetValueOrDefault(player) ?? []];
                foreach (var line in lines) CutIfSignedOut(line).Ignore();
            };
        }

        public ValueTask<object?> InvokeMethodAsync(HubInvocationContext context, Func<HubInvocationContext, ValueTask<object?>> next)
        {
            limits.Request(context.Context.UserIdentifier!);
            return next(context);
        }

        public Task OnConnectedAsync(HubLifetimeContext context, Func<HubLifetimeContext, Task> next)
        {
            Add(context.Context)?.Abort();
            // The session may have ended since it was let in.
            CutIfSignedOut(context.Context).Ignore();
            return next(context);
        }

        public Task OnDisconnectedAsync(HubLifetimeContext context, Exception? exception, Func<HubLifetimeContext, Exception?, Task> next)
        {
            var player = context.Context.UserIdentifier!;
            lock (gate)
                if (open.TryGetValue(player, out var lines) && lines.Remove(context.Context) && lines.Count == 0) open.Remove(player);
            return next(context, exception);
        }

        /// <returns>The oldest line when there are too many.</returns>
        private HubCallerContext? Add(HubCallerContext line)
        {
            lock (gate)
            {
                if (!open.TryGetValue(line.UserIdentifier!, out var lines)) open[line.UserIdentifier!] = lines = [];
                lines.Add(line);
                if (lines.Count <= MostOfPlayer) return null;
                var oldest = lines[0];
                lines.RemoveAt(0);
                return oldest;
            }
        }

        private async Task CutIfSignedOut(HubCallerContext line)
        {
            if (await sessions.PlayerOf(line.GetHttpContext()?.SessionToken()) is null) line.Abort();
        }
    }

    /// <summary>A refusal is a normal answer. The library would log it like a fault, with a page of text.</summary>
    private sealed class Faults(ILogger<Faults> log) : IHubFilter
    {
        public async ValueTask<object?> InvokeMethodAsync(HubInvocationContext context, Func<HubInvocationContext, ValueTask<object?>> next)
        {
            try
            {
                return await next(context);
            }
            catch (Refusal refusal)
            {
                throw new HubException(refusal.Message);
            }
            catch (Exception fault) when (fault is not HubException)
            {
                log.LogError(fault, "{Method} failed", context.HubMethodName);
                throw;
            }
        }
    }
}
