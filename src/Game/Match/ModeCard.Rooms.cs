using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Lobby;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// What the garage and the rooms ask before there is a match.
public partial class ModeCard
{
    /// <summary>Players may choose it now.</summary>
    public virtual bool IsOffered => IsPlayed;

    /// <summary>It is still chosen the next time the player comes to the garage.</summary>
    public virtual bool StaysChosen => true;

    /// <summary>Cars with front-wheel drive can't take part.</summary>
    public virtual bool IsForSliding => false;

    /// <summary>A player who opens a room may make two teams.</summary>
    public virtual bool MayHaveTeams => false;

    /// <summary>The most players that fit into a room, whatever the settings say. It does not count for endless matches, whose rooms may be larger.</summary>
    public virtual int MostSeats => 6;

    /// <summary>Seconds that the loading picture stays at least.</summary>
    public virtual float SecondsOfLoading => 0;

    /// <summary>Its ways are courses of their own, with names and records, and not the map's routes.</summary>
    public virtual bool HasCourses => false;

    /// <summary>A new room names the route or course that will be driven.</summary>
    public bool HasRoutes => OnRoute || HasCourses;

    /// <summary>The seats of a room that quick play makes.</summary>
    /// <param name="online">Players who are online: the more there are, the sooner a large room fills.</param>
    public virtual int QuickSeats(int online) => 4;

    /// <summary>Where quick play drives when the player does not mind.</summary>
    public virtual Maps QuickMap(IReadOnlyList<Maps> maps) => Draw.Of(maps);

    /// <summary>The ways on which quick play drives.</summary>
    public virtual IReadOnlyList<int> QuickRoutes(Maps map) => RoutesOf(map);

    /// <summary>The start places in the order in which they are given to those who have come.</summary>
    public virtual IEnumerable<int> DealPlaces(int seats) => Enumerable.Range(0, seats);

    /// <summary>The open room that suits a player best.</summary>
    public virtual RoomModel? Choose(RoomSearch wish, IEnumerable<RoomModel> open) =>
        RoomSearch.Fullest(open.Where(wish.MeetsNoHigherClass));

    /// <summary>What a new room on this map will play, where the kind of match alone does not say it.</summary>
    public virtual string? GameOn(Maps map) => null;

    /// <summary>The player has asked for a match. Calls <paramref name="goOn"/> as soon as nothing holds him up.</summary>
    public virtual void BeforeStart(Action goOn) => goOn();

    /// <summary>Notes in the statistics that the player goes into a match.</summary>
    /// <param name="from">The screen that has led him there.</param>
    public virtual void Report(string from) { }

    /// <summary>The cars that are built while the match loads.</summary>
    internal virtual IEnumerable<CarOrder> CarsOf(Room room) => room.Players.Select(CarOrder.Own);

    /// <summary>The ways of a map on which it can be played, by their numbers in the map's whole list.</summary>
    public virtual IReadOnlyList<int> RoutesOf(Maps map)
    {
        if (!OnRoute) return [];
        var routes = OrvoSettings.Instance.RoutesOf(map);
        return [.. Enumerable.Range(0, routes.Count).Where(route => routes[route].availableModes.Contains(Type))];
    }

    /// <summary>The name of a way's picture.</summary>
    public virtual string PictureOf(Maps map, int route) => $"RoutePictures/{map}/{route}";

    /// <summary>The map in words, and the way where there are several.</summary>
    public virtual string PlaceOf(Maps map, int route)
    {
        var place = LocalizationService.Instance.GetTextOr(map.ToString(), "?");
        return RoutesOf(map).Count > 1 ? $"{place} · {Say("route")} {route + 1}" : place;
    }

    /// <summary>What it is called.</summary>
    /// <param name="game">Which of several games a room is for.</param>
    public virtual string NameOf(string? game = null) => Say(Type.ToString());

    /// <summary>What may be played on a map, in words; empty where the kind of match alone says it.</summary>
    public virtual string GamesOf(Maps map) => "";

    /// <summary>What it is about, in a line.</summary>
    /// <param name="room">Which of several games a room is for.</param>
    public virtual string About(PropertyTable? room = null) => Say("about" + Type);

    /// <summary>What the player has reached there.</summary>
    public virtual string RecordOf(Maps map, int route) => "";

    protected static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
