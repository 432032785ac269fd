using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Shapes heads. All places are in the head's own space: the origin in its middle at the height of the eyes, in metres for a head of size 1.
/// The channels of a face's skin are 0 skin, 1 lips, 2 iris, 3 brows; those of its eyes 0 white, 1 pupil, 2 lashes.
/// </summary>
internal sealed class FaceMaker(Anatomy anatomy, FaceDesign face)
{
    /// <summary>The middle of the right eye.</summary>
    public static readonly Vector3 Eye = new(0.0348f, 0, 0.0498f);

    /// <summary>The radius of the eyeball.</summary>
    private const float Ball = 0.029f;
    /// <summary>The radius of the lids around it.</summary>
    private const float Lid = 0.0308f;
    /// <summary>The size of the triangles.</summary>
    private const float Step = 0.0029f;

    /// <summary>Half the width of the lids' opening.</summary>
    private const float HalfEye = 0.0268f;

    /// <summary>Degrees by which the lids turn down to shut the eyes.</summary>
    public const float LidTurn = 50;

    private readonly Vector3 middle = anatomy.Design.Head;
    private readonly float size = anatomy.Design.HeadSize;
    private readonly int head = BoneTree.Find("Head");

    public Sheet Make()
    {
        // Head and neck meet in a narrow fillet, so that the jaw keeps its edge.
        var field = new Field([.. Head()], new Field([.. anatomy.Body.Lumps.Where(static lump => IsNear(lump.Bone))]) { Seam = Anatomy.Seam });
        var low = anatomy.Bones["Neck"].Y - 0.075f;
        var skin = Skinner.Draw(field, new Bounds(new(-0.13f, low - 0.02f, -0.16f), new(0.13f, middle.Y + 0.15f * size, 0.16f)), Step * size)
            .Dye(new Dye(Skin));
        skin.Cut(at => at.Y - low - 0.1f * MathF.Abs(at.X)).Cut(at => 0.115f - MathF.Abs(at.X))
            .Paint(at => InLips(Local(at)), new Dye(Skin, 1))
            .Crease(at => InLips(Local(at)) > -0.001f ? Local(at).Y - MouthLine(Local(at).X) : 1)
            .Cut(at => -InEye(Local(at)))
            .Shade(at => Shading(Local(at)));
        // The edges of the lids are folded in as far as the eyeball, so that no gap is seen from the side.
        skin.Hem(0, Skin, at => Local(at) is { Z: > 0.05f, Y: > -0.02f }, at =>
        {
            var eye = World(at.X > 0 ? Eye : Eye with { X = -Eye.X });
            return eye + Vector3.Normalize(at - eye) * (Ball * 0.99f * size);
        });
        skin.Around = field;
        skin.Complexion = (at, color) => color == 1 ? Lips(Local(at)) : Complexion(Local(at));
        skin.IsKept = at => Local(at) is { Z: > 0.05f } near && (InLips(near) > -0.003f || InEye(near) is > -0.0052f and < 0.0035f);
        var eye = Eyeball();
        var brow = Brow(field);
        var lashes = Lashes(field);
        var lid = UpperLid();
        skin.Strokes = [brow, brow.Mirrored(), lashes, lashes.Mirrored(), Smile(field)];
        skin.Add(eye).Add(eye.Mirrored()).Add(lid).Add(lid.Mirrored());
        foreach (var stroke in skin.Strokes) skin.Add(stroke.Near);
        return skin;

        static bool IsNear(int bone) => BoneTree.Names[bone] is "Neck" or "Chest" or "RightShoulder" or "RightArm";
    }

    /// <summary>The shape of the head alone, for things that lie on it.</summary>
    public Field Shape => new([.. Head()]);

    private Vector3 Local(Vector3 at) => (at - middle) / size;
    private Vector3 World(Vector3 at) => middle + at * size;

