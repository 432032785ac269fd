/*
 * Simulates the line between a player and the others who see his car, and measures how well
 * CarFollower leads the copy. Most tests describe the owner's true state in each frame and hand it
 * to Drive, which advances the clock, sends, delays or loses messages, lets the follower hear
 * those that are due, and plays the physics. The test of two drivers runs that same line in both
 * directions by itself. The clock, the time of the next message, the messages underway and the
 * dice are shared by all steps of a test, so time has to move forward through now alone.
 */
using Orvo.Contract.Rooms;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Match;

/// <summary>Another player's car, reported eight times a second over a line with 100 ms delay, 20 ms of jitter and 5 % loss.</summary>
public sealed class CarFollowerTests(ITestOutputHelper output) : TestTrack
{
    /// <summary>
    /// 100 km/h in metres per second, about 27.8.
    /// </summary>
    private const float Speed = 100 / 3.6f;
    private const float Radius = 60;
    /// <summary>
    /// Positions are written and read against these bounds, so the states that a test sends have to
    /// stay within them.
    /// </summary>
    private static readonly WorldRanges Map = new(new Bounds(new Vector3(-500, -50, -500), new Vector3(500, 200, 500)));

    /// <summary>
    /// A fixed seed, so that the same messages are late or lost in each run and a failure can be
    /// repeated.
    /// </summary>
    private readonly Random dice = new(7);
    /// <summary>
    /// A message waits here until At, when it arrives. SentAt is what the follower is told.
    /// </summary>
    private readonly List<(double At, double SentAt, byte[] Message)> underway = [];
    /// <summary>
    /// Cleared and filled again for each message, so the bytes are copied out before they are put
    /// underway.
    /// </summary>
    private readonly PacketWriter packet = new();
    private double now = 5000;
    /// <summary>
    /// Starts below now, so the first frame already sends.
    /// </summary>
    private double nextMessage;

    static CarFollowerTests() => GameLayers.Register();

    [Theory]
    [InlineData(0)]
    [InlineData(35)]
    public void A_car_that_drives_circles_or_slides_through_them_is_shown_where_it_is_without_a_jump(float slide)
    {
        Ground();
        var (start, copy) = (now, Car());
        var follower = new CarFollower(copy);
        var (worst, worstDelayed, jerk, worstTurn, shown) = (0f, 0f, 0f, 0f, 0f);
        var (before, speedBefore) = (Vector3.Zero, Vector3.Zero);
        for (var time = 0f; time < 30; time += Frame)
        {
            Drive(copy, follower, Owner(now), touches: false);
            var (place, speed) = (copy.RigidBody.Position, (copy.RigidBody.Position - before) / Frame);
            // The copy starts from a stand and has to catch up first, so the first two seconds are
            // not measured.
            if (time > 2)
            {
                var (real, delayed) = (Owner(now), Owner(now - 0.1));
                worst = Math.Max(worst, Vector3.Distance(place, real.Position));
                // What is left beyond the 2.8 m that the car covers in those 0.1 s. It is printed
                // for comparison and not asserted.
                worstDelayed = Math.Max(worstDelayed, Vector3.Distance(place, delayed.Position) - Speed * 0.1f);
                // The speed is taken from the places shown and not from the body, so a copy that
                // is moved without any velocity shows up as a jump too.
                jerk = Math.Max(jerk, Vector3.Distance(speed, speedBefore));
                worstTurn = Math.Max(worstTurn, Maths.Angle(copy.RigidBody.Rotation, real.Rotation));
                // 28 of the 30 seconds are measured, so 28 / Frame is the number of steps and the
                // sum becomes an average.
                shown += MathF.Abs(SlideAngle(copy)) / (28 / Frame);
            }
            (before, speedBefore) = (place, speed);
        }
        output.WriteLine($"Slide {slide}: {worst:0.00} m from where it is, {worstDelayed:0.00} m from its delayed place, {worstTurn:0.0} degrees off; "
            + $"from step to step its speed changes by {jerk:0.00} m/s at most; it slides by {shown:0} degrees.");
        Assert.True(worst < 2 && worstTurn < 8);
        Assert.True(jerk < 2.5f, "The car jumps.");
        Assert.Equal(slide, shown, 4f);

        CarState Owner(double time)
        {
            // 27.8 m/s on a radius of 60 m is about 0.46 radians a second, a full circle in some
            // 13.6 s.
            var angle = (float)(time - start) * Speed / Radius;
            var (sine, cosine) = MathF.SinCos(angle);
            return new CarState
            {
                // Gas, forwards, third gear.
                Controls = (short)(1 + 16 + (3 << 5)),
                Position = new Vector3(Radius * (1 - cosine), 0, Radius * sine),
                Velocity = new Vector3(sine, 0, cosine) * Speed,
                Rotation = Maths.FromAngles(0, angle * Maths.ToDegrees + slide, 0),
                Spin = new Vector3(0, Speed / Radius, 0),
                Steer = slide > 0 ? -0.6f : 0.4f,
            };
        }
    }

