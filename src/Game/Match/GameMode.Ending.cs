using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// The end of the match: each player sends what he has reached, and watches the others.
public abstract partial class GameMode
{
    /// <summary>Degrees of the camera's view.</summary>
    private const float UsualLens = 60;

    protected readonly List<EndPlayer> endPlayers = [];

    // Results of players who finished before this player set out.
    private readonly List<(PropertyTable Data, CallInfo Info)> early = [];

    // Rows guessed for players whose results have not arrived yet.
    private readonly HashSet<EndPlayer> guessed = [];

    public IReadOnlyList<EndPlayer> EndPlayers => endPlayers;

    /// <summary>The player is done, and does not know yet what the others have reached.</summary>
    public bool waitOthers { get; protected set; }

    /// <summary>The player's match is over, and no result that is still to come can change his place.</summary>
    public bool HasResults => gameState == GameState.Ended && !waitOthers;

    /// <summary>The player has finished a match or street race but is not paid yet. A game that he closes now runs on unseen until he is.</summary>
    public bool OwesReward { get; set; }

    public virtual void EndGame()
    {
        (gameState, OwesReward) = (GameState.Ended, true);
        PlayerProperty.SetCustomPropertyToPlayer(Client.LocalPlayer, CustomPlayerPropertyKey.GameEnded, true);
        Current<ICareerRewards>.It?.EndTime = gameTime;
        UIObject.instance?.EndDriving();
        Tarvo_Camera.Instance?.ChangeCamera(Tarvo_Camera.CameraMode.TPS);
        if (MatchCarSpawner.Instance?.PlayerCarController is { } car)
        {
            (car.gasInput, car.brakeInput, car.canControl) = (0, 0, false);
            car.HandbrakeUp();
            StartRoutine(KeepOnWheels(car));
        }
        if (StartCam.Instance is not { } views) return;
        views.VirtualCamOFF();
        views.virtCam.FieldOfView = UsualLens;
        views.FinishCamOn(Manager.Card.IsForSliding);
    }

    /// <summary>The player is out of the match while others still play, and wants his results now.</summary>
    public virtual void EndEarly() => EndGame();

    // The car is seen from all sides behind the results, and may still roll over after its driver has let go.
    private static IEnumerator KeepOnWheels(Tarvo_CarControllerV3 car)
    {
        const float Leaning = 0.5f, Resting = 2;
        // The car is dropped from a low height, since there may be a bridge above; from higher each time, since something may hold it.
        var height = 1f;
        while (!car.IsDestroyed)
        {
            if (car.Transform.Up.Y < Leaning && car.RigidBody.Velocity.Length() < Resting)
            {
                car.FlippingCar(height);
                height = Math.Min(height + 1, 5);
                yield return Wait.Seconds(2);
            }
            yield return Wait.Seconds(0.3f);
        }
    }

    /// <summary>Brings a car to rest, however fast it was and however long the frames are.</summary>
    public static IEnumerator RollOut(Tarvo_CarControllerV3 car, float seconds)
    {
        for (var left = seconds; left > 0 && car.Alive() is not null; left -= Clock.PhysicsStep)
        {
            var (body, share) = (car.RigidBody, Math.Max(0, 1 - Clock.PhysicsStep / left));
            (body.Velocity, body.AngularVelocity) = (body.Velocity * share, body.AngularVelocity * share);
            yield return Wait.PhysicsStep;
        }
    }

    /// <summary>The connection is lost for good: the match ends without results, since nobody can play it on alone.</summary>
    public void BreakOff()
    {
        StopRoutines();
        (gameState, OwesReward) = (GameState.Ended, false);
    }

    /// <summary>Receives a player's results. Only the first ones that he sends count; they replace a guessed row.</summary>
    [Remote]
    protected virtual void SyncEndData(PropertyTable data, CallInfo info)
    {
        if (endPlayers.Find(row => row.player == info.Sender) is { } row && guessed.Remove(row)) endPlayers.Remove(row);
        if (!endPlayers.Exists(row => row.player == info.Sender))
        {
            endPlayers.Add(new EndPlayer(info.Sender, data));
            SortEndPlayersList(endPlayers);
        }
        UIObject.instance?.UpdateCommonGameEndTable(endPlayers);
    }

    /// <summary>Gives each player whose results are missing a row guessed from what this client has seen of his car.</summary>
    protected void GuessOthers(Func<LerpCar, PropertyTable> reached)
    {
        foreach (var car in listOfCars)
        {
            if (car is not { IsDestroyed: false, Owner: { } owner } || PlaceOf(owner) >= 0) continue;
            var row = new EndPlayer(owner, reached(car));
            guessed.Add(row);
            endPlayers.Add(row);
        }
    }

    /// <summary>Keeps results that arrive before this player sets out: they are judged when he does.</summary>
    /// <returns>Whether they were kept.</returns>
    protected bool IsEarly(PropertyTable data, in CallInfo info)
    {
        if (gameState != GameState.Connection) return false;
        early.Add((data, info));
        return true;
    }

    private void HearEarly()
    {
        foreach (var (data, info) in early) SyncEndData(data, info);
        early.Clear();
    }

    protected virtual void SortEndPlayersList(List<EndPlayer> rows) { }
    protected virtual Medal GetMedalFromData(PropertyTable data) => Medal.None;
    public Medal MedalOf(EndPlayer row) => GetMedalFromData(row.endData);

    /// <summary>Whether a player has done anything that earns him his place.</summary>
    protected virtual bool HasReached(EndPlayer row) => true;

    /// <summary>Nobody has reached anything: all share the first place, but none has won it.</summary>
    private bool IsDraw => !endPlayers.Exists(HasReached);

    /// <summary>A player's place from 0; -1 while his results are missing.</summary>
    public virtual int PlaceOf(RoomPlayer player) => Math.Min(endPlayers.FindIndex(row => row.player == player), IsDraw ? 0 : int.MaxValue);

    protected EndPlayer OwnRow => endPlayers.Find(static row => row.player.IsLocal)!;
}
