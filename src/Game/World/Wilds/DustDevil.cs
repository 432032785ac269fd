using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.World.Props;

namespace Orvo.Game.World.Wilds;

/// <summary>A whirl of dust that runs over the plain, again and again from the same place.</summary>
[OnMaps("dust devil")]
public sealed class DustDevilDesign : MapThing
{
    protected override void Build(SceneObject thing)
    {
        var whirl = new SceneObject("Whirl", thing);
        var way = whirl.Add<WaySpawner>(way => way.Pivot = thing.Transform);
        whirl.Add<Twister>(twister => twister.Way = way);
        whirl.Add<NearbySound>(static wind => (wind.Event, wind.Reach) = ("event:/World/DustDevil", 140));
    }
}

/// <summary>Bright and dark dust that wind round each other as they climb, out of a low cloud in which clods circle.</summary>
public sealed class Twister : Component
{
    /// <summary>The height of the whirl in metres, and the seconds that dust takes to the top.</summary>
    private const float High = 34, SecondsOfClimb = 5;

    /// <summary>Radians a second at the foot of the whirl; the wide top turns slower.</summary>
    private const float Turn = 7;

    /// <summary>Radians a second at which the two sources of dust circle each other. The whole whirl seems to turn as fast.</summary>
    private const float Swirl = 3;

    /// <summary>How quickly dust that was blown aside comes back into the funnel.</summary>
    private const float Pull = 2.5f;

    private Particles bright = null!, dark = null!, cloud = null!, clods = null!;

    public WaySpawner Way { get; set; } = null!;

    protected override void OnWake()
    {
        bright = Dust("Bright dust", "#E8CDB0", 0.5f);
        dark = Dust("Dark dust", "#8F6A4E", 0.6f);
        cloud = Rise("Cloud", "Particles/Smoke", Color.Hex("#D9B48C").WithAlpha(0.5f), 0.9f, 1.7f, 2.6f);
        (cloud.Rate, cloud.Size, cloud.SizeOverLife) = (20, new Spread(2, 3.4f), Curve.Linear(0, 0.7f, 1, 1.7f));
        cloud.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.2f, Color.White), new(1, Color.White.WithAlpha(0)));
        clods = Rise("Clods", "Particles/Dirt", Color.Hex("#8A5A34"), 2.2f, 2.4f, 1.6f);
        (clods.Rate, clods.Size) = (14, new Spread(0.12f, 0.4f));

        Particles Dust(string name, string color, float thick)
        {
            var made = Rise(name, "Particles/Smoke", Color.Hex(color).WithAlpha(thick), High / SecondsOfClimb, SecondsOfClimb, 0.3f);
            (made.Rate, made.Size, made.SizeOverLife) = (26, new Spread(1.8f, 2.8f), Curve.Linear(0, 0.8f, 1, 2.8f));
            made.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.08f, Color.White), new(0.55f, Color.White.WithAlpha(0.7f)), new(1, Color.White.WithAlpha(0)));
            return made;
        }

        Particles Rise(string name, string material, Color color, float speed, float life, float wide) => new SceneObject(name, Object).Add<Particles>(made =>
        {
            (made.Material, made.Color, made.InWorld, made.Most) = (new Material(material), color, false, 220);
            (made.Shape, made.ShapeSize, made.ShapeAngles, made.ShapeAngle) = (EmitterShape.Cone, new Vector3(wide), new Vector3(-90, 0, 0), 0);
            (made.Speed, made.Life) = (new Spread(0.9f * speed, speed), new Spread(0.8f * life, life));
            (made.Angle, made.Spin) = (new Spread(0, 360), new Spread(-60, 60));
        });
    }

    protected override void OnFrame()
    {
        bright.Emits = dark.Emits = cloud.Emits = clods.Emits = Way.IsSpawning;
        var (sin, cos) = MathF.SinCos((float)(Clock.Time * Swirl % MathF.Tau));
        dark.ShapePosition = -(bright.ShapePosition = new Vector3(cos, 0, sin));
        Whirl(bright, 0.9f);
        Whirl(dark, 0.9f);
        Whirl(cloud, 4);
        Whirl(clods, 2.2f);
    }

    /// <summary>Half the width of the whirl at a height.</summary>
    private static float Radius(float height) => 0.7f + 5 * MathF.Pow(height / High, 1.3f);

    /// <summary>The middle of the whirl at a height: it sways, more so higher up.</summary>
    private static Vector2 Middle(float height)
    {
        var (sin, cos) = MathF.SinCos((float)Clock.Time * 0.9f - height * 0.11f);
        return new Vector2(sin, cos) * (height * 0.05f);
    }

    /// <summary>Turns particles round the middle of the whirl, and draws them to their distance from it.</summary>
    /// <param name="wide">That distance as a share of the whirl's radius, or a multiple of it.</param>
    private static void Whirl(Particles caught, float wide)
    {
        var time = Clock.FrameTime;
        foreach (ref var particle in caught.Live)
        {
            var height = particle.Position.Y;
            var (middle, radius) = (Middle(height), Radius(height) * wide);
            var off = new Vector2(particle.Position.X, particle.Position.Z) - middle;
            var away = Math.Max(off.Length(), 0.01f);
            var (sin, cos) = MathF.SinCos(Turn * time / (0.5f + 0.25f * away));
            off = new Vector2(off.X * cos - off.Y * sin, off.X * sin + off.Y * cos) * (1 + (radius / away - 1) * Math.Min(1, Pull * time));
            (particle.Position.X, particle.Position.Z) = (middle.X + off.X, middle.Y + off.Y);
        }
    }
}

/// <summary>Runs the same way again and again, slowing down on each run, and leaves something behind at each step.</summary>
public sealed class WaySpawner : Component
{
    /// <summary>Metres by which the ground may rise or fall from one trace to the next.</summary>
    private const float Steepest = 4;

    private double nextRun;
    /// <summary>The speed of this run, which falls all the time.</summary>
    private float startSpeed;
    /// <summary>Seconds for which it still leaves traces.</summary>
    private float spawnDur;
    private Vector3 stepPosition;
    private Particles traces = null!;

    public Transform Pivot { get; set; } = null!;

    /// <summary>Metres a second at the start.</summary>
    public float Speed { get; set; } = 9;
    /// <summary>The share of that speed which is left a second later.</summary>
    public float Drag { get; set; } = 0.97f;
    /// <summary>Seconds from the start of one run to the next.</summary>
    public float RepeatingTime { get; set; } = 44;

    /// <summary>Metres from one trace to the next.</summary>
    public float SpawnRate { get; set; } = 2;
    /// <summary>Seconds for which it leaves any.</summary>
    public float SpawnDuration { get; set; } = 38;
    public bool IsSpawning => spawnDur > 0;

    /// <summary>Sent for each trace, with its place.</summary>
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
