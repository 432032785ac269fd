/*
 * Queues callbacks and runs them when the lids have had time to open, so that whatever they
 * release has been announced first. Open adds to the queue and starts one routine, Work, which
 * lasts until the queue is empty. OnFrame reads only whether that routine is running, and moves
 * the lids, wheel and glow to match. Build must have assembled the parts before the first frame,
 * as OnFrame uses them unchecked.
 */
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Data;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.Match.Party;

/// <summary>
/// The machine that throws gears into the arena, and pumpkins during a special event. Its lids open a moment before, so that all see that something
/// comes.
/// </summary>
public sealed class Well : Component
{
    private const float SecondsToOpen = 2.5f, SecondsOpen = 1.2f;
    private const float Height = 1.1f, OpenAngle = 112;
    /// <summary>Degrees a second at which the wheel turns.</summary>
    private const float TurnsAtRest = 12, TurnsAtWork = 260;

    private readonly List<Action> coming = [];
    private readonly List<Transform> lids = [];
    /// <summary>
    /// Build sets this and the other parts.
    /// </summary>
    private Transform wheel = null!;
    private MeshRenderer glow = null!;
    private Particles[] wellParticles = [];
    private SoundSource audioSource = null!;
    /// <summary>
    /// Doubles as the state of the machine: while it is unfinished the lids open or stay open,
    /// otherwise they close.
    /// </summary>
    private Routine? working;
    /// <summary>How far the lids are open, 0 to 1.</summary>
    private float open;

    /// <summary>Where things come out.</summary>
    public Vector3 Mouth => Transform.Position + Height * Vector3.UnitY;

    /// <param name="then">Lets something out once the well is open.</param>
    public void Open(Action then)
    {
        // A call during the opening wait joins the batch that is already coming, so it waits less
        // than the full 2.5 seconds.
        coming.Add(then);
        // A second routine would run the same queue twice, so a new one starts only when none is
        // under way.
        if (working is null or { IsDone: true }) working = StartRoutine(Work());
    }

    protected override void OnFrame()
    {
        // Stands before the early return, because the wheel also turns while the well is shut.
        wheel.LocalRotation *= Maths.AxisAngle(Vector3.UnitY, Maths.Lerp(TurnsAtRest, TurnsAtWork, open) * Clock.FrameTime);
        var goal = working is { IsDone: false } ? 1 : 0;
        if (open == goal) return;
        // Closing runs at double speed: 1.25 seconds instead of 2.5.
        open = Maths.MoveTowards(open, goal, Clock.FrameTime / SecondsToOpen * (goal == 0 ? 2 : 1));
        // The curve starts and ends gently: at open = 0.25 the factor is 0.0625 * 2.5 = 0.156,
        // about 17 of the 112 degrees. Y is kept, as it holds the lid's place in the circle.
        foreach (var lid in lids) lid.LocalAngles = new Vector3(-OpenAngle * open * open * (3 - 2 * open), lid.LocalAngles.Y, 0);
        glow.Tint = Color.White * (0.25f + 0.75f * open);
    }

    internal static void Build(SceneObject thing)
    {
        const int Lids = 6;
        var well = thing.Add<Well>();
        thing.Add<BoxCollider>(static body => (body.Size, body.Center) = (new Vector3(3.6f, Height, 3.6f), new Vector3(0, Height / 2, 0)));
        Part("Well");
        well.wheel = Part("WellWheel").Transform;
        well.glow = Part("WellGlow");
        for (var i = 0; i < Lids; i++)
        {
            var hinge = new SceneObject("Hinge", thing).Transform;
            var angle = i * 360f / Lids;
            hinge.LocalAngles = new Vector3(0, angle, 0);
            // Needs the angles set just before, since it turns the offset by the resulting
            // rotation. With six lids they stand 60 degrees apart, 1.32 from the middle.
            hinge.LocalPosition = Vector3.Transform(new Vector3(0, Height, 1.32f), hinge.LocalRotation);
            PartyLooks.Put(hinge.Object, "WellLid");
            well.lids.Add(hinge);
        }
        well.wellParticles = [PartyLooks.Sparks(thing, OrvoSettings.Instance.greenColor), PartyLooks.Steam(thing)];
        foreach (var particles in well.wellParticles) particles.Transform.LocalPosition = Height * Vector3.UnitY;
        // A beacon, as all players look for the well.
        new SceneObject("Light", thing).Add<RayVFX>().SetSettings(OrvoSettings.Instance.greenColor, RayVFX.Beacon);
        well.audioSource = new SceneObject("Audio", thing).Add<SoundSource>(static sound =>
            (sound.Group, sound.Spatial, sound.MinDistance, sound.MaxDistance) = ("Master/Sfx", 1, 15, 250));

        MeshRenderer Part(string shape) => PartyLooks.Put(new SceneObject(shape, thing), shape);
    }

    private IEnumerator Work()
    {
        // Checked again after the lids have stood open, so what was queued meanwhile gets its own
        // sound and wait, with the lids still open.
        while (coming.Count > 0)
        {
            foreach (var particles in wellParticles) particles.Play();
            audioSource.Play(Sound.Clip(OrvoSettings.Instance.wellOpens));
            yield return Wait.RealSeconds(SecondsToOpen);
            audioSource.Play(Sound.Clip(OrvoSettings.Instance.wellHasFinishedOpening));
            // A callback must not call Open directly: adding to the list during this loop throws.
            foreach (var come in coming) come();
            coming.Clear();
            yield return Wait.RealSeconds(SecondsOpen);
        }
    }
}
