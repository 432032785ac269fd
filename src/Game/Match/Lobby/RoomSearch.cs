using Orvo.Contract;
using Orvo.Game.Car.Performance;

namespace Orvo.Game.Match.Lobby;

/// <summary>Who looks for a match, and which of the open rooms suits him best.</summary>
public sealed record RoomSearch(GameType Mode, CarClass CarClass)
{
    /// <summary>The maps to drive on; none for any.</summary>
    public IReadOnlyCollection<Maps>? OnlyOn { get; init; }

    /// <summary>He drives freely among members of the club.</summary>
    public bool AsMember { get; init; }
    public int Country { get; init; }
    public int CareerLevel { get; init; } = int.MaxValue;

    public RoomModel? Choose(IEnumerable<RoomModel> rooms)
    {
        var open = rooms.Where(room => room is { IsOpen: true, IsFull: false, HasPassword: false, IsCollisionOff: false, Type: RoomType.Default }
            && room.GameType == Mode && (AsMember || !room.IsPremium) && OnlyOn?.Contains(room.Map) != false);
        return GameManager.Modes[Mode].Choose(this, open);
    }

    /// <summary>It starts first. Of equal ones the latest.</summary>
    public static RoomModel? Fullest(IEnumerable<RoomModel> rooms) => rooms.Reverse().MaxBy(static room => room.PlayersCount);

    /// <summary>The room is open to the player's class.</summary>
    public bool FitsClass(RoomModel room) =>
        room is { UpperClass: null, LowerClass: null } or { UpperClass: CarClass.S, LowerClass: CarClass.D } || room.UpperClass == CarClass;
}
