using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.World.NPC;

/// <summary>A ghost that floats over its place, sighs, and vanishes in a puff when a car drives into it.</summary>
public sealed class NPCGhost : Component
{
    // In metres. A ghost is seen and heard while the camera is within Sight and Hearing.
    private const float Reach = 1.5f, Height = 0.9f, Bob = 0.25f, Sight = 160, Hearing = 45;
    /// <summary>About how many seconds pass between two sighs.</summary>
    private const float BetweenSighs = 7;
    private const string Sigh = "event:/Games/Ghost";

    /// <summary>The materials of the ghost's shape, also where a car wears it.</summary>
    public static readonly Material[] Sheet =
    [
        new Material("Lit"), new Material("Lit") { Name = "Ghost" }.Set("_Smoothness", 0.1f).Set("_EmissionColor", Color.Hex("#5E7F9E")), new Material("Unlit/Color"),
    ];

    private SceneObject visualsTransform = null!;
    private Particles onGhostDestroyParticles = null!;
    private Action<LerpCar, NPCGhost>? collisionEvent;
    private Routine? currentScalingAnimation;
    // The ghost's size, from 0 to 1, and the seconds to its next sigh.
    private float currentScale = 1, silence;
    private bool _isCollected;

    public int Index { get; private set; }
    public float scalingAnimationSpeed { get; set; } = 5;

    public void Init(int index, Action<LerpCar, NPCGhost> collision) => (Index, collisionEvent) = (index, collision);

    /// <summary>Lets the ghost appear or vanish.</summary>
    public void SetActive(bool isShown)
    {
        if (isShown)
        {
            Object.Active = true;
            // Cleared only now, as other parts of the same car touch the ghost after it has vanished.
            _isCollected = false;
        }
        else if (Object.Active)
        {
            _isCollected = true;
            Sound.Play(Sigh, Transform.Position);
            onGhostDestroyParticles.Emit(26);
        }
        else return;
        currentScalingAnimation?.Stop();
        currentScalingAnimation = StartRoutine(Scale(isShown ? 1 : -1));
    }

    protected override void OnWake()
    {
        Object.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (Reach, true, Vector3.UnitY * Height));
        visualsTransform = new SceneObject("Ghost", Object);
        visualsTransform.Add<MeshRenderer>(static drawn =>
            (drawn.Mesh, drawn.Materials, drawn.Levels) = (Assets.Load<Mesh>("Party/Ghost"), Sheet, [new DetailLevel(Sight, null)]));
        onGhostDestroyParticles = new SceneObject("Puff", Object).Add<Particles>(static puff =>
        {
            (puff.Material, puff.Emits, puff.Most) = (new Material("Particles/Smoke"), false, 40);
            (puff.Drag, puff.Gravity) = (0.78f, -0.05f);
            (puff.Life, puff.Speed, puff.Size, puff.Color) = (new Spread(0.5f, 1), new Spread(1, 4), new Spread(0.5f, 1.1f), Color.Hex("#DCEBFA").WithAlpha(0.6f));
            (puff.Shape, puff.ShapeSize, puff.ShapePosition) = (EmitterShape.Sphere, new Vector3(0.5f), Vector3.UnitY * (Height + 0.5f));
            puff.ColorOverLife = new Gradient(new(0, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        silence = Draw.Float(0, BetweenSighs);
    }

    protected override void OnFrame()
    {
        // No two ghosts sway in step.
        var time = Clock.Time + Index * 1.7f;
        visualsTransform.Transform.LocalPosition = Vector3.UnitY * (Height + Bob * (float)Math.Sin(time * 1.6));
        visualsTransform.Transform.LocalAngles = new Vector3(6 * (float)Math.Sin(time * 0.9), 25 * (float)Math.Sin(time * 0.5), 0);
        if ((silence -= Clock.FrameTime) > 0) return;
        silence = BetweenSighs * Draw.Float(0.8f, 1.6f);
        if (Camera.Main is { } camera && Vector3.Distance(camera.Transform.Position, Transform.Position) < Hearing) Sound.Play(Sigh, Object);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (_isCollected || !CarTag.IsLocalPlayerCar(other)) return;
        _isCollected = true;
        collisionEvent?.Invoke(CarTag.GetCarTagFromCollider(other)!.LerpCar, this);
    }

    private IEnumerator Scale(int direction)
    {
        while (direction > 0 ? currentScale < 1 : currentScale > 0)
        {
            currentScale = Math.Clamp(currentScale + Clock.FrameTime * direction * scalingAnimationSpeed, 0, 1);
            visualsTransform.Transform.LocalScale = new Vector3(currentScale);
            yield return null;
        }
        if (direction > 0) yield break;
        while (onGhostDestroyParticles.Count > 0) yield return null;
        Object.Active = false;
    }
}
