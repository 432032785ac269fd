/*
 * Fills the settings that concern prices, rewards, report limits, car packs and gifts from the
 * economy tables, so that the game shows the numbers the server judges by. The tables are loaded
 * once, on first use, and OrvoDatabase builds its tuning and clothes from the same instance.
 * TakePricesAndRewards copies them into the fields of one settings object, overwriting what was
 * there. It hands the report rules, and the products that are car bundles or gifts, to small
 * builders that turn each into the shape the game uses.
 */
using Orvo.Contract;

namespace Orvo.Game.Data;

// What the server judges by is never written twice: these settings come from its tables.
public partial class OrvoSettings
{
    /// <summary>
    /// Loads on first access and keeps the result. If loading throws, Lazy keeps the exception too
    /// and throws it again at each later access, so a broken table isn't read anew until the game
    /// restarts.
    /// </summary>
    private static readonly Lazy<EconomyTables> Tables = new(() => EconomyTables.Load(ContentFolder.Path));

    /// <summary>The tables that the server judges by.</summary>
    public static EconomyTables Economy => Tables.Value;

    /// <summary>Some of these settings are read by nothing in the game: each says so where it is declared.</summary>
    private void TakePricesAndRewards(EconomyTables tables)
    {
        var services = tables.Services;
        ItemSettings.Rates = services.Details;
        (sellCarCoef, sellDetailCoef) = (services.Details.sellCarCoef, services.Details.sellDetailCoef);
        (detailRepairCoef, speedUpDetailRepairPrices) = (services.Details.detailRepairCoef, services.Details.speedUpDetailRepairPrices);
        (oilChangePrice, tiresChangePrice, engineElementRepairPrice) = (services.Oil, services.Tires, services.EngineDamage);
        (changeNicknamePrice, wheelTypeChangePrice) = (services.Nickname, services.WheelType.amount);
        (playerItemsLimit, playerItemsLimitTable) = (services.DetailLimit, services.DetailLimitForMembers);

        // Indexed by the number of ChestRarity, so the table's order must match that enum.
        var chests = tables.Chests.Chests;
        simpleChestCasePointsPrice = Chest(ChestRarity.Common, Currency.CP);
        rareChestCasePointsPrice = Chest(ChestRarity.Rare, Currency.CP);
        rareChestGoldPrice = Chest(ChestRarity.Rare, Currency.GL);
        legendaryChestCasePointsPrice = Chest(ChestRarity.Legendary, Currency.CP);
        legendaryChestGoldPrice = Chest(ChestRarity.Legendary, Currency.GL);
        (rareChestDetailsCount, legendaryChestDetailsCount) = (chests[(int)ChestRarity.Rare].Cards, chests[(int)ChestRarity.Legendary].Cards);

        // Each award table goes to the ordinary race and to the event mode alike, so both pay the
        // same.
        var matches = tables.Matches;
        (awardsForRace, awardsForRaceEventMode) = (matches.Silver, matches.Silver);
        (awardsCPForRace, awardsCPForRaceEventMode) = (matches.CasePoints, matches.CasePoints);
        (awardsEXPForRace, awardsEXPForRaceEventMode) = (matches.Experience, matches.Experience);
        (awardsSPForRace, awardsSPForRaceEventMode) = (matches.SpecialPoints, matches.SpecialPoints);
        (awardsEPForRace, awardsEPForRaceEventMode) = (matches.PassPoints, matches.PassPoints);
        (shareOfAwardAlone, silverBonusAfterRace) = (matches.Alone, matches.Video);
        (goldMedalAward, silverMedalAward, bronzeMedalAward) = Medals(matches.MedalCasePoints);
        (goldMedalEXPReward, silverMedalEXPReward, bronzeMedalEXPReward) = Medals(matches.MedalExperience);
        (goldMedalSPReward, silverMedalSPReward, bronzeMedalSPReward) = Medals(matches.MedalSpecialPoints);
        (goldMedalEPReward, silverMedalEPReward, bronzeMedalEPReward) = Medals(matches.MedalPassPoints);

        // Packs for the training race are left out here and aren't among the skill tests below
        // either, so they end up in neither list.
        carPacksForShop = [.. tables.Packs.Where(pack => pack.group is not (CarPackData.CarPackGroup.SkillTests or CarPackData.CarPackGroup.TrainingRace))];
        carPacksForSkillTests = [.. tables.Packs.Where(pack => pack.group == CarPackData.CarPackGroup.SkillTests)];
        // Reads the list filled just above, so it must stay after it.
        carsForSkillTests = [.. carPacksForSkillTests.Select(static pack => pack.id)];
        clubmembershipBonuses = tables.Rewards.Membership.wAwards;
        (awardForSubscription, awardForReview) = (tables.Rewards.Subscriptions["Discord"].amount, tables.Rewards.Subscriptions["Review"].amount);
        reportSystemData = Reports(tables.Rewards.Reports);

        // A bundle takes its place from the pack it sells, or 0 when the tables have no such pack.
        carBundles = [.. tables.Products.Where(product => product.CarPack is not null)
            .Select(product => Bundle(product, tables.Pack(product.CarPack!)?.position ?? 0))];
        // Independent of the bundles above: a product with a car pack that is also a gift lands in
        // both lists.
        giftStoreData = [.. tables.Products.Where(product => product.Gift).Select(Gift)];
        (battlePassPremiumPrice, premiumCareerPrice) = (Cents(Tokens.RacePass), Cents(Tokens.Career));
        (clubmembershipPrice, eventPassPrice) = (Cents(Tokens.Membership), Cents(Tokens.EventPass));

        // A chest without a price in that currency gets 0.
        int Chest(ChestRarity rarity, Currency currency) => chests[(int)rarity].Prices.GetValueOrDefault(currency);
        (int, int, int) Medals(int[] rewards) => (rewards[0], rewards[1], rewards[2]);
        // The product must exist in the tables, or this throws. A price of 5 becomes 500.
        int Cents(string product) => (int)(tables.Product(product)!.Price * 100);
    }

