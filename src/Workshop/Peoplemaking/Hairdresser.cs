using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Lays hair: one body of hair with grooves between its strands, and loose locks over it. Places are in the head's space.</summary>
internal sealed class Hairdresser
{
    private const int Steps = 9;
    private readonly Anatomy anatomy;
    private readonly HairDesign design;
    private readonly Vector3 middle;
    private readonly float size;
    private readonly Field mass, shoulders;

    public Hairdresser(Anatomy anatomy, HairDesign design)
    {
        (this.anatomy, this.design, middle, size) = (anatomy, design, anatomy.Design.Head, anatomy.Design.HeadSize);
        Lump[] head = [Egg(new(0, 0.032f, -0.012f), new(0.077f, 0.074f, 0.092f)), Egg(new(0, 0.028f, 0.028f), new(0.066f, 0.06f, 0.058f)),
            Egg(new(0, 0, -0.038f), new(0.061f, 0.052f, 0.053f)),
            new Lump(BoneTree.Find("Head"), World(new(0, -0.02f, -0.046f)), World(new(0, -0.09f, -0.036f)), new Vector2(0.046f, 0.036f) * size,
                new Vector2(0.037f, 0.029f) * size, 0.04f * size)];
        shoulders = new Field([.. anatomy.Body.Lumps.Where(static lump => BoneTree.Names[lump.Bone] != "Head")]);
        var low = -0.05f - design.Long / 1000;
        // Long hair falls as a wide tube round the neck, open towards the face.
        mass = design.Long <= 0 ? new Field(head) : new Field([.. head,
            new Lump(BoneTree.Find("Head"), World(new(0, -0.01f, -0.022f)), World(new(0, Math.Max(low, -0.12f), -0.03f)), new Vector2(0.075f, 0.07f) * size,
                new Vector2(0.078f, 0.062f) * size, 0.05f * size),
            new Lump(BoneTree.Find("Head"), World(new(0, Math.Max(low, -0.12f), -0.03f)), World(new(0, low - 0.02f, -0.055f)),
                new Vector2(0.078f, 0.062f) * size,
                new Vector2(0.088f, 0.055f) * size, 0.03f * size)]);
    }

    /// <param name="color">The one colour of it all.</param>
    public Sheet Make(byte? color = null)
    {
        var hair = Grow();
        return color is { } channel ? hair.Dye(new Dye(Hair, channel)) : hair;
    }

    private Sheet Grow()
    {
        var low = Math.Min(-0.12f, -0.09f - design.Long / 1000);
        var hair = Skinner.Draw(mass, new Bounds(middle + new Vector3(-0.14f, low, -0.16f) * size, middle + new Vector3(0.14f, 0.17f, 0.14f) * size),
            0.0036f * size,
            at => Thickness(Local(at)) * size, 0.045f).Dye(new Dye(Hair)).Cut(at => HairLine(Local(at)));
        hair.Shade(at => (0.7f + 0.32f * Ridge(Local(at))) * (0.78f + 0.22f * Maths.Smooth((Local(at).Y + 0.06f) / 0.12f)));
        hair.Comb(at => Across(Local(at)) * size);
        if (design.Long > 0) hair.Line(0.009f * size);
        hair.On("Head");
        var dice = new Random(5);
        for (var i = 0; i < design.Locks; i++)
        {
            // Evenly over the head, from the crown outwards; where no hair grows none begins.
            var up = 1 - (i + 0.5f) / design.Locks * (design.Long > 0 ? 1.2f : 0.85f);
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var round = MathF.Sqrt(Math.Max(0, 1 - up * up));
            var start = new Vector3(round * sin * 0.075f, 0.028f + up * 0.075f, -0.012f + round * cos * 0.088f);
            // Long hair that falls all round leaves the face free, also what begins at the crown and would fall forwards.
            if (design is { Long: > 0, Flow: HairFlow.Down } && Vector2.Normalize(new(start.X, start.Z + 0.012f)).Y > 0.3f) continue;
            var isStreak = design.Streaks > 0 && i % design.Streaks == 0;
            // Long locks of two colours would pierce each other.
            if (design is { Long: > 0, Streaks: > 0 } && !isStreak) continue;
            if (HairLine(start) > 0.004f) hair.Add(Lock(start, Way(start, dice), design.Length / 1000, dice, isStreak));
        }
        for (var i = 0; i < design.Fringe; i++)
        {
            var share = (i + 0.5f) / design.Fringe * 2 - 1;
            var root = new Vector3(share * 0.05f, 0.092f - 0.012f * share * share, 0.045f - 0.01f * share * share);
            var aside = share - design.Part;
            hair.Add(Lock(root, Vector3.Normalize(new Vector3(aside * 0.9f, -0.25f, 1 - 0.4f * MathF.Abs(aside))),
                (0.058f + 0.03f * MathF.Abs(aside)), dice, false, 1.5f));
        }
        for (var i = 0; i < design.Swept; i++)
        {
            var share = (i + 0.5f) / design.Swept;
            hair.Add(Lock(new Vector3(design.Part * 0.05f, 0.082f + 0.014f * share, 0.062f - 0.034f * share),
                Vector3.Normalize(new Vector3(-design.Part, 0.25f, 0.25f - 0.3f * share)), 0.1f, dice, false, 1.5f));
        }
        if (design.Tail is [var place, var length, var thick]) hair.Add(Tail(place, length / 1000 * size, thick / 1000 * size, dice));
        return hair;
    }