    [Fact]
    public void A_car_that_weaves_through_traffic_points_where_it_does()
    {
        // The heading swings 25 degrees to either side, and one swing there and back takes 2π /
        // 2.2, about 2.9 s.
        const float Most = 25, Sway = 2.2f;
        Ground();
        var (copy, place) = (Car(), Vector3.Zero);
        var follower = new CarFollower(copy);
        var (sum, worst, steps) = (0f, 0f, 0);
        for (var time = 0f; time < 30; time += Frame)
        {
            var (sine, cosine) = MathF.SinCos(time * Sway);
            var heading = Maths.FromAngles(0, Most * sine, 0);
            var speed = Vector3.Transform(Vector3.UnitZ, heading) * Speed;
            place += speed * Frame;
            // In 30 s the car gets nearly 800 m far, beyond the bounds of the map, so the place
            // that is sent starts again at 0 after 400 m. The leap does no harm, as only the
            // direction is measured.
            Drive(copy, follower, new CarState
            {
                Position = place with { Z = place.Z % 400 },
                Velocity = speed,
                Rotation = heading,
                Spin = new Vector3(0, Most * cosine * Sway * Maths.ToRadians, 0),
            }, touches: false);
            if (time < 1) continue;
            var off = Maths.Angle(copy.RigidBody.Rotation, heading);
            (sum, worst, steps) = (sum + off, Math.Max(worst, off), steps + 1);
        }
        output.WriteLine($"It points {sum / steps:0.0} degrees elsewhere on average, {worst:0.0} at most.");
        Assert.True(sum / steps < 3.5f && worst < 15);
    }

    [Fact]
    public void A_crash_is_felt_by_both_and_a_car_in_the_way_is_pushed_and_not_thrown()
    {
        Ground();
        var (own, copy) = (Car(at: new Vector3(0, 0, 30)), Car());
        var follower = new CarFollower(copy);
        var (start, fastest, slowest) = (now, 0f, Speed);
        // Its owner has not hit anything yet, and drives straight on at 50 km/h.
        for (var time = 0f; time < 3.5f; time += Frame)
        {
            // The distance between the centres stands in for a query of the colliders.
            var touches = Vector3.Distance(own.RigidBody.Position, copy.RigidBody.Position) < 5;
            Drive(copy, follower, new CarState
            {
                Position = new Vector3(0, 0, (float)(now - start) * 14),
                Velocity = new Vector3(0, 0, 14),
                Rotation = Quaternion.Identity,
            }, touches);
            fastest = Math.Max(fastest, own.RigidBody.Velocity.Length());
            // The copy starts from a stand, so its first second would make the slowest speed 0
            // without any crash.
            if (time > 1) slowest = Math.Min(slowest, copy.RigidBody.Velocity.Length());
        }
        output.WriteLine($"The car that was hit reached {fastest:0.0} m/s, the other slowed down to {slowest:0.0} m/s.");
        // At least 5 m/s shows that the push was felt. The copy came at 14 m/s, so much more than
        // that would mean the car was thrown.
        Assert.InRange(fastest, 5, 15);
        Assert.InRange(slowest, 0, 10);
    }

