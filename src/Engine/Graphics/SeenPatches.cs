using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Finds the triangles of a large thing that can be seen, and draws only those. Where processors draw, one of them has to prepare every triangle.</summary>
internal sealed class SeenPatches
{
    private uint[] lengths = new uint[64];
    private nint[] starts = new nint[64];
    private int count;
    private int end;

    /// <summary>How many triangles were found.</summary>
    public int Triangles { get; private set; }

    /// <param name="sight">From the world into what is seen, each part -1 to 1.</param>
    /// <param name="start">Where the patches begin among the mesh's indices.</param>
    public void Find(ReadOnlySpan<Patch> patches, int start, in View view, in Matrix4x4 sight, in Matrix4x4 place, Shader shader)
    {
        count = Triangles = 0;
        end = -1;
        var frustum = new Frustum(place * sight);
        var hidesBacks = shader is { TwoSided: false, ShowsBacks: false, Leeway: 0 } && !view.Camera.Orthographic && place.GetDeterminant() > 0;
        Matrix4x4.Invert(place, out var toMesh);
        var eye = Vector3.Transform(view.Eye, toMesh);
        foreach (ref readonly var patch in patches)
        {
            if (patch.IsIn(frustum, shader.Leeway) && (!hidesBacks || patch.ShowsFront(eye))) Add(start, patch.Length);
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
