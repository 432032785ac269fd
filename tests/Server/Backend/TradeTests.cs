/*
 * Sends named requests with JSON arguments to the backend through a Bench and checks what they do
 * to a player's money, items and cars. Run tells whether a request was done and with which note,
 * Get returns its typed answer, and bench[ann] is the live player, which tests read and also
 * change directly to set a scene. xUnit builds a new instance for each test case, so each starts
 * with a new bench, Ann with one car, and Bob. Time passes only when a test moves bench.Now, and
 * bench.Driven says how long a player has driven with others. Expected sums come from
 * Bench.Tables, so changed prices don't break the tests.
 */
using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Tests.Server.Backend;

/// <summary>Buying, fitting and selling cars, parts and cards, and the money for it.</summary>
public class TradeTests
{
    private readonly Bench bench = new();
    /// <summary>
    /// The id that Add returned, needed in each call made in Ann's name.
    /// </summary>
    private readonly string ann;
    private readonly string car;

    /// <summary>
    /// Ann has to exist before a car can be bought for her. That purchase already costs silver and
    /// takes one of her garage places, so tests take their own snapshot of the money instead of
    /// counting from the starting sum.
    /// </summary>
    public TradeTests()
    {
        ann = bench.Add("Ann");
        bench.Add("Bob");
        car = bench.BuyCar(ann, "TOKARI_AKUMO");
    }

    /// <summary>
    /// Read anew from the live player at each use, and 0 if she holds no silver. To measure a cost,
    /// copy it into a variable before the request.
    /// </summary>
    private int Silver => bench[ann].Money.GetValueOrDefault(Currency.SL);

