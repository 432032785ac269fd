using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

internal sealed class ShopHandler : Handler
{
    public ShopHandler() =>
        Do(ShopScripts.BuyChest, (player, chest) => Reply.Of(player.OpenChest(chest.r, chest.c, chest.id)));
}

internal sealed class GarageHandler : Handler
{
    public GarageHandler()
    {
        Ask(GarageScripts.GetExtensions, player => Reply.Of(player.State.Extensions.ConvertAll(extension => (int)extension), player.State.Capacity));
        Table(GarageScripts.GetInfo, tables => Info(tables.Services));
        Do(GarageScripts.BuyCapacity, player =>
        {
            var prices = player.Tables.Services.CapacityPrices;
            if (player.PaidCapacity >= prices.Length) throw new Refusal($"A garage has no more than {prices.Length} places.");
            player.Pay(Currency.GL, prices[player.PaidCapacity]);
            player.State.Capacity++;
            return Reply.Done;
        });
        Do(GarageScripts.BuyExtension, (player, number) =>
        {
            var extension = (GarageExtension)number;
            if (!player.Tables.Services.Extensions.TryGetValue(extension, out var price)) throw new Refusal("There is no such tool.");
            if (player.State.Extensions.Contains(extension)) throw new Refusal("already owned");
            player.Pay(price);
            player.State.Extensions.Add(extension);
            return Reply.Done;
        });
    }

    /// <summary>The game looks up a tool's price by the tool's number, so missing numbers get an empty price.</summary>
    private static GarageInfo Info(ServicePrices prices) => new()
    {
        garageCapacityPrices = Array.ConvertAll(prices.CapacityPrices, price => new CurrencyAmount(Currency.GL, price)),
        garageExtensionsPrices = [.. Enumerable.Range(0, (int)Enum.GetValues<GarageExtension>().Max() + 1)
            .Select(number => prices.Extensions.GetValueOrDefault((GarageExtension)number) ?? new CurrencyAmount())],
    };
}

/// <summary>Rewards for how much real money a player has spent in all.</summary>
internal sealed class PurchaseTotalHandler : Handler
{
    public PurchaseTotalHandler()
    {
        Ask(PurchaseTotalScripts.GetUserData, Taken);
        Table(PurchaseTotalScripts.GetRewards, tables => tables.Rewards.PurchaseTotal);
        Ask(PurchaseTotalScripts.GetValue, player => Reply.Of(player.State.Paid));
        Do(PurchaseTotalScripts.TakeReward, (player, choice) =>
        {
            var level = player.Tables.Rewards.PurchaseTotal.Find(entry => entry.id == choice.id) ?? throw new Refusal("There is no such level.");
            if (player.State.Paid < level.neededDonateValue) throw new Refusal("This level isn't reached yet.");
            if (player.State.PaidLevels.Contains(choice.id)) throw new Refusal("This reward was taken before.");
            player.State.PaidLevels.Add(choice.id);
            return Taken(player) with { Note = string.Join('_', Array.ConvertAll(level.rewards, reward => Give(player, reward))) };
        });
    }

    /// <summary>Gives a reward. For a tuning part it returns the instance, which the game looks for at the reward's place in the list.</summary>
    private static string? Give(Player player, TotalDonateReward reward)
    {
        if (reward.type == EventRewardType.Tuning) return player.AddTuning(player.Tables.TuningItems[reward.rewardValue]);
        // Both enumerations name the same kinds in the same order.
        player.Give(new RewardDetail { Type = (RewardType)reward.type, Value = reward.rewardValue, Amount = reward.amount });
        return null;
    }

    private static Reply Taken(Player player) => Reply.Of(new UserTotalDonate { rewards = [.. player.State.PaidLevels] });
}

