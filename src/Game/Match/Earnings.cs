using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Match;

/// <summary>
/// What the player has earned on the road and his account does not have yet. It outlives the match and is sent again until the server has it.
/// </summary>
public sealed class Earnings : PlayerState<Earnings>
{
    private const float SecondsToNextTry = 15;

    private readonly Dictionary<Currency, int> waiting = [];
    private bool isSending, hasMore;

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
                foreach (var (currency, amount) in waiting.Where(static sum => sum.Value > 0).ToArray()) isLost |= !await Send(currency, amount);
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
    private async Task<bool> Send(Currency currency, int amount)
    {
        if (currency == Currency.EP)
        {
            // Points for the race pass are its owner's to credit.
            if (Current<IRacePass>.It is not { } pass) return true;
            pass.EarnEP(amount);
        }
        else
        {
            var reply = await ServerApi.User.AddCurrency(currency, amount);
            if (reply is { Success: false, Declined: false }) return false;
        }
        waiting[currency] -= amount;
        return true;
    }
}

/// <summary>The race pass of the season.</summary>
public interface IRacePass
{
    bool IsActive { get; }
    void EarnEP(int points);
}
