using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Progression.Careers;

/// <summary>The player's career as other screens ask for it: level, medal, and rewards that can be taken.</summary>
public static class CareerManager
{
    /// <summary>The player's own standing.</summary>
    public static CareerStanding Now => CalculateLevel(Passes.Now.Career?.totalExperience ?? 0);

    /// <summary>How many rewards the player can take now.</summary>
    public static int CalculateAvailableRewardsCount()
    {
        if (Passes.Now is not { Career: { } career, CareerLevels: { } levels }) return 0;
        var reached = Math.Min(Now.Level, levels.freeRewards.Count);
        return Waiting(career.freeRewardsReceived) + (career.premium ? Waiting(career.premRewardsReceived) : 0);

        int Waiting(List<int> taken) => Enumerable.Range(0, reached).Count(level => !taken.Contains(level));
    }

    /// <summary>The standing of any player with this much experience.</summary>
    public static CareerStanding CalculateLevel(long experience) => CareerStanding.Of(experience, Passes.Now.CareerLevels?.freeRewards);

    public static Sprite? GetMedalSprite(int medal) => Assets.Load<SpriteAtlas>("Career/CareerRank_Atlas")?[$"Rank_{medal}"];
}
