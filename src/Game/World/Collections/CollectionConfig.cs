using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Tasks;
using Orvo.Game.World.Activities;

namespace Orvo.Game.World.Collections;

/// <summary>Things of the free ride that belong together. A player who has done them all gets a prize, once.</summary>
public sealed class CollectionConfig
{
    /// <summary>The name by which the server knows the collection, and with which its texts begin.</summary>
    [JsonIgnore] public string Id { get; internal set; } = "";

    /// <summary>A sign of the icon font.</summary>
    public string icon = "";

    /// <summary>The map whose picture the collection shows.</summary>
    public Maps place;

    /// <summary>Whether the list has a row for each map, and not for each item.</summary>
    public bool groupByMap;

    /// <summary>The least medal that counts.</summary>
    public Medal neededMedal = Medal.Bronze;

    /// <summary>The kinds of items that belong to the collection, as in the middle of their ids: "SpeedCamera" for "Detroit_SpeedCamera_02".</summary>
    public string[] kinds = [];

    public IReadOnlyList<ICollectionItem> CollectionItems => field ??= [.. kinds.SelectMany(kind => All.Where(item => item.Id.Split('_')[^2] == kind))];

    public string Name => Say("");
    public string Info => Say("_info");

    public RewardDetail Reward => OrvoSettings.Economy.Collections[Id];

    public int ItemsCount => CollectionItems.Count;
    public int CompletedItems => IsCompleteFromServer ? ItemsCount : CollectionItems.Count(IsDone);

    /// <summary>Whether the server knows that the collection is complete, and has given the prize.</summary>
    public bool IsCompleteFromServer => Journal.Now.Collections.Contains(Id);
    /// <summary>Whether the player has done everything in it, though the server may not know that yet.</summary>
    public bool IsCompleteFromClient => CollectionItems.All(IsDone);

    /// <summary>Everything that can belong to a collection.</summary>
    private static IEnumerable<ICollectionItem> All =>
        [.. StreetTasks.Instance.challenges.Values, .. ActivitySettings.Instance.All, .. CollectionSettings.Instance.HiddenItems];

    /// <summary>The map on which an item stands, in its variant for the season.</summary>
    public static Maps MapOf(ICollectionItem item) => Enum.Parse<Maps>(item.Id[..item.Id.IndexOf('_')]).ConvertFromBaseToEventMap();

    /// <summary>The picture of the place where an activity stands, as it looks in this season.</summary>
    public static string PictureOf(ICollectionItem item) => $"ActivityPictures/{MapOf(item)}{item.Id[item.Id.IndexOf('_')..]}";

    public bool IsDone(ICollectionItem item) => IsCompleteFromServer || item.IsCompleted(neededMedal);

    /// <summary>Maps in the order of their first item.</summary>
    public IReadOnlyList<IGrouping<Maps, ICollectionItem>> GetCollectionItemsGrouppedByMap() => [.. CollectionItems.GroupBy(MapOf)];

    private string Say(string what) => LocalizationService.Instance.GetTextByKey($"collection{Id}{what}");
}

/// <summary>All collections, as content/settings/Collections sets them.</summary>
public sealed class CollectionSettings
{
    private static readonly Lazy<CollectionSettings> Loaded = new(Read);

    /// <summary>In the order in which they are shown.</summary>
    public required Dictionary<string, CollectionConfig> collections;

    /// <summary>How many things are hidden on each map.</summary>
    public required Dictionary<Maps, int> hidden;

    public static CollectionSettings Instance => Loaded.Value;

    public IReadOnlyList<CollectableItemConfig> HiddenItems =>
        field ??= [.. hidden.SelectMany(static map => Enumerable.Range(0, map.Value).Select(number => new CollectableItemConfig($"{map.Key}_Gear_{number:00}")))];

    private static CollectionSettings Read()
    {
        var settings = SettingsFolder.Read<CollectionSettings>("settings/Collections");
        foreach (var (id, collection) in settings.collections) collection.Id = id;
        return settings;
    }
}
