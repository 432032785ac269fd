/*
 * Sends named calls as one player, Ann, who has one car, and checks the answer, the state of the
 * car or the money that has gone. The constructor makes a new player and car for each test. What a
 * call can't bring about quickly, such as a worn card or the end of a membership, the tests write
 * straight into the bench, and they move time by setting its Now.
 */
using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Tests.Server.Backend;

/// <summary>What is done to a car that one has: damage, settings, cards, paint.</summary>
public class WorkshopTests
{
    private readonly Bench bench = new();
    private readonly string ann;
    private readonly string car;

    public WorkshopTests()
    {
        ann = bench.Add("Ann");
        car = bench.BuyCar(ann, "TOKARI_AKUMO");
    }

    private ServicePrices Prices => Bench.Tables.Services;

    [Fact]
    public void An_engine_breaks_piece_by_piece_and_the_first_repair_is_a_present()
    {
        Break(2);
        Assert.True(bench.Run(ann, "sh/car/fixFirstDmg", new { id = car }).Done);
        Assert.False(bench.Run(ann, "sh/car/fixFirstDmg", new { id = car }).Done);
        // The present has mended both pieces, so all of them can be broken here; with none left
        // whole, the next damage is refused.
        Break(Enum.GetValues<EngineDamage>().Length);
        Assert.False(bench.Run(ann, "sh/car/addDmg", new { id = car }).Done);
        Assert.Equal(Enum.GetValues<EngineDamage>().Length * Prices.EngineDamage, Cost(Currency.SL, () => bench.Run(ann, "sh/car/fixDmg", new { id = car })));

        for (var repair = 0; repair < Bench.Tables.Matches.Limits["freeRepairs"].AtOnce; repair++)
        {
            Break(1);
            Assert.True(bench.Run(ann, "sh/car/fixDmgFree", new { id = car }).Done);
        }
        Assert.False(bench.Run(ann, "sh/car/fixDmgFree", new { id = car }).Done);

        // Needs an engine without damage: the pieces just broken have to be different ones and
        // have to be the whole list that the car then gives, in the same order. Each call
        // therefore also proves that the repair before it mended everything.
        void Break(int times)
        {
            var broken = Enumerable.Range(0, times).Select(_ => bench.Get<int>(ann, "sh/car/addDmg", new { id = car })).ToList();
            Assert.Equal(times, broken.Distinct().Count());
            Assert.Equal(broken, bench.Get<List<int>>(ann, "sh/car/getDmg", new { id = car }));
        }
    }

    [Fact]
    public void Chassis_gears_and_pumps_keep_what_was_set()
    {
        // The 7 comes back as 1, so a value above the range is cut to its end instead of being
        // refused. The third setting is left out here and filled by the next call.
        bench.Run(ann, "sh/car/prsSet", new { cid = car, prs = "[0.2,0.4,-1,7,0.5]" });
        // -1 leaves a setting as it is.
        bench.Run(ann, "sh/car/prsSet", new { cid = car, prs = "[-1,-1,0.3,-1,-1]" });
        Assert.Equal([0.2f, 0.4f, 0.3f, 1, 0.5f], bench.Get<float[]>(ann, "sh/car/prsGet", new { cid = car, prs = new[] { 2 } }));
        bench.Run(ann, "sh/car/grsSet", new { cid = car, grs = "[3.2,2.1,1.4]" });
        Assert.Equal([3.2f, 2.1f, 1.4f], bench.Get<float[]>(ann, "sh/car/grsGet", new { cid = car }));

        var pump = new { cid = car, pmp = "Fuel", c = Prices.Pump.currency };
        // Each pump costs the same whatever the level, and the one after the last level is
        // refused. Fuel pumps don't count for another kind, which stays at 0.
        for (var level = 1; level <= Prices.MostPumps; level++)
        {
            Assert.Equal(Prices.Pump.amount, Cost(Prices.Pump.currency, () => bench.Run(ann, "sh/car/pmpBuy", pump)));
            Assert.Equal(level, bench.Get<int>(ann, "sh/car/pmpGet", new { cid = car, pmp = "Fuel" }));
        }
        Assert.False(bench.Run(ann, "sh/car/pmpBuy", pump).Done);
        Assert.Equal(0, bench.Get<int>(ann, "sh/car/pmpGet", new { cid = car, pmp = "BlockMax" }));
    }

