using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

// Where the camera stands in each view.
public sealed partial class Tarvo_Camera
{
    /// <summary>The share of a slide's angle by which the chase view turns with it.</summary>
    private const float SlideShare = 0.55f;

    /// <summary>Of the degrees by which <see cref="Overhead"/> is cut off, a wider lens brings back this share; for the rest the view looks up.</summary>
    private const float Widening = 0.4f;

    /// <summary>How far below the middle the view of the ball keeps the car, as a share of the picture's height.</summary>
    private const float CarBelowMiddle = 0.3f;

    // By the speed in km/h.
    private static readonly Curve SpeedBlur = Curve.Through((60, 0), (110, 0.4f), (220, 0.8f), (300, 1));

    /// <summary>How far ahead of the car the chase camera looks, in metres: in a bend one sees where it leads, and the car's flank.</summary>
    private const float Foresight = 4;

    // The chase view. A scene may change any of it.
    /// <summary>How fast the camera turns after the car, per second.</summary>
    public float TPSRotationDamping = 3;
    // Degrees by which the view leans at most when the car slides, and how readily it does so.
    public float TPSTiltMaximum = 45;
    public float TPSTiltMultiplier = 0.5f;
    /// <summary>Degrees by which the view always leans to a side. Despite its name it does not turn the view.</summary>
    public float TPSYawAngle;
    /// <summary>At <see cref="StartCam.UsualPitch"/> the car stands where it belongs in the picture; less shows more of the sky.</summary>
    public float TPSPitchAngle = StartCam.UsualPitch;
    /// <summary>The layers of things that hide the car from the camera.</summary>
    public int layerMask = GameLayers.HidesCars;

    /// <summary>The lens in degrees to which the present view glides. The next five are the lenses of single views.</summary>
    public float targetFieldOfView = 60;
    public float TPSMinimumFOV = 50;
    public float TPSMaximumFOV = 70;
    public float hoodCameraFOV = 60;
    public float frontCameraFOV = 60;
    public float wheelCameraFOV = 60;
    /// <summary>The ball that the view of the ball looks at.</summary>
    public Transform? targetBall;
    /// <summary>Metres that the view of the ball stands behind the car, and above it.</summary>
    public float baseBallOffset = 5;
    public float verticalBallOffset = 10;
    /// <summary>A thing high over the road that has to stay in the picture: the chase view tilts up for it.</summary>
    public Transform? Overhead;
    // How fast the degrees of collisionFOVModifier pass, and how many there can be.
    public float FOVRestoreSpeed = 5;
    public float FOVModifierRange = 10;

    public float orbitXSpeed = 7.5f;
    public float orbitYSpeed = 5;
    public float minOrbitY = -20;
    public float maxOrbitY = 80;
    // Degrees that the player can look up and down from the seat.
    public float fpsMinVerticalLimit = -30;
    public float fpsMaxVerticalLimit = 30;

    private float playerSpeed;
    private Vector3 playerVelocity;
    /// <summary>-1 once the car has been in reverse for a moment: unless it is slow, the chase view then looks back.</summary>
    private int direction = 1;
    /// <summary>When the view last looked the way in which the car drives.</summary>
    private double timeTpsTurningCamera;
    private Quaternion currentRotation = Quaternion.Identity;
    private float currentDistance = 10;
    // Degrees by which the player has turned the view from behind the car or from its seat.
    private float orbitX;
    private float orbitY;
    /// <summary>Seconds of driving since the player last turned it. After two the view looks ahead again.</summary>
    private float orbitResetTimer;
    private float nosTime;
    private float slideYaw;
    /// <summary>The chase view was on in the last frame. If not, it begins in its place instead of gliding there.</summary>
    private bool wasSeen;
    private bool isBackToWall;
    /// <summary>The chase view's lens in degrees, without what impacts do to it.</summary>
    private float lens;
    private float speedBefore;
    /// <summary>Metres by which the car has pulled away from the camera.</summary>
    private float fallenBack;
    /// <summary>Degrees by which the chase view has risen over the car's roof, because something stands behind the car.</summary>
    private float climbed;
    /// <summary>Degrees by which it looks past a post.</summary>
    private float aside;
    private float ballHeading;
    /// <summary>The share of its distance at which the view of the ball stands, before the boards.</summary>
    private float ballRoom;
    /// <summary>How fast the fixed view is changing its share of the distance.</summary>
    private float shareSpeed;