    [Theory]
    [InlineData("head-on")]
    [InlineData("beside each other")]
    [InlineData("into the side")]
    [InlineData("from behind")]
    [InlineData("inside each other")]
    public void Two_drivers_who_lean_on_each_other_see_the_same_crush_and_nobody_drives_on_inside_another(string crush)
    {
        // Two screens, far apart in one world: each has its own car and a copy of the other's.
        var screens = new Vector3(2000, 0, 0);
        Ground();
        ((Vector3 Place, float Heading) a, (Vector3 Place, float Heading) b) = crush switch
        {
            "head-on" => ((new Vector3(0, 0, -15), 0f), (new Vector3(0.5f, 0, 15), 180f)),
            "beside each other" => ((new Vector3(-1.3f, 0, 0), 3f), (new Vector3(1.3f, 0, 0), -3f)),
            "into the side" => ((new Vector3(0, 0, -15), 0f), (new Vector3(-15, 0, 0), 90f)),
            "inside each other" => ((new Vector3(0, 0, -25), 0f), (new Vector3(0, 0, -25), 0f)),
            _ => ((new Vector3(0, 0, -25), 0f), (new Vector3(0.4f, 0, 0), 0f)),
        };
        // Index 0 is the first player's car, on the screen at the origin; index 1 is the second's,
        // 2000 m along X.
        var owns = new[] { Car(at: a.Place, turn: Maths.FromAngles(0, a.Heading, 0)), Car(at: b.Place + screens, turn: Maths.FromAngles(0, b.Heading, 0)) };
        // A car that is put into another one was somewhere else before.
        var from = crush == "inside each other" ? 50 * Vector3.UnitX : default;
        // A copy stands on the other player's screen: copies[0] shares the second screen with
        // owns[1], and copies[1] the first with owns[0].
        var copies = new[] { Copy(a.Place + screens + from, a.Heading), Copy(b.Place + from, b.Heading) };
        var followers = Array.ConvertAll(copies, static copy => new CarFollower(copy));
        foreach (var own in owns) (own.RigidBody.Velocity, own.gasInput) = (own.Transform.Forward * 12, 1);
        // The car in front stands without gas, so that it is run into.
        if (crush == "from behind") (owns[1].RigidBody.Velocity, owns[1].gasInput) = (Vector3.Zero, 0);
        var (worst, apart, fastest, passed, turned) = (0f, 0f, 0f, 0f, 0f);
        for (var time = 0f; time < 6; time += Frame)
        {
            // In each frame the messages are sent first, then those that are due are heard, then
            // the followers steer, and the physics is played last, so that it works with what they
            // have just set.
            now += Frame;
            if (now >= nextMessage)
            {
                nextMessage = now + 0.125;
                for (var i = 0; i < 2; i++)
                {
                    // The screen's offset is taken off before sending, so both players speak of
                    // places in the same world. The receiver adds the offset of his own screen.
                    var (own, place) = (owns[i], owns[i].RigidBody.Position - screens * i);
                    new CarState
                    {
                        Position = place,
                        Rotation = own.RigidBody.Rotation,
                        Velocity = own.RigidBody.Velocity,
                        Spin = own.RigidBody.AngularVelocity,
                    }.Write(packet.Clear(), Map);
                    // One in twenty is lost, and the others take 80 to 120 ms. The first byte
                    // tells whose car it is, and the tiny shift keeps the two send times of a
                    // frame apart.
                    if (dice.NextDouble() > 0.05) underway.Add((now + 0.08 + 0.04 * dice.NextDouble(), now + i * 1e-6, [(byte)i, .. packet.Written]));
                }
            }
            // Messages that fall due in the same frame are heard in the order in which they were
            // sent.
            foreach (var (_, sentAt, message) in underway.Where(message => message.At <= now).OrderBy(static message => message.SentAt))
            {
                var heard = CarState.Read(message.AsSpan(1), Map, withPath: false);
                followers[message[0]].Hear(heard with { Position = heard.Position + screens * (1 - message[0]) }, sentAt);
            }
            underway.RemoveAll(message => message.At <= now);
            for (var i = 0; i < 2; i++)
            {
                var touched = new List<Collider>();
                // The box is larger while the follower lets others pass. A car that is just
                // leaving therefore has to get clear by a wider margin before it counts as gone,
                // and the state does not flicker at the edge.
                PhysicsWorld.InBox(copies[i].Transform.Position + Vector3.UnitY * 0.7f, new Vector3(1.8f, 1.35f, 4.3f) + new Vector3(followers[i].LetsPass ? 0.6f : 0.2f), copies[i].Transform.Rotation, touched,
                    1 << GameLayers.CarCollider);
                followers[i].Step(now, touched.Count > 0);
                if (touched.Count > 0) followers[i].Part(owns[i].RigidBody, yields: i == 0);
            }
            Play();
            // How far a car on its owner's screen is from its copy on the other one, both brought
            // back to common coordinates; the worse of the two counts.
            var off = Enumerable.Range(0, 2).Max(i =>
                Vector3.Distance(owns[i].RigidBody.Position - screens * i, copies[i].RigidBody.Position - screens * (1 - i)));
            // By then each has heard of the other.
            if (time < 0.3f) continue;
            worst = Math.Max(worst, off);
            // Adds up time and not frames, so the limit below is half a second in all.
            if (off > 2) apart += Frame;
            if (followers[0].LetsPass || followers[1].LetsPass) passed += Frame;
            // Measured against heading 0, which is a car's own start only in some cases. It is
            // asserted just for the cars inside each other, where both start that way.
            turned = Math.Max(turned, owns.Max(own => Maths.Angle(own.RigidBody.Rotation, Quaternion.Identity)));
            fastest = Math.Max(fastest, owns.Max(static own => own.RigidBody.Velocity.Length()));
        }
        var between = Vector3.Distance(owns[0].RigidBody.Position, owns[1].RigidBody.Position - screens);
        output.WriteLine($"{crush}: up to {worst:0.0} m apart, over 2 m for {apart:0.0} s, passing for {passed:0.0} s, never faster than {fastest:0.0} m/s; "
            + $"in the end {between:0.0} m between them, and turned by up to {turned:0} degrees.");
        // The last condition keeps the cars from ending up within each other, as their centres
        // would then be closer than 1.7 m.
        Assert.True(worst < 3 && apart < 0.5f && fastest < 30 && between > 1.7f);
        Assert.True(crush != "inside each other" || turned < 5, "Cars that are led apart keep their way.");

        static Tarvo_CarControllerV3 Copy(Vector3 at, float heading)
        {
            var copy = Car(at: at, turn: Maths.FromAngles(0, heading, 0));
            // Moved off the layer that the box query asks for, or a copy would find its own
            // colliders and count as touched all the time.
            foreach (var part in copy.Object.GetInChildren<MeshCollider>()) part.Object.Layer = GameLayers.CarOtherCollider;
            return copy;
        }
    }

