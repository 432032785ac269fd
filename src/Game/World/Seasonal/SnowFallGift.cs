using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.World.Seasonal;

/// <summary>A present that comes down under a parachute, waits on the road, and flies off again when the snowfall is over.</summary>
public sealed class SnowFallGift : SeasonalPickup
{
    private const int Looks = 4;
    /// <summary>Metres at which a car gets the present.</summary>
    private const float Wide = 1.7f;
    /// <summary>The present's size.</summary>
    private const float Size = 1.35f;
    /// <summary>Metres from which it is drawn in a simple form.</summary>
    private const float Simple = 45;
    /// <summary>Metres from which it is not drawn at all.</summary>
    private const float Unseen = 320;

    private Transform look = null!, parachute = null!, ray = null!;
    private Vector3 place;
    private float heightBeforeRise;
    /// <summary>When the present began to fall, or to rise.</summary>
    private double since;
    private bool hasSounded, isRising;
    private Action? gone;

    public SnowFallBaseConfig Common { get; set; } = null!;

    /// <summary>The room's clock, in seconds. By it everybody sees the present at the same height.</summary>
    public Func<double> Now { get; set; } = null!;

    /// <summary>How high the present is over its place.</summary>
    public float Height { get; private set; }

    private float Progress => Math.Clamp((float)(Now() - since) * Common.FromSkyMoveSpeed / Common.SkySpawnOffset, 0, 1);

    /// <param name="begun">When the present began to fall.</param>
    /// <param name="number">Chooses the colours of the present and its parachute.</param>
    public void Fall(double begun, int number)
    {
        (place, since) = (Transform.Position, begun);
        // No sound for a player who comes after the present has landed.
        hasSounded = Progress >= Common.PlayFallSoundOnProgress;
        Dress(look, $"Present{number % Looks}");
        Dress(parachute, $"Parachute{number % Looks}");
        OnFrame();
    }

    /// <summary>Lets the present fly back to the sky.</summary>
    public void Rise(Action done)
    {
        (since, heightBeforeRise, isRising, gone) = (Now(), Height, true, done);
        (parachute.Object.Active, parachute.LocalScale) = (true, Vector3.One);
        Object.Get<SphereCollider>()!.Enabled = false;
    }

    protected override void OnWake()
    {
        Object.Add<SphereCollider>(static reach => (reach.Radius, reach.IsTrigger, reach.Center) = (Wide, true, Vector3.UnitY));
        look = new SceneObject("Look", Object).Transform;
        look.LocalScale = new Vector3(Size);
        parachute = new SceneObject("Parachute", look.Object).Transform;
        ray = new SceneObject("Ray", Object).Transform;
        ray.Object.Add<RayVFX>().SetSettings(Color.Hex("#FFD36B"), RayVFX.Thread);
        base.OnWake();
    }

    protected override void OnFrame()
    {
        if (isRising)
        {
            var distance = Common.SkySpawnOffset - heightBeforeRise;
            var part = distance > 0 ? Math.Min((float)(Now() - since) * Common.ToSkyMoveSpeed / distance, 1) : 1;
            Lift(heightBeforeRise + distance * Math.Clamp(Common.ToSkyMoveCurve.Evaluate(part), 0, 1));
            if (part >= 1) gone!();
            return;
        }
        var progress = Progress;
        Lift(Common.SkySpawnOffset * (1 - Math.Clamp(Common.SkyMoveCurve.Evaluate(progress), 0, 1)));
        if (!hasSounded && progress >= Common.PlayFallSoundOnProgress) PlayFallSound();
        if (progress >= 1) Wait();
        else look.LocalRotation = Maths.FromAngles(6 * MathF.Sin((float)(Now() - since) * 1.7f), 0, 6 * MathF.Cos((float)(Now() - since) * 1.3f));
    }

    private void Lift(float height)
    {
        if (Height == height && height == 0) return;
        Height = height;
        Transform.Position = place + height * Vector3.UnitY;
        ray.Position = place;
    }

    // Lets the present shake and hop now and then while it waits.
    private void Wait()
    {
        // Seconds from one hop to the next, and from the start of a hop to its top.
        const float Seconds = 1.9f, Hop = 0.3f;
        var sinceLanding = (float)(Now() - since) - Common.SkySpawnOffset / Common.FromSkyMoveSpeed;
        parachute.Object.Active = sinceLanding < 1;
        parachute.LocalScale = new Vector3(1 - 0.6f * sinceLanding, Math.Max(1 - sinceLanding, 0.01f), 1 - 0.6f * sinceLanding);
        var time = sinceLanding % Seconds / (2 * Hop);
        var jump = time < 1 ? MathF.Sin(time * MathF.PI) : 0;
        look.LocalPosition = 0.45f * jump * Vector3.UnitY;
        look.LocalRotation = Maths.FromAngles(0, 0, 9 * MathF.Sin(Math.Min(time, 1) * MathF.Tau));
    }

    private void PlayFallSound()
    {
        if (GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is not { } car) return;
        hasSounded = true;
        if (Vector3.Distance(car.Position, look.Position) <= Common.MaxSoundDistance) Sound.Play(Common.FallSound, look.Position);
    }

    private static void Dress(Transform thing, string shape) => PartyLooks.Put(thing.Object, shape).Levels =
        [new DetailLevel(Simple, Assets.Load<Mesh>($"Party/{shape}Far")), new DetailLevel(Unseen, null)];
}
