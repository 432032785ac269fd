using Orvo.Contract;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>Who looks for a match, and which of the open rooms suits him best.</summary>
public sealed record RoomSearch(GameType Mode, CarClass CarClass)
{
    /// <summary>The maps to drive on; none for any.</summary>
    public IReadOnlyCollection<Maps>? OnlyOn { get; init; }

    /// <summary>The only course of a skills test; none for any.</summary>
    public int? Course { get; init; }

    /// <summary>The player is a member of the club, and roams among other members.</summary>
    public bool AsMember { get; init; }
    public int Country { get; init; }
    public int CareerLevel { get; init; } = int.MaxValue;

    /// <summary>The player is new today. Newcomers meet on one map, if this kind of match has it.</summary>
    public bool IsFirstDay { get; init; }

    /// <summary>How many players are online.</summary>
    public int Online { get; init; } = int.MaxValue;

    public bool IsAmongFew => FewPlayers.Are(Online);

    /// <summary>
    /// The player has waited in vain, and now tries one room after the other. The fullest one might always be that of somebody who never begins.
    /// </summary>
    public bool TakesFirst { get; init; }

    private bool MeetsInDetroit => IsFirstDay && ModePlaces.MapsOf(Mode).Any(IsDetroit);

    public RoomModel? Choose(IEnumerable<RoomModel> rooms) =>
        TakesFirst ? rooms.Select(room => ChooseBest([room])).FirstOrDefault(static room => room is not null) : ChooseBest(rooms);

    private RoomModel? ChooseBest(IEnumerable<RoomModel> rooms)
    {
        var inDetroit = MeetsInDetroit;
        var open = rooms.Where(room => room is { IsOpen: true, IsFull: false, HasPassword: false, Type: RoomType.Default }
            && room.GameType == Mode && OnlyOn?.Contains(room.Map) != false && LetsIn(room)).ToArray();
        var fitting = open.Where(room => !room.IsCollisionOff && (Course ?? room.PathId) == room.PathId && (!inDetroit || IsDetroit(room.Map)));
        // While few players are online, a room that does not fit is better than none.
        return GameManager.Modes[Mode].Choose(this, fitting) ?? (IsAmongFew ? Fullest(open) : null);
    }

    /// <summary>
    /// The room to which a player who waits alone in his own moves. Of two who each wait alone, only the one whose room's name comes last moves.
    /// </summary>
    /// <param name="isPatient">The player has waited so long that nobody else will come to him. Now he moves in any case.</param>
    public RoomModel? ChooseInstead(string own, IEnumerable<RoomModel> rooms, bool isPatient) =>
        Choose(rooms.Where(room => room.Name != own && (isPatient || room.PlayersCount > 1 || string.CompareOrdinal(room.Name, own) < 0)));

    /// <summary>The map for a new room, when no room suits the player.</summary>
    public Maps ChooseMap()
    {
        if (OnlyOn is { Count: > 0 } wanted) return wanted.First();
        var maps = ModePlaces.MapsOf(Mode);
        return GameManager.Modes[Mode].QuickMap(MeetsInDetroit ? [.. maps.Where(IsDetroit)] : maps);
    }

    // Who drives a car with front-wheel drive could not choose a mode that refuses it, and rooms of clans are never searched.
    private bool LetsIn(RoomModel room) => RoomAdmission.RefusalOf(room, CarClass, isFrontDriven: false, AsMember, clan: null) is null;

    private static bool IsDetroit(Maps map) => map.ConvertFromEventToBaseMap() == Maps.Detroit;

    /// <summary>The room with most players, which starts first. Of equal ones the latest.</summary>
    public static RoomModel? Fullest(IEnumerable<RoomModel> rooms) => rooms.Reverse().MaxBy(static room => room.PlayersCount);

    /// <summary>
    /// No car of a higher class than the player's competes there: the room lets in none, or it lets in all, but only cars of his class have come so far.
    /// </summary>
    public bool MeetsNoHigherClass(RoomModel room) => room.UpperClass == CarClass
        || room.IsForAllClasses && room.CarClasses.Length > 0 && room.CarClasses.All(letter => letter == $"{CarClass}"[0]);

    /// <summary>The room lets in all classes, or the player's is the highest that it lets in.</summary>
    public bool FitsClass(RoomModel room) => room.IsForAllClasses || room.UpperClass == CarClass;
}
