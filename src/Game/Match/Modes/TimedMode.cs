using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Modes;

/// <summary>
/// Everybody drives against the clock, which is the same for all of a match, and is done when he reaches the finish. His car then leaves the road, and he
/// may watch the others.
/// </summary>
public abstract class TimedMode : GameMode
{
    protected const string TimeKey = "time";

    /// <summary>Seconds in which the results of a player arrive once he is heard from again.</summary>
    private const float SecondsToHear = 1;

    /// <summary>Metres that a car can drive on before its game notices the lost connection, and stops it.</summary>
    private const float Unnoticed = 300;

    // When the player has come in, in room time.
    private double cameIn;

    protected virtual float SecondsToResults => 3;

    /// <summary>The length of the course in metres.</summary>
    protected abstract float Way { get; }

    /// <summary>Metres that a car still had before it when it was last heard from.</summary>
    protected abstract float LeftOf(LerpCar car);

    /// <summary>Under this key the player's best time on this course is kept.</summary>
    protected abstract string RecordKey { get; }

    /// <summary>The result that the player sends to the others.</summary>
    protected virtual PropertyTable Reached => new() { [TimeKey] = gameTime };

    public override void StartGame()
    {
        base.StartGame();
        SpawnBoostersByChance();
        UIObject.instance?.infoLabels[0].SetActive(true);
    }

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        base.EndGame();
        cameIn = Client.ServerTime;
        // Otherwise the cars that still drive would push this one away from its driver, who stands beside it.
        DisableCollisionsOnSpawn(float.PositiveInfinity);
        View.Call(To.AllKept, SyncEndData, Reached);
        UIObject.instance?.OnWaitingFinishUI();
        StartRoutine(Exchange(Client.LastRequest));
    }

    public override void AddCarToList(LerpCar car)
    {
        base.AddCarToList(car);
        if (car is { IsMine: false, Owner: { } owner } && PlaceOf(owner) >= 0) TakeOffRoad(owner);
    }

    public override void OnPlayerLeftRoom(RoomPlayer player)
    {
        base.OnPlayerLeftRoom(player);
        EndWatchingIfNobodyIsLeft();
    }

    /// <summary>Reports the player's match to statistics, tasks and clan.</summary>
    /// <param name="place">0 for the winner.</param>
    protected virtual void TellOfMatch(int place) { }

    /// <summary>The player has set a new best time.</summary>
    protected virtual void OnRecord() { }

    /// <summary>Called just before the results. Shows them by calling <paramref name="results"/>.</summary>
    protected virtual void Introduce(Action results) => results();

    // Without a connection nobody knows who came in first: there is no place until the room knows all results. The wait goes by the room's clock,
    // because a game that is being closed runs faster than real time.
    /// <param name="message">The number of the message with the player's result.</param>
    private IEnumerator Exchange(uint message)
    {
        waitOthers = true;
        yield return Wait.Seconds(SecondsToResults - (IsAlone ? 0 : SecondsToHear));
        var lastDoubt = Client.ServerTime;
        while (!IsAlone && Client.ServerTime - lastDoubt < SecondsToHear || !IsTaken(message))
        {
            if (listOfCars.Exists(MayBeAhead)) lastDoubt = Client.ServerTime;
            yield return null;
        }
        waitOthers = false;
        ShowResults();
    }

    // Whether a car may have come in before the player's: nothing was heard from it since, and both would be paid for the same place. Nobody waits for it
    // longer than the room keeps the seat of a player who has dropped out.
    private bool MayBeAhead(LerpCar car) => !IsAlone && car is { IsDestroyed: false, IsMine: false, Owner: { } owner } && PlaceOf(owner) < 0
        && car.Trail.HeardBefore(Client.ServerTime) < cameIn && LeftOf(car) < Unnoticed
        && Client.ServerTime < cameIn + PhotonConnectManager.LifetimeInMatch / 1000.0;

    // A game that hangs loses that time, since the others drive on: so the player who comes in first has the best time on every screen. A player who has
    // never had company goes by his own clock.
    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        if (gameState != GameState.Connection && Company > 1) gameTime = Math.Max(gameTime, (float)Judges.Passed);
    }

    // A player who has come in sees the time run on for the others.
    protected override void OnFrame()
    {
        if (gameState == GameState.Ended) UIObject.instance?.finishChatTimer.SetText(UIObject.CachedNiceTime((int)gameTime));
    }

    protected override void SyncEndData(PropertyTable data, CallInfo info)
    {
        if (IsEarly(data, info)) return;
        // A result counts only if the car was seen to drive the course, and the time fits.
        var time = data.Get<float>(TimeKey);
        if (!Judges.HasDriven(Way, info, seconds: time) || !Judges.IsTime(time, 1, info)) return;
        base.SyncEndData(data, info);
        TakeOffRoad(info.Sender);
    }

    protected override void SortEndPlayersList(List<EndPlayer> rows) => rows.Sort(EndPlayer.Fastest);

    // Nobody sets another player's clock here, and the time never runs out.
    protected override void CheckTime() { }

    protected override void UpdateUI()
    {
        if (UIObject.instance is not { } hud) return;
        ShowPlayers(hud);
        hud.infoLabels[0].SetText(UIObject.CachedNiceTime((int)gameTime));
    }

    protected override void ShowResults()
    {
        base.ShowResults();
        var (place, data) = (EarnedPlace, OwnRow.endData);
        var (time, silver) = (data.Get<float>(TimeKey), ModeController.instance!.money);
        TellOfMatch(place);
        Journal.Count(Feat.Silver, silver);
        RewardMedal(GetMedalFromData(data));
        var best = Store.Main.GetFloat(RecordKey);
        if (best <= 0 || time < best)
        {
            Store.Main.Set(RecordKey, best = time);
            OnRecord();
        }
        Introduce(() =>
        {
            UIObject.instance?.ShowResults(endPlayers, place, silver, totalCP, time, best);
            Current<ICareerRewards>.It?.CountRewards();
        });
    }
}
