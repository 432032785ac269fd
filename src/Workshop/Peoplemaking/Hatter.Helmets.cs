using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Helmets: a hard shell, a window in a rubber seal, and what is screwed to it.</summary>
internal sealed partial class Hatter
{
    private Lump Dome => Egg(new(0, 0.021f, -0.008f), new(0.113f, 0.115f, 0.134f), 0.05f);

    /// <summary>A helmet that is closed all round, with a bar in front of the chin and a window in front of the eyes.</summary>
    private Sheet RacingHelmet()
    {
        var shape = new Field([Dome, Tube(new(0, -0.045f, 0.022f), new(0, -0.102f, 0.038f), new(0.097f, 0.108f), new(0.077f, 0.089f), 0.045f),
            // The chin bar has an edge, and the back a small spoiler.
            Tube(new(0.002f, -0.084f, 0.108f), new(0.05f, -0.08f, 0.084f), new(0.019f, 0.019f), new(0.014f, 0.016f), 0.03f),
            Tube(new(0, 0.072f, -0.116f), new(0.044f, 0.066f, -0.1f), new(0.009f, 0.018f), new(0.006f, 0.012f), 0.016f)]);
        var window = Stencil.Oval(0, 0.006f, 0.099f, 0.037f, 0, 3.6f);
        var shell = Glazed(shape, window, static at => at.Y + 0.13f - 0.13f * Math.Clamp(0.05f - at.Z, 0, 0.17f));
        // Air comes in over the brow and below the mouth.
        foreach (var vent in Both(Stencil.Oval(0.034f, -0.078f, 0.0165f, 0.0052f, 8, 3)).Concat(Both(Stencil.Oval(0.04f, 0.077f, 0.0125f, 0.0042f, -14, 3))))
            shell.Add(Patch(shape, vent, new Dye(Shell, 3), 0.0012f));
        foreach (var side in new[] { 1, -1 })
        {
            var bolt = Roll(shape, new(side * 0.1085f, 0.008f));
            shell.Add(Knob(bolt, shape.Normal(bolt), 0.0145f * Size, 0.0055f * Size, new Dye(Shell, 3)))
                .Add(Knob(bolt + shape.Normal(bolt) * 0.005f * Size, shape.Normal(bolt), 0.006f * Size, 0.002f * Size, new Dye(Shell, 1)));
        }
        return shell.On("Head");
    }

    /// <summary>A helmet that is open below the nose, with a strap round the chin.</summary>
    private Sheet OpenHelmet()
    {
        var shape = new Field([Dome, Tube(new(0, -0.035f, -0.004f), new(0, -0.082f, 0), new(0.102f, 0.112f), new(0.09f, 0.1f), 0.045f)]);
        var opening = Stencil.Oval(0, -0.052f, 0.084f, 0.098f, 0, 3.4f);
        var shell = Glazed(shape, opening, static at => at.Y + 0.094f, low: -0.04f);
        Vector3[] strap = [new(0.083f, -0.07f, 0.012f), new(0.062f, -0.1f, 0.032f), new(0.026f, -0.1255f, 0.052f), new(0, -0.1285f, 0.057f)];
        var band = Strand.Make([.. strap.Select(World)], [.. strap.Select(_ => 0.0075f * Size)], 0.2f,
            at => Vector3.Normalize(at - World(new(0, -0.06f, 0.02f)))).Dye(new Dye(Shell, 3));
        return shell.Add(band).Add(band.Mirrored()).On("Head");
    }

    /// <summary>A shell with an opening, a seal round it, and glass in it.</summary>
    /// <param name="end">Positive above the helmet's lower edge.</param>
    /// <param name="low">The height at which the glass ends below.</param>
    private Sheet Glazed(Field shape, Vector2[] window, Func<Vector3, float> end, float low = -1)
    {
        float Inside(Vector3 at) => Local(at).Z > 0.005f ? Stencil.Within(Unroll(at), window) : -0.02f;
        var shell = Skinner.Draw(shape, Around(0.24f), 0.0052f * Size).Dye(new Dye(Shell)).Cut(at => end(Local(at)));
        var glass = new Sheet().Add(shell).Cut(at => Math.Min(Inside(at) + 0.003f, Local(at).Y - low)).Dye(new Dye(Clear))
            .Move((at, normal) => at - normal * 0.0035f);
        shell.Cut(at => -Inside(at)).Paint(at => 0.019f - MathF.Abs(Local(at).X), new Dye(Shell, 1)).Hem(0.014f * Size, Shell);
        // An opening that goes on below the shell has no lower edge.
        Vector2[] edge = [.. window.Where(at => end(Local(Roll(shape, at))) > 0)];
        return shell.Add(Edging(shape, edge, -0.0008f, 0.0034f, new Dye(Shell, 3), isOpen: edge.Length < window.Length)).Add(glass);
    }

    // A ring of light over the head, on a thin stem.
    private Sheet Halo()
    {
        const int Parts = 32;
        var (middle, tilt) = (World(new(0, 0.172f, -0.022f)), Maths.FromAngles(-12, 0, 0));
        Vector3[] ring = [.. Enumerable.Range(0, Parts + 1).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Parts);
            return middle + Vector3.Transform(new Vector3(sin, 0, cos) * 0.068f * Size, tilt);
        })];
        var halo = Strand.Make(ring, [.. ring.Select(_ => 0.0062f * Size)], 1, static _ => Vector3.UnitY, 8).Dye(new Dye(Shell, 2));
        var back = ring[Parts / 2];
        return halo.Add(Strand.Make([back, Vector3.Lerp(back, World(new(0, 0.09f, -0.125f)), 0.6f), World(new(0, 0.085f, -0.11f))],
            [0.003f * Size, 0.003f * Size, 0.003f * Size], 1, static _ => Vector3.UnitX).Dye(new Dye(Shell, 2))).On("Head");
    }
}
