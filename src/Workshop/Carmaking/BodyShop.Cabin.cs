using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What is seen through the windows and the wheel arches, and from below.</summary>
internal sealed partial class BodyShop
{
    /// <summary>How far from the car's middle line the front wheels' wells end.</summary>
    internal const float WellDepth = 0.36f;

    /// <summary>Further from the middle of the car, along it, than any cabin reaches.</summary>
    private const float BeyondCabin = 9;

    /// <summary>How far the body's opening below the cabin keeps inside the line in which the cabin stands on the body.</summary>
    private const float HoleEdge = 0.035f;

    /// <summary>
    /// How far from the middle line a wheel's well ends. Rear wheels don't steer, so their wells are shorter and leave room for the passengers.
    /// </summary>
    private float WellEnd(bool front)
    {
        var (_, track, _, width) = design.Wheels.Axle(front);
        return front ? WellDepth : Math.Max(WellDepth, track - width / 2 - 0.07f);
    }

    /// <summary>The height of the cabin's floor, a little above the lower edge of the body.</summary>
    private float Floor => design.Body.Lines[0].Y[0] + 0.07f;

    /// <summary>Half the cabin's width at its foot, halfway between its corners.</summary>
    private float CabinHalf => cabinShell.Point(new Vector2(1.5f, 0)).X;

    /// <summary>
    /// Half of the line in which the cabin stands on the body, seen from above and drawn in by a margin, from front to rear. X is the distance from
    /// the middle line, Y the place along the car.
    /// </summary>
    /// <param name="forward">How far the line's front end is moved forward.</param>
    private Vector2[] Foot(float margin, float forward = 0)
    {
        var shell = cabinShell;
        var count = detail.Fine ? 7 : 3;
        var points = new List<Vector2>();
        for (var i = 0; i <= 3 * count; i++)
        {
            var around = i / (float)count;
            // The cabin's shell begins inside the body: find by halving where it comes out.
            var (low, high) = (0f, 1f);
            for (var round = 0; round < 8; round++)
            {
                var middle = (low + high) / 2;
                var at = shell.Point(new Vector2(around, middle));
                if (at.Y < bodyShell.Height(at.X, at.Z)) low = middle;
                else high = middle;
            }
            var place = shell.Point(new Vector2(around, low));
            var ends = Math.Clamp(MathF.Abs(place.Z - (design.Cabin.Front + design.Cabin.Rear) / 2) / ((design.Cabin.Front - design.Cabin.Rear) / 2), 0, 1);
            var z = place.Z + (place.Z > 0 ? forward - margin : margin) * ends;
            points.Add(new Vector2(Math.Max(place.X - margin, 0), z));
        }
        return [.. points];
    }

    // The body's upper side is open below the cabin. From near, it ends at a black strip in front of the windscreen.
    private void OpenBody(Sheet sheet, List<Region> regions)
    {
        if (detail.Fine)
        {
            regions.Add(new Region(Slot.Base, Region.Cowl, Look.Black, Region.NoArea));
            var cowl = regions.Count - 1;
            Vector2[] strip = [.. Foot(-0.012f, 0.05f)];
            strip = [.. strip.Where(point => point.Y > strip[0].Y - design.Cabin.FrontWrap)];
            sheet.Mark(View.Top, new Outline([new(-0.2f, strip[0].Y), .. strip, new(strip[^1].X - 0.08f, strip[^1].Y), new(-0.2f, strip[^1].Y)]), _ => cowl);
        }
        regions.Add(new Region(Slot.Base, Region.Tub, Look.Hole, Region.NoArea));
        var hole = regions.Count - 1;
        var foot = Foot(HoleEdge);
        sheet.Mark(View.Top, new Outline([new(-0.2f, foot[0].Y), .. foot, new(-0.2f, foot[^1].Y)]), _ => hole);
    }

    private void Inside()
    {
        var foot = Foot(HoleEdge);
        var (walls, floor) = Tub(foot, Floor, design.SoftTop.Length > 0 ? 0.008f : 0.004f);
        this[Slot.Base].Add(walls, Swatch.Dark);
        this[Slot.Base].Add(floor, Swatch.Carpet);
        // Without a roof one sees the edge of the cockpit: a padded rail covers it.
        if (design.SoftTop.Length > 0)
            this[Slot.Base].Add(Forms.Tube([.. foot.Where(point => point.X > 0.05f)
                .Select(point => new Vector3(point.X, bodyShell.Height(point.X, point.Y) - 0.004f, point.Y))], 0.019f, 6).Both(), Swatch.Leather);

        // The lining of pillars and roof is the skin once more, as deep as the window frames and seen from within.
        AddLining(this[Slot.Base], Lining(region => region.Slot != Slot.Roof), Swatch.Lining);
        Pillars();

        for (var row = 0; row < design.Trim.SeatRows.Length; row++) Seats(row);
        Dashboard(foot);
    }

