using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using R3;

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

/// <summary>The rooms of the player's own clan, which nobody else sees.</summary>
public interface IClanRoomService : IRoomService;

public sealed class ClanRoomService : RoomService, IClanRoomService
{
    private readonly ReadOnlyReactiveProperty<Clan?>? own;
    private readonly IDisposable following;

    /// <param name="clan">The player's clan, as it changes.</param>
    public ClanRoomService(ReadOnlyReactiveProperty<Clan?> clan)
    {
        own = clan;
        following = clan.Subscribe(_ => ForceUpdate());
    }

    public override void Dispose()
    {
        following.Dispose();
        base.Dispose();
    }

    protected override bool Offers(RoomModel room) => room.Type == RoomType.Clan && own?.CurrentValue is { } clan && room.ClanId == clan.Id;
}
