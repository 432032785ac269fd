namespace Orvo.Engine.Ui;

public static partial class Kit
{
    /// <summary>A caption with a switch at its right end.</summary>
    public static Toggle Toggle(string text, bool value = false, Action<bool>? changed = null, string name = "")
    {
        var row = Row(name: name.Length > 0 ? name : text).Height(Theme.Touch);
        row.Object.Add<TouchArea>();
        var look = New<SwitchLook>("Switch").Size(84, 44);
        row.Holds(text.Length == 0 ? null : Text(text).Grow(), look);
        return Toggling(row.Object.Add<Toggle>(), value, changed, amount => look.Amount = amount);
    }

    /// <summary>A button that stays on: one of several choices in a <see cref="ToggleGroup"/>. Its border and colour show whether it is chosen.</summary>
    public static Toggle Choice(string text, bool value = false, Action<bool>? changed = null, string name = "")
    {
        var row = Row(12, (28, 0), Align.Middle, name: name.Length > 0 ? name : text).Height(Theme.Touch).On(Theme.Raised, Theme.CardRadius, 2, catches: true);
        var (back, label) = (row.Object.Get<Image>()!, Text(text, align: Align.Middle));
        back.Lean = Theme.Lean;
        return Toggling(row.Holds(label).Object.Add<Toggle>(), value, changed, amount =>
        {
            Mark(back, amount);
            label.Color = Color.Lerp(Theme.Muted, Theme.Text, amount);
        });
    }

    /// <summary>A card that can hold anything and be chosen; its border shows whether it is.</summary>
    public static Toggle ChoiceCard(Action<bool>? changed = null, string name = "Card", float gap = 8, Edges? padding = null)
    {
        var column = Column(gap, padding ?? Theme.Gap, name: name).OnCard();
        var back = column.Object.Get<Image>()!;
        return Toggling(column.Object.Add<Toggle>(), value: false, changed, amount => Mark(back, amount));
    }

    /// <summary>Toggles of which one is on, in a row of their own.</summary>
    public static ToggleGroup Choices(int value, Action<int>? changed, params ReadOnlySpan<string> texts)
    {
        var group = Row(name: "Choices").OneOf(changed);
        for (var i = 0; i < texts.Length; i++) group.Holds(Choice(texts[i], i == value));
        return group;
    }

    /// <summary>Headings of which one is chosen; <c>Switches</c> names the pages that they show.</summary>
    public static ToggleGroup Tabs(params ReadOnlySpan<string> texts)
    {
        var group = Row(8, name: "Tabs").OneOf();
        for (var i = 0; i < texts.Length; i++) group.Holds(Tab(texts[i], i == 0));
        return group;
    }

    /// <summary>Shows the page of the chosen tab and hides the others.</summary>
    public static ToggleGroup Switches(this ToggleGroup tabs, params Component[] pages)
    {
        for (var i = 0; i < pages.Length; i++) pages[i].Object.Active = i == tabs.Value;
        tabs.Changed.Bind(chosen =>
        {
            for (var i = 0; i < pages.Length; i++) pages[i].Object.Active = i == chosen;
        });
        return tabs;
    }

    // The look of what is chosen.
    private static void Mark(Image back, float amount)
    {
        back.Edge = Color.Lerp(Theme.Line, Theme.Accent, amount);
        back.Border = 2 + amount;
        back.Color = Color.Lerp(Theme.Raised, Color.Lerp(Theme.Raised, Theme.Accent, 0.22f), amount);
    }

    private static Toggle Tab(string text, bool value)
    {
        var box = Row(0, (24, 0), Align.Middle, name: text).Height(Theme.Touch);
        box.Object.Add<TouchArea>();
        var label = Title(text, Theme.Caption, Theme.Muted);
        var line = Shape(Theme.Accent, 2).Fill(top: Theme.Touch - 6, left: 14, right: 14);
        line.Lean = Theme.Lean;
        line.Way = FillWay.Right;
        return Toggling(box.Holds(label, line).Object.Add<Toggle>(), value, null, amount =>
        {
            line.Amount = amount;
            label.Color = Color.Lerp(Theme.Muted, Theme.Text, amount);
        });
    }

