using Orvo.Engine.Animation;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.People.Movement;

/// <summary>Steps sound like the ground that they fall on.</summary>
public sealed class CharacterAudioController : Component
{
    private const string Footstep = "event:/Avatar/Footstep";
    /// <summary>Metres a second: a landing sounds like a step at this speed.</summary>
    private const float FastLanding = 7;
    private static readonly SoundParameter Area = SoundParameter.Named("Area"), Speed = SoundParameter.Named("Speed");

    private Vector3 lastStep;
    private double lastTime;

    public Animator Animator { get; set; } = null!;

    protected override void OnWake() => Animator.ClipEvent += OnClipEvent;

    protected override void OnDestroyed() => Animator.ClipEvent -= OnClipEvent;

    private void OnClipEvent(string name, float weight)
    {
        if (weight <= 0.5f) return;
        if (name == "OnFootstep") Step((float)(Vector3.Distance(Transform.Position, lastStep) / Math.Max(Clock.Time - lastTime, 0.1)));
        else if (name == "OnLand") Step(FastLanding);
        (lastStep, lastTime) = (Transform.Position, Clock.Time);
    }

    private void Step(float speed)
    {
        if (!PhysicsWorld.Ray(Transform.Position + Vector3.UnitY * 0.3f, -Vector3.UnitY, 0.8f, out var ground, without: Object.Get<Body>())) return;
        var sound = Sound.Create(Footstep);
        sound.Set(Area, Tarvo_GroundMaterials.Instance.IndexOf(ground.Collider.Surface));
        sound.Set(Speed, speed);
        sound.Place(ground.Point);
        sound.Start();
        sound.Release();
    }
}
