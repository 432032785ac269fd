/*
 * Drives a looping engine sound from the state of its car and adds short sounds for gear changes
 * and for lifting off the gas. Init binds the car and must come before SetOverrideAttenuation,
 * which needs the emitter. Playback starts in Begin, reached from Init if the component already
 * runs, otherwise from OnEnabled. From then on OnFrame passes the car's values to the emitter,
 * while gear changes arrive through the car's event until OnDisabled unsubscribes.
 */
using Orvo.Engine.Audio;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Performance;

/// <summary>The voice of an engine, from outside or from the seat. It plays while its object is shown.</summary>
public class EngineSound : Component
{
    private const float PressedGas = 0.95f;
    /// <summary>
    /// With a maximum of 8000 revolutions, the limiter counts as reached above 7360.
    /// </summary>
    private const float LimiterShare = 0.92f;

    /// <summary>Seconds without pull while the next gear goes in.</summary>
    private const float ShiftGap = 0.12f;

    private static readonly SoundParameter _rpmParamId = SoundParameter.Named("RPM");
    private static readonly SoundParameter _loadParamId = SoundParameter.Named("Load");
    private static readonly SoundParameter _directionParamId = SoundParameter.Named("Direction");
    private static readonly SoundParameter _rpmDirectionParamId = SoundParameter.Named("RPMDirection");
    private static readonly SoundParameter _isPlayerCarParamId = SoundParameter.Named("IsPlayerCar");
    private static readonly SoundParameter _noRoofCarId = SoundParameter.Named("NoRoofCar");
    private static readonly SoundParameter _speedParamId = SoundParameter.Named("Speed");
    private static readonly SoundParameter ExhaustId = SoundParameter.Named("Exhaust");
    private static readonly SoundParameter TurboId = SoundParameter.Named("Turbo");
    private static readonly SoundParameter _limiterMuteId = SoundParameter.Named("LimiterMute");

    private SoundEmitter _emitter = null!;
    private Tarvo_CarControllerV3? _carController;
    private bool _isGasPressed;
    /// <summary>The player drives this car. <see cref="SetOverrideAttenuation"/> tells when that changes.</summary>
    private bool _isDriverCar;
    /// <summary>Seconds for which the engine has raced at its limiter in a drift. Afterwards they run back to 0.</summary>
    private float _limiterMuteTime;
    private float _limiterMuteMaxTime;
    /// <summary>
    /// Starting one gap in the past keeps a clock at 0 from looking like a gear change, since 0 -
    /// (-0.12) is not below 0.12.
    /// </summary>
    private double _shiftedAt = -ShiftGap;

    public string _engineEventReference = "";
    public string _gearChangeEventReference = "";
    /// <summary>Empty for an engine that is built without a turbo.</summary>
    public string _turboBlowOffEventReference = "";
    /// <summary>The metres between which the sound fades: for the driver, and for everybody else.</summary>
    public Vector2 _playerAttenuationRange = new(5, 10);
    public Vector2 _otherAttenuationRange = new(2, 50);

    public bool IsNoRoof { get; set; }

    public void Init(Tarvo_CarControllerV3 carController)
    {
        _carController = carController;
        _isDriverCar = carController.LerpCar is { IsMine: true };
        var mute = OrvoSettings.Instance.LimiterMuteCurve;
        // The time of the curve's last key caps the count; without keys the cap is 0 and the count
        // stays at 0.
        _limiterMuteMaxTime = mute.Keys.Count > 0 ? mute.Keys[^1].Time : 0;
        _emitter = Object.GetOrAdd<SoundEmitter>();
        _emitter.Event = _engineEventReference;
        // The emitter gets the values of this car before it starts to play.
        SetParameters();
        if (Running) Begin();
    }

    /// <summary>The driver hears the car all around him; others hear it from far away.</summary>
    public void SetOverrideAttenuation(bool isDrivingCar)
    {
        var range = isDrivingCar ? _playerAttenuationRange : _otherAttenuationRange;
        (_emitter.MinDistance, _emitter.MaxDistance) = (range.X, range.Y);
        _isDriverCar = isDrivingCar;
    }

