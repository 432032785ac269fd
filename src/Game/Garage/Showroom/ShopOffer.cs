using Orvo.Contract;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Showroom;

/// <summary>A car as the shop offers it: a model for the game's own money, a tuned car of a pack, or a bundle of such a car with more.</summary>
/// <param name="Id">The model's, the pack's or the bundle's.</param>
public sealed record ShopOffer(string Id, string Model)
{
    public CarPackData? Pack { get; private init; }
    public CarBundleData? Bundle { get; private init; }
    public IReadOnlyList<CarFilterType> Filters { get; private init; } = [];

    /// <summary>The cards that it comes with.</summary>
    public IReadOnlyList<ItemSettings> Cards { get; private init; } = [];

    /// <summary>The path of its picture.</summary>
    public string Picture { get; private init; } = "";

    /// <summary>The passing offer by which the bundle is sold, with its end; null when the bundle stays.</summary>
    public ChangeCarPackData? Passing => Bundle is { changeData: { changeType: not ChangeType.None } own }
        ? Catalogue.Now.ChangingPacks.Find(offer => offer.changeType == own.changeType && offer.changeId == own.changeId) : null;

    /// <summary>How it looks.</summary>
    public CarLook Look => Pack is { } pack ? CarLook.Of(pack) : CarLook.OfPack(Model, StockTuning.Of(Model));

    /// <summary>What gives the car, when it cannot be bought.</summary>
    public CarPrize? Prize => Bundle is null ? CarPrize.Of(Pack) : null;

    /// <summary>What keeps the player from buying it; the first lock of several.</summary>
    public ItemLock? Lock => Pack is null ? Locks.Of(Model) : null;

    /// <summary>What the store calls it, if it is sold for money.</summary>
    public string Product => Bundle?.id ?? OrvoSettings.Economy.Products.FirstOrDefault(product => product.CarPack == Id)?.Id ?? Id;

    /// <summary>US cents, for what is sold for money.</summary>
    public int Cents => Bundle?.price ?? Pack?.price ?? 0;
    /// <summary>Per cent by which that price is already lowered.</summary>
    public int Discount => Bundle?.discount ?? Pack?.discount ?? 0;

    public static ShopOffer OfModel(string model, CarServerInfo price)
    {
        var filters = new List<CarFilterType>();
        if (price.GLPrice != 0) filters.Add(CarFilterType.Gold);
        if (price.SLPrice != 0) filters.Add(CarFilterType.Silver);
        if (OrvoSettings.Economy.Collections.Values.Any(reward => IsCar(reward, model))) filters.Add(CarFilterType.Collections);
        return new ShopOffer(model, model) { Cards = price.carInstalledCards, Picture = "renderings/" + model, Filters = [.. filters, CarFilterType.All] };
    }

    /// <summary>The offer under which the player got this car; null when its pack is unknown here.</summary>
    public static ShopOffer? Of(CarInfo car) => car.pack is null ? OfModel(car.carName, new CarServerInfo(goldPrice: 0, silverPrice: 0))
        : OrvoSettings.Economy.Pack(car.pack) is { } pack ? OfPack(pack) : null;

    public static ShopOffer OfPack(CarPackData pack) => new(pack.id, pack.GetCarId())
    {
        Pack = pack,
        Cards = CardsOf(pack),
        Picture = "renderingsForPacks/" + pack.id.ToUpperInvariant(),
        // A tuned car that is sold beside its model does not stand among all cars as well.
        Filters = pack is { group: CarPackData.CarPackGroup.Shop, existOnTuning: true } ? [CarFilterType.Bundles]
            : CarPrize.Of(pack) is { } prize ? [prize.Filter, CarFilterType.All] : [CarFilterType.All],
    };

    public static ShopOffer OfBundle(CarBundleData bundle, CarPackData pack) => new(bundle.id, pack.GetCarId())
    {
        Pack = pack,
        Bundle = bundle,
        Cards = CardsOf(pack),
        Picture = "renderingsForBundle/" + bundle.id,
        Filters = [CarFilterType.Bundles, CarFilterType.All],
    };

    private static ItemSettings[] CardsOf(CarPackData pack) => [.. (pack.cardsData ?? []).Select(static card => (ItemSettings)card)];

    private static bool IsCar(RewardDetail reward, string model) =>
        reward.Type == RewardType.CarPack && OrvoSettings.Economy.Pack(reward.Value)?.GetCarId() == model;
}

/// <summary>Puts together what the shop has.</summary>
public static class ShopShelf
{
    /// <summary>Puts every price in gold after those in silver.</summary>
    private const long GoldInSilver = 1_000_000;

    /// <summary>Everything in the order in which it is shown: the models by their price, and packs and bundles where their makers want them.</summary>
    public static List<ShopOffer> Fill()
    {
        var (catalogue, settings) = (Catalogue.Now, OrvoSettings.Instance);
        var shelf = (catalogue.Models ?? [])
            .Where(model => CarList.Find(model) is not null && catalogue.Cars.ContainsKey(model))
            .OrderBy(model => catalogue.Cars[model].SLPrice + catalogue.Cars[model].GLPrice * GoldInSilver)
            .Select(model => ShopOffer.OfModel(model, catalogue.Cars[model])).ToList();
        foreach (var pack in settings.carPacksForShop.Where(IsOffered))
            if (pack is not { group: CarPackData.CarPackGroup.Shop, existOnBundle: true }) Put(pack.position, ShopOffer.OfPack(pack));
        foreach (var bundle in MoneyOffers.AreShown ? settings.GetTargetBundlesForShop() : [])
            if (OrvoSettings.Economy.Pack(bundle.carPackId) is { } pack) Put(bundle.position, ShopOffer.OfBundle(bundle, pack));
        return shelf;

        void Put(int place, ShopOffer offer)
        {
            if (CarList.Find(offer.Model) is not null) shelf.Insert(Math.Clamp(place, 0, shelf.Count), offer);
        }
    }

    /// <summary>Whether the shop shows a pack. Cars that only real money leads to are hidden from players who want no such offers.</summary>
    private static bool IsOffered(CarPackData pack) => MoneyOffers.AreShown || pack.group switch
    {
        CarPackData.CarPackGroup.Shop or CarPackData.CarPackGroup.TotalDonate => false,
        CarPackData.CarPackGroup.ClubMembership => Passes.Now.Membership is { status: true },
        _ => !MoneyOffers.Hides(pack.id),
    };

    /// <summary>The tuned cars of a model that are sold beside it. At present the shop has none.</summary>
    public static IEnumerable<ShopOffer> TuningOf(string model) => OrvoSettings.Instance.carPacksForShop
        .Where(pack => MoneyOffers.AreShown && pack is { group: CarPackData.CarPackGroup.Shop, existOnTuning: true } && pack.GetCarId() == model).Select(ShopOffer.OfPack);
}
