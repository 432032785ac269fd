using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;

namespace Orvo.Tests.Engine.Physics;

public sealed class WheelTests : FreshGame
{
    private static (Body Body, Wheel[] Wheels) Cart(Vector3 at, Quaternion turn, float mass = 1300)
    {
        var cart = new SceneObject("Cart");
        cart.Transform.SetPose(at, turn);
        cart.Add<BoxCollider>(box => (box.Size, box.Center) = (new Vector3(1.7f, 0.8f, 4.2f), new Vector3(0, 0.55f, 0)));
        var body = cart.Add<Body>(body => (body.Mass, body.CenterOfMass) = (mass, new Vector3(0, 0.3f, 0.1f)));
        var wheels = new Wheel[4];
        for (var i = 0; i < 4; i++)
        {
            var mount = new SceneObject("Wheel", cart);
            mount.Transform.LocalPosition = new Vector3(i % 2 == 0 ? 0.8f : -0.8f, 0.25f, i < 2 ? 1.3f : -1.3f);
            wheels[i] = mount.Add<Wheel>(wheel => wheel.Mass = mass / 20);
        }
        return (body, wheels);
    }

    private static SceneObject Ground(float slope = 0)
    {
        var ground = new SceneObject("Ground");
        ground.Transform.Rotation = Maths.FromAngles(slope, 0, 0);
        ground.Add<BoxCollider>(box => (box.Size, box.Center) = (new Vector3(2000, 1, 2000), new Vector3(0, -0.5f, 0)));
        return ground;
    }

    /// <summary>How far the body rises above its present place within so many steps.</summary>
    private static float Rise(Body body, int steps)
    {
        var (rest, highest) = (body.Position.Y, 0f);
        for (var i = 0; i < steps; i++)
        {
            Play();
            highest = Math.Max(highest, body.Position.Y - rest);
        }
        return highest;
    }

