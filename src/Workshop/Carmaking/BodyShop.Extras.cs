using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What makes the other parts of each slot differ from the stock ones. Their edges stay the same, so every choice fits every other.</summary>
internal sealed partial class BodyShop
{
    /// <summary>One end of the car in the drawing of the unrolled skin: its middle, its wheel arch, the edges of its bumper.</summary>
    private readonly record struct End(float Middle, float Arch, float Low, float High)
    {
        /// <summary>A point in that drawing. Across goes from 0 in the car's middle to 1 at the arch, up from 0 to 1 between the bumper's edges.</summary>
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

    // The raised middle of a bonnet is part of the shell itself and fades out before the seam.
    private static ShellDesign WithRaisedHood(CarDesign design, int variant)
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
            // The drawing shows half a bonnet. It is drawn on past the middle, where the dome must not fade out as it does at an edge.
            Within = Outline.Rounded([.. panel.Points.Select(point => new[] { point[0] < 0 ? -1 : point[0], point[1] })], panel.Round),
            Around = [.. design.Areas.Where(area => area.View == View.Top && area.Panel == Slot.HeadLights).Select(area => Outline.Rounded(area.Points, 0))],
        };
        return design.Body with { Domes = [.. design.Body.Domes, dome] };
    }

    /// <summary>The flap under the windscreen that a van has instead of a bonnet; null for other cars.</summary>
    private Area? NoseFlap => design.Areas.FirstOrDefault(area => area.Panel == Slot.Hood && area.View == View.Wrap);

    // The part of the bonnet that is seen in front of the windscreen; null where that is too short for anything on it.
    private static (float Front, float Rear, float Half)? HoodBox(CarDesign design)
    {
        var hood = design.Areas.FirstOrDefault(area => area.Panel == Slot.Hood && area.View == View.Top);
        if (hood is null) return null;
        var (front, rear) = (hood.Points.Max(point => point[1]), Math.Max(hood.Points.Min(point => point[1]), design.Cabin.Front + 0.02f));
        return front - rear < 0.35f ? null : (front, rear, hood.Points.Max(point => point[0]));
    }

    // The body's areas with the openings of this variant: other bumpers have their own instead of the stock ones, bonnets and wings get some in
    // addition.
    private IEnumerable<Area> Openings()
    {
        var (front, rear) = (BumperEnd(front: true), BumperEnd(front: false));
        var newFront = variant >= 2 && !design.Trim.Rugged && IsDeep(front);
        // Openings in the tail stay, as the new panels lie below them. Only the panel of the last variant takes their place.
        var tail = design.Areas
            .Where(area => area.Look == Look.Grille && IsIn(rear, area) && area.Points.Min(static point => point[0]) < rear.Middle).ToList();
        foreach (var area in design.Areas)
        {
            var isReplaced = newFront && area.Look is Look.Grille or Look.Black or Look.Chrome && IsIn(front, area) || variant == 3 && tail.Contains(area);
            if (!isReplaced) yield return area;
        }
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
            // These variants turn nearly the whole flap into a grille, for the engine to breathe through.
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
        // With the engine behind, the bonnet needs no air intake: this opening lets out the air that came in at the nose.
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
            // Keep the slots on the wider side of a crease: across it they would tear.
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
            // Matt black between the slots, so that the sun does not dazzle the driver.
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
        // Vents in the wings behind the front wheels, but not beside the high arches of cars for rough ground.
        if (variant < 2 || design.Wheels.Gap > 0.06f) yield break;
        var (z, _, radius, _) = design.Wheels.Axle(front: true);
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

    /// <summary>Whether an area lies in a bumper. Points that are drawn past the car's middle count as if they lay on it.</summary>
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
            Scoop(Slot.Hood, bodyShell, Maths.Lerp(hood.Rear, hood.Front, 0.67f), length: (hood.Front - hood.Rear) * 0.34f, half: hood.Half * 0.3f, height: 0.042f);
        if (NoseFlap is { } flap) OnFlap(flap);
        if (design.SoftTop.Length > 0 && variant == 2) OpenTop();
        Spoiler();
    }

    /// <summary>An air intake that rises out of the skin towards its mouth.</summary>
    /// <param name="mouth">Where the mouth is, along the car.</param>
    private void Scoop(Slot slot, BodyShell shell, float mouth, float length, float half, float height)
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
            new(u * half, Skin(u, t) - 0.002f + height * t * t * (3 - 2 * t) * (1 - MathF.Pow(MathF.Abs(u), 6)), mouth - (1 - t) * length);
    }

    // Wider wings: painted in the first variant, black and bolted on in the others. Where the car has cladding already, Trim widens that instead.
    private void WiderWings()
    {
        if (design.Trim.ArchCladding > 0) return;
        var more = design.Trim.Rugged ? 0.025f : 0;
        foreach (var front in new[] { true, false })
        {
            var part = this[front ? Slot.FrontWings : Slot.RearWings];
            var band = ArchStrip(front, (variant == 1 ? 0.042f : 0.05f) + more, variant == 1 ? 0.085f : 0.075f);
            if (variant == 1) part.Add(band, Finish.Paint);
            else part.Add(band, Swatch.Plastic);
            // A band in the wing's own colour can only be told from the wing by its seam.
            if (variant == 1 && detail.Fine)
                part.Line(band, [.. band.Edges().Where(static edge => edge.From % ArchRow == 0 && edge.To % ArchRow == 0)], 0.01f);
        }
    }

    // On a van's flap: a spare wheel under a painted cover, or spotlights.
    private void OnFlap(Area flap)
    {
        var (low, high) = (flap.Points.Min(point => point[1]), flap.Points.Max(point => point[1]));
        if (body.Find(View.Wrap, new Vector2(BumperEnd(front: true).Middle - 0.01f, (low + high) / 2)) is not { } skin) return;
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

    /// <summary>Two round spotlights, one on either side: a bowl with a bulb behind glass, in a chrome housing that is seen from afar.</summary>
    /// <param name="foot">How far they stand above what carries them.</param>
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
    /// <param name="above">How far above that edge they lie.</param>
    private List<(Vector3 Place, Vector3 Out, Vector3 Up)> Skirt(float above)
    {
        var path = new List<(Vector3, Vector3, Vector3)>();
        var (from, to) = (design.Wheels.Front - design.Wheels.Radius - design.Wheels.Gap - 0.01f,
            design.Wheels.Rear + design.Wheels.Axle(front: false).Radius + design.Wheels.Gap + 0.01f);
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
