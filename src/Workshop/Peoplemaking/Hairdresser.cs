using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Lays hair: a soft layer on the head and locks over it, all of them one body. Where two locks meet there is a crease, and nothing pierces.
/// </summary>
internal sealed class Hairdresser : HeadCraft
{
    /// <summary>How wide the crease between two locks is.</summary>
    private const float Crease = 0.011f;

    /// <summary>The least thickness of a lock, which the mesh can still show.</summary>
    private const float Thinnest = 0.0026f;

    /// <summary>Room for the clothes on the shoulders below long hair.</summary>
    private const float RoomForCloth = 0.013f;

    /// <summary>The long locks at the back of the head, from ear to ear.</summary>
    private static readonly LockDesign Hanging = new()
    {
        From = [66, 62],
        To = [294, 62],
        Count = 9,
        Way = [0, -1, 0],
        Wide = 68,
        Thick = 16,
        Blunt = 0.8f,
        Vary = 0.02f
    };

    private readonly HairDesign design;
    private readonly Field shoulders;

    /// <summary>The locks in the first colour.</summary>
    private readonly List<Lump> locks = [];
    /// <summary>The locks in the second colour.</summary>
    private readonly List<Lump> streaks = [];
    /// <summary>The locks of a tail or a bun.</summary>
    private readonly List<Lump> tied = [];

    /// <summary>Where the strands of each piece of a lock lie, and where they begin in the pattern of hair.</summary>
    private readonly List<(Vector3 From, Vector3 To, Vector3 Across, float Grain)> grains = [];
    private readonly Random dice = new(5);
    private int chains;

    public Hairdresser(Anatomy anatomy, HairDesign design) : base(anatomy)
    {
        this.design = anatomy.Type == Contract.SkinType.Female ? design.Women ?? design : design;
        shoulders = new Field([.. anatomy.Body.Lumps.Where(static lump => BoneTree.Names[lump.Bone] is not "Head")]);
    }

    /// <param name="color">The colour of all hair, instead of the locks' own.</param>
    public Sheet Make(byte? color = null)
    {
        foreach (var row in design.Locks) Grow(row);
        if (design.Long > 0) Grow(Hanging with { Length = design.Long + (design.Under > 0 ? 0 : 90) });
        var band = design.Tail is [var place, var length, var thick] ? Tail(place, length / 1000 * Size, thick / 1000 * Size) : new Sheet();
        Lump[] scalp = [.. Scalp()], curls = [.. Curls(new Field(scalp) { IsWhole = true })];
        var hair = new Field([.. scalp, .. curls, .. locks, .. streaks, .. Trim(), .. tied]) { IsWhole = true };
        var all = hair.Lumps.Where(static lump => !lump.Carves).ToArray();
        var box = new Bounds(all.Select(static lump => lump.Center - new Vector3(lump.Reach)).Aggregate(Vector3.Min),
            all.Select(static lump => lump.Center + new Vector3(lump.Reach)).Aggregate(Vector3.Max));
        var sheet = Skinner.Draw(hair, box, 0.0036f * Size).Dye(new Dye(Hair))
            // Hair inside the head or the shoulders is cut away, as nobody sees it.
            .Cut(at => Math.Min(Head.Distance(at), shoulders.Distance(at)) + 0.003f);
        if (design.Under > 0) sheet.Cut(at => design.Under / 1000 - Local(at).Y);
        if (streaks.Count > 0)
        {
            var (first, second) = (new Field([.. scalp, .. locks]) { IsWhole = true }, new Field(streaks) { IsWhole = true });
            sheet.Paint(at => first.Distance(at) - second.Distance(at), new Dye(Hair, 1));
        }
        Shade(sheet.Soften(), hair);
        sheet.Comb(Across).On("Head").Add(band);
        return color is { } channel ? sheet.Dye(new Dye(Hair, channel)) : sheet;
    }

