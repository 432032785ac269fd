using Orvo.Contract;
using Orvo.Game.Base;
using static Orvo.Game.Data.Booster;

namespace Orvo.Game.Car.Performance;

/// <summary>What a car earns when it keeps its bonus until the time is over.</summary>
public enum BonusBooster
{
    None = -1,
    Silver,
    Special,
}

// What the car has picked up. One timed booster works at a time; only ice keeps its own time, whatever the car picks up after it.
public sealed partial class Tacom
{
    private Routine? boosterTimer;
    private BoosterType running = BoosterType.None;
    private double freezingEndTime;

    public bool antiOverheatBooster => running == BoosterType.AntiOverheat;
    public bool nitroCooldownBooster => running == BoosterType.NitroCooldown;
    public bool slowdownBooster => running == BoosterType.SlowdownRandom;
    public bool fistBooster => running == BoosterType.Fist;
    public bool speedUpBooster => running == BoosterType.SpeedUp;

    /// <summary>The car is held by ice.</summary>
    public bool freezingBooster { get; private set; }

    /// <summary>The bonus that the car carries, of silver or of special points.</summary>
    public BonusBooster silverBonusBooster => running switch
    {
        BoosterType.SilverBonus => BonusBooster.Silver,
        BoosterType.Special => BonusBooster.Special,
        _ => BonusBooster.None,
    };

    /// <summary>The factor by which boosters change the engine's pull.</summary>
    public float rpmCoef { get; private set; } = 1;

    public void EnableBooster(BoosterType boosterType)
    {
        switch (boosterType)
        {
            case BoosterType.SlowdownRandom: Run(Settings.slowdownTime); break;
            case BoosterType.NitroCooldown: Run(Settings.nitroCooldownTime); break;
            case BoosterType.AntiOverheat: Run(Settings.antiOverheatTime); break;
            case BoosterType.Fist: Run(Settings.fistTime); break;
            case BoosterType.SpeedUp: Run(Settings.speedUpTime); break;
            case BoosterType.SilverBonus or BoosterType.Special: Run(Settings.silverBonusTime); break;
            case BoosterType.Freezing: Freeze(Settings.freezingTime); break;
            case BoosterType.SelfFreezing: Freeze(Settings.selfFreezingTime); break;
            case BoosterType.Nitro: AddNitro(Settings.nitroBonus); break;
            case BoosterType.Nitro50: AddNitro(Settings.nitroBonus50); break;
            case BoosterType.Fuel: car.fuelTank += Settings.fuelBonus; break;
            case BoosterType.DriftPoint: drift?.DriftBoosterV1PickupHandler(); break;
            case BoosterType.DriftPointV2: drift?.DriftBoosterV2PickupHandler(); break;
        }

        // Boosters that work at once do not come here, and leave the running one alone, such as silver that is nearly earned.
        void Run(float seconds)
        {
            DisableAllBoosters();
            running = boosterType;
            boosterTimer = StartRoutine(BoosterDelayDisabler(boosterType, seconds));
            Show(seconds);
        }

        void Freeze(float seconds)
        {
            DisableAllBoosters();
            (freezingBooster, Overheat, freezingEndTime) = (true, 0, Clock.Time + seconds);
            Show(seconds);
        }

        void Show(float seconds)
        {
            if (IsMine) Current<ICarHud>.It?.ShowBooster(boosterType, seconds);
        }
    }

    /// <summary>Ends what runs by time, except ice. A reward that is not earned yet is lost.</summary>
    public void DisableAllBoosters()
    {
        boosterTimer?.Stop();
        running = BoosterType.None;
        if (IsMine) Current<ICarHud>.It?.HideBooster();
    }

    /// <param name="percentage">Of the tank.</param>
    public void AddNitroByPercentage(int percentage) => AddNitro(percentage / 100f);

    private void AddNitro(float share) => car.NoS = Math.Clamp(car.NoS + car.NosCapacity * share, 0, car.NosCapacity);

    private IEnumerator BoosterDelayDisabler(BoosterType boosterType, float time)
    {
        yield return Wait.Seconds(time);
        running = BoosterType.None;
        if (boosterType is not (BoosterType.SilverBonus or BoosterType.Special)) yield break;
        if (IsMine) RoadBonus.Take(boosterType).ByItself();
        else if (boosterType == BoosterType.SilverBonus) (car.LerpCar as IRoomCar)?.CarVFX?.EnableVFX<VFXControllers.SilverEnd>();
    }

    private void WorkBoosters()
    {
        if (freezingBooster && Clock.Time >= freezingEndTime) freezingBooster = false;
        rpmCoef = freezingBooster ? 0 : slowdownBooster ? Settings.slowdownCoef : speedUpBooster ? Settings.speedUpCoef : 1;
    }
}
