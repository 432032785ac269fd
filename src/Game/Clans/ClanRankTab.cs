namespace Orvo.Game.Clans;

/// <summary>The season: the ranks, and how far the clan has come.</summary>
public sealed class ClanRankTab : ClanTab
{
}
