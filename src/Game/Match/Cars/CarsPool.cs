using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

/// <summary>
/// The cars of a match, built while its loading picture is up: everybody's own, or those that the mode lends. Each waits until its driver's car
/// comes to life on the map and takes it. What is missing here that car builds itself.
/// </summary>
public sealed class CarsPool : Component, ICarsPool, ICarsPreparation
{
    private readonly Dictionary<RoomPlayer, PoolCarInstance> _pool = [];
    private readonly Dictionary<string, PoolCarInstance> _poolSt = [];
    private int build;

    public static CarsPool? Instance => Current<ICarsPool>.It as CarsPool;

    public bool IsDone { get; private set; } = true;
    public float Progress { get; private set; }

    private static Room? Room => RoomClient.Current.Room;
    private static OrvoSettings Settings => OrvoSettings.Instance;

    /// <summary>There is one for the whole run.</summary>
    public static void Open()
    {
        if (Instance is not null) return;
        var pool = new SceneObject("CarsPool").Add<CarsPool>();
        pool.Object.Survive();
        (Current<ICarsPool>.It, Current<ICarsPreparation>.It) = (pool, pool);
    }

    /// <summary>Begins to build what the room's mode needs. Whatever happens to single cars, it comes to its end.</summary>
    public void CreatePool()
    {
        var orders = Room?.Properties.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown) switch
        {
            GameType.SkillsTest => SkillsTestCars(),
            GameType.TrainingRace => Settings.configuringBots.Select((_, bot) => BotCar(bot)),
            _ => Room?.Players.Select(PlayersCar) ?? [],
        };
        _ = Build([.. orders]);
    }

    /// <summary>The car of one bot that comes later.</summary>
    public Task PoolCreationCurrentBot(int idBot) => Build([BotCar(idBot)]);

    /// <summary>The same car for everybody, to be filmed.</summary>
    public Task NewPoolForMovMaking(string idCar) => Build([.. (Room?.Players ?? []).Select(player => SkillsTestCar(idCar, player))]);

    public PoolCarInstance? TryGetCarVisuals(RoomPlayer owner) => _pool.Remove(owner, out var car) ? car : null;
    public PoolCarInstance? TryGetCarTrainingRace(string botId) => _poolSt.Remove(botId, out var car) ? car : null;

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

    /// <summary>Gives back everything that nobody has taken.</summary>
    public void ClearPool()
    {
        build++;
        IsDone = true;
        foreach (var car in _pool.Values.Concat(_poolSt.Values)) Destroy(car);
        _pool.Clear();
        _poolSt.Clear();
        Object.DestroyChildren();
    }

    /// <summary>A car to be built: its model, its look once that is known, and where it will wait.</summary>
    private sealed record Order(string Model, Func<CarLook> Look, bool IsOthers, Action<PoolCarInstance> Keep);

    private async Task Build(Order[] orders)
    {
        var mine = ++build;
        (IsDone, Progress) = (false, 0);
        for (var i = 0; i < orders.Length && mine == build; i++)
        {
            Progress = (float)i / orders.Length;
            var order = orders[i];
            try
            {
                // A car that was never seen on this computer is made first, which must not hold up the game.
                if (await Task.Run(() => CarSpawner.ReadCarConfig(order.Model)) is null) Log.Warn($"There is no car \"{order.Model}\" to build ahead.");
                else if (await CarSkin.BuildAhead(Object, order.Look(), order.IsOthers) is { } car)
                {
                    if (mine == build) order.Keep(car);
                    else Destroy(car);
                }
            }
            catch (Exception fault)
            {
                Log.Fault(fault, $"The car {order.Model} that was built ahead");
            }
        }
        if (mine == build) (IsDone, Progress) = (true, 1);
    }

    private Order PlayersCar(RoomPlayer player) =>
        new(player.Properties.Get("carId", ""), () => CarLook.Of(player.Properties), !player.IsLocal, car => Put(_pool, player, car));

    private Order BotCar(int bot)
    {
        var pack = Settings.configuringBots[bot].carPackData;
        return new(pack.id, () => CarLook.Of(pack), bot != 0, car => Put(_poolSt, bot.ToString(System.Globalization.CultureInfo.InvariantCulture), car));
    }

    // Every car of the course for every player: they change from one to the next on the way.
    private IEnumerable<Order> SkillsTestCars()
    {
        var cars = PackCars.OfCourse(Room);
        return Room!.Players.SelectMany(player => cars.Select(car => SkillsTestCar(car, player)));
    }

    private Order SkillsTestCar(string idCar, RoomPlayer player)
    {
        var pack = Settings.carPacksForSkillTests.Find(pack => pack.id == idCar);
        return new(pack?.GetCarId() ?? idCar, () => CarLook.Of(pack!), !player.IsLocal, car => Put(_poolSt, idCar + player.UserId, car));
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

/// <summary>The cars that a skills test lends to everybody.</summary>
internal static class PackCars
{
    public static IReadOnlyList<string> OfCourse(Room? room)
    {
        if (room is null) return [];
        var map = room.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Unknown);
        var course = OrvoSettings.Instance.mapsSettingsForSkillsTest.Find(test => test.map == map)?.pathConfigDatas
            .ElementAtOrDefault(room.Properties.Get<int>(RoomPropsKey.PATH_KEY));
        return course?.IdCar ?? [];
    }
}
