/*
 * Checks what driving does to the car's Tacom: heat, wear, distance, flight, nitro counted for a
 * clan, and figures received from others. The constructor installs a MatchStandIn, so each test
 * has a fresh record of what the car told its match. Where a test needs a RoomCarStandIn, it is
 * added in Car's callback, which runs before the car is started, and Tacom.Init follows once the
 * car stands. The first test works with a game server and uses Await and Wait to keep frames
 * running meanwhile; the others set up their data in memory.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Account;
using R3;

namespace Orvo.Tests.Game.Car;

/// <summary>What driving costs a car, and what is counted on the way.</summary>
public sealed class WearTests : TestTrack
{
    private readonly MatchStandIn match;

    public WearTests() => match = new MatchStandIn();

    [Fact]
    public void An_engine_driven_too_hot_costs_one_card_some_of_its_condition_and_is_cool_again()
    {
        const string Model = "HALVREN_PIM";
        using var client = OnlineServices.Backend = new BackendClient(GameServer.Address);
        // Two random GUIDs form the sign-in name, so each run gets an account of its own and finds
        // no cards worn by an earlier one.
        Await(client.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}")));
        Await(client.Run(UserScripts.CheckEmpty));
        var id = Await(client.Run(CarScripts.Buy, new Purchase(Model, Currency.SL))).Response!.d!;
        // The local car is filled with the cards that the server lists as equipped, so that both
        // sides can be compared afterwards.
        var owned = new CarInfo { carId = id, carName = Model, carInstalledCards = Cards().ToDictionary(card => card.itemID) };
        CarPark.Now.Cars = new() { [id] = owned };

        Ground();
        var car = Car(car => car.Object.Add<RoomCarStandIn>());
        Assert.True(car.Tacom.Init(car, useAsync: false).IsCompletedSuccessfully);
        car.gasInput = 1;
        // A quick server cools the engine within a few frames.
        var seconds = 0f;
        // The loop gives up after 200 seconds of game time, and the range below then fails instead
        // of the test running on forever.
        for (; !car.Tacom.isOverheated && seconds < 200; seconds += Frame) Play();
        Assert.InRange(seconds, 40, 90);
        while (car.Tacom.isOverheated) Wait();

        Assert.InRange(car.Tacom.Overheat, 0, 1);
        Assert.Contains("overheat", match.Told);
        // Exactly one card may have lost condition, and the server must report the same value for
        // its own worn card.
        var worn = Assert.Single(owned.carInstalledCards.Values, card => card.condition < 100);
        Assert.Equal(worn.condition, Assert.Single(Cards(), card => card.condition < 100).condition);
        Assert.True(owned.oil < 1);
        OnlineServices.Backend = null!;

        // The server is asked anew at each call, so the call before the drive shows the full cards
        // and the one after it the worn card.
        ItemSettings[] Cards() =>
            [.. ContractJson.Read<ItemInstance[]>(Await(client.Run(CarScripts.GetEquipped, new Equipped(id, Model))).Response!.d)!.Select(item =>
                item.GetItemSettings()!)];
    }

    [Fact]
    public void A_lent_car_driven_too_hot_costs_the_player_nothing()
    {
        // An empty list, and not null, is what makes the car count as lent here.
        match.LentCards = [];
        CarPark.Now.Cars = new() { ["mine"] = new CarInfo { carId = "mine", oil = 0.5f } };
        Ground();
        var car = Car(car => car.Object.Add<RoomCarStandIn>());
        Assert.True(car.Tacom.Init(car, useAsync: false).IsCompletedSuccessfully);
        car.gasInput = 1;
        // The heat is set directly to spare the long drive. The next frame notices it, and three
        // more cool the engine, with no server set up by this test.
        car.Tacom.Overheat = 100;
        Play();
        Assert.True(car.Tacom.isOverheated);
        Assert.Contains("overheat", match.Told);
        Play(3);
        Assert.False(car.Tacom.isOverheated);
        Assert.Equal(0.5f, CarPark.Now.Cars["mine"].oil);
    }

    [Fact]
    public void Distance_wear_and_flight_are_counted_only_for_the_players_car()
    {
        // Both start at half, so that a drop below 0.5 can only come from the driving.
        CarPark.Now.Cars = new() { ["mine"] = new CarInfo { carId = "mine", tires = 0.5f, oil = 0.5f } };
        Ground();
        RoomCarStandIn room = null!;
        var car = Car(car => room = car.Object.Add<RoomCarStandIn>());
        Assert.True(car.Tacom.Init(car, useAsync: false).IsCompletedSuccessfully);
        // From 100 km/h on, 5 seconds cover at least about 139 metres, or 0.12 on the odometer.
        // The tolerance of 0.002 is a little over 2 metres.
        Reach(car, 100);
        var from = (car.RigidBody.Position.Z, car.Tacom.TotalKm);
        PlaySeconds(5);
        // The odometer takes 1,125 m for one kilometre.
        Assert.Equal((car.RigidBody.Position.Z - from.Z) / 1125, car.Tacom.TotalKm - from.TotalKm, 0.002f);
        Assert.True(car.Tacom.oilLevel < 0.5f && car.Tacom.tiresCondition < 0.5f);
        // A fall from 10 metres takes about 1.4 seconds under ordinary gravity, so the whole
        // second that is played is spent in the air.
        car.RigidBody.Place(car.RigidBody.Position + Vector3.UnitY * 10, Quaternion.Identity);
        PlaySeconds(1);
        Assert.Equal(1, car.Tacom.TotalFly, 0.1f);

        // The gas is still down and the car still moves, yet its total must stand still once it is
        // not the player's.
        room.IsMine = false;
        var total = car.Tacom.TotalKm;
        PlaySeconds(3);
        Assert.Equal(total, car.Tacom.TotalKm);
    }

    [Fact]
    public void Seconds_of_nitro_count_for_the_clan_in_all_gears_and_only_in_the_players_car()
    {
        Identity.SignIn("me");
        // The contest counts only if everything fits together: the player's clan names the duel,
        // the duel's task is spent nitro, and the player takes part with that clan as his parent.
        SocialServices.Now.Pretend(new() { Id = "foxes", ClanConstraints = ClanConstraints.Default, ClanEntity = new() { VersusId = "duel" } });
        SocialServices.Now.Contests.Take(new VersusDto
        {
            Id = "duel",
            Versus = new() { Id = "duel", Participants = ["foxes", "wolves"], Task = ClanVersusTask.SpentNitro },
            Participants = [new() { Id = "foxes" }, new() { Id = "me", ParentId = "foxes" }],
        });
        CarPark.Now.Cars = new() { ["mine"] = new CarInfo { carId = "mine" } };
        Ground();
        RoomCarStandIn room = null!;
        var car = Car(car => room = car.Object.Add<RoomCarStandIn>());
        Assert.True(car.Tacom.Init(car, useAsync: false).IsCompletedSuccessfully);
        var points = 0;
        using var awards = MessageBroker.Default.Receive<VersusPointsReceived>().Subscribe(award => points += award.Amount);

        // Five seconds of nitro give 4 or 5 points. The second burn is just as long but in a car
        // that is not the player's, so the sum must stay in that range.
        Burn();
        Assert.InRange(points, 4, 5);
        room.IsMine = false;
        Burn();
        Assert.InRange(points, 4, 5);

        void Burn()
        {
            var (burnt, gears) = (0f, new HashSet<int>());
            car.gasInput = 1;
            // Nitro is filled up in each frame so that it cannot run out. Only frames in which the
            // boost really acts are added, so burning 5 seconds may take longer, but no more than
            // 20.
            for (var time = 0f; time < 20 && burnt < 5; time += Frame)
            {
                (car.useNOS, car.NoS, car.boostInput) = (true, 100, 2);
                gears.Add(car.currentGear);
                Play();
                if (car._boostInput > 1) burnt += Frame;
            }
            Assert.InRange(burnt, 4.9f, 5.1f);
            (car.gasInput, car.boostInput) = (0, 1);
            PlaySeconds(0.2);
            // The player's own burn has to pass through at least three gears, or it would not show
            // that nitro counts in all of them. The second burn starts from a moving car and need
            // not.
            Assert.True(gears.Count > 2 || !room.IsMine);
        }
    }

    [Fact]
    public void The_stats_of_anothers_car_are_believed_only_within_what_cards_can_reach()
    {
        Ground();
        var car = Car();
        var view = car.Object.Add<NetworkView>();
        // In an offline room the calls come back to this client without a server. The room is
        // given two frames before the view gets its number.
        RoomClient.Current.Offline = true;
        _ = RoomClient.Current.CreateRoom("", new RoomOptions(), []);
        Play(2);
        view.Id = RoomClient.Current.ReserveViewId();
        // Values within reach arrive unchanged, while 9999 is cut to 450 and -5 raised to 0.
        view.Call(To.All, "SendTACOM", 0.7f, 100f, 9999f, -5f, 200f);
        Play(2);
        var tacom = car.Tacom;
        Assert.Equal((0.7f, 100f, 450f, 0f, 200f), (tacom.tiresCondition, tacom.sumA, tacom.sumN, tacom.sumO, tacom.sumM));
        // Comparisons with NaN are false, so limits alone can let it through. Here the earlier 100
        // must remain.
        view.Call(To.All, "SendTACOM", 0.7f, float.NaN, 1f, 1f, 1f);
        Play(2);
        Assert.Equal(100, tacom.sumA);
    }

    /// <summary>Lets the server work, while hardly any time passes in the game.</summary>
    private static void Wait()
    {
        Thread.Sleep(1);
        Play(1, 0.001);
    }

    /// <summary>
    /// Frames are played while waiting, so that work which continues on the game's loop can finish.
    /// It gives up after 100,000 waits, at least 100 real seconds, and a failed task throws when
    /// its result is read.
    /// </summary>
    private static T Await<T>(Task<T> answer)
    {
        for (var patience = 0; !answer.IsCompleted && patience < 100_000; patience++) Wait();
        return answer.IsCompleted ? answer.Result : throw new TimeoutException();
    }
}
