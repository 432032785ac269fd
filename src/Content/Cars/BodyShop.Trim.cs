/*
 * Mounts the add-on parts of a car: bumper bars, door strips, arch bands, handles, mirrors, pipes,
 * wipers, roof rails and number plates, and also lines the load bed. Trim runs through them,
 * except for LoadBed, and switches some by the design's sizes and the chosen variant. Most parts
 * ask the body or cabin for the skin at a given place, stand off from it along its normal and are
 * left out, wholly or point by point, where no skin is found. Pipes and Plates also record places
 * that the two public properties hand out, so these are empty until Trim has run.
 */
using Orvo.Content.Cars.Shaping;

namespace Orvo.Content.Cars;

/// <summary>Everything that is screwed onto the skin.</summary>
internal sealed partial class BodyShop
{
    private void Trim()
    {
        var trim = design.Trim;
        if (trim.BumperHeight > 0 && (variant < 2 || trim.Rugged))
        {
            foreach (var front in new[] { true, false })
                this[front ? Slot.Front : Slot.Rear].Add(Moulding(BumperPath(front, trim.BumperHeight, 0.16f), trim.BumperSize * 0.62f, trim.BumperSize, -0.012f), trim.Bumper);
        }
        if (trim.Strip > 0) this[Slot.Base].Add(DoorStrip(trim.Strip), trim.StripLook);
        // Each further variant widens the band by 40 % of the design's value, so variant 2 gives
        // 1.8 times as much; 0 means no cladding.
        if (trim.ArchCladding > 0)
            foreach (var front in new[] { true, false })
                this[front ? Slot.FrontWings : Slot.RearWings].Add(ArchStrip(front, trim.ArchCladding * (1 + 0.4f * variant), 0.07f), Swatch.Plastic);
        Handles();
        if (trim.RoofRails && variant == 0) RoofRails();
        Mirrors();
        Pipes();
        Wipers();
        Plates();
    }

    /// <summary>Points on the skin around an end of the car, from one wheel arch to the other.</summary>
    private List<(Vector3 Place, Vector3 Out, Vector3 Up)> BumperPath(bool front, float height, float past)
    {
        var (z, _, radius, _) = design.Wheels.Axle(front);
        var side = front ? 1 : -1;
        // In the wrapped view the first coordinate runs along the side and then on across the end,
        // so the middle of the car lies at the end plus the half width there: a front at 2.0 with
        // 0.8 gives 2.8. For the rear both signs turn round.
        var end = (front ? design.Body.Front : design.Body.Rear) + side * design.Body.Width[front ? design.Body.Front : design.Body.Rear];
        var start = z + side * (radius + past);
        var path = new List<(Vector3, Vector3, Vector3)>();
        var count = detail.Fine ? 14 : 5;
        for (var i = 0; i <= count; i++)
        {
            // The factor 0.9999 keeps the last point just short of the middle line. A point
            // without skin is dropped, which makes the path shorter.
            if (body.Find(View.Wrap, new Vector2(start + (end - start) * i / count * 0.9999f, height)) is not { } skin) continue;
            var out1 = Vector3.Normalize(skin.Normal with { Y = 0 });
            path.Add((skin.Place, out1, Vector3.UnitY));
        }
        // The way back mirrors the points in reverse order, so the path runs on to the other arch.
        // It leaves out the last point found, which lies at the middle and would otherwise be
        // there twice.
        for (var i = path.Count - 2; i >= 0; i--)
            path.Add((path[i].Item1 * new Vector3(-1, 1, 1), path[i].Item2 * new Vector3(-1, 1, 1), Vector3.UnitY));
        return path;
    }

    /// <summary>A bar with rounded edges in front of the skin.</summary>
    private static Patch Moulding(List<(Vector3 Place, Vector3 Out, Vector3 Up)> path, float deep, float high, float start = 0)
    {
        if (path.Count < 2) return new Patch();
        // The profile is given as distance from the skin and height, with cut corners. The door
        // strip, 0.012 deep and 0.04 high, gets corners of 0.28 * 0.012 = 0.0034; a start below 0
        // sinks the bar's back into the skin.
        var (half, round) = (high / 2, Math.Min(high, deep) * 0.28f);
        return Forms.Strip(path, [new(start, half), new(deep - round, half), new(deep, half - round), new(deep, -half + round), new(deep - round, -half), new(start, -half)]);
    }

