namespace Orvo.Engine.Ui;

/// <summary>
/// Writes a screen down as it looks. Import it with <c>using static Orvo.Engine.Ui.Kit;</c>: every method makes a widget with
/// the theme's looks, <c>Holds</c> puts children into it, and the widgets that a screen works with are assigned to its fields on the way.
/// <code>
/// canvas.Holds(
///     Column(padding: 40).OnPanel().Width(760).Pin(Place.Middle).Holds(
///         Title("Sell the car?"),
///         message = Text("You get <sprite=4> 12 500 for it.").Wrapped(),
///         Row().Holds(
///             no = Button("Keep it", Close).Grow(),
///             yes = MainButton("Sell", Sell).Grow())));
/// </code>
/// A whole screen written this way is the showroom: <c>src/Game/Garage/Showroom/CarShopScreen.Layout.cs</c>; all widgets stand in the scene Widgets.
/// Nothing wakes before the outermost <c>Holds</c> puts it below a shown object: then all fields are set.
/// </summary>
public static partial class Kit
{
    private static SceneObject? nursery;

    /// <summary>A hidden place where widgets are put together before they have a parent.</summary>
    private static SceneObject Nursery
    {
        get
        {
            if (nursery.Alive() is { } known) return known;
            nursery = new SceneObject("New widgets") { Active = false };
            nursery.Survive();
            return nursery;
        }
    }

    /// <summary>An object of its own with this component, ready to be put somewhere.</summary>
    public static T New<T>(string name) where T : Component, new()
    {
        var thing = new SceneObject(name, Nursery);
        thing.Add<Rect>();
        return thing.Get<T>() ?? thing.Add<T>();
    }

    public static Flow Row(float gap = Theme.Gap, Edges padding = default, Align along = Align.Start, Align across = Align.Middle, string name = "Row") =>
        Flow(FlowKind.Row, name, gap, padding, along, across);

    public static Flow Column(float gap = Theme.Gap, Edges padding = default, Align along = Align.Start, Align across = Align.Stretch,
        string name = "Column") =>
        Flow(FlowKind.Column, name, gap, padding, along, across);

    /// <summary>Cells of one size in rows. Without a number of columns there are as many as fit, if cells have a width, and otherwise a single one.</summary>
    public static Flow Grid(int columns = 0, float cellWidth = 0, float cellHeight = 0, float gap = Theme.Gap, Edges padding = default, string name = "Grid")
    {
        var grid = Flow(FlowKind.Grid, name, gap, padding, Align.Start, Align.Start);
        grid.Columns = columns;
        grid.Cell = new Vector2(cellWidth, cellHeight);
        return grid;
    }

    /// <summary>Children one after the other, in as many lines as they need.</summary>
    public static Flow Wrap(float gap = Theme.Gap, Edges padding = default, Align along = Align.Start, string name = "Wrap") =>
        Flow(FlowKind.Wrap, name, gap, padding, along, Align.Middle);

    /// <summary>A rectangle whose children hang at their own anchors.</summary>
    public static Rect Area(float width = 0, float height = 0, string name = "Area")
    {
        var rect = New<Rect>(name).Hugging();
        if (width > 0) rect.Width = width;
        if (height > 0) rect.Height = height;
        return rect;
    }

    /// <summary>Takes the room that is left in a row or column.</summary>
    public static Rect Space() => Area(name: "Space").Grow();

    /// <summary>Divides a column; in a row that stretches its children it stands upright.</summary>
    public static Image Line()
    {
        var line = Shape(Color.White.WithAlpha(0.12f), name: "Line");
        line.Rect.MinWidth = line.Rect.MinHeight = 2;
        return line;
    }

    public static Image Shape(Color color, float radius = 0, string name = "Shape")
    {
        var image = New<Image>(name).Hugging();
        image.Color = color;
        image.Radius = radius;
        image.CatchesTouches = false;
        return image;
    }

    public static Image Picture(Graphics.Sprite? sprite, float width = 0, float height = 0, string name = "Picture")
    {
        var image = Shape(Color.White, name: name);
        image.Sprite = sprite;
        image.KeepsShape = true;
        return width > 0 || height > 0 ? image.Size(width, height) : image;
    }

    public static Label Text(string text = "", float size = Theme.Normal, Color? color = null, Align align = Align.Start, string name = "Text")
    {
        var label = New<Label>(name).Hugging();
        label.Text = text;
        label.Size = size;
        label.Color = color ?? Theme.Text;
        label.Align = align;
        return label;
    }

