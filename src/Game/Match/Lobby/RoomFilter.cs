using Orvo.Contract;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>Which rooms of a mode the player wants to see, and in which order.</summary>
public sealed record RoomFilter
{
    public Maps? Map { get; init; }
    public CarClass? Class { get; init; }
    public string Name { get; init; } = "";
    public bool HidesLocked { get; init; }
    public bool HidesFull { get; init; } = true;

    /// <summary>Club rooms first, then those of the player's country, of his language, and of those who speak English. Others keep the lobby's order.</summary>
    public IEnumerable<RoomModel> Apply(IEnumerable<RoomModel> rooms, int country)
    {
        var database = OrvoDatabase.Instance;
        return rooms.Where(Lets)
            .OrderByDescending(static room => room.IsPremium)
            .ThenByDescending(room => room.Country == country)
            .ThenByDescending(room => database.IsMyLanguageGroupHasCID(room.Country, country))
            .ThenByDescending(room => database.GetLanguageGroupShortNameByCID(room.Country) == OrvoDatabase.DefaultLanguageGroupShortName);
    }

    private bool Lets(RoomModel room) => room.IsOpen
        && !(HidesFull && room.IsFull)
        && !(HidesLocked && room.HasPassword)
        && (Map is null || room.Map == Map)
        // Comparing with null is always false, so this also lets through what has no class or no limit.
        && !(Class < room.LowerClass) && !(Class > room.UpperClass)
        && room.Name.Contains(Name.Trim(), StringComparison.OrdinalIgnoreCase);
}
