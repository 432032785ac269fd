/*
 * Drives bodies into cones and through a trigger gate, and checks what CollisionHandler reports
 * and when the thing it sits on is put back. The cone tests build on Cone and look at where the
 * body lies. The gate tests build on Gate, whose listeners write a word for each event into the
 * shared list told, and on Visitor, which sends a tagged box through it. World time passes in Play
 * and PlaySeconds, so the waits between steps decide the results. One test stands apart and checks
 * how a blow spreads over particles.
 */
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Props;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Match;

/// <summary>Cones and other things that cars hit.</summary>
public sealed class CollisionHandlerTests : TestTrack
{
    /// <summary>
    /// Holds the words in the order the events came. It starts empty in each case, as xunit makes a
    /// new instance for it.
    /// </summary>
    private readonly List<string> told = [];

    [Fact]
    public void A_cone_hit_at_60_flies_counts_as_broken_and_stands_again_after_ten_seconds()
    {
        Ground();
        var cone = Cone(Vector3.Zero);
        var car = Car(at: new Vector3(0, 0, -12));
        // 60 km/h are about 16.7 m/s, so the 12 metres to the cone take roughly 0.7 of the two
        // seconds played below.
        car.RigidBody.Velocity = new Vector3(0, 0, 60 / 3.6f);
        // Up.Y is the cosine of the lean: 1 is upright, 0 lies flat, and below 0 the cone has
        // turned by more than 90 degrees.
        var (highest, steepest) = (0f, 1f);
        for (var time = 0f; time < 2; time += Frame)
        {
            Play();
            // The driver brakes once the cone counts as broken.
            car.brakeInput = car.DestructedObjectsCount;
            (highest, steepest) = (Math.Max(highest, cone.Position.Y), Math.Min(steepest, cone.Transform.Up.Y));
        }
        Assert.True(cone.Position.Z > 10, $"It only got to {cone.Position}.");
        Assert.True(highest > 0.5f && steepest < 0, $"It rose by {highest:0.0} m and leant by {MathF.Acos(steepest) * Maths.ToDegrees:0} degrees.");
        Assert.Equal(1, car.DestructedObjectsCount);
        // This ends ten seconds after the start but less than ten after the hit, so the cone must
        // still lie where it fell. The 1.5 seconds below carry it past that moment.
        PlaySeconds(8);
        Assert.True(cone.Position.Z > 10);
        PlaySeconds(1.5);
        Stands(cone);
    }

    [Fact]
    public void A_cone_does_not_return_into_a_parked_car_or_a_person()
    {
        Ground();
        var cone = Cone(Vector3.Zero);
        var car = Car(at: new Vector3(30, 0, 0));
        // A trigger pushes nothing, so the person cannot shove the cone aside; Street names this
        // collider among the characters of the match.
        var walker = new SceneObject("Avatar").Add<CapsuleCollider>(static body => body.IsTrigger = true);
        walker.Transform.Position = new Vector3(0, 0, 50);
        Current<IMatch>.It = new Street(walker);
        PlaySeconds(1);
        Throw(cone);
        // The car takes the cone's place after the cone has been knocked away. Fifteen seconds are
        // more than the ten a return needs, and the person is far off, so it is the car that holds
        // the cone back.
        car.RigidBody.Place(new Vector3(0, 0, 1), Quaternion.Identity);
        PlaySeconds(15);
        Assert.True(Away(cone) > 3);

        // Car and person change places without a frame between them, so the cone finds no free
        // moment to return.
        car.RigidBody.Place(new Vector3(30, 0, 0), Quaternion.Identity);
        walker.Transform.Position = new Vector3(0.5f, 0, 0);
        PlaySeconds(10);
        Assert.True(Away(cone) > 3);

        walker.Transform.Position = new Vector3(0, 0, 50);
        PlaySeconds(10);
        Stands(cone);
    }

