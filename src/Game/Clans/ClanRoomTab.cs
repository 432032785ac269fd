namespace Orvo.Game.Clans;

/// <summary>Rooms of members.</summary>
public sealed class ClanRoomTab : ClanTab
{
}
