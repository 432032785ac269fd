using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Performance;

/// <summary>What cards are worth together. The four stats stand in the order of <see cref="ANOMChooser"/>.</summary>
internal static class CardStats
{
    /// <summary>The most that a stat of a car can reach.</summary>
    public const float Most = 450;

    /// <summary>How many cards fit on a car.</summary>
    public static readonly int Places = Enum.GetValues<CarDetailClass>().Length;

    // Perks that raise a stat for every card of a rarity, or multiply what those without a perk bring.
    private static readonly Dictionary<DetailPerk, (Rarity Rarity, ANOMChooser Stat, bool Multiplies)> CountingPerks = new()
    {
        [DetailPerk.PerUsualDetailABoost] = (Rarity.Common, ANOMChooser.A, false),
        [DetailPerk.PerUsualDetailNBoost] = (Rarity.Common, ANOMChooser.N, false),
        [DetailPerk.PerUsualDetailOBoost] = (Rarity.Common, ANOMChooser.O, false),
        [DetailPerk.PerUsualDetailMBoost] = (Rarity.Common, ANOMChooser.M, false),
        [DetailPerk.PerRareDetailBoost] = (Rarity.Rare, ANOMChooser.A, false),
        [DetailPerk.PerRareDetailNBoost] = (Rarity.Rare, ANOMChooser.N, false),
        [DetailPerk.PerRareDetailOBoost] = (Rarity.Rare, ANOMChooser.O, false),
        [DetailPerk.PerRareDetailMBoost] = (Rarity.Rare, ANOMChooser.M, false),
        [DetailPerk.PerRareDetailWOPerkNBoost] = (Rarity.Rare, ANOMChooser.N, true),
        [DetailPerk.PerRareDetailWOPerkOBoost] = (Rarity.Rare, ANOMChooser.O, true),
        [DetailPerk.PerRareDetailWOPerkMBoost] = (Rarity.Rare, ANOMChooser.M, true),
        [DetailPerk.LegendaryDetailsBoost] = (Rarity.Legendary, ANOMChooser.A, false),
        [DetailPerk.LegendaryDetailsBoostN] = (Rarity.Legendary, ANOMChooser.N, false),
        [DetailPerk.LegendaryDetailsBoostO] = (Rarity.Legendary, ANOMChooser.O, false),
        [DetailPerk.LegendaryDetailsBoostM] = (Rarity.Legendary, ANOMChooser.M, false),
        [DetailPerk.CollectionDetailBoost] = (Rarity.Collectional, ANOMChooser.A, false),
    };

    /// <summary>The cards of a car that have an effect: the first one in each place, unless it is worn out.</summary>
    public static ItemSettings[] Working(IEnumerable<ItemSettings> cards) =>
        [.. cards.DistinctBy(static card => card.typeID).Where(static card => card.condition > 0)];

    /// <summary>The stats of a car with these cards. A worn-out card still brings one point for each stat.</summary>
    public static Vector4 OfCar(IReadOnlyCollection<ItemSettings> cards)
    {
        var working = Working(cards);
        var sum = new Vector4(cards.DistinctBy(static card => card.typeID).Count() - working.Length) + Collections(working);
        foreach (var card in working) sum += Of(card) + Perk(card.perk, cards);
        return Clamp(sum);
    }

    /// <summary>The cards of a car, each replaced by the best other card for its place if that has better stats.</summary>
    public static ItemSettings[] Improved(IEnumerable<ItemSettings> cards, IEnumerable<ItemSettings> others)
    {
        var best = others.Where(static card => card.condition > 0).ToLookup(static card => card.typeID);
        return [.. cards.Select(card => best[card.typeID].Prepend(card).MaxBy(static card => Rate(Of(card)))!)];
    }

    /// <summary>A card's stats A, N, O and M. It keeps N, its nitro, under the name of cooling.</summary>
    public static Vector4 Of(ItemSettings card) => new(card.acceleration, card.cooling, card.overheat, card.mass);

    /// <summary>The stats of each card that a new car of the model has.</summary>
    public static Vector4 OfNewCard(string model) =>
        OrvoSettings.Economy.Car(model) is { Card: [var a, var n, var o, var m] } ? new Vector4(a, n, o, m) : Vector4.Zero;

    /// <summary>How much better a card is than another, from 0 to 1. The best card compared with one of the weakest car gives 1.</summary>
    public static float Ahead(Vector4 card, Vector4 other)
    {
        const float GreatestLead = 150;
        return Math.Clamp(Vector4.Dot(card - other, Vector4.One) / GreatestLead, 0, 1);
    }

    public static Vector4 Clamp(Vector4 stats) => Vector4.Clamp(stats, Vector4.Zero, new Vector4(Most));

    /// <summary>One number for all four stats. A car's class goes by it, and so does which of two cards is better.</summary>
    public static float Rate(Vector4 stats)
    {
        var (a, n, o, m) = Clamp(stats);
        return (a + 0.5f * n + 0.2f * o + 0.5f * m) * 0.5f / 0.7f;
    }

    /// <summary>What one card's perk adds to the stats, by the cards on the same car.</summary>
    public static Vector4 Perk(DetailPerk perk, IEnumerable<ItemSettings> cards)
    {
        var bonus = Vector4.Zero;
        if (!CountingPerks.TryGetValue(perk, out var rule) || OrvoSettings.Instance.GetPerk(perk) is not { value: var value }) return bonus;
        var counted = cards.Where(card => card.rarity == (int)rule.Rarity);
        bonus[(int)rule.Stat] = rule.Multiplies
            ? (value - 1) * counted.Where(static card => card.perk == DetailPerk.None).Sum(card => Of(card)[(int)rule.Stat])
            : value * counted.Count();
        return bonus;
    }

    /// <summary>What the cards' collections add to the cards' own stats.</summary>
    public static Vector4 Collections(IEnumerable<ItemSettings> cards)
    {
        var bonus = Vector4.Zero;
        foreach (var (name, count) in cards.Where(static card => card.col.Length > 0).CountBy(static card => card.col))
        {
            if (!int.TryParse(name, out var number) || OrvoSettings.Instance.collections.ElementAtOrDefault(number) is not { bonus.Length: > 0 } collection)
                continue;
            if (count > collection.bonus.Length) Log.Error("Bonus value in collections not found");
            bonus[(int)collection.bonusType] += collection.bonus[Math.Min(count, collection.bonus.Length) - 1];
        }
        return bonus;
    }

    private static void Deconstruct(this Vector4 stats, out float a, out float n, out float o, out float m) =>
        (a, n, o, m) = (stats.X, stats.Y, stats.Z, stats.W);
}
