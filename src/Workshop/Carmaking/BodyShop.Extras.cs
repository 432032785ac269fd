using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What makes the other parts of each slot differ from the stock ones. Their edges stay the same, so every choice fits every other.</summary>
internal sealed partial class BodyShop
{
    /// <summary>One end of the car in the rolled-off drawing: its middle, its wheel arch, the edges of its bumper.</summary>
    private readonly record struct End(float Middle, float Arch, float Low, float High)
    {
        public float[] At(float across, float up) => [Middle + (Arch - Middle) * across, Low + (High - Low) * up];
    }

    private End BumperEnd(bool front)
    {
        var (z, _, radius, _) = design.Wheels.Axle(front);
        var (side, end) = front ? (1, design.Body.Front) : (-1, design.Body.Rear);
        var middle = end + side * design.Body.Width[end];
        var edge = front ? design.Seams.FrontBumper : design.Seams.RearBumper;
        var low = design.Body.Lines[0].Y[middle];
        return new End(middle, z + side * (radius + design.Wheels.Gap), low, edge.Length > 0 ? edge[^1][1] : low + 0.2f);
    }

    // A raised or lowered middle of the bonnet is part of the shell itself and fades out before the seam.
    private static ShellDesign WithHood(CarDesign design, int variant)
    {
        if (variant is not (1 or 3) || HoodBox(design) is not { } hood) return design.Body;
        var panel = design.Areas.First(area => area.Panel == Slot.Hood && area.View == View.Top);
        var dome = new Dome
        {
            From = hood.Rear + 0.06f * (hood.Front - hood.Rear),
            To = hood.Front - 0.1f * (hood.Front - hood.Rear),
            Half = hood.Half * (variant == 1 ? 0.62f : 0.42f),
            Height = variant == 1 ? 0.035f : 0.05f,
            Hard = 0.35f,
            // The drawing's half reaches over the middle, where there is no edge.
            Within = Outline.Rounded([.. panel.Points.Select(point => new[] { point[0] < 0 ? -1 : point[0], point[1] })], panel.Round),
            Around = [.. design.Areas.Where(area => area.View == View.Top && area.Panel == Slot.HeadLights).Select(area => Outline.Rounded(area.Points, 0))],
        };
        return design.Body with { Domes = [.. design.Body.Domes, dome] };
    }

    /// <summary>A van has no bonnet but a flap under its windscreen.</summary>
    private Area? NoseFlap => design.Areas.FirstOrDefault(area => area.Panel == Slot.Hood && area.View == View.Wrap);

    // What can be seen of the bonnet before the windscreen.
    private static (float Front, float Rear, float Half)? HoodBox(CarDesign design)
    {
        var hood = design.Areas.FirstOrDefault(area => area.Panel == Slot.Hood && area.View == View.Top);
        if (hood is null) return null;
        var (front, rear) = (hood.Points.Max(point => point[1]), Math.Max(hood.Points.Min(point => point[1]), design.Cabin.Front + 0.02f));
        return front - rear < 0.35f ? null : (front, rear, hood.Points.Max(point => point[0]));
    }

