using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Physics;

/// <summary>
/// A solid or sensing shape on a scene object. It belongs to the nearest <see cref="Physics.Body"/> on its object or
/// above; without one it is part of the fixed world.
/// </summary>
public abstract partial class Collider : Component
{
    private static int lastId;

    private bool isTrigger;
    private Surface? surface;
    private Vector3 center;

    public bool IsTrigger
    {
        get => isTrigger;
        set => Change(ref isTrigger, value);
    }

    /// <summary>What it is made of; the ground under a wheel is told by this.</summary>
    public Surface? Surface
    {
        get => surface;
        set => Change(ref surface, value);
    }

    /// <summary>The middle of the shape in the object's own space.</summary>
    public Vector3 Center
    {
        get => center;
        set => Change(ref center, value);
    }

    /// <summary>The body that carries this collider; null where it stands fixed in the world. Changes that wait are made first.</summary>
    public Body? Body
    {
        get
        {
            PhysicsWorld.Settle();
            return Owner;
        }
    }

    /// <summary>The box around the collider in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            PhysicsWorld.Settle();
            return PhysicsWorld.BoundsOf(this);
        }
    }

    internal int Id { get; } = Interlocked.Increment(ref lastId);
    /// <summary>The same as <see cref="Body"/>, but as the library knows it now, for code that runs within a physics step.</summary>
    internal Body? Owner { get; set; }

    /// <summary>The library's shapes for this collider.</summary>
    internal List<RigidBodyShape> Shapes { get; } = [];
    /// <summary>The fixed body that holds them when there is no other.</summary>
    internal RigidBody? Fixed { get; set; }
    /// <summary>Only triggers have one. They have no <see cref="Shapes"/>.</summary>
    internal TriggerZone? Zone { get; set; }
    internal bool IsQueued { get; set; }
    // How the collider stood when the library was last told.
    internal int SeenVersion { get; set; }
    internal int SeenLayer { get; set; }
    internal Matrix4x4 SeenPlace { get; set; }
    internal Vector3 SeenScale { get; set; }

    /// <summary>The point of the collider that lies closest to another point; that point itself when it is inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        PhysicsWorld.Settle();
        return PhysicsWorld.ClosestPoint(this, point);
    }

    /// <summary>Makes the shape in the object's own space, stretched by its size in the world.</summary>
    internal abstract RigidBodyShape? MakeShape(Vector3 scale);

    protected override void OnEnabled() => PhysicsWorld.Queue(this);
    protected override void OnDisabled() => PhysicsWorld.Queue(this);

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (Object is not null) PhysicsWorld.Queue(this);
    }
}

public sealed class BoxCollider : Collider
{
    private Vector3 size = Vector3.One;

    public Vector3 Size
    {
        get => size;
        set => Change(ref size, value);
    }

    internal override RigidBodyShape MakeShape(Vector3 scale) => new BoxShape(Vector3.Max(Vector3.Abs(size * scale), new Vector3(0.001f)));
}

public sealed class SphereCollider : Collider
{
    private float radius = 0.5f;

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    internal override RigidBodyShape MakeShape(Vector3 scale)
    {
        var size = Vector3.Abs(scale);
        return new SphereShape(Math.Max(radius * Math.Max(size.X, Math.Max(size.Y, size.Z)), 0.001f));
    }
}

/// <summary>A standing capsule; its height includes both round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    private float radius = 0.5f;
    private float height = 2;

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    public float Height
    {
        get => height;
        set => Change(ref height, value);
    }

    internal override RigidBodyShape MakeShape(Vector3 scale)
    {
        var size = Vector3.Abs(scale);
        var width = Math.Max(radius * Math.Max(size.X, size.Z), 0.001f);
        return new CapsuleShape(width, Math.Max(height * size.Y - 2 * width, 0.001f));
    }
}

/// <summary>
/// A shape made of triangles. As a trigger, on a body that physics moves, and where <see cref="Convex"/> is set, the hull around its corners stands for
/// it.
/// </summary>
public sealed class MeshCollider : Collider
{
    private Mesh? mesh;
    private bool convex;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            Solid = null;
            Change(ref mesh, value);
        }
    }

    /// <summary>The mesh made ready to be driven on, where that was done beforehand.</summary>
    public SolidMesh? Solid
    {
        get;
        set
        {
            field = value;
            if (value is not null) Change(ref mesh, value.Mesh);
        }
    }

    public bool Convex
    {
        get => convex;
        set => Change(ref convex, value);
    }

    // The hull. Where the triangles themselves are used, AddTriangles makes them.
    internal override RigidBodyShape? MakeShape(Vector3 scale)
    {
        if (mesh is null || mesh.Positions.Length < 4) return null;
        var corners = new Jitter2.LinearMath.JVector[mesh.Positions.Length];
        for (var i = 0; i < corners.Length; i++) corners[i] = mesh.Positions[i] * scale;
        // A few dozen corners that stick out furthest make a hull that nobody can tell from the full one.
        return new PointCloudShape(corners.Length > 40 ? ShapeHelper.SampleHull(corners, 2).ToArray() : corners);
    }
}
