using Orvo.Engine.Animation;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets.Animates;

namespace Orvo.Game.Car.Looks;

/// <summary>A part that opens and closes: a bonnet, a hidden headlamp.</summary>
public class MovablePart : Component
{
    private TRSDelta? _trsDelta;
    private Curve _invertedPositionCurve = Curve.Linear(0, 0, 1, 1);
    private Curve _invertedRotationCurve = Curve.Linear(0, 0, 1, 1);
    private Sequence? _currentTween;

    public string Tag => _trsDelta?.tag ?? "";

    /// <summary>Plates that name this tag ride on the part.</summary>
    public string PayloadTag => _trsDelta?.payloadTag ?? "";

    public void SetTRS(TRSDelta trsDelta)
    {
        _trsDelta = trsDelta;
        (_invertedPositionCurve, _invertedRotationCurve) = (trsDelta.positionCurve.Inverse(), trsDelta.rotationCurve.Inverse());
    }

    /// <summary>Starts to open or close. A call while the part is still moving is ignored.</summary>
    public virtual void SetState(bool state)
    {
        if (_trsDelta is not { } way) throw new InvalidOperationException("TRS Delta is null!");
        if (_currentTween is { IsPlaying: true }) return;
        var target = state ? way.end : way.start;
        _currentTween = new Sequence(this)
            .Join(Transform.LocalMoveTo(target.position, way.duration).With(state ? way.positionCurve : _invertedPositionCurve))
            .Join(Transform.LocalTurnTo(target.rotation, way.duration).With(state ? way.rotationCurve : _invertedRotationCurve));
    }

    /// <summary>Puts the part at once between closed, 0, and open, 1.</summary>
    public void Place(float share)
    {
        if (_trsDelta is not { } way) return;
        Transform.SetLocalPose(Vector3.Lerp(way.start.position, way.end.position, share), Quaternion.Slerp(way.start.rotation, way.end.rotation, share));
    }
}

/// <summary>On every rim: what is drawn of it, what is seen behind it, and the spinner that goes on turning when the car stops.</summary>
public class RimSettings : Component
{
    private const float AccelerationCoef = 0.0005f;
    private const float DecelerationCoef = 0.25f;
    /// <summary>The wheel's revolutions a minute from which it takes the spinner along; below them the spinner slowly stops.</summary>
    private const float TargetRpm = 150;
    /// <summary>Degrees a second: this and <see cref="_acceleration"/> are speeds of the spinner, whatever their names say.</summary>
    private const float MaxAcceleration = 800;
    private const float MaxAmplitude = 20;
    private const float MinFrequency = 10, MaxFrequency = 20;
    private const float MaxOscillationTime = 7;
    private const float AngleChangeSpeed = 3;

    private float _angle;
    private float _acceleration;
    private float _oscillationTime;
    private bool _oscillation;
    private Tarvo_WheelCollider? _tarvoWheelCollider;

    /// <summary>Whether the brake caliper behind this rim may be seen. Nothing in the game changes it.</summary>
    public bool ShowCaliper = true;
    public MeshRenderer[] Renderers = [];
    public Transform? _speener;

    /// <summary>The spinner carries a weight on one side: it swings instead of turning.</summary>
    public bool _shiftedCenterOfGravity;

    /// <summary>Wheels are equal on both sides, what stands still behind them is not.</summary>
    public bool IsLeft { get; set; }

    public void Init(Tarvo_WheelCollider wheel) => _tarvoWheelCollider = wheel;

    protected override void OnLateFrame()
    {
        if (_speener is null || _tarvoWheelCollider.Alive() is not { } wheel) return;
        if (_shiftedCenterOfGravity) Swing(wheel);
        else Spin(wheel);
        var axle = Vector3.Transform(Vector3.UnitX, Transform.Rotation);
        _speener.Rotation = Maths.LookRotation(axle) * Maths.AxisAngle(Vector3.UnitY, -90) * Maths.AxisAngle(Vector3.UnitX, _angle);
    }

    private void Spin(Tarvo_WheelCollider wheel)
    {
        var rpm = MathF.Abs(wheel.RPM);
        var (target, share) = rpm > TargetRpm ? (MathF.CopySign(MaxAcceleration, wheel.RPM), rpm * AccelerationCoef) : (0, DecelerationCoef);
        _acceleration = Maths.Lerp(_acceleration, target, Math.Clamp(share * Clock.FrameTime, 0, 1));
        _angle -= _acceleration * wheel.WheelSide * Clock.FrameTime;
    }

    private void Swing(Tarvo_WheelCollider wheel)
    {
        if (!_oscillation && MathF.Abs(wheel.RPM) is > 30 and < 200) (_oscillation, _oscillationTime) = (true, MaxOscillationTime);
        if (_oscillation && _oscillationTime >= 0) _oscillationTime -= Clock.FrameTime;
        else _oscillation = false;
        var share = Math.Clamp(_oscillationTime / MaxOscillationTime, 0, 1);
        var goal = -wheel.WheelSide * MaxAmplitude * share * MathF.Cos(MaxOscillationTime - _oscillationTime * Maths.Lerp(MaxFrequency, MinFrequency, share));
        _angle = Maths.Lerp(_angle, goal, Math.Clamp(Clock.FrameTime * AngleChangeSpeed, 0, 1));
    }
}
