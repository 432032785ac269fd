using System.Runtime.CompilerServices;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Physics;

/// <summary>
/// All bodies and colliders of the loaded scenes. Takes its turn inside each physics step, after the components.
/// </summary>
public static partial class PhysicsWorld
{
    private const int UsualContacts = 10;
    private static readonly Gate Filter = new();
    private static readonly List<Body> Bodies = [];
    private static readonly List<Collider> FixedColliders = [];
    private static readonly List<Collider> QueuedColliders = [];
    private static readonly List<Body> QueuedBodies = [];
    /// <summary>For each layer, the layers (a bit each) whose things do not stop those of this one.</summary>
    private static readonly uint[] Apart = new uint[32];
    private static World world = NewWorld();

    static PhysicsWorld()
    {
        Loop.Add(Phase.BeforeSteps, Unblend);
        Loop.Add(Phase.Physics, Step);
        Loop.Add(Phase.AfterSteps, Blend);
        // The colliders of the scene before are taken away before any new one is added.
        Scenes.Made += static _ => Settle();
    }

    /// <summary>Metres per second squared.</summary>
    public static Vector3 Gravity => new(0, -9.81f, 0);

    /// <summary>Sets whether things on two layers stop each other. All do until told otherwise.</summary>
    public static void LetCollide(int layer, int other, bool collide)
    {
        if (collide)
        {
            Apart[layer] &= ~(1u << other);
            Apart[other] &= ~(1u << layer);
        }
        else
        {
            Apart[layer] |= 1u << other;
            Apart[other] |= 1u << layer;
        }
    }

    /// <summary>Whether things on two layers stop each other.</summary>
    public static bool Collide(int layer, int other) => (Apart[layer] & (1u << other)) == 0;

    /// <summary>The layers that stop things on this one.</summary>
    public static int LayersAgainst(int layer) => (int)~Apart[layer];

    /// <summary>Takes over colliders that were made, changed or taken away since the last step. Queries do it by themselves.</summary>
    internal static void Settle()
    {
        if (QueuedColliders.Count == 0 && QueuedBodies.Count == 0) return;
        if (Bodies.Count == 0 && FixedColliders.Count > 0 && FixedColliders.TrueForAll(static collider => collider.IsQueued && !collider.Running)) Empty();
        for (var i = 0; i < QueuedColliders.Count; i++)
        {
            var collider = QueuedColliders[i];
            collider.IsQueued = false;
            LetGo(collider);
            if (collider.Running) Attach(collider);
        }
        QueuedColliders.Clear();
        for (var i = 0; i < QueuedBodies.Count; i++)
        {
            QueuedBodies[i].IsQueued = false;
            QueuedBodies[i].Weigh();
        }
        QueuedBodies.Clear();
    }

    /// <summary>Begins a new world when all ground goes with its scene: the library would take the ground apart triangle by triangle.</summary>
    private static void Empty()
    {
        foreach (var collider in FixedColliders)
        {
            collider.Fixed = null;
            collider.Shapes.Clear();
        }
        FixedColliders.Clear();
        Renew();
    }

    internal static void Queue(Collider collider)
    {
        if (collider.IsQueued) return;
        collider.IsQueued = true;
        QueuedColliders.Add(collider);
    }

    internal static void Queue(Body body)
    {
        if (body.IsQueued) return;
        body.IsQueued = true;
        QueuedBodies.Add(body);
    }

    /// <summary>All colliders on and below a body look for their owner again.</summary>
    internal static void QueueColliders(Body body)
    {
        foreach (var collider in body.Object.GetInChildren<Collider>(hidden: true)) Queue(collider);
        foreach (var wheel in body.Object.GetInChildren<Wheel>(hidden: true)) wheel.FindBody();
    }

    internal static RigidBody Add(Body body)
    {
        Bodies.Add(body);
        var core = world.CreateRigidBody();
        core.Tag = body;
        // Room for all that usually touches a body, so that a pile of them tumbles without making garbage.
        ContactsOf(core).EnsureCapacity(UsualContacts);
        NeighboursOf(core).EnsureCapacity(UsualContacts);
        return core;
    }

    internal static void Remove(Body body)
    {
        Bodies.Remove(body);
        if (except == body) except = null;
        if (body.Core is { IsValid: true } core) world.Remove(core);
        // An empty world starts afresh, so that one game after another plays out the same.
        if (Bodies.Count == 0 && FixedColliders.Count == 0) Renew();
    }

    internal static void LetGo(Collider collider)
    {
        if (collider.Zone is { } zone)
        {
            Zones.Remove(zone);
            collider.Zone = null;
        }
        if (collider.Fixed is { } ground)
        {
            if (ground.IsValid) world.Remove(ground);
            collider.Fixed = null;
            FixedColliders.Remove(collider);
        }
        else if (collider.Owner is { } owner)
        {
            owner.Colliders.Remove(collider);
            if (owner.Core is { IsValid: true } core)
            {
                foreach (var shape in collider.Shapes)
                    if (shape.RigidBody == core) core.RemoveShape(shape, MassInertiaUpdateMode.Preserve);
                Queue(owner);
            }
        }
        collider.Owner = null;
        collider.Shapes.Clear();
    }

    internal static Bounds BoundsOf(Collider collider)
    {
        if (collider.Zone is { } zone) return zone.Bounds;
        if (collider.Shapes.Count == 0) return new Bounds(collider.Transform.Position, collider.Transform.Position);
        var box = collider.Shapes[0].WorldBoundingBox;
        foreach (var shape in collider.Shapes) JBoundingBox.CreateMerged(box, shape.WorldBoundingBox, out box);
        return new Bounds(box.Min, box.Max);
    }

