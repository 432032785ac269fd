using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.World.Stunts;

/// <summary>The rush of air round the player's car while it flies off a ramp. Its pitch falls as the ground comes near.</summary>
public sealed class JumpSound : Component
{
    /// <summary>Metres above the ground at which the pitch has fallen to 0.</summary>
    private const float HeightThreshold = 1;
    /// <summary>Metres up to which the ground is looked for.</summary>
    private const float Farthest = 200;

    /// <summary>Seconds within which a knock still comes from the ramp.</summary>
    private const float TimeThreshold = 0.2f;
    /// <summary>Seconds after which a car that is still on the ground will not fly.</summary>
    private const float Patience = 1.5f;

    private static readonly SoundParameter Jump = SoundParameter.Named("Jump"), HeightOf = SoundParameter.Named("Height"), Speed = SoundParameter.Named("Speed");

    private Tarvo_CarControllerV3 car = null!;
    private SoundInstance? air;
    /// <summary>Seconds since the ramp.</summary>
    private float time;
    /// <summary>Metres above the ground now, and at the most.</summary>
    private float height, apex;
    /// <summary>How far the sound has faded in.</summary>
    private float level;

    /// <summary>The sound's pitch: 1 until the top of the flight, then falling to 0 just above the ground.</summary>
    public static float Pitch(float height, float apex, bool isFalling)
    {
        if (!isFalling) return 1;
        return apex <= HeightThreshold ? 0 : Math.Clamp((height - HeightThreshold) / (apex - HeightThreshold), 0, 1);
    }

    /// <summary>The car is at the end of a ramp: the sound starts when its wheels leave the ground.</summary>
    public void Begin()
    {
        (time, height, apex) = (0, 0, 0);
        Enabled = true;
    }

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        car.LocalCarRespawned += End;
    }

    protected override void OnEnabled() => Tarvo_CarControllerV3.OnTarvoPlayerCollision += Hit;

    protected override void OnDisabled()
    {
        Tarvo_CarControllerV3.OnTarvoPlayerCollision -= Hit;
        air?.Stop();
        air?.Release();
        (air, level) = (null, 0);
    }

    protected override void OnFrame()
    {
        time += Clock.FrameTime;
        if (car.IsAnyWheelGrounded)
        {
            if (air is not null || time > Patience) End();
            return;
        }
        if (!PhysicsWorld.Ray(car.Transform.Position, -Vector3.UnitY, Farthest, out var ground, GameLayers.HidesCars)) return;
        var isFalling = ground.Distance < height;
        (height, apex) = (ground.Distance, Math.Max(apex, ground.Distance));
        if (air is null)
        {
            air = Sound.Create("event:/Cars/Jump");
            air.Start();
        }
        level = Maths.MoveTowards(level, 1, 3 * Clock.FrameTime);
        Sound.Set(Jump, level);
        air.Set(HeightOf, Pitch(height, apex, isFalling));
        air.Set(Speed, car.Speed);
    }

    private void Hit(Tarvo_CarControllerV3 driven, Contact contact)
    {
        if (time > TimeThreshold) End();
    }

    private void End() => Enabled = false;
}
