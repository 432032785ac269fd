using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Looks;

/// <summary>
/// Some players who change to the view from the driver's seat find a cat on the dashboard. It stays while they look, and once it has been out of
/// sight a few times it is gone for good.
/// </summary>
public class CatBehaviour : Component
{
    private const int MostLooksAway = 2;

    private int _becameInvisibleCount;
    private bool _needToDestroyOnCull;
    private bool isSeen;

    /// <summary>The cat, which appears and goes; this component stays beside it.</summary>
    public SceneObject _parent = null!;
    /// <summary>What is drawn of the cat.</summary>
    public MeshRenderer Body { get; set; } = null!;

    /// <summary>How likely it appears each time the player changes to that view.</summary>
    public float AppearProbability = 0.1f;

    /// <summary>Lets the cat appear, by chance. Only from then on can it go for good.</summary>
    public void CheckForDestroy(Tarvo_Camera.CameraMode camMode)
    {
        if (camMode != Tarvo_Camera.CameraMode.FPS || _parent.IsDestroyed || !Draw.Chance(AppearProbability)) return;
        _parent.Active = true;
        _needToDestroyOnCull = true;
    }

    protected override void OnStart()
    {
        _parent.Active = false;
        Tarvo_Camera.OnCameraChanged += CheckForDestroy;
    }

    protected override void OnFrame()
    {
        if (_parent.IsDestroyed) return;
        var wasSeen = isSeen;
        isSeen = _parent.ActiveInTree && Body.IsSeen;
        if (wasSeen && !isSeen) OnBecameInvisible();
    }

    protected override void OnDestroyed() => Tarvo_Camera.OnCameraChanged -= CheckForDestroy;

    internal void OnBecameInvisible()
    {
        _becameInvisibleCount++;
        if (_needToDestroyOnCull && _becameInvisibleCount > MostLooksAway) _parent.Destroy();
    }
}
