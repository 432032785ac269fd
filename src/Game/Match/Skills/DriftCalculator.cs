using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.Skills;

/// <summary>
/// Sees whether the player's car drifts and turns that into points. Slides that follow each other closely make one drift: its multiplier grows
/// while it lasts, and its points are the player's for good when it ends.
/// </summary>
public sealed partial class DriftCalculator : Component, IDriftCalculator
{
    /// <summary>Why a drift ended. Nothing in the game depends on it: the points count in any case.</summary>
    public enum DriftEndReason
    {
        FinishReached,
        Success,
        /// <summary>The car was put back on the road.</summary>
        WrongGround,
        AngleToHigh,
        TimeIsOver,
        StopDriftOnMultiplierIncrement,
        ExternalConditionNotMet,
    }

    public enum DriftSide { Right = -1, None, Left }

    public delegate void OnDriftEndDelegate(DriftEndReason reason, int earnedPoints);

    /// <summary>Progress towards the next multiplier that counts as none.</summary>
    private const float Nothing = 0.01f;

    private RangeFloat _speedRange = new();
    private bool _enabled = true;
    private bool _isInitialized;
    /// <summary>The car slides now.</summary>
    private bool _isDrifting;
    /// <summary>The drift goes on, also in a short break between two slides.</summary>
    private bool _isInDriftPhase;
    private float _notDriftingTime;
    // The points of the present slide.
    private float _currentPoints;
    // The points of the slides before it in the same drift.
    private float _currentPhasePoints;

    /// <summary>A slide begins, also when a drift goes on after a short break. Nothing in the game listens.</summary>
    public event Action? OnDriftBegin;
    public event OnDriftEndDelegate? OnDriftEnd;

    public DriftCalculatorSettings CalculatorSettings { get; set; } =
        Assets.Load<DriftCalculatorSettings>("Tarvo Assets/DriftCalculatorSettings") ?? new DriftCalculatorSettings();

    public Tarvo_CarControllerV3 CarController { get; private set; } = null!;

    /// <summary>The trick that a challenge or task asks for.</summary>
    public SkillType currentDriveSkill = SkillType.Default;

    /// <summary>Drifting counts only while this holds: on the route, and in its direction.</summary>
    public bool ExternalDriftCondition = true;

    /// <summary>The points of all drifts that have ended.</summary>
    public float TotalEarnedPoints { get; set; }
    /// <summary>The points of the drift that goes on, with those of the present slide.</summary>
    public float CurrentPhaseWithCurrentPoints => _currentPhasePoints + _currentPoints;
    public float TotalPointsWithCurrent => TotalEarnedPoints + CurrentPhaseWithCurrentPoints;

    /// <summary>Nothing in the game reads it.</summary>
    public DriftEndReason CurrentDriftEndReason { get; private set; } = DriftEndReason.Success;
    public DriftSide Side { get; private set; }
    public float Angle { get; private set; }

    public bool IsDrifting
    {
        get => _isDrifting;
        private set
        {
            if (_isDrifting == value) return;
            _isDrifting = value;
            if (value)
            {
                _isInDriftPhase = true;
                OnDriftBegin?.Invoke();
                return;
            }
            _currentPhasePoints += _currentPoints;
            _currentPoints = 0;
        }
    }

    /// <summary>Metres a second from which drifting counts; 0 for the usual range of speeds.</summary>
    public float CustomMinVelocity
    {
        set => _speedRange = value > 0 ? new RangeFloat(min: value, max: 300, percentage: 0) : CalculatorSettings.validSpeedRange;
    }

    public void Init(Tarvo_CarControllerV3 controller)
    {
        (CarController, currentDriveSkill) = (controller, SkillType.Default);
        _speedRange = CalculatorSettings.validSpeedRange;
        ChoosePanel(isChallenge: false, isOtherPanel: false);
        _isInitialized = true;
    }

    /// <summary>Freezes the score as it is, or goes on with it.</summary>
    public void SetActive(bool active)
    {
        if (_enabled == active) return;
        _enabled = active;
        _driftUI.Alive()?.SetActive(active);
    }

    public void ResetTotalPoints() => TotalEarnedPoints = 0;

    /// <summary>Takes back what the drift of the moment has brought; its multiplier stays.</summary>
    public void ResetAllPoints()
    {
        _currentPhasePoints = _currentPoints = _notDriftingTime = 0;
        IsDrifting = false;
    }

