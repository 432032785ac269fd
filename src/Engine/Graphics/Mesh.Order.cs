using System.Runtime.InteropServices;

namespace Orvo.Engine.Graphics;

public sealed partial class Mesh
{
    /// <summary>
    /// Makes the mesh quicker to draw; nothing looks different. Corners that are alike are joined and stand in the order in which triangles ask for them,
    /// so that each is prepared once instead of two or three times. Large lists of triangles get patches, which can be left out of a picture one by one.
    /// </summary>
    public void Order()
    {
        sides = null;
        SortIntoPatches();
        OrderCorners();
    }

    private void OrderCorners()
    {
        var twins = FindTwins();
        // Where each corner goes, counted from 1; 0 for those that no triangle has asked for yet.
        var places = new int[Positions.Length];
        var corners = new List<int>(Positions.Length);
        foreach (var list in Triangles)
            for (var i = 0; i < list.Length; i++)
            {
                var corner = twins[list[i]];
                ref var place = ref places[corner];
                if (place == 0)
                {
                    corners.Add(corner);
                    place = corners.Count;
                }
                list[i] = place - 1;
            }
        (Positions, Normals, Tangents, Uv, Uv2) = (Pick(Positions), Pick(Normals), Pick(Tangents), Pick(Uv), Pick(Uv2));
        (Colors, Bones) = (Pick(Colors), Pick(Bones));
        Version++;
        MeasurePatches();

        T[] Pick<T>(T[] data) => data.Length == 0 ? [] : [.. corners.Select(corner => data[corner])];
    }

    /// <summary>Finds for each corner the first one that is the same in every list.</summary>
    private int[] FindTwins()
    {
        var hashes = new ulong[Positions.Length];
        Mix(Positions);
        Mix(Normals);
        Mix(Tangents);
        Mix(Uv);
        Mix(Uv2);
        Mix(Colors);
        Mix(Bones);
        var known = new Dictionary<ulong, int>(hashes.Length);
        var twins = new int[hashes.Length];
        for (var i = 0; i < twins.Length; i++) twins[i] = known.TryGetValue(hashes[i], out var first) ? first : known[hashes[i]] = i;
        return twins;

        // 64 bits tell a million corners apart: no two have the same by chance.
        void Mix<T>(T[] data) where T : unmanaged
        {
            for (var i = 0; i < data.Length; i++)
            {
                var hash = hashes[i] + 1;
                foreach (var word in MemoryMarshal.Cast<T, uint>(data.AsSpan(i, 1)))
                {
                    hash = (hash ^ word) * 0x9E3779B97F4A7C15;
                    hash ^= hash >> 32;
                }
                hashes[i] = hash;
            }
        }
    }
}
