using Orvo.Engine.Audio;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Performance;

/// <summary>Pops when the driver lifts off at high revolutions or shifts up, and burns blue under nitro.</summary>
public partial class ExhaustController : Component
{
    // Percent of the way from the engine's lowest to its highest revolutions.
    private const float HighRevolutions = 85;

    private static readonly SoundParameter _rpmParamId = SoundParameter.Named("RPM");
    private static readonly SoundParameter _playerCarParamId = SoundParameter.Named("IsPlayerCar");
    private static readonly SoundParameter _typeParamId = SoundParameter.Named("ExhaustType");

    private List<Tarvo_Exhaust> _exhausts = [];
    private Tarvo_CarControllerV3? _carController;
    private SoundEmitter _emitter = null!;
    private string _flameTailEvent = "";
    private Routine? flame;
    private bool burnsNitro;
    /// <summary>A low gear has just gone in, and the pipe is to pop.</summary>
    private bool _isChangeLowGear;
    /// <summary>Seconds at high revolutions so far, and seconds since then.</summary>
    private float _clutchTime;
    private float _clutchCooldown;

    public ExhaustTypeCatalog _exhaustTypes = new();
    /// <summary>The exhaust pops while the revolutions are between these two distances below the highest ones.</summary>
    public float _maxRpmDelta = 500;
    public float _minRpmDelta = 2000;
    /// <summary>Seconds at high revolutions after which pops grow.</summary>
    public float _clutchTimeLimiter = 3;
    /// <summary>Seconds at lower revolutions after which that count begins anew.</summary>
    public float _clutchResetTime = 0.5f;
    /// <summary>Seconds after a flame in which the pipe does not pop.</summary>
    public float _cooldownTime = 1;
    /// <summary>How likely it is, from 0 to 1, that the pipe pops when third gear goes in. With second gear it always does.</summary>
    public float _percentForFireOnChangeGear = 0.2f;

    private bool WantsNitro => _carController is { WantsNitro: true };

    public void Init(Tarvo_CarControllerV3 carController, List<Tarvo_Exhaust> exhausts, string flameEvent, string flameTailEvent, Vector2 range)
    {
        if (Tarvo_Settings.Instance.dontUseAnyParticleEffects)
        {
            Object.Destroy();
            return;
        }
        (_carController, _exhausts, _flameTailEvent) = (carController, exhausts, flameTailEvent);
        (_maxRpmDelta, _minRpmDelta) = (range.X, range.Y);
        _emitter = Object.GetOrAdd<SoundEmitter>();
        _emitter.Event = flameEvent;
        foreach (var exhaust in exhausts) exhaust.Init();
        // Whenever a part of the car is exchanged, all its pipes are wired anew.
        carController.OnGearChanged -= OnGearChanged;
        carController.OnGearChanged += OnGearChanged;
    }

    protected override void OnFrame()
    {
        if (_carController.Alive() is not { } car || _exhausts.Count == 0) return;
        Control(car);
        Glare(car);
        WatchRevolutions(car);
    }

    protected override void OnDestroyed()
    {
        if (_carController is not null) _carController.OnGearChanged -= OnGearChanged;
    }

    private void Control(Tarvo_CarControllerV3 car)
    {
        if (!car.engineRunning)
        {
            _emitter.Stop();
            foreach (var exhaust in _exhausts) exhaust.Disable();
            return;
        }
        if (car.useExhaustFlame)
        {
            var below = car.maxEngineRPM - car.FakeRPM;
            var hasLiftedOff = below >= _maxRpmDelta && below <= _minRpmDelta && car.gasInput <= 0.25f;
            if (WantsNitro) BurnNitro();
            else if (flame is null && hasLiftedOff && _clutchTime >= _clutchTimeLimiter)
            {
                Pop(car, _exhaustTypes.GetRandomExhaust());
                // The fuel that had gathered in the pipe is burnt.
                _clutchTime = 0;
            }
            else if (flame is null && (hasLiftedOff || _isChangeLowGear)) Pop(car, ExhaustType.Small);
        }
        _isChangeLowGear = false;
    }

