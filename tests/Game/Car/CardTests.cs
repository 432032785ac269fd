using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using static Orvo.Game.Data.Booster;

namespace Orvo.Tests.Game.Car;

/// <summary>What the cards on the player's car make of it, and what perks and boosters add for a while.</summary>
public sealed class CardTests : TestTrack
{
    private readonly MatchStandIn match;

    public CardTests() => match = new MatchStandIn();

    /// <summary>
    /// The stat is the same for all four sums, so that one number is enough to reckon with. The new
    /// Guid keeps two cards for one place apart, as OwnCar uses the itemID as a key.
    /// </summary>
    private static ItemSettings Card(CarDetailClass place, int stat, Rarity rarity = Rarity.Common, DetailPerk perk = DetailPerk.None, byte condition = 100,
        string set = "") =>
        new(place.ToString(), Guid.NewGuid().ToString(), "", set, place, perk, (int)rarity, stat, stat, stat, stat, condition, repairs: false, default, mechanicFactor: 1);

    private static (Tarvo_CarControllerV3 Car, RoomCarStandIn Room) OwnCar(params ItemSettings[] cards)
    {
        // The park has to be filled before Init, which finds the cards there and not through a
        // parameter.
        CarPark.Now.Cars = new()
        {
            ["mine"] = new CarInfo
            {
                carId = "mine",
                carName = "HALVREN_PIM",
                carInstalledCards = cards.ToDictionary(card => card.itemID)
            }
        };
        Ground();
        RoomCarStandIn room = null!;
        // The callback adds the room's part while the car is being made, so room is set before Car
        // returns.
        var car = Car(car => room = car.Object.Add<RoomCarStandIn>());
        Assert.True(car.Tacom.Init(car, useAsync: false).IsCompletedSuccessfully);
        return (car, room);
    }

    /// <summary>
    /// The values come from the settings, so the tests still hold when a perk is given another
    /// strength.
    /// </summary>
    private static int Value(DetailPerk perk) => (int)OrvoSettings.Instance.GetPerk(perk)!.value;

    [Fact]
    public void Cards_add_up_while_a_worn_out_one_brings_a_single_point_and_a_second_one_for_its_place_none()
    {
        // The bonuses are listed by the number of cards less one, so two cards of a set bring
        // setBonus[1].
        var setBonus = OrvoSettings.Instance.collections[0].bonus;
        var (car, _) = OwnCar(
            Card(CarDetailClass.Ecu, 40, Rarity.Collectional, set: "0"), Card(CarDetailClass.Piston, 30, Rarity.Collectional, set: "0"),
            Card(CarDetailClass.Turbine, 20, Rarity.Rare, DetailPerk.PerRareDetailNBoost), Card(CarDetailClass.Turbine, 99, Rarity.Rare),
            Card(CarDetailClass.Exhaust, 50, Rarity.Rare, DetailPerk.LegendaryDetailsBoost, condition: 0));
        var tacom = car.Tacom;
        // The second turbine does not count, and the worn-out exhaust brings one point.
        var plain = 40 + 30 + 20 + 1;
        // Two cards are of one set.
        Assert.Equal(plain + setBonus[1], tacom.sumA);
        // The perk counts every rare card that lies on the car.
        Assert.Equal(plain + 3 * Value(DetailPerk.PerRareDetailNBoost), tacom.sumN);
        // The bonus of the set goes to A and that of the perk to N, so the other two sums stay at
        // 91.
        Assert.Equal((plain, plain), ((int)tacom.sumO, (int)tacom.sumM));
        // The last two stats are equal here, and weigh 0.2 and 0.5.
        Assert.Equal((tacom.sumA + 0.5f * tacom.sumN + 0.7f * plain) / 1.4f, tacom.rate, 0.01f);
        // Each point of N brings ten units of nitro, and the car starts with all of it.
        Assert.Equal(10 * tacom.sumN, car.NoS);
    }

    [Fact]
    public void Better_cards_take_the_places_of_plain_ones()
    {
        ItemSettings[] plain = [Card(CarDetailClass.Ecu, 5), Card(CarDetailClass.Piston, 30)];
        var better = Card(CarDetailClass.Ecu, 20);
        ItemSettings[] others = [Card(CarDetailClass.Ecu, 10), better, Card(CarDetailClass.Ecu, 90, condition: 0), Card(CarDetailClass.Piston, 29)];
        // Of the cards for the first place, 20 beats 5 and 10, while the worn-out 90 does not
        // count as better. The piston of 30 stays, as 29 is less. The result keeps the order of
        // the places.
        Assert.Equal([better, plain[1]], CardStats.Improved(plain, others));
    }

