using System.Text.Json;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;

namespace Orvo.Game.Garage.Rewards;

/// <summary>Brings what the server has just given into the player's state, so that he sees and uses it at once. The server has kept it already.</summary>
public static class RewardProvider
{
    public static void Receive(IEnumerable<ReceivedReward> rewards)
    {
        foreach (var reward in rewards) Receive(reward, reward.ItemId);
    }

    /// <param name="item">The instance of a tuning part, or the parts of a whole look, as the server names them.</param>
    public static void Receive(Reward reward, string? item = null)
    {
        try
        {
            Take(reward, item);
        }
        catch (Exception fault) when (fault is ArgumentException or FormatException or IndexOutOfRangeException or JsonException)
        {
            // A reward that can't be read must not keep the others from the player.
            Log.Fault(fault, $"The reward {reward.Kind} \"{reward.Id}\"");
        }
    }

    private static void Take(Reward reward, string? item)
    {
        var inventory = Inventory.Now;
        switch (reward.Kind)
        {
            case RewardKind.Currency:
                PlayfabController.AddUserCurrency(Enum.Parse<Currency>(reward.Id), reward.Amount);
                break;
            case RewardKind.Tuning when item is not null && inventory.Parts.TryAdd(reward.Id, item):
                inventory.Tell();
                break;
            case RewardKind.CarPack:
                TakePack();
                break;
            case RewardKind.SkinPart when item?.StartsWith('[') == true:
                foreach (var part in ContractJson.Read<string[]>(item) ?? []) Wardrobe.Now.Add(part);
                break;
            case RewardKind.SkinPart:
                Wardrobe.Now.Add(reward.Id);
                break;
            case RewardKind.Animation:
                Wardrobe.Now.AddMove(reward.Id);
                break;
            case RewardKind.Discount:
                inventory.SpinDiscounts[reward.Id] = inventory.SpinDiscounts.GetValueOrDefault(reward.Id) + reward.Amount;
                inventory.Tell();
                break;
            case RewardKind.Car:
                inventory.SpinCars[reward.Id] = inventory.SpinCars.GetValueOrDefault(reward.Id) + reward.Amount;
                inventory.Tell();
                break;
        }
    }

    /// <summary>
    /// Notes that a car waits for the player at the server. It brings a place of its own, and is fetched when he enters his garage at the latest.
    /// </summary>
    public static void AwaitPack()
    {
        var park = CarPark.Now;
        park.AddPlace();
        park.AwaitedPacks++;
    }

    private static void TakePack()
    {
        AwaitPack();
        CarManager.instance?.CheckCarPackAfterPurchase().ByItself();
    }
}
