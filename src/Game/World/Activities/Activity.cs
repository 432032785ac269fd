using Orvo.Engine.Audio;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Society.Clans;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Records;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Activities;

/// <summary>
/// Something to do on the map, alone and at any time. It tells what it is when the player's car comes near, and turns what it measures into records,
/// medals and rewards. A light leads to it until its gold medal is won.
/// </summary>
public abstract class Activity : Component, IMapPoint
{
    /// <summary>Kilometres an hour below which a car counts as standing.</summary>
    private const float Standing = 10;

    /// <summary>Metres at which the panel opens for a player who has come for this activity. Some need a run-up.</summary>
    private const float AimRadius = 200;

    private static string lastResult = "";
    private static ActivityConfig? lastConfig;

    private RayVFX ray = null!;
    private UIWaypoint? pointer;
    private float standsFor;
    private bool isShownTheWay;

    public ActivityConfig Config { get; set; } = null!;

    /// <summary>Whether the activity is measuring the player's car.</summary>
    public bool IsActive { get; protected set; }

    /// <summary>Metres to the player's car.</summary>
    internal float Away { get; private set; }

    protected abstract Color RayColor { get; }

    /// <summary>Metres within which the player is told about the activity.</summary>
    protected virtual float InfoRadius => 70;

    /// <summary>Its medals count in the contest of the clans.</summary>
    protected virtual bool CountsForClan => true;

    /// <summary>The player's car while he sits in it and is busy with no task.</summary>
    protected static LerpCar? FreeCar => TaskManager.IsLocalPlayerFree() ? DrivenCar : null;

    /// <summary>Whether the player has come to the map for this activity.</summary>
    public bool IsAim => MatchCarSpawner.Instance?.Task == Config.Name;

    protected static LerpCar? DrivenCar => Current<IMatchPeople>.It?.IsDriving != false
        && GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is { IsInitialized: true } car ? car : null;

    /// <summary>Shows or hides the activity. While it measures it stays as it is.</summary>
    public void SetActive(bool value)
    {
        if (!IsActive) Object.Active = value;
    }

    /// <summary>Closes the panel, whatever the value. It comes back by itself while the player is near and free.</summary>
    public void SetActiveUI(bool value) => UIWithMedals.Now?.Leave(this);

    protected override void OnWake()
    {
        ray = new SceneObject("Ray", Object).Add<RayVFX>();
        Probes.Add("activity.result", static () => lastResult);
        // Both tell of the activity that has measured last.
        Probes.Add("activity.players", static () => Best.Count());
        Probes.Add("match.records", static () => string.Join(", ", Best));
    }

    private static IEnumerable<string> Best => lastConfig is { } config
        ? RecordsManager.ReadTaskRecordsFromRoomProps(config.RecordKey).Where(static row => row.RecordValue > 0).Select(row => $"{row.PlayerNick} {config.PointsFormatter(row.RecordValue)}")
        : [];

    protected override void OnStart()
    {
        Current<AllMapActive>.It?.AddPoint(this);
        if (RecordsManager.ReadPlayerRecordFromPrefs(Config.RecordKey) is { RecordValue: > 0 } best)
            RecordsManager.WriteLocalPlayerRecordToRoomProps(Config.RecordKey, best, Config.MoreIsBetter).ByItself();
        UpdateRayState();
    }

    protected override void OnFrame()
    {
        // Asked in every frame, as what the player has come for is known only once his car is there.
        if (IsAim && !isShownTheWay && TaskManager.Instance is { } guide) (isShownTheWay, guide.Destination) = (true, (Transform.Position, Config.FullName));
        var isNear = false;
        if (FreeCar is { } car)
        {
            Away = Vector3.Distance(car.Position, Transform.Position);
            isNear = Away < (IsAim ? AimRadius : InfoRadius);
        }
        if (isNear) UIWithMedals.Now?.Offer(this);
        else UIWithMedals.Now?.Leave(this);
    }

    protected override void OnDisabled()
    {
        PointTo(null);
        UIWithMedals.Now?.Leave(this);
    }

