using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;
using Orvo.Game.People;

namespace Orvo.Game.Commands;

/// <summary>Breaks the car in one of five odd ways. Each use of the command brings another fault; every seventh use repairs the car.</summary>
public sealed class BugsMod() : CommandWithStates(AprilCommandType.BugMode)
{
    /// <summary>How many faults were drawn since the command last repaired the car.</summary>
    private int executeCount;

    protected override int NextStateIndex
    {
        get
        {
            if (executeCount == StatesCount)
            {
                executeCount = 0;
                return 0;
            }
            executeCount++;
            // Draws any fault but the present one.
            var other = Random.Shared.Next(1, CurrentStateIndex == 0 ? StatesCount : StatesCount - 1);
            return CurrentStateIndex > 0 && other >= CurrentStateIndex ? other + 1 : other;
        }
    }

    protected override CommandState[] Make(LerpCar car, LerpCharacter character) =>
        [new InversionControl(car), new GhostWheels(car), new BigWheels(car), new JumpingSuspension(car), new BounceMod(car)];

    private sealed class InversionControl(LerpCar car) : CommandState(car)
    {
        public override void OnEnter() => Car.Controller.isInverseControl = true;
        public override void OnExit() => Car.Controller.isInverseControl = false;
    }

    private sealed class BigWheels(LerpCar car) : CommandState(car)
    {
        private const float Size = 1.9f;

        private readonly (Vector3 Model, Vector3 Caliper, float Radius, Vector3 Center)[] own = new (Vector3, Vector3, float, Vector3)[4];

        public override void OnEnter()
        {
            for (var i = 0; i < own.Length; i++)
            {
                var wheel = Car.Controller.wheelColliders[i];
                var (model, caliper, collider) = (wheel.wheelModel, wheel.wheelCaliper, wheel.WheelCollider);
                own[i] = (model?.LocalScale ?? Vector3.One, caliper?.LocalScale ?? Vector3.One, collider.Radius, collider.Center);
                Put(i, own[i].Model * Size, own[i].Caliper * Size, own[i].Radius * Size, own[i].Center);
            }
        }

        public override void OnExit()
        {
            for (var i = 0; i < own.Length; i++) Put(i, own[i].Model, own[i].Caliper, own[i].Radius, own[i].Center);
        }

        private void Put(int number, Vector3 model, Vector3 caliper, float radius, Vector3 center)
        {
            var wheel = Car.Controller.wheelColliders[number];
            wheel.wheelModel?.LocalScale = model;
            wheel.wheelCaliper?.LocalScale = caliper;
            (wheel.WheelCollider.Radius, wheel.WheelCollider.Center) = (radius, center);
        }
    }

    private sealed class JumpingSuspension(LerpCar car) : CommandState(car)
    {
        /// <summary>Tenths of a metre. Lengths are drawn from the first to just below the second.</summary>
        private const int MinSuspensionDistance = 1, MaxSuspensionDistance = 10;
        private const float TimeDelay = 0.25f;

        private readonly float[] own = new float[4];
        private Routine? jumping;

        public override void OnEnter()
        {
            for (var i = 0; i < own.Length; i++) own[i] = Wheel(i).SuspensionDistance;
            jumping = Car.StartRoutine(Jump());
        }

        public override void OnExit()
        {
            jumping?.Stop();
            for (var i = 0; i < own.Length; i++) Wheel(i).SuspensionDistance = own[i];
        }

        private Wheel Wheel(int number) => Car.Controller.wheelColliders[number].WheelCollider;

        private IEnumerator Jump()
        {
            while (true)
            {
                for (var i = 0; i < own.Length; i++) Wheel(i).SuspensionDistance = Random.Shared.Next(MinSuspensionDistance, MaxSuspensionDistance) / 10f;
                yield return Wait.Seconds(TimeDelay);
            }
        }
    }

    private sealed class BounceMod(LerpCar car) : CommandState(car)
    {
        /// <summary>Metres a second that the car gains away from what it hits.</summary>
        private const float BounceSpeed = 18;
        private const float SecondsBetweenBounces = 0.2f;

        private double bouncedAt;

        public override void OnEnter()
        {
            if (!Car.IsMine) return;
            Car.Controller.OnTarvoPlayerCollisionNonStatic += Bounce;
            SharedTricks.LetDriveFast(Car, true);
        }

        public override void OnExit()
        {
            if (!Car.IsMine) return;
            Car.Controller.OnTarvoPlayerCollisionNonStatic -= Bounce;
            SharedTricks.LetDriveFast(Car, false);
        }

        private void Bounce(Tarvo_CarControllerV3 car, Contact collision)
        {
            var away = collision.Normal with { Y = 0 };
            if (away.Length() < 1e-5f || Clock.Time - bouncedAt < SecondsBetweenBounces) return;
            bouncedAt = Clock.Time;
            Car.Rigidbody.Push(Vector3.Normalize(away) * BounceSpeed, PushMode.SpeedChange);
        }
    }
}

/// <summary>The car stands on wheels that nobody sees.</summary>
internal sealed class GhostWheels(LerpCar car) : CommandState(car)
{
    public override void OnEnter() => SharedTricks.HideWheels(Car, true);
    public override void OnExit() => SharedTricks.HideWheels(Car, false);
}
