using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

/// <summary>The hand that leaves the steering wheel for the gear lever at low speed.</summary>
public enum BlockedHand { None, Right, Left }

/// <summary>A condition on a seat: the kit or roof that must be fitted, and the passenger's seat that the pose then replaces.</summary>
public class PositionOverrideData
{
    public TunningType TuningType;
    public int TuningId;
    public int OverrideId;
}

/// <summary>How somebody sits in a car. Part of the car configurations; poses are in the car's space.</summary>
public class DriverPosition
{
    private const int FingerJoints = 21;

    /// <summary>With <see cref="IsOnlyFor"/>, the seat exists only under one of these conditions.</summary>
    public List<PositionOverrideData> OnlyForData = [];
    public bool IsOverride;
    public bool IsOnlyFor;
    /// <summary>With <see cref="IsOverride"/>, the pose replaces that of a usual seat under one of these conditions, and does not count otherwise.</summary>
    public List<PositionOverrideData> OverrideData = [];

    // Targets are where feet and hands rest, and hints are the points to which knees and elbows are bent.
    public TRS PlayerTRS = new();
    public TRS LeftLegTargetTRS = new();
    public TRS LeftLegHintTRS = new();
    public TRS RightLegTargetTRS = new();
    public TRS RightLegHintTRS = new();
    public TRS LeftHandTargetTRS = new();
    public TRS LeftHandHintTRS = new();
    public TRS RightHandTargetTRS = new();
    public TRS RightHandHintTRS = new();
    public TRS HeadAimTargetTRS = new();
    /// <summary>The steering wheel stands in the middle between these two. Hands that hold it follow the wheel, and not their targets above.</summary>
    public TRS LeftWheelPointTRS = new();
    public TRS RightWheelPointTRS = new();

    /// <summary>Where one stands after getting out.</summary>
    public TRS ExitOffsetTRS = new();

    /// <summary>Where the seat's button is.</summary>
    public TRS PointTRS = new();

    /// <summary>Only stored: nothing reads these two.</summary>
    public TRS HeadCameraTRS = new(new(-0.00004f, 0.00049f, 0.00103f), default, new(0.1f, 0.1f, 0.1f));
    public Vector3Serializable HeadCameraOffset;

    /// <summary>Degrees that the head turns for each degree by which the front wheels are steered.</summary>
    public float HeadRotateMultiplier = 3;
    /// <summary>How large whoever sits here is, compared with somebody on foot.</summary>
    public float Scale = 1;
    /// <summary>Only stored: nothing reads these three. Fingers are bent as those of the model hands on the steering wheel and beside it.</summary>
    public TRS[] LeftFingersTRS = Fingers();
    public TRS[] RightFingersTRS = Fingers();
    public TRS[] AddedFingersTRS = Fingers();
    /// <summary>Where the hand rests that leaves the steering wheel.</summary>
    public TRS AddedHandTargetTRS = new();
    /// <summary>Nothing in the game reads it.</summary>
    public bool HasAddedHandPosition;
    public BlockedHand BlockedHand;

    /// <summary>Only stored: nothing reads it.</summary>
    public TRS PelvisParent = new();

    // Where the thighs begin.
    public TRS RightPelvis = new();
    public TRS LeftPelvis = new();
    /// <summary>The driver's seat. For others it is false.</summary>
    public bool hasSteeringWheel = true;

    public DriverPosition()
    {
    }

    /// <summary>A copy that shares the poses but not the lists.</summary>
    public DriverPosition(DriverPosition other)
    {
        foreach (var field in typeof(DriverPosition).GetFields()) field.SetValue(this, field.GetValue(other));
        (OnlyForData, OverrideData) = ([.. other.OnlyForData], [.. other.OverrideData]);
        (LeftFingersTRS, RightFingersTRS, AddedFingersTRS) = ([.. other.LeftFingersTRS], [.. other.RightFingersTRS], [.. other.AddedFingersTRS]);
    }

    private static TRS[] Fingers() => [.. Enumerable.Range(0, FingerJoints).Select(_ => new TRS())];
}
