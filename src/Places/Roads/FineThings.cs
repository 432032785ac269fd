namespace Orvo.Places.Roads;

/// <summary>Shows high grass and flowers, or the reflections in a stadium's wet floor, only on computers that draw them with ease.</summary>
internal sealed class FineThings : Component
{
    public IReadOnlyList<SceneObject> Things { get; set; } = [];

    /// <summary>The level of detail from which on they are shown.</summary>
    public int From { get; set; } = 2;

    protected override void OnEnabled()
    {
        Quality.Changed += Show;
        Show();
    }

    protected override void OnDisabled() => Quality.Changed -= Show;

    private void Show()
    {
        foreach (var thing in Things) thing.Active = Quality.Detail >= From;
    }
}
