using System.Runtime.CompilerServices;

namespace Orvo.Engine.Graphics;

public sealed partial class Mesh
{
    /// <summary>
    /// Turns the edge between two triangles that lie in about one plane, where that makes both of them rounder: across long, thin ones light and
    /// colours fade in stripes. Corners stay as they are.
    /// </summary>
    /// <param name="off">How far the surface may move.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void TurnEdges(float off)
    {
        // The least cosine between the normals of two corners on one smooth surface.
        const float Alike = 0.9f;
        foreach (var list in Triangles)
        {
            var edges = new Dictionary<(int, int), int>(list.Length);
            for (var i = 0; i < list.Length; i++) edges[(list[i], list[Next(i)])] = i;
            var open = new Queue<int>(Enumerable.Range(0, list.Length));
            // Each turn makes the mesh better by the same measure, so this ends by itself; the limit is there for rounding errors.
            for (var turns = 8 * list.Length; turns > 0 && open.TryDequeue(out var i); turns--)
            {
                var (a, b, c) = (list[i], list[Next(i)], list[Next(Next(i))]);
                if (!edges.TryGetValue((b, a), out var j) || !edges.TryGetValue((a, b), out var own) || own != i) continue;
                var d = list[Next(Next(j))];
                if (c == d || edges.ContainsKey((c, d)) || edges.ContainsKey((d, c)) || !IsBetter(a, b, c, d)) continue;
                var (first, second) = (i / 3 * 3, j / 3 * 3);
                edges.Remove((a, b));
                edges.Remove((b, a));
                Put(first, a, d, c);
                Put(second, d, b, c);
            }

            void Put(int at, int p, int q, int r)
            {
                (list[at], list[at + 1], list[at + 2]) = (p, q, r);
                for (var i = at; i < at + 3; i++)
                {
                    edges[(list[i], list[Next(i)])] = i;
                    open.Enqueue(i);
                }
            }
        }

        static int Next(int i) => i % 3 == 2 ? i - 2 : i + 1;

        // A rim keeps the edges that run along it. Elsewhere an edge turns when the two angles opposite to it add up to more than 180 degrees.
        bool IsBetter(int a, int b, int c, int d)
        {
            if (Vector3.Dot(Normals[a], Normals[b]) < Alike || Vector3.Dot(Normals[c], Normals[d]) < Alike) return false;
            var (pa, pb, pc, pd) = (Positions[a], Positions[b], Positions[c], Positions[d]);
            var (one, other) = (Vector3.Cross(pb - pa, pc - pa), Vector3.Cross(pa - pb, pd - pb));
            var (first, second) = (Vector3.Cross(pd - pa, pc - pa), Vector3.Cross(pb - pd, pc - pd));
            if (Angle(pc, pa, pb) + Angle(pd, pa, pb) < MathF.PI + 0.01f) return false;
            if (Vector3.Dot(first, second) <= 0 || Vector3.Dot(first, one + other) <= 0) return false;
            return MathF.Abs(Vector3.Dot(pd - pa, one)) < off * one.Length() && MathF.Abs(Vector3.Dot(pc - pa, other)) < off * other.Length();
        }

        static float Angle(Vector3 at, Vector3 from, Vector3 to)
        {
            var (a, b) = (from - at, to - at);
            return MathF.Atan2(Vector3.Cross(a, b).Length(), Vector3.Dot(a, b));
        }
    }
}