    [Fact]
    public void Free_cards_are_sold_by_their_worth_and_a_repair_can_be_hurried()
    {
        // The cards are shared out among the cases: the first is repaired and sold alone, the
        // second is sold broken, and the rest go with it as a pack.
        var cards = bench.Get<ItemInstance[]>(ann, "sh/shop/bChest", new { r = "Legendary", c = "GL", id = "TOKARI_AKUMO" });
        var worn = bench[ann].Items[cards[0].ItemInstanceId].Card!;
        worn.Condition = 40;
        Assert.True(bench.Run(ann, "sh/car/repairDetail", new { id = cards[0].ItemInstanceId, cid = car }).Done);
        Assert.Equal(Prices.Details.speedUpDetailRepairPrices[(int)worn.Rarity], Cost(Currency.GL, () =>
            Assert.Equal("100", bench.Get<ItemInstance>(ann, "sh/car/speedUpDetailRepair",
                new { id = cards[0].ItemInstanceId, cid = car, forGold = true }).CustomData!["condition"])));

        // At condition 0 a card brings the fixed price for broken ones. Worth looks at rarity and
        // stats alone, so this card is left out of the sum and its price is added by itself.
        bench[ann].Items[cards[1].ItemInstanceId].Card!.Condition = 0;
        var worth = cards.Skip(2).Sum(card => Worth(bench[ann].Items[card.ItemInstanceId].Card!)) + Prices.BrokenDetailPrice;
        Assert.Equal(-Worth(worn), Cost(Currency.SL, () => bench.Run(ann, "sh/car/sellDetail", new { id = cards[0].ItemInstanceId })));
        Assert.Equal(-worth, Cost(Currency.SL, () => bench.Run(ann, "sh/car/sellPackDetail", new { ids = cards.Skip(1).Select(card => card.ItemInstanceId) })));
        Assert.DoesNotContain(bench[ann].Items.Values, item => item.Card != null && item.Car == null);

        int Worth(DetailCard card) => Prices.Details.SalePrice((int)card.Rarity, card.Stats);
    }

    [Fact]
    public void Glass_and_drive_are_paid_each_time_and_decals_only_once()
    {
        // The price of this tint.
        Assert.Equal(1500, Cost(Currency.SL, () =>
            Assert.Equal(3, bench.Get<CarInstanceTuning>(ann, "sh/tune/setGlassColor", new { cid = car, a = 3, c = "102030" }).glass!.alpha)));
        Assert.Equal(Prices.WheelType.amount, Cost(Prices.WheelType.currency, () =>
            Assert.Equal(WheelType.AWD, bench.Get<CarInstanceTuning>(ann, "sh/tune/setWheelType", new { cid = car, type = "AWD" }).WheelType)));

        // Bought outside Cost, so the 0 below covers just putting the stripes on and taking them
        // off.
        var stripes = bench.BuyPart(ann, "Any_vnl_0_3");
        Assert.Equal(0, Cost(Currency.SL, () =>
        {
            Assert.Equal(stripes,
                bench.Get<CarInstanceTuning>(ann, "sh/tune/setColorableBodyPart", new { cid = car, tiid = stripes, sl = "vnl2", c = "FF0000" }).vinyl2!.id);
            // Without an id the slot is emptied: vinyl2 itself remains, and its id is null.
            Assert.Null(bench.Get<CarInstanceTuning>(ann, "sh/tune/setColorableBodyPart",
                new { cid = car, tiid = (string?)null, sl = "vnl2", c = "FFFFFF" }).vinyl2!.id);
        }));
        Assert.False(bench.Run(ann, "sh/tune/setColorableBodyPart", new { cid = car, tiid = stripes, sl = "tex", c = "FF0000" }).Done);
    }

