using System.Net;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The player's own cars in his garage: how he changes them, their image in the floor, and wheels that the server refuses.</summary>
public sealed class OwnCarTests : WholeGame
{
    private readonly CarManager cars;

    public OwnCarTests()
    {
        Own("one", "HALVREN_PIM");
        Own("broken", "NOBODY_MADE_THIS");
        cars = CarManager.Create(new SceneObject("Stage").Transform);
        Until(() => cars.currentCarInstanceId == "one");
    }

    public override void Dispose()
    {
        base.Dispose();
        OnlineServices.Backend = null!;
    }

    /// <summary>A car that cannot be put together is no reason to lose the one that stands there.</summary>
    [Fact]
    public void A_broken_car_changes_nothing_and_the_next_one_can_be_chosen()
    {
        Expect("NOBODY_MADE_THIS");
        var old = cars.currentCarInstance;
        var attempt = cars.CreateCar(CarPark.Now.Cars["broken"]);
        Until(() => attempt.IsCompleted);
        Assert.Equal(("one", old, 0), (cars.currentCarInstanceId, cars.currentCarInstance, CarManager.currentCarIndex));

        Own("two", "HALVREN_PIM");
        cars.SetCar(2);
        Until(() => cars.currentCarInstanceId == "two");
        Assert.True(old!.IsDestroyed);
        Assert.Equal((2, CarPark.Now.Cars["two"]), (CarManager.currentCarIndex, CarPark.Now.Current));
    }

    /// <param name="way">The screens that the player has opened, one from the other.</param>
    /// <param name="presents">How many presents he has still to unpack.</param>
    [Theory]
    [InlineData(new[] { ScreenId.ClubMembership }, 0, true, ScreenId.Main)]
    [InlineData(new[] { ScreenId.Paint, ScreenId.ClubMembership }, 0, false, ScreenId.Paint)]
    [InlineData(new[] { ScreenId.Paint }, 0, false, ScreenId.Paint)]
    [InlineData(new[] { ScreenId.Friends, ScreenId.Gifts }, 0, true, ScreenId.Friends)]
    [InlineData(new[] { ScreenId.Friends, ScreenId.Gifts }, 1, true, ScreenId.Gifts)]
    public void A_new_car_is_shown_unless_the_old_one_is_being_changed_and_leads_back_to_other_presents(int[] way, int presents, bool isShown, int lands)
    {
        OnlineServices.Backend = new BackendClient(Task.FromResult(new Uri("http://nobody.example")), new NoToAll());
        new SceneObject("Backend").Add<PlayfabController>();
        Identity.SignIn("ANN");
        Own("one", "HALVREN_PIM");
        Own("new", "HALVREN_PIM");
        LocalizationService.Instance.Localization = "English";
        AnimationManager.Create();
        var screens = UiController.Create();
        Play(0.1);
        foreach (var screen in way) screens.SwitchScreen(screen);
        Play(1);
        Social.Now.Gifts = [.. Enumerable.Range(0, presents).Select(static _ => new GiftData { senderId = "BOB", recipientId = "ANN", giftId = "donategold_0" })];

        var taken = cars.AddCarAfterPurchase("new", "HALVREN_PIM", pack: null);
        Until(() => taken.IsCompleted);
        Play(0.1);
        Assert.Equal((lands, isShown ? "new" : "one", !isShown),
            (screens.currentScreenID, cars.currentCarInstanceId, Eyes.See("Your new car waits in \"My cars\"")));
    }

    /// <summary>The reflection in the floor is a car of its own. It shows the same parts, and its wheels stand at the same angles.</summary>
    [Fact]
    public void The_mirrored_car_wears_what_the_real_one_wears()
    {
        cars.Set(Alignment.FrontCamber, 0.9f);
        cars.currentCarSkin!.ReplaceOnePart(TunningType.splr, 2);
        var all = cars.currentCarInstance!.Object.GetInChildren<CarSkin>(hidden: true);
        // Place 7 is the spoiler's.
        Until(() => all.All(static car => car.Look.Parts[7] == 2));
        // The car itself, the one that casts its shadow, and the mirrored one.
        Assert.Equal([0.9f, 0.9f, 0.9f], all.Select(static car => car.Look.Front.Stance.Camber));
        Assert.Equal(0.9f, WheelFitment.Get("one", WheelFitment.FrontCamber, 0));
        Assert.Equal(0, WheelFitment.Get("two", WheelFitment.FrontCamber, 0));
    }

    /// <summary>Something else may lead the player away while his new wheels are paid for. He may be back before the answer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Refused_wheels_come_off_when_the_player_leaves_them(bool isBackBefore)
    {
        var answer = new TaskCompletionSource();
        var server = new LateRefusal(answer.Task);
        OnlineServices.Backend = new BackendClient(Task.FromResult(new Uri("http://nobody.example")), server);
        CarPark.Now.Extensions.Add(GarageExtension.BalancingStand);
        var screens = UiController.Create();
        ConfirmationController.Create();
        Play(0.1);
        screens.SwitchScreen(ScreenId.WheelsWorkshop);
        var car = cars.currentCarSkin!;
        var own = car.Look;
        Scenes.All<Slider>(hidden: true).Single(static slider => slider.Object.Name == "height").Value = 1;
        Assert.Equal(1, car.Look.Front.Height);
        Press("applyButton");
        Press("yesButton");
        Until(() => server.IsAskedForWheels);

        screens.SwitchScreen(ScreenId.Tuning);
        Assert.Equal(1, car.Look.Front.Height);
        if (isBackBefore) screens.SwitchScreen(ScreenId.WheelsWorkshop);
        answer.SetResult();
        Play(1);
        screens.SwitchScreen(ScreenId.Main);
        Assert.Equal(own, car.Look);

        static void Press(string name)
        {
            Button? button = null;
            Until(() => (button = Scenes.All<Button>().FirstOrDefault(shown => shown.Object.Name == name)) is not null);
            button!.Click();
        }
    }

    private static void Own(string id, string model)
    {
        CarPark.Now.Cars[id] = new CarInfo { carId = id, carName = model };
        CarPark.Now.Tuning[id] = new CarInstanceTuning();
    }

    /// <summary>A server that lets players wait, and then says no.</summary>
    private sealed class LateRefusal(Task until) : HttpMessageHandler
    {
        public bool IsAskedForWheels { get; private set; }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            IsAskedForWheels |= (await request.Content!.ReadAsStringAsync(cancel)).Contains("setWheels");
            await until.WaitAsync(cancel);
            return new HttpResponseMessage(HttpStatusCode.OK)
            {
                Content = new StringContent(ContractJson.Write(new ScriptResult { Response = new ServerResponse { e = "No." } })),
            };
        }
    }

    /// <summary>A server that tells nothing about any car.</summary>
    private sealed class NoToAll : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel) =>
            Task.FromResult(new HttpResponseMessage(HttpStatusCode.Conflict)
            {
                Content = new StringContent(ContractJson.Write(new BackendError { Error = BackendErrorCode.Refused, ErrorMessage = "No." })),
            });
    }
}
