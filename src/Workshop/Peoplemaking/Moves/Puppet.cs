using Orvo.Engine.Animation;

namespace Orvo.Workshop.Peoplemaking.Moves;

/// <summary>Sleeves: how thick their cloth is, in metres, and whether they reach the wrists. Otherwise the forearms are bare.</summary>
internal readonly record struct Sleeves(float Cloth, bool AreLong);

/// <summary>A skeleton without a body that takes poses, so that they can be recorded as clips.</summary>
internal sealed class Puppet
{
    private const float StepsPerSecond = 30;

    /// <summary>Half the thickness of a finger, in metres.</summary>
    private const float HalfFinger = 0.0095f;
    private static readonly string[] Sides = ["Right", "Left"];

    /// <summary>Degrees by which each finger turns towards its neighbours, from the thumb to the little finger.</summary>
    private static readonly float[] Together = [0, 3.5f, 0, -3, -7];

    private readonly Anatomy anatomy;
    private readonly SceneObject root;
    private readonly Transform[] bones;
    private readonly Quaternion[] rest;
    private readonly Vector3 hips;

    /// <summary>Where a hand or a foot shall be.</summary>
    private readonly Transform target;
    /// <summary>Where its elbow or knee points.</summary>
    private readonly Transform goal;
    private readonly Dictionary<string, Limb> limbs = [];

    /// <summary>The parts of the body that sleeves and hands must not go through, each with the bone that moves it.</summary>
    private readonly (string Bone, Field Shape)[] trunk;
    private readonly Field bareArm, sleeve;

    /// <summary>
    /// Where the right hand rests, relative to the hips, and how it is turned there: beside the thigh, on the hip, on a car that the body leans on.
    /// </summary>
    private (Vector3 Place, Quaternion Turn)[] supports = [];

