using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Details;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>The cards of the chest just opened: to keep, to fit, or to sell at once.</summary>
[OnScreens(ScreenId.ChestContent)]
public sealed class ChestScreen : Component, IScreenPart, ITakesBack
{
    private const float Size = 1.9f;

    private readonly List<ItemUiSettings> cards = [];
    private Flow row = null!;
    private Toggle selectAllToggle = null!;
    private Button sellButton = null!;
    private CardSale sale = null!;

    public void Open(ScreenVisit visit)
    {
        row.Object.DestroyChildren();
        cards.Clear();
        if (CarPark.Now.Current is not { } car) return;
        var found = Inventory.Now.ChestCards.Values.Order().ToList();
        ItemSettings.SortByCar(car.carName, ref found);
        foreach (var detail in found)
        {
            var card = ItemUiSettings.Make(Press);
            // The card is enlarged below, so the row keeps room for its full size.
            row.Holds(Area(ItemUiSettings.Width * Size, ItemUiSettings.Height * Size).Holds(card.Pin(Place.Middle)));
            card.Transform.LocalScale = new Vector3(Size, Size, 1);
            card.Show(detail, car);
            cards.Add(card);
        }
        sale.Enable(false);
    }

    public bool TakeBack()
    {
        if (!sale.IsOn) return false;
        sale.Enable(false);
        return true;
    }

    protected override void OnWake()
    {
        sale = new CardSale(this, () => cards.Select(static card => card.sourceItem).Where(CardSale.CanSell), ShowSale, isStock: false);
        this.Holds(ShopGround.Lay(this), Column(44, along: Align.Middle, across: Align.Middle, name: "Chest content").Fill().Holds(
            row = Row(28, along: Align.Middle, name: "Cards"),
            Row(16, along: Align.Middle, name: "Sale").Holds(
                selectAllToggle = Choice("", changed: sale.TakeAll, name: "selectAllToggle").Says("selectAllDetail"),
                sellButton = Button(" ", sale.Press, "sellButton"),
                MainButton("", ToCards, "toCards").Says("chestFit"))));
        Inventory.Changed.Add(this, Tidy);
    }

    // The way back from the cards leads past this screen and the shop, and past the cards if the player came from there.
    private static void ToCards()
    {
        var screens = UiController.instance!;
        screens.SwitchScreen(ScreenId.Details);
        var way = screens.uiStack;
        while (way.TryPeek(out var last) && last is ScreenId.ChestContent or ScreenId.Shop or ScreenId.Details or ScreenId.DetailCards) way.Pop();
    }

    private void Press(ItemUiSettings card)
    {
        if (sale.IsOn) sale.Toggle(card.sourceItem);
        else ToCards();
    }

    /// <summary>What was sold is gone; with the last card there is nothing more to look at.</summary>
    private void Tidy()
    {
        if (!Running || cards.Count == 0) return;
        foreach (var card in cards.Where(static card => !CardSale.CanSell(card.sourceItem)).ToArray())
        {
            cards.Remove(card);
            card.Transform.Parent!.Object.Destroy();
        }
        if (cards.Count > 0) return;
        // While cards are being sold, the step back would only end the sale and not leave this screen.
        sale.Enable(false);
        UiController.instance?.Close(ScreenId.ChestContent);
    }

    private void ShowSale()
    {
        selectAllToggle.Object.Active = sale.CanTakeAll;
        selectAllToggle.SetSilently(sale.HasAll);
        sellButton.Text = sale.Label;
        foreach (var card in cards)
        {
            card.Select(sale.Contains(card.sourceItem), forSale: true);
            if (sale.IsOn) card.ShowPrice();
            else card.UpdateState();
        }
    }
}
