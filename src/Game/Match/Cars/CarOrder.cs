using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

/// <summary>A car to be built ahead: its model, its look once that is known, and who will take it.</summary>
/// <param name="IsOthers">Another player or a bot will drive it.</param>
internal sealed record CarOrder(string Model, Func<CarLook> Look, bool IsOthers)
{
    /// <summary>The player whose own car it is; none for a lent one.</summary>
    public RoomPlayer? Player { get; private init; }

    /// <summary>Under which name a lent car is asked for.</summary>
    public string Name { get; private init; } = "";

    private static OrvoSettings Settings => OrvoSettings.Instance;

    public static CarOrder Own(RoomPlayer player) =>
        new(player.Properties.Get("carId", ""), () => CarLook.Of(player.Properties), !player.IsLocal) { Player = player };

    /// <summary>A car of the training race, or one that is to be chased; 0 is the player's own.</summary>
    public static CarOrder OfBot(int bot)
    {
        var pack = Settings.configuringBots[bot].carPackData;
        return new(pack.id, () => CarLook.Of(pack), bot != 0) { Name = bot.ToString(CultureInfo.InvariantCulture) };
    }

    /// <summary>A car of the skills test, by its pack.</summary>
    public static CarOrder Lent(string idCar, RoomPlayer player)
    {
        var pack = Settings.carPacksForSkillTests.Find(pack => pack.id == idCar);
        return new(pack?.GetCarId() ?? idCar, () => CarLook.Of(pack!), !player.IsLocal) { Name = idCar + player.UserId };
    }
}

/// <summary>The cars that a skills test lends to everybody.</summary>
internal static class PackCars
{
    /// <summary>The ids of the cars that the room's course lends.</summary>
    public static IReadOnlyList<string> OfCourse(Room room) =>
        OrvoSettings.Instance.CourseOf(room.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Unknown), room.Properties.Get<int>(RoomPropsKey.PATH_KEY))?.IdCar
        ?? [];

    /// <summary>The performance cards on one of these cars; null when there is none with this id.</summary>
    public static IReadOnlyList<ItemSettings>? CardsOf(string? idCar) => OrvoSettings.Instance.carPacksForSkillTests.Find(pack => pack.id == idCar) is { } pack
        ? [.. (pack.cardsData ?? []).Select(static card => (ItemSettings)card)]
        : null;
}
