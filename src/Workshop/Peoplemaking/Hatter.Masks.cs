using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// What lies on the face or round the whole head: masks, make-up, beards. Outlines are drawn on the map that a head is when it is unrolled.
/// </summary>
internal sealed partial class Hatter
{
    /// <summary>The size of the triangles.</summary>
    private const float Step = 0.004f;

    private static readonly Vector2[] EyeHole = Stencil.Oval(0.0335f, 0.0005f, 0.0285f, 0.0165f, 4, 2.2f);
    private static readonly Vector2[] MouthHole = Stencil.Oval(0, -0.0725f, 0.0285f, 0.0135f);

    public Sheet Mask(MaskDesign design) => design.Kind switch
    {
        "Mouth" => MouthMask(design, pleats: 0.0016f),
        "Warm" => MouthMask(design, pleats: 0),
        "Bandana" => Bandana(design),
        "Filter" => Filter(design),
        "Moustache" => Beard(6.5f, static at =>
            Math.Min(0.0065f - MathF.Abs(at.Y + 0.058f + 0.25f * Math.Max(0, MathF.Abs(at.X) - 0.008f)), 0.034f - MathF.Abs(at.X))),
        "Goatee" => Beard(8, static at => Math.Min(Math.Min(0.027f - MathF.Abs(at.X), -0.056f - at.Y), MouthGap(at))),
        "Stubble" => Beard(2, Jaw),
        "Beard" => Beard(9, Jaw),
        "Long" => Beard(10, Jaw, Tube(new(0, -0.08f, 0.05f), new(0, -0.168f, 0.062f), new(0.047f, 0.036f), new(0.013f, 0.012f), 0.03f)),
        "Blush" => Painted(Both(Stencil.Oval(0.042f, -0.031f, 0.0135f, 0.009f, 18))),
        "Shadow" => Film(static at => Math.Min(0.0145f - new Vector2((MathF.Abs(at.X) - 0.036f) * 0.7f, at.Y - 0.008f).Length(), at.Y - 0.0045f)),
        "Stripes" => Painted([.. new[] { 0, 1, 2 }.SelectMany(static i =>
            Both(Stencil.Oval(0.0435f, -0.0255f - 0.0115f * i, 0.0165f - 0.002f * i, 0.0034f, -8, 3)))]),
        "Star" => Painted([Stencil.Star(0.043f, -0.031f, 0.0135f)]),
        "Freckles" => Painted([.. Freckles()]),
        "Balaclava" => Hood(design.Off, [.. Both(EyeHole), MouthHole], edging: 0),
        "Wrestler" => Wrestler(design),
        "Hockey" => Goalkeeper(),
        "Cat" => Cat(design),
        "Robot" => Robot(),
        "Open" => OpenHelmet(),
        "Full" => RacingHelmet(),
        "Halo" => RacingHelmet().Add(Halo()),
        _ => throw new InvalidDataException($"There is no mask \"{design.Kind}\"."),
    };

    private static Vector2[][] Both(Vector2[] outline) => [outline, Stencil.Mirrored(outline)];

    private IEnumerable<Lump> Neck => Anatomy.Body.Lumps.Where(static lump => BoneTree.Names[lump.Bone] == "Neck");

    /// <summary>The head under a cloth that shows no nostrils and no hollows.</summary>
    private Field Covered(params IEnumerable<Lump> more) => new([.. Head.Lumps.Where(static lump => !lump.Carves), .. more]);

    /// <summary>The face under something stiff that spans from the bridge of the nose over its tip to the chin.</summary>
    private Field Tent(params IEnumerable<Lump> more) => Covered([
        Tube(new(0, -0.034f, 0.074f), new(0, -0.094f, 0.064f), new(0.027f, 0.042f), new(0.027f, 0.03f), 0.04f), .. more]);

    private Sheet MouthMask(MaskDesign design, float pleats)
    {
        // The mask covers the face from the bridge of the nose over the cheeks to below the ears, and round the chin.
        float Keep(Vector3 at) => Inside(at, -0.0205f, 0.3f, -0.12f, 0.0815f);
        var folds = pleats > 0 ? (Func<Vector3, float>)(at => pleats * MathF.Sin((at.Y + 0.045f) * 330) * Maths.Smooth(Keep(at) / 0.012f)) : null;
        return Lay(Tent(), design.Off, Keep, folds).Paint(at => 0.0042f - Keep(Local(at)), new Dye(Cloth, 1)).Hem((design.Off - 0.5f) / 1000 * Size)
            .Add(Loops()).On("Head");
    }

