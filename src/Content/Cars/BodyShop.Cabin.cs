/*
 * Builds what shows through the openings of the car: the cowl strip and the hole in the body's
 * upper side, the cabin's tub, lining, seats and dashboard, the wheel wells and the plate
 * underneath. Foot finds the line where the cabin shell meets the body; OpenBody and Inside both
 * start from it with slightly different margins, so that hole and tub fit together. Inside passes
 * its line on to Dashboard and calls Seats once per row. Finished surfaces go into the parts
 * reached through this[Slot], and detail decides how finely the curves are cut.
 */
using Orvo.Content.Cars.Shaping;

namespace Orvo.Content.Cars;

/// <summary>What is seen through the windows and the wheel arches.</summary>
internal sealed partial class BodyShop
{
    private float Floor => design.Body.Lines[0].Y[0] + 0.07f;

    /// <summary>Half of the line in which the cabin stands on the body, seen from above and drawn in by a margin, from front to rear.</summary>
    private Vector2[] Foot(float margin, float forward = 0)
    {
        var shell = cabinShell;
        var count = detail.Fine ? 7 : 3;
        var points = new List<Vector2>();
        for (var i = 0; i <= 3 * count; i++)
        {
            var around = i / (float)count;
            var (low, high) = (0f, 1f);
            // Halving the range eight times finds where the shell leaves the body, to 1/256 of its
            // range. A middle below the body's surface raises low, otherwise high comes down; if
            // nothing lies below the surface, low stays 0, the shell's lower edge.
            for (var round = 0; round < 8; round++)
            {
                var middle = (low + high) / 2;
                var at = shell.Point(new Vector2(around, middle));
                if (at.Y < bodyShell.Height(at.X, at.Z)) low = middle;
                else high = middle;
            }
            var place = shell.Point(new Vector2(around, low));
            // This is 0 halfway between the cabin's Front and Rear and 1 at or beyond them, so the
            // margin acts along z at the ends and fades out beside the doors, where x takes it.
            // With a margin of 0.035 the front point moves back 3.5 cm.
            var ends = Math.Clamp(MathF.Abs(place.Z - (design.Cabin.Front + design.Cabin.Rear) / 2) / ((design.Cabin.Front - design.Cabin.Rear) / 2), 0, 1);
            var z = place.Z + (place.Z > 0 ? forward - margin : margin) * ends;
            points.Add(new Vector2(Math.Max(place.X - margin, 0), z));
        }
        return [.. points];
    }

    // The body's upper side ends at a black strip before the windscreen and is open below the cabin.
    private void OpenBody(Sheet sheet, List<Region> regions)
    {
        if (detail.Fine)
        {
            regions.Add(new Region(Slot.Base, -102, Look.Black, -1));
            var cowl = regions.Count - 1;
            Vector2[] strip = [.. Foot(-0.012f, 0.05f)];
            // Keeps the points less than FrontWrap behind the first one, so the strip bends around
            // the windscreen's corners and ends there.
            strip = [.. strip.Where(point => point.Y > strip[0].Y - design.Cabin.FrontWrap)];
            sheet.Mark(View.Top, new Outline([new(-0.2f, strip[0].Y), .. strip, new(strip[^1].X - 0.08f, strip[^1].Y), new(-0.2f, strip[^1].Y)]), _ => cowl);
        }
        regions.Add(new Region(Slot.Base, -101, Look.Hole, -1));
        var hole = regions.Count - 1;
        var foot = Foot(0.035f);
        // The outline runs to x = -0.2, past the middle line, so that no sliver of skin is left
        // where the two halves join.
        sheet.Mark(View.Top, new Outline([new(-0.2f, foot[0].Y), .. foot, new(-0.2f, foot[^1].Y)]), _ => hole);
    }

