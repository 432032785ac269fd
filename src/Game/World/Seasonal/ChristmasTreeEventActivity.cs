using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.World.Seasonal;

/// <summary>Where trees can come up: best in rows along the roads on which pickups lie.</summary>
[OnMaps("christmas trees", GameType.FreeRoam)]
public sealed class ChristmasTreesDesign : EventActivityDesign<ChristmasTreeEventActivity>
{
    public List<Vector3> Points = [];

    protected override void SetUp(ChristmasTreeEventActivity activity) => activity.Points = Points;
}

/// <summary>A pickup with a tree on it lets trees come up around the car that takes it. Everybody sees them, and earns points by driving into them.</summary>
public sealed class ChristmasTreeEventActivity : BaseEventActivity
{
    /// <summary>How many such pickups lie in the bag from which a match draws its pickups: as many as of other kinds.</summary>
    private const int PickupsInBag = 3;
    private const float LocalDespawnDelay = 3;

    /// <summary>Metres from a car within which no tree comes up.</summary>
    private const float Clear = 5;

    private readonly RoomClient client = RoomClient.Current;
    private CollectablesSpawner trees = null!;
    private LerpCar? followed;
    private IDisposable? ending;
    /// <summary>When the player last took such a pickup himself.</summary>
    private double started = double.NegativeInfinity;

    public override EventActivityType Type => EventActivityType.ChristmasTrees;

    public IReadOnlyList<Vector3> Points { get; set; } = [];

    public IReadOnlyDictionary<int, SeasonalPickup> Spawned => trees.Spawned;

    public ChristmasTreesActivityConfig Core { get; set; } = EventActivitiesConfig.Instance.christmasTreeConfigs.GetValueOrDefault(Map) ?? new();

    private static ChristmasTreeBaseConfig Sounds => EventActivitiesConfig.Instance.christmasTreeCommonConfig;
    private float TotalDuration => Core.FlashStartAfter + Core.FlashDuration;

    /// <summary>Lets a tree come up at each free place around the player's car, for everybody.</summary>
    public void SpawnGiftsFromLocalCar()
    {
        if (followed.Alive() is { } car) SpawnGifts(car.Position);
    }

    /// <summary>The same around any place. Despite the name there are no gifts here, only trees.</summary>
    public void SpawnGifts(Vector3 spawnerPosition)
    {
        started = Clock.Time;
        Sound.Play(Sounds.Cookies);
        foreach (var point in trees.GetPointsInRadius(spawnerPosition, Core.SpawnBoosterRadius).ToArray())
            if (trees.GetAtPoint(point) is null && !IsCarWithin(Clear, Points[point])) View.Call(To.All, SpawnTreeAtPoint, point, client.ServerTime);
        ending?.Dispose();
        ending = Loop.Delay(TotalDuration - Sounds.PlayStopTrim, static () => Sound.Play(Sounds.Stop), this);
    }

    protected override void OnWake()
    {
        trees = new CollectablesSpawner(Object, Points, ChristmasTree.Build);
        GameManager.Instance?.currentGameMode.AddToBag(BoosterType.ChristmasTree, PickupsInBag);
        client.NewcomerWaits += ShowTo;
        Probes.Add("trees", () => string.Join(' ', trees.Spawned.Keys.Order()));
    }

    protected override void OnFrame()
    {
        if (followed.Alive() is not null || GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is not { } car) return;
        followed = car;
        car.OnCollectBooster += Hear;
    }

    protected override void OnDestroyed()
    {
        client.NewcomerWaits -= ShowTo;
        followed?.OnCollectBooster -= Hear;
    }

    private void Hear(int slot, BoosterType kind)
    {
        if (kind == BoosterType.ChristmasTree) SpawnGiftsFromLocalCar();
    }

    /// <summary>Tells a player who comes later which trees stand already.</summary>
    private void ShowTo(RoomPlayer guest)
    {
        if (!IsMine) return;
        foreach (var (point, tree) in trees.Spawned) View.Call(guest, SpawnTreeAtPoint, point, ((ChristmasTree)tree).Since);
    }

    /// <param name="since">When the tree came up, by the room's clock, so that all see it go at the same time.</param>
    [Remote]
    private void SpawnTreeAtPoint(int point, double since)
    {
        var age = (float)Math.Max(client.ServerTime - since, 0);
        // Written so that a time that is not a number, from another player's game, is refused too.
        if (!(age < TotalDuration) || trees.TrySpawnAt(point) is not ChristmasTree tree) return;
        tree.Since = since;
        tree.Collected += _ => Collect(point, tree);
        var flashing = Math.Min(Core.FlashDuration, TotalDuration - age);
        tree.Flash(Core.FlashStartAfter - age, flashing, () => trees.DeSpawnAt(point));
    }

    private void Collect(int point, ChristmasTree tree)
    {
        if (!trees.Release(point)) return;
        tree.PlayCollect();
        Loop.Delay(LocalDespawnDelay, tree.Object.Destroy, tree);
        View.Call(To.Others, DeSpawnTreeAtPoint, point);
        EventActivitiesManager.Here.AddSeasonPoints(Core.RewardForTree, SeasonPointsSource.ChristmasTree);
        // The longer ago the player took such a pickup himself, the higher it sounds; highest if he never did.
        var bell = Sound.Create(Sounds.PickUp);
        bell.Set("CookiePitch", (float)Math.Clamp((Clock.Time - started) / TotalDuration, 0, 1));
        bell.Start();
        bell.Release();
    }

    /// <summary>Takes away a tree that another player has taken.</summary>
    [Remote]
    private void DeSpawnTreeAtPoint(int point, CallInfo info)
    {
        if (point >= 0 && point < Points.Count && WasThere(Points[point], info)) trees.DeSpawnAt(point);
    }
}
