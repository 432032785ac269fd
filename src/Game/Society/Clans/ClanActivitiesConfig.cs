namespace Orvo.Game.Society.Clans;

/// <summary>The points that a clan gets when its player beats players of other clans.</summary>
/// <param name="ScoreByOvertook">Factors for these points, by how many players are beaten; the last one is for all beyond.</param>
public sealed record ClanActivitiesConfig(int PointsForOvertookGameMode, int PointsForOvertookFreeRoam, int[] ScoreByOvertook)
{
    private static readonly Lazy<ClanActivitiesConfig> Read = new(static () => DataFile.Read<ClanActivitiesConfig>("clans/activities.json"));

    public static ClanActivitiesConfig Instance => Read.Value;

    /// <param name="isGameMode">True for a match, false for a task that several play in free roam.</param>
    public int GetScoreByOverTookOtherClans(int overtookOtherClans, bool isGameMode) => overtookOtherClans <= 0 ? 0
        : ScoreByOvertook[Math.Min(overtookOtherClans, ScoreByOvertook.Length) - 1] * (isGameMode ? PointsForOvertookGameMode : PointsForOvertookFreeRoam);
}
