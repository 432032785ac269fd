using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Orvo.Engine.Physics;

/// <summary>What the number given to a push means.</summary>
public enum PushMode
{
    /// <summary>Newtons, for one physics step.</summary>
    Force,
    /// <summary>Metres per second squared, for one physics step, whatever the mass.</summary>
    Acceleration,
    /// <summary>Newton seconds, at once.</summary>
    Impulse,
    /// <summary>Metres per second, at once, whatever the mass.</summary>
    SpeedChange,
}

/// <summary>
/// Moves its object by the laws of physics, with all colliders on it and below it. The object's place follows the body;
/// setting the object's place puts the body there.
/// </summary>
public sealed partial class Body : Component
{
    private const float SameSpot = 1e-4f;

    private RigidBody? core;
    private float mass = 1;
    /// <summary>The centre of mass that the game has set, if it did.</summary>
    private Vector3? chosenCenter;
    private Vector3 center;
    // How it moves while physics does not move it: kinematic, or hidden.
    private Vector3 velocity;
    private Vector3 spin;
    private bool kinematic;
    private bool usesGravity = true;
    private JSymmetricMatrix inertia = JSymmetricMatrix.Identity;
    private (Vector3 Position, Quaternion Rotation)? goal;

    // What forces add to the speed within the next step. They act through all of it, not at its start.
    private Vector3 forced;
    private Vector3 forcedSpin;

    // Where the transform was put last, to tell it from a place that others gave it.
    private int seenVersion;
    private Vector3 shownPosition;
    private Quaternion shownRotation;
    // Where the last physics step found it.
    private Vector3 lastPosition;
    private Quaternion lastRotation;
    private Vector3 lastCenter;

    /// <summary>Kilograms.</summary>
    public float Mass
    {
        get => mass;
        set
        {
            value = Math.Max(value, 0.001f);
            if (mass == value) return;
            mass = value;
            ApplyMass();
        }
    }

    /// <summary>In the body's own frame. The middle of its colliders unless it was set.</summary>
    public Vector3 CenterOfMass
    {
        get
        {
            PhysicsWorld.Settle();
            return center;
        }
        set
        {
            chosenCenter = value;
            if (core is not null) PhysicsWorld.Queue(this);
            else center = value;
        }
    }

    public Vector3 WorldCenterOfMass => core is null ? Transform.PointToWorld(center) : core.Position;

    /// <summary>The part of the speed that is lost each second.</summary>
    public float LinearDamping { get; set; }
    public float AngularDamping { get; set; } = 0.05f;

    /// <summary>Radians per second.</summary>
    public float MaxAngularSpeed { get; set; } = 7;

    public bool UsesGravity
    {
        get => usesGravity;
        set
        {
            usesGravity = value;
            if (value) Wake();
        }
    }

    /// <summary>Moved by the game alone; nothing pushes it, and it pushes and carries others.</summary>
    public bool Kinematic
    {
        get => kinematic;
        set
        {
            if (kinematic == value) return;
            kinematic = value;
            if (core is null) return;
            core.MotionType = value ? MotionType.Kinematic : MotionType.Dynamic;
            if (value) Stop();
            // Only a kinematic body can carry triangles; any other gets their hull.
            PhysicsWorld.QueueColliders(this);
        }
    }

    /// <summary>Whether its tyres grip the road. Without that they only carry the body and roll along, while something else leads it.</summary>
    public bool TyresHold { get; set; } = true;

    /// <summary>Draws the body between two physics steps; without it the body jumps from step to step.</summary>
    public bool Interpolated { get; set; } = true;

    /// <summary>Keeps the body from passing through thin things, however fast it is.</summary>
    public bool Fast { get; set; }

    public Vector3 Position
    {
        get => core is null ? Transform.Position : core.Position - Vector3.Transform(center, core.Orientation);
        set => Place(value, Rotation);
    }

    public Quaternion Rotation
    {
        get => core is null ? Transform.Rotation : core.Orientation;
        set => Place(Position, value);
    }

    /// <summary>
    /// Metres per second at the centre of mass. A kinematic body goes on at the speed that is set here, but between physics steps it reads as standing still.
    /// </summary>
    public Vector3 Velocity
    {
        get => core is null ? velocity : core.Velocity;
        set
        {
            if (core is null || kinematic) velocity = value;
            else core.Velocity = value;
        }
    }

    /// <summary>Radians per second around the world's axes. For a kinematic body it is as with <see cref="Velocity"/>.</summary>
    public Vector3 AngularVelocity
    {
        get => core is null ? spin : core.AngularVelocity;
        set
        {
            if (core is null || kinematic) spin = value;
            else core.AngularVelocity = value;
        }
    }

