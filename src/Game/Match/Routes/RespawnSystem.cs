using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Routes;

/// <summary>Looks once a second whether a car needs help, and puts it back where the rules of its match say.</summary>
public sealed class RespawnSystem : Component
{
    /// <summary>Seconds between two looks.</summary>
    private const float UpdateRate = 1;
    private const float DefaultRespawnTime = 5;

    private Tarvo_CarControllerV3 _carController = null!;
    private RespawnLogic? _respawnLogic;
    private Routine? watch;
    private float standsFor;

    /// <summary>Seconds for which a car may lie or hang somewhere before it is brought back by itself. Some feats take longer.</summary>
    public float respawnTimeThreshold { get; set; } = DefaultRespawnTime;

    /// <summary>Kilometres an hour at which a car no longer drives but was thrown, and is brought back. Some tricks make it faster.</summary>
    public float upperSpeedThreshold { get; set; } = 400;

    /// <summary>The car has hardly moved for a while. That is enough for a driver who asks for help, where only those who are stuck get it.</summary>
    public bool IsStuck => standsFor > 1.5f;

    /// <summary>Not while the driver has to wait. A car whose driver has got out is put back all the same.</summary>
    public bool CanRespawn => _respawnLogic is not null && _carController is { IsDestroyed: false } and ({ canControl: true } or { IsDriverCar: false });

    /// <summary>Some matches have their own way of bringing cars back, or none.</summary>
    public void Init(Tarvo_CarControllerV3 car)
    {
        _carController = car;
        ResetRespawnTime();
        Follow(GameManager.Instance is { } game ? game.currentGameMode.RespawnOf(car) : new FreeRoamRespawn(car));
    }

    public void ResetRespawnTime() => respawnTimeThreshold = DefaultRespawnTime;

    /// <summary>Sets the place to which the car is brought from now on; all places from before are forgotten.</summary>
    public void SetRespawnTransformationForced(Transformation transformation) => _respawnLogic?.SetRespawnTransformationForced(transformation);

    /// <summary>Puts the car where something new begins. Later help never brings it back to a place from before.</summary>
    public void BeginAt(Transformation place)
    {
        SetRespawnTransformationForced(place);
        Put(place);
    }

    public void Respawn()
    {
        if (!CanRespawn) return;
        Put(_respawnLogic!.GetRespawnTransformation());
        _respawnLogic.OnRespawn();
    }

    protected override void OnPhysicsStep() => standsFor = _carController is { IsDestroyed: false, Speed: < 5 } ? standsFor + Clock.PhysicsStep : 0;

    private void Put(Transformation place)
    {
        _carController.Respawn(place);
        // Another car that stands there lets this one pass, so that neither lands on the other's roof.
        foreach (var other in GameManager.Instance?.currentGameMode.listOfCars ?? [])
            if (other is { IsDestroyed: false, IsMine: false }) other.MakeWay(place.Position);
    }

    private void Follow(RespawnLogic? rule)
    {
        if (rule is null) return;
        _respawnLogic = rule;
        watch?.Stop();
        watch = StartRoutine(Watch(rule));
    }

    private IEnumerator Watch(RespawnLogic rule)
    {
        while (true)
        {
            if (CanRespawn)
            {
                rule.UpperSpeedThreshold = upperSpeedThreshold;
                rule.Update(UpdateRate);
                if (rule.NeedToRespawn(respawnTimeThreshold)) Respawn();
            }
            yield return Wait.Seconds(UpdateRate);
        }
    }
}
