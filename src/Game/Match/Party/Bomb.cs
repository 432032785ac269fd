using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Contract.Social;
using Orvo.Engine.Physics;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Panels;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>One bomb: a touch passes it on, and who has carried it for the shortest time wins.</summary>
public sealed class Bomb : TrophyMode
{
    /// <summary>
    /// Seconds that a player takes off his own time by handing the bomb to the leader, or to anybody by the fist. A carrier who does both gains them twice.
    /// </summary>
    private const float Gain = 10;
    private const string GainText = "-00:10", DoubleGainText = "-00:20";
    /// <summary>Metres a second at which the explosion throws the last carrier into the air.</summary>
    private const float Hop = 4;
    private const float SecondsOfFire = 2;
    /// <summary>What a blast adds to the carrier's time, as bombardmentTimeAdd in the settings has it.</summary>
    private const string LossText = "+00:10";

    private BombRain rain = null!;

    /// <summary>The car of a player who dropped out with the bomb before somebody else got it.</summary>
    private LerpCar? fled;

    /// <summary>What the player's last hand-over has taken off his time.</summary>
    private float gained;

    /// <summary>Seconds that the last player who handed the bomb over may take off his own time for that.</summary>
    private float granted;

    /// <summary>How much of the fuse has burnt, 0 to 1: by the carrier's time or by that of the match, whichever is nearer its end.</summary>
    internal float Burnt => Holder is { } carrier ? Math.Clamp(Math.Max(carrier.Time / MostSeconds, gameTime / endTimerValue), 0, 1) : 0;

    protected override string Sign => "BombOnRoof";
    protected override string ChangesKey => "bombGets";
    protected override string SlowedHolder => "slowDownBomber";
    protected override bool LongestWins => false;
    protected override (string Own, string Others) Warnings => ("bombAlmostMine", "bombAlmost");

    protected override Goal? WayTo => Holder switch
    {
        { IsMine: false } other => new(other.Position, WaypointType.Bomb),
        { } => WayToLeader,
        _ => null,
    };

    public override void Init()
    {
        base.Init();
        rain = Object.Add<BombRain>(static rain => rain.Places = SpotsBelow(GetGameModeData().bombardmentSpawnsParent));
    }

    public override void StartBombardment() => rain.Begin();

    /// <summary>A blast has caught the player's car: it carries the bomb now, or carries it for longer.</summary>
    public override bool Blast(LerpCar car, Vector3 place)
    {
        if (gameState != GameState.Started || !MayAct || Holder is not null && car.UntouchableTime > 0) return false;
        if (Holder == car)
        {
            car.Time += Settings.bombardmentTimeAdd;
            ShowChange(car, LossText, Settings.offlineСolor);
            car.View.Call(To.Others, car.SyncTime, car.Time);
        }
        else View.Call(To.All, SetNewOwner, car.Owner, Client.ServerTime, true);
        car.CarVFX?.EnableVFX<BombDamage>();
        car.CarVFX?.DisableVFX<BombDamage>(SecondsOfFire);
        return true;
    }

