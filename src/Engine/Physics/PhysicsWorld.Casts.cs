/*
 * Answers questions about where things are: what lies first on a way, what a shape touches, how to
 * get out of solid things, which point is nearest. The casts leave their layers and the excepted
 * body in static fields, which Meets reads when the search tree calls it back. The overlaps and
 * WayOut gather rough candidates in Shapes and test each with NarrowPhase. Fields and list are
 * shared, so one question must end before the next begins.
 */
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Orvo.Engine.Physics;

// Questions about the world. They see solid colliders, and triggers only where they say so.
public static partial class PhysicsWorld
{
    /// <summary>
    /// The tree has a delegate type for each kind of search; all three lead to Meets. They capture
    /// nothing, so what Meets needs has to come through the static fields.
    /// </summary>
    private static readonly DynamicTree.RayCastFilterPre RayMeets = static proxy => Meets(proxy);
    private static readonly DynamicTree.SweepCastFilterPre SweepMeets = static proxy => Meets(proxy);
    private static readonly DynamicTree.FindNearestFilterPre NearestMeets = static proxy => Meets(proxy);
    /// <summary>The layers for which the question looks that is just being asked.</summary>
    private static int mask;
    /// <summary>The one body that it leaves out.</summary>
    private static Body? except;
    /// <summary>The one collider for which it looks, if it looks for no other.</summary>
    private static Collider? only;

    /// <summary>The first thing on a straight way; the direction need not have a length of one.</summary>
    public static bool Ray(Vector3 from, Vector3 direction, float length, out Hit hit, int layers = Layers.All, Body? without = null)
    {
        hit = default;
        // A direction of zero would turn into NaN when normalized. Written this way round, the
        // test also refuses a length that is NaN, which length <= 0 would let through.
        if (direction == Vector3.Zero || !(length > 0)) return false;
        Settle();
        // Only with a direction of length one are length and distance in metres: (0, 0, 4) with a
        // length of 10 looks 10 metres ahead, not 40.
        direction = Vector3.Normalize(direction);
        (mask, except) = (layers, without);
        if (!world.DynamicTree.RayCast(from, direction, length, RayMeets, null, out var proxy, out var normal, out var distance)) return false;
        hit = new Hit(((IPartOf)proxy!).Owner, from + direction * distance, normal, distance);
        return true;
    }

    /// <summary>The first thing that a ball meets on its way. One that starts inside something meets it at once.</summary>
    public static bool SphereCast(Vector3 from, float radius, Vector3 direction, float length, out Hit hit, int layers = Layers.All, Body? without = null)
    {
        hit = default;
        if (direction == Vector3.Zero || !(length > 0)) return false;
        Settle();
        direction = Vector3.Normalize(direction);
        (mask, except) = (layers, without);
        if (!world.DynamicTree.SweepCastSphere(radius, from, direction, length, SweepMeets, null,
            out var proxy, out _, out var point, out var normal, out var distance)) return false;
        hit = new Hit(((IPartOf)proxy!).Owner, point, FacingBack(normal, direction), distance);
        return true;
    }

    /// <summary>The same for a standing capsule, whose height includes both round ends.</summary>
    public static bool CapsuleCast(Vector3 middle, float radius, float height, Vector3 direction, float length, out Hit hit, Body? without)
    {
        hit = default;
        if (direction == Vector3.Zero || !(length > 0)) return false;
        Settle();
        direction = Vector3.Normalize(direction);
        (mask, except) = (Layers.All, without);
        // The library wants half the length of the straight part: a height of 1.8 and a radius of
        // 0.3 give 0.9 - 0.3 = 0.6. A height below two radii gives 0, which leaves a ball.
        if (!world.DynamicTree.SweepCastCapsule(radius, Math.Max(height / 2 - radius, 0), Quaternion.Identity, middle, direction, length, SweepMeets, null,
            out var proxy, out _, out var point, out var normal, out var distance)) return false;
        hit = new Hit(((IPartOf)proxy!).Owner, point, FacingBack(normal, direction), distance);
        return true;
    }

    /// <summary>Everything that a box touches, triggers too if wanted. The list is cleared first.</summary>
    public static void InBox(Vector3 middle, Vector3 size, Quaternion turn, List<Collider> found, int layers = Layers.All, bool triggers = false) =>
        Overlapping(SupportPrimitives.CreateBox(size / 2), middle, turn, size.Length() / 2, found, layers, triggers);

    public static void InSphere(Vector3 middle, float radius, List<Collider> found, int layers = Layers.All, bool triggers = false) =>
        Overlapping(SupportPrimitives.CreateSphere(radius), middle, Quaternion.Identity, radius, found, layers, triggers);

