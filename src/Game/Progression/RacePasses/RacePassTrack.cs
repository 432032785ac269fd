using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;

namespace Orvo.Game.Progression.RacePasses;

/// <summary>A season of the race pass, and how far a player is in it.</summary>
public readonly record struct RacePassTrack(BattlePassSeason Season, BattlePassStatus Status, int Points)
{
    /// <summary>Some award can be taken now.</summary>
    public bool CanTakeReward
    {
        get
        {
            for (var step = 0; step < Season.targetEP.Count; step++)
                if (StateOf(free: true, step) == AwardState.Ready || StateOf(free: false, step) == AwardState.Ready) return true;
            return false;
        }
    }

    /// <summary>Steps that the points have reached.</summary>
    public int Level
    {
        get
        {
            var points = Points;
            return Season.targetEP.Count(needed => points >= needed);
        }
    }

    /// <param name="free">Of the row for everybody, and not of that for the pass's owners.</param>
    public AwardState StateOf(bool free, int step) => (free ? Status.freeAwardsRecieved : Status.premiumAwardsRecieved).Contains(step) ? AwardState.Taken
        : !free && !Status.premium ? AwardState.NeedsPass
        : Points >= Season.targetEP[step] ? AwardState.Ready
        : AwardState.Ahead;

    /// <summary>What an award brings this player: if he owns the item already, its worth in money.</summary>
    public Reward AwardOf(bool free, int step)
    {
        if ((free ? Status.freeAwardsPaid : Status.premiumAwardsPaid).TryGetValue(step, out var paid)) return paid;
        var award = (free ? Season.freeAwards : Season.premiumAwards)[step];
        // A car that the player owns is not replaced by money: he can have several of the same model.
        var isSpare = StateOf(free, step) != AwardState.Taken && award.type != BattlePassAwardType.CarPack && ((Reward)award).IsOwned;
        return isSpare && OrvoSettings.Economy.WorthOf(award) is { } worth ? worth : award;
    }

    /// <summary>What has been earned on the day that runs now.</summary>
    public int EarnedOn(DateTime now) => IsoDate.Read(Status.dailyEPDate)?.Date == now.Date ? Status.dailyEarnedEP : 0;
}
