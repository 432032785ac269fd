/*
 * Tests the physics as a game sees it: falling and resting, contacts and triggers, queries, moving
 * platforms, and fast boxes against thin or jointed walls. Ground and Ball build the usual set-up,
 * while Ear and Feet are components that record the callbacks they get. Each test builds its
 * objects, plays frames and then compares positions, speeds or records with values worked out by
 * hand. Tests that try many starting places destroy the body after each try, so the next one finds
 * the way free.
 */
using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;

namespace Orvo.Tests.Engine.Physics;

public sealed class BodyTests : FreshGame
{
    /// <summary>
    /// The box is 1 m thick and its centre lies half a metre below top, so its upper face is
    /// exactly at top.
    /// </summary>
    private static SceneObject Ground(float top = 0)
    {
        var ground = new SceneObject("Ground");
        ground.Transform.Position = new Vector3(0, top - 0.5f, 0);
        ground.Add<BoxCollider>(box => box.Size = new Vector3(200, 1, 200));
        return ground;
    }

    private static Body Ball(Vector3 at, float radius = 0.5f)
    {
        var ball = new SceneObject("Ball");
        ball.Transform.Position = at;
        ball.Add<SphereCollider>(sphere => sphere.Radius = radius);
        return ball.Add<Body>();
    }

    private sealed class Ear : Component
    {
        public List<string> Heard { get; } = [];
        public Contact Contact { get; private set; }

        protected override void OnContact(in Contact contact)
        {
            Contact = contact;
            Heard.Add("contact " + contact.Other.Object);
        }

        protected override void OnTriggerEnter(Collider other) => Heard.Add("enter " + other.Object);
        protected override void OnTriggerExit(Collider other) => Heard.Add("exit " + other.Object);
    }

    /// <summary>
    /// Keeps the names of what is touched right now: a contact adds one and its end removes one. A
    /// missing or doubled callback leaves the list wrong.
    /// </summary>
    private sealed class Feet : Component
    {
        public List<string> Under { get; } = [];
        protected override void OnContact(in Contact contact) => Under.Add(contact.Other.Object.Name);
        protected override void OnContactEnd(Collider own, Collider other) => Under.Remove(other.Object.Name);
    }

    [Fact]
    public void A_body_is_told_when_it_leaves_the_ground_and_when_the_ground_is_taken_away()
    {
        var ground = Ground();
        var ball = Ball(new Vector3(0, 0.6f, 0));
        var feet = ball.Object.Add<Feet>();
        PlaySeconds(3);
        Assert.True(ball.IsAsleep);
        Assert.Equal(["Ground"], feet.Under);

        // At 4 m/s the ball is in the air for about 0.8 s, so it is still well above the ground at
        // 0.3 s and has long landed 4 s later.
        ball.Push(new Vector3(0, 4, 0), PushMode.SpeedChange);
        PlaySeconds(0.3);
        Assert.Empty(feet.Under);
        PlaySeconds(4);
        Assert.Equal(["Ground"], feet.Under);

        ground.Active = false;
        // The ball lies still and nothing pushes it, so the end of the contact has to come from
        // the ground's disappearance alone.
        PlaySeconds(0.2);
        Assert.Empty(feet.Under);
    }

    [Fact]
    public void A_body_falls_like_a_stone_and_comes_to_rest_on_the_ground()
    {
        Ground();
        var ball = Ball(new Vector3(0, 10.5f, 0));
        ball.AngularDamping = 0;
        PlaySeconds(1);
        // In its first second a stone falls 4.905 m.
        Assert.Equal(10.5f - 4.905f, ball.Position.Y, 0.25f);
        PlaySeconds(3);
        Assert.Equal(0.5f, ball.Position.Y, 0.02f);
        Assert.Equal(ball.Position.Y, ball.Transform.Position.Y, 0.001f);
        Assert.True(ball.IsAsleep);

        ball.Push(new Vector3(2, 0, 0), PushMode.SpeedChange);
        PlaySeconds(0.5);
        // At 2 m/s it would slide 1 m in this half second. Friction that makes it roll leaves five
        // sevenths of the speed, about 0.7 m, which still passes.
        Assert.True(ball.Position.X > 0.5f, "A push wakes it.");
    }