    protected override void OnEnabled()
    {
        // Before Init there is no car and no emitter, so Init itself begins once it has set them.
        if (_carController is not null) Begin();
    }

    protected override void OnDisabled()
    {
        if (_carController is null) return;
        _emitter.Stop();
        _carController.OnGearChanged -= OnGearChanged;
    }

    protected override void OnFrame()
    {
        if (_carController.Alive() is null) return;
        SetParameters();
        CheckBlowOff();
    }

    private void Begin()
    {
        _emitter.Play();
        // Removing the handler first keeps it subscribed once, even when Init is called again on a
        // running component; otherwise each shift would be handled twice.
        _carController!.OnGearChanged -= OnGearChanged;
        _carController.OnGearChanged += OnGearChanged;
    }

    private void SetParameters()
    {
        var car = _carController!;
        var atLimiter = car.driftingNow && car.FakeRPM > LimiterShare * car.maxEngineRPM;
        // The count rises and falls at the same rate, so two seconds at the limiter take two
        // seconds to wear off.
        _limiterMuteTime = Math.Clamp(_limiterMuteTime + (atLimiter ? Clock.FrameTime : -Clock.FrameTime), 0, _limiterMuteMaxTime);
        _emitter.Set(_rpmParamId, car.RelativeRPM);
        // Load drops to 0 for 0.12 seconds after a shift; in reverse the brake input counts as the
        // gas.
        var pull = Clock.Time - _shiftedAt < ShiftGap ? 0 : car.gearDirection < 0 ? car.brakeInput : car.gasInput;
        _emitter.Set(_loadParamId, Math.Clamp(pull, 0, 1));
        // A negative direction is sent as 0, the same as a direction of 0.
        _emitter.Set(_directionParamId, Math.Clamp(car.gearDirection, 0, 1));
        _emitter.Set(_rpmDirectionParamId, car.DiscreteRpmDirection);
        _emitter.Set(_isPlayerCarParamId, _isDriverCar ? 1 : 0);
        _emitter.Set(_noRoofCarId, IsNoRoof ? 1 : 0);
        _emitter.Set(ExhaustId, car.Tacom.ExhaustCard);
        _emitter.Set(TurboId, car.Tacom.TurboCard);
        // This goes through Sound and not through the emitter, so only the driver's car may write
        // it; other cars would overwrite his value with theirs.
        if (_isDriverCar) Sound.Set(_limiterMuteId, OrvoSettings.Instance.LimiterMuteCurve.Evaluate(_limiterMuteTime));
    }

    private void CheckBlowOff()
    {
        const float BigTurbo = 0.2f;
        var pressed = _carController!.gasInput > PressedGas;
        // Only the frame in which the gas falls from above 0.95 to that or less triggers the
        // sound; holding or releasing it further does not.
        if (_isGasPressed && !pressed)
        {
            // The engine's own event wins; without one, a turbo card above 0.2 gets the common
            // sound.
            if (_turboBlowOffEventReference.Length > 0) Play(_turboBlowOffEventReference);
            else if (_carController.Tacom.TurboCard > BigTurbo) Play("event:/Cars/BlowOff");
        }
        _isGasPressed = pressed;
    }

    private void OnGearChanged(int gear)
    {
        // The gap in load applies to every car, the shift sound only to the driver's.
        _shiftedAt = Clock.Time;
        if (_isDriverCar) Play(_gearChangeEventReference);
    }

    private void Play(string name)
    {
        var car = _carController!;
        var sound = Sound.Create(name);
        sound.Set(_rpmParamId, car.RelativeRPM);
        // Load here is the plain gas input, without the shift gap or the swap for reverse.
        sound.Set(_loadParamId, Math.Clamp(car.gasInput, 0, 1));
        sound.Set(_speedParamId, car.Speed);
        sound.Set(_isPlayerCarParamId, _isDriverCar ? 1 : 0);
        sound.Attach(car.Object);
        sound.Start();
        // No reference is kept, so the instance is given up as soon as it has started.
        sound.Release();
    }
}
