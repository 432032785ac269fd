using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;

namespace Orvo.Game.World.Wilds;

/// <summary>A whirl of dust that runs over the plain, and begins anew where it began.</summary>
[OnMaps("dust devil")]
public sealed class DustDevilDesign : MapThing
{
    protected override void Build(SceneObject thing)
    {
        var whirl = new SceneObject("Whirl", thing);
        whirl.Add<WaySpawner>(way => way.Pivot = thing.Transform);
        whirl.Add<Particles>(static dust =>
        {
            (dust.Material, dust.Color, dust.Rate, dust.Most, dust.InWorld) = (new Material("Particles/Smoke"), Color.Hex("#B9824F").WithAlpha(0.5f), 80, 260, false);
            (dust.Shape, dust.ShapeSize, dust.ShapeAngles, dust.ShapeAngle) = (EmitterShape.Cone, new Vector3(0.7f), new Vector3(-90, 0, 0), 13);
            (dust.Life, dust.Speed, dust.Size) = (new Spread(1.8f, 3), new Spread(3, 5), new Spread(0.9f, 1.6f));
            (dust.Angle, dust.Spin, dust.SizeOverLife) = (new Spread(0, 360), new Spread(200, 380), Curve.Linear(0, 0.6f, 1, 2.6f));
            dust.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.15f, Color.White), new(1, Color.White.WithAlpha(0)));
        });
    }
}

/// <summary>Runs the same way again and again, ever slower, and leaves something behind at each step.</summary>
public sealed class WaySpawner : Component
{
    private const float Steepest = 4;

    private double nextRun;
    private float startSpeed, spawnDur;
    private Vector3 stepPosition;
    private Particles traces = null!;

    public Transform Pivot { get; set; } = null!;

    /// <summary>Metres a second at the start, and the share that is left of it a second later.</summary>
    public float Speed { get; set; } = 9;
    public float Drag { get; set; } = 0.93f;
    public float RepeatingTime { get; set; } = 24;

    /// <summary>Metres from one trace to the next, and seconds for which it leaves any.</summary>
    public float SpawnRate { get; set; } = 2;
    public float SpawnDuration { get; set; } = 20;

    /// <summary>Told of each trace.</summary>
    public event Action<Vector3>? Dropped;

    public void StartRun()
    {
        (startSpeed, spawnDur, stepPosition) = (Speed, SpawnDuration, Pivot.Position);
        Transform.SetPose(Pivot.Position, Pivot.Rotation);
    }

    public void Step(float seconds)
    {
        startSpeed *= MathF.Pow(Drag, seconds);
        spawnDur -= seconds;
        var place = Transform.Position + Transform.Forward * (startSpeed * seconds);
        Transform.Position = place;
        if (spawnDur <= 0 || Vector3.Distance(place, stepPosition) < SpawnRate) return;
        if (PhysicsWorld.Ray(place + Steepest * Vector3.UnitY, -Vector3.UnitY, 2 * Steepest, out var ground, GameLayers.HidesCars)) place.Y = ground.Point.Y;
        Transform.Position = stepPosition = place;
        Dropped?.Invoke(place);
    }

    protected override void OnWake()
    {
        traces = new SceneObject("Traces", Object).Add<Particles>(static dust =>
        {
            (dust.Material, dust.Emits, dust.Most, dust.Color) = (new Material("Particles/Smoke"), false, 60, Color.Hex("#BC8755").WithAlpha(0.5f));
            (dust.Size, dust.Life, dust.SizeOverLife) = (new Spread(1.2f, 2.2f), new Spread(2, 3.5f), Curve.Linear(0, 0.5f, 1, 2));
            dust.ColorOverLife = new Gradient(new(0, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        Dropped += place => traces.Emit(place, Vector3.UnitY * 0.4f);
    }

    protected override void OnPhysicsStep()
    {
        if (Clock.Time >= nextRun)
        {
            nextRun = Clock.Time + RepeatingTime;
            StartRun();
        }
        Step(Clock.PhysicsStep);
    }
}
