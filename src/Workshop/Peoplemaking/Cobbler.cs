using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Makes pairs of shoes on a last of their own. Places are those of the right shoe: the origin on the ground below the ankle, z towards the toes, in metres
/// for a man of 1.8.
/// </summary>
internal sealed class Cobbler
{
    private const float Fine = 0.0062f, Back = -0.076f, AnkleHeight = 0.095f, HighBoot = 0.16f;
    private static readonly Quaternion Turn = Maths.FromAngles(0, 4, 0);

    private readonly Anatomy anatomy;
    private readonly ShoeDesign design;
    private readonly Vector3 ankle;
    private readonly float size, sole, heel, shaft, front, narrow;

    public Cobbler(Anatomy anatomy, ShoeDesign design)
    {
        (this.anatomy, this.design, ankle, size) = (anatomy, design, anatomy.Bones["Foot"] with { Y = 0 }, anatomy.Design.Height / 1.8f);
        (sole, heel, shaft) = (design.Sole / 1000, design.Heel / 1000, AnkleHeight + design.Shaft / 1000);
        (front, narrow) = (0.173f + 0.02f * design.Pointed, 1 - 0.3f * design.Pointed);
    }

    private Bounds Box => new(new(-0.3f, -0.03f, -0.2f), new(0.3f, shaft + 0.07f, 0.3f));

    public Sheet Make()
    {
        var rubber = Sole();
        return (design.Slipper ? Slipper() : Upper()).Add(rubber).Add(rubber.Mirrored());
    }

    private Sheet Upper()
    {
        var (foot, toe) = (BoneTree.Find("Foot"), BoneTree.Find("Toe"));
        // A boot has room for trousers. Further up it follows the leg.
        var isHigh = shaft > HighBoot;
        var wide = isHigh ? 0.008f : 0;
        var last = new Field([
            Piece(foot, new(0, Floor(-0.034f) + 0.022f, -0.034f), new(0, Floor(0) + 0.022f, 0), new(0.036f, 0.048f), new(0.037f, 0.047f), 0.02f, 0.35f),
            Piece(foot, new(0, Floor(0) + 0.022f, 0), new(0.004f, Floor(0.09f) + 0.012f, 0.09f), new(0.037f, 0.047f), new(0.044f, 0.037f), 0.03f, 0.35f),
            Piece(toe, new(0.004f, Floor(0.1f) + 0.01f, 0.1f), new(0.004f, Floor(0.14f) + 0.007f, 0.142f + 0.02f * design.Pointed), new(0.044f, 0.035f),
                new(0.038f * narrow, 0.029f * narrow), 0.03f, 0.3f),
            Piece(foot, new(0, 0.07f, -0.014f), new(0, isHigh ? 0.1f : shaft + 0.03f, -0.012f), new(0.04f + wide, 0.046f + wide),
                new(0.043f + wide, 0.046f + wide), 0.035f),
            .. isHigh ? anatomy.Body.Lumps.Where(static lump => BoneTree.Names[lump.Bone] == "RightLeg") : [],
        ]);
        float OverTrousers(Vector3 at) => 0.024f * Maths.Smooth((at.Y - 0.08f) / 0.09f);
        var upper = Skinner.Draw(last, Box, Fine, isHigh ? OverTrousers : null, 0.025f).Dye(new Dye(Cloth))
            // Higher where the tongue is.
            .Cut(at => shaft + 0.16f * Local(at).Z - Local(at).Y)
            .Cut(at => Local(at) is var place ? place.Y - Floor(place.Z) + 0.004f : 0);
        foreach (var panel in design.Panels)
            if (panel.On != "Laces") upper.Paint(at => Within(panel, Local(at)), new Dye(Cloth, (byte)(panel.Color - 1)));
        upper.Hem(0.006f, where: at => Local(at) is var place && place.Y > Floor(place.Z) + 0.01f);
        return Array.Find(design.Panels, static panel => panel.On == "Laces") is { } laces ? Lace(upper, last, laces) : upper;
    }

    /// <summary>Bands across a darker tongue.</summary>
    private Sheet Lace(Sheet upper, Field last, PanelDesign laces)
    {
        const int Bands = 4, Points = 9;
        var half = laces.Size / 2000;
        upper.Shade(at => Local(at) is { Z: > 0.028f and < 0.1f } place && MathF.Abs(place.X) < half * 0.9f && place.Y > Floor(place.Z) + 0.02f ? 0.72f : 1);
        for (var band = 0; band < Bands; band++)
        {
            var line = new Vector3[Points];
            for (var i = 0; i < Points; i++)
            {
                var at = World(new(0.002f + Maths.LerpFree(-half, half, i / (Points - 1f)) * 1.25f, 0.11f, 0.036f + 0.0165f * band));
                for (var step = 0; step < 12; step++) at.Y -= last.Distance(at) * 0.9f;
                line[i] = at;
            }
            var lace = Strand.Make(line, [.. line.Select(static _ => 0.0034f)], 0.7f, last.Normal, 6).Dye(new Dye(Cloth, (byte)(laces.Color - 1)));
            upper.Add(lace).Add(lace.Mirrored());
        }
        return upper;
    }