    /// <summary>
    /// Exactly 10 m/s is still soft and 10.5 is hard. On layer 0 the visitor is not taken for a car
    /// in spite of its tag, so just the general event comes. A car on the other layer is ignored
    /// once the gate listens for the local player alone. "From 0" is the length of the normal,
    /// which is zero in a trigger.
    /// </summary>
    [Theory]
    [InlineData(10, GameLayers.CarCollider, false, "car, soft car, soft")]
    [InlineData(10.5f, GameLayers.CarCollider, false, "car, hard, hard car, hard car from 0")]
    [InlineData(10.5f, GameLayers.CarOtherCollider, false, "car, hard, hard car, hard car from 0")]
    [InlineData(10.5f, GameLayers.CarOtherCollider, true, "")]
    [InlineData(10.5f, 0, false, "hard")]
    public void Listeners_hear_once_a_visit_who_came_and_how_hard(float speed, int layer, bool onlyForPlayer, string wanted)
    {
        // A hit is hard above 10 m/s.
        var handler = Gate(gate => gate.OnlyForLocalPlayer = onlyForPlayer);
        // With a cabin, as cars have one.
        Visitor(speed, layer).Object.Add<BoxCollider>(static cabin => cabin.Center = new Vector3(0, 0, -1));
        // From -4 the visitor gets to 6 or further in this second, past the gate's end at 2. Its
        // two colliders both go through, yet the events must come once.
        PlaySeconds(1);
        Assert.Equal(wanted, string.Join(", ", told));
        Assert.Equal(wanted.Contains("hard"), handler.IsReturning);
    }

    [Fact]
    public void Hits_during_the_delay_count_as_one_and_are_forgotten_when_the_thing_is_put_back()
    {
        var handler = Gate(static gate => gate.EventsDelay = 0.5f);
        Visitor(11, 0);
        // Starting 2.5 m further back at the same 11 m/s, this one arrives about 0.23 seconds
        // after the first, within the delay of 0.5. The delay runs from the hit, so nothing has
        // been told half a second after the start.
        Visitor(11, 0, away: 2.5f);
        PlaySeconds(0.5);
        Assert.Empty(told);
        PlaySeconds(1);
        Assert.Equal(["hard"], told);

        Visitor(11, 0);
        PlaySeconds(0.4);
        // The third visitor is in the gate by now, but its delay has not run out. The reset drops
        // that hit, and "back" is all that is heard.
        handler.ResetForced();
        PlaySeconds(1);
        Assert.Equal(["hard", "back"], told);
        Visitor(11, 0);
        PlaySeconds(1);
        Assert.Equal(["hard", "back", "hard"], told);
    }

    [Fact]
    public void A_listener_that_fails_keeps_nobody_from_hearing_and_the_thing_returns_once_after_its_last_hit()
    {
        Expect("listener fails");
        // This listener is attached before those of Gate and so is called first. "hard" can be
        // noted only if its exception does not stop the rest.
        var handler = Gate(static gate => gate.OnHighVelocity += static () => throw new InvalidOperationException("A listener fails"));
        Visitor(11, 0);
        PlaySeconds(4);
        Visitor(11, 0);
        // Thirteen seconds have passed since the start, more than ten since the first hit but
        // fewer since the second. That "back" is missing shows that the second hit began the wait
        // anew.
        PlaySeconds(9);
        Assert.Equal(["hard", "hard"], told);
        PlaySeconds(20);
        Assert.Equal(["hard", "hard", "back"], told);
        Assert.False(handler.IsReturning);
    }

    [Fact]
    public void Leaves_fly_up_where_the_blow_falls()
    {
        var leaves = new SceneObject("Leaves").Add<Particles>(static leaves => (leaves.PlaysAtStart, leaves.Life) = (false, 60));
        foreach (var away in new[] { 0, 2.5f, 6 }) leaves.Emit(new Vector3(0, 0, away), Vector3.Zero);
        leaves.Object.Add<ParticleVelocityModifier>(whirl => whirl.ParticleSystem = leaves).ModifyParticlesVelocity(Vector3.Zero, new Vector3(8, 0, 0));
        // The blow is full at its centre, half as strong 2.5 m away and gone at 6 m.
        Assert.Equal([8, 4, 0], leaves.Live.ToArray().Select(static leaf => leaf.Velocity.X));
    }

