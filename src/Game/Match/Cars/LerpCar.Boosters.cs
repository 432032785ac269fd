using Orvo.Game.Account;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Cars;

// What the car drove through. Its owner announces it, and everybody sees what it does.
public sealed partial class LerpCar
{
    /// <summary>Filling the tank is done at once; it glows a little longer.</summary>
    private const float NitroSeconds = 2;

    private static OrvoSettings Settings => OrvoSettings.Instance;

    /// <summary>The slot and kind of what the player took.</summary>
    public event Action<int, BoosterType>? OnCollectBooster;

    public void OnLocalPlayerPickUpBooster(int spawnPos, BoosterType type)
    {
        OnCollectBooster?.Invoke(spawnPos, type);
        View.Call(To.All, PickUpBooster, spawnPos, type);
    }

    [Remote(From = Caller.Owner)]
    private void PickUpBooster(int spawnPos, BoosterType type, CallInfo info)
    {
        if (!IsInitialized || GameManager.Instance is not { } game) return;
        ShowBooster(type);
        if (type == BoosterType.Untouchable) UntouchableTime = Settings.untouchableTime;
        if (IsMine) TakeBooster(type);
        game.currentGameMode.DestroyBooster(spawnPos, info.Sender);
    }

    [Remote]
    private void SlowdownBooster()
    {
        Tacom.EnableBooster(BoosterType.SlowdownRandom);
        Light<Slowdown>(Settings.slowdownTime);
    }

    [Remote]
    private void FreezingBooster()
    {
        Tacom.EnableBooster(BoosterType.Freezing);
        Light<Freeze>(Settings.freezingTime);
    }

    private void ShowBooster(BoosterType type)
    {
        switch (type)
        {
            case BoosterType.Untouchable: Light<Shield>(Settings.untouchableTime); break;
            case BoosterType.NitroCooldown: Light<NitroCooldown>(Settings.nitroCooldownTime); break;
            case BoosterType.Nitro: Light<Nitro>(NitroSeconds); break;
            case BoosterType.Nitro50: Light<Nitro50>(NitroSeconds); break;
            case BoosterType.SpeedUp: Light<Nitro>(Settings.speedUpTime); break;
            case BoosterType.Fist: Light<Fist>(Settings.fistTime); break;
            case BoosterType.SilverBonus: Light<SilverDuration>(Settings.silverBonusTime); break;
            case BoosterType.Special: Light<SpDuration>(Settings.silverBonusTime); break;
        }
    }

    private void TakeBooster(BoosterType type)
    {
        switch (type)
        {
            case BoosterType.SlowdownRandom:
                foreach (var other in Others()) other.View.Call(To.All, other.SlowdownBooster);
                Count("task_44");
                break;
            case BoosterType.Freezing:
                if (Others().FirstOrDefault() is { UntouchableTime: <= 0 } target) target.View.Call(To.All, target.FreezingBooster);
                Count("task_75");
                break;
            default:
                Tacom.EnableBooster(type);
                if (type is BoosterType.Nitro or BoosterType.Nitro50 or BoosterType.NitroCooldown) Count("task_43", "task_68", "task_71");
                else if (type == BoosterType.Untouchable) Count("task_8");
                else if (type == BoosterType.Fist) Count("task_74");
                break;
        }

        static void Count(params ReadOnlySpan<string> tasks) => PlayfabController.instance?.SetTaskProgress(1, false, tasks);
    }

    /// <summary>Those who still race against this car.</summary>
    private IEnumerable<LerpCar> Others()
    {
        var mode = GameManager.Instance!.currentGameMode;
        return mode.listOfCars.Where(car => car != this && !car.IsDestroyed && car.Owner is { } owner && mode.EndPlayers.All(row => row.player != owner));
    }

    private void Light<T>(float seconds) where T : VFXController
    {
        CarVFX?.EnableVFX<T>();
        CarVFX?.DisableVFX<T>(seconds);
    }
}
