/*
 * Checks what renewing oil and tyres costs, how it is paid and when it is offered. The first test
 * buys a car on the server, wears it down there and in the garage, and lets CarManager work out
 * totalPrice. RepairAll then runs twice, with one silver too few and with enough, and the purse is
 * held against SilverOnServer. The second test puts wear into a bare CarInfo and reads IsAllWorn.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Widgets;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Garage;

/// <summary>Oil and tyres, with the real server.</summary>
public sealed class ServiceTests : SignInWorld
{
    private const string Model = "HALVREN_PIM";

    [Fact]
    public void All_that_is_worn_is_renewed_for_the_price_shown_and_for_nothing_less()
    {
        SignIn();
        var id = Answered(ServerApi.Cars.BuyCar(Model, Currency.SL)).Needed;
        var added = Client.AddUserCarRoutine(id, Model, newCar: true);
        PlayUntil(() => added.IsCompleted);
        Assert.True(Answered(ServerApi.Cars.ReduceOil(id, 0.4f)).Success);
        Assert.True(Answered(ServerApi.Cars.ReduceTires(id, 0.9f)).Success);
        // The same wear is written into the garage's own car by hand, because CarManager gets this
        // object as its current car.
        var car = CarPark.Now.Cars[id];
        (car.oil, car.tires) = (0.4f, 0.9f);
        UiController.Create();
        ConfirmationController.Create();
        // The car has no body here, whatever other tests have given to its model.
        car.carName = "BODILESS";
        Expect("There is no car \"BODILESS\"");
        var cars = CarManager.Create(new SceneObject("Stage").Transform);
        cars.currentCar = car;
        Play(2);

        var (silver, price) = (SilverOnServer(), cars.totalPrice);
        // One silver below the price must open the offer and send no repair request.
        Purse.Now.Silver = price - 1;
        cars.RepairAll();
        Play(2);
        Assert.True(UiController.instance!.donateOfferPanel.Object.Active);
        Assert.DoesNotContain(backend.Asked, static name => name.StartsWith("car/fix"));
        UiController.instance.donateOfferPanel.Hide();

        Purse.Now.Silver = silver;
        cars.RepairAll();
        Play(2);
        Assert.True(Eyes.See(NumberFormatter.NiceNumber(price)));
        Scenes.All<Button>().Single(static button => button.Object.Name == "yesButton").Click();
        PlayUntil(() => cars.totalPrice == 0);
        Play(2);
        Assert.Equal((silver - price, silver - price), (Purse.Now.Silver, SilverOnServer()));
    }

    /// <summary>
    /// Both 0.4 and 0.8 count as worn, while one value of 0.99 or 1 is enough to withhold the
    /// offer.
    /// </summary>
    [Theory]
    [InlineData(0.4f, 0.8f, true)]
    [InlineData(0.4f, 0.99f, false)]
    [InlineData(0.99f, 0.4f, false)]
    [InlineData(0.4f, 1, false)]
    public void Everything_is_renewed_at_once_only_when_nothing_is_nearly_new(float oil, float tires, bool isOffered)
    {
        var cars = CarManager.Create(new SceneObject("Stage").Transform);
        cars.currentCar = new CarInfo { oil = oil, tires = tires };
        Assert.Equal(isOffered, cars.IsAllWorn);
    }

    /// <summary>The silver that the server knows of.</summary>
    private static int SilverOnServer() => Answered(ServerApi.User.GetUserVirtualCurrency()).Needed[0];
}