    // What is seen of the inside from afar: a dark floor at the lower edge of the windows, and the backs of the seats.
    private void InsideFromAfar()
    {
        this[Slot.Base].Add(Shelf(Foot(HoleEdge), -BeyondCabin, BeyondCabin), Swatch.Black);
        foreach (var z in design.Trim.SeatRows)
        {
            var foot = bodyShell.Height(0, z) - 0.02f;
            var height = Math.Min(Ceiling(0.4f, z) - 0.08f, design.Trim.SeatHeight + 0.72f) - foot;
            if (height > 0.05f) this[Slot.Base].Add(Forms.Box(new Vector3(0, foot + height / 2, z),
                new Vector3(CabinHalf * 1.5f, height, 0.12f), steps: 0), Swatch.Cloth);
        }
    }

    private Patch Lining(Func<Region, bool> where) =>
        Patch.From(cabin, label => cabinRegions[label].Look != Look.Glass && where(cabinRegions[label])).Moved(-FrameDepth).Turned();

    /// <summary>A box without a lid that hangs in an opening of the upper side: its walls and its floor.</summary>
    /// <param name="lowest">The height of its floor above the road, except where wheel arches or the underside raise it.</param>
    /// <param name="sink">How far below the body's skin its walls begin.</param>
    private (Patch Walls, Patch Floor) Tub(Vector2[] outline, float lowest, float sink = 0)
    {
        var (walls, floor) = (new Patch(), new Patch());
        // Without points in between, a long straight side would cut through an arch.
        var line = new List<Vector2> { outline[0] };
        foreach (var point in outline.Skip(1))
        {
            var pieces = Math.Max(1, (int)((point - line[^1]).Length() / 0.16f));
            var start = line[^1];
            for (var i = 1; i <= pieces; i++) line.Add(Vector2.Lerp(start, point, i / (float)pieces));
        }
        for (var i = 0; i + 1 < line.Count; i++)
        {
            var (a, b) = (line[i], line[i + 1]);
            var along = b - a;
            if (along.LengthSquared() < 1e-6f) continue;
            var normal = Vector3.Normalize(new Vector3(along.Y, 0, -along.X));
            walls.Quad(Wall(a, top: true), Wall(b, top: true), Wall(b, top: false), Wall(a, top: false));
            floor.Quad(Ground(a, side: 1), Ground(b, side: 1), Ground(b, side: -1), Ground(a, side: -1));

            int Wall(Vector2 at, bool top) => walls.Add(top ? new Vector3(at.X, body.Shell.Height(at.X, at.Y) - sink, at.Y) : OnFloor(at), normal);
        }
        return (walls.Wound().Both(), floor.Wound());

        int Ground(Vector2 at, int side) => floor.Add(OnFloor(at) * new Vector3(side, 1, 1), Vector3.UnitY);

        // Where the tail slopes inwards, the floor is shorter than the opening above it.
        Vector3 OnFloor(Vector2 at)
        {
            var height = Bottom(lowest, at.Y);
            return new Vector3(at.X, height, OnTail(body, at.X, height) is { } skin ? Math.Max(at.Y, skin.Place.Z + 0.04f) : at.Y);
        }
    }

    /// <summary>The height of a tub's floor, which steps over the wheel arches.</summary>
    private float Bottom(float lowest, float z)
    {
        var height = Math.Max(lowest, Under(z) + 0.03f);
        foreach (var front in (ReadOnlySpan<bool>)[true, false])
        {
            var (middle, _, radius, _) = design.Wheels.Axle(front);
            // The floor rises a little before the arch, so that no piece of wall cuts into it.
            var (arch, off) = (radius + design.Wheels.Gap + 0.03f, Math.Max(MathF.Abs(z - middle) - 0.17f, 0));
            if (off < arch) height = Math.Max(height, Math.Min(radius + MathF.Sqrt(arch * arch - off * off), bodyShell.Height(0, z) - 0.03f));
        }
        return height;
    }

