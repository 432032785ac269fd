using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Contract.Social;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>One bomb: a touch passes it on, and who has carried it for the shortest time wins.</summary>
public sealed partial class Bomb : PartyMode
{
    private const string TimeKey = "time", GetsKey = "bombGets";
    private const float MostSeconds = 120;
    /// <summary>The others see it out if the carrier's own client does not.</summary>
    private const float Patience = 10;
    /// <summary>What handing it to the leader takes off one's own time.</summary>
    private const float Gain = 10;
    private const string GainText = "-00:10";

    private LerpCar? bombOwner;
    private byte bombGets;

    public override LerpCar? Holder => bombOwner.Alive();
    protected override string Sign => "BombOnRoof";

    protected override Goal? WayTo => Holder switch
    {
        { IsMine: false } other => new(other.Position, WaypointType.Bomb),
        { } => WayToLeader,
        _ => null,
    };

    public override void StartGame()
    {
        base.StartGame();
        localPlayerCar.Alive()?.CarUI.BombCarUILocalPanel.SetActive(false);
    }

    /// <summary>Somebody carries the bomb from now on.</summary>
    [Remote(SetNewOwner)]
    private void OnNewOwner(RoomPlayer newOwner, double timestamp, bool setThroughBombardment, CallInfo info)
    {
        if (gameState == GameState.Ended || IsLate(timestamp) || GameManager.Instance!.GetPlayerCar(newOwner) is not { } car) return;
        lastTime = timestamp;
        if (car == Holder) return;
        if (Holder is { } before) Relieve(before, car, setThroughBombardment, info.Sender);
        Carry(car);
        if (!car.IsMine) return;
        bombGets++;
        UIObject.instance?.PlayClip(Settings.getBombClip);
        UIObject.instance?.ControllingTrainingButton();
    }

    protected override void PlayOn(float passed)
    {
        HandOut(SetNewOwner, passed);
        if (Holder is not { } owner) return;
        owner.Time += passed;
        if (owner.Time >= MostSeconds + (owner.IsMine ? 0 : Patience)) CallEnd();
        EndForTheLastCar();
    }

    protected override void Show(LerpCar car, PlayerLabel label)
    {
        if (car == Holder) label.EnableBombIcon();
        else label.DisableIcon();
        label.TimeGame = UIObject.CachedNiceTime((int)car.Time);
        if (car == Holder && car.IsMine) car.CarUI.BombCarUILocalPanel.UpdatePanel(car.Time / MostSeconds);
    }

    protected override string Standing(LerpCar car) => $"{PlayerLabel.NameOf(car)} {(int)car.Time}";

    protected override void SortPlayersList() => listOfCars.Sort(static (a, b) =>
        a.Time.CompareTo(b.Time) is var order and not 0 ? order : NumberOf(a).CompareTo(NumberOf(b)));

    protected override void SortEndPlayersList(List<EndPlayer> rows) => rows.Sort(static (a, b) =>
        a.endData.Get<float>(TimeKey).CompareTo(b.endData.Get<float>(TimeKey)) is var order and not 0 ? order : a.player.Number.CompareTo(b.player.Number));

    protected override int GetMedalFromData(PropertyTable data) =>
        data.TryGet<float>(TimeKey, out var time) && data.TryGet<byte>(GetsKey, out var gets) ? Medals.ForBomb(time, gets) : Medals.None;

    protected override PropertyTable ReachedBy(LerpCar car) =>
        car.IsMine ? new() { [TimeKey] = car.Time, [GetsKey] = bombGets } : new() { [TimeKey] = car.Time };

    protected override (float Value, float Count) Outcome(PropertyTable data) => (data.Get<float>(TimeKey), bombGets);

    protected override void TellOfMatch(bool hasWon, PropertyTable data)
    {
        PlayfabController.UpdatePlayerStatistics("totalbombtime", WholeSeconds(data.Get<float>(TimeKey)));
        Count(1, "task_16", "task_97");
        if (bombGets == 0) Count(1, "task_38");
        if (!hasWon) return;
        PlayfabController.UpdatePlayerStatistics("totalbombwins", 1);
        Current<IMatchVersus>.It?.AddPoints(ClanVersusTask.ShortestBombTime, 1);
        Current<IMatchVersus>.It?.AddPoints(ClanVersusTask.WinsBomb, 1);
        Count(1, "task_34");
    }

    protected override void Answer(RoomPlayer asking)
    {
        if (Holder is { Owner: { } owner }) View.Call(asking, SyncDataAfterReconnectResponse, owner, lastTime);
    }

    [Remote]
    private void SyncDataAfterReconnectResponse(RoomPlayer currentBombOwner, double timestamp)
    {
        if (gameState == GameState.Ended || IsLate(timestamp) || GameManager.Instance!.GetPlayerCar(currentBombOwner) is not { } car) return;
        lastTime = timestamp;
        if (car != Holder) Carry(car);
    }

    // Who is rid of it is safe for a while, and cannot get it straight back.
    private void Relieve(LerpCar before, LerpCar next, bool isBlast, RoomPlayer sender)
    {
        before.Tacom.DisableAllBoosters();
        before.UntouchableTime = SafeSeconds;
        if (before.IsMine)
        {
            if (!isBlast && next == listOfCars[0])
            {
                before.Time = Math.Clamp(before.Time - Gain, 0, MostSeconds);
                Bonus(before, GainText, Settings.onlineСolor);
            }
            before.View.Call(To.Others, before.SyncTime, before.Time);
            Count(1, "task_2");
            before.Tacom.EnablePerk(DetailPerk.BombLooseGuard);
            UIObject.instance?.ShowBoosterOnCar(Booster.BoosterType.Untouchable, before.UntouchableTime);
        }
        if (!isBlast && sender != before.Owner && GameManager.Instance!.GetPlayerCar(sender) is { } puncher)
        {
            puncher.CarVFX?.DisableVFX<Fist>();
            puncher.UntouchableTime = 1;
            Flash(puncher);
            Bonus(puncher, GainText, Settings.onlineСolor);
        }
        Flash(before);
    }

    private void Carry(LerpCar car)
    {
        if (Holder is { } before) ShowPanel(before, false);
        bombOwner = car;
        MatchCarSpawner.Instance?.PlayerCarTacom?.OnBombOwnerChanged(car);
        car.CarVFX?.EnableVFX<GetBomb>();
        infoGameMode.GameModeTutorialMessage(car.IsMine);
        ShowPanel(car, true);
    }

    private static void Bonus(LerpCar car, string text, Color color)
    {
        if (car.Owner is { } owner && UIObject.instance?.playerLabels.GetValueOrDefault(owner.Number) is { } label) label.BonusActiv(text, color);
    }

    // The shield stays for as long as the car is safe.
    private static void Flash(LerpCar car)
    {
        car.CarVFX?.EnableVFX<Shield>();
        car.CarVFX?.DisableVFX<Shield>();
    }

    private static void ShowPanel(LerpCar car, bool shown)
    {
        if (car.IsMine) car.CarUI.BombCarUILocalPanel.SetActive(shown);
        else car.CarUI.BombUIPanelRemotePlayer.SetActive(shown);
    }
}
