namespace Orvo.Game.Clans;

/// <summary>What those who run the clan decide.</summary>
public sealed class ClanControlTab : ClanTab
{
}