    private static ReportSystemData Reports(ReportRules rules) => new()
    {
        targetLevelForCheatingReport = rules.LevelForCheating,
        targetLevelForBullyingReport = rules.LevelForBullying,
        dailyReportsLimit = rules.ReportsPerDay,
        countOfReportsForCheatingBan = rules.ReportsForCheatingBan,
        countOfReportsForBullyingBan = rules.ReportsForBullyingBan,
        punishmentForCheating = [.. rules.CheatingHours],
        punishmentForBullying = [.. rules.BullyingHours],
    };

    /// <summary>
    /// Expects a product with a car pack; the caller filters out the others.
    /// </summary>
    private static CarBundleData Bundle(Product product, int place) => new()
    {
        id = product.Id,
        position = place,
        price = (int)(product.Price * 100),
        discount = product.Discount,
        carPackId = product.CarPack!,
        changeData = new ChangeCarPackData { changeType = product.Change, changeId = product.ChangeId },
        showInDonateScroll = true,
        currencies = [.. product.Currencies.Select(part => new Price(part.currency, part.amount))],
    };

    private static GiftStoreData Gift(Product product)
    {
        // The first match wins, so a car pack that also brings gold is still a bundle. The list
        // patterns match exactly one entry: a product with silver and gold together, or with a
        // pass and a second item, falls through to the last case.
        var (category, page) = product switch
        {
            { CarPack: not null } => (GiftCategory.Bundle, GiftFilterType.Other),
            { Items: [Tokens.RacePass] } => (GiftCategory.BattlePass, GiftFilterType.BattlePass),
            { Items: [Tokens.Career] } => (GiftCategory.CareerPass, GiftFilterType.Other),
            { Items: [Tokens.Membership] } => (GiftCategory.ClubMembership, GiftFilterType.Other),
            { Items: [Tokens.EventPass] } => (GiftCategory.EventPass, GiftFilterType.Other),
            { Currencies: [{ currency: Currency.SL }] } => (GiftCategory.Currency, GiftFilterType.Silver),
            { Currencies: [{ currency: Currency.GL }] } => (GiftCategory.Currency, GiftFilterType.Gold),
            // Points for the race pass.
            _ => (GiftCategory.Currency, GiftFilterType.BattlePass),
        };
        // Each gift is filed under None as well as under its own page, so filtering by either
        // finds it.
        return new GiftStoreData
        {
            giftId = product.Id,
            price = (int)(product.Price * 100),
            allowOnlyForEvent = category == GiftCategory.EventPass,
            category = category,
            filterType = [GiftFilterType.None, page],
        };
    }
}
