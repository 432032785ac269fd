using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Pickups;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Toolbox;

/// <summary>
/// Pickups of a game's own at numbered points. What lies where stands in the room's properties: all see the same, also who was away, and of two
/// cars at one pickup only one has it.
/// </summary>
public sealed class EventBoosterSpawner : Component
{
    /// <summary>Slots of matches' own pickups lie below.</summary>
    private const int FirstSlot = 1000;

    private readonly Dictionary<int, Pickup> spawned = [];
    private LerpCar? listening;

    /// <summary>Begins the keys of its points.</summary>
    public string Key { get; set; } = "pickup";
    public IReadOnlyList<Vector3> Points { get; set; } = [];

    /// <summary>The player has it: the point and the kind.</summary>
    public Signal<int, BoosterType> Collected { get; } = new();

    /// <summary>What lies where on this screen.</summary>
    public IReadOnlyDictionary<int, Pickup> Spawned => spawned;

    private static Room? Room => RoomClient.Current.Room;

    public BoosterType? KindAt(int point) => Room is { } room && room.Properties.TryGet<int>(KeyOf(point), out var kind) ? (BoosterType)kind : null;

    public IEnumerable<int> FreePoints => Enumerable.Range(0, Points.Count).Where(point => KindAt(point) is null);

    /// <summary>Lays it there for everybody, in place of what was there.</summary>
    public void SpawnAtPointForAll(BoosterType kind, int point) => Room?.SetProperty(KeyOf(point), (int)kind);
    public void DeSpawnAtPointForAll(int point) => Room?.SetProperty(KeyOf(point), null);

    /// <summary>Lays many at once.</summary>
    public void SpawnForAll(IEnumerable<(int Point, BoosterType Kind)> pickups) =>
        Room?.SetProperties(new PropertyTable(pickups.Select(laid => KeyValuePair.Create(KeyOf(laid.Point), (object?)(int)laid.Kind))));

    protected override void OnEnabled() => RoomClient.Current.RoomPropertiesChanged += Hear;

    protected override void OnStart()
    {
        for (var point = 0; point < Points.Count; point++) Show(point);
    }

    protected override void OnFrame()
    {
        if (listening is not null || GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is not { } car) return;
        listening = car;
        car.OnCollectBooster += OnCollected;
    }

    protected override void OnDisabled()
    {
        RoomClient.Current.RoomPropertiesChanged -= Hear;
        listening?.OnCollectBooster -= OnCollected;
        listening = null;
    }

    private string KeyOf(int point) => $"{Key}{point}";

    private void Hear(PropertyTable changes)
    {
        for (var point = 0; point < Points.Count; point++)
            if (changes.ContainsKey(KeyOf(point))) Show(point);
    }

    private void Show(int point)
    {
        if (spawned.Remove(point, out var old)) old.Alive()?.Object.Destroy();
        if (KindAt(point) is { } kind && Enum.IsDefined(kind))
            spawned[point] = BoosterSpawner.SpawnBooster(kind, Points[point], Object, FirstSlot + point, onlyLocalDestroy: false, enableHighLight: true);
    }

    private void OnCollected(int slot, BoosterType kind)
    {
        var point = slot - FirstSlot;
        if (!spawned.Remove(point, out var taken)) return;
        taken.Vanish();
        Take(point, kind).ByItself();
    }

    private async Task Take(int point, BoosterType kind)
    {
        var key = KeyOf(point);
        if (Room is { } room && await room.SetProperties(new PropertyTable { [key] = null }, new PropertyTable { [key] = (int)kind })) Collected.Raise(point, kind);
    }
}
