using Orvo.Contract.Rooms;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Props;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Games.Football;

/// <summary>Two sides push a large ball into each other's goal. A draw goes on until the next goal.</summary>
public sealed class BeachFootballMiniGame : BaseMiniGame
{
    private const string GoalsKey = "goals", TeamKey = "team", CameraKey = "lookAtBallCamera";
    /// <summary>The number of the camera's usual view.</summary>
    private const int RoadView = 0;

    /// <summary>Seconds for which all read whose goal it is. Then the scorer reads what he has earned.</summary>
    private const float SecondsOfGoal = 0.75f;

    private const float SecondsOfGo = 1;

    /// <summary>Worth more than all goals of one player.</summary>
    private const int Victory = 100;
    /// <summary>What <see cref="Judge"/> answers after a draw. Otherwise it is the number of the winning side, 0 or 1.</summary>
    private const int Draw = 2;

    private static readonly string[] Goals = ["redGoal", "blueGoal"], Sides = ["youAreInRedTeam", "youAreBlueTeam"];

    // The last player of each side who has pushed the ball.
    private readonly RoomPlayer?[] touched = new RoomPlayer?[2];

    /// <summary>Corrects goals and times that can't be true, whatever the master writes.</summary>
    private FootballWitness witness = null!;
    private FootballGameModel? model;
    /// <summary>The time of the kick-off for which the player's car was put back last.</summary>
    private double kickedOff;
    /// <summary>The seconds to the kick-off for which the screen was last changed.</summary>
    private int shownPause = -1;
    /// <summary>The goals that the player has scored, and not those into his own net.</summary>
    private int scoredGoals;
    private bool mayDrive, isOver;
    private SharedBody ball = null!;
    private Body body = null!;
    private ScorePopUp? popUp;

    public override float PlayTime => Config.PlayTime;
    public override bool ControlsAvailableFromStart => false;
    public override bool PlaysInTeams => true;

    public override EndTexts EndTexts { get; } = new()
    {
        Value = "goals",
        Write = static goals => RollingNumber.Grouped((int)goals % Victory),
        Reached = static row => EndTexts.Count(row, GoalsKey),
        Second = "side",
        More = static row => Say(row.endData.Get<int>(TeamKey) == 0 ? "redSide" : "blueSide"),
    };

    public override float SecondsLeft => model?.LeftAt(Client.ServerTime) ?? Mode.PlayTime;

    /// <summary>Leads a simulated player round the ball, until he can push it towards the others' goal.</summary>
    public override Vector3? Goal
    {
        get
        {
            const float RunUp = 14, Berth = 7, Touch = 2;
            if (OwnCar is not { } car || !mayDrive) return null;
            var shot = Vector3.Normalize((Field.Goals[1 - Side].position - body.Position) with { Y = 0 });
            var from = (car.Position - body.Position) with { Y = 0 };
            var behind = -Vector3.Dot(from, shot);
            var aside = from + behind * shot;
            // Behind the ball he pushes it, once he is in line with it and the goal. Until then he steers for a point behind it.
            if (behind > Touch) return body.Position + (aside.Length() < Touch ? Touch : -Math.Min(1.5f * aside.Length(), 0.6f * behind)) * shot;
            // Beside the ball or in front of it he first drives round it.
            var flank = aside.Length() > 0.1f ? Vector3.Normalize(aside) : Vector3.Cross(shot, Vector3.UnitY);
            return body.Position - RunUp * shot + Berth * flank;
        }
    }

    private static BeachFootballConfig Config => EventActivitiesConfig.Instance.beachFootballConfig;
    private static int Side => GetTeamByStartPlace(LocalPlayer);
    private FootballDesign Field => (FootballDesign)Design;

    public override void Initialize()
    {
        witness = new FootballWitness(Mode, [.. Field.Goals.Select(static goal => (Vector3)goal.position)], Config);
        ball = Object.FirstInChildren<SharedBody>()!;
        ball.TopSpeed = Config.Ball.MaxSpeed;
        body = ball.Object.Get<Body>()!;
        Probes.Add("ball.x", () => Math.Round(body.Position.X));
        // The camera stands behind the car, and sees it and the ball.
        if (Tarvo_Camera.Instance is { } camera) (camera.targetBall, camera.baseBallOffset, camera.verticalBallOffset) = (ball.Transform, -8.5f, 4);
        ball.Object.Add<PointArea>(area => (area.Icon, area.Range) = (Assets.Load<Sprite>("Markers/Ball"), 60));
        if (Hud is not { } hud) return;
        popUp = ScorePopUp.Make(hud);
        hud.modeUI.Holds(IconButton(Icon.Show, SwitchCamera, "Look at the ball"));
    }

