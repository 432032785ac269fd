/*
 * Checks how tuning is tried on, paid for, refused and dropped in the garage. Most tests start
 * with Enter, which signs in, buys a car on the server and gives a CarSkin that wears it; they
 * then click a TuningChoice through Take and compare the purse, Worn and the car's look. Replies
 * set in backend.Answer stand for refusals, and backend.Loses for a line that breaks. The tests of
 * the paint locks and of the wheels bill need no car and work on PaintTypeChanger and WheelsBill
 * directly.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Garage.Wheels;
using Orvo.Tests.Game.Account;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Garage;

/// <summary>Buying what the car tries on, with the real server.</summary>
public sealed class TuningTests : SignInWorld
{
    private const string Model = "HALVREN_PIM";
    /// <summary>
    /// The wheels that the bill is compared against; the tests vary one property at a time with a
    /// copy, so whatever the bill then reports comes from that property.
    /// </summary>
    private static readonly AxleWheels Stock = new() { Paint = new Coat(Color.White), LabelColor = Color.White, Radius = 1, Height = 0.5f, Width = 0.5f };

    public TuningTests()
    {
        // There are two paints because the tests switch between kinds 0 and 1.
        Assets.Add("CarPainting/CarPaintManager", static () => new CarPaintManager { allConfigs = [Paint(), Paint()] });
        SampleCar.Register(Model);
    }

    private static CarPaintConfig Paint() => new() { localizationKey = "Gloss", materialTemplate = new Material("Brenk/CarShaders/CarPaint") };

    /// <summary>
    /// Looked up again at each use, so an assertion sees the tuning as it is then, after a purchase
    /// or a restart. It needs a current car, so Enter has to come first.
    /// </summary>
    private static CarInstanceTuning Worn => CarPark.Now.Tuning[CarPark.Now.Current!.carId];

    [Fact]
    public void A_part_whose_fitting_is_refused_is_paid_once_and_one_too_expensive_not_at_all()
    {
        var car = Enter();
        var bumper = ShopParts.OfCar(TunningType.bFront, Model)[1];
        // Exactly the price of one bumper, so the purse is at 0 after the purchase and a second
        // charge could not be covered.
        Purse.Now.Silver = bumper.Price.amount;

        // Only the fitting is refused. Other requests get null here, and the purchase before it
        // still goes through.
        backend.Answer = static name => name.StartsWith("tune/setBodyPart") ? new ScriptResult { Response = new ServerResponse { e = "no" } } : null;
        Take(new PartChoice(car, bumper));
        // The money is gone and the part is owned, but the car does not wear it.
        Assert.Equal((0, true, null), (Purse.Now.Silver, bumper.IsOwned, Worn.bodyFront));
        Assert.Null(UiController.instance!.Choice);

        // The part is the player's already, so fitting it costs nothing. For the next one he has no silver.
        backend.Answer = static _ => null;
        Take(new PartChoice(car, bumper));
        Assert.Equal((0, bumper.Instance), (Purse.Now.Silver, Worn.bodyFront));
        Assert.True(UiController.instance!.Choice!.IsWorn);
        Take(new PartChoice(car, ShopParts.OfCar(TunningType.bFront, Model)[2]), canPay: false);
        Assert.Equal((0, bumper.Instance), (Purse.Now.Silver, Worn.bodyFront));

        Restart();
        Assert.Equal(bumper.Instance, Worn.bodyFront);
    }

    [Fact]
    public void A_part_that_is_too_expensive_stays_on_trial_and_a_refused_one_comes_off()
    {
        var car = Enter();
        // The look and the balance are noted before anything is tried on, to compare with after
        // the refusal.
        var (worn, silver) = (car.Look.Texture.Picture, SilverOnServer());
        var picture = ShopParts.Shared(TunningType.tex, 0, 1);
        var offer = UiController.instance!.donateOfferPanel;

        Purse.Now.Silver = picture.Price.amount - 1;
        Take(new DecalChoice(car, picture, DecalLayer.Texture), canPay: false);
        Assert.True(offer.Object.Active);
        // Too little silver leaves the picture on the car, so the player can still take it once he
        // has paid for more.
        Assert.Equal(picture.PictureOn(Model), car.Look.Texture.Picture);

        Purse.Now.Silver = silver;
        Purse.Now.Tell();
        // This time the purchase itself is refused, not the fitting, so the part must not become
        // the player's.
        backend.Answer = static name => name == BackendRoutes.Purchase ? Account.Line.Failure(BackendErrorCode.Refused) : null;
        // The picture is still the current choice from the first attempt, so it is applied without
        // being clicked again, as Take would do.
        UiController.instance!.ApplyTunning();
        PlayUntil(static () => !UiController.instance!.IsTaking);
        Assert.Equal((worn, silver, false), (car.Look.Texture.Picture, Purse.Now.Silver, picture.IsOwned));
        Assert.False(offer.Object.Active);
    }

    /// <summary>The screens of paint and neon offer nothing else to choose, so without their choice they would be empty.</summary>
    [Theory]
    [InlineData(ScreenId.Paint)]
    [InlineData(ScreenId.Neon)]
    public void A_colour_that_was_refused_can_be_bought_again_until_the_player_leaves(int screen)
    {
        var car = Enter();
        // The look is kept from before the choice is clicked, since leaving the screen has to
        // bring back this one.
        var (own, screens) = (car.Look, UiController.instance!);
        screens.SwitchScreen(screen);
        TuningChoice choice = screen == ScreenId.Paint ? new PaintChoice(car) : new NeonChoice(car);
        CarPark.Now.Extensions.Add(GarageExtension.SkeinOfNeon);
        (Purse.Now.Silver, Purse.Now.Gold) = (100_000, 1000);
        screens.ClickOnTunningItem(choice);
        ((IColored)choice).Recolor(new Color(0, 0, 1), null);
        var tried = car.Look;
        // The prefix covers the requests of both paint and neon, so one reply serves both cases.
        backend.Answer = static name => name.StartsWith("tune/") ? new ScriptResult { Response = new ServerResponse { e = "no" } } : null;
        Take(choice);
        // Unlike a refused part, a refused colour stays on the car and remains the current choice,
        // ready for another attempt.
        Assert.Equal((choice, tried), (screens.Choice, car.Look));
        screens.SwitchScreen(ScreenId.Main);
        Assert.Equal((null, own), (screens.Choice, car.Look));
    }

    [Fact]
    public void A_part_on_trial_is_still_on_the_car_after_a_look_into_the_shop()
    {
        var car = Enter();
        var screens = UiController.instance!;
        var picture = ShopParts.Shared(TunningType.tex, 0, 1);
        screens.SwitchScreen(ScreenId.Paint);
        screens.ClickOnTunningItem(new DecalChoice(car, picture, DecalLayer.Texture));
        // Opening the shop does not count as leaving the paint screen, so the trial has to outlast
        // it.
        screens.SwitchScreen(ScreenId.Shop);
        Play(2);
        // The first step back leads from the shop to the paint screen, with the picture still on.
        // The second one leaves the paint screen, and only that drops the choice.
        screens.BackButtonClick();
        Assert.Equal((ScreenId.Paint, true, picture.PictureOn(Model)), (screens.currentScreenID, screens.backButton.Running, car.Look.Texture.Picture));
        screens.BackButtonClick();
        Assert.Null(screens.Choice);
        Assert.NotEqual(picture.PictureOn(Model), car.Look.Texture.Picture);
    }

    /// <summary>The player pays for no part that did not come, and not again for one whose answer was lost.</summary>
    [Fact]
    public void A_line_that_breaks_while_wheels_are_bought_costs_only_what_was_bought()
    {
        var car = Enter();
        // The purse starts from the server's own number, so that the two can be compared at the
        // end.
        var silver = Purse.Now.Silver = SilverOnServer();
        var (first, second) = (ShopParts.Shared(TunningType.discs, 0, 1), ShopParts.Shared(TunningType.discs, 0, 2));
        // In the car's own paint, which costs nothing.
        var paint = Worn.discs!.front.paint!;
        var worn = Wearing(Stock with { Paint = new Coat(Color.Hex(paint.color!), paint.type) });
        var wanted = worn with { Front = worn.Front with { Rim = new Rim(0, 1) }, Rear = worn.Rear with { Rim = new Rim(0, 2) } };

        // The first rim is not owned when it is asked for, so its purchase passes. From then on
        // first.IsOwned is true, and the line breaks at the purchase of the second.
        backend.Loses = name => name == BackendRoutes.Purchase && first.IsOwned;
        Assert.False(Pay());
        // One rim is paid for and owned, the other neither, and no wheel is fitted, since the
        // payment as a whole failed.
        Assert.Equal((true, false, silver - first.Price.amount, null), (first.IsOwned, second.IsOwned, Purse.Now.Silver, Worn.discs?.front.id));

        backend.Loses = static _ => false;
        Assert.True(Pay());
        // The second attempt may take only the price of the second rim: the total is one price for
        // each, not two for the first.
        Assert.Equal(silver - first.Price.amount - second.Price.amount, Purse.Now.Silver);
        Assert.Equal((first.Instance, second.Instance), (Worn.discs!.front.id, Worn.discs.rear.id));
        // Would differ if the server had charged for something that the purse here does not know
        // of.
        Assert.Equal(Purse.Now.Silver, SilverOnServer());

        // A new bill is made for each attempt, from the same two looks. What was bought in the
        // attempt before is then the player's and costs nothing any more.
        bool Pay() => Answered(new WheelsBill(car.CarID, worn, wanted).Pay(car, wanted)).Success;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_screen_of_the_drive_type_closes_with_the_answer(bool isAllowed)
    {
        var car = Enter();
        // Exactly the price, so the purse ends at 0 when the change is allowed and at the full
        // price when it is refused.
        var price = Purse.Now.Gold = OrvoSettings.Instance.wheelTypeChangePrice;
        var screens = UiController.instance!;
        screens.SwitchScreen(ScreenId.Tuning);
        // The tuning screen is opened first, because that is the one to return to when this one
        // closes.
        screens.SwitchScreen(ScreenId.DriveType);
        // An allowed change carries the new tuning as JSON and the gold that was paid; a refused
        // one carries just an error. Both must close the screen.
        var answer = isAllowed ? new ServerResponse { s = true, d = ContractJson.Write(new CarInstanceTuning { WheelType = WheelType.AWD }), paid = new() { [Currency.GL] = price } }
            : new ServerResponse { e = "no" };
        backend.Answer = name => name.StartsWith("tune/setWheelType") ? new ScriptResult { Response = answer } : null;
        Take(new DriveChoice(car, WheelType.AWD));
        Assert.Equal((ScreenId.Tuning, isAllowed ? 0 : price, isAllowed), (screens.currentScreenID, Purse.Now.Gold, Worn.WheelType == WheelType.AWD));
        Assert.Equal(isAllowed, car.WheelType == WheelType.AWD);
    }

    [Theory]
    [InlineData(24, false)]
    [InlineData(25, true)]
    public void Pale_neon_has_to_be_earned(int level, bool isFree)
    {
        var car = Enter();
        // The experience asked for is that of level - 2, so 22 for level 24 and 23 for level 25.
        // The assertion on CareerLevel below proves that the offset is right.
        Passes.Now.Career = new Career { totalExperience = OrvoSettings.Economy.Career.GetTargetCP(level - 2) };
        Passes.Now.CareerLevels = OrvoSettings.Economy.Career;
        Assert.Equal((level, isFree), (Passes.Now.CareerLevel, new NeonChoice(car).SaturationLock is null));
    }

    [Fact]
    public void Leaving_the_screen_drops_the_choice()
    {
        var car = Enter();
        var screens = UiController.instance!;
        screens.SwitchScreen(ScreenId.Paint);
        screens.ClickOnTunningItem(new PaintChoice(car));
        ((IColored)screens.Choice!).Recolor(new Color(0, 0, 1), 1);
        Assert.Equal((new Color(0, 0, 1), 1), (car.Look.Paint.Color, car.Look.Paint.Kind));
        screens.BackButtonClick();
        // Kind 0 and a colour other than the blue show that the car's own paint is back, not just
        // that the choice is gone.
        Assert.Equal((null, 0), (screens.Choice, car.Look.Paint.Kind));
        Assert.NotEqual(new Color(0, 0, 1), car.Look.Paint.Color);
    }

    [Fact]
    public void A_paint_loses_its_lock_with_the_tool_or_the_membership_that_it_waited_for()
    {
        var (tool, club) = (Paint(), Paint());
        // Each paint waits for something different, so the count falls from 2 to 1 with the tool
        // and to 0 with the membership.
        tool.isEquipmentRequired = club.isPremium = true;
        // The catalogue is read once for all tests.
        var usual = CarPaintManager.Instance.allConfigs;
        CarPaintManager.Instance.allConfigs = [tool, club];
        try
        {
            var types = PaintTypeChanger.Make(CarPaintConfig.PaintingPlace.body, static _ => { });
            Assert.Equal(2, Locked(types));
            CarPark.Now.Extensions.Add(tool.requaredGarageExtension);
            Assert.Equal(1, Locked(types));
            Passes.Now.Membership = new ClubMembershipStatus { status = true };
            Assert.Equal(0, Locked(types));
        }
        finally
        {
            // Put back even when an assertion fails, or later tests would find the two locked
            // paints.
            CarPaintManager.Instance.allConfigs = usual;
        }

        static int Locked(PaintTypeChanger types)
        {
            // Shown again before each count, so that the labels reflect the extensions and the
            // membership of that moment.
            types.Show(0);
            // The sprite is a lock.
            return types.Object.GetInChildren<Label>(hidden: true).Count(static label => label.Text.Contains("<sprite=15>"));
        }
    }

    [Fact]
    public void The_wheels_bill_counts_new_things_once_and_each_sprayed_axle()
    {
        var rims = ShopParts.Shared(TunningType.discs, 1, 2);
        var paint = OrvoSettings.Economy.Services.Paints;
        // The stock look is what the car wears in all the checks below; the rim is the same one
        // for both axles.
        var (worn, both) = (Wearing(Stock), Stock with { Rim = new Rim(1, 2) });
        Check(worn, changes: false, 0);
        // Two axles with the same rim need one purchase: the total holds its price once and Parts
        // lists it once.
        Check(Wearing(both), changes: true, rims.Price.amount, rims);
        // Spraying is charged per axle at the price of its own paint, so a gloss and a matte axle
        // cost the sum of both.
        Check(worn with { Front = Stock with { Paint = new Coat(Color.Black, 1) }, Rear = Stock with { Paint = new Coat(Color.Black) } }, changes: true,
            paint[PaintType.Gloss].Rims + paint[PaintType.Matte].Rims);
        // Height and radius make a change that has to be saved, but they cost nothing.
        Check(worn with { Front = Stock with { Height = 1, Radius = 3 } }, changes: true, 0);
        // Only plain smoke has a colour.
        Check(worn with { Smoke = new Coat(Color.Black) }, changes: true, 0);
        Assert.Equal(LockedBy.Club, new WheelsBill("own", worn, worn with { Smoke = new Coat(Color.White, WheelsBill.PlainSmoke) }).Lock?.By);
        // A colour that the server writes the same way is no other one.
        Check(worn with { Front = Stock with { Paint = Stock.Paint with { Color = Stock.Paint.Color * 1.0001f } } }, changes: true, 0);
        // An owned rim is still a change to the look, yet it leaves both the total and Parts.
        Inventory.Now.Parts[rims.Id] = "mine";
        Check(worn with { Front = both }, changes: true, 0);

        // The lock is tied to this one car id, and the rim is owned by now, so the lock reported
        // can only come from the car.
        Locks.Register(LockedBy.Club, static item => item == "club car" ? new ItemLock(LockedBy.Club) : null);
        Assert.Equal(LockedBy.Club, new WheelsBill("club car", worn, worn with { Front = both }).Lock?.By);

        // Without parts in the call, the bill must list none. The bill is only drawn up here and
        // not paid, so the checks do not affect one another.
        void Check(CarLook tried, bool changes, int silver, params ShopPart[] parts)
        {
            var bill = new WheelsBill("own", worn, tried);
            Assert.Equal((changes, silver), (bill.HasChanges, bill.Total.Sum(static price => price.amount)));
            Assert.Equal(parts, bill.Parts);
        }
    }

    private static CarLook Wearing(AxleWheels wheels) => CarLook.Stock(Model) with { Front = wheels, Rear = wheels };

    /// <summary>The silver that the server knows of.</summary>
    private static int SilverOnServer() => Answered(ServerApi.User.GetUserVirtualCurrency()).Needed[0];

    /// <summary>Tries a part on and takes it. The server is asked only for what the player can pay.</summary>
    private static void Take(TuningChoice choice, bool canPay = true)
    {
        var screens = UiController.instance!;
        screens.ClickOnTunningItem(choice);
        screens.ApplyTunning();
        // A payment needs frames to finish. Without enough silver, IsTaking must be false straight
        // after ApplyTunning, before any frame is played.
        if (canPay) PlayUntil(() => !screens.IsTaking);
        else Assert.False(screens.IsTaking);
    }

    [Fact]
    public void A_marker_over_the_car_tells_of_new_parts_until_each_was_looked_at()
    {
        Enter();
        CarManager.Create(new SceneObject("Stage").Transform).currentCar = CarPark.Now.Current;
        // One part belongs to the model alone and one is shared by all cars, as the marker has to
        // notice both sorts.
        foreach (var part in (ShopPart[])[ShopParts.OfCar(TunningType.splr, Model)[1], ShopParts.Shared(TunningType.discs, 1, 2)])
        {
            var marker = PositionFollowing.Make("", static () => { });
            var badge = marker.Object.Find("new")!;
            marker.TunningType = part.Kind;
            Assert.False(IsMarked());
            part.Item.newItem = true;
            Assert.True(IsMarked());
            part.MarkSeen();
            Assert.False(IsMarked());
            part.Item.newItem = false;

            // The badge is read right after CheckNewTuning, so each answer reflects the flag as it
            // was just set.
            bool IsMarked()
            {
                marker.CheckNewTuning();
                return badge.Active;
            }
        }
    }

    /// <summary>A newcomer with his first car stands in his garage. The car has no body, but wears what it is given.</summary>
    private CarSkin Enter()
    {
        SignIn();
        var id = Answered(ServerApi.Cars.BuyCar(Model, Currency.SL)).Needed;
        // The server has given the id; this routine then brings the car into the garage here.
        // Frames are played until it is done, because Worn and CarLook.Own look the car up there.
        var added = Client.AddUserCarRoutine(id, Model, newCar: true);
        PlayUntil(() => added.IsCompleted);
        UiController.Create();
        Play(2);
        var car = new SceneObject("Car").Add<CarSkin>();
        car.CarID = id;
        car.Wear(CarLook.Own(id));
        return car;
    }
}
