using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Machines;

/// <summary>Carries cars up to a deck and down again, all day long. Cars drive on from the street, and off straight ahead at the top.</summary>
[OnMaps("lift")]
public sealed class LiftDesign : MapThing
{
    /// <summary>Seconds from one departure at the street to the next. The lift waits for a quarter of this time at each stop.</summary>
    private const float Round = 32;
    private const float Width = 5.2f, Length = 7.8f;

    /// <summary>Metres from the street up to the deck.</summary>
    public float Rise = 8.6f;

    protected override void Build(SceneObject thing)
    {
        var steel = Surface.Named("Metal");
        PartyLooks.Put(thing, "LiftTower");
        foreach (var x in (ReadOnlySpan<float>)[-3.05f, 3.05f])
            thing.Add<BoxCollider>(side => (side.Center, side.Size, side.Surface) = (new Vector3(x, Rise / 2, 0), new Vector3(0.34f, Rise + 3, 8.1f), steel));

        var platform = new SceneObject("Platform", thing);
        PartyLooks.Put(platform, "LiftPlatform");
        platform.Add<BoxCollider>(floor => (floor.Center, floor.Size, floor.Surface) = (new Vector3(0, -0.15f, 0), new Vector3(Width, 0.3f, Length), steel));
        platform.Transform.LocalPosition = new Vector3(0, 0.04f, 0);
        var lift = platform.Add<Lerper>(moving =>
        {
            (moving.speed, moving.moveCurve) = (2 / Round, Curve.Through((0, 0), (0.25f, 0), (0.75f, 1), (1, 1)));
            (moving.offsetTRS, moving.IsActive) = (new TRS(new Vector3(0, Rise, 0), Quaternion.Identity), true);
        });
        // Takes away who stands below while the lift comes down.
        var below = new SceneObject("Below", platform);
        below.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Center, zone.Size) = (true, new Vector3(0, -0.8f, 0), new Vector3(Width - 0.6f, 0.3f, Length - 0.6f)));
        below.Add<TriggerRespawn>();

        var steps = new MeshRenderer[9];
        for (var i = 0; i < steps.Length; i++)
        {
            steps[i] = PartyLooks.Put(new SceneObject("Light", thing), "LiftStep");
            (steps[i].Transform.LocalPosition, steps[i].Levels) = (new Vector3(0, 1.2f + i * 1.25f, 0), [new DetailLevel(160, null)]);
        }
        thing.Add<RhythmicToggle>(lights => (lights.targets, lights.pattern, lights.stepDuration, lights.Lag) = (steps, [true, false, false], 0.25f, 1));
        thing.Add<LiftSigns>(signs => (signs.Lift, signs.Street, signs.Deck) = (lift, Stop(0, -4.1f), Stop(Rise, 4.1f)));

        MeshRenderer Stop(float up, float ahead)
        {
            var bars = new SceneObject("Stop", thing);
            bars.Transform.LocalPosition = new Vector3(0, up, ahead);
            return PartyLooks.Put(bars, "LiftStop");
        }
    }
}

/// <summary>Bars of red light close the way onto a lift that is elsewhere, and its motor is heard.</summary>
public sealed class LiftSigns : Component
{
    /// <summary>The part of the way at which the lift counts as at its stop.</summary>
    private const float Near = 0.002f;
    private SoundEmitter motor = null!;

    public Lerper Lift { get; set; } = null!;
    public MeshRenderer Street { get; set; } = null!;
    public MeshRenderer Deck { get; set; } = null!;

    protected override void OnWake()
    {
        motor = Lift.Object.Add<SoundEmitter>(static sound => sound.Event = "event:/World/Lift");
        Probes.Add("lift", () => Lift.Way);
    }

    protected override void OnFrame()
    {
        var way = Lift.Way;
        (Street.Enabled, Deck.Enabled) = (way > Near, way < 1 - Near);
        var isMoving = Street.Enabled && Deck.Enabled;
        if (isMoving == motor.IsPlaying) return;
        if (isMoving) motor.Play();
        else motor.Stop();
    }
}