    /// <summary>Degrees by which a collision opens the view or narrows it; they pass by themselves.</summary>
    public float collisionFOVModifier { get; set; }

    public Quaternion orbitRotation => Maths.FromAngles(orbitY, orbitX, 0);

    /// <summary>A finger, the mouse or a stick turns the view; pixels.</summary>
    public void OnDrag(float deltaX, float deltaY)
    {
        if (Current<IDrivingMatch>.It is { IsConnecting: true }) return;
        orbitResetTimer = 0;
        orbitX += orbitXSpeed * deltaX * 0.02f;
        orbitY -= orbitYSpeed * deltaY * 0.02f;
        // The same way for the same pixels at any frame rate. These views count their height from 0 to 1, hence the small factor.
        var rig = cameraMode == CameraMode.FIXED ? Views.mainCamera : Views.orbitCam;
        rig.Turn(deltaX * orbitXSpeed * 0.02f, -deltaY * orbitYSpeed * 0.0004f);
    }

    /// <summary>Starts a view from its proper place.</summary>
    public void ResetCamera()
    {
        (collisionPos, collisionRot) = (Vector3.Zero, Quaternion.Identity);
        (pivotPosition, pivotRotation) = (Vector3.Zero, Quaternion.Identity);
        if (fixedCam.Alive() is { } roadside) roadside.canTrackNow = false;
        (orbitX, orbitY) = (0, 0);
        switch (cameraMode)
        {
            case CameraMode.TPS:
                targetFieldOfView = TPSMaximumFOV;
                break;
            case CameraMode.FPS:
                targetFieldOfView = hoodCameraFOV;
                HoodCam?.FixShake();
                break;
            case CameraMode.WHEEL:
                targetFieldOfView = wheelCameraFOV;
                break;
            case CameraMode.CINEMATIC:
                targetFieldOfView = 30;
                break;
            case CameraMode.ORBITRIG or CameraMode.ORBIT_CAM:
                targetFieldOfView = TPSMinimumFOV;
                break;
            case CameraMode.FRONTCAMERA:
                targetFieldOfView = frontCameraFOV;
                FrontCam?.FixShake();
                break;
        }
        Views.virtCam.Glance = Quaternion.Identity;
    }

    private void Follow(Tarvo_CarControllerV3 car)
    {
        var body = playerRigid!;
        playerSpeed = Maths.Lerp(playerSpeed, car.Speed, 5 * Clock.FrameTime);
        playerVelocity = body.LocalVelocity;
        // The swing of the lens after an impact dies down.
        index = Math.Max(0, index - 5 * Clock.FrameTime);
        if (!car.Object.ActiveInTree) return;
        FeelRoad(car);
        switch (cameraMode)
        {
            case CameraMode.TPS:
                Chase(car, body);
                if (useOrbitInTPSCameraMode) LetOrbitReturn();
                break;
            case CameraMode.FPS:
                Hood(car);
                if (useOrbitInHoodCameraMode) LetOrbitReturn();
                break;
            case CameraMode.FRONTCAMERA:
                if (FrontCam is { } front) Transform.SetPose(front.Transform.Position, car.Transform.Rotation);
                Views.virtCam.Glance = Sideways();
                break;
            case CameraMode.WHEEL:
                Ride(car, wheelCam.Alive()?.Transform);
                break;
            case CameraMode.CINEMATIC:
                targetFieldOfView = cinematicCam.Alive()?.targetFOV ?? targetFieldOfView;
                Ride(car, cinematicCam.Alive()?.pivot?.Transform);
                break;
            case CameraMode.LOOKATBALL:
                WatchBall(car);
                break;
            case CameraMode.FIXED:
                targetFieldOfView = 40 + 20 * Pace + 2 * MathF.Cos(index);
                Zoom(Views.mainCamera);
                StayOutside(body);
                break;
            case CameraMode.ORBIT_CAM:
                targetFieldOfView = Maths.Lerp(TPSMinimumFOV, TPSMaximumFOV, Pace);
                Zoom(Views.orbitCam);
                break;
        }
        Zoom(Views.virtCam);
        if (cameraMode == CameraMode.FPS) Zoom(Views.fpsVirtCam);
        Views.virtCam.Near = cameraMode switch
        {
            CameraMode.TPS => Maths.Lerp(Views.virtCam.Near, WantedNear(car, body), 8 * Clock.FrameTime),
            CameraMode.WHEEL => 0.1f,
            _ => NearPlane.Usual,
        };
    }