    /// <summary>Requests that a fair client never sends, or that come too early. $CAR is Ann's car, $BOB one of Bob's, $PART a free part of Ann's.</summary>
    [Theory]
    [InlineData("sh/car/buy", """{"id":"TOKARI_SARN","c":"GL"}""", "isn't sold for that")]
    [InlineData("sh/car/buy", """{"id":"NOTHING","c":"SL"}""", "isn't for sale")]
    [InlineData("sh/car/buy", """{"id":"TOKARI_SARN"}""", "can't be read")]
    [InlineData("sh/car/buy", """{"id":null,"c":"SL"}""", "can't be read")]
    [InlineData("sh/car/buy", """{"id":"TOKARI_SARN","c":99}""", "can't be read")]
    [InlineData("sh/car/buy", "{{{", "can't be read")]
    [InlineData("sh/car/sell", """{"id":"$CAR"}""", "last car")]
    [InlineData("sh/car/sell", """{"id":"$BOB"}""", "isn't yours")]
    [InlineData("sh/car/sell", """{}""", "can't be read")]
    [InlineData("sh/tune/setPlate", """{"cid":"$BOB","plt":"HELLO"}""", "isn't yours")]
    [InlineData("sh/tune/setPlate", """{"cid":"$CAR","plt":"A-1"}""", "3 to 8")]
    [InlineData("sh/tune/setPlate", """{"cid":"$CAR","plt":"FUCK"}""", "No plate can say")]
    [InlineData("sh/user/changeUserId", """{"uid":"Fuck_you"}""", "can be called that")]
    [InlineData("sh/tune/setBodyPart", """{"cid":"$CAR","sl":"roof","tid":"$PART"}""", "doesn't fit")]
    [InlineData("sh/tune/setBodyPart", """{"cid":"$CAR","sl":"wings","tid":"$PART"}""", "no such place")]
    [InlineData("sh/tune/setCarColor", """{"cid":"$CAR","t":5,"c":"FF0000"}""", "club members")]
    [InlineData("sh/tune/setCarColor", """{"cid":"$CAR","t":3,"c":"FF0000"}""", "lacks a tool")]
    [InlineData("sh/tune/setCarColor", """{"cid":"$CAR","t":0,"c":"red"}""", "isn't a colour")]
    [InlineData("sh/tune/setCarColor", """{"cid":"$CAR","t":-1,"c":"FF0000"}""", "no such paint")]
    [InlineData("sh/tune/setWheels", """{"cid":"$CAR","d":"{\"f\":null}"}""", "can't be read")]
    [InlineData("sh/tune/setWheels", """{"cid":"$CAR","d":"{\"r\":{\"p\":{\"t\":5,\"c\":\"FF0000\"}}}"}""", "club members")]
    [InlineData("sh/tune/setCloud", """{"cid":"$CAR","t":1,"c":"FF0000"}""", "club members")]
    [InlineData("sh/tune/setNeon", """{"cid":"$CAR","t":7,"c":"FF0000"}""", "no such neon")]
    [InlineData("sh/user/addCurrency", """{"c":"SL","a":-500}""", "positive")]
    [InlineData("sh/user/addCurrency", """{"c":"SL","a":1.5}""", "can't be read")]
    [InlineData("sh/user/addCurrency", """{"c":"GL","a":5}""", "can't be earned")]
    [InlineData("sh/user/updateStatsNew", """{"sid":"totalgold","v":5}""", "can't be earned")]
    [InlineData("sh/car/fixOil", """{"id":"$CAR","c":"GL"}""", "isn't sold for that")]
    [InlineData("sh/car/addOdometer", """{"cid":"$CAR","v":-3}""", "that far")]
    [InlineData("sh/car/checkPacks", "null", "No car is waiting")]
    [InlineData("sh/car/prsSet", """{"cid":"$CAR","prs":"[1,2]"}""", "five settings")]
    [InlineData("sh/car/sellPackDetail", """{"ids":["$PART"]}""", "isn't a performance card")]
    [InlineData("sh/car/sellPackDetail", """{"ids":[null]}""", "can't be read")]
    [InlineData("sh/shop/bChest", """{"r":2,"c":"LK","id":"TOKARI_AKUMO"}""", "Not enough")]
    [InlineData("sh/shop/bChest", """{"r":7,"c":"GL","id":"TOKARI_AKUMO"}""", "can't be read")]
    [InlineData("sh/gar/buyExt", "3", "no such tool")]
    [InlineData("sh/c/getR", """{"lvl":40,"free":true}""", "isn't reached")]
    [InlineData("sh/c/getR", """{"lvl":0,"free":false}""", "premium career")]
    [InlineData("sh/battlePass/takeAward", """{"free":true,"index":5}""", "isn't reached")]
    [InlineData("sh/eventPass/claimReward", """{"lvl":3}""", "NOT_ENOUGH_POINTS")]
    [InlineData("sh/eventPass/buyPremium", "null", "PREM_TOKEN_NOT_FOUND")]
    [InlineData("sh/vip/updateVIP", """{"ft":true}""", "No task")]
    [InlineData("sh/roulette/spin", """{"id":"none","slotId":0}""", "closed")]
    [InlineData("sh/gifts/sendGift", """{"friendId":"Bob","nickname":"x","giftId":"donategold_0","isItemId":false}""", "Buy the gift first")]
    [InlineData("sh/p/addP", """{"id":"Bob","val":1000}""", "likes left")]
    [InlineData("sh/character/buyItem", """{"skin":"Male","id":"Crown_1"}""", "isn't for sale")]
    [InlineData("sh/character/buyItems", """{"skin":"Female","ids":["Cap_2"]}""", "as a present")]
    [InlineData("sh/character/buyItems", """{"skin":"Female","ids":["Default_0","Default_and_whatever"]}""", "isn't for sale")]
    [InlineData("sh/character/buyAnimation", """{"id":"Dance_4"}""", "as a present")]
    [InlineData("player/purchase", """{"Catalog":"Catalog","Store":"Tuning","Item":"Any_discs_3_1","Currency":"SL","Price":1}""", "price has changed")]
    [InlineData("player/purchase", """{"Catalog":"Catalog","Store":"Tuning","Item":"TOKARI_AKUMO_splr_0_1","Currency":"SL","Price":4000}""", "already owned")]
    [InlineData("player/purchase", """{"Catalog":"Catalog","Store":"Tuning","Item":"Any_vnl_2_1","Currency":"SL","Price":6600}""", "prize and not for sale")]
    public void An_impossible_request_is_refused_in_words_and_changes_nothing(string method, string argument, string reason)
    {
        // Bought before the snapshot, so that its price isn't taken for a change made by the
        // request. It stays unfitted, which the $PART rows need, and it is the very item that the
        // "already owned" row tries to buy again.
        var part = bench.BuyPart(ann, "TOKARI_AKUMO_splr_0_1");
        // The packed player covers more than money: an item added or a counter moved by a refused
        // request would show up as well.
        var before = PlayerStore.Pack(bench[ann]);
        // Bob's car is bought in each case, even where $BOB doesn't occur, since the arguments of
        // Replace are evaluated first. It may come after the snapshot because it changes Bob, not
        // Ann.
        argument = argument.Replace("$CAR", car).Replace("$BOB", bench.BuyCar("Bob", "HALVREN_PIM")).Replace("$PART", part);

        // The argument goes in as raw text, which lets rows send broken JSON such as "{{{".
        var (done, _, note) = bench.Run(ann, method, argument);

        Assert.False(done);
        // Each row holds only a part of the note, matched with its case. Checking it makes sure
        // that the request fails for the intended reason and not for an earlier one.
        Assert.Contains(reason, note);
        Assert.Equal(before, PlayerStore.Pack(bench[ann]));
    }

