using Orvo.Game.CarAppearance;
using Orvo.Game.Foundation;

namespace Orvo.Game.Avatar;

/// <summary>A condition on a seat: the kit or roof that must be fitted, and the passenger's seat that the pose then replaces.</summary>
public class PositionOverrideData
{
    public TunningType TuningType;
    public int TuningId;
    public int OverrideId;
}

/// <summary>How somebody sits in a car, as car configurations write it.</summary>
public class DriverPosition
{
    public enum Hand { None, Right, Left }

    /// <summary>The seat exists only under one of these conditions.</summary>
    public bool IsOnlyFor;
    public List<PositionOverrideData> OnlyForData = [];

    /// <summary>The pose is no seat of its own but replaces another one under one of these conditions.</summary>
    public bool IsOverride;
    public List<PositionOverrideData> OverrideData = [];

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
    public TRS LeftWheelPointTRS = new();
    public TRS RightWheelPointTRS = new();

    /// <summary>Where one stands after getting out.</summary>
    public TRS ExitOffsetTRS = new();
    public TRS PointTRS = new();
    public TRS HeadCameraTRS = new();
    public Vector3Serializable HeadCameraOffset;
    public float HeadRotateMultiplier = 1;
    public float Scale = 1;
    public TRS[] LeftFingersTRS = [];
    public TRS[] RightFingersTRS = [];
    public TRS[] AddedFingersTRS = [];
    public TRS AddedHandTargetTRS = new();
    public bool HasAddedHandPosition;
    public Hand BlockedHand;
    public TRS PelvisParent = new();
    public TRS RightPelvis = new();
    public TRS LeftPelvis = new();
    public bool hasSteeringWheel;
}
