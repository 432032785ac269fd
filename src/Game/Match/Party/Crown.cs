using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Contract.Social;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Panels;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>One crown: the first player to drive into it wears it, a player who rams the wearer takes it, and the one who has worn it longest wins.</summary>
public sealed partial class Crown : TrophyMode
{
    /// <summary>On other clients a player's wait for the crown may seem to last this many seconds longer than on his own.</summary>
    private const float WaitsApart = 2;

    protected override string Sign => "CrownOnRoof";
    protected override string ChangesKey => "crownLoses";
    protected override bool LongestWins => true;
    protected override (string Own, string Others) Warnings => ("crownAlmostWon", "crownAlmostLost");

    protected override Goal? WayTo => Holder switch
    {
        { IsMine: false } other => new(other.Position, WaypointType.Crown),
        null when crown is { Active: true } => new(crown.Transform.Position, WaypointType.Crown),
        _ => null,
    };

    public override void StartGame()
    {
        base.StartGame();
        if (Holder is null) infoGameMode.TellCrownIsFree();
    }

    public override LerpCar? Rival => Holder is { IsMine: false } king ? king : base.Rival;

    public override RespawnLogic RespawnOf(Tarvo_CarControllerV3 car) => new CrownRespawn(car);

    protected override string? RefusalOf(RespawnSystem help) => Holder is { IsMine: true } ? "crownNoHelp" : base.RefusalOf(help);

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        TakeFromHolder();
        crown?.Active = false;
        base.EndGame();
    }

    /// <summary>A player who touches the wearer takes the crown, unless he has just lost it himself.</summary>
    internal static Passed By(in Touching touch) =>
        touch is { OtherHolds: true, IsOtherSafe: false, WaitsForCrown: false } ? Passed.Crown : Passed.Nothing;

    private protected override void Pass(LerpCar own, LerpCar other, in Touching touch)
    {
        if (By(touch) == Passed.Crown) GiveTo(own, SetNewOwner);
    }

    protected override Action<LerpCar>? TrickOf(Booster.BoosterType kind) => kind switch
    {
        Booster.BoosterType.CrownSteal => Steal,
        Booster.BoosterType.CrownDrop => _ => KnockOff(),
        _ => base.TrickOf(kind),
    };

    /// <summary>Somebody wears the crown from now on.</summary>
    /// <param name="isStealed">A pickup took it from afar.</param>
    [Remote(SetNewOwner)]
    private void OnNewOwner(RoomPlayer newOwner, double timestamp, bool isStealed, CallInfo info) => Judges.WhenSeen(info, () =>
    {
        // Nobody gives the crown to another player: each new wearer says so himself.
        if (newOwner != info.Sender || IsLate(timestamp)) return;
        // This client is still building the new wearer's car. Once it is there, the client asks who has the crown.
        if (Manager.GetPlayerCar(newOwner) is null) return;
        if (!CanTake(isStealed, info))
        {
            if (Holder is { IsMine: true }) Refuse(timestamp, info);
            else if (Holder is null && IsMaster) Client.Answer(newOwner, nameof(SpawnCrown), () => ShowCrownTo(newOwner));
            return;
        }
        if (Learn(newOwner, timestamp) is not { } car) return;
        var loser = Holder;
        if (loser is not null) Rob(loser, car, isStealed);
        // The new wearer has had the crown for as long as his call was on its way. A smaller favour lets this client believe him that time.
        car.Favour -= Judges.DelayOf(info);
        Give(car);
        if (car.IsMine) Journal.Count(Feat.TakenCrown);
        if (!isStealed) WatchTaker(car, loser, timestamp, info);
    });

    /// <summary>
    /// A wearer of the crown is never put back on the road. So if the taker's car leaps away at once, it can't have been near the crown: he loses it,
    /// and has to wait like everybody who has lost it.
    /// </summary>
    private void WatchTaker(LerpCar taker, LerpCar? loser, double timestamp, in CallInfo info)
    {
        var at = Judges.Moment(info);
        var place = loser?.Trail.PlaceAt(at) ?? crown?.Transform.Position ?? taker.Position;
        Judges.Meetings.UndoIfItLeaps(taker, place, at, () =>
        {
            if (Holder != taker || lastTime != timestamp) return;
            taker.TimeWaitCrown = SafeSeconds;
            if (loser.Alive() is { } robbed) TakeBack(robbed);
            else LieDown(place, timestamp);
        });
    }

    protected override void TakeBack(LerpCar car)
    {
        if (car.IsMine && changes > 0) changes--;
        base.TakeBack(car);
    }

    // Whether the sender can have taken the crown: off another car or off the road, and not while he has to wait for it; or from afar by a pickup.
    private bool CanTake(bool isStealed, in CallInfo info)
    {
        if (info.Sender.IsLocal || Judges.IsBlind) return true;
        if (isStealed) return Judges.MayUse(Booster.BoosterType.CrownSteal, info);
        var thief = Manager.GetPlayerCar(info.Sender);
        return Judges.Believe(thief?.TimeWaitCrown < WaitsApart, "need not wait", info)
            && Judges.Believe(Judges.WereNear(thief, Holder, info) || Judges.WereNear(thief, FormerHolder, info)
                || IsWithinReach && Judges.WasNear(thief, crown!.Transform.Position, info), "was near the crown", info);
    }

    protected override void PlayOn(float passed)
    {
        if (Holder is not { } owner)
        {
            LookAfterCrown(passed);
            return;
        }
        timeWithoutOwner = 0;
        CountFor(owner, passed);
    }

    protected override void Give(LerpCar car)
    {
        base.Give(car);
        if (crown is { Active: true }) withinReachUntil = Clock.RealTime + SecondsToHear;
        crown?.Active = false;
        MatchCarSpawner.Instance?.PlayerCarTacom?.OnCrownOwnerChanged(car);
        car.CarVFX?.EnableVFX<GetCrown>();
        if (car.IsMine) UIObject.instance?.PlayClip(Settings.getCrownClip);
    }

    protected override CarUIPanel PanelOf(LerpCar car) => car.IsMine ? car.CarUI.CrownUIPanelLocalPlayer : car.CarUI.CrownUIPanelRemotePlayer;
    protected override void ShowIcon(PlayerLabel label) => label.EnableCrownIcon();
    protected override Medal MedalFor(float time, int changes) => Medals.ForCrown(time, changes);

    protected override void TellOfMatch(bool hasWon, PropertyTable data)
    {
        var time = SecondsIn(data);
        var seconds = WholeSeconds(time);
        PlayfabController.UpdatePlayerStatistics("totalcrowntime", seconds);
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.CrownTime, seconds);
        Journal.Count(Feat.CrownMatch);
        Journal.Count(Feat.CrownMinute, time / 60);
        if (!hasWon) return;
        // The winner looks at his results with the crown on.
        if (time > 0 && localPlayerCar.Alive() is { } car) HangSign(car);
        PlayfabController.UpdatePlayerStatistics("totalcrownwins", 1);
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.WinsCrown, 1);
        Journal.Count(Feat.CrownWin);
    }

    private void Steal(LerpCar thief)
    {
        if (Holder is { UntouchableTime: > 0 }) Notify("untouchable", 3);
        else View.Call(To.All, SetNewOwner, thief.Owner, Client.ServerTime, true);
    }

    // The crown lies for everybody where this player has seen it fall.
    private void KnockOff()
    {
        if (Holder is { UntouchableTime: > 0 }) Notify("untouchable", 3);
        else if (Holder is { } owner) View.Call(To.All, RemoveOwner, Landing.Below(owner.Position), Client.ServerTime);
    }

    // The last wearer has to do without the crown for some seconds, and tells the others how long he has worn it.
    private void Lose(LerpCar loser, RoomPlayer by)
    {
        loser.TimeWaitCrown = SafeSeconds;
        if (!loser.IsMine) return;
        TellTime(loser, by);
        changes++;
    }

    // The robbed player sees a shield over the thief for as long as he has to wait.
    private void Rob(LerpCar loser, LerpCar thief, bool isStealed)
    {
        Lose(loser, thief.Owner!);
        if (!loser.IsMine) return;
        UIObject.instance?.PlayClip(isStealed ? Settings.looseCrownBoosterClip : Settings.looseCrownClip);
        thief.CarVFX?.EnableVFX<Shield>();
        thief.CarVFX?.DisableVFX<Shield>(SafeSeconds);
        if (isStealed) Notify("newCrownOwnerStealed", 3, PlayerLabel.NameOf(thief));
    }
}