    // Other bumpers have openings of their own instead of the stock ones.
    private IEnumerable<Area> Openings()
    {
        var (front, rear) = (BumperEnd(true), BumperEnd(false));
        var newFront = variant >= 2 && !design.Trim.Rugged && IsDeep(front);
        // An opening in the tail stays whole above the panel that the others have there; the last one's takes it in.
        var tail = design.Areas
            .Where(area => area.Look == Look.Grille && IsIn(rear, area) && area.Points.Min(static point => point[0]) < rear.Middle).ToList();
        foreach (var area in design.Areas)
            if (!(newFront && area.Look is Look.Grille or Look.Black or Look.Chrome && IsIn(front, area)) && !(variant == 3 && tail.Contains(area)))
                yield return area;
        if (newFront && variant == 2)
        {
            yield return new Area
            {
                View = View.Wrap,
                Look = Look.Grille,
                Lying = 0.045f,
                Round = 0.04f,
                Points = [front.At(0.46f, 0.16f), front.At(0.38f, 0.74f), front.At(-0.3f, 0.74f), front.At(-0.3f, 0.16f)]
            };
            yield return new Area
            {
                View = View.Wrap,
                Look = Look.Grille,
                Round = 0.03f,
                Points = [front.At(0.54f, 0.2f), front.At(0.5f, 0.56f), front.At(0.76f, 0.74f), front.At(0.80f, 0.34f)]
            };
        }
        if (newFront && variant == 3)
        {
            yield return new Area
            {
                View = View.Wrap,
                Look = Look.Grille,
                Lying = 0.03f,
                Standing = 0.03f,
                Round = 0.05f,
                Points = [front.At(0.62f, 0.1f), front.At(0.72f, 0.5f), front.At(0.56f, 0.84f), front.At(-0.3f, 0.84f), front.At(-0.3f, 0.1f)]
            };
        }
        if (variant > 0 && !design.Trim.Rugged && IsDeep(rear))
        {
            var high = rear.At(0, 0.3f + 0.14f * variant)[1];
            if (tail.Count > 0)
                high = variant == 3 ? tail.Max(static area => area.Points.Max(static point => point[1]))
                    : Math.Min(high, tail.Min(static area => area.Points.Min(static point => point[1])) - 0.03f);
            yield return new Area
            {
                View = View.Wrap,
                Look = Look.Black,
                Round = 0.04f,
                Points = [[rear.At(0.62f, 0)[0], -1], rear.At(0.62f, 0.2f), [rear.At(0.5f, 0)[0], high], [rear.At(-0.3f, 0)[0], high],
                    [rear.At(-0.3f, 0)[0], -1]]
            };
        }
        if (variant >= 2 && NoseFlap is { } flap)
        {
            // Where the engine breathes through the flap, it gets all of it.
            var (side, low, high) = (flap.Points.Min(point => point[0]) + 0.09f, flap.Points.Min(point => point[1]) + 0.045f, flap.Points.Max(point => point[1]) - 0.055f);
            yield return new Area
            {
                View = View.Wrap,
                Look = Look.Grille,
                Lying = 0.045f,
                Round = 0.06f,
                Points = [[side, low], [side, high], [front.Middle + 1, high], [front.Middle + 1, low]]
            };
        }
        if (HoodBox(design) is not { } hood || variant == 0) yield break;
        var length = hood.Front - hood.Rear;
        // No engine needs air there: what went in at the nose leaves through the bonnet.
        if (variant == 1 && design.EngineBehind) yield return new Area
        {
            View = View.Top,
            Look = Look.Grille,
            Lying = 0.04f,
            Round = 0.03f,
            Points = [[-0.1f, hood.Rear + length * 0.5f], [hood.Half * 0.52f, hood.Rear + length * 0.5f], [hood.Half * 0.4f, hood.Rear + length * 0.68f],
                [-0.1f, hood.Rear + length * 0.7f]]
        };
        if (variant >= 2)
        {
            // A pair of slots that let the heat out.
            var (inner, outer) = (hood.Half * 0.42f, hood.Half * 0.78f);
            var (low, high) = (hood.Rear + length * 0.34f, hood.Rear + length * 0.52f);
            // On the wider side of a crease: across it they would tear.
            foreach (var crease in design.Body.Creases.Where(static crease => crease.Top))
            {
                const float Clear = 0.04f;
                var fold = crease.Line[(low + high) / 2];
                if (fold < inner - Clear || fold > outer + Clear) continue;
                if (fold - inner > outer - fold) outer = fold - Clear;
                else (inner, outer) = (fold + Clear, Math.Min(outer + Clear, hood.Half - 0.08f));
            }
            yield return new Area
            {
                View = View.Top,
                Look = Look.Grille,
                Lying = 0,
                Round = 0.02f,
                Points = [[inner, low + 0.03f], [outer, low], [outer - 0.02f, high - 0.03f], [inner, high]]
            };
        }
        if (variant == 3)
        {
            // Matt black between them, so that the sun does not dazzle the driver.
            var half = design.Body.Creases.Where(static crease => crease.Top).Select(crease => crease.Line[hood.Rear + length * 0.5f] - 0.04f)
                .Append(hood.Half * 0.42f - 0.05f).Min();
            if (half > 0.08f) yield return new Area
            {
                View = View.Top,
                Look = Look.Black,
                Round = 0.03f,
                Points = [[-0.1f, hood.Rear + length * 0.1f], [half, hood.Rear + length * 0.1f], [half * 0.86f, hood.Front - length * 0.1f],
                    [-0.1f, hood.Front - length * 0.1f]]
            };
        }
        if (variant < 2 || design.Wheels.Gap > 0.06f) yield break;
        // Wings breathe out behind the front wheels.
        var (z, _, radius, _) = design.Wheels.Axle(true);
        var (back, y) = (z - radius - design.Wheels.Gap - 0.05f, radius * 1.25f);
        var door = design.Areas.Where(area => area.Panel == Slot.Base && area.View == View.Side).SelectMany(area => area.Points).Select(point => point[0])
            .DefaultIfEmpty(-9).Max();
        if (back - 0.1f < door) yield break;
        yield return new Area
        {
            View = View.Side,
            Look = Look.Grille,
            Round = 0.015f,
            Points = [[back - 0.035f, y], [back - 0.02f, y + 0.15f], [back - 0.085f, y + 0.17f], [back - 0.085f, y + 0.02f]]
        };
    }