    [Fact]
    public void A_ray_on_the_seam_of_two_triangles_finds_the_ground()
    {
        const int Steps = 12;
        var corners = new List<Vector3>();
        var triangles = new List<int>();
        // Builds a wavy grid of 13 by 13 corners, from -10.2 to 10.2 in x and from -7.8 to 7.8 in
        // z.
        for (var z = 0; z <= Steps; z++)
            for (var x = 0; x <= Steps; x++) corners.Add(new Vector3(x * 1.7f - 10.2f, MathF.Sin(x * 0.9f) * 0.2f + z * 0.03f, z * 1.3f - 7.8f));
        for (var z = 0; z < Steps; z++)
            for (var x = 0; x < Steps; x++)
            {
                // Corners are stored row by row, 13 to a row. For z = 1 and x = 2 the square has
                // the corners 15, 16, 28 and 29. Both triangles list them in the order that makes
                // the face look up, which the later ray from below depends on.
                var corner = z * (Steps + 1) + x;
                triangles.AddRange([corner, corner + Steps + 1, corner + 1, corner + 1, corner + Steps + 1, corner + Steps + 2]);
            }
        new SceneObject("Road").Add<MeshCollider>(road => road.Mesh = new Mesh { Positions = [.. corners], Triangles = [[.. triangles]] });
        Play();

        var missed = 0;
        for (var i = 0; i < triangles.Count; i += 3)
            for (var side = 0; side < 3; side++)
                for (var part = 0; part <= 10; part++)
                {
                    // Takes eleven points along each side of each triangle, both ends included, so
                    // rays fall exactly on shared edges and corners, where rounding could let a
                    // ray slip between two triangles.
                    var on = Vector3.Lerp(corners[triangles[i + side]], corners[triangles[i + (side + 1) % 3]], part / 10f);
                    // Points close to the outer rim are left out, since there a miss may be right.
                    if (MathF.Abs(on.X) > 10 || MathF.Abs(on.Z) > 7.7f) continue;
                    if (!PhysicsWorld.Ray(on + Vector3.UnitY * 3, -Vector3.UnitY, 10, out _)) missed++;
                }
        Assert.Equal(0, missed);

        // The collider is a ground, not a roof, and it ends at its rim.
        Assert.True(PhysicsWorld.Ray(new Vector3(0.3f, 5, 0.2f), -Vector3.UnitY, 10, out var hit));
        Assert.InRange(hit.Normal.Y, 0.9f, 1);
        Assert.Equal(hit.Point.Y, 5 - hit.Distance, 1e-4f);
        Assert.False(PhysicsWorld.Ray(new Vector3(0.3f, -5, 0.2f), Vector3.UnitY, 10, out _));
        // The mesh ends at x = 10.2, so a ray at 10.3 must find nothing.
        Assert.False(PhysicsWorld.Ray(new Vector3(10.3f, 5, 0.2f), -Vector3.UnitY, 10, out _));
    }

    [Fact]
    public void Pushes_mean_what_their_mode_says()
    {
        var thing = Ball(Vector3.Zero);
        (thing.Mass, thing.UsesGravity) = (4, false);
        // Each time a push of 10 on 4 kg, for one step of 0.02 s.
        foreach (var (mode, speed) in new[] { (PushMode.Force, 0.05f), (PushMode.Acceleration, 0.2f), (PushMode.Impulse, 2.5f), (PushMode.SpeedChange, 10f) })
        {
            // The speed left by the mode before would add to this one, so each mode starts from
            // rest.
            thing.Stop();
            thing.Push(new Vector3(10, 0, 0), mode);
            Play();
            // A force gives 10 / 4 * 0.02 = 0.05 m/s and an acceleration 10 * 0.02 = 0.2. An
            // impulse is divided by the mass alone, 10 / 4 = 2.5, and a speed change is taken as
            // it is.
            Assert.Equal(speed, thing.Velocity.X, speed * 0.01f);
        }

        thing.Stop();
        // The arm (0.5, 0, 0) crossed with the push (0, 0, 1) gives a turning moment of (0, -0.5,
        // 0), hence the negative Y.
        thing.PushAt(new Vector3(0, 0, 1), new Vector3(0.5f, 0, 0) + thing.WorldCenterOfMass, PushMode.Impulse);
        Play();
        Assert.True(thing.AngularVelocity.Y < 0, "A push forward on the right turns it left.");
    }

