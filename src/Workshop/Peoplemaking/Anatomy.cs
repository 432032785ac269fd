using Orvo.Contract;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>One of the two bodies: its bones, its shape, and which bones carry what.</summary>
internal sealed class Anatomy
{
    /// <summary>The width, in metres, over which the two mirrored halves of a body round into each other.</summary>
    public const float Seam = 0.012f;

    /// <summary>The length, in metres, of the neck's upper end, which turns more and more with the head towards the head's joint.</summary>
    private const float TurningNeck = 0.03f;

    private static readonly Lazy<Dictionary<SkinType, Anatomy>> All = new(static () =>
        PeopleFile.Read<Dictionary<SkinType, BodyDesign>>("bodies").ToDictionary(static body => body.Key, static body => new Anatomy(body.Key, body.Value)));

    private Anatomy(SkinType type, BodyDesign design)
    {
        (Type, Design, Bones) = (type, design, new BoneTree(design));
        Body = new Field([.. design.Shape.Select(static piece => piece.ToLump()), .. HandShape.Lumps(Bones["Hand"], Bones.HandTurn, design.Hand)])
        {
            Seam = Seam,
        };
    }

    public SkinType Type { get; }
    public BodyDesign Design { get; }
    public BoneTree Bones { get; }

    /// <summary>The whole body without clothes, with the head as a bare egg.</summary>
    public Field Body { get; }

    /// <summary>The shape below a sleeve: it narrows evenly from the shoulder to the wrist and shows no muscles.</summary>
    public Lump Sleeve
    {
        get
        {
            var (shoulder, wrist) = (Design.Shape.First(static piece => piece.On == "Arm"), Design.Shape.Last(static piece => piece.On == "ForeArm"));
            var room = new Vector2(0.007f * Design.Height / 1.8f);
            return new Lump(BoneTree.Find("Arm"), shoulder.From, Bones["Hand"], new Vector2(shoulder.Size[0], shoulder.Size[1]),
                new Vector2(wrist.Size[2], wrist.Size[3]) + room, shoulder.Melt);
        }
    }

    public static Anatomy Of(SkinType type) => All.Value[type];

    /// <summary>The bones that carry a point, at most four.</summary>
    public BoneWeights Weigh(Vector3 point)
    {
        Span<float> weights = stackalloc float[BoneTree.Count];
        Weigh(point, weights);
        return Strongest(weights);
    }

    /// <summary>How much each bone carries of a point; all shares together are 1.</summary>
    public void Weigh(Vector3 point, Span<float> weights)
    {
        Body.Weigh(point, weights, BoneTree.Mirror);
        // Above its joint the head turns as a whole, like the hats and hair on it: nothing of it shows through them.
        Share(weights, "Neck", "Head", Maths.Smooth((point.Y - Bones["Head"].Y) / TurningNeck + 1));
        foreach (var side in (ReadOnlySpan<string>)["Right", "Left"])
        {
            // A forearm twists with the hand along its whole length; an upper arm does not twist at the shoulder.
            Share(weights, side + "ForeArm", side + "ForeArmTwist", Along("ForeArm", "Hand", point));
            Share(weights, side + "Arm", side + "ArmTwist", 1 - Along("Arm", "ForeArm", point));
        }
        var sum = 0f;
        foreach (var weight in weights) sum += weight;
        foreach (ref var weight in weights) weight /= sum;

        static void Share(Span<float> weights, string from, string to, float share)
        {
            var (giver, taker) = (BoneTree.Find(from), BoneTree.Find(to));
            (weights[giver], weights[taker]) = (weights[giver] * (1 - share), weights[taker] + weights[giver] * share);
        }
    }

    /// <summary>The four bones with the largest shares, which is as many as a corner of a mesh can have. Their shares in the list become 0.</summary>
    public static BoneWeights Strongest(Span<float> weights)
    {
        var (bones, shares) = (Vector4.Zero, Vector4.Zero);
        for (var i = 0; i < 4; i++)
        {
            var best = 0;
            for (var bone = 1; bone < weights.Length; bone++)
                if (weights[bone] > weights[best]) best = bone;
            if (weights[best] < 0.02f && i > 0) break;
            (bones[i], shares[i]) = (best, weights[best]);
            weights[best] = 0;
        }
        return new BoneWeights(bones, shares / Vector4.Dot(shares, Vector4.One));
    }

    /// <summary>How far a point is on the way from one joint (0) to another (1).</summary>
    private float Along(string from, string to, Vector3 point)
    {
        point.X = MathF.Abs(point.X);
        var (start, way) = (Bones[from], Bones[to] - Bones[from]);
        return Math.Clamp(Vector3.Dot(point - start, way) / way.LengthSquared(), 0, 1);
    }
}