    private void Inside()
    {
        // The margin of 0.03 against the hole's 0.035 puts the walls 5 mm outside the opening,
        // with their upper edge hidden below the skin.
        var foot = Foot(0.03f);
        var (walls, floor) = Tub(foot, Floor);
        this[Slot.Base].Add(walls, Swatch.Dark);
        this[Slot.Base].Add(floor, Swatch.Carpet);

        // The lining of pillars and roof is a coarser cabin, a little smaller and seen from within.
        var (lining, regions) = Draw(cabinShell, [.. RoofPanel(), .. design.Windows], Detail.Low);
        // Labels are indices into regions. Glass is left out to keep the windows open, and the
        // roof's lining goes to the roof's own part; moving by -0.018 draws it in from the outer
        // skin.
        this[Slot.Base].Add(Patch.From(lining, label => regions[label].Look != Look.Glass && regions[label].Slot != Slot.Roof).Moved(-0.018f).Turned(), Swatch.Cloth);
        this[Slot.Roof].Add(Patch.From(lining, label => regions[label].Look != Look.Glass && regions[label].Slot == Slot.Roof).Moved(-0.018f).Turned(), Swatch.Cloth);

        for (var row = 0; row < design.Trim.SeatRows.Length; row++) Seats(row);
        Dashboard(foot);
    }

    /// <summary>A box without a lid that hangs in an opening of the upper side: its walls and its floor.</summary>
    private (Patch Walls, Patch Floor) Tub(Vector2[] outline, float depth)
    {
        var (walls, floor) = (new Patch(), new Patch());
        // The floor is a fan around this point on the middle line, so the outline has to run from
        // front to rear on one side.
        var middle = floor.Add(new Vector3(0, depth, (outline[0].Y + outline[^1].Y) / 2), Vector3.UnitY);
        for (var i = 0; i + 1 < outline.Length; i++)
        {
            var (a, b) = (outline[i], outline[i + 1]);
            var along = b - a;
            // Steps shorter than 1 mm are skipped, as they give no usable normal. The normal is
            // the step turned sideways into the box: straight back, (0, -1), gives (-1, 0, 0),
            // towards the middle.
            if (along.LengthSquared() < 1e-6f) continue;
            var normal = Vector3.Normalize(new Vector3(along.Y, 0, -along.X));
            walls.Quad(Place(a, true), Place(b, true), Place(b, false), Place(a, false));
            floor.Triangles.Add((middle, floor.Add(new Vector3(a.X, depth, a.Y), Vector3.UnitY), floor.Add(new Vector3(b.X, depth, b.Y), Vector3.UnitY)));

            // Upper corners follow the body 8 mm below its surface; depth is the floor's height
            // above the ground, not a distance down from the edge.
            int Place(Vector2 at, bool top) => walls.Add(new Vector3(at.X, top ? body.Shell.Height(at.X, at.Y) - 0.008f : depth, at.Y), normal);
        }
        return (walls.Wound().Both(), floor.Wound().Both());
    }

    private void Seats(int row)
    {
        var (trim, z) = (design.Trim, design.Trim.SeatRows[row]);
        var half = cabinShell.Point(new Vector2(1.5f, 0)).X;
        // The front row is one seat that gets mirrored, a later row one bench across the car. With
        // half = 0.7 the seat stands at x = 0.35 and the bench is 1.24 wide.
        var (width, places) = row == 0 ? (0.48f, new[] { half * 0.5f }) : (half * 2 - 0.16f, [0f]);
        var lean = Maths.AxisAngle(Vector3.UnitX, -14);
        foreach (var x in places)
        {
            var seat = Forms.Join(
                Forms.Box(new Vector3(x, trim.SeatHeight - 0.07f, z + 0.27f), new Vector3(width, 0.15f, 0.52f), 0.05f),
                Forms.Box(new Vector3(x, trim.SeatHeight + 0.25f, z - 0.03f), new Vector3(width, 0.56f, 0.13f), 0.05f, 1, lean));
            var heads = row == 0 ? [x] : new[] { -half * 0.48f, half * 0.48f };
            // A headrest is left out where the roof is too low for it, measured a little behind
            // the seat because the back leans that way.
            foreach (var head in heads.Where(head => trim.SeatHeight + 0.74f < cabinShell.Height(head, z - 0.2f)))
                seat = Forms.Join(seat, Forms.Box(new Vector3(head, trim.SeatHeight + 0.61f, z - 0.13f), new Vector3(0.24f, 0.17f, 0.09f), 0.035f, 1, lean));
            this[Slot.Base].Add(row == 0 ? seat.Both() : seat, trim.Seats);
        }
    }

