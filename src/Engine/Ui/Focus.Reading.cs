namespace Orvo.Engine.Ui;

// The focus goes only to controls, so arrows have to scroll whatever has none, such as long texts.
public static partial class Focus
{
    /// <summary>The last arrow scrolled a view instead of moving the focus.</summary>
    public static bool HasScrolled { get; private set; }

    /// <summary>
    /// Scrolls in place of moving the focus: the view around the focused control when the next control lies outside it, a text on the way to that
    /// control, or any text when no control follows.
    /// </summary>
    /// <returns>False when there was nothing to scroll, and the focus should move.</returns>
    private static bool TryScroll(Control from, Control? next, Vector2 way)
    {
        var start = Bounds(from.Line ?? from.Rect);
        var farthest = next is null ? float.PositiveInfinity : Distance(from, next, way);
        Scroll? best = null;
        var least = float.PositiveInfinity;
        foreach (var view in Scenes.All<Scroll>())
        {
            var isInside = from.Transform.IsBelow(view.Transform);
            // From outside, a view is scrolled only up or down, and only when it holds no controls: otherwise the focus goes to those.
            if (!isInside && (way.Y == 0 || Found.Exists(control => control.Transform.IsBelow(view.Transform)))) continue;
            if (!view.HasMore(way) || next?.Transform.IsBelow(view.Transform) == true || !IsOpen(view)) continue;
            var away = isInside ? 0 : Distance(start, Bounds(view.Rect), way);
            if (next is not null && away >= farthest || best is not null && away >= least) continue;
            (best, least) = (view, away);
        }
        best?.Turn(way);
        return best is not null;
    }

    private static bool IsOpen(Scroll view) =>
        view.Rect.Canvas is { TakesFocus: true } && Pointers.Hit(Bounds(view.Rect).Middle)?.Transform.IsBelow(view.Transform) == true;
}