    private float Thickness(Vector3 at)
    {
        var top = Maths.Smooth((at.Y - 0.005f) / 0.065f);
        var quiff = design.Quiff * MathF.Exp(-(at - new Vector3(design.Part * 0.02f, 0.09f, 0.055f)).LengthSquared() / (0.042f * 0.042f));
        // It rises gently behind the line where it begins: an edge would look like a cap.
        var edge = Maths.Smooth(HairLine(at) / 0.03f);
        return ((Maths.Lerp(design.Sides, design.Top, top) + quiff) * (0.04f + 0.96f * edge) + (Ridge(at) - 1) * design.Groove * edge) / 1000 + 0.0008f;
    }

    /// <summary>0 in the groove between two strands, 1 on the back of one. Strands run the way the hair lies.</summary>
    private float Ridge(Vector3 at)
    {
        if (design.Curls > 0) return Curl(at * (MathF.Tau * 1000 / design.Curls));
        // From the brow over the crown, and straight down to the nape.
        var back = MathF.Atan2(at.X, new Vector2(Math.Max(at.Y - 0.03f, 0), at.Z + 0.012f).Length()) * 0.085f;
        return design.Flow switch
        {
            HairFlow.Back => Ridge(back, at.Y > 0.03f ? at.Z : at.Y),
            HairFlow.Down => Ridge(MathF.Atan2(at.X, at.Z + 0.012f) * 0.085f, at.Y),
            // Parted hair falls behind the ears as any other.
            _ => Maths.Lerp(Ridge(at.Z + MathF.Abs(at.X - design.Part * 0.04f) * 0.45f - Math.Min(at.Y, 0) * 0.2f, at.Y), Ridge(back, at.Y),
                Maths.Smooth((-0.02f - at.Z) / 0.04f)),
        };
    }

    // Round heaps of all directions, with soft hollows between them.
    private static float Curl(Vector3 at) =>
        0.5f + 0.5f * MathF.Sin(at.X + 1.3f * MathF.Sin(at.Y * 0.7f)) * MathF.Sin(at.Y + 1.3f * MathF.Sin(at.Z * 0.7f)) * MathF.Sin(at.Z + 1.3f * MathF.Sin(at.X * 0.7f));

    /// <summary>Metres across the strands; both sides of the head meet without a seam.</summary>
    private float Across(Vector3 at)
    {
        var back = MathF.Atan2(at.X, new Vector2(Math.Max(at.Y - 0.03f, 0), at.Z + 0.012f).Length()) * 0.085f;
        return design.Flow switch
        {
            HairFlow.Back => back,
            HairFlow.Down => MathF.Abs(MathF.Atan2(at.X, at.Z + 0.012f)) * 0.085f,
            // Down over the brow as well as back over the crown.
            _ => Maths.Lerp(at.Z * 0.9f - Math.Max(at.Y, 0.035f) * 0.75f + MathF.Abs(at.X - design.Part * 0.04f) * 0.4f, back,
                Maths.Smooth((-0.02f - at.Z) / 0.04f)),
        };
    }

