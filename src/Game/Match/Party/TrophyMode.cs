using Orvo.Contract.Rooms;
using Orvo.Game.Car.Panels;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>One thing goes from car to car, and the seconds for which somebody has it are counted: for him, or against him.</summary>
public abstract class TrophyMode : PartyMode
{
    /// <summary>Seconds with the trophy that end the match.</summary>
    protected const float MostSeconds = 120;

    private const string TimeKey = "time";
    /// <summary>Seconds after which the others end the match if the holder's own client has not.</summary>
    private const float Patience = 10;
    private const float SecondsOfWarning = 10;
    /// <summary>Metres by which the holder's name is raised above the sign over his roof.</summary>
    private const float HeightOfSign = 0.75f;

    /// <summary>Seconds that a player may have counted more in his favour than others have seen.</summary>
    private const float LargestFavour = 5;

    private LerpCar? warnedOf;

    // What cars had reached when they were removed. A player who brings another car goes on from there.
    private readonly Dictionary<RoomPlayer, (float Time, float Favour, float Waits)> gone = [];

    /// <summary>How often the player has lost the crown or was given the bomb.</summary>
    protected byte changes;

    /// <summary>The name under which <see cref="changes"/> is sent to the others.</summary>
    protected abstract string ChangesKey { get; }
    protected abstract bool LongestWins { get; }

    /// <summary>What the holder and the others read when his time is nearly full.</summary>
    protected abstract (string Own, string Others) Warnings { get; }

    public override void StartGame()
    {
        base.StartGame();
        if (localPlayerCar.Alive() is { } car) PanelOf(car).SetActive(false);
    }

    public override bool Shows(CarUIPanel panel) => Holder is { } car && PanelOf(car) == panel;

    protected abstract CarUIPanel PanelOf(LerpCar car);
    protected abstract void ShowIcon(PlayerLabel label);
    protected abstract Medal MedalFor(float time, int changes);

    protected override void Give(LerpCar car)
    {
        TakeFromHolder();
        base.Give(car);
        PanelOf(car).SetActive(true);
        car.CarUI.Raise(HeightOfSign);
    }

    protected override void TakeFromHolder()
    {
        if (Holder is { } before)
        {
            PanelOf(before).SetActive(false);
            before.CarUI.Raise(0);
        }
        base.TakeFromHolder();
    }

    protected void CountFor(LerpCar holder, float passed)
    {
        // Nobody can take the crown from a car whose driver is away.
        if (LongestWins && holder.Owner is { IsInactive: true }) return;
        WarnOf(holder);
        holder.Time += passed;
        if (holder.Time >= MostSeconds + (holder.IsMine ? 0 : Patience)) CallEnd();
    }

    // One warning whenever a player with a nearly full time has the trophy, as there is still time to do something about it.
    private void WarnOf(LerpCar holder)
    {
        var nearest = holder.Time >= MostSeconds - SecondsOfWarning ? holder : null;
        if (nearest is not null && nearest != warnedOf)
            Notify(holder.IsMine ? Warnings.Own : Warnings.Others, 4, PlayerLabel.NameOf(holder), (int)MathF.Ceiling(MostSeconds - holder.Time));
        warnedOf = nearest;
    }

    /// <summary>After an absence every car is looked at, as anybody may have had the trophy meanwhile.</summary>
    protected override bool IsNearlyOver => base.IsNearlyOver
        || listOfCars.Exists(car => (car == Holder || Judges.IsBlind) && !car.IsDestroyed && car.Time + Unheard >= MostSeconds - ClocksApart);

    public override void AddCarToList(LerpCar car)
    {
        base.AddCarToList(car);
        // A favour below zero is credit: this client has not seen what the player did until now, and believes him as many seconds more.
        if (LongestWins && gameState == GameState.Started) car.Favour = -(float)Judges.Passed;
        if (!Judges.HasSeenAll || car.Owner is not { } owner || !gone.Remove(owner, out var before)) return;
        (car.Time, car.Favour, car.TimeWaitCrown) = before;
    }

