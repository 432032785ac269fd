using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Data;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.World.Snowfall;

/// <summary>A present that comes down under a parachute, waits on the road, and flies off again when the snowfall is over.</summary>
public sealed class SnowFallGift : Component
{
    private const int Looks = 4;

    /// <summary>Metres over the road at which a car reaches it.</summary>
    private const float Low = 2.2f;
    private const float Wide = 1.5f, Size = 1.35f, Simple = 45, Unseen = 320;

    private Transform look = null!, parachute = null!;
    private SceneObject near = null!;
    private float height, start;
    private bool hasTold, isRising;

    /// <summary>The player's car has touched it.</summary>
    public event Action? Collected;

    /// <summary>What all snowfalls have in common.</summary>
    public SnowFallBaseConfig Common { get; set; } = null!;

    /// <summary>The room's clock, in seconds.</summary>
    public Func<double> Now { get; set; } = null!;

    /// <summary>When it began to fall.</summary>
    public double Since { get; set; }

    /// <summary>Chooses its paper.</summary>
    public int Number { get; set; }

    /// <summary>How high it is over its place.</summary>
    public float Height => height;

    /// <summary>From where it is it flies back to the sky, and is gone.</summary>
    public void Rise()
    {
        (Since, start, isRising, near.Active) = (Now(), height, true, false);
        parachute.Object.Active = true;
    }

    protected override void OnWake()
    {
        look = new SceneObject("Look", Object).Transform;
        look.LocalScale = new Vector3(Size);
        parachute = new SceneObject("Parachute", look.Object).Transform;
        Dress(look, $"Present{Number % Looks}");
        Dress(parachute, $"Parachute{Number % Looks}");
        new SceneObject("Ray", Object).Add<RayVFX>().SetSettings(Color.Hex("#FFD36B"));
        near = new SceneObject("Near", Object) { Active = false };
        near.Add<SphereCollider>(static reach => (reach.Radius, reach.IsTrigger, reach.Center) = (Wide, true, Vector3.UnitY));
        near.Add<CarEnterListener>().OnCarEnter.Add(this, car =>
        {
            if (car.IsMine && !isRising) Collected?.Invoke();
        });
        // Whoever comes later has not seen it land.
        hasTold = Passed >= Common.PlayFallSoundOnProgress;
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (isRising)
        {
            var way = Common.SkySpawnOffset - start;
            var part = way > 0 ? Math.Min((float)(Now() - Since) * Common.ToSkyMoveSpeed / way, 1) : 1;
            Lift(start + way * Common.ToSkyMoveCurve.Evaluate(part));
            if (part >= 1) Object.Destroy();
            return;
        }
        var passed = Passed;
        Lift(Common.SkySpawnOffset * (1 - Math.Clamp(Common.SkyMoveCurve.Evaluate(passed), 0, 1)));
        if (!hasTold && passed >= Common.PlayFallSoundOnProgress) TellOfLanding();
        if (passed >= 1) Wait();
        else look.LocalRotation = Maths.FromAngles(6 * MathF.Sin((float)(Now() - Since) * 1.7f), 0, 6 * MathF.Cos((float)(Now() - Since) * 1.3f));
    }

    private float Passed => Math.Clamp((float)(Now() - Since) * Common.FromSkyMoveSpeed / Common.SkySpawnOffset, 0, 1);

    private void Lift(float to)
    {
        height = to;
        look.LocalPosition = to * Vector3.UnitY;
        near.Active = !isRising && to < Low;
    }

    // Somebody in there wants to be let out.
    private void Wait()
    {
        const float Seconds = 1.9f, Hop = 0.3f;
        var folded = (float)(Now() - Since) - Common.SkySpawnOffset / Common.FromSkyMoveSpeed;
        parachute.Object.Active = folded < 1;
        parachute.LocalScale = new Vector3(1 - 0.6f * folded, Math.Max(1 - folded, 0.01f), 1 - 0.6f * folded);
        var time = folded % Seconds / (2 * Hop);
        var jump = time < 1 ? MathF.Sin(time * MathF.PI) : 0;
        look.LocalPosition = 0.45f * jump * Vector3.UnitY;
        look.LocalRotation = Maths.FromAngles(0, 0, 9 * MathF.Sin(Math.Min(time, 1) * MathF.Tau));
    }

    private void TellOfLanding()
    {
        if (GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is not { } car) return;
        hasTold = true;
        if (Vector3.Distance(car.Position, look.Position) <= Common.MaxSoundDistance) Sound.Play(Common.FallSound, look.Position);
    }

    private static void Dress(Transform thing, string shape) => PartyLooks.Put(thing.Object, shape).Levels =
        [new DetailLevel(Simple, Assets.Load<Mesh>($"Party/{shape}Far")), new DetailLevel(Unseen, null)];
}
