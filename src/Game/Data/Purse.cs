using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>The new balances. The pumpkin points are those in <see cref="Purse.SpecialPoints"/>, and the event points are the race pass's.</summary>
public readonly record struct VirtualCurrencyStateChanged(
    int casePoints, int goldPoints, int silverPoints, int pumpkinPoints, int eventPoints, int clanPoints);

/// <summary>The player's balances, as this machine knows them; the real ones lie on the server.</summary>
public sealed class Purse : PlayerState<Purse>
{
    private readonly Dictionary<Currency, int> balances = [];

    static Purse() => Loop.Restarted += Changed.Clear;

    public static Signal<VirtualCurrencyStateChanged> Changed { get; } = new();

    public int Silver { get => this[Currency.SL]; set => this[Currency.SL] = value; }
    public int Gold { get => this[Currency.GL]; set => this[Currency.GL] = value; }
    public int CasePoints { get => this[Currency.CP]; set => this[Currency.CP] = value; }
    public int RareKeys { get => this[Currency.RK]; set => this[Currency.RK] = value; }
    public int LegendaryKeys { get => this[Currency.LK]; set => this[Currency.LK] = value; }
    public int SpecialPoints { get => this[Currency.SP]; set => this[Currency.SP] = value; }
    /// <summary>Points of the race pass, in spite of the name. Those of the season's event are no currency.</summary>
    public int EventPoints { get => this[Currency.EP]; set => this[Currency.EP] = value; }
    public int ClanPoints { get => this[Currency.CC]; set => this[Currency.CC] = value; }

    /// <summary>
    /// A balance. Setting one tells nobody, so that several can change at once; call <see cref="Tell"/> then. Watched videos are a currency, too, but have no balance.
    /// </summary>
    public int this[Currency currency]
    {
        get => balances.GetValueOrDefault(currency);
        set
        {
            if (currency != Currency.RV) balances[currency] = value;
        }
    }

    /// <summary>Counts the server's answers about balances and charges. By it a purchase notices another answer that came meanwhile.</summary>
    public int Answers { get; private set; }

    /// <summary>What can be paid with: clan points are not for buying.</summary>
    public int Spendable(Currency currency) => currency == Currency.CC ? 0 : this[currency];

    public bool CanPay(Price price) => Spendable(price.currency) >= price.amount;

    /// <summary>What the player lacks to pay these prices.</summary>
    public Price[] Missing(IEnumerable<Price> prices) =>
        [.. prices.Where(price => !CanPay(price)).Select(price => new Price(price.currency, price.amount - Spendable(price.currency)))];

    /// <summary>The server has charged this.</summary>
    public void Pay(IReadOnlyDictionary<Currency, int> charged)
    {
        foreach (var (currency, amount) in charged) this[currency] = Math.Max(0, this[currency] - amount);
        Answers++;
        TellIfCurrent();
    }

    /// <summary>The server has told a balance.</summary>
    public void Fill(Currency currency, int balance)
    {
        this[currency] = balance;
        Answers++;
        TellIfCurrent();
    }

    /// <summary>Takes over the balances as the server lists them. A list that is shorter leaves the rest.</summary>
    public void Fill(IReadOnlyList<int> amounts)
    {
        for (var i = 0; i < Math.Min(amounts.Count, Currencies.BalanceOrder.Count); i++) this[Currencies.BalanceOrder[i]] = amounts[i];
        Answers++;
        TellIfCurrent();
    }

    public void Tell() => Changed.Raise(new(CasePoints, Gold, Silver, SpecialPoints, EventPoints, ClanPoints));

    protected override void Announce() => Tell();

    // A late answer may be for the player before. The balances of the one who plays now haven't changed then.
    private void TellIfCurrent()
    {
        if (this == Now) Tell();
    }
}