    [Fact]
    public void What_only_members_wear_comes_off_after_the_membership()
    {
        bench[ann].Membership.Ends = bench.Now.AddDays(1);
        const int members = (int)PaintType.Flakes;
        Assert.True(bench.Run(ann, "sh/tune/setCarColor", new { cid = car, t = members, c = "FF0000" }).Done);
        Assert.True(bench.Run(ann, "sh/tune/setCloud", new { cid = car, t = 2, c = "FF0000" }).Done);
        Assert.False(bench.Run(ann, "sh/clubMembership/resetPremiumTuning", new { cid = car }).Done);
        bench.Now = bench.Now.AddDays(2);
        Assert.True(bench.Run(ann, "sh/clubMembership/resetPremiumTuning", new { cid = car }).Done);
        var tuning = bench.Get<CarInstanceTuning>(ann, "sh/tune/getCarTunung", new { cid = car });
        Assert.Equal((0, "FF0000", 0), (tuning.paint!.type, tuning.paint.color, tuning.cloud!.type));
    }

    [Fact]
    public void A_start_with_a_wrong_date_takes_no_members_paint_for_good()
    {
        var today = bench.Now;
        bench[ann].Membership.Ends = today.AddDays(1);
        const int members = (int)PaintType.Flakes;
        Assert.True(bench.Run(ann, "sh/tune/setCarColor", new { cid = car, t = members, c = "FF0000" }).Done);
        Assert.True(bench.Run(ann, "sh/tune/setCloud", new { cid = car, t = 2, c = "FF0000" }).Done);
        for (var start = 0; start < 2; start++)
        {
            bench.Now = today.AddYears(1);
            // The second call finds the paint already taken off. It must not remember that plain
            // state in place of the member's paint, or nothing could come back below.
            for (var times = 0; times < 2; times++) Assert.True(bench.Run(ann, "sh/clubMembership/resetPremiumTuning", new { cid = car }).Done);
            Assert.Equal((0, 0), Worn());
            bench.Now = today;
            Assert.Equal((members, 2), Worn());
        }
        // Paint that the player chooses meanwhile stays on afterwards.
        bench.Now = today.AddYears(1);
        Assert.True(bench.Run(ann, "sh/clubMembership/resetPremiumTuning", new { cid = car }).Done);
        Assert.True(bench.Run(ann, "sh/tune/setCarColor", new { cid = car, t = 0, c = "00FF00" }).Done);
        bench.Now = today;
        // Smoke 2 was only set aside and returns; paint 0 was chosen by the player and stays.
        Assert.Equal((0, 2), Worn());
        // A new membership doesn't bring the old paint back.
        bench.Now = today.AddYears(1);
        Assert.True(bench.Run(ann, "sh/clubMembership/resetPremiumTuning", new { cid = car }).Done);
        (bench[ann].Membership.Began, bench[ann].Membership.Ends) = (bench.Now, bench.Now.AddDays(1));
        // A membership runs at this moment, as it does when the date is set right, but this one
        // also began just now, after the paint was set aside.
        Assert.Equal((0, 0), Worn());

        (int Paint, int Smoke) Worn()
        {
            var look = bench.Get<CarInstanceTuning>(ann, "sh/tune/getCarTunung", new { cid = car });
            return (look.paint!.type, look.cloud!.type);
        }
    }

    [Fact]
    public void A_car_that_the_club_gave_waits_for_its_member()
    {
        // Paint of type 0 needs no membership, so the refusal is due to the car's pack alone.
        bench[ann].Cars[car].Pack = Bench.Tables.Rewards.Membership.carPack;
        Assert.False(Paint());
        bench[ann].Membership.Ends = bench.Now.AddDays(1);
        Assert.True(Paint());

        bool Paint() => bench.Run(ann, "sh/tune/setCarColor", new { cid = car, t = 0, c = "FF0000" }).Done;
    }

    /// <summary>
    /// Counts what an action takes from Ann in one currency, so income is negative: from 100 to 130
    /// gives -30. The action's answer isn't looked at: a refused purchase gives 0, so an action
    /// that should be free has to check its own success.
    /// </summary>
    private int Cost(Currency currency, Action purchase)
    {
        var before = bench[ann].Money[currency];
        purchase();
        return before - bench[ann].Money[currency];
    }
}