    public static void InCapsule(Vector3 middle, float radius, float height, List<Collider> found, int layers = Layers.All) =>
        Overlapping(SupportPrimitives.CreateCapsule(radius, Math.Max(height / 2 - radius, 0)), middle, Quaternion.Identity, height / 2 + radius, found,
            layers, triggers: false);

    /// <summary>A way that brings a standing capsule out of the solid things that it stands in.</summary>
    internal static Vector3 WayOut(Vector3 middle, float radius, float height, Body? without)
    {
        Settle();
        var capsule = SupportPrimitives.CreateCapsule(radius, Math.Max(height / 2 - radius, 0));
        var reach = new Vector3(radius, height / 2, radius);
        var sink = new Candidates();
        Shapes.Clear();
        world.DynamicTree.Query(ref sink, new JBoundingBox(middle - reach, middle + reach));
        // Grows from shape to shape: each is tested with the capsule already moved by the pushes
        // before, so two boxes of one wall do not push it out twice.
        var way = Vector3.Zero;
        foreach (var shape in Shapes)
        {
            if (without is not null && ((IPartOf)shape).Owner.Owner == without) continue;
            if (NarrowPhase.Collision(capsule, shape, Quaternion.Identity, shape.RigidBody!.Orientation, middle + way, shape.RigidBody.Position,
                out _, out _, out var normal, out var depth) && depth > 0) way -= (Vector3)normal * depth;
        }
        Shapes.Clear();
        return way;
    }

    internal static Vector3 ClosestPoint(Collider collider, Vector3 point)
    {
        var probe = SupportPrimitives.CreatePoint();
        // A trigger is not in the world's tree, so its shape is measured directly. A point inside
        // it comes back as it is.
        if (collider.Zone is { } zone)
            return NarrowPhase.Distance(probe, zone.Shape, Quaternion.Identity, zone.Turn, point, zone.Middle, out _, out var near, out _, out _)
                ? near
                : point;
        // While this is set, Meets lets through this collider alone, whatever mask and except
        // hold. It must be null again afterwards, or later casts would see nothing else.
        only = collider;
        (mask, except) = (Layers.All, null);
        var found = world.DynamicTree.FindNearestPoint(point, NearestMeets, null, out _, out _, out var nearest, out _, out var distance);
        only = null;
        return found && distance > 0 ? nearest : point;
    }

    private static void Overlapping<T>(in T probe, Vector3 middle, Quaternion turn, float reach, List<Collider> found, int layers, bool triggers)
        where T : struct, ISupportMappable
    {
        found.Clear();
        Settle();
        // The reach is the radius of a ball that holds the probe however it is turned. InBox
        // passes half the diagonal: a size of (2, 1, 2) has the length 3, which makes a reach of
        // 1.5.
        var box = new JBoundingBox(middle - new Vector3(reach), middle + new Vector3(reach));
        var sink = new Candidates();
        Shapes.Clear();
        world.DynamicTree.Query(ref sink, box);
        foreach (var shape in Shapes)
        {
            var owner = ((IPartOf)shape).Owner;
            // A collider may have many shapes but is listed once; looking in found first also
            // spares its other shapes the exact test.
            if (!Layers.Has(layers, owner.Object.Layer) || found.Contains(owner)) continue;
            if (NarrowPhase.Overlap(probe, shape, turn, shape.RigidBody!.Orientation, middle, shape.RigidBody.Position)) found.Add(owner);
        }
        Shapes.Clear();
        if (!triggers) return;
        foreach (var zone in Zones.All)
            if (Layers.Has(layers, zone.Collider.Object.Layer) && zone.Touches(box)
                && NarrowPhase.Overlap(probe, zone.Shape, turn, zone.Turn, middle, zone.Middle)) found.Add(zone.Collider);
    }

    private static bool Meets(IDynamicTreeProxy proxy)
    {
        if (proxy is not IPartOf { Owner: var owner }) return false;
        if (only is not null) return owner == only;
        // Without the test for null, a question that leaves out nobody would lose all fixed
        // colliders, whose Owner is null too.
        return Layers.Has(mask, owner.Object.Layer) && (except is null || owner.Owner != except);
    }

    /// <summary>
    /// Turns the normal against the way: for a cast straight down, (0, -1, 0) becomes (0, 1, 0).
    /// </summary>
    private static Vector3 FacingBack(Vector3 normal, Vector3 direction) => Vector3.Dot(normal, direction) > 0 ? -normal : normal;

    /// <summary>The shapes that the search tree has found for the question that is just being asked.</summary>
    private static readonly List<RigidBodyShape> Shapes = [];

    /// <summary>
    /// Holds nothing itself but fills Shapes, so callers clear that list before a query. Their
    /// casts to IPartOf rely on the test in Add.
    /// </summary>
    private readonly struct Candidates : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy item)
        {
            if (item is RigidBodyShape shape and IPartOf) Shapes.Add(shape);
        }
    }
}
