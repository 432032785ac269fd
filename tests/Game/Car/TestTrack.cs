using Orvo.Contract;
using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;

namespace Orvo.Tests.Game.Car;

/// <summary>Endless flat ground and cars on it, driven by numbers.</summary>
public abstract class TestTrack : FreshGame
{
    protected TestTrack() => Loop.TakeThread();

    protected static SceneObject Ground(string surface = "Asphalt", Quaternion? turn = null)
    {
        var ground = new SceneObject("Ground");
        ground.Transform.Rotation = turn ?? Quaternion.Identity;
        ground.Add<BoxCollider>(box => (box.Size, box.Center, box.Surface) = (new Vector3(20000, 1, 20000), new Vector3(0, -0.5f, 0), Surface.Named(surface)));
        return ground;
    }

    /// <summary>A car that waits for the test to write its inputs.</summary>
    protected static Tarvo_CarControllerV3 Car(Action<Tarvo_CarControllerV3>? prepare = null, Vector3 at = default, Quaternion? turn = null, float mass = 1300)
    {
        var car = BareCar.Build(new SceneObject("Car"), new CarMeasures { Mass = mass });
        car.RigidBody.Place(at, turn ?? Quaternion.Identity);
        car.externalController = true;
        prepare?.Invoke(car);
        Assert.True(BareCar.Start(car).IsCompletedSuccessfully);
        PlaySeconds(0.5);
        return car;
    }

    /// <summary>A car at full gas that has reached this speed in km/h.</summary>
    protected static Tarvo_CarControllerV3 Car(Power power, float speed = 0)
    {
        var car = Car(car => (car.engineTorque, car.maxspeed, car.brakeTorque, car.WheelTypeChoice) = (power.Torque, power.TopSpeed, power.Brake, power.Drive),
            mass: power.Mass);
        Reach(car, speed);
        return car;
    }

    /// <summary>Accelerates at full gas to a speed in km/h, and returns how many seconds it took; no more than the patience.</summary>
    protected static float Reach(Tarvo_CarControllerV3 car, float speed, float patience = 120)
    {
        car.gasInput = 1;
        var time = 0f;
        while (car.Speed < speed && time < patience)
        {
            Play();
            time += Frame;
        }
        return time;
    }

    /// <summary>Brakes to a stand and returns how far the car went ahead and aside.</summary>
    protected static (float Ahead, float Aside) Stop(Tarvo_CarControllerV3 car)
    {
        var (from, turn) = (car.RigidBody.Position, Quaternion.Inverse(car.RigidBody.Rotation));
        (car.gasInput, car.brakeInput) = (0, 1);
        // A car whose inputs the test writes does not shift into reverse by itself.
        for (var time = 0f; car.RigidBody.LocalVelocity.Z > 0.1f && time < 60; time += Frame) Play();
        var moved = Vector3.Transform(car.RigidBody.Position - from, turn);
        return (moved.Z, moved.X);
    }

    /// <summary>The angle in degrees between the car's nose and its direction of travel; above 0 when it slides to its right.</summary>
    protected static float SlideAngle(Tarvo_CarControllerV3 car)
    {
        var velocity = car.RigidBody.LocalVelocity;
        return MathF.Atan2(velocity.X, velocity.Z) * Maths.ToDegrees;
    }

    protected static void Hold(Key key, bool held = true) => Devices.Feed(key, held);

    /// <summary>What a car can do, in newton metres, km/h and kilograms.</summary>
    public sealed record Power(string Name, float Torque, float TopSpeed, float Brake, float Mass, WheelType Drive)
    {
        public static readonly Power Weak = new("weak", 1700, 160, 2500, 1500, WheelType.FWD);
        public static readonly Power Plain = new("plain", 2000, 220, 2000, 1300, WheelType.RWD);
        public static readonly Power Strong = new("strong", 3250, 350, 12500, 1100, WheelType.AWD);
    }
}
