using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Rewards;

/// <summary>The first five have the numbers of <see cref="RewardType"/> and <see cref="EventRewardType"/>, which are converted by number.</summary>
public enum RewardKind
{
    Currency,
    /// <summary>A tuned car with a place of its own.</summary>
    CarPack,
    Tuning,
    /// <summary>A garment, "Male_Cap_3", or a whole look, "preset-Male_3".</summary>
    SkinPart,
    Animation,
    /// <summary>Makes a model cheaper.</summary>
    Discount,
    /// <summary>Makes a model free.</summary>
    Car,
}

/// <summary>Anything that players win or are given. The tables' own records of rewards convert to it by themselves.</summary>
/// <param name="Id">A currency's code name, a car pack, a model or an item.</param>
public readonly record struct Reward(RewardKind Kind, string Id, int Amount = 1)
{
    /// <summary>The player has it already, and has no use for another one.</summary>
    public bool IsOwned
    {
        get
        {
            var id = Id;
            return Kind switch
            {
                RewardKind.Tuning => Inventory.Now.Parts.ContainsKey(id),
                RewardKind.SkinPart => Wardrobe.Now is { Owned: not null } own && OrvoSettings.Economy.GarmentsOf(id).All(own.Owns),
                RewardKind.Animation => Wardrobe.Now is { Owned: not null } own && own.OwnsMove(id),
                RewardKind.CarPack => CarPark.Now.Cars.Values.Any(car => car.pack == id),
                _ => false,
            };
        }
    }

    public static implicit operator Reward(RewardDetail reward) => new((RewardKind)reward.Type, reward.Value, reward.Amount);

    public static implicit operator Reward(TotalDonateReward reward) => new((RewardKind)reward.type, reward.rewardValue, reward.amount);

    public static implicit operator Reward(CurrencyAmount amount) => new(RewardKind.Currency, amount.currency.ToString(), amount.amount);

    public static implicit operator Reward(DailyReward reward) => new(reward.type switch
    {
        DailyRewardType.Currency => RewardKind.Currency,
        DailyRewardType.Discount => RewardKind.Discount,
        DailyRewardType.CarPack => RewardKind.CarPack,
        DailyRewardType.SkinPart => RewardKind.SkinPart,
        _ => RewardKind.Animation,
    }, reward.id, reward.amount);

    public static implicit operator Reward(BattlePassAward award) => award.type switch
    {
        BattlePassAwardType.Discount => new(RewardKind.Discount, award.value),
        BattlePassAwardType.CarPack => new(RewardKind.CarPack, award.value),
        BattlePassAwardType.Item => new(RewardKind.Tuning, award.value),
        BattlePassAwardType.SkinPart => new(RewardKind.SkinPart, award.value),
        BattlePassAwardType.Animation => new(RewardKind.Animation, award.value),
        _ => new(RewardKind.Currency, award.type.ToString(), int.Parse(award.value)),
    };
}
