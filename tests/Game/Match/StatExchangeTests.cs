/*
 * Signs two players in to a real server, puts both in one room and gives each a car object under
 * the same view id: Ann's is the car itself, Bob's a copy of it. Frames are played until each
 * answer has arrived, since everything travels between the two clients. Bob's calls go through
 * bob.Run, so that they are made as his client and not as Ann's, who is RoomClient.Current. The
 * stats must pass from Ann to Bob and never back.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Match;

/// <summary>Two players in a room of the real server, and what one's car knows of the other's.</summary>
public sealed class StatExchangeTests : SignInWorld
{
    [Fact]
    public void A_car_has_its_stats_from_its_owner_and_from_nobody_else()
    {
        SignIn();
        using var backendOfBob = new BackendClient(GameServer.Address);
        var signedIn = backendOfBob.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}"));
        PlayUntil(() => signedIn.IsCompletedSuccessfully);
        using var bob = new RoomClient { Door = ServerDoor.At(GameServer.Address, () => backendOfBob.Session) };
        var ann = RoomClient.Current;
        foreach (var player in new[] { ann, bob })
        {
            player.Connect("eu", "orvo", "1", "A DRIVER");
            PlayUntil(() => player.InLobby);
        }
        _ = ann.CreateRoom("CARS", new RoomOptions(), []);
        PlayUntil(() => ann.InRoom);
        bob.Run(() => _ = bob.JoinRoom("CARS"));
        PlayUntil(() => bob.InRoom && ann.Room!.PlayerCount == 2);

        var id = ann.ReserveViewId();
        var (car, copy) = (Build(ann, 0), Build(bob, 20));
        // Bob asks before Ann's car is ready, and gets its stats once it is.
        CarPark.Now.Lend("HALVREN_PIM");
        bob.Run(() => _ = copy.Tacom.Init(copy, useAsync: false));
        // These frames let Bob's question reach Ann while her car has no stats to answer with.
        PlayOn(20);
        _ = car.Tacom.Init(car, useAsync: true);
        // Equal sums alone would not do, as two cars without stats could agree at zero.
        PlayUntil(() => copy.Tacom.sumA > 0 && copy.Tacom.sumA == car.Tacom.sumA);

        car.Tacom.SetANOMForced(100, 150, 200, 250);
        bob.Run(() => _ = copy.Tacom.Init(copy, useAsync: false));
        PlayUntil(() => copy.Tacom.sumM == 250);
        Assert.Equal((100, 150, 200, car.maxspeed), (copy.Tacom.sumA, copy.Tacom.sumN, copy.Tacom.sumO, copy.maxspeed));

        // Bob claims other stats for Ann's car.
        bob.Run(() => copy.Object.Get<NetworkView>()!.Call(To.Others, "SendTACOM", 0f, 1f, 1f, 1f, 1f));
        // A refused claim gives no sign to wait for, so a fixed 100 frames, at least 200 ms, give
        // it time to arrive.
        PlayOn(100);
        Assert.Equal(100, car.Tacom.sumA);

        static void PlayOn(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                Play();
                Thread.Sleep(2);
            }
        }

        Tarvo_CarControllerV3 Build(RoomClient player, float aside)
        {
            var made = BareCar.Build(new SceneObject("Car"), new CarMeasures());
            made.Transform.Position = new Vector3(aside, 0, 0);
            player.Run(() => made.Object.Add<NetworkView>().Id = id);
            return made;
        }
    }
}
