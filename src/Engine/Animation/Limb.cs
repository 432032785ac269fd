namespace Orvo.Engine.Animation;

/// <summary>An arm or a leg: two bones that bring a third to a target, with the middle joint towards a goal.</summary>
public sealed class Limb
{
    /// <summary>The share of its length to which it stretches: quite straight, it would not know which way to bend.</summary>
    private const float Longest = 0.999f;
    /// <summary>The axis round which the middle joint bends, in the upper bone's space.</summary>
    private readonly Vector3 hinge;

    /// <param name="upper">The upper bone. All three have to be in the pose in which the skeleton was made.</param>
    /// <param name="bend">The direction, in the world, in which the middle joint moves when the limb bends.</param>
    public Limb(Transform upper, Transform lower, Transform end, Vector3 bend)
    {
        (Upper, Lower, End) = (upper, lower, end);
        hinge = upper.DirectionToLocal(Vector3.Normalize(Vector3.Cross(end.Position - upper.Position, bend)));
    }

    public Transform Upper { get; }
    public Transform Lower { get; }
    public Transform End { get; }

    /// <summary>Where the end goes, and how it is turned there. Without one the limb moves as it was animated.</summary>
    public Transform? Target { get; set; }

    /// <summary>Elbow or knee points there; without it they stay where the animation has them.</summary>
    public Transform? BendGoal { get; set; }
    public float Weight { get; set; } = 1;

    /// <summary>Metres by which the limb is too short for its target; below 0 when it is long enough.</summary>
    public float Missing => Target is null ? 0
        : Vector3.Distance(Upper.Position, Target.Position) - (Vector3.Distance(Upper.Position, Lower.Position)
            + Vector3.Distance(Lower.Position, End.Position)) * Longest;

    public void Solve(float weight)
    {
        weight *= Weight;
        if (Target is not { } target || weight <= 0) return;
        var (to, turn) = (Vector3.Lerp(End.Position, target.Position, weight), Quaternion.Slerp(End.Rotation, target.Rotation, weight));
        Bring(to, turn, BendGoal?.Position ?? Lower.Position);
    }

    /// <summary>Moves the end without turning it; elbow or knee points where it did.</summary>
    public void Move(Vector3 by)
    {
        const float Bend = 0.1f;
        // Some of the bend that the joint is made for, so that a straight limb knows which way to go.
        var way = Vector3.Cross(Upper.DirectionToWorld(hinge), Vector3.Normalize(End.Position - Upper.Position));
        Bring(End.Position + by, End.Rotation, Lower.Position + by / 2 + way * Bend);
    }

    private void Bring(Vector3 to, Quaternion turn, Vector3 goal)
    {
        var (from, elbow, end) = (Upper.Position, Lower.Position, End.Position);
        var (first, second) = (Vector3.Distance(from, elbow), Vector3.Distance(elbow, end));
        var way = to - from;
        var distance = Math.Clamp(way.Length(), MathF.Abs(first - second) + 1e-4f, (first + second) * Longest);
        way = way.LengthSquared() > 1e-10f ? Vector3.Normalize(way) : Vector3.Normalize(end - from);

        var axis = Vector3.Cross(way, goal - from);
        // A goal in line with the limb gives no direction, so the joint bends the way it is made for.
        axis = axis.LengthSquared() > 1e-8f ? Vector3.Normalize(axis) : Upper.DirectionToWorld(hinge);
        var cosine = (first * first + distance * distance - second * second) / (2 * first * distance);
        var along = Vector3.Transform(way, Quaternion.CreateFromAxisAngle(axis, MathF.Acos(Math.Clamp(cosine, -1, 1))));
        Aim(Upper, elbow - from, along, axis);
        Aim(Lower, End.Position - Lower.Position, from + way * distance - Lower.Position, axis);
        End.Rotation = turn;
    }

    // Turns the bone to its new direction and its hinge to the axis, so that upper arms do not twist.
    private void Aim(Transform bone, Vector3 now, Vector3 wanted, Vector3 axis)
    {
        var before = Maths.LookRotation(now, Upper == bone ? bone.DirectionToWorld(hinge) : axis);
        bone.Rotation = Quaternion.Normalize(Maths.LookRotation(wanted, axis) * Quaternion.Inverse(before) * bone.Rotation);
    }
}
