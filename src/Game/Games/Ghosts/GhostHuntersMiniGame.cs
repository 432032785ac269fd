using Orvo.Contract.Rooms;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Panels;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Ghosts;

/// <summary>A few players hunt the others, who are ghosts with tasks to do. Ghosts win when enough tasks are done, hunters when no ghost is left.</summary>
public sealed class GhostHuntersMiniGame : BaseMiniGame
{
    private const string TasksKey = "ghostTasks", CompletedKey = "CompletedTasks", HasWonKey = "hasWon", IsHunterKey = "isHunter";
    private const int GhostsWin = 0, HuntersWin = 1;
    /// <summary>Worth more than all points of one player.</summary>
    private const int Victory = 100;
    /// <summary>A ghost that was caught goes on from one of this many starts.</summary>
    private const int SafeStarts = 3;

    /// <summary>Metres from a task at which the player reads what to do there.</summary>
    private const float Near = 45;

    private static readonly Color HunterColor = Color.Hex("#FF4B5C"), GhostColor = Color.Hex("#B58CFF");

    private readonly Dictionary<int, BaseGhostTask> tasks = [];
    /// <summary>If this player hunts: how long each ghost has been near him without a break.</summary>
    private readonly Dictionary<RoomPlayer, float> secondsNear = [];

    // Tasks that the player has done and the master may not have counted yet.
    private readonly HashSet<int> finished = [];

    private GhostWitness witness = null!;
    private PlayersHealth health = null!;
    private PlayerTeams teams = null!;
    private PlayerTeams.Team hunters = null!, ghosts = null!;
    private ScorePopUp? popUp;
    private bool isDealt, knowsRole, isOut;

    /// <summary>What <see cref="Verdict"/> has answered once the game was over: it stays the same.</summary>
    private int? verdict;
    /// <summary>The kind of task that is explained to the player now.</summary>
    private Kind? hinted;

    private enum Kind { Camera, Zone, Heap, Way }

    public override float PlayTime => Config.PlayTime;
    // Nobody does more than a task in five seconds.
    protected override float BestPace => 0.2f;
    public override bool PlaysInTeams => true;

    public override EndTexts EndTexts { get; } = new()
    {
        Value = "points",
        Write = static rank => RollingNumber.Grouped((int)rank % Victory),
        Reached = static row => EndTexts.Count(row, ScoreExtensions.PlayerScoreProp),
        Second = "side",
        More = static row => Say(row.endData.Get<bool>(IsHunterKey) ? "hunters" : "ghosts"),
    };

    /// <summary>Simulated hunters chase the nearest ghost. Simulated ghosts drive to the nearest task, but to no speed camera.</summary>
    public override Vector3? Goal
    {
        get
        {
            if (OwnCar is not { } own) return null;
            if (IsHunter(LocalPlayer))
                return Mode.listOfCars.Where(car => !car.IsDestroyed && witness.IsAlive(car.Owner!))
                    .MinBy(car => Vector3.DistanceSquared(car.Position, own.Position))?.Position;
            return tasks.Values.Where(static task => task is not SpeedCameraGhostTask).MinBy(task => Vector3.DistanceSquared(task.Transform.Position, own.Position)) switch
            {
                // In the circle he stands still.
                StayInZoneGhostTask zone when Vector3.Distance(zone.Transform.Position, own.Position) < 2 => null,
                DeliveryGhostTask way => way.Transform.Children.First(static end => end.Object.Active).Position,
                var task => task?.Transform.Position,
            };
        }
    }

    private static GhostHuntersConfig Config => EventActivitiesConfig.Instance.ghostHuntersConfig;

    private IReadOnlyList<(Kind Kind, TRS Place)> Points
    {
        get
        {
            var design = (GhostDesign)Design;
            return field ??= [.. design.Cameras.Select(static place => (Kind.Camera, place)), .. design.Zones.Select(static place => (Kind.Zone, place)),
                .. design.Heaps.Select(static place => (Kind.Heap, place)), .. design.Ways.Select(static place => (Kind.Way, place))];
        }
    }

    /// <summary>How many players hunt: at most half of a room, but at least one.</summary>
    internal static int HuntersCount(int players) => Math.Min(Config.HuntersCount, Math.Max(1, players / 2));

