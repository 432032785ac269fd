using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Makes pairs of shoes, each over the shape of a foot (the last). Places are those of the right shoe: the origin on the ground below the ankle, z
/// towards the toes, in metres for a man of 1.8.
/// </summary>
internal sealed class Cobbler
{
    /// <summary>Trousers are tucked into boots whose shaft rises at least this many millimetres over the ankle.</summary>
    public const float HighShaft = 65;

    /// <summary>The size of the triangles.</summary>
    private const float Fine = 0.0062f;
    /// <summary>Where the heel ends.</summary>
    private const float Back = -0.076f;
    /// <summary>The height of the ankle.</summary>
    private const float AnkleHeight = 0.082f;

    /// <summary>Height at which the skin above a shoe ends: further up, the skin that belongs to shorts or skirts begins.</summary>
    private const float LegsEnd = 0.13f;
    /// <summary>Toes point a little outwards.</summary>
    private static readonly Quaternion Turn = Maths.FromAngles(0, 4, 0);

    private readonly Anatomy anatomy;
    private readonly ShoeDesign design;
    private readonly Vector3 ankle;
    /// <summary>This body's size, compared with a man of 1.8.</summary>
    private readonly float size;
    /// <summary>The height of the sole, of the heel over it, and of the shaft's end over the ground; and where the toes end.</summary>
    private readonly float sole, heel, shaft, front;
    /// <summary>The share of its width that the shoe keeps at the toes.</summary>
    private readonly float narrow;
    private readonly bool isHigh, isOpen;

    public Cobbler(Anatomy anatomy, ShoeDesign design)
    {
        (this.anatomy, this.design, ankle, size) = (anatomy, design, anatomy.Bones["Foot"] with { Y = 0 }, anatomy.Design.Height / 1.8f);
        (isHigh, isOpen) = (design.Shaft >= HighShaft, design.Shaft <= 0);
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
        // The shaft of a boot is straight and has room for trousers. Everything else follows the foot and lies close round the ankle.
        var last = new Field([
            Piece(foot, new(0, Floor(-0.034f) + 0.022f, -0.032f), new(0, Floor(0) + 0.022f, 0), new(0.036f, 0.046f), new(0.037f, 0.045f), 0.02f, 0.35f),
            Piece(foot, new(0, Floor(0) + 0.022f, 0), new(0.004f, Floor(0.09f) + 0.012f, 0.09f), new(0.037f, 0.047f), new(0.044f, 0.037f), 0.03f, 0.35f),
            Piece(toe, new(0.004f, Floor(0.1f) + 0.01f, 0.1f), new(0.004f, Floor(0.14f) + 0.007f, 0.142f + 0.02f * design.Pointed), new(0.044f, 0.035f),
                new(0.038f * narrow, 0.029f * narrow), 0.03f, 0.3f),
            .. isHigh ? [Piece(foot, new(0, 0.09f, 0.004f), new(-0.019f, 0.4f, 0.012f), new(0.041f, 0.048f), new(0.06f, 0.066f), 0.045f)]
                : Lumps("RightFoot", "RightLeg"),
        ]);
        var laces = Array.Find(design.Panels, static panel => panel.On == "Laces");
        // How thick the shoe is over the last: "Over", less a groove in which the tongue lies. The laces span this groove.
        float Off(Vector3 at) => Over(at) - (laces is null ? 0 : 0.003f * Maths.Smooth(OnTongue(laces, Local(at)) / 0.004f + 0.5f));
        float Over(Vector3 at)
        {
            // Toe caps and heel counters are layers on top of the shoe.
            var (place, layers) = (Local(at), 0f);
            foreach (var panel in design.Panels)
                if (panel.On is "Toe" or "Heel") layers += 0.0016f * Maths.Smooth(Within(panel, place) / 0.003f + 0.5f);
            return layers + (isHigh ? 0 : 0.0045f * Maths.Smooth((at.Y - 0.04f) / 0.02f));
        }
        var upper = Skinner.Draw(last, Box, Fine, Off, 0.025f).Dye(new Dye(Cloth))
            .Cut(at => Rim(Local(at).Z) - Local(at).Y)
            .Cut(at => Local(at) is var place ? place.Y - Floor(place.Z) + 0.004f : 0);
        foreach (var panel in design.Panels)
            if (panel.On != "Laces") upper.Paint(at => Within(panel, Local(at)), new Dye(Cloth, (byte)(panel.Color - 1)));
        if (laces is not null) Lace(upper, at => last.Distance(at) - Over(at), last.Normal, laces);
        var edge = Edge(at => last.Distance(at) - Off(at));
        upper.Add(edge).Add(edge.Mirrored());
        if (shaft > LegsEnd - 0.01f) return upper;
        return upper.Add(Bare(Lumps("RightFoot", "RightLeg")).Cut(at => Local(at) is var place ? place.Y - Rim(place.Z) + 0.02f : 0));
    }

