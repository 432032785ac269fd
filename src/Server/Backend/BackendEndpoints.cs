using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core.Features;
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;
using Orvo.Server.Cluster;

namespace Orvo.Server.Backend;

/// <summary>The backend's addresses: JSON in, JSON out; a request that fails answers with its reason.</summary>
internal sealed class BackendEndpoints
{
    /// <summary>Bytes of a request to a route that needs a signed-in player, and to one that is open to everybody.</summary>
    private const int LongestRequest = 256 * 1024, LongestOfStranger = 16 * 1024;

    /// <summary>How long a request may take to arrive. The game itself gives up sooner.</summary>
    private static readonly TimeSpan longestReading = TimeSpan.FromSeconds(30);

    private const int LongestRequestId = 64;

    private readonly Dictionary<string, Func<HttpContext, Task>> routes = [];
    private readonly PlayerStore players;
    private readonly IGrainFactory grains;
    private readonly MethodTable methods;
    private readonly Phrases phrases;
    private readonly Limits limits;
    private readonly ISessions sessions;
    private readonly Origins origins;
    private readonly ILogger log;

    public BackendEndpoints(
        BackendOptions options, Accounts accounts, Limits limits, Origins origins, ISessions sessions, PlayerStore players, IGrainFactory grains, Listings listings,
        MethodTable methods, Phrases phrases, IConfiguration settings, ILogger<BackendEndpoints> log)
    {
        (this.players, this.grains, this.methods, this.phrases, this.log) = (players, grains, methods, phrases, log);
        (this.limits, this.origins, this.sessions) = (limits, origins, sessions);

        Open<SignInRequest>(BackendRoutes.SignIn, async (request, context) => Json(await accounts.SignIn(request, context)));
        Open<PlatformCodeRequest>(BackendRoutes.PlatformCode, async (request, context) =>
        {
            limits.PlatformCode(context, await accounts.OwnerOf(request.Secret));
            return Json(await accounts.MakePlatformCode(request));
        });
        Open<PlatformCodeRequest>(BackendRoutes.Carry, async (request, context) =>
        {
            limits.PlatformCode(context, await accounts.OwnerOf(request.Secret));
            return Json(await accounts.Carry(request));
        });
        Open<PlatformCode>(BackendRoutes.Carried, async (request, context) =>
        {
            limits.Guess(context);
            return Json(await accounts.TakeCarried(request));
        });
        var configuredCertificate = new Lazy<string?>(() => HomeCertificate.MarkOf(settings));
        Open<byte[]?[]>(BackendRoutes.Proofs, async (halves, context) => Json(await accounts.Prove(halves,
            context.Features.Get<ISslStreamFeature>()?.SslStream.LocalCertificate?.GetCertHashString(HashAlgorithmName.SHA256) ?? configuredCertificate.Value)));
        Signed<string[]>(BackendRoutes.Accounts, async (_, secrets, _) => Json(await accounts.Find(secrets)));
        Signed<LinkRequest>(BackendRoutes.Link, async (player, request, _) =>
        {
            await accounts.Link(player, request);
            return "null";
        });
        Signed<SignInRequest>(BackendRoutes.Unlink, async (player, request, context) =>
        {
            await accounts.Unlink(player, request, context.SessionToken()!);
            return "null";
        });

        Signed<string[]>(BackendRoutes.TitleData, (_, keys, _) => Task.FromResult(Json(listings.TitleData(keys))));
        Signed<string>(BackendRoutes.Store, (_, store, _) => Task.FromResult(listings.Store(store)));
        Signed<JsonElement>(BackendRoutes.Catalog, (_, _, _) => Task.FromResult(listings.Catalog));
        Signed<LeaderboardRequest>(BackendRoutes.Leaderboard, async (_, request, _) => Json(await listings.Leaderboard(request)));
        Signed<JsonElement>(BackendRoutes.Friends, async (player, _, _) =>
            Json(await listings.Friends(ContractJson.Read<string[]>(Data(await Run(player, PlayerHandler.Friends, null, null)))!)));

        foreach (var (route, operation) in PlayerHandler.Routes)
            Signed<JsonElement>(route, async (player, argument, context) =>
                Data(await Run(player, operation, argument.GetRawText(), RequestId(context))) ?? "null");

        Signed<ScriptCall>(BackendRoutes.Script, async (player, call, context) =>
            Json(Script(call, await Ask(player, $"sh/{call.h}/{call.m}", call.a, context), context)));

        Signed<FunctionCall>(BackendRoutes.Function, async (player, call, context) =>
            Json(Compressor.Compress(Function(await Ask(player, $"function/{call.Name}", call.Argument, context), context))));

        if (options.OperatorKey is { Length: >= BackendOptions.ShortestKey } key)
            routes["/backend/operator"] = context => Respond<OperatorRequest>(context, request => SameText(context.SessionToken(), key)
                ? Operate(request, RequestId(context))
                : throw new Refusal("This isn't the operator's key.", BackendErrorCode.NotAuthenticated), isOpen: true);

        // Open routes also answer somebody who has not signed in.
        void Open<T>(string route, Func<T, HttpContext, Task<string>> answer) =>
            routes[route] = context => Respond<T>(context, request => answer(request, context), isOpen: true);

        // Signed routes answer only a player who is signed in, and are told his id.
        void Signed<T>(string route, Func<string, T, HttpContext, Task<string>> answer) => routes[route] = context => Respond<T>(context, async request =>
        {
            var player = await sessions.PlayerOf(context.SessionToken()) ?? throw await NotSignedIn(context.SessionToken());
            return await answer(player, request, context);
        });
    }