    private static Toggle Toggling(Toggle toggle, bool value, Action<bool>? changed, Action<float> look)
    {
        toggle.Look = look;
        toggle.SetSilently(value);
        if (changed is not null) toggle.Changed.Bind(changed);
        return toggle;
    }

    /// <param name="whole">Takes whole numbers only.</param>
    public static Slider Slider(float min, float max, float value, Action<float>? changed = null, bool whole = false, string name = "Slider")
    {
        var look = New<SliderLook>(name).Height(Theme.Touch).AtLeast(320);
        var slider = look.Object.Add<Slider>();
        (slider.Max, slider.Min, slider.Whole) = (max, min, whole);
        slider.SetSilently(value);
        if (changed is not null) slider.Changed.Bind(changed);
        return slider;
    }

    public static RangeSlider RangeSlider(float min, float max, (float Low, float High) value, Action<(float Low, float High)>? changed = null,
        bool whole = false, string name = "Range")
    {
        var look = New<SliderLook>(name).Height(Theme.Touch).AtLeast(320);
        var slider = look.Object.Add<RangeSlider>();
        slider.Whole = whole;
        slider.Ends = (min, max);
        slider.SetSilently(value);
        if (changed is not null) slider.Changed.Bind(changed);
        return slider;
    }

    /// <summary>A bar that is filled from the left, from 0 to 1.</summary>
    public static Progress Progress(float value, Color? color = null, float height = 16, string name = "Progress")
    {
        var track = Shape(Theme.Ink, height / 4, name).Height(height).AtLeast(200);
        (track.Lean, track.Border) = (Theme.Lean, 2);
        var fill = Shape(color ?? Theme.Accent, height / 4, "Fill").Fill();
        (fill.Way, fill.Lean) = (FillWay.Right, Theme.Lean);
        var bar = track.Holds(fill).Object.Add<Progress>();
        bar.Bar = fill;
        bar.Value = value;
        return bar;
    }

    public static DropDown DropDown(IReadOnlyList<string> options, int value = 0, Action<int>? changed = null, string name = "Choice")
    {
        var row = Row(12, new Edges(20, 0, 16, 0), name: name).Height(Theme.Touch).AtLeast(320).OnCard();
        var caption = Text().Grow();
        caption.Overflow = Overflow.Dots;
        var drop = row.Holds(caption, Sign(Icon.Down, Theme.Small, Theme.Muted)).Object.Add<DropDown>();
        drop.Caption = caption;
        drop.Options = options;
        if (options.Count > 0) drop.SetSilently(value);
        if (changed is not null) drop.Changed.Bind(changed);
        return drop;
    }

    /// <summary>A row of a menu or list: text at the left, a check mark when it is the chosen one.</summary>
    public static Button ListButton(string text, Action? click = null, bool chosen = false, string name = "")
    {
        var row = Row(12, (16, 0), name: name.Length > 0 ? name : text).Height(Theme.Touch)
            .On(chosen ? Theme.Accent.WithAlpha(0.2f) : Theme.Line.WithAlpha(0), 6, catches: true);
        var label = Text(text, color: chosen ? Theme.Text : Theme.Muted).Grow();
        label.Overflow = Overflow.Dots;
        var button = row.Holds(label, chosen ? Sign(Icon.Check, Theme.Normal, Theme.Accent) : null).Object.Add<Button>();
        button.Label = label;
        button.Hovered.Bind(over => label.Color = over || chosen ? Theme.Text : Theme.Muted);
        return Clicking(button, click);
    }

    public static TextInput TextInput(string hint = "", string text = "", Action<string>? submitted = null, int maxLength = 200, string name = "Input")
    {
        var box = Area(name: name).Height(Theme.Touch).AtLeast(320).OnCard();
        var input = box.Object.Add<TextInput>();
        (input.Look, input.MaxLength) = (TypedLook(hint), maxLength);
        input.Holds(input.Look.Fill(20, 4, 20, 4));
        input.SetSilently(text);
        if (submitted is not null) input.Submitted.Bind(submitted);
        return input;
    }

    /// <summary>Several lines of text; Enter begins a new one.</summary>
    public static TextInput TextBox(string hint = "", string text = "", int maxLength = 1000, float height = 200, string name = "Input")
    {
        var input = TextInput(hint, text, null, maxLength, name).Height(height);
        input.HasLines = true;
        input.Look.Fill(20, 14, 20, 14).InLines();
        return input;
    }