    /// <summary>The few starts that lie farthest from every hunter.</summary>
    internal static TRS[] FarFrom(Vector3[] hunters, IEnumerable<TRS> starts) =>
        [.. starts.OrderByDescending(start => hunters.Select(hunter => Vector3.Distance(hunter, start.position)).DefaultIfEmpty().Min()).Take(SafeStarts)];

    public override void Initialize()
    {
        health = Object.Add<PlayersHealth>(made => (made.Lives, made.SafeTime, made.MayHit) = (Config.GhostLives, Config.SafeTime, MayCatch));
        health.HasHit.Add(this, OnCaught);
        witness = new GhostWitness(Mode.Judges, health, Config.GhostTasksToWin);
        teams = new PlayerTeams(this);
        (hunters, ghosts) = (teams.Create(RoomTeam.red), teams.Create(RoomTeam.blue));
        if (Hud is { } hud) popUp = ScorePopUp.Make(hud);
    }

    public override void StartGame() => Hud?.infoLabels[1].SetActive(true);

    public override PropertyTable GetEndData(RoomPlayer player) => new()
    {
        [ScoreExtensions.PlayerScoreProp] = GetScore(player),
        [IsHunterKey] = IsHunter(player),
        [HasWonKey] = HasWon(player),
    };

    public override int GetRank(PropertyTable endData) =>
        witness.IsFair ? endData.Get<int>(ScoreExtensions.PlayerScoreProp) + (endData.Get<bool>(HasWonKey) ? Victory : 0) : 0;

    /// <summary>There are no medals in this game.</summary>
    public override Medal GetMedal(PropertyTable endData) => Medal.None;

    public override (string Text, Color Color) Outcome => Verdict switch
    {
        GhostsWin => (Say("ghostsWin"), GhostColor),
        HuntersWin => (Say("huntersWin"), HunterColor),
        _ => base.Outcome,
    };

    public override int? Judge()
    {
        if (IsMaster && !isDealt || !Room.Players.All(witness.Knows)) return null;
        return witness.HaveGhostsWon(Told, Room) ? GhostsWin : SecondsLeft <= 0 || witness.HaveHuntersWon(Room) ? HuntersWin : null;
    }

    public override bool IsOut(RoomPlayer player) => witness.IsGhost(player) && health.IsDead(player);

    public override bool CheersFor(RoomPlayer player) => witness.IsAlive(player);

    public override void EndGame() => Sound.Play(HasWon(LocalPlayer) ? Config.Audio.Win : Config.Audio.Lose);

    public override void Show(LerpCar car, PlayerLabel label)
    {
        base.Show(car, label);
        var owner = car.Owner!;
        Color? color = IsHunter(owner) ? HunterColor : witness.IsAlive(owner) ? GhostColor : null;
        label.SetMark(color);
        CarMark.Show(car, color, IsHunter(owner) ? Config.HunterRadius : null);
        if (!car.IsMine) car.CarUI.GetOrCreatePanelOfType<LivesPanel>().Show(witness.IsGhost(owner) ? health.GetValue(owner) : 0, Config.GhostLives);
    }

    public override void UpdateUi()
    {
        if (IsMaster) Lead();
        // The sides are dealt before the first tasks are.
        if (Room.Properties.ContainsKey(TasksKey)) witness.Learn(Room, teams, hunters, HuntersCount, Mode.listOfCars);
        witness.CatchUp(Told, Room, BestPace);
        witness.Open(Waiting, Client.ServerTime);
        if (!witness.Knows(LocalPlayer)) return;
        var isHunter = IsHunter(LocalPlayer);
        if (!knowsRole)
        {
            knowsRole = true;
            Sound.Play(Config.Audio.Start);
            After(SecondsOfStart, () => popUp?.Show(Say(isHunter ? "youAreHunter" : "youAreGhost"), isHunter ? HunterColor : GhostColor));
            Hud?.ShowHint(isHunter ? "ghostHunters_hunter" : "ghostHunters_ghost");
            Hud?.infoLabels[2].SetSign(Icon.Heart, Theme.Bad);
            Hud?.infoLabels[2].SetActive(!isHunter);
            // Hunters read how many ghosts are left, ghosts how many tasks are done.
            Hud?.infoLabels[1].SetSign(isHunter ? Icon.Person : Icon.Check, GhostColor);
        }
        if (isHunter) Hunt();
        else
        {
            ShowTasks();
            Explain();
            Hud?.infoLabels[2].SetText(RollingNumber.Grouped(health.GetValue(LocalPlayer)));
        }
        if (!isHunter && !isOut && health.GetLostHealth(LocalPlayer) >= Config.GhostLives)
        {
            isOut = true;
            Retire("ghostIsOut");
        }
        Hud?.infoLabels[1].SetText(isHunter ? RollingNumber.Grouped(Room.Players.Count(witness.IsAlive)) : $"{Completed}/{Config.GhostTasksToWin}");
    }

