/*
 * Checks that one ball, simulated separately by each player, stays the same ball for all. Enter
 * connects a client, gives it a copy of the ball on a layer of its own and ties the copies
 * together by one view id. Ownership of that view decides whose copy leads: touching the ball or
 * putting it somewhere takes it over, and the others follow by messages. All copies live in one
 * physics world and one loop, so the tests set something in motion and let Until advance frames
 * until every side agrees.
 */
using Orvo.Contract.Rooms;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Props;
using Orvo.Game.World.Playthings;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.Match;

/// <summary>One ball for all players of a real room, whose copies share this world without touching each other.</summary>
public sealed class SharedBodyTests : FreshGame
{
    /// <summary>
    /// Each copy of the ball carries the same view id, and the layers count up from the first one,
    /// a layer for each player.
    /// </summary>
    private const int View = 30, FirstLayer = 2;
    private const float Radius = 0.5f;

    private readonly PlayedRooms rooms = new();
    private readonly People people = new();
    private readonly List<Seat> seats = [];
    private int said;

    public SharedBodyTests()
    {
        // Has to stand before a ball is made, because the shared bodies ask it where the players
        // are.
        Current<IMatchPeople>.It = people;
        // The box is 1 m thick and centred at -0.5, so its surface is at height 0 and a resting
        // ball has its centre at Radius.
        new SceneObject("Ground").Add<BoxCollider>(static box => (box.Size, box.Center) = (new Vector3(200, 1, 200), new Vector3(0, -0.5f, 0)));
        new SceneObject("Borders").Add<SettingMapBorders>(static map => map.bounds = new Bounds(new Vector3(-130), new Vector3(130)));
    }

    public override void Dispose()
    {
        // The clients go first, while the loop and the rooms they talk to still exist.
        foreach (var seat in seats) seat.Client.Dispose();
        base.Dispose();
        rooms.Dispose();
    }

    [Fact]
    public void A_player_who_pushes_the_ball_takes_it_over_and_all_find_it_where_it_comes_to_rest()
    {
        // Ann enters first, creates the room and so owns the ball at the start.
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        Until(() => ann.Ball.IsAsleep && bob.Ball.IsAsleep);
        // The avatar stands 0.6 m from the centre of a ball with a radius of 0.5 m, near enough to
        // touch it.
        var foot = people.Stand(bob, new Vector3(-0.6f, 0, 0));
        Until(() => bob.View.IsMine);
        // Set only once Bob owns the ball; before that his copy would still follow Ann's.
        bob.Ball.Velocity = new Vector3(6, 0, 0);
        // With the avatar gone, the ball rolls on without another touch.
        foot.Destroy();
        Until(() => ann.Ball.Position.X > 1);
        Assert.False(ann.View.IsMine);
        Until(() => ann.Ball.IsAsleep && bob.Ball.IsAsleep);
        Same(ann, bob);
        Assert.True(bob.Shared.WriteState().IsEmpty, "While it rests nothing is sent.");

        // Somebody who enters late gets no movement to follow, as the ball rests, and must still
        // find it where it lies and not at its first spot.
        var cid = Enter("cid");
        Until(() => Vector3.Distance(cid.Ball.Position, bob.Ball.Position) < 0.02f);
        // Putting the ball somewhere also makes Ann its owner, without any touch.
        ann.Ball.Object.Get<SharedBody>()!.Put(new Vector3(0, Radius, 9), Quaternion.Identity);
        Until(() => bob.Ball.Position.Z > 8.9f && cid.Ball.Position.Z > 8.9f && ann.View.IsMine);
        people.Stand(bob, new Vector3(0, 0, 8.4f));
        Until(() => bob.View.IsMine);
        // The owner leaves, and the ball must not stay without one: it falls to Ann, and her next
        // push has to reach Cid.
        bob.Client.LeaveRoom();
        Until(() => ann.View.IsMine);
        ann.Ball.Velocity = new Vector3(0, 0, 4);
        Until(() => cid.Ball.Position.Z > 10);
    }