    [Fact]
    public void The_centre_of_mass_moves_the_balance_and_not_the_object()
    {
        Ground();
        var thing = new SceneObject("Roly-poly");
        thing.Transform.SetPose(new Vector3(0, 0.6f, 0), Maths.FromAngles(60, 0, 0));
        thing.Add<SphereCollider>();
        // With its centre of mass 0.4 m below the middle, the leaning ball is lowest in energy
        // when upright, so gravity turns it back. The damping takes away the swing, which would
        // otherwise go on for long.
        var body = thing.Add<Body>(body => (body.CenterOfMass, body.AngularDamping) = (new Vector3(0, -0.4f, 0), 2));
        Play();
        // Moving the centre of mass must not shift the object itself by those 0.4 m, so after one
        // frame it is still where it was put.
        Assert.Equal(0.6f, thing.Transform.Position.Y, 0.02f);
        PlaySeconds(12);
        // 0.98 is the cosine of about 11 degrees, the lean that is still accepted.
        Assert.True(thing.Transform.Up.Y > 0.98f, $"It rights itself, yet leans {thing.Transform.Angles}.");
    }

    [Fact]
    public void Things_on_layers_that_do_not_collide_pass_through()
    {
        Ground();
        var ghost = Ball(new Vector3(0, 2, 0));
        ghost.Object.Layer = 24;
        PhysicsWorld.LetCollide(24, 0, false);
        PlaySeconds(2);
        // Put back before the assertion, so that the rule is restored even when the test fails.
        PhysicsWorld.LetCollide(24, 0, true);
        Assert.True(ghost.Position.Y < -5);
    }

    [Fact]
    public void Both_sides_hear_of_an_impact_once_with_its_speed()
    {
        var ground = Ground();
        // The ball's lower side is 5 m above the ground, so it lands with the square root of 2 *
        // 9.81 * 5, about 9.9 m/s.
        var ear = Ball(new Vector3(0, 5.5f, 0)).Object.Add<Ear>();
        var floor = ground.Add<Ear>();
        PlaySeconds(3);
        Assert.Equal(["contact Ground"], ear.Heard);
        Assert.Equal(["contact Ball"], floor.Heard);
        // The normal points from the other collider towards the one that is told, so the ball gets
        // +1 and the ground -1. The relative speed is positive although the ball comes down.
        Assert.Equal(1, ear.Contact.Normal.Y, 0.01f);
        Assert.Equal(9.9f, ear.Contact.RelativeSpeed.Y, 0.5f);
        Assert.Equal(0, ear.Contact.Point.Y, 0.1f);
        Assert.Equal(-1, floor.Contact.Normal.Y, 0.01f);
    }

    [Fact]
    public void A_trigger_tells_who_comes_and_goes()
    {
        var zone = new SceneObject("Zone");
        zone.Add<BoxCollider>(box => (box.Size, box.IsTrigger) = (new Vector3(4), true));
        var ear = zone.Add<Ear>();
        var ball = Ball(new Vector3(0, 0, -10));
        ball.UsesGravity = false;
        Play(2);
        Assert.Empty(ear.Heard);

        // The ball is moved in through its transform and later out through its body; the trigger
        // must notice both.
        ball.Object.Transform.Position = Vector3.Zero;
        Play(3);
        Assert.Equal(["enter Ball"], ear.Heard);

        ball.Position = new Vector3(0, 0, 10);
        Play(2);
        Assert.Equal(["enter Ball", "exit Ball"], ear.Heard);

        // Hidden it says nothing; shown again it tells who is inside; what is destroyed has left.
        ear.Heard.Clear();
        ball.Position = Vector3.Zero;
        Play();
        zone.Active = false;
        Play();
        zone.Active = true;
        Play();
        ball.Object.Destroy();
        Play(2);
        // The first entry is from the ball's return and the second from showing the zone again.
        // Hiding the zone adds no exit between them.
        Assert.Equal(["enter Ball", "enter Ball", "exit Ball"], ear.Heard);
    }