    private IEnumerable<Lump> Head()
    {
        var (wide, jaw, nose) = (1 + 0.05f * face.Wide, 1 + 0.15f * face.Jaw, 0.002f * face.NoseHigh);
        var chin = -0.101f - 0.004f * face.Chin;
        // Skull, forehead, the middle of the face.
        yield return Egg(new(0, 0.032f, -0.012f), new(0.077f * wide, 0.074f, 0.092f), 0.02f);
        yield return Egg(new(0, 0.028f, 0.028f), new(0.066f * wide, 0.06f, 0.058f), 0.04f);
        // The back of the head runs into the nape.
        yield return Egg(new(0, 0, -0.038f), new(0.058f * wide, 0.05f, 0.051f), 0.04f);
        yield return Tube(new(0, -0.02f, -0.046f), new(0, -0.09f, -0.036f), new(0.044f * wide, 0.034f), new(0.036f, 0.028f), 0.04f);
        yield return Tube(new(0, -0.018f, 0.03f), new(0, -0.072f, 0.037f), new(0.056f * wide * (0.6f + 0.4f * jaw), 0.052f),
            new(0.034f * wide * jaw, 0.043f), 0.045f);
        // Jaw and chin.
        yield return Tube(new(0.046f * wide * (0.5f + jaw / 2), -0.046f, 0), new(0.014f, chin + 0.004f, 0.06f), new(0.019f * jaw, 0.024f),
            new(0.015f, 0.016f), 0.035f);
        yield return Egg(new(0, chin + 0.001f, 0.066f), new(0.021f * jaw, 0.0165f, 0.0175f), 0.025f);
        // Cheeks.
        yield return Egg(new(0.0445f * wide, -0.0245f, 0.0515f), new Vector3(0.0225f, 0.017f, 0.0225f) * (1 + 0.12f * face.Cheeks), 0.03f);
        yield return Egg(new(0.032f * jaw, -0.052f, 0.053f), new Vector3(0.0235f * jaw) * (1 + 0.08f * face.Cheeks), 0.035f);
        // Brows, and the hollows below them that the lids fill again.
        yield return Tube(new(0.01f, 0.0195f, 0.0778f + 0.002f * face.Brow), new(0.046f, 0.0205f, 0.0625f + 0.002f * face.Brow), new(0.009f, 0.009f),
            new(0.008f, 0.009f), 0.022f);
        yield return Egg(new(0.0325f, 0, 0.0985f), new(0.021f, 0.012f, 0.0165f), 0.022f, carves: true);
        yield return Egg(Eye, new(Lid, Lid, Lid), 0.007f);
        // Below the brow the lid is full: a hollow there is a dark stain in any light from above.
        yield return Tube(new(0.0165f, 0.0185f, 0.0705f), new(0.048f, 0.0195f, 0.061f), new(0.0065f, 0.0135f), new(0.006f, 0.0125f), 0.012f);
        // Nose: bridge, tip, wings.
        var tip = new Vector3(0, -0.0365f - 0.004f * face.NoseLong, 0.101f + nose);
        yield return Tube(new(0, 0.012f, 0.078f + nose), tip + new Vector3(0, 0.006f, -0.003f), new(0.0073f, 0.009f),
            new(0.0078f + 0.001f * face.NoseWide, 0.0095f), 0.014f);
        yield return Egg(tip, new(0.0098f + 0.0015f * face.NoseWide, 0.0084f, 0.0097f), 0.011f);
        yield return Egg(tip + new Vector3(0.0098f + 0.0028f * face.NoseWide, -0.0032f, -0.013f), new(0.0066f, 0.006f, 0.0082f), 0.0075f);
        // Lips.
        var (mouth, lips) = (0.03f + 0.002f * face.Mouth, 1 + 0.22f * face.Lips);
        yield return Egg(new(0, -0.068f, 0.0755f), new(0.026f, 0.016f, 0.0135f), 0.02f);
        yield return Tube(new(0.0035f, -0.0709f, 0.0866f), new(mouth * 0.84f, -0.0672f, 0.0762f), new(0.0046f * lips, 0.0054f), new(0.0024f, 0.0034f), 0.008f);
        yield return Tube(new(0, -0.0796f, 0.0852f), new(mouth * 0.7f, -0.0738f, 0.0788f), new(0.0058f * lips, 0.0062f), new(0.003f, 0.0038f), 0.006f);
        // Ears: a disc with a hollow.
        yield return new Lump(head, World(new(0.0755f * wide, 0.008f, -0.016f)), World(new(0.0745f * wide, -0.03f, -0.008f)),
            new Vector2(0.0085f, 0.0185f) * size, new Vector2(0.0065f, 0.0115f) * size, 0.008f * size, Vector3.UnitX, 0, 0.013f * size);
        yield return new Lump(head, World(new(0.0875f * wide, 0.004f, -0.011f)), World(new(0.085f * wide, -0.018f, -0.005f)),
            new Vector2(0.0075f, 0.0105f) * size, new Vector2(0.006f, 0.0065f) * size, 0.004f * size, Vector3.UnitX, 0, 0.008f * size, carves: true);
    }

