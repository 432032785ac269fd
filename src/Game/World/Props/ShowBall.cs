/*
 * Animates things on show with sine waves of the clock around a rest pose or scale that each
 * component records when it wakes or starts. The ball and its glow are set straight to the
 * computed value, whereas a floating hull is eased towards it. Drawing work is skipped while the
 * mesh is not seen, and because the waves depend on the time and not on the last frame, they need
 * no catching up afterwards.
 */
namespace Orvo.Game.World.Props;

/// <summary>How a ball on show moves.</summary>
public enum BallMotionStyle { Normal, NitroEngine, Ice }

/// <summary>Floats and turns where it is shown.</summary>
public sealed class BallIdleAnimation : Component
{
    private Vector3 startPosition;
    private Quaternion startRotation;
    private float rotationAngle;
    private MeshRenderer? ball;

    public BallMotionStyle MotionStyle { get; set; }
    public float FloatHeight { get; set; } = 0.08f;
    public float FloatSpeed { get; set; } = 1.2f;

    /// <summary>Degrees a second.</summary>
    public float RotationSpeed { get; set; } = 35;
    public float TiltAngle { get; set; } = 5;
    public float TiltSpeed { get; set; } = 1.5f;
    public float EngineRotationMultiplier { get; set; } = 1.25f;
    public float EngineShakeAngle { get; set; } = 2;
    public float EngineShakeSpeed { get; set; } = 12;

    protected override void OnWake() => (startPosition, startRotation, ball) = (Transform.LocalPosition, Transform.LocalRotation, Object.Get<MeshRenderer>());

    protected override void OnFrame()
    {
        var (isNitro, isIce) = (MotionStyle == BallMotionStyle.NitroEngine, MotionStyle == BallMotionStyle.Ice);
        // The angle is summed up before the check for visibility, so an unseen ball keeps turning.
        // Wrapping at 360 keeps the sum small. With the default values an engine ball turns 35 *
        // 1.25 = 43.75 degrees a second.
        rotationAngle = Maths.Repeat(rotationAngle + RotationSpeed * (isNitro ? EngineRotationMultiplier : 1) * Clock.FrameTime, 360);
        if (ball is { IsSeen: false }) return;

        var time = Clock.Time;
        // The second wave runs a quarter turn ahead and at 0.8 of the speed, so the ball leans
        // round in changing directions instead of rocking along one line.
        var tilt = TiltAngle * new Vector2(Wave(TiltSpeed), Wave(TiltSpeed * 0.8f, MathF.PI / 2));
        // A ball with an engine shudders; one of ice hardly leans, and sinks and rises slowly.
        if (isNitro) tilt += EngineShakeAngle * new Vector2(Wave(EngineShakeSpeed), Wave(EngineShakeSpeed * 1.15f, MathF.PI / 2));
        if (isIce) tilt *= 0.35f;
        // With the default height of 0.08, ice moves 0.04 either way and the others 0.08.
        var height = isIce ? FloatHeight / 2 * Wave(FloatSpeed * 0.6f) : FloatHeight * Wave(FloatSpeed);
        // The tilt is applied first and the spin after it, so the direction of the lean turns with
        // the ball.
        Transform.SetLocalPose(startPosition + Vector3.UnitY * height, startRotation * Maths.FromAngles(0, rotationAngle, 0) * Maths.FromAngles(tilt.X, 0, tilt.Y));

        float Wave(float speed, float ahead = 0) => (float)Math.Sin(time * speed + ahead);
    }
}

/// <summary>The glow of a special ball, and the sparkles around it.</summary>
public sealed class BallFXController : Component
{
    /// <summary>
    /// Each frame scales from this value and not from the current scale, or the pulses would
    /// multiply up.
    /// </summary>
    private Vector3 startScale;

    /// <summary>A shell of light around the ball.</summary>
    public MeshRenderer Glow { get; set; } = null!;
    public Particles? Sparkles { get; set; }
    public float MinIntensity { get; set; } = 1.2f;
    public float MaxIntensity { get; set; } = 2;
    public float PulseSpeed { get; set; } = 1.5f;
    public float ScaleAmount { get; set; } = 0.03f;

    protected override void OnWake() => startScale = Glow.Transform.LocalScale;

    protected override void OnFrame()
    {
        if (!Glow.IsSeen) return;
        // Scale and alpha use the same speed, so with the default values the glow is largest when
        // it is strongest: alpha runs from 1.2 / 4 = 0.3 to 2 / 4 = 0.5.
        Glow.Transform.LocalScale = startScale * Pulse.Scale(PulseSpeed, ScaleAmount);
        // An intensity of 4 would hide the ball.
        Glow.Tint = Glow.Tint.WithAlpha(Maths.Lerp(MinIntensity, MaxIntensity, Pulse.At(PulseSpeed)) / 4);
        // Squared distances are compared, which saves a root: the limit is 60 metres. Without a
        // camera the distance is taken from the world's origin.
        Sparkles?.Emits = Vector3.DistanceSquared(Camera.Main?.Transform.Position ?? default, Transform.Position) < 60 * 60;
    }
}

/// <summary>Bobs on the water.</summary>
public sealed class WaterFloat : Component
{
    private Vector3 startPosition;
    private Quaternion startRotation;
    /// <summary>
    /// Seconds added to the clock, so that hulls with equal settings do not bob in step.
    /// </summary>
    private float randomOffset;
    private MeshRenderer? hull;

    /// <summary>Degrees by which it leans, and how fast.</summary>
    public float AngleX { get; set; } = 5;
    public float AngleZ { get; set; } = 3;
    public float SpeedX { get; set; } = 1;
    public float SpeedZ { get; set; } = 1.5f;
    public float HeightAmplitude { get; set; } = 0.2f;
    public float HeightSpeed { get; set; } = 1;
    /// <summary>How closely it follows the waves as it leans.</summary>
    public float RotationSmooth { get; set; } = 2;
    /// <summary>How closely it follows them as it rises and sinks.</summary>
    public float PositionSmooth { get; set; } = 2;

    protected override void OnStart()
    {
        (startPosition, startRotation) = (Transform.Position, Transform.Rotation);
        (randomOffset, hull) = (Draw.Float(0, 100), Object.Get<MeshRenderer>());
    }

    protected override void OnFrame()
    {
        if (hull is { IsSeen: false }) return;
        // The remainder is taken before the cast, as a float loses fine steps when it grows: near
        // 100000 they are still about 0.008 seconds.
        var time = (float)(Clock.Time % 100000) + randomOffset;
        var leaning = startRotation * Maths.FromAngles(AngleX * MathF.Sin(time * SpeedX), 0, AngleZ * MathF.Cos(time * SpeedZ));
        var risen = startPosition + Vector3.UnitY * (HeightAmplitude * MathF.Sin(time * HeightSpeed));
        // Each frame covers a share of the way left: at a smoothness of 2 and 60 frames a second,
        // a thirtieth. The cap of 1 keeps a long frame from overshooting.
        Transform.SetPose(Vector3.Lerp(Transform.Position, risen, Math.Min(PositionSmooth * Clock.FrameTime, 1)),
            Quaternion.Slerp(Transform.Rotation, leaning, Math.Min(RotationSmooth * Clock.FrameTime, 1)));
    }
}