    [Fact]
    public void A_platform_carries_what_stands_on_it()
    {
        var platform = new SceneObject("Lift");
        platform.Add<BoxCollider>(box => box.Size = new Vector3(6, 0.5f, 6));
        var lift = platform.Add<Body>(body => body.Kinematic = true);
        var crate = new SceneObject("Crate");
        crate.Transform.Position = new Vector3(0, 0.76f, 0);
        crate.Add<BoxCollider>();
        var load = crate.Add<Body>();
        for (var i = 0; i < 150; i++)
        {
            // 0.02 m in a frame of 0.02 s is 1 m/s sideways and 1 m/s upwards, so 150 frames lift
            // the platform by 3 m.
            lift.MoveTo(lift.Position + new Vector3(0.02f, 0.02f, 0), Quaternion.Identity);
            Play();
        }
        Assert.Equal(3, lift.Position.Y, 0.01f);
        // The crate's centre rests at half the platform's height plus half its own above the
        // platform's centre: 3 + 0.25 + 0.5. Sideways just friction holds it, hence the wider
        // tolerance in X.
        Assert.Equal(3.75f, load.Position.Y, 0.05f);
        Assert.Equal(lift.Position.X, load.Position.X, 0.15f);
    }

    [Fact]
    public void Bodies_are_drawn_between_two_steps()
    {
        var ball = Ball(Vector3.Zero);
        (ball.UsesGravity, ball.Velocity) = (false, new Vector3(1, 0, 0));
        var last = 0f;
        // Three frames for each physics step.
        Play(30, 1 / 150.0);
        for (var i = 0; i < 60; i++)
        {
            last = ball.Transform.Position.X;
            Play(1, 1 / 150.0);
            // At 1 m/s each frame must move the drawn ball by 1/150 m. Without blending it would
            // stand still for two frames and then jump 0.02 m, three times that.
            Assert.Equal(1 / 150f, ball.Transform.Position.X - last, 0.0005f);
        }
    }

    [Fact]
    public void A_fast_body_does_not_pass_through_a_thin_wall()
    {
        var wall = new SceneObject("Wall");
        wall.Add<BoxCollider>(box => box.Size = new Vector3(10, 10, 0.1f));
        // At 90 m/s the ball moves 1.8 m in a step. From -20.3 it reaches -0.5 after eleven steps
        // and would be at 1.3 after twelve, touching the wall at neither place, so a test of the
        // end positions alone would miss it.
        var shot = Ball(new Vector3(0, 0, -20.3f), 0.2f);
        (shot.Fast, shot.UsesGravity, shot.Velocity) = (true, false, new Vector3(0, 0, 90));
        PlaySeconds(1);
        Assert.True(shot.Position.Z < 0);
    }

    [Fact]
    public void Rays_and_overlaps_find_what_they_are_asked_for()
    {
        var ground = Ground();
        var box = new SceneObject("Box") { Layer = 9 };
        box.Transform.Position = new Vector3(0, 2, 0);
        var collider = box.Add<BoxCollider>();
        var body = box.Add<Body>(body => body.Kinematic = true);

        Assert.True(PhysicsWorld.Ray(new Vector3(0, 10, 0), -Vector3.UnitY * 3, 100, out var hit));
        // The box's top is at 2.5, which is 7.5 m below the start. The direction was given with a
        // length of 3, so this also shows that distances are in metres and not in multiples of it.
        Assert.Equal((collider, body, 7.5f), (hit.Collider, hit.Body, hit.Distance));
        Assert.True(PhysicsWorld.Ray(new Vector3(0, 10, 0), -Vector3.UnitY, 100, out hit, without: body));
        Assert.Equal(ground, hit.Collider.Object);
        // Layers is a mask of bits: 1 is layer 0 alone, so the box on layer 9 is passed over and
        // the ground is hit at 10 m.
        Assert.True(PhysicsWorld.Ray(new Vector3(0, 10, 0), -Vector3.UnitY, 100, out hit, layers: 1));
        Assert.Equal(10, hit.Distance, 0.001f);
        Assert.False(PhysicsWorld.Ray(new Vector3(0, 10, 0), -Vector3.UnitY, 7, out _));

        // The box ends at x = 0.5, so a thin ray at 0.9 would miss it. The sphere reaches down to
        // x = 0.4 and catches the edge, which gives a slanting normal.
        Assert.True(PhysicsWorld.SphereCast(new Vector3(0.9f, 10, 0), 0.5f, -Vector3.UnitY, 100, out hit));
        Assert.Equal(collider, hit.Collider);
        Assert.True(hit.Normal.Y > 0);

        var found = new List<Collider>();
        PhysicsWorld.InBox(new Vector3(0, 1, 0), new Vector3(1, 3, 1), Quaternion.Identity, found);
        Assert.Equal(2, found.Count);
        PhysicsWorld.InSphere(new Vector3(0, 5, 0), 1, found);
        // The list still held two colliders from the query before, so a query has to empty it
        // before filling it.
        Assert.Empty(found);
        Assert.Equal(new Vector3(0.5f, 2, 0), collider.ClosestPoint(new Vector3(4, 2, 0)));
    }

