using Orvo.Contract;
using R3;

namespace Orvo.Game.Data;

/// <summary>The player among others, and what he still has to be told.</summary>
public sealed class Social : PlayerState<Social>
{
    public List<Friend> Friends { get; set; } = [];
    /// <summary>Given, received, and bought to be given.</summary>
    public List<GiftData> Gifts { get; set; } = [];
    public List<PopularityLevel>? Popularity { get; set; }
    public PlayerStatistics? Statistics { get; set; }
    /// <summary>None for a player without one.</summary>
    public ReactiveProperty<UserClan?> Clan { get; } = new();
    /// <summary>JSON text.</summary>
    public string? ClanRules { get; set; }
    public Stack<Notification> Notifications { get; } = new();
}