    /// <summary>How many tasks the master has counted.</summary>
    private static int Told => Room.Properties.Get<int>(CompletedKey);
    /// <summary>The numbers of the points where a task waits.</summary>
    private static int[] Waiting => Room.Properties.Get<int[]>(TasksKey) ?? [];
    private int Completed => IsMaster ? Told : witness.Believe(Told);

    // The master tells who has won, but may be a ghost himself. So a victory of the ghosts is checked.
    private int? Verdict => verdict ??= Mode.Verdict == GhostsWin && Mode.Judges.HasSeenAll && !witness.HaveGhostsWon(Told, Room) ? HuntersWin : Mode.Verdict;
    private bool HasWon(RoomPlayer player)
    {
        if (!witness.IsFair || Verdict is not { } winner) return false;
        var haveHuntersWon = winner == HuntersWin;
        return haveHuntersWon == IsHunter(player);
    }

    private bool IsHunter(RoomPlayer player) => witness.IsHunter(player);

    // The master deals the roles and the first tasks.
    private void Lead()
    {
        if (isDealt) return;
        isDealt = true;
        // A master before this one may have dealt them.
        if (Room.Properties.ContainsKey(TasksKey)) return;
        PlayerTeams.FillAllPlayers((hunters, HuntersCount(Room.PlayerCount)), (ghosts, 0));
        Room.SetProperties(new PropertyTable { [CompletedKey] = 0, [TasksKey] = Fill([], Points.Count, Config.SpawnTasks) });
    }

    /// <summary>Draws tasks until enough of them wait.</summary>
    /// <param name="done">The task that was just done. It does not come back at once.</param>
    internal static int[] Fill(int[] waiting, int points, int wanted, int done = -1)
    {
        int[] free = [.. Enumerable.Range(0, points).Except([.. waiting, done])];
        Random.Shared.Shuffle(free);
        return [.. waiting, .. free.Take(Math.Max(0, wanted - waiting.Length))];
    }

    private void ShowTasks()
    {
        int[] waiting = isOut ? [] : [.. Waiting.Except(finished)];
        foreach (var gone in tasks.Keys.Except(waiting).ToArray())
        {
            tasks[gone].Object.Destroy();
            tasks.Remove(gone);
        }
        foreach (var point in waiting)
        {
            if (tasks.ContainsKey(point) || point >= Points.Count) continue;
            var (kind, place) = Points[point];
            var thing = new SceneObject($"Task {point}", Object);
            thing.Transform.SetPose(place.position, place.rotation);
            tasks[point] = kind switch
            {
                Kind.Camera => thing.Add<SpeedCameraGhostTask>(static task => task.TargetSpeed = Config.CameraSpeed),
                Kind.Zone => thing.Add<StayInZoneGhostTask>(static task => task.TargetTime = Config.StayZoneTime),
                Kind.Heap => thing.Add<DestroyDestructiblesGhostTask>(),
                _ => thing.Add<DeliveryGhostTask>(task => task.Second = NextWay(place)),
            };
            tasks[point].TaskCompleted.Add(this, () => Finish(point));
        }
    }

    // Explains the nearest task while the player is close to it.
    private void Explain()
    {
        if (OwnCar is not { } own || isOut) return;
        Kind? kind = null;
        var nearest = Near;
        foreach (var point in tasks.Keys)
            if (Vector3.Distance(Points[point].Place.position, own.Position) is var distance && distance < nearest) (nearest, kind) = (distance, Points[point].Kind);
        if (kind == hinted) return;
        hinted = kind;
        Hud?.ShowHint(kind is null ? "" : $"ghostTask{kind}", Speeds.TellGoal(Config.CameraSpeed));
    }

    private Vector3 NextWay(TRS place)
    {
        var ways = ((GhostDesign)Design).Ways;
        return ways[(ways.IndexOf(place) + 1) % ways.Count].position;
    }

