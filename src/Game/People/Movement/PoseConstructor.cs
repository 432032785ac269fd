using Orvo.Game.Base;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.People.Movement;

/// <summary>
/// What a seated body reaches for: the wheel, the pedals, the road ahead. The points are in the car's space, because a seated avatar's own object
/// is at the car's origin.
/// </summary>
public sealed class PoseConstructor : Component
{
    /// <summary>Carries the body.</summary>
    public Transform Player { get; set; } = null!;

    // Where feet and hands go. The hints are where knees and elbows point.
    public Transform LeftLeg { get; private set; } = null!;
    public Transform LeftLegHint { get; private set; } = null!;
    public Transform RightLeg { get; private set; } = null!;
    public Transform RightLegHint { get; private set; } = null!;
    public Transform LeftHand { get; private set; } = null!;
    public Transform LeftHandHint { get; private set; } = null!;
    public Transform RightHand { get; private set; } = null!;
    public Transform RightHandHint { get; private set; } = null!;
    /// <summary>Where the top of the left thigh goes.</summary>
    public Transform LeftPelvis { get; private set; } = null!;
    /// <summary>Where the top of the right thigh goes.</summary>
    public Transform RightPelvis { get; private set; } = null!;

    /// <summary>Turns the gaze, which rests on <see cref="HeadAim"/>.</summary>
    public Transform Head { get; private set; } = null!;
    public Transform HeadAim { get; private set; } = null!;

    public void SetPose(DriverPosition pose)
    {
        Player.Pose(pose.PlayerTRS);
        Player.LocalScale = new Vector3(pose.Scale);
        Head.SetLocalPose(pose.PlayerTRS.position, Quaternion.Identity);
        HeadAim.SetLocalPose((Vector3)pose.HeadAimTargetTRS.position - pose.PlayerTRS.position, pose.HeadAimTargetTRS.rotation);
        foreach (var (point, place) in (ReadOnlySpan<(Transform, TRS)>)
            [
                (LeftLeg, pose.LeftLegTargetTRS), (LeftLegHint, pose.LeftLegHintTRS), (RightLeg, pose.RightLegTargetTRS), (RightLegHint, pose.RightLegHintTRS),
                (LeftHand, pose.LeftHandTargetTRS), (LeftHandHint, pose.LeftHandHintTRS), (RightHand, pose.RightHandTargetTRS),
                (RightHandHint, pose.RightHandHintTRS), (LeftPelvis, pose.LeftPelvis), (RightPelvis, pose.RightPelvis),
            ])
            point.SetLocalPose(place.position, place.rotation);
    }

    /// <summary>On foot the body stands where its avatar does.</summary>
    public void Stand()
    {
        Player.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        Player.LocalScale = Vector3.One;
    }

    protected override void OnWake()
    {
        var seat = new SceneObject("Seat", Object);
        (LeftLeg, RightLeg, LeftLegHint, RightLegHint) = (Point("Left foot"), Point("Right foot"), Point("Left knee"), Point("Right knee"));
        (LeftHand, RightHand, LeftHandHint, RightHandHint) = (Point("Left hand"), Point("Right hand"), Point("Left elbow"), Point("Right elbow"));
        (LeftPelvis, RightPelvis, Head) = (Point("Left thigh"), Point("Right thigh"), Point("Gaze"));
        HeadAim = new SceneObject("Aim", Head.Object).Transform;

        Transform Point(string name) => new SceneObject(name, seat).Transform;
    }
}