    private void Dashboard(Vector2[] foot)
    {
        var seat = design.Trim.SeatRows[0];
        var (front, face) = (foot[0].Y - 0.05f, seat + 0.80f);
        // In a short cabin the face moves back, so the dashboard stays at least 12 cm deep and its
        // box never gets a negative size.
        if (front - face < 0.12f) face = front - 0.12f;
        var top = body.Shell.Height(0.3f, (front + face) / 2) - 0.005f;
        // Twice the widest half of the foot near the dashboard, less 2 cm; if no point lies that
        // far forward, 0.6 gives 1.18.
        var width = 2 * foot.Where(point => point.Y > face - 0.1f).Select(point => point.X).DefaultIfEmpty(0.6f).Max() - 0.02f;
        this[Slot.Base].Add(Forms.Box(new Vector3(0, top - 0.11f, (front + face) / 2), new Vector3(width, 0.22f, front - face), 0.05f), Swatch.Plastic);
        this[Slot.Base].Add(Forms.Box(new Vector3(0, Floor + 0.16f, seat + 0.32f), new Vector3(0.2f, 0.3f, 0.95f), 0.04f), Swatch.Plastic);
    }

    // A dark tube over every wheel, closed towards the middle of the car.
    private void Wells()
    {
        foreach (var front in new[] { true, false })
        {
            var (z, _, radius, _) = design.Wheels.Axle(front);
            var arch = radius + design.Wheels.Gap;
            var well = new Patch();
            var count = detail.Fine ? 14 : 5;
            var outer = 0.6f;
            var ends = new List<(Vector3 Out, Vector3 In)>();
            for (var i = 0; i <= count; i++)
            {
                // The tube covers 204 degrees, from 12 below the axle's height in front, over the
                // wheel, to 12 below it behind.
                var angle = (-12 + 204f * i / count) * Maths.ToRadians;
                var at = new Vector2(z + arch * MathF.Cos(angle), radius + arch * MathF.Sin(angle));
                // Where the body has no skin any more, the well goes on as wide as before.
                if (body.Find(View.Side, new Vector2(z + (arch + 0.004f) * MathF.Cos(angle), radius + (arch + 0.004f) * MathF.Sin(angle))) is { } skin) outer = skin.Place.X - 0.024f;
                ends.Add((new Vector3(outer, at.Y, at.X), new Vector3(0.36f, Math.Min(at.Y, body.Shell.Height(0.5f, at.X) - 0.05f), at.X)));
            }
            var middle = well.Add(new Vector3(0.36f, radius, z), Vector3.UnitX);
            for (var i = 0; i < count; i++)
            {
                var normal = Vector3.Normalize(new Vector3(0, radius, z) - new Vector3(0, ends[i].In.Y, ends[i].In.Z));
                var next = Vector3.Normalize(new Vector3(0, radius, z) - new Vector3(0, ends[i + 1].In.Y, ends[i + 1].In.Z));
                well.Quad(well.Add(ends[i].Out, normal), well.Add(ends[i].In, normal), well.Add(ends[i + 1].In, next), well.Add(ends[i + 1].Out, next));
                // The closing wall is a fan around the axle's line. It adds its own points with
                // normals along x, so the corner to the tube stays sharp.
                well.Triangles.Add((middle, well.Add(ends[i].In, Vector3.UnitX), well.Add(ends[i + 1].In, Vector3.UnitX)));
            }
            this[Slot.Base].Add(well.Wound().Both(), Swatch.Black);
        }
    }

    private void Underside()
    {
        var plate = new Patch();
        var shell = body.Shell;
        var count = detail.Fine ? 16 : 6;
        var (a, b) = (-1, -1);
        for (var i = 0; i <= count; i++)
        {
            // Even steps along the car, whatever the corners do.
            var around = i * 3f / count;
            var place = shell.Point(new Vector2(around, 0));
            var inWell = new[] { true, false }.Any(front => MathF.Abs(place.Z - design.Wheels.Axle(front).Z) < design.Wheels.Axle(front).Radius + design.Wheels.Gap);
            // Beside a wheel the plate narrows to 0.38, just past the wells' inner wall at 0.36,
            // so that it does not cover them from below.
            var x = inWell ? 0.38f : Math.Max(place.X - 0.03f, 0);
            var c = plate.Add(new Vector3(x, place.Y + 0.02f, place.Z), -Vector3.UnitY);
            var d = plate.Add(new Vector3(-x, place.Y + 0.02f, place.Z), -Vector3.UnitY);
            if (a >= 0) plate.Quad(a, b, d, c);
            (a, b) = (c, d);
        }
        this[Slot.Base].Add(plate.Wound(), Swatch.Black);
    }
}
