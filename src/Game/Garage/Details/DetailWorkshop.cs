using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage.Details;

/// <summary>
/// What is done to detail cards: fitting, repair, sale. It belongs to no screen, so the work is finished even if the player leaves the screen while
/// the server is asked. The server decides, and its result is applied here at once.
/// </summary>
public static class DetailWorkshop
{
    private const string FirstInstall = "FirstDetailInstall", FirstSale = "FirstDetailSell";

    static DetailWorkshop() => Loop.Restarted += static () =>
    {
        InstallInProgress = false;
        Changed.Clear();
    };

    /// <summary>Cards have another place or another state, or were sold.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>One card is fitted at a time.</summary>
    public static bool InstallInProgress { get; private set; }

    /// <summary>
    /// Puts a free card into its place on a car; the one that was there becomes free. On a car that the club or a clan has locked, a card can only be
    /// replaced by one that is no rarer: so the player gets his good cards back.
    /// </summary>
    /// <returns>Whether the card was fitted.</returns>
    public static async Task<bool> Install(CarInfo car, ItemSettings card)
    {
        var isNoRarer = card.rarity <= InItsPlace()?.rarity;
        if (InstallInProgress || !isNoRarer && UiController.IsLocked(car) || RoomListController.SearchForbids() || car.carInstalledCards.ContainsKey(card.itemID))
            return false;
        InstallInProgress = true;
        try
        {
            SoundManager.instance?.InstallCardClick();
            if (await Asked(ServerApi.Cars.EquipDetail(car.carId, card.itemID), car) is null) return false;
            var old = InItsPlace();
            PlayfabController.OnAnyDetailEquipped(card, car.carId);
            if (old is not null) PlayfabController.OnAnyDetailUnequipped(old, car.carId);
            Journal.Count(Feat.FittedCard);
            EndLesson(FirstInstall, "");
        }
        finally
        {
            InstallInProgress = false;
        }
        Changed.Raise();
        return true;

        ItemSettings? InItsPlace() => car.carInstalledCards.Values.FirstOrDefault(other => other.typeID == card.typeID);
    }

    /// <summary>Begins a repair, which takes its time.</summary>
    public static async Task Repair(CarInfo car, ItemSettings card)
    {
        SoundManager.instance?.PlayQueued(OrvoSettings.Instance.repairDetailButtonClip);
        if (await Asked(ServerApi.Cars.RepairDetail(card.itemID, car.carId), car) is not { } reply) return;
        foreach (var item in reply.Data) Keep(car, item);
        Changed.Raise();
    }

    /// <summary>Ends a repair at once, for gold or for an advert that was watched.</summary>
    public static async Task SpeedUpRepair(CarInfo car, ItemSettings card, bool forGold)
    {
        var price = card.GetSpeedUpRepairPrice();
        if (await Asked(ServerApi.Cars.SpeedUpDetailRepair(card.itemID, car.carId, forGold), car) is not { } reply) return;
        if (forGold) PlayfabController.ReportAppMetricaEvent("RepairForGL", "repairPrice", price);
        Keep(car, reply.Data);
        SoundManager.instance?.PlayQueued(OrvoSettings.Instance.currencyDown);
        Changed.Raise();
    }

    /// <summary>
    /// Asks the server about a card whose repair should be over. False when the card is not ready, as the repair still runs by the server's clock, or when
    /// there was no answer. It has to be asked again then.
    /// </summary>
    public static async Task<bool> CheckDetailRepair(CarInfo car, ItemSettings card)
    {
        var reply = await ServerApi.Cars.CheckDetailRepair(card.itemID, car.carId);
        if (!reply.Success || !IsKnown(car)) return false;
        Keep(car, reply.Data);
        Changed.Raise();
        return true;
    }

    /// <summary>Sells free cards. Those that the server has taken are gone, also when it refuses the rest.</summary>
    public static async Task Sell(IReadOnlyList<ItemSettings> cards)
    {
        var inventory = Inventory.Now;
        var (success, sold) = await PlayfabController.instance!.SellDetails(cards).WithSign();
        foreach (var card in sold)
        {
            inventory.Cards.Remove(card.itemID);
            inventory.ChestCards.Remove(card.itemID);
        }
        if (sold.Count > 0)
        {
            Journal.Count(Feat.SoldCard, sold.Count);
            // The lesson about the first chest ends with a card that is sold, as with one that is fitted.
            EndLesson(FirstSale, "Sell in garage");
        }
        inventory.Tell();
        if (success) SoundManager.instance?.PlayClip(OrvoSettings.Instance.sellDetailClip);
        else AnimationManager.ShowRefusal(LocalizationService.Instance.GetTextByKey("sellDetailsFail"));
        Changed.Raise();
    }

    /// <summary>Takes over cards of the car that the clan's mechanic has worked on.</summary>
    public static void Take(CarInfo car, IEnumerable<ItemInstance> cards)
    {
        foreach (var card in cards) Keep(car, card);
        Changed.Raise();
    }

    private static bool IsKnown(CarInfo car) => CarPark.Now.Cars.GetValueOrDefault(car.carId) == car;

    /// <summary>The server's answer. Null when it refused, which the player is told, or when he has signed out meanwhile.</summary>
    private static async Task<T?> Asked<T>(Task<T> request, CarInfo car) where T : Reply
    {
        var reply = await request.Told();
        return reply && IsKnown(car) ? reply : null;
    }

    private static void Keep(CarInfo car, ItemInstance item)
    {
        if (car.carInstalledCards.ContainsKey(item.ItemInstanceId)) PlayfabController.UpdateItemInCharacterInventory(item, car.carId);
        else PlayfabController.UpdateItemInInventory(item);
    }

    private static void EndLesson(string deed, string how)
    {
        if (LearningController.CurrentStep != LearningStep.FirstChest) return;
        if (!Store.Main.Has(deed))
        {
            PlayfabController.ReportAppMetricaEvent(LearningController.Funnel, deed, how);
            Store.Main.Set(deed, true);
        }
        LearningController.Instance?.SetStep(LearningStep.None);
    }
}
