using Orvo.Engine.Animation;

namespace Orvo.Workshop.Peoplemaking.Moves;

/// <summary>A skeleton without a body that takes poses, so that they can be recorded as clips.</summary>
internal sealed class Puppet
{
    private const float StepsPerSecond = 30;
    private static readonly string[] Sides = ["Right", "Left"];
    private readonly Anatomy anatomy;
    private readonly SceneObject root;
    private readonly Transform[] bones;
    private readonly Quaternion[] rest;
    private readonly Vector3 hips;
    private readonly Transform target, goal;
    private readonly Dictionary<string, Limb> limbs = [];

    /// <summary>Where the right hand rests, seen from the hips, and how it is turned there.</summary>
    private readonly (Vector3 Place, Quaternion Turn) thigh, waist;

    public Puppet(Anatomy anatomy)
    {
        this.anatomy = anatomy;
        root = new SceneObject("Puppet") { Active = false };
        bones = anatomy.Bones.Build(root);
        rest = [.. bones.Select(static bone => bone.LocalRotation)];
        hips = bones[0].LocalPosition;
        (target, goal) = (new SceneObject("Target", root).Transform, new SceneObject("Goal", root).Transform);
        var hip = anatomy.Bones["UpLeg"];
        thigh = Rest(hip + new Vector3(0.12f, -0.012f, 0.03f) * Size, 0.043f, new(0.03f, -1, 0.1f), new(1, 0, 0.25f));
        waist = Rest(hip + new Vector3(0.12f, 0.115f, -0.045f) * Size, 0.038f, new(-0.16f, -0.3f, 1), new(1, 0.3f, 0.16f));
        foreach (var side in Sides)
        {
            limbs[side + "Hand"] = new Limb(Bone(side + "Arm"), Bone(side + "ForeArm"), Bone(side + "Hand"), -Vector3.UnitZ)
            {
                Target = target,
                BendGoal = goal,
            };
            limbs[side + "Foot"] = new Limb(Bone(side + "UpLeg"), Bone(side + "Leg"), Bone(side + "Foot"), Vector3.UnitZ) { Target = target, BendGoal = goal };
        }
    }

    private float Size => anatomy.Design.Height / 1.8f;

    /// <summary>Plays a movement, given as the pose at each share of its length, and writes it down.</summary>
    public Clip Record(string name, float length, bool loops, Func<float, Pose> pose, params ClipEvent[] events)
    {
        var steps = Math.Max(1, (int)MathF.Round(length * StepsPerSecond));
        var turns = bones.Select(_ => new Quaternion[steps + 1]).ToArray();
        var places = new Vector3[steps + 1];
        for (var step = 0; step <= steps; step++)
        {
            Take(pose(step / (float)steps));
            for (var bone = 0; bone < bones.Length; bone++) turns[bone][step] = bones[bone].LocalRotation;
            places[step] = bones[0].LocalPosition;
        }
        return new Clip(name, length, loops)
        {
            // What never moves needs one key, and eyes have a life of their own.
            Tracks = [.. Enumerable.Range(0, bones.Length).Where(static bone => !BoneTree.IsOfEye(bone)).Select(bone => new ClipTrack(BoneTree.Names[bone])
            {
                Turns = turns[bone].All(turn => Maths.Angle(turn, turns[bone][0]) < 0.05f) ? turns[bone][..1] : turns[bone],
                Places = bone == 0 ? places : [],
            })],
            Events = events,
        };
    }

    public bool IsAlive => !root.IsDestroyed;

    private void Take(Pose pose)
    {
        for (var i = 0; i < bones.Length; i++) bones[i].LocalRotation = rest[i];
        bones[0].LocalPosition = hips + pose["hips"] * Size;
        Bone("Hips").LocalRotation = Maths.FromAngles(pose["turn"]);
        Bone("Spine").LocalRotation = Maths.FromAngles(pose["spine"] * 0.45f);
        Bone("Chest").LocalRotation = Maths.FromAngles(pose["spine"] * 0.55f);
        Bone("Neck").LocalRotation = Maths.FromAngles(pose["head"] * 0.4f);
        Bone("Head").LocalRotation = Maths.FromAngles(pose["head"] * 0.6f);
        foreach (var side in Sides)
        {
            var (key, out1) = (side.ToLowerInvariant(), side == "Right" ? 1 : -1);
            Arm(side, Out(pose[key + "Hand"]), Out(pose[key + "Elbow"]), pose[key + "Palm"], pose[key + "Rest"], out1);
            Leg(side, Out(pose[key + "Foot"]), pose[key + "Sole"], out1);
            Fist(side, side == "Right" ? pose["fists"].X : pose["fists"].Y, out1);

            Vector3 Out(Vector3 way) => way with { X = way.X * out1 };
        }
    }

