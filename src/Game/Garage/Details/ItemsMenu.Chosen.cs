using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Details;

// The card that the player looks at, and what he can do with it.
public sealed partial class ItemsMenu
{
    private Label cardName = null!, cardRarity = null!, perkText = null!, conditionText = null!;
    private Button installButton = null!, repairBtn = null!, speedUpForGoldBtn = null!, speedUpForVideoBtn = null!;

    /// <summary>The chosen card; until the player chooses one, the card that is on the car.</summary>
    private ItemSettings? Chosen => list.Fitting.Concat(list.Others).FirstOrDefault(card => card.itemID == chosenId) ?? list.Fitting.FirstOrDefault();

    private Component ChosenSheet() => Column(14, (28, 22), name: "Chosen card").OnPanel().Holds(
        Row().Holds(cardName = Title(size: Theme.Caption).Grow(), cardRarity = Title(size: Theme.Normal)),
        perkText = Text(size: Theme.Small, color: Theme.Muted).Wrapped(),
        conditionText = Text(size: Theme.Small),
        repairBtn = Button(" ", RepairDetail, "repairBtn"),
        speedUpForGoldBtn = Button(" ", SpeedUpRepairForGold, "speedUpForGoldBtn"),
        speedUpForVideoBtn = Button(" ", SpeedUpRepairForAd, "speedUpForVideoBtn"),
        installButton = MainButton(" ", () => Install(Chosen!), "installButton").Says("install"));

    private void ShowChosen()
    {
        sheet.Object.Active = IsList && Chosen is not null;
        if (Chosen is not { } card || CarPark.Now.Current is not { } car) return;
        cardName.Text = Texts(card.typeID.ToString());
        (cardRarity.Text, cardRarity.Color) = (Texts($"rarity{card.rarity}"), Theme.Rarity(card.rarity));
        perkText.Text = CardTexts.Describe(card, car.carInstalledCards.Values);
        perkText.Object.Active = perkText.Text.Length > 0;
        conditionText.Text = !card.Fits(car.carName) ? $"{Texts("onlyfor")} {CarList.Find(card.carID)?.Name ?? card.carID}"
            : card.repairs ? Texts("underRepair")
            : car.carInstalledCards.ContainsKey(card.itemID) && card.condition == 100 ? Texts("installed")
            : card.condition == 0 ? Texts("broken") : $"{Texts("detailState")} {card.condition}%";
        conditionText.Color = card.condition == 0 && !card.repairs ? Theme.Bad : Theme.Text;
        repairBtn.Object.Active = card is { repairs: false, condition: < 100 };
        repairBtn.Text = $"{Texts("repair")}  {NumberFormatter.NiceNumber(card.GetRepairPrice())} <sprite=4>";
        speedUpForGoldBtn.Object.Active = card.repairs;
        speedUpForGoldBtn.Text = $"{Texts("finishNow")}  {card.GetSpeedUpRepairPrice()} <sprite=6>";
        speedUpForVideoBtn.Object.Active = card.repairs && ADS_Manager.Instance.IsRewardedLoaded;
        speedUpForVideoBtn.Text = $"<sprite=RV> {Texts("free")}";
        var hadFocus = Focus.Current == installButton;
        installButton.Object.Active = CanInstall(card) && !card.repairs && !sale.IsOn;
        // Otherwise the focus would jump from the hidden button to the nearest one, which sells cards.
        if (hadFocus && !installButton.Object.Active && ShownCards.FirstOrDefault(shown => shown.sourceItem.itemID == card.itemID) is { } tile)
            Focus.Lead(tile.Object.Get<Button>()!);
    }

    private async Task RepairDetail()
    {
        // IsLocked also tells the player why a locked car is not repaired.
        if (Chosen is not { } card || CarPark.Now.Current is not { } car || UiController.IsLocked(car)) return;
        var question = string.Format(Texts("detailRepair"), DetailRepairs.LengthOf(card).ToTimerText(useOnlyHour: false));
        if (await Deal.Agrees(this, question, new Price(Currency.SL, card.GetRepairPrice()))) await DetailWorkshop.Repair(car, card);
    }

    private async Task SpeedUpRepairForGold()
    {
        if (Chosen is not { } card || CarPark.Now.Current is not { } car) return;
        if (await Deal.Agrees(this, "speedUpDetailRepair", new Price(Currency.GL, card.GetSpeedUpRepairPrice())))
            await DetailWorkshop.SpeedUpRepair(car, card, forGold: true);
    }

    private async Task SpeedUpRepairForAd()
    {
        if (Chosen is not { } card || CarPark.Now.Current is not { } car) return;
        if (await ADS_Manager.Instance.ShowRewardedADS(AdvertPlacement.Repair) is null) return;
        PlayfabController.ReportAppMetricaEvent("RewardVideoFinished", AdvertPlacement.Repair, 1);
        await DetailWorkshop.SpeedUpRepair(car, card, forGold: false);
    }
}
