using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Props;

/// <summary>
/// Makes a cone, a sign or a ball answer to being hit: it reports who hit it and how fast, and stands in its place again a while later. It needs no time
/// in any frame until it is hit.
/// </summary>
public sealed partial class CollisionHandler : Component
{
    /// <summary>The square of a speed at which things only lean against each other.</summary>
    private const float Leaning = 0.001f;

    /// <summary>Seconds after a hit until the leaves or the snow around the thing fly up.</summary>
    private const float Whirl = 0.1f;

    /// <summary>Degrees by which a hard hit narrows the player's view.</summary>
    private const float Flinch = 5;

    private readonly List<Collider> visitors = [];
    private IDisposable? waiting;
    private bool _isCollisionHandling;

    /// <summary>The leaves or the snow around the thing, which a hit whirls up; null where there is none.</summary>
    public ParticleVelocityModifier? VelocityModifier { get; set; }
    public bool OnlyForLocalPlayer { get; set; }

    /// <summary>Metres per second; only what is faster is a hard hit.</summary>
    public float VelocityThreshold { get; set; } = 10;
    public float CollisionVelocitySqr => VelocityThreshold * VelocityThreshold;

    /// <summary>Seconds between a hit and the answer; further hits meanwhile are one with it.</summary>
    public float EventsDelay { get; set; }

    /// <summary>How hard the thing pushes back when it is hit hard: newtons for each metre per second of the hit, for one physics step.</summary>
    public float CarStopForce { get; set; }

    /// <summary>A hard hit counts as a broken thing in the player's tricks.</summary>
    public bool CountsAsDestruction { get; set; } = true;

    /// <summary>Avatars that walk into it raise an event of their own, and not that of a soft hit.</summary>
    public bool DetectCharacter { get; set; }

    /// <summary>A car is heard when it hits softly.</summary>
    public bool CrashSound { get; set; } = true;

    /// <summary>Seconds for which a car that drives in makes no noise of other crashes.</summary>
    public float IgnoreSoundsTime { get; set; } = 0.2f;

    /// <summary>Anything hits it hard. For a car, the cars' own events below are raised, too; so it is with soft hits.</summary>
    public event Action? OnHighVelocity;
    public event Action? OnLowVelocity;
    public event Action? OnCharacterVelocity;
    public event Action? OnExit;

    /// <summary>Any car that touches it, with the direction in which the thing pushes back; zero when the car drives into a trigger.</summary>
    public event Action<CarTag, Vector3>? OnCarEntered;
    public event Action<CarTag>? OnCarHighVelocity;
    /// <summary>The same, with the direction in which the thing pushes back.</summary>
    public event Action<CarTag, Vector3>? OnCarHighVelocityWithNormal;
    public event Action<CarTag>? OnCarLowVelocity;

    protected override void OnContact(in Contact contact)
    {
        // The ground and other fixed things have no body, and hit nobody.
        if (contact.Other.Body is not null) Take(new Blow(contact.Other, contact.Point, contact.RelativeSpeed, contact.Normal));
    }

    protected override void OnTriggerEnter(Collider other)
    {
        var avatar = other.Object.Get<IMatchAvatar>();
        // A car's triggers are only sensors and hit nothing. An avatar has nothing but a trigger.
        if (other.Body is not { } body || other.IsTrigger && avatar is null) return;
        // A car has several colliders, but comes in once.
        var isInside = visitors.Exists(visitor => visitor.Body == body);
        visitors.Add(other);
        if (isInside) return;
        if (avatar is not null)
        {
            Meet(avatar, other);
            return;
        }
        body.Object.Get<Tarvo_CarControllerV3>()?.StartIgnoreCrashSounds(IgnoreSoundsTime);
        Take(new Blow(other, other.Transform.Position, body.Velocity, Vector3.Zero));
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (visitors.Remove(other) && !visitors.Exists(visitor => visitor.Body == other.Body)) Tell(OnExit);
    }

    protected override void OnDisabled() => visitors.Clear();

    private void Take(Blow blow)
    {
        if (OnlyForLocalPlayer && !blow.IsOfPlayer) return;
        Handle(() => Answer(blow));
    }

    /// <summary>One after the other: what comes while an answer is due is dropped.</summary>
    private void Handle(Action answer)
    {
        if (_isCollisionHandling) return;
        _isCollisionHandling = true;
        if (EventsDelay > 0) waiting = After(EventsDelay, Finish);
        else Finish();

        void Finish()
        {
            try
            {
                answer();
            }
            finally
            {
                _isCollisionHandling = false;
            }
        }
    }

    private void Answer(in Blow blow)
    {
        var (normal, car) = (blow.Normal, CarTag.GetCarTagFromCollider(blow.From));
        if (car is not null) Tell(OnCarEntered, listener => listener(car, normal));
        if (blow.Velocity.LengthSquared() <= CollisionVelocitySqr)
        {
            if (CrashSound) blow.From.Body?.Object.Get<Tarvo_CarControllerV3>()?.ReleaseCrashSound(blow.Velocity);
            if (car is not null) Tell(OnCarLowVelocity, listener => listener(car));
            Nudge(blow.Point, blow.Velocity);
            return;
        }
        Tell(OnHighVelocity);
        Whirlwind(blow.Point, blow.Velocity);
        if (!IsResetForced) ReturnLater();
        if (car is not null)
        {
            Tell(OnCarHighVelocity, listener => listener(car));
            Tell(OnCarHighVelocityWithNormal, listener => listener(car, normal));
        }
        if (blow.From.Body is not { } body) return;
        body.Push(-blow.Velocity * CarStopForce);
        if (!blow.IsOfPlayer) return;
        if (CountsAsDestruction) body.Object.Get<Tarvo_CarControllerV3>()?.IncrementDestructedObjectsCount();
        if (CarStopForce > 0) Tarvo_Camera.Instance?.collisionFOVModifier -= Flinch;
    }

    private void Meet(IMatchAvatar avatar, Collider body)
    {
        var point = body.Transform.Position;
        if (!DetectCharacter)
        {
            if (avatar.IsWalking) Nudge(point, Vector3.One);
            return;
        }
        if (OnlyForLocalPlayer && !avatar.IsLocal) return;
        Handle(() =>
        {
            if (avatar.Velocity.LengthSquared() < Leaning) return;
            Whirlwind(point, avatar.Velocity);
            Tell(OnCharacterVelocity);
        });
    }

    private void Nudge(Vector3 point, Vector3 velocity)
    {
        if (velocity.LengthSquared() < Leaning) return;
        Whirlwind(point, velocity);
        Tell(OnLowVelocity);
        if (ResetOnLowVelocity) ReturnLater();
    }

    private void Whirlwind(Vector3 point, Vector3 velocity)
    {
        if (VelocityModifier is { } lying) After(Whirl, () => lying.Alive()?.ModifyParticlesVelocity(point, velocity));
    }

    private void Tell(Action? listeners) => Tell(listeners, static listener => listener());

    /// <summary>A listener that fails keeps neither the others from hearing it nor the thing from returning.</summary>
    private void Tell<T>(T? listeners, Action<T> call) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                call(listener);
            }
            catch (Exception fault)
            {
                Log.Fault(fault, this);
            }
        }
    }

    /// <param name="Velocity">How fast the other one came at the thing, in metres per second. A trigger counts as standing still.</param>
    private readonly record struct Blow(Collider From, Vector3 Point, Vector3 Velocity, Vector3 Normal)
    {
        public bool IsOfPlayer { get; } = From.Object.Layer == GameLayers.CarCollider;
    }
}
