using Orvo.Contract;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>Who looks for a match, and which of the open rooms suits him best.</summary>
public sealed record RoomSearch(GameType Mode, CarClass CarClass)
{
    /// <summary>A skills test that hardly anybody passes is no quick game.</summary>
    private const float LeastWinRate = 0.2f;

    private const int LastLevelOfNewcomers = 5;
    private static readonly Maps[] ForNewcomers = [Maps.SPB, Maps.Detroit, Maps.Tokyo, Maps.Mountains];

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
        return Mode switch
        {
            GameType.FreeRoam => open.Where(SuitsFreeRoam)
                .OrderByDescending(room => IsForNewcomer(room) && CareerLevel <= LastLevelOfNewcomers)
                .ThenByDescending(room => room.Country == Country)
                .ThenByDescending(static room => room.PlayersCount).FirstOrDefault(),
            GameType.SkillsTest => open.Where(static room => MayPass(room.PathId)).MaxBy(static room => room.PlayersCount),
            GameType.Event => Fullest(open.Where(FitsClass)),
            _ => Fullest(open.Where(room => room.UpperClass == CarClass)),
        };
    }

    /// <summary>Whether enough players pass this course for a quick game.</summary>
    public static bool MayPass(int course) =>
        ServerRules.Now.SkillTestWinRates?.ElementAtOrDefault(course) >= LeastWinRate
        && OrvoSettings.Instance.mapsSettingsForSkillsTest.FirstOrDefault()?.pathConfigDatas.ElementAtOrDefault(course) is { test: false };

    // It starts first. Of equal ones the latest.
    private static RoomModel? Fullest(IEnumerable<RoomModel> rooms) => rooms.Reverse().MaxBy(static room => room.PlayersCount);

    private static bool IsForNewcomer(RoomModel room) => room.Map.ConvertFromEventToBaseMap() is Maps.SPB or Maps.Detroit;

    private bool SuitsFreeRoam(RoomModel room) => FitsClass(room) && room.IsPremium == AsMember
        && (room.Country == Country || OrvoDatabase.Instance.IsMyLanguageGroupHasCID(room.Country, Country))
        && (CareerLevel > LastLevelOfNewcomers || ForNewcomers.Contains(room.Map.ConvertFromEventToBaseMap()));

    private bool FitsClass(RoomModel room) =>
        room is { UpperClass: null, LowerClass: null } or { UpperClass: CarClass.S, LowerClass: CarClass.D } || room.UpperClass == CarClass;
}
