namespace Orvo.Game.Car.Driving;

// The wheel that one sees: spinning, steered around a leaning axis, cambered, with its brake caliper.
public sealed partial class Tarvo_WheelCollider
{
    private static readonly Vector3 CaliperPlace = new(0.04f, 0, 0);

    /// <summary>Metres below its mount at which the tyre meets its wing.</summary>
    private const float Wing = 0.035f;

    private bool _wheelSideCalculated;
    private float _camber;
    private float castorAngles;
    private float totalRPM;
    private Quaternion _camberRotation = Quaternion.Identity;
    private Quaternion _wheelSideRotation = Quaternion.Identity;
    private Quaternion _caliperRotation = Quaternion.Identity;

    /// <summary>1 right of the car's middle, -1 left of it.</summary>
    public float WheelSide { get; private set; } = 1;

    /// <summary>Degrees.</summary>
    public float Camber
    {
        get => _camber;
        set
        {
            if (!_wheelSideCalculated) UpdateWheelSide();
            _camberRotation = Maths.FromAngles(0, 0, WheelSide * value);
            _camber = Math.Clamp(value, -100, 90);
        }
    }

    /// <summary>How far the wheel can still rise before its wing is on the tyre, in metres.</summary>
    internal float Rise => Math.Max(0, WheelCollider.Drop - Wing);

    /// <summary>A wheel that goes up into the body leans inwards, under its wing.</summary>
    /// <param name="dip">Metres that the leaning body has come down on the wheel, in addition to the spring's travel.</param>
    internal void Tuck(float dip)
    {
        const float Lean = 110, MostLean = 8;
        var rest = WheelCollider.SuspensionDistance * (1 - WheelCollider.TargetPosition);
        _camberRotation = Maths.FromAngles(0, 0, WheelSide * (_camber + Math.Clamp((rest - WheelCollider.Drop + dip) * Lean, 0, MostLean)));
    }

    /// <summary>How far the steering axis leans, aside and forwards, for each unit upwards; acts when the wheel is next placed.</summary>
    public float CastorAngles
    {
        get => castorAngles;
        set => castorAngles = Math.Clamp(value, -90, 90);
    }

    /// <summary>How a wheel turns round an axis that leans.</summary>
    internal static Quaternion Steered(float degrees, float castor) =>
        Quaternion.CreateFromAxisAngle(Vector3.Normalize(new Vector3(castor, 1, castor)), degrees * Maths.ToRadians);

    /// <summary>Places the wheel's model and caliper now.</summary>
    public void WheelAlign()
    {
        if (wheelModel is null) return;
        carController ??= Object.GetInParents<Tarvo_CarControllerV3>();
        if (carController is null) return;
        if (!_wheelSideCalculated) UpdateWheelSide();
        var rpm = RPM;
        if (MathF.Abs(rpm) < 0.1f) carController.RigidBody.Wake();
        if (MathF.Abs(rpm) > 0.015f) totalRPM = Maths.Repeat(totalRPM + rpm * 6 * Clock.FrameTime, 360);

        var steering = Steered(WheelCollider.SteerAngle, castorAngles);
        var spin = Maths.FromAngles(-WheelSide * totalRPM, 0, 0);
        var place = carController.Transform.PointToLocal(WheelCollider.Hub);
        wheelModel.SetLocalPose(place, steering * _camberRotation * _wheelSideRotation * spin);
        wheelCaliper?.SetLocalPose(place + Vector3.Transform(CaliperPlace, steering * _camberRotation * _wheelSideRotation),
            steering * _camberRotation * _caliperRotation);
    }

    private void UpdateWheelSide()
    {
        WheelSide = Transform.LocalPosition.X > 0 ? 1 : -1;
        _wheelSideRotation = WheelSide > 0 ? Maths.FromAngles(0, 180, 0) : Quaternion.Identity;
        _caliperRotation = WheelSide > 0 ? Maths.FromAngles(0, 0, 180) : Quaternion.Identity;
        _camberRotation = Maths.FromAngles(0, 0, WheelSide * _camber);
        _wheelSideCalculated = true;
    }
}
