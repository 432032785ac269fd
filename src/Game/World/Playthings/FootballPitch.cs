using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Games.Football;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Props;
using Orvo.Online.Rooms;
using Spread = Orvo.Engine.Graphics.Spread;

namespace Orvo.Game.World.Playthings;

/// <summary>A pitch in the streets: whoever comes by plays.</summary>
[OnMaps("football pitch", GameType.FreeRoam)]
public sealed class FootballPitchDesign : MapThing
{
    /// <summary>The red and the blue goal, on their lines and facing the pitch.</summary>
    public List<TRS> Goals = [];

    /// <summary>The shared ball, where it is kicked off.</summary>
    public MapThing Ball = null!;

    protected override void Build(SceneObject thing)
    {
        if (Goals.Count != 2) throw new InvalidDataException("A pitch has two goals.");
        for (var side = 0; side < Goals.Count; side++) FootballDesign.PutGoal(thing, Goals[side], side);
        var ball = Ball.Stand(thing);
        thing.Add<FootballPitch>(pitch => (pitch.Name, pitch.Goals, pitch.Ball) = (Name, Goals, ball.Get<SharedBody>()!));
    }
}

/// <summary>
/// Counts the goals of a pitch, and brings the ball back when it is lost. The room's master counts; everybody else reads his score, so that all see the
/// same.
/// </summary>
public sealed class FootballPitch : Component
{
    /// <summary>Metres from the kick-off beyond which the ball is lost.</summary>
    private const float BallRespawnDistance = 1000;
    /// <summary>Metres from the kick-off within which the ball may lie still.</summary>
    private const float AtHome = 10;

    /// <summary>Seconds between two checks of the ball.</summary>
    private const float BallStuckCheckSeconds = 20;
    /// <summary>Metres that the ball has to have moved from one check to the next.</summary>
    private const float LeastWay = 0.5f;

    /// <summary>Metres from the kick-off within which a player is told of a goal.</summary>
    private const float Earshot = 140;

    private static readonly Color[] Colors = [PlayerLabel.Red, PlayerLabel.Blue];
    private static readonly string[] Cheers = ["redGoal", "blueGoal"];

    /// <summary>The scores on the boards; null until they were first read, so that nobody who joins hears a cheer for old goals.</summary>
    private readonly int?[] shown = new int?[2];
    private readonly Text3D[] boards = new Text3D[2];
    private Vector3 kickOff, prevBallPosition;
    private Body body = null!;
    private Particles papers = null!;
    private float sinceCheck;

    public string Name { get; set; } = "";
    public IReadOnlyList<TRS> Goals { get; set; } = [];
    public SharedBody Ball { get; set; } = null!;

    private static RoomClient Client => RoomClient.Current;

    protected override void OnStart()
    {
        body = Ball.Object.Get<Body>()!;
        kickOff = prevBallPosition = body.Position;
        for (var side = 0; side < 2; side++)
        {
            // Each goal shows what the other side has scored there.
            var board = new SceneObject("Score", Object);
            board.Transform.Position = Goals[side].position + (FootballDesign.GoalHeight + 1.6f) * Vector3.UnitY;
            boards[side] = board.Add<Text3D>(text => (text.Size, text.FacesCamera, text.Align, text.Color) = (2.4f, true, TextAlign.Center, Colors[1 - side]));
        }
        papers = new SceneObject("Confetti", Object).Add<Particles>(static papers =>
        {
            (papers.Material, papers.Emits, papers.Most) = (new Material("Particles/Dirt"), false, 240);
            (papers.Life, papers.Size, papers.Drag, papers.Gravity) = (new Spread(1.4f, 3), new Spread(0.12f, 0.28f), 0.6f, 0.5f);
            (papers.Angle, papers.Spin) = (new Spread(0, 360), new Spread(-500, 500));
        });
        Probes.Add("pitch.goals", () => $"{shown[0]}:{shown[1]}");
        Probes.Add("pitch.ball", () => Vector3.Distance(body.Position, kickOff));
    }

    protected override void OnPhysicsStep()
    {
        if (Client.Room is not { } room) return;
        if (Client.LocalPlayer.IsMaster) Judge(room);
        for (var side = 0; side < 2; side++)
        {
            var score = room.Properties.Get<int>(Keys[side]);
            if (shown[side] == score) continue;
            var isNew = shown[side] < score;
            shown[side] = score;
            boards[1 - side].Text = $"{score}";
            if (isNew) Cheer(side);
        }
    }

    /// <summary>Whether the ball has to be brought back.</summary>
    /// <param name="away">Metres from the kick-off.</param>
    /// <param name="moved">Metres since the last check.</param>
    internal static bool IsLost(float away, float moved) => away > BallRespawnDistance || (away > AtHome && moved < LeastWay);

    /// <summary>The room's properties that hold the scores of red and blue.</summary>
    private string[] Keys => field ??= [$"{Name}_0", $"{Name}_1"];

    private void Judge(Room room)
    {
        for (var side = 0; side < 2; side++)
        {
            if (!FootballDesign.IsIn(Goals[side], body.Position)) continue;
            var scoring = 1 - side;
            room.SetProperty(Keys[scoring], room.Properties.Get<int>(Keys[scoring]) + 1);
            KickOff();
            return;
        }
        if ((sinceCheck += Clock.PhysicsStep) < BallStuckCheckSeconds) return;
        sinceCheck = 0;
        if (MatchMap.Instance?.IsLost?.Invoke(body.Position) == true || IsLost(Vector3.Distance(body.Position, kickOff), Vector3.Distance(body.Position, prevBallPosition))) KickOff();
        prevBallPosition = body.Position;
    }

    private void KickOff()
    {
        Ball.Put(kickOff, Quaternion.Identity);
        (sinceCheck, prevBallPosition) = (0, kickOff);
    }

    private void Cheer(int scoring)
    {
        var goal = Goals[1 - scoring];
        for (var i = 0; i < 160 * Quality.Particles; i++)
        {
            var place = goal.position + Vector3.Transform(new Vector3(Draw.Float(-8, 8), FootballDesign.GoalHeight, 0), goal.rotation);
            papers.Emit(place, new Vector3(Draw.Float(-4, 4), Draw.Float(3, 11), Draw.Float(-4, 4)), color: i % 3 == 0 ? Color.White : Colors[scoring]);
        }
        Sound.Play("event:/Games/Cheer", goal.position);
        if (GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is not { } car || Vector3.Distance(car.Position, kickOff) > Earshot) return;
        UIObject.instance?.NotificationPanel.ShowNotification($"{LocalizationService.Instance.GetTextByKey(Cheers[scoring])} {shown[0] ?? 0} : {shown[1] ?? 0}", 3, Icon.Star, withFlash: true);
    }
}