    /// <summary>The height of the underside, just above the edge that hides it from the side and from the end.</summary>
    private float Under(float z)
    {
        var (shell, edge) = (design.Body, design.Body.Lines[0].Y);
        // In front of the front axle and behind the rear one, the edge counts as far as the middle of the nose or the tail: it may rise at the corners to
        // show the tyres. Its distances along the car go on around the corners.
        var beyond = z > design.Wheels.Front ? shell.Front + shell.Width[shell.Front] : z < design.Wheels.Rear ? shell.Rear - shell.Width[shell.Rear] : z;
        const int Samples = 12;
        var highest = edge[z];
        for (var i = 1; i <= Samples; i++) highest = Math.Max(highest, edge[Maths.Lerp(z, beyond, i / (float)Samples)]);
        return highest + 0.006f;
    }

    private void Seats(int row)
    {
        var (trim, z) = (design.Trim, design.Trim.SeatRows[row]);
        var half = CabinHalf;
        // The front row is one seat that is mirrored, any other row a bench.
        var (width, places) = row == 0 ? (0.48f, new[] { half * 0.5f }) : (2 * Math.Min(half, HalfAt(z - 0.15f)) - 0.18f, [0f]);
        var lean = Maths.AxisAngle(Vector3.UnitX, -14);
        foreach (var x in places)
        {
            // Below a falling roof the backs are lower.
            var back = Math.Clamp(Ceiling(x, z - 0.1f) - trim.SeatHeight - 0.02f, 0.3f, 0.56f);
            var seat = Forms.Join(
                Forms.Box(new Vector3(x, trim.SeatHeight - 0.07f, z + 0.27f), new Vector3(width, 0.15f, 0.52f), 0.05f),
                Forms.Box(new Vector3(x, trim.SeatHeight - 0.03f + back / 2, z - 0.03f), new Vector3(width, back, 0.13f), 0.05f, 1, lean));
            if (row == 0) seat = Forms.Join(seat, Bolsters(x, width, back));
            var heads = row == 0 ? [x] : new[] { -half * 0.48f, half * 0.48f };
            foreach (var head in heads.Where(head => trim.SeatHeight + 0.70f < Ceiling(head, z - 0.2f)))
                seat = Forms.Join(seat, Forms.Box(new Vector3(head, trim.SeatHeight + 0.61f, z - 0.13f), new Vector3(0.24f, 0.17f, 0.09f), 0.035f, 1, lean));
            this[Slot.Base].Add(row == 0 ? seat.Both() : seat, trim.Seats);
        }

        // The raised sides of the seats, which hold driver and passenger in a bend.
        Patch Bolsters(float x, float width, float back) => Forms.Join(new[] { -1, 1 }.SelectMany(side => new[]
        {
            Forms.Box(new Vector3(x + side * (width / 2 - 0.03f), trim.SeatHeight - 0.01f, z + 0.25f), new Vector3(0.08f, 0.12f, 0.42f), 0.04f),
            Forms.Box(new Vector3(x + side * (width / 2 - 0.03f), trim.SeatHeight - 0.05f + back / 2, z + 0.035f),
                new Vector3(0.08f, back * 0.72f, 0.13f), 0.04f, 1, lean),
        }));
    }

    /// <summary>Half the width of the cabin's opening; 0.4 before and behind it.</summary>
    private float HalfAt(float z)
    {
        var foot = Foot(HoleEdge);
        for (var i = 0; i + 1 < foot.Length; i++)
            if (foot[i].Y >= z && foot[i + 1].Y < z) return Maths.Lerp(foot[i].X, foot[i + 1].X, (foot[i].Y - z) / (foot[i].Y - foot[i + 1].Y));
        return 0.4f;
    }

    /// <summary>Height of the cabin's skin over a place inside it; 0 where there is none.</summary>
    private float Ceiling(float x, float z) => (headroom ??= new Headroom(cabinShell)).Over(x, z) ?? 0;

    private Headroom? headroom;

