using System.Runtime.CompilerServices;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Draws the surface of a field as triangles of about equal size.</summary>
internal static class Skinner
{
    /// <summary>The cells along each side of a block. Blocks far from the surface are skipped; the others are shared out among the processor's cores.</summary>
    private const int Block = 8;

    /// <summary>The depth of the deepest groove in cloth, in metres.</summary>
    private const float Slack = 0.015f;

    /// <param name="box">Where to look for the surface.</param>
    /// <param name="step">The size of the triangles, in metres.</param>
    /// <param name="push">How far the surface lies outside the body at a place: the thickness of cloth.</param>
    /// <param name="most">The largest push.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Sheet Draw(Field field, Bounds box, float step, Func<Vector3, float>? push = null, float most = 0)
    {
        var (low, size) = (box.Min - new Vector3(step), box.Size + new Vector3(2 * step));
        // A corner exactly in the middle of the body keeps its two halves alike.
        low.X = MathF.Floor(low.X / step) * step;
        var (nx, ny, nz) = ((int)(size.X / step) + 3, (int)(size.Y / step) + 3, (int)(size.Z / step) + 3);
        var (bx, by, bz) = ((nx + Block - 1) / Block, (ny + Block - 1) / Block, (nz + Block - 1) / Block);
        // How many values lie between a place and the one above it, and the one behind it.
        var (up, deep) = (bx * Block, bx * Block * by * Block);
        var values = new float[deep * bz * Block];
        // The part of the field that matters in each block; null far from the surface.
        var blocks = new Field?[bx * by * bz];
        Parallel.For(0, blocks.Length, Measure);

        var cells = new List<int>();
        // The number of each cell's corner, counted from 1; 0 where there is none yet.
        var corners = new int[values.Length];
        var quads = new List<(int A, int B, int C, int D)>();
        var inBlocks = new List<int>?[blocks.Length];
        for (var block = 0; block < blocks.Length; block++)
        {
            if (blocks[block] is null) continue;
            var (x0, y0, z0) = (block % bx * Block, block / bx % by * Block, block / (bx * by) * Block);
            for (var z = Math.Max(z0, 1); z < Math.Min(z0 + Block, nz - 1); z++)
                for (var y = Math.Max(y0, 1); y < Math.Min(y0 + Block, ny - 1); y++)
                    for (var x = Math.Max(x0, 1); x < Math.Min(x0 + Block, nx - 1); x++)
                    {
                        var at = z * deep + y * up + x;
                        var inside = values[at] < 0;
                        if (inside != values[at + 1] < 0) Pierce(at, up, deep, inside);
                        if (inside != values[at + up] < 0) Pierce(at, deep, 1, inside);
                        if (inside != values[at + deep] < 0) Pierce(at, 1, up, inside);
                    }
        }
        var (places, normals) = (new Vector3[cells.Count], new Vector3[cells.Count]);
        Parallel.For(0, blocks.Length, Settle);

        var sheet = new Sheet(places, normals);
        foreach (var (a, b, c, d) in quads)
        {
            if (Vector3.DistanceSquared(places[a], places[c]) < Vector3.DistanceSquared(places[b], places[d])) sheet.Triangles.AddRange([a, b, c, a, c, d]);
            else sheet.Triangles.AddRange([a, b, d, b, c, d]);
        }
        return sheet;

        // Fills a block with the distances of its places from the surface. Far from the surface, only their sign counts.
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Measure(int block)
        {
            var first = new Vector3(block % bx, block / bx % by, block / (bx * by)) * Block;
            var start = (int)first.Z * deep + (int)first.Y * up + (int)first.X;
            var center = low + (first + new Vector3(Block / 2f)) * step;
            // From the middle of a cube to its corners.
            var radius = Block * step * 0.87f;
            var far = field.Distance(center);
            var isFar = MathF.Abs(far) > radius * 2.2f + most + 0.02f;
            var near = isFar ? null : blocks[block] = field.Near(center, radius + most);
            Span<float> row = stackalloc float[Math.Max(Block, Points.Count)];
            for (var z = 0; z < Block; z++)
                for (var y = 0; y < Block; y++)
                {
                    var line = values.AsSpan(start + z * deep + y * up, Block);
                    if (near is null)
                    {
                        line.Fill(far < 0 ? -1 : 1);
                        continue;
                    }
                    var at = low + (first + new Vector3(0, y, z)) * step;
                    for (var x = 0; x < Block; x += Points.Count)
                        near.Distance(new Points(new Vector<float>(at.X) + (Vector<float>.Indices + new Vector<float>(x)) * step, new(at.Y), new(at.Z)))
                            .CopyTo(row[x..]);
                    row[..Block].CopyTo(line);
                    if (push is null) continue;
                    // Beyond this distance from the skin, the thickness of cloth cannot decide whether a place is inside.
                    for (var x = 0; x < Block; x++)
                        if (MathF.Abs(line[x]) < most + Slack + 3 * step) line[x] -= push(at with { X = at.X + x * step });
                }
        }

        // Joins the corners in the four cells around an edge that pierces the surface.
        void Pierce(int at, int u, int v, bool inside)
        {
            var (a, b, c, d) = (Corner(at), Corner(at - u), Corner(at - u - v), Corner(at - v));
            quads.Add(inside ? (a, b, c, d) : (a, d, c, b));
        }

        int Corner(int cell)
        {
            if (corners[cell] > 0) return corners[cell] - 1;
            var block = (cell / deep / Block * by + cell % deep / up / Block) * bx + cell % up / Block;
            (inBlocks[block] ??= []).Add(cells.Count);
            cells.Add(cell);
            return (corners[cell] = cells.Count) - 1;
        }

        // Brings the corners in a block from the middle of their cells onto the surface.
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Settle(int block)
        {
            if (inBlocks[block] is not { } inside) return;
            var near = blocks[block] ?? field;
            var at = new Vector3[inside.Count];
            for (var i = 0; i < at.Length; i++) at[i] = Middle(cells[inside[i]]);
            Span<float> offs = stackalloc float[Points.Count];
            for (var first = 0; first < at.Length; first += Points.Count)
            {
                var points = Points.Of(at, first);
                var normal = near.Normal(points);
                for (var round = 0; round < 2; round++)
                {
                    var off = near.Distance(points);
                    if (push is not null)
                    {
                        for (var i = 0; i < offs.Length; i++) offs[i] = push(points[i]);
                        off -= new Vector<float>(offs);
                    }
                    off = Vector.Min(Vector.Max(off, new Vector<float>(-step)), new Vector<float>(step));
                    points = new Points(points.X - normal.X * off, points.Y - normal.Y * off, points.Z - normal.Z * off);
                    normal = near.Normal(points);
                }
                for (var i = 0; i < Points.Count && first + i < at.Length; i++)
                {
                    var corner = inside[first + i];
                    places[corner] = points[i];
                    normals[corner] = push is null ? normal[i] : Bent(normal[i], points[i], push);
                }
            }
        }

        // The middle of the places where the surface passes the cell's edges.
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        Vector3 Middle(int cell)
        {
            var (sum, count) = (Vector3.Zero, 0);
            for (var edge = 0; edge < 12; edge++)
            {
                var (axis, p, q) = (edge / 4, edge & 1, edge >> 1 & 1);
                var start = axis switch { 0 => new Vector3(0, p, q), 1 => new Vector3(q, 0, p), _ => new Vector3(p, q, 0) };
                var first = cell + (int)start.X + (int)start.Y * up + (int)start.Z * deep;
                var (from, to) = (values[first], values[first + (axis == 0 ? 1 : axis == 1 ? up : deep)]);
                if (from < 0 == to < 0) continue;
                start[axis] = from / (from - to);
                sum += start;
                count++;
            }
            return low + (new Vector3(cell % up, cell % deep / up, cell / deep) + sum / Math.Max(1, count)) * step;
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
