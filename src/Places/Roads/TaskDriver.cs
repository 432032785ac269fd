using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Commands;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Routes;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Challenges;
using Orvo.Game.Tasks.Parties;

namespace Orvo.Places.Roads;

/// <summary>Drives the player's car while somebody only watches: takes the street's tasks that are offered where it stands, and drives their ways.</summary>
internal sealed class TaskDriver : Component
{
    private const float SecondsToArrive = 5, SecondsForOthers = 15;
    /// <summary>Metres from the middle of the way at which each of two cars drives when they keep side by side.</summary>
    private const float SideBySide = 2.8f;

    /// <summary>The last task for whose way a driver was chosen.</summary>
    private TaskHandler? driven;
    /// <summary>That driver, while he drives.</summary>
    private Component? hands;
    private float score;

    /// <summary>Seconds for which enough cars have been there.</summary>
    private float together;

    /// <summary>Metres a second squared that he dares in a corner.</summary>
    public float SideGrip { get; set; } = 8;

    /// <summary>How many cars have to be there before he begins.</summary>
    public int Party { get; set; } = 1;

    private static int Cars => GameManager.Instance!.currentGameMode.listOfCars.Count(static car => car is { IsDestroyed: false, IsInitialized: true });

    protected override void OnWake() => Probes.Add("task.score", () => score.ToString("0.0", CultureInfo.InvariantCulture));

    protected override void OnDestroyed() => hands.Alive()?.Destroy();

    protected override void OnFrame()
    {
        if (TaskManager.Instance is not { } tasks) return;
        if (tasks.CurrentTask.Alive() is ChallengeHandler run) score = run.GetScore(run.ElapsedTime);
        // A car that has just come stands nowhere yet, and its player may see the road later than others see his car.
        together = Cars >= Party ? together + Clock.FrameTime : 0;
        var patience = Party > 1 ? SecondsForOthers : SecondsToArrive;
        if (TaskManager.IsLocalPlayerFree() && tasks.TaskSystemUI.CurrentTaskInfoPanel is not null && together > patience) tasks.OnTaskPointRequestTaskBeginning();
        if (tasks.CurrentTask.Alive() is not { IsTaskActive: true } running)
        {
            if (hands is null) return;
            hands.Destroy();
            hands = null;
            var car = MatchCarSpawner.Instance!.PlayerCarController!;
            (car.gasInput, car.steerInput, car.brakeInput) = (0, 0, 0);
            return;
        }
        if (running is EscortHandler { IsHolder: false }) KeepClose(running);
        // Deliveries have no way of their own.
        if (running == driven || running.Config.Places.Path.curvePoints.Count == 0) return;
        driven = running;
        var path = running.Config.Places.Path;
        var thing = MatchCarSpawner.Instance!.PlayerCarObj!;
        var tricks = (running.Config as AprilChallengeTaskConfig)?.CommandTypes ?? [];
        if (tricks.Contains(AprilCommandType.FlyMode))
        {
            hands = thing.Add<FlightDriver>(driver => driver.Way = path.curvePoints);
            return;
        }
        var route = (tricks.Contains(AprilCommandType.LavaMode) ? LavaWay.Find() : path).ToRoute();
        if (running.Config.IsForSliding)
        {
            var drifter = thing.Add<DriftDriver>(static driver => driver.Weaves = DriveOptions.Weave);
            if (running.Config is RaceTaskConfig { isDriftTandem: true })
            {
                drifter.Partner = running.Members.Find(static member => !member.IsMine)?.Transform;
                route = path.ToRoute(running.IsHolder ? -SideBySide : SideBySide);
            }
            drifter.Follow(route);
            hands = drifter;
        }
        else
        {
            var racer = thing.Add<RouteDriver>(driver => driver.SideGrip = SideGrip);
            if (running.Config is EscortTaskConfig escort) racer.TopSpeed = (escort.speedMin + escort.speedMax) / 2 / 3.6f;
            racer.Follow(route);
            hands = racer;
        }
    }

    // Keeps behind the escorted car: drives faster while that is far ahead, and slower when it is close.
    private void KeepClose(TaskHandler escort)
    {
        const float Behind = 12, Slack = 40;
        if (hands is not RouteDriver racer || escort.Members.Find(member => member.Owner == escort.TaskHolderPlayer) is not { } vip) return;
        var gap = Vector3.Dot(vip.Position - racer.Transform.Position, racer.Transform.Forward) - Behind;
        racer.Courage = Math.Clamp(1 + gap / Slack, 0, 1.4f);
    }
}