    private void Dashboard(Vector2[] foot)
    {
        var seat = design.Trim.SeatRows[0];
        var (front, face) = (foot[0].Y - 0.05f, Eye.Z + 0.69f);
        if (front - face < 0.12f) face = front - 0.12f;
        // A beam across the car; the shelf in front of it follows the windscreen.
        var thickness = Math.Min(front - face, 0.24f);
        var half = Math.Min(HalfAt(face), HalfAt(face + thickness)) - 0.01f;
        var top = Enumerable.Range(0, 5).Min(i => bodyShell.Height(half * i / 4, face + thickness)) - 0.004f;
        this[Slot.Base].Add(Forms.Box(new Vector3(0, top - 0.11f, face + thickness / 2), new Vector3(2 * half, 0.22f, thickness), 0.05f), Swatch.Cloth);
        Fascia(new Vector3(half, top, face));
        Binnacle(new Vector3(Eye.X, top, face));
        Console(face);
        Doors(face);
        RearMirror();

        // Shelves cover the space in front of the dashboard and behind the last seats.
        this[Slot.Base].Add(Shelf(foot, face + 0.05f, BeyondCabin), Swatch.Cloth);
        this[Slot.Base].Add(Shelf(foot, -BeyondCabin, design.Trim.SeatRows[^1] - 0.2f), Swatch.Cloth);
    }

    // A shelf that keeps below the body's skin everywhere: a flat one would stand out of the bonnet between high wings.
    private Patch Shelf(Vector2[] foot, float from, float to)
    {
        const int Across = 6;
        var shelf = new Patch();
        int[]? last = null;
        foreach (var point in foot.Where(point => point.Y > from && point.Y < to).Prepend(Edge(to)).Append(Edge(from)))
        {
            if (point == default) continue;
            int[] row = [.. Enumerable.Range(0, Across + 1).Select(i => point.X * (1 - 2f * i / Across))
                .Select(x => shelf.Add(new Vector3(x, bodyShell.Height(x, point.Y) - 0.012f, point.Y), Vector3.UnitY))];
            for (var i = 0; last is not null && i < Across; i++) shelf.Quad(last[i], row[i], row[i + 1], last[i + 1]);
            last = row;
        }
        return shelf.Wound();

        // Where the shelf ends in the middle of the cabin.
        Vector2 Edge(float z)
        {
            for (var i = 0; i + 1 < foot.Length; i++)
                if (foot[i].Y >= z && foot[i + 1].Y < z) return Vector2.Lerp(foot[i], foot[i + 1], (foot[i].Y - z) / (foot[i].Y - foot[i + 1].Y));
            return default;
        }
    }

    // A dark tube over every wheel, closed towards the middle of the car.
    private void Wells()
    {
        foreach (var front in new[] { true, false })
        {
            var (z, track, radius, width) = design.Wheels.Axle(front);
            var arch = radius + design.Wheels.Gap;
            var well = new Patch();
            var (outer, inner, end) = (track, track - width / 2 - 0.02f, WellEnd(front));
            var middle = well.Add(new Vector3(end, Under(z), z), Vector3.UnitX);
            int[]? last = null;
            // A coarse skin sags between its points, so the well keeps further below it.
            var below = detail.Fine ? 0.03f : 0.075f;
            foreach (var (at, outwards) in Arch(new Vector2(z, radius), arch))
            {
                var lowest = Under(at.X) - 0.006f;
                var lift = at.Y <= lowest + 0.01f ? new Vector2(outwards.X * 0.004f, 0.02f) : outwards * 0.004f;
                if (body.Find(View.Side, at + lift) is { } skin) outer = skin.Place.X - (detail.Fine ? 0.024f : 0);

                // A low bonnet presses the well down between the wings.
                var under = (ReadOnlySpan<float>)[end, Maths.Lerp(end, inner, 0.35f), Maths.Lerp(end, inner, 0.7f), inner];
                var roof = at.Y;
                foreach (var x in under) roof = Math.Min(roof, bodyShell.Height(x, at.X) - below);
                roof = Math.Max(roof, lowest);
                var up = Math.Max(Math.Min(at.Y, bodyShell.Height(inner, at.X) - 0.03f), lowest);
                var normal = Vector3.Normalize(new Vector3(0, -outwards.Y, -outwards.X));
                int[] row =
                [
                    well.Add(new Vector3(outer, at.Y, at.X), normal), well.Add(new Vector3(inner, up, at.X), normal),
                    well.Add(new Vector3(inner, up, at.X), Vector3.UnitX), well.Add(new Vector3(inner, roof, at.X), Vector3.UnitX),
                    well.Add(new Vector3(inner, roof, at.X), normal), well.Add(new Vector3(end, roof, at.X), normal),
                    well.Add(new Vector3(end, roof, at.X), Vector3.UnitX),
                ];
                if (last is not null)
                {
                    foreach (var k in (ReadOnlySpan<int>)[0, 2, 4]) well.Quad(last[k], last[k + 1], row[k + 1], row[k]);
                    well.Triangles.Add((middle, last[6], row[6]));
                }
                last = row;
            }
            this[Slot.Base].Add(well.Wound().Both(), Swatch.Black);
        }
    }

