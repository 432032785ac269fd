/*
 * Checks the flames and the glare of a car's exhaust as ExhaustController drives them. Each test
 * hangs a controller and one pipe on a car, calls Init with that pipe, and then steps the game
 * through a local function that reports what the pipe shows. Burns looks at whether the flame
 * emits under a given boost, Dazzles at how bright the flare gets.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;

namespace Orvo.Tests.Game.Car;

public sealed class ExhaustTests : TestTrack
{
    [Fact]
    public void Nitro_burns_again_after_the_car_was_hidden()
    {
        Ground();
        var car = Car();
        // Emission starts switched off, so a burning flame can only be the controller's doing.
        var flame = new SceneObject("Pipe", car.Object).Add<Particles>(static flame => flame.Emits = false);
        var pipe = flame.Object.Add<Tarvo_Exhaust>(pipe => pipe.FlameParticleSystem = flame);
        var exhaust = new SceneObject("Exhaust", car.Object).Add<ExhaustController>();
        exhaust.Init(car, [pipe], flameEvent: "", flameTailEvent: "", range: new Vector2(500, 2000));
        Assert.True(Burns(2));

        // Hiding must stop the flame at once, as no step is played before the check. After showing
        // it again, boost has to light the flame and its absence has to put it out.
        exhaust.Object.Active = false;
        Assert.False(flame.Emits);
        exhaust.Object.Active = true;
        Assert.True(Burns(2));
        Assert.False(Burns(0));

        bool Burns(float boost)
        {
            // Input and nitro are set again before every step, so whatever a step does to them
            // does not carry over into the next. The result is the state after the third step.
            for (var i = 0; i < 3; i++)
            {
                (car.boostInput, car.NoS) = (boost, 100);
                Play();
            }
            return flame.Emits;
        }
    }

    [Fact]
    public void The_glare_of_flames_is_not_seen_through_a_wall()
    {
        Ground();
        var car = Car();
        new SceneObject("Eye").Add<Camera>().Transform.Position = new Vector3(0, 2, -12);
        var exhaust = new SceneObject("Exhaust", car.Object).Add<ExhaustController>();
        exhaust.Transform.LocalPosition = new Vector3(0, 0.3f, -1);
        // The pipe is turned half round against the car to face the eye, which stands behind at z
        // -12. The wall later comes between them at z -8.
        exhaust.Transform.LocalRotation = Maths.FromAngles(0, 180, 0);
        var glow = new SceneObject("Glow", exhaust.Object).Add<LensFlare>();
        // An engine that idles pops again and again.
        exhaust._cooldownTime = 0;
        exhaust.Init(car, [glow.Object.Add<Tarvo_Exhaust>(pipe => pipe.LensFlare = glow)], flameEvent: "", flameTailEvent: "", range: new Vector2(0, 100000));
        Assert.True(Dazzles());

        var wall = new SceneObject("Wall");
        wall.Transform.Position = new Vector3(0, 1, -8);
        wall.Add<BoxCollider>(box => box.Size = new Vector3(20, 6, 0.2f));
        Assert.False(Dazzles());
        wall.Destroy();
        Assert.True(Dazzles());

        bool Dazzles()
        {
            Play();
            // Pops flicker, so a single reading could fall between two of them. The brightest of
            // 50 steps counts, and the step before the loop keeps the state from before the last
            // change out of it.
            var most = 0f;
            for (var i = 0; i < 50; i++)
            {
                Play();
                most = Math.Max(most, glow.Brightness);
            }
            return most > 0.05f;
        }
    }
}
