/*
 * Checks that joining a clan brings its car, one more place and repairs by its mechanic. One test
 * sets up cards, prepared server answers and an open list of cars, and only then pretends the
 * clan, because that is what should set everything off. It then plays until the results appear in
 * CarPark.Now and on screen, and reads the repair requests back from what the backend was asked.
 */
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using Orvo.Tests.Game.Account;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Society;

/// <summary>What a clan does for its members' garages.</summary>
public sealed class ClanGarageTests : SignInWorld
{
    [Fact]
    public void The_clan_s_car_comes_with_a_place_and_its_mechanic_takes_worn_cards_three_at_a_time()
    {
        // The open list shows how the cars look.
        Assets.Add("CarPainting/CarPaintManager", static () => new CarPaintManager());
        SampleCar.Register("HALVREN_PIM");
        SampleCar.Register("HALVREN_SKERRY");
        // The purchase gives the id of a car on the server; the same id is the key under which the
        // clan's car is expected later.
        SignIn();
        // A car that the server knows. Below it is handed over as the clan's.
        var gift = Answered(ServerApi.Cars.BuyCar("HALVREN_PIM", Currency.SL)).Needed;
        // The park is filled with one other car, so the bought one is not in it until the clan
        // hands it over.
        CarPark.Now.Fill([new("1", "HALVREN_PIM", "car")]);
        // Seven of the nine cards are worn.
        for (var card = 0; card < 9; card++) CarPark.Now.Current!.carInstalledCards[$"{card}"] =
            new($"{card}", $"{card}", "", "", CarDetailClass.Camshaft, DetailPerk.None, 0, 1, 1, 1, 1, condition: (byte)(card < 7 ? 40 : 90), repairs: false, default, 1);
        var (waiting, places) = (1, CarPark.Now.Capacity);
        // The counter starts at 1: the first check brings it to 0 and gets the car, the next
        // brings it to -1 and hears that none is waiting. Interlocked keeps this right if calls
        // overlap. Names that match neither case give null and go on to the server.
        backend.Answer = name => name.StartsWith("car/checkPacks") ? Interlocked.Decrement(ref waiting) >= 0
                ? new ScriptResult { Response = new ServerResponse { s = true, d = ContractJson.Write(new[] { gift, "HALVREN_PIM", "halvren_skerry_1" }) } }
                : new ScriptResult { Response = new ServerResponse { e = "No car is waiting." } }
            : name.StartsWith("car/repairMechanicDetail") ? new ScriptResult { Response = new ServerResponse { s = true, d = "[]" } } : null;
        CarManager.Create(new SceneObject("Stage").Transform);
        var screens = UiController.Create();
        Play(2);
        screens.SwitchScreen(ScreenId.CarChoice);
        Play(2);
        Assert.True(Eyes.See($"1 / {places}"));

        // The mechanic's period runs from yesterday to tomorrow, so it is open during the test.
        SocialServices.Now.Pretend(new()
        {
            Id = "foxes",
            ClanConstraints = ClanConstraints.Default,
            ClanEntity = new()
            {
                Accesses = new() { Values = [new(AccessType.Car, "halvren_skerry_1"), new(AccessType.MembersCount, "10")] },
                Mechanic = new() { IsUnlock = true, Period = new(OnlineServices.Now.AddDays(-1), OnlineServices.Now.AddDays(1)) },
            },
        });
        // Car and place are awaited together, since either may arrive first.
        PlayUntil(() => CarPark.Now.Cars.ContainsKey(gift) && CarPark.Now.Capacity == places + 1);
        Assert.Equal("halvren_skerry_1", CarPark.Now.Cars[gift].pack);
        // The open list shows it at once.
        Play(2);
        Assert.Equal((true, 2), (Eyes.See($"2 / {places + 1}"), Scenes.All<CarItemInShop>().Count));
        // Seven cards at condition 40 make requests of 3, 3 and 1; the two at 90 are left alone.
        PlayUntil(() => Repairs().Length == 3);
        // An entry holds the name of the call, a space and the JSON, so the text after the first
        // space is read.
        Assert.Equal([3, 3, 1], Repairs().Select(static request => ContractJson.Read<Contract.Scripts.MechanicRepair>(request[(request.IndexOf(' ') + 1)..])!.ids.Length));
    }

    private string[] Repairs()
    {
        // The lock guards the list while it is filtered, and the result is a copy that can be read
        // after the lock is released.
        lock (backend.Asked) return [.. backend.Asked.Where(static name => name.StartsWith("car/repairMechanicDetail"))];
    }
}
