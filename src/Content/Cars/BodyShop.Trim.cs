using Orvo.Content.Cars.Shaping;

namespace Orvo.Content.Cars;

/// <summary>Everything that is screwed onto the skin.</summary>
internal sealed partial class BodyShop
{
    private void Trim()
    {
        var trim = design.Trim;
        if (trim.BumperHeight > 0)
        {
            foreach (var front in new[] { true, false })
                this[front ? Slot.Front : Slot.Rear].Add(Moulding(BumperPath(front, trim.BumperHeight, 0.16f), trim.BumperSize * 0.62f, trim.BumperSize, -0.012f), trim.Bumper);
        }
        if (trim.Strip > 0) this[Slot.Base].Add(DoorStrip(trim.Strip), trim.StripLook);
        if (trim.ArchCladding > 0)
            foreach (var front in new[] { true, false })
                this[front ? Slot.FrontWings : Slot.RearWings].Add(ArchStrip(front, trim.ArchCladding, 0.07f, 0, 180), Swatch.Plastic);
        Handles();
        if (trim.RoofRails) RoofRails();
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
        var end = (front ? design.Body.Front : design.Body.Rear) + side * design.Body.Width[front ? design.Body.Front : design.Body.Rear];
        var start = z + side * (radius + past);
        var path = new List<(Vector3, Vector3, Vector3)>();
        var count = detail.Fine ? 14 : 5;
        for (var i = 0; i <= count; i++)
        {
            if (body.Find(View.Wrap, new Vector2(start + (end - start) * i / count * 0.9999f, height)) is not { } skin) continue;
            var out1 = Vector3.Normalize(skin.Normal with { Y = 0 });
            path.Add((skin.Place, out1, Vector3.UnitY));
        }
        for (var i = path.Count - 2; i >= 0; i--)
            path.Add((path[i].Item1 * new Vector3(-1, 1, 1), path[i].Item2 * new Vector3(-1, 1, 1), Vector3.UnitY));
        return path;
    }

    /// <summary>A bar with rounded edges in front of the skin.</summary>
    private static Patch Moulding(List<(Vector3 Place, Vector3 Out, Vector3 Up)> path, float deep, float high, float start = 0)
    {
        if (path.Count < 2) return new Patch();
        var (half, round) = (high / 2, Math.Min(high, deep) * 0.28f);
        return Forms.Strip(path, [new(start, half), new(deep - round, half), new(deep, half - round), new(deep, -half + round), new(deep - round, -half), new(start, -half)]);
    }

    private Patch DoorStrip(float height)
    {
        var wheels = design.Wheels;
        var (from, to) = (wheels.Front - wheels.Axle(true).Radius - wheels.Gap - 0.03f, wheels.Rear + wheels.Axle(false).Radius + wheels.Gap + 0.03f);
        var path = new List<(Vector3, Vector3, Vector3)>();
        for (var i = 0; i <= 6; i++)
            if (body.Find(View.Side, new Vector2(from + (to - from) * i / 6, height)) is { } skin) path.Add((skin.Place, skin.Normal, Vector3.UnitY));
        return Moulding(path, 0.012f, 0.04f).Both();
    }

    /// <summary>A band around a wheel arch that widens it.</summary>
    private Patch ArchStrip(bool front, float out1, float high, float from, float to)
    {
        var (z, _, radius, _) = design.Wheels.Axle(front);
        var arch = radius + design.Wheels.Gap;
        var path = new List<(Vector3, Vector3, Vector3)>();
        var count = detail.Fine ? 16 : 6;
        for (var i = 0; i <= count; i++)
        {
            var angle = (from + (to - from) * i / count) * Maths.ToRadians;
            var way = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            var at = new Vector2(z, radius) + way * (arch + 0.003f);
            if (body.Find(View.Side, at) is { } skin) path.Add((skin.Place with { Y = at.Y, Z = at.X }, Vector3.UnitX, new Vector3(0, way.Y, way.X)));
        }
        if (path.Count < 3) return new Patch();
        // From the skin above the arch out to its lip and back below it.
        return Forms.Strip(path, [new(-0.03f, high), new(out1 * 0.45f, high * 0.9f), new(out1 * 0.95f, high * 0.25f), new(out1, 0), new(-0.03f, -0.004f)]).Both();
    }

