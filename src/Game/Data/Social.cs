using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>The player among others, and what he still has to be told.</summary>
public sealed class Social : PlayerState<Social>
{
    public List<Friend> Friends { get; set; } = [];
    /// <summary>Given, received, and bought to be given.</summary>
    public List<GiftData> Gifts { get; set; } = [];
    /// <summary>The level of popularity that the player has reached, then the next one if there is one.</summary>
    public List<PopularityLevel>? Popularity { get; set; }
    public PlayerStatistics? Statistics { get; set; }
    public Stack<Notification> Notifications { get; } = new();
}
