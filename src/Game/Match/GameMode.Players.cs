using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// The players of the match: their cars, and their rows on the screen.
public abstract partial class GameMode
{
    /// <summary>For each bot, the number of the line that it drives.</summary>
    private int[]? _resolvedPaths;
    private Routine? disableCollisions;

    public LerpCar? localPlayerCar;
    /// <summary>All cars, the player's own among them. Modes that rank the players keep the leader's car first.</summary>
    public readonly List<LerpCar> listOfCars = [];

    /// <summary>The most players who were in the match at once. When somebody leaves, the others are still paid for beating him.</summary>
    public int Company { get; private set; } = 1;

    /// <summary>Other players' cars and the player's own stop each other.</summary>
    protected static bool CarsCollide
    {
        set => PhysicsWorld.LetCollide(GameLayers.CarOtherCollider, GameLayers.CarCollider, value);
    }

    /// <summary>Whether other players' cars collide with each other here, too. Mostly only their own clients need to know who hit whom.</summary>
    protected virtual bool OthersCollide => false;

    /// <summary>Sets which cars collide, whatever the previous match has set.</summary>
    internal void SetCollisions()
    {
        CarsCollide = true;
        PhysicsWorld.LetCollide(GameLayers.CarOtherCollider, GameLayers.CarOtherCollider, OthersCollide);
    }

    /// <summary>The player's car is ready to take part.</summary>
    public virtual void SetLocalPlayerCar(LerpCar car)
    {
        localPlayerCar = car;
        OnLocalCarSet?.Invoke(car);
    }

    public virtual void AddCarToList(LerpCar car)
    {
        listOfCars.Add(car);
        Company = Math.Max(Company, Client.Room?.PlayerCount ?? 1);
        UIObject.instance?.AddLabel(car);
    }

    /// <summary>
    /// The number of the car's player in the room; 0 for a car that is gone. It decides between cars with equal results: the player who entered the room first
    /// stands first, on all screens alike. The hunt also names cars by it in its messages.
    /// </summary>
    protected static int NumberOf(LerpCar car) => car.IsDestroyed ? 0 : car.Owner?.Number ?? 0;

    public virtual void OnCarDestroyed(LerpCar car) { }

    /// <summary>Forgets the cars that are gone, and their rows.</summary>
    public void UpdateListOfCars()
    {
        listOfCars.RemoveAll(static car => car.IsDestroyed);
        UIObject.instance?.RemoveLabels(static label => label.ownerCar.Alive() is null);
    }

    /// <summary>After a lost connection: asks every other player how things stand.</summary>
    protected void AskOthers(Action<CallInfo> question)
    {
        UpdateListOfCars();
        foreach (var car in listOfCars)
            if (!car.IsMine && car.Owner is { IsInactive: false } owner) View.Call(owner, question);
    }

    public LerpCar? GetFirstNotFinishedOpponent() =>
        listOfCars.Find(car => !car.IsDestroyed && !car.IsMine && car.Owner is { } owner && !endPlayers.Exists(row => row.player == owner));

    /// <summary>The line that a bot drives. The map's lines are dealt out among the bots once a match.</summary>
    /// <param name="viewID">The bot's number.</param>
    public Tarvo_AIWaypointsContainer? GetAIWaypoints(int viewID)
    {
        var paths = GetGameModeData().aiPaths;
        _resolvedPaths ??= DealPaths(paths, OrvoSettings.Instance.configuringBots.Count, Random.Shared);
        var path = viewID >= 0 && viewID < _resolvedPaths.Length ? _resolvedPaths[viewID] : 0;
        return path < paths.Count ? paths[path].waypointsContainer : null;
    }

    /// <summary>The number of the line for each bot. Bots for which none is left drive the first one, as does the player's own car.</summary>
    internal static int[] DealPaths(List<AIPath> paths, int bots, Random dice)
    {
        var dealt = new int[bots];
        var pool = Enumerable.Range(1, Math.Max(bots - 1, 0)).ToList();
        foreach (var path in paths)
            for (var i = 0; i < path.botsCount && pool.Count > 0; i++)
            {
                var drawn = dice.Next(pool.Count);
                dealt[pool[drawn]] = path.pathTypeId;
                pool.RemoveAt(drawn);
            }
        return dealt;
    }

    protected virtual void OnPlayerJoinedRoom(RoomPlayer player)
    {
        Current<IMatchChat>.It?.OnPlayerConnected(player);
        if (IsMaster) ShowPickupsTo(player);
    }

    /// <summary>Runs when a player says that he leaves, and again when the room notices it; the second time nothing is left to do.</summary>
    public virtual void OnPlayerLeftRoom(RoomPlayer player)
    {
        UIObject.instance?.MarkDisconnected(player);
        Current<IMatchChat>.It?.DeletePlayersChat(player.UserId);
        if (IsMaster)
        {
            Current<IMatchRecords>.It?.ClearPlayer(player);
            ForgetCallsOf(player);
            Manager.TakeOverCustomObjects(player);
            Client.DestroyObjectsOf(player);
        }
        listOfCars.RemoveAll(car => car.IsDestroyed || car.Owner == player);
        UIObject.instance?.RemoveLabels(label => label.player == player);
        WatchNextIfGone();
    }

    /// <summary>Late joiners no longer receive the calls of a player who has left. If he has finished, they do: his result still counts.</summary>
    public void ForgetCallsOf(RoomPlayer player)
    {
        if (!endPlayers.Exists(row => row.player == player)) Client.ForgetCallsOf(player);
    }

    /// <summary>Lets cars pass through each other for some seconds, and longer while the player's car stands inside another one.</summary>
    public void LetCarsPass(float seconds)
    {
        if (!NeverCollide) DisableCollisionsOnSpawn(seconds, untilApart: true);
    }

    /// <summary>Lets cars stop each other again, unless the room has that switched off.</summary>
    public void LetCarsCollide()
    {
        if (NeverCollide) return;
        disableCollisions?.Stop();
        CarsCollide = true;
    }

    /// <summary>The player who made the room has switched collisions off.</summary>
    private static bool NeverCollide => Client.Room?.Properties.Get<bool>(RoomPropsKey.COLLISION_KEY) == true;

    /// <summary>Cars that just appeared pass through each other for a while. Then they collide, even in a room that has that switched off.</summary>
    /// <param name="untilApart">They also do so until the player's car no longer stands inside another one.</param>
    protected void DisableCollisionsOnSpawn(float seconds, bool untilApart = false)
    {
        disableCollisions?.Stop();
        disableCollisions = StartRoutine(Pass());

        IEnumerator Pass()
        {
            CarsCollide = false;
            yield return Wait.Seconds(seconds);
            // On a slow computer the player's car may not be ready yet.
            while (localPlayerCar.Alive() is not { IsInitialized: true }) yield return null;
            while (untilApart && localPlayerCar.Alive() is { } car && IsInsideAnother(car)) yield return Wait.Seconds(1);
            CarsCollide = true;
        }
    }

    private static bool IsInsideAnother(LerpCar car)
    {
        var touched = new List<Collider>();
        PhysicsWorld.InBox(car.Transform.Position, 0.95f * car.TriggerSize, car.Transform.Rotation, touched, 1 << GameLayers.CarOtherCollider);
        return touched.Count > 0;
    }
}
