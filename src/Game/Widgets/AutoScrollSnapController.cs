using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>Turns pages by itself, from the last one to the first again, and waits while the player holds them or has one in focus.</summary>
public sealed class AutoScrollSnapController : Component
{
    private Pages pages = null!;
    private double next;
    private bool isHeld;

    /// <summary>Seconds between two turns.</summary>
    public float Interval { get; set; } = 3;

    private bool IsFocused => Focus.IsShown && Focus.Current?.Transform.IsBelow(pages.Transform) == true;

    protected override void OnWake()
    {
        pages = Object.Get<Pages>()!;
        // A page that the player turns to himself stays as long as any other.
        pages.Paged.Add(this, () => Begin());
        pages.Dragged.Add(this, held =>
        {
            isHeld = held;
            Begin();
        });
    }

    protected override void OnEnabled() => Begin();

    protected override void OnFrame()
    {
        if (isHeld || IsFocused || pages.Count < 2 || Clock.RealTime < next) return;
        pages.GoTo((pages.Current + 1) % pages.Count);
        Begin();
    }

    private void Begin() => next = Clock.RealTime + Interval;
}
