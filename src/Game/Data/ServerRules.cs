using Orvo.Contract;
using Orvo.Contract.Scripts;

namespace Orvo.Game.Data;

/// <summary>What the server has set for this sign-in, apart from what the player owns.</summary>
public sealed class ServerRules : PlayerState<ServerRules>
{
    static ServerRules() => Loop.Restarted += SpecialEventEnded.Clear;

    public static Signal SpecialEventEnded { get; } = new();

    /// <summary>
    /// The running event as the server last named it, for the invitation to it in the garage. The event's pass, garments and matches go by
    /// <see cref="Passes.RunningEvent"/>, which looks at the date.
    /// </summary>
    public SpecialEvent SpecialEvent { get; set; } = SpecialEvent.None;
    public DateTime? SpecialEventEnd { get; set; }
    public List<GameTypeSettings> GameTypes { get; set; } = [];
    /// <summary>For each course of the skills test, the share of players who pass it, from 0 to 1.</summary>
    public float[]? SkillTestWinRates { get; set; }
    /// <summary>Scripts run in their latest revision and not in the live one. This only tells so: the backend's client decides it.</summary>
    public bool ModerationMode { get; set; }
    // The game keeps these three and reads none of them.
    public AzureVersion SocialVersion { get; set; } = new();
    public string? ClanSeason { get; set; }
    /// <summary>What the game has reported of this player before. It may report it again, as the server counts it once.</summary>
    public List<UniqueMetricsType> ReportedFacts { get; set; } = [];

    public void TellSpecialEventEnded() => SpecialEventEnded.Raise();
}
