using Orvo.Engine.Graphics;

namespace Orvo.Engine.Animation;

/// <summary>
/// Brings hips, head, hands and feet to their targets after the animation has moved them. Switched off or with no weight it costs nothing.
/// </summary>
public sealed class BodyIk : Component
{
    /// <summary>Seconds in which the hands let go or take hold.</summary>
    private const float HandTime = 0.3f;
    /// <summary>The part of the back that leans, in metres.</summary>
    private const float BackLength = 0.34f;
    /// <summary>How far the back leans at most, in degrees.</summary>
    private const float MostLean = 32;
    /// <summary>How much the hands hold on to their targets, 0 to 1.</summary>
    private float hold = 1;

    public Transform Pelvis { get; set; } = null!;
    public Limb LeftArm { get; set; } = null!;
    public Limb RightArm { get; set; } = null!;
    public Limb LeftLeg { get; set; } = null!;
    public Limb RightLeg { get; set; } = null!;

    /// <summary>Where the tops of the thighs go, with the hips between them; both or none.</summary>
    public Transform? LeftThighTarget { get; set; }
    public Transform? RightThighTarget { get; set; }
    public HeadAim Head { get; set; } = null!;
    public float Weight { get; set; } = 1;

    /// <summary>Whose states may free the hands from their targets.</summary>
    public Animator? Animator { get; set; }

    /// <summary>While none of these is seen, nothing is computed. An empty list stands for something that is always seen.</summary>
    public IReadOnlyList<MeshRenderer> Shows { get; set; } = [];

    protected override void OnLateFrame()
    {
        if (Weight <= 0) return;
        hold = Maths.MoveTowards(hold, Animator?.State?.FreesHands == true ? 0 : 1, Clock.FrameTime / HandTime);
        if (Shows.Count > 0 && !IsSeen()) return;

        if (LeftThighTarget is { } left && RightThighTarget is { } right) Seat(left.Position, right.Position);
        Reach();
        Head.Solve(Weight);
        LeftArm.Solve(Weight * hold);
        RightArm.Solve(Weight * hold);
        LeftLeg.Solve(Weight);
        RightLeg.Solve(Weight);
    }

    // Where an arm is too short the back helps.
    private void Reach()
    {
        var missing = Math.Max(LeftArm.Missing, RightArm.Missing) * Weight * hold;
        if (missing <= 0) return;
        var lean = Maths.AxisAngle(Pelvis.Right, Math.Min(missing / BackLength * Maths.ToDegrees, MostLean));
        var back = Head.Bones[0].Bone;
        back.Rotation = lean * back.Rotation;
    }

    private bool IsSeen()
    {
        foreach (var renderer in Shows)
            if (renderer.IsSeen) return true;
        return false;
    }

    private void Seat(Vector3 left, Vector3 right)
    {
        var (thighs, wanted) = (RightLeg.Upper.Position - LeftLeg.Upper.Position, right - left);
        if (wanted.LengthSquared() > 1e-4f)
        {
            var turn = Maths.LookRotation(wanted, Pelvis.Up) * Quaternion.Inverse(Maths.LookRotation(thighs, Pelvis.Up));
            Pelvis.Rotation = Quaternion.Slerp(Pelvis.Rotation, Quaternion.Normalize(turn * Pelvis.Rotation), Weight);
        }
        var middle = (LeftLeg.Upper.Position + RightLeg.Upper.Position) / 2;
        Pelvis.Position += ((left + right) / 2 - middle) * Weight;
    }
}