    /// <summary>The layer on the head: round the face, over the ears, and down to the nape.</summary>
    private IEnumerable<Lump> Scalp()
    {
        foreach (var lump in Bare(design.Base / 1000)) yield return lump;
        yield return Egg(new(0, -0.02f + design.Line / 1000, 0.092f), new(0.2f, 0.085f, 0.071f), 0.006f, carves: true, square: 0.75f);
        // Cuts the layer off below sideburns and ears.
        yield return Egg(new(0, -0.112f, 0.045f), new(0.2f, 0.1f, 0.084f), 0.006f, carves: true, square: 0.75f);
        foreach (var lump in Nape()) yield return lump;
        // Fills gaps in long hair at the crown and at the nape.
        if (design is { Long: > 0, Under: 0 }) yield return Egg(new(0, 0.094f, -0.022f), new(0.04f, 0.02f, 0.043f), 0.02f);
        if (design.Long > 0)
            yield return Tube(new(0, 0, -0.052f), new(0, (design.Under > 0 ? 0.085f : 0.075f) - design.Long / 1000 * 0.9f, -0.072f), new(0.07f, 0.044f),
                new(0.078f, 0.032f), 0.012f);
        foreach (var side in new[] { 1, -1 })
            yield return design.Long > 0 ? Egg(new(side * 0.077f, -0.006f, -0.014f), new(0.0155f, 0.031f, 0.026f), 0.012f)
                : Egg(new(side * 0.084f, -0.004f, -0.0115f), new(0.022f, 0.0265f, 0.021f), 0.005f, carves: true);
    }

    /// <summary>Pieces that cut the locks short: in a straight line where the design asks for it, and short hair around ears and nape.</summary>
    private IEnumerable<Lump> Trim()
    {
        if (design.Cut > 0) yield return Egg(new(0, -1 - design.Cut / 1000, 0), Vector3.One, 0.01f, carves: true);
        if (design.Long > 0 || design.Uncut) yield break;
        foreach (var lump in Nape()) yield return lump;
    }

    /// <summary>Cuts the hair along a line from behind the ears down to the nape, lowest in the middle.</summary>
    private IEnumerable<Lump> Nape()
    {
        yield return Egg(new(0, -0.115f, 0.03f), new(0.2f, 0.1f, 0.09f), 0.012f, carves: true);
        foreach (var side in new[] { 1, -1 }) yield return Egg(new(side * 0.062f, -0.264f, -0.1f), new(0.2f, 0.2f, 0.4f), 0.016f, carves: true);
    }

    /// <summary>Balls of hair, evenly all over the layer.</summary>
    private IEnumerable<Lump> Curls(Field scalp)
    {
        if (design.Curls <= 0) yield break;
        var (whole, radius) = (new Field([.. Bare(design.Base / 1000)]), design.Curls / 2000);
        var number = (int)(135000 / (design.Curls * design.Curls));
        for (var i = 0; i < number; i++)
        {
            var up = 1 - (i + 0.5f) / number * 1.7f;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var round = MathF.Sqrt(Math.Max(0, 1 - up * up));
            var at = Outwards(whole, World(new(0, 0.02f, -0.01f)), new Vector3(round * sin, up, round * cos), -0.2f * radius * Size);
            if (scalp.Distance(at) > -0.05f * radius) continue;
            yield return Egg(Local(at), new Vector3(radius * (0.85f + 0.3f * dice.NextSingle())), 0.0055f);
        }
    }

    private void Grow(LockDesign row)
    {
        for (var i = 0; i < row.Count; i++)
        {
            var share = row.Count > 1 ? i / (row.Count - 1f) : 0.5f;
            var isStreak = row.Streaks > 0 && i % row.Streaks == row.Streaks / 2;
            var (from, way) = (Between(row.From, row.To, share), Vector3.Normalize(ToVector(Between(row.Way, row.WayTo, share))));
            // Below a hat, locks begin at the hat's rim.
            if (design.Under > 0) from[1] = 14 * MathF.Cos(from[0] * Maths.ToRadians) - 6;
            way += row.Vary * 0.8f * new Vector3(dice.NextSingle() - 0.5f, dice.NextSingle() - 0.5f, dice.NextSingle() - 0.5f);
            var length = row.Length / 1000 * (1 - row.Vary * dice.NextSingle());
            Lay(row, from, way, length, isStreak);
            if (row.Both) Lay(row, [-from[0], from[1]], way with { X = -way.X }, length, isStreak);
        }
    }

    private static float[] Between(float[] from, float[]? to, float share) => [.. from.Select((value, i) => Maths.LerpFree(value, to?[i] ?? value, share))];

    private static Vector3 ToVector(float[] numbers) => new(numbers[0], numbers[1], numbers[2]);

