using System.Globalization;
using System.Text.Json;
using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>
/// Performance cards in the player's inventory. Everything about a card stands in texts of its item. A text that can't be read is replaced by a default,
/// and an item without readable stats is ignored, so that a broken card never keeps a player out of his garage.
/// </summary>
public static class CardItems
{
    /// <summary>The card that an item is, or null when it is something else.</summary>
    public static ItemSettings? GetItemSettings(this ItemInstance item)
    {
        if (item.CustomData is not { } data || Stats(Text("acom")) is not { } stats
            || !Enum.TryParse<CarDetailClass>(item.ItemId, ignoreCase: true, out var place)) return null;
        return new ItemSettings(
            item.ItemId, item.ItemInstanceId, Text("car"), Text("col"), place, Known(Text("perk"), DetailPerk.None), (int)Known(Text("r"), Rarity.Common),
            stats.a, stats.c, stats.o, stats.m,
            byte.TryParse(Text("condition"), CultureInfo.InvariantCulture, out var condition) ? condition : (byte)100,
            bool.TryParse(Text("repairs"), out var isUnderRepair) && isUnderRepair,
            DateTime.TryParse(Text("repairsStartTime"), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
                out var start) ? start : default,
            float.TryParse(Text("mechanicF"), CultureInfo.InvariantCulture, out var factor) ? factor : 1);

        string Text(string key) => data.GetValueOrDefault(key, "");
    }

    /// <summary>Stands in for a card on a car when the card's texts can't be read: the plainest card for its place.</summary>
    public static ItemSettings GetPlainCard(this ItemInstance item, string model)
    {
        _ = Enum.TryParse<CarDetailClass>(item.ItemId, ignoreCase: true, out var place);
        return new ItemSettings(item.ItemId, item.ItemInstanceId, model, col: "", place, DetailPerk.None, (int)Rarity.Common, a: 1, c: 1, o: 1, m: 1, condition: 100, repairs: false,
            repairsStartTime: default, mechanicFactor: 1);
    }

    /// <summary>A card that new cars of a model come with: place, four stats, rarity, perk and perhaps a collection, separated by "^".</summary>
    public static ItemSettings? ReadFactoryCard(string text, string model)
    {
        var parts = text.Split('^');
        var stats = new int[4];
        if (parts.Length < 7 || !Enum.TryParse<CarDetailClass>(parts[0], ignoreCase: true, out var place)) return null;
        for (var i = 0; i < stats.Length; i++)
            if (!int.TryParse(parts[i + 1], CultureInfo.InvariantCulture, out stats[i])) return null;
        return new ItemSettings(
            parts[0], "", model, parts.ElementAtOrDefault(7) ?? "", place, Known(parts[6], DetailPerk.None), (int)Known(parts[5], Rarity.Common),
            stats[0], stats[1], stats[2], stats[3], condition: 100, repairs: false, repairsStartTime: default, mechanicFactor: 1);
    }

    private static T Known<T>(string text, T usual) where T : struct, Enum =>
        Enum.TryParse<T>(text, ignoreCase: true, out var value) && Enum.IsDefined(value) ? value : usual;

    private static ACOM? Stats(string json)
    {
        try
        {
            return ContractJson.Read<ACOM>(json);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
