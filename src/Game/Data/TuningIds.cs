using System.Collections.Frozen;
using System.Globalization;
using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>
/// A car's tuning names the instances of its owner's parts; the item behind an instance tells which part it is: "Any_vnl_3_15" is vinyl 15 in
/// group 3, both counted from 0. Only for the player's own cars: nobody knows the instances of others.
/// </summary>
public static class TuningIds
{
    /// <summary>An id this short is a part's number itself.</summary>
    private const int LongestNumber = 3;

    /// <summary>The items of all vinyls and body textures, by their pictures.</summary>
    private static readonly Lazy<FrozenDictionary<string, string>> Pictures = new(static () => OrvoDatabase.Instance.generalTuning
        .Where(static tuning => tuning.tunningType is TunningType.vnl or TunningType.tex)
        .SelectMany(static tuning => tuning.groups.SelectMany((group, place) => group.items.Select((picture, number) =>
            KeyValuePair.Create(Path(tuning.tunningType, group, picture), ItemOf(tuning.tunningType, place, number)))))
        .ToFrozenDictionary());

    /// <summary>The item of an instance that the player owns.</summary>
    public static string? GetTuningName(string? instance)
    {
        if (!string.IsNullOrEmpty(instance))
            foreach (var (item, owned) in Inventory.Now.Parts)
                if (owned == instance) return item;
        return null;
    }

    /// <summary>A part's number by its item, as car packs name their parts.</summary>
    public static int NumberOf(string? item) => string.IsNullOrEmpty(item) ? 0 : Number(item, fromEnd: 1);

    public static int GroupOf(string? item) => string.IsNullOrEmpty(item) ? 0 : Number(item, fromEnd: 2);

    public static int GetTuningNumber(string? instance)
    {
        if (GetTuningName(instance) is { } item) return Number(item, fromEnd: 1);
        return instance is { Length: > 0 and <= LongestNumber } ? Number(instance, fromEnd: 1) : 0;
    }

    public static int GetTuningGroup(string? instance) => GetTuningName(instance) is { } item ? Number(item, fromEnd: 2) : 0;

    /// <summary>The place of a group of rims in the lists. Ids also count two old groups, which the lists no longer have.</summary>
    public static int GetDisksTuningGroup(int group) => Math.Max(0, group - 2);

    /// <summary>The picture of a vinyl or a body texture, by its item; empty for none.</summary>
    public static string GetVinylOrTexturePath(TunningType kind, string? item)
    {
        if (string.IsNullOrEmpty(item)) return "";
        var group = GroupsOf(kind)?.ElementAtOrDefault(Number(item, fromEnd: 2));
        return group?.items.ElementAtOrDefault(Number(item, fromEnd: 1)) is { } picture
            ? Path(kind, group, picture)
            : "";
    }

    /// <summary>Whether a path that somebody else names leads to a vinyl or a body texture.</summary>
    public static bool IsPicture(string path) => Pictures.Value.ContainsKey(path);

    /// <summary>A part that fits every car, by its place in the lists.</summary>
    public static string ItemOf(TunningType kind, int group, int number) => $"Any_{kind}_{TuningTable.IdGroup(kind.ToString(), group)}_{number}";

    /// <summary>The vinyl or body texture that shows a picture.</summary>
    public static string? ItemOf(string picture) => Pictures.Value.GetValueOrDefault(picture);

    /// <summary>Whether there is a part of this kind that fits every car.</summary>
    public static bool IsKnown(TunningType kind, int group, int number) =>
        GroupsOf(kind)?.ElementAtOrDefault(group) is { } known && number >= 0 && number < known.items.Length;

    private static OrvoDatabase.GeneralTuningGroup[]? GroupsOf(TunningType kind) =>
        Array.Find(OrvoDatabase.Instance.generalTuning, tuning => tuning.tunningType == kind)?.groups;

    private static string Path(TunningType kind, OrvoDatabase.GeneralTuningGroup group, OrvoDatabase.TuningItem picture) =>
        $"{(kind == TunningType.tex ? "textures" : "vinils")}/{group.groupName}/{group.groupName}_{picture.itemName}";

    private static int Number(string item, int fromEnd)
    {
        var parts = item.Split('_');
        return parts.Length >= fromEnd && int.TryParse(parts[^fromEnd], CultureInfo.InvariantCulture, out var number) ? number : 0;
    }
}
