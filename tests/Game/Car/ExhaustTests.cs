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
        var flame = new SceneObject("Pipe", car.Object).Add<Particles>(static flame => flame.Emits = false);
        var pipe = flame.Object.Add<Tarvo_Exhaust>(pipe => pipe.FlameParticleSystem = flame);
        var exhaust = new SceneObject("Exhaust", car.Object).Add<ExhaustController>();
        exhaust.Init(car, [pipe], flameEvent: "", flameTailEvent: "", range: new Vector2(500, 2000));
        Assert.True(Burns(2));

        exhaust.Object.Active = false;
        Assert.False(flame.Emits);
        exhaust.Object.Active = true;
        Assert.True(Burns(2));
        Assert.False(Burns(0));

        bool Burns(float boost)
        {
            for (var i = 0; i < 3; i++)
            {
                (car.boostInput, car.NoS) = (boost, 100);
                Play();
            }
            return flame.Emits;
        }
    }
}