    public Puppet(Anatomy anatomy)
    {
        this.anatomy = anatomy;
        root = new SceneObject("Puppet") { Active = false };
        bones = anatomy.Bones.Build(root);
        rest = [.. bones.Select(static bone => bone.LocalRotation)];
        hips = bones[0].LocalPosition;
        (target, goal) = (new SceneObject("Target", root).Transform, new SceneObject("Goal", root).Transform);
        // Only the right half is described, so the left leg has the right one's shape.
        trunk = [.. new[] { "Hips", "Spine", "Chest", "RightUpLeg", "LeftUpLeg" }.Select(bone => (bone, Shape(lump => lump == bone.Replace("Left", "Right"))))];
        (bareArm, sleeve) = (Shape(static lump => lump is "RightArm" or "RightForeArm"), new Field([anatomy.Sleeve]));
        Wears = new Sleeves(0.013f, AreLong: false);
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

    /// <summary>The clothes of the puppet: hands rest on them, and sleeves keep off them.</summary>
    public Sleeves Wears
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            var hip = anatomy.Bones["UpLeg"];
            supports =
            [
                Rest(hip + new Vector3(0.12f, -0.012f, 0.03f) * Size, 0.03f + Cloth, new(0.03f, -1, 0.1f), new(1, 0, 0.25f)),
                Rest(hip + new Vector3(0.12f, 0.115f, -0.045f) * Size, 0.025f + Cloth, new(-0.16f, -0.3f, 1), new(1, 0.3f, 0.16f)),
                // The side of a car to the right of the body.
                (new Vector3(0.27f, -0.05f, 0.07f) * Size, Maths.LookRotation(new(0.51f, -0.8f, 0.32f), new(-0.53f, 0, 0.85f))),
            ];
        }
    }

    /// <summary>1 for a body of 1.8 metres, more for a taller one.</summary>
    private float Size => anatomy.Design.Height / 1.8f;

    /// <summary>Metres of cloth on the body. Long sleeves belong to jackets, which are wider there than at the arms.</summary>
    private float Cloth => Wears.Cloth + (Wears.AreLong ? 0.004f : 0);

    /// <summary>Takes the poses of a movement one after the other and records them as a clip.</summary>
    /// <param name="length">In seconds.</param>
    /// <param name="pose">The pose at a share of the movement's length.</param>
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
            // A bone that never turns needs only one key. Eyes are left out, because they are moved by the game.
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
        // A hand that holds the other arm must follow it wherever it goes, so this takes several rounds. The right hand lies above and is placed
        // last.
        var rounds = pose["rightHold"].X > 0 || pose["leftHold"].X > 0 ? 6 : 1;
        for (var round = 0; round < rounds; round++)
            foreach (var side in Sides.Reverse())
            {
                var (key, sign) = (side.ToLowerInvariant(), side == "Right" ? 1 : -1);
                Arm(side, Out(pose[key + "Hand"], sign), Out(pose[key + "Elbow"], sign), pose[key + "Palm"], pose[key + "Rest"],
                    round > 0 ? pose[key + "Hold"] : default, sign);
            }
        foreach (var side in Sides)
        {
            var (key, sign) = (side.ToLowerInvariant(), side == "Right" ? 1 : -1);
            Leg(side, Out(pose[key + "Foot"], sign), pose[key + "Sole"], sign);
            Fist(side, side == "Right" ? pose["fists"].X : pose["fists"].Y, side == "Right" ? pose["signs"] : default, sign);
            var other = side == "Right" ? "Left" : "Right";
            if (pose[key + "Hold"].X > 0) Grip(side, at => OffArm(other, at), pose[key + "Hold"].X);
            // Beside the thigh and on a car the fingers stay as they are; on the hip, the second support, they lie on it.
            if (pose[key + "Rest"].Y > 0) Grip(side, OffBody, pose[key + "Rest"].Y);
        }

        static Vector3 Out(Vector3 way, int sign) => way with { X = way.X * sign };
    }

    private Field Shape(Predicate<string> isPart) => new([.. anatomy.Body.Lumps.Where(lump => isPart(BoneTree.Names[lump.Bone]))]) { Seam = Anatomy.Seam };

    /// <summary>A support on the body: where the right wrist is, and how the hand is turned there.</summary>
    /// <param name="near">The wrist's place before it is brought to the right distance from the body.</param>
    /// <param name="off">The distance of the wrist from the skin, with the cloth between them.</param>
    /// <param name="fingers">Where the fingers point.</param>
    /// <param name="back">Where the back of the hand points.</param>
    private (Vector3 Place, Quaternion Turn) Rest(Vector3 near, float off, Vector3 fingers, Vector3 back)
    {
        var body = new Field([.. anatomy.Body.Lumps.Where(static lump => BoneTree.Names[lump.Bone] is "Hips" or "Spine" or "RightUpLeg")]);
        for (var round = 0; round < 4; round++) near -= body.Normal(near) * (body.Distance(near) - off);
        return (near - anatomy.Bones["Hips"], Maths.LookRotation(fingers, back));
    }

    private void Arm(string side, Vector3 hand, Vector3 elbow, Vector3 palm, Vector3 rests, Vector3 hold, int sign)
    {
        var shoulder = Bone(side + "Arm");
        // A raised arm lifts its shoulder; a hanging arm lowers it.
        var lift = Math.Min(hand.Y + 0.35f, 1.2f) * (hand.Y > -0.35f ? 22 : 6);
        Bone(side + "Shoulder").LocalRotation = Maths.FromAngles(0, -sign * Math.Clamp(hand.Z, -0.3f, 1) * 12, sign * lift);
        var length = Vector3.Distance(anatomy.Bones["Arm"], anatomy.Bones["ForeArm"]) + Vector3.Distance(anatomy.Bones["ForeArm"], anatomy.Bones["Hand"]);
        var chest = Bone("Chest").Rotation;
        var wrist = shoulder.Position + Vector3.Transform(hand, chest) * length;
        Span<(float Share, Vector3 Place, Quaternion Turn)> held = stackalloc (float, Vector3, Quaternion)[supports.Length + 1];
        for (var i = 0; i < supports.Length; i++)
        {
            var (place, turn) = supports[i];
            held[i] = (rests[i], bones[0].PointToWorld(place with { X = place.X * sign }),
                bones[0].Rotation * new Quaternion(turn.X, turn.Y * sign, turn.Z * sign, turn.W));
        }
        held[^1] = hold.X > 0 ? OnOtherArm(hold, sign) : default;
        var free = 1f;
        foreach (var (share, place, _) in held)
        {
            wrist = Vector3.Lerp(wrist, place, share);
            free *= 1 - share;
        }
        target.SetPose(wrist, Quaternion.Identity);
        goal.Position = shoulder.Position + Vector3.Transform(elbow, chest) * length;
        var limb = limbs[side + "Hand"];
        limb.Solve(1);
        for (var round = 0; round < 3 && KeepOff(limb, free); round++) limb.Solve(1);
        var bone = BoneTree.Find(side + "Hand");
        // The palm of a hanging hand faces the thigh.
        var roll = palm.Z + 38 * Maths.Smooth((-0.72f - hand.Y) / 0.15f);
        bones[bone].LocalRotation = rest[bone] * Maths.FromAngles(palm.X, palm.Y * sign, roll * sign);
        foreach (var (share, _, turn) in held)
            if (share > 0) bones[bone].Rotation = Quaternion.Slerp(bones[bone].Rotation, turn, share);
    }

    /// <summary>Where a hand lies on the other arm, and how it is turned there.</summary>
    /// <param name="hold">How much it holds the arm; where, from shoulder over elbow (1) to wrist (2); degrees round the arm from its front.</param>
    private (float Share, Vector3 Place, Quaternion Turn) OnOtherArm(Vector3 hold, int sign)
    {
        var other = sign > 0 ? "Left" : "Right";
        var (upper, lower) = hold.Y < 1 ? ("Arm", "ForeArm") : ("ForeArm", "Hand");
        var (from, to, share) = (Bone(other + upper).Position, Bone(other + lower).Position, hold.Y - (hold.Y < 1 ? 0 : 1));
        var (way, front) = (Vector3.Normalize(to - from), Bone("Chest").Forward);
        var back = Vector3.Transform(Vector3.Normalize(front - way * Vector3.Dot(front, way)), Maths.AxisAngle(way, hold.Z * sign));
        // The hand's usual direction, straight on from the forearm.
        var own = limbs[(sign > 0 ? "Right" : "Left") + "Hand"];
        var fingers = own.End.Position - own.Lower.Position;
        fingers = Vector3.Normalize(fingers - back * Vector3.Dot(fingers, back));
        // Half the thickness of the palm, and how far the palm's middle is from the wrist.
        var (palm, reach) = (0.015f * anatomy.Design.Hand, 0.07f * anatomy.Design.Hand);
        var (middle, away) = (Vector3.Lerp(from, to, share), 0.06f);
        for (var round = 0; round < 4; round++) away -= OffArm(other, middle + back * away) - palm;
        return (hold.X, middle + back * away - fingers * reach, Maths.LookRotation(fingers, back));
    }

    /// <summary>How far a place is from an arm, or from the sleeve that is worn on it.</summary>
    private float OffArm(string side, Vector3 at)
    {
        // The share of the upper arm that a short sleeve covers.
        const float ShortSleeve = 0.6f;
        var least = float.MaxValue;
        foreach (var (upper, lower) in (ReadOnlySpan<(string, string)>)[("Arm", "ForeArm"), ("ForeArm", "Hand")])
        {
            var (from, way) = (anatomy.Bones[side + upper], anatomy.Bones[side + lower] - anatomy.Bones[side + upper]);
            var place = Bone(side + upper).PointToLocal(at) + from;
            var share = Vector3.Dot(place - from, way) / way.LengthSquared();
            // The straight sleeve is shared by two bones: each counts only for its own half.
            var beyond = share - Math.Clamp(share, 0, 1);
            var off = (Wears.AreLong ? sleeve : bareArm).Distance(place - way * beyond)
                - (Wears.AreLong || upper == "Arm" && share < ShortSleeve ? Wears.Cloth : 0);
            if (beyond != 0) off = new Vector2(Math.Max(off, 0), way.Length() * beyond).Length();
            least = Math.Min(least, off);
        }
        return least;
    }

    private float OffBody(Vector3 at)
    {
        var least = float.MaxValue;
        foreach (var (name, shape) in trunk) least = Math.Min(least, shape.Distance(Bone(name).PointToLocal(at) + anatomy.Bones[name]));
        return least - Cloth;
    }

    /// <summary>Bends each finger but the thumb until it lies on what the hand holds.</summary>
    /// <param name="off">How far a place is from that.</param>
    /// <param name="share">How much of the way the fingers bend.</param>
    private void Grip(string side, Func<Vector3, float> off, float share)
    {
        // Degrees by which a joint bends.
        const float Least = -8, Most = 75;
        foreach (var (number, finger) in BoneTree.Fingers.Index().Skip(1))
            for (var joint = 1; joint <= 3; joint++)
            {
                var aside = joint > 1 ? 0 : side == "Right" ? Together[number] : -Together[number];
                var bone = BoneTree.Find($"{side}{finger}{joint}");
                var end = joint < 3 ? anatomy.Bones[$"{side}{finger}{joint + 1}"] - anatomy.Bones[$"{side}{finger}{joint}"]
                    : (anatomy.Bones[$"{side}{finger}3"] - anatomy.Bones[$"{side}{finger}2"]) * 0.75f;
                var (free, low, high) = (bones[bone].LocalRotation, Least, Most);
                for (var round = 0; round < 5; round++)
                {
                    var middle = (low + high) / 2;
                    bones[bone].LocalRotation = rest[bone] * Maths.FromAngles(middle, aside, 0);
                    if (off(bones[bone].PointToWorld(end)) > HalfFinger * anatomy.Design.Hand) low = middle;
                    else high = middle;
                }
                bones[bone].LocalRotation = Quaternion.Slerp(free, rest[bone] * Maths.FromAngles(low, aside, 0), share);
            }
    }

    /// <summary>Moves the targets of hand and elbow so that the forearm leaves the body. Returns whether any of it was inside.</summary>
    /// <param name="share">How much of the way the hand's target moves: hands that rest stay where they are.</param>
    private bool KeepOff(Limb limb, float share)
    {
        var (elbow, wrist) = (limb.Lower.Position, limb.End.Position);
        var isIn = false;
        foreach (var (along, thick) in (ReadOnlySpan<(float, float)>)[(0.3f, 0.032f), (0.65f, 0.027f), (1.1f, 0.018f)])
        {
            var point = Vector3.Lerp(elbow, wrist, along);
            // The forearm needs room for the sleeve's cloth, too.
            var room = thick * Size + Cloth * (along < 1 ? 1.8f : 1);
            foreach (var (name, shape) in trunk)
            {
                var bone = Bone(name);
                var at = bone.PointToLocal(point) + anatomy.Bones[name];
                var depth = room - shape.Distance(at);
                if (depth < 0.002f) continue;
                var push = bone.DirectionToWorld(shape.Normal(at)) * depth * share;
                target.Position += push * along;
                goal.Position += bone.DirectionToWorld(shape.Normal(at)) * depth * (1.2f - along) * 2;
                isIn = true;
            }
        }
        return isIn;
    }

    private void Leg(string side, Vector3 foot, Vector3 sole, int sign)
    {
        var stands = anatomy.Bones["Foot"];
        var place = stands with { X = stands.X * sign } + foot * Size;
        var turn = Maths.FromAngles(sole.X, sole.Y * sign, sole.Z * sign);
        // A foot turns round its ball or its heel, whichever is on the ground.
        var pivot = (sole.X > 0 ? anatomy.Bones["Toe"] - stands : new Vector3(0, -stands.Y, -0.05f * Size)) with { X = 0 };
        target.SetPose(place + pivot - Vector3.Transform(pivot, turn), turn);
        var hip = Bone(side + "UpLeg").Position;
        goal.Position = (hip + target.Position) / 2 + Vector3.Transform(new Vector3(0.12f * sign, 0, 1), Bone("Hips").Rotation);
        limbs[side + "Foot"].Solve(1);
        Bone(side + "Toe").LocalRotation = Maths.FromAngles(-Math.Clamp(sole.X, 0, 45), 0, 0);
    }

    private void Fist(string side, float bent, Vector3 straight, int sign)
    {
        for (var i = 0; i < BoneTree.Fingers.Length; i++)
            for (var joint = 1; joint <= 3; joint++)
            {
                var finger = BoneTree.Fingers[i];
                var bone = BoneTree.Find($"{side}{finger}{joint}");
                // Fingers that rest lie together, each a little more bent than the one before.
                var curl = bent * Maths.LerpFree(0.82f + 0.12f * i, 1, bent) * (i < 3 ? 1 - straight[i] : 1);
                var turn = finger == "Thumb" ? new Vector3(curl * 22, sign * ((joint == 1 ? 16 : 6) * (1 - 2 * straight.X) + curl * 26), 0)
                    : new Vector3(curl * (joint == 1 ? 72 : 88), joint == 1 ? sign * Together[i] * Maths.Smooth(bent * 5) : 0, 0);
                bones[bone].LocalRotation = rest[bone] * Maths.FromAngles(turn);
            }
    }

    private Transform Bone(string name) => bones[BoneTree.Find(name)];
}
