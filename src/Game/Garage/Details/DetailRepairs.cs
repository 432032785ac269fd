using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Garage.Details;

/// <summary>Repairs go on while nobody looks. Their end is known from their start, and the server is asked for each card whose time is up.</summary>
public static class DetailRepairs
{
    private static IEnumerable<ItemSettings> Running => (CarPark.Now.Current?.carInstalledCards.Values ?? Enumerable.Empty<ItemSettings>())
        .Concat(Inventory.Now.Cards.Values).Where(static card => card.repairs);

    /// <summary>
    /// When the server is to be asked next: at the latest end that has passed, or else at the first to come. <see cref="ServerDate.Follow"/> asks at
    /// once only when this date changes: if it were the first of several that have passed, the others would have to wait.
    /// </summary>
    public static DateTime? NextEnd => Running.Select(static card => (DateTime?)EndOf(card)).Order()
        .TakeWhile(static (end, place) => place == 0 || end < OnlineServices.Now).LastOrDefault();

    /// <summary>The time until a card under repair is as new. Negative when it already should be.</summary>
    public static TimeSpan TimeLeft(ItemSettings card, DateTime now) => EndOf(card) - now;

    /// <summary>How long a repair takes.</summary>
    public static TimeSpan LengthOf(ItemSettings card) => TimeSpan.FromSeconds(
        DetailRates.RepairSeconds(card.mechanicFactor, Passes.Now.RunningVip?.repairCoef ?? 1, card.rarity, card.condition));

    /// <summary>"27:05:09": a long repair takes more than a day.</summary>
    public static string Write(TimeSpan left)
    {
        var seconds = Math.Max(0, (long)Math.Ceiling(left.TotalSeconds));
        return $"{seconds / 3600:00}:{seconds / 60 % 60:00}:{seconds % 60:00}";
    }

    /// <summary>Fetches the cards whose repair is over.</summary>
    public static async Task Fetch()
    {
        if (CarPark.Now.Current is not { } car) return;
        foreach (var card in Running.Where(static card => EndOf(card) < OnlineServices.Now).ToArray()) await DetailWorkshop.CheckDetailRepair(car, card);
    }

    private static DateTime EndOf(ItemSettings card) => card.repairsStartTime + LengthOf(card);
}
