using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Bots;

/// <summary>
/// Drives the player's rivals in the training race, and in no other match. It follows a line of points, slows down where the road asks for it, backs out of
/// dead ends, and keeps near the player, so that there is somebody to race with.
/// </summary>
public sealed partial class Tarvo_AICarController : Component
{
    /// <summary>Metres from a point of the line within which the car has passed it.</summary>
    private const float PassRadius = 20;
    private const float SteerGain = 1.5f;
    /// <summary>Kilometres an hour below which the car only tries to get going.</summary>
    private const float CreepSpeed = 25;

    /// <summary>Metres around a place that must be free before the car is put there.</summary>
    private const float RoomForCar = 3;

    private static readonly List<Collider> InTheWay = [];

    /// <summary>The zones that the car is in. A zone stands here once for each of the car's colliders that is inside.</summary>
    private readonly List<Tarvo_AIBrakeZone> brakeZones = [];
    private NavAgent navigator = null!;
    /// <summary>What the driver wants to do with pedals, wheel and nitro. A boost of 1 means no nitro.</summary>
    private float gasInput, brakeInput, steerInput, boostInput = 1;
    /// <summary>Seconds for which the car has been stuck, and seconds since it last passed a point of its line.</summary>
    private float stuckFor, sinceProgress;

    public Tarvo_CarControllerV3 carController { get; private set; } = null!;
    public Tarvo_AIWaypointsContainer? waypointsContainer { get; set; }
    /// <summary>The number of the point that the car drives to.</summary>
    public int currentWaypoint { get; private set; }
    /// <summary>Only counted: nothing reads it.</summary>
    public int lap { get; private set; }

    /// <summary>A recording drives the car.</summary>
    public bool isReplay { get; private set; }

    private BotDataInstance? Data => carController.LerpCar is LerpCar { BotDataInstance: { } data } ? data : null;
    private Tarvo_AIBrakeZone? BrakeZone => brakeZones.Count > 0 ? brakeZones[^1] : null;
    private Vector3 FrontAxle => Transform.Position + Transform.Forward * carController.FrontLeftWheelCollider.Transform.LocalPosition.Z;

    /// <summary>Gives the car to a recording, or takes it back.</summary>
    public void SetReplayState(bool value)
    {
        isReplay = value;
        navigator.Warp(FrontAxle);
        if (!value) SkipPassedPoints();
    }

    /// <summary>Puts the car somewhere on the road; from there it drives on to a point of its line.</summary>
    public void SettingSpecialPosition(int waypoint, Transform point)
    {
        specialRoute = lagMode = limitSpeed = false;
        carController.gearDirection = 1;
        carController.RigidBody.Place(point.Position, point.Rotation);
        carController.SetVelocityToZero();
        SetWaypoint(waypoint);
        navigator.Warp(FrontAxle);
    }

    public void SetWaypoint(int waypoint)
    {
        currentWaypoint = waypoint;
        sinceProgress = 0;
        if (Data is { } data) data.currentWaypoint = waypoint;
    }

    public void Stop()
    {
        (steerInput, gasInput, brakeInput, boostInput) = (0, 0, 1, 1);
        StopNitro();
    }

    protected override void OnWake()
    {
        carController = Object.Get<Tarvo_CarControllerV3>()!;
        carController.isSleeping = carController.externalController = true;
        navigator = new SceneObject("Navigator", Object).Add<NavAgent>(static agent =>
            (agent.Radius, agent.Speed, agent.TurnRate, agent.Acceleration) = (3.5f, 1.1f, 120, 100));
        Tarvo_SceneManager.Instance.Add(carController);
    }

    protected override void OnStart()
    {
        navigator.Surface = MatchMap.Instance?.Surface;
        StartRoutine(MakeMistakes());
    }

    protected override void OnFrame()
    {
        if (carController.canControl) navigator.Transform.Position = FrontAxle;
    }

