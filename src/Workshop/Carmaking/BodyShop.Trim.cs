using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>Everything that is screwed onto the skin.</summary>
internal sealed partial class BodyShop
{
    private void Trim()
    {
        var trim = design.Trim;
        foreach (var front in new[] { true, false })
        {
            if (!HasBar(front)) continue;
            var (part, path, depth) = (this[front ? Slot.Front : Slot.Rear], BumperPath(front, trim.BumperHeight, 0.16f), trim.BumperSize * BarDepth);
            var bar = Moulding(path, depth, trim.BumperSize, -0.012f);
            // The bar hides the new parts below it, so most variants also change the look of the bar.
            if (!trim.Rugged && variant == 2 || variant == 1 && trim.Bumper == Swatch.Plastic) part.Add(bar, Finish.Paint);
            else part.Add(bar, !trim.Rugged && variant > 2 ? Swatch.Carbon : trim.Bumper);
            if (!trim.Rugged && variant == 2) part.Add(Moulding(path, depth + 0.005f, trim.BumperSize * 0.36f), Swatch.Plastic);
        }
        if (trim.Strip > 0) this[Slot.Base].Add(DoorStrip(trim.Strip), trim.StripLook);
        if (trim.ArchCladding > 0)
            foreach (var front in new[] { true, false })
                this[front ? Slot.FrontWings : Slot.RearWings].Add(ArchStrip(front, trim.ArchCladding * (1 + 0.4f * variant), 0.07f), Swatch.Plastic);
        Handles();
        if (trim.RoofRails && variant == 0) RoofRails();
        Mirrors();
        Pipes();
        Wipers();
        Plates();
        Badges();
        Tail();
        FogLamps();
        if (trim.SpareWheel > 0 && variant == 0) SpareWheel(trim.SpareWheel);
    }

    /// <summary>How far a bumper bar stands out from the body, as a share of its height.</summary>
    private const float BarDepth = 0.62f;

    /// <summary>
    /// Whether a bumper stands out from this end as a bar. From the second variant on, road cars have one that is part of the body instead, if the body
    /// reaches low enough.
    /// </summary>
    private bool HasBar(bool front) => design.Trim.BumperHeight > 0 && (variant < 2 || design.Trim.Rugged || !IsDeep(BumperEnd(front)));

    /// <summary>Whether the body has room for a bumper of its own.</summary>
    private static bool IsDeep(End end) => end.High - end.Low > 0.16f;