    /// <summary>
    /// Ann starts with two garage places, so the second car fills the garage and both ways of
    /// getting a third are refused with the same note. The resale value is worked out by
    /// CarInfo.GetPrice from the cards on the car, and must equal what the server pays.
    /// </summary>
    [Fact]
    public void A_car_costs_its_price_and_brings_half_of_it_with_its_cards()
    {
        var price = Bench.Tables.Car("TOKARI_SARN")!;
        var before = Silver;
        var sarn = bench.BuyCar(ann, "TOKARI_SARN");
        Assert.Equal(before - price.SL, Silver);
        Assert.Equal("There is no place left in the garage.", bench.Run(ann, "sh/car/buy", new { id = "ELLERY_WREN", c = "SL" }).Note);
        Assert.Equal("There is no place left in the garage.", bench.Run(ann, "player/testPurchase", new TestPurchase("donate_tokari_akumo_1")).Note);

        var info = new CarInfo { carName = "TOKARI_SARN" };
        // Rates is static and so shared by the whole test process; it has to be set before
        // GetPrice is called below.
        ItemSettings.Rates = Bench.Tables.Services.Details;
        // The cards must be fetched before the sale, as they go with the car. Each one enters the
        // sum with the same total, price.Card.Sum(), put into acceleration alone.
        foreach (var item in bench.Get<ItemInstance[]>(ann, "sh/car/getEquipped", new { cid = sarn, id = "TOKARI_SARN" }))
            info.carInstalledCards[item.ItemInstanceId] = new CardData { itemName = item.ItemId, acceleration = price.Card.Sum() };
        // A new snapshot, because the purchase above has already lowered the silver.
        before = Silver;
        Assert.True(bench.Run(ann, "sh/car/sell", new { id = sarn }).Done);
        // The cast drops the fraction of the computed price, so the server has to round down too.
        Assert.Equal((int)info.GetPrice(new CarServerInfo(0, price.SL)), Silver - before);
        // No item may still point to the sold car, or it would belong to a car that no longer
        // exists.
        Assert.DoesNotContain(bench[ann].Items.Values, item => item.Car == sarn);
    }

