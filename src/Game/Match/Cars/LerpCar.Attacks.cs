using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Cars;

// What pickups do to other cars. The client of the player who took one tells all others, and each of them shows it.
public sealed partial class LerpCar
{
    /// <summary>A perk keeps the car safe for some seconds after it took the crown.</summary>
    [Remote(From = Caller.Owner)]
    private void CrownGuardPerk(int value, CallInfo info)
    {
        SyncTimeWaitCrownOrBomb(value, info);
        // A player can get the crown by a pickup while he still has to wait for it. Then his shield is shown for that time as well.
        var safe = UntouchableTime + TimeWaitCrown;
        Light<Shield>(safe);
        if (IsMine) UIObject.instance?.ShowBoosterOnCar(BoosterType.Untouchable, safe);
    }

    /// <param name="yourMistake">Part of the call that all games exchange; nothing depends on it.</param>
    [Remote]
    private void SlowdownBooster(bool yourMistake, CallInfo info) => WhenSeen(info, () =>
    {
        if (!IsInitialized || !info.FromOwner && !Mode.Judges.MayUse(BoosterType.SlowdownRandom, info, this)) return;
        if (IsMine)
        {
            Notify("slowDownMe");
            Play(Settings.badDriftClip);
        }
        Tacom.EnableBooster(BoosterType.SlowdownRandom);
        Light<Slowdown>(Settings.slowdownTime);
    });

    [Remote]
    private void FreezingBooster(CallInfo info) => WhenSeen(info, () =>
    {
        if (!IsInitialized || !info.FromOwner && !Mode.Judges.MayUse(BoosterType.Freezing, info, this)) return;
        if (IsMine) Notify("freezingY", Settings.freezingTime);
        Tacom.EnableBooster(BoosterType.Freezing);
        Light<Freeze>(Settings.freezingTime);
    });

    /// <summary>A player who hits a car that carries a bonus earns its reward at once, and the other one loses it. The call goes to the thief's car.</summary>
    [Remote(From = Caller.Owner)]
    internal void SilverBoosterStealed(RoomPlayer from, RoomPlayer to, BoosterType type, CallInfo info) => WhenSeen(info, () =>
    {
        if (GameManager.Instance is not { } game || game.GetPlayerCar(from) is not { } victim || to != Owner || !Mode.Judges.Met(this, victim, info)) return;
        victim.CarVFX?.DisableAllVFX();
        victim.Tacom.DisableAllBoosters();
        if (type == BoosterType.SilverBonus) victim.CarVFX?.EnableVFX<SilverSteal>();
        else victim.CarVFX?.EnableVFX<SpSteal>();
        if (IsMine) RoadBonus.Take(type).ByItself();
        else if (type == BoosterType.SilverBonus) CarVFX?.EnableVFX<SilverEnd>();
    });

    internal void SlowDownOthers()
    {
        Notify("slowDownOthers");
        foreach (var other in Mode.listOfCars)
            if (other != this && other is { IsDestroyed: false, UntouchableTime: <= 0 }) other.SlowDown();
    }

    /// <summary>Slows the car down, on all clients. For another player's car they ask whether this player has just taken a pickup that does so.</summary>
    internal void SlowDown() => View.Call(To.All, SlowdownBooster, false);

    private static void FreezeTarget()
    {
        var target = Mode.Rival;
        if (target is null)
        {
            Notify("freezingNobody");
            return;
        }
        if (target.UntouchableTime > 0)
        {
            Notify("untouchable");
            return;
        }
        target.View.Call(To.All, target.FreezingBooster);
        var text = LocalizationService.Instance.GetTextByKey("freezingNY");
        UIObject.instance?.NotificationPanel.ShowNotification(string.Format(text, PlayerLabel.NameOf(target)), 3);
    }
}