    /// <summary>A band over a bare foot.</summary>
    private Sheet Slipper()
    {
        var foot = new Field([.. anatomy.Body.Lumps.Where(static lump => BoneTree.Names[lump.Bone] is "RightFoot" or "RightToe" or "RightLeg")]);
        var bare = Skinner.Draw(foot, Box, Fine);
        // The heel sinks in a little.
        var lift = (sole - 0.003f) * size - bare.Places.Min(static at => at.Y);
        Vector3 OnSole(Vector3 at, Vector3 normal) => at + Vector3.UnitY * (lift * Maths.Smooth((0.12f - at.Y) / 0.06f));
        var strap = Skinner.Draw(foot, Box, Fine, static _ => 0.006f, 0.007f).Move(OnSole).Dye(new Dye(Cloth))
            .Cut(at => Math.Min(Local(at).Z - 0.04f, 0.112f - Local(at).Z)).Cut(at => Local(at).Y - sole + 0.004f);
        foreach (var panel in design.Panels) strap.Paint(at => Within(panel, Local(at)), new Dye(Cloth, (byte)(panel.Color - 1)));
        return strap.Hem(0.004f).Add(bare.Move(OnSole).Dye(new Dye(Skin)).Cut(static at => 0.13f - at.Y));
    }

    /// <summary>The right sole: an outline with straight sides, and below the arch nothing where the heel is high.</summary>
    private Sheet Sole()
    {
        const int Rows = 30, Ring = 5;
        var made = new Sheet();
        for (var row = 0; row <= Rows; row++)
        {
            var z = Maths.LerpFree(Back, front, (1 - MathF.Cos(MathF.PI * row / Rows)) / 2);
            var (half, middle, top) = (Half(z), 0.004f * Maths.Smooth(z / 0.1f), Floor(z));
            var low = Lift(z) > 0.006f && z > -0.012f ? top - Math.Min(sole, 0.012f) : 0;
            foreach (var side in new[] { 1, -1 })
                foreach (var (inset, y) in new[] { (0.003f, low), (0, low + 0.004f), (-0.0015f, top - 0.004f), (0.001f, top), (0.01f, top) })
                    made.Add(World(new(middle + side * (half > 0 ? Math.Max(half - inset, 0) : 0), y, z)), Vector3.UnitY);
        }
        for (var row = 0; row < Rows; row++)
        {
            var (here, next) = (row * 2 * Ring, (row + 1) * 2 * Ring);
            for (var ring = 0; ring + 1 < Ring; ring++)
            {
                Face(here + ring, here + ring + 1, next + ring + 1, next + ring);
                Face(next + Ring + ring, next + Ring + ring + 1, here + Ring + ring + 1, here + Ring + ring);
            }
            Face(here, next, next + Ring, here + Ring);
            Face(here + Ring - 1, here + 2 * Ring - 1, next + 2 * Ring - 1, next + Ring - 1);
        }
        return made.Round(50);

        void Face(int a, int b, int c, int d)
        {
            made.Add(a, b, c, new Dye(Cloth, 1));
            made.Add(a, c, d, new Dye(Cloth, 1));
        }
    }

    /// <summary>Half the width of the sole.</summary>
    private float Half(float z)
    {
        var side = z < 0.02f ? Maths.Lerp(0.0385f, 0.0365f, (z + 0.04f) / 0.06f) : Maths.Lerp(0.0365f, 0.0475f, (z - 0.02f) / 0.08f);
        if (z > 0.1f) side = Maths.Lerp(0.0475f, 0.043f * narrow, (z - 0.1f) / 0.05f);
        return side * End((z - Back) / 0.036f) * End((front - z) / (0.042f + 0.03f * design.Pointed));

        static float End(float share) => share >= 1 ? 1 : MathF.Sqrt(Math.Max(0, 1 - (1 - share) * (1 - share)));
    }

    /// <summary>How high the heel raises the foot there.</summary>
    private float Lift(float z) => heel * Maths.Smooth((0.085f - z) / 0.1f);

    private float Floor(float z) => sole + Lift(z);

    private float Within(PanelDesign panel, Vector3 at)
    {
        var wide = panel.Size / 1000;
        return panel.On switch
        {
            "Toe" => at.Z - 0.175f + wide,
            "Heel" => wide - 0.08f - at.Z,
            "Shaft" => at.Y - shaft + wide - 0.16f * at.Z,
            "Stripe" => wide / 2 - MathF.Abs(at.Z - 0.035f - (at.Y - sole) * 0.5f),
            _ => throw new InvalidDataException($"Shoes have no panel \"{panel.On}\"."),
        };
    }

    private Vector3 Local(Vector3 at) => Vector3.Transform(at with { X = MathF.Abs(at.X) } - ankle, Quaternion.Inverse(Turn)) / size;
    private Vector3 World(Vector3 at) => ankle + Vector3.Transform(at, Turn) * size;

    private Lump Piece(int bone, Vector3 from, Vector3 to, Vector2 first, Vector2 last, float melt, float square = 0) =>
        new(bone, World(from), World(to), first * size, last * size, melt * size, null, square);
}
