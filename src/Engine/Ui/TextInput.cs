using System.Globalization;
using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>A line or several of typed text, with caret, selection and clipboard. What is typed is always shown as it is.</summary>
public sealed class TextInput : Control, IDraggable, ITypes
{
    private const double DoublePress = 0.35;

    private string text = "";
    private int caret;
    private int anchor;
    private bool isTyping;
    private string before = "";
    private int maxLength = 200;
    private bool isSecret;
    private double blinkStart;
    private double pressedAt = double.NegativeInfinity;

    /// <summary>The text changed, by typing or by loud setting.</summary>
    public Signal<string> Changed { get; } = new();

    /// <summary>Enter was pressed.</summary>
    public Signal<string> Submitted { get; } = new();

    /// <summary>The player is done: by Enter, Escape or by going elsewhere.</summary>
    public Signal<string> Ended { get; } = new();

    public string Text
    {
        get => text;
        set => Set(value, loud: true);
    }

    /// <summary>Counted as people count letters: an accent or a flag is no letter of its own.</summary>
    public int MaxLength
    {
        get => maxLength;
        set
        {
            maxLength = value;
            Set(text, loud: true);
        }
    }

    /// <summary>Which letters are taken; all when null.</summary>
    public Func<char, bool>? Allows { get; set; }

    /// <summary>Enter makes a new line instead of ending.</summary>
    public bool HasLines { get; set; }

    /// <summary>Shows dots instead of letters.</summary>
    public bool IsSecret
    {
        get => isSecret;
        set
        {
            isSecret = value;
            Show();
        }
    }

    public bool IsTyping => isTyping;
    public (int Start, int End) Selection => (Math.Min(caret, anchor), Math.Max(caret, anchor));

    internal Label Shown { get; set; } = null!;
    internal Label Hint { get; set; } = null!;
    internal CaretLook Caret { get; set; } = null!;

    public void SetSilently(string value) => Set(value, loud: false);

    /// <summary>Gives it the keyboard, as a click does.</summary>
    public void StartTyping()
    {
        if (!IsUsable || isTyping) return;
        Focus.Set(this);
        isTyping = Devices.IsTyping = true;
        before = text;
        (anchor, caret) = (0, text.Length);
        Show();
    }

    public void StopTyping()
    {
        if (!isTyping) return;
        isTyping = Devices.IsTyping = false;
        anchor = caret;
        Show();
        Ended.Raise(text);
    }

    public void Select(int start, int end)
    {
        anchor = Math.Clamp(start, 0, text.Length);
        caret = Math.Clamp(end, 0, text.Length);
        Show();
    }

    protected override void OnStart() => Show();

    protected override void OnDisabled()
    {
        StopTyping();
        base.OnDisabled();
    }

    protected internal override void Activate() => StartTyping();
    protected override void OnClick(Pointer pointer) { }

    protected internal override void FocusChanged(bool has)
    {
        if (!has) StopTyping();
    }

    protected override void OnPress(Pointer pointer)
    {
        StartTyping();
        caret = anchor = IndexAt(pointer);
        var isSecond = Clock.RealTime - pressedAt < DoublePress;
        pressedAt = Clock.RealTime;
        if (isSecond) Select(WordStart(caret), WordEnd(caret));
        Show();
    }

    void IDraggable.BeginDrag(Pointer pointer) { }
    void IDraggable.EndDrag(Pointer pointer) { }

    void IDraggable.Drag(Pointer pointer)
    {
        if (!isTyping) return;
        caret = IndexAt(pointer);
        Show();
    }

    void ITypes.Write(string typed)
    {
        if (!IsCommand) Insert(typed);
    }

    protected override void OnFrame()
    {
        if (!isTyping) return;
        Caret.Blink((Clock.RealTime - blinkStart) % 1 < 0.55);
    }

