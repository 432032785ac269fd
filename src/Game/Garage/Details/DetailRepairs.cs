using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Garage.Details;

/// <summary>Repairs go on while nobody looks. Their end is known from their start, and the server is asked for each card whose time is up.</summary>
public sealed class DetailRepairs
{
    /// <summary>The server's clock may be behind; it is asked again after this.</summary>
    private const float SecondsBetweenChecks = 5;

    private readonly Dictionary<string, double> nextChecks = [];

    /// <summary>The time until a card under repair is as new. Negative when it already should be.</summary>
    public static TimeSpan TimeLeft(ItemSettings card, DateTime now)
    {
        var vip = Passes.Now.Vip is { status: true } status ? status.GetVIPLevel()?.repairCoef ?? 1 : 1;
        return card.repairsStartTime + TimeSpan.FromSeconds(DetailRates.RepairSeconds(card.mechanicFactor, vip, card.rarity, card.condition)) - now;
    }

    /// <summary>"27:05:09": a long repair takes more than a day.</summary>
    public static string Write(TimeSpan left)
    {
        var seconds = Math.Max(0, (long)Math.Ceiling(left.TotalSeconds));
        return $"{seconds / 3600:00}:{seconds / 60 % 60:00}:{seconds % 60:00}";
    }

    /// <summary>Fetches the cards whose repair is over, each with one request at a time.</summary>
    public void Collect(CarInfo car, IEnumerable<ItemSettings> cards)
    {
        foreach (var card in cards)
            if (card.repairs && TimeLeft(card, OnlineServices.Now) <= TimeSpan.Zero && nextChecks.GetValueOrDefault(card.itemID) <= Clock.RealTime)
                Check(car, card).ByItself();
    }

    private async Task Check(CarInfo car, ItemSettings card)
    {
        nextChecks[card.itemID] = double.MaxValue;
        var isDone = await DetailWorkshop.CheckDetailRepair(car, card);
        if (isDone) nextChecks.Remove(card.itemID);
        else nextChecks[card.itemID] = Clock.RealTime + SecondsBetweenChecks;
    }
}
