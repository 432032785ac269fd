using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Backend;

namespace Orvo.Game.Account;

/// <summary>
/// What the player has earned by driving and the server does not have yet. It is kept when the game closes, and sent again until it arrives.
/// </summary>
public sealed class Earnings : PlayerState<Earnings>
{
    private const float SecondsToNextTry = 15;

    /// <summary>All that the server has not confirmed, what is on its way included.</summary>
    private readonly Dictionary<Kind, int> waiting = [];
    /// <summary>What was sent and has no answer yet.</summary>
    private readonly Dictionary<Kind, Sum> underway = [];
    /// <summary>Callers of <see cref="Bring"/> who wait to hear whether the server grants a currency.</summary>
    private readonly Dictionary<Currency, TaskCompletionSource<bool>> asked = [];
    private bool isSending, hasMore;
    /// <summary>Key under which this computer keeps what waits; null until what was kept last time has been read.</summary>
    private string? storeKey;
    private Task sending = Task.CompletedTask;
    private IDisposable? nextTry;

    /// <summary>A currency, points for the season's event, or experience. <see cref="Currency.EP"/> is the race pass's.</summary>
    private readonly record struct Kind(Currency? Currency, bool IsForEvent = false)
    {
        public static readonly Kind Experience = new(null);
        public static readonly Kind EventPoints = new(null, IsForEvent: true);
    }

    /// <summary>An amount that was sent. Without an answer it is sent again with the same request id, so that the server counts it once.</summary>
    private sealed record Sum(int Amount, string Request)
    {
        [JsonIgnore]
        public TaskCompletionSource<bool>? Answer { get; set; }
    }

    private sealed record Kept(Kind Kind, int Amount, Sum? Underway);

    /// <summary>At the last try, the server did not answer to some of what waits.</summary>
    public bool IsLate { get; private set; }

    /// <summary>How much of a currency waits.</summary>
    public int this[Currency currency] => waiting.GetValueOrDefault(new(currency));
    public int Experience => waiting.GetValueOrDefault(Kind.Experience);

    public void Add(Currency currency, int amount) => Add(new Kind(currency), amount);

    /// <summary>Adds it, and sends all that waits.</summary>
    /// <returns>Whether the server grants it. The answer may take long while the line is down.</returns>
    public Task<bool> Bring(Currency currency, int amount)
    {
        if (!asked.TryGetValue(currency, out var answer)) asked[currency] = answer = new(TaskCreationOptions.RunContinuationsAsynchronously);
        Add(currency, amount);
        Send().ByItself();
        return answer.Task;
    }

    /// <summary>Points for the season's event: those that are on their way to the server, and those that go out next.</summary>
    public (int Underway, int Next) EventPoints =>
        underway.GetValueOrDefault(Kind.EventPoints)?.Amount is { } told ? (told, waiting[Kind.EventPoints] - told) : (0, waiting.GetValueOrDefault(Kind.EventPoints));

    public void AddEventPoints(int amount) => Add(Kind.EventPoints, amount);

    public void AddExperience(int amount) => Add(Kind.Experience, amount);

    /// <summary>Sends all that waits, also what comes while it sends. What does not arrive goes on waiting, and is sent again after a while.</summary>
    public Task Send()
    {
        hasMore = true;
        // The game may be closed before the answer to what is on its way.
        if (storeKey is not null) Keep();
        if (!isSending && PlayfabController.instance is { IsSignedIn: true } account) sending = SendAll(account);
        return sending;
    }

    private async Task SendAll(PlayfabController account)
    {
        isSending = true;
        var isLost = false;
        try
        {
            Remember();
            Keep();
            while (hasMore)
            {
                hasMore = false;
                foreach (var kind in waiting.Keys.Where(kind => waiting[kind] > 0).ToArray())
                {
                    // Another player may have signed in by now. What waits is kept for the one who earned it.
                    if (this != Now) return;
                    isLost |= !await Send(kind);
                }
            }
        }
        finally
        {
            isSending = false;
        }
        IsLate = isLost;
        // One next try is enough, however often Send was called. Another player may have signed in by then.
        nextTry?.Dispose();
        if (isLost) nextTry = Loop.Delay(SecondsToNextTry, () => (this == Now ? Send() : Task.CompletedTask).ByItself("Earnings"), account);
    }

