namespace Orvo.Places.Roads;

/// <summary>High grass and flowers beside the roads and what wet halls show of themselves, for computers that draw them with ease.</summary>
internal sealed class Undergrowth : Component
{
    public IReadOnlyList<SceneObject> Things { get; set; } = [];

    /// <summary>How fine a picture has to be for them.</summary>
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