    /// <summary>Where the picture begins, so that a player with a wall behind his car, or a tree over it, sees the car and not the leaves before it.</summary>
    private float WantedNear(Tarvo_CarControllerV3 car, Body body)
    {
        const float Standing = 4, Slow = 10, Driving = 30;
        var isHidden = isBackToWall || (car.Speed <= Standing && Views.IsVeiled(car.Transform.Position + Vector3.UnitY, Transform.Position));
        if (car.Speed >= Driving || !isHidden) return NearPlane.Usual;
        return Maths.Lerp(NearPlane.UpTo(body, car.Outline, Transform, lens, thisCam.Aspect), NearPlane.Usual, Maths.Fraction(Slow, Driving, car.Speed));
    }

    /// <summary>Films from a place of its own, beside the car or ahead of it. When something hides the car from there, the chase view takes over.</summary>
    private void Ride(Tarvo_CarControllerV3 car, Transform? seat)
    {
        if (seat is not null) Transform.SetPose(seat.Position, seat.Rotation);
        if (seat is null || (useOcclusion && Occluding(car))) ChangeCamera(CameraMode.TPS);
    }

    private float Pace => Math.Min(MathF.Abs(playerSpeed) / 150, 1);

    private void Zoom(VirtualCamera view) => view.FieldOfView = Maths.Lerp(view.FieldOfView, targetFieldOfView, 5 * Clock.FrameTime);

    private void Chase(Tarvo_CarControllerV3 car, Body body)
    {
        // Kilometres an hour: a car that only parks keeps its view.
        const float Parking = 15;
        WatchReverse(car);
        var time = Clock.FrameTime;
        var yaw = (direction == -1 && car.Speed > Parking ? 180 : 0) + (useOrbitInTPSCameraMode ? orbitX : 0);
        var pitch = useOrbitInTPSCameraMode ? orbitY : 0;
        slideYaw = Maths.Lerp(slideYaw, direction == 1 ? SlideOf(car) : 0, 4 * time);
        var wanted = car.Transform.Rotation * Maths.FromAngles(0, yaw + slideYaw, 0) * Maths.FromAngles(pitch, 0, 0);
        currentRotation = wasSeen ? Quaternion.Slerp(currentRotation, wanted, Math.Clamp(TPSRotationDamping * time, 0, 1)) : wanted;

        var sideways = playerVelocity.X;
        var tilt = -TPSTiltMultiplier * TPSTiltMaximum * Math.Clamp(sideways, -1, 1) * Math.Min(MathF.Abs(sideways) / 50, 1);
        var anchor = (car.TPCameraAnchor ?? car.Transform).Position;
        // The camera's distance depends on this steady lens, and not on the one that an impact narrows.
        var wide = Maths.Lerp(TPSMinimumFOV, TPSMaximumFOV, Pace) + Rush(car);
        lens = wasSeen ? Maths.Lerp(lens, wide, 5 * time) : wide;
        var frame = ChaseFrame.Of(car.Outline, lens, thisCam.Aspect);
        var way = car.Transform.Position + Vector3.UnitY * frame.Height - anchor
            - Vector3.Transform(Vector3.UnitZ, currentRotation) * (frame.Distance + FallBack(body));
        var over = Dodge(anchor, ref way, body);
        var distance = Math.Max(way.Length(), 1e-3f);
        var room = Room(anchor, way, body, out _);
        if (room < 1)
            currentDistance = Maths.Lerp(currentDistance, 0.95f * room * distance, wasSeen ? TPSRotationDamping * 2 * time : 1);
        else
            currentDistance = currentDistance < distance && wasSeen ? Maths.Lerp(currentDistance, distance, TPSRotationDamping * time) : distance;
        wasSeen = true;

        var place = anchor + way * (currentDistance / distance);
        var ahead = Vector3.Transform(Vector3.UnitZ, wanted);
        // A car that is thrown round stays in the middle.
        var bend = Math.Max(0, Vector3.Dot(ahead, Vector3.Transform(Vector3.UnitZ, currentRotation)));
        var goal = car.Transform.Position + ahead * (Foresight * bend * bend);
        var heading = Maths.ToAngles(Maths.LookRotation(goal - place)).Y;
        var down = Maths.DeltaAngle(0, Maths.ToAngles(currentRotation).X) + frame.Pitch + TPSPitchAngle - StartCam.UsualPitch + 0.95f * over;
        var cut = CutOff(place, heading, lens / 2 - down);
        var turn = Maths.FromAngles(
            down - (1 - Widening) * cut,
            heading,
            TPSYawAngle - Math.Clamp(tilt, -TPSTiltMaximum, TPSTiltMaximum));
        SettleShake();
        Transform.SetPose(place + Vector3.Transform(pivotPosition, turn), turn * pivotRotation);

        collisionFOVModifier = Math.Clamp(collisionFOVModifier, -FOVModifierRange, FOVModifierRange);
        targetFieldOfView = wide + 2 * Widening * cut + 5 * (MathF.Cos(index) - 1) + collisionFOVModifier;
        collisionFOVModifier = Maths.Lerp(collisionFOVModifier, 0, FOVRestoreSpeed * time);
    }

