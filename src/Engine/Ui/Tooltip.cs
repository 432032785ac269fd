using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>Explains its object in a small panel, once the mouse rests on it or the focus has reached it.</summary>
public sealed class Tooltip : Component, IHoverable
{
    // Seconds until the panel opens, and those for which it stays when it was opened by Tell.
    private const double Wait = 0.45, Reading = 3;
    // When the mouse or the focus reached the object, and when the panel closes by itself; infinite if never.
    private double since = double.PositiveInfinity;
    private double until = double.PositiveInfinity;
    private SceneObject? panel;

    // The panel closes when the focus comes or leaves, or when the player takes up another device.
    private bool wasFocused;
    private DeviceKind shownTo;

    public string Text { get; set; } = "";

    /// <summary>The panel stands at the end of the object's row, so that the names of all icons in a row appear in the same place.</summary>
    public bool EndsRow { get; set; }

    private bool IsFocused => Focus.IsShown && Focus.Current is { } focused && focused.Object == Object;

    void IHoverable.Enter(Pointer pointer) => since = Clock.RealTime;
    void IHoverable.Leave(Pointer pointer) => Hide();

    /// <summary>Explains at once, for a few seconds: fingers cannot rest on a thing as the mouse does.</summary>
    public void Tell()
    {
        Hide();
        Show();
        until = Clock.RealTime + Reading;
    }

    // Rows and words usually let the mouse through to what lies behind.
    protected override void OnWake()
    {
        if (Object.Get<Graphic>() is { } seen) seen.CatchesTouches = true;
        else Object.Add<TouchArea>();
    }

    protected override void OnDisabled() => Hide();

    protected override void OnFrame()
    {
        if (wasFocused != IsFocused || (panel is not null && shownTo != Devices.Last)) Hide();
        wasFocused = IsFocused;
        if (wasFocused && since == double.PositiveInfinity) since = Clock.RealTime;
        // A press closes the panel: the player knows enough, and what opens below needs the place.
        if (Devices.WasPressed(MouseButton.Left) || Clock.RealTime > until) Hide();
        else if (panel is null && Clock.RealTime - since > Wait) Show();
    }

    private void Hide()
    {
        since = until = double.PositiveInfinity;
        panel?.Destroy();
        panel = null;
    }

    private void Show()
    {
        if (Object.Get<Rect>() is not { Canvas: { } canvas } rect || Text.Length == 0) return;
        var made = Kit.Column(0, (20, 14)).On(Theme.Ink, Theme.CardRadius, 2).Pin(Place.BottomLeft);
        made.Object.Name = "Tooltip";
        var text = Kit.Text(Text, Theme.Small, Theme.Text).Wrapped();
        text.Rect.MaxWidth = 460;
        canvas.Holds(made.Holds(text));
        (panel, wasFocused, shownTo) = (made.Object, IsFocused, Devices.Last);
        var size = made.RectOf();
        size.LayOutNow();
        size.Position = FindPlace(rect, canvas, size.Size);
        made.FadeIn(Theme.Quick);
    }

    /// <summary>Finds a place above, below or beside the object, inside the canvas, where the panel covers as little that matters as possible.</summary>
    private Vector2 FindPlace(Rect about, Canvas canvas, Vector2 size)
    {
        // The cheapest place wins: it pays for what it covers, and for each unit by which it is nearer or farther than the usual gap.
        const float Gap = 12, PricePerUnit = 20;
        var (middle, half) = Focus.Bounds(about);
        var (low, high) = ((middle - half) / canvas.Scale, (middle + half) / canvas.Scale);
        var most = Vector2.Max(new Vector2(Gap), canvas.Rect.Size - size - new Vector2(Gap));
        if (EndsRow)
        {
            var (rowMiddle, rowHalf) = Focus.Bounds(about.Transform.Parent!.Object.Get<Rect>()!);
            return Vector2.Clamp(new Vector2((rowMiddle + rowHalf).X / canvas.Scale + 2 * Gap, (low.Y + high.Y - size.Y) / 2), new Vector2(Gap), most);
        }
        var start = StartOfIcons(about) / canvas.Scale;
        var near = Eyes.Around(about, (low with { X = start } - size - new Vector2(5 * Gap)) * canvas.Scale, (high + size + new Vector2(5 * Gap)) * canvas.Scale);
        var (best, least) = (Vector2.Zero, float.PositiveInfinity);
        foreach (var away in (ReadOnlySpan<float>)[Gap, Gap / 2, 2 * Gap, 4 * Gap])
        {
            foreach (var x in (ReadOnlySpan<float>)[(low.X + high.X - size.X) / 2, low.X, high.X - size.X])
            {
                Try(new Vector2(x, high.Y + away), away);
                Try(new Vector2(x, low.Y - away - size.Y), away);
            }
            Try(new Vector2(high.X + away, (low.Y + high.Y - size.Y) / 2), away);
            Try(new Vector2(low.X - away - size.X, (low.Y + high.Y - size.Y) / 2), away);
        }
        // Where nothing near is free, the panel stands before the first icon of the row.
        Try(new Vector2(start - 2 * Gap - size.X, (low.Y + high.Y - size.Y) / 2), low.X - start + Gap);
        return best;

        void Try(Vector2 place, float away)
        {
            place = Vector2.Clamp(place, new Vector2(Gap), most);
            var price = MathF.Abs(away - Gap) * PricePerUnit;
            foreach (var (min, max, worth) in near)
            {
                var shared = Vector2.Min(place + size, max / canvas.Scale) - Vector2.Max(place, min / canvas.Scale);
                if (shared is { X: > 0, Y: > 0 }) price += shared.X * shared.Y * worth;
            }
            if (price < least) (best, least) = (place, price);
        }
    }

    /// <summary>The left edge of the icons that stand side by side with this one.</summary>
    private static float StartOfIcons(Rect about)
    {
        var start = about;
        for (var i = about.Transform.SiblingIndex - 1; i >= 0; i--)
        {
            var before = about.Transform.Parent!.Child(i).Object;
            if (!before.Active) continue;
            // An empty widget is a gap: what stands before it belongs to other icons.
            if (before.FirstInChildren<Graphic>() is null) break;
            start = before.Get<Rect>()!;
        }
        var (middle, half) = Focus.Bounds(start);
        return (middle - half).X;
    }
}
