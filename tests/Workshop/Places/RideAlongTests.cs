/*
 * Plays out walking, dancing and riding between the player's full game and other clients that have
 * just a few views to send and receive calls. A Friend announces a car and an avatar and then
 * sends what the avatar does; the player's game makes copies, which Copy finds by view id. A
 * Listener works the other way: it catches the player's spawn call and puts an Ear on his avatar's
 * id to note the calls that follow. A friend has to enter before Join, because the first client to
 * enter opens the room.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.People;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Friends who walk, dance and ride along in one room. The player's game is whole; the others exist only in what they tell the room.</summary>
public sealed class RideAlongTests : RoomGame
{
    private const string Room = "ISLANDS";
    private readonly List<RoomClient> clients = [];

    private static LerpCharacter? Player => MatchPeople.Instance?.Player;

    public override void Dispose()
    {
        // The clients go before the base class takes down the rooms they are connected to. The
        // player's own client is not in the list; the base class makes it leave.
        foreach (var client in clients) client.Dispose();
        base.Dispose();
    }

    [Fact]
    public void When_a_driver_quits_his_passenger_stands_on_the_road_and_a_latecomer_hears_only_what_he_does_now()
    {
        var driver = new Friend(Enter("driver"), 0);
        driver.Do("EnterDriving", false);
        Join();
        Until(() => Player is { IsDriver: true } && Copy(driver) is { IsDriver: true });

        Player!.EnterWalkingState(forceEnter: true);
        Until(() => Player.IsWalking);
        // Walking and dancing are out of date once he sits in the car, so the latecomer must not
        // get to hear of them.
        Player.PlayAnimation(CharacterAnimationGroup.Dance, 0);
        Player.EnterPassengerState(Copy(driver)!.Owner!, 0);
        Until(() => Player is { IsPassenger: true, PassengerDriverCar: not null });
        Assert.Same(Copy(driver)!.OwnerCar, Player.PassengerDriverCar);

        Listener late = null!;
        // The listener is set up before its client joins, so that its view is there when the kept
        // spawn call comes in.
        Enter("late", client => late = new Listener(client));
        Until(() => late.Heard.Count > 0);
        Assert.Equal(["EnterPassenger"], late.Heard);

        // Taken while he still sits, to compare with where he stands once the driver is gone.
        var seat = Player.PoseConstructor.Player.Position;
        driver.Client.LeaveRoom();
        Until(() => Player.IsWalking);
        Assert.InRange(Vector3.Distance(seat, Player.Transform.Position), 0, 3);
        Until(() => late.Heard.Count > 1);
        Assert.Equal("EnterWalkingFromOtherCar", late.Heard[1]);
    }

    [Fact]
    public void A_latecomer_sees_everybody_where_he_is_and_keeps_the_passenger_of_a_driver_who_quits()
    {
        Friend driver = new(Enter("driver"), 0), rider = new(Enter("rider"), 1), walker = new(Enter("walker"), 2);
        driver.Do("EnterDriving", false);
        // Looked up while the driver is in the room, since he is needed again after leaving, to
        // name whose objects are to go.
        var owner = rider.Client.Room!.Players.First(static player => player.UserId == "driver");
        rider.Do("EnterPassenger", owner, 0, false);
        walker.Walk("EnterWalking", new Vector3(6, 0, 9));
        Join();
        Until(() => Copy(rider) is { IsPassenger: true } && Copy(driver) is { IsDriver: true } && IsThere(walker));
        Assert.Same(Copy(driver)!.OwnerCar, Copy(rider)!.PassengerDriverCar);

        driver.Client.LeaveRoom();
        Until(() => rider.Client.LocalPlayer.IsMaster);
        // The master clears away what the driver has left behind.
        rider.Client.Run(() => rider.Client.DestroyObjectsOf(owner));
        Until(() => Copy(driver) is null);
        Assert.NotNull(Copy(rider));
        rider.Walk("EnterWalkingFromOtherCar", new Vector3(-5, 0, 4));
        Until(() => IsThere(rider));
        Assert.True(IsThere(walker));
    }

    /// <summary>
    /// An avatar has the same view id in the friend's client and in the player's, so the friend's
    /// own id finds the copy; null while there is none.
    /// </summary>
    private static LerpCharacter? Copy(Friend friend) => RoomClient.Current.FindView(friend.Avatar.Id)?.Object.Get<LerpCharacter>();

    private static bool IsThere(Friend friend) =>
        Copy(friend) is { IsWalking: true } copy && Vector3.Distance(copy.Transform.Position, friend.Steps.Place) < 0.1f;

    private void Join()
    {
        var client = Enter("player", RoomClient.Current);
        // Messages from the others wait until the map is there.
        client.RoomJoined += () => client.Paused = true;
        // The handler has to be in place before this, or the client might be in the room without
        // having been paused.
        client.JoinRoom(Room);
        Until(() => client.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.Skilltest));
        Until(static () => Player is { IsInitialized: true });
    }

    /// <summary>Another player in the room, which the first one opens.</summary>
    private RoomClient Enter(string name, Action<RoomClient>? prepare = null)
    {
        // The client is added to the list before the count is read, so the first one finds 1 and
        // creates the room, and later ones join it.
        var client = Enter(name, new RoomClient());
        clients.Add(client);
        prepare?.Invoke(client);
        if (clients.Count > 1) client.JoinRoom(Room);
        else client.CreateRoom(Room, new RoomOptions { MaxPlayers = 4 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Skilltest,
        });
        Until(() => client.InRoom);
        return client;
    }

    /// <summary>Something that lives on while the player's game opens the map.</summary>
    private static NetworkView View(string name, int id)
    {
        var thing = new SceneObject(name);
        thing.Survive();
        return thing.Add<NetworkView>(view => view.Id = id);
    }

    /// <summary>Somebody with a car and an avatar, as far as the room knows them.</summary>
    private sealed class Friend
    {
        public Friend(RoomClient client, int number)
        {
            Client = client;
            client.Run(() =>
            {
                // The match has one id that all share, so a call on this view reaches the player's
                // match. The car's id is reserved by this client.
                var (game, car) = (View("Game", SceneViews.Match), View("Car", client.ReserveViewId()));
                Avatar = View("Avatar", client.ReserveViewId());
                Avatar.Object.Add<Gait>();
                Steps = Avatar.Object.Add<Steps>();
                // Tells the others to make the car and the avatar under these ids. Friends 0, 1
                // and 2 come in at 0, 4 and 8 m along X.
                game.Call(To.AllKept, "SpawnOnNetwork", new Vector3(number * 4, 1, 0), Quaternion.Identity, new object?[] { "", CarList.All[1].Id }, car.Id,
                    Avatar.Id, true);
            });
        }

        public RoomClient Client { get; }
        public NetworkView Avatar { get; private set; } = null!;
        public Steps Steps { get; private set; } = null!;

        public void Do(string call, params object?[] values) => Client.Run(() => Avatar.Call(To.AllKept, call, values));

        public void Walk(string call, Vector3 offset)
        {
            // Set before the switch, so that no place with an old offset is sent.
            Steps.Offset = offset;
            Steps.IsOn = true;
            Do(call, 0);
        }
    }

    /// <summary>Somebody who only notes what he is told of the player's avatar.</summary>
    private sealed class Listener
    {
        public Listener(RoomClient client) => client.Run(() =>
        {
            var game = View("Game", SceneViews.Match);
            // One list is handed from here to Arrivals and on to Ear, so what the ear notes shows
            // up in the listener's Heard.
            game.Object.Add<Arrivals>().Heard = Heard;
        });

        public List<string> Heard { get; } = [];
    }

    private sealed class Arrivals : NetworkComponent
    {
        public List<string> Heard { get; set; } = [];

        [Remote]
        private void SpawnOnNetwork(Vector3 position, Quaternion rotation, object?[] data, int car, int avatar, bool withCharacter, CallInfo info)
        {
            // The driver's spawn call is kept for latecomers too. Without this check his
            // EnterDriving would get into the list and upset the expected order.
            if (info.Sender.UserId != "player") return;
            View.Client.Run(() => RideAlongTests.View("Ear", avatar).Object.Add<Ear>().Heard = Heard);
        }
    }

    private sealed class Ear : NetworkComponent
    {
        public List<string> Heard { get; set; } = [];

        [Remote]
        private void EnterDriving(bool again) => Heard.Add(nameof(EnterDriving));

        [Remote]
        private void EnterPassenger(RoomPlayer driver, int place, bool again) => Heard.Add(nameof(EnterPassenger));

        [Remote]
        private void EnterWalking(int exit) => Heard.Add(nameof(EnterWalking));

        [Remote]
        private void EnterWalkingFromOtherCar(int exit) => Heard.Add(nameof(EnterWalkingFromOtherCar));

        /// <summary>
        /// Not expected, but needed: a dance still kept for the avatar would be noted here and fail
        /// the test.
        /// </summary>
        [Remote]
        private void PlayAnimation(int group, int id) => Heard.Add(nameof(PlayAnimation));
    }

    /// <summary>Stands for how an avatar steps, which is sent before the place where he is.</summary>
    private sealed class Gait : Component, IObserved
    {
        public ReadOnlySpan<byte> WriteState() => [];
        public void ReadState(ReadOnlySpan<byte> state, double sentAt) { }
    }

    private sealed class Steps : Component, IObserved
    {
        private readonly PacketWriter packet = new();

        public bool IsOn { get; set; }

        /// <summary>From the middle of the map.</summary>
        public Vector3 Offset { get; set; }
        /// <summary>
        /// With the middle at (100, 0, 50), an offset of (6, 0, 9) gives (106, 0, 59).
        /// </summary>
        public Vector3 Place => SettingMapBorders.Instance!.bounds.Center + Offset;

        public ReadOnlySpan<byte> WriteState()
        {
            // Nothing is sent until Walk has switched it on and the map is loaded, as the borders
            // give both the place and the ranges in which it is written.
            if (!IsOn || SettingMapBorders.Instance is not { } borders) return [];
            new WorldRanges(borders.bounds).Write(packet.Clear(), Place);
            PackedRotation.Write(packet, Quaternion.Identity);
            return packet.Written;
        }

        public void ReadState(ReadOnlySpan<byte> state, double sentAt) { }
    }
}