internal sealed class DailyRewardHandler : Handler
{
    public DailyRewardHandler()
    {
        Ask(DailyRewardScripts.GetUserData, player => Reply.Of(Status(player)));
        Table(DailyRewardScripts.GetData, tables => tables.Rewards.Daily);
        Do(DailyRewardScripts.TakeReward, player =>
        {
            if (player.IsToday(player.State.DailyRewardTaken)) throw new Refusal("Today's reward is taken.");
            var days = player.Tables.Rewards.Daily;
            var reward = days[player.State.DailyRewardDay];
            var worth = player.Give(reward);
            if (player.State.DailyRewardDay == 0) player.State.DailyRewardPaid.Clear();
            if (worth != null) player.State.DailyRewardPaid[player.State.DailyRewardDay] = worth;
            player.State.DailyRewardTaken = player.Now;
            player.State.DailyRewardDay = (player.State.DailyRewardDay + 1) % days.Count;
            return Reply.Of(Status(player, reward.type == DailyRewardType.CarPack && worth == null), worth);
        });
    }

    private static DailyRewardUserData Status(Player player, bool grantsCar = false) => new()
    {
        day = player.State.DailyRewardDay,
        recievedRewardDate = IsoDate.Write(player.State.DailyRewardTaken),
        canRecieved = !player.IsToday(player.State.DailyRewardTaken),
        isGrantCar = grantsCar,
        paid = player.State.DailyRewardPaid,
    };
}

internal sealed class RouletteHandler : Handler
{
    public RouletteHandler()
    {
        Table(RouletteScripts.GetConfig, tables => tables.Roulettes);
        Ask(RouletteScripts.GetUserData, player => Reply.Of(player.State.Roulettes));
        Do(RouletteScripts.Spin, (player, spin) => Reply.Of(player.SpinRoulette(spin.id)));
        Do(RouletteScripts.ClearUserData, player =>
        {
            // Only a roulette that is won to the end can begin again: otherwise every slot could be had at the price of the first.
            player.State.Roulettes.rouletteInfos.RemoveAll(progress =>
                player.Tables.Roulettes.TryGetById(progress.rouletteId, out var roulette) && roulette.slots.TrueForAll(slot => progress.claimedIds?.Contains(slot.id) == true));
            return Reply.Of(player.State.Roulettes);
        });
    }
}

/// <summary>A mini game: enough clicks bring the next level, and after many the player has to wait.</summary>
internal sealed class ClickerHandler : Handler
{
    /// <summary>Nobody clicks faster, whatever the game reports.</summary>
    private const int ClicksPerSecond = 15;

    public ClickerHandler()
    {
        Table(ClickerScripts.GetData, tables => tables.Rewards.Clicker);
        Ask(ClickerScripts.GetUserData, player => Reply.Of(Refresh(player)));
        Do(ClickerScripts.UpdateUserData, (player, clicks) => Click(player, clicks.clickCount));
    }

    /// <summary>The player's state in the mini game. When he has waited long enough, he may click again.</summary>
    private static ClickerPlayerData Refresh(Player player)
    {
        var own = player.State.Clicker;
        var all = player.Tables.Rewards.Clicker.levels[own.level].clickForReload;
        if (own.clicksToReload == all || player.Since(own.lastClickTime).TotalMinutes < player.Tables.Rewards.Clicker.reloadTime) return own;
        own.clicksToReload = all;
        own.timeToReload = DateTime.MinValue;
        player.Changed = true;
        return own;
    }

    private static Reply Click(Player player, int clicks)
    {
        var table = player.Tables.Rewards.Clicker;
        var own = Refresh(player);
        if (clicks < 0) throw new Refusal("Clicks can't be taken back.");
        if (own.clicksToReload < 1) throw new Refusal("It needs a rest.");

        var possible = Math.Min(own.clicksToReload, player.Since(own.lastClickTime).TotalSeconds * ClicksPerSecond);
        var counted = (int)Math.Min(clicks, possible);
        own.lastClickTime = player.Now;
        own.clicksToReload -= counted;
        own.clicks += counted;
        if (own.clicksToReload < 1) own.timeToReload = player.Now.AddMinutes(table.reloadTime);

        while (own.clicks >= table.levels[own.level].maxClick)
        {
            if (own.level == table.levels.Count - 1)
            {
                own.clicks = table.levels[own.level].maxClick;
                table.rewardsForMaxLevel.ForEach(part => player.AddSkinPart(part));
                break;
            }
            own.clicks -= table.levels[own.level].maxClick;
            own.level++;
        }
        return Reply.Of(own);
    }
}
