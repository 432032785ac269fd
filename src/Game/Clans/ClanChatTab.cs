namespace Orvo.Game.Clans;

/// <summary>What members write to each other.</summary>
public sealed class ClanChatTab : ClanTab
{
}
