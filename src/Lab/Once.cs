namespace Orvo.Lab;

/// <summary>Does something as soon as its object is on show.</summary>
internal sealed class Once : Component
{
    public Action<SceneObject> Does { get; set; } = null!;
    protected override void OnStart() => Does(Object);
}
