using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Account.Api;

/// <summary>Takes one answer of the server about money into the player's purse. Create it before the server is asked.</summary>
internal sealed class Till
{
    private readonly Purse purse = Purse.Now;
    private readonly int answersBefore = Purse.Now.Answers;

    /// <summary>Reads a balance anew: the server has changed it by itself, or a repeated answer has told an old one.</summary>
    public static async Task Read(Currency currency)
    {
        var purse = Purse.Now;
        if (await ServerApi.User.GetUserVirtualCurrency() is { Success: true, Data: var balances })
            purse.Fill(currency, Currencies.BalanceOrder.Zip(balances).First(balance => balance.First == currency).Second);
    }

    public Task Pay(IReadOnlyDictionary<Currency, int> charged) => Settle(charged.Keys, () => purse.Pay(charged));

    public Task Fill(Currency currency, int balance) => Settle([currency], () => purse.Fill(currency, balance));

    // When two answers were on their way at the same time, either may be the newer one, so the server is asked for the balances.
    private async Task Settle(IEnumerable<Currency> concerned, Action take)
    {
        if (purse.Answers == answersBefore || await ServerApi.User.GetUserVirtualCurrency() is not { Success: true, Data: var balances })
        {
            take();
            return;
        }
        foreach (var (currency, balance) in Currencies.BalanceOrder.Zip(balances))
            if (concerned.Contains(currency)) purse.Fill(currency, balance);
    }
}
