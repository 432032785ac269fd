using System.Globalization;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Dashboards;

/// <summary>
/// The steering wheel and the instruments in front of a driver. The wheel turns in every car. The instruments hear everything each frame while the player
/// looks out of their car, and each model shows what it has a place for.
/// </summary>
public abstract class Dashboard : Component
{
    private const string Kmh = "KMH", Mph = "MPH", Km = "KM", Mi = "MI";
    private const float MilesPerKilometre = 0.621371f;
    private const int SecondsOfDay = 86400;

    /// <summary>Numbers change every frame, their texts are made once and for all cars.</summary>
    public static CacheIntString CachedIntegers =>
        field ??= new(static number => number, static number => number.ToString(CultureInfo.InvariantCulture), 0, 10000, 1);

    /// <summary>Hours, minutes and seconds; after a day it starts anew.</summary>
    public static CacheIntString CachedTime =>
        field ??= new(static seconds => seconds % SecondsOfDay, static seconds => $"{seconds / 3600:D2}:{seconds / 60 % 60:D2}:{seconds % 60:D2}", 0, 0, 0);

    /// <summary>Each frame, with the degrees of the steered wheels. Nothing in the game listens.</summary>
    public event Action<float>? OnSteeringWheelRotate;

    public Tarvo_CarControllerV3 CarController { get; private set; } = null!;

    /// <summary>Where the driver's hands hold the steering wheel.</summary>
    public Transform? leftPoint, rightPoint;

    /// <summary>Where one of the driver's hands rests in some cars while they are slow.</summary>
    public Transform? addedPoint;

    protected bool IsLocalPlayer { get; private set; }

    public static string GetSpeedUnits() => GameRun.ImperialUnits ? Mph : Kmh;

    public static string GetDistanceUnits() => GameRun.ImperialUnits ? Mi : Km;

    /// <summary>The whole part of a number.</summary>
    public static string FormatInt(float value) => CachedIntegers[(int)value];

    public static string FormatPercent(float share) => CachedIntegers[(int)(share * 100)];

    /// <summary>Kilometres, or kilometres an hour, in the unit that the player reads.</summary>
    public string FormatSpeedOrDistance(float valueInKm) => CachedIntegers[(int)(GameRun.ImperialUnits ? valueInKm * MilesPerKilometre : valueInKm)];

    public void Init(Tarvo_CarControllerV3 carController, bool isLocalPlayer)
    {
        (CarController, IsLocalPlayer) = (carController, isLocalPlayer);
        OnInit();
    }

    public virtual void SetSteeringWheelRotation(float wheelSteerAngle) => OnSteeringWheelRotate?.Invoke(wheelSteerAngle);

    // Every percentage is 0 to 1.
    public virtual void SetNos(float percentage) { }
    /// <summary>Revolutions a minute, as <see cref="Tarvo_CarControllerV3.FakeRPM"/> has them for gauges and sound.</summary>
    public virtual void SetRPM(float value) { }

    /// <summary>km/h.</summary>
    public virtual void SetSpeed(float value) { }
    /// <summary>How near the engine is to overheating: <see cref="Performance.Tacom.Overheat"/>, and not the car's unused engineHeat.</summary>
    public virtual void SetTemperature(float percentage) { }

    /// <summary>"N", "R" or the number of the gear.</summary>
    public virtual void SetGear(string gearName) { }
    public virtual void SetDriveMode(bool isDrift) { }
    public virtual void SetOilLevel(float percentage) { }
    public virtual void SetTotalKm(float totalKm) { }

    /// <summary>Seconds that the car has spent in the air.</summary>
    public virtual void SetTotalFlyTime(float totalFlyTime) { }
    public virtual void SetTiresCondition(float percentage) { }
    public virtual void SetLightEnabled(bool headLightEnabled) { }
    public virtual void SetIsDrifting(bool isDrifting) { }

    public virtual void CameraChangeCallback(Tarvo_Camera.CameraMode cameraMode) { }

    protected virtual void OnInit() { }
}
