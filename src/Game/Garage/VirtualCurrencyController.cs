using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Animates;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

/// <summary>The player's money above a screen. What is paid or won rolls to its new amount.</summary>
public sealed class VirtualCurrencyController : Component
{
    private RouletteText silverPointsRoulette = null!, goldPointRoulette = null!, casePointsRoulette = null!, specialPointsRoulette = null!;
    private Component casePointsPlace = null!, specialPointsPlace = null!;
    private int silverPoints, goldPoints, casePoints, specialPoints;

    /// <summary>While it is true the amounts on show do not change, so that they do not give away a prize that is still a secret.</summary>
    public bool IsHeld
    {
        get;
        set
        {
            field = value;
            if (!value) Show();
        }
    }

    public static VirtualCurrencyController Make() =>
        Row(26, (24, 0), name: "infoPanel").OnPanel().Height(Theme.Touch).Object.Add<VirtualCurrencyController>();

    /// <summary>Where an amount is shown; none for what is not counted here.</summary>
    public Component? PlaceOf(Currency currency) => currency switch
    {
        Currency.SL => silverPointsRoulette,
        Currency.GL => goldPointRoulette,
        Currency.CP => casePointsRoulette,
        Currency.SP => specialPointsRoulette,
        _ => null,
    } is { Object.ActiveInTree: true } shown ? shown : null;

    protected override void OnWake()
    {
        this.Holds(
            specialPointsPlace = Amount(Currency.SP, "special", out specialPointsRoulette),
            casePointsPlace = Amount(Currency.CP, "casePoints", out casePointsRoulette),
            Amount(Currency.SL, "silver", out silverPointsRoulette),
            Amount(Currency.GL, "gold", out goldPointRoulette));
        Purse.Changed.RefreshWhileShown(this, Show);
    }

    protected override void OnEnabled()
    {
        Remember(Purse.Now);
        silverPointsRoulette.SetValueForced(NumberFormatter.NiceNumber(silverPoints));
        goldPointRoulette.SetValueForced(NumberFormatter.NiceNumber(goldPoints));
        casePointsRoulette.SetValueForced(NumberFormatter.NiceNumber(casePoints));
        specialPointsRoulette.SetValueForced(NumberFormatter.NiceNumber(specialPoints));
    }

    private static Component Amount(Currency currency, string name, out RouletteText amount)
    {
        var label = Title(size: Theme.Normal, name: name);
        var row = Row(8, name: name).Holds(Text(OrvoSettings.Instance.GetCurrencyVisual(currency.ToString()).IconCode), label).Tells("currency" + currency);
        amount = label.Object.Add<RouletteText>();
        // Everybody knows silver and gold. The other coins can be pressed, so that players without a mouse can read what they are, too.
        if (currency is Currency.CP or Currency.SP)
            row.Object.Add<Button>(static coin => coin.IsAside = true).Clicked.Bind(static coin => coin.Object.Get<Tooltip>()!.Tell());
        return row;
    }

    private void Show()
    {
        if (IsHeld) return;
        var purse = Purse.Now;
        Roll(silverPointsRoulette, silverPoints, purse.Silver);
        Roll(goldPointRoulette, goldPoints, purse.Gold);
        Roll(casePointsRoulette, casePoints, purse.CasePoints);
        Roll(specialPointsRoulette, specialPoints, purse.SpecialPoints);
        Remember(purse);

        static void Roll(RouletteText text, int before, int now)
        {
            if (before != now) text.SetValue(NumberFormatter.NiceNumber(now)).ByItself();
        }
    }

    // Case points and special points are only shown to players who have some.
    private void Remember(Purse purse)
    {
        (casePoints, goldPoints, silverPoints, specialPoints) = (purse.CasePoints, purse.Gold, purse.Silver, purse.SpecialPoints);
        (casePointsPlace.Object.Active, specialPointsPlace.Object.Active) = (casePoints > 0, specialPoints > 0);
    }
}
