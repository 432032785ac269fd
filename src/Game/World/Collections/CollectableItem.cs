using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Game.People;
using Orvo.Game.Photos;
using Orvo.Game.Tasks;

namespace Orvo.Game.World.Collections;

/// <summary>A thing that lies somewhere on a map until the player has found it. Others find their own.</summary>
public sealed class CollectableItemConfig(string id) : ICollectionItem
{
    public string Id => id;
    public string FullNameLocalized => "";
    public bool HasSpawnPoint => false;
    public float UserProgress => IsCompleted(default) ? 1 : 0;
    public string ProgressInfoKey => "";
    public MedalTable? MedalRewardInfo => null;
    public bool IsCompleted(Medal medal) => CollectableItemsHandler.IsCollectableCompleted(id);
}

/// <summary>A gear that lies on a map until it is found. Its name is the id of its <see cref="CollectableItemConfig"/>.</summary>
[OnMaps("hidden gear", GameType.FreeRoam)]
public sealed class CollectableDesign : MapThing
{
    private const float Reach = 2;

    protected override void Build(SceneObject thing)
    {
        if (CollectableItemsHandler.IsCollectableCompleted(Name)) return;
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (Reach, true, Vector3.UnitY));
        thing.Add<MoveToTarget>();
        thing.Add<CollectableItem>();
        PartyLooks.Show(thing, "Gear", 1.1f);
    }
}

/// <summary>Lets the player pick the thing up, by car or on foot. It is hidden on photographs.</summary>
public sealed class CollectableItem : Component
{
    private bool isPickedUp;
    private PhotoMode? photos;

    protected override void OnWake()
    {
        Probes.Add("collections.found", static () => CollectableItemsHandler.GetUserCollectableItemsFromPrefs().Count);
        photos = PhotoMode.Instance;
        if (photos is null) return;
        photos.OnEnabledEvent += Hide;
        photos.OnDisabledEvent += Show;
    }

    protected override void OnDestroyed()
    {
        if (photos is null) return;
        photos.OnEnabledEvent -= Hide;
        photos.OnDisabledEvent -= Show;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        var isCar = CarTag.IsLocalPlayerCar(other);
        if (isPickedUp || !isCar && other.Object.Get<LerpCharacter>() is not { IsLocal: true }) return;
        isPickedUp = true;
        if (isCar) CarTag.GetCarTagFromCollider(other)!.LerpCar.CarVFX?.EnableVFX<GetGear>();
        UIObject.instance?.PlayClip(OrvoSettings.Instance.getGumClip);
        CollectableItemsHandler.Collect(Object.Name);
        Object.Get<MoveToTarget>()!.Vanish(other.Body?.Transform ?? other.Transform, Object.Destroy);
    }

    private void Hide() => Object.Active = false;
    private void Show() => Object.Active = true;
}

/// <summary>What the player has found on the maps, kept on this computer alone.</summary>
public static class CollectableItemsHandler
{
    /// <summary>Seconds for which the player reads how many things he has found on this map, and how many in all.</summary>
    private const float SecondsOfMap = 2, SecondsOfAll = 3;

    private static string CollectablesKey => Identity.Own("CollectableItems");

    public static List<string> GetUserCollectableItemsFromPrefs() => Store.Main.Get<List<string>>(CollectablesKey) ?? [];

    public static bool IsCollectableCompleted(string id) => GetUserCollectableItemsFromPrefs().Contains(id);

    /// <summary>Notes that the thing was found, and tells the player how many he has.</summary>
    public static void Collect(string id)
    {
        var found = GetUserCollectableItemsFromPrefs();
        if (found.Contains(id)) return;
        found.Add(id);
        Store.Main.Set(CollectablesKey, found);
        Store.Main.Save();
        Journal.Count(Feat.FoundGear);
        if (CollectionsManager.Collections.FirstOrDefault(collection => collection.CollectionItems.Any(item => item.Id == id)) is not { } own) return;
        var map = id[..id.IndexOf('_')];
        // The number is reported without the zero with which it can begin in the id.
        PlayfabController.ReportAppMetricaEvent("CollectableItems", map, int.Parse(id[(id.LastIndexOf('_') + 1)..], CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture));
        var here = own.CollectionItems.Where(item => item.Id.StartsWith(map + "_", StringComparison.Ordinal)).ToList();
        var count = here.Count(item => found.Contains(item.Id));
        Tell("collectableFound", count, here.Count, SecondsOfMap, withFlash: false);
        if (count < here.Count) return;
        Tell("CollectableProgress", own.CompletedItems, own.ItemsCount, SecondsOfAll, withFlash: true);
        CollectionsManager.Instance.CheckCompletedCollection().ByItself();

        void Tell(string key, int done, int all, float seconds, bool withFlash) => UIObject.instance?.NotificationPanel.ShowNotification(
            string.Format(CultureInfo.CurrentCulture, LocalizationService.Instance.GetTextByKey(key), done, all), seconds, own.icon, withFlash);
    }
}