    /// <summary>A heading in the leaning title face.</summary>
    public static Label Title(string text = "", float size = Theme.Title, Color? color = null, Align align = Align.Start, string name = "Title")
    {
        var label = Text(text, size, color, align, name);
        label.Font = Font.Title;
        label.FixedDigits = true;
        return label;
    }

    /// <summary>A sign of the icon font: <c>Sign(Icon.Lock)</c>.</summary>
    public static Label Sign(string icon, float size = Theme.Caption, Color? color = null, string name = "Icon")
    {
        var label = Text(icon, size, color, Align.Middle, name);
        label.Font = Font.Icons;
        return label;
    }

    public static Button Button(string text, Action? click = null, string name = "") =>
        Button(text, click, name, Theme.Raised, Theme.Touch, Font.Text, Theme.Normal);

    /// <summary>The main action of a screen.</summary>
    public static Button MainButton(string text, Action? click = null, string name = "")
    {
        var button = Button(text, click, name, Theme.Accent, Theme.MainTouch, Font.Title, Theme.Caption);
        button.IsMain = true;
        return button;
    }

    /// <summary>Makes a button look like the main action of a screen, or like any other button.</summary>
    public static Button Shines(this Button button, bool isWanted)
    {
        var label = button.Label!;
        Paint(button.Object.Get<Image>()!, label, isWanted ? Theme.Accent : Theme.Raised);
        (label.Font, label.Size) = isWanted ? (Font.Title, Theme.Caption) : (Font.Text, Theme.Normal);
        return button;
    }

    /// <summary>A square button with a sign and no words.</summary>
    public static Button IconButton(string icon, Action? click = null, string name = "Icon")
    {
        var button = Button(icon, click, name, Theme.Raised, Theme.Touch, Font.Icons, Theme.Caption).Size(Theme.Touch, Theme.Touch);
        button.Object.Get<Flow>()!.Padding = default;
        button.Object.Get<Image>()!.Lean = 0;
        return button;
    }

    /// <summary>An empty button to be filled with other widgets: a card, a row of a list.</summary>
    public static Button CardButton(Action? click = null, string name = "Card", float gap = 8, Edges? padding = null)
    {
        var column = Column(gap, padding ?? Theme.Gap, name: name).OnCard();
        return Clicking(column.Object.Add<Button>(), click);
    }

    private static Button Button(string text, Action? click, string name, Color color, float height, Font font, float size)
    {
        var row = Row(12, new Edges(size * 1.1f, 0), Align.Middle, name: name.Length > 0 ? name : text).Height(height);
        var back = row.Object.Add<Image>();
        back.Radius = Theme.CardRadius;
        back.Lean = Theme.Lean;
        var button = row.Object.Add<Button>();
        var label = Text(text, size, align: Align.Middle);
        label.Font = font;
        Paint(back, label, color);
        button.Label = label;
        return Clicking(button, click).Holds(label);
    }

    private static void Paint(Image back, Label label, Color color)
    {
        (back.Color, back.Bottom) = (Color.Lerp(color, Color.White, 0.05f), color);
        (back.Border, back.Edge) = (color == Theme.Raised ? 2 : 0, Theme.Line);
        label.Color = color == Theme.Accent ? Theme.Ink : Theme.Text;
    }

    private static Button Clicking(Button button, Action? click)
    {
        if (click is not null) button.Clicked.Bind(_ => click());
        return button;
    }

    private static Flow Flow(FlowKind kind, string name, float gap, Edges padding, Align along, Align across)
    {
        var flow = New<Flow>(name).Hugging();
        flow.Kind = kind;
        flow.Spacing = new Vector2(gap);
        flow.Padding = padding;
        flow.Along = along;
        flow.Across = across;
        return flow;
    }
}

/// <summary>Points of a rectangle at which children hang.</summary>
public static class Place
{
    public static readonly Vector2 TopLeft = new(0, 1), Top = new(0.5f, 1), TopRight = new(1, 1);
    public static readonly Vector2 Left = new(0, 0.5f), Middle = new(0.5f, 0.5f), Right = new(1, 0.5f);
    public static readonly Vector2 BottomLeft = new(0, 0), Bottom = new(0.5f, 0), BottomRight = new(1, 0);
}
