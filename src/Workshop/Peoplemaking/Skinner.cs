namespace Orvo.Workshop.Peoplemaking;

/// <summary>Draws the surface of a field as triangles of about equal size.</summary>
internal static class Skinner
{
    private const int Block = 8;

    /// <param name="push">How far the surface lies outside of the body at a place: the thickness of cloth.</param>
    /// <param name="most">The largest push.</param>
    public static Sheet Draw(Field field, Bounds box, float step, Func<Vector3, float>? push = null, float most = 0)
    {
        var (low, size) = (box.Min - new Vector3(step), box.Size + new Vector3(2 * step));
        // A corner exactly between the halves keeps them alike.
        low.X = MathF.Floor(low.X / step) * step;
        var (nx, ny, nz) = ((int)(size.X / step) + 3, (int)(size.Y / step) + 3, (int)(size.Z / step) + 3);
        var values = new float[nx * ny * nz];
        Array.Fill(values, 1);
        var blocks = new Field?[(nx / Block + 1) * (ny / Block + 1) * (nz / Block + 1)];
        for (var bz = 0; bz * Block < nz; bz++)
            for (var by = 0; by * Block < ny; by++)
                for (var bx = 0; bx * Block < nx; bx++)
                {
                    var center = low + new Vector3(bx + 0.5f, by + 0.5f, bz + 0.5f) * (Block * step);
                    var radius = Block * step * 0.87f;
                    var far = field.Distance(center);
                    if (MathF.Abs(far) > radius * 2.2f + most + 0.02f)
                    {
                        if (far < 0) Fill(bx, by, bz, -1);
                        continue;
                    }
                    var near = blocks[(bz * (ny / Block + 1) + by) * (nx / Block + 1) + bx] = field.Near(center, radius + most);
                    for (var z = bz * Block; z < Math.Min(nz, bz * Block + Block); z++)
                        for (var y = by * Block; y < Math.Min(ny, by * Block + Block); y++)
                            for (var x = bx * Block; x < Math.Min(nx, bx * Block + Block); x++)
                            {
                                var at = low + new Vector3(x, y, z) * step;
                                values[(z * ny + y) * nx + x] = near.Distance(at) - (push?.Invoke(at) ?? 0);
                            }
                }

        var sheet = new Sheet();
        var corners = new Dictionary<int, int>();
        var strides = (X: 1, Y: nx, Z: nx * ny);
        for (var z = 1; z < nz - 1; z++)
            for (var y = 1; y < ny - 1; y++)
                for (var x = 1; x < nx - 1; x++)
                {
                    var at = (z * ny + y) * nx + x;
                    var inside = values[at] < 0;
                    if (inside != values[at + strides.X] < 0) Quad(at, strides.Y, strides.Z, inside);
                    if (inside != values[at + strides.Y] < 0) Quad(at, strides.Z, strides.X, inside);
                    if (inside != values[at + strides.Z] < 0) Quad(at, strides.X, strides.Y, inside);
                }
        return sheet;

        void Fill(int bx, int by, int bz, float value)
        {
            for (var z = bz * Block; z < Math.Min(nz, bz * Block + Block); z++)
                for (var y = by * Block; y < Math.Min(ny, by * Block + Block); y++)
                    Array.Fill(values, value, (z * ny + y) * nx + bx * Block, Math.Min(Block, nx - bx * Block));
        }

        // The four cells around an edge that pierces the surface.
        void Quad(int at, int u, int v, bool inside)
        {
            var (a, b, c, d) = (Corner(at), Corner(at - u), Corner(at - u - v), Corner(at - v));
            if (!inside) (b, d) = (d, b);
            var (ac, bd) = (Vector3.DistanceSquared(sheet.Places[a], sheet.Places[c]), Vector3.DistanceSquared(sheet.Places[b], sheet.Places[d]));
            if (ac < bd) sheet.Triangles.AddRange([a, b, c, a, c, d]);
            else sheet.Triangles.AddRange([a, b, d, b, c, d]);
        }

        int Corner(int cell)
        {
            if (corners.TryGetValue(cell, out var known)) return known;
            var (x, y, z) = (cell % nx, cell / nx % ny, cell / (nx * ny));
            var (sum, count) = (Vector3.Zero, 0);
            for (var edge = 0; edge < 12; edge++)
            {
                var (axis, p, q) = (edge / 4, edge & 1, edge >> 1 & 1);
                var start = axis switch { 0 => new Vector3(0, p, q), 1 => new Vector3(q, 0, p), _ => new Vector3(p, q, 0) };
                var first = cell + (int)start.X + (int)start.Y * nx + (int)start.Z * nx * ny;
                var (from, to) = (values[first], values[first + (axis == 0 ? 1 : axis == 1 ? nx : nx * ny)]);
                if (from < 0 == to < 0) continue;
                start[axis] = from / (from - to);
                sum += start;
                count++;
            }
            var place = low + (new Vector3(x, y, z) + sum / Math.Max(1, count)) * step;
            var near = blocks[(z / Block * (ny / Block + 1) + y / Block) * (nx / Block + 1) + x / Block] ?? field;
            var normal = near.Normal(place);
            for (var i = 0; i < 2; i++)
            {
                var off = near.Distance(place) - (push?.Invoke(place) ?? 0);
                place -= normal * Math.Clamp(off, -step, step);
                normal = near.Normal(place);
            }
            return corners[cell] = sheet.Add(place, push is null ? normal : Bent(normal, place, push));
        }
    }

    /// <summary>The normal of cloth whose thickness changes from place to place: folds and grooves catch the light.</summary>
    private static Vector3 Bent(Vector3 normal, Vector3 place, Func<Vector3, float> push)
    {
        const float Step = 0.002f;
        var here = push(place);
        var slope = new Vector3(push(place + Vector3.UnitX * Step) - here, push(place + Vector3.UnitY * Step) - here,
            push(place + Vector3.UnitZ * Step) - here) / Step;
        return Vector3.Normalize(normal - (slope - normal * Vector3.Dot(slope, normal)));
    }
}