    [Fact]
    public void A_ball_put_elsewhere_is_not_drawn_back_by_older_messages()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        Until(() => ann.Ball.IsAsleep && bob.Ball.IsAsleep);
        ann.Ball.Velocity = new Vector3(4, 0, 0);
        Until(() => bob.Ball.Position.X > 1);
        // While Bob's game draws a slow frame, Ann reports how the ball rolls, and then puts it elsewhere. The report may arrive after the later call.
        rooms.Pass(0.2);
        // The report is copied and its time noted before the ball is put elsewhere, so that it can
        // be delivered afterwards as an old one.
        var (rolling, toldAt) = (ann.Shared.WriteState().ToArray(), ann.Client.ServerTime);
        ann.Ball.Object.Get<SharedBody>()!.Put(new Vector3(0, Radius, 60), Quaternion.Identity);
        Until(() => bob.Ball.Position.Z > 50);
        // Ann's call may come after the first datagram from the new place.
        AdvanceSeconds(0.2);
        // By its time the report is older than the new place, so Bob has to drop it. Were it
        // accepted, his ball would jump from 60 back to the start of the roll.
        bob.Shared.ReadState(rolling, toldAt);
        Assert.True(bob.Ball.Position.Z > 50, $"It is back at {bob.Ball.Position}.");
    }

    [Theory]
    // Out of its field, and into a goal.
    [InlineData(true, 0, 6)]
    [InlineData(false, 6, 2)]
    public void A_puck_is_brought_back_to_its_spot_by_the_master_alone(bool isField, float x, float size)
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        Until(() => ann.Ball.IsAsleep && bob.Ball.IsAsleep);
        // At first only Bob has the area. He is not the master, so the ball must stay where it
        // stops, beyond 4 m.
        Watch(bob);
        // With a damping of 2, a speed of 12 carries the ball about 12 / 2 = 6 m. That is past the
        // edge of the field at 3 and inside the goal, which reaches from 5 to 7.
        ann.Ball.Velocity = new Vector3(12, 0, 0);
        Until(() => bob.Ball.Position.X > 4);
        Until(() => ann.Ball.IsAsleep && bob.Ball.IsAsleep);
        Assert.True(bob.Ball.Position.X > 4);

        // The ball goes back to its spot before Ann gets an area, so that the area starts with the
        // puck where it belongs.
        ann.Ball.Object.Get<SharedBody>()!.Put(new Vector3(0, Radius, 0), Quaternion.Identity);
        Until(() => ann.Ball.IsAsleep);
        Watch(ann);
        Advance();
        ann.Ball.Velocity = new Vector3(12, 0, 0);
        // Waits until the ball has really left; otherwise the next condition could be met before
        // it has moved.
        Until(() => bob.Ball.Position.X > 2);
        Until(() => bob.Ball.IsAsleep && ann.Ball.IsAsleep && MathF.Abs(ann.Ball.Position.X) + MathF.Abs(bob.Ball.Position.X) < 0.1f);

        // Puts a trigger box around one copy of the puck. The field answers when the puck leaves
        // it, the goal when the puck comes in.
        void Watch(Seat seat) => new SceneObject("Area").Add<BoxCollider>(area => (area.Size, area.Center, area.IsTrigger) = (new Vector3(size), new Vector3(x, 0, 0), true)).Object
            .Add<HockeyPuckArea>(area => (area.Puck, area.StartPointHockeyPuck, area.onExit, area.onEnter) =
                (seat.Ball.Object.Get<SharedBody>()!, new TRS { position = new Vector3(0, Radius, 0) }, isField, !isField));
    }

    [Fact]
    public void Nobody_gets_the_ball_from_afar_and_nonsensical_messages_move_nothing()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        Until(() => ann.Ball.IsAsleep && bob.Ball.IsAsleep);
        var (before, here, straight, still) = (ann.Ball.Position, new Vector3(3, Radius, 0), Quaternion.Identity, Vector3.Zero);

        // This push is sound in every value and fails only because Bob stands 90 m away.
        var foot = people.Stand(bob, new Vector3(90, 0, 0));
        Push(here, straight, still);
        // From here Bob is near, so each following push has to fail by its own bad value: a place,
        // a turn, a speed or a time.
        foot.Transform.Position = new Vector3(-3, 0, 0);
        Push(new Vector3(float.NaN, 0, 0), straight, still);
        Push(new Vector3(0, 900, 0), straight, still);
        // The default quaternion is all zeros and describes no rotation.
        Push(here, default, still);
        Push(here, straight, new Vector3(0, float.PositiveInfinity, 0));
        Push(here, straight, new Vector3(0, 5000, 0));
        Push(here, straight, still, late: double.NaN);
        // Being negative, this puts the time of the push ahead of the server's clock.
        Push(here, straight, still, late: -1000);
        foreach (var (place, turn) in new[] { (new Vector3(0, float.NaN, 0), straight), (new Vector3(900, 0, 0), straight), (here, default) })
            ann.View.Call(To.Others, "Lie", place, turn);
        // Bob does not own the ball.
        bob.View.Call(To.Others, "Lie", here, straight);
        // Leaves time for a wrongly accepted message to move one of the balls before they are
        // compared.
        AdvanceSeconds(1.5);
        Assert.True(ann.View.IsMine && !bob.View.IsMine);
        Assert.True(Vector3.Distance(ann.Ball.Position, before) < 0.01f && Vector3.Distance(bob.Ball.Position, before) < 0.01f);

        void Push(Vector3 place, Quaternion turn, Vector3 speed, double late = 0)
        {
            bob.View.Call(To.Others, "Give", place, turn, speed, Vector3.Zero, bob.Client.ServerTime - late);
            // Ann judges the push by where Bob is then.
            bob.Client.LocalPlayer.SetProperty("said", ++said);
            // The counter is sent after the push, so once it shows at Ann's side the push has been
            // dealt with there. Bob entered second and is therefore player 1.
            Until(() => ann.Client.Room!.Players[1].Properties.Get<int>("said") == said);
        }
    }

    [Fact]
    public void A_player_who_has_touched_the_ball_can_put_it_neither_far_away_nor_into_a_car()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        ann.Ball.Object.Get<SharedBody>()!.TopSpeed = 30;
        Until(() => ann.Ball.IsAsleep && bob.Ball.IsAsleep);
        // The car is on the layer of Ann's ball, so only her copy can collide with it.
        var car = new SceneObject("Car") { Layer = ann.Ball.Object.Layer };
        car.Transform.Position = new Vector3(0, 0.6f, 8);
        car.Add<BoxCollider>(static box => box.Size = new Vector3(1.8f, 1.2f, 4));
        var body = car.Add<Body>(static body => body.Mass = 1400);
        people.Stand(bob, new Vector3(-0.6f, 0, 0));
        Until(() => bob.View.IsMine);

        // Bob owns the ball by now, so his word counts, but this place is in the middle of the
        // car.
        bob.View.Call(To.Others, "Lie", new Vector3(0, 0.6f, 8), Quaternion.Identity);
        // The car rests with its centre at 0.6. A ball forced into it would throw it up, so its
        // height is watched in every frame and not only at the end.
        for (var end = Clock.Time + 1.5; Clock.Time < end; Advance()) Assert.InRange(body.Position.Y, 0, 1);
        // Ann answers a place 80 m off by taking the ball back. Her copy stays within 12 m, and
        // Bob's has to return to it.
        bob.View.Call(To.Others, "Lie", new Vector3(80, Radius, 0), Quaternion.Identity);
        Until(() => ann.View.IsMine);
        Assert.InRange(ann.Ball.Position.Length(), 0, 12);
        Until(() => Vector3.Distance(ann.Ball.Position, bob.Ball.Position) < 0.1f);
    }

    private Seat Enter(string name)
    {
        var client = new RoomClient { Door = rooms.DoorOf(name) };
        client.Connect("eu", "orvo", "1", name);
        Until(() => client.InLobby);
        // The first to enter creates the room and the others join it, so the order of the calls
        // decides who is master.
        if (seats.Count == 0) client.CreateRoom("ROOM", new RoomOptions { MaxPlayers = 4 }, []);
        else client.JoinRoom("ROOM");
        Until(() => client.InRoom);
        var layer = FirstLayer + seats.Count;
        // Copies lie in the same spot of one world and would push each other apart. Each new layer
        // is parted from all earlier ones, while the ground still carries them.
        for (var other = FirstLayer; other < layer; other++) PhysicsWorld.LetCollide(other, layer, false);
        var ball = new SceneObject("Ball of " + name) { Layer = layer };
        ball.Transform.Position = new Vector3(0, Radius, 0);
        ball.Add<SphereCollider>(static round => round.Radius = Radius);
        ball.Add<Body>(static body => (body.Mass, body.LinearDamping, body.AngularDamping) = (5, 2, 2));
        // Made inside Run so that the view belongs to this client and not to another one of the
        // same process.
        client.Run(() => ball.Add<NetworkView>(static view => view.Id = View));
        ball.Add<SharedBody>();
        seats.Add(new Seat(client, ball.Get<Body>()!, ball.Get<NetworkView>()!));
        return seats[^1];
    }

    private static void Same(Seat one, Seat other)
    {
        Assert.True(one.Ball.Position.X > 1);
        Assert.True(Vector3.Distance(one.Ball.Position, other.Ball.Position) < 0.02f, $"{one.Ball.Position} is not {other.Ball.Position}.");
    }

    /// <summary>
    /// Tests the condition before each frame, so one that already holds costs no time. After some
    /// 5000 frames the test fails and tells where the balls are, instead of running forever.
    /// </summary>
    private void Until(Func<bool> condition)
    {
        const int Patience = 5000;
        for (var frames = 0; !condition(); Advance())
            if (frames++ > Patience) Assert.Fail("It never came to that: " + string.Join("; ", seats.Select(static seat => seat.Ball.Position)));
    }

    private static void AdvanceSeconds(double seconds)
    {
        for (var end = Clock.Time + seconds; Clock.Time < end;) Advance();
    }

    private static void Advance() => Loop.Advance(Frame);

    private sealed record Seat(RoomClient Client, Body Ball, NetworkView View)
    {
        public IObserved Shared => Ball.Object.Get<SharedBody>()!;
    }

    /// <summary>Players without cars.</summary>
    private sealed class People : IMatchPeople
    {
        private readonly Dictionary<string, SceneObject> all = [];

        public Transform? Walker => null;
        public IEnumerable<Collider?> Walkers => [];
        public bool IsDriving => false;
        public LerpCar? Ride => null;
        public LerpCar? GetRide(RoomPlayer player) => null;

        /// <summary>
        /// Files the avatar under the player's id, replacing an earlier one. It is a kinematic
        /// trigger on the layer of that player's ball: it can touch this copy but never push it, so
        /// only the speeds set by a test move the ball.
        /// </summary>
        public SceneObject Stand(Seat seat, Vector3 place)
        {
            var one = all[seat.Client.LocalPlayer.UserId] = new SceneObject("Avatar") { Layer = seat.Ball.Object.Layer };
            one.Transform.Position = place;
            one.Add<Avatar>();
            one.Add<CapsuleCollider>(static capsule => capsule.IsTrigger = true);
            one.Add<Body>(static body => body.Kinematic = true);
            return one;
        }

        /// <summary>
        /// Gives the place by which a player's distance to the ball is judged, or null for one who
        /// has no avatar.
        /// </summary>
        public Transform? GetFollowed(RoomPlayer player) => all.GetValueOrDefault(player.UserId)?.Transform;
        public void SetNameVisibility(float alpha) { }
        public void AddSeats(SceneObject car) { }
        public void SeatDriver(LerpCar car) { }
        public SceneObject BringGuest(Vector3 place, Quaternion rotation, int number) => throw new NotSupportedException();
        public void Bring(LerpCar car, int viewId) { }
    }

    /// <summary>
    /// Stands still as far as the game can tell, so a touch brings no speed of its own.
    /// </summary>
    private sealed class Avatar : Component, IMatchAvatar
    {
        public bool IsLocal => true;
        public bool IsWalking => true;
        public Vector3 Velocity => Vector3.Zero;
    }
}
