/*
 * Two helpers that look at other objects and change what is seen. The first checks in a loop and
 * moves its object far away instead of switching it off, so that the loop goes on; the second
 * checks once, a moment after it is enabled or disabled.
 */
namespace Orvo.Game.Widgets;

/// <summary>Steps out of sight while one of some other objects is shown.</summary>
public class HideOnOthers : Component
{
    private const float CheckDelay = 0.1f;
    private static readonly Vector3 OutOfSight = new(-1000, -1000, -1000);

    /// <summary>
    /// The place to return to while out of sight, null while in view; so it also tells which of the
    /// two holds.
    /// </summary>
    private Vector3? _startPos;

    public SceneObject[] HideWhenAnyActive { get; set; } = [];

    protected override void OnEnabled() => StartRoutine(Check());

    private IEnumerator Check()
    {
        while (true)
        {
            yield return Wait.Seconds(CheckDelay);
            var hide = Array.Exists(HideWhenAnyActive, static other => other is { IsDestroyed: false, ActiveInTree: true });
            if (hide == _startPos.HasValue) continue;
            // Taken before the field is overwritten, as the way back is known only from there.
            var place = _startPos ?? OutOfSight;
            _startPos = hide ? Transform.Position : null;
            Transform.Position = place;
        }
    }
}

/// <summary>A list with fewer than two entries has nothing to scroll.</summary>
public class SnapperCountDeActivator : Component
{
    private const float LayoutSeconds = 0.1f;

    public Component View { get; set; } = null!;
    public SceneObject Entries { get; set; } = null!;

    protected override void OnEnabled() => After(LayoutSeconds, Check);
    protected override void OnDisabled() => After(LayoutSeconds, Check);

    /// <summary>
    /// Entries that are switched off do not count: of three with two off, one is left, and the view
    /// is disabled.
    /// </summary>
    private void Check() => View.Enabled = Entries.Transform.Children.Count(static entry => entry.Object.ActiveInTree) > 1;
}