    [Fact]
    public void A_car_is_rated_alike_whether_it_is_driven_or_looked_at()
    {
        ItemSettings[] cards = [Card(CarDetailClass.Ecu, 60, Rarity.Rare, DetailPerk.PerRareDetailWOPerkMBoost), Card(CarDetailClass.Piston, 50, Rarity.Rare),
            Card(CarDetailClass.Turbine, 70, condition: 0)];
        var (car, _) = OwnCar(cards);
        // One rating comes from a car in the scene and the other from the bare cards. A perk and a
        // worn-out card are among them, so both ways have to treat these alike.
        Assert.Equal(car.Tacom.rate, Tacom.CalculateRateStatic(cards), 0.01f);
        Assert.Equal(0, Tacom.CalculateRateStatic(null));
        // 100 and 500 are the last values of their classes; one point more leads to the next.
        Assert.Equal([CarClass.D, CarClass.C, CarClass.B, CarClass.A, CarClass.S], new float[] { 100, 101, 350, 500, 501 }.Select(CarClasses.Of));
    }

    [Fact]
    public void Better_cards_make_a_faster_car_that_stops_no_later()
    {
        Ground();
        // The first car has nothing to be compared with, so it starts from times and distances
        // that it easily beats.
        var before = (Top: 0f, Start: 100f, Stop: 100f);
        foreach (var (sum, top) in new[] { (9, 160), (100, 210), (200, 266), (350, 350) })
        {
            var car = Car();
            // The sums are set directly, without cards, so that each row tests one exact strength.
            car.Tacom.SetANOMForced(sum, sum, sum, sum);
            var start = Reach(car, 100);
            var (stop, _) = Stop(car);
            car.brakeInput = 0;
            // No car gets to 500, so this run uses up all its patience and ends at the top speed.
            Reach(car, 500, patience: 80);
            Assert.Equal(top, car.Speed, top * 0.03f);
            // The start has to become quicker with each row, while the stop may be up to half a
            // metre longer than the one before.
            Assert.True(start < before.Start
                && stop < before.Stop + 0.5f, $"{sum}: 100 km/h after {start:0.0} s and a stop after {stop:0.0} m, before {before}.");
            before = (top, start, stop);
            car.Object.Destroy();
        }
    }

    [Fact]
    public void A_long_drift_brings_its_bonus_once_and_takes_it_back_whatever_happens_to_the_card()
    {
        var card = Card(CarDetailClass.Ecu, 50, perk: DetailPerk.DriftComboBoost);
        var (car, room) = OwnCar(card);
        // The multiplier climbs as it does in a long drift. The bonus may be added only once on
        // the way, not at each step.
        foreach (var multiplier in new[] { 2, 3, 4, 5 }) room.Multiplier = multiplier;
        Assert.Equal(50 + Value(DetailPerk.DriftComboBoost), car.Tacom.sumN);
        Assert.Equal(10 * car.Tacom.sumN, car.NosCapacity);
        // A multiplier of 1 ends the drift, and the capacity falls back to 10 * 50.
        room.Multiplier = 1;
        Assert.Equal(500, car.NosCapacity);
        room.Multiplier = 3;
        // Adding up anew in the middle of a drift may neither lose the bonus nor double it.
        car.Tacom.CalculateANOM();
        Assert.Equal(50 + Value(DetailPerk.DriftComboBoost), car.Tacom.sumN);
        // The card wears out while its bonus is in force. At the end a single point is left;
        // taking the bonus off once too often would push the sum below it.
        card.condition = 0;
        car.Tacom.CalculateANOM();
        room.Multiplier = 1;
        Assert.Equal(1, car.Tacom.sumN);
    }