    /// <summary>A cloth that is tied at the nape. Its point hangs down in front of the neck.</summary>
    private Sheet Bandana(MaskDesign design)
    {
        const int Columns = 48, Rows = 9;
        const float Half = MathF.PI * Round;
        var cloth = Tent([.. Neck, Tube(new(0, -0.08f, 0.052f), new(0, -0.2f, 0.046f), new(0.044f, 0.036f), new(0.03f, 0.02f), 0.03f),
            // Two folds run from the cheeks to the point.
            Tube(new(0.046f, -0.058f, 0.064f), new(0.012f, -0.135f, 0.077f), new(0.007f, 0.007f), new(0.005f, 0.006f), 0.012f)]);
        var bandana = new Sheet();
        for (var row = 0; row <= Rows; row++)
            for (var column = 0; column <= Columns; column++)
            {
                var aside = (2f * column / Columns - 1) * Half;
                var (top, end, edging) = Edges(MathF.Abs(aside));
                var down = row == 0 ? 0 : row == Rows ? 1 : Maths.LerpFree(edging, 1 - edging, (row - 1) / (Rows - 2f));
                bandana.Add(Roll(cloth, new(aside, Maths.LerpFree(top, end, down)), design.Off / 1000 * Size), Vector3.UnitY);
            }
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                var (a, dye) = (row * (Columns + 1) + column, new Dye(Cloth, (byte)(row is 0 or Rows - 1 ? 1 : 0)));
                var below = a + Columns + 1;
                bandana.Add(a, below, below + 1, dye);
                bandana.Add(a, below + 1, a + 1, dye);
            }
        bandana.Round(60).Line(0.002f * Size);
        foreach (var place in Spots(0.019f, new(-0.085f, -0.15f), new(0.085f, -0.03f)))
            if (Edges(MathF.Abs(place.X)) is var (top, end, _) && Math.Min(top - place.Y, (place.Y - end) * 0.65f) > 0.011f)
                bandana.Add(Patch(cloth, Stencil.Oval(place.X, place.Y, 0.0036f, 0.0036f), new Dye(Cloth, 1), design.Off / 1000 + 0.0008f));
        var knot = Roll(cloth, new(Half, -0.0805f), (design.Off / 1000 + 0.003f) * Size);
        var across = Vector3.UnitX * 0.011f;
        bandana.Add(Strand.Make([knot - across, knot, knot + across], [0.007f, 0.0095f, 0.007f], 0.8f, static _ => -Vector3.UnitZ, 8)
            .Dye(new Dye(Cloth)));
        foreach (var side in new[] { 1, -1 })
            bandana.Add(Strand.Make([knot, knot + new Vector3(side * 0.012f, -0.017f, -0.005f), knot + new Vector3(side * 0.019f, -0.04f, -0.006f)],
                [0.004f, 0.008f, 0.0095f], 0.25f, static _ => -Vector3.UnitZ).Dye(new Dye(Cloth)));
        return bandana.On("Head").Keep();

