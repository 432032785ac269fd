using Orvo.Engine.Animation;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.People.Bodies;

namespace Orvo.Game.People.Movement;

/// <summary>
/// Keeps a driver's hands on the steering wheel and turns his gaze into the bend. In some cars one hand rests elsewhere while they are slow and do
/// not drift. The steering wheel may come later than the driver, and is replaced when the car's body is built anew.
/// </summary>
public sealed class WheelLooker : Component
{
    /// <summary>Kilometres an hour above which both hands belong to the wheel.</summary>
    public float _speedToInteraction = 30;

    /// <summary>Seconds that a hand takes from the wheel to where it rests.</summary>
    public float _timeHand = 0.4f;

    private const float SecondsToLook = 0.18f;

    private Tarvo_CarControllerV3? car;
    private DashboardAnalog? dashboard;
    private Skin? body;
    private DriverPosition pose = new();
    // The free hand follows this point through the air, from the wheel to where it rests.
    private Transform free = null!;

    // How far the free hand has moved from the wheel, 0, to where it rests, 1.
    private float away;
    private bool isWantedAway;
    private float gaze, gazeSpeed;

    private bool NeedsBothHands => car!.Speed > _speedToInteraction || car.Object.Get<IDriftCalculator>() is { IsDrifting: true };

    public void Init(Tarvo_CarControllerV3 carController, DriverPosition driverPosition) => (car, pose, dashboard) = (carController, driverPosition, null);

    protected override void OnWake() => free = new SceneObject("Free hand", Object).Transform;

    protected override void OnFrame()
    {
        if (car.Alive() is null || Object.Get<CharacterComponentHelper>()!.Body.Alive() is not { } now) return;
        if (dashboard.Alive() is null || body != now) Grasp(now);
        if (dashboard is null) return;
        Look();
        // The hand that the pose calls blocked is the one that may leave the wheel.
        if (pose.BlockedHand != BlockedHand.None) MoveFreeHand(dashboard);
    }

    protected override void OnDisabled()
    {
        (car, dashboard, body, away, gaze) = (null, null, null, 0, 0);
        Object.Get<CharacterComponentHelper>()!.HoldNothing();
        Object.Get<PoseConstructor>()!.Head.LocalRotation = Quaternion.Identity;
    }

    private void Grasp(Skin now)
    {
        (body, dashboard) = (now, car!.AnalogDashboard);
        if (dashboard is not { leftPoint: { } left, rightPoint: { } right }) return;
        Hold(now.FullBodyBipedIK.LeftArm, now.LeftHand, left);
        Hold(now.FullBodyBipedIK.RightArm, now.RightHand, right);
    }

    private static void Hold(Limb arm, HandPoser fingers, Transform grip) => (arm.Target, fingers.PoseRoot, fingers.Weight) = (grip, grip, 1);

    private void Look()
    {
        var wanted = car!.FrontLeftWheelCollider.WheelCollider.SteerAngle * pose.HeadRotateMultiplier;
        gaze = Maths.SmoothDamp(gaze, wanted, ref gazeSpeed, SecondsToLook);
        Object.Get<PoseConstructor>()!.Head.LocalRotation = Maths.AxisAngle(Vector3.UnitY, gaze);
    }

    // A hand that has set out arrives before it turns back.
    private void MoveFreeHand(DashboardAnalog wheel)
    {
        var isLeft = pose.BlockedHand == BlockedHand.Left;
        if (wheel.addedPoint is not { } rest || (isLeft ? wheel.leftPoint : wheel.rightPoint) is not { } grip) return;
        var (arm, fingers) = isLeft ? (body!.FullBodyBipedIK.LeftArm, body.LeftHand) : (body!.FullBodyBipedIK.RightArm, body.RightHand);
        if (away is 0 or 1) isWantedAway = !NeedsBothHands;
        away = Maths.MoveTowards(away, isWantedAway ? 1 : 0, Clock.FrameTime / _timeHand);
        if (away is 0 or 1)
        {
            var place = away == 0 ? grip : rest;
            if (arm.Target != place) Hold(arm, fingers, place);
            return;
        }
        var share = Maths.Smooth(away);
        free.SetPose(Vector3.Lerp(grip.Position, rest.Position, share), Quaternion.Slerp(grip.Rotation, rest.Rotation, share));
        arm.Target = free;
    }
}
