using System.Globalization;
using System.Text.RegularExpressions;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Performance;

/// <summary>What a detail card does beside its four stats, in words.</summary>
public static partial class CardTexts
{
    /// <summary>The perk, and what the card's collection brings to a car with these cards. Empty for a plain card.</summary>
    public static string Describe(ItemSettings card, IEnumerable<ItemSettings> installed)
    {
        var (texts, collections) = (LocalizationService.Instance, OrvoSettings.Instance.collections);
        var perk = card.perk == DetailPerk.None ? null : FindAndReplaceKeysInPerkDescription(texts.GetTextByKey($"perk{(int)card.perk}"));
        var set = byte.TryParse(card.col, CultureInfo.InvariantCulture, out var own) && own < collections.Length
            ? $"{texts.GetTextByKey(collections[own].name)} {GetCollectionsCountAndBonus(own, installed)}"
            : null;
        return string.Join('\n', new[] { perk, set }.OfType<string>());
    }

    /// <summary>All of a card that is shown as a small picture: its place, its stats, what else it does, and how worn it is.</summary>
    public static string Explain(ItemSettings card, IReadOnlyCollection<ItemSettings> installed)
    {
        var (texts, stats) = (LocalizationService.Instance, CardStats.Of(card));
        var values = string.Join("   ", Enumerable.Range(0, 4).Select(i => $"<sprite={i}> {stats[i]:0}"));
        string[] lines =
        [
            texts.GetTextByKey(card.typeID.ToString()), values, Describe(card, installed),
            card.condition == 0 ? texts.GetTextByKey("broken") : $"{texts.GetTextByKey("detailState")} {card.condition}%",
        ];
        return string.Join('\n', lines.Where(static line => line.Length > 0));
    }

    /// <summary>"1 collectable, 3 rare": how many there are of each rarity, the best first.</summary>
    public static string CountRarities(IEnumerable<ItemSettings> cards) => string.Join(", ", cards.CountBy(static card => card.rarity)
        .OrderByDescending(static entry => entry.Key).Select(static entry =>
        {
            var count = string.Format(LocalizationService.Instance.GetTextByKey($"detailCount_{entry.Key}"), entry.Value).Agree().Replace(' ', '\u00A0');
            return $"<color=#{OrvoSettings.Instance.detailRarityColors[entry.Key].ToHex()}>{count}</color>";
        }));

    /// <summary>
    /// Puts a perk's value or chance in the place of marks such as &lt;PERK:7:VAL&gt; and &lt;PERK:7:CHA&gt;, and a speed in the player's unit in that of
    /// &lt;KMH:100&gt;. Unknown ones stay.
    /// </summary>
    public static string FindAndReplaceKeysInPerkDescription(string input) => PerkMark().Replace(
        SpeedMark().Replace(input, static mark => Speeds.TellGoal(int.Parse(mark.Groups[1].Value, CultureInfo.InvariantCulture))), static mark =>
        OrvoSettings.Instance.GetPerk((DetailPerk)int.Parse(mark.Groups[1].Value, CultureInfo.InvariantCulture)) is not { } perk ? mark.Value
            : mark.Groups[2].Value == "VAL" ? perk.value.ToString(LocalizationService.Instance.Culture) : $"{perk.chance}%");

    /// <summary>"+8 (A) set 3/5": what a collection brings to a car with these cards, or null when none of them belongs to it.</summary>
    public static string? GetCollectionsCountAndBonus(byte collectionType, IEnumerable<ItemSettings> sourceDetails)
    {
        var count = sourceDetails.Count(card => byte.TryParse(card.col, CultureInfo.InvariantCulture, out var own) && own == collectionType);
        if (count == 0) return null;
        var collection = OrvoSettings.Instance.collections[collectionType];
        var pieces = Math.Min(count, collection.bonus.Length);
        var set = LocalizationService.Instance.GetTextByKey("perset");
        return $"+{collection.bonus[pieces - 1]} <sprite={(int)collection.bonusType}> {set} {pieces}/{collection.bonus.Length}";
    }

    [GeneratedRegex("<PERK.([0-9]{1,4}):(VAL|CHA)>")]
    private static partial Regex PerkMark();

    [GeneratedRegex("<KMH:([0-9]{1,3})>")]
    private static partial Regex SpeedMark();
}
