using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Makes what is worn on heads and faces. Places are in the head's space.</summary>
internal sealed class Hatter
{
    private const float Step = 0.0042f;
    private readonly Anatomy anatomy;
    private readonly Vector3 middle;
    private readonly float size;
    private readonly Field head;

    public Hatter(Anatomy anatomy)
    {
        (this.anatomy, middle, size) = (anatomy, anatomy.Design.Head, anatomy.Design.HeadSize);
        head = new FaceMaker(anatomy, FaceDesign.Read(anatomy.Type, "")).Shape;
    }

    /// <summary>A hat turned on the oval of a head.</summary>
    public Sheet Hat(HatDesign design)
    {
        const int Sides = 44;
        var hat = new Sheet();
        var tilt = Maths.FromAngles(design.Tilt, 0, 0);
        for (var ring = 0; ring < design.Profile.Length; ring++)
            for (var side = 0; side < Sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
                var (off, high) = (design.Profile[ring][0] / 1000, design.Profile[ring][1] / 1000);
                var rib = design.Ribs > 0 && ring > 0 ? 0.0022f * MathF.Abs(MathF.Sin(side * MathF.PI / Sides * design.Ribs)) : 0;
                var (wide, deep) = (Math.Max(0.078f + off + rib, 0), Math.Max(0.094f + off * 1.05f + rib, 0));
                // The further out, the more the sides of a brim turn up.
                var curl = design.Curl / 1000 * sin * sin * Math.Max(0, off) / 0.06f;
                hat.Add(World(Vector3.Transform(new Vector3(sin * wide, high + curl, cos * deep), tilt) + new Vector3(0, 0.05f, -0.008f)), Vector3.UnitY);
            }
        for (var ring = 0; ring + 1 < design.Profile.Length; ring++)
        {
            var dye = new Dye(Cloth, (byte)(design.Profile[ring].ElementAtOrDefault(2) is > 0 and var color ? color - 1 : 0));
            for (var side = 0; side < Sides; side++)
            {
                var (a, b) = (ring * Sides + side, ring * Sides + (side + 1) % Sides);
                hat.Add(a, b, b + Sides, dye);
                hat.Add(a, b + Sides, a + Sides, dye);
            }
        }
        hat.Round(42);
        if (design.Visor > 0) hat.Add(Visor(design, tilt));
        return hat.On("Head");
    }

    private Sheet Visor(HatDesign design, Quaternion tilt)
    {
        const int Sides = 16, Rings = 5;
        var visor = new Sheet();
        var (way, reach) = (design.Backwards ? -1 : 1, design.Visor / 1000);
        for (var ring = 0; ring <= Rings; ring++)
            for (var side = 0; side <= Sides; side++)
            {
                var (sin, cos) = MathF.SinCos(Maths.LerpFree(-62, 62, side / (float)Sides) * Maths.ToRadians);
                var t = ring / (float)Rings;
                var out1 = reach * t * MathF.Pow(Math.Max(0, cos - 0.47f) / 0.53f, 0.55f);
                var place = new Vector3(sin * (0.083f + out1 * 0.3f), 0.006f - 0.012f * t - 0.02f * sin * sin * t, (cos * 0.099f + out1) * way);
                visor.Add(World(Vector3.Transform(place, tilt) + new Vector3(0, 0.05f, -0.008f)), Vector3.UnitY);
            }
        for (var ring = 0; ring < Rings; ring++)
            for (var side = 0; side < Sides; side++)
            {
                var (a, b) = (ring * (Sides + 1) + side, (ring + 1) * (Sides + 1) + side);
                if (design.Backwards) (a, b) = (b, a);
                visor.Add(a, b, b + 1, new Dye(Cloth, 1));
                visor.Add(a, b + 1, a + 1, new Dye(Cloth, 1));
            }
        return visor.Round(60).Line(0.0028f * size);
    }