    private void FogLamps()
    {
        if (!detail.Fine || variant > 1 || design.Trim.FogLamp is not [var along, var height, var radius]) return;
        if (body.Find(View.Wrap, new Vector2(along, height)) is not { } skin) return;
        var forward = Vector3.Normalize(skin.Normal + Vector3.UnitZ);
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            var mirror = new Vector3(side, 1, 1);
            Light(this[Slot.Front], (skin.Place + skin.Normal * 0.02f) * mirror, forward * mirror, radius, Swatch.Reflector);
        }
        this[Slot.Front].Add(Forms.Lathe(skin.Place - forward * 0.02f, forward,
            [new(0, radius * 1.5f), new(0.03f, radius * 1.4f), new(0.037f, radius * 1.2f), new(0.03f, radius)], 16).Both(), Swatch.Black);
    }

    // The badge of the car's make, a different shape for each.
    private void Badges()
    {
        if (!detail.Fine || design.Trim.Badge is not [var nose, var tail]) return;
        foreach (var front in (ReadOnlySpan<bool>)[true, false])
        {
            var end = BumperEnd(front);
            if (body.Find(View.Wrap, new Vector2(end.Middle - (front ? 0.002f : -0.002f), front ? nose : tail)) is not { } skin) continue;
            var outwards = Vector3.Normalize(skin.Normal with { X = 0 });
            var up = Vector3.Normalize(Vector3.UnitY - outwards * outwards.Y);
            var shape = Make switch
            {
                "HALVREN" => Polygon(16, 0.034f),
                "LUNEV" => [new(-0.028f, 0.03f), new(0.028f, 0.03f), new(0.028f, 0), new(0, -0.034f), new(-0.028f, 0)],
                "TOKARI" => [new(-0.045f, -0.016f), new(-0.015f, 0.02f), new(0.045f, 0.02f), new(0.015f, -0.016f)],
                "ELLERY" => [.. Polygon(14, 0.03f).Select(point => point * new Vector2(1.6f, 0.8f))],
                "OXHORN" => [new(-0.07f, 0.03f), new(-0.05f, 0), new(0, -0.018f), new(0.05f, 0), new(0.07f, 0.03f), new(0.03f, 0.012f), new(-0.03f, 0.012f)],
                "BRANNOCK" => [new(-0.075f, 0.012f), new(0.075f, 0.012f), new(0.06f, -0.012f), new(-0.06f, -0.012f)],
                _ => Polygon(4, 0.038f),
            };
            // In front the badge belongs to the part that it lies on: the bonnet, or the panel before it.
            // The right side of the shape is on the right for somebody who looks at the badge.
            this[!front ? Slot.Base : HoodBox(design) is not { } hood || skin.Place.Z < hood.Front ? Slot.Hood : Slot.FrontWings]
                .Add(Forms.Plate(skin.Place with { X = 0 } + outwards * 0.004f, Vector3.Cross(up, -outwards), up, shape, 0.01f), Swatch.Silver);
        }

        static Vector2[] Polygon(int corners, float radius) =>
            [.. Enumerable.Range(0, corners).Select(i => radius * new Vector2(MathF.Sin(i * MathF.Tau / corners), MathF.Cos(i * MathF.Tau / corners)))];
    }

    private void SpareWheel(float height)
    {
        if (body.Find(View.Wrap, new Vector2(BumperEnd(front: false).Middle + 0.12f, height)) is not { } skin) return;
        var radius = design.Wheels.Radius * 0.97f;
        var hub = skin.Place with { X = 0.1f };
        var sides = detail.Fine ? 24 : 8;
        this[Slot.Base].Add(Forms.Lathe(hub, -Vector3.UnitZ, [new(0.02f, 0), new(0.02f, radius * 0.9f), new(0.05f, radius), new(0.2f, radius),
            new(0.235f, radius * 0.92f), new(0.235f, radius * 0.66f)], sides), Swatch.Rubber);
        this[Slot.Base].Add(Forms.Lathe(hub, -Vector3.UnitZ, [new(0.235f, radius * 0.68f), new(0.25f, radius * 0.6f), new(0.25f, radius * 0.16f),
            new(0.262f, radius * 0.14f), new(0.262f, 0)], sides), Finish.Paint);
    }

    /// <summary>How many points a bumper's path has when nothing on the skin interrupts it.</summary>
    private int BumperPoints => detail.Fine ? 29 : 11;

    /// <summary>Points on the skin around an end of the car, from one wheel arch to the other.</summary>
    /// <param name="past">How far beyond the wheel it begins.</param>
    private List<(Vector3 Place, Vector3 Out, Vector3 Up)> BumperPath(bool front, float height, float past)
    {
        var (z, _, radius, _) = design.Wheels.Axle(front);
        var side = front ? 1 : -1;
        var end = (front ? design.Body.Front : design.Body.Rear) + side * design.Body.Width[front ? design.Body.Front : design.Body.Rear];
        var start = z + side * (radius + past);
        var path = new List<(Vector3, Vector3, Vector3)>();
        var count = BumperPoints / 2;
        for (var i = 0; i <= count; i++)
        {
            if (body.Find(View.Wrap, new Vector2(start + (end - start) * i / count * 0.9999f, height)) is not { } skin) continue;
            var outwards = Vector3.Normalize(skin.Normal with { Y = 0 });
            path.Add((skin.Place, outwards, Vector3.UnitY));
        }
        for (var i = path.Count - 2; i >= 0; i--)
            path.Add((path[i].Item1 * new Vector3(-1, 1, 1), path[i].Item2 * new Vector3(-1, 1, 1), Vector3.UnitY));
        return path;
    }

    /// <summary>A bar with rounded edges in front of the skin.</summary>
    /// <param name="start">Where its back lies; below 0 it is sunk into the skin.</param>
    private static Patch Moulding(List<(Vector3 Place, Vector3 Out, Vector3 Up)> path, float depth, float height, float start = 0)
    {
        if (path.Count < 2) return new Patch();
        var (half, round) = (height / 2, Math.Min(height, depth) * 0.28f);
        // Slightly barrelled: chrome then shows sky above and ground below.
        return Forms.Strip(path, [new(start, half), new(depth - round * 1.3f, half), new(depth - round * 0.35f, half - round), new(depth, half * 0.2f),
            new(depth - round * 0.15f, -half * 0.4f), new(depth - round, -half), new(start, -half)]);
    }

    private Patch DoorStrip(float height)
    {
        var wheels = design.Wheels;
        var (from, to) = (wheels.Front - wheels.Axle(front: true).Radius - wheels.Gap - 0.03f, wheels.Rear + wheels.Axle(front: false).Radius + wheels.Gap + 0.03f);
        var path = new List<(Vector3, Vector3, Vector3)>();
        var count = detail.Fine ? 6 : 2;
        for (var i = 0; i <= count; i++)
            if (body.Find(View.Side, new Vector2(from + (to - from) * i / count, height)) is { } skin) path.Add((skin.Place, skin.Normal, Vector3.UnitY));
        return Moulding(path, 0.012f, 0.04f).Both();
    }

    /// <summary>Points across the band of a wheel arch; the first lies on its upper edge.</summary>
    private const int ArchRow = 6;

    /// <summary>A band around a wheel arch that widens it. Its upper edge lies on the skin, whatever the wing's shape.</summary>
    private Patch ArchStrip(bool front, float reach, float fullWidth)
    {
        var (z, _, radius, _) = design.Wheels.Axle(front);
        var arch = radius + design.Wheels.Gap;
        var count = detail.Fine ? 28 : 6;
        var band = new Patch();
        int[]? last = null;
        var center = new Vector2(z, radius);
        // The band runs only where the body surrounds the wheel: below the body there is nothing to carry it.
        const int Samples = 60;
        var ends = Enumerable.Range(0, Samples + 1).Where(i => body.Find(View.Side, center + Direction((float)i / Samples) * (arch + 0.003f)) is not null).ToList();
        if (ends.Count < 2) return band;
        var (first, beyond) = ((float)ends[0] / Samples, (float)ends[^1] / Samples);
        // On a low wing the whole band is narrowed to what fits at its tightest place.
        var width = fullWidth;
        for (var i = 0; i <= count; i++)
            while (width > 0.014f && body.Find(View.Side, center + Direction(At(i)) * (arch + width)) is not { Normal.X: > 0.35f }) width *= 0.85f;
        var x = design.Body.Width[z];
        for (var i = 0; i <= count; i++)
        {
            var direction = Direction(At(i));
            // Towards its ends it sinks into the wing.
            var rise = Math.Min(1, 0.2f + Math.Min(i, count - i) / (count * 0.2f));
            if (body.Find(View.Side, center + direction * (arch + 0.003f)) is { } edge) x = edge.Place.X;
            var top = body.Find(View.Side, center + direction * (arch + width))?.Place ?? new Vector3(x, radius + direction.Y * (arch + width), z + direction.X * (arch + width));
            var up = new Vector3(0, direction.Y, direction.X);
            // The band's lip lies a hair inside the arch and covers the arch's own lip.
            var lip = new Vector3(x + reach * rise, radius + direction.Y * (arch - 0.004f), z + direction.X * (arch - 0.004f));
            var inside = lip - Vector3.UnitX * (reach * rise + 0.02f);
            int[] row =
            [
                band.Add(top - Vector3.UnitX * 0.002f, Vector3.Normalize(up + Vector3.UnitX)),
                band.Add(Between(lip, top, direction, 0.7f, reach * rise * 0.18f), Vector3.Normalize(up * 0.7f + Vector3.UnitX)),
                band.Add(Between(lip, top, direction, 0.35f, reach * rise * 0.36f), Vector3.Normalize(up * 0.4f + Vector3.UnitX)),
                band.Add(lip, Vector3.Normalize(up * 0.15f + Vector3.UnitX)), band.Add(lip, -up), band.Add(inside, -up),
            ];
            if (last is not null)
                foreach (var k in (ReadOnlySpan<int>)[0, 1, 2, 4]) band.Quad(last[k], last[k + 1], row[k + 1], row[k]);
            last = row;
        }
        return band.Wound().Both();

        // The wing bulges below the band, so each point of the band is kept above the skin.
        Vector3 Between(Vector3 lip, Vector3 top, Vector2 direction, float share, float swell)
        {
            var place = Vector3.Lerp(lip, top, share) + Vector3.UnitX * swell;
            return body.Find(View.Side, center + direction * (arch + width * share)) is { } skin ? place with { X = Math.Max(place.X, skin.Place.X + 0.009f) } : place;
        }

        float At(int i) => Maths.Lerp(first, beyond, i / (float)count);

        static Vector2 Direction(float share) => new(MathF.Cos(share * MathF.PI), MathF.Sin(share * MathF.PI));
    }

    private void RoofRails()
    {
        if (design.Seams.Roof is not [var front, var rear, var half]) return;
        var count = detail.Fine ? 8 : 3;
        var path = Enumerable.Range(0, count + 1).Select(i =>
        {
            var z = front - 0.1f + (rear - front + 0.2f) * i / count;
            return new Vector3(half + 0.02f, cabinShell.Height(half + 0.02f, z) + (i == 0 || i == count ? -0.005f : 0.035f), z);
        }).ToList();
        this[Slot.Roof].Add(Forms.Tube(path, 0.014f, detail.Fine ? 6 : 3).Both(), Swatch.Dark);
    }

    private void LoadBed()
    {
        if (design.Bed is not [var from, var to, var half, var height]) return;
        var (walls, floor) = Tub([new(0, from), new(half, from), new(half, to), new(0, to)], height);
        this[Slot.Base].Add(walls, Finish.Paint);
        this[Slot.Base].Add(floor, Swatch.Carpet);
    }

    private void Handles()
    {
        if (!detail.Fine) return;
        foreach (var place in design.Trim.HandlePlaces)
        {
            if (body.Find(View.Side, new Vector2(place[0], place[1])) is not { } skin) continue;
            var turn = Maths.LookRotation(Vector3.UnitZ - skin.Normal * skin.Normal.Z, skin.Normal);
            this[Slot.Base].Add(Forms.Box(skin.Place + skin.Normal * 0.012f, new Vector3(0.024f, 0.022f, 0.17f), 0.01f, 1, turn).Both(), design.Trim.Handles);
        }
    }

    private void Mirrors()
    {
        var at = design.Trim.Mirror;
        if (at.Length < 2 || (cabin.Find(View.Side, new Vector2(at[0], at[1])) ?? body.Find(View.Side, new Vector2(at[0], at[1]))) is not { } skin) return;
        var size = design.Trim.MirrorSize ?? new Vector3(0.17f, 0.115f, 0.085f);
        // The first variant is a slim painted mirror, the others are small black ones on a long arm.
        if (variant == 1) size *= new Vector3(1.06f, 0.72f, 1.15f);
        if (variant >= 2) size *= new Vector3(0.82f, 0.74f, 0.8f);
        var part = this[Slot.Mirrors];
        var center = skin.Place + new Vector3((variant >= 2 ? 0.09f : 0.05f) + size.X / 2, variant >= 2 ? 0.05f : 0.03f, -0.01f);
        // The housing is blunt towards the driver and drawn in towards the wind; its lower half is trim.
        var house = Forms.Pebble(center, size with { Z = size.Z * 1.25f }, 3.2f, 0.35f, detail.Fine ? 14 : 6, detail.Fine ? 7 : 2).Both();
        if (variant >= 2) part.Add(house, Swatch.Carbon);
        else part.Add(house, Finish.Paint);
        if (!detail.Fine) return;
        part.Add(Forms.Pebble(center - new Vector3(0, size.Y * 0.25f, 0), new Vector3(size.X * 1.03f, size.Y * 0.54f, size.Z * 1.29f), 3.2f, 0.35f, 14, 5)
            .Both(), Swatch.Plastic);
        part.Add(Forms.Strip([(skin.Place - new Vector3(0.03f, 0.012f, 0), Vector3.UnitZ, Vector3.UnitY),
            (center - new Vector3(size.X * 0.2f, size.Y * 0.36f, 0), Vector3.UnitZ, Vector3.UnitY)],
            [new(-0.03f, 0.012f), new(0.03f, 0.006f), new(0.03f, -0.006f), new(-0.03f, -0.012f), new(-0.03f, 0.012f)]).Both(), Swatch.Plastic);
        var (glass, open) = (center - new Vector3(0, 0, size.Z * 0.57f), new Vector2(size.X * 0.86f, size.Y * 0.82f));
        part.Add(Forms.Pebble(glass, new Vector3(open, 0.02f), 3.2f, 0, 14, 3).Both(), Swatch.Mirror);
        foreach (var side in (ReadOnlySpan<int>)[1, -1]) AddGlass(Slot.Mirrors, (glass - Vector3.UnitZ * 0.01f) * new Vector3(side, 1, 1), open * 0.94f);
    }

    private readonly List<(Slot Slot, Vector3 Place, Vector2 Size)> mirrorGlasses = [];

    /// <summary>The glasses in which the driver sees the road behind him.</summary>
    public IReadOnlyList<(Slot Slot, Vector3 Place, Vector2 Size)> MirrorGlasses => mirrorGlasses;

    // The mirror image lies just in front of the polished piece that other players see instead.
    private void AddGlass(Slot slot, Vector3 place, Vector2 size) => mirrorGlasses.Add((slot, place - Vector3.UnitZ * 0.002f, size));

    private void Pipes()
    {
        // Each variant has wider pipes than the one before; from the second on they are on both sides.
        foreach (var stock in design.Trim.Exhausts)
        {
            float[] pipe = [stock[0], stock[1], stock[2] * (1 + 0.22f * variant)];
            // A pipe in the skin ends a little behind it and behind the bars of a grille there; one below the body hangs from its lower edge.
            var radius = pipe[2];
            var along = design.Body.Rear - (design.Body.Width[design.Body.Rear] - pipe[0]);
            // The point of the body's lower edge, from the corner to the middle of the tail, that is as far aside as the pipe.
            var edge = Enumerable.Range(0, 21).Select(i => body.Shell.Point(new Vector2(2 + i / 20f, 0))).MinBy(place => MathF.Abs(place.X - pipe[0]));
            var tip = body.Find(View.Wrap, new Vector2(along, pipe[1])) is { } skin
                ? new Vector3(pipe[0], pipe[1], skin.Place.Z - 0.05f)
                : new Vector3(pipe[0], edge.Y - radius * 0.35f, edge.Z + 0.01f);
            var tube = Forms.Lathe(tip, -Vector3.UnitZ,
                [new(-0.14f, 0), new(-0.14f, radius), new(0, radius), new(0.007f, radius * 0.93f), new(0.002f, radius * 0.8f)], detail.Fine ? 16 : 5);
            var inside = Forms.Lathe(tip, -Vector3.UnitZ, [new(0.002f, radius * 0.8f), new(-0.032f, radius * 0.74f), new(-0.032f, 0)], detail.Fine ? 16 : 5);
            var twoSided = design.Trim.TwoSided || variant >= 2;
            this[Slot.Rear].Add(twoSided ? tube.Both() : tube, variant == 3 ? Swatch.Brass : Swatch.Silver);
            this[Slot.Rear].Add(twoSided ? inside.Both() : inside, Swatch.Black);
            foreach (var side in twoSided ? (ReadOnlySpan<int>)[1, -1] : [1]) exhausts.Add(tip * new Vector3(side, 1, 1));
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
                var foot = WindscreenFoot(along) + 0.016f + 0.01f * i;
                if (cabin.Find(View.Wrap, new Vector2(along, foot)) is { } skin)
                    path.Add((skin.Place + skin.Normal * 0.012f) * new Vector3(MathF.Sign(x), 1, 1));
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
            // A bar stands upright, however the skin behind it leans.
            var isOnBar = HasBar(front) && MathF.Abs(design.Trim.BumperHeight - height) < design.Trim.BumperSize;
            var outwards = isOnBar ? new Vector3(0, 0, front ? 1 : -1) : skin.Normal with { X = 0 };
            var place = skin.Place with { X = 0 } + outwards * (isOnBar ? 0.012f + design.Trim.BumperSize * BarDepth : 0.012f);
            plates[front ? Slot.Front : Slot.Rear] = (place, Maths.LookRotation(outwards));
        }
    }

    private readonly Dictionary<Slot, (Vector3 Place, Quaternion Turn)> plates = [];
    private readonly List<Vector3> exhausts = [];

    /// <summary>Ends of the exhaust pipes; they belong to the rear bumper.</summary>
    public IReadOnlyList<Vector3> ExhaustPlaces => exhausts;

    public IReadOnlyDictionary<Slot, (Vector3 Place, Quaternion Turn)> PlatePlaces => plates;
}
