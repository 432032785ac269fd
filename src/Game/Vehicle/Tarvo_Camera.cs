namespace Orvo.Game.Vehicle;

/// <summary>The driving camera of a scene.</summary>
public sealed partial class Tarvo_Camera : Component
{
    public delegate void onVexaCameraSpawned(SceneObject VexaCamera);

    public static event onVexaCameraSpawned? OnVexaCameraSpawned;

    protected override void OnEnabled() => OnVexaCameraSpawned?.Invoke(Object);

    public void SetTarget(SceneObject player) { }

    public void RemoveTarget() { }
}