    public Task Serve(HttpContext context)
    {
        if (routes.TryGetValue(context.Request.Path, out var answer)) return answer(context);
        context.Response.StatusCode = StatusCodes.Status404NotFound;
        return Task.CompletedTask;
    }

    /// <summary>Sends a question about another player to that player's grain, and everything else to the grain of the player who asks.</summary>
    private async Task<Answer> Run(string player, string operation, string? argument, string? requestId)
    {
        if (requestId?.Length > LongestRequestId) return Answer.Failed(new Refusal("The request's id is too long.", BackendErrorCode.InvalidRequest));
        try
        {
            var method = methods.Find(operation);
            var about = method?.About?.Invoke(argument);
            if (about != null && !await players.Exists(about)) return Answer.Failed(new Refusal(ErrorCode.PROFILE_NOT_FOUND, "There is no such player."));
            var grain = grains.GetGrain<IPlayerGrain>(about ?? player);
            var id = about == null ? requestId : null;
            // Asked again if the player's server has died. A change may come twice only if its id keeps it from counting twice.
            return await Moving.Insist(() => grain.Run(operation, argument, id), mayRepeat: id != null || method is { Changes: false });
        }
        catch (Refusal refusal)
        {
            return Answer.Failed(refusal);
        }
    }

    /// <summary>
    /// Runs a script or function. Its refusal is an answer like any other. But if the server has trouble that its owner can mend, such as a full disk,
    /// the whole request fails, with a code by which the game knows to ask again later.
    /// </summary>
    private async Task<Answer> Ask(string player, string operation, string? argument, HttpContext context)
    {
        var answer = await Run(player, operation, argument, RequestId(context));
        return answer is { IsUndecided: true, Error: not BackendErrorCode.InternalServerError } ? throw new Refusal(answer.Note!, answer.Error) : answer;
    }

    private async Task<string> Operate(OperatorRequest request, string? id)
    {
        // Requests written by hand have no id, and without one this could not be repeated while the player moves from one server to another.
        id ??= Guid.NewGuid().ToString("N");
        var player = await players.Identify(request.Player) ?? throw new Refusal("There is no such player.");
        return Data(await Run(player, $"operator/{request.Do}", ContractJson.Write(request.With), id)) ?? "null";
    }

    private async Task Respond<T>(HttpContext context, Func<T, Task<string>> answer, bool isOpen = false)
    {
        var (status, body) = await Try(context, answer, isOpen);
        context.Response.StatusCode = status;
        context.Response.ContentType = "application/json";
        await context.Response.WriteAsync(body);
    }