        // The upper and the lower edge of the cloth, and which share of it is its border.
        static (float Top, float End, float Edging) Edges(float aside)
        {
            var top = -0.018f - 0.2f * aside;
            var end = Math.Min(-0.168f + 1.25f * aside, top - 0.034f + 0.06f * aside);
            return (top, end, Math.Min(0.0062f / (top - end), 0.3f));
        }
    }

    /// <summary>A mask with a round filter on each side.</summary>
    private Sheet Filter(MaskDesign design)
    {
        Vector3 way = Vector3.Normalize(new(0.72f, -0.32f, 0.62f)), foot = World(new(0.03f, -0.07f, 0.084f));
        var can = Strand.Make([foot, foot + way * 0.024f * Size, foot + way * 0.03f * Size], [0.0195f * Size, 0.0195f * Size, 0.0165f * Size], 1,
            static _ => Vector3.UnitY, 18).Round(40).Dye(new Dye(Cloth, 1))
            .Add(Knob(foot + way * 0.03f * Size, way, 0.012f * Size, 0.0015f, new Dye(Cloth)));
        float Keep(Vector3 at) => Inside(at, -0.0205f, 0.45f, -0.117f, 0.064f);
        return Lay(Tent(), design.Off, Keep).Paint(at => 0.004f - Keep(Local(at)), new Dye(Cloth, 1)).Hem((design.Off - 0.5f) / 1000 * Size)
            .Add(can).Add(can.Mirrored()).Add(Loops()).On("Head");
    }

    // Thin bands from the mask to the ears.
    private Sheet Loops()
    {
        Vector3[] way = [new(0.064f, -0.046f, 0.024f), new(0.076f, -0.018f, 0.012f), new(0.084f, 0.014f, -0.01f), new(0.085f, -0.01f, -0.032f),
            new(0.076f, -0.05f, -0.004f), new(0.061f, -0.078f, 0.02f)];
        var loop = Strand.Make([.. way.Select(World)], [.. way.Select(_ => 0.0015f * Size)], 1, static _ => Vector3.UnitX, 5).Dye(new Dye(Cloth, 1));
        return loop.Add(loop.Mirrored());
    }

    private Sheet Wrestler(MaskDesign design)
    {
        var round = Stencil.Oval(0.037f, 0.004f, 0.041f, 0.028f, 14, 1.7f);
        return Hood(design.Off, [.. Both(EyeHole), MouthHole], edging: 1, hood => hood
            .Paint(at => IsInFront(at) ? 0.0105f - MathF.Abs(Unroll(at).X) : -1, new Dye(Cloth, 1))
            .Paint(at => IsInFront(at) ? Math.Max(Stencil.Within(Unroll(at), round), Stencil.Within(Unroll(at) * new Vector2(-1, 1), round)) : -1,
                new Dye(Cloth, 1))
            .Paint(at => IsInFront(at) ? Stencil.Within(Unroll(at), Stencil.Oval(0, -0.0725f, 0.043f, 0.026f)) : -1, new Dye(Cloth, 2)));
    }

    /// <summary>A smooth shell in front of the face, with holes to breathe through.</summary>
    private Sheet Goalkeeper()
    {
        var shape = Tent(Egg(new(0, 0.01f, 0.03f), new(0.074f, 0.09f, 0.066f)));
        var (edge, eye) = (Stencil.Oval(0, -0.012f, 0.096f, 0.112f, 0, 2.5f), Stencil.Oval(0.032f, 0.0005f, 0.0235f, 0.0145f, 7, 2.3f));
        const float Off = 0.009f;
        var shell = Lay(shape, Off * 1000, at => Stencil.Within(Unroll(World(at)), edge), isMap: true)
            .Cut(at => -Math.Max(Stencil.Within(Unroll(at), eye), Stencil.Within(Unroll(at) * new Vector2(-1, 1), eye))).Hem(0.006f * Size);
        shell.Add(Edging(shape, edge, Off, 0.0026f, new Dye(Cloth))).Add(Edging(shape, eye, Off, 0.0019f, new Dye(Cloth, 1)));
        // Two wedges down the brow and one on each cheek.
        Vector2[] wedge = [new(0.004f, 0.036f), new(0.02f, 0.082f), new(0.004f, 0.086f)];
        Vector2[] cheek = [new(0.052f, -0.024f), new(0.08f, -0.012f), new(0.078f, -0.036f)];
        foreach (var outline in new[] { wedge, cheek }.SelectMany(Both)) shell.Add(Patch(shape, outline, new Dye(Cloth, 1), Off + 0.0008f));
        Vector2[] holes = [new(0.034f, 0.052f), new(0.052f, 0.044f), new(0.05f, 0.066f), new(0.032f, -0.038f), new(0.047f, -0.052f), new(0.0125f, -0.06f),
            new(0.0295f, -0.062f), new(0.0125f, -0.08f), new(0.0295f, -0.083f), new(0.0125f, -0.1f)];
        foreach (var hole in holes.SelectMany(static at => new[] { at, at with { X = -at.X } }))
            shell.Add(Patch(shape, Stencil.Oval(hole.X, hole.Y, 0.0042f, 0.0042f), new Dye(Cloth), Off + 0.0008f, 0.1f));
        // A strap round the back of the head.
        var hair = new Field([.. Bare(0.0125f)]);
        Vector3[] strap = [.. Enumerable.Range(0, 15).Select(i => Roll(hair, new(Maths.LerpFree(0.088f, 0.446f, i / 14f),
            0.03f - 0.012f * MathF.Sin(i / 14f * MathF.PI))))];
        return shell.Add(Strand.Make(strap, [.. strap.Select(_ => 0.0085f * Size)], 0.2f, hair.Normal).Dye(new Dye(Cloth)).Shade(static _ => 0.2f)).On("Head");
    }

    private Sheet Cat(MaskDesign design)
    {
        var bone = BoneTree.Find("Head");
        // Muzzle, chin, cheeks and ears.
        Lump[] shape =
        [
            Egg(new(0.0145f, -0.058f, 0.092f), new(0.021f, 0.0165f, 0.019f), 0.01f),
            Egg(new(0, -0.088f, 0.076f), new(0.022f, 0.018f, 0.02f), 0.02f),
            Egg(new(0.052f, -0.05f, 0.03f), new(0.036f, 0.032f, 0.04f), 0.035f),
            new Lump(bone, World(new(0.05f, 0.076f, -0.004f)), World(new(0.076f, 0.158f, -0.002f)), new Vector2(0.037f, 0.017f) * Size,
                new Vector2(0.0045f, 0.0045f) * Size, 0.012f * Size, Vector3.UnitX),
        ];
        var cloth = Covered(shape);
        var muzzle = Stencil.Oval(0, -0.074f, 0.04f, 0.032f, 0, 2.3f);
        var eye = Stencil.Oval(0.034f, 0.001f, 0.0275f, 0.0165f, 14, 1.8f);
        var mask = Hood(design.Off, Both(eye), edging: 1, hood => hood
            .Paint(at => IsInFront(at) ? Stencil.Within(Unroll(at), muzzle) : -1, new Dye(Cloth, 1))
            // The inside of the ears.
            .Paint(at =>
            {
                var place = Local(at);
                var up = (place.Y - 0.098f) / 0.046f;
                return place.Z < 0.002f || up is < 0 or > 1 ? -0.01f
                    : 0.0185f * (1 - up) - MathF.Abs(MathF.Abs(place.X) - (0.0575f + 0.0155f * up));
            }, new Dye(Cloth, 1)), shape);
        var off = design.Off / 1000;
        mask.Add(Patch(cloth, [new(0, -0.052f), new(0.0095f, -0.041f), new(0.004f, -0.0385f), new(-0.004f, -0.0385f), new(-0.0095f, -0.041f)], new Dye(Cloth),
            off + 0.002f, 0.12f));
        // Three dark stripes on the brow: one in the middle and one on each side.
        foreach (var (x, high, wide) in new[] { (0f, 0.026f, 0.0042f), (0.017f, 0.021f, 0.0038f) })
            foreach (var stripe in Both(Stencil.Oval(x, 0.062f - x * 0.3f, wide, high, -x * 500, 1.5f)).Take(x > 0 ? 2 : 1))
                mask.Add(Patch(cloth, stripe, new Dye(Cloth), off + 0.0012f, 0.42f));
        for (var i = -1; i <= 1; i++)
        {
            Vector3[] hair = [Roll(cloth, new(0.02f, -0.06f - 0.006f * i), off), World(new(0.062f, -0.056f - 0.011f * i, 0.106f)),
                World(new(0.098f, -0.062f - 0.018f * i, 0.084f))];
            var whisker = Strand.Make(hair, [0.0011f * Size, 0.0009f * Size, 0.0004f * Size], 1, static _ => Vector3.UnitY, 4).Dye(new Dye(Cloth, 1));
            mask.Add(whisker).Add(whisker.Mirrored());
        }
        return mask.On("Head");
    }

    private Sheet Robot()
    {
        var box = new Field([new Lump(BoneTree.Find("Head"), World(new(0, -0.075f, 0)), World(new(0, 0.07f, 0)), new Vector2(0.112f, 0.122f) * Size,
            new Vector2(0.112f, 0.122f) * Size, melt: 0, Vector3.UnitX, square: 0.9f, cap: 0.05f * Size)]);
        return Skinner.Draw(box, Around(0.24f), 0.006f * Size).Dye(new Dye(Shell)).Cut(at => Local(at).Y + 0.118f)
            .Paint(at => Local(at).Z > 0.06f ? Math.Min(0.08f - MathF.Abs(Local(at).X), 0.034f - MathF.Abs(Local(at).Y)) : -1, new Dye(Shell, 3))
            .Paint(at => Local(at).Z > 0.06f ? 0.017f - new Vector2(MathF.Abs(Local(at).X) - 0.038f, Local(at).Y).Length() : -1, new Dye(Shell, 1))
            .Paint(at => Local(at).Z > 0.06f ? Math.Min(0.045f - MathF.Abs(Local(at).X), 0.008f - MathF.Abs(Local(at).Y + 0.068f)) : -1,
                new Dye(Shell, 2)).Line(0.004f).On("Head");
    }

    /// <summary>A hood over head and neck, with edged holes.</summary>
    /// <param name="edging">The colour round the holes.</param>
    private Sheet Hood(float off, Vector2[][] holes, byte edging, Func<Sheet, Sheet>? paint = null, Lump[]? more = null)
    {
        var shape = Covered([.. Neck, .. more ?? []]);
        var hood = Skinner.Draw(shape, Around(0.22f), 0.0036f * Size, _ => off / 1000 * Size, 0.02f).Dye(new Dye(Cloth))
            .Cut(at => Local(at) is var place ? place.Y + 0.134f + 0.25f * Math.Clamp(place.Z, -0.06f, 0.06f) : 0);
        hood = (paint?.Invoke(hood) ?? hood).Cut(at => IsInFront(at) ? -holes.Max(hole => Stencil.Within(Unroll(at), hole)) : 0.01f)
            .Hem((off + 1.5f) / 1000 * Size);
        foreach (var hole in holes) hood.Add(Edging(shape, hole, off / 1000, 0.0018f, new Dye(Cloth, edging)));
        return hood.On("Head");
    }

    private bool IsInFront(Vector3 at) => Local(at).Z > 0.03f;

    /// <summary>Cloth or a shell over a surface, where a function is positive.</summary>
    /// <param name="isMap">Whether that function looks at the map of the head, so that it counts only in front of the ears.</param>
    private Sheet Lay(Field surface, float off, Func<Vector3, float> keep, Func<Vector3, float>? more = null, bool isMap = false) =>
        Skinner.Draw(surface, Around(0.2f), Step * Size, at => (off / 1000 + (more?.Invoke(Local(at)) ?? 0)) * Size, 0.02f).Dye(new Dye(Cloth))
            .Cut(at => isMap && !IsBeforeEars(at) ? -0.01f : keep(Local(at)));

    // Whether a place is in front of the ears: behind them the map of the head ends.
    private bool IsBeforeEars(Vector3 at) => MathF.Abs(Unroll(at).X) < 0.2f;

    /// <summary>A round band along an outline.</summary>
    private Sheet Edging(Field surface, Vector2[] outline, float off, float thick, Dye dye, bool isOpen = false)
    {
        Vector3[] line = [.. (isOpen ? outline : outline.Append(outline[0])).Select(at => Roll(surface, at, off * Size))];
        return Strand.Make(line, [.. line.Select(_ => thick * Size)], 1, surface.Normal, 6).Dye(dye);
    }

    /// <summary>A piece of colour with a clean edge over a surface.</summary>
    private Sheet Patch(Field surface, Vector2[] outline, Dye dye, float off, float shade = 1)
    {
        var (patch, middle) = (new Sheet(), outline.Aggregate(static (a, b) => a + b) / outline.Length);
        var rings = 1 + (int)(outline.Max(at => Vector2.Distance(at, middle)) / 0.008f);
        Put(middle);
        for (var ring = 1; ring <= rings; ring++)
            foreach (var at in outline) Put(Vector2.Lerp(middle, at, ring / (float)rings));
        for (var i = 0; i < outline.Length; i++)
        {
            var next = (i + 1) % outline.Length;
            patch.Add(0, 1 + i, 1 + next, dye);
            for (var ring = 1; ring < rings; ring++)
            {
                var (a, b) = (1 + (ring - 1) * outline.Length + i, 1 + (ring - 1) * outline.Length + next);
                patch.Add(a, a + outline.Length, b + outline.Length, dye);
                patch.Add(a, b + outline.Length, b, dye);
            }
        }
        return patch;

        void Put(Vector2 at)
        {
            var place = Roll(surface, at, off * Size);
            patch.Add(place, surface.Normal(place), shade: shade);
        }
    }

    /// <summary>Make-up: outlines filled with colour on the bare face.</summary>
    private Sheet Painted(Vector2[][] outlines)
    {
        var paint = new Sheet();
        foreach (var outline in outlines) paint.Add(Patch(Head, outline, new Dye(Cloth), 0.0011f));
        return paint.On("Head");
    }

    private static IEnumerable<Vector2[]> Freckles()
    {
        foreach (var at in Spots(0.0088f, new(-0.052f, -0.044f), new(0.052f, -0.014f)))
            if (MathF.Abs(at.X) > 0.012f || at.Y > -0.03f) yield return Stencil.Oval(at.X, at.Y, 0.0013f, 0.0012f);
    }

    /// <summary>Places in staggered rows, a little off their lines.</summary>
    private static IEnumerable<Vector2> Spots(float apart, Vector2 from, Vector2 to)
    {
        var row = 0;
        for (var y = from.Y; y <= to.Y; y += apart * 0.87f, row++)
            for (var x = from.X + row % 2 * apart / 2; x <= to.X; x += apart)
                yield return new Vector2(x + 0.18f * apart * MathF.Sin(y * 900 + x * 300), y + 0.18f * apart * MathF.Sin(x * 700));
    }

    // Make-up where a function is positive.
    private Sheet Film(Func<Vector3, float> where) => Skinner.Draw(Head, Around(0.14f), 0.003f * Size, static _ => 0.0006f, 0.001f).Dye(new Dye(Cloth))
        .Cut(at => Local(at).Z > 0.02f ? where(Local(at)) : -0.01f).On("Head");

    /// <summary>
    /// The least distance from the skin in millimetres: the simpler meshes of faces lie a little higher than the skin, and would cover a thinner
    /// beard.
    /// </summary>
    private const float Thinnest = 1.3f;

    /// <param name="off">How far the hair stands off the skin, in millimetres.</param>
    /// <param name="keep">Positive where the beard grows.</param>
    /// <param name="more">What hangs down from the chin.</param>
    private Sheet Beard(float off, Func<Vector3, float> keep, params Lump[] more)
    {
        // The strands of the beard are counted round the jaw.
        static float Across(Vector3 at) => MathF.Atan2(at.X, at.Z + 0.01f) * 0.075f;
        // Towards the ears the beard is as short as the hair there.
        static float Grown(Vector3 at) => 0.3f + 0.7f * Maths.Smooth((at.Z - 0.005f) / 0.05f);
        static float Ridge(Vector3 at) => 1 - MathF.Pow(1 - MathF.Abs(MathF.Sin(Across(at) * 250 + MathF.Sin(at.Y * 70) * 0.6f)), 2);
        return Skinner.Draw(new Field([.. Head.Lumps, .. more]), Around(0.22f), 0.0036f * Size,
                at => (Math.Max(off * (0.25f + 0.75f * Maths.Smooth(keep(Local(at)) / 0.012f)) * Grown(Local(at)), Thinnest) / 1000
                    + (Ridge(Local(at)) - 1) * Math.Min(off, 8) * 0.0002f) * Size, 0.02f)
            .Dye(new Dye(Hair)).Cut(at => Local(at).Z > -0.01f ? keep(Local(at)) : -0.01f).Soften()
            .Shade(at => 0.84f + 0.18f * Ridge(Local(at))).Comb(at => Across(Local(at)) * Size)
            // The edge of the beard is folded into the skin, so that it grows out of it all round.
            .Hem(0, Hair, inwards: at => at - Head.Normal(at) * (Head.Distance(at) + 0.001f)).On("Head");
    }

    // Positive where a beard grows: on the cheeks below the bones, on chin and upper lip, but not on the mouth.
    private static float Jaw(Vector3 at)
    {
        var x = MathF.Abs(at.X);
        var top = -0.05f + 1.1f * Math.Max(0, x - 0.036f) - 0.25f * Math.Max(0, 0.02f - x);
        // Behind, it follows the edge of the jaw.
        return Math.Min(Math.Min(Math.Min(top, 0) - at.Y, at.Z - 0.005f - 0.3f * Math.Clamp(-0.035f - at.Y, 0, 0.07f)), MouthGap(at));
    }

    private static float MouthGap(Vector3 at) =>
        (new Vector2(at.X / 0.0275f, (at.Y + 0.0715f) / 0.0105f).Length() - 1) * 0.0105f;

    // Positive between a line that falls from the nose to the ears and one that rises from the chin, as far back as "wide" says.
    private float Inside(Vector3 at, float top, float falls, float low, float wide)
    {
        var aside = MathF.Abs(Unroll(World(at)).X);
        return Math.Min(Math.Min(top - falls * Math.Max(0, aside - 0.009f) - at.Y, at.Y - low - 0.03f * aside * aside / (wide * wide)), wide - aside);
    }
}
