namespace Orvo.Engine.Physics;

/// <summary>What a wheel carries from one step to the next, and through the pieces of one.</summary>
internal struct WheelState
{
    /// <summary>
    /// How far the tread is bent against the ground, given as the slip that keeps a rolling wheel's tread bent as far. It builds up over a short way,
    /// and holds a standing car.
    /// </summary>
    public float BentForward;
    public float BentSideways;

    public Vector3 GripPoint;
    public Vector3 Normal;
    public Vector3 Forward;
    public Vector3 Sideways;
    public Vector3 GroundSpeed;

    /// <summary>Metres by which the suspension is pressed in.</summary>
    public float Pressed;
    /// <summary>Newtons that it bears while the car stands.</summary>
    public float RestLoad;
    /// <summary>Newtons that it bears now.</summary>
    public float Load;
    public float Radius;

    /// <summary>The wheel's push on what it stands on.</summary>
    public Vector3 GivenBack;
}

/// <summary>
/// The meeting of tyres and ground. Each physics step is cut into pieces of a few milliseconds in which springs, treads
/// and the spin of the wheels answer each other, because they are far stiffer than anything else in the game.
/// </summary>
internal static class WheelSolver
{
    // Metres that a wheel must roll until its tread has taken on a new slip.
    private const float SettlingForward = 0.12f;
    private const float SettlingSideways = 0.2f;

    // A wheel that spins on the spot has a slip of a half up to this speed in metres per second. The faster it spins beyond that, the nearer the slip comes
    // to 1.
    private const float HalfSlipSpeed = 3;

    // Below this speed the tread's own damping keeps a standing car from rocking.
    private const float RockingSpeed = 1.5f;

    // A wheel that nothing drives comes to rest at walking pace instead of creeping on for ever.
    private const float CreepSpeed = 1.2f;
    private const float CreepDrag = 0.02f;

    // Where the suspension is pressed in beyond its travel, it gets harder than its spring by this, and its damper stronger.
    private const float BumpStop = 6, BumpDamping = 3;

    // A wheel lifts its share of the car with at most this acceleration in m/s², and as much again for each m/s that the car falls. A kerb rises faster
    // than any spring gives way and would throw the car, while a landing needs all that spring and damper have.
    private const float MostLift = 150;

    public static void Solve(Body body)
    {
        var core = body.Core!;
        if (!core.IsActive)
        {
            if (!Driven(body)) return;
            body.Wake();
        }

        var wheels = body.Wheels;
        var up = Vector3.Transform(Vector3.UnitY, core.Orientation);
        var ahead = Vector3.Transform(Vector3.UnitZ, core.Orientation);
        Weigh(body);
        var layers = body.StoppedBy;
        for (var i = 0; i < wheels.Count; i++) Touch(wheels[i], body, up, ahead, layers);

        ref var data = ref core.Data;
        Vector3 velocity = data.Velocity;
        Vector3 spin = data.AngularVelocity;
        var slow = velocity.Length() < wheels[0].SubstepSpeed;
        var pieces = Math.Max(1, slow ? wheels[0].SubstepsBelow : wheels[0].SubstepsAbove);
        var time = Clock.PhysicsStep / pieces;
        var (pushed, turned) = body.TakeForces();
        pushed = pushed / pieces + body.Pull * time;
        turned /= pieces;
        for (var piece = 0; piece < pieces; piece++)
        {
            // All wheels answer to the same motion; one after the other they would lean to one side.
            var (push, turn) = (Vector3.Zero, Vector3.Zero);
            for (var i = 0; i < wheels.Count; i++) Roll(wheels[i], body, core.Position, velocity, spin, time, ref push, ref turn);
            // The wheels of a body that the game moves roll along and push nothing.
            if (body.Kinematic) continue;
            velocity += push / body.Mass + pushed;
            spin += body.SpinFrom(turn) + turned;
        }
        if (!body.Kinematic) (data.Velocity, data.AngularVelocity) = (velocity, spin);

        for (var i = 0; i < wheels.Count; i++) Report(wheels[i]);
    }

    private static bool Driven(Body body)
    {
        foreach (var wheel in body.Wheels)
            if (wheel.MotorTorque != 0 && wheel.BrakeTorque < MathF.Abs(wheel.MotorTorque)) return true;
        return false;
    }

