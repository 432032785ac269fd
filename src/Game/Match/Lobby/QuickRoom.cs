using Orvo.Game.Car.Performance;

namespace Orvo.Game.Match.Lobby;

/// <summary>The room that quick play makes when no other suits.</summary>
internal static class QuickRoom
{
    /// <summary>Each player reads it in his own language.</summary>
    public const string Name = "Quick game";

    /// <summary>Seconds for which all rooms of one mode are called alike.</summary>
    private const int SecondsOfOneName = 5;
    /// <summary>A number above those of all modes.</summary>
    private const int Modes = 100;
    private const double SecondsToHear = 0.7;

    /// <param name="moment">
    /// Service time, from which the name is made. Friends who press "Play" together can't see each other's rooms yet. As their rooms would have the
    /// same name, only the first one opens, and the others find it at their next try. Null for a name that hardly any other room has.
    /// </param>
    public static CreateRoomSettings For(RoomSearch wish, double? moment = null)
    {
        var card = GameManager.Modes[wish.Mode];
        var map = wish.ChooseMap();
        var routes = card.QuickRoutes(map);
        return new CreateRoomSettings(wish.Country, wish.CarClass.ToString())
        {
            RoomName = Name,
            Number = moment is { } time ? (long)(time / SecondsOfOneName) * Modes + (int)wish.Mode : null,
            GameType = wish.Mode,
            Map = map,
            PathId = wish.Course ?? (routes.Count > 0 ? Draw.Of(routes) : 0),
            MaxPlayers = FewPlayers.SeatsFor(wish.Mode, card.QuickSeats(wish.Online), wish.Online),
            IsPremium = wish.AsMember && !wish.IsAmongFew,
            CarClass = card.IsEndless || card.LendsCars || wish.IsAmongFew ? null : (CarClass.D, wish.CarClass),
            IsFromSearch = true,
            MiniGame = card.GameOn(map),
        };
    }

    /// <summary>
    /// The name changes every few seconds. Tells how long to wait until the player has surely heard of rooms that opened under the previous name.
    /// </summary>
    public static double UntilHeard(double moment) => Math.Max(0, SecondsToHear - moment % SecondsOfOneName);
}
