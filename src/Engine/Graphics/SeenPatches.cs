using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Finds the triangles of a large thing that can be seen, and draws only those. Where processors draw, one of them has to prepare every triangle.</summary>
internal sealed class SeenPatches
{
    private uint[] lengths = new uint[64];
    private nint[] starts = new nint[64];
    private int count;
    /// <summary>Where the last piece ends: a patch that begins there only makes it longer.</summary>
    private int end;

    /// <summary>How many triangles were found.</summary>
    public int Triangles { get; private set; }

    /// <param name="start">Where the patches begin among the mesh's indices.</param>
    /// <param name="place">From the mesh's space into the world.</param>
    /// <param name="eye">The eye in the world, if triangles that turn their backs to it are not drawn.</param>
    /// <param name="leeway">Metres by which corners may stray from their places.</param>
    /// <param name="isWhole">Whether the thing is drawn without gaps, so that nothing is seen through it.</param>
    public void Find(ReadOnlySpan<Patch> patches, int start, in Frustum frustum, in Matrix4x4 place, Vector3? eye, float leeway, bool isWhole)
    {
        count = Triangles = 0;
        end = -1;
        Matrix4x4.Invert(place, out var toMesh);
        var hidesBacks = eye is not null && leeway == 0 && place.GetDeterminant() > 0;
        var near = Vector3.Transform(eye ?? default, toMesh);
        // The side from which a camera follows the thing: patches that can't be seen from there are left out. 0 for any other view.
        var side = hidesBacks && isWhole ? FollowedSides.At(near) : 0;
        foreach (ref readonly var patch in patches)
        {
            if ((side == 0 || (patch.Sides & side) != 0) && patch.IsIn(frustum, leeway) && (!hidesBacks || patch.ShowsFront(near))) Add(start, patch.Length);
            start += patch.Length;
        }
    }

    public unsafe void Draw()
    {
        if (count == 0) return;
        fixed (uint* length = lengths)
        fixed (nint* start = starts)
            Renderer.Gl.MultiDrawElements(PrimitiveType.Triangles, length, DrawElementsType.UnsignedInt, (void**)start, (uint)count);
    }

    private void Add(int start, int length)
    {
        Triangles += length / 3;
        if (start == end) lengths[count - 1] += (uint)length;
        else
        {
            if (count == lengths.Length)
            {
                Array.Resize(ref lengths, count * 2);
                Array.Resize(ref starts, count * 2);
            }
            (starts[count], lengths[count]) = (start * 4, (uint)length);
            count++;
        }
        end = start + length;
    }
}