    [Fact]
    public void Won_discounts_lower_a_price_and_are_used_up_by_five()
    {
        // Put straight into the player's items; the part of the Id after the underscore is the
        // model that is bought next.
        bench[ann].Items["won"] = new Item { Id = "CarsDiscount_ELLERY_WREN", Class = "DailySpinCard", Uses = 7 };
        var before = Silver;
        // The price and the use of the discounts follow different counts: all seven lower the
        // price, to 1 - 7/10 = 0.3 of it, but only five are taken.
        bench.BuyCar(ann, "ELLERY_WREN");
        // Ten discounts make a car free, so seven leave three tenths of its price.
        Assert.Equal((int)MathF.Round(Bench.Tables.Car("ELLERY_WREN")!.SL * 0.3f), before - Silver);
        // 7 - 5 = 2 remain for a later purchase.
        Assert.Equal(2, bench[ann].Items["won"].Uses);
    }

    /// <summary>
    /// The allowance is a sum granted at once that refills with time. The answer to addCurrency is
    /// the new balance, not the amount granted, which is why the expected values start from before.
    /// </summary>
    [Fact]
    public void Playing_earns_no_more_than_the_time_allows()
    {
        var limit = Bench.Tables.Matches.Limits["SL"];
        var before = Silver;
        // A claim above the allowance is cut down to it, not refused, and even int.MaxValue must
        // not overflow the balance.
        Assert.Equal(before + limit.AtOnce, bench.Get<int>(ann, "sh/user/addCurrency", new { c = "SL", a = int.MaxValue }));
        // With the allowance used up and no time gone by, the same kind of claim is refused.
        Assert.False(bench.Run(ann, "sh/user/addCurrency", new { c = "SL", a = 1000 }).Done);
        // A claim of 0 goes through even now and just returns the balance.
        Assert.Equal(Silver, bench.Get<int>(ann, "sh/user/addCurrency", new { c = "SL", a = 0 }));
        // Six minutes are a tenth of an hour, hence PerHour / 10 in the next line.
        bench.Now = bench.Now.AddMinutes(6);
        Assert.Equal(before + limit.AtOnce + limit.PerHour / 10, bench.Get<int>(ann, "sh/user/addCurrency", new { c = "SL", a = 1_000_000 }));
        // A player who was in no room has driven alone, and earns less.
        bench.Driven = TimeSpan.Zero;
        bench.Now = bench.Now.AddMinutes(6);
        // The first six minutes keep their full rate and only the second six count at the Alone
        // rate. The tolerance of 1 absorbs the rounding of that tenth.
        Assert.Equal(before + limit.AtOnce + (limit.PerHour + limit.Alone!.Value) / 10, bench.Get<int>(ann, "sh/user/addCurrency", new { c = "SL", a = 1_000_000 }), 1f);
    }