    private Lump Egg(Vector3 at, Vector3 radii, float melt, bool carves = false) =>
        new(head, World(at), World(at), new Vector2(radii.X, radii.Z) * size, new Vector2(radii.X, radii.Z) * size, melt * size, Vector3.UnitX, 0,
            radii.Y * size, carves);

    // The first radius lies across the tube as the face is seen from the front, the second in depth.
    private Lump Tube(Vector3 from, Vector3 to, Vector2 first, Vector2 last, float melt)
    {
        var way = to - from;
        var across = MathF.Abs(way.Y) > MathF.Abs(way.X) ? Vector3.UnitX : Vector3.UnitY;
        return new(head, World(from), World(to), first * size, last * size, melt * size, across, 0, 0);
    }

    /// <summary>Positive within the opening of the lids.</summary>
    private float InEye(Vector3 at)
    {
        if (at.Z < 0.06f) return -0.01f;
        var (across, up) = EyePlace(at);
        var share = across / (HalfEye * (1 + 0.08f * face.Eyes));
        if (MathF.Abs(share) >= 1) return (0.985f - MathF.Abs(share)) * HalfEye;
        var (top, bottom) = Lids(share);
        return Math.Min(top - up, up - bottom);
    }

    // A place from the middle of the eye: outwards and up, along the tilt of the eye's corners.
    private (float Across, float Up) EyePlace(Vector3 at)
    {
        var (x, y) = (MathF.Abs(at.X) - Eye.X, at.Y - Eye.Y);
        var (sin, cos) = MathF.SinCos((5 + 5 * face.EyeTilt) * Maths.ToRadians);
        return (x * cos + y * sin, y * cos - x * sin);
    }

    // The height of both lids between the inner (-1) and the outer corner (1). They cover the edge of the iris: a wholly visible iris seems to stare.
    private (float Top, float Bottom) Lids(float share)
    {
        var open = 1 + 0.12f * face.EyeOpen + 0.03f * face.Eyes;
        var arch = MathF.Sqrt(Math.Max(0, 1 - share * share));
        return (0.0122f * open * MathF.Pow(arch, 0.95f) * (1 - 0.14f * share), -0.0121f * open * MathF.Pow(arch, 1.1f) * (1 + 0.14f * share));
    }

    // The height of the line between the lips. The corners of the mouth are raised, one a little more than the other, for a friendly face.
    private static float MouthLine(float x) => -0.0752f + (0.0092f + 0.035f * x) * MathF.Pow(MathF.Abs(x) / 0.034f, 1.8f);

    /// <summary>Half the width of the coloured part of the lips.</summary>
    private float HalfLips => 0.82f * HalfMouth;

    private float HalfMouth => 0.0335f + 0.002f * face.Mouth;

    /// <summary>Positive on the lips.</summary>
    private float InLips(Vector3 at)
    {
        if (at.Z < 0.06f || at.Y is > -0.05f or < -0.09f) return -0.01f;
        var share = MathF.Abs(at.X) / HalfLips;
        if (share >= 1) return (0.985f - share) * HalfLips;
        var full = 1 + 0.22f * face.Lips;
        var bow = 0.001f * MathF.Exp(-at.X * at.X / (0.004f * 0.004f));
        var line = MouthLine(at.X);
        var top = line + (0.0062f * full * (1 - MathF.Pow(share, 2.7f)) - bow);
        var bottom = line - 0.0086f * full * (1 - MathF.Pow(share, 2.4f));
        return Math.Min(top - at.Y, at.Y - bottom);
    }

