using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Match.Skills;

// The multiplier: it grows with the drift, a little after its bar is full, and sinks when the car rolls straight on for long.
public sealed partial class DriftCalculator
{
    public delegate void OnMultiplierChangedDelegate(int multiplier);

    /// <summary>How full the bar must still be when the next multiplier comes.</summary>
    private const float StillFull = 0.9f;

    private int _multiplier = 1;
    private float _multiplierProgress;
    private Routine? incrementing;
    /// <summary>The player has held the drift until the next multiplier.</summary>
    public event Action? OnMultiplierIncreased;
    /// <summary>The multiplier sank, began anew, or was raised by a pickup. Nothing in the game listens to it.</summary>
    public event OnMultiplierChangedDelegate? OnMultiplierChanged;

    /// <summary>Any of these changes.</summary>
    private event Action<int>? AnyMultiplierChange;

    event Action<int>? IDriftCalculator.MultiplierChanged { add => AnyMultiplierChange += value; remove => AnyMultiplierChange -= value; }

    /// <summary>A lower one counts at once. For a higher one the bar first has to stay full for a moment.</summary>
    public int Multiplier
    {
        get => _multiplier;
        private set
        {
            if (IsIncrementing) return;
            if (value > _multiplier) incrementing = StartRoutine(MultiplierIncrementing(CalculatorSettings.multiplierIncrementTime));
            else SetMultiplier(value);
        }
    }

    /// <summary>0 to 1, where the next multiplier waits. At the highest one it stays empty.</summary>
    public float MultiplierProgress
    {
        get => _multiplierProgress;
        private set
        {
            if (_multiplier >= CalculatorSettings.maxMultiplier)
            {
                _multiplierProgress = 0;
                return;
            }
            if (value > 1)
            {
                Multiplier = _multiplier + 1;
            }
            else if (value < 0 && _multiplier > 1)
            {
                Multiplier = _multiplier - 1;
                value = 1;
            }
            _multiplierProgress = Math.Clamp(value, 0, 1);
        }
    }

    private bool IsIncrementing => incrementing is not null;

    private float ProgressPerSecond
    {
        get
        {
            var (settings, most) = (CalculatorSettings, CalculatorSettings.maxMultiplier);
            var share = most == 0 ? 0 : Math.Clamp((float)_multiplier / most, 0, 1);
            return settings.multiplierDeltaCurve.Evaluate(share) * settings.progressInceaseSpeedMultiplier * (1 + CarController.Tacom.driftComboSpeedPerk);
        }
    }

    private void SetMultiplier(int value)
    {
        _multiplier = Math.Clamp(value, 1, CalculatorSettings.maxMultiplier);
        OnMultiplierChanged?.Invoke(_multiplier);
        AnyMultiplierChange?.Invoke(_multiplier);
    }

    private IEnumerator MultiplierIncrementing(float delay)
    {
        var panel = _driftUI.Alive();
        panel?.SetMultiplierProgressbarColor(CalculatorSettings.ReadyForComboProgressbarColor, forcedReset: false);
        panel?.PlayMultiplierWaveAnimation(delay);
        yield return Wait.Seconds(delay);
        panel.Alive()?.StopMultiplierWaveAnimation();
        // If the score is stopped now, the multiplier stays as it is until the drift ends.
        if (!_enabled) yield break;
        if (IsDrifting && _multiplierProgress > StillFull)
        {
            _multiplierProgress = 0;
            _multiplier = Math.Min(_multiplier + 1, CalculatorSettings.maxMultiplier);
            OnMultiplierIncreased?.Invoke();
            AnyMultiplierChange?.Invoke(_multiplier);
            panel.Alive()?.PlayMultiplierAnimation();
            ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.DriftModifier, _multiplier);
        }
        StopIncrementing();
    }

    private void StopIncrementing()
    {
        if (incrementing is not { } running) return;
        incrementing = null;
        running.Stop();
        _driftUI.Alive()?.StopMultiplierWaveAnimation();
        _driftUI.Alive()?.SetMultiplierProgressbarColor(CalculatorSettings.NormalProgressbarColor, forcedReset: false);
    }

    private void ForgetMultiplier()
    {
        StopIncrementing();
        SetMultiplier(1);
        _multiplierProgress = 0;
    }

    private void DropListeners() => (OnMultiplierIncreased, OnMultiplierChanged, AnyMultiplierChange) = (null, null, null);
}
