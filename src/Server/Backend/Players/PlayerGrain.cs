using Orvo.Contract;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Backend.Players;

internal sealed class PlayerGrain(PlayerStore store, MethodTable methods, EconomyTables tables, TimeProvider clock, ILogger<PlayerGrain> log)
    : Grain, IPlayerGrain
{
    private const int RememberedAnswers = 20;
    /// <summary>How long a request is recognised when it comes again. News can wait long for a player who isn't there.</summary>
    private static readonly TimeSpan requestLife = TimeSpan.FromDays(1);
    private static readonly TimeSpan newsLife = TimeSpan.FromDays(90);

    private readonly Queue<(string Request, Answer Answer)> answers = [];
    private PlayerState? state;
    private bool delivering;

    private string Id => this.GetPrimaryKeyString();

    public override Task OnActivateAsync(CancellationToken cancel)
    {
        state = store.Load(Id);
        if (state?.Outbox.Count > 0) Deliver().Ignore();
        return Task.CompletedTask;
    }

    public async Task<Answer> Run(string operation, string? argument, string? request)
    {
        if (request != null && answers.FirstOrDefault(entry => entry.Request == request).Answer is { } earlier) return earlier;
        if (methods.Find(operation) is not { } method) return Answer.Failed(BackendErrorCode.InvalidRequest, $"There is no method \"{operation}\".");

        // Whatever was begun and not finished is forgotten by reading the player anew.
        state ??= store.Load(Id);
        if (state == null) return Answer.Failed(BackendErrorCode.InvalidRequest, "There is no such player.");

        var player = new Player(Id, state, tables, store, clock, log);
        try
        {
            var reply = method.Run(player, argument);
            var answer = new Answer(reply.Data, reply.Note);
            if (method.Changes || player.Changed)
            {
                state = player.State;
                answer = await store.Save(player, request, NewsHandler.Owns(operation) ? newsLife : requestLife, answer);
                if (request != null) Remember(request, answer);
                if (state.Outbox.Count > 0) Deliver().Ignore();
            }
            return answer;
        }
        catch (AnsweredBefore repeated)
        {
            state = null;
            if (request != null) Remember(request, repeated.Answer);
            return repeated.Answer;
        }
        catch (Refusal refusal)
        {
            state = null;
            // What is bought already can't be bought again: a repetition has to hear that it went well.
            return (request == null ? null : store.FindAnswer(Id, request)) ?? Answer.Failed(refusal.Code, refusal.Message);
        }
        catch (Exception problem)
        {
            state = null;
            log.LogError(problem, "{Operation} of {Player} failed", operation, Id);
            return Answer.Failed(BackendErrorCode.InternalServerError, "The server could not do this.");
        }
    }

    private void Remember(string request, Answer answer)
    {
        answers.Enqueue((request, answer));
        if (answers.Count > RememberedAnswers) answers.Dequeue();
    }

    /// <summary>Takes news to other players. What can't be delivered now goes out with the next change or the next start.</summary>
    private async Task Deliver()
    {
        if (delivering) return;
        delivering = true;
        try
        {
            while (state?.Outbox.FirstOrDefault() is { } message)
            {
                var answer = await GrainFactory.GetGrain<IPlayerGrain>(message.To).Run(message.Operation, message.Argument, message.Id);
                if (answer.Error == BackendErrorCode.InternalServerError) return;
                var noted = await this.AsReference<IPlayerGrain>().Run(NewsHandler.Delivered, ContractJson.Write(message.Id), null);
                if (noted.Error != BackendErrorCode.None) return;
            }
        }
        catch (Exception problem)
        {
            log.LogWarning(problem, "News from {Player} have to wait", Id);
        }
        finally
        {
            delivering = false;
        }
    }
}
