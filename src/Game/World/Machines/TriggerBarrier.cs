using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.World.Machines;

public enum BarrierType
{
    DefaultBarrier,
    /// <summary>For those who look like the police.</summary>
    PoliceBarrier,
    /// <summary>For tuned cars.</summary>
    ParkingBarrier,
}

/// <summary>
/// A checkpoint: it scans every car that drives up, one after the other, and lets it through or not. Everybody sees that for every car; the wall that
/// holds cars back is there only for the player's own.
/// </summary>
public sealed class TriggerBarrier : Component
{
    private const string InProgress = "event:/World/Scan", Successful = "event:/World/ScanPassed", Unsuccessful = "event:/World/ScanRefused";

    private const float SecondsToRead = 4;

    // The colliders inside the checkpoint: a car has several.
    private readonly List<(Collider Part, CarTag Car)> inside = [];
    private readonly List<CarTag> waiting = [], passed = [];
    private Routine? _scanning;
    private CarTag? scanned;
    private SoundInstance? sound;

    public ScannerRay? scannerRay { get; set; }
    public BarrierType barrierType { get; set; }

    /// <summary>Seconds.</summary>
    public float scanTime { get; set; } = 3;

    /// <summary>The unseen wall that holds the player's car back.</summary>
    public Collider? blockerCollider { get; set; }

    /// <summary>Seconds from when the player's car has left until the wall is back.</summary>
    public float blockerEnableDelay { get; set; } = 1;

    public bool IsScanning => scanned is not null;

    /// <summary>Tells after each scan whether a car that may pass is here, and so the way open; and tells false once the last of them is gone.</summary>
    public event Action<bool>? scanCompleted;

    public static bool CarCanPass(CarSkin skin, BarrierType barrierType) =>
        CanPass(OrvoSettings.Instance.policeAccessories.Contains(skin.SelectedAccessory), skin.SelectedBodyKit, skin.TuningCount, barrierType);

    /// <summary>A tuned car has a body kit or five parts, and does not look like the police.</summary>
    /// <param name="kit">The body kit's number; 0 for none.</param>
    /// <param name="parts">How many tuning parts it has; a kit is one of them.</param>
    public static bool CanPass(bool isPolice, int kit, int parts, BarrierType barrierType) => barrierType switch
    {
        BarrierType.DefaultBarrier => true,
        BarrierType.PoliceBarrier => isPolice,
        BarrierType.ParkingBarrier => (kit != 0 && parts >= 1 || parts >= 5) && !isPolice,
        _ => false,
    };

    protected override void OnTriggerEnter(Collider other)
    {
        if (CarTag.GetCarTagFromCollider(other) is not { } car) return;
        var isNew = !inside.Exists(one => one.Car == car);
        inside.Add((other, car));
        if (!isNew) return;
        waiting.Add(car);
        ScanNext();
    }

    protected override void OnTriggerExit(Collider other)
    {
        var at = inside.FindIndex(one => one.Part == other);
        if (at < 0) return;
        var car = inside[at].Car;
        inside.RemoveAt(at);
        if (inside.Exists(one => one.Car == car)) return;
        waiting.Remove(car);
        if (car == scanned) Stop(isSuccessful: false);
        if (passed.Remove(car) && passed.Count == 0) scanCompleted?.Invoke(false);
        if (!car.IsDestroyed && car.LerpCar.IsMine) StartRoutine(EnableBlocker());
        ScanNext();
    }

    protected override void OnDisabled() => sound?.Stop();

    private void ScanNext()
    {
        if (IsScanning || waiting.Count == 0) return;
        scanned = waiting[0];
        waiting.RemoveAt(0);
        _scanning = StartRoutine(Scan(scanned));
    }

    private IEnumerator Scan(CarTag car)
    {
        scannerRay?.StartAnimation(car);
        sound = Sound.Play(InProgress, Object);
        yield return Wait.Seconds(scanTime);
        var result = CarCanPass(car.CarSkin, barrierType);
        Stop(result);
        Sound.Play(result ? Successful : Unsuccessful, Object);
        if (result)
        {
            passed.Add(car);
            if (car.LerpCar.IsMine && blockerCollider is not null) blockerCollider.Enabled = false;
        }
        else if (car.LerpCar.IsMine && barrierType == BarrierType.ParkingBarrier)
        {
            UIObject.instance?.NotificationPanel.ShowNotification(LocalizationService.Instance.GetTextByKey("onlyTuned"), SecondsToRead);
        }
        scanCompleted?.Invoke(passed.Count > 0);
        ScanNext();
    }

    private void Stop(bool isSuccessful)
    {
        _scanning?.Stop();
        scanned = null;
        scannerRay?.StopAnimation(isSuccessful);
        sound?.Stop();
    }

    /// <summary>The wall comes back behind the player, and never around his car.</summary>
    private IEnumerator EnableBlocker()
    {
        yield return Wait.Seconds(blockerEnableDelay);
        if (blockerCollider is not null && !inside.Exists(static one => one.Car.LerpCar.IsMine)) blockerCollider.Enabled = true;
    }
}
