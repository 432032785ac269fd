namespace Orvo.Engine.Ui;

/// <summary>Sizes, places and looks, written after the widget that they are for. Each method returns the widget itself.</summary>
public static class Placing
{
    /// <summary>Puts widgets below this one, in this order. Nulls are left out, so that a condition can stand in the list.</summary>
    public static T Holds<T>(this T parent, params ReadOnlySpan<Component?> children) where T : Component
    {
        foreach (var child in children) child?.Transform.SetParent(parent.Transform, keepWorld: false);
        return parent;
    }

    public static Rect RectOf(this Component widget) => widget.Object.GetOrAdd<Rect>();

    public static T Width<T>(this T widget, float width) where T : Component
    {
        var rect = widget.RectOf();
        // Many widgets are made with a least width, which must not win over this one.
        rect.MinWidth = MathF.Min(rect.MinWidth, width);
        rect.Width = width;
        return widget;
    }

    public static T Height<T>(this T widget, float height) where T : Component
    {
        widget.RectOf().Height = height;
        return widget;
    }

    public static T Size<T>(this T widget, float width, float height) where T : Component => widget.Width(width).Height(height);

    /// <summary>As large as the content.</summary>
    public static T Hugging<T>(this T widget) where T : Component
    {
        var rect = widget.RectOf();
        rect.HugsWidth = rect.HugsHeight = true;
        return widget;
    }

    /// <summary>Takes a share of what is left over in the row or column.</summary>
    public static T Grow<T>(this T widget, float weight = 1) where T : Component
    {
        widget.RectOf().Grow = weight;
        return widget;
    }

    /// <summary>Takes a share of the whole row, whatever its content: columns of the same weight are equally wide.</summary>
    public static T Share<T>(this T widget, float weight = 1) where T : Component => widget.Width(0).Grow(weight);

    /// <summary>At least this wide: as wide as its column, or elsewhere as its content.</summary>
    public static T AtLeast<T>(this T widget, float width) where T : Component
    {
        var rect = widget.RectOf();
        rect.HugsWidth = true;
        rect.MinWidth = width;
        return widget;
    }

    /// <summary>Hangs at a point of the parent and not in its flow: <c>Pin(Place.TopRight, -40, -40)</c>.</summary>
    public static T Pin<T>(this T widget, Vector2 place, float x = 0, float y = 0) where T : Component
    {
        var rect = widget.RectOf();
        rect.Free = true;
        rect.Hang(place, new Vector2(x, y));
        return widget;
    }

    /// <summary>Covers the parent but for these margins.</summary>
    public static T Fill<T>(this T widget, float left = 0, float top = 0, float right = 0, float bottom = 0) where T : Component
    {
        var rect = widget.RectOf();
        rect.Free = true;
        rect.Stretch(left, top, right, bottom);
        return widget;
    }

    public static T Hidden<T>(this T widget, bool hidden = true) where T : Component
    {
        widget.Object.Active = !hidden;
        return widget;
    }

    public static T Named<T>(this T widget, string name) where T : Component
    {
        widget.Object.Name = name;
        return widget;
    }

    /// <summary>Sets anything that has no method of its own here.</summary>
    public static T With<T>(this T widget, Action<T> change) where T : Component
    {
        change(widget);
        return widget;
    }

    /// <summary>Adds a component to the same object.</summary>
    public static T And<T, TOther>(this T widget, Action<TOther>? prepare = null) where T : Component where TOther : Component, new()
    {
        if (prepare is null) widget.Object.Add<TOther>();
        else widget.Object.Add(prepare);
        return widget;
    }

    /// <summary>Presses on a panel end there. Otherwise they would reach the button that lies behind it and closes it.</summary>
    public static T KeepsPresses<T>(this T panel) where T : Component => panel.And<T, Touchable>();

    /// <summary>The way out of a screen: Escape and the gamepad's back button press it too.</summary>
    public static Button AsBack(this Button button)
    {
        button.GoesBack = true;
        return button;
    }

    public static T Disabled<T>(this T control, bool disabled = true) where T : Control
    {
        control.Usable = !disabled;
        return control;
    }

    /// <summary>Of all toggles below, only one is on; <paramref name="changed"/> gets its index.</summary>
    public static ToggleGroup OneOf<T>(this T widget, Action<int>? changed = null) where T : Component
    {
        var group = widget.Object.Add<ToggleGroup>();
        if (changed is not null) group.Changed.Bind(changed);
        return group;
    }

    /// <summary>Breaks the text into lines as wide as its place.</summary>
    public static Label Wrapped(this Label label)
    {
        label.Wraps = true;
        return label;
    }

    /// <summary>For texts that stand before the world with no panel behind them.</summary>
    public static Label Shadowed(this Label label)
    {
        label.Shadow = Theme.Ink.WithAlpha(0.7f);
        return label;
    }

    /// <summary>The dark glass of windows and dialogs.</summary>
    public static T OnPanel<T>(this T widget) where T : Component
    {
        widget.On(Theme.Panel.WithAlpha(1), Theme.PanelRadius, border: 1.5f, catches: true);
        var image = widget.Object.Get<Image>()!;
        (image.Glass, image.Edge) = (Theme.Glass, Theme.GlassEdge);
        return widget;
    }

    /// <summary>The lighter ground of cards and inputs.</summary>
    public static T OnCard<T>(this T widget) where T : Component => widget.On(Theme.Raised, Theme.CardRadius, border: 2, catches: true);

    /// <summary>Fills the ground behind the widget.</summary>
    public static T On<T>(this T widget, Color color, float radius = 0, float border = 0, bool catches = false) where T : Component
    {
        var image = widget.Object.GetOrAdd<Image>();
        image.Color = color;
        image.Radius = radius;
        image.Border = border;
        image.CatchesTouches = catches;
        return widget;
    }
}
