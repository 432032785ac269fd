using System.Text.Json;
using Orvo.Contract;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Backend;

/// <summary>The backend's addresses: JSON in, JSON out; a request that fails answers with its reason.</summary>
internal sealed class BackendEndpoints(Accounts accounts, ISessions sessions, IPeople people, IGrainFactory grains, Listings listings, MethodTable methods, ILogger<BackendEndpoints> log)
{
    private const int LongestRequest = 256 * 1024;
    private const int LongestRequestId = 64;

    public void Map(IEndpointRouteBuilder app)
    {
        Open<SignInRequest>(BackendRoutes.SignIn, async request => Json(await accounts.SignIn(request)));
        Open<PlatformCodeRequest>(BackendRoutes.PlatformCode, request => Task.FromResult(Json(accounts.MakePlatformCode(request))));
        Signed<SignInRequest>(BackendRoutes.Link, async (player, request, _) =>
        {
            await accounts.Link(player, request);
            return "null";
        });
        Signed<SignInRequest>(BackendRoutes.Unlink, async (player, request, _) =>
        {
            await accounts.Unlink(player, request);
            return "null";
        });

        Signed<string[]>(BackendRoutes.TitleData, (_, keys, _) => Task.FromResult(Json(listings.TitleData(keys))));
        Signed<string>(BackendRoutes.Store, (_, store, _) => Task.FromResult(listings.Store(store)));
        Signed<JsonElement>(BackendRoutes.Catalog, (_, _, _) => Task.FromResult(listings.Catalog));
        Signed<LeaderboardRequest>(BackendRoutes.Leaderboard, (_, request, _) => Task.FromResult(Json(listings.Leaderboard(request))));
        Signed<JsonElement>(BackendRoutes.Friends, async (player, _, _) =>
            Json(listings.Friends(ContractJson.Read<string[]>(Result(await Run(player, PlayerHandler.Friends, null, null)))!)));

        foreach (var (route, operation) in PlayerHandler.Routes)
            Signed<JsonElement>(route, async (player, argument, request) =>
                Result(await Run(player, operation, argument.GetRawText(), request)) ?? "null");

        Signed<ScriptCall>(BackendRoutes.Script, async (player, call, request) =>
            Json(Script(call, await Run(player, $"sh/{call.h}/{call.m}", call.a, request))));

        void Open<T>(string route, Func<T, Task<string>> answer) => Post<T>(route, (_, request) => answer(request));

        void Signed<T>(string route, Func<string, T, string?, Task<string>> answer) => Post<T>(route, (context, request) =>
        {
            var player = sessions.PlayerOf(Token(context)) ?? throw new Refusal("Sign in first.", BackendErrorCode.InvalidSessionTicket);
            return answer(player, request, context.Request.Headers[BackendRoutes.RequestHeader].FirstOrDefault());
        });

        void Post<T>(string route, Func<HttpContext, T, Task<string>> answer) => app.MapPost(route, async context =>
        {
            var (status, body) = await Respond(context, answer);
            context.Response.StatusCode = status;
            context.Response.ContentType = "application/json";
            await context.Response.WriteAsync(body);
        });
    }

    /// <summary>A question about somebody else goes to him; everything else stays with the player who asks.</summary>
    private async Task<Answer> Run(string player, string operation, string? argument, string? request)
    {
        if (request?.Length > LongestRequestId) return Answer.Failed(BackendErrorCode.InvalidRequest, "The request's id is too long.");
        try
        {
            var about = methods.Find(operation)?.About?.Invoke(argument);
            if (about != null && !people.Exists(about)) return Answer.Failed(BackendErrorCode.Refused, "There is no such player.");
            return await grains.GetGrain<IPlayerGrain>(about ?? player).Run(operation, argument, request);
        }
        catch (Refusal refusal)
        {
            return Answer.Failed(refusal.Code, refusal.Message);
        }
    }

    private async Task<(int Status, string Body)> Respond<T>(HttpContext context, Func<HttpContext, T, Task<string>> answer)
    {
        try
        {
            if (context.Request.ContentLength is not <= LongestRequest)
            {
                // Whoever is still sending would otherwise see a broken line instead of the reason.
                await context.Request.Body.CopyToAsync(Stream.Null, context.RequestAborted);
                return Error(BackendErrorCode.InvalidRequest, "The request is too long.");
            }
            var request = await Argument.Read<T>(context.Request.Body, context.RequestAborted);
            return (200, await answer(context, request));
        }
        catch (Refusal refusal)
        {
            return Error(refusal.Code, refusal.Message, refusal.Details);
        }
        catch (JsonException)
        {
            return Error(BackendErrorCode.InvalidRequest, "The request can't be read.");
        }
        catch (BadHttpRequestException)
        {
            return Error(BackendErrorCode.InvalidRequest, "The request can't be read.");
        }
        catch (Exception problem) when (!context.RequestAborted.IsCancellationRequested)
        {
            log.LogError(problem, "{Path} failed", context.Request.Path);
            return Error(BackendErrorCode.InternalServerError, "The server could not do this.");
        }
    }

    private static (int, string) Error(BackendErrorCode code, string message, Dictionary<string, List<string>>? details = null) => (
        code switch
        {
            BackendErrorCode.InternalServerError => 500,
            BackendErrorCode.InvalidSessionTicket or BackendErrorCode.NotAuthenticated => 401,
            BackendErrorCode.AccountBanned => 403,
            BackendErrorCode.InvalidRequest => 400,
            _ => 409,
        },
        Json(new BackendError { Error = code, ErrorMessage = message, ErrorDetails = details }));

    private static string? Result(Answer answer) =>
        answer.Error == BackendErrorCode.None ? answer.Data : throw new Refusal(answer.Note!, answer.Error);

    /// <summary>A refusal is a script's normal answer; only a fault of the server ends the script with an error.</summary>
    private static ScriptResult Script(ScriptCall call, Answer answer)
    {
        if (answer.Error is not BackendErrorCode.InternalServerError)
            return new() { FunctionResult = Json(new ServerResponse { s = answer.Error == BackendErrorCode.None, e = answer.Note, d = answer.Data }) };

        var details = new PlayFabApiErrorDetails { code = 500, status = "Error", error = answer.Error.ToString(), errorCode = (int)answer.Error, errorMessage = answer.Note };
        return new()
        {
            Error = new ScriptError("ScriptFailed", answer.Note!),
            Logs = [new ScriptLog("Error", $"{call.h}/{call.m} failed", new { apiError = details })],
        };
    }

    private static string? Token(HttpContext context)
    {
        var header = context.Request.Headers.Authorization.FirstOrDefault();
        return header != null && header.StartsWith("Bearer ", StringComparison.Ordinal) ? header[7..] : null;
    }

    private static string Json<T>(T value) => ContractJson.Write(value);
}
