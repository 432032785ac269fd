using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Orvo.Engine.Physics;

public static partial class PhysicsWorld
{
    // A pair that loses touch for so few steps did not part: it only rattles.
    private const int RattleSteps = 3;

    private static readonly Dictionary<long, Touch> Touching = [];
    private static readonly List<Touch> Begun = [];
    private static readonly List<long> Parted = [];

    private sealed class Touch
    {
        public required Collider A { get; init; }
        public required Collider B { get; init; }
        public Vector3 Point { get; init; }
        /// <summary>From A to B.</summary>
        public Vector3 Normal { get; init; }
        public Vector3 SpeedOfB { get; init; }
        public long LastStep { get; set; }
    }

    private static void TellContacts()
    {
        foreach (var touch in Begun)
        {
            Tell(touch.A, new Contact(touch.A, touch.B, touch.Point, -touch.Normal, touch.SpeedOfB));
            Tell(touch.B, new Contact(touch.B, touch.A, touch.Point, touch.Normal, -touch.SpeedOfB));
        }
        Begun.Clear();

        foreach (var (key, touch) in Touching)
        {
            // Sleeping bodies are not looked at; they go on touching.
            if (!(touch.A.Owner is { IsMoving: true } || touch.B.Owner is { IsMoving: true }) && !touch.A.IsDestroyed && !touch.B.IsDestroyed)
                touch.LastStep = Clock.PhysicsSteps;
            else if (touch.LastStep < Clock.PhysicsSteps - RattleSteps) Parted.Add(key);
        }
        foreach (var key in Parted) Touching.Remove(key);
        Parted.Clear();
    }

    private static void Tell(Collider receiver, in Contact contact)
    {
        var target = receiver.Owner?.Object ?? receiver.Object;
        for (var i = 0; i < target.Components.Count; i++)
        {
            var component = target.Components[i];
            if (!component.Overrides.Has(Duties.Contact) || !component.Running) continue;
            try
            {
                component.CallContact(contact);
            }
            catch (Exception fault)
            {
                Log.Fault(fault, component);
            }
        }
    }

    private static bool Listens(Collider collider)
    {
        var components = (collider.Owner?.Object ?? collider.Object).Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i].Overrides.Has(Duties.Contact)) return true;
        return false;
    }

    private static long PairOf(Collider a, Collider b) => (long)Math.Min(a.Id, b.Id) << 32 | (uint)Math.Max(a.Id, b.Id);

    /// <summary>Decides which shapes meet, and notes who began to touch whom.</summary>
    private sealed class Gate : IBroadPhaseFilter, INarrowPhaseFilter
    {
        private readonly TriangleEdgeCollisionFilter edges = new();

        public bool Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB) =>
            proxyA is not IPartOf a || proxyB is not IPartOf b || Collide(a.Owner.Object.Layer, b.Owner.Object.Layer);

        public bool Filter(RigidBodyShape shapeA, RigidBodyShape shapeB, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration)
        {
            var push = normal;
            if (!edges.Filter(shapeA, shapeB, ref pointA, ref pointB, ref normal, ref penetration)) return false;
            // Near the edge of a triangle it turns the push to the triangle's own direction. The far side of a thin wall would pull, and hold fast whoever leans against it.
            if (JVector.Dot(push, normal) < 0) return false;
            if (shapeA is IPartOf a && shapeB is IPartOf b) Note(a.Owner, b.Owner, pointA, normal);
            return true;
        }

        private static void Note(Collider a, Collider b, Vector3 point, Vector3 normal)
        {
            var pair = PairOf(a, b);
            if (Touching.TryGetValue(pair, out var known))
            {
                known.LastStep = Clock.PhysicsSteps;
                return;
            }
            if (!Listens(a) && !Listens(b)) return;
            var touch = new Touch
            {
                A = a,
                B = b,
                Point = point,
                Normal = normal,
                SpeedOfB = (b.Owner?.VelocityAt(point) ?? Vector3.Zero) - (a.Owner?.VelocityAt(point) ?? Vector3.Zero),
                LastStep = Clock.PhysicsSteps,
            };
            Touching.Add(pair, touch);
            Begun.Add(touch);
        }
    }
}
