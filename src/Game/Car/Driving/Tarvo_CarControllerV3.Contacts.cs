using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

// Collisions: which impacts count, who hears of them, and what one sees and hears.
public sealed partial class Tarvo_CarControllerV3
{
    private const int SparksAtMost = 40;
    // Metres per second into a surface: up to this the car only scrapes along it, without the sound of a crash.
    private const float Scrape = 1.5f;
    /// <summary>A surface whose normal points up or down by more than this is no wall.</summary>
    private const float Steep = 0.5f;
    private static readonly TimeSpan _cooldownDestructed = TimeSpan.FromMilliseconds(50);
    private static readonly SoundParameter CrashForce = SoundParameter.Named("Force");

    /// <summary>When the car last broke something, or its count began anew.</summary>
    private DateTime _lastCollisionTime;
    private Routine? _ignoreSoundsRoutine;
    private Particles? sparks;

    /// <summary>The player's car hit something.</summary>
    public static event onTarvoPlayerCollision? OnTarvoPlayerCollision;

    /// <summary>This car hit something while the player drove it. Raised right after the event above, and only while that has a listener.</summary>
    public event onTarvoPlayerCollision? OnTarvoPlayerCollisionNonStatic;

    /// <summary>Metres per second.</summary>
    public float minimumCollisionForce = 5;

    /// <summary>
    /// Loose pieces of what the car just broke make no noise of their own. This has no effect: nothing in the game has their tag, "DestructiblePiece". The
    /// same goes for "NoCrashSound".
    /// </summary>
    public bool IgnoreCrashSounds { get; private set; }
    public int DestructedObjectsCount { get; private set; }

    /// <summary>Counts something that the car broke; what breaks in one blow counts once.</summary>
    public void IncrementDestructedObjectsCount()
    {
        if (DateTime.UtcNow - _lastCollisionTime <= _cooldownDestructed) return;
        DestructedObjectsCount++;
        _lastCollisionTime = DateTime.UtcNow;
    }

    public void ResetDestructedObjectsCount()
    {
        _lastCollisionTime = DateTime.UtcNow;
        DestructedObjectsCount = 0;
    }

    public void StartIgnoreCrashSounds(float time)
    {
        _ignoreSoundsRoutine?.Stop();
        _ignoreSoundsRoutine = StartRoutine(Ignore());

        IEnumerator Ignore()
        {
            IgnoreCrashSounds = true;
            yield return Wait.Seconds(time);
            IgnoreCrashSounds = false;
            _ignoreSoundsRoutine = null;
        }
    }

    /// <summary>The sound of a crash at this speed.</summary>
    public void ReleaseCrashSound(Vector3 velocity)
    {
        var settings = OrvoSettings.Instance;
        var crash = Sound.Create(IsHeardInside ? settings.CarCrashEventReference2d : settings.CarCrashEventReference3d);
        crash.Attach(Object);
        crash.Set(CrashForce, velocity.Length());
        crash.Start();
        crash.Release();
    }

    protected override void OnContact(in Contact contact)
    {
        // Another car has bumped into this one while it was parked.
        if (contact.Other.Body is { PushesAside: true }) isBumped |= stoodFor >= ParkingTime;
        var other = contact.Other.Body?.Object ?? contact.Other.Object;
        if (other.Tag == "NoCrashSound" || contact.Other.Object.Layer == GameLayers.Gears) return;
        if (contact.RelativeSpeed.Length() < minimumCollisionForce) return;
        if (OnTarvoPlayerCollision is not null && Tarvo_SceneManager.Instance.activePlayerVehicle == this)
        {
            OnTarvoPlayerCollision(this, contact);
            OnTarvoPlayerCollisionNonStatic?.Invoke(this, contact);
        }
        if (!IsLocal && !IsHighQuality) return;
        Spark(contact);
        if (contact.Other.Body is null && MathF.Abs(contact.Normal.Y) < Steep) Object.GetOrAdd<WallScrape>().Begin(this, contact.Normal);
        if (other.Tag == "Destructible" || (IgnoreCrashSounds && other.Tag == "DestructiblePiece")) return;
        // A car that slides along a wall meets it at every joint; only what goes into the wall is a crash.
        var blow = contact.Normal * Vector3.Dot(contact.RelativeSpeed, contact.Normal);
        if (blow.Length() > Scrape) ReleaseCrashSound(blow);
    }

    private void Spark(in Contact contact)
    {
        var along = contact.RelativeSpeed - contact.Normal * Vector3.Dot(contact.RelativeSpeed, contact.Normal);
        var count = (int)Math.Min(contact.RelativeSpeed.Length() * 2, SparksAtMost);
        for (var i = 0; i < count; i++) Spark(contact.Point, contact.Normal, along);
    }

    /// <summary>One spark.</summary>
    /// <param name="normal">From what is hit to the car.</param>
    /// <param name="along">The speed at which the two surfaces rub past each other, in metres a second.</param>
    internal void Spark(Vector3 place, Vector3 normal, Vector3 along)
    {
        if (TarvoSettings.dontUseAnyParticleEffects) return;
        sparks ??= MakeSparks();
        var spray = new Vector3(Draw.Float(-1, 1), Draw.Float(-0.2f, 1), Draw.Float(-1, 1)) * 3;
        sparks.Emit(place, spray + normal * Draw.Float(0.5f, 3) + along * Draw.Float(0.1f, 0.6f));
    }

    private Particles MakeSparks() => new SceneObject("Sparks", Object).Add<Particles>(spark =>
    {
        spark.Material = new Material("Particles/Additive");
        (spark.PlaysAtStart, spark.Life, spark.Size) = (false, new Spread(0.25f, 0.8f), new Spread(0.02f, 0.05f));
        (spark.Gravity, spark.Stretch, spark.Most) = (1, 0.03f, SparksAtMost * 5);
        spark.ColorOverLife = new Gradient(new(0, Color.Hex("#FFF1D0")), new(0.6f, Color.Hex("#FF9A40")), new(1, new Color(1, 0.25f, 0.1f, 0)));
    });
}