    internal static TypedLook TypedLook(string hint)
    {
        var look = Area(name: "Text").And<Rect, Mask>().Object.Add<TypedLook>();
        (look.Shown, look.Hint, look.Caret) = (Text().Fill(), Text(hint, color: Theme.Disabled).Fill(), New<CaretLook>("Caret").Fill());
        (look.Shown.Plain, look.Hint.Overflow, look.Caret.Label) = (true, Overflow.Dots, look.Shown);
        return look.Holds(look.Caret, look.Shown, look.Hint);
    }

    /// <summary>A window onto a column, row or grid that may be larger; it needs a height, or width, of its own.</summary>
    public static Scroll Scroll(Component content, bool horizontal = false, string name = "Scroll")
    {
        var view = New<Scroll>(name);
        view.Object.Add<Mask>();
        view.Object.Add<TouchArea>();
        var rect = content.RectOf();
        rect.Free = true;
        // The bar has its own place beside the content.
        const float Bar = 20;
        if (horizontal)
        {
            rect.Stretch(bottom: Bar);
            (rect.AnchorMax, rect.HugsWidth) = (Place.TopLeft, true);
        }
        else
        {
            rect.Stretch(right: Bar);
            (rect.AnchorMin, rect.HugsHeight) = (Place.TopLeft, true);
        }
        rect.Pivot = Place.TopLeft;
        rect.Position = Vector2.Zero;
        view.Content = rect;
        (view.Horizontal, view.Vertical) = (horizontal, !horizontal);
        var bar = New<ScrollBar>("Bar");
        (bar.View, bar.Horizontal, view.Bar) = (view, horizontal, bar);
        bar.Rect.Free = true;
        bar.Rect.AnchorMin = horizontal ? Vector2.Zero : Place.BottomRight;
        bar.Rect.AnchorMax = horizontal ? Place.BottomRight : Vector2.One;
        bar.Rect.Pivot = Place.BottomRight;
        if (horizontal) bar.Rect.Height = 14;
        else bar.Rect.Width = 14;
        view.RectOf().HugsWidth = true;
        return view.Holds(content, bar);
    }

    /// <summary>A list of any length: rows are made once by <paramref name="make"/> and filled by <paramref name="fill"/>.</summary>
    public static ListView<TRow> List<TRow>(Func<TRow> make, Action<TRow, int> fill, int count = 0, float rowHeight = Theme.Touch, int columns = 1,
        string name = "List")
        where TRow : Component
    {
        var view = Scroll(Area(name: "Rows"), name: name);
        view.Content.HugsHeight = false;
        var list = view.Object.Add<ListView<TRow>>();
        (list.View, list.Make, list.Fill, list.RowHeight, list.Columns, list.Count) = (view, make, fill, rowHeight, columns, count);
        return list;
    }

    /// <summary>A list of any length whose rows are as tall as their content. At first it shows its end.</summary>
    public static UnevenList<TRow> UnevenList<TRow>(Func<TRow> make, Action<TRow, int> fill, int count = 0, string name = "List") where TRow : Component
    {
        var view = Scroll(Area(name: "Rows"), name: name);
        view.Content.HugsHeight = false;
        var list = view.Object.Add<UnevenList<TRow>>();
        (list.View, list.Make, list.Fill) = (view, make, fill);
        list.Insert(0, count);
        return list;
    }

    public static Pages Pages(Action<int>? paged = null, params ReadOnlySpan<Component> pages)
    {
        var view = New<Pages>("Pages");
        view.Object.Add<Mask>();
        view.Object.Add<TouchArea>();
        view.Content = Area(name: "Content").Fill();
        view.RectOf().HugsWidth = true;
        view.Holds(view.Content);
        foreach (var page in pages) view.Add(page);
        if (paged is not null) view.Paged.Bind(paged);
        return view;
    }

    public static ColorPicker ColorPicker(Color value, Action<Color>? changed = null, string name = "Color")
    {
        var picker = New<ColorLook>(name).Height(320).AtLeast(320).Object.Add<ColorPicker>();
        picker.SetSilently(value);
        if (changed is not null) picker.Changed.Bind(changed);
        return picker;
    }

