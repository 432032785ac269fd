using Orvo.Workshop.Carmaking.Shaping;
using Orvo.Workshop.Partymaking;

namespace Orvo.Workshop.Shopmaking;

/// <summary>A present that is recognised from afar: light paper, a broad ribbon, and a large bow.</summary>
internal static class GiftShapes
{
    private const float Side = 1.1f, Height = 0.78f, Wall = 0.03f, Ribbon = 0.17f;
    private const float LidSide = Side + 0.09f, LidHeight = 0.2f;
    private const string Paper = "#F2ECE0", Inner = "#C9BFAE", Silk = "#FF6A12", Knot = "#D9500A";

    public static Mesh? Make(string name) => (name switch { "Box" => Box(), "Lid" => Lid(Paper, Silk, Knot), _ => null })?.ToMesh(name);

    /// <summary>A present that cannot be opened: a single piece that stands on the ground.</summary>
    public static Casting Closed(string paper, string silk, string knot) => Lid(paper, silk, knot).Moved(new(0, Height - 0.06f, 0))
        .Paint(paper, Forms.Box(new(0, Height / 2, 0), new(Side, Height, Side), 0.02f, 2))
        .Paint(silk, Forms.Box(new(0, Height / 2, 0), new(Ribbon, Height, Side + 0.012f), 0.004f), Forms.Box(new(0, Height / 2, 0), new(Side + 0.012f, Height, Ribbon), 0.004f));

    private static Casting Box()
    {
        var box = new Casting().Paint(Inner, Forms.Box(new(0, Wall, 0), new(Side - Wall, Wall, Side - Wall)));
        foreach (var (x, z) in Ways)
        {
            var (middle, isWide) = (new Vector3(x, 0, z) * (Side / 2 - Wall / 2), x == 0);
            box.Paint(Paper, Forms.Box(middle with { Y = Height / 2 }, new(isWide ? Side : Wall, Height, isWide ? Wall : Side), 0.012f, 2))
                .Paint(Silk, Forms.Box(new Vector3(x, 0, z) * (Side / 2 + 0.004f) + new Vector3(0, Height / 2, 0),
                    new(isWide ? Ribbon : 0.012f, Height, isWide ? 0.012f : Ribbon), 0.004f));
        }
        return box;
    }

    /// <summary>The lid, which stands on its own rim.</summary>
    private static Casting Lid(string paper, string silk, string knot)
    {
        var lid = new Casting().Paint(paper, Forms.Box(new(0, LidHeight / 2, 0), new(LidSide, LidHeight, LidSide), 0.018f, 3))
            .Paint(silk,
                Forms.Box(new(0, LidHeight / 2 + 0.003f, 0), new(Ribbon, LidHeight + 0.012f, LidSide + 0.014f), 0.006f),
                Forms.Box(new(0, LidHeight / 2 + 0.003f, 0), new(LidSide + 0.014f, LidHeight + 0.012f, Ribbon), 0.006f))
            .Paint(knot, Forms.Pebble(new(0, LidHeight + 0.07f, 0), new(0.17f, 0.12f, 0.15f), 2.2f, 0, 16, 8));
        foreach (var turn in (ReadOnlySpan<float>)[25, 155, 205, 335]) lid.Paint(silk, Loop(turn));
        foreach (var turn in (ReadOnlySpan<float>)[70, 110]) lid.Paint(silk, End(turn));
        return lid;
    }

    private static readonly (int X, int Z)[] Ways = [(1, 0), (-1, 0), (0, 1), (0, -1)];

    /// <summary>One loop of the bow: out, round, and back to the knot.</summary>
    private static Patch Loop(float degrees)
    {
        const int Steps = 22;
        return Band(degrees, Steps, static t => (0.46f * MathF.Sin(t * MathF.PI), 0.05f + 0.17f * MathF.Sin(t * MathF.PI) + 0.15f * MathF.Sin(t * MathF.Tau)), 0.15f);
    }

    /// <summary>A loose end of the ribbon, which hangs out of the knot.</summary>
    private static Patch End(float degrees) => Band(degrees, 10, static t => (0.52f * t, 0.05f + 0.09f * MathF.Sin(t * MathF.PI * 1.3f)), 0.13f);

    /// <summary>A piece of ribbon that begins at the knot.</summary>
    /// <param name="degrees">The direction in which it lies, seen from above.</param>
    /// <param name="way">The line of the band: how far out and how high it is at a share of its length.</param>
    private static Patch Band(float degrees, int steps, Func<float, (float Out, float Up)> way, float width)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        var (away, side) = (new Vector3(cos, 0, sin), new Vector3(-sin, 0, cos));
        var path = new List<(Vector3, Vector3, Vector3)>();
        for (var i = 0; i <= steps; i++)
        {
            var along = Vector3.Normalize(At((i + 0.1f) / steps) - At((i - 0.1f) / steps));
            path.Add((At((float)i / steps), Vector3.Normalize(Vector3.Cross(along, side)), side));
        }
        const float Thick = 0.006f;
        return Forms.Strip(path, [new(-Thick, -width / 2), new(-Thick, width / 2), new(Thick, width / 2), new(Thick, -width / 2), new(-Thick, -width / 2)]);

        Vector3 At(float t)
        {
            var (far, up) = way(t);
            return away * far + new Vector3(0, LidHeight + up, 0);
        }
    }
}