    public override void OnTimerGo()
    {
        Sound.Play(Config.Audio.GameStart);
        // The kick-off is counted down first, in the same place.
        After(Config.FirstPause + SecondsOfGo, () => popUp?.Show(Say(Sides[Side]), Colors[Side]));
    }

    public override void StartGame()
    {
        witness.Begin(Client.ServerTime);
        if (IsMaster) Mode.SpawnAllBoosters();
        // A player who has chosen another view meanwhile keeps it.
        if (Store.Main.GetBool(CameraKey, true) && Tarvo_Camera.Instance is { View: RoadView } camera) camera.ChangeCamera(Tarvo_Camera.BallView);
    }

    /// <summary>A player has at most as many goals as his side.</summary>
    protected override int MoreOf(RoomPlayer player) => model is not { } match ? 0 : GetTeamByStartPlace(player) == 0 ? match.Red : match.Blue;

    public override PropertyTable GetEndData(RoomPlayer player) => new() { [GoalsKey] = GetScore(player), [TeamKey] = GetTeamByStartPlace(player) };
    public override int GetRank(PropertyTable endData) => endData.Get<int>(GoalsKey) + (model?.Winner == endData.Get<int>(TeamKey) ? Victory : 0);

    // After a draw all share the first place, whoever has scored more.
    public override int PlaceBehind(IEnumerable<int> better) => model is { Winner: null } ? 0 : base.PlaceBehind(better);

    public override Medal GetMedal(PropertyTable endData) => Medals.ForPoints(endData.Get<int>(GoalsKey), 3, 2, 1);

    public override void Show(LerpCar car, PlayerLabel label)
    {
        base.Show(car, label);
        var side = GetTeamByStartPlace(car.Owner!);
        label.SetTeam(side == 0 ? RoomTeam.red : RoomTeam.blue);
        CarMark.Show(car, Colors[side]);
    }

    public override (string Text, Color Color) Outcome => WinOf(model?.Winner);

    public override int? Judge() => model is { Period: FootballPeriod.Over } over && Client.ServerTime - over.Since > Config.EndDelay ? over.Winner ?? Draw : null;

    /// <summary>The clock stands after each goal.</summary>
    protected override float LongestTime => Mode.PlayTime + (model is { } match ? (match.Red + match.Blue) * Config.ControlActivateDelay : 0);

    public override void UpdateUi()
    {
        if (model is not { } match || Hud is not { } hud) return;
        hud.ShowTeams(match.Red, match.Blue);
    }

    protected override void OnPhysicsStep()
    {
        if (Mode.gameState != GameState.Started || Client.Room is not { } room) return;
        var now = Client.ServerTime;
        if (IsMaster) Referee(room, now);
        if (witness.Expect(FootballGameModel.Read(room), now) is not { } written) return;
        witness.Watch(body.Position, room.Master is { } master ? Mode.Judges.HiddenFor(master) : 0, now);
        var match = witness.Believe(written, IsTimeUp, now);
        if (model is { } before) Tell(before, match);
        model = match;
        if (match.Period == FootballPeriod.Over) End(match);
        else Place(match, now);
        var goals = LocalPlayer.GetScore();
        if (goals > scoredGoals) After(SecondsOfGoal, () => popUp?.Show(Say("youScored")));
        scoredGoals = goals;
        if (!ball.IsMine) return;
        var paced = Pace(body.Velocity, Config.Ball, isFree: match.PauseAt(now) <= 0);
        // Setting the speed would wake the ball, so it is set only when it changes.
        if (paced != body.Velocity) body.Velocity = paced;
    }

    /// <summary>Keeps the ball from getting too fast, and from stopping in a corner.</summary>
    /// <param name="isFree">Whether the ball was kicked off.</param>
    internal static Vector3 Pace(Vector3 velocity, BeachFootballBallConfig ball, bool isFree)
    {
        const float Rests = 0.1f;
        if (velocity.Length() > ball.MaxSpeed) return velocity * (ball.MaxSpeed / velocity.Length());
        var rolling = velocity with { Y = 0 };
        return isFree && rolling.Length() is > Rests and var speed && speed < ball.MinSpeed ? velocity + rolling * (ball.MinSpeed / speed - 1) : velocity;
    }