    [Fact]
    public void A_car_rests_where_its_suspension_says_whatever_its_springs()
    {
        Ground();
        foreach (var spring in new[] { 40000f, 80000f })
        {
            var (body, wheels) = Cart(new Vector3(0, 0.6f, 0), Quaternion.Identity);
            foreach (var wheel in wheels) wheel.Spring = spring;
            PlaySeconds(4);
            foreach (var wheel in wheels)
            {
                Assert.True(wheel.TryGetContact(out var contact));
                Assert.Equal(0.1f, wheel.Drop, 0.01f);
                Assert.Equal(wheel.RollingRadius, wheel.Hub.Y, 0.01f);
                Assert.Equal(1300 * 9.81f / 4, contact.Force, 500f);
            }
            Assert.True(body.Velocity.Length() < 0.01f && body.AngularVelocity.Length() < 0.01f);
            body.Object.Destroy();
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(90)]
    [InlineData(35)]
    public void A_braked_car_stands_on_a_slope(float heading)
    {
        Ground(10);
        var turn = Maths.FromAngles(10, 0, 0) * Maths.FromAngles(0, heading, 0);
        var (body, wheels) = Cart(Vector3.Transform(new Vector3(0, 0.2f, 0), Maths.FromAngles(10, 0, 0)), turn);
        wheels[2].BrakeTorque = wheels[3].BrakeTorque = 2000;
        PlaySeconds(2);
        var start = body.Position;
        PlaySeconds(60);
        Assert.True(Vector3.Distance(start, body.Position) < 0.01f, $"It crept {Vector3.Distance(start, body.Position):0.000} m.");
        Assert.True(body.Velocity.Length() < 0.01f);
    }

    [Fact]
    public void Torque_drives_and_brakes_stop_but_never_turn_a_wheel_back()
    {
        Ground();
        var (body, wheels) = Cart(new Vector3(0, 0.2f, 0), Quaternion.Identity);
        PlaySeconds(1);
        foreach (var wheel in wheels) wheel.MotorTorque = 400;
        PlaySeconds(4);
        // 4 x 400 N m on 0.33 m push 4850 N against 1300 kg and the 130 kg that the turning wheels feel like.
        Assert.Equal(4 * 3.39f, body.LocalVelocity.Z, 0.4f);
        Assert.True(wheels[0].Rpm > 300 && wheels[0].Contact.ForwardSlip > 0);

        foreach (var wheel in wheels) (wheel.MotorTorque, wheel.BrakeTorque) = (0, 5000);
        var slowest = 0f;
        for (var i = 0; i < 200; i++)
        {
            Play();
            slowest = Math.Min(slowest, wheels[0].Rpm);
        }
        Assert.Equal(0, slowest);
        Assert.Equal(0, body.Velocity.Length(), 0.01f);
    }

    [Fact]
    public void A_steered_car_turns_to_that_side_and_slides_to_the_other()
    {
        Ground();
        var (body, wheels) = Cart(new Vector3(0, 0.2f, 0), Quaternion.Identity);
        body.Velocity = new Vector3(0, 0, 15);
        foreach (var wheel in wheels) wheel.MotorTorque = 60;
        wheels[0].SteerAngle = wheels[1].SteerAngle = 6;
        PlaySeconds(1);
        Assert.True(body.AngularVelocity.Y > 0.3f);
        Assert.True(body.Position.X > 0.5f);
        Assert.True(wheels[2].Contact.SidewaysSlip < 0, "The tail is pushed out to the left.");
    }

    [Theory]
    [InlineData(40)]
    [InlineData(80)]
    [InlineData(120)]
    [InlineData(160)]
    public void A_kerb_throws_no_car_into_the_air(float speed)
    {
        // The kerb's height, and the width of its slanting face.
        const float Height = 0.13f, Face = 0.14f;
        Ground();
        new SceneObject("Kerb").Add<MeshCollider>(kerb => kerb.Mesh = new Mesh
        {
            Positions =
            [
                new(-9, 0, 10), new(9, 0, 10), new(9, Height, 10 + Face), new(-9, Height, 10 + Face), new(9, Height, 400), new(-9, Height, 400),
            ],
            Triangles = [[0, 2, 1, 0, 3, 2, 3, 4, 2, 3, 5, 4]],
        });
        var (body, wheels) = Cart(Vector3.Zero, Quaternion.Identity);
        foreach (var wheel in wheels) (wheel.SuspensionDistance, wheel.Spring, wheel.Damper) = (0.13f, 102000, 3900);
        PlaySeconds(1);
        body.Velocity = new Vector3(0, 0, speed / 3.6f);
        var highest = Rise(body, 150);
        Assert.True(body.Position.Z > 12 && highest < 0.5f, $"It rose by {highest:0.00} m, and came to {body.Position}.");
    }

    [Fact]
    public void A_car_pressed_against_a_wall_jumps_as_high_as_any_other()
    {
        Ground();
        new SceneObject("Wall").Add<BoxCollider>(static wall => (wall.Size, wall.Center) = (new Vector3(20, 8, 2), new Vector3(0, 4, 4)));
        var (body, wheels) = Cart(Vector3.Zero, Quaternion.Identity);
        body.Fast = body.PushesAside = true;
        foreach (var wheel in wheels) wheel.MotorTorque = 300;
        PlaySeconds(3);
        Assert.InRange(body.Velocity.Length(), 0, 0.1f);
        body.Push(8 * Vector3.UnitY, PushMode.SpeedChange);
        var highest = Rise(body, 60);
        Assert.InRange(highest, 2.5f, 3.5f);
    }

    [Theory]
    [InlineData(100)]
    [InlineData(140)]
    [InlineData(160)]
    public void A_railing_at_the_top_of_a_slope_stops_a_car_and_its_climb(float speed)
    {
        // Metres ahead of the car where the slope begins and ends and where the railing stands, and the height to which the slope leads.
        const float Slope = 10, Ledge = 16, Rail = 18.6f, High = 0.8f;
        Ground();
        new SceneObject("Quay").Add<MeshCollider>(quay => quay.Mesh = new Mesh
        {
            Positions =
            [
                new(-9, 0, Slope), new(9, 0, Slope), new(9, High, Ledge), new(-9, High, Ledge), new(9, High, 40), new(-9, High, 40),
                new(-9, High, Rail), new(9, High, Rail), new(9, High + 1.15f, Rail), new(-9, High + 1.15f, Rail),
            ],
            Triangles = [[0, 2, 1, 0, 3, 2, 3, 4, 2, 3, 5, 4, 6, 8, 7, 6, 9, 8, 6, 7, 8, 6, 8, 9]],
        });
        var (body, wheels) = Cart(Vector3.Zero, Quaternion.Identity);
        body.Fast = body.PushesAside = true;
        foreach (var wheel in wheels) (wheel.SuspensionDistance, wheel.Spring, wheel.Damper) = (0.13f, 102000, 3900);
        PlaySeconds(1);
        body.Velocity = new Vector3(0, 0, speed / 3.6f);
        var highest = Rise(body, 150);
        Assert.True(body.Position.Z < Rail && highest < High + 0.5f, $"It rose by {highest:0.00} m, and came to {body.Position}.");
    }

    [Fact]
    public void A_steep_bank_stops_no_car_however_fast_it_arrives()
    {
        // Metres ahead of the car where the bank begins, and its length and height.
        const float Foot = 10, Long = 60, High = 28;
        Ground();
        new SceneObject("Bank").Add<MeshCollider>(bank => bank.Mesh = new Mesh
        {
            Positions = [new(-9, 0, Foot), new(9, 0, Foot), new(9, High, Foot + Long), new(-9, High, Foot + Long)],
            Triangles = [[0, 2, 1, 0, 3, 2]],
        });
        for (var speed = 140; speed <= 300; speed += 10)
        {
            var (body, wheels) = Cart(Vector3.Zero, Quaternion.Identity);
            body.Fast = true;
            foreach (var wheel in wheels) (wheel.SuspensionDistance, wheel.Spring, wheel.Damper) = (0.13f, 102000, 3900);
            PlaySeconds(1);
            body.Velocity = new Vector3(0, 0, speed / 3.6f);
            for (var i = 0; i < 25; i++)
            {
                var before = body.Velocity.Length();
                Play();
                Assert.True(body.Velocity.Length() > before * 0.7f, $"With {speed} km/h it stops at {body.Position}.");
            }
            body.Object.Destroy();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Cars_that_do_not_collide_drive_through_each_other(bool kinematic)
    {
        Ground();
        var (body, _) = Cart(new Vector3(0, 0.2f, 0), Quaternion.Identity);
        var (other, _) = Cart(new Vector3(0.4f, 0.2f, 12), Quaternion.Identity);
        (body.Fast, body.Object.Layer, other.Object.Layer, other.Kinematic) = (true, 24, 25, kinematic);
        PhysicsWorld.LetCollide(24, 25, false);
        PlaySeconds(1);
        body.Velocity = new Vector3(0, 0, 15);
        var highest = Rise(body, 75);
        PhysicsWorld.LetCollide(24, 25, true);
        Assert.True(body.Position.Z > 18 && highest < 0.05f, $"It came to {body.Position} and rose to {highest:0.00} m.");
        Assert.True(MathF.Abs(other.Position.Z - 12) < 0.1f);
    }

    [Fact]
    public void The_wheels_of_a_car_that_is_moved_by_code_roll_along()
    {
        Ground();
        var (body, wheels) = Cart(Vector3.Zero, Quaternion.Identity);
        body.Kinematic = true;
        for (var i = 1; i <= 100; i++)
        {
            body.MoveTo(new Vector3(0, 0, i * 10 * Frame), Quaternion.Identity);
            Play();
        }
        Assert.Equal(20, body.Position.Z, 0.01f);
        // Ten metres a second on a radius of 0.33 m.
        Assert.All(wheels, wheel => Assert.True(wheel.IsGrounded && MathF.Abs(wheel.Rpm - 289) < 10, $"It turns at {wheel.Rpm:0}."));
    }
}