    private float Ridge(float across, float along)
    {
        var turn = MathF.PI * (across + design.Wave * 0.006f * MathF.Sin(along * 75 + across * 90)) / (design.Strand / 1000);
        // Thin strands between thick ones.
        var groove = 1 - MathF.Abs(MathF.Sin(turn + 0.7f * MathF.Sin(turn * 0.37f)));
        return 1 - groove * groove;
    }

    /// <summary>Positive where hair grows: behind the brow, before and round the ears, down to the nape.</summary>
    private float HairLine(Vector3 at)
    {
        var x = MathF.Abs(at.X);
        var jag = Ridge(at) * 0.006f;
        var front = 0.07f + design.Line / 1000 - 0.034f * Maths.Smooth((x - 0.036f) / 0.036f) - jag;
        if (design.Long > 0)
            return Math.Max(at.Y - front, Math.Min(0.02f - at.Z - 0.012f * Maths.Smooth(-at.Y / 0.1f), at.Y + 0.05f + design.Long / 1000 + jag * 2.5f));
        var burns = Math.Min(Math.Min(0.021f - at.Z, at.Z + 0.004f), at.Y + 0.01f);
        var aboveEar = Math.Min(0.021f - at.Z, at.Y - 0.015f);
        var nape = Math.Min(-0.031f - at.Z, at.Y + 0.06f + jag);
        return Math.Max(Math.Max(at.Y - front, burns), Math.Max(aboveEar, nape));
    }

    private bool IsShort => design is { Long: <= 0, Length: < 120 };

    private Vector3 Way(Vector3 at, Random dice)
    {
        var side = at.X > design.Part * 0.04f ? 1 : -1;
        var way = design.Flow switch
        {
            HairFlow.Back => new Vector3(at.X * 4, 0.1f, -1),
            HairFlow.Side when design.Long > 0 && at.Z < -0.03f => new Vector3(at.X * 6, -0.7f, -0.4f),
            HairFlow.Side => new Vector3(side, -0.1f, -0.45f),
            _ => new Vector3(at.X * 12, -0.3f, (at.Z + 0.012f) * 12),
        };
        return Vector3.Normalize(way + new Vector3(0, 0, 0.25f * (dice.NextSingle() - 0.5f)));
    }

    /// <summary>A lock that lies over the hair, pointed at both ends.</summary>
    private Sheet Lock(Vector3 start, Vector3 way, float length, Random dice, bool isStreak, float wide = 1)
    {
        var (line, widths) = (new Vector3[Steps + 1], new float[Steps + 1]);
        length *= (0.8f + (design.Long > 0 ? 0.24f : 0.4f) * dice.NextSingle()) * size;
        var lift = design.Lift / 1000 * (0.15f + 0.85f * dice.NextSingle());
        // A streak lies over its neighbours: where two colours pierced each other there would be steps.
        if (isStreak) (lift, wide) = (lift + 0.003f, wide * 1.2f);
        var wind = dice.NextSingle() * MathF.Tau;
        var at = World(start);
        for (var i = 0; i <= Steps; i++)
        {
            var t = i / (float)Steps;
            var off = (Thickness(Local(at)) + lift * MathF.Sin(MathF.PI * (isStreak ? 0.2f + 0.6f * t : t)) - 0.0012f) * size;
            line[i] = at = Outside(at, Math.Max(off, 0.002f), ref way);
            widths[i] = Math.Max(design.Width / 1000 * size * wide * MathF.Pow(MathF.Sin(MathF.PI * (0.02f + 0.96f * MathF.Pow(t, 0.8f))), 0.7f), 0.0004f);
            way = Vector3.Normalize(way + new Vector3(0, Clings(at) ? -0.12f : -0.9f, 0));
            if (design.Curl > 0) way = Vector3.Normalize(way + new Vector3(MathF.Cos(wind + i * 2.1f), 0.3f, MathF.Sin(wind + i * 2.1f)) * design.Curl);
            // Short hair ends where none grows.
            if (IsShort && HairLine(Local(at + way * (length / Steps))) < -0.001f) length *= 0.1f;
            at += way * (length / Steps);
        }
        var tone = 0.88f + 0.22f * dice.NextSingle();
        return Strand.Make(line, widths, 0.4f, Out, 6, dice.NextSingle()).Dye(new Dye(Hair, (byte)(isStreak ? 1 : 0))).On("Head").Shade(_ => tone);
    }