    /// <summary>The velocity along the body's own axes.</summary>
    public Vector3 LocalVelocity => Vector3.Transform(Velocity, Quaternion.Inverse(Rotation));

    public bool IsAsleep => core is { IsActive: false };

    internal RigidBody? Core => core;
    internal List<Collider> Colliders { get; } = [];
    internal List<Wheel> Wheels { get; } = [];
    internal bool IsQueued { get; set; }
    /// <summary>What gravity adds to its speed, in metres per second squared.</summary>
    internal Vector3 Pull => usesGravity ? PhysicsWorld.Gravity : Vector3.Zero;
    /// <summary>Whether physics works on it: shown, and not asleep.</summary>
    internal bool IsMoving => core is { IsActive: true };
    internal Vector3 LocalCenter => center;

    /// <summary>The layers that stop the body's solid colliders; of a body without any, those that stop its object.</summary>
    internal int StoppedBy
    {
        get
        {
            var layers = 0;
            foreach (var collider in Colliders)
                if (collider.Zone is null) layers |= PhysicsWorld.LayersAgainst(collider.Object.Layer);
            return layers != 0 ? layers : PhysicsWorld.LayersAgainst(Object.Layer);
        }
    }

    public Vector3 VelocityAt(Vector3 point) => Velocity + Vector3.Cross(AngularVelocity, point - WorldCenterOfMass);

    /// <summary>Pushes at the centre of mass, in the world's axes.</summary>
    public void Push(Vector3 push, PushMode mode = PushMode.Force)
    {
        if (core is null || kinematic || push == Vector3.Zero) return;
        AddSpeed(push * SpeedFactor(mode), Vector3.Zero, mode);
    }

    public void PushAt(Vector3 push, Vector3 point, PushMode mode = PushMode.Force)
    {
        if (core is null || kinematic || push == Vector3.Zero) return;
        var change = push * SpeedFactor(mode);
        AddSpeed(change, SpinFrom(Vector3.Cross(point - core.Position, change * mass)), mode);
    }

    /// <summary>Pushes at the centre of mass along the body's own axes.</summary>
    public void PushLocal(Vector3 push) => Push(Vector3.Transform(push, Rotation));

    /// <summary>Turns the body around an axis of the world; the modes mean newton metres, radians per second and so on.</summary>
    public void Turn(Vector3 torque, PushMode mode = PushMode.Force)
    {
        if (core is null || kinematic || torque == Vector3.Zero) return;
        AddSpeed(Vector3.Zero, mode switch
        {
            PushMode.Force => SpinFrom(torque * Clock.PhysicsStep),
            PushMode.Impulse => SpinFrom(torque),
            PushMode.Acceleration => torque * Clock.PhysicsStep,
            _ => torque,
        }, mode);
    }

    public void TurnLocal(Vector3 torque, PushMode mode = PushMode.Force) => Turn(Vector3.Transform(torque, Rotation), mode);

    /// <summary>
    /// A blast: pushes away from a point, weaker with distance; with a radius of 0 as hard from anywhere. Lift moves the point down to throw things up.
    /// </summary>
    public void Blast(float impulse, Vector3 point, float radius, float lift = 0)
    {
        PhysicsWorld.Settle();
        var nearest = Colliders.Count == 0 ? WorldCenterOfMass : Colliders[0].ClosestPoint(point);
        var distance = Vector3.Distance(nearest, point);
        if (radius > 0 && distance > radius) return;
        var way = nearest - (point - Vector3.UnitY * lift);
        if (way.LengthSquared() < 1e-8f) way = WorldCenterOfMass - point;
        if (way.LengthSquared() < 1e-8f) way = Vector3.UnitY;
        PushAt(Vector3.Normalize(way) * impulse * (radius > 0 ? 1 - distance / radius : 1), nearest, PushMode.Impulse);
    }

    /// <summary>
    /// Brings the body to a place within the next physics step. A kinematic body travels there and takes along what
    /// stands on it; any other one is put there and keeps its speed.
    /// </summary>
    public void MoveTo(Vector3 position, Quaternion rotation)
    {
        if (kinematic && core is not null) goal = (position, rotation);
        else Place(position, rotation);
    }

    /// <summary>Puts the body somewhere at once.</summary>
    public void Place(Vector3 position, Quaternion rotation)
    {
        rotation = Quaternion.Normalize(rotation);
        Transform.SetPose(position, rotation);
        if (core is null) return;
        SetCore(position, rotation);
        (lastPosition, lastRotation) = (position, rotation);
        Remember();
    }