    private Patch DoorStrip(float height)
    {
        var wheels = design.Wheels;
        // The strip runs from 3 cm behind the front arch to 3 cm ahead of the rear one, so it
        // stays clear of both openings.
        var (from, to) = (wheels.Front - wheels.Axle(true).Radius - wheels.Gap - 0.03f, wheels.Rear + wheels.Axle(false).Radius + wheels.Gap + 0.03f);
        var path = new List<(Vector3, Vector3, Vector3)>();
        for (var i = 0; i <= 6; i++)
            if (body.Find(View.Side, new Vector2(from + (to - from) * i / 6, height)) is { } skin) path.Add((skin.Place, skin.Normal, Vector3.UnitY));
        return Moulding(path, 0.012f, 0.04f).Both();
    }

    /// <summary>A band around a wheel arch that widens it. Its upper edge lies on the skin, whatever the wing's shape.</summary>
    private Patch ArchStrip(bool front, float out1, float high)
    {
        var (z, _, radius, _) = design.Wheels.Axle(front);
        var arch = radius + design.Wheels.Gap;
        var count = detail.Fine ? 16 : 6;
        var band = new Patch();
        int[]? last = null;
        for (var i = 0; i <= count; i++)
        {
            var way = new Vector2(MathF.Cos(i * MathF.PI / count), MathF.Sin(i * MathF.PI / count));
            var center = new Vector2(z, radius);
            // Where the arch has no skin the point is skipped but last stays, so the band bridges
            // the gap to the next point found.
            if (body.Find(View.Side, center + way * (arch + 0.003f)) is not { } edge) continue;
            // Near the top of a low wing the band gets narrower.
            var (width, upper) = (high, body.Find(View.Side, center + way * (arch + high)));
            while (upper is not { Normal.X: > 0.35f } && width > 0.012f) upper = body.Find(View.Side, center + way * (arch + (width *= 0.7f)));
            // The loop before this shrinks the width by 0.7 until the skin there faces far enough
            // sideways: 0.07, 0.049, 0.034 and so on to 0.0118, where it gives up. If even that
            // finds no skin, the band ends at the arch's edge.
            var top = upper?.Place ?? edge.Place;
            var up = new Vector3(0, way.Y, way.X);
            var lip = (edge.Place with { Y = radius + way.Y * arch, Z = z + way.X * arch }) + Vector3.UnitX * out1;
            var shoulder = Vector3.Lerp(lip, top, 0.4f) + Vector3.UnitX * (out1 * 0.32f);
            var inside = lip - Vector3.UnitX * (out1 + 0.02f);
            // From the skin over the shoulder to the lip, then back to 2 cm behind the skin. The
            // lip is added twice with different normals to keep a sharp edge, so no quad joins
            // entries 2 and 3.
            int[] row =
            [
                band.Add(top - Vector3.UnitX * 0.002f, Vector3.Normalize(up + Vector3.UnitX)), band.Add(shoulder, Vector3.Normalize(up * 0.5f + Vector3.UnitX)),
                band.Add(lip, Vector3.Normalize(up * 0.15f + Vector3.UnitX)), band.Add(lip, -up), band.Add(inside, -up),
            ];
            if (last is not null)
            {
                band.Quad(last[0], last[1], row[1], row[0]);
                band.Quad(last[1], last[2], row[2], row[1]);
                band.Quad(last[3], last[4], row[4], row[3]);
            }
            last = row;
        }
        return band.Wound().Both();
    }

    private void RoofRails()
    {
        // Rails need exactly three values in the roof's seams; with any other number there are
        // none.
        if (design.Seams.Roof is not [var front, var rear, var half]) return;
        var path = Enumerable.Range(0, 9).Select(i =>
        {
            // The rail begins and ends 10 cm inside the two seams. Its end points lie 5 mm below
            // the roof and the others 35 mm above it, so it seems to grow out of the roof.
            var z = front - 0.1f + (rear - front + 0.2f) * i / 8;
            return new Vector3(half + 0.02f, cabinShell.Height(half + 0.02f, z) + (i is 0 or 8 ? -0.005f : 0.035f), z);
        }).ToList();
        this[Slot.Roof].Add(Forms.Tube(path, 0.014f, detail.Fine ? 6 : 3).Both(), Swatch.Dark);
    }

