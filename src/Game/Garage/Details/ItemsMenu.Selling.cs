using Orvo.Game.Data;

namespace Orvo.Game.Garage.Details;

// Selling many cards at once: what the menu shows before the player chooses them, and while he does.
public sealed partial class ItemsMenu
{
    private CardSale sale = null!;

    private void ShowPrices()
    {
        foreach (var card in ShownCards)
        {
            if (sale.IsOn && CardSale.CanSell(card.sourceItem)) card.ShowPrice();
            else card.UpdateState();
        }
    }

    private void ShowSale()
    {
        if (sale.IsOn && chosenId is not null) Choose(null);
        selectAllToggle.Object.Active = sale.CanTakeAll;
        selectAllToggle.SetSilently(sale.HasAll);
        invertoryCounter.Object.Active = !sale.IsOn;
        sellButton.Object.Active = list.Fitting.Concat(list.Others).Any(CardSale.CanSell);
        sellButton.Text = sale.Label;
        ShowSelection();
        ShowPrices();
    }
}