    private async Task<(int Status, string Body)> Try<T>(HttpContext context, Func<T, Task<string>> answer, bool isOpen)
    {
        using var reading = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted);
        reading.CancelAfter(longestReading);
        try
        {
            var isSignedIn = await Charge(context);
            var longest = isOpen ? LongestOfStranger : LongestRequest;
            if (context.Request.ContentLength == null) context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = longest;
            // The rest of a refused request is read and dropped: a client that is still sending would see a broken connection, not the reason.
            if (context.Request.ContentLength > longest || !isOpen && !isSignedIn) await context.Request.Body.CopyToAsync(Stream.Null, reading.Token);
            if (!isOpen && !isSignedIn) throw await NotSignedIn(context.SessionToken());
            if (context.Request.ContentLength > longest) return Error(BackendErrorCode.InvalidRequest, "The request is too long.");
            var request = await Argument.Read<T>(context.Request.Body, reading.Token);
            reading.CancelAfter(Timeout.InfiniteTimeSpan);
            return (200, await answer(request));
        }
        catch (Refusal refusal)
        {
            return Error(refusal.Code, Say(refusal.Message, context)!, refusal.Details);
        }
        catch (JsonException)
        {
            return Error(BackendErrorCode.InvalidRequest, "The request can't be read.");
        }
        catch (OperationCanceledException) when (reading.IsCancellationRequested && !context.RequestAborted.IsCancellationRequested)
        {
            return Error(BackendErrorCode.InvalidRequest, "The request can't be read.");
        }
        catch (BadHttpRequestException)
        {
            return Error(BackendErrorCode.InvalidRequest, "The request can't be read.");
        }
        catch (Exception problem) when (problem is TimeoutException or OrleansException)
        {
            log.LogWarning(problem, "{Path} took too long", context.Request.Path);
            return Error(BackendErrorCode.ServiceUnavailable, "The server took too long.");
        }
        catch (Exception problem) when (!context.RequestAborted.IsCancellationRequested)
        {
            log.LogError(problem, "{Path} failed", context.Request.Path);
            return Error(BackendErrorCode.InternalServerError, "The server could not do this.");
        }
    }

    /// <summary>
    /// Counts a request for the player who is signed in, or else for his address, which many may share, as at a school. Tells whether he is signed
    /// in.
    /// </summary>
    private async Task<bool> Charge(HttpContext context)
    {
        if (await sessions.PlayerOf(context.SessionToken()) is not { } player)
        {
            limits.Request(context);
            return false;
        }
        limits.Request(player);
        await origins.Note(player, Limits.Source(context, Limits.Customer));
        return true;
    }

    private async Task<Refusal> NotSignedIn(string? session) => await sessions.EndOf(session) switch
    {
        SessionEnd.Replaced => new Refusal("You are playing at another computer.", BackendErrorCode.PlayingElsewhere),
        var end => new Refusal("Sign in first.", BackendErrorCode.InvalidSessionTicket)
        {
            Details = end == SessionEnd.Unknown && session != null ? new() { [BackendError.UnknownSession] = [] } : null,
        },
    };

    private static (int, string) Error(BackendErrorCode code, string message, Dictionary<string, List<string>>? details = null) => (
        code switch
        {
            BackendErrorCode.InternalServerError => 500,
            BackendErrorCode.ServiceUnavailable or BackendErrorCode.StorageDamaged => 503,
            BackendErrorCode.StorageFull => 507,
            BackendErrorCode.InvalidSessionTicket or BackendErrorCode.NotAuthenticated or BackendErrorCode.PlayingElsewhere => 401,
            BackendErrorCode.AccountBanned => 403,
            BackendErrorCode.InvalidRequest => 400,
            BackendErrorCode.ClientRequestRateLimitExceeded or BackendErrorCode.RequestLimitExceeded => 429,
            _ => 409,
        },
        // The code goes out as a number, which an older game can read even if it has no name for it.
        Json(new { code = (int)code, message, details }));

    private static string? Data(Answer answer) =>
        answer.Error == BackendErrorCode.None ? answer.Data : throw new Refusal(answer.Note!, answer.Error);

    /// <summary>A refusal is a script's normal answer; only a fault of the server ends the script with an error.</summary>
    private ScriptResult Script(ScriptCall call, Answer answer, HttpContext context)
    {
        if (answer.Error == BackendErrorCode.None) return new() { Response = new() { s = true, e = answer.Note, d = answer.Data, paid = answer.Paid } };
        if (answer.Error != BackendErrorCode.InternalServerError) return new() { Response = new() { e = Say(answer.Note, context) } };

        var details = new PlayFabApiErrorDetails
        {
            code = 500,
            status = "Error",
            error = answer.Error.ToString(),
            errorCode = (int)answer.Error,
            errorMessage = answer.Note,
        };
        return new()
        {
            Error = new ScriptError("ScriptFailed", answer.Note!),
            Logs = [new ScriptLog("Error", $"{call.h}/{call.m} failed", new ScriptLogData(details))],
        };
    }

    /// <summary>Functions answer with a result record: a value, or an error in the same place.</summary>
    private string Function(Answer answer, HttpContext context) => answer.Error == BackendErrorCode.None
        ? $"{{\"Value\":{answer.Data ?? "null"}}}"
        : Json(Result.Failure(new Error { ErrorCode = answer.Social, Message = Say(answer.Note, context), InvalidField = answer.Field }));

    /// <summary>Takes the same time however much of the text is right.</summary>
    private static bool SameText(string? text, string key) =>
        CryptographicOperations.FixedTimeEquals(SHA256.HashData(Encoding.UTF8.GetBytes(text ?? "")), SHA256.HashData(Encoding.UTF8.GetBytes(key)));

    private string? Say(string? reason, HttpContext context) => phrases.Say(reason, context.Request.Headers.AcceptLanguage.FirstOrDefault());

    private static string? RequestId(HttpContext context) => context.Request.Headers[BackendRoutes.RequestHeader].FirstOrDefault();

    private static string Json<T>(T value) => ContractJson.Write(value);
}