    /// <summary>
    /// The box is 0.7 high with its centre at 0.36, so its lower face begins one centimetre above
    /// the ground.
    /// </summary>
    private static Body Cone(Vector3 place)
    {
        var cone = new SceneObject("Cone");
        cone.Transform.Position = place;
        cone.Add<BoxCollider>(static box => (box.Size, box.Center) = (new Vector3(0.4f, 0.7f, 0.4f), new Vector3(0, 0.36f, 0)));
        var body = cone.Add<Body>(static body => (body.Mass, body.CenterOfMass) = (3, new Vector3(0, 0.2f, 0)));
        cone.Add<CollisionHandler>(static hit => hit.ResetOnLowVelocity = true);
        cone.Add<Tumbler>();
        return body;
    }

    /// <summary>Something heavy hits the cone from the left.</summary>
    private static void Throw(Body cone)
    {
        var ram = new SceneObject("Ram");
        ram.Transform.Position = cone.Position + new Vector3(-1, 0.4f, 0);
        ram.Add<BoxCollider>(static box => box.Size = new Vector3(0.3f));
        ram.Add<Body>(static body => (body.Mass, body.Velocity) = (100, new Vector3(15, 3, 0)));
        PlaySeconds(0.2);
        // The ram is taken away so that it does not lie about near the cone's place during the
        // long waits that follow.
        ram.Destroy();
    }

    /// <summary>
    /// Measures along the ground from the origin, so it fits cones that were placed at zero.
    /// </summary>
    private static float Away(Body cone) => (cone.Position with { Y = 0 }).Length();

    private static void Stands(Body cone)
    {
        Assert.True(Away(cone) < 0.02f && cone.Transform.Up.Y > 0.99f, $"It is at {cone.Position}.");
        Assert.True(cone.Velocity.Length() < 0.01f && cone.AngularVelocity.Length() < 0.01f);
    }

    /// <summary>A gate that cars drive through; what its listeners hear is noted.</summary>
    private CollisionHandler Gate(Action<CollisionHandler> prepare)
    {
        var gate = new SceneObject("Gate");
        gate.Add<BoxCollider>(static box => (box.Size, box.IsTrigger) = (new Vector3(4), true));
        // The settings are made here, before the listeners below are attached.
        var handler = gate.Add(prepare);
        handler.OnCarEntered += (_, _) => told.Add("car");
        handler.OnHighVelocity += () => told.Add("hard");
        handler.OnCarHighVelocity += _ => told.Add("hard car");
        handler.OnCarHighVelocityWithNormal += (_, normal) => told.Add($"hard car from {normal.Length()}");
        handler.OnCarLowVelocity += _ => told.Add("soft car");
        handler.OnLowVelocity += () => told.Add("soft");
        handler.OnReset += () => told.Add("back");
        return handler;
    }

    /// <summary>
    /// Starts 4 m before the middle of the gate, or further by away. Without gravity it keeps its
    /// height and speed, so its time of arrival can be reckoned.
    /// </summary>
    private static Body Visitor(float speed, int layer, float away = 0)
    {
        var car = new SceneObject("Visitor") { Layer = layer };
        car.Transform.Position = new Vector3(0, 0, -4 - away);
        car.Add<BoxCollider>();
        car.Add<CarTag>();
        return car.Add<Body>(body => (body.UsesGravity, body.Velocity) = (false, new Vector3(0, 0, speed)));
    }

    private sealed class Street(Collider walker) : IMatch
    {
        public GameType GameType => GameType.FreeRoam;
        public string VoiceChannel => "";
        public Transform? Player => null;
        public IEnumerable<Collider?> Characters => [walker];
        public void PlayQueued(string clip) { }
    }
}
