using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Makes what is worn on heads and faces.</summary>
internal sealed partial class Hatter(Anatomy anatomy) : HeadCraft(anatomy)
{
    /// <summary>The longest step between two rings of a hat: folds need corners to bend at.</summary>
    private const float LongestRing = 0.013f;

    /// <summary>Where the middle of a hat's rim is.</summary>
    private static readonly Vector3 Seat = new(0, 0.042f, -0.009f);

    /// <summary>A hat turned on the oval of a head.</summary>
    public Sheet Hat(HatDesign design)
    {
        var sides = design.Ribs > 0 ? 4 * design.Ribs : 52;
        var hat = new Sheet();
        var tilt = Maths.FromAngles(design.Tilt, 0, 0);
        var rings = Rings(design.Profile, design.Ribs > 0 ? 2 * LongestRing : LongestRing).ToArray();
        var top = design.Profile.Max(static ring => ring[1]) / 1000;
        foreach (var ring in rings)
            for (var side = 0; side < sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                var rib = side % 4 == 0 && design.Ribs > 0 ? -0.0026f * Maths.Smooth((ring.Off + 0.07f) / 0.05f) : 0;
                var off = ring.Off + rib - Pinch(design, sin, cos, ring.High / top);
                var wide = Math.Max(0.078f + off, 0);
                var place = new Vector3(sin * wide, 0, cos * (off > 0 ? 0.094f + off * 1.05f : wide * 1.205f));
                // The further out, the more the sides of a brim turn up, and its front down.
                place.Y = ring.High + (design.Curl * sin * sin - design.Snap * cos) / 1000 * Math.Max(0, ring.Off - 0.012f) / 0.05f
                    - Crease(design, place, ring.High / top);
                hat.Add(World(Vector3.Transform(place, tilt) + Seat), Vector3.UnitY, shade: rib < 0 ? 0.8f : 1);
            }
        for (var ring = 0; ring + 1 < rings.Length; ring++)
            for (var side = 0; side < sides; side++)
            {
                var (a, b) = (ring * sides + side, ring * sides + (side + 1) % sides);
                hat.Add(a, b, b + sides, new Dye(Cloth, rings[ring].Color));
                hat.Add(a, b + sides, a + sides, new Dye(Cloth, rings[ring].Color));
            }
        hat.Round(design.Ribs > 0 ? 75 : 42);
        if (design.Bobble > 0) hat.Add(Bobble(World(Vector3.Transform(new(0, top + design.Bobble / 1400, 0), tilt) + Seat), design.Bobble / 1000 * Size));
        return hat.On("Head").Keep();
    }

    /// <summary>The rings of a hat from its rim to its top: those of the profile, and more between them where they are far apart.</summary>
    private static IEnumerable<(float Off, float High, byte Color)> Rings(float[][] profile, float longest)
    {
        for (var i = 0; i < profile.Length; i++)
        {
            var (from, to) = (profile[i], profile[Math.Min(i + 1, profile.Length - 1)]);
            var color = (byte)(from.ElementAtOrDefault(2) is > 0 and var number ? number - 1 : 0);
            var parts = Math.Max(1, (int)MathF.Ceiling(new Vector2(to[0] - from[0], to[1] - from[1]).Length() / 1000 / longest));
            for (var part = 0; part < parts; part++)
                yield return (Maths.LerpFree(from[0], to[0], part / (float)parts) / 1000, Maths.LerpFree(from[1], to[1], part / (float)parts) / 1000, color);
        }
    }

    // Two dents in the crown, on either side of its front, as if pressed in by fingers.
    private static float Pinch(HatDesign design, float sin, float cos, float up)
    {
        var aside = (MathF.Atan2(MathF.Abs(sin), cos) - 0.72f) / 0.36f;
        return design.Pinch / 1000 * MathF.Exp(-aside * aside) * Maths.Smooth((up - 0.3f) / 0.5f);
    }

    // The fold along the top of the crown, deepest in front of the middle.
    private static float Crease(HatDesign design, Vector3 at, float up) => up < 0.7f ? 0
        : design.Crease / 1000 * MathF.Exp(-at.X * at.X / (0.023f * 0.023f)) * (1 - 0.55f * Maths.Smooth((MathF.Abs(at.Z - 0.01f) - 0.03f) / 0.05f));

    private Sheet Bobble(Vector3 middle, float radius)
    {
        var ball = new Field([new Lump(BoneTree.Find("Head"), middle, middle, new(radius), new(radius), 0)]);
        float Tufts(Vector3 at)
        {
            var way = (at - middle) / radius;
            return MathF.Abs(MathF.Sin(way.X * 6 + 1) * MathF.Sin(way.Y * 6) * MathF.Sin(way.Z * 6 + 2));
        }
        return Skinner.Draw(ball, new Bounds(middle - new Vector3(radius * 1.4f), middle + new Vector3(radius * 1.4f)), radius / 6,
            at => Tufts(at) * radius * 0.16f, radius * 0.2f).Dye(new Dye(Cloth, 2)).Shade(at => 0.8f + 0.25f * Tufts(at));
    }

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
        var frame = design.Frame / 1000 * Size;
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

    // A place on the right lens, from the lens's middle. The plane of the lenses bends back at its sides.
    private Vector3 Lens(Vector2 at)
    {
        var x = 0.0345f + at.X;
        return World(new(x, at.Y - 0.003f, 0.0985f - 4.2f * x * x));
    }
}
