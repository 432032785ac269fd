using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage.Details;

/// <summary>Selling many cards at once: the first press of the button begins to choose, the next one sells.</summary>
/// <param name="offered">The cards that lie before the player.</param>
/// <param name="changed">Called when other cards are chosen.</param>
/// <param name="isStock">
/// The cards are the player's stock. Then "all" takes only those made for the present car, and no collector's cards; others are chosen one by one.
/// </param>
public sealed class CardSale(Component asker, Func<IEnumerable<ItemSettings>> offered, Action changed, bool isStock = true)
{
    private readonly HashSet<string> chosen = [];

    /// <summary>The player is choosing.</summary>
    public bool IsOn { get; private set; }

    /// <summary>What the button says.</summary>
    public string Label => !Chosen.Any() ? LocalizationService.Instance.GetTextByKey("sell") : LocalizationService.Instance.GetTextWithArgument("sellDetail",
        "<count>", Chosen.Count().ToString(CultureInfo.InvariantCulture), "<price>", $"{NumberFormatter.NiceNumber(Total)} <sprite=4>");

    /// <summary>Everything is chosen that "all" takes.</summary>
    public bool HasAll => Array.TrueForAll(AllAtOnce, card => chosen.Contains(card.itemID));

    public bool CanTakeAll => IsOn && AllAtOnce.Length > 1;

    private IEnumerable<ItemSettings> Chosen => offered().Where(card => chosen.Contains(card.itemID));

    private ItemSettings[] AllAtOnce => [.. offered().Where(card => CanSell(card)
        && (!isStock || (card.carID == CarPark.Now.Current?.carName && card.rarity != (int)Rarity.Collectional)))];

    private int Total => Chosen.Sum(PlayfabController.SalePriceOf);

    public static bool CanSell(ItemSettings card) => Inventory.Now.Cards.ContainsKey(card.itemID);

    public bool Contains(ItemSettings card) => chosen.Contains(card.itemID);

    public void Enable(bool value)
    {
        IsOn = value;
        chosen.Clear();
        changed();
    }

    public void TakeAll(bool value)
    {
        if (value) chosen.UnionWith(AllAtOnce.Select(static card => card.itemID));
        else chosen.Clear();
        changed();
    }

    /// <summary>Takes a card, or puts it back.</summary>
    public void Toggle(ItemSettings card)
    {
        if (!CanSell(card))
        {
            SoundManager.instance?.PlayClip(OrvoSettings.Instance.errorClip);
            return;
        }
        SoundManager.instance?.Button_click();
        if (!chosen.Remove(card.itemID)) chosen.Add(card.itemID);
        changed();
    }

    /// <summary>Called when the player presses the button.</summary>
    public async Task Press()
    {
        if (!IsOn)
        {
            Enable(true);
            // A single card is chosen at once, and the same press asks whether to sell it.
            if (offered().ToArray() is not [var only]) return;
            Toggle(only);
        }
        var sold = Chosen.ToArray();
        if (sold.Length == 0)
        {
            AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("pleaseSelectDetails"));
            return;
        }
        if (await Deal.Sells(asker, Question(sold), new Price(Currency.SL, Total))) await DetailWorkshop.Sell(sold);
        // Whoever has said no goes on choosing, if there is a choice.
        else if (offered().Count() > 1) return;
        if (!asker.IsDestroyed) Enable(false);
    }

    /// <summary>The question tells how many cards of each rarity are sold, so that nobody sells his best by mistake.</summary>
    private static string Question(IEnumerable<ItemSettings> cards) => LocalizationService.Instance.GetTextByKey("detailsSale") + "\n" + CardTexts.CountRarities(cards);
}