    public override void OnCarDestroyed(LerpCar car)
    {
        base.OnCarDestroyed(car);
        if (gameState == GameState.Started && car.Owner is { } owner) gone[owner] = (car.Time, car.Favour, car.TimeWaitCrown);
    }

    protected override void AwaitNews()
    {
        base.AwaitNews();
        if (!LongestWins) return;
        foreach (var car in listOfCars) car.Favour = -Unheard;
    }

    /// <summary>
    /// A player is believed any time that is worse for him than what this client has counted. A better one is believed only by a few seconds in the
    /// whole match, and by those that this client has missed. After an absence in a match for the bomb it is always believed, as nobody here knows
    /// how often the bomb was handed on.
    /// </summary>
    public override float Believe(LerpCar car, float told)
    {
        if (car.IsMine) return base.Believe(car, told);
        if (!LongestWins && (Judges.IsBlind || HasAsked))
        {
            car.Favour = 0;
            return told;
        }
        var favour = LongestWins ? told - car.Time : car.Time - told;
        favour = Math.Min(favour, Math.Max(LargestFavour - car.Favour, 0));
        car.Favour += favour;
        return LongestWins ? car.Time + favour : car.Time - favour;
    }

    protected override void SyncEndData(PropertyTable data, CallInfo info)
    {
        // A player who has no car here has reached nothing.
        if (Manager.GetPlayerCar(info.Sender) is not { } car)
        {
            if (HasLeft(info.Sender)) base.SyncEndData(data, info);
            return;
        }
        if (!info.Sender.IsLocal) data[TimeKey] = data.TryGet<float>(TimeKey, out var told) && told >= 0 ? Believe(car, told) : car.Time;
        base.SyncEndData(data, info);
    }

    protected override void Show(LerpCar car, PlayerLabel label)
    {
        label.TimeGame = UIObject.CachedNiceTime((int)car.Time);
        if (car != Holder)
        {
            label.DisableIcon();
            return;
        }
        ShowIcon(label);
        if (PanelOf(car) is BombUIPanelLocalPlayer own) own.UpdatePanel(car.Time / MostSeconds);
    }

    protected override string FactOf(LerpCar car) => UIObject.NiceTime(MathF.Round(car.Time), decimals: false);

    protected override string Standing(LerpCar car) => $"{PlayerLabel.NameOf(car)} {(int)car.Time}";

    protected override void SortPlayersList()
    {
        listOfCars.Sort(static (a, b) => (a.Time, NumberOf(a)).CompareTo((b.Time, NumberOf(b))));
        if (LongestWins) listOfCars.Reverse();
    }

    protected override void SortEndPlayersList(List<EndPlayer> rows)
    {
        rows.Sort(static (a, b) => (a.endData.Get<float>(TimeKey), a.player.Number).CompareTo((b.endData.Get<float>(TimeKey), b.player.Number)));
        if (LongestWins) rows.Reverse();
    }

    protected override bool HasReached(EndPlayer row) => row.endData.Get<float>(TimeKey) > 0;

    protected override Medal GetMedalFromData(PropertyTable data) =>
        data.TryGet<float>(TimeKey, out var time) && data.TryGet<byte>(ChangesKey, out var count) ? MedalFor(time, count) : Medal.None;

    // Only the player's own client has counted the changes.
    protected override PropertyTable ReachedBy(LerpCar car) =>
        car.IsMine ? new() { [TimeKey] = car.Time, [ChangesKey] = changes } : new() { [TimeKey] = car.Time };

    protected override float SecondsIn(PropertyTable data) => data.Get<float>(TimeKey);

    protected override void Answer(RoomPlayer asking)
    {
        if (Holder is { Owner: { } owner }) View.Call(asking, SyncDataAfterReconnectResponse, owner, lastTime);
    }

    [Remote]
    private void SyncDataAfterReconnectResponse(RoomPlayer holder, double timestamp)
    {
        if (HasAsked && Learn(holder, timestamp) is { } car) Give(car);
    }
}
