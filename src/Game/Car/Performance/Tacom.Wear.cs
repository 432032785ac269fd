using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Audio;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online.Rooms;

namespace Orvo.Game.Car.Performance;

// What driving does to the car, step by step, and what of it is kept after the match.
public sealed partial class Tacom
{
    private const float Hot = 100;

    /// <summary>The game's kilometre is a little longer than a real one.</summary>
    private const float MetresPerKilometre = 1125;
    /// <summary>Metres that use up all oil, or a set of tyres, at a coefficient of 1.</summary>
    private const float MetresPerService = 112_500;

    private static readonly SoundParameter Percent = SoundParameter.Named("Percent");

    private SoundEmitter? steam;
    /// <summary>The overheated engine is cool again: the next step ends <see cref="isOverheated"/>.</summary>
    private bool serverCallback;
    private bool hasEnded;
    private bool hasJumped;
    /// <summary>Seconds of burnt nitro that the clan's contest has not counted yet.</summary>
    private float nosTime;
    private float nitroUsed;
    /// <summary>How quickly oil and tyres wear, compared with a player who has no VIP time.</summary>
    private float serviceCoef = 1;

    /// <summary>0 to 100; at 100 a card wears, and the heat begins anew at 0.</summary>
    public float Overheat { get; set; }
    /// <summary>The engine was too hot, and what that costs is still being settled. Meanwhile it gathers no new heat.</summary>
    public bool isOverheated { get; private set; }

    /// <summary>The distance of this match, in the game's kilometres.</summary>
    public float TotalKm { get; private set; }

    /// <summary>Seconds in the air.</summary>
    public float TotalFly { get; private set; }
    /// <summary><see cref="TotalKm"/> in tenths, as the statistics count it.</summary>
    public int TotalDistance => (int)(TotalKm * 10);

    private bool IsGrounded => car.RearLeftWheelCollider.IsGrounded;

    protected override void OnPhysicsStep()
    {
        if (!_isInitialized || car.LerpCar is { HasView: true, IsMine: false }) return;
        var (time, speed) = (Clock.PhysicsStep, car.RigidBody.Velocity.Length());
        if (drift is { IsDrifting: true })
        {
            car.NoS = Math.Min(car.NoS + car.NoSConsumption * 0.125f * time, car.NosCapacity);
            WearTyres(Settings.tiresReduceCoefInDrift * MathF.Abs(drift.Angle) * speed * time);
        }
        if (Match is not null)
        {
            WorkPerks(time);
            if (IsGrounded && car.canControl) Roll(speed * time);
            else if (!IsGrounded && car.Speed > 10) Fly(time);
            if (nitroCooldownBooster) AddNitro(Settings.nitroCooldownSpeed * time);
            CountNitro(time);
            if (car.LerpCar is { HasView: true }) Heat(time);
        }
        WorkBoosters();
    }

    /// <summary>The match is over, or the player leaves it. Saves, only once, what the drive has worn off and earned.</summary>
    public void OnEndGame()
    {
        if (!IsMine || hasEnded) return;
        hasEnded = true;
        if (carID.Length > 0 && RoomClient.Current.Room is not null && !isLent)
            PlayfabController.instance?.StartSaveOilAndTiresEn(carID, oilLevel, tiresCondition, TotalKm).ByItself();
        UpdateTasksProgress();
        Match?.EndDrive();
        PlayfabController.UpdatePlayerStatistics("totaldistance", TotalDistance);
    }

    /// <summary>Counts the drive towards the player's tasks.</summary>
    private void UpdateTasksProgress()
    {
        Journal.Count(Feat.Nitro, nitroUsed);
        if (GameRun.AgainstBots) return;
        Journal.Count(Feat.Kilometre, TotalKm);
        var map = (Maps)(RoomClient.Current.Room?.Properties.Get("map", (int)Maps.Unknown) ?? (int)Maps.Unknown);
        Feat? kilometre = map switch
        {
            Maps.Desert => Feat.DesertKilometre,
            Maps.Stadium => Feat.StadiumKilometre,
            Maps.Colosseum or Maps.Colosseum_Winter => Feat.ColosseumKilometre,
            Maps.WinterLake => Feat.WinterLakeKilometre,
            Maps.Junk => Feat.JunkKilometre,
            Maps.Gymkhana or Maps.GymkhanaArena => Feat.GymkhanaKilometre,
            _ => null,
        };
        if (kilometre is { } there) Journal.Count(there, TotalKm);
        Journal.Count(Feat.AirSecond, TotalFly);
        if (Match?.AirSecond is { } second) Journal.Count(second, TotalFly);
    }

