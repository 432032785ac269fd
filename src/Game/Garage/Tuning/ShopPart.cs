using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using Orvo.Online.Backend;

namespace Orvo.Game.Garage.Tuning;

/// <summary>A part or a picture that can be bought for the car in the garage.</summary>
/// <param name="Group">The number of its group, for a part that fits every car; 0 for those of one model.</param>
/// <param name="Index">Its place in the list of that group or model.</param>
/// <param name="Id">What the shop knows it by.</param>
/// <param name="SeenKey">The local mark that the player has looked at it.</param>
public sealed record ShopPart(TunningType Kind, int Group, int Index, OrvoDatabase.TuningItem Item, string Id, string SeenKey)
{
    /// <summary>It left the works with the car: there is nothing to buy, and nothing to own.</summary>
    public bool IsStock => Index == 0 && Group == 0 && (PartPlace.Of(Kind) is not null || Kind is TunningType.discs or TunningType.tires or TunningType.labels);

    /// <summary>The id of the part among the player's belongings; null if he has none, or needs none.</summary>
    public string? Instance => IsStock ? null : Inventory.Now.Parts.GetValueOrDefault(Id);

    public bool IsOwned => IsStock || Instance is not null;

    public bool IsNew => Item.newItem && !Store.Main.Has(SeenKey);

    /// <summary>What keeps the player from having it.</summary>
    public ItemLock? Lock => IsOwned ? null : Locks.Of(Id) ?? (Catalogue.Now.GetTuningPrice(Id) is null ? new NotForSale(Id) : null);

    public Price Price => Catalogue.Now.GetTuningPrice(Id)?.GetPrice() ?? new Price(Currency.SL, 0);

    /// <summary>Its place in the list as players count: where the first one is the car's own, that one is not counted.</summary>
    public int Number => Group == 0 && Kind is not (TunningType.tex or TunningType.vnl) ? Index : Index + 1;

    public string Name => LocalizationService.Instance.GetTextByKey(IsStock ? "tuningStock"
        : IsDecal || Kind == TunningType.discs ? ItemLocalizationKeys.FromItemId(Id)
        : $"tuning_{Kind}_{Index}");

    public bool IsDecal => Kind is TunningType.tex or TunningType.vnl;

    /// <summary>A decal is its own picture; a part is photographed on the model that it is shown for.</summary>
    public string PictureOn(string? model) => IsDecal ? TuningIds.GetVinylOrTexturePath(Kind, Id) : $"renderingsForParts/{model}.{Kind}.{Group}.{Index}";

    public async Task<Reply> Buy()
    {
        var price = Price;
        var bought = await ServerApi.Cars.Tuning.Buy(Id, price.currency, price.amount);
        if (!bought.Success) return bought.Declined && await HasCome() ? new Reply(error: null, note: null) : bought;
        Inventory.Now.Parts[Id] = bought.Data;
        Journal.Count(Feat.TuningPart);
        return bought;
    }

    // The answer to an earlier purchase may have been lost: then the part is paid for, and the player's.
    private async Task<bool> HasCome()
    {
        if (PlayfabController.instance is not { } client) return false;
        try
        {
            await client.GetUserInvertory();
            await client.GetUserVirtualCurrency();
        }
        catch (BackendException)
        {
            return false;
        }
        return IsOwned;
    }

    public void MarkSeen()
    {
        if (!Store.Main.Has(SeenKey)) Store.Main.Set(SeenKey, 1);
    }

    private sealed record NotForSale(string Part) : ItemLock(LockedBy.Shop)
    {
        public override string Hint => LocalizationService.Instance.GetTextByKey("notForSale");

        // Tells the player that the part is not for sale, and logs that it has no price.
        public override Action Way => () => PlayfabController.instance?.GetTunningPriceWithCheck(Part);
    }
}
