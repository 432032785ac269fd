using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Pickups;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Toolbox;

/// <summary>
/// Lays a mini game's own pickups at numbered points. The room's properties hold what lies where, so that all see the same, also players who
/// were away. Only the room's master lays pickups. The component sits beside a network view.
/// </summary>
public sealed class EventBoosterSpawner : NetworkComponent
{
    /// <summary>The first slot for these pickups. Lower slots belong to the usual pickups of a match.</summary>
    private const int FirstSlot = 1000;
    /// <summary>How many of the lowest bits of a pickup's number hold its kind.</summary>
    private const int BitsOfKind = 8;
    /// <summary>Above them stands a count, which begins anew after this one.</summary>
    private const int GreatestCount = 0x3FFFFF;

    private readonly RoomClient client = RoomClient.Current;
    private readonly Dictionary<int, Pickup> spawned = [];

    // For each point, the number of the pickup that was last taken there. Whoever takes the same one again has come too late.
    private readonly Dictionary<int, int> lastTaken = [];
    /// <summary>How many pickups each player has taken.</summary>
    private readonly Dictionary<RoomPlayer, int> takenCounts = [];
    /// <summary>The player's car, once this component hears what it drives through.</summary>
    private LerpCar? heardCar;
    /// <summary>The count in the number of the pickup that this client laid last.</summary>
    private int lastCount;

    /// <summary>The beginning of the room's keys for the points. Two spawners on one object need different ones.</summary>
    public string Key { get; set; } = "pickup";
    public IReadOnlyList<Vector3> Points { get; set; } = [];

    /// <summary>Sent with point and kind when the player has taken a pickup, and was the first.</summary>
    public Signal<int, BoosterType> Collected { get; } = new();

    /// <summary>The pickups that lie here, by their points.</summary>
    public IReadOnlyDictionary<int, Pickup> Spawned => spawned;

    public IEnumerable<int> FreePoints => Enumerable.Range(0, Points.Count).Where(point => KindAt(point) is null);

    /// <summary>How many pickups a player was seen to take.</summary>
    public int TakenBy(RoomPlayer player) => takenCounts.GetValueOrDefault(player);

    private Room? Room => client.Room;

    public BoosterType? KindAt(int point) => NumberAt(point) is { } number ? KindOf(number) : null;

    /// <summary>Lays a pickup at a point for everybody, in place of what was there.</summary>
    public void SpawnAtPointForAll(BoosterType kind, int point) => SpawnForAll([(point, kind)]);
    public void DeSpawnAtPointForAll(int point) => Room?.SetProperty(KeyOf(point), null);

    /// <summary>Lays many pickups at once.</summary>
    public void SpawnForAll(IEnumerable<(int Point, BoosterType Kind)> pickups) =>
        Room?.SetProperties(new PropertyTable(pickups.Select(laid => KeyValuePair.Create(KeyOf(laid.Point), (object?)NextNumber(laid.Kind)))));

    protected override void OnEnabled() => client.RoomPropertiesChanged += Hear;

    protected override void OnStart()
    {
        for (var point = 0; point < Points.Count; point++) Show(point);
    }

    protected override void OnFrame()
    {
        if (heardCar is not null || GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is not { } car) return;
        heardCar = car;
        car.OnCollectBooster += OnCollected;
    }

    protected override void OnDisabled()
    {
        client.RoomPropertiesChanged -= Hear;
        heardCar?.OnCollectBooster -= OnCollected;
        heardCar = null;
    }

    /// <summary>Called when the player drives through a pickup. Others may have been first.</summary>
    internal void Take(int point)
    {
        if (NumberAt(point) is { } number) View.Call(To.AllInOrder, TakePickup, Key, point, number);
    }

    private string KeyOf(int point) => $"{Key}{point}";
    private int? NumberAt(int point) => Room is { } room && room.Properties.TryGet<int>(KeyOf(point), out var number) ? number : null;
    private static BoosterType KindOf(int number) => (BoosterType)(number & (1 << BitsOfKind) - 1);

    // A new master has not counted before, so the numbers follow the room's clock.
    private int NextNumber(BoosterType kind)
    {
        lastCount = Math.Max(lastCount + 1, (int)((long)(client.ServerTime * 10) & GreatestCount));
        return lastCount << BitsOfKind | (int)kind;
    }

    private void Hear(PropertyTable changes)
    {
        for (var point = 0; point < Points.Count; point++)
            if (changes.ContainsKey(KeyOf(point))) Show(point);
    }

    private void Show(int point)
    {
        if (spawned.Remove(point, out var old)) old.Alive()?.Object.Destroy();
        if (NumberAt(point) is { } number && lastTaken.GetValueOrDefault(point) != number && Enum.IsDefined(KindOf(number)))
            spawned[point] = BoosterSpawner.SpawnBooster(KindOf(number), Points[point], Object, FirstSlot + point, onlyLocalDestroy: false, enableHighLight: true);
    }

    private void OnCollected(int slot, BoosterType kind)
    {
        if (!spawned.Remove(slot - FirstSlot, out var taken)) return;
        taken.Vanish();
        Take(slot - FirstSlot);
    }

    [Remote]
    private void TakePickup(string key, int point, int number, CallInfo info)
    {
        if (key != Key || lastTaken.GetValueOrDefault(point) == number || NumberAt(point) != number) return;
        if (GameManager.Instance is { } match && !match.currentGameMode.Judges.WasAt(match.GetPlayerCar(info.Sender), Points[point], info)) return;
        lastTaken[point] = number;
        takenCounts[info.Sender] = TakenBy(info.Sender) + 1;
        if (client.LocalPlayer.IsMaster) DeSpawnAtPointForAll(point);
        else Show(point);
        if (info.Sender.IsLocal) Collected.Raise(point, KindOf(number));
    }
}
