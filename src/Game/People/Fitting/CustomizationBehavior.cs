using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Game.Data.OrvoDatabase;
using CustomizationItem = Orvo.Game.Data.OrvoDatabase.CustomizationItem;

namespace Orvo.Game.People.Fitting;

/// <summary>Something for the avatar that lies on the shelf.</summary>
/// <param name="Id">As locks and prizes name it: "Male_Cap_3".</param>
/// <param name="Number">As its tile shows it: from 1, or a dash for the stock.</param>
/// <param name="Prices">What it costs now; nothing once it is owned.</param>
/// <param name="Lock">What keeps the player from buying it.</param>
/// <param name="NewMark">The key by which this computer notes that the player has tried a new item; null for one that is not new.</param>
internal sealed record WearOffer(string Id, string Name, string Number, IReadOnlyList<Price> Prices, ItemLock? Lock, string? NewMark, Action Try)
{
    public bool IsOwned => Prices.Count == 0;
    public bool IsNew => NewMark is { } mark && !Store.Main.Has(mark);

    public void MarkSeen()
    {
        if (IsNew) Store.Main.Set(NewMark!, 1);
    }
}

/// <summary>One section of the wardrobe: what it offers, what the item that is tried costs, and how it is bought and saved.</summary>
internal abstract class CustomizationBehaviorBase(CharacterShopController shop)
{
    private static readonly Dictionary<ReceivingType, LockedBy> Givers = new()
    {
        [ReceivingType.Career] = LockedBy.Career,
        [ReceivingType.Roulette] = LockedBy.Roulette,
        [ReceivingType.RouletteNew] = LockedBy.Roulette,
        [ReceivingType.BattlePass] = LockedBy.RacePass,
        [ReceivingType.CurrentSeasonBp] = LockedBy.RacePass,
        [ReceivingType.Collection] = LockedBy.Collection,
        [ReceivingType.DailyReward] = LockedBy.DailyReward,
        [ReceivingType.DonateReward] = LockedBy.Purchases,
        [ReceivingType.Event] = LockedBy.Event,
    };

    protected CharacterShopController Shop => shop;
    protected static OrvoDatabase Database => OrvoDatabase.Instance;
    protected static LocalizationService Texts => LocalizationService.Instance;

    /// <summary>The names of the groups into which the section is divided; empty if it has only one shelf.</summary>
    public virtual IReadOnlyList<string> Groups => [];

    /// <summary>The group that is open at first.</summary>
    public virtual int FirstGroup => 0;

    public abstract IReadOnlyList<WearOffer> ItemsOf(int group);

    /// <summary>Something lies here that the player has not looked at yet.</summary>
    public bool HasNews => Enumerable.Range(0, Math.Max(1, Groups.Count)).Any(HasNewsIn);

    public bool HasNewsIn(int group) => ItemsOf(group).Any(static offer => offer.IsNew);

    /// <summary>Where the picture of something lies.</summary>
    public virtual string PictureOf(WearOffer offer) => "WearPictures/" + offer.Id;

    public abstract bool IsTried(WearOffer offer);
    /// <summary>The saved look has it on.</summary>
    public abstract bool IsInstalled(WearOffer offer);

    /// <summary>The player tries it on already, and takes it off again by pressing it once more.</summary>
    public virtual bool TakesOff(WearOffer offer) => false;

    /// <summary>There is something to save or to buy.</summary>
    public virtual bool HasChanges => !AreAlike(shop.Look, shop.SelectedConfig);

    /// <summary>The name of what the player can buy or save now; null for his look as a whole.</summary>
    public virtual string? NameOf(WearOffer? tried) => tried?.Name;

    public abstract IReadOnlyList<Price> GetCurrentPrices();

    /// <summary>What keeps the player from buying it.</summary>
    public virtual ItemLock? Lock => LockOf(Missing());

    /// <summary>Buys what the player lacks, and saves what his avatar has on.</summary>
    /// <returns>Whether the server agreed.</returns>
    public abstract Task<bool> ApplyCustomization();

    /// <summary>The player goes to another section: what he only tried is taken off.</summary>
    public virtual void Deselect() => shop.ResetCurrentSkin().ByItself();

    /// <summary>Asks the server first; the wardrobe changes when it has agreed.</summary>
    internal static async Task<bool> Buy<T>(IReadOnlyList<Price> prices, Func<Task<Reply<T>>> ask, Action<T> keep)
    {
        if (UiController.ShowDonateOffer(prices)) return false;
        var bought = await Ask().Told();
        if (!bought) return false;
        keep(bought.Data);
        return true;

        // The server may refuse because the item was bought before and only its answer was lost. So wardrobe and money are read again.
        async Task<Reply<T>> Ask()
        {
            var reply = await ask();
            if (!reply.Declined || PlayfabController.instance is not { } client) return reply;
            await client.Refresh(client.GetCharacterData);
            await client.Refresh(client.GetUserVirtualCurrency);
            return reply;
        }
    }

    /// <summary>What keeps the player from buying an item. <see cref="Locks"/> know more about it than the catalogue, and are asked first.</summary>
    protected static ItemLock? LockOf(string id, ReceivingType way) => Locks.Of(id)
        ?? (!Givers.TryGetValue(way, out var giver) ? null : giver == LockedBy.RacePass ? new RacePassLock(id) : new ItemLock(giver));

    protected ItemLock? LockOf(IEnumerable<SkinPartData> parts) => parts.Select(part => LockOf(shop.IdOf(part.group, part.id),
        Database.GetCharacterCustomizationItem(shop.CurrentSkinType, part.group, part.id)!.receivingType)).FirstOrDefault(static found => found is not null);

    /// <summary>The items of the tried look that the player does not own.</summary>
    protected IReadOnlyList<SkinPartData> Missing() =>
        [.. shop.Look.SkinParts.Where(part => !shop.Owns(part.Group, part.PartId)).Select(static part => new SkinPartData(part.Group, part.PartId))];

    /// <summary>Whether an item lies on the shelf: some are sold only while their event runs, others can only be won or found.</summary>
    protected bool IsOffered(CustomizationItem item, SkinPartGroup group, int id) => shop.Owns(group, id)
        || item.receivingType != ReceivingType.HamsterClicker && !VororuvCansProgress.IsSkinPartLocked(shop.CurrentSkinType, group, id)
        && !MoneyOffers.Hides(shop.IdOf(group, id))
        && (!item.IsOnlyForEvent || Passes.Now.RunningEvent?.Event == item.SpecialEvent);

    protected IReadOnlyList<Price> PricesOf(IEnumerable<SkinPartData> parts) =>
        [.. parts.Select(part => Database.GetCharacterCustomizationItem(shop.CurrentSkinType, part.group, part.id)!.price).MergeByCurrency()
            .Where(static price => price.amount > 0).Select(static price => new Price(price.currency, price.amount))];

    protected void TellBought(SkinPartData part) =>
        PlayfabController.ReportAppMetricaEvent("BuyCharacterItem", shop.CurrentSkinType.ToString(), part.group.ToString(), part.id);

    private static bool AreAlike(CharacterConfig one, CharacterConfig other) => one.skinType == other.skinType
        && one.SkinParts.Zip(other.SkinParts).All(static pair => AreAlike(pair.First, pair.Second));

    private static bool AreAlike(SkinPart one, SkinPart other) => (one.Group, one.PartId, one.TextureIndex) == (other.Group, other.PartId, other.TextureIndex)
        && one.OpaqueColors.SequenceEqual(other.OpaqueColors) && one.TransparentColors.SequenceEqual(other.TransparentColors)
        && one.SkinColors.SequenceEqual(other.SkinColors);
}
