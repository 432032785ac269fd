namespace Orvo.Game.Clans;

/// <summary>What a match is worth to the clan of whoever beats players of other clans.</summary>
public sealed record ClanActivitiesConfig(int PointsForOvertookGameMode, int PointsForOvertookFreeRoam, int[] ScoreByOvertook)
{
    private static readonly Lazy<ClanActivitiesConfig> Read = new(static () => DataFile.Read<ClanActivitiesConfig>("clans/activities.json"));

    public static ClanActivitiesConfig Instance => Read.Value;

    /// <param name="isGameMode">False for a task of the street.</param>
    public int GetScoreByOverTookOtherClans(int overtookOtherClans, bool isGameMode) => overtookOtherClans <= 0 ? 0
        : ScoreByOvertook[Math.Min(overtookOtherClans, ScoreByOvertook.Length) - 1] * (isGameMode ? PointsForOvertookGameMode : PointsForOvertookFreeRoam);
}