    /// <summary>
    /// Cat starts without silver, so her balance is what she earned. The limit has to hold over all
    /// sources together: challenges, tasks, career rewards and plain claims. The lower bounds make
    /// sure that she does earn something, as a backend that paid nothing would otherwise pass.
    /// </summary>
    [Fact]
    public void A_client_that_claims_all_at_once_without_driving_gets_no_more_than_a_match_could_have_brought()
    {
        var cat = bench.Add("Cat", silver: 0);
        bench.Driven = TimeSpan.Zero;
        var limit = Bench.Tables.Matches.Limits["SL"];
        // The first level is a present.
        var most = limit.AtOnce + Bench.Tables.Career.freeRewards[0].rewards[0].amount;
        ClaimAll();
        Assert.InRange(bench[cat].Money[Currency.SL], limit.AtOnce, most);
        // Sixty claims a minute apart must add up to no more than one hour at the Alone rate, so
        // rounding in her favour at each small step would show.
        for (var minute = 0; minute < 60; minute++)
        {
            bench.Now = bench.Now.AddMinutes(1);
            ClaimAll();
        }
        Assert.InRange(bench[cat].Money[Currency.SL], limit.AtOnce, most + limit.Alone!.Value);

        // Nobody drives day and night.
        bench.Now = bench.Now.Date.AddDays(1);
        var before = bench[cat].Money[Currency.SL];
        // 47 half hours end at 23:30; a 48th would reach the next day and its new allowance. Over
        // the day, the refill must stop after HoursAlone hours, although 23.5 have passed.
        for (var half = 0; half < 47; half++)
        {
            bench.Now = bench.Now.AddMinutes(30);
            bench.Run(cat, "sh/user/addCurrency", new { c = "SL", a = 1_000_000 });
        }
        Assert.InRange(bench[cat].Money[Currency.SL] - before, limit.AtOnce, limit.AtOnce + limit.Alone.Value * Bench.Tables.Matches.HoursAlone);

        // Results are ignored on purpose, since many of these requests are refused; only the
        // balance afterwards counts. Experience is added before the career rewards are asked for,
        // because a reward needs its level to be reached.
        void ClaimAll()
        {
            foreach (var (group, entries) in Bench.Tables.Challenges)
                foreach (var name in entries.challenges.Keys) bench.Run(cat, "sh/challenge/saveChallenge", new { g = group, c = name, p = 1_000_000 });
            // Goes round the three task places, 0, 1, 2, 0 and so on, and reads the tasks anew
            // each time, since a claim may have changed them and the goal must fit the present
            // one.
            for (var lesson = 0; lesson < 20; lesson++)
            {
                var tasks = bench.Get<Contract.Tasks.Task[]>(cat, "sh/task/getTasks");
                bench.Run(cat, "sh/task/setProgress", new { d = lesson % 3, v = tasks[lesson % 3].Goal });
                bench.Run(cat, "sh/task/claimReward", new { d = lesson % 3 });
            }
            bench.Run(cat, "sh/c/addExp", new { val = 1_000_000 });
            for (var level = 0; level < 20; level++) bench.Run(cat, "sh/c/getR", new { lvl = level, free = true });
            bench.Run(cat, "sh/user/addCurrency", new { c = "SL", a = 1_000_000 });
        }
    }

    /// <summary>
    /// Covers a bumper put on and taken off, where a null tid empties the place, and then wheels,
    /// where one request carries rims, paint and tyre smoke.
    /// </summary>
    [Fact]
    public void Parts_are_bought_once_fitted_where_they_fit_and_taken_off_again()
    {
        var kit = bench.BuyPart(ann, "TOKARI_AKUMO_bFront_0_2");
        Assert.Equal(kit, bench.Get<CarInstanceTuning>(ann, "sh/tune/setBodyPart", new { cid = car, tid = kit, sl = "bFront" }).bodyFront);
        Assert.Null(bench.Get<CarInstanceTuning>(ann, "sh/tune/setBodyPart", new { cid = car, tid = (string?)null, sl = "bFront" }).bodyFront);

        // Coloured smoke is for club members only; without a running membership the wheels request
        // below would be refused.
        bench[ann].Membership.Ends = bench.Now.AddDays(1);
        // Taken before the rim is bought, so the sum checked below includes its price.
        var before = Silver;
        var rim = bench.BuyPart(ann, "Any_discs_3_1");
        var rims = new Disks
        {
            front = new Paintable { id = rim, paint = new Paint { type = 2, color = "112233" } },
            rear = new Paintable { id = rim, paint = new Paint { type = 2, color = "C8D3E0" } },
        };
        // The rims and the smoke are JSON texts inside the JSON argument, so they are written
        // separately. The smoke colour is sent in small letters and expected back in capitals.
        var wheels = new { cid = car, d = ContractJson.Write(rims), t = (string?)null, c = ContractJson.Write(new Cloud { type = 1, color = "ff7a1a" }) };
        var tuning = bench.Get<CarInstanceTuning>(ann, "sh/tune/setWheels", wheels);
        Assert.Equal((rim, "112233", "FF7A1A"), (tuning.discs!.front.id, tuning.discs.front.paint!.color, tuning.cloud!.color));
        var prices = Bench.Tables;
        // The rim, its paint and the smoke count once each, although front and rear both wear the
        // rim and differ in colour.
        Assert.Equal(prices.TuningItems["Any_discs_3_1"].Price.amount + prices.Services.Paints[PaintType.Metallic].Rims + prices.Services.Smoke.amount, before - Silver);

        // Sending the same wheels again changes nothing and so must cost nothing.
        before = Silver;
        bench.Get<CarInstanceTuning>(ann, "sh/tune/setWheels", wheels);
        Assert.Equal(before, Silver);
    }

