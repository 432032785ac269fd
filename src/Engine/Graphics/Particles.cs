using System.Runtime.InteropServices;
using Orvo.Engine.Physics;

namespace Orvo.Engine.Graphics;

/// <summary>A value drawn anew for each particle.</summary>
public readonly record struct Spread(float From, float To)
{
    public static implicit operator Spread(float value) => new(value, value);
}

public enum EmitterShape { Point, Cone, Sphere, Box }

/// <summary>One of the small pictures of <see cref="Particles"/>. Age and life are in seconds, the size in metres, angle and spin in degrees.</summary>
public struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;
    public Color Color;
    public float Size;
    public float Age;
    public float Life;
    public float Angle;
    public float Spin;

    /// <summary>As <see cref="Particles.StartTile"/>.</summary>
    public float Tile;

    /// <summary>The ground below it: height at the origin, rise along x and along z; w is 1 when there is none.</summary>
    public Vector4 Ground;
}

/// <summary>Smoke, sparks, dust, flames: many small pictures that fly, change and vanish.</summary>
public sealed class Particles : MeshRenderer
{
    private readonly QuadMesh quads = new("Particles") { HasGround = true };
    private readonly List<Particle> live = [];
    private Random random = new(1);
    private Vector3 lastPlace;
    private Vector3 ownVelocity;
    /// <summary>New particles that are due by now; a part of one waits for the next frame.</summary>
    private float due;
    private float time;
    private bool hasPlace;

    public Particles()
    {
        Mesh = quads.Mesh;
        Material = new Material("Particles");
        Shadows = Shadows.Off;
        ReceivesShadows = false;
    }

    /// <summary>New particles each second.</summary>
    public float Rate { get; set; } = 10;
    /// <summary>New particles for each metre that the emitter moves.</summary>
    public float RateByDistance { get; set; }

    /// <summary>Whether new ones appear; live ones go on either way.</summary>
    public bool Emits { get; set; } = true;

    /// <summary>Seconds after which it stops by itself, unless it repeats.</summary>
    public float Duration { get; set; } = 5;
    public bool Repeats { get; set; } = true;
    public bool PlaysAtStart { get; set; } = true;

    /// <summary>How many particles there can be at a time.</summary>
    public int Most { get; set; } = 1000;

    // What each new particle gets: seconds, metres a second, metres, degrees, degrees a second.
    public Spread Life { get; set; } = 2;
    public Spread Speed { get; set; } = 1;
    public Spread Size { get; set; } = 0.3f;
    public Spread Angle { get; set; } = 0;
    public Spread Spin { get; set; } = 0;
    public Color Color { get; set; } = Color.White;
    public Gradient? ColorOverLife { get; set; }
    public Curve? SizeOverLife { get; set; }

    /// <summary>
    /// A steady push in m/s², along the emitter's axes unless it is meant for the world. Particles that are not <see cref="InWorld"/> know only the
    /// emitter's axes, also for their gravity.
    /// </summary>
    public Vector3 Force { get; set; }
    public bool ForceInWorld { get; set; }
    /// <summary>How strongly they fall: 1 as a stone does, less than 0 to rise.</summary>
    public float Gravity { get; set; }

    /// <summary>The ground that smoke rises from; it thins out there in place of being cut off. Null for none.</summary>
    public (Vector3 Place, Vector3 Normal)? Ground { get; set; }

    /// <summary>How much of its speed a particle loses each second, 0 to 1. With 1 or more it stands still after a moment.</summary>
    public float Drag { get; set; }

    /// <summary>Share of the emitter's own velocity that particles take along.</summary>
    public float Inherit { get; set; }

    /// <summary>The emitter's velocity where its movement does not tell: a spinning wheel, for example.</summary>
    public Vector3? EmitterVelocity { get; set; }

    public EmitterShape Shape { get; set; } = EmitterShape.Cone;
    public Vector3 ShapePosition { get; set; }
    public Vector3 ShapeAngles { get; set; }

    /// <summary>Radius of the cone's mouth or of the sphere (x), or the box's sides.</summary>
    public Vector3 ShapeSize { get; set; } = new(0.1f);

    /// <summary>How far the cone opens, in degrees.</summary>
    public float ShapeAngle { get; set; } = 15;

    /// <summary>Particles stay where they are when the emitter moves on.</summary>
    public bool InWorld { get; set; } = true;

    /// <summary>How many tiles the picture has; a particle shows one at a time.</summary>
    public (int Across, int Down) Tiles { get; set; } = (1, 1);
    /// <summary>The first tile that is shown, as a share of all of them, 0 to 1.</summary>
    public float StartTile { get; set; }
    /// <summary>How many tiles are shown over a life.</summary>
    public float TilesOverLife { get; set; }

    /// <summary>Draws particles longer by the distance that they fly in this many seconds.</summary>
    public float Stretch { get; set; }

    /// <summary>Where its random numbers begin: it looks the same each time it is shown.</summary>
    public int Seed { get; set; } = 1;

    public bool IsPlaying { get; private set; }
    public int Count => live.Count;

