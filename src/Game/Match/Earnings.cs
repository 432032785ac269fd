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
    private readonly Dictionary<Currency, int> waiting = [];
    private bool isSending;

    public int this[Currency currency] => waiting.GetValueOrDefault(currency);

    public void Add(Currency currency, int amount)
    {
        if (amount > 0) waiting[currency] = this[currency] + amount;
    }

    /// <summary>Sends all that waits. What fails goes on waiting.</summary>
    public async Task Send()
    {
        if (isSending || PlayfabController.instance is not { IsSignedIn: true }) return;
        isSending = true;
        try
        {
            foreach (var (currency, amount) in waiting.Where(static sum => sum.Value > 0).ToArray())
            {
                if (currency == Currency.EP)
                {
                    // Points for the race pass are its owner's to credit.
                    if (Current<IRacePass>.It is not { } pass) continue;
                    pass.EarnEP(amount);
                }
                else
                {
                    var (success, _, balance) = await ServerApi.User.AddCurrency(currency, amount);
                    if (!success) continue;
                    Purse.Now[currency] = balance;
                    Purse.Now.Tell();
                }
                waiting[currency] -= amount;
            }
        }
        finally
        {
            isSending = false;
        }
    }
}

/// <summary>The race pass of the season.</summary>
public interface IRacePass
{
    bool IsActive { get; }
    void EarnEP(int points);
}