    // How bright the skin is: darker between the lips, at the nostrils and in the fold above the eye. The light does the rest.
    private float Shading(Vector3 at)
    {
        // Between eye and brow, and beside the nose, a face in a game needs less shadow than a real one.
        var x = MathF.Abs(at.X);
        var shade = at.Z < 0.05f ? 1 : 1 + 0.2f * MathF.Exp(-(new Vector2((x - 0.034f) / 0.021f, (at.Y - 0.0165f) / 0.009f)).LengthSquared())
            + 0.25f * MathF.Exp(-(new Vector2((x - 0.0165f) / 0.008f, (at.Y + 0.032f) / 0.017f)).LengthSquared());
        if (at.Z > 0.06f) shade -= 0.3f * MathF.Exp(-MathF.Pow((at.Y - MouthLine(at.X)) / 0.0016f, 2)) * Maths.Smooth((0.027f - MathF.Abs(at.X)) / 0.008f);
        shade -= 0.2f * Maths.Smooth(InLips(at) / 0.0015f);
        // A smile lifts the cheeks: a soft fold from the nose past the mouth, and a dimple where its corners end.
        if (at.Z > 0.04f)
        {
            var corner = new Vector2(HalfMouth + 0.0035f, MouthLine(HalfMouth + 0.001f));
            shade -= 0.06f * MathF.Exp(-(new Vector2(MathF.Abs(at.X), at.Y) - corner).LengthSquared() / (0.0034f * 0.0034f));
            var down = Math.Clamp((-0.043f - at.Y) / 0.026f, 0, 1);
            var beside = MathF.Abs(at.X) - (0.0195f + 0.0165f * MathF.Pow(down, 0.8f));
            shade -= 0.04f * MathF.Exp(-beside * beside / (0.0032f * 0.0032f)) * MathF.Sin(MathF.PI * down);
        }
        if (at.Z > 0.07f) shade -= 0.12f * MathF.Exp(-(new Vector2((MathF.Abs(at.X) - 0.0064f) / 0.003f,
            (at.Y + 0.0458f + 0.004f * face.NoseLong) / 0.0018f)).LengthSquared());
        var (across, up) = EyePlace(at);
        var share = MathF.Abs(across) / HalfEye;
        if (at.Z < 0.06f || share > 1.1f) return shade;
        var fold = Lids(Math.Clamp(across / HalfEye * 0.9f, -1, 1)).Top + 0.0034f;
        return shade - 0.14f * MathF.Exp(-MathF.Pow((up - fold) / 0.0013f, 2)) * Maths.Smooth((1.1f - share) / 0.3f);
    }

    // The shares of the four colours of the skin: cheeks, nose and ears are redder, and a shaved beard darkens the jaw.
    private Vector4 Complexion(Vector3 at)
    {
        var x = MathF.Abs(at.X);
        var red = 0.42f * Spot(new(x, at.Y, at.Z), new(0.044f, -0.034f, 0.06f), 0.022f) + 0.2f * Spot(new(x, at.Y, at.Z), new(0, -0.038f, 0.105f), 0.014f)
            + 0.14f * Spot(new(x, at.Y, at.Z), new(0.082f, -0.01f, -0.012f), 0.026f);
        var beard = at.Z > 0.01f ? face.Beard * Maths.Smooth((-0.042f - at.Y + 0.35f * Math.Max(0, x - 0.03f)) / 0.02f)
            * Maths.Smooth((at.Y + 0.135f) / 0.02f) : 0;
        return new Vector4((1 - red) * (1 - beard), red * (1 - beard), 0, beard);

        static float Spot(Vector3 at, Vector3 middle, float wide) => MathF.Exp(-(at - middle).LengthSquared() / (wide * wide));
    }

    // The colours of the lips, which fade into the skin towards the corners of the mouth.
    private Vector4 Lips(Vector3 at)
    {
        var rouge = face.Rouge * Maths.Smooth((1 - MathF.Abs(at.X) / HalfLips) / 0.14f);
        return new Vector4(1 - rouge, rouge, 0, 0);
    }

