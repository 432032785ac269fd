using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>The bumpers, sills and roofs that a car for the road can have instead of its stock ones, from variant 1 on.</summary>
internal sealed partial class BodyShop
{
    private void StreetExtras()
    {
        var black = variant == 3 ? Swatch.Carbon : Swatch.Plastic;
        var (front, rear) = (BumperEnd(front: true), BumperEnd(front: false));
        var lip = 0.02f + 0.018f * variant;
        // The first variant has a lip of brushed metal all round: a black one would not show on a black bumper. A tail that slopes inwards
        // has no room for it so low, and gets a line of metal over its diffuser instead.
        var foot = BumperPath(front: false, rear.Low + 0.03f, 0.03f);
        var isDrawnIn = foot.Count < BumperPoints;
        if (variant == 1)
            foreach (var isFront in new[] { true, false })
            {
                var edge = isFront ? BumperPath(front: true, front.Low + 0.03f, 0.03f) : foot;
                if (edge.Count < 2 || !isFront && isDrawnIn) continue;
                this[isFront ? Slot.Front : Slot.Rear].Add(Forms.Strip(edge,
                    [new(-0.03f, 0.01f), new(lip, 0.006f), new(lip + 0.004f, -0.008f), new(-0.03f, -0.014f), new(-0.03f, 0.01f)]), Swatch.Silver);
            }
        else
        {
            // Where the bumper bar would hide the lip, the lip moves out to the bar.
            var (bar, under) = (design.Trim.BumperSize * BarDepth, design.Trim.BumperHeight - design.Trim.BumperSize / 2 - front.Low);
            var (ahead, down) = HasBar(front: true) && under < 0.05f ? (bar - lip * 0.6f, under - 0.03f) : (0, 0);
            this[Slot.Front].Add(Forms.Strip(BumperPath(front: true, front.Low + 0.022f, 0.03f), [new(-0.03f, down + 0.012f), new(ahead + lip, down + 0.004f),
                new(ahead + lip, down - 0.008f), new(-0.03f, down - 0.012f)]), black);
        }
        if (variant == 3 && IsDeep(front))
        {
            // Small wings round the corners press the nose down.
            for (var i = 0; i < 2; i++)
                if (CornerLine(front, 0.4f + 0.22f * i) is { Count: > 2 } blade)
                    this[Slot.Front].Add(
                        Forms.Strip(blade, [new(-0.02f, 0.004f), new(0.048f, 0.004f), new(0.048f, -0.002f), new(-0.02f, -0.006f)]).Both(), black);
        }
        else if (variant == 3 && NoseFlap is null)
        {
            var top = design.Trim.BumperHeight + design.Trim.BumperSize / 2;
            if (body.Find(View.Wrap, new Vector2(front.Middle - 0.01f, design.Trim.BumperHeight)) is { } nose)
                SpotLamps(Slot.Front, new Vector3(0.22f, top + 0.09f, nose.Place.Z + 0.085f), 0.075f, 0.02f);
        }
        if (variant == 1 && isDrawnIn && design.Trim.Diffuser is [var diffuserHalf, var from, var to, var stockFins])
        {
            Diffuser(diffuserHalf, from, to, (int)stockFins);
            this[Slot.Rear].Add(Moulding(Across(body, to + 0.008f, diffuserHalf), 0.027f, 0.014f, -0.004f), Swatch.Silver);
        }
        if (variant > 1 && !IsDeep(rear))
            Diffuser(Math.Max(0.3f, design.Trim.Exhausts.Min(static pipe => pipe[0]) - 0.1f), rear.Low - 0.07f, rear.Low + 0.04f, fins: variant);
        // Upright fins below a deep bumper.
        var fins = variant > 1 && detail.Fine && IsDeep(rear) ? variant + 1 : 0;
        for (var i = 0; i < fins; i++)
        {
            var x = 0.09f + 0.13f * i;
            if (body.Find(View.Wrap, new Vector2(rear.Middle + (rear.Middle < 0 ? x : -x), rear.Low + 0.06f)) is not { } skin) continue;
            this[Slot.Rear].Add(Forms.Plate(skin.Place, -Vector3.UnitZ, Vector3.UnitY,
                [new(-0.1f, -0.09f), new(0.02f, -0.07f), new(0.045f, 0.02f), new(0, 0.07f), new(-0.1f, 0.07f)], 0.008f).Both(),
                variant == 3 ? Swatch.Steel : black);
        }

        // The rain light of racing cars.
        if (variant == 3 && OnTail(body, 0, rear.Low + (IsDeep(rear) ? 0.075f : 0.02f)) is { } low)
            this[Slot.Rear].Add(Forms.Box(low.Place - new Vector3(0, 0, 0.015f), new Vector3(0.12f, 0.06f, 0.05f), 0.008f), Swatch.BrakeLight);

        var skirt = Skirt(0.03f);
        if (variant == 1) this[Slot.Sides]
            .Add(Forms.Strip(skirt, [new(-0.03f, 0.06f), new(0.022f, 0.02f), new(0.03f, -0.03f), new(-0.05f, -0.035f)]).Both(), Finish.Paint);
        // A black board as high as a hand, over the sill: further down it would be lost in the car's own shade.
        else this[Slot.Sides].Add(Forms.Strip(skirt, [new(-0.03f, 0.09f), new(0.036f, 0.086f), new(0.052f, 0.074f), new(0.06f, -0.02f), new(0.05f, -0.032f),
            new(-0.05f, -0.035f)]).Both(), black);
        // The board's edge is bare metal or racing red, because black on black would not show.
        if (variant == 2)
            this[Slot.Sides].Add(Forms.Strip(skirt,
                [new(0.04f, -0.016f), new(0.062f, -0.016f), new(0.064f, -0.032f), new(0.04f, -0.034f), new(0.04f, -0.016f)]).Both(), Swatch.Silver);
        else if (variant == 3)
        {
            // A shelf along its foot keeps the air under the car.
            this[Slot.Sides].Add(Forms.Strip(skirt, [new(0.03f, -0.008f), new(0.1f, -0.016f), new(0.1f, -0.034f), new(0.03f, -0.034f)]).Both(), black);
            this[Slot.Sides].Add(Forms.Strip(skirt,
                [new(0.094f, -0.006f), new(0.108f, -0.006f), new(0.112f, -0.04f), new(0.094f, -0.042f), new(0.094f, -0.006f)]).Both(), Swatch.Caliper);
        }
        if (variant == 3 && skirt.Count > 0)
            this[Slot.Sides].Add(Forms.Plate(skirt[^1].Place + new Vector3(0.05f, 0.03f, 0.08f), -Vector3.UnitZ, Vector3.UnitY,
                [new(-0.12f, -0.04f), new(0.08f, -0.04f), new(0.08f, 0.08f), new(0.04f, 0.08f)], 0.006f).Both(), black);

        if (design.Seams.Roof is not [var roofFront, var roofRear, var half]) return;
        var roof = this[Slot.Roof];
        if (variant == 1)
        {
            // A glass panel just above the roof.
            var panel = new Patch();
            const int steps = 4;
            for (var i = 0; i <= steps; i++)
            {
                for (var j = 0; j <= steps; j++)
                {
                    var (x, z) = (half * 0.82f * (i / (steps / 2f) - 1),
                        Maths.Lerp(roofFront - 0.06f, Maths.Lerp(roofFront, roofRear, 0.62f), j / (float)steps));
                    panel.Add(new Vector3(x, cabinShell.Height(x, z) + 0.007f, z), Vector3.UnitY);
                    if (i > 0 && j > 0) panel.Quad(panel.Places.Count - 1, panel.Places.Count - 2, panel.Places.Count - 3 - steps,
                        panel.Places.Count - 2 - steps);
                }
            }
            roof.Add(panel.Wound(), Swatch.Screen);
        }
        else if (variant == 2)
        {
            Scoop(Slot.Roof, cabinShell, roofFront - 0.05f, length: 0.42f, half: 0.17f, height: 0.062f);
        }
    }

    /// <summary>A line around the right corner of an end, which sinks a little on its way from the wheel.</summary>
    private List<(Vector3 Place, Vector3 Out, Vector3 Up)> CornerLine(End end, float up)
    {
        var line = new List<(Vector3, Vector3, Vector3)>();
        for (var i = 0; i <= 5; i++)
        {
            var at = end.At(0.92f - 0.045f * i, up - 0.03f * i);
            if (body.Find(View.Wrap, new Vector2(at[0], at[1])) is not { } skin) continue;
            line.Add((skin.Place, Vector3.Normalize(skin.Normal with { Y = 0 }), Vector3.UnitY));
        }
        return line;
    }
}