    private void RoofRails()
    {
        if (design.Seams.Roof is not [var front, var rear, var half]) return;
        var path = Enumerable.Range(0, 9).Select(i =>
        {
            var z = front - 0.1f + (rear - front + 0.2f) * i / 8;
            return new Vector3(half + 0.02f, cabinShell.Height(half + 0.02f, z) + (i is 0 or 8 ? -0.005f : 0.035f), z);
        }).ToList();
        this[Slot.Roof].Add(Forms.Tube(path, 0.014f, detail.Fine ? 6 : 3).Both(), Swatch.Dark);
    }

    private void LoadBed()
    {
        if (design.Bed is not [var from, var to, var half, var depth]) return;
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
            var turn = Maths.LookRotation(Vector3.UnitZ - skin.Normal * skin.Normal.Z, skin.Normal);
            if (!detail.Fine) continue;
            this[Slot.Base].Add(Forms.Box(skin.Place + skin.Normal * 0.012f, new Vector3(0.024f, 0.022f, 0.17f), 0.01f, 1, turn).Both(), design.Trim.Handles);
        }
    }

    private void Mirrors()
    {
        var at = design.Trim.Mirror;
        if (at.Length < 2 || (cabin.Find(View.Side, new Vector2(at[0], at[1])) ?? body.Find(View.Side, new Vector2(at[0], at[1]))) is not { } skin) return;
        var size = design.Trim.MirrorSize ?? new Vector3(0.17f, 0.115f, 0.085f);
        var part = this[Slot.Mirrors];
        var center = skin.Place + new Vector3(0.05f + size.X / 2, 0.03f, -0.01f);
        part.Add(Forms.Box(center, size, Math.Min(size.Y, size.Z) * 0.48f, detail.Fine ? 2 : 1).Both(), Finish.Paint);
        if (!detail.Fine) return;
        part.Add(Forms.Tube([skin.Place - new Vector3(0.03f, 0.015f, 0), center - new Vector3(size.X * 0.3f, size.Y * 0.3f, 0)], 0.013f, 5).Both(), Swatch.Plastic);
        part.Add(Forms.Box(center - new Vector3(0, 0, size.Z / 2), new Vector3(size.X - 0.035f, size.Y - 0.03f, 0.006f), 0.002f).Both(), Swatch.Mirror);
    }

    private void Pipes()
    {
        foreach (var pipe in design.Trim.Exhausts)
        {
            // A pipe below the body ends with its lower edge, one in the skin with the skin.
            var along = design.Body.Rear - (design.Body.Width[design.Body.Rear] - pipe[0]);
            var end = body.Find(View.Wrap, new Vector2(along, pipe[1]))?.Place.Z
                ?? Enumerable.Range(0, 21).Select(i => body.Shell.Point(new Vector2(2 + i / 20f, 0))).MinBy(place => MathF.Abs(place.X - pipe[0])).Z + 0.03f;
            var tip = new Vector3(pipe[0], pipe[1], end - 0.015f);
            var radius = pipe[2];
            var tube = Forms.Lathe(tip, -Vector3.UnitZ, [new(-0.14f, radius), new(0, radius), new(0.004f, radius * 0.94f), new(0, radius * 0.86f), new(-0.16f, radius * 0.84f), new(-0.16f, 0)], detail.Fine ? 12 : 5);
            this[Slot.Rear].Add(design.Trim.TwoSided ? tube.Both() : tube, Swatch.Steel);
        }
    }

    private void Wipers()
    {
        if (!detail.Fine) return;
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
            if (body.Find(View.Wrap, new Vector2(end - (front ? 0.002f : -0.002f), height)) is not { } skin) continue;
            var out1 = skin.Normal with { X = 0 };
            var place = skin.Place with { X = 0 } + out1 * 0.012f;
            if (design.Trim.BumperHeight > 0 && MathF.Abs(design.Trim.BumperHeight - height) < design.Trim.BumperSize) place += out1 * design.Trim.BumperSize * 0.62f;
            plates[front ? Slot.Front : Slot.Rear] = (place, Maths.LookRotation(out1));
        }
    }

    private readonly Dictionary<Slot, (Vector3 Place, Quaternion Turn)> plates = [];

    public IReadOnlyDictionary<Slot, (Vector3 Place, Quaternion Turn)> PlatePlaces => plates;
}
