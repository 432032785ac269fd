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

/// <summary>One crown: whoever drives into it wears it, whoever rams its wearer takes it, and who has worn it longest wins.</summary>
public sealed partial class Crown : PartyMode
{
    private const string TimeKey = "time", LosesKey = "crownLoses";
    private const float SecondsToWin = 120;
    /// <summary>The others see it out if the wearer's own client does not.</summary>
    private const float Patience = 10;

    private LerpCar? crownOwner;
    private byte crownLoses;

    public override LerpCar? Holder => crownOwner.Alive();
    protected override string Sign => "CrownOnRoof";

    protected override Goal? WayTo => Holder switch
    {
        { IsMine: false } other => new(other.Position, WaypointType.Crown),
        null when crown is { Active: true } => new(crown.Transform.Position, WaypointType.Crown),
        _ => null,
    };

    public override void StartGame()
    {
        base.StartGame();
        localPlayerCar.Alive()?.CarUI.CrownUIPanelLocalPlayer.SetActive(false);
        infoGameMode.GameModeTutorialMessage(false);
    }

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        Uncrown();
        crown?.Active = false;
        base.EndGame();
    }

    /// <summary>Somebody wears the crown from now on.</summary>
    /// <param name="isStealed">A pickup took it from afar.</param>
    [Remote(SetNewOwner)]
    private void OnNewOwner(RoomPlayer newOwner, double timestamp, bool isStealed, CallInfo info)
    {
        // Everybody takes it for himself.
        if (gameState == GameState.Ended || IsLate(timestamp) || newOwner != info.Sender) return;
        if (GameManager.Instance!.GetPlayerCar(newOwner) is not { } car) return;
        lastTime = timestamp;
        if (car == Holder) return;
        if (Holder is { } looser) Rob(looser, car, isStealed);
        Wear(car);
        if (car.IsMine) Count(1, "task_3");
    }

    protected override void PlayOn(float passed)
    {
        if (Holder is not { } owner)
        {
            LookAfterCrown(passed);
            return;
        }
        timeWithoutOwner = 0;
        owner.Time += passed;
        if (owner.Time >= SecondsToWin + (owner.IsMine ? 0 : Patience)) CallEnd();
    }

    protected override void Show(LerpCar car, PlayerLabel label)
    {
        if (car == Holder) label.EnableCrownIcon();
        else label.DisableIcon();
        label.TimeGame = UIObject.CachedNiceTime((int)car.Time);
        if (car == Holder && car.IsMine) car.CarUI.CrownUIPanelLocalPlayer.UpdatePanel(car.Time / SecondsToWin);
    }

    protected override string Standing(LerpCar car) => $"{PlayerLabel.NameOf(car)} {(int)car.Time}";

    protected override void SortPlayersList() => listOfCars.Sort(static (a, b) =>
        b.Time.CompareTo(a.Time) is var order and not 0 ? order : NumberOf(b).CompareTo(NumberOf(a)));

    protected override void SortEndPlayersList(List<EndPlayer> rows) => rows.Sort(static (a, b) =>
        b.endData.Get<float>(TimeKey).CompareTo(a.endData.Get<float>(TimeKey)) is var order and not 0 ? order : b.player.Number.CompareTo(a.player.Number));

    protected override int GetMedalFromData(PropertyTable data) =>
        data.TryGet<float>(TimeKey, out var time) && data.TryGet<byte>(LosesKey, out var loses) ? Medals.ForCrown(time, loses) : Medals.None;

    protected override PropertyTable ReachedBy(LerpCar car) =>
        car.IsMine ? new() { [TimeKey] = car.Time, [LosesKey] = crownLoses } : new() { [TimeKey] = car.Time };

    protected override (float Value, float Count) Outcome(PropertyTable data) => (data.Get<float>(TimeKey), crownLoses);

    protected override void TellOfMatch(bool hasWon, PropertyTable data)
    {
        var time = data.Get<float>(TimeKey);
        var seconds = WholeSeconds(time);
        PlayfabController.UpdatePlayerStatistics("totalcrowntime", seconds);
        Current<IMatchVersus>.It?.AddPoints(ClanVersusTask.CrownTime, seconds);
        Count(1, "task_14", "task_98");
        if (time > 0) Count(time / 60, "task_39");
        if (!hasWon) return;
        PlayfabController.UpdatePlayerStatistics("totalcrownwins", 1);
        Current<IMatchVersus>.It?.AddPoints(ClanVersusTask.WinsCrown, 1);
        Count(1, "task_32");
    }

    // The last one to wear it gets some seconds without it, and the new one some in which he is seen to be safe.
    private void Rob(LerpCar looser, LerpCar thief, bool isStealed)
    {
        looser.TimeWaitCrown = SafeSeconds;
        if (!looser.IsMine) return;
        looser.View.Call(To.Others, looser.SyncTime, looser.Time);
        crownLoses++;
        UIObject.instance?.PlayClip(isStealed ? Settings.looseCrownBoosterClip : Settings.looseCrownClip);
        thief.CarVFX?.EnableVFX<Shield>();
        thief.CarVFX?.DisableVFX<Shield>(SafeSeconds);
        if (isStealed) Notify("newCrownOwnerStealed", 3, PlayerLabel.NameOf(thief));
    }

    private void Wear(LerpCar car)
    {
        Uncrown();
        crownOwner = car;
        crown?.Active = false;
        MatchCarSpawner.Instance?.PlayerCarTacom?.OnCrownOwnerChanged(car);
        car.CarVFX?.EnableVFX<GetCrown>();
        infoGameMode.GameModeTutorialMessage(car.IsMine);
        if (car.IsMine) UIObject.instance?.PlayClip(Settings.getCrownClip);
        ShowPanel(car, true);
    }

    private void Uncrown()
    {
        if (Holder is { } looser) ShowPanel(looser, false);
        crownOwner = null;
    }

    private static void ShowPanel(LerpCar car, bool shown)
    {
        if (car.IsMine) car.CarUI.CrownUIPanelLocalPlayer.SetActive(shown);
        else car.CarUI.CrownUIPanelRemotePlayer.SetActive(shown);
    }
}
