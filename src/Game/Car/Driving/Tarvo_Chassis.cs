namespace Orvo.Game.Car.Driving;

/// <summary>
/// Lets the car's body sway on its springs: it dives under the brakes, squats under power and rolls out of bends. Only the
/// picture leans; the physical body stays as it is.
/// </summary>
public sealed class Tarvo_Chassis : Component
{
    private const float MostLean = 5;
    // Degrees for each metre per second squared and each of the car's lean factors.
    private const float LeanByPush = 0.06f;
    // The height round which the body rolls.
    private static readonly Vector3 Middle = new(0, 0.45f, 0);
    private const float Stiffness = 130;
    private const float Damping = 9;

    private Tarvo_CarControllerV3? car;
    private Vector3 lastVelocity;
    private Vector2 lean;
    private Vector2 swing;

    public void Init(Tarvo_CarControllerV3 carController)
    {
        car = carController;
        lastVelocity = car.RigidBody.Velocity;
        Enabled = true;
    }

    protected override void OnPhysicsStep()
    {
        if (car.Alive() is not { } moving) return;
        var body = moving.RigidBody;
        var push = Vector3.Transform(body.Velocity - lastVelocity, Quaternion.Inverse(body.Rotation)) / Clock.PhysicsStep;
        lastVelocity = body.Velocity;
        // A crash or a jump of place is no sway.
        push = Vector3.Clamp(push, new Vector3(-15), new Vector3(15));
        var target = new Vector2(-push.Z * moving.chassisVerticalLean, push.X * moving.chassisHorizontalLean) * LeanByPush;
        swing += ((target - lean) * Stiffness - swing * Damping) * Clock.PhysicsStep;
        lean = Vector2.Clamp(lean + swing * Clock.PhysicsStep, new Vector2(-MostLean), new Vector2(MostLean));
    }

    protected override void OnFrame()
    {
        if (car is null) return;
        var turn = Maths.FromAngles(lean.X, 0, lean.Y);
        Transform.SetLocalPose(Middle - Vector3.Transform(Middle, turn), turn);
    }
}
