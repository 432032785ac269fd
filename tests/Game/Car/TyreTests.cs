/*
 * Lets cars run through the physics on flat ground and checks grip, particles and what is left of
 * their speed after a collision. Ground has to come before Car, because Car already plays half a
 * second in which the car settles on its wheels. Results are mostly checked against ranges, since
 * they come out of many simulated steps. The constructor gives the barrier surface its low
 * friction for both the wall and the rail.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Tests.Game.Car;

/// <summary>Wet and smoking tyres, and cars that slide along walls and rails.</summary>
public sealed class TyreTests : TestTrack
{
    // As on all maps.
    public TyreTests() => Surface.Named("Barrier").Friction = BareCar.Smooth;

    [Fact]
    public void A_puddle_soaks_the_tyres_at_once_and_costs_grip_until_they_are_dry()
    {
        Ground();
        var water = new SceneObject("Water") { Layer = GameLayers.WetZone };
        water.Add<BoxCollider>(wet => (wet.IsTrigger, wet.Size) = (true, new Vector3(10, 1, 10)));
        var car = Car();
        var wheel = car.RearLeftWheelCollider;
        PlaySeconds(0.7);
        Assert.Equal(1, wheel.CurrentWetAmount);
        // The grip is noted while the tyres are soaked and divided by the dry grip at the end: wet
        // tyres keep 85 percent of it.
        var wet = wheel.sidewaysFrictionCurve.Stiffness;

        // The car is moved far out of the water. After 0.3 seconds the tyres are still mostly wet,
        // and after 2.5 they must be dry.
        car.RigidBody.Place(new Vector3(0, 0, 200), Quaternion.Identity);
        PlaySeconds(0.3);
        Assert.InRange(wheel.CurrentWetAmount, 0.7f, 1);
        PlaySeconds(2.2);
        Assert.Equal(0, wheel.CurrentWetAmount);
        Assert.Equal(0.85f, wet / wheel.sidewaysFrictionCurve.Stiffness, 0.01f);
    }

    [Fact]
    public void Only_the_wheels_that_burn_rubber_smoke_and_loose_ground_always_flies()
    {
        var ground = Ground();
        var car = Car();
        (car.gasInput, car.brakeInput) = (1, 1);
        PlaySeconds(1.5);
        Assert.True(Thrown(car.RearLeftWheelCollider, "Smoke") > 10 && car.RearLeftWheelCollider.SkidMarkIntensity == 1);
        Assert.Equal(0, Thrown(car.FrontLeftWheelCollider, "Smoke"));

        ground.Get<BoxCollider>()!.Surface = Surface.Named("Gravel");
        car.brakeInput = 0;
        PlaySeconds(4);
        Assert.True(Thrown(car.RearLeftWheelCollider, "Dirt") > 5 && Thrown(car.RearLeftWheelCollider, "Smoke") > 5);

        // In 3 seconds a car falls about 44 metres under ordinary gravity, so from 60 it is still
        // in the air when the smoke is counted.
        car.RigidBody.Place(new Vector3(0, 60, 0), Quaternion.Identity);
        PlaySeconds(3);
        Assert.Equal(0, Thrown(car.RearLeftWheelCollider, "Smoke"));

        static int Thrown(Tarvo_WheelCollider wheel, string name) => wheel.Object.Find(name)!.Get<Particles>()!.Count;
    }

    [Fact]
    public void A_car_slides_along_a_wall_and_keeps_its_speed()
    {
        Ground();
        var wall = new SceneObject("Wall");
        for (var i = 0; i < 40; i++)
        {
            var piece = new SceneObject("Piece", wall);
            // The pieces are 1 metre wide around x 1.6, so the wall's face is at x 1.1. Its forty
            // pieces join end to end, and a car must not catch on a joint.
            piece.Transform.LocalPosition = new Vector3(1.6f, 0.5f, i * 5);
            piece.Add<BoxCollider>(box => (box.Size, box.Surface) = (new Vector3(1, 1.4f, 5), Surface.Named("Barrier")));
        }
        var car = Car();
        // That is 90 km/h ahead with a slight drift towards the wall, so at least two thirds of
        // the speed must be left.
        car.RigidBody.Velocity = new Vector3(1, 0, 25);
        PlaySeconds(2);
        Assert.InRange(car.Speed, 60, 95);
        Assert.InRange(car.RigidBody.Position.X, -1, 0.6f);
    }

    [Theory]
    [InlineData(14)]
    [InlineData(25)]
    [InlineData(36)]
    public void A_car_that_meets_the_end_of_a_rail_glances_off(float speed)
    {
        Ground();
        var post = new SceneObject("Post");
        post.Transform.Position = new Vector3(0, 0.25f, 19.55f);
        post.Add<BoxCollider>(static box => (box.Size, box.Surface) = (new Vector3(0.34f, 2.5f, 1.2f), Surface.Named("Test post")));
        Surface.Named("Test post").Deflects = true;
        // The rail starts at x 0 right at the post, slants to x -2 over 4 metres, and then runs
        // straight on to z 80.
        Vector3[] corners = [new(0, 0, 20), new(0, 0.95f, 20), new(-2, 0.95f, 24), new(-2, 0, 24), new(-2, 0.95f, 80), new(-2, 0, 80)];
        // Each face is listed twice, the second time with its corners in reverse order, so that it
        // faces both ways.
        new SceneObject("Rail").Add<MeshCollider>(rail => (rail.Surface, rail.Mesh) = (Surface.Named("Barrier"), new Mesh
        {
            Positions = corners,
            Triangles = [[0, 1, 2, 0, 2, 3, 3, 2, 1, 3, 1, 0, 3, 2, 4, 3, 4, 5, 5, 4, 2, 5, 2, 3]],
        }));
        // Ten cars start from x -2.4 to 1.2, so that they meet the post and rail head on, with
        // either side, or hardly at all.
        for (var place = -2.4f; place < 1.5; place += 0.4f)
        {
            var car = Car();
            car.RigidBody.Place(new Vector3(place, 0, 0), Quaternion.Identity);
            PlaySeconds(0.2);
            car.RigidBody.Place(new Vector3(place, 0, 14), Quaternion.Identity);
            car.RigidBody.Velocity = new Vector3(0, 0, speed);
            PlaySeconds(1);
            Assert.True(car.RigidBody.Velocity.Length() > speed * 0.4f && car.RigidBody.Position.Z > 22, $"From {place} it got to {car.RigidBody.Position} with {car.RigidBody.Velocity}.");
            // The next car would otherwise run into this one.
            car.Object.Destroy();
        }
    }
}
