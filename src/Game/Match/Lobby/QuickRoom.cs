using Orvo.Game.Car.Performance;

namespace Orvo.Game.Match.Lobby;

/// <summary>The room that quick play makes when no other suits.</summary>
internal static class QuickRoom
{
    /// <summary>Each player reads it in his own language.</summary>
    public const string Name = "Quick game";

    private const int SecondsOfOneName = 5, Modes = 100;
    private const double SecondsToHear = 0.7;

    /// <param name="moment">
    /// Service time. Friends press "Play" together, when none sees a room of another yet. As their rooms would have one name, only the first opens.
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

    /// <summary>Seconds until the player has heard of the rooms that opened under the name before this moment's.</summary>
    public static double UntilHeard(double moment) => Math.Max(0, SecondsToHear - moment % SecondsOfOneName);
}
