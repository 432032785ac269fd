namespace Orvo.Game.Clans;

/// <summary>The clan at a glance, and its members.</summary>
public sealed class ClanMainTab : ClanTab
{
}
