using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Routes;

/// <summary>
/// Follows the player's car along the chosen route: how far it is, in which lap, and whether it drives on the road, forward and without a short
/// cut. Otherwise the player is warned and, after a while, brought back.
/// </summary>
public sealed class PathManager : Component
{
    /// <summary>Seconds between two looks at the car.</summary>
    private const float Tick = 0.1f;
    /// <summary>Seconds on a wrong way before the car is brought back.</summary>
    private const float Patience = 8;
    /// <summary>Seconds on a wrong way before the warning.</summary>
    private const float WarnAfter = 0.2f;
    /// <summary>Seconds beside the road before the warning: most drivers are back on it sooner.</summary>
    private const float WarnBesideRoadAfter = 1.5f;
    private const float SecondsOfLap = 2;

    private readonly RouteProgress progress = new();
    private Tarvo_CarControllerV3? _playerCar;
    private Routine? _tracking;
    private LapCheckpoint? _lapCheckpoint;
    private PathFinish? finish;
    /// <summary>The part of the whole way that was driven before this lap, 0 to 1.</summary>
    private float _savedCarOnPathProgress;
    private PathRenderer? pathRenderer;

    public static PathManager? instance { get; private set; }

    public event Action<int>? OnLapChenged;
    public event Action? OnFinished;

    public List<PathConfig> pathConfigs => MatchMap.Instance!.pathConfigs;
    public int selectedConfigId { get; private set; }
    public PathConfig? selectedConfig { get; private set; }
    public int currentLap { get; private set; }
    /// <summary>Crossing the line ends the match.</summary>
    public bool endGameOnFinish { get; set; } = true;

    /// <summary>The line is there before the player's car comes near.</summary>
    public bool FinishStands { get; set; }

    /// <summary>0 to 1 within this lap.</summary>
    public float carOnPathValue => progress.Value;
    public bool carOnPath => progress.IsOnRoad;
    public bool WrongDirection => progress.IsBackwards;
    public bool TryingToCut => progress.IsCutting;
    public bool IsCorrectWay => progress.IsCorrectWay;

    /// <summary>0 to 1 over all laps.</summary>
    public float CarOnPathProgress => selectedConfig switch
    {
        null => 0,
        { isLooped: true } looped => _savedCarOnPathProgress + carOnPathValue / looped.lapCount,
        _ => carOnPathValue,
    };

    /// <summary>The player was lost for so long that he has to be put back on the road.</summary>
    public bool NeedToRespawn { get; private set; }

    /// <summary>The player's car is there, and its way is followed.</summary>
    public bool HasCar => _playerCar is not null;

    /// <summary>Follows a route that a mini game has laid itself, where the mode follows none of the map's.</summary>
    public void PushTracking(PathConfig route)
    {
        selectedConfig = route;
        progress.Choose(route);
        StartRoutine(Begin());
    }

    /// <summary>Goes on along the route that comes after this one, if there is one.</summary>
    public void SetNextPath()
    {
        if (selectedConfig is not { hasNextPath: true } path) return;
        _savedCarOnPathProgress += 1f / path.lapCount;
        Select(path.nextPathIndex);
        ShowWay();
        Track();
    }

    public void StartNewLapTracking()
    {
        currentLap++;
        _savedCarOnPathProgress += 1f / selectedConfig!.lapCount;
        progress.Restart();
        OnLapChenged?.Invoke(currentLap);
        UIObject.instance?.NotificationPanel.ShowNotification(
            $"{LocalizationService.Instance.GetTextByKey("lap")} {currentLap}/{selectedConfig.lapCount}", SecondsOfLap, Icon.Refresh);
        Track();
    }

    /// <summary>Stops following and judging the car until it is followed anew.</summary>
    public void Stop()
    {
        _tracking?.Stop();
        NeedToRespawn = false;
        UIObject.instance?.WarnOfWay(null);
    }