    private static bool IsIn(End end, Area area) => area.View == View.Wrap && area.Points.Average(static point => point[1]) < end.High
        && (end.Middle > 0 ? area.Points.Average(point => Math.Min(point[0], end.Middle)) > end.Arch
            : area.Points.Average(point => Math.Max(point[0], end.Middle)) < end.Arch);

    private void Extras()
    {
        if (variant == 0) return;
        if (design.Trim.Rugged) RuggedExtras();
        else StreetExtras();
        WiderWings();
        if (variant == 1 && detail.Fine && !design.EngineBehind && HoodBox(design) is { } hood)
            Scoop(Slot.Hood, bodyShell, Maths.Lerp(hood.Rear, hood.Front, 0.67f), (hood.Front - hood.Rear) * 0.34f, hood.Half * 0.3f, 0.042f);
        if (NoseFlap is { } flap) OnFlap(flap);
        if (design.SoftTop.Length > 0 && variant == 2) OpenTop();
        Spoiler();
    }

    private void StreetExtras()
    {
        var black = variant == 3 ? Swatch.Carbon : Swatch.Plastic;
        var (front, rear) = (BumperEnd(true), BumperEnd(false));
        var lip = 0.02f + 0.018f * variant;
        // The first ones have a lip of brushed metal all round: black on black would be seen by nobody. A tail that is drawn in
        // has none so low, but a line of it over its panel.
        var isDrawnIn = BumperPath(false, rear.Low + 0.03f, 0.03f) is var foot && foot.Count < BumperPoints;
        if (variant == 1)
            foreach (var end in new[] { true, false })
            {
                var edge = end ? BumperPath(true, front.Low + 0.03f, 0.03f) : foot;
                if (edge.Count < 2 || !end && isDrawnIn) continue;
                this[end ? Slot.Front : Slot.Rear].Add(Forms.Strip(edge,
                    [new(-0.03f, 0.01f), new(lip, 0.006f), new(lip + 0.004f, -0.008f), new(-0.03f, -0.014f), new(-0.03f, 0.01f)]), Swatch.Silver);
            }
        else
        {
            // Before a bar that hides it, it would not be seen.
            var (bar, under) = (design.Trim.BumperSize * BarDepth, design.Trim.BumperHeight - design.Trim.BumperSize / 2 - front.Low);
            var (ahead, down) = HasBar(true) && under < 0.05f ? (bar - lip * 0.6f, under - 0.03f) : (0, 0);
            this[Slot.Front].Add(Forms.Strip(BumperPath(true, front.Low + 0.022f, 0.03f), [new(-0.03f, down + 0.012f), new(ahead + lip, down + 0.004f),
                new(ahead + lip, down - 0.008f), new(-0.03f, down - 0.012f)]), black);
        }
        if (variant == 3 && IsDeep(front))
        {
            // Small planes round the corners press the nose down.
            for (var i = 0; i < 2; i++)
                if (Blade(front, 0.4f + 0.22f * i) is { Count: > 2 } blade)
                    this[Slot.Front].Add(
                        Forms.Strip(blade, [new(-0.02f, 0.004f), new(0.048f, 0.004f), new(0.048f, -0.002f), new(-0.02f, -0.006f)]).Both(), black);
        }
        else if (variant == 3 && NoseFlap is null)
        {
            var top = design.Trim.BumperHeight + design.Trim.BumperSize / 2;
            if (body.Find(View.Wrap, new Vector2(front.Middle - 0.01f, design.Trim.BumperHeight)) is { } nose)
                SpotLamps(Slot.Front, new Vector3(0.22f, top + 0.09f, nose.Place.Z + 0.085f), 0.075f, 0.02f);
        }
        if (variant == 1 && isDrawnIn && design.Trim.Diffuser is [var wide, var from, var to, var fins])
        {
            Diffuser(wide, from, to, (int)fins);
            this[Slot.Rear].Add(Moulding(Across(body, to + 0.008f, wide), 0.027f, 0.014f, -0.004f), Swatch.Silver);
        }
        if (variant > 1 && !IsDeep(rear))
            Diffuser(Math.Max(0.3f, design.Trim.Exhausts.Min(static pipe => pipe[0]) - 0.1f), rear.Low - 0.07f, rear.Low + 0.04f, variant);
        for (var i = 0; i < variant + 1 && variant > 1 && detail.Fine && IsDeep(rear); i++)
        {
            var x = 0.09f + 0.13f * i;
            if (body.Find(View.Wrap, new Vector2(rear.Middle + (rear.Middle < 0 ? x : -x), rear.Low + 0.06f)) is not { } skin) continue;
            this[Slot.Rear].Add(Forms.Plate(skin.Place, -Vector3.UnitZ, Vector3.UnitY,
                [new(-0.1f, -0.09f), new(0.02f, -0.07f), new(0.045f, 0.02f), new(0, 0.07f), new(-0.1f, 0.07f)], 0.008f).Both(),
                variant == 3 ? Swatch.Steel : black);
        }

        // The lamp by which those behind find a racing car in the rain.
        if (variant == 3 && OnTail(body, 0, rear.Low + (IsDeep(rear) ? 0.075f : 0.02f)) is { } low)
            this[Slot.Rear].Add(Forms.Box(low.Place - new Vector3(0, 0, 0.015f), new Vector3(0.12f, 0.06f, 0.05f), 0.008f), Swatch.BrakeLight);

        var skirt = Skirt(0.03f);
        if (variant == 1) this[Slot.Sides]
            .Add(Forms.Strip(skirt, [new(-0.03f, 0.06f), new(0.022f, 0.02f), new(0.03f, -0.03f), new(-0.05f, -0.035f)]).Both(), Finish.Paint);
        // A black board over the sill, as high as a hand is wide: below it lies the car's own shade, where nobody would see it.
        else this[Slot.Sides].Add(Forms.Strip(skirt, [new(-0.03f, 0.09f), new(0.036f, 0.086f), new(0.052f, 0.074f), new(0.06f, -0.02f), new(0.05f, -0.032f),
            new(-0.05f, -0.035f)]).Both(), black);
        // Its edge is bare metal, or as red as on the track: black on black would not be seen here either.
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
            // A glass panel that stands a finger above the roof.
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
            Scoop(Slot.Roof, cabinShell, roofFront - 0.05f, 0.42f, 0.17f, 0.062f);
        }
    }

    /// <summary>Takes air in: it rises out of the skin towards its mouth.</summary>
    /// <param name="mouth">Its distance along the car.</param>
    private void Scoop(Slot slot, BodyShell shell, float mouth, float length, float half, float high)
    {
        const float Rim = 0.8f;
        ReadOnlySpan<float> across = [-1, -0.94f, -0.82f, -0.5f, 0, 0.5f, 0.82f, 0.94f, 1], along = [0, 0.2f, 0.45f, 0.7f, 0.9f, 1];
        var (skin, face, hole) = (new Patch(), new Patch(), new Patch());
        foreach (var t in along)
            foreach (var u in across)
            {
                var (at, right, before) = (Over(u, t), Over(u + 0.02f, t), Over(u, t + 0.02f));
                var point = skin.Add(at, Vector3.Normalize(Vector3.Cross(before - at, right - at)));
                if (t > 0 && u > -1) skin.Quad(point, point - 1, point - 1 - across.Length, point - across.Length);
            }
        var middle = Over(0, 1) with { Y = (Over(0, 1).Y + Skin(0, 1)) / 2 };
        foreach (var u in across)
        {
            var (top, foot) = (Over(u, 1) - middle, Over(u, 1) with { Y = Skin(u, 1) - 0.004f } - middle);
            foreach (var (patch, size, before) in new[] { (face, 1f, 0f), (hole, Rim, 0.0015f) })
            {
                var point = patch.Add(middle + top * size + Vector3.UnitZ * before, Vector3.UnitZ);
                patch.Add(middle + foot * size + Vector3.UnitZ * before, Vector3.UnitZ);
                if (u > -1) patch.Quad(point, point + 1, point - 1, point - 2);
            }
        }
        this[slot].Add(skin.Wound(), Finish.Paint);
        this[slot].Add(face.Wound(), Finish.Paint);
        this[slot].Add(hole.Wound(), Swatch.Black);

        float Skin(float u, float t) => shell.Height(MathF.Abs(u * half), mouth - (1 - t) * length);

        Vector3 Over(float u, float t) =>
            new(u * half, Skin(u, t) - 0.002f + high * t * t * (3 - 2 * t) * (1 - MathF.Pow(MathF.Abs(u), 6)), mouth - (1 - t) * length);
    }

    /// <summary>A line on the right corner of an end, from its wheel to where it faces ahead, that rises a little.</summary>
    private List<(Vector3 Place, Vector3 Out, Vector3 Up)> Blade(End end, float up)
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

    // Painted, then screwed on in black. Where the works have put cladding already, that grows.
    private void WiderWings()
    {
        if (design.Trim.ArchCladding > 0) return;
        var more = design.Trim.Rugged ? 0.025f : 0;
        foreach (var axle in new[] { true, false })
        {
            var part = this[axle ? Slot.FrontWings : Slot.RearWings];
            var band = ArchStrip(axle, (variant == 1 ? 0.042f : 0.05f) + more, variant == 1 ? 0.085f : 0.075f);
            if (variant == 1) part.Add(band, Finish.Paint);
            else part.Add(band, Swatch.Plastic);
            // In the wing's own colour only its seam tells that it was put on.
            if (variant == 1 && detail.Fine)
                part.Line(band, [.. band.Edges().Where(static edge => edge.From % ArchRow == 0 && edge.To % ArchRow == 0)], 0.01f);
        }
    }

    // A spare wheel under a painted cover, or lamps for a long night.
    private void OnFlap(Area flap)
    {
        var (low, high) = (flap.Points.Min(point => point[1]), flap.Points.Max(point => point[1]));
        if (body.Find(View.Wrap, new Vector2(BumperEnd(true).Middle - 0.01f, (low + high) / 2)) is not { } skin) return;
        var (part, middle) = (this[Slot.Hood], skin.Place with { X = 0 });
        if (variant == 1)
        {
            var (radius, sides) = ((high - low) * 0.6f, detail.Fine ? 28 : 10);
            part.Add(Forms.Lathe(middle, Vector3.UnitZ, [new(-0.02f, radius * 0.9f), new(0.03f, radius), new(0.1f, radius), new(0.12f, radius * 0.94f)], sides),
                Swatch.Rubber);
            part.Add(Forms.Lathe(middle, Vector3.UnitZ, [new(0.115f, radius * 0.95f), new(0.135f, radius * 0.86f), new(0.145f, radius * 0.4f), new(0.147f, 0)], sides),
                Finish.Paint);
            part.Add(Forms.Lathe(middle, Vector3.UnitZ, [new(0.14f, radius * 0.26f), new(0.155f, radius * 0.22f), new(0.16f, 0)], sides), Swatch.Chrome);
        }
        if (variant != 3) return;
        var bar = middle + new Vector3(0, -0.02f, 0.07f);
        part.Add(Forms.Tube([bar + new Vector3(-0.46f, 0, -0.12f), bar + new Vector3(-0.42f, 0, -0.01f), bar + new Vector3(0.42f, 0, -0.01f),
            bar + new Vector3(0.46f, 0, -0.12f)], 0.014f, 6), Swatch.Chrome);
        foreach (var x in (ReadOnlySpan<float>)[0.11f, 0.32f]) SpotLamps(Slot.Hood, bar + new Vector3(x, 0.03f, 0.06f), 0.088f);
    }

    private void RuggedExtras()
    {
        var (front, rear) = (BumperEnd(true), BumperEnd(false));
        var (height, size) = (design.Trim.BumperHeight, design.Trim.BumperSize);
        var nose = body.Find(View.Wrap, new Vector2(front.Middle - 0.01f, height))?.Place ?? new Vector3(0, height, design.Body.Front);
        var tail = body.Find(View.Wrap, new Vector2(rear.Middle + 0.01f, height))?.Place ?? new Vector3(0, height, design.Body.Rear);
        var ahead = nose + new Vector3(0, 0, size * 0.7f + 0.05f);

        // A bull bar, a winch, a light bar: each choice brings the one before along.
        List<Vector3> bar = [ahead + new Vector3(-0.52f, -0.02f, -0.04f), ahead + new Vector3(-0.48f, 0.34f, 0), ahead + new Vector3(0, 0.38f, 0.01f),
            ahead + new Vector3(0.48f, 0.34f, 0), ahead + new Vector3(0.52f, -0.02f, -0.04f)];
        var pipe = variant == 1 ? Swatch.Chrome : Swatch.Black;
        this[Slot.Front].Add(Forms.Tube(bar, 0.027f, 6), pipe);
        this[Slot.Front].Add(Forms.Tube([ahead + new Vector3(-0.5f, 0.17f, -0.01f), ahead + new Vector3(0.5f, 0.17f, -0.01f)], 0.02f, 6), pipe);
        if (variant >= 2)
        {
            // It stands on the bumper, which keeps its number plate.
            var winch = nose + new Vector3(0, size / 2 + 0.055f, size * 0.31f);
            foreach (var x in (ReadOnlySpan<float>)[-0.19f, 0.19f])
                this[Slot.Front].Add(Forms.Box(winch + new Vector3(x, 0, 0), new Vector3(0.09f, 0.12f, 0.13f), 0.02f), Swatch.Dark);
            this[Slot.Front].Add(Forms.Lathe(winch + new Vector3(-0.15f, 0, 0), Vector3.UnitX,
                [new(0, 0.045f), new(0.02f, 0.045f), new(0.02f, 0.036f), new(0.28f, 0.036f), new(0.28f, 0.045f), new(0.3f, 0.045f)], 12), Swatch.Steel);
        }
        if (variant == 3)
        {
            foreach (var x in (ReadOnlySpan<float>)[0.14f, 0.36f]) SpotLamps(Slot.Front, ahead + new Vector3(x, 0.49f, 0.02f), 0.085f, 0.05f);
        }
        // What one steps on hangs below the bumper, clear of the number plate.
        var step = tail + new Vector3(0, -size / 2 - 0.035f, -size * 0.62f);
        if (variant == 1)
            this[Slot.Rear].Add(Forms.Tube([step + new Vector3(-0.54f, 0.06f, 0.03f), step + new Vector3(-0.52f, 0, 0), step + new Vector3(-0.46f, 0, -0.07f),
                step + new Vector3(0.46f, 0, -0.07f), step + new Vector3(0.52f, 0, 0), step + new Vector3(0.54f, 0.06f, 0.03f)], 0.03f, 6), Swatch.Chrome);
        this[Slot.Rear].Add(Forms.Box(step, new Vector3(variant == 1 ? 0.9f : 1.1f, 0.05f, 0.14f), 0.02f), variant == 3 ? Swatch.Steel : Swatch.Plastic);
        if (variant >= 2)
        {
            foreach (var x in (ReadOnlySpan<float>)[-0.36f, 0.36f])
                this[Slot.Rear].Add(Forms.Box(step + new Vector3(x, 0.05f, 0.04f), new Vector3(0.05f, 0.11f, 0.05f), 0.01f), Swatch.Dark);
            this[Slot.Rear].Add(Forms.Tube([step + new Vector3(0, -0.03f, 0.05f), step + new Vector3(0, -0.03f, -0.12f), step + new Vector3(0, 0.02f, -0.13f)],
                0.022f, 6), Swatch.Steel);
            this[Slot.Rear].Add(Forms.Pebble(step + new Vector3(0, 0.035f, -0.13f), new Vector3(0.05f), 2, 0, 10, 6), Swatch.Chrome);
        }

        // Who backs up where no street lamp is sees what lies there.
        if (variant == 3 && detail.Fine)
            foreach (var side in (ReadOnlySpan<int>)[1, -1])
                Light(this[Slot.Rear], step + new Vector3(side * 0.46f, 0.01f, -0.075f), -Vector3.UnitZ, 0.055f, Swatch.ReverseLight);

        var skirt = Skirt(0.02f);
        if (variant == 1) this[Slot.Sides]
            .Add(Forms.Tube([.. skirt.Select(point => point.Place + new Vector3(0.06f, -0.015f, 0))], 0.03f, 6).Both(), Swatch.Chrome);
        else if (variant == 2)
            this[Slot.Sides].Add(Forms.Strip(skirt, [new(-0.04f, 0.012f), new(0.14f, 0.004f), new(0.14f, -0.026f), new(-0.04f, -0.03f)]).Both(),
                Swatch.Plastic);
        else
        {
            // A beam that carries the car when a rock does.
            this[Slot.Sides].Add(Forms.Strip(skirt, [new(-0.04f, 0.03f), new(0.13f, 0.03f), new(0.15f, 0.014f), new(0.15f, -0.05f), new(0.13f, -0.066f),
                new(-0.04f, -0.066f)]).Both(), Swatch.Silver);
            this[Slot.Sides].Add(Forms.Strip(skirt, [new(0.02f, 0.036f), new(0.12f, 0.036f), new(0.12f, 0.028f), new(0.02f, 0.028f)]).Both(), Swatch.Black);
        }

        if (design.Seams.Roof is not [var roofFront, var roofRear, var half]) return;
        if (variant == 1)
            for (var x = half * 0.2f; x < half; x += half * 0.4f)
                SpotLamps(Slot.Roof, new Vector3(x, cabinShell.Height(x, roofFront - 0.05f) + 0.095f, roofFront - 0.05f), 0.075f, 0.04f);
        if (variant != 2) return;
        // A rack of tubes to carry what one needs far away.
        var rack = new List<Patch>();
        var high = 0.11f;
        Vector3 Over(float x, float z, float up) => new(x, cabinShell.Height(x, z) + up, z);
        foreach (var up in (ReadOnlySpan<float>)[0.05f, high])
            rack.Add(Forms.Tube([Over(-half, roofFront, up), Over(half, roofFront, up), Over(half, roofRear, up), Over(-half, roofRear, up)], 0.013f, 5,
                closed: true));
        for (var i = 0; i <= 6; i++)
        {
            var z = Maths.Lerp(roofFront, roofRear, i / 6f);
            rack.Add(Forms.Tube([Over(-half, z, 0.05f), Over(half, z, 0.05f)], 0.01f, 4));
            if (i % 2 == 0) rack.Add(Forms.Tube([Over(half, z, -0.01f), Over(half, z, high)], 0.012f, 4).Both());
        }
        this[Slot.Roof].Add(Forms.Join(rack), Swatch.Black);
    }

    /// <summary>Lamps for a long night, one on either side: a bowl with a bulb behind glass, in a pot of chrome that is seen from afar.</summary>
    /// <param name="foot">How far it stands above what carries it.</param>
    private void SpotLamps(Slot slot, Vector3 place, float radius, float foot = 0)
    {
        var (part, sides) = (this[slot], detail.Fine ? 16 : 7);
        part.Add(Forms.Lathe(place, Vector3.UnitZ,
            [new(-0.07f, 0), new(-0.055f, radius * 0.6f), new(-0.01f, radius), new(0.018f, radius), new(0.022f, radius * 0.93f), new(0.01f, radius * 0.92f)],
            sides).Both(), Swatch.Chrome);
        if (foot > 0)
            part.Add(Forms.Box(place - new Vector3(0, radius + foot / 2 - 0.01f, 0.015f), new Vector3(0.035f, foot + 0.02f, 0.03f), 0.005f).Both(),
                Swatch.Black);
        if (!detail.Fine)
        {
            part.Add(Forms.Lathe(place, Vector3.UnitZ, [new(0.012f, radius * 0.93f), new(0.016f, 0)], sides).Both(), Swatch.Reflector);
            return;
        }
        foreach (var side in (ReadOnlySpan<int>)[1, -1]) Light(part, place * new Vector3(side, 1, 1), Vector3.UnitZ, radius * 0.94f, Swatch.Reflector);
        part.Add(Forms.Lathe(place, Vector3.UnitZ, [new(0.015f, radius * 0.93f), new(0.022f, radius * 0.6f), new(0.025f, 0)], sides, smooth: true).Both(),
            Finish.Lens, Swatch.White);
    }

    /// <summary>Points along the lower edge of the doors, from the front wheel to the rear one.</summary>
    private List<(Vector3 Place, Vector3 Out, Vector3 Up)> Skirt(float above)
    {
        var path = new List<(Vector3, Vector3, Vector3)>();
        var (from, to) = (design.Wheels.Front - design.Wheels.Radius - design.Wheels.Gap - 0.01f,
            design.Wheels.Rear + design.Wheels.Axle(false).Radius + design.Wheels.Gap + 0.01f);
        for (var i = 0; i <= 6; i++)
        {
            var z = Maths.Lerp(from, to, i / 6f);
            if (body.Find(View.Side, new Vector2(z, design.Body.Lines[0].Y[z] + above)) is { } skin) path.Add((skin.Place, Vector3.UnitX, Vector3.UnitY));
        }
        return path;
    }

    // The roof is folded away: two hoops behind the seats, and the folded cloth.
    private void OpenTop()
    {
        parts[(int)Slot.Roof] = new Solid();
        var z = design.Trim.SeatRows[0] - 0.24f;
        var foot = bodyShell.Height(0.3f, z) - 0.05f;
        List<Vector3> hoop = [new(0.16f, foot, z), new(0.17f, foot + 0.22f, z), new(0.22f, foot + 0.29f, z), new(0.42f, foot + 0.29f, z),
            new(0.47f, foot + 0.22f, z), new(0.48f, foot, z)];
        this[Slot.Roof].Add(Forms.Tube(hoop, 0.02f, 8).Both(), Swatch.Chrome);
        this[Slot.Roof].Add(Forms.Box(new Vector3(0, foot + 0.04f, z - 0.16f), new Vector3(1.06f, 0.09f, 0.22f), 0.04f), Swatch.Cloth);
    }
}
