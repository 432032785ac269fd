using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// A player who has finished may watch those who still drive.
public abstract partial class GameMode
{
    /// <summary>Where the watched car last stood in the list, which is sorted anew all the time.</summary>
    private int watchedCar;
    /// <summary>The car itself.</summary>
    private LerpCar? watched;

    /// <summary>Whether the player wants this driver to win. The camera begins with such a driver.</summary>
    protected virtual bool CheersFor(LerpCar car) => true;

    /// <summary>The camera goes on to the next car on the road.</summary>
    public virtual void ChangeFollowCamera()
    {
        var skipsOthers = watched is null && listOfCars.Exists(car => IsOnRoad(car) && !car.IsMine && CheersFor(car));
        for (var tries = 0; tries < listOfCars.Count; tries++)
        {
            watchedCar = (watchedCar + 1) % listOfCars.Count;
            if (listOfCars[watchedCar] is not { IsDestroyed: false, IsMine: false, Object.Active: true } next || skipsOthers && !CheersFor(next)) continue;
            watched = next;
            Tarvo_SceneManager.Instance.RegisterPlayer(next.Controller);
            StartCam.Instance?.Watch(next.Transform);
            UIObject.instance?.ShowWatched(PlayerLabel.NameOf(next));
            return;
        }
    }

    /// <summary>A player has finished: his car leaves the road to the others.</summary>
    internal void TakeOffRoad(RoomPlayer player)
    {
        foreach (var car in listOfCars)
            if (!car.IsDestroyed && !car.IsMine && car.Owner == player) car.Object.Active = false;
        EndWatchingIfNobodyIsLeft();
        WatchNextIfGone();
    }

    /// <summary>If the watched car is gone from the road, the camera moves on to the next.</summary>
    private void WatchNextIfGone()
    {
        if (watched is null || Tarvo_SceneManager.Instance.activePlayerVehicle is { } shown && shown != watched.Controller) return;
        if (IsOnRoad(watched)) return;
        ChangeFollowCamera();
        if (!IsOnRoad(watched)) UIObject.instance?.EndSpying();
    }

    private bool IsOnRoad(LerpCar car) => car is { IsDestroyed: false, Object.Active: true } && listOfCars.Contains(car);

    /// <summary>Leads back to the results once nobody is left to watch.</summary>
    protected void EndWatchingIfNobodyIsLeft()
    {
        if (gameState != GameState.Ended || UIObject.instance is not { } hud) return;
        if (listOfCars.Exists(static car => car is { IsDestroyed: false, IsMine: false, Object.Active: true })) return;
        hud.watchGameButton.Object.Active = false;
        if (hud.monitoringScreenUI.Active) hud.FinishScreen();
    }
}
