/*
 * Checks what a car leaves behind on touching a wall or water. Each test takes ground and a car
 * from TestTrack, brings the car up to speed with Reach and only then places the obstacle relative
 * to where the car has got to. It then plays on and looks at spark particles, skid marks or the
 * car's water flag.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Tests.Game.Car;

/// <summary>What flies when a car meets something.</summary>
public sealed class ImpactTests : TestTrack
{
    [Fact]
    public void Sparks_fly_at_a_wall()
    {
        Ground();
        var car = Car();
        Reach(car, 60);
        // The sparks object does not exist before the first impact, so finding it later shows that
        // the wall caused it.
        Assert.Null(car.Object.Find("Sparks"));
        var wall = new SceneObject("Wall");
        wall.Transform.Position = car.Transform.Position + car.Transform.Forward * 8;
        wall.Add<BoxCollider>(box => box.Size = new Vector3(20, 6, 0.5f));
        // Long enough to cover the 8 units to the wall, yet short enough that sparks are still
        // alive to be counted.
        PlaySeconds(0.6);
        Assert.True(car.Object.Find("Sparks")!.Get<Particles>()!.Count > 10);
    }

    [Fact]
    public void A_car_that_slides_along_a_wall_sparks_all_the_way_and_leaves_a_scuff()
    {
        Ground();
        var car = Car();
        Reach(car, 70);
        var wall = new SceneObject("Wall");
        // The wall is 1 thick and 400 long. Its near face lies 2 units to the side of the car's
        // centre, and it runs from 50 behind the car to 350 ahead, so the car does not run out of
        // wall.
        wall.Transform.Position = car.Transform.Position + new Vector3(2.5f, 0, 150);
        wall.Add<BoxCollider>(box => box.Size = new Vector3(1, 4, 400));
        car.steerInput = 0.3f;
        PlaySeconds(1.5);
        // The sparks of the first touch are out by now.
        PlaySeconds(1);
        Assert.True(car.Speed > 20, $"It stands at the wall, at {car.Speed:0} km/h.");
        Assert.True(car.Object.Find("Sparks")!.Get<Particles>()!.Count > 5);
        // Marks of tyres lie on the ground, so one above 0.3 must be on the wall.
        Assert.True(Tarvo_Skidmarks.Instance.Mesh.Positions.Any(static mark => mark.Y > 0.3f), "The wall is clean.");
    }

    [Fact]
    public void A_car_splashes_once_in_a_puddle()
    {
        Ground();
        var car = Car();
        Reach(car, 60);
        // A trigger on the wet layer is noticed but does not stop the car. Being 7 long and
        // centred 12 ahead, it begins 8.5 ahead.
        var puddle = new SceneObject("Puddle") { Layer = GameLayers.WetZone };
        puddle.Transform.Position = car.Transform.Position + car.Transform.Forward * 12;
        puddle.Add<BoxCollider>(water => (water.IsTrigger, water.Size) = (true, new Vector3(8, 1, 7)));
        // After a splash the car ignores water for a moment.
        var (splashes, before) = (0, false);
        for (var i = 0; i < 150; i++)
        {
            Play();
            // Counts only changes from false to true: false, true, true, false is one splash,
            // however many steps the flag stays up.
            if (car.IgnoreWaterImpact && !before) splashes++;
            before = car.IgnoreWaterImpact;
        }
        Assert.Equal(1, splashes);
    }
}
