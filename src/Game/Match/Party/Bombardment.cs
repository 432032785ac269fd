using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.Match.Party;

/// <summary>A bomb out of the sky. A ring on the ground closes where it will fall, so that players can get away.</summary>
public sealed class Bombardment : Component
{
    /// <summary>Seconds.</summary>
    private const float LongestLife = 20, vfxDuration = 3;
    private const float Gravity = 9.81f;
    /// <summary>The scale of the ring while the bomb is still at the height from which it falls.</summary>
    private const float WidestRing = 3;
    /// <summary>Metres from the middle of the ring to its line, at scale 1.</summary>
    private const float RingRadius = 1.9f;
    /// <summary>Metres up to which the player feels the impact, and up to which he hears it.</summary>
    private const float FarthestShake = 50, FarthestSound = 200;

    private SceneObject shell = null!, mark = null!, explosionVFX = null!;
    private Bombardment_detection shockWave = null!;
    private SoundSource source = null!;
    private Vector3? ground;
    private float height, speed;
    private bool hasLanded;

    private float AwayFromPlayer => MatchCarSpawner.Instance?.PlayerCarTransform is { } car ? Vector3.Distance(car.Position, Transform.Position) : 0;

    public void DestroyBomb() => Object.Destroy();

    /// <summary>Lets a bomb that a car carried explode like those out of the sky.</summary>
    internal static void GoOff(Vector3 place)
    {
        var bomb = Template.Create<Bombardment>("Game/Bombardment")!;
        bomb.Transform.Position = place;
        bomb.Land();
    }

    protected override void OnStart()
    {
        if (hasLanded) return;
        After(LongestLife, DestroyBomb);
        var from = Transform.Position;
        if (PhysicsWorld.Ray(from, -Vector3.UnitY, 1000, out var hit, Landing.Ground)) ground = hit.Point;
        height = from.Y - (ground?.Y ?? 0);
        Sounds(OrvoSettings.Instance.bombFallsClip);
    }

    protected override void OnFrame()
    {
        if (hasLanded)
        {
            // After the impact the ring shows how far the blast has come.
            DrawRing(shockWave.Radius / RingRadius);
            return;
        }
        speed += Gravity * Clock.FrameTime;
        var step = speed * Clock.FrameTime;
        if (PhysicsWorld.Ray(Transform.Position, -Vector3.UnitY, step, out var hit))
        {
            Transform.Position = hit.Point;
            Land();
            return;
        }
        Transform.Position -= step * Vector3.UnitY;
        DrawRing(Maths.Lerp(1, WidestRing, (Transform.Position.Y - (ground?.Y ?? 0)) / height));
    }

    internal static void Build(SceneObject thing)
    {
        var bomb = thing.Add<Bombardment>();
        bomb.shell = new SceneObject("Shell", thing);
        PartyLooks.Put(bomb.shell, "Shell");
        bomb.mark = new SceneObject("Mark", thing) { Active = false };
        bomb.mark.Add<RayVFX>().SetSettings(Theme.Bad, RayVFX.Target);
        bomb.shockWave = thing.Add<Bombardment_detection>();
        bomb.source = thing.Add<SoundSource>(static sound =>
            (sound.Group, sound.Spatial, sound.MinDistance, sound.MaxDistance) = ("Master/Sfx", 1, FarthestSound, 2 * FarthestSound));
        bomb.explosionVFX = PartyLooks.Explosion(thing);
    }

    private void DrawRing(float scale)
    {
        mark.Active = ground is not null && scale > 0;
        if (ground is not { } spot) return;
        mark.Transform.Position = spot;
        mark.Transform.LocalScale = new Vector3(scale, 1, scale);
    }

    private void Land()
    {
        hasLanded = true;
        shell.Active = mark.Active = false;
        explosionVFX.Active = true;
        After(vfxDuration, DestroyBomb);
        var away = Math.Min(AwayFromPlayer / FarthestShake, 1);
        Tarvo_Camera.Instance?.Quake((1 - away * away) * 0.6f);
        Sounds(Draw.Chance(0.5f) ? OrvoSettings.Instance.bombDrop0Clip : OrvoSettings.Instance.bombDrop1Clip);
        // The blast is over a little before its fire and smoke.
        shockWave.Expand(vfxDuration - 0.6f);
    }

    private void Sounds(string clip)
    {
        source.Volume = 1 - Math.Min(AwayFromPlayer / FarthestSound, 1);
        source.Play(Sound.Clip(clip));
    }
}
