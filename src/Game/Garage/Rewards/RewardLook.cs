using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Garage.Tuning;

namespace Orvo.Game.Garage.Rewards;

/// <summary>How a reward is shown, wherever it is won.</summary>
/// <param name="Name">What it is, in the player's words.</param>
/// <param name="Amount">How much of it; empty for a single thing.</param>
/// <param name="Color">The colour of the light behind it.</param>
/// <param name="Coin">The icon of a currency, as text; empty for what has a picture.</param>
public sealed record RewardLook(string Name, string Amount, Color Color, string Coin = "")
{
    private Func<Component, Task<Sprite?>>? picture;

    public bool IsDecal { get; private init; }

    public static RewardLook Of(Reward reward) => reward.Kind switch
    {
        RewardKind.Currency => OfCurrency(reward),
        RewardKind.CarPack => OfCar(OrvoSettings.Economy.Pack(reward.Id)?.GetCarId() ?? reward.Id, "renderingsForPacks/" + reward.Id.ToUpperInvariant()),
        RewardKind.Car => OfCar(reward.Id, "renderings/" + reward.Id),
        RewardKind.Discount => OfCar(reward.Id, "renderings/" + reward.Id) with
        {
            Color = Theme.Info,
            Amount = $"-{100 * reward.Amount / OrvoSettings.Economy.Services.MostDiscounts}%",
        },
        RewardKind.Tuning => OfPart(reward.Id),
        RewardKind.SkinPart => OfWear(reward.Id),
        _ => OfMove(reward.Id),
    };

    /// <summary>Its picture, which may have to be taken first. None for a currency, or when whoever asks is gone.</summary>
    public Task<Sprite?> GetPicture(Component asker) => picture?.Invoke(asker) ?? Task.FromResult<Sprite?>(null);

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    private static RewardLook OfCurrency(Reward reward)
    {
        var (color, icon) = OrvoSettings.Instance.GetCurrencyVisual(reward.Id);
        return new(Texts("currency" + reward.Id), NumberFormatter.NiceNumber(reward.Amount), color, icon);
    }

    private static RewardLook OfCar(string model, string path) =>
        new(CarList.Find(model)?.Name ?? model, "", Theme.Rarity((int)Rarity.Legendary)) { picture = asker => CarPictures.Get(path, asker) };

    private static RewardLook OfPart(string item)
    {
        if (ShopParts.Find(item) is not { } part) return new(item, "", Theme.Info);
        var only = OrvoSettings.Economy.TuningItems[item].Car ?? part.Item.onlyForCars.FirstOrDefault();
        // A part that fits any car is photographed on the one that the player drives.
        var model = only ?? CarPark.Now.Current?.carName ?? CarList.All[0].Id;
        return new(only is null ? part.Name : $"{part.Name} ({CarList.Find(only)?.Name ?? only})", "", Theme.Rarity((int)Rarity.Rare))
        {
            IsDecal = part.IsDecal,
            picture = asker => PartPictures.Get(part, model, asker),
        };
    }

    // "Male_Cap_3" is the fourth cap, for men. Whole looks have names of their own.
    private static RewardLook OfWear(string item)
    {
        var id = ItemLocalizationKeys.FromItemId(item);
        var name = id.Split('_') is [var body, not "Preset" and var group, var place] && int.TryParse(place, out var number)
            ? $"{WearNames.OfWear(group, number)} ({Texts("for" + body)})" : Texts(id);
        return new(name, "", Theme.Premium)
        {
            picture = asker => CarPictures.Get("WearPictures/" + id, asker),
        };
    }

    private static RewardLook OfMove(string item)
    {
        var (group, number) = item.Split('_') is [var kind, var place] && int.TryParse(place, out var known) ? (kind, known) : (item, 0);
        return new(WearNames.OfMove(group, number), "", Theme.Good) { picture = asker => CarPictures.Get($"AnimationNew/Outdoor/{group}/{number}", asker) };
    }
}