    private void LoadBed()
    {
        if (design.Bed is not [var from, var to, var half, var depth]) return;
        // Half an outline from the front middle to the rear middle, as Tub expects. The bed's
        // front end has to come first, or the walls' normals point outwards.
        var (walls, floor) = Tub([new(0, from), new(half, from), new(half, to), new(0, to)], depth);
        this[Slot.Base].Add(walls, Finish.Paint);
        this[Slot.Base].Add(floor, Swatch.Plastic);
    }

    private void Handles()
    {
        var places = design.Trim.HandlePlaces;
        foreach (var place in places)
        {
            if (body.Find(View.Side, new Vector2(place[0], place[1])) is not { } skin) continue;
            // Taking the normal's share out of the z axis leaves the direction along the car that
            // lies in the skin. The handle's long side follows it, and its back stays 1 mm off the
            // skin: 0.012 less half of 0.022.
            var turn = Maths.LookRotation(Vector3.UnitZ - skin.Normal * skin.Normal.Z, skin.Normal);
            if (!detail.Fine) continue;
            this[Slot.Base].Add(Forms.Box(skin.Place + skin.Normal * 0.012f, new Vector3(0.024f, 0.022f, 0.17f), 0.01f, 1, turn).Both(), design.Trim.Handles);
        }
    }

    private void Mirrors()
    {
        var at = design.Trim.Mirror;
        // The cabin is asked first and the body second, so a mirror can stand on the window's
        // corner or on the door; without either there is none.
        if (at.Length < 2 || (cabin.Find(View.Side, new Vector2(at[0], at[1])) ?? body.Find(View.Side, new Vector2(at[0], at[1]))) is not { } skin) return;
        var size = design.Trim.MirrorSize ?? new Vector3(0.17f, 0.115f, 0.085f);
        // The first choice is a slim wing of paint, the second a small black one on a long arm.
        if (variant == 1) size *= new Vector3(1.06f, 0.72f, 1.15f);
        if (variant >= 2) size *= new Vector3(0.82f, 0.74f, 0.8f);
        var part = this[Slot.Mirrors];
        // Half the width is added to the arm's length, so the gap to the skin stays the same for
        // any size: 0.05 + 0.17 / 2 = 0.135 for the standard mirror.
        var center = skin.Place + new Vector3((variant >= 2 ? 0.09f : 0.05f) + size.X / 2, variant >= 2 ? 0.05f : 0.03f, -0.01f);
        var house = Forms.Box(center, size, Math.Min(size.Y, size.Z) * 0.48f, detail.Fine ? 2 : 0).Both();
        if (variant >= 2) part.Add(house, Swatch.Carbon);
        else part.Add(house, Finish.Paint);
        if (!detail.Fine) return;
        part.Add(Forms.Tube([skin.Place - new Vector3(0.03f, 0.015f, 0), center - new Vector3(size.X * 0.3f, size.Y * 0.3f, 0)], variant >= 2 ? 0.008f : 0.013f, 5).Both(), Swatch.Plastic);
        part.Add(Forms.Box(center - new Vector3(0, 0, size.Z / 2), new Vector3(size.X - 0.035f, size.Y - 0.03f, 0.006f), 0.002f).Both(), Swatch.Mirror);
    }

    private void Pipes()
    {
        // Other bumpers bring wider pipes, and the second one brings them to both sides.
        foreach (var stock in design.Trim.Exhausts)
        {
            // A new array, because the design's own values must stay as they are. Variant 2 widens
            // the radius by 1.44.
            float[] pipe = [stock[0], stock[1], stock[2] * (1 + 0.22f * variant)];
            // A pipe below the body ends with its lower edge, one in the skin with the skin.
            var along = design.Body.Rear - (design.Body.Width[design.Body.Rear] - pipe[0]);
            // If the pipe's height meets no skin, the body's lower edge is sampled at 21 points
            // around the rear corner, and the one nearest to the pipe's x gives the end.
            var end = body.Find(View.Wrap, new Vector2(along, pipe[1]))?.Place.Z
                ?? Enumerable.Range(0, 21).Select(i => body.Shell.Point(new Vector2(2 + i / 20f, 0))).MinBy(place => MathF.Abs(place.X - pipe[0])).Z + 0.03f;
            var tip = new Vector3(pipe[0], pipe[1], end - 0.015f);
            var radius = pipe[2];
            // The profile pairs a distance along the pipe with a radius: along the outside to the
            // tip, over the rim, back inside and closed at radius 0, so the pipe looks hollow but
            // cannot be seen through.
            var tube = Forms.Lathe(tip, -Vector3.UnitZ, [new(-0.14f, radius), new(0, radius), new(0.004f, radius * 0.94f), new(0, radius * 0.86f), new(-0.16f, radius * 0.84f), new(-0.16f, 0)], detail.Fine ? 12 : 5);
            var twoSided = design.Trim.TwoSided || variant >= 2;
            this[Slot.Rear].Add(twoSided ? tube.Both() : tube, variant == 3 ? Swatch.Brass : Swatch.Steel);
            foreach (var side in twoSided ? (ReadOnlySpan<int>)[1, -1] : [1]) exhausts.Add(tip * new Vector3(side, 1, 1));
        }
    }

