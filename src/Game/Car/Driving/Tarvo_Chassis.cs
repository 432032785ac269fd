namespace Orvo.Game.Car.Driving;

/// <summary>
/// Lets the car's body sway on its springs: it dives under the brakes, squats under power and rolls out of bends. Only the
/// picture leans; the physical body stays as it is. The springs have given way already, so the lean takes only what is left of the wheels' travel.
/// </summary>
public sealed class Tarvo_Chassis : Component
{
    // Degrees.
    private const float MostLean = 5;
    // Degrees for each metre per second squared, times the car's lean factor.
    private const float LeanByPush = 0.06f;
    // The height round which the body rolls.
    private static readonly Vector3 Middle = new(0, 0.45f, 0);
    private const float Stiffness = 130;
    private const float Damping = 9;

    private Tarvo_CarControllerV3? car;
    private Vector3 lastVelocity;
    private Vector2 lean;
    private Vector2 leanBefore;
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
        // Neither a crash nor being put elsewhere may throw the body about.
        push = Vector3.Clamp(push, new Vector3(-15), new Vector3(15));
        var target = new Vector2(-push.Z * moving.chassisVerticalLean, push.X * moving.chassisHorizontalLean) * LeanByPush;
        swing += ((target - lean) * Stiffness - swing * Damping) * Clock.PhysicsStep;
        leanBefore = lean;
        lean = Vector2.Clamp(lean + swing * Clock.PhysicsStep, new Vector2(-MostLean), new Vector2(MostLean));
    }

    protected override void OnFrame()
    {
        if (car is null) return;
        // Like the car itself, the lean is drawn between two physics steps.
        var shown = Vector2.Lerp(leanBefore, lean, Clock.PhysicsBlend);
        var turn = Lean(shown);
        var share = 1f;
        foreach (var wheel in car.wheelColliders)
            if (Dip(wheel, turn) is var dip && dip > wheel.Rise) share = Math.Min(share, wheel.Rise / dip);
        if (share < 1) turn = Lean(shown * share);
        Transform.SetLocalPose(Middle - Vector3.Transform(Middle, turn), turn);
        foreach (var wheel in car.wheelColliders) wheel.Tuck(Dip(wheel, turn));

        // How far the leaning body comes down on a wheel.
        static float Dip(Tarvo_WheelCollider wheel, Quaternion turn)
        {
            var place = wheel.Transform.LocalPosition - Middle;
            return place.Y - Vector3.Transform(place, turn).Y;
        }

        static Quaternion Lean(Vector2 degrees) => Maths.FromAngles(degrees.X, 0, degrees.Y);
    }
}