    /// <summary>A particle has met something solid, which is its end. While nobody listens, they fly through everything.</summary>
    public event Action<Hit>? Landed;

    /// <summary>The live particles, to read and to change.</summary>
    public Span<Particle> Live => CollectionsMarshal.AsSpan(live);

    public void Play(bool withChildren = true)
    {
        IsPlaying = true;
        time = due = 0;
        hasPlace = false;
        if (withChildren) ForChildren(static child => child.Play(withChildren: false));
    }

    public void Stop(bool withChildren = true, bool clear = false)
    {
        IsPlaying = false;
        if (clear) live.Clear();
        if (!withChildren) return;
        if (clear) ForChildren(static child => child.Stop(withChildren: false, clear: true));
        else ForChildren(static child => child.Stop(withChildren: false));
    }

    public void Clear() => live.Clear();

    /// <summary>Makes particles at once, whether or not the system plays.</summary>
    public void Emit(int count)
    {
        for (var i = 0; i < count && live.Count < Most; i++) live.Add(New(0));
    }

    /// <summary>Makes one particle of this kind at a place; what is not given is picked at random as usual.</summary>
    public void Emit(Vector3 position, Vector3 velocity, float? size = null, float? life = null, Color? color = null)
    {
        if (live.Count >= Most) return;
        live.Add(New(0) with { Position = position, Velocity = velocity, Size = size ?? Pick(Size), Life = life ?? Pick(Life), Color = color ?? Color });
    }

