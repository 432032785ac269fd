using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>A rim as its designer writes it. Lengths are shares of the rim's radius; depth counts from its outer edge inwards.</summary>
public sealed record RimDesign
{
    public string Name { get; init; } = "";
    public int Spokes { get; init; } = 5;

    /// <summary>Into how many arms each spoke is split, which start together at the hub.</summary>
    public int Split { get; init; } = 1;
    /// <summary>How far apart the outermost of such a group end, as a share of the way to the next group.</summary>
    public float Spread { get; init; } = 0.5f;

    /// <summary>Width and depth of a spoke at the hub, half way and at the edge.</summary>
    public float[] Width { get; init; } = [0.2f, 0.16f, 0.2f];
    public float[] Depth { get; init; } = [0.14f, 0.1f, 0.06f];
    public float Thick { get; init; } = 0.16f;

    /// <summary>Degrees by which a spoke's outer end is turned ahead of its inner one.</summary>
    public float Twist { get; init; }
    public float Hub { get; init; } = 0.2f;

    /// <summary>Width of the polished or painted outer lip.</summary>
    public float Lip { get; init; } = 0.05f;
    public int Bolts { get; init; } = 5;

    /// <summary>Thin crossing wires instead of spokes.</summary>
    public int Wires { get; init; }
    public Swatch Cap { get; init; } = Swatch.Dark;

    /// <summary>The rim's colour on parked and passing cars. On players' cars it has the paint of their look instead.</summary>
    public string Color { get; init; } = "#7C838B";

    /// <summary>The lip keeps its metal when the rim is painted.</summary>
    public bool PolishedLip { get; init; }

    /// <summary>The spokes' faces are turned on a lathe and keep their metal.</summary>
    public bool Cut { get; init; }
    public Swatch Caliper { get; init; } = Swatch.Satin;

    /// <summary>Whether the rim has a face of its own that goes on turning when the car stops.</summary>
    public bool Spinner { get; init; }

    /// <summary>The spinning face has a weight on one side: it hangs, and swings where others turn.</summary>
    public bool Weighted { get; init; }
}

/// <summary>Razvarki are stretched over wide rims, for drifting.</summary>
public enum TyreKind { Common, Razvarki, Offroad, Bigfoot }

/// <summary>Makes rims and tyres: half a metre wide, the hub at the origin, the face towards -x. A car scales them to its size.</summary>
public static class Wheelwright
{
    /// <summary>Outer radius of every tyre, and of a rim at its largest.</summary>
    public const float TyreRadius = 0.33f, RimRadius = 0.268f;

    /// <summary>Width of every tyre and rim before the car scales them.</summary>
    public const float Width = 0.5f;

    private const float Half = Width / 2;
    /// <summary>The sizes of rims for which there are tyres, as shares of the largest one.</summary>
    private static readonly float[] RimSizes = [1, 0.93f, 0.8f, 0.61f];