    public Sheet Mask(MaskDesign design) => design.Kind switch
    {
        "Mouth" => Lay(design.Off, at => Between(at.Y, -0.112f, -0.026f - 0.28f * Math.Max(0, MathF.Abs(at.X) - 0.012f), at.Z - 0.004f)).Add(Loops()),
        "Bandana" => Lay(design.Off, at => Between(at.Y, -0.135f, -0.022f - 0.1f * MathF.Abs(at.X), at.Z + 0.05f), at =>
            0.012f * Maths.Smooth((-0.07f - at.Y) / 0.05f))
            .Paint(at => 0.005f - MathF.Abs(Maths.Repeat(Local(at).X + Local(at).Y, 0.03f) - 0.015f), new Dye(Cloth, 1)),
        "Filter" => Filter(design),
        "Moustache" => Beard(6.5f, static at =>
            Math.Min(0.0065f - MathF.Abs(at.Y + 0.058f + 0.25f * Math.Max(0, MathF.Abs(at.X) - 0.008f)), 0.034f - MathF.Abs(at.X))),
        "Goatee" => Beard(8, static at => Math.Min(Math.Min(0.027f - MathF.Abs(at.X), -0.056f - at.Y), MouthGap(at))),
        "Stubble" => Beard(2, Jaw),
        "Beard" => Beard(9, Jaw),
        "Long" => Beard(11, Jaw, at => 0.045f * Maths.Smooth((-0.085f - at.Y) / 0.04f) * Maths.Smooth((at.Z + 0.01f) / 0.05f)),
        "Blush" => Paint(static at => 0.013f - new Vector2(MathF.Abs(at.X) - 0.044f, (at.Y + 0.032f) * 1.5f).Length()),
        "Shadow" => Paint(static at => Math.Min(0.0145f - new Vector2((MathF.Abs(at.X) - 0.036f) * 0.7f, at.Y - 0.008f).Length(), at.Y - 0.0045f)),
        "Stripes" => Paint(static at => MathF.Abs(at.X) is > 0.026f and < 0.062f
            ? 0.0034f - MathF.Abs(Maths.Repeat(at.Y + 0.056f, 0.0125f) - 0.00625f) - (at.Y is > -0.02f or < -0.057f ? 1 : 0) : -0.01f),
        "Star" => Paint(static at => Star(new Vector2(at.X - 0.043f, at.Y + 0.034f), 0.013f)),
        "Freckles" => Paint(static at => MathF.Abs(at.Y + 0.028f) > 0.016f || MathF.Abs(at.X) > 0.055f ? -0.01f
            : 0.0013f - new Vector2(Maths.Repeat(at.X + 0.4f * at.Y, 0.0095f) - 0.0047f, Maths.Repeat(at.Y + 0.55f * at.X, 0.0085f) - 0.0042f).Length()),
        "Balaclava" => Hood(design.Off, static at => Math.Max(Oval(at, 0, 0, 0.056f, 0.0165f), Oval(at, 0, -0.071f, 0.027f, 0.013f))),
        "Wrestler" => Hood(design.Off, static at => Math.Max(Oval(at, 0.034f, 0, 0.026f, 0.0165f), Oval(at, 0, -0.072f, 0.031f, 0.018f)))
            .Paint(at => Local(at).Z > 0 ? Math.Max(Oval(Local(at), 0.036f, 0.004f, 0.037f, 0.027f), 0.011f - MathF.Abs(Local(at).X)) : -1, new Dye(Cloth, 1))
            .Paint(at => Local(at).Z > 0 ? Oval(Local(at), 0, -0.072f, 0.042f, 0.027f) : -1, new Dye(Cloth, 2)),
        "Hockey" => Lay(16, at => Math.Min(Math.Min(at.Z - 0.012f, 0.1f - at.Y),
            Math.Min(at.Y + 0.125f, -Math.Max(Oval(at, 0.033f, 0, 0.021f, 0.013f), Holes(at)))))
            .Paint(at => 0.012f - MathF.Abs(Local(at).X) - 0.25f * Math.Max(0, 0.08f - Local(at).Y), new Dye(Cloth, 1)),
        "Cat" => Hood(8, static at => Math.Max(Oval(at, 0.034f, 0, 0.025f, 0.0155f), Oval(at, 0, -0.073f, 0.027f, 0.013f)), Ears())
            .Paint(at => Local(at).Z > 0.05f ? Oval(Local(at), 0, -0.06f, 0.04f, 0.03f) : -1, new Dye(Cloth, 1)),
        "Robot" => Robot(),
        "Open" => Helmet(static at => Math.Min(Math.Min(at.Z - 0.025f, 0.046f - at.Y), 1)),
        "Full" => Helmet(static at => Math.Min(Math.Min(at.Z - 0.02f, 0.04f - at.Y), at.Y + 0.046f)),
        _ => throw new InvalidDataException($"There is no mask \"{design.Kind}\"."),
    };

