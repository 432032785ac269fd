/*
 * Finds which colliders are inside which triggers and tells the components on both sides.
 * CheckTriggers runs at the end of a physics step: it brings the zones to their objects, lets the
 * colliders on bodies search the ZoneTree, and has Meet mark each pair found with the step number.
 * After that, a visit with an older number has ended, a new one begins, and the others go on.
 * Triggers live in a tree of their own, apart from the physics world, so they stop nothing.
 */
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.LinearMath;
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Physics;

public static partial class PhysicsWorld
{
    private static readonly ZoneTree Zones = new();
    /// <summary>
    /// Keyed by PairOf, which puts the smaller id first. Two triggers on bodies that find each
    /// other thus share one visit, and the second find only renews it.
    /// </summary>
    private static readonly Dictionary<long, Visit> Visits = [];
    private static readonly List<Visit> Entered = [];
    private static readonly List<Visit> Left = [];

    private sealed class Visit
    {
        public required Collider Zone { get; init; }
        public required Collider Visitor { get; init; }
        public long LastStep { get; set; }
        public bool IsNew { get; set; }
    }

    // A trigger notices all colliders that bodies carry. A trigger that is carried by a body notices the fixed world as well.
    private static void CheckTriggers()
    {
        // When the last trigger is gone, its visits still have to be ended, so both must be empty.
        if (Zones.All.Count == 0 && Visits.Count == 0) return;
        Zones.Follow();
        for (var i = 0; i < Bodies.Count; i++)
        {
            var colliders = Bodies[i].Colliders;
            for (var j = 0; j < colliders.Count; j++) FindZones(colliders[j]);
        }

        foreach (var visit in Visits.Values)
        {
            // A pair found in steps 7 and 8 enters in step 7 and stays in step 8; in step 9 it
            // still carries an 8, so it has left.
            if (visit.LastStep != Clock.PhysicsSteps) Left.Add(visit);
            else if (visit.IsNew) Entered.Add(visit);
            else
            {
                Tell(Duties.TriggerStay, visit.Zone, visit.Visitor);
                Tell(Duties.TriggerStay, visit.Visitor, visit.Zone);
            }
        }
        foreach (var visit in Left)
        {
            Visits.Remove(PairOf(visit.Zone, visit.Visitor));
            // When a trigger was hidden, nobody is told that they have left it.
            if (!visit.Zone.Running) continue;
            Tell(Duties.TriggerExit, visit.Zone, visit.Visitor);
            Tell(Duties.TriggerExit, visit.Visitor, visit.Zone);
        }
        Left.Clear();
        foreach (var visit in Entered)
        {
            visit.IsNew = false;
            Tell(Duties.TriggerEnter, visit.Zone, visit.Visitor);
            Tell(Duties.TriggerEnter, visit.Visitor, visit.Zone);
        }
        Entered.Clear();
    }

    private static void FindZones(Collider visitor)
    {
        JBoundingBox box;
        if (visitor.Zone is { } own)
        {
            box = own.WorldBoundingBox;
            FindGround(own);
        }
        else
        {
            if (visitor.Shapes.Count == 0) return;
            box = visitor.Shapes[0].WorldBoundingBox;
            for (var i = 1; i < visitor.Shapes.Count; i++) JBoundingBox.CreateMerged(box, visitor.Shapes[i].WorldBoundingBox, out box);
        }

        var found = Zones.In(box);
        for (var i = 0; i < found.Count; i++)
        {
            var zone = found[i];
            // Visitors come from the list of a body, so their Owner is not null, and the second
            // test does not shut out triggers without a body.
            if (zone.Collider == visitor || zone.Collider.Owner == visitor.Owner) continue;
            if (!Collide(zone.Collider.Object.Layer, visitor.Object.Layer) || !zone.Overlaps(visitor)) continue;
            Meet(zone.Collider, visitor);
        }
    }

    private static void FindGround(TriggerZone zone)
    {
        Shapes.Clear();
        var sink = new Candidates();
        world.DynamicTree.Query(ref sink, zone.WorldBoundingBox);
        foreach (var shape in Shapes)
        {
            var ground = ((IPartOf)shape).Owner;
            // Colliders on bodies are left out here, since they look for the zones themselves in
            // FindZones.
            if (ground.Owner is not null || !Collide(zone.Collider.Object.Layer, ground.Object.Layer)) continue;
            if (zone.Overlaps(shape)) Meet(zone.Collider, ground);
        }
        Shapes.Clear();
    }

    private static void Meet(Collider zone, Collider visitor)
    {
        var pair = PairOf(zone, visitor);
        // Several triangles of one ground may lead here in the same step; only the first makes a
        // visit.
        if (!Visits.TryGetValue(pair, out var visit)) Visits.Add(pair, visit = new Visit { Zone = zone, Visitor = visitor, IsNew = true });
        visit.LastStep = Clock.PhysicsSteps;
    }

