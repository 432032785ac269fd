using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Game.Garage.Views;

/// <summary>Turns the orbit camera beside it as the player drags: it gains speed softly, stops softly, and can return to how it began.</summary>
public sealed class GarageOrbitCameraInput : Component
{
    private const float SpeedEpsilon = 0.0001f;

    private Vector2 external, speed, initial, resetFrom;
    private float resetElapsed = -1;

    /// <summary>What the camera follows and looks at.</summary>
    public Transform? Target { get; private set; }
    public OrbitCamera Camera { get; private set; } = null!;

    /// <summary>For a drag across the whole screen: degrees to the side, and a share of the height.</summary>
    public Vector2 PerScreen { get; set; } = new(180, 1);

    /// <summary>A drag up raises the camera.</summary>
    public bool InvertY { get; set; } = true;
    public float MinVerticalAxis { get; set; } = 0.05f;
    public float MaxVerticalAxis { get; set; } = 0.95f;
    public bool UseSmoothing { get; set; } = true;

    /// <summary>Per second.</summary>
    public Vector2 MaxSpeed { get; set; } = new(280, 4);

    /// <summary>Seconds in which it gains speed, and loses it.</summary>
    public float AccelTime { get; set; } = 1.2f;
    public float DecelTime { get; set; } = 0.3f;
    public float ResetDuration { get; set; } = 0.5f;

    /// <summary>Whether it reads fingers and the mouse itself.</summary>
    public bool ReadsInput { get; set; } = true;

    public void SetTarget(Transform? target)
    {
        Target = target;
        if (target is not null) Camera.Follow = Camera.LookAt = target;
    }

    /// <summary>Turns by shares of the screen, in this frame.</summary>
    public void AddRotationInput(Vector2 normalizedScreenDelta) => external += normalizedScreenDelta;

    public void StopRotation() => speed = Vector2.Zero;

    /// <summary>Returns to where the camera stood first, the shorter way round.</summary>
    public void ResetToInitial(bool smooth)
    {
        speed = Vector2.Zero;
        if (!smooth || ResetDuration <= 0)
        {
            ApplyInitialRotation();
            return;
        }
        (resetElapsed, resetFrom) = (0, new Vector2(Camera.X.Value, Camera.Y.Value));
    }

    public void ApplyInitialRotation()
    {
        resetElapsed = -1;
        (Camera.X.Value, Camera.Y.Value) = (initial.X, initial.Y);
    }

    protected override void OnWake()
    {
        Camera = Object.Get<OrbitCamera>()!;
        initial = new Vector2(Camera.X.Value, Camera.Y.Value);
        (Camera.X.Input, Camera.Y.Input) = (0, 0);
    }

    protected override void OnDisabled()
    {
        speed = Vector2.Zero;
        if (resetElapsed >= 0) ApplyInitialRotation();
    }

    protected override void OnFrame()
    {
        var input = external + (ReadsInput ? ReadPointer() : Vector2.Zero);
        external = Vector2.Zero;
        var time = Clock.RealFrameTime;
        if (time <= 0) return;
        if (resetElapsed >= 0)
        {
            if (input == Vector2.Zero)
            {
                StepReset(time);
                return;
            }
            resetElapsed = -1;
        }
        var way = input * PerScreen * new Vector2(1, InvertY ? 1 : -1);
        if (UseSmoothing)
        {
            var wanted = Vector2.Clamp(way / time, -MaxSpeed, MaxSpeed);
            speed = new Vector2(ApproachSpeed(speed.X, wanted.X, time), ApproachSpeed(speed.Y, wanted.Y, time));
            way = speed * time;
        }
        Camera.X.Value += way.X;
        var height = Camera.Y.Value + way.Y;
        Camera.Y.Value = Math.Clamp(height, MinVerticalAxis, MaxVerticalAxis);
        if (Camera.Y.Value != height) speed.Y = 0;
    }

    /// <summary>Closes a share of the gap when it has to become faster or turn back, and slows down towards rest.</summary>
    internal float ApproachSpeed(float current, float target, float time)
    {
        var gap = MathF.Abs(target - current);
        var hasTurned = target < 0 != current < 0;
        if (MathF.Abs(target) >= SpeedEpsilon && (MathF.Abs(target) >= MathF.Abs(current) || hasTurned))
        {
            current += MathF.Sign(target) * gap / MathF.Max(AccelTime, SpeedEpsilon) * time;
            if (current < 0 == target < 0 && MathF.Abs(current) > MathF.Abs(target)) current = target;
        }
        else
        {
            current = Maths.MoveTowards(current, 0, gap / MathF.Max(DecelTime, SpeedEpsilon) * time);
        }
        return MathF.Abs(current) < SpeedEpsilon ? 0 : current;
    }

    private static Vector2 ReadPointer()
    {
        foreach (var touch in Devices.Touches)
            if (!Pointers.Owns(touch.Id) && touch.Move != Vector2.Zero) return touch.Move / new Vector2(Screen.Width, Screen.Height);
        return Vector2.Zero;
    }

    private void StepReset(float time)
    {
        resetElapsed += time;
        var t = resetElapsed / ResetDuration;
        if (t >= 1)
        {
            ApplyInitialRotation();
            return;
        }
        var share = Maths.Smooth(t);
        Camera.X.Value = resetFrom.X + Maths.DeltaAngle(resetFrom.X, initial.X) * share;
        Camera.Y.Value = Maths.Lerp(resetFrom.Y, initial.Y, share);
    }
}