    /// <summary>Shares out the standing car's weight so that nothing tips: the least uneven loads that hold it level.</summary>
    private static void Weigh(Body body)
    {
        var weight = body.Mass * body.Pull.Length();
        var toBody = Quaternion.Inverse(body.Core!.Orientation);
        float n = 0, sx = 0, sz = 0, sxx = 0, szz = 0, sxz = 0;
        foreach (var wheel in body.Wheels)
        {
            var arm = Vector3.Transform(wheel.Transform.PointToWorld(wheel.Center) - body.Core.Position, toBody);
            n++;
            sx += arm.X;
            sz += arm.Z;
            sxx += arm.X * arm.X;
            szz += arm.Z * arm.Z;
            sxz += arm.X * arm.Z;
        }
        // Load = a + b x + c z with the full sum and no moment around the centre of mass.
        var det = n * (sxx * szz - sxz * sxz) - sx * (sx * szz - sxz * sz) + sz * (sx * sxz - sxx * sz);
        foreach (var wheel in body.Wheels)
        {
            if (MathF.Abs(det) < 1e-4f)
            {
                wheel.State.RestLoad = weight / n;
                continue;
            }
            var arm = Vector3.Transform(wheel.Transform.PointToWorld(wheel.Center) - body.Core.Position, toBody);
            var a = sxx * szz - sxz * sxz;
            var b = sxz * sz - sx * szz;
            var c = sx * sxz - sxx * sz;
            wheel.State.RestLoad = Math.Max(0, weight * (a + b * arm.X + c * arm.Z) / det);
        }
    }

    /// <summary>Finds the ground under a wheel. Three feelers let it climb a kerb the way a round thing does.</summary>
    private static void Touch(Wheel wheel, Body body, Vector3 up, Vector3 ahead, int layers)
    {
        ref var state = ref wheel.State;
        var radius = state.Radius = wheel.RollingRadius;
        var heading = Vector3.Transform(ahead, Maths.AxisAngle(up, wheel.SteerAngle));
        var mount = wheel.Transform.PointToWorld(wheel.Center);
        var reach = wheel.SuspensionDistance + radius;
        var drop = wheel.SuspensionDistance;
        Hit ground = default;
        for (var feeler = -1; feeler <= 1; feeler++)
        {
            var off = feeler * 0.6f;
            var below = radius * MathF.Sqrt(1 - off * off);
            var from = mount + heading * (off * radius) + up * (radius * 0.5f);
            if (!PhysicsWorld.Ray(from, -up, reach + radius * 0.5f, out var hit, layers, body)) continue;
            var hub = hit.Distance - radius * 0.5f - below;
            if (hub > drop || Vector3.Dot(hit.Normal, up) < 0.2f) continue;
            // No car climbs another one's bonnet.
            if (body.PushesAside && hit.Body is { PushesAside: true }) continue;
            (drop, ground) = (hub, hit);
        }

        wheel.Drop = Math.Max(drop, -radius * 0.25f);
        wheel.IsGrounded = ground.Collider is not null;
        if (ground.Collider is not { } collider)
        {
            state.BentForward = state.BentSideways = state.Load = 0;
            return;
        }

        state.Normal = ground.Normal;
        state.Sideways = Vector3.Normalize(Vector3.Cross(ground.Normal, heading));
        state.Forward = Vector3.Cross(state.Sideways, ground.Normal);
        state.Pressed = wheel.SuspensionDistance - drop;
        state.GripPoint = ground.Point + up * wheel.ForceDistance;
        state.GroundSpeed = collider.Owner?.VelocityAt(ground.Point) ?? Vector3.Zero;
        state.GivenBack = Vector3.Zero;
        wheel.Contact = new WheelContact(ground.Point, ground.Normal, state.Forward, state.Sideways, 0, 0, 0, collider);
    }