    private void WearTyres(float metres) => tiresCondition = Math.Clamp(tiresCondition - serviceCoef * metres / MetresPerService, 0, 1);

    /// <summary>Wet roads spare the tyres.</summary>
    private void Roll(float metres)
    {
        oilLevel = Math.Clamp(oilLevel - serviceCoef * Settings.oilReduceCoef * metres / MetresPerService, 0, 1);
        WearTyres(Settings.tiresReduceCoef * metres * (1 - car.RearLeftWheelCollider.CurrentWetAmount));
        TotalKm += metres / MetresPerKilometre;
        hasJumped = false;
    }

    private void Fly(float time)
    {
        TotalFly += time;
        if (hasJumped) return;
        hasJumped = true;
        EnablePerk(DetailPerk.JumpCooldownBoost);
    }

    private void CountNitro(float time)
    {
        if (car._boostInput > 1)
        {
            nosTime += time;
            nitroUsed += car.NoSConsumption * time;
        }
        else if ((int)nosTime is > 0 and var seconds)
        {
            // Nitro stops at each change of gear: the rest of a second counts the next time.
            if (IsMine) ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.SpentNitro, seconds);
            nosTime -= seconds;
        }
    }

    private void Heat(float time)
    {
        if (isOverheated)
        {
            if (serverCallback) ResetCallback();
            return;
        }
        if (GameRun.AgainstBots) return;
        if (Overheat >= Hot)
        {
            BreakDown().ByItself();
            return;
        }
        if (car.gasInput <= 0)
        {
            Overheat = Math.Max(0, Overheat - time * Settings.coolingCoef);
        }
        else if (!antiOverheatBooster && car.engineRunning)
        {
            var resistance = overheatCoef > 0 && accelerationCoef > 0 ? overheatCoef / accelerationCoef : 1;
            Overheat += Settings.overheatCurve.Evaluate(resistance) * time * car.gasInput * Settings.overheatCoef;
        }
        Hiss();
    }

    /// <summary>An engine that gets too hot is heard before it fails.</summary>
    private void Hiss()
    {
        const float Warning = 0.9f;
        var percent = Overheat / Hot;
        if (percent < Warning)
        {
            steam?.Stop();
            return;
        }
        steam ??= Object.Add<SoundEmitter>(emitter => emitter.Event = Settings.CarOverheatEventReference);
        steam.Set(Percent, percent);
        if (!steam.IsPlaying) steam.Play();
    }

    /// <summary>The engine was too hot: one card wears, which the server chooses. The oil that the drive has used is saved before.</summary>
    private async Task BreakDown()
    {
        const float LongestWait = 5;
        isOverheated = true;
        After(LongestWait, ResetCallback);
        EnablePerk(DetailPerk.OverheatSilverBoost);
        if (isLent)
        {
            // A lent car costs the player neither oil nor cards.
            CoolDown();
            return;
        }
        var (park, id, oil) = (CarPark.Now, carID, oilLevel);
        var (oilSaved, problem) = await ServerApi.Cars.ReduceOil(id, oil);
        if (!oilSaved)
        {
            Log.Warn("overheat error: " + problem);
            ResetCallback();
            return;
        }
        var owned = park.Cars.GetValueOrDefault(id);
        if (owned is not null) owned.oil = oil;
        var (cardWorn, _, item) = await ServerApi.Cars.ReduceDetailCondition(id);
        var worn = cardWorn ? item.GetItemSettings() : null;
        if (worn is not null && owned is not null) owned.carInstalledCards[worn.itemID] = worn;
        if (IsDestroyed) return;

        CoolDown();
        if (worn is null)
        {
            Log.Warn("overheat callback error");
            ResetCallback();
        }
        else if (worn.condition == 0)
        {
            CalculateANOM();
            SetTANOM(resetNitro: false);
        }
    }

    private void CoolDown()
    {
        // If the server's answer comes so late that isOverheated has ended without it, it must not end the next time.
        (Overheat, serverCallback) = (0, isOverheated);
        steam?.Stop();
        Sound.Play(Settings.CarOverheatDamageEventReference, Object);
        Current<ICarHud>.It?.ShowOverheat();
    }

    private void ResetCallback()
    {
        if (isOverheated) Overheat = 0;
        isOverheated = serverCallback = false;
    }
}
