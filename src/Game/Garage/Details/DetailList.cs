using Orvo.Contract;

namespace Orvo.Game.Garage.Details;

/// <summary>The cards of one place of a car, in the order in which the player sees them.</summary>
/// <param name="Fitting">The one on the car first, then the rarest and dearest.</param>
/// <param name="Others">Made for other models, those of one model together.</param>
public sealed record DetailList(IReadOnlyList<ItemSettings> Fitting, IReadOnlyList<ItemSettings> Others)
{
    public static DetailList Of(CarInfo car, IEnumerable<ItemSettings> free, CarDetailClass place)
    {
        var cards = car.carInstalledCards.Values.Concat(free).Where(card => card.typeID == place).Order().ToArray();
        // A card that is on the car fits it, whatever model it names.
        return new DetailList(
            [.. cards.Where(card => IsOn(car, card) || card.Fits(car.carName)).OrderByDescending(card => IsOn(car, card))],
            [.. cards.Where(card => !IsOn(car, card) && !card.Fits(car.carName)).OrderByDescending(static card => card.carID, StringComparer.Ordinal)
                .ThenByDescending(static card => card.rarity)]);
    }

    private static bool IsOn(CarInfo car, ItemSettings card) => car.carInstalledCards.ContainsKey(card.itemID);
}
