/*
 * Pushes a ball with one car over a line with delay, jitter and loss, and notes at each physics
 * step where this process sees the ball. Begin builds field and ball, then adds a Witness to the
 * ball and a Chaser to the car, which stays off until an order comes. Obey switches the Chaser,
 * and Look hands over what the Witness has gathered.
 */
using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Props;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Benchmarks;

/// <summary>One of those who push a ball for <see cref="BallBenchmark"/>, over a bad line. "push" sends his car after it, "rest" stops him.</summary>
internal sealed class KickerBenchmark : GuestBenchmark
{
    public const string Only = "kicker";

    private Chaser chaser = null!;
    private Witness witness = null!;

    public override string Name => Only;
    protected override GameType Mode => GameType.Crown;
    protected override Maps Map => Maps.ArenaStadium;
    protected override LineQuality? Line => new() { Delay = 50, Jitter = 10, Loss = 0.05 };

    protected override void Begin()
    {
        HunterBenchmark.Build();
        var ball = MakeBall();
        Until(static () => GameManager.Instance!.currentGameMode.gameState == GameState.Started);
        witness = ball.Object.Add<Witness>();
        chaser = MatchCarSpawner.Instance!.PlayerCarObj!.Add<Chaser>(chaser => (chaser.Ball, chaser.Enabled) = (ball, false));
        MatchCarSpawner.Instance.PlayerCarController!.externalController = true;
    }

    protected override void Obey(string order)
    {
        chaser.Enabled = order == "push";
        // The disabled Chaser no longer writes these inputs at each step, so the brake stays on.
        if (!chaser.Enabled) (chaser.Car.gasInput, chaser.Car.brakeInput) = (0, 1);
    }

    protected override string Look() => witness.Tell();

    /// <summary>As high as a car and as heavy as a man.</summary>
    private static Body MakeBall()
    {
        // Each process makes its own ball, so the id is a constant on which they agree.
        const int View = 30;
        var ball = new SceneObject("Ball");
        ball.Transform.Position = new Vector3(0, BallBenchmark.Radius, 0);
        ball.Add<SphereCollider>(static round => (round.Radius, round.Surface) = (BallBenchmark.Radius, Surface.Named("Rubber")));
        ball.Add<NetworkView>(static view => view.Id = View);
        var body = ball.Add<Body>(static body => (body.Mass, body.LinearDamping, body.AngularDamping) = (80, 0.25f, 0.25f));
        ball.Add<SharedBody>();
        return body;
    }

    private sealed class Chaser : Component
    {
        public Body Ball { get; set; } = null!;
        public Tarvo_CarControllerV3 Car => Object.Get<Tarvo_CarControllerV3>()!;

        protected override void OnPhysicsStep()
        {
            var toBall = Transform.DirectionToLocal(Ball.Position - Transform.Position);
            // The angle is in radians: 0.2 gives 0.32 of full lock. Beyond 1 / 1.6 = 0.625, about
            // 36 degrees, he steers fully, also when the ball lies behind him.
            Car.steerInput = Math.Clamp(MathF.Atan2(toBall.X, toBall.Z) * 1.6f, -1, 1);
            (Car.gasInput, Car.brakeInput) = (Car.Speed < 55 ? 1 : 0, 0);
        }
    }

    /// <summary>Records where the ball is, by the server's time, which all players share.</summary>
    private sealed class Witness : Component
    {
        private readonly List<string> notes = [];
        private Body ball = null!;
        private Vector3 before, speedBefore;

        protected override void OnWake() => (ball, before) = (Object.Get<Body>()!, Transform.Position);

        protected override void OnPhysicsStep()
        {
            var (time, place, speed) = (RoomClient.Current.ServerTime, ball.Position, ball.Velocity);
            // Metres moved beyond what the faster of the last two speeds explains. At 5 and 4 m/s
            // with a step of 0.02 s, a move of 0.35 m leaves 0.35 - 0.1 = 0.25; a move of 0.1 m or
            // less gives 0.
            var leap = Math.Max(0, Vector3.Distance(place, before) - Math.Max(speed.Length(), speedBefore.Length()) * Clock.PhysicsStep);
            (before, speedBefore) = (place, speed);
            var mine = Object.Get<NetworkView>()!.IsMine ? 1 : 0;
            notes.Add(string.Create(CultureInfo.InvariantCulture,
                $"{time:0.000};{place.X:0.000};{place.Y:0.000};{place.Z:0.000};{speed.Length():0.00};{mine};{leap:0.000}"));
        }

        /// <summary>All that was noted since the last time.</summary>
        public string Tell()
        {
            var told = string.Join('|', notes);
            // Cleared so that each note is told once. When there are none, "-" keeps the report
            // from being empty.
            notes.Clear();
            return told.Length > 0 ? told : "-";
        }
    }
}