    /// <summary>Degrees by which <see cref="Overhead"/> is above the picture's upper edge; 0 for a player who drives in another direction.</summary>
    private float CutOff(Vector3 eye, float heading, float edge)
    {
        const float Margin = 3, Aside = 30;
        if (Overhead?.Object.Alive() is null) return 0;
        var way = Overhead.Position - eye;
        var aside = MathF.Abs(Maths.DeltaAngle(heading, MathF.Atan2(way.X, way.Z) * Maths.ToDegrees));
        var height = MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length()) * Maths.ToDegrees;
        return Math.Max(0, height + Margin - edge) * Math.Clamp(2 - aside / Aside, 0, 1);
    }

    /// <summary>Speed smears the edges of the chase view's picture, if the player has switched motion blur on.</summary>
    private void BlurBySpeed()
    {
        var effects = EffectVolume.Current;
        effects.MotionBlur.Companion = playerCar.Alive() is { } own && !CharacterCamActive ? (own.Transform, WithMirrors(own.Outline)) : null;
        var isFelt = effects.MotionBlur.IsOn && cameraMode == CameraMode.TPS && IsForDriving;
        effects.SpeedBlur.Strength = isFelt && playerCar.Alive() is { } car ? SpeedBlur.Evaluate(car.Speed) + 0.5f * nosTime : 0;
    }

    // Its mirrors stay as sharp as the car; the road below it is blurred.
    private static Bounds WithMirrors(in Bounds car) => new(car.Min + new Vector3(-0.35f, 0.04f, -0.3f), car.Max + new Vector3(0.35f, 0.15f, 0.2f));

    /// <summary>
    /// With a wall at its back the camera rises and looks down over the roof, in place of pressing itself against the boot. Past a post or a
    /// trunk it looks from the side.
    /// </summary>
    /// <returns>The degrees by which it rose.</returns>
    private float Dodge(Vector3 anchor, ref Vector3 way, Body body)
    {
        // Degrees.
        const float Highest = 38, Aside = 19;
        var room = Room(anchor, way, body, out var isPost);
        isBackToWall = room < 1;
        var isBetter = isBackToWall && Room(anchor, Raised(way, Highest), body, out _) > room;
        var share = wasSeen ? Math.Min(4 * Clock.FrameTime, 1) : 1;
        climbed = Maths.Lerp(climbed, isBetter ? Highest * Math.Min(1.6f * (1 - room), 1) : 0, share);
        aside = Maths.Lerp(aside, isPost ? Aside : 0, share);
        way = Raised(Vector3.Transform(way, Maths.FromAngles(0, aside, 0)), climbed);
        return climbed;
    }

    private static Vector3 Raised(Vector3 way, float degrees)
    {
        var side = Vector3.Cross(Vector3.UnitY, way);
        return side.LengthSquared() < 1e-6f ? way : Vector3.Transform(way, Maths.AxisAngle(Vector3.Normalize(side), -degrees));
    }

    /// <summary>Where a house is in the way, the fixed view comes nearer. It moves slowly, and back more slowly still: streets have gaps.</summary>
    private void StayOutside(Body body)
    {
        // Seconds in which the view comes nearer, and goes back.
        const float In = 0.4f, Out = 1.2f;
        // Metres that awnings and signs hang over the pavement.
        const float Awning = 2.2f;
        // The least share of its distance that is left.
        const float Nearest = 0.36f;
        var view = Views.mainCamera;
        if (view is not { Follow: not null, LookAt: { } anchor, Obstacles: 0 }) return;
        var way = view.PlaceAt(view.X.Value, view.Y.Value) - anchor.Position;
        var room = Room(anchor.Position, way, body, out _);
        if (room < 1) room = Math.Max(room - Awning / way.Length(), Nearest);
        if (lastCameraMode != cameraMode) (view.Share, shareSpeed) = (room, 0);
        view.Share = Maths.SmoothDamp(view.Share, room, ref shareSpeed, room < view.Share ? In : Out);
    }

    /// <summary>The share of a way from the car on which nothing hides it. Posts and trunks hide too little to count.</summary>
    private float Room(Vector3 anchor, Vector3 way, Body body, out bool isPost)
    {
        const float Post = 0.5f;
        isPost = false;
        var distance = way.Length();
        if (!PhysicsWorld.Ray(anchor, way, distance, out var hit, layerMask, body)) return 1;
        var side = Vector3.Cross(Vector3.UnitY, way);
        side = side.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(side);
        isPost = IsFree(side * Post) && IsFree(side * -Post);
        return isPost ? 1 : hit.Distance / distance;

        bool IsFree(Vector3 off) => !PhysicsWorld.Ray(anchor + off, way, distance, out _, layerMask, body);
    }

    /// <summary>The car pulls away from the camera while it gains speed, and comes nearer under the brakes.</summary>
    private float FallBack(Body body)
    {
        var speed = Vector3.Dot(body.Velocity, body.Transform.Forward);
        var push = Clock.FrameTime > 0 ? Math.Clamp((speed - speedBefore) / Clock.FrameTime, -12, 12) : 0;
        speedBefore = speed;
        return fallenBack = Maths.Lerp(fallenBack, push * 0.03f, 2.5f * Clock.FrameTime);
    }

    /// <summary>In a slide the view turns part of the way to where the car is going, so that one sees it sideways.</summary>
    private float SlideOf(Tarvo_CarControllerV3 car)
    {
        var slide = Math.Clamp(MathF.Atan2(playerVelocity.X, Math.Max(playerVelocity.Z, 0.1f)) * Maths.ToDegrees, -60, 60);
        return SlideShare * slide * Math.Clamp((car.Speed - 15) / 25, 0, 1);
    }

    /// <summary>Nitro opens the lens, and brakes narrow it.</summary>
    private float Rush(Tarvo_CarControllerV3 car)
    {
        nosTime = Math.Clamp(nosTime + Clock.FrameTime * (car.NosActive ? 1 : -3), 0, 1);
        return 9 * OrvoSettings.Instance.nosFOVEffectCurve.Evaluate(nosTime) - 4 * car._brakeInput * Math.Min(car.Speed / 100, 1);
    }

    /// <summary>The view follows a change between forwards and reverse only after a moment; back to forwards it follows sooner.</summary>
    private void WatchReverse(Tarvo_CarControllerV3 car)
    {
        var since = Clock.Time - timeTpsTurningCamera;
        if (car.gearDirection == direction || car.gearDirection == 0)
        {
            timeTpsTurningCamera = Clock.Time;
            return;
        }
        if (since <= (car.gearDirection > 0 ? 0.5 : 1)) return;
        direction = car.gearDirection;
        timeTpsTurningCamera = Clock.Time;
    }

    /// <summary>
    /// The camera keeps the car between itself and the ball, so that both are in the picture. Near the boards it stays before them and rises, since
    /// people stand behind them. A ball that flies high leaves the picture sooner than the car.
    /// </summary>
    private void WatchBall(Tarvo_CarControllerV3 car)
    {
        // Metres: the camera's own size, and how near the ball must be to turn the view no more.
        const float Eye = 0.4f, Near = 1;
        // Close to the boards the view is up to so many metres higher and degrees wider, and the car that share of the picture's height lower.
        const float Higher = 3, Wider = 36, Lower = 0.1f;
        if (targetBall?.Object.Alive() is null) return;
        var view = Views.lookerAtObject;
        var share = lastCameraMode == cameraMode ? 5 * Clock.FrameTime : 1;
        var anchor = (car.TPCameraAnchor ?? car.Transform).Position;
        var sight = (targetBall.Position - anchor) with { Y = 0 };
        if (sight.Length() > Near) ballHeading = Maths.LerpAngle(ballHeading, MathF.Atan2(sight.X, sight.Z) * Maths.ToDegrees, share);
        var way = Vector3.Transform(new Vector3(0, 0, baseBallOffset), Maths.FromAngles(0, ballHeading, 0));
        var room = PhysicsWorld.SphereCast(anchor, Eye, way, way.Length(), out var board, layerMask, playerRigid) ? board.Distance / way.Length() : 1;
        // The camera comes nearer at once, and goes back slowly.
        ballRoom = Math.Min(room, Maths.Lerp(ballRoom, room, share));
        var narrow = 1 - ballRoom;
        view.Transform.Position = anchor + way * ballRoom + Vector3.UnitY * (verticalBallOffset + Higher * narrow);
        view.FieldOfView = 60 + Wider * narrow;
        var lowest = DegreesBelow(anchor) - (CarBelowMiddle + Lower * narrow) * view.FieldOfView;
        view.Glance = Maths.FromAngles(MathF.Max(0, lowest - DegreesBelow(targetBall.Position)), 0, 0);

        float DegreesBelow(Vector3 point)
        {
            var line = point - view.Transform.Position;
            return -MathF.Atan2(line.Y, new Vector2(line.X, line.Z).Length()) * Maths.ToDegrees;
        }
    }

    private void Hood(Tarvo_CarControllerV3 car)
    {
        if ((PassengerEye ?? HoodCam?.Transform) is not { } eye || eye.Object.IsDestroyed) return;
        // The eye is fixed to the car; only its glance takes time.
        Transform.SetPose(eye.Position, car.Transform.Rotation * orbitRotation);
        Views.fpsVirtCam.Transform.SetPose(Transform.Position, Transform.Rotation);
        Views.fpsVirtCam.Glance = Quaternion.Slerp(Views.fpsVirtCam.Glance, Sideways(), Math.Clamp(3 * Clock.FrameTime, 0, 1));
    }

    // Into the slide, where the car is going.
    private Quaternion Sideways() => Maths.FromAngles(0, Math.Clamp(playerVelocity.X, -25, 25), 0);

    private void LetOrbitReturn()
    {
        orbitY = Math.Clamp(orbitY, minOrbitY, maxOrbitY);
        if (playerSpeed <= 10) return;
        if (MathF.Abs(orbitX) > 1) orbitResetTimer += Clock.FrameTime;
        if (orbitResetTimer < 2) return;
        orbitX = orbitY = orbitResetTimer = 0;
    }

    private bool Occluding(Tarvo_CarControllerV3 car)
    {
        var unseen = Tarvo_Settings.Instance.TarvoLayer;
        // From the centre of mass: the car's own place is on the road, and often a hair below it.
        var from = car.RigidBody.WorldCenterOfMass;
        var way = Transform.Position - from;
        return PhysicsWorld.Ray(from, way, way.Length(), out _, unseen.Length == 0 ? Layers.All : ~Layers.Mask(unseen), playerRigid);
    }
}