    protected internal override bool Take(Key key)
    {
        if (!isTyping)
        {
            if (key is not (Key.Enter or Key.KeypadEnter or Key.Space)) return false;
            StartTyping();
            return true;
        }
        var byWord = IsCommand;
        switch (key)
        {
            case Key.Tab or Key.Up or Key.Down when !HasLines || key == Key.Tab:
                return false;
            case Key.Left:
                Move(HasSelection && !IsSelecting ? Selection.Start : byWord ? WordStart(caret) : Step(caret, -1));
                break;
            case Key.Right:
                Move(HasSelection && !IsSelecting ? Selection.End : byWord ? WordEnd(caret) : Step(caret, 1));
                break;
            case Key.Up or Key.Down:
                var place = Shown.PlaceOf(caret);
                Move(Shown.IndexAt(place + new Vector2(0, Shown.Size * Shown.LineHeight * (key == Key.Up ? -1 : 1))));
                break;
            case Key.Home:
                Move(0);
                break;
            case Key.End:
                Move(text.Length);
                break;
            case Key.Backspace:
                if (!HasSelection) anchor = byWord ? WordStart(caret) : Step(caret, -1);
                Insert("");
                break;
            case Key.Delete:
                if (!HasSelection) anchor = byWord ? WordEnd(caret) : Step(caret, 1);
                Insert("");
                break;
            case Key.Enter or Key.KeypadEnter when HasLines:
                Insert("\n");
                break;
            case Key.Enter or Key.KeypadEnter:
                Submitted.Raise(text);
                StopTyping();
                break;
            case Key.Escape:
                var hasTyped = text != before;
                Set(before, loud: true);
                StopTyping();
                // Who has typed nothing wants to go back.
                return hasTyped;
            case Key.A when IsCommand:
                Select(0, text.Length);
                break;
            case Key.C or Key.X when IsCommand:
                if (IsSecret || !HasSelection) break;
                Clipboard.Text = text[Selection.Start..Selection.End];
                if (key == Key.X) Insert("");
                break;
            case Key.V when IsCommand:
                Insert(Clipboard.Text);
                break;
        }
        // Every other key is a letter, which arrives as typed text.
        return true;
    }

    // With the right Alt key many keyboards write letters; some systems report it as Control and Alt.
    private static bool IsCommand => !Devices.IsHeld(Key.RightAlt)
        && (Devices.IsHeld(Key.LeftControl) || Devices.IsHeld(Key.RightControl) || Devices.IsHeld(Key.LeftSuper) || Devices.IsHeld(Key.RightSuper));

    private static bool IsSelecting => Devices.IsHeld(Key.LeftShift) || Devices.IsHeld(Key.RightShift);

    private bool HasSelection => caret != anchor;

    private void Insert(string piece)
    {
        var (start, end) = Selection;
        var clean = Cut(Clean(piece), maxLength - Count(text) + Count(text[start..end]));
        var changed = text[..start] + clean + text[end..];
        caret = anchor = start + clean.Length;
        if (changed == text)
        {
            Show();
            return;
        }
        text = changed;
        Show();
        Changed.Raise(text);
    }

    private void Set(string value, bool loud)
    {
        value = Cut(Clean(value ?? ""), maxLength);
        if (value == text) return;
        text = value;
        caret = anchor = Math.Min(caret, text.Length);
        Show();
        if (loud) Changed.Raise(text);
    }

    private string Clean(string piece)
    {
        var isClean = true;
        foreach (var letter in piece) isClean &= IsAllowed(letter);
        return isClean ? piece : string.Concat(piece.Where(IsAllowed));
    }

    private bool IsAllowed(char letter) =>
        (letter == '\n' ? HasLines : !char.IsControl(letter)) && (Allows is null || Allows(letter));

    private static string Cut(string value, int letters)
    {
        var end = 0;
        while (letters-- > 0 && end < value.Length) end += StringInfo.GetNextTextElementLength(value, end);
        return value[..end];
    }

