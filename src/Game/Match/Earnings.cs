using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Backend;

namespace Orvo.Game.Match;

/// <summary>
/// What the player has earned on the road and his account does not have yet. It outlives the match and is sent again until the server has it.
/// </summary>
public sealed class Earnings : PlayerState<Earnings>
{
    private const float SecondsToNextTry = 15;

    private readonly Dictionary<Currency, int> waiting = [];
    private readonly Dictionary<Currency, Sum> underway = [];
    private bool isSending, hasMore;

    /// <summary>A part of what waits. The server may have it though its answer was lost, so it is sent again as it was.</summary>
    private sealed record Sum(int Amount, string Request);

    public int this[Currency currency] => waiting.GetValueOrDefault(currency);

    public void Add(Currency currency, int amount)
    {
        if (amount > 0) waiting[currency] = this[currency] + amount;
    }

    /// <summary>Sends all that waits, also what comes while it sends. What does not arrive goes on waiting, and is sent again after a while.</summary>
    public async Task Send()
    {
        hasMore = true;
        if (isSending || PlayfabController.instance is not { IsSignedIn: true } account) return;
        isSending = true;
        var isLost = false;
        try
        {
            while (hasMore)
            {
                hasMore = false;
                foreach (var currency in waiting.Keys.Where(currency => this[currency] > 0).ToArray()) isLost |= !await Send(currency);
            }
        }
        finally
        {
            isSending = false;
        }
        // Another player may sit here by then.
        if (isLost) Loop.Delay(SecondsToNextTry, () => (this == Now ? Send() : Task.CompletedTask).ByItself("Earnings"), account);
    }

    /// <returns>False when the server has not answered.</returns>
    private async Task<bool> Send(Currency currency)
    {
        if (currency == Currency.EP)
        {
            // Points for the race pass are its owner's to credit.
            if (Current<IRacePass>.It is not { } pass) return true;
            var points = this[currency];
            pass.EarnEP(points);
            waiting[currency] -= points;
            return true;
        }
        var isRepeated = underway.TryGetValue(currency, out var sum);
        underway[currency] = sum ??= new Sum(this[currency], BackendClient.NewRequest());
        var reply = await ServerApi.User.AddCurrency(currency, sum.Amount, sum.Request);
        if (reply is { Success: false, Declined: false }) return false;
        underway.Remove(currency);
        waiting[currency] -= sum.Amount;
        if (isRepeated)
        {
            // The answer may be the lost one, with a balance of then; and what was earned since is still here.
            await ReadBalance(currency);
            hasMore = true;
        }
        return true;
    }

    private static async Task ReadBalance(Currency currency)
    {
        var purse = Purse.Now;
        if (await ServerApi.User.GetUserVirtualCurrency() is { Success: true } balances)
            purse.Fill(currency, Currencies.BalanceOrder.Zip(balances.Data).First(balance => balance.First == currency).Second);
    }
}

/// <summary>The race pass of the season.</summary>
public interface IRacePass
{
    bool IsActive { get; }
    void EarnEP(int points);
}
