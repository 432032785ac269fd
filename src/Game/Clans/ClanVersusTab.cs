namespace Orvo.Game.Clans;

/// <summary>The contest with another clan.</summary>
public sealed class ClanVersusTab : ClanTab
{
}