    [Fact]
    public void Meshes_hold_up_what_falls_on_them()
    {
        new SceneObject("Hill").Add<MeshCollider>(static hill => hill.Mesh = new Mesh
        {
            Positions = [new(-10, 0, -10), new(-10, 0, 10), new(10, 2, -10), new(10, 2, 10)],
            Triangles = [[0, 1, 2, 2, 1, 3]],
        });
        Assert.True(PhysicsWorld.Ray(new Vector3(0.5f, 9, 3.3f), -Vector3.UnitY, 20, out var hit));
        // The hill rises from 0 to 2 m over 20 m, so its height is (x + 10) * 0.1, and 1.05 at x =
        // 0.5.
        Assert.Equal(1.05f, hit.Point.Y, 0.001f);

        var wedge = new SceneObject("Wedge");
        wedge.Transform.Position = new Vector3(0, 3, 0);
        wedge.Add<MeshCollider>(mesh => mesh.Mesh = Shapes.Box(new Vector3(2, 0.5f, 1)));
        var body = wedge.Add<Body>(body => body.Mass = 50);
        PlaySeconds(3);
        // The height is worked out from where the body ended, so it may slide a little on the
        // slope: the hill at its X plus half its own height.
        Assert.Equal(1 + body.Position.X * 0.1f + 0.25f, body.Position.Y, 0.05f);
    }

    [Fact]
    public void A_car_that_meets_the_end_of_a_rail_glances_off()
    {
        var post = new SceneObject("Post");
        post.Transform.Rotation = Maths.FromAngles(0, 90, 0);
        post.Add<BoxCollider>(box => (box.Size, box.Surface) = (new Vector3(0.5f, 2, 0.34f), Surface.Named("Test post")));
        // The collider already has this surface, so the test counts on Named giving the same
        // surface for the same name.
        Surface.Named("Test post").Deflects = true;
        foreach (var speed in new[] { 15f, 28, 42 })
            for (var place = -0.9f; place < 1; place += 0.3f)
            {
                var thing = new SceneObject("Thing");
                thing.Transform.Position = new Vector3(place, 0.5f, -8);
                thing.Add<BoxCollider>(static box => box.Size = new Vector3(1.8f, 0.6f, 4.3f));
                var body = thing.Add<Body>(static body => (body.UsesGravity, body.Mass, body.Fast) = (false, 1300, true));
                body.Velocity = new Vector3(0, 0, speed);
                PlaySeconds(1);
                // Both are needed: a car that bounces straight back keeps its speed but not its
                // way, and one that is slowly pushed past has lost its speed.
                Assert.True(body.Velocity.Length() > speed * 0.75f && body.Position.Z > 2, $"At {speed} m/s from {place} it got to {body.Position} with {body.Velocity}.");
                thing.Destroy();
            }
    }

    [Fact]
    public void A_body_sliding_along_a_row_of_blocks_is_neither_stopped_nor_thrown_up_by_the_next_one()
    {
        // Metres of each block, and degrees by which the next one turns.
        const float Long = 4, Turn = 2.5f;
        var (place, heading) = (Vector3.Zero, 0f);
        for (var i = 0; i < 14; i++, heading -= Turn)
        {
            var (sin, cos) = MathF.SinCos(heading * Maths.ToRadians);
            var block = new SceneObject("Block");
            // Place is the joint where the block begins, so its centre lies half a length further
            // on. The extra 90 degrees lay the block's long X side along the heading.
            block.Transform.SetLocalPose(place + new Vector3(sin, 0, cos) * (Long / 2), Maths.FromAngles(0, heading + 90, 0));
            block.Add<BoxCollider>(static box => box.Size = new Vector3(Long, 3, 0.8f));
            place += new Vector3(sin, 0, cos) * Long;
        }
        // Shifting the start by half a metre over one block's length changes where between two
        // joints the body first meets the wall.
        for (var start = 0f; start < Long; start += 0.5f)
        {
            var thing = new SceneObject("Thing");
            (thing.Transform.Position, thing.Transform.Rotation) = (new Vector3(-2.6f, 0.3f, start), Maths.FromAngles(0, 4, 0));
            thing.Add<BoxCollider>(static box => (box.Size, box.Surface) = (new Vector3(1.8f, 0.8f, 4.3f), Surface.Named("Smooth")));
            var body = thing.Add<Body>(static body => (body.UsesGravity, body.Mass, body.Fast) = (false, 1300, true));
            body.Velocity = thing.Transform.Forward * 60;
            PlaySeconds(0.7);
            // Without gravity nothing brings the body down again, so even a brief upward kick from
            // a joint carries it on and shows in its height.
            Assert.True(body.Velocity.Length() > 40 && body.Position.Y < 0.9f, $"From {start} it got to {body.Position} with {body.Velocity}.");
            thing.Destroy();
        }
    }