    public void Stop()
    {
        Velocity = Vector3.Zero;
        AngularVelocity = Vector3.Zero;
        forced = forcedSpin = Vector3.Zero;
        goal = null;
        foreach (var wheel in Wheels) wheel.SpinSpeed = 0;
    }

    public void Wake() => core?.SetActivationState(true);

    public void Sleep()
    {
        Stop();
        core?.SetActivationState(false);
    }

    protected override void OnEnabled()
    {
        core = PhysicsWorld.Add(this);
        core.MotionType = kinematic ? MotionType.Kinematic : MotionType.Dynamic;
        core.Damping = (0, 0);
        core.DeactivationThreshold = (0.05f, 0.05f);
        core.DeactivationTime = TimeSpan.FromSeconds(0.6);
        (lastPosition, lastRotation) = (Transform.Position, Transform.Rotation);
        SetCore(lastPosition, lastRotation);
        Remember();
        if (!kinematic) (core.Velocity, core.AngularVelocity) = (velocity, spin);
        PhysicsWorld.QueueColliders(this);
    }

    protected override void OnDisabled()
    {
        PhysicsWorld.QueueColliders(this);
        (velocity, spin) = (Velocity, AngularVelocity);
        while (Colliders.Count > 0) PhysicsWorld.LetGo(Colliders[^1]);
        PhysicsWorld.Remove(this);
        core = null;
        goal = null;
    }

    /// <summary>Weighs the body again after its colliders, its mass or its centre changed.</summary>
    internal void Weigh()
    {
        if (core is null) return;
        var total = 0f;
        var middle = JVector.Zero;
        var around = JSymmetricMatrix.Zero;
        foreach (var shape in core.Shapes)
        {
            if (shape is TriangleShape) continue;
            shape.CalculateMassInertia(out var part, out var at, out var weight);
            total += weight;
            middle += at * weight;
            JSymmetricMatrix.Add(around, part, out around);
        }
        if (total > 0)
        {
            middle *= 1 / total;
            // From the frame's origin to the middle of the shapes.
            var shift = JSymmetricMatrix.Multiply(Around(middle), -total);
            JSymmetricMatrix.Add(around, shift, out around);
            inertia = JSymmetricMatrix.Multiply(around, 1 / total);
        }
        else
        {
            inertia = JSymmetricMatrix.Identity;
        }

        var wanted = chosenCenter ?? (total > 0 ? center + (Vector3)middle : center);
        if (wanted != center)
        {
            var (position, rotation) = (Position, Rotation);
            center = wanted;
            foreach (var collider in Colliders) collider.PlaceShapes(center);
            SetCore(position, rotation);
        }
        ApplyMass();
        (low, high) = (default, default);
        foreach (var shape in core.Shapes)
        {
            shape.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out var box);
            (low, high) = (Vector3.Min(low, box.Min), Vector3.Max(high, box.Max));
        }

