namespace Orvo.Game.Clans;

/// <summary>What the clan can buy: levels, and what each of them opens.</summary>
public sealed class ClanLevelTab : ClanTab
{
}
