using Orvo.Contract;

namespace Orvo.Game.Progression.Careers;

/// <summary>How far somebody's experience has brought him.</summary>
/// <param name="Level">From 1.</param>
/// <param name="Medal">The medal of the highest level reached that has one.</param>
/// <param name="Experience">Within the level. At the last one it goes on growing.</param>
/// <param name="Price">The experience that the whole level takes.</param>
/// <param name="TotalOfNext">The whole experience at which the next level begins.</param>
public readonly record struct CareerStanding(int Level, int Medal, long Experience, int Price, long TotalOfNext)
{
    /// <summary>How much of the level is done, 0 to 1.</summary>
    public float Progress => Price > 0 ? Math.Clamp(Experience / (float)Price, 0, 1) : 0;

    /// <summary>All experience.</summary>
    public long Total => TotalOfNext - Price + Experience;

    public static CareerStanding Of(long experience, IReadOnlyList<CareerLevel>? levels)
    {
        if (levels is not { Count: > 0 }) return new(1, 0, experience, 0, 0);
        var (level, medal, left, total) = (0, 0, experience, 0L);
        while (true)
        {
            var entry = levels[level];
            if (entry.iconId >= 0) medal = entry.iconId;
            total += entry.levelUpPrice;
            if (left < entry.levelUpPrice || level == levels.Count - 1) return new(level + 1, medal, left, entry.levelUpPrice, total);
            left -= entry.levelUpPrice;
            level++;
        }
    }
}
