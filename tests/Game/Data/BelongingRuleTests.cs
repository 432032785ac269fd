/*
 * Feeds made-up server records into Inventory, Catalogue, Wardrobe and CarPark and checks what the
 * player would see. Thing and Card build the records, and the test reads the result from the
 * shared Now objects. Those objects hold state across calls, so the order of Fill, change and Save
 * within a test matters. The last tests also go through the local store, where looks and the
 * chosen car are kept for each player.
 */
using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Data;

/// <summary>How the answers of the server become what the player sees of his things.</summary>
public sealed class BelongingRuleTests : FreshGame
{
    [Fact]
    public void A_card_tells_what_it_knows_and_is_plain_in_the_rest()
    {
        // The stats travel as JSON inside the text "acom", while the rarity has an entry of its
        // own, "r".
        var card = Card("Piston", ("acom", """{"a":3,"c":2,"o":1,"m":4}"""), ("r", "2")).GetItemSettings()!;
        Assert.Equal((3, 2, 1, 4, 2, DetailPerk.None), (card.acceleration, card.cooling, card.overheat, card.mass, card.rarity, card.perk));
        // Missing entries get defaults that do no harm: full condition, and a mechanic factor of
        // 1, not 0.
        Assert.Equal(("", "", 100, false, default, 1), (card.carID, card.col, card.condition, card.repairs, card.repairsStartTime, card.mechanicFactor));

        // The place is matched without regard to case. A rarity that is no number becomes 0 and an
        // unknown perk becomes None, but a condition of "0" is a real value and must not turn into
        // the default 100.
        var worn = Card("ecu", ("acom", "{}"), ("r", "x"), ("perk", "57"), ("condition", "0"), ("repairs", "True"),
            ("repairsStartTime", "2026-12-01T10:00:00"), ("mechanicF", "0.5")).GetItemSettings()!;
        Assert.Equal((CarDetailClass.Ecu, 0, DetailPerk.None, 0, true, 0.5f),
            (worn.typeID, worn.rarity, worn.perk, worn.condition, worn.repairs, worn.mechanicFactor));
        // The text names no time zone, and its hours must come through unshifted wherever the test
        // runs. Equality of DateTime compares the ticks and not the Kind.
        Assert.Equal(new DateTime(2026, 12, 1, 10, 0, 0, DateTimeKind.Utc), worn.repairsStartTime);
        // Broken stats make the whole card null, unlike "{}", which gives a card without stats.
        Assert.Null(Card("Piston", ("acom", "{")).GetItemSettings());
    }

    [Fact]
    public void Each_thing_has_its_place_and_what_is_gone_is_forgotten()
    {
        var own = Inventory.Now;
        own.Fill(
        [
            Card("Piston", ("acom", "{}")), Card("Ecu"), Thing("discs", "Any_discs_1_4"), Thing("discs", "Any_discs_0_4"), Thing("tex", "Any_tex_0_1"),
            Thing("DailySpinCard", "Cars_WREN", 1), Thing("DailySpinCard", "CarsDiscount_WREN", 3), Thing("car", "WREN"), Thing("NoADS", "NoADS"),
            Thing("NoADS_1Day", "day"),
        ]);
        // The Ecu has no "acom" and is left out, so one card remains. The model follows the prefix
        // of the id, and the remaining uses are the number of wins or discounts.
        Assert.Equal((1, 1, 3), (own.Cards.Count, own.SpinCars["WREN"], own.SpinDiscounts["WREN"]));
        // The first three groups of rims are one by now, and of two equal ones the first counts.
        Assert.Equal(["Any_discs_0_4", "Any_tex_0_1"], own.Parts.Keys);
        // Parts map the item id to the instance id. Any_discs_1_4 is filed under group 0 and came
        // first, so its instance stays.
        Assert.Equal("Any_discs_1_4!", own.Parts["Any_discs_0_4"]);
        Assert.Equal((1, true, true), (own.Count, own.HasNoAds, own.HasNoAdsToday));

        // Fill replaces what was there and does not add to it; an empty list therefore clears even
        // the advert flags.
        own.Fill([]);
        Assert.Equal((0, false, false), (own.Count, own.HasNoAds, own.HasNoAdsToday));
    }

