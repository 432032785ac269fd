using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>Looks for faults in finished cars, for tests: missing assets, holes, surfaces that look the wrong way, wheels that rub.</summary>
public static class CarInspector
{
    /// <summary>Side of a pixel in metres; a seam is several wide.</summary>
    private const float Pixel = 0.0025f;

    /// <summary>How many connected pixels make a hole; the hairlines that show at edges are not counted.</summary>
    private const int Hole = 100;

    /// <summary>The same for a car that is only seen from afar.</summary>
    private const int FarHole = 2000;

    private const int Slots = (int)Slot.Mirrors + 1, Kit = (int)Slot.Kit;

    /// <summary>Every fault of a car, in words.</summary>
    public static List<string> Inspect(string id)
    {
        var faults = new List<string>();
        if (CarWorkshop.Config(id) is not { } config) return [$"{id} has no configuration."];
        foreach (var low in new[] { false, true })
        {
            var paths = (low ? config.TuningPartsPathsLOD : config.TuningPartsPaths) ?? [];
            if (paths.Length != Slots) faults.Add($"The table of parts has {paths.Length} rows.");
            // The first two are no choices of parts: the body itself, and the kits.
            for (var slot = 2; slot < paths.Length; slot++)
                if (paths[slot].Length != config.tuningPointConfigs[slot].PartsCount || paths[slot].Length < 1)
                    faults.Add($"{config.tuningPointConfigs[slot].Name} has {paths[slot].Length} "
                        + $"paths for {config.tuningPointConfigs[slot].PartsCount} parts.");
            if (paths[Kit].Length != config.bodyKitConfigs.Count) faults.Add("Kits and their paths differ.");
            foreach (var path in paths.SelectMany(row => row).Where(path => path != "").Append(low ? config.BasePartsPathLOD! : config.BasePartsPath!))
                if (AssetsLoader.LoadAsset<TuningPart>(path) is null) faults.Add($"{path} is missing.");
        }
        foreach (var path in config.CollidersPaths!.Concat(config.vfxMeshesPaths!).Append(config.PlaceholderPath!))
            if (AssetsLoader.LoadAsset<TuningPart>(path) is null) faults.Add($"{path} is missing.");
        if (faults.Count > 0) return faults;

        for (var choice = 0; choice < 3; choice++)
        {
            int[] parts = [0, 0, .. config.tuningPointConfigs.Skip(2).Select(point => Math.Min(choice, point.PartsCount - 1))];
            faults.AddRange(Holes([.. Meshes(config, parts), .. Wheels(config)], Hole).Select(hole => $"Parts {choice}: {hole}"));
        }
        faults.AddRange(Holes([.. Meshes(config, new int[Slots], low: true), .. Wheels(config)], FarHole).Select(hole => $"From afar: {hole}"));
        faults.AddRange(Rubbing(config));
        return faults;
    }

    /// <summary>
    /// Parts whose seams leave the lines of their slot's stock part. When there are none, every choice of parts closes as well as the stock ones do.
    /// </summary>
    public static List<string> LooseSeams(string id)
    {
        var design = CarWorkshop.Design(id);
        var stock = new BodyShop(design, Detail.Full).Build();
        var faults = new List<string>();
        for (var variant = 1; variant < 5; variant++)
        {
            var other = new BodyShop(design, Detail.Full, variant).Build();
            for (var slot = Slot.Front; slot <= Slot.Mirrors; slot++)
            {
                // An open car has no seams left where its roof was.
                if (slot == Slot.Roof && design.SoftTop.Length > 0) continue;
                var (away, place) = new[] { Away(other.Seams(slot), stock.Seams(slot)), Away(stock.Seams(slot), other.Seams(slot)) }.MaxBy(gap => gap.Length);
                if (away > 0.002f)
                    faults.Add($"{slot} {variant} lies {away * 1000:0.0} mm off its seam near ({place.X:0.00}, {place.Y:0.00}, {place.Z:0.00}).");
            }
        }
        return faults;

        static (float Length, Vector3 Place) Away(IReadOnlyList<(Vector3 From, Vector3 To)> lines, IReadOnlyList<(Vector3 From, Vector3 To)> from) =>
            lines.Select(line => (from.Select(other => Distance(line.From, other.From, other.To)).DefaultIfEmpty(1).Min(), line.From)).DefaultIfEmpty()
                .MaxBy(gap => gap.Item1);

        static float Distance(Vector3 point, Vector3 from, Vector3 to)
        {
            var line = to - from;
            var part = line.LengthSquared() < 1e-12f ? 0 : Math.Clamp(Vector3.Dot(point - from, line) / line.LengthSquared(), 0, 1);
            return (point - from - line * part).Length();
        }
    }

