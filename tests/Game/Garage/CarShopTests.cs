/*
 * Checks the shop's shelf, its prices and the care of a car. The constructor fills the catalogue
 * with the cars and prices of the economy tables, and ShopShelf.Fill builds the offers from what
 * the catalogue holds at that moment, so a test that changes models, prices or packs does so
 * before it fills the shelf. The later tests need no shelf: they try number plates, the wear bar
 * and the free adverts through CarManager, DamageSlider and the saved bonuses, and one enters the
 * showroom twice.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Showroom;

namespace Orvo.Tests.Game.Garage;

/// <summary>What the car shop offers and at which price, and the care that a car needs afterwards.</summary>
public sealed class CarShopTests : FreshGame
{
    private static readonly EconomyTables Economy = OrvoSettings.Economy;

    public CarShopTests()
    {
        // The order of Models matters as well as the prices, since it settles the order of cars
        // that cost the same.
        Catalogue.Now.Models = [.. Economy.Cars.Select(static car => car.Id)];
        Catalogue.Now.Cars = Economy.Cars.ToDictionary(static car => car.Id, static car => new CarServerInfo(car.GL, car.SL));
    }

    [Fact]
    public void Each_filter_shows_its_own_cars_and_every_car_has_one()
    {
        var shelf = ShopShelf.Fill();
        AssertShows(CarFilterType.Gold, static offer => offer.Pack is null && Economy.Car(offer.Id)!.GL > 0);
        AssertShows(CarFilterType.Silver, static offer => offer.Pack is null && Economy.Car(offer.Id)!.SL > 0);
        AssertShows(CarFilterType.Season, static offer => offer.Pack is { group: CarPackData.CarPackGroup.BattlePass });
        AssertShows(CarFilterType.Event, static offer => offer.Pack is { group: CarPackData.CarPackGroup.Event });
        // An offer can stand under more than one filter: a pack with existOnTuning is here and
        // also under the filter of its group.
        AssertShows(CarFilterType.Bundles, static offer => offer.Bundle is not null || offer.Pack is { existOnTuning: true });
        AssertShows(CarFilterType.Unique, static offer => offer.Pack?.group is CarPackData.CarPackGroup.ClubMembership or CarPackData.CarPackGroup.DailyReward
            or CarPackData.CarPackGroup.TotalDonate or CarPackData.CarPackGroup.Clan or CarPackData.CarPackGroup.RouletteNew);
        // An offer without a filter would be on the shelf but could not be found under any
        // heading.
        Assert.All(shelf, static offer => Assert.NotEmpty(offer.Filters));

        void AssertShows(CarFilterType filter, Func<ShopOffer, bool> belongs)
        {
            var shown = shelf.Where(offer => offer.Filters.Contains(filter)).Select(static offer => offer.Id).ToArray();
            // An empty filter would equal an empty expectation, so it is refused before the two
            // lists are compared, order included.
            Assert.NotEmpty(shown);
            Assert.Equal(shelf.Where(belongs).Select(static offer => offer.Id), shown);
        }
    }

    /// <summary>Gold stands for a million of silver, and cars at one price keep the server's order.</summary>
    [Fact]
    public void Models_stand_by_their_price()
    {
        Catalogue.Now.Models = ["TOKARI_SARN", "VESSARI_FOLGA", "LUNEV_STEPA", "HALVREN_PIM", "TOKARI_POKKO"];
        // One gold counts as 1,000,000, so that car stands after the two at 900,000 and before the
        // one at 1,500,000. The two equal ones keep their order from Models.
        Catalogue.Now.Cars = new Dictionary<string, CarServerInfo>
        {
            ["TOKARI_SARN"] = new(0, 1_500_000),
            ["VESSARI_FOLGA"] = new(1, 0),
            ["LUNEV_STEPA"] = new(0, 900_000),
            ["HALVREN_PIM"] = new(0, 900_000),
            ["TOKARI_POKKO"] = new(0, 5),
        };
        Assert.Equal(["TOKARI_POKKO", "LUNEV_STEPA", "HALVREN_PIM", "VESSARI_FOLGA", "TOKARI_SARN"],
            ShopShelf.Fill().Where(static offer => offer.Pack is null).Select(static offer => offer.Id));
    }

    /// <summary>A temporary offer takes the place of the usual one until its time is up.</summary>
    [Fact]
    public void A_temporary_offer_tells_when_it_ends()
    {
        var end = DateTime.UtcNow.AddHours(12);
        // The usual offer has to be read before the temporary pack is set, because afterwards the
        // shelf shows the other one in its place.
        var usual = Single(offer => offer.Bundle?.changeData.changeType == ChangeType.DemoRace);
        Catalogue.Now.ChangingPacks = [new ChangeCarPackData { changeType = ChangeType.DemoRace, changeId = 1, expirationDate = end }];
        var passing = Single(static offer => offer.Passing is not null);
        Assert.Equal((null, end, usual.Model), (usual.Passing, passing.Passing!.expirationDate, passing.Model));
        Assert.True(passing.Cents < usual.Cents);
        // The struck-out price of the temporary offer is what the usual one costs now, not a
        // figure worked out from a discount.
        Assert.Equal($"<s>{ShopPrice.Of(usual).Now}</s>", ShopPrice.Of(passing).Before);

        static ShopOffer Single(Func<ShopOffer, bool> isMeant) => Assert.Single(ShopShelf.Fill(), offer => isMeant(offer));
    }

    [Fact]
    public void A_garage_opens_its_showroom_though_the_last_one_was_left_from_there()
    {
        for (var visit = 0; visit < 2; visit++)
        {
            var own = new SceneObject("Garage");
            new SceneObject("Halls").Add<GarageReferences>(halls => (halls.Garage, halls.MakeShowRoom) = (own, static _ => Array.Empty<object>()));
            var cars = new SceneObject("Cars").Add<CarManager>();
            cars.EnterShowRoom();
            Play(3);
            Assert.False(own.Active);
            // The garage goes away without the showroom being left. The second round then has to
            // open its own with new objects, in spite of anything the first has left behind.
            cars.Object.Destroy();
            Play();
        }
    }

    /// <summary>
    /// The price given is the lowered one, and the earlier price is worked back from it: 199 / (1 -
    /// 0.5) = 398. At a discount of 100 that division has no answer, so no earlier price is shown.
    /// </summary>
    [Theory]
    [InlineData(199, 0, "$1.99", null)]
    [InlineData(199, 50, "$1.99", "<s>$3.98</s>")]
    [InlineData(1000, 100, "$10.00", null)]
    public void A_lowered_price_tells_the_one_before(int cents, int discount, string now, string? before) =>
        Assert.Equal(new ShopPrice(now, before), ShopPrice.OfMoney(cents, discount));

    /// <summary>
    /// Two characters are too few and nine too many. The text with a line break at its end is tried
    /// because a pattern closed with $ would let that through in .NET.
    /// </summary>
    [Theory]
    [InlineData("ab", "plateLenghtError")]
    [InlineData("abcdefghi", "plateLenghtError")]
    [InlineData("ab-1", "plateSymbolsError")]
    [InlineData("номер", "plateSymbolsError")]
    [InlineData("abc\n", "plateSymbolsError")]
    [InlineData("abc123", null)]
    public void A_plate_has_a_few_latin_letters_and_digits(string text, string? fault) => Assert.Equal(fault, CarManager.CheckPlate(text));

    /// <summary>
    /// Damage is measured against 20, so 7.5 leaves 1 - 7.5 / 20 = 0.625 of the bar, and the text
    /// cuts it to 7%. A condition fills the bar directly and is bad up to and including 30.
    /// </summary>
    [Theory]
    [InlineData(0.7f, true, "", 0.965f, false)]
    [InlineData(7.5f, true, "A - 7%", 0.625f, true)]
    [InlineData(30, false, "30%", 0.3f, true)]
    [InlineData(31, false, "31%", 0.31f, false)]
    public void Wear_is_red_when_it_is_bad(float value, bool isDamage, string text, float bar, bool isBad)
    {
        var level = DamageSlider.Make("oil", "");
        Canvas.Create("Test").Holds(level);
        level.SetValue(value, isDamage);
        // The bar is read only after three seconds, when it has had time to reach its value.
        PlaySeconds(3);
        var slider = level.Object.FirstInChildren<Progress>()!;
        Assert.Equal(text, level.Object.GetInChildren<Label>().Single(static label => label.Object.Name == "damageProcent").Text);
        // The worst damage, 20 %, empties the bar.
        Assert.Equal((bar, isBad ? Theme.Bad : Theme.Good), (MathF.Round(slider.Value, 3), slider.Color));
    }

    /// <summary>One advert a day for each service; the day counts from the last advert.</summary>
    [Theory]
    [InlineData(25, 1, 1, true, true)]
    [InlineData(23, 1, 0, false, true)]
    [InlineData(23, 1, 1, false, false)]
    public void An_advert_pays_once_a_day(int hoursAgo, int oil, int tires, bool oilIsFree, bool tiresAreFree)
    {
        // The first number marks an advert used for oil, the second one for tires. After 25 hours
        // both marks no longer count; after 23 only the service marked 1 is refused.
        Bonuses.Now.VideoCars = new CarRewardedVideoData { carLastDate = IsoDate.Write(DateTime.UtcNow.AddHours(-hoursAgo)), repairedType = [oil, tires] };
        Assert.Equal((oilIsFree, tiresAreFree),
            (CarManager.CanChangeOilOrTiresAdsForType(CarService.Oil), CarManager.CanChangeOilOrTiresAdsForType(CarService.Tires)));
    }
}