    private static void Attach(Collider collider)
    {
        var body = collider.Object.GetInParents<Body>();
        while (body is { Running: false }) body = body.Transform.Parent?.Object.GetInParents<Body>();
        collider.Owner = body;
        collider.SeenScale = Collider.SizeOf(collider.Transform);
        collider.SeenVersion = collider.Transform.Version;
        collider.SeenLayer = collider.Object.Layer;

        if (collider.IsTrigger)
        {
            if (collider.MakeShape(collider.Transform.Scale) is not { } shape) return;
            collider.Zone = new TriggerZone(collider, shape);
            Zones.Add(collider.Zone);
            body?.Colliders.Add(collider);
            return;
        }

        if (body is null)
        {
            var ground = world.CreateRigidBody();
            ground.MotionType = MotionType.Static;
            ground.Position = collider.Transform.Position;
            ground.Orientation = collider.Transform.Rotation;
            // A new body counts as moving for a while, and a map has tens of thousands of triangles to follow.
            ground.SetActivationState(false);
            collider.Fixed = ground;
            FixedColliders.Add(collider);
            collider.MakeShapes(Matrix4x4.CreateScale(collider.Transform.Scale), triangles: true);
            Fill(ground, collider);
            return;
        }

        body.Colliders.Add(collider);
        collider.SeenPlace = collider.PlaceIn(body);
        collider.MakeShapes(collider.SeenPlace, triangles: body.Kinematic);
        collider.PlaceShapes(body.LocalCenter);
        Fill(body.Core!, collider);
        Queue(body);
    }

    private static void Fill(RigidBody core, Collider collider)
    {
        if (collider.Fixed is null || collider.Shapes.Count < Ground.Many)
        {
            core.AddShapes(collider.Shapes, MassInertiaUpdateMode.Preserve);
        }
        else
        {
            Ground.AddShapes(core, collider.Shapes);
            // Bodies that are there already have to find the new ground.
            foreach (var body in Bodies)
                foreach (var shape in body.Core!.Shapes) world.DynamicTree.Update(shape);
        }
        var surface = collider.Surface ?? Surface.Plain;
        core.Friction = surface.Friction;
        core.Restitution = surface.Bounce;
    }

    private static void Unblend()
    {
        for (var i = 0; i < Bodies.Count; i++) Bodies[i].Unblend();
    }

    private static void Blend()
    {
        for (var i = 0; i < Bodies.Count; i++) Bodies[i].Blend(Clock.PhysicsBlend);
    }

    private static void Step()
    {
        Settle();
        FollowTransforms();
        for (var i = 0; i < Bodies.Count; i++) Bodies[i].BeginStep();
        for (var i = 0; i < Bodies.Count; i++)
            if (Bodies[i].Wheels.Count > 0) WheelSolver.Solve(Bodies[i]);
        world.Step(Clock.PhysicsStep, multiThread: false);
        for (var i = 0; i < Bodies.Count; i++) Bodies[i].EndStep();
        TellContacts();
        CheckTriggers();
    }

    // Colliders that were moved by hand: fixed ones in the world, others on their body.
    private static void FollowTransforms()
    {
        for (var i = 0; i < FixedColliders.Count; i++)
        {
            var collider = FixedColliders[i];
            if (collider.SeenVersion == collider.Transform.Version) continue;
            collider.SeenVersion = collider.Transform.Version;
            if (collider.Object.GetInParents<Body>() is { Running: true } || Collider.SizeOf(collider.Transform) != collider.SeenScale)
            {
                Queue(collider);
                continue;
            }
            collider.Fixed!.Position = collider.Transform.Position;
            collider.Fixed.Orientation = collider.Transform.Rotation;
        }
        for (var i = 0; i < Bodies.Count; i++)
        {
            var body = Bodies[i];
            for (var j = 0; j < body.Colliders.Count; j++)
            {
                var collider = body.Colliders[j];
                if (collider.Zone is not null) continue;
                // A collider that has changed its layer may have to let go of what it touches.
                if (collider.Object.Layer != collider.SeenLayer || (collider.Object != body.Object && collider.PlaceIn(body) != collider.SeenPlace)) Queue(collider);
            }
        }
        Settle();
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "InternalContacts")]
    private static extern ref HashSet<Arbiter> ContactsOf(RigidBody body);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "InternalConnections")]
    private static extern ref List<RigidBody> NeighboursOf(RigidBody body);

    private static void Renew()
    {
        world.Dispose();
        world = NewWorld();
        Touching.Clear();
        Begun.Clear();
    }

    private static World NewWorld()
    {
        var made = new World { Gravity = Gravity, BroadPhaseFilter = Filter, NarrowPhaseFilter = Filter };
        made.DynamicTree.Filter = MayMeet;
        return made;
    }

    // Leaves out shapes of the same body, and pairs of fixed shapes: neighbours in the ground never part, so the library would look at each pair of them
    // in every step.
    private static bool MayMeet(IDynamicTreeProxy a, IDynamicTreeProxy b) =>
        a is not RigidBodyShape { RigidBody: { } one } || b is not RigidBodyShape { RigidBody: { } other }
        || one != other && (one.MotionType != MotionType.Static || other.MotionType != MotionType.Static);
}
