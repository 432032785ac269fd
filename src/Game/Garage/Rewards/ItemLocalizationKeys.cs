using System.Globalization;
using Orvo.Game.Data;
using Orvo.Game.Garage.Tuning;

namespace Orvo.Game.Garage.Rewards;

/// <summary>Finds the key of a shop item's name. An item that has no such key gets its own id back, a decal of an unknown group an empty text.</summary>
public static class ItemLocalizationKeys
{
    private const string PresetPrefix = "preset-";

    public static string FromItemId(string itemId)
    {
        if (string.IsNullOrEmpty(itemId)) return itemId;
        if (itemId.StartsWith(PresetPrefix, StringComparison.Ordinal)) return FromPresetId(itemId);
        if (itemId.Split('_') is not [_, var kind, .., var groupText, var numberText] || !Read(groupText, out var group) || !Read(numberText, out var number))
            return itemId;
        return kind switch
        {
            "discs" => $"discs_{TuningIds.GetDisksTuningGroup(group)}_{number:00}",
            "vnl" => FromDecal(TunningType.vnl, group, number),
            "tex" => FromDecal(TunningType.tex, group, number),
            _ => itemId,
        };

        static bool Read(string text, out int value) => int.TryParse(text, CultureInfo.InvariantCulture, out value);
    }

    /// <summary>"preset-Male_3" is the look that the wardrobe calls Male_Preset_3.</summary>
    public static string FromPresetId(string itemId)
    {
        var look = itemId[PresetPrefix.Length..];
        var cut = look.LastIndexOf('_');
        return cut <= 0 || cut == look.Length - 1 ? itemId : $"{look[..cut]}_Preset_{look[(cut + 1)..]}";
    }

    /// <summary>Empty when there is no such group.</summary>
    private static string FromDecal(TunningType kind, int group, int number) =>
        ShopParts.GroupsOf(kind).ElementAtOrDefault(group) is { } known ? $"{known.groupName}_{number}" : "";
}
