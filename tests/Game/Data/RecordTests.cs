/*
 * Checks the rules that records from the server carry themselves: selling prices, level sums,
 * event times, and names or groups read out of ids. Most tests build a record in memory and call
 * its methods; those on events and missing entries go through the JSON reader. Some results also
 * depend on shared state such as Catalogue, Passes, Identity and ItemSettings.Rates, which has to
 * be set before the call.
 */
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Data;

/// <summary>What the game makes of prices, levels, events and ids in the records of the server.</summary>
public sealed class RecordTests : FreshGame
{
    /// <summary>
    /// The rates are static and outlast a test. Each test gets a new instance of the class, so the
    /// value is saved here and put back in Dispose.
    /// </summary>
    private readonly DetailRates rates = ItemSettings.Rates;

    public override void Dispose()
    {
        ItemSettings.Rates = rates;
        base.Dispose();
    }

    [Fact]
    public void A_car_sells_for_half_its_price_and_its_cards()
    {
        ItemSettings.Rates = new DetailRates { sellCarCoef = 0.5f, sellDetailCoef = 0.1f };
        Catalogue.Now.Cars = new() { ["GOLDEN"] = new(5, 0), ["SILVER"] = new(0, 9) };
        ItemSettings card = new CardData { itemName = "Ecu", rarity = 1, acceleration = 1, nitro = 2, overheat = 3, control = 4 };
        // Half of five gold is two, each worth 2,000 silver, and half of nine silver is four; the server pays half of that.
        Assert.Equal(2000, new CarInfo { carName = "GOLDEN" }.GetPrice());
        Assert.Equal(2, new CarInfo { carName = "SILVER" }.GetPrice());
        // The installed card adds 150 to the 2 for the car.
        Assert.Equal(152, new CarInfo { carName = "SILVER", carInstalledCards = { ["card"] = card } }.GetPrice());
        // A car without a price brings nothing, and neither do the cards in it.
        Assert.Equal(0, new CarInfo { carName = "UNKNOWN", carInstalledCards = { ["card"] = card } }.GetPrice());
    }

    [Fact]
    public void An_item_has_the_first_price_that_can_be_paid()
    {
        // SP is taken before RK, though both are set. EP and RM alone give no price, so an item
        // that has just these yields null.
        Assert.Equal((Currency.SP, 300), new VirtualCurrencyPrices { SP = 300, RK = 2 }.GetPrice() is { } price ? (price.currency, price.amount) : default);
        Assert.Null(new VirtualCurrencyPrices { EP = 5, RM = 99 }.GetPrice());
    }

    /// <summary>
    /// What follows the last underscore is cut off, even when it is empty, and the rest is put in
    /// capitals. Without an underscore the whole id is the model.
    /// </summary>
    [Theory]
    [InlineData("tokari_86_12", "TOKARI_86")]
    [InlineData("tokari_sarn_", "TOKARI_SARN")]
    [InlineData("Tokari", "TOKARI")]
    public void A_pack_knows_its_model(string pack, string model) => Assert.Equal(model, new CarPackData { id = pack }.GetCarId());

    [Fact]
    public void Only_collection_cards_belong_to_a_collection()
    {
        // The two cards share col 2 and differ in rarity: at 3 the collection is kept, at 2 it
        // becomes an empty text. The type comes from the item name.
        ItemSettings collected = new CardData { itemName = "Turbine", rarity = 3, col = 2, perk = 4 };
        ItemSettings plain = new CardData { itemName = "Turbine", rarity = 2, col = 2 };
        Assert.Equal(("2", "", CarDetailClass.Turbine, DetailPerk.BombCrownBoost, 100),
            (collected.col, plain.col, collected.typeID, collected.perk, collected.condition));
    }

    /// <summary>
    /// Prices add up: 100 ends the first level and 100 + 200 = 300 the second. With 150 points
    /// career level 0 is left, while VIP level 1 is still ahead at (150 - 100) / 200 = 0.25. Below
    /// 100 points the VIP level is 0 all the same, and beyond 300 both stay at the last level.
    /// </summary>
    [Theory]
    [InlineData(50, 0, 0, 0)]
    [InlineData(150, 1, 0, 0.25f)]
    [InlineData(300, 1, 1, 1)]
    [InlineData(500, 1, 1, 1)]
    public void A_career_level_is_left_and_a_VIP_level_reached_by_its_points(int points, int career, int vip, float progress)
    {
        List<CareerLevel> levels = [new() { levelUpPrice = 100 }, new() { levelUpPrice = 200 }];
        Assert.Equal(career, new Career { totalExperience = points }.GetCurrentLevel(levels));
        Assert.Equal((100u, 300), (new Career().GetExpValueByLevel(levels, 1), new CareerReward { freeRewards = levels }.GetTargetCP(1)));

        var status = new VIP { totalExperience = (ulong)points };
        // Until the table of levels has arrived there is no level to give, so the answer is null.
        Assert.Null(status.GetVIPLevel());
        Passes.Now.VipLevels = [new() { id = 0, requiredExp = 100 }, new() { id = 1, requiredExp = 200 }];
        Assert.Equal((vip, progress), (status.GetVIPLevel()!.id, status.GetVIPProgress()));
    }