    [Fact]
    public void A_car_that_is_no_longer_heard_of_rolls_to_a_stand()
    {
        Ground();
        var (copy, start) = (Car(), now);
        var follower = new CarFollower(copy);
        for (var time = 0f; time < 4; time += Frame)
            Drive(copy, follower, time > 2 ? null : new CarState
            {
                Position = new Vector3(0, 0, (float)(now - start) * 20),
                Velocity = new Vector3(0, 0, 20),
                Rotation = Quaternion.Identity
            }, touches: false);
        Assert.True(copy.RigidBody.Velocity.Length() < 0.1f);
        // At 20 m/s the owner was 40 m along when he fell silent after 2 s, so the copy may roll
        // on for at most 22 m.
        Assert.InRange(copy.RigidBody.Position.Z, 40, 62);
        // Half a second more of silence, after the car has come to its stand.
        for (var time = 0f; time < 0.5f; time += Frame) Drive(copy, follower, null, touches: false);
        Assert.True(follower.LetsPass, "It stands in nobody's way.");
    }

    /// <summary>Neither player has seen the other during the gap. In the game where a doll shoots cars that move, a push would cost the one that stands.</summary>
    [Fact]
    public void A_car_that_drives_up_during_a_gap_in_the_line_does_not_ram_one_that_stands()
    {
        // The car is heard of for 1 s while it stands, drives 24 m unheard in the next 3 s, and is
        // then heard of again, 6 m before the one that stands at 30 m.
        const float Away = 3, Heard = 1, Pace = 8;
        Ground();
        var (own, copy, fastest) = (Car(at: new Vector3(0, 0, 30)), Car(), 0f);
        foreach (var part in copy.Object.GetInChildren<MeshCollider>()) part.Object.Layer = GameLayers.CarOtherCollider;
        var follower = new CarFollower(copy);
        for (var time = 0f; time < Heard + Away + 2; time += Frame)
        {
            var driven = Math.Max(0, time - Heard) * Pace;
            Drive(copy, follower, time is > Heard and < Heard + Away ? null : new CarState
            {
                Position = new Vector3(0, 0, driven),
                Velocity = new Vector3(0, 0, time > Heard ? Pace : 0),
                Rotation = Quaternion.Identity,
            }, touches: Vector3.Distance(own.RigidBody.Position, copy.RigidBody.Position) < 5);
            if (time > Heard) fastest = Math.Max(fastest, own.RigidBody.Velocity.Length());
        }
        // It must have gone past the other car, which stood at 30 m, without having pushed it.
        Assert.True(copy.RigidBody.Position.Z > 36 && fastest < 0.5f, $"It was pushed to {fastest:0.0} m/s.");
    }

