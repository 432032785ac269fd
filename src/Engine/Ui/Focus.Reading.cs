namespace Orvo.Engine.Ui;

// Words without a control have to be scrolled without a mouse, too.
public static partial class Focus
{
    private const float Page = 0.7f;

    /// <summary>The last arrow did not move the focus, but a text on.</summary>
    public static bool HasRead { get; private set; }

    /// <summary>Turns the page of a text that lies on the way to the next control, or of any where no control follows.</summary>
    private static bool ReadOn(Control from, Control? next, Vector2 way)
    {
        if (way.Y == 0) return false;
        var start = Bounds(from.Line ?? from.Rect);
        var farthest = next is null ? float.PositiveInfinity : Distance(from, next, way);
        Scroll? best = null;
        var least = float.PositiveInfinity;
        foreach (var view in Scenes.All<Scroll>())
        {
            if (!view.HasMore(way.Y < 0) || next?.Transform.IsBelow(view.Transform) == true || !IsOpen(view)) continue;
            var away = from.Transform.IsBelow(view.Transform) ? 0 : Distance(start, Bounds(view.Rect), way);
            if (away >= farthest && next is not null || best is not null && away >= least) continue;
            (best, least) = (view, away);
        }
        best?.Turn(way.Y < 0 ? Page : -Page);
        return best is not null;
    }

    private static bool IsOpen(Scroll view) =>
        view.Rect.Canvas is { TakesFocus: true } && Pointers.Hit(Bounds(view.Rect).Middle)?.Transform.IsBelow(view.Transform) == true;
}