    [Fact]
    public void A_body_pushed_against_a_joint_of_a_thin_rail_gets_away_again()
    {
        Vector3[] posts = [new(-6, 0, 0.55f), new(-3, 0, 0.15f), new(0, 0, 0), new(3, 0, 0.15f), new(6, 0, 0.55f)];
        var rail = new Mesh { Positions = [.. posts, .. posts.Select(post => post + Vector3.UnitY)] };
        var sides = new List<int>();
        for (var i = 0; i + 1 < posts.Length; i++)
        {
            // The upper corners follow the lower ones, five further on: the first field uses 0, 5,
            // 6 and 1. Each field is added twice, the second time in reverse order, so the rail is
            // solid from both sides.
            var (a, b, c, d) = (i, i + posts.Length, i + 1 + posts.Length, i + 1);
            sides.AddRange([a, b, c, a, c, d, d, c, b, d, b, a]);
        }
        rail.Triangles = [[.. sides]];
        new SceneObject("Rail").Add<MeshCollider>(wall => wall.Mesh = rail);
        // The last two start with their noses through the rail.
        foreach (var (place, width, length) in new[]
        {
            (-2f, 4.3f, 1.8f), (-1, 4.3f, 1.8f), (0, 4.3f, 1.8f), (1, 4.3f, 1.8f), (2, 4.3f, 1.8f), (-1, 1.8f, 4.3f), (0, 1.8f, 4.3f),
        })
        {
            var thing = new SceneObject("Thing");
            thing.Transform.Position = new Vector3(place, 0.5f, -1.2f);
            thing.Add<BoxCollider>(box => box.Size = new Vector3(width, 0.6f, length));
            var body = thing.Add<Body>(body => (body.UsesGravity, body.Mass, body.Fast) = (false, 1300, true));
            Push(new Vector3(0, 0, 4), 1);
            Push(new Vector3(0, 0, -4), 1.5);
            // With no rail the two pushes would leave the body near z = 2.3, so this asks both
            // that the rail held it and that it then let go. From rest, the second push alone
            // moves it 4.5 m back.
            Assert.True(body.Position.Z < -2, $"From {place} it got to {body.Position}.");
            thing.Destroy();

            void Push(Vector3 push, double seconds)
            {
                // The push is given anew before each frame, because an acceleration acts for one
                // step only.
                for (var time = 0.0; time < seconds; time += Frame)
                {
                    body.Push(push, PushMode.Acceleration);
                    Play();
                }
            }
        }
    }

    [Theory]
    [InlineData(30)]
    [InlineData(90)]
    public void However_hard_it_is_thrown_a_fast_body_stays_on_its_side_of_a_thin_sheet(float speed)
    {
        Ground();
        var sheet = new SceneObject("Sheet");
        // The corners run so that the face looks towards the car. The sheet has no thickness, so a
        // body that gets its centre past it finds nothing to push it back.
        sheet.Add<MeshCollider>(wall =>
            wall.Mesh = new Mesh { Positions = [new(-9, -1, 20), new(-9, 9, 20), new(9, 9, 20), new(9, -1, 20)], Triangles = [[0, 1, 2, 0, 2, 3]] });
        var car = new SceneObject("Car");
        car.Transform.Position = new Vector3(0, 0.8f, 0);
        car.Add<BoxCollider>(box => box.Size = new Vector3(1.8f, 1, 4.2f));
        var body = car.Add<Body>(body => (body.Mass, body.Fast) = (1300, true));
        body.Velocity = new Vector3(0, 0, speed);
        for (var i = 0; i < 100; i++)
        {
            // An engine that goes on pushing.
            body.Push(new Vector3(0, 0, 8000));
            Play();
            // Checked after each frame, so that a body that breaks through and returns is caught
            // as well.
            Assert.True(body.Position.Z < 20, $"It came through after {i} steps.");
        }
    }