    [Fact]
    public void The_crowns_carrier_is_stronger_and_earns_silver_until_he_loses_it()
    {
        var (car, room) = OwnCar(
            Card(CarDetailClass.Ecu, 50, perk: DetailPerk.BombCrownBoost), Card(CarDetailClass.Piston, 50, perk: DetailPerk.BombCrownBoost),
            Card(CarDetailClass.Turbine, 50, perk: DetailPerk.CrownSilverBoost));
        var usual = car.maxspeed;
        // The two cards for the crown add up. The figures below come from the speed test: sums of
        // 9 and 350 give 160 and 350 km/h, hence 341 points for 190 km/h.
        car.Tacom.OnCrownOwnerChanged(room);
        // From the least to the most, 341 points of acceleration bring 190 km/h.
        Assert.Equal(2 * Value(DetailPerk.BombCrownBoost) / 341f * 190, car.maxspeed - usual, 0.01f);
        PlaySeconds(2);
        car.Tacom.OnCrownOwnerChanged(null);
        PlaySeconds(2);
        Assert.Equal(usual, car.maxspeed);
        // Silver grows with the time for which the crown is carried, by the perk's value each
        // second. Only the first two of the four seconds count, and the tolerance allows for the
        // length of frames.
        Assert.Equal(2 * Value(DetailPerk.CrownSilverBoost), car.Tacom.silverBonusForBombCrown, Value(DetailPerk.CrownSilverBoost) * 0.05f);
    }

    [Fact]
    public void One_booster_works_at_a_time_and_ice_melts_by_itself()
    {
        var (car, _) = OwnCar(Card(CarDetailClass.Ecu, 50));
        var (tacom, settings) = (car.Tacom, OrvoSettings.Instance);
        tacom.EnableBooster(BoosterType.SlowdownRandom);
        Play(2);
        Assert.Equal((settings.slowdownCoef, BoosterType.SlowdownRandom), (tacom.rpmCoef, match.ShownBooster));
        tacom.EnableBooster(BoosterType.SpeedUp);
        Play(2);
        // The second booster replaces the first, so the factor is its own and not the product of
        // both.
        Assert.Equal(settings.speedUpCoef, tacom.rpmCoef);

        tacom.EnableBooster(BoosterType.Freezing);
        // Ice does not give way to another booster: the factor stays 0 and the handbrake stays on.
        tacom.EnableBooster(BoosterType.SlowdownRandom);
        Play(2);
        Assert.Equal((0, 1), (tacom.rpmCoef, car._handbrakeInput));
        // The two checks lie just before and just after the end of the freezing time.
        PlaySeconds(settings.freezingTime - 0.1);
        Assert.True(tacom.freezingBooster);
        PlaySeconds(0.2);
        Assert.False(tacom.freezingBooster);

        // Nitro is filled up by parts of what the car can hold, and never falls below nothing.
        car.NoS = 0;
        tacom.EnableBooster(BoosterType.Nitro50);
        tacom.AddNitroByPercentage(30);
        // The setting is a share already, while 30 is a percentage, so 0.3 is added to it.
        Assert.Equal(car.NosCapacity * (settings.nitroBonus50 + 0.3f), car.NoS, 0.1f);
        tacom.AddNitroByPercentage(-200);
        Assert.Equal(0, car.NoS);
    }

    [Fact]
    public void Bonus_silver_is_paid_only_to_a_car_that_keeps_it_to_the_end()
    {
        var (car, _) = OwnCar(Card(CarDetailClass.Ecu, 50));
        var settings = OrvoSettings.Instance;
        car.Tacom.EnableBooster(BoosterType.SilverBonus);
        PlaySeconds(settings.silverBonusTime / 2f);
        // The other booster comes at half time and ends the wait for silver, so nothing is told
        // even after another full period.
        car.Tacom.EnableBooster(BoosterType.Fist);
        PlaySeconds(settings.silverBonusTime);
        Assert.DoesNotContain($"{settings.silverBonus} SL", match.Told);
        car.Tacom.EnableBooster(BoosterType.SilverBonus);
        PlaySeconds(settings.silverBonusTime + 0.1);
        Assert.Equal([$"{settings.silverBonus} SL", $"notice {settings.silverBonus} SL"], match.Told);
        Assert.Equal(BonusBooster.None, car.Tacom.silverBonusBooster);
    }

    [Fact]
    public void Silver_that_a_card_pays_for_a_hot_engine_waits_for_a_server_that_is_away()
    {
        var (car, _) = OwnCar(Card(CarDetailClass.Ecu, 50, perk: DetailPerk.OverheatSilverBoost));
        // The perk pays only now and then, by chance.
        for (var time = 0; time < 1000 && Earnings.Now[Currency.SL] == 0; time++) car.Tacom.EnablePerk(DetailPerk.OverheatSilverBoost);
        // The tries stop at the first payment, or after 1000, so the earnings hold exactly one
        // payment and not a sum of several.
        Assert.Equal(Value(DetailPerk.OverheatSilverBoost), Earnings.Now[Currency.SL]);
    }
}