    private void Lay(LockDesign row, float[] root, Vector3 way, float length, bool isStreak)
    {
        var (sin, cos) = MathF.SinCos(root[0] * Maths.ToRadians);
        var (up, round) = MathF.SinCos(root[1] * Maths.ToRadians);
        var at = Outwards(Skull, World(new(0, 0.03f, -0.01f)), new Vector3(sin * round, up, cos * round), 0);
        var normal = Skull.Normal(at);
        way = Vector3.Normalize(Vector3.Normalize(way - normal * Vector3.Dot(way, normal)) * (1 - row.Stand) + normal * row.Stand);
        var isShort = length < 0.12f;
        var steps = Math.Clamp((int)(length / 0.016f), 7, 20);
        var (line, sizes) = (new Vector3[steps + 1], new Vector2[steps + 1]);
        for (var i = 0; i <= steps; i++)
        {
            var t = i / (float)steps;
            sizes[i] = Section(row, t, isShort);
            var high = (design.Base / 2000 + (row.Lift + (isStreak ? 3 : 0)) / 1000 * MathF.Sin(MathF.PI * MathF.Pow(t, 0.8f))) * Size + 0.55f * sizes[i].Y;
            if (row.Stand < 0.4f) at = Rest(at, high, isShort, ref way);
            line[i] = at;
            if (row.Wave > 0)
                line[i] += Vector3.Normalize(Vector3.Cross(way, Out(at))) * (row.Wave / 1000 * Size * MathF.Sin(t * length * 46) * Maths.Smooth(t / 0.3f));
            if (!isShort && i > 0 && Skull.Distance(at) > 0.03f && shoulders.Distance(at) < RoomForCloth + 1.2f * high && shoulders.Normal(at).Y > 0.5f)
            {
                // The lock ends where it touches the shoulder.
                (line, sizes) = (line[..(i + 1)], [.. Enumerable.Range(0, i + 1).Select(part => Section(row, part / (float)i, isShort))]);
                break;
            }
            at += way * (length * Size / steps);
        }
        Chain(line, sizes, isStreak ? streaks : locks);
    }

    /// <summary>Half the width and half the thickness of a lock, from its root (0) to its tip.</summary>
    private Vector2 Section(LockDesign row, float t, bool isShort)
    {
        // Below a hat there is little room, so locks are thin at the root.
        var grown = design.Under > 0 ? 0.25f + 0.75f * Maths.Smooth(t / 0.3f) : 0.6f + 0.4f * Maths.Smooth(t / 0.28f);
        var full = grown * Maths.Lerp(MathF.Pow(1 - MathF.Pow(t, !isShort ? 6 : row.Stand > 0 ? 1.5f : 2.6f), 0.8f), 1, row.Blunt);
        return Vector2.Max(new Vector2(row.Wide * full, row.Thick * (0.4f + 0.6f * full)) / 2000, new Vector2(Thinnest)) * Size;
    }

    private void Chain(Vector3[] line, Vector2[] sizes, List<Lump> into)
    {
        var grain = 0.4f * ++chains;
        var across = Vector3.Cross(Out(line[0]), line[1] - line[0]) + new Vector3(1e-6f);
        for (var i = 0; i + 1 < line.Length; i++)
        {
            var way = Vector3.Normalize(line[i + 1] - line[i]);
            // On the head a lock lies flat; further down it keeps its direction.
            if (Skull.Distance(line[i]) < 0.02f) across += 0.5f * Vector3.Normalize(Vector3.Cross(Skull.Normal(line[i]), way) + new Vector3(1e-6f));
            across = Vector3.Normalize(across - way * Vector3.Dot(across, way));
            into.Add(new Lump(BoneTree.Find("Head"), line[i], line[i + 1], sizes[i], sizes[i + 1], Crease * Size, across) { Chain = chains });
            grains.Add((line[i], line[i + 1], across, grain));
        }
    }

    /// <summary>Lays a place of a lock on the head, or lets it hang and keeps it off neck and shoulders. The lock's direction bends accordingly.</summary>
    private Vector3 Rest(Vector3 at, float high, bool isShort, ref Vector3 way)
    {
        var clings = isShort || Skull.Distance(at) < 0.03f && Skull.Normal(at).Y > -0.02f;
        for (var i = 0; i < 3; i++)
        {
            var clearance = Math.Min(Skull.Distance(at), isShort ? 1 : shoulders.Distance(at) - RoomForCloth);
            if (clearance > high && !clings) break;
            at += Out(at) * (high - clearance);
        }
        way = Vector3.Normalize(way + new Vector3(0, clings ? -0.1f : -0.8f, 0));
        var normal = Out(at);
        var into = Vector3.Dot(way, normal);
        if (clings || into < 0 && Math.Min(Skull.Distance(at), shoulders.Distance(at) - RoomForCloth) < high * 1.3f)
            way = Vector3.Normalize(way - normal * into);
        return at;
    }

