namespace Orvo.Places.Halls;

/// <summary>Shows a place part by part, one in a frame, when it is first seen: what is new to the graphics card takes long to draw.</summary>
internal sealed class Unveiling : Component
{
    private bool isDone;

    /// <summary>The parts in the order in which they are shown.</summary>
    public SceneObject[] Parts { get; set; } = [];

    protected override void OnEnabled()
    {
        if (isDone) return;
        isDone = true;
        StartRoutine(Show());
    }

    private IEnumerator Show()
    {
        foreach (var part in Parts) part.Active = false;
        try
        {
            foreach (var part in Parts)
            {
                yield return null;
                part.Active = true;
            }
        }
        finally
        {
            foreach (var part in Parts) part.Active = true;
        }
    }
}
