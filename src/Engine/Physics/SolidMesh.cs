using System.Runtime.InteropServices;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Physics;

/// <summary>Triangles that are ready to be driven on. Making them takes long for a map; any thread may do it.</summary>
public sealed class SolidMesh
{
    /// <summary>The work on fewer triangles is not worth sharing.</summary>
    private const int WorthSharing = 4000;

    public SolidMesh(Mesh mesh) : this(mesh, Matrix4x4.Identity)
    {
    }

    internal SolidMesh(Mesh mesh, in Matrix4x4 place)
    {
        Mesh = mesh;
        var corners = new JVector[mesh.Positions.Length];
        for (var i = 0; i < corners.Length; i++) corners[i] = Vector3.Transform(mesh.Positions[i], place);
        var triangles = new Triangle[mesh.TriangleCount];
        var next = 0;
        foreach (var list in mesh.Triangles)
            for (var i = 0; i < list.Length; i += 3) triangles[next++] = new Triangle(list[i], list[i + 1], list[i + 2]);
        Gather(triangles, mesh.Positions);
        Triangles = new TriangleMesh(corners, MemoryMarshal.Cast<Triangle, int>(triangles), ignoreDegenerated: true);
    }

    private readonly record struct Triangle(int A, int B, int C)
    {
        /// <summary>Three times the triangle's middle, which sorts just as well.</summary>
        public Vector3 Place(Vector3[] corners) => corners[A] + corners[B] + corners[C];
    }

    public Mesh Mesh { get; }

    internal TriangleMesh Triangles { get; }

    /// <summary>Brings neighbours together: parts the triangles along their longer side, then each half in the same way.</summary>
    private static void Gather(Memory<Triangle> triangles, Vector3[] corners)
    {
        if (triangles.Length < 3) return;
        Sort(triangles.Span, corners);
        var half = triangles.Length / 2;
        if (triangles.Length > WorthSharing)
        {
            Parallel.Invoke(() => Gather(triangles[..half], corners), () => Gather(triangles[half..], corners));
        }
        else
        {
            Gather(triangles[..half], corners);
            Gather(triangles[half..], corners);
        }
    }

    private static void Sort(Span<Triangle> triangles, Vector3[] corners)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var triangle in triangles)
        {
            var place = triangle.Place(corners);
            (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
        }
        var size = high - low;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Z >= size.Y ? 2 : 1;
        var places = new float[triangles.Length];
        for (var i = 0; i < places.Length; i++) places[i] = triangles[i].Place(corners)[axis];
        places.AsSpan().Sort(triangles);
    }
}