    /// <summary>The bomb explodes on the car that carries it now.</summary>
    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        if (Holder is { } unlucky)
        {
            Bombardment.GoOff(unlucky.Position + unlucky.TriggerSize.Y * Vector3.UnitY);
            if (unlucky.IsMine) unlucky.Rigidbody.Push(Hop * Vector3.UnitY, PushMode.SpeedChange);
        }
        base.EndGame();
    }

    /// <summary>The carrier passes the bomb on by a touch. A player with the fist hands it to a car that he touches, whoever carries it.</summary>
    internal static Passed By(in Touching touch) =>
        touch is { IsOtherSafe: false } and ({ IHold: true } or { HasFist: true, OtherHolds: false }) ? Passed.Bomb : Passed.Nothing;

    private protected override void Pass(LerpCar own, LerpCar other, in Touching touch)
    {
        if (By(touch) != Passed.Bomb) return;
        GiveTo(other, SetNewOwner);
        if (!touch.HasFist) return;
        own.Tacom.DisableAllBoosters();
        var before = own.Time;
        own.Time = Math.Clamp(before - Gain, 0, MostSeconds);
        if (touch.IHold)
        {
            // The hand-over above has already set "gained" here, see Relieve.
            ShowChange(own, gained > 0 ? DoubleGainText : GainText, Settings.onlineСolor);
            gained += before - own.Time;
        }
        own.View.Call(To.Others, own.SyncTime, own.Time);
    }

    /// <summary>Somebody carries the bomb from now on.</summary>
    [Remote(SetNewOwner)]
    private void OnNewOwner(RoomPlayer newOwner, double timestamp, bool setThroughBombardment, CallInfo info) => Judges.WhenSeen(info, () =>
    {
        if (IsLate(timestamp)) return;
        // A player who gets the bomb by a blast says so himself, and so does one who confirms a hand-over. Any other hand-over is checked.
        if (!(setThroughBombardment && newOwner == info.Sender) && !CanHandOn(newOwner, timestamp, info, hasFist: true)) return;
        if (Learn(newOwner, timestamp) is not { } car) return;
        var before = Holder;
        if (before is { Owner.IsInactive: true }) (fled, before) = (before, null);
        else if (before is not null) Relieve(before, car, setThroughBombardment, info);
        Give(car);
        if (car.IsMine) Carry(car, timestamp, info);
        WatchGiver(before, car, timestamp, info);
    });

    private void Carry(LerpCar car, double timestamp, in CallInfo info)
    {
        Confirm(SetNewOwner, timestamp, info);
        TellTime(car, info.Sender);
        changes++;
        UIObject.instance?.PlayClip(Settings.getBombClip);
        UIObject.instance?.ControllingTrainingButton();
    }

    protected override void PlayOn(float passed)
    {
        HandOut(SetNewOwner, passed);
        // For a player who dropped out with the bomb it burns on, too.
        if (fled.Alive() is { Owner.IsInactive: true } gone) gone.Time += passed;
        if (Holder is not { } owner) return;
        CountFor(owner, passed);
        EndForTheLastCar();
    }

    /// <summary>While the player's connection is down the bomb burns on: nobody gets rid of it by pulling the plug.</summary>
    protected override void PlayAlone(float passed)
    {
        if (Holder is { IsMine: true } own) own.Time += passed;
    }

    protected override void Give(LerpCar car)
    {
        // A player who gets the bomb back counts as its carrier, and no longer as one who dropped out with it: his seconds must not count twice.
        if (fled == car) fled = null;
        base.Give(car);
        MatchCarSpawner.Instance?.PlayerCarTacom?.OnBombOwnerChanged(car);
        car.CarVFX?.EnableVFX<GetBomb>();
    }

    protected override void TakeBack(LerpCar car)
    {
        if (Holder is { IsMine: true } && changes > 0) changes--;
        if (car.IsMine) car.Time += gained;
        car.Favour += granted;
        (gained, granted) = (0, 0);
        base.TakeBack(car);
    }

    protected override CarUIPanel PanelOf(LerpCar car) => car.IsMine ? car.CarUI.BombCarUILocalPanel : car.CarUI.BombUIPanelRemotePlayer;
    protected override void ShowIcon(PlayerLabel label) => label.EnableBombIcon();
    protected override Medal MedalFor(float time, int changes) => Medals.ForBomb(time, changes);

    protected override void TellOfMatch(bool hasWon, PropertyTable data)
    {
        PlayfabController.UpdatePlayerStatistics("totalbombtime", WholeSeconds(SecondsIn(data)));
        Journal.Count(Feat.BombMatch);
        if (changes == 0) Journal.Count(Feat.MatchWithoutBomb);
        if (!hasWon) return;
        PlayfabController.UpdatePlayerStatistics("totalbombwins", 1);
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.ShortestBombTime, 1);
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.WinsBomb, 1);
        Journal.Count(Feat.BombWin);
    }

    private void Relieve(LerpCar before, LerpCar next, bool isBlast, in CallInfo info)
    {
        var sender = info.Sender;
        Protect(before);
        // By handing the bomb to the leader a player takes seconds off his own time, and as many by the fist. So he is believed when his time drops by that much.
        granted = isBlast ? 0 : Gain + Judges.DelayOf(info);
        if (!isBlast && sender == before.Owner && before.Tricks.Use(Booster.BoosterType.Fist, info.SentAt, Settings.fistTime, victim: 0)) granted += Gain;
        before.Favour -= granted;
        if (before.IsMine)
        {
            gained = 0;
            if (!isBlast && next == listOfCars[0])
            {
                gained = Math.Min(before.Time, Gain);
                before.Time -= gained;
                ShowChange(before, GainText, Settings.onlineСolor);
            }
            TellTime(before, sender);
            Journal.Count(Feat.PassedBomb);
        }
        // Neither a blast nor the carrier himself: a player with the fist has handed the bomb on.
        if (isBlast || sender == before.Owner || Manager.GetPlayerCar(sender) is not { } puncher) return;
        puncher.Favour -= Gain;
        puncher.CarVFX?.DisableVFX<Fist>();
        puncher.UntouchableTime = 1;
        Shine(puncher);
        ShowChange(puncher, GainText, Settings.onlineСolor);
    }

    /// <summary>Shows beside a player's name what was added to his time or taken off it.</summary>
    private static void ShowChange(LerpCar car, string text, Color color)
    {
        if (car.Owner is { } owner && UIObject.instance is { } hud && hud.playerLabels.GetValueOrDefault(owner.Number) is { } label) hud.AnimationBonus.StartAnimationBonus(text, color, label);
    }
}