    protected override void OnPhysicsStep()
    {
        if (!carController.canControl) return;
        ShowFeelings();
        if (isReplay) return;
        Navigate();
        Feel();
        WorkControls();
        GetUnstuck();
        UseNitroAgainstCars();
        KeepNearPlayer();
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Get<Tarvo_AIBrakeZone>() is { } zone) brakeZones.Add(zone);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (other.Object.Get<Tarvo_AIBrakeZone>() is { } zone) brakeZones.Remove(zone);
    }

    private void Navigate()
    {
        if (waypointsContainer is not { waypoints: { Count: > 0 } way })
        {
            Stop();
            return;
        }
        var goal = way[currentWaypoint % way.Count].Position;
        if (navigator.IsOnSurface) navigator.Destination = goal;
        if (Vector3.DistanceSquared(goal, Transform.Position) < PassRadius * PassRadius) Pass(way.Count);

        var wanted = Math.Clamp(SteerGain * Transform.DirectionToLocal(navigator.DesiredVelocity).X, -1, 1);
        steerInput = Math.Clamp(avoidance + slip + (MathF.Abs(avoidance) > StrongAvoidance ? 0 : wanted), -1, 1) * carController.gearDirection;
        var speed = carController.Speed;
        if (BrakeZone is { targetSpeed: var limit })
        {
            gasInput = carController.changingGear ? 0 : 1 - Math.Clamp(speed / limit, 0, 1);
            brakeInput = Math.Clamp((speed - limit) / limit, 0, 1);
            return;
        }
        gasInput = carController.changingGear ? 0 : speed < CreepSpeed ? 1 : Math.Clamp(1 + (MathF.Abs(avoidance) - MathF.Abs(wanted)) / 10, 0.75f, 1);
        brakeInput = speed < CreepSpeed ? 0 : 0.25f * MathF.Abs(steerInput);
    }

    // A recording drives the car without counting its points: those that it has passed are skipped afterwards.
    private void SkipPassedPoints()
    {
        if (waypointsContainer is not { waypoints: { } way }) return;
        while (currentWaypoint + 1 < way.Count && HasPassed(way[currentWaypoint].Position, way[currentWaypoint + 1].Position))
            SetWaypoint(currentWaypoint + 1);

        bool HasPassed(Vector3 point, Vector3 next) => Vector3.DistanceSquared(next, Transform.Position) < Vector3.DistanceSquared(next, point);
    }

    private void Pass(int count)
    {
        SetWaypoint(currentWaypoint + 1);
        if (currentWaypoint < count) return;
        // The driver's BotDataInstance still counts the whole line, so that he stays ahead of those who are still under way.
        currentWaypoint = 0;
        lap++;
    }

    /// <summary>Passes on to the car what the driver wants.</summary>
    private void WorkControls()
    {
        const float SteeringSpeed = 20;
        var car = carController;
        var forwards = car.gearDirection == 1;
        if (forwards && specialRoute) ArriveWithPlayer();
        car.gasInput = forwards ? gasInput * GasBelowLimit : 0;
        car.steerInput = Maths.Lerp(car.steerInput, car.SteerByStick(steerInput), Math.Clamp(SteeringSpeed * Clock.PhysicsStep, 0, 1));
        // In reverse gear it is the brake pedal that drives the car.
        car.brakeInput = forwards ? Math.Max(brakeInput, BrakeAboveLimit) : gasInput;
        car.boostInput = BrakeZone is null ? boostInput : 1;
    }

    private void GetUnstuck()
    {
        // Seconds until a stuck car backs.
        const float Patience = 1.5f;
        // Seconds until a stuck car tries to drive forwards again, and until one that has passed no point is put back to its line.
        const float LongestWayBack = 8;
        // Kilometres an hour that still count as standing.
        const float Standing = 5;
        if (specialRoute) return;
        var car = carController;
        sinceProgress += Clock.PhysicsStep;
        if (sinceProgress > LongestWayBack && ReturnToLine()) return;
        if (car.Speed <= Standing || car.RigidBody.LocalVelocity.Z < 1) stuckFor += Clock.PhysicsStep;
        if (stuckFor >= Patience) car.gearDirection = -1;
        if (stuckFor < LongestWayBack && car.Speed < CreepSpeed) return;
        stuckFor = 0;
        car.gearDirection = 1;
    }

    /// <summary>Puts a car that gets nowhere back to the last point that it has passed, heading for the next one.</summary>
    /// <returns>Whether it was put back: that place may be taken.</returns>
    private bool ReturnToLine()
    {
        if (waypointsContainer is not { waypoints: { Count: > 1 } way }) return false;
        var next = Math.Max(currentWaypoint, 1) % way.Count;
        var (from, to) = (way[Math.Max(next - 1, 0)].Position, way[next].Position);
        if (!IsFree(from)) return false;
        (sinceProgress, stuckFor, carController.gearDirection) = (0, 0, 1);
        carController.Respawn(new Transformation(from, Maths.LookRotation((to - from) with { Y = 0 })));
        return true;
    }

    private static bool IsFree(Vector3 place)
    {
        InTheWay.Clear();
        PhysicsWorld.InSphere(place + Vector3.UnitY, RoomForCar, InTheWay, Cars);
        return InTheWay.Count == 0;
    }
}