    private Sheet Tail(float place, float length, float thick, Random dice)
    {
        var (sin, cos) = MathF.SinCos(Maths.LerpFree(35, 125, place) * Maths.ToRadians);
        var root = World(new Vector3(0, 0.028f + cos * 0.085f, -0.012f - sin * 0.1f));
        if (length < 0.06f)
        {
            // A bun: strands wound round a ball.
            var ball = new Field([new Lump(BoneTree.Find("Head"), root, root, new(thick), new(thick), 0)]);
            float Wound(Vector3 at) => MathF.Abs(MathF.Sin(MathF.Atan2(at.Y - root.Y, at.X) * 2 + Vector3.Dot(at - root, new(0, 40, 150))));
            return Skinner.Draw(ball, new Bounds(root - new Vector3(thick * 1.4f), root + new Vector3(thick * 1.4f)), 0.0036f, at => Wound(at) * 0.002f, 0.003f)
                .Dye(new Dye(Hair)).Shade(at => 0.7f + 0.35f * Wound(at)).Comb(at => Wound(at) * thick * 0.5f).On("Head");
        }
        var tail = new Sheet();
        for (var strand = 0; strand < 11; strand++)
        {
            var (line, widths) = (new Vector3[Steps + 4], new float[Steps + 4]);
            var (x, y) = MathF.SinCos(strand * 2.4f);
            var way = Vector3.Normalize(new Vector3(0, 0.15f, -1));
            var at = root;
            for (var i = 0; i < line.Length; i++)
            {
                var t = i / (line.Length - 1f);
                line[i] = at + new Vector3(x, y * 0.4f, y) * (strand == 0 ? 0 : thick * 0.55f * MathF.Sin(MathF.PI * Math.Min(1, t * 0.8f + 0.12f)));
                widths[i] = thick * 0.48f * MathF.Pow(1 - t * 0.96f, 0.5f);
                way = Vector3.Normalize(way + new Vector3(0, -0.42f, 0));
                at = Outside(at + way * (length * (0.9f + 0.02f * strand) / line.Length), thick * 1.1f, ref way);
            }
            var tone = 0.84f + 0.26f * dice.NextSingle();
            tail.Add(Strand.Make(line, widths, 0.8f, Out, 6, tone).Dye(new Dye(Hair)).Shade(_ => tone));
        }
        var tie = Vector3.Normalize(new Vector3(0, -0.2f, -1));
        return tail.Add(Strand.Make([root + tie * 0.004f, root + tie * 0.018f], [thick * 0.7f, thick * 0.7f], 1, static _ => Vector3.UnitX,
            10).Dye(new Dye(Hair, 2)))
            .On("Head");
    }

    // Over the hair, and further down over neck and shoulders.
    private Vector3 Outside(Vector3 at, float off, ref Vector3 way)
    {
        for (var i = 0; i < 3; i++)
        {
            var lies = Math.Min(mass.Distance(at), shoulders.Distance(at) + 0.004f);
            if (lies > off && !Clings(at)) break;
            at += Out(at) * (off - lies);
        }
        var normal = Out(at);
        var into = Vector3.Dot(way, normal);
        if (into < 0 && mass.Distance(at) < off * 1.5f || Clings(at)) way = Vector3.Normalize(way - normal * into);
        return at;
    }

    // Above the widest part of the head; below it hair hangs free.
    private bool Clings(Vector3 at) => mass.Distance(at) < 0.035f && mass.Normal(at).Y > -0.05f;

    private Vector3 Out(Vector3 at) => mass.Distance(at) < shoulders.Distance(at) + 0.02f ? mass.Normal(at) : shoulders.Normal(at);
    private Vector3 Local(Vector3 at) => (at - middle) / size;
    private Vector3 World(Vector3 at) => middle + at * size;

    private Lump Egg(Vector3 at, Vector3 radii) => new(BoneTree.Find("Head"), World(at), World(at), new Vector2(radii.X, radii.Z) * size,
        new Vector2(radii.X, radii.Z) * size, 0.04f * size, Vector3.UnitX, 0, radii.Y * size);
}
