using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Tuning;

/// <summary>
/// What the garage offers for a car, in the order in which it is shown: exclusive parts first, and only those that the player owns or could get.
/// </summary>
public static class ShopParts
{
    /// <summary>The group of parts from events. It is hidden while it has nothing for the player.</summary>
    private const string SpecialGroup = "Special";

    public static IReadOnlyList<ShopPart> OfCar(TunningType kind, string car) => Sorted(OrvoDatabase.Instance.GetCarTuningItems(car, kind)
        .Select((item, index) => new ShopPart(kind, 0, index, item, item.itemName, $"{car}_{kind}_{item.itemName}")));

    public static IReadOnlyList<ShopPart> OfGroup(TunningType kind, int group, string car)
    {
        if (GroupsOf(kind).ElementAtOrDefault(group) is not { } shared) return [];
        return Sorted(shared.items.Select((_, index) => Shared(kind, group, index))
            .Where(part => part.Item.onlyForCars.Length == 0 || part.Item.onlyForCars.Contains(car)));
    }

    /// <summary>A part that fits every car, by its place in the lists.</summary>
    public static ShopPart Shared(TunningType kind, int group, int index)
    {
        var shared = GroupsOf(kind)[group];
        var item = shared.items[index];
        return new ShopPart(kind, group, index, item, TuningIds.ItemOf(kind, group, index), $"{kind}_{shared.groupName}_{item.itemName}");
    }

    /// <summary>The part that the server knows by this item; none for what is no part.</summary>
    public static ShopPart? Find(string item)
    {
        if (!OrvoSettings.Economy.TuningItems.TryGetValue(item, out var offer) || !Enum.TryParse<TunningType>(offer.Kind, out var kind)) return null;
        var (group, number) = (TuningIds.GroupOf(item), TuningIds.NumberOf(item));
        if (offer.Car is null) return Shared(kind, kind == TunningType.discs ? TuningIds.GetDisksTuningGroup(group) : group, number);
        // Without a mark for having been looked at: a part that is found by its item is shown, but not listed as new.
        return new ShopPart(kind, 0, number, OrvoDatabase.Instance.GetCarTuningItems(offer.Car, kind)[number], item, "");
    }

    /// <summary>The groups of parts that fit every car.</summary>
    public static IReadOnlyList<OrvoDatabase.GeneralTuningGroup> GroupsOf(TunningType kind) =>
        Array.Find(OrvoDatabase.Instance.generalTuning, tuning => tuning.tunningType == kind)?.groups ?? [];

    /// <summary>Which groups have something for a car that the player has not looked at.</summary>
    public static bool[] NewsOf(TunningType kind, string car) =>
        [.. GroupsOf(kind).Select((_, group) => OfGroup(kind, group, car).Any(static part => part.IsNew))];

    /// <summary>Whether a group is shown: always, except that of parts from events while it has nothing for the player.</summary>
    public static bool IsOpen(TunningType kind, int group)
    {
        if (GroupsOf(kind)[group].groupName != SpecialGroup || PlayfabController.specialGameEvent) return true;
        var idsBegin = $"Any_{kind}_{TuningTable.IdGroup(kind.ToString(), group)}_";
        return Inventory.Now.Parts.Keys.Any(item => item.StartsWith(idsBegin, StringComparison.Ordinal))
            || GroupsOf(kind)[group].items.Any(static item => item.isEventLock && item.CanShow());
    }

    private static List<ShopPart> Sorted(IEnumerable<ShopPart> parts) =>
        [.. parts.Where(static part => part.IsOwned || part.Item.CanShow() && !MoneyOffers.Hides(part.Id)).OrderByDescending(static part => part.Item.exclusiveItem)];
}