    internal override Matrix4x4 Matrix => InWorld ? Matrix4x4.Identity : base.Matrix;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        random = new Random(Seed);
        if (PlaysAtStart) Play(withChildren: false);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        live.Clear();
        IsPlaying = false;
    }

    protected override void OnLateFrame()
    {
        var dt = Clock.FrameTime;
        if (dt <= 0) return;
        Move(dt);
        if (IsPlaying) EmitDue(dt);
        Measure();
    }

    internal override void Face(in View view)
    {
        var camera = view.Camera.Transform;
        var (right, up) = (camera.Right, camera.Up);
        var toLocal = InWorld ? Matrix4x4.Identity : Transform.WorldInverse;
        if (!InWorld) (right, up) = (Vector3.TransformNormal(right, toLocal), Vector3.TransformNormal(up, toLocal));
        var eye = Vector3.Transform(view.Eye, toLocal);
        var isPuff = Material?.Kind.IsPuff == true;
        quads.Begin(live.Count);
        foreach (ref readonly var particle in Live)
        {
            var t = Math.Clamp(particle.Age / particle.Life, 0, 1);
            var size = particle.Size / 2 * (SizeOverLife?.Evaluate(t) ?? 1);
            var color = ColorOverLife is null ? particle.Color : particle.Color * ColorOverLife.Evaluate(t);
            Vector3 x, y;
            if (Stretch > 0 && particle.Velocity.LengthSquared() > 1e-4f)
            {
                var way = Vector3.Normalize(particle.Velocity);
                y = way * (size + particle.Velocity.Length() * Stretch / 2);
                x = Vector3.Cross(way, particle.Position - eye);
                x = x.LengthSquared() > 1e-8f ? Vector3.Normalize(x) * size : right * size;
            }
            else
            {
                var (sin, cos) = MathF.SinCos(particle.Angle * Maths.ToRadians);
                x = (right * cos + up * sin) * size;
                y = (up * cos - right * sin) * size;
            }
            var uv = TileOf(particle);
            if (isPuff)
            {
                var seen = PartSeen(color.A);
                if (seen == 0) continue;
                (x, y, uv) = (x * seen, y * seen, new Vector4(0.5f - seen / 2, 0.5f - seen / 2, 0.5f + seen / 2, 0.5f + seen / 2));
            }
            var p = particle.Position;
            quads.Add(p - x - y, p - x + y, p + x + y, p + x - y, uv, color, color, particle.Ground);
        }
        quads.End();
    }

    /// <summary>The part of the picture that a particle shows now: left, top, right and bottom, as shares of it.</summary>
    internal Vector4 TileOf(in Particle particle)
    {
        var tiles = Tiles.Across * Tiles.Down;
        if (tiles <= 1) return new Vector4(0, 0, 1, 1);
        var tile = (int)(particle.Tile * tiles + particle.Age / particle.Life * TilesOverLife + 1e-3f) % tiles;
        var (w, h) = (1f / Tiles.Across, 1f / Tiles.Down);
        return new Vector4(tile % Tiles.Across * w, tile / Tiles.Across * h, (tile % Tiles.Across + 1) * w, (tile / Tiles.Across + 1) * h);
    }

    /// <summary>
    /// How much of a puff's square, from the middle on, is dense enough to be seen; the rest is not drawn. Faint puffs are the largest and the most,
    /// and without a graphics card every pixel costs the same.
    /// </summary>
    private static float PartSeen(float density)
    {
        // A puff thins out with the third power of the way to its rim.
        const float Least = 0.003f;
        return density <= Least ? 0 : MathF.Sqrt(1 - MathF.Cbrt(Least / density));
    }

    private void Move(float dt)
    {
        var push = (ForceInWorld || !InWorld ? Force : Transform.DirectionToWorld(Force)) + new Vector3(0, -9.81f * Gravity, 0);
        var keep = MathF.Pow(1 - Math.Clamp(Drag, 0, 0.9999f), dt);
        var next = 0;
        for (var i = 0; i < live.Count; i++)
        {
            var particle = live[i];
            particle.Age += dt;
            if (particle.Age >= particle.Life) continue;
            particle.Velocity = (particle.Velocity + push * dt) * keep;
            if (Landed is not null && Lands(particle, dt)) continue;
            particle.Position += particle.Velocity * dt;
            particle.Angle += particle.Spin * dt;
            live[next++] = particle;
        }
        live.RemoveRange(next, live.Count - next);
    }

    private bool Lands(in Particle particle, float dt)
    {
        var way = particle.Velocity * dt;
        if (!PhysicsWorld.Ray(particle.Position, way, way.Length(), out var hit)) return false;
        Landed!(hit);
        return true;
    }

    private void EmitDue(float dt)
    {
        var place = Transform.Position;
        var moved = hasPlace ? place - lastPlace : Vector3.Zero;
        lastPlace = place;
        hasPlace = true;
        time += dt;
        if (time >= Duration && !Repeats)
        {
            IsPlaying = false;
            return;
        }
        if (!Emits)
        {
            due = 0;
            return;
        }
        ownVelocity = EmitterVelocity ?? moved / dt;
        due += (Rate * dt + RateByDistance * moved.Length()) * Quality.Particles;
        var count = (int)due;
        due -= count;
        for (var i = 0; i < count && live.Count < Most; i++)
        {
            // Spread along the way since the last frame, or fast emitters would leave heaps.
            var share = (i + random.NextSingle()) / count;
            var particle = New(share * dt);
            if (InWorld) particle.Position -= moved * share;
            live.Add(particle);
        }
    }

    private Particle New(float age)
    {
        var (from, direction) = Start();
        var turn = Maths.FromAngles(ShapeAngles);
        var position = ShapePosition + Vector3.Transform(from, turn);
        direction = Vector3.Transform(direction, turn);
        if (InWorld)
        {
            position = Transform.PointToWorld(position);
            direction = Transform.DirectionToWorld(direction);
        }
        var velocity = direction * Pick(Speed) + (InWorld ? ownVelocity * Inherit : Vector3.Zero);
        return new Particle
        {
            Position = position + velocity * age,
            Velocity = velocity,
            Age = age,
            Life = Math.Max(0.01f, Pick(Life)),
            Size = Pick(Size),
            Angle = Pick(Angle),
            Spin = Pick(Spin),
            Color = Color,
            Tile = StartTile,
            Ground = Plane(),
        };
    }

    private Vector4 Plane()
    {
        if (Ground is not { } ground || ground.Normal.Y < 0.3f) return Vector4.UnitW;
        var (x, z) = (-ground.Normal.X / ground.Normal.Y, -ground.Normal.Z / ground.Normal.Y);
        return new Vector4(ground.Place.Y - x * ground.Place.X - z * ground.Place.Z, x, z, 0);
    }

    private (Vector3 From, Vector3 Direction) Start()
    {
        switch (Shape)
        {
            case EmitterShape.Cone:
                var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
                var off = MathF.Sqrt(random.NextSingle());
                var open = off * ShapeAngle * Maths.ToRadians;
                return (new Vector3(cos, sin, 0) * (off * ShapeSize.X), new Vector3(cos * MathF.Sin(open), sin * MathF.Sin(open), MathF.Cos(open)));
            case EmitterShape.Sphere:
                var way = Vector3.Normalize(new Vector3(PlusOrMinus(), PlusOrMinus(), PlusOrMinus()) + new Vector3(1e-5f));
                return (way * (ShapeSize.X * MathF.Cbrt(random.NextSingle())), way);
            case EmitterShape.Box:
                return (new Vector3(PlusOrMinus(), PlusOrMinus(), PlusOrMinus()) * ShapeSize / 2, Vector3.UnitZ);
            default:
                return (Vector3.Zero, Vector3.UnitZ);
        }

        float PlusOrMinus() => random.NextSingle() * 2 - 1;
    }

    private float Pick(Spread spread) => spread.From + (spread.To - spread.From) * random.NextSingle();

    private void Measure()
    {
        var center = InWorld ? Transform.Position : Vector3.Zero;
        var (min, max) = (center, center);
        foreach (ref readonly var particle in Live)
        {
            var reach = new Vector3(particle.Size * 0.75f);
            min = Vector3.Min(min, particle.Position - reach);
            max = Vector3.Max(max, particle.Position + reach);
        }
        LocalBounds = new Bounds(min, max);
    }

    private void ForChildren(Action<Particles> action)
    {
        foreach (var child in Object.GetInChildren<Particles>(hidden: true))
            if (child != this) action(child);
    }
}