    /// <param name="off">How far from the skin the wrist is: cloth lies between them.</param>
    private (Vector3 Place, Quaternion Turn) Rest(Vector3 near, float off, Vector3 fingers, Vector3 back)
    {
        var trunk = new Field([.. anatomy.Body.Lumps.Where(static lump => BoneTree.Names[lump.Bone] is "Hips" or "Spine" or "RightUpLeg")]);
        for (var round = 0; round < 4; round++) near -= trunk.Normal(near) * (trunk.Distance(near) - off);
        return (near - anatomy.Bones["Hips"], Maths.LookRotation(fingers, back));
    }

    private void Arm(string side, Vector3 hand, Vector3 elbow, Vector3 palm, Vector3 rests, int out1)
    {
        var shoulder = Bone(side + "Arm");
        // A raised arm lifts its shoulder; below one that hangs it sinks.
        var lift = Math.Min(hand.Y + 0.35f, 1.2f) * (hand.Y > -0.35f ? 22 : 6);
        Bone(side + "Shoulder").LocalRotation = Maths.FromAngles(0, -out1 * Math.Clamp(hand.Z, -0.3f, 1) * 12, out1 * lift);
        var length = Vector3.Distance(anatomy.Bones["Arm"], anatomy.Bones["ForeArm"]) + Vector3.Distance(anatomy.Bones["ForeArm"], anatomy.Bones["Hand"]);
        var chest = Bone("Chest").Rotation;
        var free = shoulder.Position + Vector3.Transform(hand, chest) * length;
        foreach (var (share, (place, _)) in Rests()) free = Vector3.Lerp(free, bones[0].PointToWorld(place with { X = place.X * out1 }), share);
        target.SetPose(free, Quaternion.Identity);
        goal.Position = shoulder.Position + Vector3.Transform(elbow, chest) * length;
        limbs[side + "Hand"].Solve(1);
        var bone = BoneTree.Find(side + "Hand");
        // The palm of a hand that hangs looks at the thigh.
        var roll = palm.Z + 38 * Maths.Smooth((-0.72f - hand.Y) / 0.15f);
        bones[bone].LocalRotation = rest[bone] * Maths.FromAngles(palm.X, palm.Y * out1, roll * out1);
        foreach (var (share, (_, turn)) in Rests())
        {
            var there = new Quaternion(turn.X, turn.Y * out1, turn.Z * out1, turn.W);
            bones[bone].Rotation = Quaternion.Slerp(bones[bone].Rotation, bones[0].Rotation * there, share);
        }

        (float Share, (Vector3 Place, Quaternion Turn) Where)[] Rests() => [(rests.X, thigh), (rests.Y, waist)];
    }

    private void Leg(string side, Vector3 foot, Vector3 sole, int out1)
    {
        var stands = anatomy.Bones["Foot"];
        var place = stands with { X = stands.X * out1 } + foot * Size;
        var turn = Maths.FromAngles(sole.X, sole.Y * out1, sole.Z * out1);
        // A foot turns round its ball or its heel, whichever is on the ground.
        var pivot = (sole.X > 0 ? anatomy.Bones["Toe"] - stands : new Vector3(0, -stands.Y, -0.05f * Size)) with { X = 0 };
        target.SetPose(place + pivot - Vector3.Transform(pivot, turn), turn);
        var hip = Bone(side + "UpLeg").Position;
        goal.Position = (hip + target.Position) / 2 + Vector3.Transform(new Vector3(0.12f * out1, 0, 1), Bone("Hips").Rotation);
        limbs[side + "Foot"].Solve(1);
        Bone(side + "Toe").LocalRotation = Maths.FromAngles(-Math.Clamp(sole.X, 0, 45), 0, 0);
    }

    private void Fist(string side, float bent, int out1)
    {
        foreach (var finger in BoneTree.Fingers)
            for (var joint = 1; joint <= 3; joint++)
            {
                var bone = BoneTree.Find($"{side}{finger}{joint}");
                var turn = finger == "Thumb" ? new Vector3(bent * 22, out1 * ((joint == 1 ? 16 : 6) + bent * 26), 0)
                    : new Vector3(bent * (joint == 1 ? 72 : 88), 0, 0);
                bones[bone].LocalRotation = rest[bone] * Maths.FromAngles(turn);
            }
    }

    private Transform Bone(string name) => bones[BoneTree.Find(name)];
}