    /// <summary>
    /// An event may come as its exact name or as its number. An entry with anything else is dropped
    /// whole, as is a null in the list, and the entries behind it must still be read. The nested
    /// value checks that the reader skips all of it before going on to "ads".
    /// </summary>
    [Theory]
    [InlineData("\"BeachParty\"", SpecialEvent.BeachParty)]
    [InlineData("8", SpecialEvent.BeachParty)]
    [InlineData("\"beachparty\"", SpecialEvent.Unknown)]
    [InlineData("42", SpecialEvent.Unknown)]
    [InlineData("1.5", SpecialEvent.Unknown)]
    [InlineData("null", SpecialEvent.Unknown)]
    [InlineData("{\"a\":[1]}", SpecialEvent.Unknown)]
    public void Events_of_later_versions_are_passed_over(string json, SpecialEvent known)
    {
        var table = ContractJson.Read<EventPassTable>($$"""{"EventPass":[{"Event":{{json}},"ads":3},null,{"Event":9}]}""")!;
        SpecialEvent[] left = known == SpecialEvent.Unknown ? [SpecialEvent.Halloween2025] : [known, SpecialEvent.Halloween2025];
        Assert.Equal(left, table.EventPass.Select(pass => pass.Event));
        // A missing list is read as an empty one, so callers can loop without asking for null.
        Assert.Empty(ContractJson.Read<EventPassTable>("{}")!.EventPass);
    }

    [Fact]
    public void An_event_lasts_to_its_last_moment()
    {
        var start = new DateTime(2026, 6, 1, 0, 0, 0, DateTimeKind.Utc);
        var pass = new EventDetail { StartDate = start, EndDate = start.AddDays(1), LevelTable = new() { Levels = [new() { Level = 3, TargetPoints = 50 }] } };
        // The end itself still counts, with no time left; one tick later the event is over.
        Assert.True(pass.IsActive(pass.EndDate, out var left));
        Assert.Equal(TimeSpan.Zero, left);
        Assert.False(pass.IsActive(pass.EndDate.AddTicks(1), out _));
        Assert.True(pass.IsWaiting(start.AddHours(-2), out var wait));
        Assert.Equal(TimeSpan.FromHours(2), wait);
        // Exactly 50 points are enough for level 3. Level 4 is not in the table, so no number of
        // points opens it.
        Assert.Equal((true, false, false), (pass.CanTakeReward(3, 50), pass.CanTakeReward(3, 49), pass.CanTakeReward(4, 1000)));
    }

    [Fact]
    public void Popularity_brings_the_emojis_of_all_levels_so_far()
    {
        // Emojis 1 to 4 are there without being listed. Level 2 adds the entries 0 to 2, which are
        // 5, 0 and 7, and the 0 is left out. An id past the end of the list, such as 10, takes all
        // entries.
        Assert.Equal([1, 2, 3, 4, 5, 7], new PopularityLevel { id = "2", allEmojis = [5, 0, 7, 9] }.GetAvailableEmojis());
        Assert.Equal([1, 2, 3, 4, 5, 7, 9], new PopularityLevel { id = "10", allEmojis = [5, 0, 7, 9] }.GetAvailableEmojis());
    }

    [Fact]
    public void Gifts_and_clothes_are_read_from_their_ids()
    {
        // The player signs in with small letters and the gift names him in capitals, yet he counts
        // as the sender. With an empty nickname the recipient's id is shown.
        Identity.SignIn("ab12");
        var gift = new GiftData { friendNickname = "", senderId = "AB12", recipientId = "CD34" };
        Assert.Equal((true, "CD34"), (gift.IsSender, gift.FriendNickname));
        Assert.False(new GiftData { senderId = "CD34" }.IsSender);

        // The part before the underscore names the group and the number behind it is the id within
        // that group.
        var owned = new CharacterData(new CustomizationPlayerData { maleItems = ["Hat_3"], animations = ["Dance_12"] });
        Assert.Equal((SkinPartGroup.Hat, 3), (owned.maleParts[0].group, owned.maleParts[0].id));
        Assert.Equal((CharacterAnimationGroup.Dance, 12), (owned.AnimationDatas[0].group, owned.AnimationDatas[0].id));
        Assert.Equal(5, ContractJson.Read<CustomizationTitleData>("{}")!.maxSamplesCount);
        // What a task lacks is left out, and not written as null.
        Assert.DoesNotContain("gTime", JsonMediator.SerializeObject(new Contract.Tasks.Task { Id = "drive" }));
    }
}
