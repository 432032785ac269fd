/*
 * Plays the prize wheels and the strip of the day against the backend, and compares what the
 * client shows with the purse, the claimed slots and the inventory. Each test starts with Enter,
 * which loads the roulette scene, signs in and buys the gold that the spins cost. Some tests call
 * RouletteService.TrySpin directly, others click the buttons of the screen and play frames until
 * the result is there. Lost, late and failed answers are made with the backend's Loses, Hold and
 * Answer.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Roulettes;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Roulettes;

/// <summary>What the wheel gives and takes, with the real server.</summary>
public sealed class RouletteTests : SignInWorld
{
    /// <summary>
    /// Looked up anew at each use. It needs the roulettes to be loaded and at least one to be
    /// enabled, so read it only after Enter.
    /// </summary>
    private static RouletteConfig Wheel => Bonuses.Now.Roulettes!.GetEnabled().Last();

    [Fact]
    public void Every_prize_is_won_once_for_the_price_that_was_shown_and_is_there_at_once()
    {
        Enter();
        var (won, wheel) = (new HashSet<int>(), Wheel);
        // The price becomes null when no prize is left, and that ends the loop.
        while (RouletteService.PriceOf(wheel) is { } price)
        {
            Assert.Equal(100, RouletteService.ChancesOf(wheel).Sum(), 2f);
            var gold = Purse.Now.Gold;
            var reply = Answered(RouletteService.TrySpin(wheel));
            // Add returns false for a slot that was won before, so a repeated prize fails here.
            Assert.True(reply.Success && won.Add(reply.Data.slotId));
            // A prize can itself be gold. With a price of 100 and a prize of 30 GL the purse must
            // fall by 70, so the gold won is added back before comparing.
            var back = reply.Data.receivedRewards.Where(static reward => reward.Value == "GL").Sum(static reward => reward.Amount);
            Assert.Equal((price, gold - price + back), (reply.Data.price, Purse.Now.Gold));
        }
        // At the end each slot has been won, the list calls the wheel completed and no chance is
        // left over.
        Assert.Equal((wheel.slots.Count, true, 0), (won.Count, RoulettesList.IsCompleted(wheel), RouletteService.ChancesOf(wheel).Sum()));
        Assert.Contains("Any_discs_6_2", Inventory.Now.Parts.Keys);
        // The car waits for the garage.
        Assert.True(CarPark.Now.RequestToLoadCarPack);
        // An emptied wheel refuses another spin.
        Assert.False(Answered(RouletteService.TrySpin(wheel)).Success);
    }

    [Fact]
    public void Cars_won_at_every_wheel_are_all_in_the_garage()
    {
        Enter();
        var wheels = Bonuses.Now.Roulettes!.GetEnabled().ToArray();
        foreach (var wheel in wheels)
            while (RouletteService.PriceOf(wheel) is not null) Assert.True(Answered(RouletteService.TrySpin(wheel)).Success);
        // Won cars don't enter the car park while no CarManager exists. Adding one brings them in
        // and clears the request to load. The expected count rests on one car for each enabled
        // wheel.
        Assert.Empty(CarPark.Now.Cars);
        new SceneObject("Cars").Add<CarManager>();
        PlayUntil(() => CarPark.Now.Cars.Count == wheels.Length);
        Assert.False(CarPark.Now.RequestToLoadCarPack);
    }

    [Fact]
    public void A_spin_whose_answer_is_lost_brings_its_prize_with_the_next_try_and_is_paid_once()
    {
        Enter();
        // Gold and price are noted before the first try, because the last comparison must show a
        // single charge over both tries.
        var (gold, wheel, price) = (Purse.Now.Gold, Wheel, RouletteService.PriceOf(Wheel));
        backend.Loses = static asked => asked.StartsWith("roulette/spin", StringComparison.Ordinal);
        Assert.False(Answered(RouletteService.TrySpin(wheel)).Success);
        // To the client the lost spin hasn't happened: no gold is gone and no slot is claimed.
        Assert.Equal((gold, 0), (Purse.Now.Gold, RouletteService.ClaimedOf(wheel).Count));
        backend.Loses = static _ => false;
        // Meanwhile the balances are read from the server, which has already charged the spin.
        var read = Client.GetUserVirtualCurrency();
        PlayUntil(() => read.IsCompleted);
        var won = Answered(RouletteService.TrySpin(wheel)).Data;
        var back = won.receivedRewards.Where(static reward => reward.Value == "GL").Sum(static reward => reward.Amount);
        // The balance just read may already lack the price. Taking it off again at the second try
        // would leave the purse one price too low.
        Assert.Equal((price, gold - price + back), (won.price, Purse.Now.Gold));
        // The server knows of one claimed slot only, so the second try fetched the prize of the
        // first and didn't spin again. The try after that is a new spin and wins another slot.
        Assert.Equal([won.slotId], Answered(ServerApi.Roulette.GetUserData()).Data.rouletteInfos.Single().claimedIds!);
        Assert.NotEqual(won.slotId, Answered(RouletteService.TrySpin(wheel)).Data.slotId);
    }

    [Fact]
    public void The_wheel_turns_until_a_late_answer_comes_and_stands_still_on_what_it_names()
    {
        Enter();
        var screen = Kit.New<RouletteScreen>("Roulette").Fill();
        RouletteService.OpenRoulette(Wheel.id).ByItself();
        Canvas.Create("Roulette").Holds(screen);
        Play(5);
        var (gold, silver) = (Purse.Now.Gold, Purse.Now.Silver);
        // Answers wait for this task, so the test itself decides in which frame the spin gets its
        // result.
        var hold = new TaskCompletionSource();
        backend.Hold = hold.Task;
        var wheel = screen.Object.GetInChildren<PrizeWheel>().Single();
        screen.Object.GetInChildren<Button>().Single(static button => button.IsMain && button.Object.Name == "Spin").Click();
        PlayUntil(() => wheel.IsSpinning);
        var turned = 0;
        // An empty list of claimed slots means that the answer hasn't come. Until then the wheel
        // has to keep turning faster than 0.5.
        while (RouletteService.ClaimedOf(Wheel).Count == 0)
        {
            Play();
            // Frames are played in no real time, so a short sleep lets the answer arrive from
            // outside the frame loop.
            Thread.Sleep(2);
            Assert.True(wheel.IsSpinning && wheel.CurrentSpeed > 0.5f);
            // Only the hundredth turn releases the answer. The test must do it once, since a
            // second SetResult would throw.
            if (++turned == 100) hold.SetResult();
        }
        Assert.True(turned >= 100);
        PlayUntil(() => Eyes.See("You have won!"));
        var slot = RouletteService.ClaimedOf(Wheel).Single();
        // The server names a slot by its id and the wheel by its position, so the id is first
        // turned into an index.
        Assert.Equal(Wheel.slots.FindIndex(entry => entry.id == slot), wheel.SlotAtPointer);
        Assert.False(RouletteService.IsSpinning);

        // Wherever the wheel stops, the arrow keys reach every prize and the button in the middle.
        screen.Object.GetInChildren<Button>().Single(static button => button.Object.Name == "collect").Click();
        foreach (var roulette in Bonuses.Now.Roulettes!.GetEnabled())
        {
            RouletteService.OpenRoulette(roulette.id).ByItself();
            // Two rounds, so that each slot is stopped at twice.
            for (var stop = 0; stop < 2 * roulette.slots.Count; stop++)
            {
                wheel.StartSpin(2);
                // FinishImmediately needs a place to stop at, so LandOn comes first.
                wheel.LandOn(stop % roulette.slots.Count);
                Assert.True(wheel.FinishImmediately());
                Play(20);
                // The search for unreached buttons starts at a slot's button, the same one for
                // each resting place.
                Focus.Set(screen.Object.GetInChildren<Button>().Single(static button => button.Object.Name == "Slot 3"));
                Assert.Empty(Focus.Unreached());
            }
        }
    }

    [Fact]
    public void The_strip_of_the_day_stops_at_what_the_server_gives_and_shows_other_kinds_beside_it()
    {
        Enter();
        var screens = UiController.Create();
        Play(5);
        // The first question for the spin data fails, so the strip has to offer another try before
        // it can show anything.
        backend.Answer = static name => name.StartsWith("user/getSpinData", StringComparison.OrdinalIgnoreCase) ? Account.Line.Failure(BackendErrorCode.ServiceUnavailable) : null;
        screens.SwitchScreen(ScreenId.DailySpin);
        PlayUntil(static () => Scenes.Find("Try again", hidden: false) is not null);
        backend.Answer = static _ => null;
        Scenes.Find("Try again", hidden: false)!.Get<Button>()!.Click();
        PlayUntil(static () => RouletteManager.IsFree);
        var strip = Scenes.First<RouletteManager>()!;
        // Hidden buttons are searched too, because freeSpin and goldSpin take turns in being
        // shown.
        Button Find(string name) => strip.Object.GetInChildren<Button>(hidden: true).Single(button => button.Object.Name == name);
        // A spin whose answer is lost was made all the same, and its prize can be asked for again.
        backend.Loses = static asked => asked.StartsWith("user/dailySpin", StringComparison.Ordinal);
        Find("freeSpin").Click();
        // TakeBack gives true while the strip keeps the player on the screen, so false means that
        // the spin is over, here without an answer.
        PlayUntil(() => !strip.TakeBack());
        backend.Loses = static _ => false;
        Find("freeSpin").Click();
        // Nobody leaves before he knows what he has won.
        Assert.True(strip.TakeBack());
        PlayUntil(() => !strip.TakeBack());
        Assert.Equal((false, true), (RouletteManager.IsFree, Find("goldSpin").Object.ActiveInTree));
        Assert.Contains(backend.Asked, static asked => asked.StartsWith("user/dailySpin", StringComparison.Ordinal));

        // A player who has used the free spin at another computer is no longer offered it.
        Bonuses.Now.DailySpin!.freeTimer = null;
        // Without its timer the free spin looks available again on the client only. The click asks
        // the server, and its answer brings the gold button back.
        PlayUntil(() => Find("freeSpin").Object.ActiveInTree);
        Find("freeSpin").Click();
        PlayUntil(() => Find("goldSpin").Object.ActiveInTree);
        Assert.False(RouletteManager.IsFree);

        Card[] kinds = [new() { type = CardType.SL_01, amount = 1, weight = 5 }, new() { type = CardType.GL_01, amount = 2, weight = 1 }, new() { type = CardType.SP_01 }];
        var data = new DailySpinData { cards = [.. kinds] };
        // SL_01 is excluded and SP_01 has no weight, which leaves only GL_01. The draw is random,
        // so it is repeated fifty times.
        Assert.All(Enumerable.Range(0, 50), _ => Assert.Equal(CardType.GL_01, RouletteManager.Draw(data, [CardType.SL_01])!.Value.Type));
        // With too few kinds, equal ones may stand side by side.
        Assert.NotNull(RouletteManager.Draw(data, [CardType.SL_01, CardType.GL_01]));
        // A kind without a weight is never drawn.
        Assert.Null(RouletteManager.Draw(new DailySpinData { cards = [kinds[2]] }, []));
    }

    /// <summary>
    /// The order counts: the scene is loaded before the player signs in, and the gold can be bought
    /// only once he has.
    /// </summary>
    private void Enter()
    {
        // The scene is registered with nothing in it, as the tests add the objects they need.
        Scenes.Register(OrvoSettings.Instance.rouletteSceneName, static () => { });
        Scenes.Load(OrvoSettings.Instance.rouletteSceneName);
        Play(2);
        SignIn();
        AnimationManager.Create();
        Play(2);
        // Gold for the spins.
        Assert.True(Answered(MoneyShop.Buy("donategold_4")));
    }
}
