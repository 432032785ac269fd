using Orvo.Contract.Rooms;
using Orvo.Game.Base;

namespace Orvo.Game.Match.Lobby;

/// <summary>A room in which the members of one clan roam by themselves.</summary>
public sealed class CreateClanRoomSettings(IClanCard clan, int countryId, string currentCarClass) : CreateRoomSettings(countryId, currentCarClass)
{
    public override PropertyTable GenerateBaseOptions()
    {
        var table = base.GenerateBaseOptions();
        table[RoomPropsKey.CLAN_ID_KEY] = clan.Info.Id;
        table[RoomPropsKey.CLAN_NAME_KEY] = clan.Name;
        table[RoomPropsKey.TYPE_KEY] = (int)RoomType.Clan;
        table[RoomPropsKey.LEADER_ROOM] = clan.IsOwner;
        return table;
    }
}

/// <summary>The rooms of the player's own clan, which nobody else sees.</summary>
public sealed class ClanRoomService : RoomService
{
    protected override bool Offers(RoomModel room) => IsOwn(room, Current<IClanCard>.It);

    internal static bool IsOwn(RoomModel room, IClanCard? clan) =>
        room.Type == RoomType.Clan && clan is { Info.Id: { Length: > 0 } id } && room.ClanId == id;
}
