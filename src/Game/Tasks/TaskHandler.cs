using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.Match.Skills;
using Orvo.Game.Tasks.Points;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks;

/// <summary>
/// Runs a task of the street for this game's own player, from the start of the party until the manager takes the handler away. Each kind of task has
/// its own handler, which shows the screens, counts, and says when the task is over.
/// </summary>
public abstract partial class TaskHandler : NetworkComponent
{
    private readonly List<Routine> steps = [];
    private readonly List<SceneObject> placed = [];
    private UIWaypoint? waypoint;

    /// <summary>Whether the task has begun and is not over yet.</summary>
    public bool IsTaskActive { get; protected set; }

    public TaskConfig Config { get; private set; } = null!;

    /// <summary>The cars of the players who have not left the task, in the order of the party.</summary>
    public List<LerpCar> Members { get; } = [];

    /// <summary>The party's first player, who leads it.</summary>
    public RoomPlayer? TaskHolderPlayer { get; private set; }
    public bool IsHolder => TaskHolderPlayer?.IsLocal == true;

    protected TaskManager Manager { get; private set; } = null!;
    protected LerpCar LocalCar { get; private set; } = null!;
    protected DriftCalculator Drift { get; private set; } = null!;
    protected static UIObject? Hud => UIObject.instance;

    public virtual void Init(TaskConfig taskConfig, TaskManager manager) => (Config, Manager) = (taskConfig, manager);

    /// <param name="timestamp">Room time at which the starter sent the party off.</param>
    public virtual void StartTask(IReadOnlyList<RoomPlayer> partyMembers, double timestamp)
    {
        Hud?.ClearRoad();
        TaskHolderPlayer = partyMembers[0];
        track = new TrackWatch(Config.Places.Path, Config.Places.Leeway);
        Members.AddRange(partyMembers.Select(GameManager.Instance!.GetPlayerCar).OfType<LerpCar>());
        LocalCar = GameManager.Instance.currentGameMode.localPlayerCar!;
        Drift = LocalCar.CarTag.DriftCalculator!;
        Drift.EndDrift(DriftCalculator.DriftEndReason.FinishReached);
        Drift.SetActive(false);
        ShowRide(false);
    }

    /// <summary>
    /// Ends a challenge, with or without a medal, or a race when all have arrived or its time is over. Deliveries, chases and escorts end without it.
    /// </summary>
    public virtual void EndTask() => ShowRide(true);

    public virtual void UpdateTask(float deltaTime)
    {
        if (steps.Exists(static routine => routine.Fault is not null)) throw new InvalidOperationException("A part of the task has failed.");
        for (var i = Members.Count - 1; i >= 0; i--)
            if (Members[i].IsDestroyed) Forget(Members[i]);
    }

    /// <summary>The player leaves the task early; the others go on without him.</summary>
    public virtual void FailTaskForLocalClient(string reasonLocalizationKey)
    {
        foreach (var member in Members)
            if (member is { IsDestroyed: false, IsMine: false, Owner: { } owner }) View.Call(owner, RemoveMember);
        BreakOff(reasonLocalizationKey);
    }

    /// <summary>The task ends before its end, for this player at least.</summary>
    protected void BreakOff(string reason)
    {
        IsTaskActive = false;
        EndDriving();
        Manager.Complete(reason);
    }

    /// <summary>The player has done his part, or sees what has come of it: nothing that he has opened lies over that.</summary>
    protected static void EndDriving()
    {
        Hud?.OfferCancel(null);
        Hud?.ClearRoad();
    }

    /// <summary>Called when another player has left the task.</summary>
    protected virtual void Forget(LerpCar member) => Members.Remove(member);

    /// <summary>Starts a routine of the task. An error in it ends the task.</summary>
    protected Routine Step(IEnumerator work)
    {
        var routine = StartRoutine(work);
        steps.Add(routine);
        return routine;
    }

    /// <returns>What the player was really paid.</returns>
    protected RewardTableElement SendRewardToLocalPlayer(RewardTableElement element) => GameManager.Instance!.currentGameMode.AddRewardToLocalPlayer(element);

    /// <summary>Puts the player's car where the task begins, with nitro and a running engine, and holds it there.</summary>
    protected void TakePlace(TRS start)
    {
        // The player may have got out of his car since his last try.
        Current<IMatchPeople>.It?.TakeWheel();
        var car = LocalCar.Controller;
        LocalCar.Object.Get<RespawnSystem>()!.BeginAt(new Transformation(start.position, start.rotation));
        car.SetIsControllable(false);
        car.FillNoS();
    }

    /// <summary>Shows the way with arrows on the road ahead of the player's car.</summary>
    protected void CreatePathRenderer(CurvePath path)
    {
        var arrows = Template.Create<PathRenderer>("Prefabs/PathRenderer")!;
        arrows.Car = LocalCar;
        arrows.Show(new BorderSpline([.. path.curvePoints]), loops: false);
        placed.Add(arrows.Object);
    }

    /// <summary>Marks a place on the driving screen, or moves the mark there. One that is hidden stays so.</summary>
    protected void PointTo(Vector3 place)
    {
        if (Hud is not { } hud) return;
        if (waypoint.Alive() is null)
        {
            waypoint = Put(hud.AddWaypoint());
            waypoint.Init(WaypointType.Hunt, outline: false);
            waypoint.SetEnabled(true);
        }
        waypoint!.UpdateWaypoint(place + 2 * Vector3.UnitY);
    }

    protected void HidePointer() => waypoint.Alive()?.SetEnabled(false);

    /// <summary>Lets a thing last as long as this handler: it is destroyed with it.</summary>
    protected T Put<T>(T thing) where T : Component
    {
        placed.Add(thing.Object);
        return thing;
    }

    /// <summary>Puts a finish across the road, hidden until the task starts.</summary>
    protected FinishTrigger PutFinish(TaskPlaces places, Action finished)
    {
        var finish = Put(AddFinish(Template.Create("Prefabs/FinishTrigger")!));
        var place = places.FinishPlace;
        finish.Transform.SetPose(place.position, place.rotation);
        finish.Transform.LocalScale = place.scale;
        finish.Finished += finished;
        finish.Object.Active = false;
        return finish;
    }

    protected virtual FinishTrigger AddFinish(SceneObject gate) => gate.Add<FinishTrigger>();

    /// <summary>Three, two, one, go.</summary>
    protected static IEnumerator CountDown(int from)
    {
        var start = Clock.Time + from;
        for (var left = from; left > 0; left--)
        {
            Hud?.Counter.SetValue(left);
            Hud?.PlayClip("Interface/Countdown");
            yield return Wait.Till(start - left + 1);
        }
        Hud?.Counter.ShowGo(1);
        Hud?.PlayClip("Interface/Go");
    }

    protected static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

    protected override void OnDestroyed()
    {
        foreach (var thing in placed) thing.Destroy();
        Hud?.OfferCancel(null);
        Drift?.SetUI(isChallenge: false, isOtherPanel: false);
        ShowRide(true);
    }

    [Remote]
    private void RemoveMember(CallInfo info)
    {
        if (Members.Find(member => member.Owner == info.Sender) is { } gone) Forget(gone);
    }

    // Shows or hides what belongs to the free ride and would be in the way of a task.
    private static void ShowRide(bool isShown)
    {
        Current<AllMapActive>.It?.SetActive(isShown);
        if (Hud is not { } hud) return;
        hud.congregationMode?.IsOffered = isShown;
        // The player's silver stands where a task shows its time.
        hud.rightTopLabels.Object.Active = hud.walkButton.Object.Active = hud.InfoMoney.Active = isShown;
    }
}