    /// <summary>A number on a coloured spot at the corner of its parent; hidden at 0.</summary>
    public static Badge Badge(int count, Color? color = null)
    {
        var spot = Row(0, (10, 0), Align.Middle, name: "Badge").On(color ?? Theme.Bad, 18).Height(36).Pin(Place.TopRight, 14, 14);
        spot.RectOf().MinWidth = 36;
        var badge = spot.Object.Add<Badge>();
        badge.Label = Text("", Theme.Small, Color.White, Align.Middle);
        badge.Count = count;
        return badge.Holds(badge.Label);
    }

    public static RollingNumber Number(long value, float size = Theme.Big, Color? color = null, Align align = Align.Start, string name = "Number")
    {
        var number = New<RollingNumber>(name).Hugging();
        (number.Size, number.Align, number.Color) = (size, align, color ?? Theme.Text);
        number.Jump(value);
        return number;
    }

    /// <summary>The time that is left, in a label.</summary>
    public static Countdown Countdown(double seconds, Action? ended = null, float size = Theme.Normal, string prefix = "")
    {
        var label = Text(size: size, name: "Countdown");
        label.FixedDigits = true;
        var countdown = label.Object.Add<Countdown>();
        countdown.Prefix = prefix;
        if (ended is not null) countdown.Ended.Bind(_ => ended());
        countdown.Start(seconds);
        return countdown;
    }

    /// <summary>
    /// A window with a heading, which darkens everything behind it. With <paramref name="close"/>, its cross, Escape and a press beside it
    /// close it.
    /// </summary>
    public static Component Window(string title, Action? close, float width, params ReadOnlySpan<Component?> content)
    {
        var veil = New<TouchArea>(title).Fill().On(Theme.Ink.WithAlpha(0.6f), catches: true);
        if (close is not null) Clicking(veil.Object.Add<Button>(back => (back.ShowsState, back.TakesFocus) = (false, false)), close);
        return veil.Holds(Column(24, 40, name: "Window").OnPanel().Width(width).Pin(Place.Middle).Appears().KeepsPresses().Holds(
            Row().Holds(
                Title(title).Grow(),
                close is null ? null : IconButton(Icon.Close, close, "Close").AsBack())).Holds(content));
    }

    /// <summary>A ring that spins while the player waits.</summary>
    public static Image Spinner(float size = 64)
    {
        var ring = Picture(null, size, size, "Spinner").With(ring => (ring.KeepsShape, ring.Radius, ring.Border, ring.Edge, ring.Color) =
            (false, size / 2, size / 9, Theme.Accent, Theme.Accent.WithAlpha(0)));
        (ring.Way, ring.Amount) = (FillWay.Radial, 0.3f);
        return ring.And<Image, Turning>();
    }

    /// <summary>An invisible area that reports how it is dragged, for example to turn the car behind it.</summary>
    public static Touchable DragArea(Action<Pointer> dragged, string name = "Drag area")
    {
        var area = New<TouchArea>(name).Hugging().Object.Add<Touchable>();
        area.Dragged.Bind(dragged);
        return area;
    }

    /// <summary>Shows live what a camera sees.</summary>
    public static CameraView CameraView(Graphics.Camera camera, string name = "View")
    {
        var view = New<CameraView>(name);
        view.Camera = camera;
        return view;
    }

    /// <summary>Confetti: <c>sparks.Burst()</c>. Hangs in the middle of its parent, takes no room in its flow and catches no touches.</summary>
    public static Sparks Sparks(string name = "Sparks") => New<Sparks>(name).Size(10, 10).Pin(Place.Middle);

    /// <summary>For the arrow keys, the controls in this row count as being as wide as the whole row.</summary>
    public static T AsLine<T>(this T row) where T : Component
    {
        foreach (var control in row.Object.GetInChildren<Control>(hidden: true)) control.Line = row.RectOf();
        return row;
    }

    /// <summary>Explains a widget when the mouse rests on it or the focus has reached it.</summary>
    public static T Tip<T>(this T widget, string text) where T : Component => widget.And<T, Tooltip>(tip => tip.Text = text);
}