    [Fact]
    public void What_a_chest_has_brought_is_new_until_the_player_has_looked_at_it()
    {
        // Both cards come in as new and the Ecu is then looked at. Fill builds the cards afresh
        // from the server's records, so the mark on the Piston has to be kept apart from the card
        // itself.
        Inventory.Now.OpenChest([Card("Piston", ("acom", "{}")).GetItemSettings()!, Card("Ecu", ("acom", "{}")).GetItemSettings()!]);
        Inventory.Now.ForgetNew([Inventory.Now.Cards["Ecu!"]]);
        // As at the next start.
        Inventory.Now.Fill([Card("Piston", ("acom", "{}")), Card("Ecu", ("acom", "{}"))]);
        Assert.Equal(["Piston!"], Inventory.Now.Cards.Where(static card => card.Value.notificationNeeded).Select(static card => card.Key));
    }

    /// <summary>
    /// Silver counts before gold. Three discounts leave 1000 x 0.7 = 700, and five leave 62.5 of
    /// 125 gold, cut to 62. Twelve would go below zero and are held at 0. A car with neither price
    /// comes out as 0 gold.
    /// </summary>
    [Theory]
    [InlineData(1000, 500, 3, 0, Currency.SL, 700)]
    [InlineData(0, 125, 5, 0, Currency.GL, 62)]
    [InlineData(1000, 0, 12, 0, Currency.SL, 0)]
    [InlineData(1000, 0, 1, 1, Currency.SL, 0)]
    [InlineData(0, 0, 0, 0, Currency.GL, 0)]
    public void Won_cards_lower_the_price_of_a_car(int silver, int gold, int discounts, int won, Currency currency, int amount)
    {
        var shop = Catalogue.Now;
        // Each discount takes off a tenth, and a won car costs nothing.
        shop.FillCars([new StoreItem("WREN", new() { [Currency.SL] = silver, [Currency.GL] = gold })]);
        (Inventory.Now.SpinDiscounts["WREN"], Inventory.Now.SpinCars["WREN"]) = (discounts, won);
        var price = shop.GetCarPrice("WREN", withDiscount: true);
        Assert.Equal((currency, amount), (price.currency, price.amount));
        Assert.Equal(silver == 0 ? gold : silver, shop.GetCarPrice("WREN", withDiscount: false).amount);
        // An unknown car throws, so that it cannot pass for a free one.
        Assert.Throws<ArgumentException>(() => shop.GetCarPrice("HERON", withDiscount: true));
    }

    [Fact]
    public void A_part_has_one_price_and_own_or_stock_parts_have_none()
    {
        var shop = Catalogue.Now;
        // The first record of an id wins, and of its three currencies gold alone is kept; the
        // others are set to 0.
        shop.FillTuning([new StoreItem("Any_tex_0_1", new() { [Currency.SL] = 9, [Currency.SP] = 5, [Currency.GL] = 7 }),
            new StoreItem("Any_tex_0_1", new() { [Currency.SL] = 1 })]);
        Inventory.Now.Parts["WREN_roof_0_3"] = "mine";
        Assert.Equal((7, 0, 0), shop.GetTuningPrice("Any_tex_0_1") is { } price ? (price.GL, price.SL, price.SP) : default);
        // Owned parts and the stock part with index 0 do have a price record, but nothing to pay
        // in it. A part that is neither of these and not on sale has no record at all, so callers
        // must tell the two nulls apart.
        Assert.Null(shop.GetTuningPrice("WREN_roof_0_3")!.GetPrice());
        Assert.Null(shop.GetTuningPrice("WREN_roof_0_0")!.GetPrice());
        Assert.Null(shop.GetTuningPrice("WREN_roof_0_4"));
    }

