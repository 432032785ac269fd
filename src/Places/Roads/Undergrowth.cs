namespace Orvo.Places.Roads;

/// <summary>High grass and flowers beside the roads, for computers that draw them with ease.</summary>
internal sealed class Undergrowth : Component
{
    public IReadOnlyList<SceneObject> Things { get; set; } = [];

    protected override void OnEnabled()
    {
        Quality.Changed += Show;
        Show();
    }

    protected override void OnDisabled() => Quality.Changed -= Show;

    private void Show()
    {
        foreach (var thing in Things) thing.Active = Quality.Detail > 1;
    }
}