    private void BurnNitro()
    {
        if (burnsNitro) return;
        flame?.Stop();
        burnsNitro = true;
        foreach (var exhaust in _exhausts) exhaust.Play(isBoost: true, 0);
        flame = StartRoutine(Burn(() => WantsNitro, null));
    }

    private void Pop(Tarvo_CarControllerV3 car, ExhaustType type)
    {
        _emitter.Set(_typeParamId, (int)type);
        _emitter.Set(_rpmParamId, car.RelativeRPM);
        _emitter.Set(_playerCarParamId, car.IsDriverCar ? 1 : 0);
        _emitter.Play();
        var brightness = 3 * (_emitter.Instance?.Pitch ?? 1);
        foreach (var exhaust in _exhausts) exhaust.Play(isBoost: false, brightness * Draw.Float(0.25f, 1));
        var end = Clock.Time + _exhaustTypes.GetExhaustTime(type);
        flame = StartRoutine(Burn(() => Clock.Time < end, _flameTailEvent));
    }

    private IEnumerator Burn(Func<bool> keeps, string? tail)
    {
        try
        {
            while (keeps()) yield return null;
            Douse();
            if (!string.IsNullOrEmpty(tail)) Sound.Play(tail, Object);
            yield return Wait.Seconds(_cooldownTime);
        }
        finally
        {
            // A car that was hidden meanwhile can burn again when it is back.
            Douse();
            flame = null;
        }
    }

    private void Douse()
    {
        burnsNitro = false;
        foreach (var exhaust in _exhausts) exhaust.Stop();
    }

    private void WatchRevolutions(Tarvo_CarControllerV3 car)
    {
        if (car.RelativeRPM > HighRevolutions)
        {
            _clutchCooldown = 0;
            _clutchTime += Clock.FrameTime;
            return;
        }
        _clutchCooldown += Clock.FrameTime;
        if (_clutchCooldown >= _clutchResetTime) _clutchTime = _clutchCooldown = 0;
    }

    private void OnGearChanged(int target) =>
        _isChangeLowGear = _carController!.GearChangeDirection == 1 && (target == 1 || (target == 2 && Draw.Chance(_percentForFireOnChangeGear)));

    /// <summary>The flames dazzle most from straight behind the pipes, and not at all from the side, from the front or through a wall.</summary>
    private void Glare(Tarvo_CarControllerV3 car)
    {
        if (Camera.Main?.Transform.Position is not { } eye) return;
        var way = eye - Transform.Position;
        var distance = Math.Max(way.Length(), 0.1f);
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(way / distance, Transform.Forward), -1, 1)) * Maths.ToDegrees;
        var strength = 4 / distance * ((100 - angle * 1.11f) * 0.01f) * 0.5f;
        if (flame is not null && strength > 0 && Tarvo_LightsController.IsHidden(Transform.Position, eye, car)) strength = 0;
        foreach (var exhaust in _exhausts) exhaust.UpdateBrightness(strength);
    }
}

public enum ExhaustType { Small, Big, Large }

/// <summary>The kinds of flame and how long each burns. The small one comes first and is never picked by chance.</summary>
public sealed class ExhaustTypeCatalog
{
    public List<ExhaustTypeConfig> _exhaustTypeConfigs =
    [
        new() { Type = ExhaustType.Small, _timeRange = new(0.06f, 0.14f) },
        new() { Type = ExhaustType.Big, _timeRange = new(0.2f, 0.35f) },
        new() { Type = ExhaustType.Large, _timeRange = new(0.4f, 0.6f) },
    ];

    public ExhaustType GetRandomExhaust() => _exhaustTypeConfigs[Draw.Int(1, _exhaustTypeConfigs.Count)].Type;

    public float GetExhaustTime(ExhaustType type) => _exhaustTypeConfigs.Find(config => config.Type == type)?.GetTime() ?? 0;
}

public sealed class ExhaustTypeConfig
{
    public ExhaustType Type;
    /// <summary>Seconds, from and to.</summary>
    public Vector2 _timeRange;

    public float GetTime() => Draw.Float(_timeRange.X, _timeRange.Y);
}
