using Orvo.Contract;
using Orvo.Game.Base;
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

    /// <summary>He drives freely among members of the club.</summary>
    public bool AsMember { get; init; }
    public int Country { get; init; }
    public int CareerLevel { get; init; } = int.MaxValue;

    /// <summary>He plays for the first time: newcomers meet on one map, where this kind of match has it.</summary>
    public bool IsFirstDay { get; init; }

    private bool MeetsInDetroit => IsFirstDay && ModePlaces.MapsOf(Mode).Any(IsDetroit);

    public RoomModel? Choose(IEnumerable<RoomModel> rooms)
    {
        var inDetroit = MeetsInDetroit;
        var open = rooms.Where(room => room is { IsOpen: true, IsFull: false, HasPassword: false, IsCollisionOff: false, Type: RoomType.Default }
            && room.GameType == Mode && (AsMember || !room.IsPremium) && OnlyOn?.Contains(room.Map) != false && (Course ?? room.PathId) == room.PathId
            && (!inDetroit || IsDetroit(room.Map)));
        return GameManager.Modes[Mode].Choose(this, open);
    }

    /// <summary>Where a room for him opens when there is none.</summary>
    public Maps ChooseMap()
    {
        if (OnlyOn is { Count: > 0 } wanted) return wanted.First();
        var maps = ModePlaces.MapsOf(Mode);
        return GameManager.Modes[Mode].QuickMap(MeetsInDetroit ? [.. maps.Where(IsDetroit)] : maps);
    }

    private static bool IsDetroit(Maps map) => map.ConvertFromEventToBaseMap() == Maps.Detroit;

    /// <summary>It starts first. Of equal ones the latest.</summary>
    public static RoomModel? Fullest(IEnumerable<RoomModel> rooms) => rooms.Reverse().MaxBy(static room => room.PlayersCount);

    /// <summary>Only cars of the player's class will compete, or only such have come so far where all may: friends open rooms for all.</summary>
    public bool MeetsEquals(RoomModel room) =>
        room.UpperClass == CarClass || FitsClass(room) && room.CarClasses.Length > 0 && room.CarClasses.All(letter => letter == $"{CarClass}"[0]);

    /// <summary>The room is open to the player's class.</summary>
    public bool FitsClass(RoomModel room) =>
        room is { UpperClass: null, LowerClass: null } or { UpperClass: CarClass.S, LowerClass: CarClass.D } || room.UpperClass == CarClass;
}