    [Fact]
    public void A_car_scraping_over_the_joints_of_a_kerb_is_not_thrown_up_by_its_face()
    {
        // The kerb's height, the width of its slanting face, and the metres from joint to joint.
        const float High = 0.13f, Face = 0.14f, Joint = 2;
        Ground();
        List<Vector3> corners = [];
        List<int> triangles = [];
        for (var z = -20f; z < 20; z += Joint)
        {
            // Each section gets six corners of its own, two at each edge of the profile, and
            // shares none with its neighbour, so there is a real joint every 2 m.
            foreach (var (x, y) in new[] { (0f, 0f), (Face, High), (90f, High) })
                for (var end = 0; end < 2; end++) corners.Add(new Vector3(x, y, z + end * Joint));
            // Adds two strips for the section just made: the slanting face from its first four
            // corners and the flat top from its last four.
            for (var strip = corners.Count - 6; strip < corners.Count - 2; strip += 2) triangles.AddRange([strip, strip + 1, strip + 3, strip, strip + 3, strip + 2]);
        }
        new SceneObject("Kerb").Add<MeshCollider>(kerb => kerb.Mesh = new Mesh { Positions = [.. corners], Triangles = [[.. triangles]] });
        foreach (var heading in new[] { 20f, 40, 60, 75, 90 })
            foreach (var aside in new[] { 0f, 0.5f, 1.1f, 1.6f })
            {
                var car = new SceneObject("Car");
                // The car's underside lies exactly on the kerb's top and its side reaches over the
                // slanting face, so it scrapes over the joints of both. The values of aside shift
                // it against those joints.
                car.Transform.SetPose(new Vector3(0.8f, High + 0.25f, aside), Maths.FromAngles(0, heading, 0));
                car.Add<BoxCollider>(static box => box.Size = new Vector3(1.8f, 0.5f, 4.2f));
                var body = car.Add<Body>(static body => (body.Mass, body.Fast) = (1300, true));
                body.Velocity = Vector3.Transform(new Vector3(0, 0, 35), body.Rotation);
                for (var i = 0; i < 30; i++)
                {
                    Play();
                    // The face slopes at about 43 degrees, so a contact that took its normal at a
                    // joint would turn part of the 35 m/s into a rise. It is checked in each frame
                    // because gravity would soon hide a short jump.
                    Assert.True(body.Velocity.Y < 1, $"With {heading} degrees from {aside} it rises with {body.Velocity.Y:0.0} m/s.");
                }
                car.Destroy();
            }
    }

    [Fact]
    public void A_body_that_tumbles_makes_no_garbage()
    {
        var thing = new SceneObject("Thing");
        thing.Transform.LocalScale = new Vector3(1.1f);
        foreach (var side in new[] { -1, 1 })
        {
            var part = new SceneObject("Part", thing);
            part.Transform.LocalPosition = new Vector3(side, 0, 0);
            part.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (Shapes.Box(Vector3.One), true));
        }
        // Without gravity and damping the body goes on turning while the memory is measured.
        var body = thing.Add<Body>(body => (body.UsesGravity, body.AngularDamping) = (false, 0));
        body.AngularVelocity = new Vector3(1, 2, 3);
        // Lets the first frames pass unmeasured, so that what is set up once does not count.
        PlaySeconds(2);
        // The runtime makes some garbage of its own now and then.
        var garbage = new long[8];
        for (var i = 0; i < garbage.Length; i++)
        {
            // The start is stored as a negative number and the end is added to it, so -1000 and
            // then 1040 leave 40 bytes. Allocations on other threads are not counted.
            garbage[i] = -GC.GetAllocatedBytesForCurrentThread();
            PlaySeconds(0.5);
            garbage[i] += GC.GetAllocatedBytesForCurrentThread();
        }
        // The smallest of the eight samples counts: garbage made in every half second would raise
        // them all, while a chance allocation spoils just some of them.
        Assert.InRange(garbage.Min(), 0, 60);
    }
}
