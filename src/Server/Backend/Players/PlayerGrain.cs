using Orleans.Placement;
using Orvo.Contract;
using Orvo.Server.Backend.Scripts;
using Orvo.Server.Cluster;

namespace Orvo.Server.Backend.Players;

/// <summary>
/// Holds one player in memory, answers his requests one after another, and stores what they change. It lives on the server that the player came to, so
/// that most of his requests go no further.
/// </summary>
[PreferLocalPlacement]
internal sealed class PlayerGrain(PlayerStore store, MethodTable methods, EconomyTables tables, TimeProvider clock, ILogger<PlayerGrain> log)
    : Grain, IPlayerGrain
{
    private const int RememberedAnswers = 20;
    private const int MostAttempts = 3;
    /// <summary>How long news are recognised when they come again: their sender may try for a long time.</summary>
    private static readonly TimeSpan newsLife = TimeSpan.FromDays(90);

    private readonly Queue<(string Request, Answer Answer)> answers = [];
    private StoredPlayer? stored;
    /// <summary>News for other players, as they are stored: those of a request that still runs may be taken back, and are not among them.</summary>
    private Message[] outgoing = [];
    private bool isDelivering;
    /// <summary>Ends when all <see cref="Player.Tidings"/> so far are told.</summary>
    private Task telling = Task.CompletedTask;

    private string Id => this.GetPrimaryKeyString();

    public override async Task OnActivateAsync(CancellationToken cancel)
    {
        try
        {
            if (await Read()) Send();
        }
        catch (Refusal)
        {
            // The next request meets the same trouble, and its sender is told.
        }
    }

    public async Task<Answer> Run(string operation, string? argument, string? request)
    {
        if (methods.Find(operation) is not { } method)
            return Answer.Failed(new Refusal("There is no method of this name.", BackendErrorCode.InvalidRequest));
        try
        {
            var answer = await RunOnce(method, argument, request);
            // What players share is read only after the change, and again when the request comes again: others may have changed it, too.
            return method.Tell == null || answer.Error != BackendErrorCode.None ? answer : answer with { Data = (await method.Tell(Id, argument)).Data };
        }
        catch (Refusal refusal)
        {
            return Answer.Failed(refusal);
        }
    }

    /// <summary>Runs a method, unless this request was answered before. If another server has changed the player meanwhile, it is tried again.</summary>
    private async Task<Answer> RunOnce(Method method, string? argument, string? request)
    {
        if (request != null && answers.FirstOrDefault(entry => entry.Request == request).Answer is { } earlier) return earlier;
        for (var attempt = 1; ; attempt++)
        {
            // Whatever was begun and not finished is forgotten by reading the player anew.
            if (stored == null && !await Read()) return Answer.Failed(new Refusal("There is no such player.", BackendErrorCode.InvalidRequest));
            try
            {
                return await Try(method, argument, request, stored!);
            }
            catch (Outdated) when (attempt < MostAttempts)
            {
                stored = null;
            }
            catch (AnsweredBefore repeated)
            {
                stored = null;
                Remember(request!, repeated.Answer);
                return repeated.Answer;
            }
            catch (Refusal refusal)
            {
                stored = null;
                var refused = Answer.Failed(refusal);
                // The request may have been stored before. Then a repeated purchase is refused because the first went well, and gets the first one's answer.
                return request == null || refused.IsUndecided ? refused : await store.FindAnswer(Id, request) ?? refused;
            }
            catch (Exception problem)
            {
                stored = null;
                log.LogError(problem, "{Operation} of {Player} failed", method.Path, Id);
                return Answer.Broken;
            }
        }
    }

    private async Task<Answer> Try(Method method, string? argument, string? request, StoredPlayer before)
    {
        var player = new Player(Id, before.State, tables, store, GrainFactory, clock, log) { Request = request };
        var reply = await method.Run(player, argument);
        var answer = new Answer(reply.Data, reply.Note, Paid: player.Spent.Count > 0 ? player.Spent : null);
        if (!method.Changes && !player.Changed) return answer;

        await store.Save(player, before.Revision, NewsHandler.Owns(method.Path) ? newsLife : PlayerStore.AnswerLife, answer);
        stored = new(player.State, before.Revision + 1);
        if (request != null) Remember(request, answer);
        Send();
        if (player.Tidings is { } tidings) telling = Tell(telling, tidings);
        return answer;
    }

    /// <summary>Tells others of changes, one after another. Nobody waits for it: a friend with a bad line must not hold the player up.</summary>
    private async Task Tell(Task before, Func<Task> tidings)
    {
        await before;
        try
        {
            await tidings();
        }
        catch (Exception problem)
        {
            log.LogWarning("Some did not hear what {Player} has changed: {Problem}", Id, problem.Message);
        }
    }

    public async Task SendNews()
    {
        if (stored != null || await Read()) Send();
    }

    /// <summary>Reads the player from the database, and tells whether there is one.</summary>
    private async Task<bool> Read()
    {
        stored = await store.Load(Id);
        return stored != null;
    }

    private void Send()
    {
        outgoing = [.. stored!.State.Outbox];
        if (outgoing.Length > 0) Deliver().Ignore();
    }

    private void Remember(string request, Answer answer)
    {
        answers.Enqueue((request, answer));
        if (answers.Count > RememberedAnswers) answers.Dequeue();
    }

    /// <summary>Takes news to other players. What can't be delivered now goes out with the next change, or when the <see cref="Courier"/> asks.</summary>
    private async Task Deliver()
    {
        if (isDelivering) return;
        isDelivering = true;
        try
        {
            while (outgoing.FirstOrDefault() is { } message)
            {
                var answer = await Moving.Insist(() => GrainFactory.GetGrain<IPlayerGrain>(message.To).Run(message.Operation, message.Argument, message.Id));
                if (answer.IsUndecided) return;
                var end = answer.Error == BackendErrorCode.None ? NewsHandler.Delivered : NewsHandler.Refused;
                // This change is stored like any other, and then Send leaves the message out of the outgoing ones.
                var noted = await this.AsReference<IPlayerGrain>().Run(end.Path, ContractJson.Write(message.Id), null);
                if (noted.Error != BackendErrorCode.None) return;
            }
        }
        catch (Exception problem)
        {
            log.LogWarning("News from {Player} have to wait: {Problem}", Id, problem.Message);
        }
        finally
        {
            isDelivering = false;
        }
    }
}