    private void Wipers()
    {
        if (!detail.Fine) return;
        // Each pair is the x of the pivot and of the tip. The skin is searched at the positive x
        // and the sign put back afterwards; every step also climbs 2.2 cm, which lays the blade at
        // a slant.
        foreach (var (from, to) in new[] { (-0.02f, -0.52f), (0.5f, 0.06f) })
        {
            var path = new List<Vector3>();
            for (var i = 0; i <= 3; i++)
            {
                var x = from + (to - from) * i / 3;
                var along = design.Cabin.Front + design.Cabin.Width[design.Cabin.Front] - MathF.Abs(x);
                var foot = WindscreenFoot(along) + 0.03f + 0.022f * i;
                if (cabin.Find(View.Wrap, new Vector2(along, foot)) is { } skin) path.Add((skin.Place + skin.Normal * 0.012f) * new Vector3(MathF.Sign(x), 1, 1));
            }
            if (path.Count > 1) this[Slot.Base].Add(Forms.Tube(path, 0.007f, 4), Swatch.Black);
        }
    }

    // The lowest point of the windscreen that the body does not cover.
    private float WindscreenFoot(float along)
    {
        // Climbs in steps of 1 cm and takes the first height at which the cabin's skin shows above
        // the body; if none does, 0.9 stands in.
        for (var y = 0.5f; y < 1.4f; y += 0.01f)
            if (cabin.Find(View.Wrap, new Vector2(along, y)) is { } skin && skin.Place.Y > body.Shell.Height(skin.Place.X, skin.Place.Z)) return y;
        return 0.9f;
    }

    private void Plates()
    {
        foreach (var front in new[] { true, false })
        {
            var height = front ? design.Trim.FrontPlate : design.Trim.RearPlate;
            if (height <= 0) continue;
            var end = front ? design.Body.Front + design.Body.Width[design.Body.Front] : design.Body.Rear - design.Body.Width[design.Body.Rear];
            // The search stops 2 mm short of the middle line, because the view ends there; x is
            // set to 0 afterwards.
            if (body.Find(View.Wrap, new Vector2(end - (front ? 0.002f : -0.002f), height)) is not { } skin) continue;
            var out1 = skin.Normal with { X = 0 };
            var place = skin.Place with { X = 0 } + out1 * 0.012f;
            // At the bumper's height the plate moves out by the bar's depth, so it lies on the bar
            // and not inside it. The factor 0.62 has to match the one in Trim; a size of 0.15
            // gives 0.093.
            if (design.Trim.BumperHeight > 0 && MathF.Abs(design.Trim.BumperHeight - height) < design.Trim.BumperSize) place += out1 * design.Trim.BumperSize * 0.62f;
            plates[front ? Slot.Front : Slot.Rear] = (place, Maths.LookRotation(out1));
        }
    }

    /// <summary>
    /// Holds no entry for an end whose plate height is 0 or whose skin was not found, so readers
    /// have to expect a missing slot.
    /// </summary>
    private readonly Dictionary<Slot, (Vector3 Place, Quaternion Turn)> plates = [];
    /// <summary>
    /// Pipes only appends here, so a second run on the same object would list each end twice.
    /// </summary>
    private readonly List<Vector3> exhausts = [];

    /// <summary>Ends of the exhaust pipes; they belong to the rear bumper.</summary>
    public IReadOnlyList<Vector3> ExhaustPlaces => exhausts;

    public IReadOnlyDictionary<Slot, (Vector3 Place, Quaternion Turn)> PlatePlaces => plates;
}
