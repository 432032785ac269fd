using Orvo.Contract.Rooms;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Match;

/// <summary>Another player's car, told eight times a second over a line with 100 ms delay, 20 ms of jitter and 5 % loss.</summary>
public sealed class CarFollowerTests(ITestOutputHelper output) : TestTrack
{
    private const float Speed = 100 / 3.6f;
    private const float Radius = 60;
    private static readonly WorldRanges Map = new(new Bounds(new Vector3(-500, -50, -500), new Vector3(500, 200, 500)));

    private readonly Random dice = new(7);
    private readonly List<(double At, double SentAt, byte[] Message)> underway = [];
    private readonly PacketWriter packet = new();
    private double now = 5000;
    private double nextMessage;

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
            if (time > 2)
            {
                var (real, delayed) = (Owner(now), Owner(now - 0.1));
                worst = Math.Max(worst, Vector3.Distance(place, real.Position));
                worstDelayed = Math.Max(worstDelayed, Vector3.Distance(place, delayed.Position) - Speed * 0.1f);
                jerk = Math.Max(jerk, Vector3.Distance(speed, speedBefore));
                worstTurn = Math.Max(worstTurn, Maths.Angle(copy.RigidBody.Rotation, real.Rotation));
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
            var angle = (float)(time - start) * Speed / Radius;
            var (sine, cosine) = MathF.SinCos(angle);
            return new CarState
            {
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
    public void A_crash_is_felt_by_both_and_a_car_in_the_way_is_pushed_and_not_thrown()
    {
        Ground();
        var (own, copy) = (Car(at: new Vector3(0, 0, 30)), Car());
        var follower = new CarFollower(copy);
        var (start, fastest, slowest) = (now, 0f, Speed);
        // Its owner has not hit anything yet, and drives straight on at 50 km/h.
        for (var time = 0f; time < 3.5f; time += Frame)
        {
            var touches = Vector3.Distance(own.RigidBody.Position, copy.RigidBody.Position) < 5;
            Drive(copy, follower, new CarState
            {
                Position = new Vector3(0, 0, (float)(now - start) * 14),
                Velocity = new Vector3(0, 0, 14),
                Rotation = Quaternion.Identity,
            }, touches);
            fastest = Math.Max(fastest, own.RigidBody.Velocity.Length());
            if (time > 1) slowest = Math.Min(slowest, copy.RigidBody.Velocity.Length());
        }
        output.WriteLine($"The car that was hit reached {fastest:0.0} m/s, the other slowed down to {slowest:0.0} m/s.");
        Assert.InRange(fastest, 5, 15);
        Assert.InRange(slowest, 0, 10);
    }

    [Fact]
    public void A_car_that_is_no_longer_heard_of_rolls_to_a_stand()
    {
        Ground();
        var (copy, start) = (Car(), now);
        var follower = new CarFollower(copy);
        for (var time = 0f; time < 4; time += Frame)
            Drive(copy, follower, time > 2 ? null : new CarState { Position = new Vector3(0, 0, (float)(now - start) * 20),
                Velocity = new Vector3(0, 0, 20), Rotation = Quaternion.Identity }, touches: false);
        Assert.True(copy.RigidBody.Velocity.Length() < 0.1f);
        Assert.InRange(copy.RigidBody.Position.Z, 40, 62);
    }

    private void Drive(Tarvo_CarControllerV3 copy, CarFollower follower, CarState? owner, bool touches)
    {
        now += Frame;
        if (owner is { } state && now >= nextMessage)
        {
            nextMessage = now + 0.125;
            state.Write(packet.Clear(), Map);
            if (dice.NextDouble() > 0.05) underway.Add((now + 0.08 + 0.04 * dice.NextDouble(), now, packet.Written.ToArray()));
        }
        foreach (var (_, sentAt, message) in underway.Where(message => message.At <= now).OrderBy(static message => message.SentAt))
        {
            var heard = CarState.Read(message, Map, withPath: false);
            follower.Hear(heard, sentAt);
            CarControls.SetCarStates(copy, heard.Controls);
            copy.steerInput = heard.Steer;
        }
        underway.RemoveAll(message => message.At <= now);
        follower.Step(now, touches);
        Play();
    }
}
