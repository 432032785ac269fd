namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// The bones that both bodies have in common, with the places of their joints. Bodies are made in a pose in which only the hands are turned:
/// their z runs along the fingers, their y out of the back of the hand.
/// </summary>
internal sealed class BoneTree
{
    public static readonly string[] Fingers = ["Thumb", "Index", "Middle", "Ring", "Little"];

    // The bones in the middle, then those of one side, each with its parent.
    private static readonly (string Name, string Parent)[] Middle = [("Hips", ""), ("Spine", "Hips"), ("Chest", "Spine"), ("Neck", "Chest"), ("Head", "Neck")];
    private static readonly (string Name, string Parent)[] Side =
    [
        ("Shoulder", "Chest"), ("Arm", "Shoulder"), ("ArmTwist", "Arm"), ("ForeArm", "Arm"), ("ForeArmTwist", "ForeArm"), ("Hand", "ForeArm"),
        .. Fingers.SelectMany(static finger => new[] { (finger + 1, "Hand"), (finger + 2, finger + 1), (finger + 3, finger + 2) }),
        ("UpLeg", "Hips"), ("Leg", "UpLeg"), ("Foot", "Leg"), ("Toe", "Foot"), ("Eye", "Head"), ("Lid", "Head"),
    ];

    public static readonly string[] Names = [.. Middle.Select(static bone => bone.Name), .. Sided("Right"), .. Sided("Left")];
    public static readonly int Count = Names.Length;

    /// <summary>For each bone the index of the same bone on the other side; bones in the middle have their own.</summary>
    public static readonly int[] Mirror = [.. Names.Select(static name => Array.IndexOf(Names, Opposite(name)))];

    private static readonly int[] Parents = [.. Names.Select(static name => Array.IndexOf(Names, ParentOf(name)))];
    private readonly Vector3[] places = new Vector3[Count];
    private readonly Quaternion[] turns = new Quaternion[Count];
    private readonly Vector3[] tips = new Vector3[Fingers.Length];

    public BoneTree(BodyDesign design)
    {
        Array.Fill(turns, Quaternion.Identity);
        foreach (var (name, place) in design.Joints) Put(name, place);
        Put("ArmTwist", design.Joints["Arm"]);
        Put("ForeArmTwist", Vector3.Lerp(design.Joints["ForeArm"], design.Joints["Hand"], 0.5f));
        foreach (var name in new[] { "Eye", "Lid" }) Put(name, design.Head + FaceMaker.Eye * design.HeadSize);
        var along = Vector3.Normalize(design.Joints["Hand"] - design.Joints["ForeArm"]);
        HandTurn = Maths.LookRotation(along, new Vector3(-along.Y, along.X, 0));
        foreach (var finger in HandShape.Fingers)
            for (var joint = 0; joint < 3; joint++) Put($"{finger.Name}{joint + 1}", InHand(finger.Joints[joint]));
        for (var i = 0; i < tips.Length; i++) tips[i] = InHand(HandShape.Fingers[i].Joints[3]);
        foreach (var name in Fingers.SelectMany(static finger => new[] { finger + 1, finger + 2, finger + 3 }).Append("Hand")) Turn(name, HandTurn);

        Vector3 InHand(Vector3 place) => design.Joints["Hand"] + Vector3.Transform(place * design.Hand, HandTurn);
    }

    /// <summary>How the right hand is turned.</summary>
    public Quaternion HandTurn { get; }

    /// <summary>The index of a bone. A name without a side means the right one: "Hand" is "RightHand".</summary>
    public static int Find(string name) => Array.IndexOf(Names, name) is >= 0 and var found ? found : Array.IndexOf(Names, "Right" + name);

    public static bool IsOfEye(int bone) => bone >= 0 && (Names[bone].EndsWith("Eye") || Names[bone].EndsWith("Lid"));

    public Vector3 this[string name] => places[Find(name)];

    /// <summary>From the body's space into each bone's.</summary>
    public Matrix4x4[] BindPoses => [.. Enumerable.Range(0, Count).Select(bone =>
    {
        Matrix4x4.Invert(Maths.Pose(places[bone], turns[bone], Vector3.One), out var inverse);
        return inverse;
    })];

    /// <summary>The bones as objects below a root.</summary>
    public Transform[] Build(SceneObject root)
    {
        var bones = new Transform[Count];
        for (var i = 0; i < Count; i++)
        {
            bones[i] = new SceneObject(Names[i], Parents[i] < 0 ? root : bones[Parents[i]].Object).Transform;
            Place(bones[i], places[i], turns[i]);
        }
        // A hand also has a joint at the tip of each finger, as do the hands on steering wheels that drivers copy.
        foreach (var side in new[] { "Right", "Left" })
            for (var i = 0; i < Fingers.Length; i++)
            {
                var last = Find(side + Fingers[i] + 3);
                var tip = new SceneObject(side + Fingers[i] + "Tip", bones[last].Object).Transform;
                Place(tip, side == "Left" ? tips[i] with { X = -tips[i].X } : tips[i], turns[last]);
            }
        return bones;

        void Place(Transform bone, Vector3 place, Quaternion turn) =>
            bone.SetPose(root.Transform.PointToWorld(place), root.Transform.Rotation * turn);
    }

    private void Put(string name, Vector3 place)
    {
        var bone = Find(name);
        places[bone] = place;
        if (Mirror[bone] != bone) places[Mirror[bone]] = place with { X = -place.X };
    }

    private void Turn(string name, Quaternion turn)
    {
        var bone = Find(name);
        turns[bone] = turn;
        turns[Mirror[bone]] = new Quaternion(turn.X, -turn.Y, -turn.Z, turn.W);
    }

    private static IEnumerable<string> Sided(string side) => Side.Select(bone => side + bone.Name);

    private static string Opposite(string name) =>
        name.StartsWith("Right") ? "Left" + name[5..] : name.StartsWith("Left") ? "Right" + name[4..] : name;

    private static string ParentOf(string name)
    {
        if (Array.Find(Middle, bone => bone.Name == name) is { Name: not null } middle) return middle.Parent;
        var side = name.StartsWith("Right") ? "Right" : "Left";
        var parent = Array.Find(Side, bone => bone.Name == name[side.Length..]).Parent;
        return Array.Exists(Middle, bone => bone.Name == parent) ? parent : side + parent;
    }
}