        static JSymmetricMatrix Around(JVector p) =>
            new(p.Y * p.Y + p.Z * p.Z, -p.X * p.Y, -p.X * p.Z, p.X * p.X + p.Z * p.Z, -p.Y * p.Z, p.X * p.X + p.Y * p.Y);
    }

    /// <summary>Before the first step of a frame: back from the place between two steps.</summary>
    internal void Unblend()
    {
        if (!Interpolated || !IsMoving || Displaced()) return;
        Transform.SetPose(Position, Rotation);
        Remember();
    }

    /// <summary>After the last step of a frame: to the place between two steps.</summary>
    internal void Blend(float blend)
    {
        if (!Interpolated || !IsMoving || Displaced()) return;
        Transform.SetPose(Vector3.Lerp(lastPosition, Position, blend), Quaternion.Slerp(lastRotation, Rotation, blend));
        Remember();
    }

    /// <summary>Right before the solver: takes over what others did to the transform, then damping and limits.</summary>
    internal void BeginStep()
    {
        if (Displaced()) Place(Transform.Position, Transform.Rotation);
        (lastPosition, lastRotation, lastCenter) = (Position, Rotation, core!.Position);
        motionWhenStruck = null;
        speedWhenStopped = null;
        // Looking ahead, a car would stumble over every joint of a wall that it slides along; its size is enough to stop it.
        core.EnableCcd = Fast && Wheels.Count == 0;
        if (kinematic)
        {
            Travel();
            return;
        }
        if (!core.IsActive) return;

        // The wheels' solver deals out gravity and forces itself, since it cuts each step into pieces.
        var rolls = Wheels.Count > 0;
        core.AffectedByGravity = usesGravity && !rolls;
        ref var data = ref core.Data;
        if (!rolls)
        {
            var (push, turn) = TakeForces();
            data.Velocity += push;
            data.AngularVelocity += turn;
        }
        if (LinearDamping > 0) data.Velocity *= Math.Max(0, 1 - LinearDamping * Clock.PhysicsStep);
        if (AngularDamping > 0) data.AngularVelocity *= Math.Max(0, 1 - AngularDamping * Clock.PhysicsStep);
        LimitSpin();
    }

    /// <summary>Right after the solver.</summary>
    internal void EndStep()
    {
        if (!core!.IsActive) return;
        if (kinematic)
        {
            core.Velocity = JVector.Zero;
            core.AngularVelocity = JVector.Zero;
        }
        else
        {
            if (motionWhenStruck is { } before) StayDown(before);
            if (speedWhenStopped is { } speed) StayLow(speed);
            LimitSpin();
            Rescue();
            if (Fast)
            {
                StopAtWall();
                StayOnThisSide();
            }
        }
        Transform.SetPose(Position, Rotation);
        Remember();
    }

    /// <summary>What the forces since the last step add to speed and spin.</summary>
    internal (Vector3 Push, Vector3 Turn) TakeForces()
    {
        var taken = (forced, forcedSpin);
        forced = forcedSpin = Vector3.Zero;
        return taken;
    }

    internal Vector3 SpinFrom(Vector3 angularImpulse) => JVector.Transform(angularImpulse, core!.Data.InverseInertiaWorld);

    private void AddSpeed(Vector3 change, Vector3 turn, PushMode mode)
    {
        if (mode is PushMode.Force or PushMode.Acceleration)
        {
            forced += change;
            forcedSpin += turn;
            if (!core!.IsActive) Wake();
            return;
        }
        core!.Velocity += change;
        core.AngularVelocity += turn;
    }

    private float SpeedFactor(PushMode mode) => mode switch
    {
        PushMode.Force => Clock.PhysicsStep / mass,
        PushMode.Acceleration => Clock.PhysicsStep,
        PushMode.Impulse => 1 / mass,
        _ => 1,
    };

    private void ApplyMass() => core?.SetMassInertia(JSymmetricMatrix.Multiply(inertia, mass), mass, false);

    private void SetCore(Vector3 position, Quaternion rotation)
    {
        core!.Orientation = rotation;
        core.Position = position + Vector3.Transform(center, rotation);
    }

    private void Remember()
    {
        (shownPosition, shownRotation) = (Transform.Position, Transform.Rotation);
        seenVersion = Transform.Version;
    }

    private bool Displaced()
    {
        if (seenVersion == Transform.Version) return false;
        if (Vector3.DistanceSquared(shownPosition, Transform.Position) > SameSpot * SameSpot
            || MathF.Abs(Quaternion.Dot(shownRotation, Transform.Rotation)) < 1 - 1e-7f) return true;
        seenVersion = Transform.Version;
        return false;
    }

    private void Travel()
    {
        var (speed, turn) = (velocity, spin);
        if (goal is { } place)
        {
            goal = null;
            speed = (place.Position + Vector3.Transform(center, place.Rotation) - core!.Position) / Clock.PhysicsStep;
            var delta = Quaternion.Normalize(place.Rotation * Quaternion.Inverse(Rotation));
            if (delta.W < 0) delta = -delta;
            var axis = new Vector3(delta.X, delta.Y, delta.Z);
            var sine = axis.Length();
            turn = sine < 1e-6f ? Vector3.Zero : axis / sine * (2 * MathF.Atan2(sine, delta.W) / Clock.PhysicsStep);
        }
        if (speed == Vector3.Zero && turn == Vector3.Zero) return;
        core!.Velocity = speed;
        core.AngularVelocity = turn;
    }

    private void LimitSpin()
    {
        ref var data = ref core!.Data;
        var speed = data.AngularVelocity.Length();
        if (speed > MaxAngularSpeed) data.AngularVelocity *= MaxAngularSpeed / speed;
    }

    // Numbers can run away when a body is squeezed harder than the solver can bear. It goes back to where it was.
    private void Rescue()
    {
        var p = core!.Position;
        var v = core.Velocity;
        if (float.IsFinite(p.X + p.Y + p.Z + v.X + v.Y + v.Z) && float.IsFinite(core.Orientation.W)) return;
        Log.Warn($"The body of {Object} lost its place and was put back.");
        SetCore(lastPosition, lastRotation);
        core.Velocity = JVector.Zero;
        core.AngularVelocity = JVector.Zero;
    }
}
