using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Shell;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

/// <summary>
/// The cars of a match, built while its loading picture is up: everybody's own, or those that the mode lends. Each waits until its driver's car
/// comes to life on the map and takes it. A car that finds nothing here is built then.
/// </summary>
public sealed class CarsPool : Component, ICarsPool, ICarsPreparation
{
    private readonly Dictionary<RoomPlayer, PoolCarInstance> _pool = [];
    // Lent cars, by the names of their orders.
    private readonly Dictionary<string, PoolCarInstance> _poolSt = [];
    /// <summary>The number of the latest build. An older one that still runs stops when it sees a new number.</summary>
    private int build;

    public static CarsPool? Instance => Current<ICarsPool>.It as CarsPool;

    public bool IsDone { get; private set; } = true;
    public float Progress { get; private set; }
    public float LeastSeconds => Card.SecondsOfLoading;

    private static Room? Room => RoomClient.Current.Room;
    private static ModeCard Card => GameManager.Modes[Room?.Properties.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown) ?? GameType.Unknown];

    /// <summary>Makes the pool, which then stays until the program ends.</summary>
    public static void Open()
    {
        if (Instance is not null) return;
        var pool = new SceneObject("CarsPool").Add<CarsPool>();
        pool.Object.Survive();
        (Current<ICarsPool>.It, Current<ICarsPreparation>.It) = (pool, pool);
    }

    /// <summary>Begins to build what the room's mode needs. Goes on to the end even if single cars fail.</summary>
    public void CreatePool() => Build(Room is { } room ? [.. Card.CarsOf(room)] : []).ByItself();

    /// <summary>Builds the car of a single bot that joins later.</summary>
    public Task PoolCreationCurrentBot(int idBot) => Build([CarOrder.OfBot(idBot)]);

    /// <summary>Hands out the car that was built ahead for a player; none if he has changed it since.</summary>
    public PoolCarInstance? TryGetCarVisuals(RoomPlayer owner, CarLook look)
    {
        if (!_pool.Remove(owner, out var car)) return null;
        if (car.Look == look) return car;
        // The player changed his car while he waited for the match, and word of it came after this one was ordered.
        Destroy(car);
        return null;
    }

    public PoolCarInstance? TryGetCarTrainingRace(string botId) => _poolSt.Remove(botId, out var car) ? car : null;

    /// <summary>Lends a car of a skills test. It stays in the pool, as its driver gives it back when he changes into the next one.</summary>
    public PoolCarInstance? TryGetCarVisualsSkillTest(string carAndPlayer)
    {
        if (_poolSt.TryGetValue(carAndPlayer, out var car)) return car;
        Log.Warn($"No car \"{carAndPlayer}\" was built ahead.");
        return null;
    }

    public void TakeBack(PoolCarInstance car)
    {
        foreach (var part in new[] { car.ChassisCarVisuals.VisualsObject, car.WheelsVisuals.VisualsObject })
        {
            if (part.IsDestroyed) continue;
            part.Transform.SetParent(Transform, keepWorld: false);
            part.Active = false;
        }
    }

    /// <summary>Destroys all cars that are still in the pool, also those that a skills test has lent.</summary>
    public void ClearPool()
    {
        build++;
        IsDone = true;
        foreach (var car in _pool.Values.Concat(_poolSt.Values)) Destroy(car);
        _pool.Clear();
        _poolSt.Clear();
        Object.DestroyChildren();
    }

    private async Task Build(CarOrder[] orders)
    {
        var thisBuild = ++build;
        (IsDone, Progress) = (false, 0);
        for (var i = 0; i < orders.Length && thisBuild == build; i++)
        {
            Progress = (float)i / orders.Length;
            var order = orders[i];
            try
            {
                // A car that was never seen on this computer is made first, which must not hold up the game.
                if (await Task.Run(() => CarSpawner.ReadCarConfig(order.Model)) is null) Log.Warn($"There is no car \"{order.Model}\" to build ahead.");
                else if (await CarSkin.BuildAhead(Object, order.Look(), order.IsOthers) is { } car)
                {
                    if (thisBuild == build) Keep(order, car);
                    else Destroy(car);
                }
            }
            catch (Exception fault)
            {
                Log.Fault(fault, $"The car {order.Model} that was built ahead");
            }
        }
        if (thisBuild == build) (IsDone, Progress) = (true, 1);
    }

    private void Keep(CarOrder order, PoolCarInstance car)
    {
        if (order.Player is { } player) Put(_pool, player, car);
        else Put(_poolSt, order.Name, car);
    }

    private static void Put<T>(Dictionary<T, PoolCarInstance> pool, T key, PoolCarInstance car) where T : notnull
    {
        if (pool.Remove(key, out var old)) Destroy(old);
        pool[key] = car;
    }

    private static void Destroy(PoolCarInstance car)
    {
        car.ChassisCarVisuals.VisualsObject.Destroy();
        car.WheelsVisuals.VisualsObject.Destroy();
        car.Materials.Dispose();
    }
}
