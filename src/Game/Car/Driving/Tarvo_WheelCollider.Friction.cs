using Orvo.Engine.Physics;
using Orvo.Game.Data;
using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Game.Car.Driving;

// The grip of a tyre: what behaviour, wear, ground, camber, water and the slide itself make of it.
public sealed partial class Tarvo_WheelCollider
{
    // What a tyre keeps of its hold in a wide slide: in front more, so that the nose leads and the tail stays out all round a bend.
    private const float SlidingFront = 0.5f, SlidingRear = 0.3f;
    // A low car holds the road better, and a high one loose ground. Each wins a few seconds where it belongs.
    private const float RaisedOnRoad = -0.08f, RaisedOffRoad = 0.12f;
    /// <summary>The wetness from which a tyre holds less, sounds of water and no longer smokes.</summary>
    private const float WetTyre = 0.1f;
    // Newton metres for each radian per second.
    private const float EngineDrag = 2;
    // The share of its grip that a tyre loses under twice its rated load.
    private const float LoadLoss = 0.16f;
    // The least grip on loose ground of a slow car, whose tyres dig in. Up to the first speed in km/h it has all of it, and from the second on none.
    private const float DugIn = 0.95f, DigsUpTo = 8, DigsNoMoreFrom = 18;

    public Grip forwardFrictionCurve;
    public Grip sidewaysFrictionCurve;
    /// <summary>Written by the traction helper.</summary>
    public float tractionHelpedSidewaysStiffness = 1;
    // In a drift, the most that the two grips may be: at their best (max), and where the tyre slides (min).
    public float minForwardStiffness = 0.75f;
    public float maxForwardStiffness = 1;
    public float minSidewaysStiffness = 0.75f;
    public float maxSidewaysStiffness = 1;
    /// <summary>The camber as a part of its range.</summary>
    public float CamberStiffnesCoeff;

    /// <summary>How much the player raised the car at this wheel, -1 to 1; below 0 he lowered it.</summary>
    public float Raised;

    /// <summary>The tyre's grip, compared with an ordinary one.</summary>
    public float TyreShare = 1;

    /// <summary>The load in newtons at which the tyre has the grip of <see cref="TyreShare"/>; 0 if the load makes no difference.</summary>
    public float RatedLoad;

    private float _stiffnessCorrection;
    private double lastTimeOfRandomForce;

    private void SetPresetFriction(BehaviorType behavior)
    {
        // Each grip: the slip at which the tyre holds best, and how well; then the same where it slides.
        (forwardFrictionCurve, sidewaysFrictionCurve, var leastForceDistance) = behavior switch
        {
            BehaviorType.Simulator => (new Grip(0.2f, 1, 0.8f, 0.75f), new Grip(0.25f, 1, 0.5f, 0.75f), 0f),
            BehaviorType.Racing => (new Grip(0.2f, 1, 0.8f, 0.75f), new Grip(0.3f, 1, 0.25f, 0.75f), 0.1f),
            BehaviorType.Drift => (new Grip(0.3f, 1, 0.8f, 1), new Grip(0.3f, 1, 0.5f, 1), 0.1f),
            BehaviorType.SemiArcade or BehaviorType.Fun => (new Grip(0.2f, 2, 2, 2), new Grip(0.25f, 2, 2, 2), 0.35f),
            _ => (WheelCollider.ForwardGrip, WheelCollider.SidewaysGrip, WheelCollider.ForceDistance),
        };
        WheelCollider.ForceDistance = Math.Max(Math.Min(WheelCollider.ForceDistance, 1), leastForceDistance);
        (WheelCollider.ForwardGrip, WheelCollider.SidewaysGrip) = (forwardFrictionCurve, sidewaysFrictionCurve);
    }