    private Sheet Eyeball()
    {
        // The eyeball in rings: the angle from the middle of the pupil at which each begins, and its colour.
        (float Angle, Dye Dye, float Shade)[] rings =
        [
            (0, new(Stuff.Eye, 1), 1), (10.5f, new(Stuff.Eye, 1), 1), (11.5f, new(Skin, 2), 0.5f), (16.5f, new(Skin, 2), 0.95f), (21, new(Skin, 2), 0.75f),
            (23, new(Skin, 2), 0.35f), (24.5f, new(Skin, 2), 0.25f), (25.5f, new(Stuff.Eye), 0.9f), (39, new(Stuff.Eye), 1),
            (60, new(Stuff.Eye), 0.75f), (90, new(Stuff.Eye), 0.5f),
        ];
        const int Sides = 28;
        // The eye is turned a little outwards, because the nose's side covers more of it than the temple does.
        var rest = Maths.AxisAngle(Vector3.UnitY, 5.5f);
        var ball = new Sheet();
        for (var ring = 0; ring < rings.Length; ring++)
            for (var side = 0; side < Sides; side++)
            {
                var (sin, cos) = MathF.SinCos(rings[ring].Angle * Maths.ToRadians);
                var (up, across) = MathF.SinCos(side * MathF.Tau / Sides);
                var way = Vector3.Transform(new Vector3(sin * across, sin * up, cos), rest);
                // The last ring is wider and closes the gap behind the lids.
                var reach = ring == rings.Length - 1 ? 1.12f : 1;
                // The upper lid throws a shadow on the eye.
                var shade = rings[ring].Shade * (1 - 0.26f * Maths.Smooth((way.Y - 0.02f) / 0.26f));
                ball.Add(World(Eye + way * (Ball * reach) - Vector3.UnitZ * ((reach - 1) * 0.05f)), way, shade: shade);
            }
        for (var ring = 0; ring + 1 < rings.Length; ring++)
            for (var side = 0; side < Sides; side++)
            {
                var (a, b) = (ring * Sides + side, ring * Sides + (side + 1) % Sides);
                ball.Add(a, a + Sides, b + Sides, rings[ring].Dye);
                if (ring > 0) ball.Add(a, b + Sides, b, rings[ring].Dye);
            }
        // A small spark of light makes the eye look alive; a large one would make it look wet. It is above the pupil's middle, at the same place in
        // both eyes.
        var spark = ball.Places.Count;
        var glint = Vector3.Normalize(new Vector3(0.096f, 0.13f, 1));
        var (right, high) = (Vector3.Normalize(Vector3.Cross(Vector3.UnitY, glint)),
            Vector3.Normalize(Vector3.Cross(glint, Vector3.Cross(Vector3.UnitY, glint))));
        ball.Add(World(Eye + glint * (Ball + 0.0004f)), glint, shade: 0.85f);
        for (var side = 0; side < 10; side++)
        {
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / 10);
            ball.Add(World(Eye + glint * (Ball + 0.0003f) + (right * cos + high * sin) * 0.0013f), glint, shade: 0.85f);
        }
        for (var side = 0; side < 10; side++) ball.Add(spark, spark + 1 + side, spark + 1 + (side + 1) % 10, new Dye(Stuff.Eye));
        return ball.On("RightEye");
    }

    /// <summary>The lid is hidden above the open eye and turns down to close it.</summary>
    private Sheet UpperLid()
    {
        const int Rows = 7, Columns = 13;
        var lid = new Sheet();
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                // Degrees around the eye, from the edge of the open lid upwards.
                var (sin, cos) = MathF.SinCos(Maths.LerpFree(27, 92, row / (Rows - 1f)) * Maths.ToRadians);
                var (side, ahead) = MathF.SinCos(Maths.LerpFree(-64, 64, column / (Columns - 1f)) * Maths.ToRadians);
                var way = Vector3.Normalize(new Vector3(side, sin * ahead, cos * ahead));
                lid.Add(World(Eye + way * (Ball + 0.0007f)), way, shade: row == 0 ? 0.5f : 0.9f);
            }
        for (var row = 0; row + 1 < Rows; row++)
            for (var column = 0; column + 1 < Columns; column++)
            {
                var a = row * Columns + column;
                lid.Add(a, a + 1, a + Columns + 1, new Dye(Skin));
                lid.Add(a, a + Columns + 1, a + Columns, new Dye(Skin));
            }
        return lid.On("RightLid");
    }

    // A brow: round near the nose, highest over the outer half of the eye, and pointed at its end.
    private Stroke Brow(Field field)
    {
        const int Parts = 21;
        const float Peak = 0.6f;
        var (line, widths) = (new Vector3[Parts], new float[Parts]);
        for (var i = 0; i < Parts; i++)
        {
            var t = MathF.Pow(i / (Parts - 1f), 1.3f);
            var off = (t - Peak) / (t < Peak ? Peak : 1 - Peak);
            // The inner end does not hang down: that would make an angry face.
            var y = 0.0262f + (0.0045f + 0.002f * face.BrowArch) * (1 - off * off * (t < Peak ? 0.85f : 0.9f));
            line[i] = Ahead(field, 0.0115f + 0.0405f * t, y);
            line[i] += field.Normal(line[i]) * 0.0003f * size;
            widths[i] = (0.0041f + 0.0009f * face.BrowThick) * MathF.Sqrt(Math.Min(1, t / 0.12f + 0.03f)) * MathF.Pow(1.004f - t, 0.6f) * size;
        }
        return Draw(line, widths, 0.22f, 8, field, new Dye(Skin, 3), 0.35f);
    }

    // The dark line between the lips.
    private Stroke Smile(Field field)
    {
        const int Parts = 25;
        var (line, widths) = (new Vector3[Parts], new float[Parts]);
        var reach = 0.66f * HalfMouth;
        for (var i = 0; i < Parts; i++)
        {
            var share = 2 * i / (Parts - 1f) - 1;
            line[i] = Ahead(field, share * reach, MouthLine(share * reach));
            widths[i] = 0.00085f * size * MathF.Pow(1.02f - share * share, 0.4f);
        }
        return Draw(line, widths, 0.5f, 5, field, new Dye(Skin, 1), 0.3f);
    }

    // The dark edge of the upper lid, thicker and longer towards the outer corner.
    private Stroke Lashes(Field field)
    {
        const int Parts = 14;
        var (line, widths) = (new Vector3[Parts], new float[Parts]);
        var (sin, cos) = MathF.SinCos((5 + 5 * face.EyeTilt) * Maths.ToRadians);
        for (var i = 0; i < Parts; i++)
        {
            var t = i / (Parts - 1f);
            var share = -0.82f + (1.84f + 0.05f * (1 + face.Lashes)) * t;
            var top = share < 1 ? Lids(share).Top : (share - 1) * 0.016f;
            var across = share * HalfEye * (1 + 0.08f * face.Eyes);
            var flat = new Vector2(across * cos - top * sin, across * sin + top * cos);
            var depth = MathF.Sqrt(Math.Max(0, Lid * Lid - flat.LengthSquared()));
            var edge = Eye + new Vector3(flat.X, flat.Y, depth);
            // The lashes follow the edge of the lid that is seen, where the folded lid has nearly reached the eye.
            var (ball, on) = (World(Eye), OnSurface(field, World(edge)));
            line[i] = ball + Vector3.Normalize(on - ball) * Maths.LerpFree(Vector3.Distance(on, ball), Ball * size, 0.6f);
            widths[i] = (0.0004f + (0.0015f + 0.0004f * face.Lashes) * MathF.Sin(MathF.PI * MathF.Pow(t, 1.4f) * 0.96f + 0.04f)) * size;
        }
        return Draw(line, widths, 0.8f, 5, field, new Dye(Stuff.Eye, 2), 1);
    }

    private static Stroke Draw(Vector3[] line, float[] widths, float flat, int sides, Field field, Dye dye, float light) =>
        new(Strand.Make(line, widths, flat, field.Normal, sides).Dye(dye).Shade(_ => light).On("Head"), line, widths, [.. line.Select(field.Normal)], dye,
            light);

    private static Vector3 OnSurface(Field field, Vector3 at)
    {
        for (var i = 0; i < 6; i++) at -= field.Normal(at) * field.Distance(at);
        return at;
    }

    /// <summary>
    /// The point of the surface straight behind a place on the face as it is seen from the front: going along the normal would shift drawn lines
    /// aside.
    /// </summary>
    private Vector3 Ahead(Field field, float x, float y)
    {
        var at = World(new(x, y, 0.11f));
        for (var i = 0; i < 16; i++) at.Z -= 0.9f * field.Distance(at);
        return at;
    }
}