    // The edge of a wheel arch from its front foot over the wheel to its rear foot, with the direction away from the hub. X is along the car, Y up.
    private IEnumerable<(Vector2 At, Vector2 Outwards)> Arch(Vector2 hub, float radius)
    {
        var (steps, feet) = detail.Fine ? (12, 3) : (4, 1);
        for (var i = -feet; i <= steps + feet; i++)
        {
            var angle = Math.Clamp(i, 0, steps) * MathF.PI / steps;
            var outwards = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            var at = hub + outwards * radius;
            var lowest = Under(at.X) - 0.006f;
            var down = Math.Max(Math.Max(-i, i - steps), 0) / (float)feet;
            at.Y = Math.Max(Maths.Lerp(at.Y, lowest, down), lowest);
            yield return (at, outwards);
        }
    }

    private void Underside()
    {
        // From front to rear, with the ends of the wells as rows of their own: wide on one side, narrow on the other.
        var count = detail.Fine ? 16 : 6;
        var steps = Enumerable.Range(0, count + 1).Select(i => bodyShell.Point(new Vector2(i * 3f / count, 0)))
            .Where(place => !InWell(place.Z)).Select(place => (place.Z, X: Math.Max(place.X - 0.03f, 0))).ToList();
        foreach (var front in (ReadOnlySpan<bool>)[true, false])
        {
            var (z, _, radius, _) = design.Wheels.Axle(front);
            foreach (var side in (ReadOnlySpan<int>)[1, -1])
            {
                var end = z + side * (radius + design.Wheels.Gap);
                var edge = Enumerable.Range(0, 61).Select(i => bodyShell.Point(new Vector2(i / 20f, 0))).MinBy(place => MathF.Abs(place.Z - end));
                steps.Add((end + side * 0.0005f, edge.X - 0.03f));
                steps.Add((end, WellEnd(front)));
            }
            steps.Add((z + 0.001f, WellEnd(front)));
            steps.Add((z - 0.001f, WellEnd(front)));
        }
        var plate = new Patch();
        var (a, b) = (-1, -1);
        foreach (var (z, x) in steps.OrderByDescending(step => step.Z))
        {
            var c = plate.Add(new Vector3(x, Under(z), z), -Vector3.UnitY);
            var d = plate.Add(new Vector3(-x, Under(z), z), -Vector3.UnitY);
            if (a >= 0) plate.Quad(a, b, d, c);
            (a, b) = (c, d);
        }
        this[Slot.Base].Add(plate.Wound(), Swatch.Black);
    }

    /// <summary>The axles and the silencer below the floor: without them one could look through between the wheels of a high tail.</summary>
    private void RunningGear()
    {
        var part = this[Slot.Base];
        foreach (var front in new[] { true, false })
        {
            var (z, track, radius, width) = design.Wheels.Axle(front);
            part.Add(Forms.Box(new Vector3(0, radius * 0.8f, z), new Vector3(2 * track - width, 0.08f, 0.09f), 0.03f, detail.Fine ? 1 : 0), Swatch.Dark);
        }
        var (rear, rearTrack, rearRadius, rearWidth) = design.Wheels.Axle(front: false);
        var (low, high) = (rearRadius * 0.52f, Under(rear - rearRadius) + 0.02f);
        // On low cars the sills hide the silencer.
        if (high < low + 0.04f) return;
        part.Add(Forms.Box(new Vector3(0, (low + high) / 2, rear - rearRadius * 0.75f), new Vector3(2 * rearTrack - rearWidth - 0.16f, high - low, rearRadius * 0.8f),
            0.06f, detail.Fine ? 2 : 0), Swatch.Black);
    }

    private bool InWell(float z) =>
        new[] { true, false }.Any(front => MathF.Abs(z - design.Wheels.Axle(front).Z) < design.Wheels.Axle(front).Radius + design.Wheels.Gap);
}
