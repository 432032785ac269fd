using System.Globalization;

namespace Orvo.Contract;

public enum Currency
{
    /// <summary>Silver.</summary>
    SL,
    /// <summary>Gold.</summary>
    GL,
    /// <summary>Case points.</summary>
    CP,
    /// <summary>Rare keys.</summary>
    RK,
    /// <summary>Legendary keys.</summary>
    LK,
    /// <summary>Special points.</summary>
    SP,
    /// <summary>Paid by watching a rewarded video; has no balance.</summary>
    RV,
    /// <summary>Points of the race pass, which some names and messages call event points.</summary>
    EP,
    /// <summary>Clan points.</summary>
    CC,
}

public static class Currencies
{
    /// <summary>The order in which a read of the balances lists them. It differs from the order of the enumeration.</summary>
    public static readonly IReadOnlyList<Currency> BalanceOrder =
        [Currency.SL, Currency.CP, Currency.GL, Currency.RK, Currency.LK, Currency.SP, Currency.EP, Currency.CC];

    private static readonly NumberFormatInfo Groups = new() { NumberGroupSeparator = " " };

    /// <summary>An amount as rich text: coloured digits, in groups of three, and the currency's icon.</summary>
    public static string Format(Currency currency, int amount)
    {
        var (colour, icon) = currency switch
        {
            Currency.SL => ("<#D8EAFF>", "<sprite=4>"),
            Currency.GL => ("<#E9B724>", "<sprite=6>"),
            Currency.CP => ("<#E2702B>", "<sprite=5>"),
            Currency.RK => ("<#D089F9>", "<sprite=13>"),
            Currency.LK => ("<#E9B724>", "<sprite=14>"),
            Currency.SP => ("<#E3702C>", "<sprite=16>"),
            Currency.EP => ("<#FF900F>", "<sprite=41>"),
            Currency.CC => ("<#E9B724>", "<sprite=CC>"),
            _ => ("", ""),
        };
        return $"{colour}{amount.ToString("#,0", Groups)}</color> {icon}";
    }
}

public class CurrencyAmount
{
    public Currency currency;
    public int amount;

    public CurrencyAmount()
    {
    }

    public CurrencyAmount(Currency currency, int amount) => (this.currency, this.amount) = (currency, amount);

    public override string ToString() => Currencies.Format(currency, amount);
}

public static class CurrencyAmountExtensions
{
    /// <summary>One entry per currency, in order of first appearance, each with the sum of its amounts.</summary>
    public static List<CurrencyAmount> MergeByCurrency(this IEnumerable<CurrencyAmount> amounts) =>
        amounts.GroupBy(entry => entry.currency)
            .Select(group => new CurrencyAmount(group.Key, group.Sum(entry => entry.amount)))
            .ToList();
}

public class Price
{
    public Currency currency;
    public int amount;

    public Price()
    {
    }

    public Price(Currency currency, int amount) => (this.currency, this.amount) = (currency, amount);

    public Price(CurrencyAmount worth) : this(worth.currency, worth.amount)
    {
    }

    public override string ToString() => Currencies.Format(currency, amount);
}

/// <summary>What one item costs in each currency; 0 where it isn't sold for that currency.</summary>
public class VirtualCurrencyPrices
{
    public int SL { get; set; }
    public int GL { get; set; }
    public int CP { get; set; }
    public int SP { get; set; }
    public int EP { get; set; }
    public int LK { get; set; }
    public int RK { get; set; }
    /// <summary>Real money, in cents.</summary>
    public int RM { get; set; }

    /// <summary>The price in one currency, silver before gold and so on as below. Event points and real money are left out.</summary>
    public Price? GetPrice()
    {
        if (SL != 0) return new Price(Currency.SL, SL);
        if (GL != 0) return new Price(Currency.GL, GL);
        if (CP != 0) return new Price(Currency.CP, CP);
        if (SP != 0) return new Price(Currency.SP, SP);
        if (RK != 0) return new Price(Currency.RK, RK);
        return LK != 0 ? new Price(Currency.LK, LK) : null;
    }
}