    private static int Count(string value) => new StringInfo(value).LengthInTextElements;

    private int Step(int from, int by) => Step(text, from, by);

    // A letter may be written with several characters, which stay together.
    private static int Step(string value, int from, int by)
    {
        if (by > 0) return from >= value.Length ? value.Length : from + StringInfo.GetNextTextElementLength(value, from);
        var at = 0;
        while (at < from)
        {
            var next = at + StringInfo.GetNextTextElementLength(value, at);
            if (next >= from) return at;
            at = next;
        }
        return 0;
    }

    private int WordStart(int from)
    {
        while (from > 0 && char.IsWhiteSpace(text[from - 1])) from--;
        while (from > 0 && !char.IsWhiteSpace(text[from - 1])) from--;
        return from;
    }

    private int WordEnd(int from)
    {
        while (from < text.Length && !char.IsWhiteSpace(text[from])) from++;
        while (from < text.Length && char.IsWhiteSpace(text[from])) from++;
        return from;
    }

    private void Move(int to)
    {
        caret = to;
        if (!IsSelecting) anchor = to;
        Show();
    }

    private int IndexAt(Pointer pointer)
    {
        var point = pointer.In(Shown.Rect);
        var (left, low, _, height) = Shown.Rect.Local;
        return Math.Min(text.Length, Shown.IndexAt(new Vector2(point.X - left, low + height - point.Y)));
    }

    private void Show()
    {
        blinkStart = Clock.RealTime;
        if (Shown is null) return;
        Shown.Text = IsSecret ? new string('•', text.Length) : text;
        Hint.Object.Active = text.Length == 0;
        Object.Get<Image>()!.Edge = isTyping ? Theme.Accent : Theme.Line;
        var at = Shown.PlaceOf(caret);
        // A long line moves so that the caret stays in sight.
        var room = Shown.Transform.Parent!.Object.Get<Rect>()!.Width;
        if (!HasLines && room > 0)
        {
            var x = Shown.Rect.Position.X;
            x = Math.Min(0, Math.Clamp(x, -at.X, Math.Max(-at.X, room - at.X - 4)));
            Shown.Rect.Position = Caret.Rect.Position = new Vector2(isTyping ? x : 0, 0);
        }
        Caret.Set(isTyping, caret, anchor);
    }
}

/// <summary>The caret and the selected part, drawn behind the letters.</summary>
internal sealed class CaretLook : Graphic
{
    private (bool Shows, int Caret, int Anchor, bool Lit) state;

    public Label Label { get; set; } = null!;

    public void Set(bool shows, int caret, int anchor)
    {
        state = (shows, caret, anchor, true);
        Redraw();
    }

    public void Blink(bool lit)
    {
        if (state.Lit == lit) return;
        state.Lit = lit;
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        if (!state.Shows) return;
        var (left, low, width, height) = Label.Rect.Local;
        var line = Label.Size * Label.LineHeight;
        var top = low + height;
        var (from, to) = (Label.PlaceOf(Math.Min(state.Caret, state.Anchor)), Label.PlaceOf(Math.Max(state.Caret, state.Anchor)));
        if (from != to)
        {
            var fill = new Fill(Theme.Accent.WithAlpha(0.45f));
            for (var y = from.Y; y <= to.Y + 0.5f; y += line)
            {
                var start = y == from.Y ? from.X : 0;
                var end = MathF.Abs(y - to.Y) < 1 ? to.X : Math.Max(width, start + 8);
                brush.Box(new Vector2(left + start, top - y - line / 2), new Vector2(left + end, top - y + line / 2), fill);
            }
        }
        if (!state.Lit) return;
        var at = Label.PlaceOf(state.Caret);
        brush.Box(new Vector2(left + at.X, top - at.Y - line * 0.42f), new Vector2(left + at.X + 3, top - at.Y + line * 0.42f), new Fill(Theme.Accent));
    }
}