    /// <summary>
    /// The place on the road that the car reached last, looking ahead. None before it has crossed the start. As the car is put there now, the player
    /// is no longer warned.
    /// </summary>
    public Transformation? GetRespawnPosition()
    {
        UIObject.instance?.WarnOfWay(null);
        NeedToRespawn = false;
        return progress.HasStarted || currentLap > 1 ? progress.PlaceToReturn(selectedConfig!.finishPoint.Position) : null;
    }

    protected override void OnWake() => instance = this;

    protected override void OnStart()
    {
        if (selectedConfig is not null || GameManager.Instance is { Card.LeadsWay: false } || pathConfigs.Count == 0) return;
        Select(RoomClient.Current.Room?.Properties.Get(RoomPropsKey.PATH_KEY, 0) ?? 0);
        StartRoutine(Begin());
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private IEnumerator Begin()
    {
        while ((_playerCar = MatchCarSpawner.Instance?.PlayerCarController.Alive()) is null) yield return null;
        if (selectedConfig!.isLooped) currentLap = 1;
        ShowWay();
        Track();
    }

    private void Select(int route)
    {
        selectedConfigId = Math.Clamp(route, 0, pathConfigs.Count - 1);
        selectedConfig = pathConfigs[selectedConfigId];
        progress.Choose(selectedConfig);
    }

    private void ShowWay()
    {
        pathRenderer.Alive()?.Object.Destroy();
        if (selectedConfig!.waypointSpline is not { } line) return;
        pathRenderer = Template.Create<PathRenderer>("Prefabs/PathRenderer")!;
        pathRenderer.Car = _playerCar;
        pathRenderer.Show(line, selectedConfig.isLooped);
    }

    private void Track()
    {
        _tracking?.Stop();
        _tracking = StartRoutine(Follow());
    }

    private IEnumerator Follow()
    {
        double? lostAt = null;
        progress.Begin(_playerCar!.Transform.Position);
        while (_playerCar.Alive() is { } car && GameManager.Instance is not { currentGameMode.gameState: GameState.Ended })
        {
            progress.Look(car.Transform.Position);
            if (progress.HasStarted) PlaceFinish();
            if (progress.IsLost) lostAt ??= Clock.Time;
            var lost = (float)(Clock.Time - lostAt ?? 0);
            if (!progress.IsLost)
            {
                (lostAt, NeedToRespawn) = (null, false);
                UIObject.instance?.WarnOfWay(null);
            }
            else if (lost > Patience)
            {
                (lostAt, NeedToRespawn) = (null, true);
                yield return Wait.Seconds(1);
            }
            else
            {
                var isBeside = progress.IsBesideRoad;
                var fault = isBeside ? "besideRoad" : progress.IsBackwards || !progress.HasStarted ? "wrongWay" : "shortCut";
                if (lost > (isBeside ? WarnBesideRoadAfter : WarnAfter)) UIObject.instance?.WarnOfWay((int)(Patience - lost), fault);
            }
            yield return Wait.Seconds(Tick);
        }
        UIObject.instance?.WarnOfWay(null);
    }

    // The line appears when the car comes near, so that nobody crosses it at the start.
    private void PlaceFinish()
    {
        var path = selectedConfig!;
        if (path.isLooped)
        {
            if (carOnPathValue <= 0.75f) return;
            if (currentLap < path.lapCount)
            {
                _lapCheckpoint ??= Template.Create<LapCheckpoint>("FinishAndCheckpoint/LapCheckpoint", path.finishPoint.Object);
                _lapCheckpoint!.Show(currentLap + 1);
                return;
            }
            _lapCheckpoint.Alive()?.Object.Destroy();
        }
        else if (path.hasNextPath || !FinishStands && carOnPathValue <= 0.9f)
        {
            return;
        }
        finish ??= MakeFinish(path);
    }

    private PathFinish MakeFinish(PathConfig path)
    {
        var line = Template.Create<PathFinish>("FinishAndCheckpoint/FinishModes", path.finishPoint.Object)!;
        line.EndsGame = endGameOnFinish;
        line.OnFinished += () => OnFinished?.Invoke();
        return line;
    }
}
