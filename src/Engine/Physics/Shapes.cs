using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Physics;

/// <summary>A shape of the library that knows whose it is.</summary>
internal interface IPartOf
{
    Collider Owner { get; }
}

internal sealed class Part(Collider owner, RigidBodyShape shape, Vector3 place, Quaternion turn)
    : TransformedShape(shape, place, JMatrix.CreateFromQuaternion(turn)), IPartOf
{
    public Collider Owner { get; } = owner;

    /// <summary>Where the shape sits on its body, measured from the body's origin.</summary>
    public Vector3 Place { get; } = place;
}

internal sealed class GroundTriangle(Collider owner, TriangleMesh mesh, int index) : TriangleShape(mesh, index), IPartOf
{
    /// <summary>Share of a side by which triangles overlap for rays, so that none slips through a seam.</summary>
    private const float Overlap = 1e-4f;

    public Collider Owner { get; } = owner;

    /// <summary>Finds the front of the triangle, its edges included; the library leaves them out.</summary>
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        (normal, lambda) = (JVector.Zero, 0);
        ref readonly var corners = ref Mesh.Indices[Index];
        Vector3 from = Mesh.Vertices[corners.IndexA], way = direction;
        Vector3 first = (Vector3)Mesh.Vertices[corners.IndexB] - from, second = (Vector3)Mesh.Vertices[corners.IndexC] - from;
        var up = Vector3.Cross(first, second);
        var slope = -Vector3.Dot(up, way);
        if (slope <= 0) return false;
        var start = (Vector3)origin - from;
        var far = Vector3.Dot(start, up);
        if (far < 0) return false;
        var across = Vector3.Cross(start, way);
        var (u, v) = (Vector3.Dot(second, across) / slope, -Vector3.Dot(first, across) / slope);
        if (u < -Overlap || v < -Overlap || u + v > 1 + Overlap) return false;
        (normal, lambda) = (Vector3.Normalize(up), far / slope);
        return true;
    }
}

public abstract partial class Collider
{
    /// <summary>Makes the library's shapes; the matrix leads from the collider's space to that of its body.</summary>
    /// <param name="triangles">A mesh keeps its triangles, as on the ground and on kinematic bodies. On others it becomes its hull.</param>
    internal void MakeShapes(in Matrix4x4 toBody, bool triangles)
    {
        if (triangles && this is MeshCollider { Convex: false, Mesh: { } mesh })
        {
            AddTriangles(mesh, toBody);
            return;
        }

        if (!Matrix4x4.Decompose(toBody, out var scale, out var turn, out _)) (scale, turn) = (Vector3.One, Quaternion.Identity);
        if (MakeShape(scale) is { } shape) Shapes.Add(new Part(this, shape, Vector3.Transform(Center, toBody), turn));
    }

    /// <summary>From the collider's space to the frame of the body that carries it.</summary>
    internal Matrix4x4 PlaceIn(Body body)
    {
        var place = Matrix4x4.Identity;
        for (var at = Transform; at is not null && at != body.Transform; at = at.Parent)
            place *= Maths.Pose(at.LocalPosition, at.LocalRotation, at.LocalScale);
        return place * Matrix4x4.CreateScale(SizeOf(body.Transform));
    }

    /// <summary>
    /// The size in the world. It changes only when somebody stretches the thing, so it tells whether shapes have to be made anew.
    /// <see cref="Transform.Scale"/> is measured, and rounding changes it whenever the thing turns.
    /// </summary>
    internal static Vector3 SizeOf(Transform transform)
    {
        var size = Vector3.One;
        for (var at = transform; at is not null; at = at.Parent) size *= at.LocalScale;
        return Vector3.Abs(size);
    }

    /// <summary>Moves the shapes after the centre of mass, from which the library measures them.</summary>
    internal void PlaceShapes(Vector3 centerOfMass)
    {
        foreach (var shape in Shapes)
            if (shape is Part part) part.Translation = part.Place - centerOfMass;
    }

    private void AddTriangles(Mesh mesh, in Matrix4x4 toBody)
    {
        if (mesh.Positions.Length == 0) return;
        var ready = this is MeshCollider { Solid: { } solid } && Center == Vector3.Zero && toBody.IsIdentity ? solid
            : new SolidMesh(mesh, Matrix4x4.CreateTranslation(Center) * toBody);
        Shapes.EnsureCapacity(ready.Triangles.Indices.Length);
        for (var i = 0; i < ready.Triangles.Indices.Length; i++) Shapes.Add(new GroundTriangle(this, ready.Triangles, i));
    }
}