    /// <summary>
    /// The request names the rims just as they are on the car, with a paint that was set on the
    /// live player and not bought. As only the tyre height differs, the paint must be neither
    /// refused nor charged.
    /// </summary>
    [Fact]
    public void Rims_that_came_painted_may_stay_so_when_other_tyres_are_fitted()
    {
        var rims = bench[ann].Cars[car].Tuning.discs!;
        rims.front.paint!.type = (int)PaintType.Chameleon;
        var before = Silver;
        var wheels = new { cid = car, d = ContractJson.Write(rims), t = ContractJson.Write(new Tires { front = new TireInfo { height = 0.7f } }) };
        Assert.Equal(0.7f, bench.Get<CarInstanceTuning>(ann, "sh/tune/setWheels", wheels).tires!.front.height);
        Assert.Equal(before, Silver);
    }

    /// <summary>
    /// The steps build on each other: the first red comes with the bonnet, the same red again
    /// changes nothing, and green is the first repaint that costs the Metallic body price.
    /// </summary>
    [Fact]
    public void The_first_paint_of_a_bonnet_is_in_its_price()
    {
        var bonnet = bench.BuyPart(ann, "TOKARI_AKUMO_bHood_0_1");
        foreach (var (color, cost) in new[] { ("FF0000", 0), ("FF0000", 0), ("00FF00", Bench.Tables.Services.Paints[PaintType.Metallic].Body) })
        {
            var before = Silver;
            var tuning = bench.Get<CarInstanceTuning>(ann, "sh/tune/setPaintableBodyPart", new { cid = car, tid = bonnet, sl = "bHood", t = 2, c = color });
            Assert.Equal((bonnet, color, cost), (tuning.bodyHood!.id, tuning.bodyHood.paint!.color, before - Silver));
        }
    }

    /// <summary>The game names plain white where no bonnet was painted yet.</summary>
    [Fact]
    public void A_bonnet_moves_to_another_of_the_players_cars_for_nothing()
    {
        // Both purchases come before the snapshot. Then the bonnet goes onto the first car, moves
        // to the second and is taken off there; after that bodyHood still exists, but its id is
        // null.
        var bonnet = bench.BuyPart(ann, "TOKARI_AKUMO_bHood_0_1");
        var other = bench.BuyCar(ann, "TOKARI_AKUMO");
        var before = Silver;
        foreach (var (on, part) in new[] { (car, bonnet), (other, bonnet), (other, null) })
            Assert.Equal(part, bench.Get<CarInstanceTuning>(ann, "sh/tune/setPaintableBodyPart",
                new { cid = on, tid = part, sl = "bHood", t = 0, c = "FFFFFF" }).bodyHood!.id);
        Assert.Equal(before, Silver);
    }