    /// <summary>Adds what was kept when the game was last closed without a line to the server.</summary>
    private void Remember()
    {
        if (storeKey is not null) return;
        storeKey = Identity.Own("earnings");
        foreach (var (kind, amount, sum) in Store.Main.Get<List<Kept>>(storeKey) ?? [])
        {
            Add(kind, amount);
            if (sum is not null) underway[kind] = sum;
        }
    }

    private void Keep()
    {
        List<Kept> kept = [.. waiting.Where(static sum => sum.Value > 0).Select(sum => new Kept(sum.Key, sum.Value, underway.GetValueOrDefault(sum.Key)))];
        if (kept.Count > 0) Store.Main.Set(storeKey!, kept);
        else Store.Main.Delete(storeKey!);
    }

    private void Add(Kind kind, int amount)
    {
        if (amount > 0) waiting[kind] = waiting.GetValueOrDefault(kind) + amount;
    }

    /// <returns>False when the server has not answered.</returns>
    private async Task<bool> Send(Kind kind)
    {
        // The passes report their points themselves. Until a pass is there, its points go on waiting.
        var (pass, season) = (Current<IRacePass>.It, Current<IEventPass>.It);
        if (kind.Currency == Currency.EP && pass is null || kind.IsForEvent && season is null) return true;
        var isRepeated = underway.TryGetValue(kind, out var known);
        var sum = known ?? new Sum(waiting[kind], BackendClient.NewRequest());
        underway[kind] = sum;
        if (!isRepeated && kind.Currency is { } brought && asked.Remove(brought, out var answer)) sum.Answer = answer;
        Keep();
        if (!await Report()) return false;
        underway.Remove(kind);
        waiting[kind] -= sum.Amount;
        Keep();
        if (isRepeated)
        {
            // The repeated answer has the balance of the first try, so it is read anew. What was earned since then is sent next.
            if (kind.Currency is { } currency) await Till.Read(currency);
            hasMore = true;
        }
        return true;

        async Task<bool> Report() => kind.Currency switch
        {
            Currency.EP => await pass!.EarnEP(sum.Amount, sum.Request),
            null when kind.IsForEvent => await season!.EarnPoints(sum.Amount, sum.Request),
            { } currency => await Grant(currency),
            _ => await PlayfabController.instance!.AddCareerExperience(sum.Amount, sum.Request) is { Success: true } or { Declined: true },
        };

        async Task<bool> Grant(Currency currency)
        {
            var reply = await ServerApi.User.AddCurrency(currency, sum.Amount, sum.Request);
            if (reply.Declined) Log.Warn($"{sum.Amount} {currency} were not granted: {reply.Message}");
            var isAnswered = reply.Success || reply.Declined;
            if (isAnswered) sum.Answer?.SetResult(reply.Success);
            return isAnswered;
        }
    }
}

/// <summary>The race pass of the season.</summary>
public interface IRacePass
{
    bool IsActive { get; }

    /// <summary>The level that the player has reached in it; 0 between two seasons.</summary>
    int Level { get; }

    /// <summary>How many more points the player can earn today. Those that still wait for the server are counted as earned.</summary>
    int PointsLeft { get; }

    /// <param name="request">Id of this report. Sent again with the same id, it counts once.</param>
    /// <returns>Whether the server has said yes or no. If not, the points go on waiting.</returns>
    Task<bool> EarnEP(int points, string request);
}

/// <summary>The pass of the season's event.</summary>
public interface IEventPass
{
    /// <inheritdoc cref="IRacePass.EarnEP"/>
    Task<bool> EarnPoints(int points, string request);
}
