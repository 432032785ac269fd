using System.Globalization;
using System.Text.RegularExpressions;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Details;

/// <summary>What a detail card does beside its four stats, in words.</summary>
public static partial class CardTexts
{
    /// <summary>The perk, and what the card's collection brings to a car with these cards. Empty for a plain card.</summary>
    public static string Describe(ItemSettings card, IEnumerable<ItemSettings> installed)
    {
        var perk = card.perk == DetailPerk.None ? null
            : FindAndReplaceKeysInPerkDescription(LocalizationService.Instance.GetTextByKey($"perk{(int)card.perk}"));
        var set = byte.TryParse(card.col, CultureInfo.InvariantCulture, out var collection) && collection < OrvoSettings.Instance.collections.Length
            ? $"{LocalizationService.Instance.GetTextByKey(OrvoSettings.Instance.collections[collection].name)} {GetCollectionsCountAndBonus(collection, installed)}"
            : null;
        return string.Join('\n', new[] { perk, set }.OfType<string>());
    }

    /// <summary>Puts a perk's value or chance in the place of marks such as &lt;PERK:7:VAL&gt; and &lt;PERK:7:CHA&gt;. Unknown ones stay.</summary>
    public static string FindAndReplaceKeysInPerkDescription(string input) => PerkMark().Replace(input, static mark =>
        OrvoSettings.Instance.GetPerk((DetailPerk)int.Parse(mark.Groups[1].Value, CultureInfo.InvariantCulture)) is not { } perk ? mark.Value
            : mark.Groups[2].Value == "VAL" ? perk.value.ToString(CultureInfo.InvariantCulture) : $"{perk.chance}%");

    /// <summary>"+8 (A) set 3/5": what a collection brings to a car with these cards, or null when none of them belongs to it.</summary>
    public static string? GetCollectionsCountAndBonus(byte collectionType, IEnumerable<ItemSettings> sourceDetails)
    {
        var count = sourceDetails.Count(card => byte.TryParse(card.col, CultureInfo.InvariantCulture, out var own) && own == collectionType);
        if (count == 0) return null;
        var collection = OrvoSettings.Instance.collections[collectionType];
        var pieces = Math.Min(count, collection.bonus.Length);
        return $"+{collection.bonus[pieces - 1]} <sprite={(int)collection.bonusType}> {LocalizationService.Instance.GetTextByKey("perset")} {pieces}/{collection.bonus.Length}";
    }

    [GeneratedRegex("<PERK.([0-9]{1,4}):(VAL|CHA)>")]
    private static partial Regex PerkMark();
}
