/*
 * Starts rocket shows at moments that each game works out for itself from the map's clock, so no
 * message is sent. The design hands its interval to a Firework, which compares the number of
 * intervals gone by with the last one it saw, and starts a show when it changes. That number also
 * seeds the rockets' random values. Launch spaces the rockets out, and each flies and bursts in a
 * routine of its own, feeding the two particle systems made in OnWake.
 */
using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Shows;

/// <summary>Tubes on the ground from which rockets rise every now and then.</summary>
[OnMaps("firework", GameType.FreeRoam)]
public sealed class FireworkDesign : MapThing
{
    /// <summary>Seconds from one launch to the next.</summary>
    public int RunInterval = 45;

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "FireworkTubes").Levels = [new DetailLevel(140, null)];
        // 0.8 high with its centre at 0.4, so the box stands on the ground.
        thing.Add<BoxCollider>(static box => (box.Size, box.Center) = (new Vector3(2, 0.8f, 1.1f), new Vector3(0, 0.4f, 0)));
        thing.Add<Firework>(show => show.RunInterval = RunInterval);
    }
}

/// <summary>Goes off for all players of a room at the same moments, and looks the same to all.</summary>
public sealed class Firework : Component
{
    private const int Rockets = 7, Stars = 170, SparksEachSecond = 180;
    private const float BetweenRockets = 0.6f, Farthest = 900, SpeedOfSound = 340;
    private static readonly Color[] Colors = [Theme.Gold, Theme.Info, Theme.Rarity(3), Theme.Good, Theme.Accent, Theme.Premium];

    private Particles glow = null!, stars = null!;
    private long lastLaunch;

    /// <summary>
    /// Must be above zero, as LaunchesUntil divides by it, and equal for all players. A change that
    /// alters the count sets off a launch at the next frame.
    /// </summary>
    public int RunInterval { get; set; } = 10;

    /// <summary>How many launches there have been until some second of the room's time.</summary>
    public static long LaunchesUntil(double seconds, int interval) => (long)Math.Floor(seconds / interval);

    protected override void OnWake()
    {
        var (lit, faint, gone) = (Color.White, Color.White.WithAlpha(0.15f), Color.White.WithAlpha(0));
        glow = Make("Glow", 320, new Gradient(new(0, lit), new(0.5f, lit), new(1, gone)));
        // The stars flicker before they go out.
        stars = Make("Stars", 4 * Stars, new Gradient(new(0, lit), new(0.62f, lit), new(0.7f, faint), new(0.76f, lit), new(0.84f, faint), new(0.9f, lit), new(1, gone)));
        (stars.Drag, stars.Gravity, stars.Stretch) = (0.8f, 0.3f, 0.13f);
        Probes.Add("fireworks", () => lastLaunch);
    }

    /// <summary>
    /// Takes the running count as seen, so that joining starts no show: with 45 seconds, second 100
    /// gives 2, and the next launch comes at 135.
    /// </summary>
    protected override void OnStart() => lastLaunch = LaunchesUntil(MapClock.Now, RunInterval);

    protected override void OnFrame()
    {
        var launches = LaunchesUntil(MapClock.Now, RunInterval);
        if (launches == lastLaunch) return;
        // Noted even if the camera is too far away, or coming nearer later would start a show that
        // is long under way.
        lastLaunch = launches;
        if (Camera.Main is { } camera && Vector3.Distance(camera.Transform.Position, Transform.Position) < Farthest) StartRoutine(Launch(new Random((int)launches)));
    }

    private IEnumerator Launch(Random draw)
    {
        for (var i = 0; i < Rockets; i++)
        {
            // The order of the draws from here on is part of what players share: another draw in
            // between would change all later rockets.
            var lean = new Vector3(draw.NextSingle() - 0.5f, 0, draw.NextSingle() - 0.5f) * 26;
            var color = draw.Next(Colors.Length);
            StartRoutine(Fly(lean with { Y = 52 + 10 * draw.NextSingle() }, Colors[color], Colors[(color + 1) % Colors.Length], 1.6f + 0.4f * draw.NextSingle()));
            yield return Wait.Seconds(BetweenRockets);
        }
    }

    private IEnumerator Fly(Vector3 speed, Color rim, Color heart, float seconds)
    {
        var place = Transform.Position + Vector3.UnitY;
        Sound.Play("event:/World/FireworkRises", place);
        // The fraction in due carries over: at 0.02 seconds a frame it is 3.6, then 4.2, which
        // gives 3 sparks, then 4.
        for (var due = 0f; seconds > 0; seconds -= Clock.FrameTime)
        {
            // Comes before sparks and movement, so that both use one speed and the last spark lies
            // where the rocket arrives.
            speed.Y -= 9.81f * Clock.FrameTime;
            // Sparks are spread along the flight since the last frame, so that their line has no gaps on a slow computer.
            due = due % 1 + SparksEachSecond * Clock.FrameTime;
            for (var i = 1; i <= (int)due; i++) glow.Emit(place + speed * (Clock.FrameTime * i / (int)due), Vector3.Zero, size: 1.1f, life: 0.45f, Color.Hex("#FFC98A"));
            place += speed * Clock.FrameTime;
            yield return null;
        }
        var away = Camera.Main is { } camera ? Vector3.Distance(camera.Transform.Position, place) : 0;
        // Stars grow with the distance, so that they are seen from afar.
        var bright = Math.Max(1, away / 170);
        glow.Emit(place, Vector3.Zero, size: 12, life: 0.2f, Color.White);
        glow.Emit(place, Vector3.Zero, size: 70, life: 0.6f, rim.WithAlpha(0.25f));
        Burst(Stars, 56, 1.3f, rim);
        Burst(Stars / 3, 26, 1, heart);
        // The bang trails the flash: at 680 metres by two seconds.
        yield return Wait.Seconds(away / SpeedOfSound);
        Sound.Play("event:/World/FireworkBursts", place);

        void Burst(int most, float fast, float size, Color color)
        {
            var count = (int)(most * Math.Clamp(Quality.Particles, 0.6f, 1));
            for (var i = 0; i < count; i++)
                stars.Emit(place, speed * 0.3f + Ray(i, count) * (fast * Draw.Float(0.92f, 1)), size * bright * Draw.Float(0.7f, 1), Draw.Float(1.7f, 2.5f), color);
        }
    }

    /// <summary>Directions that lie evenly round a ball.</summary>
    private static Vector3 Ray(int number, int count)
    {
        const float GoldenAngle = 2.39996f;
        // Equal steps in height cut a ball into bands of equal area. Four stars get 0.75, 0.25,
        // -0.25 and -0.75; the half keeps them off the poles.
        var height = 1 - 2 * (number + 0.5f) / count;
        var (sin, cos) = MathF.SinCos(number * GoldenAngle);
        return new Vector3(cos, 0, sin) * MathF.Sqrt(1 - height * height) + Vector3.UnitY * height;
    }

    private Particles Make(string name, int most, Gradient fading) => new SceneObject(name, Object).Add<Particles>(made =>
        (made.Material, made.Emits, made.Most, made.ColorOverLife) = (new Material("Particles/Additive"), false, most, fading));
}