    [Fact]
    public void A_saved_look_with_clothes_no_longer_owned_is_replaced_and_the_others_stay()
    {
        var wardrobe = Wardrobe.Now;
        var owned = new CustomizationPlayerData { samples = [0, 1], maleItems = ["Shirt_1"] };
        wardrobe.Fill(new CharacterData(owned));
        // There are as many looks as the game allows, not as many as the player owns, and filling
        // them writes nothing to the store.
        Assert.Equal(OrvoDatabase.Instance.maxSamplesCount, wardrobe.Looks!.Configs.Count);
        Assert.False(Store.Main.Has("CharacterConfigs"));

        PutOnShirt(1);
        // Another look is selected before saving, to show that Save keeps the shirt on look 0 too.
        wardrobe.Looks.SelectedId = 1;
        wardrobe.Save();
        wardrobe.Fill(new CharacterData(owned));
        Assert.Equal((SkinPartGroup.Shirt, 1), Worn);

        // The saved look still names the shirt, but the player no longer owns it, so Fill puts the
        // default part on and keeps both stored looks.
        owned.maleItems.Clear();
        wardrobe.Fill(new CharacterData(owned));
        Assert.Equal(SkinPartGroup.Default, Worn.Group);
        Assert.Equal([0, 1], Store.Main.Get<CharacterSamples>("CharacterConfigs")!.Configs.Select(static look => look.id));
    }

    [Fact]
    public void A_player_who_returns_from_another_server_finds_his_clothes_and_his_car_as_he_left_them()
    {
        var home = new CustomizationPlayerData { samples = [0], maleItems = ["Shirt_1"] };
        SignIn("ann", home);
        PutOnShirt(1);
        Wardrobe.Now.Save();
        CarPark.Now.CurrentIndex = 1;

        SignIn("ann elsewhere", new CustomizationPlayerData { samples = [0] });
        Assert.Equal((SkinPartGroup.Default, 0), (Worn.Group, CarPark.Now.CurrentIndex));
        // Saving the plain look and index 0 here would overwrite the first player's values if both
        // used the same keys in the store.
        Wardrobe.Now.Save();
        CarPark.Now.CurrentIndex = 0;

        SignIn("ann", home);
        Assert.Equal(((SkinPartGroup.Shirt, 1), 1), (Worn, CarPark.Now.CurrentIndex));

        // The identity has to change first, because both Fill calls read what is stored for the
        // player signed in at that moment.
        static void SignIn(string player, CustomizationPlayerData owned)
        {
            Identity.SignIn(player);
            Wardrobe.Now.Fill(new CharacterData(owned));
            CarPark.Now.Fill([new Character("one", "WREN", "car"), new Character("two", "WREN", "car")]);
        }
    }

    /// <summary>
    /// Reads the body part of the first look, whichever look is selected.
    /// </summary>
    private static (SkinPartGroup Group, int Id) Worn =>
        Wardrobe.Now.Looks!.Configs[0].SkinParts[(int)SkinPartType.Body] is var part ? (part.Group, part.PartId) : default;

    private static void PutOnShirt(int id) =>
        Wardrobe.Now.Looks!.Configs[0].SkinParts[(int)SkinPartType.Body] = new SkinPart { Group = SkinPartGroup.Shirt, PartId = id };

    /// <summary>
    /// The added "!" keeps the instance id different from the item id, so a test shows which of the
    /// two the code used.
    /// </summary>
    private static ItemInstance Thing(string kind, string id, int? uses = null) =>
        new() { ItemClass = kind, ItemId = id, ItemInstanceId = id + "!", RemainingUses = uses };

    private static ItemInstance Card(string place, params (string Key, string Text)[] data) =>
        new()
        {
            ItemClass = "detail",
            ItemId = place,
            ItemInstanceId = place + "!",
            CustomData = data.ToDictionary(static entry => entry.Key, static entry => entry.Text)
        };
}
