using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society.Clans;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Cars;

// Pickups that the car drives through. Its owner announces them, and all clients show their effect; what they bring goes to the owner alone.
public sealed partial class LerpCar
{
    /// <summary>Seconds for which a filled tank glows.</summary>
    private const float NitroSeconds = 2;

    private static OrvoSettings Settings => OrvoSettings.Instance;
    private static GameMode Mode => GameManager.Instance!.currentGameMode;

    /// <summary>What the car can do to others at the moment.</summary>
    public Tricks Tricks { get; } = new();

    /// <summary>The place on the map and the kind of the pickup that the player took.</summary>
    public event Action<int, BoosterType>? OnCollectBooster;

    /// <param name="spawnPos">The pickup's place on the map; below 0 it has none.</param>
    public void OnLocalPlayerPickUpBooster(int spawnPos, BoosterType type, int boosterInfo)
    {
        if (type is not (BoosterType.DriftPoint or BoosterType.DriftPointV2)) ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.CollectedBoosters, 1);
        OnCollectBooster?.Invoke(spawnPos, type);
        View.Call(To.All, PickUpBooster, spawnPos, type, boosterInfo);
    }

    /// <summary>The same for every car of a race against bots, where nobody else has to know.</summary>
    public void PickUpBoosterBoot(int spawnPos, BoosterType type)
    {
        if (!IsInitialized || GameManager.Instance is null) return;
        if (type is BoosterType.NitroCooldown or BoosterType.Nitro or BoosterType.Nitro50 or BoosterType.SpeedUp or BoosterType.SelfFreezing)
        {
            ShowBooster(type);
            Tacom.EnableBooster(type);
            if (IsMine) Play(ClipOf(type));
        }
        Mode.DestroyBooster(spawnPos, IsMine ? RoomClient.Current.LocalPlayer : null);
    }

    /// <param name="boosterInfo">Part of the call that all games exchange; nothing depends on it.</param>
    [Remote(From = Caller.Owner)]
    private void PickUpBooster(int spawnPos, BoosterType type, int boosterInfo, CallInfo info) => WhenSeen(info, () =>
    {
        if (Tricks.Concerns(type))
        {
            if (!Mode.CanHaveTaken(this, spawnPos, type, info)) return;
            Tricks.Take(type, info.SentAt);
        }
        // A pickup that the mode takes for itself has no other effect.
        if (IsInitialized && !Mode.TakePickup(this, type)) WorkBooster(type);
        // The pickup is gone also when the car is still being built and has no use for it.
        if (spawnPos >= 0) Mode.DestroyBooster(spawnPos, info.Sender, info.SentAt);
    });

    private void WorkBooster(BoosterType type)
    {
        ShowBooster(type);
        if (IsMine) TakeBooster(type);
        // All clients know who carries a bonus: whoever touches his car takes it over.
        else if (type is BoosterType.SilverBonus or BoosterType.Special) Tacom.EnableBooster(type);
        // Bombs will fall on everybody.
        else if (type == BoosterType.Bombardment) Play(ClipOf(type));
    }

    // What happens to the car on every client.
    private void ShowBooster(BoosterType type)
    {
        switch (type)
        {
            case BoosterType.Untouchable:
                Tacom.DisableAllBoosters();
                UntouchableTime = Settings.untouchableTime;
                Light<Shield>(Settings.untouchableTime);
                break;
            case BoosterType.NitroCooldown: Light<NitroCooldown>(Settings.nitroCooldownTime); break;
            case BoosterType.Nitro: Light<Nitro>(NitroSeconds); break;
            case BoosterType.Nitro50: Light<Nitro50>(NitroSeconds); break;
            case BoosterType.SpeedUp:
                // This effect replaces all that are running.
                CarVFX?.DisableAllVFX();
                Light<Nitro>(Settings.speedUpTime);
                break;
            case BoosterType.Fist: Light<Fist>(Settings.fistTime); break;
            case BoosterType.SelfFreezing: Light<Freeze>(Settings.selfFreezingTime); break;
            case BoosterType.SilverBonus: Light<SilverDuration>(Settings.silverBonusTime); break;
            case BoosterType.Special: Light<SpDuration>(Settings.silverBonusTime); break;
        }
    }

    private void TakeBooster(BoosterType type)
    {
        ConfirmPickup(type);
        switch (type)
        {
            case BoosterType.Untouchable: UIObject.instance?.ShowBoosterOnCar(type, Settings.untouchableTime); break;
            case BoosterType.Bombardment: Mode.StartBombardment(); break;
            case BoosterType.SlowdownRandom: SlowDownOthers(); break;
            case BoosterType.Freezing: FreezeTarget(); break;
            default:
                Tacom.EnableBooster(type);
                if (type == BoosterType.SelfFreezing) Notify("brownBall_freezingY", Settings.selfFreezingTime);
                break;
        }
    }

    /// <summary>The player hears what he has taken, and it counts for his tasks.</summary>
    internal static void ConfirmPickup(BoosterType type)
    {
        Play(ClipOf(type));
        Count(type);
    }

    private static string ClipOf(BoosterType type) => type switch
    {
        BoosterType.Untouchable => Settings.getUntouchableBoosterClip,
        BoosterType.Bombardment => Settings.getBombardmentBoosterClip,
        BoosterType.NitroCooldown => Settings.getNitroCooldownBoosterClip,
        BoosterType.Nitro => Settings.getNitroX2BoosterClip,
        BoosterType.Nitro50 or BoosterType.SpeedUp => Settings.getNitroBoosterClip,
        BoosterType.Fist => Draw.Chance(0.5f) ? Settings.tookFist : Settings.tookFist2,
        BoosterType.SelfFreezing => Settings.badDriftClip,
        BoosterType.SilverBonus or BoosterType.Special or BoosterType.SlowdownRandom or BoosterType.SlowdownKing => Settings.goodDriftClip,
        _ => "",
    };

    private static void Count(BoosterType type)
    {
        Feat? feat = type switch
        {
            BoosterType.Bombardment => Feat.BombardmentPickup,
            BoosterType.Untouchable => Feat.UntouchablePickup,
            BoosterType.Nitro or BoosterType.Nitro50 or BoosterType.NitroCooldown => Feat.NitroPickup,
            BoosterType.SlowdownRandom or BoosterType.SlowdownKing => Feat.SlowdownPickup,
            BoosterType.Fist => Feat.FistPickup,
            BoosterType.Freezing => Feat.FreezingPickup,
            _ => null,
        };
        if (feat is { } known) Journal.Count(known);
    }

    private static void Play(string clip)
    {
        if (clip.Length > 0) UIObject.instance?.PlayQueued(clip);
    }

    private static void Notify(string key, float seconds = 3) =>
        UIObject.instance?.NotificationPanel.ShowNotification(LocalizationService.Instance.GetTextByKey(key), seconds);

    /// <summary>Shows an effect on the car for some seconds.</summary>
    private void Light<T>(float seconds) where T : VFXController
    {
        CarVFX?.EnableVFX<T>();
        CarVFX?.DisableVFX<T>(seconds);
    }
}