    private void Frictions(Tarvo_CarControllerV3 car)
    {
        var ground = currGroundMat;
        var performance = car.Tacom;
        var tyre = performance.tiresCondition;
        RelativeVelocity = Transform.DirectionToLocal(car.RigidBody.Velocity);
        if (car.IsHighQuality)
        {
            maxSidewaysStiffness = 0.4f * tyre + 0.6f;
            minForwardStiffness = 0.2f * tyre + 1.1f;
            forwardFrictionCurve = new Grip(0.3f - 0.1f * tyre, 0.2f * tyre + 0.8f, 0.1f * tyre + 0.8f, 0.2f * tyre + 1.1f);
            sidewaysFrictionCurve = new Grip(0.3f, 0.2f * tyre + 0.8f, 0.1f * tyre + 0.25f, 0.2f * tyre + 0.8f);
        }

        var dragged = !_isFrontAxisWheel && car._handbrakeInput > 0.75f ? 0.75f : 1;
        // Good tyres are better on any ground, but none turns snow into a road.
        var hold = TyreShare * LoadShare;
        // Lets a slow car drive out of any hollow that it can roll into.
        var dug = DugIn * Math.Clamp((DigsNoMoreFrom - car.Speed) / (DigsNoMoreFrom - DigsUpTo), 0, 1);
        var forward = hold * Math.Max(ground.forwardStiffness, dug) * (0.25f * tyre + 1);
        var sideways = hold * ground.sidewaysStiffness * (0.25f * tyre + dragged * tractionHelpedSidewaysStiffness
            + 0.25f * performance.accelerationCoef + 0.25f * performance.massCoef);
        forward *= 1 - CamberStiffnesCoeff * OrvoSettings.Instance.camberForwardStiffnesCoeffMutl;
        sideways *= 1 + CamberStiffnesCoeff * OrvoSettings.Instance.camberSidewaysStiffnesCoeffMutl;

        sideways *= 1 + Raised * (ground.assistance < 1 ? RaisedOffRoad : RaisedOnRoad);

        if (WheelMovementEnabled && ground.applyRandomForce) Bump(ground);
        if (car.OnBurnout || car.BehaviorType == BehaviorType.Drift) sideways += SlideGrip(car, tyre);
        if (CurrentWetAmount > WetTyre)
        {
            forward *= 0.85f;
            sideways *= 0.85f;
        }
        if (car.OnBurnout)
        {
            if (!_isFrontAxisWheel) forward *= 0.25f;
            else if (RPM <= 5) forward *= 5;
        }

        WheelCollider.ForwardGrip = forwardFrictionCurve = forwardFrictionCurve with { Stiffness = forward };
        WheelCollider.SidewaysGrip = sidewaysFrictionCurve = sidewaysFrictionCurve with { Stiffness = sideways };
        // Off the gas, the engine holds the car back.
        var engineDrag = car.changingGear ? 0 : EngineDrag * _wheelTorqueMultiplier * (1 - car._gasInput) * (1 - car.clutchInput);
        WheelCollider.SpinDamping = ground.damp + engineDrag;
    }

    /// <summary>
    /// A tyre that carries more holds more, but not as much more: the heavy end of a car is the first to slide, and a car that leans holds
    /// less than one that stays flat.
    /// </summary>
    private float LoadShare => RatedLoad > 0 && IsGrounded
        ? Math.Clamp(1 - LoadLoss * (currWheelHit.Force / RatedLoad - 1), 0.7f, 1.1f)
        : 1;

    /// <summary>Rough ground shakes fast wheels more often and harder.</summary>
    private void Bump(GroundMaterial ground)
    {
        var pace = RPM / 300;
        if (Clock.Time - lastTimeOfRandomForce <= ground.randomForceInterval * (1 - pace)) return;
        SetMountHeight(defaultYCoordinateOfTheWheel + Draw.Float(-1, 1) * pace * ground.randomForceAmount);
        lastTimeOfRandomForce = Clock.Time;
    }

    /// <summary>
    /// The wider a drift, the less the tyres grip, so that only gas and steering hold the car in it. Returns the grip that comes back
    /// when the driver lifts off.
    /// </summary>
    private float SlideGrip(Tarvo_CarControllerV3 car, float tyre)
    {
        var worn = 1 - tyre;
        var wear = 0.2f * worn;
        var slip = currWheelHit.ForwardSlip;
        var slide = RelativeVelocity.X * RelativeVelocity.X / 10 + 0.5f * slip * slip;
        forwardFrictionCurve = _isFrontAxisWheel
            ? forwardFrictionCurve with
            {
                Best = Within(0.8f - slide, 0.1f - 0.1f * worn, maxForwardStiffness),
                Slide = Within(1.25f - 0.5f * slide - 0.1f * worn, 0.1f, minForwardStiffness),
            }
            : forwardFrictionCurve with { Best = maxForwardStiffness - wear, Slide = minForwardStiffness - 0.1f * worn };
        var least = _isFrontAxisWheel ? SlidingFront : SlidingRear;
        sidewaysFrictionCurve = sidewaysFrictionCurve with
        {
            Best = Within(1 - slide - (_isFrontAxisWheel ? 0 : 0.4f) - wear, least, maxSidewaysStiffness),
            Slide = Within(0.75f - 0.5f * slide - wear, least, minSidewaysStiffness),
        };
        if (!config.UseFrictionCorrection) return 0;
        var target = config.speedToIntensity.Evaluate(car.Speed) * (1 - car.gasInput) * config.correctionPower;
        _stiffnessCorrection = Maths.Lerp(_stiffnessCorrection, target, Clock.PhysicsStep * config.correctionSpeed);
        return _stiffnessCorrection * tyre;

        static float Within(float value, float low, float high) => value < low ? low : Math.Min(value, high);
    }
}
