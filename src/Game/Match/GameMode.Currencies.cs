using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match;

// What the player earns while he plays: the totals of the match, and what is not saved yet. To save it means to hand it to Earnings, which sends it.
public abstract partial class GameMode
{
    private readonly MatchPurse earned = new();

    /// <summary>The silver shown while the match runs; the results replace it with what the place is worth.</summary>
    public int totalSL { get => earned[Currency.SL].Total; protected set => earned[Currency.SL].Total = value; }
    public int totalCP { get => earned[Currency.CP].Total; protected set => earned[Currency.CP].Total = value; }
    /// <summary>Nothing in the game reads this, nor the one after it.</summary>
    public int totalSP { get => earned[Currency.SP].Total; protected set => earned[Currency.SP].Total = value; }
    public int totalEP { get => earned[Currency.EP].Total; protected set => earned[Currency.EP].Total = value; }

    public void AddCurrency(Currency currency, int amount, bool showNotification = false)
    {
        amount = Math.Max(amount, 0);
        earned.Add(currency, amount);
        if (currency == Currency.SL) ShowSilver();
        if (showNotification) UIObject.instance?.NotificationPanel.ShowCurrencyNotification(currency, amount, OrvoSettings.Instance.driveSkillCompletion);
    }

    /// <summary>Credits the reward of a street task or of an activity.</summary>
    /// <returns>What was credited: the race pass takes only so many points a day.</returns>
    public RewardTableElement AddRewardToLocalPlayer(RewardTableElement element)
    {
        var credited = element.Today;
        foreach (var reward in credited.rewards)
        {
            var amount = reward.AmountFor(Passes.Now.CurrencyMultiplier);
            if (reward.currency is { } currency) AddCurrency(currency, amount);
            else Earnings.Now.AddExperience(amount);
        }
        SaveCurrencies();
        return credited;
    }

    /// <summary>
    /// Sends what was handed to <see cref="Earnings"/>. A match hands over its currencies with the results; free roam, which has none, does so here.
    /// </summary>
    protected virtual void SaveCurrencies() => Earnings.Now.Send().ByItself();

    /// <summary>
    /// Changes the player's silver, also downwards, without a notification. In spite of the name it is real: free roam saves it like any other. Other
    /// currencies are ignored.
    /// </summary>
    public void AddFakeCurrency(Currency currency, int amount)
    {
        if (currency != Currency.SL) return;
        earned.Add(currency, amount);
        ShowSilver();
    }

    /// <summary>Returns what has not been saved yet, and counts it as saved from now on.</summary>
    public int SaveCurrency(Currency currency) => earned.TakeUnsaved(currency);

    private void ShowSilver()
    {
        localPlayerCar.Alive()?.UpdateSLReward(totalSL);
        UIObject.instance?.ShowSilver(totalSL);
    }
}

/// <summary>How much of each currency the player has earned in a match, and how much of that is not saved yet.</summary>
internal sealed class MatchPurse
{
    private readonly Dictionary<Currency, Sum> sums = new()
    {
        [Currency.SL] = new(),
        [Currency.CP] = new(),
        [Currency.SP] = new(),
        [Currency.EP] = new(),
    };

    public Sum this[Currency currency] => sums[currency];

    public void Add(Currency currency, int amount)
    {
        if (!sums.TryGetValue(currency, out var sum)) return;
        sum.Total += amount;
        sum.Unsaved += amount;
    }

    public int TakeUnsaved(Currency currency)
    {
        if (!sums.TryGetValue(currency, out var sum) || sum.Unsaved < 1) return 0;
        var unsaved = sum.Unsaved;
        sum.Unsaved = 0;
        return unsaved;
    }

    public sealed class Sum
    {
        public int Total { get; set; }
        public int Unsaved { get; set; }
    }
}
