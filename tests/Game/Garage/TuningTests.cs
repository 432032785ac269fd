using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Garage.Wheels;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Garage;

/// <summary>Buying what the car tries on, with the real server.</summary>
public sealed class TuningTests : SignInWorld
{
    private const string Model = "HALVREN_PIM";
    private static readonly AxleWheels Stock = new(0, 0, 0, Color.White, 0, 0, Color.White, 1, 0.5f, 0.5f);
    private static readonly WheelSet Wheels = new(Stock, Stock, 0, Color.White);

    public TuningTests() =>
        Assets.Add("CarPainting/CarPaintManager", static () => new CarPaintManager { allConfigs = [new CarPaintConfig(), new CarPaintConfig()] });

    private static CarInstanceTuning Worn => CarPark.Now.Tuning[CarPark.Now.Current!.carId];

    [Fact]
    public void A_part_is_paid_once_and_a_refused_one_not_at_all()
    {
        var car = Enter();
        var bumper = ShopParts.OfCar(TunningType.bFront, Model)[1];
        Purse.Now.Silver = bumper.Price.amount;

        backend.Answer = static name => name.StartsWith("tune/setBodyPart") ? new ScriptResult { Response = new ServerResponse { e = "no" } } : null;
        Take(new PartChoice(car, bumper));
        Assert.Equal((0, true, null), (Purse.Now.Silver, bumper.IsOwned, Worn.bodyFront));
        Assert.Null(UiController.instance!.Choice);

        // It is the player's already: fitting it costs nothing, and one coin too few is enough.
        backend.Answer = static _ => null;
        Take(new PartChoice(car, bumper));
        Assert.Equal((0, bumper.Instance), (Purse.Now.Silver, Worn.bodyFront));
        Assert.True(UiController.instance!.Choice!.IsWorn);
        Take(new PartChoice(car, ShopParts.OfCar(TunningType.bFront, Model)[2]), answer: false);
        Assert.Equal((0, bumper.Instance), (Purse.Now.Silver, Worn.bodyFront));

        Restart();
        Assert.Equal(bumper.Instance, Worn.bodyFront);
    }

    [Fact]
    public void Leaving_the_screen_leaves_the_choice()
    {
        var car = Enter();
        var screens = UiController.instance!;
        screens.SwitchScreen(ScreenId.Paint);
        screens.ClickOnTunningItem(new PaintChoice(car));
        ((IColored)screens.Choice!).Recolor(new Color(0, 0, 1), 1);
        Assert.Equal((new Color(0, 0, 1), 1), (car.BodyC, car.BodyPaintType));
        screens.BackButtonClick();
        Assert.Equal((null, 0), (screens.Choice, car.BodyPaintType));
        Assert.NotEqual(new Color(0, 0, 1), car.BodyC);
    }

    [Fact]
    public void The_wheels_bill_counts_new_things_once_and_each_sprayed_axle()
    {
        var config = new CarConfig();
        var rims = ShopParts.Shared(TunningType.discs, 1, 2);
        var paint = OrvoSettings.Economy.Services.RimsPaint;
        var both = Stock with { Group = 1, Rims = 2 };
        Check(Wheels, changes: false, 0);
        Check(new WheelSet(both, both, 0, Color.White), changes: true, rims.Price.amount, rims);
        var black = Stock with { Color = Color.Black };
        Check(new WheelSet(black with { Paint = 1 }, black, 0, Color.White), changes: true, paint[0] + paint[1]);
        Check(new WheelSet(Stock with { Height = 1, Radius = 3 }, Stock, 0, Color.White), changes: true, 0);
        // Only plain smoke has a colour.
        Check(Wheels with { SmokeColor = Color.Black }, changes: true, 0);
        Assert.Equal(LockedBy.Club, new WheelsBill(Wheels, Wheels with { Smoke = WheelSet.PlainSmoke }, config).Lock?.By);
        Inventory.Now.Parts[rims.Id] = "mine";
        Check(new WheelSet(both, Stock, 0, Color.White), changes: true, 0);

        void Check(WheelSet tried, bool changes, int silver, params ShopPart[] parts)
        {
            var bill = new WheelsBill(Wheels, tried, config);
            Assert.Equal((changes, silver), (bill.HasChanges, bill.Total.Sum(static price => price.amount)));
            Assert.Equal(parts, bill.Parts);
        }
    }

    private static void Take(TuningChoice choice, bool answer = true)
    {
        var screens = UiController.instance!;
        screens.ClickOnTunningItem(choice);
        screens.ApplyTunning();
        if (answer) PlayUntil(() => !screens.IsTaking);
        else Assert.False(screens.IsTaking);
    }

    /// <summary>A newcomer with his first car stands in his garage. The car has no body, but wears what it is given.</summary>
    private CarSkin Enter()
    {
        SignIn();
        var id = Answered(ServerApi.Cars.BuyCar(Model, Currency.SL)).Needed;
        var added = Client.AddUserCarRoutine(id, Model, newCar: true);
        PlayUntil(() => added.IsCompleted);
        UiController.Create();
        Play(2);
        var car = new SceneObject("Car").Add<CarSkin>();
        (car.CarID, car.CarName) = (id, Model);
        return car;
    }
}