    /// <summary>Two lenses in their frame, a bridge, and bars to the ears.</summary>
    public Sheet Glasses(GlassesDesign design)
    {
        const int Parts = 26;
        var (outline, flat) = (new Vector3[Parts + 1], new Vector2[Parts]);
        for (var i = 0; i < Parts; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Parts);
            var power = 2 / design.Square;
            var (x, y) = (MathF.Sign(cos) * MathF.Pow(MathF.Abs(cos), power), MathF.Sign(sin) * MathF.Pow(MathF.Abs(sin), power));
            // Some lenses hang down towards the cheeks.
            flat[i] = new Vector2(x * design.Wide + (y < 0 ? x * design.Drop * y * 0.12f : 0), y * design.High * (y < 0 ? 1 + design.Drop * 0.12f : 1)) / 1000;
            outline[i] = Lens(flat[i]);
        }
        outline[Parts] = outline[0];
        var frame = design.Frame / 1000 * size;
        var glasses = Strand.Make(outline, [.. outline.Select(_ => frame)], 0.9f, static _ => Vector3.UnitZ).Dye(new Dye(Cloth));
        var lens = new Sheet();
        lens.Add(Lens(Vector2.Zero), Vector3.Normalize(new Vector3(0.12f, 0, 1)));
        foreach (var place in flat) lens.Add(Lens(place), Vector3.Normalize(new Vector3(0.12f + place.X * 9, place.Y * 9, 1)));
        for (var i = 0; i < Parts; i++) lens.Add(0, 1 + i, 1 + (i + 1) % Parts, new Dye(Clear));
        glasses.Add(lens);
        var corner = Lens(new Vector2(design.Wide / 1000, 0.006f));
        Vector3[] bar = [corner, World(new(0.077f, 0.009f, 0.055f)), World(new(0.0835f, 0.008f, -0.012f)), World(new(0.083f, -0.012f, -0.034f))];
        glasses.Add(Strand.Make(bar, [frame, frame, frame, frame * 0.7f], 0.7f, static _ => Vector3.UnitX).Dye(new Dye(Cloth, 1)));
        glasses.Add(glasses.Mirrored());
        var inner = Lens(new Vector2(-design.Wide / 1000, design.Joined ? 0.009f : 0.004f));
        var arch = new Vector3(0, inner.Y + 0.003f, inner.Z + 0.002f);
        return glasses.Add(Strand.Make([inner, arch with { X = 0.004f }, arch with { X = -0.004f }, inner with { X = -inner.X }],
            [frame, frame, frame, frame], 1, static _ => Vector3.UnitZ)
            .Dye(new Dye(Cloth))).On("Head");
    }

    // The plane of the lenses bends back at its sides.
    private Vector3 Lens(Vector2 at)
    {
        var x = 0.0345f + at.X;
        return World(new(x, at.Y - 0.003f, 0.0985f - 4.2f * x * x));
    }

    /// <summary>Cloth on the head's own shape, where a function is positive.</summary>
    private Sheet Lay(float off, Func<Vector3, float> keep, Func<Vector3, float>? more = null, Field? on = null, float step = Step)
    {
        var shape = on ?? head;
        return Skinner.Draw(shape, Around(0.2f), step * size, at => (off / 1000 + (more?.Invoke(Local(at)) ?? 0)) * size, 0.07f).Dye(new Dye(Cloth))
            .Cut(at => keep(Local(at))).Hem((off - 0.5f) / 1000 * size).On("Head");
    }

    // A thin film of colour.
    private Sheet Paint(Func<Vector3, float> where) => Skinner.Draw(head, Around(0.14f), 0.003f * size, static _ => 0.0006f, 0.001f).Dye(new Dye(Cloth))
        .Cut(at => Local(at).Z > 0.02f ? where(Local(at)) : -0.01f).On("Head");

    /// <summary>Millimetres over the skin: simpler faces lie a little higher than they should.</summary>
    private const float Thinnest = 1.3f;

    private Sheet Beard(float off, Func<Vector3, float> keep, Func<Vector3, float>? more = null)
    {
        // It hangs down all round the jaw.
        static float Across(Vector3 at) => MathF.Atan2(at.X, at.Z + 0.01f) * 0.075f;
        static float Ridge(Vector3 at) => 1 - MathF.Pow(1 - MathF.Abs(MathF.Sin(Across(at) * 330 + MathF.Sin(at.Y * 90) * 0.8f)), 2);
        return Skinner.Draw(head, Around(0.2f), 0.0036f * size,
                at => (Math.Max(off * (0.25f + 0.75f * Maths.Smooth(keep(Local(at)) / 0.012f)), Thinnest) / 1000
                    + (Ridge(Local(at)) - 1) * Math.Min(off, 8) * 0.00022f
                    + (more?.Invoke(Local(at)) ?? 0)) * size, 0.07f)
            .Dye(new Dye(Hair)).Cut(at => Local(at).Z > -0.01f ? keep(Local(at)) : -0.01f)
            .Shade(at => 0.72f + 0.3f * Ridge(Local(at))).Comb(at => Across(Local(at)) * size).On("Head");
    }

    // Cheeks below the bones, chin and upper lip, but not the mouth.
    private static float Jaw(Vector3 at)
    {
        var x = MathF.Abs(at.X);
        var top = -0.05f + 1.1f * Math.Max(0, x - 0.036f) - 0.25f * Math.Max(0, 0.02f - x);
        return Math.Min(Math.Min(Math.Min(top, 0) - at.Y, at.Z - 0.004f), MouthGap(at));
    }

    private static float MouthGap(Vector3 at) => -Oval(at, 0, -0.0715f, 0.0275f, 0.0105f);

    /// <summary>A mask over the whole head, with holes.</summary>
    private Sheet Hood(float off, Func<Vector3, float> holes, IEnumerable<Lump>? more = null)
    {
        var shape = new Field([.. head.Lumps, .. anatomy.Body.Lumps.Where(static lump => BoneTree.Names[lump.Bone] == "Neck"), .. more ?? []]);
        return Skinner.Draw(shape, Around(0.2f), Step * size, at => (off / 1000 + 0.006f * Maths.Smooth(Local(at).Y / 0.08f)) * size, 0.02f).Dye(new Dye(Cloth))
            .Cut(at => Local(at) is var place ? place.Y + 0.134f + 0.25f * Math.Clamp(place.Z, -0.06f, 0.06f) : 0)
            .Cut(at => Local(at).Z > 0.04f ? -holes(Local(at)) : 0.01f).Hem((off - 0.5f) / 1000 * size).On("Head");
    }

    private IEnumerable<Lump> Ears()
    {
        yield return new Lump(BoneTree.Find("Head"), World(new(0.048f, 0.085f, -0.005f)), World(new(0.064f, 0.142f, -0.005f)),
            new Vector2(0.03f, 0.014f) * size,
            new Vector2(0.004f, 0.005f) * size, 0.012f * size);
    }

    private Sheet Robot()
    {
        var box = new Field([new Lump(BoneTree.Find("Head"), World(new(0, -0.075f, 0)), World(new(0, 0.07f, 0)), new Vector2(0.112f, 0.122f) * size,
            new Vector2(0.112f, 0.122f) * size,
            0, Vector3.UnitX, 0.9f, 0.05f * size)]);
        return Skinner.Draw(box, Around(0.24f), 0.006f * size).Dye(new Dye(Shell)).Cut(at => Local(at).Y + 0.118f)
            .Paint(at => Local(at).Z > 0.06f ? Math.Min(0.08f - MathF.Abs(Local(at).X), 0.034f - MathF.Abs(Local(at).Y)) : -1, new Dye(Shell, 3))
            .Paint(at => Local(at).Z > 0.06f ? 0.017f - new Vector2(MathF.Abs(Local(at).X) - 0.038f, Local(at).Y).Length() : -1, new Dye(Shell, 1))
            .Paint(at => Local(at).Z > 0.06f ? Math.Min(0.045f - MathF.Abs(Local(at).X), 0.008f - MathF.Abs(Local(at).Y + 0.068f)) : -1,
                new Dye(Shell, 2)).Line(0.004f).On("Head");
    }

    /// <summary>A hard shell with a window.</summary>
    private Sheet Helmet(Func<Vector3, float> window)
    {
        var bone = BoneTree.Find("Head");
        var shell = new Field([
            new Lump(bone, World(new(0, 0.022f, -0.006f)), World(new(0, 0.022f, -0.004f)), new Vector2(0.116f, 0.136f) * size,
                new Vector2(0.116f, 0.136f) * size, 0.05f * size, Vector3.UnitX, 0, 0.118f * size),
            new Lump(bone, World(new(0, -0.05f, 0.028f)), World(new(0, -0.088f, 0.036f)), new Vector2(0.092f, 0.098f) * size,
                new Vector2(0.08f, 0.088f) * size, 0.06f * size),
        ]);
        var outside = Skinner.Draw(shell, Around(0.24f), 0.0055f * size).Dye(new Dye(Shell)).Cut(at => Local(at).Y
            + 0.104f - 0.35f * Math.Max(0, -Local(at).Z - 0.02f));
        var glass = new Sheet().Add(outside).Cut(at => window(Local(at))).Dye(new Dye(Clear)).Move((at, normal) => at - normal * 0.003f);
        return outside.Cut(at => -window(Local(at))).Paint(at => 0.02f - MathF.Abs(Local(at).X), new Dye(Shell, 1))
            .Paint(at => 0.008f + window(Local(at)), new Dye(Shell, 3)).Hem(0.016f * size, Shell).Add(glass).On("Head");
    }

    private Sheet Filter(MaskDesign design)
    {
        var can = Strand.Make([World(new(0.03f, -0.066f, 0.085f)), World(new(0.052f, -0.078f, 0.108f))], [0.019f * size, 0.019f * size], 1,
            static _ => Vector3.UnitY, 16).Dye(new Dye(Cloth, 1));
        return Lay(design.Off, at => Between(at.Y, -0.108f, -0.02f - 0.5f * Math.Max(0, MathF.Abs(at.X) - 0.012f),
            at.Z - 0.035f)).Add(can).Add(can.Mirrored()).Add(Loops()).On("Head");
    }

    // Thin bands from the mask to the ears.
    private Sheet Loops()
    {
        Vector3[] way = [new(0.056f, -0.042f, 0.05f), new(0.07f, -0.012f, 0.02f), new(0.082f, 0.012f, -0.01f), new(0.083f, -0.01f, -0.032f),
            new(0.07f, -0.055f, -0.002f), new(0.055f, -0.082f, 0.03f)];
        var loop = Strand.Make([.. way.Select(World)], [.. way.Select(_ => 0.0014f * size)], 1, static _ => Vector3.UnitX, 5).Dye(new Dye(Cloth, 1));
        return loop.Add(loop.Mirrored()).On("Head");
    }

    private static float Between(float value, float low, float high, float more) => Math.Min(Math.Min(value - low, high - value), more);

    // Positive within an oval on either side of the face.
    private static float Oval(Vector3 at, float x, float y, float wide, float high) =>
        (1 - new Vector2((MathF.Abs(at.X) - x) / wide, (at.Y - y) / high).Length()) * Math.Min(wide, high);

    // Where the mask turns back towards the ears a hole would be a slit.
    private static float Holes(Vector3 at) => at.Y is > 0.07f or < -0.1f || at.Y is > -0.02f and < 0.03f || at.Z < 0.068f ? -0.01f
        : 0.0042f - new Vector2(Maths.Repeat(at.X, 0.024f) - 0.012f, Maths.Repeat(at.Y, 0.022f) - 0.011f).Length();

    private static float Star(Vector2 at, float radius)
    {
        var turn = Maths.Repeat(MathF.Atan2(at.X, at.Y), MathF.Tau / 5) - MathF.PI / 5;
        return radius * (0.45f + 0.55f * MathF.Pow(MathF.Abs(turn) / (MathF.PI / 5), 1.3f)) - at.Length();
    }

    private Bounds Around(float reach) => new(middle - new Vector3(reach), middle + new Vector3(reach));
    private Vector3 Local(Vector3 at) => (at - middle) / size;
    private Vector3 World(Vector3 at) => middle + at * size;
}