    private static void Tell(Duties duty, Collider receiver, Collider other)
    {
        if (receiver.IsDestroyed) return;
        Tell(duty, receiver.Object, other);
        // The object of the body hears it too, but not twice when the collider sits on that same
        // object.
        if (receiver.Owner is { } body && body.Object != receiver.Object) Tell(duty, body.Object, other);
    }

    private static void Tell(Duties duty, SceneObject target, Collider other)
    {
        // Count is read anew each time, so the loop stays within the list when a listener adds or
        // takes away components. A fault in one is logged, and the rest are still told.
        for (var i = 0; i < target.Components.Count; i++)
        {
            var component = target.Components[i];
            if (!component.Overrides.Has(duty) || !component.Running) continue;
            try
            {
                if (duty == Duties.TriggerEnter) component.CallTriggerEnter(other);
                else if (duty == Duties.TriggerStay) component.CallTriggerStay(other);
                else component.CallTriggerExit(other);
            }
            catch (Exception fault)
            {
                Log.Fault(fault, component);
            }
        }
    }

    /// <summary>All triggers, found by where they are.</summary>
    private sealed class ZoneTree
    {
        /// <summary>
        /// The filter refuses each pair: this tree answers queries and does not match triggers with
        /// one another.
        /// </summary>
        private readonly DynamicTree tree = new(static (_, _) => false);
        private readonly List<TriggerZone> found = [];

        public List<TriggerZone> All { get; } = [];

        public void Add(TriggerZone zone)
        {
            All.Add(zone);
            tree.AddProxy(zone, active: false);
        }

        public void Remove(TriggerZone zone)
        {
            All.Remove(zone);
            // The last answer may still hold this zone and would keep it alive.
            found.Clear();
            tree.RemoveProxy(zone);
        }

        public void Follow()
        {
            for (var i = 0; i < All.Count; i++)
            {
                if (!All[i].Follow()) continue;
                tree.Update(All[i]);
                // The shape was made for the old scale, so the collider is queued and gets a new
                // zone at the next Settle.
                if (Collider.SizeOf(All[i].Collider.Transform) != All[i].Collider.SeenScale) Queue(All[i].Collider);
            }
        }

        /// <summary>
        /// Goes by boxes alone, so callers still have to test the shapes. The list belongs to the
        /// tree and is filled anew by the next call.
        /// </summary>
        public List<TriggerZone> In(in JBoundingBox box)
        {
            found.Clear();
            var sink = new Sink(found);
            tree.Query(ref sink, box);
            return found;
        }

        private readonly struct Sink(List<TriggerZone> found) : ISink<IDynamicTreeProxy>
        {
            public void Add(in IDynamicTreeProxy item) => found.Add((TriggerZone)item);
        }
    }
}

/// <summary>The place of one trigger in the world.</summary>
internal sealed class TriggerZone : IDynamicTreeProxy
{
    private int seenVersion = -1;
    private JBoundingBox box;

    public TriggerZone(Collider collider, RigidBodyShape shape)
    {
        Collider = collider;
        Shape = shape;
        // Reads Collider and Shape, so it comes after them. It fills the box, which the tree needs
        // when the zone is added.
        Follow();
    }

    public Collider Collider { get; }
    public RigidBodyShape Shape { get; }
    public Vector3 Middle { get; private set; }
    public Quaternion Turn { get; private set; }
    public Bounds Bounds => new(box.Min, box.Max);
    public JBoundingBox WorldBoundingBox => box;

    public JVector Velocity => JVector.Zero;
    // The search tree keeps its own notes here.
    public int NodePtr { get; set; }
    public int SetIndex { get; set; } = -1;

    /// <summary>Takes over the place of its object; true when it moved.</summary>
    public bool Follow()
    {
        var transform = Collider.Transform;
        if (seenVersion == transform.Version) return false;
        seenVersion = transform.Version;
        Middle = transform.PointToWorld(Collider.Center);
        Turn = transform.Rotation;
        Shape.CalculateBoundingBox(Turn, Middle, out box);
        return true;
    }

    /// <summary>
    /// Compares boxes only, as a cheap first test: true does not yet mean that the shapes touch.
    /// </summary>
    public bool Touches(in JBoundingBox other) => !JBoundingBox.Disjoint(box, other);

    public bool Overlaps(Collider visitor)
    {
        if (visitor.Zone is { } zone) return NarrowPhase.Overlap(Shape, zone.Shape, Turn, zone.Turn, Middle, zone.Middle);
        for (var i = 0; i < visitor.Shapes.Count; i++)
            if (Overlaps(visitor.Shapes[i])) return true;
        return false;
    }

    /// <summary>
    /// The place of a shape is that of its rigid body; a shape without one overlaps nothing.
    /// </summary>
    public bool Overlaps(RigidBodyShape shape) =>
        shape.RigidBody is { } body && NarrowPhase.Overlap(Shape, shape, Turn, body.Orientation, Middle, body.Position);
}