    [Fact]
    public void A_car_that_is_put_back_onto_the_road_is_there_at_once()
    {
        Ground();
        var copy = Car();
        var (follower, fastest) = (new CarFollower(copy), 0f);
        for (var time = 0f; time < 3; time += Frame)
        {
            // After one second the owner is suddenly 7 m to the side, with no speed that would
            // explain it.
            Drive(copy, follower, new CarState { Position = new Vector3(time < 1 ? 0 : 7, 0, 0), Rotation = Quaternion.Identity }, touches: false);
            // A copy that was driven there would show speed along X; one that is set down there
            // shows next to none.
            fastest = Math.Max(fastest, MathF.Abs(copy.RigidBody.Velocity.X));
        }
        Assert.Equal(7, copy.RigidBody.Position.X, 0.1f);
        Assert.True(fastest < 0.5f, $"It glided there at {fastest:0} m/s.");
    }

    [Fact]
    public void A_car_put_back_where_another_has_stopped_does_not_stay_on_its_roof()
    {
        Ground();
        var (own, copy) = (Car(at: new Vector3(0, 0, 30)), Car());
        foreach (var part in copy.Object.GetInChildren<MeshCollider>()) part.Object.Layer = GameLayers.CarOtherCollider;
        var follower = new CarFollower(copy);
        var highest = 0f;
        for (var time = 0f; time < 8; time += Frame)
        {
            Drive(copy, follower, new CarState { Rotation = Quaternion.Identity }, touches: Vector3.Distance(own.RigidBody.Position, copy.RigidBody.Position) < 5);
            // Measured from a second after the car is put back, so the moment of landing does not
            // count.
            if (time > 2) highest = Math.Max(highest, own.RigidBody.Position.Y);
            // After a second, and only once.
            if (time < 1 || time - Frame >= 1) continue;
            // 0.2 m to the side and 1 m ahead of the copy, so the two overlap.
            own.Respawn(new Transformation(new Vector3(0.2f, 0, 1), Quaternion.Identity));
            follower.MakeWay(now);
        }
        Assert.True(highest < 0.3f, $"It stands {highest:0.0} m high.");
    }

    [Fact]
    public void A_car_put_back_close_beside_a_parked_one_stays_where_it_is()
    {
        Ground();
        var (own, copy) = (Car(at: new Vector3(1.9f, 0, 0)), Car());
        foreach (var part in copy.Object.GetInChildren<MeshCollider>()) part.Object.Layer = GameLayers.CarOtherCollider;
        var (follower, stood) = (new CarFollower(copy), Vector3.Zero);
        for (var time = 0f; time < 12; time += Frame)
        {
            Drive(copy, follower, new CarState { Rotation = Quaternion.Identity }, touches: true);
            follower.Part(own.RigidBody, yields: true);
            // Overwritten until 2 s have passed, so it holds the place where the car has settled.
            // The ten seconds after that may move it by less than 5 cm.
            if (time < 2) stood = own.RigidBody.Position;
        }
        Assert.True(follower.LetsPass && Vector3.Distance(own.RigidBody.Position, stood) < 0.05f, $"It went from {stood} to {own.RigidBody.Position}.");
    }

    /// <summary>Plays a frame in which the car is, for its owner, in this state. Its copy here hears of it late, or never where there is none.</summary>
    private void Drive(Tarvo_CarControllerV3 copy, CarFollower follower, CarState? owner, bool touches)
    {
        now += Frame;
        // An owner of null sends nothing, but messages already underway still arrive below.
        if (owner is { } state && now >= nextMessage)
        {
            nextMessage = now + 0.125;
            state.Write(packet.Clear(), Map);
            // The packet is used again for the next message, so its bytes are copied here.
            if (dice.NextDouble() > 0.05) underway.Add((now + 0.08 + 0.04 * dice.NextDouble(), now, packet.Written.ToArray()));
        }
        foreach (var (_, sentAt, message) in underway.Where(message => message.At <= now).OrderBy(static message => message.SentAt))
        {
            var heard = CarState.Read(message, Map, withPath: false);
            follower.Hear(heard, sentAt);
            // Hear is given the whole state, but the controls and the steering are set on the copy
            // here.
            CarControls.SetCarStates(copy, heard.Controls);
            copy.steerInput = heard.Steer;
        }
        underway.RemoveAll(message => message.At <= now);
        // Runs in every frame, with or without news, because the follower has to lead the copy
        // between two messages and through a silence as well. It comes before Play, so that the
        // physics of this frame already works with it.
        follower.Step(now, touches);
        Play();
    }
}
