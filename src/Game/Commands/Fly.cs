using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Game.Commands;

/// <summary>Nitro lifts the car, and in the air gas, brake and steering turn it. Its wheels then lie flat, like those of a hovering car.</summary>
public sealed class Fly() : SwitchableCommand(AprilCommandType.FlyMode)
{
    /// <summary>The sounds of wheels that lie down, and that stand up again.</summary>
    private const string LieDown = "event:/Cars/BlowOff", StandUp = "event:/Cars/GearChange";

    /// <summary>The car's nitro value while it flies, within the usual limits. As in any car, each point is worth ten units of nitro.</summary>
    private const float Tank = 450;
    /// <summary>Metres a second by which nitro speeds the car up in each second, towards its roof.</summary>
    private const float ForceCoefficient = 17;
    /// <summary>Degrees a second at which it pitches and rolls at most.</summary>
    private const float AngleStrength = 45;
    /// <summary>Seconds in which drag, pitch and roll reach what is wanted. PitchRest holds when neither gas nor brake is pressed.</summary>
    private const float AngularDragTime = 0.5f, PitchTime = 1, PitchRest = 0.5f, RollTime = 0.2f;
    /// <summary>Degrees that the wheels lean in the air.</summary>
    private const float AngleTurn = -100;
    /// <summary>The share of that turn which they make in each physics step.</summary>
    private const float SpeedTurn = 0.01f;
    /// <summary>How much the car's turning is braked in the air: by the second at once, and after a moment by the first, too.</summary>
    private const float AirDrag = 2, DefaultAngularDrag = 0.5f;
    /// <summary>With no more nitro than this, the car isn't lifted.</summary>
    private const float LeastNitro = 5;

    private readonly float[] camber = new float[4];
    private Routine? flight;
    /// <summary>How large the car's bottle was before.</summary>
    private float nosCapacity;
    /// <summary>How much the car's turning is slowed on the ground.</summary>
    private float ownDrag;
    /// <summary>How much more it is slowed in the air by now.</summary>
    private float drag;
    /// <summary>How far its wheels have lain down, 0 to 1.</summary>
    private float turned;
    /// <summary>Degrees a second by which the car pitches and rolls. The other three are kept for the smoothing.</summary>
    private float pitch, roll, dragSpeed, pitchSpeed, rollSpeed;

    private Tarvo_CarControllerV3 Controller => Car.Controller;

    protected override void OnStart()
    {
        var controller = Controller;
        for (var i = 0; i < camber.Length; i++) camber[i] = controller.wheelColliders[i].Camber;
        (turned, drag, ownDrag) = (0, 0, Car.Rigidbody.AngularDamping);
        if (Car.IsMine)
        {
            controller.isFly = true;
            nosCapacity = controller.NosCapacity;
            controller.NosCapacity = 10 * Math.Clamp(Tank, OrvoSettings.Instance.minN, Math.Max(OrvoSettings.Instance.minN, OrvoSettings.Instance.maxN));
            controller.FillNoS();
        }
        flight = Car.StartRoutine(Run());
    }

    protected override void OnEnd()
    {
        flight?.Stop();
        if (Car.IsDestroyed) return;
        Lean(0);
        if (!Car.IsMine) return;
        var controller = Controller;
        (controller.isFly, controller.NosCapacity) = (false, nosCapacity);
        controller.NoS = Math.Min(controller.NoS, nosCapacity);
        Car.Rigidbody.AngularDamping = ownDrag;
    }

    private IEnumerator Run()
    {
        while (true)
        {
            yield return Wait.PhysicsStep;
            var isGrounded = Controller.IsAnyWheelGrounded;
            // The wheels lie down once the car has left the ground by its nitro, and stand up again when it lands.
            var wanted = !isGrounded && (turned > 0 || Controller.boostInput > 1) ? 1 : 0;
            if (turned != wanted)
            {
                // Heard only as they begin to move.
                if (turned == 1 - wanted) PlaySound(wanted == 1 ? LieDown : StandUp);
                Lean(Maths.MoveTowards(turned, wanted, SpeedTurn));
            }
            if (!Car.IsMine) continue;
            if (Controller is { useNOS: true, boostInput: > 1, NoS: > LeastNitro })
                Car.Rigidbody.Push(Car.Transform.Up * (Car.Rigidbody.Mass * ForceCoefficient), PushMode.Force);
            if (isGrounded) (drag, dragSpeed, pitchSpeed, rollSpeed, pitch, roll, Car.Rigidbody.AngularDamping) = (0, 0, 0, 0, 0, 0, ownDrag);
            else Steer();
        }
    }

    private void Steer()
    {
        var (body, controller) = (Car.Rigidbody, Controller);
        drag = Maths.SmoothDamp(drag, AirDrag, ref dragSpeed, AngularDragTime, frameTime: Clock.PhysicsStep);
        var down = (controller.gasInput > 0 ? 1 : 0) - (controller.brakeInput > 0 ? 1 : 0);
        pitch = Maths.SmoothDamp(pitch, AngleStrength * down, ref pitchSpeed, down == 0 ? PitchRest : PitchTime, frameTime: Clock.PhysicsStep);
        roll = Maths.SmoothDamp(roll, -AngleStrength * MathF.Sign(controller.steerInput), ref rollSpeed, RollTime, frameTime: Clock.PhysicsStep);
        body.Rotation = Quaternion.Normalize(body.Rotation * Maths.FromAngles(pitch * Clock.PhysicsStep, 0, roll * Clock.PhysicsStep));
        body.AngularDamping = drag + DefaultAngularDrag;
    }

    private void Lean(float amount)
    {
        turned = amount;
        for (var i = 0; i < camber.Length; i++) Controller.wheelColliders[i].Camber = Maths.Lerp(camber[i], AngleTurn, amount);
    }
}