    /// <summary>
    /// Ann starts with 2 places, and prices are indexed by place: purchases cost prices[2] and
    /// prices[3] and bring her to 4. The membership's present makes it 5, yet the next purchase
    /// costs prices[4], not prices[5], because a given place doesn't raise the price.
    /// </summary>
    [Fact]
    public void Garage_places_get_dearer_with_each_purchase_but_not_with_a_present()
    {
        var prices = bench.Get<GarageInfo>(ann, "sh/gar/getInfo").garageCapacityPrices;
        Assert.Equal(prices[2].amount, Price());
        Assert.Equal(prices[3].amount, Price());
        // The order matters: the purchase starts the membership, updateStatus grants what it
        // brings, and checkPacks hands it over.
        bench.Run(ann, "player/testPurchase", new TestPurchase("club_membership"));
        bench.Run(ann, "sh/clubMembership/updateStatus");
        var present = bench.Get<string[]>(ann, "sh/car/checkPacks");
        Assert.Contains(new Character(present[0], present[1], present[2]), bench.Get<Character[]>(ann, "player/characters"));
        // The tuple is evaluated from left to right, so Capacity is read before Price() buys one
        // more place.
        Assert.Equal((5, prices[4].amount), (bench[ann].Capacity, Price()));

        // Really buys a place and returns the gold it took, so two calls in a row give different
        // prices.
        int Price()
        {
            var gold = bench[ann].Money[Currency.GL];
            Assert.True(bench.Run(ann, "sh/gar/buyCap").Done);
            return gold - bench[ann].Money[Currency.GL];
        }
    }

    [Fact]
    public void A_car_that_is_still_to_be_handed_over_keeps_its_place_in_the_garage()
    {
        while (bench[ann].Cars.Count < bench[ann].Capacity) bench.BuyCar(ann, "TOKARI_AKUMO");
        // The garage is full at this point. The membership adds a place and a waiting car, and
        // that place must not be sold to another car before checkPacks delivers; afterwards cars
        // and places are equal in number again.
        bench.Run(ann, "player/testPurchase", new TestPurchase("club_membership"));
        bench.Run(ann, "sh/clubMembership/updateStatus");
        Assert.Equal("There is no place left in the garage.", bench.Run(ann, "sh/car/buy", new { id = "TOKARI_AKUMO", c = "SL" }).Note);
        bench.Run(ann, "sh/car/checkPacks");
        Assert.Equal(bench[ann].Capacity, bench[ann].Cars.Count);
    }

    [Fact]
    public void Cards_are_drawn_swapped_worn_and_repaired()
    {
        // Draws are random, so chests of five are opened until an unfitted Turbine turns up, 30 at
        // most. Should none come, First below throws and the test fails there.
        for (var i = 0; i < 30 && !bench[ann].Items.Values.Any(item => item is { Car: null, Id: "Turbine" }); i++)
            Assert.Equal(5, bench.Get<ItemInstance[]>(ann, "sh/shop/bChest", new { r = 2, c = "GL", id = "TOKARI_AKUMO" }).Length);
        var (turbine, _) = bench[ann].Items.First(entry => entry.Value is { Car: null, Id: "Turbine" });
        Assert.True(bench.Run(ann, "sh/car/equipDetail", new { cid = car, did = turbine }).Done);
        var installed = bench.Get<ItemInstance[]>(ann, "sh/car/getEquipped", new { cid = car, id = "TOKARI_AKUMO" });
        // Still nine after fitting: the new turbine takes the place of the old one, which Single
        // confirms.
        Assert.Equal(9, installed.Length);
        Assert.Single(installed, item => item.ItemId == "Turbine" && item.ItemInstanceId == turbine);

        var worn = bench.Get<ItemInstance>(ann, "sh/car/reduceDetailCond", new { cid = car });
        // One step of wear leaves 98, two below the 100 of a repaired card. The values in
        // CustomData are texts.
        Assert.Equal("98", worn.CustomData!["condition"]);
        bench[ann].Items[worn.ItemInstanceId].Card!.Condition = 0;
        // A client that claims to repair faster than others is not believed.
        var repair = new { id = worn.ItemInstanceId, cid = car, vipCoef = 0.0001f };
        Assert.True(bench.Run(ann, "sh/car/repairDetail", repair).Done);
        // Asked without any time gone by, so a tiny vipCoef taken at its word would already finish
        // the repair.
        Assert.False(bench.Run(ann, "sh/car/checkDetailRepair", repair).Done);
        // 3.1 hours are enough for a card that was worn down to 0.
        bench.Now = bench.Now.AddHours(3.1);
        Assert.Equal("100", bench.Get<ItemInstance>(ann, "sh/car/checkDetailRepair", repair).CustomData!["condition"]);
    }