    /// <summary>The height of the shoe's opening: higher at the tongue, and a little at the heel. An open shoe ends on the instep.</summary>
    private float Rim(float z) => isOpen ? shaft - 0.012f - 0.04f * z + 0.06f * Maths.Smooth((z - 0.066f) / 0.026f) : shaft + 0.13f * z + 2 * z * z;

    /// <summary>A rounded edge all round the opening of the right shoe, which continues inside the shoe.</summary>
    /// <param name="distance">From the upper's surface.</param>
    private Sheet Edge(Func<Vector3, float> distance)
    {
        const int Sides = 30;
        // The edge is padded on shoes with thick soles.
        var thick = isHigh ? 0.003f : design.Sole < 20 ? 0.0018f : 0.0034f;
        (float Out, float Up)[] profile = [(-0.001f, -2 * thick), (0.6f * thick, -thick), (0.7f * thick, 0), (-0.1f * thick, 0.8f * thick),
            (-1.2f * thick, 0.7f * thick), (-2 * thick, -0.3f * thick), isHigh ? (-0.027f, -0.04f) : (-2 * thick - 0.003f, -0.022f)];
        var color = (byte)((Array.Find(design.Panels, static panel => panel.On == "Shaft")?.Color ?? 1) - 1);
        var edge = new Sheet();
        for (var side = 0; side < Sides; side++)
        {
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
            var (near, far) = (0f, 0.13f);
            for (var step = 0; step < 14; step++)
            {
                var middle = (near + far) / 2;
                if (distance(World(At(middle))) < 0) near = middle;
                else far = middle;
            }
            foreach (var (further, up) in profile)
                edge.Add(World(At(near + further) with { Y = At(near).Y + up }), Vector3.UnitY, shade: up < -0.01f ? 0.5f : 1);

            Vector3 At(float away) => new Vector3(sin * away, 0, cos * away - 0.004f) is var place ? place with { Y = Rim(place.Z) } : default;
        }
        for (var side = 0; side < Sides; side++)
            for (var ring = 0; ring + 1 < profile.Length; ring++)
            {
                var (a, b) = (side * profile.Length + ring, (side + 1) % Sides * profile.Length + ring);
                edge.Add(a, b, b + 1, new Dye(Cloth, color));
                edge.Add(a, b + 1, a + 1, new Dye(Cloth, color));
            }
        return edge.Round(80);
    }

    private IEnumerable<Lump> Lumps(params string[] bones) => anatomy.Body.Lumps.Where(lump => bones.Contains(BoneTree.Names[lump.Bone]));

    private Sheet Bare(IEnumerable<Lump> lumps, float step = Fine) =>
        Skinner.Draw(new Field([.. lumps]), Box, step).Dye(new Dye(Skin)).Cut(at => LegsEnd * size - at.Y);

    /// <summary>Lifts a place of the bare foot by the height of the sole below it.</summary>
    private Vector3 OnSole(Vector3 at, Vector3 normal) =>
        at + Vector3.UnitY * ((Floor(Local(at).Z) - 0.003f) * size * Maths.Smooth((0.12f * size - at.Y) / 0.06f));

    /// <summary>Positive on the tongue, between the rows of eyelets.</summary>
    private static float OnTongue(PanelDesign laces, Vector3 at) =>
        Math.Min(laces.Size / 1800 - MathF.Abs(at.X - 0.002f), Math.Min(0.108f - at.Z, at.Z - 0.02f));

    /// <summary>Laces across a darker tongue, and up the shaft of a boot to its edge.</summary>
    /// <param name="distance">From the surface on which the laces lie.</param>
    private void Lace(Sheet upper, Func<Vector3, float> distance, Func<Vector3, Vector3> normal, PanelDesign laces)
    {
        const int Bands = 4, Points = 7;
        // How far above the instep, or in front of the shaft, a lace starts on its way to the shoe.
        const float Before = 0.11f;
        // The height of the lowest lace on a boot's shaft, and the distance to the next one.
        const float Lowest = 0.108f, Apart = 0.014f;
        upper.Shade(at => 1 - 0.4f * Maths.Smooth(OnTongue(laces, Local(at)) / 0.004f + 0.3f));
        for (var band = 0; band < Bands; band++) Tie(Before, Maths.LerpFree(isHigh ? 0.074f : 0.06f, 0.1f, band / (Bands - 1f)), -Vector3.UnitY);
        if (!isHigh) return;
        var rows = Math.Max((int)((Rim(0.04f) - 0.024f - Lowest) / Apart), 0);
        for (var row = 0; row <= rows; row++) Tie(Lowest + Apart * row, Before, -Vector3.UnitZ);

        // Lays one lace onto the shoe: it starts at the height y, the distance z in front of the ankle, and moves in a direction until it touches.
        void Tie(float y, float z, Vector3 way)
        {
            var line = new Vector3[Points];
            for (var i = 0; i < Points; i++)
            {
                var at = World(new(0.002f + Maths.LerpFree(-0.8f, 0.8f, i / (Points - 1f)) * laces.Size / 1000, y, z));
                for (var step = 0; step < 14; step++) at += way * (distance(at) * 0.9f);
                line[i] = at;
            }
            var lace = Strand.Make(line, [.. line.Select(static _ => 0.0042f)], 0.7f, normal, 5).Dye(new Dye(Cloth, (byte)(laces.Color - 1)));
            upper.Add(lace).Add(lace.Mirrored());
        }
    }