    private void Finish(int point)
    {
        if (Mode.gameState != GameState.Started || !tasks.Remove(point, out var task)) return;
        task.Object.Destroy();
        finished.Add(point);
        Sound.Play(Config.Audio.TaskDone);
        popUp?.Show(Say("ghostTaskDone"), GhostColor);
        LocalPlayer.AddScore(1);
        View.Call(To.AllKept, CompleteTask, point);
        StartRoutine(Settle(point, Client.LastRequest));
    }

    private IEnumerator Settle(int point, uint told)
    {
        // If this client was the master and lost its connection meanwhile, another master counts the task.
        while (!Client.HasTaken(told)) yield return null;
        if (IsMaster) Count(point);
        // A master who has just dropped out does not hear of the task. Then it can be done once more.
        yield return Wait.Seconds(GhostWitness.SecondsToHear);
        finished.Remove(point);
    }

    [Remote]
    private void CompleteTask(int point, CallInfo info)
    {
        var lives = health.GetValue(info.Sender);
        // After a hang, this client learns in one moment which tasks are new and who has done them. Until it sees where he was, others may have replaced them.
        witness.Open(Waiting, Client.ServerTime);
        Mode.Judges.WhenSeen(info, () => JudgeTask(point, lives, info));
    }

    private void JudgeTask(int point, int lives, in CallInfo info)
    {
        if (point < 0 || point >= Points.Count) return;
        // A delivery ends at another place than it begins.
        var (kind, place) = Points[point];
        Vector3 end = kind == Kind.Way ? NextWay(place) : place.position;
        if (!witness.See(point, end, GameManager.Instance!.GetPlayerCar(info.Sender), lives, Client.ServerTime, info)) return;
        // If two players did the task at once, both get the point.
        Seen.Add(info.Sender, 1);
        if (IsMaster && !info.Sender.IsLocal) Count(point);
    }

    private void Count(int point)
    {
        if (!Waiting.Contains(point)) return;
        var left = Fill([.. Waiting.Where(other => other != point)], Points.Count, Config.SpawnTasks, point);
        Room.SetProperties(new PropertyTable { [CompletedKey] = Told + 1, [TasksKey] = left });
    }

    // Catches ghosts that stay near the hunter for long enough. At the start all have time to drive off.
    private void Hunt()
    {
        if (OwnCar is not { } own || Mode.gameTime < Config.HeadStart) return;
        foreach (var car in Mode.listOfCars)
        {
            if (car.IsDestroyed || car.Owner is not { } owner || !witness.IsAlive(owner)) continue;
            // Without a line the other cars only seem to stand still, and nobody is caught.
            var isNear = Client.IsHeard && !health.IsDefended(owner) && Vector3.Distance(car.Position, own.Position) <= Config.HunterRadius;
            secondsNear[owner] = isNear ? secondsNear.GetValueOrDefault(owner) + Passed : 0;
            if (secondsNear[owner] < Config.TimeToHunt) continue;
            secondsNear[owner] = 0;
            health.Hit(owner);
        }
    }

    private bool MayCatch(RoomPlayer by) => Mode.gameState == GameState.Started && IsHunter(by) && witness.IsGhost(LocalPlayer);

    private void OnCaught((RoomPlayer Ghost, RoomPlayer By) hit)
    {
        Seen.Add(hit.By, 1);
        if (hit.Ghost.IsLocal) Flee();
        if (!hit.By.IsLocal) return;
        LocalPlayer.AddScore(1);
        Sound.Play(Config.Audio.Caught);
        popUp?.Show(Say("ghostCaught"), HunterColor);
    }

    private void Flee()
    {
        if (OwnCar is not { } car) return;
        Sound.Play(Config.Audio.GotCaught);
        popUp?.Show(Say("gotCaught"), HunterColor);
        Hud?.ShowBoosterOnCar(Booster.BoosterType.Untouchable, Config.SafeTime);
        var place = Draw.Of(FarFrom(Mode.listOfCars.Where(other => !other.IsDestroyed && IsHunter(other.Owner!)).Select(static other => other.Position).ToArray(), Design.Starts));
        car.Object.Get<RespawnSystem>()!.BeginAt(new Transformation(place.position, place.rotation));
    }
}