    /// <summary>The direction out of the head or the shoulders, whichever are nearer.</summary>
    private Vector3 Out(Vector3 at) => Skull.Distance(at) < shoulders.Distance(at) ? Skull.Normal(at) : shoulders.Normal(at);

    /// <summary>Lays the locks of a tail or a bun, and returns the band that holds the tail; a bun has none.</summary>
    private Sheet Tail(float place, float length, float thick)
    {
        var (sin, cos) = MathF.SinCos(Maths.LerpFree(35, 125, place) * Maths.ToRadians);
        var way = new Vector3(0, cos, -sin);
        var root = Outwards(Skull, World(new(0, 0.02f, -0.01f)), way, design.Base / 1000 * Size);
        if (length < 0.06f)
        {
            // A bun is a thick strand, wound up.
            const int Parts = 22;
            var (side, up) = (Vector3.UnitX, Vector3.Cross(way, Vector3.UnitX));
            Chain([.. Enumerable.Range(0, Parts + 1).Select(i =>
            {
                var t = i / (float)Parts;
                var (y, x) = MathF.SinCos(t * 2.3f * MathF.Tau);
                return root + (side * x + up * y) * (thick * 0.72f * (1 - t)) + way * (thick * (0.25f + 0.55f * t));
            })], [.. Enumerable.Range(0, Parts + 1).Select(i => new Vector2(thick * (0.5f - 0.16f * i / Parts)))], tied);
            return new Sheet();
        }
        // Five strands in a circle, and one in their middle.
        for (var strand = 0; strand < 6; strand++)
        {
            var (line, sizes) = (new Vector3[11], new Vector2[11]);
            var (x, y) = MathF.SinCos(strand * MathF.Tau / 5);
            var (at, on) = (root + way * 0.004f, Vector3.Normalize(new Vector3(0, 0.35f, -1)));
            for (var i = 0; i < line.Length; i++)
            {
                var t = i / (line.Length - 1f);
                var full = MathF.Sin(MathF.PI * Math.Min(1, 0.14f + 0.78f * t));
                line[i] = at + new Vector3(x, 0, y) * (strand == 5 ? 0 : thick * 0.5f * full);
                sizes[i] = Vector2.Max(new Vector2(thick * (0.2f + 0.32f * full) * MathF.Pow(1 - t * t * t, 0.6f)), new Vector2(Thinnest * Size));
                on = Vector3.Normalize(on + new Vector3(0, -0.5f, 0));
                at += on * (length * (0.94f + 0.03f * strand % 0.1f) / line.Length);
                var clearance = shoulders.Distance(at) - RoomForCloth - thick;
                if (clearance < 0) at -= shoulders.Normal(at) * clearance;
            }
            Chain(line, sizes, tied);
        }
        var back = Vector3.Normalize(new Vector3(0, 0.1f, -1));
        return Strand.Make([root - back * 0.002f, root + back * 0.013f], [thick * 0.62f, thick * 0.62f], 1, static _ => Vector3.UnitX,
            14).Round(50).Dye(new Dye(Hair, 2)).On("Head").Keep();
    }

    // Darkens the hair between two locks, and more at the nape than at the crown.
    private void Shade(Sheet sheet, Field hair)
    {
        const float FromHair = 0.008f;
        Many.For(sheet.Places.Count, i =>
        {
            var open = Math.Clamp(hair.Distance(sheet.Places[i] + sheet.Normals[i] * (FromHair * Size)) / (FromHair * Size), 0, 1);
            sheet.Shades[i] *= (0.88f + 0.14f * open) * (0.84f + 0.16f * Maths.Smooth((Local(sheet.Places[i]).Y + 0.06f) / 0.12f));
        });
    }

    /// <summary>How far a place lies across the strands of the nearest lock, in metres. Where there is no lock, it is counted round the head.</summary>
    private float Across(Vector3 at)
    {
        var (least, found) = (0.0002f, 0f);
        foreach (var (from, to, across, grain) in grains)
        {
            var way = to - from;
            var off = at - from - way * Math.Clamp(Vector3.Dot(at - from, way) / way.LengthSquared(), 0, 1);
            if (off.LengthSquared() < least) (least, found) = (off.LengthSquared(), grain + Vector3.Dot(off, across));
        }
        if (found > 0) return found;
        var place = Local(at);
        return MathF.Atan2(place.X, new Vector2(Math.Max(place.Y - 0.03f, 0), place.Z + 0.012f).Length()) * 0.085f;
    }
}