    /// <summary>A slipper: a band over a bare foot.</summary>
    private Sheet Slipper()
    {
        var toe = BoneTree.Find("Toe");
        Lump[] foot = [.. Lumps("RightFoot", "RightLeg"),
            Piece(toe, new(0.003f, 0.025f, 0.1f), new(0.004f, 0.02f, 0.122f), new(0.041f, 0.02f), new(0.039f, 0.016f), 0.025f)];
        // The toes, from the big one, on the inner side, to the little one.
        (float Side, float Tip, float Thick)[] row =
            [(-0.023f, 0.16f, 0.0125f), (-0.0035f, 0.163f, 0.009f), (0.0115f, 0.157f, 0.0083f), (0.0245f, 0.149f, 0.0078f), (0.036f, 0.138f, 0.0074f)];
        var toes = row.Select(one =>
            Piece(toe, new(one.Side, 0.02f, 0.12f), new(one.Side, one.Thick + 0.003f, one.Tip), new(one.Thick), new(one.Thick), 0.006f));
        // Positive within the band, which lies across the instep and falls towards the toes.
        float InBand(Vector3 at)
        {
            var along = 0.79f * Local(at).Z - 0.62f * (Local(at).Y - sole);
            return Math.Min(along + 0.004f, 0.052f - along);
        }
        var band = Skinner.Draw(new Field(foot), Box, Fine, static _ => 0.005f, 0.006f).Move(OnSole).Dye(new Dye(Cloth))
            .Cut(InBand).Cut(at => Local(at).Y - sole + 0.004f);
        foreach (var panel in design.Panels) band.Paint(at => Within(panel, Local(at)), new Dye(Cloth, (byte)(panel.Color - 1)));
        return band.Hem(0.004f).Add(Bare([.. foot, .. toes], 0.0045f).Move(OnSole));
    }

    /// <summary>The right sole: an outline with straight sides. Where the heel is high, there is nothing below the arch of the foot.</summary>
    private Sheet Sole()
    {
        const int Rows = 30, Ring = 5;
        var made = new Sheet();
        for (var row = 0; row <= Rows; row++)
        {
            var z = Maths.LerpFree(Back, front, (1 - MathF.Cos(MathF.PI * row / Rows)) / 2);
            var (half, middle, top) = (Half(z), 0.004f * Maths.Smooth(z / 0.1f), Floor(z));
            // The sole rises a little below the toes.
            var low = Lift(z) > 0.006f && z > -0.012f ? top - Math.Min(sole, 0.012f) : 0.3f * sole * Maths.Smooth((z - 0.11f) / 0.08f);
            foreach (var side in new[] { 1, -1 })
                foreach (var (inset, y) in new[] { (0.005f, low), (0.001f, low + 0.005f), (-0.0015f, top - 0.005f), (0.0005f, top), (0.01f, top) })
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
        // The sole sticks out a little around the shoe.
        return (side + 0.003f) * End((z - Back) / 0.036f) * End((front - z) / (0.042f + 0.03f * design.Pointed));

        static float End(float share) => share >= 1 ? 1 : MathF.Sqrt(Math.Max(0, 1 - (1 - share) * (1 - share)));
    }

    /// <summary>How far the heel raises the foot at this place.</summary>
    private float Lift(float z) => heel * Maths.Smooth((0.085f - z) / 0.1f);

    /// <summary>How high over the ground the foot stands in the shoe.</summary>
    private float Floor(float z) => sole + Lift(z);

    /// <summary>Positive on a panel.</summary>
    private float Within(PanelDesign panel, Vector3 at)
    {
        var wide = panel.Size / 1000;
        return panel.On switch
        {
            "Toe" => at.Z - 0.175f + wide,
            "Heel" => wide - 0.08f - at.Z,
            "Shaft" => at.Y - Rim(at.Z) + wide,
            "Stripe" => wide / 2 - MathF.Abs(at.Z - 0.035f - (at.Y - sole) * 0.5f),
            _ => throw new InvalidDataException($"Shoes have no panel \"{panel.On}\"."),
        };
    }

    private Vector3 Local(Vector3 at) => Vector3.Transform(at with { X = MathF.Abs(at.X) } - ankle, Quaternion.Inverse(Turn)) / size;
    private Vector3 World(Vector3 at) => ankle + Vector3.Transform(at, Turn) * size;

    private Lump Piece(int bone, Vector3 from, Vector3 to, Vector2 first, Vector2 last, float melt, float square = 0) =>
        new(bone, World(from), World(to), first * size, last * size, melt * size, null, square);
}