    /// <summary>All meshes of a car with these parts that can't be seen through, in the car's own space.</summary>
    /// <param name="parts">The number of each slot's part. A body kit takes the place of all single parts.</param>
    public static List<(string Name, Mesh Mesh, Vector3 Place)> Meshes(CarConfig config, int[] parts, bool low = false)
    {
        var paths = (low ? config.TuningPartsPathsLOD : config.TuningPartsPaths)!;
        var meshes = new List<(string, Mesh, Vector3)>();
        Add((low ? config.BasePartsPathLOD : config.BasePartsPath)!);
        if (parts[Kit] > 0) Add(paths[Kit][parts[Kit]]);
        else
            for (var slot = 2; slot < parts.Length; slot++) Add(paths[slot][parts[slot]]);
        return meshes;

        void Add(string path) => Collect(AssetsLoader.LoadAsset<TuningPart>(path)!);

        void Collect(TuningPart part)
        {
            // From afar nobody looks through a window.
            var solid = part.OtherMeshes.Where(mesh => !mesh.Name.EndsWith(nameof(Finish.Lens)) && !mesh.Name.EndsWith(nameof(Finish.Seam)));
            foreach (var mesh in part.PaintableMeshes.Concat(low ? part.WindowsMeshes : []).Concat(solid))
                meshes.Add((part.TuningPointName, mesh, part.TRS.position));
            part.ChildParts.ForEach(Collect);
        }
    }

