using System.Globalization;
using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>A field for typed text of one line or several, with caret, selection and clipboard. Tags in the text are shown as typed.</summary>
public sealed class TextInput : Control, IDraggable, ITypes
{
    // Seconds within which a second press selects the word.
    private const double DoublePress = 0.35;

    private string text = "";
    private int caret;
    private int anchor;
    private bool isTyping;
    /// <summary>The text to which Escape goes back.</summary>
    private string before = "";
    private int maxLength = 200;
    private bool isSecret;
    private TypedLook? secondLook;
    private double blinkStart;
    private double pressedAt = double.NegativeInfinity;
    private int pressedPlace;

    /// <summary>The text changed, by typing or by code, but not by <see cref="SetSilently"/>.</summary>
    public Signal<string> Changed { get; } = new();

    /// <summary>The player confirmed the text: with Enter, or with the last key of the keyboard on the screen.</summary>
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

    /// <summary>A name or a code: the keyboard on the screen has only Latin letters, whatever the player's language.</summary>
    public bool IsLatin { get; set; }

    /// <summary>Enter makes a new line instead of ending.</summary>
    public bool HasLines { get; set; }

    /// <summary>The text in the field is a suggestion: the first press selects it all, so that typing replaces it.</summary>
    public bool OffersText { get; set; }

    /// <summary>Escape goes back at once and keeps what was typed for the next time.</summary>
    public bool KeepsText { get; set; }

    /// <summary>Enter sends the text, and the player writes on; Enter on an empty line ends that.</summary>
    public bool WritesOn { get; set; }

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

    internal TypedLook Look { get; set; } = null!;

    /// <summary>Tells what to write, as long as nothing is written.</summary>
    public Label Hint => Look.Hint;

    /// <summary>Another place where the text is shown while it is written.</summary>
    internal TypedLook? SecondLook
    {
        get => secondLook;
        set
        {
            secondLook = value;
            Show();
        }
    }

    /// <summary>How many more letters fit.</summary>
    internal int Room => maxLength - Count(text);

    private Label Shown => Look.Shown;

    public void SetSilently(string value) => Set(value, loud: false);

    /// <summary>Begins to type here, as a click does. A player with a gamepad gets a keyboard on the screen.</summary>
    public void StartTyping()
    {
        TakeKeys();
        if (isTyping && Devices.Last == DeviceKind.Gamepad) ScreenKeyboard.Open(this);
    }

    public void StopTyping()
    {
        if (!isTyping) return;
        ScreenKeyboard.PutAway(this);
        isTyping = Devices.IsTyping = false;
        anchor = caret;
        Show();
        Ended.Raise(text);
    }

    /// <summary>The player has confirmed the text.</summary>
    internal void Submit()
    {
        var isDone = !WritesOn || string.IsNullOrWhiteSpace(text);
        Submitted.Raise(text);
        // Escape no longer takes back what was sent.
        before = text;
        if (isDone) StopTyping();
    }

    /// <summary>Whether this letter may stand in the field.</summary>
    internal bool CanHold(char letter) => (letter == '\n' ? HasLines : !char.IsControl(letter)) && (Allows is null || Allows(letter));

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

    protected internal override void FocusChanged(bool isFocused)
    {
        // The keys on the screen write for this field.
        if (!isFocused && !ScreenKeyboard.Has(Focus.Current)) StopTyping();
    }

    protected override void OnPress(Pointer pointer)
    {
        // TakeKeys selects the whole text.
        var keepsAllSelected = OffersText && !isTyping;
        TakeKeys();
        pressedPlace = IndexAt(pointer);
        var isSecond = Clock.RealTime - pressedAt < DoublePress;
        pressedAt = Clock.RealTime;
        if (isSecond) Select(WordStart(pressedPlace), WordEnd(pressedPlace));
        else if (!keepsAllSelected) Select(pressedPlace, pressedPlace);
    }

    void IDraggable.BeginDrag(Pointer pointer) { }
    void IDraggable.EndDrag(Pointer pointer) { }

    void IDraggable.Drag(Pointer pointer)
    {
        if (isTyping) Select(pressedPlace, IndexAt(pointer));
    }

    void ITypes.Write(string typed) => Insert(typed);

    protected override void OnFrame()
    {
        if (!isTyping) return;
        var isLit = (Clock.RealTime - blinkStart) % 1 < 0.55;
        Look.Caret.Blink(isLit);
        secondLook?.Caret.Blink(isLit);
    }

    protected internal override bool Take(Stroke stroke)
    {
        var (selects, isCommand) = (stroke.HasShift, stroke.IsCommand);
        var key = isCommand ? Keyboard.ByLetter(stroke.Key) : stroke.Key;
        if (!isTyping)
        {
            if (key is not (Key.Enter or Key.KeypadEnter or Key.Space)) return false;
            TakeKeys();
            return true;
        }
        switch (key)
        {
            // These move the focus.
            case Key.Tab:
            case Key.Up or Key.Down when !HasLines:
                return false;
            case Key.Left:
                Move(HasSelection && !selects ? Selection.Start : isCommand ? WordStart(caret) : Step(caret, -1), selects);
                break;
            case Key.Right:
                Move(HasSelection && !selects ? Selection.End : isCommand ? WordEnd(caret) : Step(caret, 1), selects);
                break;
            case Key.Up or Key.Down:
                var place = Shown.PlaceOf(caret);
                Move(Shown.IndexAt(place + new Vector2(0, Shown.Size * Shown.LineHeight * (key == Key.Up ? -1 : 1))), selects);
                break;
            case Key.Home:
                Move(0, selects);
                break;
            case Key.End:
                Move(text.Length, selects);
                break;
            case Key.Backspace:
                if (!HasSelection) anchor = isCommand ? WordStart(caret) : Step(caret, -1);
                Insert("");
                break;
            case Key.Delete:
                if (!HasSelection) anchor = isCommand ? WordEnd(caret) : Step(caret, 1);
                Insert("");
                break;
            case Key.Enter or Key.KeypadEnter when HasLines:
                Insert("\n");
                break;
            case Key.Enter or Key.KeypadEnter:
                Submit();
                break;
            case Key.Escape:
                var takesBack = text != before && !KeepsText;
                if (takesBack) Set(before, loud: true);
                StopTyping();
                // When no text was taken back, Escape is left for the screen, which goes back.
                return takesBack;
            case Key.A when isCommand:
                Select(0, text.Length);
                break;
            case Key.C or Key.X when isCommand:
                if (IsSecret || !HasSelection) break;
                Clipboard.Text = text[Selection.Start..Selection.End];
                if (key == Key.X) Insert("");
                break;
            case Key.V when isCommand:
                Insert(Clipboard.Text);
                break;
        }
        // Every other key is a letter, which arrives as typed text.
        return true;
    }

    private bool HasSelection => caret != anchor;

    private void TakeKeys()
    {
        if (!IsUsable || isTyping) return;
        Focus.Set(this);
        isTyping = Devices.IsTyping = true;
        before = text;
        (anchor, caret) = (0, text.Length);
        Show();
    }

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
        foreach (var letter in piece) isClean &= CanHold(letter);
        return isClean ? piece : string.Concat(piece.Where(CanHold));
    }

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

    private void Move(int to, bool selects)
    {
        caret = to;
        if (!selects) anchor = to;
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
        if (Look is null) return;
        Object.Get<Image>()!.Edge = isTyping ? Theme.Accent : Theme.Line;
        Look.Show(this, caret, anchor);
        secondLook?.Show(this, caret, anchor);
    }
}