    private static void Roll(
        Wheel wheel, Body body, Vector3 middle, Vector3 velocity, Vector3 spin, float time, ref Vector3 pushes, ref Vector3 turns)
    {
        ref var state = ref wheel.State;
        var inertia = Math.Max(0.5f * wheel.Mass * state.Radius * state.Radius, 0.01f);
        if (!wheel.IsGrounded)
        {
            var free = (wheel.SpinSpeed * inertia + wheel.MotorTorque * time) / (inertia + wheel.SpinDamping * time);
            wheel.SpinSpeed = Brake(free, wheel.BrakeTorque * time / inertia);
            return;
        }

        var arm = state.GripPoint - middle;
        var slide = velocity + Vector3.Cross(spin, arm) - state.GroundSpeed;

        // The spring and its damper.
        var closing = -Vector3.Dot(slide, state.Normal);
        state.Pressed += closing * time;
        var beyond = Math.Max(0, state.Pressed - wheel.SuspensionDistance);
        var load = state.RestLoad + wheel.Spring * (state.Pressed - wheel.TargetPosition * wheel.SuspensionDistance + beyond * BumpStop)
            + wheel.Damper * closing * (beyond > 0 ? BumpDamping : 1);
        var most = body.Mass / body.Wheels.Count * MostLift * (1 + Math.Max(0, -slide.Y));
        state.Load = load = Math.Clamp(load, 0, most);

        // The tread: how it bends, what it holds, and how the wheel's spin answers. Solved for the end of the piece.
        var along = Vector3.Dot(slide, state.Forward);
        var across = Vector3.Dot(slide, state.Sideways);
        var (forwardGrip, sidewaysGrip) = (wheel.ForwardGrip, wheel.SidewaysGrip);
        var slipForward = state.BentForward / Math.Max(forwardGrip.BestSlip, 0.01f);
        var slipSideways = state.BentSideways / Math.Max(sidewaysGrip.BestSlip, 0.01f);
        var slip = MathF.Sqrt(slipForward * slipForward + slipSideways * slipSideways);
        var holdForward = Hold(forwardGrip, slip) * load;
        var holdSideways = Hold(sidewaysGrip, slip) * load;

        var radius = state.Radius;
        var rolling = Math.Max(MathF.Abs(along), MathF.Abs(wheel.SpinSpeed * radius));
        var calm = Math.Clamp(1 - (rolling + MathF.Abs(across)) / RockingSpeed, 0, 1);
        var share = load / Math.Max(state.RestLoad, 1) * body.Mass / body.Wheels.Count;
        var rockForward = calm * MathF.Sqrt(holdForward / SettlingForward * share);
        var rockSideways = calm * MathF.Sqrt(holdSideways / SettlingSideways * share);

        var bend = time / SettlingForward;
        var relax = 1 + bend * (rolling + Math.Min(MathF.Abs(wheel.SpinSpeed * radius - along), HalfSlipSpeed));
        var grip = radius * holdForward * bend / relax + radius * rockForward;
        var weight = inertia / time + wheel.SpinDamping + grip * radius;
        var target = (wheel.SpinSpeed * inertia / time + wheel.MotorTorque - radius * holdForward * state.BentForward / relax + grip * along) / weight;
        var drag = wheel.BrakeTorque;
        if (wheel.MotorTorque == 0 && rolling < CreepSpeed) drag += CreepDrag * load * radius;
        wheel.SpinSpeed = Brake(target, drag / weight);

        var spinning = wheel.SpinSpeed * radius - along;
        state.BentForward = (state.BentForward + spinning * bend) / relax;
        bend = time / SettlingSideways;
        state.BentSideways = (state.BentSideways + across * bend) / (1 + bend * MathF.Sqrt(along * along + across * across));

        var forward = Limit(holdForward * state.BentForward + rockForward * spinning, forwardGrip.Best * forwardGrip.Stiffness * load);
        var sideways = Limit(-holdSideways * state.BentSideways - rockSideways * across, sidewaysGrip.Best * sidewaysGrip.Stiffness * load);

        var push = (body.TyresHold ? state.Normal * load + state.Forward * forward + state.Sideways * sideways : state.Normal * load) * time;
        pushes += push;
        turns += Vector3.Cross(arm, push);
        state.GivenBack -= push;
    }

    /// <summary>The force for each unit of bend at a combined slip, which counts 1 at the best point.</summary>
    private static float Hold(in Grip grip, float slip)
    {
        var best = Math.Max(grip.BestSlip, 0.01f);
        return slip < 0.01f ? 2 * grip.Best * grip.Stiffness / best : grip.At(slip * best) / (slip * best);
    }

    /// <summary>A brake can stop a wheel but never turn it back.</summary>
    private static float Brake(float speed, float most) => MathF.Abs(speed) <= most ? 0 : speed - MathF.CopySign(most, speed);

    private static float Limit(float value, float most) => Math.Clamp(value, -most, most);

    private static void Report(Wheel wheel)
    {
        if (!wheel.IsGrounded) return;
        ref var state = ref wheel.State;
        wheel.Contact = wheel.Contact with { Force = state.Load, ForwardSlip = state.BentForward, SidewaysSlip = state.BentSideways };
        // What a wheel stands on feels it too.
        if (wheel.Contact.Collider.Owner is { Kinematic: false } below) below.PushAt(state.GivenBack, wheel.Contact.Point, PushMode.Impulse);
    }
}
