using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby;

namespace Orvo.Game.Match.Modes;

internal sealed class FreeRoamCard() : ModeCard<FreeRoam>(GameType.FreeRoam)
{
    private const int LastLevelOfNewcomers = 5;
    /// <summary>Of the open rooms, newcomers are led only to those on these maps.</summary>
    private static readonly Maps[] OpenToNewcomers = [Maps.SPB, Maps.Detroit, Maps.Tokyo, Maps.Mountains];

    public override bool IsEndless => true;
    public override bool FollowsSeasons => true;
    public override bool ScoresDrifts => true;
    public override bool CountsAsRace => false;

    public override Booster.BoosterType[] Pickups =>
    [
        Booster.BoosterType.Nitro, Booster.BoosterType.Nitro50, Booster.BoosterType.NitroCooldown, Booster.BoosterType.SilverBonus, Booster.BoosterType.Special,
    ];

    // Any place but the last one: no master deals them here.
    public override Transform StartPlace(MatchMap map, int place) =>
        map.RespawnPositionArena[Random.Shared.Next(Math.Max(map.RespawnPositionArena.Length - 1, 1))].Transform;

    public override int QuickSeats(int online) => 10;

    public override Maps QuickMap(IReadOnlyList<Maps> maps)
    {
        var meetingPoint = Maps.Detroit.ConvertFromBaseToEventMap();
        return maps.Contains(meetingPoint) ? meetingPoint : base.QuickMap(maps);
    }

    public override RoomModel? Choose(RoomSearch wish, IEnumerable<RoomModel> open) => open.Where(room => Suits(wish, room))
        .OrderByDescending(room => IsBestForNewcomers(room) && wish.CareerLevel <= LastLevelOfNewcomers)
        .ThenByDescending(room => room.Country == wish.Country)
        .ThenByDescending(static room => room.PlayersCount).FirstOrDefault();

    private static bool IsBestForNewcomers(RoomModel room) => room.Map.ConvertFromEventToBaseMap() is Maps.SPB or Maps.Detroit;

    private static bool Suits(RoomSearch wish, RoomModel room) => wish.FitsClass(room) && room.IsPremium == wish.AsMember
        && (room.Country == wish.Country || OrvoDatabase.Instance.IsMyLanguageGroupHasCID(room.Country, wish.Country))
        && (wish.CareerLevel > LastLevelOfNewcomers || OpenToNewcomers.Contains(room.Map.ConvertFromEventToBaseMap()));
}