    [Fact]
    public void Adverts_pay_each_service_once_a_day_and_wear_only_grows()
    {
        Assert.True(bench.Run(ann, "sh/car/reduceOil", new { id = car, v = 0.4 }).Done);
        // Oil falls as it wears, so 0.9 after 0.4 would be a refill for free; the value stays at
        // 0.4.
        bench.Run(ann, "sh/car/reduceOil", new { id = car, v = 0.9 });
        Assert.Equal(0.4f, bench[ann].Cars[car].Oil);

        bench[ann].Vip = new VipTime { Experience = 2_000_000, Ends = bench.Now.AddDays(1) };
        var before = Silver;
        Assert.True(bench.Run(ann, "sh/car/fixOil", new { id = car, c = "SL" }).Done);
        // The full price is due even with a running VIP time and much experience.
        Assert.Equal(Bench.Tables.Services.Oil, before - Silver);

        Watch("changeOil");
        // What adverts have paid for today: the oil first, then the tyres.
        Assert.Equal([1, 0], bench.Get<CarRewardedVideoData>(ann, "sh/car/fixOil", new { id = car, c = "RV" }).repairedType!);
        Watch("changeOil");
        // The advert was watched, but the oil has already had its free change today. The tyres are
        // counted apart and still get theirs.
        Assert.False(bench.Run(ann, "sh/car/fixOil", new { id = car, c = "RV" }).Done);
        Watch("changeTires");
        Assert.Equal([1, 1], bench.Get<CarRewardedVideoData>(ann, "sh/car/fixTires", new { id = car, c = "RV" }).repairedType!);
        bench.Now = bench.Now.AddDays(1);
        Watch("changeOil");
        // The next day both marks start from 0, so only the oil shows as paid.
        Assert.Equal([1, 0], bench.Get<CarRewardedVideoData>(ann, "sh/car/fixOil", new { id = car, c = "RV" }).repairedType!);
    }

    /// <summary>
    /// Tries, in turn, no advert, one for another placement, one watched for a second only, and a
    /// proper one. The second Break shows that this advert is used up by the repair it paid for.
    /// </summary>
    [Fact]
    public void An_advert_pays_for_one_repair_once_it_was_watched()
    {
        var card = bench.Get<ItemInstance[]>(ann, "sh/shop/bChest", new { r = "Legendary", c = "GL", id = "TOKARI_AKUMO" })[0].ItemInstanceId;
        Break();
        Assert.False(Hurry());
        Watch("changeOil");
        Assert.False(Hurry());
        Watch("repair", seconds: 1);
        Assert.False(Hurry());
        Watch("repair");
        Assert.True(Hurry());
        Break();
        Assert.False(Hurry());

        // Wears the card and starts a repair, so that there is something to speed up; it is needed
        // again after each repair that was finished.
        void Break()
        {
            bench[ann].Items[card].Card!.Condition = 40;
            Assert.True(bench.Run(ann, "sh/car/repairDetail", new { id = card, cid = car }).Done);
        }

        bool Hurry() => bench.Run(ann, "sh/car/speedUpDetailRepair", new { id = card, cid = car, forGold = false }).Done;
    }

    /// <summary>
    /// Five seconds count as watched, while a single one doesn't.
    /// </summary>
    private void Watch(string placement, int seconds = 5) => bench.Watch(ann, placement, seconds);
}
