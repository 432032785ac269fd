using Orvo.Contract.Scripts;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Hud;

/// <summary>Whom the player has reported. He can report each player once for each reason, and only so many a day.</summary>
public sealed class ReportSystemLocalData
{
    public const string Key = "ReportSystemLocalData";

    public List<string> BullyingReports = [];
    /// <summary>Would hold reports for spam, too, but the chat sends those by itself and none is kept.</summary>
    public List<string> CheatingReports = [];
    /// <summary>The day on which the reports were counted; days change for all players at once.</summary>
    public DateTime ReportLimitDate = DateTime.UtcNow.Date;
    public int ReportCount;

    public bool Knows(string playerId, ReportReason reason) => ListOf(reason).Contains(playerId);

    public bool IsLimitReached(DateTime now, ReportSystemData rules)
    {
        if (ReportLimitDate != now.Date) (ReportLimitDate, ReportCount) = (now.Date, 0);
        return ReportCount >= rules.dailyReportsLimit;
    }

    /// <summary>The server has taken a report.</summary>
    public void Add(string playerId, ReportReason reason)
    {
        if (!Knows(playerId, reason)) ListOf(reason).Add(playerId);
        ReportCount++;
    }

    /// <summary>The career level from which a reason can be reported.</summary>
    public static int LevelFor(ReportReason reason, ReportSystemData rules) => reason switch
    {
        ReportReason.Cheating => rules.targetLevelForCheatingReport,
        ReportReason.Bullying => rules.targetLevelForBullyingReport,
        _ => 0,
    };

    private List<string> ListOf(ReportReason reason) => reason == ReportReason.Bullying ? BullyingReports : CheatingReports;
}
