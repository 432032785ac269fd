using Orvo.Contract.Social;
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.Skills;

/// <summary>The car slides close along walls without touching them. It pays for as long as it lasts, and the notice counts along.</summary>
public sealed class ObstacleAvoidance : DriveSkill, IExternalNotificationController
{
    private const int MostShown = 10000;
    /// <summary>Seconds without a wall that end the trick.</summary>
    private const float Patience = 1;
    private const float FeelerHeight = 0.5f;
    /// <summary>Feelers start a little inside the body.</summary>
    private const float Inside = 0.85f;

    public float TimeThreshold = 0.2f;
    public float UIUpdateTime = 0.2f;
    /// <summary>Layers by name.</summary>
    public string[] ObstacleLayers = ["Default"];
    /// <summary>How much a surface has to face the car: -1 is fully. Below 0 it keeps slopes of the road out; above 0 every surface counts.</summary>
    public float NormalThreshold = 0.5f;
    public float RayLength = 1.4f;
    public float RayRadius = 0.25f;
    /// <summary>Metres from which the bar of a challenge begins to fill.</summary>
    public float StartRadiusDetect = 3;
    /// <summary>The trick is about other cars and not about walls, and doesn't count in the clan's contest.</summary>
    public bool CarLayers;

    private (Vector3 From, Vector3 Way)[] rays = [];
    private int layers;
    private int pointsOfStep;
    private int _currentPoints;
    private bool _isCarHitSomething;
    private bool _isNotificationActive;

    private bool SlidesOnGround => CarController.IsAllWheelsGrounded && DriftCalculator.IsDrifting && IsFast;

    public override bool IsNeedToStartCalculations() => base.IsNeedToStartCalculations() && IsFast && DriftCalculator.IsDrifting;

    public override void CompleteForced()
    {
        if (_isNotificationActive) Book();
    }

    bool IExternalNotificationController.IsNotificationActive() => _isNotificationActive;
    string IExternalNotificationController.GetText() => IsAsked ? Say(LocalKey) : $"{Say(LocalKey)} +{Math.Min(_currentPoints, MostShown)}";
    Wait IExternalNotificationController.CreateAwaiter() => Wait.Seconds(UIUpdateTime);

    protected override void Init()
    {
        CurrentType = SkillType.KissTheWall;
        layers = Layers.Mask(ObstacleLayers);
        // This trick brings its points in each second, not once.
        pointsOfStep = (int)(Clock.PhysicsStep * PointsForCompletion);
        // The box for the light below a car is as large as the car.
        Vector3 size = (CarController.Object.Get<CarSkin>()?.CarConfig ?? new CarConfig()).ProjectorTRS.scale;
        size *= Inside / 2;
        (float X, float Z)[] around = [(-1, 1), (1, 1), (1, 0), (1, -1), (-1, -1), (-1, 0), (0, 1), (0, -1)];
        rays = [.. around.Select(to => (new Vector3(to.X * size.X, FeelerHeight, to.Z * size.Z), Vector3.Normalize(new(to.X, 0, to.Z))))];
        Tarvo_CarControllerV3.OnTarvoPlayerCollision += OnCollision;
    }

    protected override void Release() => Tarvo_CarControllerV3.OnTarvoPlayerCollision -= OnCollision;

    protected override IEnumerator Calculations()
    {
        (_isCarHitSomething, _currentPoints) = (false, 0);
        Show("0", fill: 0);
        var near = 0f;
        while (near <= TimeThreshold && SlidesOnGround && !_isCarHitSomething)
        {
            near = IsNearWall() ? near + Clock.PhysicsStep : 0;
            if (IsAsked) Show("0", Nearness());
            yield return Wait.PhysicsStep;
        }
        if (_isCarHitSomething) StartCooldown(CooldownTime);
        if (_isCarHitSomething || near < TimeThreshold)
        {
            Show("0", fill: 0);
            yield break;
        }

        _isNotificationActive = true;
        if (IsAsked || DriftCalculator.currentDriveSkill == SkillType.Default)
            UIObject.instance?.NotificationPanel.ShowNotification(Say(LocalKey), 0, Icon, withFlash: true, controller: this,
                clip: OrvoSettings.Instance.driveSkillCompletion);
        for (var away = 0f; away < Patience && _isNotificationActive && !_isCarHitSomething; away += Clock.PhysicsStep)
        {
            if (SlidesOnGround && IsNearWall())
            {
                away = 0;
                _currentPoints += pointsOfStep;
                Show(_currentPoints.ToString(), fill: 1, done: true);
            }
            yield return Wait.PhysicsStep;
        }
        if (_isNotificationActive) Book();
        StartCooldown(_isCarHitSomething ? CooldownTime : 0);
        Show("0", fill: 0);
    }

    private void OnCollision(Tarvo_CarControllerV3 car, Contact collision) => _isCarHitSomething = true;

    /// <summary>Pays what the trick has brought, once.</summary>
    private void Book()
    {
        _isNotificationActive = false;
        if (_currentPoints == 0) return;
        DriftCalculator.AddCountComletedSkills(CurrentType, _currentPoints);
        DriftCalculator.DriveSkillCompletionHandler(_currentPoints);
        if (!CarLayers) CountForClan(ClanVersusTask.DriftPointsKissTheWall, _currentPoints);
    }

    private bool IsNearWall()
    {
        var car = CarController.Transform;
        foreach (var (from, way) in rays)
        {
            var direction = car.DirectionToWorld(way);
            if (PhysicsWorld.SphereCast(car.PointToWorld(from), RayRadius, direction, RayLength, out var hit, layers, CarController.RigidBody)
                && Vector3.Dot(direction, hit.Normal) < NormalThreshold) return true;
        }
        return false;
    }

    /// <summary>0 where the next wall is too far to matter, 1 where the trick begins.</summary>
    private float Nearness()
    {
        if (RayLength == StartRadiusDetect) return 0;
        var car = CarController.Transform;
        var nearest = StartRadiusDetect;
        foreach (var (from, way) in rays)
            if (PhysicsWorld.Ray(car.PointToWorld(from), car.DirectionToWorld(way), StartRadiusDetect, out var hit, layers, CarController.RigidBody)
                && hit.Distance > 0) nearest = Math.Min(nearest, hit.Distance);
        return Math.Clamp((nearest - StartRadiusDetect) / (RayLength - StartRadiusDetect), 0, 1);
    }

    private void Show(string points, float fill, bool done = false)
    {
        if (IsAsked) (Handler.CurrentSkillPoints, Handler.CurrentProgressFill, Handler.isDone) = (points, fill, done);
    }
}