    public void EndDrift(DriftEndReason reason)
    {
        if (!_isInDriftPhase) return;
        _isInDriftPhase = false;
        CurrentDriftEndReason = reason;
        ForgetMultiplier();
        IsDrifting = false;
        var earned = _currentPhasePoints;
        TotalEarnedPoints += earned;
        _currentPhasePoints = _notDriftingTime = 0;
        TellVersus((int)earned);
        if (!_isInDriftChallenge) UIObject.instance?.ShowDriftGain((int)earned);
        OnDriftEnd?.Invoke(reason, (int)earned);
    }

    /// <summary>What a slide brings in a second.</summary>
    /// <param name="speed">Metres a second.</param>
    /// <param name="angle">Degrees.</param>
    public static float PointsPerSecond(DriftCalculatorSettings settings, float speed, float angle, int multiplier) =>
        settings.speedMultiplierCurve.Evaluate(speed) * speed * angle * (multiplier / 2f) * settings.driftpointsEarningSpeedMultiplier;

    /// <summary>The most points that a car can get on a way of this length in metres.</summary>
    public static float MostOn(DriftCalculatorSettings settings, float way)
    {
        // Nobody slides faster and wider than this all the way.
        const float Fast = 40, Widest = 60;
        // Pickups, gates and tricks bring as much again.
        const float Bonuses = 2;
        return PointsPerSecond(settings, Fast, Widest, settings.maxMultiplier) / Fast * Bonuses * way;
    }

    protected override void OnPhysicsStep()
    {
        if (!_enabled || !_isInitialized) return;
        var time = Clock.PhysicsStep;
        var speed = Measure();
        if (Counts(speed))
        {
            _notDriftingTime = 0;
            _currentPoints += PointsPerSecond(CalculatorSettings, speed, Angle, Multiplier) * (1 + CarController.Tacom.driftPointsSpeedBoostPerk) * time;
            IsDrifting = true;
            MultiplierProgress += time * ProgressPerSecond;
        }
        else
        {
            var loss = _notDriftingTime > CalculatorSettings.notDriftingTimeout ? time * CalculatorSettings.progressDecreaseSpeedMultiplier : 0;
            Pause(time);
            IsDrifting = false;
            MultiplierProgress -= loss;
        }
    }

    protected override void OnDestroyed()
    {
        (OnDriftBegin, OnDriftEnd) = (null, null);
        DropListeners();
    }

    /// <summary>Measures the angle between the car's nose and its direction of travel. Returns the speed in metres a second.</summary>
    private float Measure()
    {
        var (velocity, nose, up) = (CarController.RigidBody.Velocity, CarController.Transform.Forward, CarController.Transform.Up);
        var speed = velocity.Length();
        var turned = speed < 1e-6f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(velocity, nose) / speed, -1, 1)) * Maths.ToDegrees;
        Angle = turned;
        Side = turned == 0 ? DriftSide.None : Vector3.Dot(up, Vector3.Cross(velocity, nose)) < 0 ? DriftSide.Right : DriftSide.Left;
        return speed;
    }

    private bool Counts(float speed) =>
        CarController.IsAnyWheelGrounded && IsOnDriftGround && _speedRange.IsInRange(speed) && CalculatorSettings.validAngleRange.IsInRange(Angle)
        && CarController.driftingNow && ExternalDriftCondition;

    private bool IsOnDriftGround
    {
        get
        {
            foreach (var wheel in CarController.wheelColliders)
                if (CalculatorSettings.IsGroundIndexValid(wheel.GroundIndex)) return true;
            return false;
        }
    }

    /// <summary>The car does not slide now. Decides whether that ends the drift.</summary>
    private void Pause(float time)
    {
        Side = DriftSide.None;
        if (!ExternalDriftCondition)
        {
            // A driver who comes back to the road finds his drift as he left it.
            CurrentDriftEndReason = DriftEndReason.ExternalConditionNotMet;
            return;
        }
        _notDriftingTime += time;
        if (_notDriftingTime > CalculatorSettings.notDriftingFailTime) EndDrift(DriftEndReason.TimeIsOver);
        else if (Angle > CalculatorSettings.validAngleRange.Max) EndDrift(DriftEndReason.AngleToHigh);
        else if (IsIncrementing && _notDriftingTime > CalculatorSettings.notDriftingFailTimeOnMutiplierIncrement)
            EndDrift(DriftEndReason.StopDriftOnMultiplierIncrement);
        else if (Multiplier == 1 && MultiplierProgress < Nothing) EndDrift(DriftEndReason.Success);
    }
}
