using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

// Hands, with gloves, tattoos, watches and bracelets.
internal sealed partial class Tailor
{
    /// <summary>The size of the triangles of hands, in metres.</summary>
    private const float Finest = 0.0042f;

    /// <summary>The right hand's fingers have three bones each, which follow each other in the list of bones.</summary>
    private const int FingerBones = 15;
    private static readonly int firstFinger = BoneTree.Find("Thumb1");

    private Sheet Hands(HandDesign design)
    {
        var field = new Field([.. anatomy.Body.Lumps.Where(lump => BoneTree.Names[lump.Bone] is "RightForeArm" or "RightHand"
            || lump.Bone >= firstFinger && lump.Bone < firstFinger + FingerBones)]);
        var wrist = bones["Hand"];
        var box = new Bounds(new(-wrist.X - 0.2f, wrist.Y - 0.24f, -0.14f), new(wrist.X + 0.2f, wrist.Y + 0.09f, 0.14f));
        float FromWrist(Vector3 at) => (ArmShare(at) - 1) * armLength;
        var hands = Skinner.Draw(field, box, Finest).Dye(new Dye(Skin)).Cut(at => FromWrist(at) + 0.018f);
        if (design.Gloves > 0)
        {
            // Where gloves without fingers end.
            var end = 0.125f * anatomy.Design.Hand;
            var gloves = Skinner.Draw(field, box, Finest, static _ => 0.0022f, 0.003f).Dye(new Dye(Cloth)).Cut(at => FromWrist(at) + design.Gloves / 1000)
                .Paint(at => -FromWrist(at) - design.Gloves / 1000 + 0.012f, new Dye(Cloth, 1));
            if (design.Fingerless) gloves.Cut(at => end - FromWrist(at));
            gloves.Hem(0.002f);
            hands = design.Fingerless ? hands.Cut(at => FromWrist(at) - end + 0.01f).Add(gloves) : gloves;
        }
        if (design.Ink.Length > 0) hands.Paint(at =>
            Inked(design.Ink, Vector3.Transform(at with { X = MathF.Abs(at.X) } - wrist, Quaternion.Inverse(bones.HandTurn))), new Dye(Skin, 3));
        if (design.Watch > 0) hands.Add(Watch(design.Watch / 1000).Mirrored());
        for (var i = 0; i < design.Bracelets; i++) hands.Add(Band(-0.03f + 0.0095f * i, 0.0032f, (byte)(i % 4)));
        return hands;
    }

    // Positive where lines are painted on the hand; the place is in the hand's own space.
    private static float Inked(string kind, Vector3 at) => kind switch
    {
        "Bands" => at.Y < -0.05f ? -1 : 0.0032f - MathF.Abs(Maths.Repeat(at.Z + 0.006f, 0.028f) - 0.014f),
        "Flames" => at.Y < 0 ? -0.01f : 0.055f + 0.02f * MathF.Sin(at.X * 260) - at.Z,
        "Scales" => at.Y < 0 ? -0.01f : 0.0042f - new Vector2(Maths.Repeat(at.X + (Maths.Repeat(at.Z, 0.028f) > 0.014f ? 0.007f : 0),
            0.014f) - 0.007f, Maths.Repeat(at.Z, 0.014f) - 0.007f).Length(),
        _ => throw new InvalidDataException($"There is no tattoo \"{kind}\"."),
    };

    /// <summary>A watch: a strap, a case and a face. It is made for the right wrist, and worn mirrored on the left one.</summary>
    private Sheet Watch(float size)
    {
        var (turn, strap) = (bones.HandTurn, Band(-0.022f, 0.0085f, 0));
        var middle = bones["Hand"] + Vector3.Transform(new Vector3(0, 0, -0.022f), turn);
        var wrist = new Vector2(0.031f, 0.026f) * anatomy.Design.Hand;
        Disc(0, size * 0.5f, 0.0075f, 1);
        Disc(0.0074f, size * 0.4f, 0.0008f, 2);
        return strap.On("RightHand");

        Vector3 At(Vector3 place) => middle + Vector3.Transform(place, turn);

        void Disc(float low, float radius, float high, byte color)
        {
            var foot = At(new Vector3(0, wrist.Y + low, 0));
            var top = At(new Vector3(0, wrist.Y + low + high, 0));
            strap.Add(Strand.Make([foot, top], [radius, radius * 0.94f], 1, _ => Vector3.Transform(Vector3.UnitX, turn), 20).Dye(new Dye(Cloth, color)));
        }
    }

    /// <summary>A ring round the right wrist.</summary>
    /// <param name="at">Metres from the wrist's joint towards the fingers; below 0 it lies on the forearm.</param>
    private Sheet Band(float at, float wide, byte color)
    {
        const int Sides = 28;
        var (turn, band) = (bones.HandTurn, new Sheet());
        var wrist = new Vector2(0.031f, 0.026f) * anatomy.Design.Hand;
        for (var side = 0; side < Sides; side++)
        {
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
            foreach (var (along, off) in new[] { (-wide, 0.0005f), (-wide * 0.85f, 0.0028f), (wide * 0.85f, 0.0028f), (wide, 0.0005f) })
                band.Add(bones["Hand"] + Vector3.Transform(new Vector3(cos * (wrist.X + off), sin * (wrist.Y + off), at + along), turn),
                    Vector3.Transform(Vector3.Normalize(new Vector3(cos, sin, along / wide * 0.4f)), turn));
        }
        for (var side = 0; side < Sides; side++)
            for (var ring = 0; ring < 3; ring++)
            {
                var (a, b) = (side * 4 + ring, (side + 1) % Sides * 4 + ring);
                band.Add(a, b, b + 1, new Dye(Cloth, color));
                band.Add(a, b + 1, a + 1, new Dye(Cloth, color));
            }
        return band.On("RightHand");
    }
}
