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
    private static readonly List<Touch> Parted = [];

    private sealed class Touch
    {
        public required Collider A { get; init; }
        public required Collider B { get; init; }
        /// <summary>The objects that are told: those of the bodies, or of colliders without one.</summary>
        public required SceneObject HearerA { get; init; }
        public required SceneObject HearerB { get; init; }
        public Vector3 Point { get; init; }
        /// <summary>From A to B.</summary>
        public Vector3 Normal { get; init; }
        /// <summary>As seen from A, just before they met.</summary>
        public Vector3 SpeedOfB { get; init; }
        public long LastStep { get; set; }
    }

    private static void TellContacts()
    {
        // A listener may take away the last body, which empties this list.
        for (var i = 0; i < Begun.Count; i++)
        {
            var touch = Begun[i];
            Tell(Duties.Contact, touch.HearerA, new Contact(touch.A, touch.B, touch.Point, -touch.Normal, touch.SpeedOfB));
            Tell(Duties.Contact, touch.HearerB, new Contact(touch.B, touch.A, touch.Point, touch.Normal, -touch.SpeedOfB));
        }
        Begun.Clear();

        foreach (var touch in Touching.Values)
        {
            if (Sleeps(touch)) touch.LastStep = Clock.PhysicsSteps;
            else if (touch.LastStep < Clock.PhysicsSteps - RattleSteps) Parted.Add(touch);
        }
        foreach (var touch in Parted) Touching.Remove(PairOf(touch.A, touch.B));
        foreach (var touch in Parted)
        {
            Tell(Duties.ContactEnd, touch.HearerA, new Contact(touch.A, touch.B, default, default, default));
            Tell(Duties.ContactEnd, touch.HearerB, new Contact(touch.B, touch.A, default, default, default));
        }
        Parted.Clear();
    }

    // Sleeping bodies are not checked for contacts; they go on touching.
    private static bool Sleeps(Touch touch) =>
        touch is { A.Running: true, B.Running: true } && touch.A.Owner is not { IsMoving: true } && touch.B.Owner is not { IsMoving: true };

    private static void Tell(Duties duty, SceneObject hearer, in Contact contact)
    {
        for (var i = 0; i < hearer.Components.Count; i++)
        {
            var component = hearer.Components[i];
            if (!component.Overrides.Has(duty) || !component.Running) continue;
            try
            {
                if (duty == Duties.Contact) component.CallContact(contact);
                else component.CallContactEnd(contact.Own, contact.Other);
            }
            catch (Exception fault)
            {
                Log.Fault(fault, component);
            }
        }
    }

    private static SceneObject HearerOf(Collider collider) => collider.Owner?.Object ?? collider.Object;

    private static bool Listens(SceneObject hearer)
    {
        for (var i = 0; i < hearer.Components.Count; i++)
            if (hearer.Components[i].Overrides.Has(Duties.Contact | Duties.ContactEnd)) return true;
        return false;
    }

    private static long PairOf(Collider a, Collider b) => (long)Math.Min(a.Id, b.Id) << 32 | (uint)Math.Max(a.Id, b.Id);

    /// <summary>Decides which shapes meet and in which direction they push each other, and notes who began to touch whom.</summary>
    private sealed class Gate : IBroadPhaseFilter, INarrowPhaseFilter
    {
        /// <summary>A contact at an edge is dropped when its push differs by more than this from the direction of the triangle (a cosine).</summary>
        private const float MostTurned = 0.3f;

        /// <summary>When a body slides over a kerb and the directions differ by more than this, the push stays as it is (a cosine).</summary>
        private const float MostTilted = 0.9f;
        /// <summary>It slides over a kerb when the push has more than Level upwards, and the triangle's direction more than Slope.</summary>
        private const float Level = 0.9f, Slope = 0.5f;

        /// <summary>Whatever pushes with a smaller share upwards is a wall.</summary>
        private const float Upright = 0.6f;

        private readonly TriangleEdgeCollisionFilter edges = new();

        public bool Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB) =>
            proxyA is not IPartOf a || proxyB is not IPartOf b || Collide(a.Owner.Object.Layer, b.Owner.Object.Layer);

        public bool Filter(RigidBodyShape shapeA, RigidBodyShape shapeB, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration)
        {
            var push = normal;
            if (!edges.Filter(shapeA, shapeB, ref pointA, ref pointB, ref normal, ref penetration)) return false;
            // Near the edge of a triangle, the library's filter turns the push to the triangle's own direction. Both sides of a thin wall would do so
            // to a car that has got its nose through, and hold it fast.
            var turned = JVector.Dot(push, normal);
            if (turned < MostTurned) return false;
            // A car that slides over a kerb would be pushed by the kerb's face at each joint, and be thrown.
            if (turned < MostTilted && MathF.Abs(push.Y) > Level && MathF.Abs(normal.Y) > Slope) normal = push;
            if (shapeA is not IPartOf a || shapeB is not IPartOf b) return true;
            if (a.Owner.Owner is { PushesAside: true } one && b.Owner.Owner is { PushesAside: true } other) TurnAside(one, other, ref normal);
            if (a.Owner.Surface is { Deflects: true }) normal = Deflect(a.Owner, b.Owner, normal);
            else if (b.Owner.Surface is { Deflects: true }) normal = -Deflect(b.Owner, a.Owner, -normal);
            else if (IsPassed(a.Owner, b.Owner, normal) || IsPassed(b.Owner, a.Owner, -normal)) return false;
            else if (a.Owner is BoxCollider { Owner: null } wall) normal = SlideOn(wall, b.Owner, normal);
            else if (b.Owner is BoxCollider { Owner: null } otherWall) normal = -SlideOn(otherWall, a.Owner, -normal);
            var isWall = MathF.Abs(normal.Y) < Upright;
            if (a.Owner.Owner is null) b.Owner.Owner?.BraceForFixed(isWall);
            else if (b.Owner.Owner is null) a.Owner.Owner.BraceForFixed(isWall);
            Note(a.Owner, b.Owner, pointA, normal);
            return true;
        }

        /// <summary>Pushes two bodies on the same ground apart to the side, also when the shortest way out leads over one of them.</summary>
        private static void TurnAside(Body one, Body other, ref JVector normal)
        {
            // Metres in height between the middles of two bodies on the same ground.
            const float SameHeight = 0.5f;
            // How alike they stand there at least (a cosine).
            const float Parallel = 0.8f;
            var (up, between) = (Vector3.Transform(Vector3.UnitY, one.Rotation), other.WorldCenterOfMass - one.WorldCenterOfMass);
            if (MathF.Abs(Vector3.Dot(between, up)) > SameHeight || Vector3.Dot(Vector3.Transform(Vector3.UnitY, other.Rotation), up) < Parallel) return;
            Vector3 push = normal;
            push -= up * Vector3.Dot(push, up);
            // A push that goes almost straight up or down tells no side.
            if (push.Length() < 0.3f) push = between - up * Vector3.Dot(between, up);
            if (push.Length() > 0.01f) normal = Vector3.Normalize(push);
            one.Brace();
            other.Brace();
        }

        /// <summary>The direction in which a post pushes a body that runs into it: the same for as long as they touch.</summary>
        private static JVector Deflect(Collider post, Collider thing, Vector3 push)
        {
            // Metres a second below which a post is like anything else.
            const float Slow = 3;
            // How much it brakes.
            const float Brake = 0.35f;
            // Metres beside its middle that tell no side.
            const float Doubt = 0.05f;
            if (thing.Owner is not { } body) return push;
            if (body.Glance is var last && last.Post == post.Id && Clock.PhysicsSteps - last.Step <= RattleSteps)
            {
                body.Glance = last with { Step = Clock.PhysicsSteps };
                return last.Push;
            }
            var speed = body.Velocity with { Y = 0 };
            if (speed.Length() < Slow) return push;
            var ahead = Vector3.Normalize(speed);
            var side = Vector3.Cross(Vector3.UnitY, ahead);
            var aside = Vector3.Dot(body.WorldCenterOfMass - post.Transform.Position, side);
            if (MathF.Abs(aside) < Doubt) aside = Vector3.Dot(post.Transform.Forward, side);
            push = Vector3.Normalize(side * (aside < 0 ? -1 : 1) - ahead * Brake);
            body.Glance = (post.Id, Clock.PhysicsSteps, push);
            return push;
        }

        /// <summary>
        /// Lets a thin wall push straight away from its face. A wall is a row of boxes: a body that slides along one gets its nose into the next,
        /// whose end must neither stop the body nor throw it up.
        /// </summary>
        private static JVector SlideOn(BoxCollider wall, Collider thing, Vector3 push)
        {
            // Metres of the thickest wall that counts as thin.
            const float Thin = 1;
            // Metres a second below which a body is not led along.
            const float Slow = 3;
            // A push that is straighter than this stays as it is (a cosine).
            const float Facing = 0.95f;
            var (isWide, thick) = (wall.Size.X > wall.Size.Z, Math.Min(wall.Size.X, wall.Size.Z));
            if (thing.Owner is not { } body || thick > Thin || Math.Max(wall.Size.X, wall.Size.Z) < 2 * thick) return push;
            var (face, place) = (isWide ? wall.Transform.Forward : wall.Transform.Right, body.WorldCenterOfMass - wall.Transform.Position);
            var aside = Vector3.Dot(place, face);
            if (MathF.Abs(aside) < thick / 2 || MathF.Abs(Vector3.Dot(push, face)) > Facing || place.Y > wall.Size.Y / 2 || body.Velocity.Length() < Slow)
                return push;
            return face * MathF.Sign(aside);
        }

        /// <summary>
        /// Whether a body that glances off a post passes through this wall: the rail that begins behind the post must not catch it.
        /// </summary>
        private static bool IsPassed(Collider wall, Collider thing, Vector3 push) => wall.Owner is null && thing.Owner is { } body
            && Clock.PhysicsSteps - body.Glance.Step <= RattleSteps && Vector3.Dot(push, body.Glance.Push) < 0 && MathF.Abs(push.Y) < 0.5f;

        private static void Note(Collider a, Collider b, Vector3 point, Vector3 normal)
        {
            var pair = PairOf(a, b);
            if (Touching.TryGetValue(pair, out var known))
            {
                known.LastStep = Clock.PhysicsSteps;
                return;
            }
            var (hearerA, hearerB) = (HearerOf(a), HearerOf(b));
            if (!Listens(hearerA) && !Listens(hearerB)) return;
            var touch = new Touch
            {
                A = a,
                B = b,
                HearerA = hearerA,
                HearerB = hearerB,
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
