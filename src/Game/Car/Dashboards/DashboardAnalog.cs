using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car.Dashboards;

/// <summary>Turns a car's steering wheel with the hands on it, and needles that are objects of their own.</summary>
public class DashboardAnalog : Dashboard
{
    // The places of the needles in both lists below.
    public const int Nos = 0, Rpm = 1, Speed = 2, Temperature = 3;

    /// <summary>Degrees by which hands can turn a wheel without letting go; farther round, the upper wrist would break.</summary>
    private const float MostTurn = 46;

    /// <summary>Share of the wheel's turn that the hands make up for by pivoting on the rim, so that the wrists bend less.</summary>
    private const float Pivot = 0.7f;

    private (Vector3 Place, Quaternion Turn)? restOfLeft, restOfRight;

    /// <summary>Where the rim lies in a hand, seen from the hand; zero for wheels on which the hands do not pivot.</summary>
    public Vector3 rimInHand;

    public Transform? steeringWheel;

    /// <summary>How the wheel stands when the car drives straight on.</summary>
    public Quaternion steeringWheelIdentityRot = Quaternion.Identity;

    /// <summary>Degrees of the steering wheel for one of the road wheels.</summary>
    public float steeringWheelAngleMultiplier = 2;

    /// <summary>How quickly the steering wheel follows the road wheels: more is quicker.</summary>
    public float rotateTimeMultiplier = 4;

    /// <summary>Nitro, revolutions, speed, temperature; a model may lack any of them.</summary>
    public Transform?[] arrowTransforms = new Transform?[4];
    public DashboardArrowConfig?[] arrowConfigs = new DashboardArrowConfig?[4];

    /// <summary>The face with the dials, shown only while the camera is in the car.</summary>
    public SceneObject? face;

    public override void CameraChangeCallback(Tarvo_Camera.CameraMode cameraMode)
    {
        if (face is not null) face.Active = cameraMode == Tarvo_Camera.CameraMode.FPS;
    }

    public override void SetSteeringWheelRotation(float wheelSteerAngle)
    {
        if (steeringWheel is null) return;
        base.SetSteeringWheelRotation(wheelSteerAngle);
        var angle = steeringWheelAngleMultiplier * wheelSteerAngle;
        if (leftPoint is not null) angle = MostTurn * MathF.Tanh(angle / MostTurn);
        var target = steeringWheelIdentityRot * Maths.AxisAngle(-Vector3.UnitZ, angle);
        steeringWheel.LocalRotation = Quaternion.Slerp(steeringWheel.LocalRotation, target, Math.Clamp(rotateTimeMultiplier * Clock.FrameTime, 0, 1));
        if (rimInHand == Vector3.Zero || leftPoint is null || rightPoint is null) return;
        restOfLeft ??= (leftPoint.LocalPosition, leftPoint.LocalRotation);
        restOfRight ??= (rightPoint.LocalPosition, rightPoint.LocalRotation);
        var turned = Quaternion.Inverse(steeringWheelIdentityRot) * steeringWheel.LocalRotation;
        var back = Quaternion.Slerp(Quaternion.Identity, Quaternion.Inverse(turned), Pivot);
        Turn(leftPoint, restOfLeft.Value, back);
        Turn(rightPoint, restOfRight.Value, back);
    }

    public override void SetNos(float percentage) => Turn(Nos, percentage);
    public override void SetRPM(float value) => Turn(Rpm, value);
    public override void SetSpeed(float value) => Turn(Speed, value);
    public override void SetTemperature(float percentage) => Turn(Temperature, percentage);

    protected override void OnInit() => CameraChangeCallback(Tarvo_Camera.CameraMode.TPS);

    /// <summary>Turns a hand around the piece of rim that it holds.</summary>
    private void Turn(Transform hand, (Vector3 Place, Quaternion Turn) rest, Quaternion back)
    {
        var rim = rest.Place + Vector3.Transform(rimInHand, rest.Turn);
        var turn = back * rest.Turn;
        hand.SetLocalPose(rim - Vector3.Transform(rimInHand, turn), turn);
    }

    private void Turn(int arrow, float value)
    {
        if (arrowTransforms[arrow] is { } needle && arrowConfigs[arrow] is { } config) needle.LocalRotation = config.GetRotationByValue(value);
    }
}
