using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Garage.Tuning;

namespace Orvo.Tests.Game.Garage;

/// <summary>What players win is named, shown, and theirs at once.</summary>
public sealed class RewardTests : FreshGame
{
    public RewardTests()
    {
        LocalizationService.Instance.Localization = "English";
        Wardrobe.Now.Owned = new CharacterData(new CustomizationPlayerData());
    }

    [Theory]
    [InlineData("a_discs_5_7", "discs_3_07")]
    [InlineData("a_discs_1_7", "discs_0_07")]
    [InlineData("a_vnl_2_3", "flames_3")]
    [InlineData("a_vnl_9_3", "")]
    [InlineData("a_tex_2_3", "nature_3")]
    [InlineData("a_b_c", "a_b_c")]
    [InlineData("a_discs_x_7", "a_discs_x_7")]
    [InlineData("preset-car_12", "car_Preset_12")]
    [InlineData("preset-car_", "preset-car_")]
    [InlineData("preset-_12", "preset-_12")]
    [InlineData("", "")]
    public void An_items_name_is_found_by_its_id(string item, string key) => Assert.Equal(key, ItemLocalizationKeys.FromItemId(item));

    [Fact]
    public void Every_reward_of_every_table_has_a_name_in_the_players_words()
    {
        var tables = OrvoSettings.Economy;
        Reward[] all =
        [
            .. tables.Rewards.Daily.Select(static reward => (Reward)reward),
            .. tables.Rewards.PurchaseTotal.SelectMany(static level => level.rewards).Select(static reward => (Reward)reward),
            .. tables.Rewards.Clicker.rewardsForMaxLevel.Select(static part => new Reward(RewardKind.SkinPart, part)),
            .. tables.Roulettes.roulettes.SelectMany(static roulette => roulette.slots).Select(static slot => (Reward)slot.reward),
            .. tables.Events.SelectMany(static season => season.Pass.LevelTable!.Levels).SelectMany(static level => level.Rewards).Select(static reward => (Reward)reward),
            .. tables.RacePass.Seasons.SelectMany(static season => season.freeAwards.Concat(season.premiumAwards)).Select(static award => (Reward)award),
        ];
        var names = all.Distinct().ToDictionary(static reward => reward, static reward => RewardLook.Of(reward).Name);
        // What has no text is called by its key.
        Assert.DoesNotContain(names, static entry => entry.Value.Contains('_') || entry.Value.Length == 0 || entry.Value.StartsWith("currency"));
        Assert.Equal("Spin saw", names[new Reward(RewardKind.Tuning, "Any_discs_6_4")]);
    }

    [Theory]
    [InlineData("English")]
    [InlineData("Russian")]
    public void Parts_and_pictures_on_one_shelf_have_names_of_their_own(string language)
    {
        LocalizationService.Instance.Localization = language;
        foreach (var shelf in OrvoSettings.Economy.TuningItems.GroupBy(static item => (item.Value.Car, item.Value.Kind)))
        {
            string[] names = [.. shelf.Select(static item => ShopParts.Find(item.Key)!.Name)];
            // What has no text is called by its key.
            Assert.DoesNotContain(names, static name => name.Contains('_') || name.Length == 0);
            Assert.Distinct(names);
        }
    }

    [Fact]
    public void What_the_server_gave_is_there_at_once_and_one_unreadable_reward_keeps_nothing_back()
    {
        Inventory.Now.Parts["Any_discs_6_4"] = "old";
        var (announced, capacity) = (0, CarPark.Now.Capacity);
        Purse.Changed.Add(_ => announced++);
        Expect("\"XX\"");
        RewardProvider.Receive(
        [
            new() { Type = RewardType.Currency, Value = "XX", Amount = 5 },
            new() { Type = RewardType.Currency, Value = "GL", Amount = 50 },
            new() { Type = RewardType.Tuning, Value = "Any_discs_6_4", ItemId = "new" },
            new() { Type = RewardType.Tuning, Value = "Any_vnl_2_1", ItemId = "vinyl" },
            new() { Type = RewardType.CarPack, Value = "halvren_skerry_0" },
            new() { Type = RewardType.SkinPart, Value = "preset-Male_3", ItemId = """["Male_Hairstyle_3","Female_Shoes_7"]""" },
            new() { Type = RewardType.SkinPart, Value = "Male_Cap_2", ItemId = "Male_Cap_2" },
            new() { Type = RewardType.Animation, Value = "Dance_4" },
        ]);
        Assert.Equal((50, 1), (Purse.Now.Gold, announced));
        Assert.Equal(("old", "vinyl"), (Inventory.Now.Parts["Any_discs_6_4"], Inventory.Now.Parts["Any_vnl_2_1"]));
        // No garage is open: the car comes when it is.
        Assert.Equal((capacity + 1, true), (CarPark.Now.Capacity, CarPark.Now.RequestToLoadCarPack));
        var owned = Wardrobe.Now.Owned!;
        Assert.Equal([(SkinPartGroup.Hairstyle, 3), (SkinPartGroup.Cap, 2)], owned.maleParts.Select(static part => (part.group, part.id)));
        Assert.Equal((SkinPartGroup.Shoes, 7), owned.femaleParts.Select(static part => (part.group, part.id)).Single());
        Assert.Equal((CharacterAnimationGroup.Dance, 4), owned.AnimationDatas.Select(static move => (move.group, move.id)).Single());
    }

    [Fact]
    public void Too_many_rewards_at_once_are_noticed_by_two_limits_in_turn()
    {
        // Three within 600 seconds, then two within ten, then three again.
        var limit = new RewardLimit(new RewardLimitConfig(3, 600, 2, 10));
        double[] told = [.. new double[] { 0, 100, 200, 205, 300, 310, 321, 400, 1000, 1001, 1002 }.Where(limit.Count)];
        Assert.Equal([200, 310, 1002], told);
    }
}
