using Orvo.Contract.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>A room in which the members of one clan roam by themselves.</summary>
/// <param name="leader">Its creator leads the clan.</param>
public sealed class CreateClanRoomSettings(string clanId, bool leader, string clanName, int countryId, string currentCarClass)
    : CreateRoomSettings(countryId, currentCarClass)
{
    public override PropertyTable GenerateBaseOptions()
    {
        var table = base.GenerateBaseOptions();
        table[RoomPropsKey.CLAN_ID_KEY] = clanId;
        table[RoomPropsKey.CLAN_NAME_KEY] = clanName;
        table[RoomPropsKey.TYPE_KEY] = (int)RoomType.Clan;
        table[RoomPropsKey.LEADER_ROOM] = leader;
        return table;
    }
}