    /// <summary>Plain discs in the wheels' places, because what a wheel hides is no hole.</summary>
    public static IEnumerable<(string Name, Mesh Mesh, Vector3 Place)> Wheels(CarConfig config)
    {
        foreach (var wheel in config.wheels)
        {
            var (radius, half) = (wheel!.scale.y * Wheelwright.TyreRadius, wheel.scale.x * Wheelwright.Width / 2);
            var solid = new Solid();
            solid.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitX, [new(-half, 0), new(-half, radius), new(half, radius), new(half, 0)], 32), Finish.Paint);
            yield return ("Wheel", solid[Finish.Paint]!, wheel.position);
        }
    }

    /// <summary>
    /// Draws the car from many sides without hiding surfaces seen from behind. Where such a surface is the nearest, the player would look through it.
    /// </summary>
    public static List<string> Holes(IReadOnlyList<(string Name, Mesh Mesh, Vector3 Place)> meshes, int least)
    {
        Vector3[] sides = [new(1, 0, 0), new(-1, 0.05f, 0), new(0, 0.08f, 1), new(0, 0.08f, -1), new(0.02f, 1, 0), new(1, 0.5f, 1), new(-1, 0.6f, -1),
            new(1, 0.25f, -0.5f), new(-0.5f, 0.3f, 1)];
        var found = new List<string>();
        Parallel.ForEach(sides, new ParallelOptions { MaxDegreeOfParallelism = 4 }, side =>
        {
            foreach (var (name, place, count) in Holes(meshes, Vector3.Normalize(side), least))
                lock (found) found.Add(
                    $"{count} pixels of {name} are seen from behind near ({place.X:0.00}, {place.Y:0.00}, {place.Z:0.00}), "
                    + $"looking from ({side.X}, {side.Y}, {side.Z}).");
        });
        found.Sort(StringComparer.Ordinal);
        return found;
    }

    /// <summary>The same from one side: the mesh, the place and the size in pixels of each hole.</summary>
    private static IEnumerable<(string Name, Vector3 Place, int Count)> Holes(IReadOnlyList<(string Name, Mesh Mesh, Vector3 Place)> meshes, Vector3 side,
        int least)
    {
        var right = Vector3.Normalize(Vector3.Cross(side, MathF.Abs(side.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY));
        var up = Vector3.Cross(right, side);
        var flat = meshes.Select(item => item.Mesh.Positions.Select(point => point + item.Place)
            .Select(point => new Vector3(Vector3.Dot(point, right), Vector3.Dot(point, up), Vector3.Dot(point, side))).ToArray()).ToArray();
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var points in flat)
            foreach (var point in points) (low, high) = (Vector3.Min(low, point), Vector3.Max(high, point));
        var (width, height) = ((int)((high.X - low.X) / Pixel) + 2, (int)((high.Y - low.Y) / Pixel) + 2);
        var depth = new float[width * height];
        var nearest = new int[width * height];
        Array.Fill(depth, float.MinValue);
        for (var i = 0; i < meshes.Count; i++)
        {
            var corners = meshes[i].Mesh.Triangles[0];
            var normals = meshes[i].Mesh.Normals;
            for (var k = 0; k < corners.Length; k += 3)
            {
                var (a, b, c) = (flat[i][corners[k]], flat[i][corners[k + 1]], flat[i][corners[k + 2]]);
                var area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
                if (MathF.Abs(area) < 1e-9f) continue;
                // A front face runs clockwise.
                var isBack = area > 0;
                var (left, end) = (Cell(Math.Min(a.X, Math.Min(b.X, c.X)) - low.X), Cell(Math.Max(a.X, Math.Max(b.X, c.X)) - low.X) + 1);
                var (bottom, top) = (Cell(Math.Min(a.Y, Math.Min(b.Y, c.Y)) - low.Y), Cell(Math.Max(a.Y, Math.Max(b.Y, c.Y)) - low.Y) + 1);
                for (var y = Math.Max(bottom, 0); y <= Math.Min(top, height - 1); y++)
                {
                    for (var x = Math.Max(left, 0); x <= Math.Min(end, width - 1); x++)
                    {
                        var (px, py) = ((x + 0.5f) * Pixel + low.X, (y + 0.5f) * Pixel + low.Y);
                        var wa = ((b.X - px) * (c.Y - py) - (b.Y - py) * (c.X - px)) / area;
                        var wb = ((c.X - px) * (a.Y - py) - (c.Y - py) * (a.X - px)) / area;
                        if (wa < 0 || wb < 0 || wa + wb > 1) continue;
                        var z = wa * a.Z + wb * b.Z + (1 - wa - wb) * c.Z;
                        // Of two surfaces in one place the one turned to the eye is drawn.
                        if (z < depth[y * width + x] + (isBack ? 0.0015f : -0.0015f)) continue;
                        (depth[y * width + x], nearest[y * width + x]) = (z, isBack ? i + 1 : 0);
                    }
                }
            }
        }

        // Pixels with others like them on all sides are the inner ones of a hole.
        var core = new bool[nearest.Length];
        for (var i = width; i < nearest.Length - width; i++)
            core[i] = nearest[i] > 0 && nearest[i - 1] > 0 && nearest[i + 1] > 0 && nearest[i - width] > 0 && nearest[i + width] > 0;

        var queue = new Queue<int>();
        for (var start = 0; start < nearest.Length; start++)
        {
            if (nearest[start] == 0) continue;
            var mesh = nearest[start] - 1;
            var (count, at) = (0, start);
            queue.Enqueue(start);
            nearest[start] = 0;
            while (queue.TryDequeue(out var pixel))
            {
                if (core[pixel]) (count, at) = (count + 1, pixel);
                foreach (var next in (ReadOnlySpan<int>)[pixel - 1, pixel + 1, pixel - width, pixel + width])
                {
                    if (next < 0 || next >= nearest.Length || nearest[next] == 0) continue;
                    nearest[next] = 0;
                    queue.Enqueue(next);
                }
            }
            if (count < least) continue;
            var place = right * (at % width * Pixel + low.X) + up * (at / width * Pixel + low.Y) + side * depth[at];
            yield return ($"{meshes[mesh].Name}/{meshes[mesh].Mesh.Name}", place, count);
        }

        static int Cell(float length) => (int)MathF.Floor(length / Pixel);
    }

    // No wheel may reach into painted metal, also when one of the wheels' settings is at an end of its range.
    private static IEnumerable<string> Rubbing(CarConfig config)
    {
        var skin = Meshes(config, new int[Slots]).Where(item => item.Mesh.Name.EndsWith("Paint"))
            .SelectMany(item => item.Mesh.Positions.Select(point => point + item.Place)).ToArray();
        for (var i = 0; i < 4; i += 2)
        {
            var wheel = config.wheels[i]!;
            var (height, offset) = i == 0 ? (config.frontHeightRange, config.frontOffsetRange) : (config.rearHeightRange, config.rearOffsetRange);
            // The lower the body is set, the higher the wheel stands in it.
            foreach (var (what, rise, size, width, outwards) in new[]
            {
                ("as it is", 0f, 0f, 0f, 0f), ("with the body lowest", -height.Min, 0, 0, 0), ("with the body highest", -height.Max, 0, 0, 0),
                ("at its largest", 0, config.wheelsHeightLimits.Max, 0, 0), ("at its widest", 0, 0, config.wheelsWidthLimits.Max, 0),
                ("farthest out", 0, 0, 0, offset.Max),
            })
            {
                var center = (Vector3)wheel.position + new Vector3(outwards, rise, 0);
                var (radius, half) = ((wheel.scale.y + size) * Wheelwright.TyreRadius, (wheel.scale.x + width) * Wheelwright.Width / 2);
                var deepest = skin.Where(point => MathF.Abs(point.X - center.X) < half)
                    .Select(point => radius - new Vector2(point.Y - center.Y, point.Z - center.Z).Length()).DefaultIfEmpty(-1).Max();
                if (deepest > 0.002f) yield return $"The {(i == 0 ? "front" : "rear")} wheel, {what}, reaches {deepest * 1000:0} mm into the body.";
            }
        }
    }
}