    // The master counts goals and time. A new master goes on with what stands in the room's table.
    private void Referee(Room room, double now)
    {
        var written = FootballGameModel.Read(room);
        var match = witness.Limit(witness.Expect(written, now) ?? new(0, 0, FootballPeriod.Regular, now + Config.FirstPause, Mode.PlayTime));
        if (written is null)
        {
            match.Write(room);
            return;
        }
        if (match.Period == FootballPeriod.Over || match.PauseAt(now) > 0) return;
        if (ball.LastPusher is { } pusher) touched[GetTeamByStartPlace(pusher)] = pusher;
        if (match.LeftAt(now) <= 0)
        {
            match.TimeUp(now, Config.ExtraTime).Write(room);
            return;
        }
        for (var side = 0; side < 2; side++)
        {
            if (!FootballDesign.IsIn(Field.Goals[side], body.Position)) continue;
            var scoring = 1 - side;
            match.Goal(scoring, now, Config.ControlActivateDelay).Write(room);
            if (touched[scoring] is { } scorer) scorer.SetScore(scorer.GetScore() + 1);
            touched[0] = touched[1] = null;
            KickOff(side);
            return;
        }
        if (Vector3.Distance(body.Position, Field.Ball.At.position) > Config.DistanceBallRespawn) KickOff();
    }

    /// <param name="side">The side that has let in the goal: the ball lies nearer to its cars.</param>
    private void KickOff(int? side = null)
    {
        Vector3 middle = Field.Ball.At.position;
        if (side is { } own) middle += Config.DistanceToGatesOnLose * Vector3.Normalize(Field.Goals[own].position - middle);
        ball.Put(middle + (SharedBallDesign.Radius + 0.05f) * Vector3.UnitY, Quaternion.Identity);
    }

    // Sends the player's own car back to its start after a goal, and holds it until the kick-off.
    private void Place(in FootballGameModel match, double now)
    {
        var pause = witness.PauseAt(match, now, Clock.PhysicsStep);
        if (kickedOff != match.Since)
        {
            if (kickedOff > 0 && pause > 0) GoBack();
            kickedOff = match.Since;
        }
        var isFree = pause <= 0;
        if (isFree != mayDrive)
        {
            mayDrive = isFree;
            if (mayDrive) GiveControl();
            else TakeAwayControl();
            if (mayDrive) Sound.Play(Config.Audio.RoundStart);
        }
        var seconds = (int)MathF.Ceiling(pause);
        if (seconds == shownPause) return;
        // The last five seconds are counted down on the screen, and the last three are heard.
        var wasWaiting = shownPause > 0;
        shownPause = seconds;
        if (seconds <= 0 && wasWaiting) Hud?.Counter.ShowGo(SecondsOfGo, isModest: true);
        else Hud?.Counter.SetValue(seconds is > 0 and <= 5 ? seconds : -1, isModest: true);
        if (seconds is > 0 and <= 3) Sound.Play(Config.Audio.Count);
    }

    private void GoBack()
    {
        if (OwnCar is not { } car) return;
        var start = GetStartPoint(LocalPlayer.GetStartPlace());
        car.Object.Get<RespawnSystem>()!.BeginAt(new Transformation(start));
        car.Tacom.AddNitroByPercentage(Config.NitroForGoal);
        start.Object.Destroy();
    }

    private void Tell(in FootballGameModel before, in FootballGameModel now)
    {
        if (before.Period == FootballPeriod.Regular && now.Period == FootballPeriod.Extra)
        {
            Sound.Play(Config.Audio.OverTime);
            // The hint stands there as long as the extra time lasts.
            Hud?.ShowHint("extraTime");
        }
        if (now.Red <= before.Red && now.Blue <= before.Blue) return;
        var side = now.Red > before.Red ? 0 : 1;
        Sound.Play(side == Side ? Config.Audio.OurScored : Config.Audio.EnemyScored, ball.Transform.Position);
        popUp?.Show(Say(Goals[side]), Colors[side]);
    }

    private void End(in FootballGameModel match)
    {
        if (isOver) return;
        isOver = true;
        TakeAwayControl();
        Sound.Play(match.Winner == Side ? Config.Audio.GameWin : Config.Audio.GameLose);
        var (text, color) = Outcome;
        popUp?.Show(text, color);
    }

    private static void SwitchCamera()
    {
        var watches = Tarvo_Camera.Instance?.cameraMode != Tarvo_Camera.CameraMode.LOOKATBALL;
        Store.Main.Set(CameraKey, watches);
        Tarvo_Camera.Instance?.ChangeCamera(watches ? Tarvo_Camera.BallView : RoadView);
    }
}
