using System.Text.Json;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Game.Account.Api;

/// <summary>
/// The one road to the server for all operations of <see cref="ServerApi"/>. Their replies never throw. Failures also go to
/// <see cref="PlayfabController.OnPlayfabError"/>, unless the server only declined. Answers are read on another thread, and used on the main loop.
/// </summary>
internal static class ServerCalls
{
    /// <summary>After this many seconds, the same request is a new purchase instead of a repetition of the one that got no answer.</summary>
    private const double SecondsToAskAgain = 600;

    /// <summary>
    /// Deals that got no answer, or whose script broke off: they may have been done or not. With the request id of the last try, by which the server
    /// recognises a repetition.
    /// </summary>
    private static readonly Dictionary<string, (string Argument, string Request, double Until)> Unanswered = [];

    static ServerCalls() => Loop.Restarted += Unanswered.Clear;

    public static BackendClient Backend => OnlineServices.Backend;

    public static Task<ScriptResult> Run(Script script) => Backend.Run(script);

    public static Task<ScriptResult> Run<T>(Script<T> script, T argument, string? request = null) => Backend.Run(script, argument, request);

    /// <summary>
    /// For what costs or gives something. When the answer was lost, the server may have done it all the same. The same call then repeats the old
    /// request: the player gets the lost answer, and pays once.
    /// </summary>
    public static Task<ScriptResult> Once(Script script) => Once(script.Path, "", request => Backend.RunScript(script.Handler, script.Method, "null", request));

    /// <inheritdoc cref="Once(Script)"/>
    public static Task<ScriptResult> Once<T>(Script<T> script, T argument) =>
        Once(script.Path + ContractJson.Write(argument), "", request => Backend.Run(script, argument, request));

    /// <summary>
    /// Like <see cref="Once(Script)"/>, for a change that replaces an earlier one on the same car. Once the player has asked for another, this one
    /// counts as new, and is paid again.
    /// </summary>
    public static Task<ScriptResult> Change<T>(Script<T> script, T argument) where T : ITuningChange =>
        Once(script.Path + argument.cid, ContractJson.Write(argument), request => Backend.Run(script, argument, request));

    /// <summary>For scripts that answer without data.</summary>
    public static async Task<Reply> Done(this Task<ScriptResult> script) => await script.Read(static _ => true);

    /// <summary>For scripts whose data is plain text.</summary>
    public static Task<Reply<string>> Text(this Task<ScriptResult> script) => script.Read(static answer => answer.d);

    public static Task<Reply<T>> Read<T>(this Task<ScriptResult> script) =>
        Paid<T>(script, static answer => (ContractJson.Read<T>(answer.d), answer.e));

    /// <summary>For scripts whose answer is read in a way of its own, such as one with two values.</summary>
    public static Task<Reply<T>> Read<T>(this Task<ScriptResult> script, Func<ServerResponse, T?> read) =>
        Paid<T>(script, answer => (read(answer), null));

    /// <summary>For what the backend answers without a script.</summary>
    public static Task<Reply<T>> Read<T>(this Task<T> asked) => Answer<T>(async () => (await asked, null));

    /// <param name="deal">What the deal is about. Of each deal only the last request can be repeated.</param>
    /// <param name="argument">With another argument than last time, the request counts as new.</param>
    /// <param name="ask">Sends the request, with the id that the server knows a repetition by.</param>
    public static async Task<T> Once<T>(string deal, string argument, Func<string, Task<T>> ask)
    {
        var isRepeated = Unanswered.Remove(deal, out var earlier) && earlier.Argument == argument && earlier.Until > Clock.RealTime;
        var request = isRepeated ? earlier.Request : BackendClient.NewRequest();
        try
        {
            var result = await ask(request);
            if (result is ScriptResult { Error: not null }) Keep();
            // Balances that were read between the two tries may include the payment already: they are read anew.
            if (isRepeated && PlayfabController.instance is { } client) Loop.Delay(1, () => client.Refresh(client.GetUserVirtualCurrency).ByItself(), client);
            return result;
        }
        catch (BackendException problem) when (problem.Error.Error != BackendErrorCode.Refused)
        {
            Keep();
            throw;
        }

        void Keep() => Unanswered[deal] = (argument, request, Clock.RealTime + SecondsToAskAgain);
    }

    /// <summary>Takes from the player's purse what the server says it has charged. Callers subtract nothing.</summary>
    private static async Task<Reply<T>> Paid<T>(Task<ScriptResult> script, Func<ServerResponse, (T? Data, string? Note)> read)
    {
        var (till, result) = (new Till(), (ScriptResult?)null);
        var reply = await Answer<T>(async () => read(Check(result = await script.ConfigureAwait(false))));
        if (result?.Response?.paid is { } paid) await till.Pay(paid);
        return reply;
    }

    /// <summary>The answer of a script that went well. Everything else throws.</summary>
    private static ServerResponse Check(ScriptResult result) => result switch
    {
        { Response: { s: true } answer } => answer,
        { Error: { } broken } => throw Failure(BackendErrorCode.ScriptError, broken.Message),
        _ => throw Failure(BackendErrorCode.Refused, result.Response?.e ?? ""),
    };

    private static async Task<Reply<T>> Answer<T>(Func<Task<(T? Data, string? Note)>> ask)
    {
        try
        {
            var (data, note) = await ask();
            return new Reply<T>(null, note, data ?? throw new JsonException($"There is no {typeof(T)} in the answer."));
        }
        catch (BackendException problem)
        {
            if (problem.Error.Error != BackendErrorCode.Refused) PlayfabController.instance?.OnPlayfabError(problem.Error);
            return new Reply<T>(problem.Error, null, default!);
        }
        catch (JsonException problem)
        {
            // The game and the server disagree about an answer: a matter for their makers.
            Log.Fault(problem, typeof(T));
            return new Reply<T>(Failure(BackendErrorCode.InternalServerError, "The server's answer can't be read.").Error, null, default!);
        }
    }

    public static BackendException Failure(BackendErrorCode code, string message) => new(new BackendError { Error = code, ErrorMessage = message });
}