    protected override void OnDestroyed() => Current<AllMapActive>.It?.RemovePoint(this);

    /// <summary>Keeps a result, shows it to the room, and pays what it has earned.</summary>
    protected Medal Complete(float result)
    {
        var record = new RecordData(result, RoomClient.Current.LocalPlayer.Name);
        var medal = Config.RewardTable.MedalFor(result, Config.MoreIsBetter);
        var best = RecordsManager.ReadPlayerRecordFromPrefs(Config.RecordKey).RecordValue;
        RecordsManager.WritePlayerRecordToPrefs(record, Config.RecordKey, Config.MoreIsBetter, medal);
        RecordsManager.WriteLocalPlayerRecordToRoomProps(Config.RecordKey, record, Config.MoreIsBetter).ByItself();
        UpdateRayState();
        lastConfig = Config;
        lastResult = $"{Config.Name}: {Config.PointsFormatter(result)}, {(medal == Medal.None ? "no medal" : medal)}";
        // Without a medal nothing is paid, and the panel shows what bronze would have brought.
        var brought = medal == Medal.None ? Config.RewardTable[Medal.Bronze].Today
            : GameManager.Instance!.currentGameMode.AddRewardToLocalPlayer(Config.RewardTable[medal]);
        if (medal != Medal.None)
        {
            Config.StartCooldown();
            if (CountsForClan) ClanActivitiesService.Now.AddMedal(medal);
            Sound.Play(OrvoSettings.Instance.GetFinishMedalSound(medal));
        }
        if (HoldsFinish(medal))
        {
            UIWithMedals.Now?.ShowFinish(this, medal, result, best, brought);
            TaskManager.Instance?.StartRoutine(HoldFinish());
        }
        else UIWithMedals.Now?.ShowResult(this, medal, result);
        return medal;
    }

    /// <summary>Whether the result has the screen to itself for some seconds.</summary>
    protected virtual bool HoldsFinish(Medal medal) => medal != Medal.None;

    /// <summary>Offers a player who stands still or drives backwards while the activity runs to give it up.</summary>
    protected void OfferCancel(LerpCar car, Action giveUp)
    {
        if (car.Controller.gearDirection == -1) standsFor = Config.ShowCancelBTime;
        else if (car.Controller.Speed > Standing) standsFor = 0;
        else standsFor += Clock.PhysicsStep;
        if (standsFor < Config.ShowCancelBTime) return;
        standsFor = 0;
        UIObject.instance?.OfferCancel(giveUp);
    }

    /// <summary>Marks a place on the driving screen; null takes the mark away.</summary>
    protected void PointTo(Vector3? place)
    {
        if (place is not { } shown)
        {
            pointer.Alive()?.Object.Destroy();
            pointer = null;
            return;
        }
        if (pointer.Alive() is null)
        {
            if (UIObject.instance is not { } hud) return;
            pointer = hud.AddWaypoint();
            pointer.Init(WaypointType.Hunt, outline: false);
            pointer.SetEnabled(true);
        }
        pointer!.UpdateWaypoint(shown + 2 * Vector3.UnitY);
    }

    // Keeps invitations away while the result is shown. The task manager runs the timer, as timers of hidden activities stop.
    private IEnumerator HoldFinish()
    {
        SetPlayerFree(false);
        yield return Wait.Seconds(Config.DisplayedFinishTime);
        SetPlayerFree(true);
    }

    /// <summary>Says whether the player is free. While he is not, nobody can invite him, and the map's other places that offer something are hidden.</summary>
    protected static void SetPlayerFree(bool isFree)
    {
        TaskManager.SetLocalPlayerTaskState(isFree ? PlayerTaskState.Free : PlayerTaskState.Busy);
        TaskManager.Instance?.SetActiveAllTaskPoints(isFree);
        Current<AllMapActive>.It?.SetActive(isFree);
    }

    private void UpdateRayState()
    {
        ray.Object.Active = !RecordsManager.HasMedal(Config.RecordKey, Medal.Gold);
        if (ray.Object.Active) ray.SetSettings(RayColor, RayVFX.Beacon);
    }
}
