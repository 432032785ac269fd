using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Caps: a crown sewn from panels round a button, and a peak.</summary>
internal sealed partial class Hatter
{
    /// <summary>How many corners the crown has round the head, and from its rim to the button.</summary>
    private const int Columns = 72, Rows = 13;

    /// <summary>Degrees from the middle of the peak to its corners.</summary>
    private const float PeakCorner = 63;

    /// <summary>How far the crown lies off the head, over short hair.</summary>
    private const float Room = 0.0068f;

    public Sheet Cap(CapDesign design)
    {
        var cap = new Sheet();
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                var heading = column * 360f / Columns;
                var place = Crown(design, heading, row / (Rows - 1f));
                cap.Add(place, Vector3.UnitY, grain: new Vector2(1 + Local(place).Y - Rim(heading + Turn(design)), FromSeam(design, heading) * 0.0015f));
            }
        for (var row = 0; row + 1 < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                var (a, b) = (row * Columns + column, row * Columns + (column + 1) % Columns);
                var isFront = MathF.Abs(Maths.DeltaAngle((column + 0.5f) * 360f / Columns, 0)) < 60;
                var dye = new Dye(Cloth, (byte)(isFront ? design.Front - 1 : 0));
                cap.Add(a, b, b + Columns, dye);
                cap.Add(a, b + Columns, a + Columns, dye);
            }
        cap.Round(50);
        // The strap at the back, and the opening over it.
        if (design.Strap > 0)
            cap.Paint(at => Math.Min(0.0115f - Behind(design, at).Y, 0.036f - MathF.Abs(Behind(design, at).X)), new Dye(Cloth, (byte)(design.Strap - 1)))
                .Cut(at =>
                {
                    var place = Behind(design, at);
                    return Math.Max((new Vector2(place.X / 0.032f, (place.Y - 0.012f) / 0.03f).Length() - 1) * 0.03f, 0.012f - place.Y);
                });
        var top = World(new(0, design.High / 1000 - 0.001f, Seat.Z));
        cap.Hem(0.0045f * Size, where: at => Vector3.Distance(at, top) > 0.02f);
        cap.Add(Knob(top, Vector3.UnitY, 0.0095f * Size, 0.005f * Size, new Dye(Cloth, (byte)(design.Trim - 1))));
        return cap.Add(Peak(design)).On("Head").Keep();
    }

    private static float Turn(CapDesign design) => design.Backwards ? 180 : 0;

    // The height of the rim, which is lower at the nape and over the ears than at the brow.
    private static float Rim(float around) => 0.0285f + 0.0245f * MathF.Cos(around * Maths.ToRadians);

    // Degrees to the nearest seam. With an odd number of panels, one broad panel is in front.
    private static float FromSeam(CapDesign design, float heading)
    {
        var wide = 360f / (design.Panels + design.Panels % 2);
        var off = MathF.Abs(Maths.DeltaAngle(heading, 0));
        return design.Panels % 2 == 1 && off < wide ? wide - off : MathF.Abs(Maths.Repeat(off + wide / 2, wide) - wide / 2);
    }

    /// <summary>A place on the crown.</summary>
    /// <param name="heading">Degrees round the head from the middle of the peak.</param>
    /// <param name="up">0 at the rim, 1 beside the button.</param>
    private Vector3 Crown(CapDesign design, float heading, float up)
    {
        var (sin, cos) = MathF.SinCos((heading + Turn(design)) * Maths.ToRadians);
        var (way, rim) = (new Vector3(sin, 0, cos), Rim(heading + Turn(design)));
        var from = World(new(0, rim, Seat.Z));
        var reach = Vector3.Distance(from, Outwards(Skull, from, way, Room * Size)) / Size;
        // The front stands up stiffly; the back is as round as the head.
        var front = Maths.DeltaAngle(heading, 0) / 52;
        var power = 2 / (2.15f + design.Stiff * MathF.Exp(-front * front));
        var (high, wide) = MathF.SinCos(up * 85 * Maths.ToRadians);
        (high, wide) = (MathF.Pow(high, power), MathF.Pow(wide, power));
        var place = new Vector3(0, Maths.LerpFree(rim, design.High / 1000, high), Seat.Z) + way * (reach * wide);
        // A full crown hangs over its band, most of all in front.
        var full = design.Full / 1000 * (1 + 0.35f * MathF.Cos(heading * Maths.ToRadians)) * Maths.Smooth((high - 0.06f) / 0.3f)
            * Maths.Smooth((1 - high) / 0.5f);
        place += way * full;
        // Panels are a little round between their seams.
        var seam = 1 - Maths.Smooth(FromSeam(design, heading) / 9);
        place -= (way * wide + Vector3.UnitY * high) * (0.0024f * seam * Maths.Smooth(up / 0.2f) * Maths.Smooth((1 - up) / 0.15f));
        var at = World(place);
        var clearance = Skull.Distance(at) - (Room - 0.001f) * Size;
        return clearance < 0 ? at - Skull.Normal(at) * clearance : at;
    }

    // A place at the cap's back: metres aside from its middle, and above the rim.
    private Vector2 Behind(CapDesign design, Vector3 at)
    {
        var place = Local(at);
        var around = MathF.Atan2(place.X, place.Z - Seat.Z) / Maths.ToRadians;
        return new Vector2(Maths.DeltaAngle(around, 180 - Turn(design)) * 0.0016f, place.Y - Rim(around));
    }

    // The peak begins at the rim, hangs down at its sides, and has a thick round edge.
    private Sheet Peak(CapDesign design)
    {
        const int Sides = 26, Rings = 6;
        var peak = new Sheet();
        var (ahead, edge) = (design.Backwards ? -1 : 1, new Vector3[Sides + 1]);
        for (var ring = 0; ring <= Rings; ring++)
            for (var side = 0; side <= Sides; side++)
            {
                var (share, t) = (2f * side / Sides - 1, ring / (float)Rings);
                var root = Local(Crown(design, share * PeakCorner, 0));
                var reach = design.Peak / 1000 * MathF.Pow(1 - MathF.Pow(MathF.Abs(share), 2.5f), 0.8f);
                // The peak is wider than the head and has round corners.
                var place = root + new Vector3(root.X * 0.09f * t * reach / (design.Peak / 1000), 0, ahead * (reach * t - 0.002f));
                place.Y += 0.0015f - reach * 0.34f * t
                    - design.Curve / 1000 * MathF.Pow(root.X / 0.07f, 2) * (1 - (1 - t) * (1 - t)) * Maths.Smooth(reach / 0.03f);
                edge[side] = World(place);
                peak.Add(edge[side], Vector3.UnitY, grain: new Vector2(1 + reach * (1 - t) + 0.004f, 0.02f));
            }
        for (var ring = 0; ring < Rings; ring++)
            for (var side = 0; side < Sides; side++)
            {
                var (a, b) = (ring * (Sides + 1) + side, (ring + 1) * (Sides + 1) + side);
                peak.Add(a, b, b + 1, new Dye(Cloth, (byte)(design.PeakColor - 1)));
                peak.Add(a, b + 1, a + 1, new Dye(Cloth, (byte)(design.PeakColor - 1)));
            }
        var thick = 0.0017f * Size;
        peak.Round(60).Line(2 * thick * 0.9f);
        return peak.Add(Strand.Make([.. edge.Select(at => at - Vector3.UnitY * thick * 0.9f)], [.. edge.Select(_ => thick)], 1, static _ => Vector3.UnitY)
            .Dye(new Dye(Cloth, (byte)(design.PeakColor - 1))));
    }

    /// <summary>A button, a bolt, a dot.</summary>
    private static Sheet Knob(Vector3 at, Vector3 normal, float radius, float high, Dye dye)
    {
        const int Sides = 14;
        var knob = new Sheet();
        var right = Vector3.Normalize(Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitZ));
        var fore = Vector3.Cross(normal, right);
        knob.Add(at + normal * high, normal);
        foreach (var (wide, up, slope) in new[] { (0.72f, 0.78f, 0.6f), (1f, 0, 2.5f) })
            for (var side = 0; side < Sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
                var outwards = right * cos + fore * sin;
                knob.Add(at + outwards * (radius * wide) + normal * (high * up), Vector3.Normalize(normal + outwards * (slope * Math.Min(high / radius, 1))));
            }
        for (var side = 0; side < Sides; side++)
        {
            var (a, b) = (1 + side, 1 + (side + 1) % Sides);
            knob.Add(0, a, b, dye);
            knob.Add(a, a + Sides, b + Sides, dye);
            knob.Add(a, b + Sides, b, dye);
        }
        return knob;
    }
}