    /// <param name="far">For a wheel seen from a distance: with fewer corners, and without bolts.</param>
    public static Solid Rim(RimDesign design, bool far = false)
    {
        var sides = far ? 12 : 28;
        // Behind a spinner stands a plain deep wheel.
        if (design.Spinner) design = new RimDesign
        {
            Spokes = 10,
            Width = [0.1f, 0.08f, 0.1f],
            Depth = [0.34f, 0.28f, 0.2f],
            Lip = 0.1f,
            PolishedLip = true,
            Cap = design.Cap
        };
        var rim = new Solid();
        var layout = Layout.Wheel(RimRadius);
        // Depths count double: a car makes the wheel less than half as wide as it is here.
        float Out(float depth) => -Half + depth * RimRadius * 2;

        // The edge with its step, and the barrel behind the spokes, which lies in their shade.
        var lip = 0.965f - design.Lip;
        Vector2[] profile = far
            ? [new(Out(0.02f), lip * RimRadius), new(Out(0), 0.965f * RimRadius), new(Out(0), RimRadius), new(Out(0.05f), RimRadius)]
            : [new(Out(0.07f), (lip - 0.012f) * RimRadius), new(Out(0.035f), lip * RimRadius), new(Out(0), 0.96f * RimRadius), new(Out(0), 0.99f * RimRadius),
                new(Out(0.03f), RimRadius)];
        var edge = Forms.Lathe(Vector3.Zero, Vector3.UnitX, profile, sides);
        if (design.PolishedLip) rim.Add(edge, Swatch.Chrome);
        else rim.Add(edge, Finish.Paint, layout);
        rim.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX, [new(Half, 0.86f * RimRadius), new(Out(far ? 0.02f : 0.06f), lip * RimRadius)], sides),
            Swatch.Plastic);

        if (design.Wires > 0) Wires(rim, design, Out);
        else
        {
            // A straight spoke needs only one bend, half way.
            var (spokes, faces) = Spokes(design, Out, far ? 1 : design.Twist != 0 ? 4 : design.Split > 1 ? 3 : 2);
            rim.Add(spokes, Finish.Paint, layout);
            if (design.Cut) rim.Add(faces, Swatch.Satin);
            else rim.Add(faces, Finish.Paint, layout);
        }

        var (front, radius) = (Out(design.Depth[0]), design.Hub * RimRadius);
        rim.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX, [new(front, 0.5f * radius), new(front, 0.9f * radius), new(front + 0.012f, radius),
            new(front + 0.12f, radius)], far ? 6 : 16), Finish.Paint, layout);
        rim.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX, [new(0.14f, 0), new(0.14f, 0.9f * RimRadius)], far ? 8 : 16), Swatch.Black);

        // The brake disc turns with the wheel: a bright ring around a dark hat, with slots.
        rim.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX, [new(DiscFace, 0.4f * RimRadius), new(DiscFace, DiscRadius)], far ? 10 : 22), Swatch.BrakeDisc);
        if (far) return rim;
        rim.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX, [new(0.03f, 0), new(0.03f, 0.36f * RimRadius), new(DiscFace, 0.4f * RimRadius)], 14), Swatch.Dark);
        rim.Add(Slots(), Swatch.Dark);
        rim.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX, [new(front - 0.016f, 0), new(front - 0.014f, 0.4f * radius), new(front, 0.5f * radius)], 14),
            design.Cap);
        for (var i = 0; i < design.Bolts; i++)
        {
            // Each bolt sits in a hole of its own.
            var angle = (i + 0.5f) * MathF.Tau / design.Bolts;
            var place = new Vector3(front, MathF.Cos(angle) * 0.72f * radius, MathF.Sin(angle) * 0.72f * radius);
            rim.Add(Forms.Lathe(place, Vector3.UnitX, [new(-0.0012f, 0), new(-0.0012f, 0.0115f)], 8), Swatch.Black);
            rim.Add(Forms.Lathe(place, Vector3.UnitX, [new(-0.012f, 0), new(-0.012f, 0.0075f), new(0, 0.0075f)], 6), Swatch.Steel);
        }
        return rim;
    }

    /// <summary>How far behind the wheel's middle the brake disc shows its face, and its radius.</summary>
    private const float DiscFace = 0.06f, DiscRadius = 0.78f * RimRadius;

    /// <summary>The slots in the face of the brake disc.</summary>
    private static Patch Slots()
    {
        var slots = new Patch();
        for (var i = 0; i < 12; i++)
        {
            int a = Add(i, 0.47f, 0.004f), b = Add(i, 0.47f, -0.004f), c = Add(i + 0.35f, 0.72f, -0.004f), d = Add(i + 0.35f, 0.72f, 0.004f);
            slots.Quad(a, b, c, d);
        }
        return slots.Wound();

        int Add(float at, float radius, float aside)
        {
            var (sin, cos) = MathF.SinCos(at * MathF.Tau / 12);
            return slots.Add(new Vector3(DiscFace - 0.0015f, cos * radius * RimRadius - sin * aside, sin * radius * RimRadius + cos * aside), -Vector3.UnitX);
        }
    }

    /// <summary>Degrees from the top to where the caliper sits.</summary>
    public const float CaliperAngle = 75;

    /// <summary>The caliper grips the brake disc and does not turn.</summary>
    public static Solid Caliper(Swatch color)
    {
        // The section of a clamp around the disc's edge, drawn along a piece of the circle.
        Vector2[] section = [new(0.13f, 0.56f), new(0.02f, 0.56f), new(-0.005f, 0.62f), new(-0.005f, 0.78f), new(0.02f, 0.86f), new(0.13f, 0.86f)];
        const int steps = 5;
        var patch = new Patch();
        for (var k = 0; k + 1 < section.Length; k++)
        {
            var edge = section[k + 1] - section[k];
            // Outwards is to the left as one goes along the section, in which x is the depth.
            var flat = Vector2.Normalize(new Vector2(-edge.Y * RimRadius, edge.X));
            var last = (A: -1, B: -1);
            for (var i = 0; i <= steps; i++)
            {
                var (sin, cos) = MathF.SinCos((i / (float)steps - 0.5f) * 1.15f + CaliperAngle * Maths.ToRadians);
                var normal = new Vector3(flat.X, cos * flat.Y, sin * flat.Y);
                var next = (A: patch.Add(At(section[k], sin, cos), normal), B: patch.Add(At(section[k + 1], sin, cos), normal));
                if (i > 0) patch.Quad(last.A, next.A, next.B, last.B);
                last = next;
            }
        }
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var (sin, cos) = MathF.SinCos(side * 0.575f + CaliperAngle * Maths.ToRadians);
            var corners = section.Select(point => patch.Add(At(point, sin, cos), side * new Vector3(0, -sin, cos))).ToArray();
            for (var k = 1; k + 1 < corners.Length; k++) patch.Triangles.Add((corners[0], corners[k], corners[k + 1]));
        }
        var caliper = new Solid();
        caliper.Add(patch.Wound(), color);
        return caliper;

        static Vector3 At(Vector2 point, float sin, float cos) => new(point.X, cos * point.Y * RimRadius, sin * point.Y * RimRadius);
    }

    /// <summary>The face of a spinner rim, which goes on turning when the car stops.</summary>
    public static Solid Spinner(RimDesign design)
    {
        var face = new Solid();
        float Out(float depth) => -Half + depth * RimRadius * 2;
        var (spokes, faces) = Spokes(design with { Thick = 0.05f, Lip = 0.08f }, Out);
        face.Add(Forms.Join(spokes, faces), Finish.Paint, Layout.Wheel(RimRadius));
        var radius = design.Hub * RimRadius;
        face.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX, [new(Out(0) - 0.008f, 0), new(Out(0), radius * 0.9f), new(Out(0.1f), radius)], 16, smooth: true),
            design.Cap);
        if (!design.Weighted) return face;
        var (front, weightRadius) = (Out(0.02f) - 0.01f, 0.24f * RimRadius);
        face.Add(Forms.Lathe(new Vector3(0, -0.62f * RimRadius, 0), Vector3.UnitX,
            [new(front, 0), new(front, weightRadius * 0.86f), new(front + 0.008f, weightRadius), new(Out(0.1f), weightRadius)], 24, smooth: true), design.Cap);
        return face;
    }

    // Spokes have a raised back between bevelled edges; their faces are returned separately from their sides.
    private static (Patch Sides, Patch Faces) Spokes(RimDesign design, Func<float, float> xOf, int steps = 4)
    {
        var (patch, faces) = (new Patch(), new Patch());
        var start = design.Hub * RimRadius * 0.85f;
        var end = (0.97f - design.Lip) * RimRadius;
        var room = MathF.Tau / design.Spokes;
        for (var spoke = 0; spoke < design.Spokes; spoke++)
        {
            for (var arm = 0; arm < design.Split; arm++)
            {
                var aside = design.Split == 1 ? 0 : (arm / (design.Split - 1f) - 0.5f) * design.Spread * room;
                var (rows, faceRows) = (new int[steps + 1][], new int[steps + 1][]);
                for (var i = 0; i <= steps; i++)
                {
                    var t = i / (float)steps;
                    var angle = spoke * room + aside * t + design.Twist * Maths.ToRadians * t * t;
                    var (outwards, side) = (new Vector3(0, MathF.Cos(angle), MathF.Sin(angle)), new Vector3(0, -MathF.Sin(angle), MathF.Cos(angle)));
                    var radius = start + (end - start) * t;
                    var (width, front) = (Between(design.Width, t) * RimRadius / 2, xOf(Between(design.Depth, t)));
                    var bevel = Math.Min(width * 0.35f, 0.012f);
                    var ridge = Math.Min(width * 0.3f, 0.012f);
                    var back = front + design.Thick * RimRadius * 1.4f;
                    Vector3 At(float x, float across) => outwards * radius + side * across + Vector3.UnitX * x;
                    var flat = -Vector3.UnitX;
                    rows[i] =
                    [
                        patch.Add(At(back, -width), -side), patch.Add(At(front + bevel, -width), -side),
                        patch.Add(At(front + bevel, -width), Vector3.Normalize(-side + flat)),
                        patch.Add(At(front, -width + bevel), Vector3.Normalize(-side * 0.7f + flat)),
                        patch.Add(At(front, width - bevel), Vector3.Normalize(side * 0.7f + flat)),
                        patch.Add(At(front + bevel, width), Vector3.Normalize(side + flat)),
                        patch.Add(At(front + bevel, width), side), patch.Add(At(back, width), side),
                    ];
                    faceRows[i] =
                    [
                        faces.Add(At(front, -width + bevel), Vector3.Normalize(-side * 0.35f + flat)),
                        faces.Add(At(front - ridge, 0), Vector3.Normalize(-side * 0.25f + flat)),
                        faces.Add(At(front - ridge, 0), Vector3.Normalize(side * 0.25f + flat)),
                        faces.Add(At(front, width - bevel), Vector3.Normalize(side * 0.35f + flat)),
                    ];
                    if (i == 0) continue;
                    for (var k = 0; k < 8; k += 2) patch.Quad(rows[i - 1][k], rows[i - 1][k + 1], rows[i][k + 1], rows[i][k]);
                    for (var k = 0; k < 4; k += 2) faces.Quad(faceRows[i - 1][k], faceRows[i - 1][k + 1], faceRows[i][k + 1], faceRows[i][k]);
                }
            }
        }
        return (patch.Wound(), faces.Wound());
    }

    private static void Wires(Solid rim, RimDesign design, Func<float, float> xOf)
    {
        for (var i = 0; i < design.Wires; i++)
        {
            var turn = i * MathF.Tau / design.Wires;
            var lean = (i % 2 == 0 ? 1 : -1) * 0.35f;
            var (near, far) = (i % 4 < 2 ? design.Depth[0] : design.Depth[0] + 0.25f, design.Depth[^1]);
            rim.Add(Forms.Tube([Place(turn + lean, design.Hub * 0.9f, near), Place(turn, 0.96f - design.Lip, far)], 0.0035f, 3), Swatch.Chrome);
        }

        Vector3 Place(float angle, float radius, float depth) => new(xOf(depth), MathF.Cos(angle) * radius * RimRadius, MathF.Sin(angle) * radius * RimRadius);
    }

    /// <summary>The value at a share of the way from the first of some values, which are evenly spread, to the last.</summary>
    private static float Between(float[] values, float t)
    {
        var at = t * (values.Length - 1);
        var index = Math.Min((int)at, values.Length - 2);
        return Maths.Lerp(values[index], values[index + 1], at - index);
    }

    /// <summary>A tyre of one of four kinds for a rim of one of four sizes.</summary>
    /// <param name="step">The size: 0 for the largest rim, which leaves the lowest side wall, to 3 for the smallest.</param>
    /// <param name="far">For a wheel seen from a distance: with fewer corners, and without grooves.</param>
    public static Solid Tyre(TyreKind kind, int step, bool far = false)
    {
        var tyre = new Solid();
        var layout = Layout.Wheel(TyreRadius);
        var hole = RimRadius * RimSizes[Math.Clamp(step, 0, 3)] * 0.985f;
        var (r, wallHeight) = (TyreRadius, TyreRadius - hole);
        // A stretched tyre leans in towards its tread; one for rough ground stands square.
        var crown = kind switch { TyreKind.Common => 0.86f, TyreKind.Razvarki => 0.66f, _ => 0.94f } * Half;
        var belly = kind == TyreKind.Razvarki ? 0.94f * Half : 1.02f * Half;
        var lugs = kind switch { TyreKind.Offroad => 22, TyreKind.Bigfoot => 16, _ => 0 };
        var grooveDepth = lugs > 0 ? 0.022f : 0.007f;
        var tread = r - (lugs > 0 ? grooveDepth : 0);
        // A bead that guards the rim, a belly, and a shoulder that rounds off into the tread.
        List<Vector2> inner = [new((belly + crown) / 2 + 0.006f, r - 0.22f * wallHeight), new(belly, hole + 0.3f * wallHeight), new(0.9f * Half, hole)];
        List<Vector2> wall = far
            ? [.. inner.AsEnumerable().Reverse().Select(point => point with { X = -point.X })]
            : [new(-0.9f * Half, hole), new(-belly - 0.012f, hole + 0.07f * wallHeight), new(-belly - 0.012f, hole + 0.15f * wallHeight), new(-belly, hole + 0.2f * wallHeight),
                new(-belly, hole + 0.42f * wallHeight), new(-(belly + crown) / 2 - 0.006f, r - 0.2f * wallHeight)];
        var shoulder = r - 0.05f * wallHeight - (lugs > 0 ? grooveDepth : 0);
        List<Vector2> profile = [.. wall, new(-crown, shoulder), new(-crown + 0.03f, tread)];
        if (lugs == 0 && !far)
            foreach (var groove in (ReadOnlySpan<float>)[-0.42f, 0, 0.42f])
                profile.AddRange([new(groove * crown - 0.013f, r), new(groove * crown, r - grooveDepth * 1.4f), new(groove * crown + 0.013f, r)]);
        profile.AddRange([new(crown - 0.03f, tread), new(crown, shoulder), .. inner]);
        tyre.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX, [.. profile], far ? 14 : 32), Finish.Paint, layout);
        // Black walls look alike from the side: a red line beside the rim tells those for drifting, and leaves room for the lettering.
        if (kind == TyreKind.Razvarki)
            tyre.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX,
                [new(-0.9f * Half, hole), new(-belly - 0.015f, hole + 0.001f), new(-belly - 0.015f, hole + 0.006f), new(-belly, hole + 0.007f)], far ? 14 : 32),
                Swatch.Red);

        for (var i = 0; i < lugs && !far; i++)
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var angle = (i + (side > 0 ? 0.5f : 0)) * 360f / lugs;
                var turn = Maths.AxisAngle(Vector3.UnitX, angle);
                var length = kind == TyreKind.Bigfoot ? 1.15f : 0.8f;
                var place = Vector3.Transform(new Vector3(side * crown * (1.04f - length / 2), r - grooveDepth * 0.6f, 0), turn);
                var lean = Maths.AxisAngle(Vector3.UnitY, side * (kind == TyreKind.Bigfoot ? 24 : 12));
                tyre.Add(Forms.Box(place, new Vector3(crown * length, grooveDepth * 1.4f, r * MathF.Tau / lugs * 0.52f), 0.004f, 0, turn * lean), Finish.Paint,
                    layout);
            }
        }
        return tyre;
    }
}
