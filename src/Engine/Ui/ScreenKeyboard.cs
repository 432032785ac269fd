using Orvo.Engine.Input;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Engine.Ui;

/// <summary>
/// A keyboard on the screen for players with a gamepad. It opens with a text field, writes into that field and closes with it. Its keys are buttons,
/// so the cross and the stick move the focus over them as on every other screen.
/// </summary>
public sealed class ScreenKeyboard : Component
{
    private const float Width = 1240;
    private const float KeyHeight = 76;
    private const float Gap = 8;

    /// <summary>Fields that take at most this many letters show how many are used.</summary>
    private const int LongLimit = 40;

    private const string Signs = "signs", Latin = "English";
    private static readonly Lazy<Dictionary<string, string[]>> AllLetters = new(static () => DataFile.Read<Dictionary<string, string[]>>("words/letters.json"));
    private static ScreenKeyboard? open;

    private readonly List<(Button Key, char Letter)> keys = [];
    private TextInput field = null!;
    private Component rows = null!;
    private Button shiftKey = null!, eraseKey = null!, signsKey = null!, languageKey = null!, spaceKey = null!, doneKey = null!;
    private Label count = null!;
    /// <summary>The languages that suit the field, and the index of the one whose letters the keys have.</summary>
    private string[] languages = [];
    private int language;
    private bool showsSigns;
    private Shift shift;
    private double repeatAt = double.PositiveInfinity;

    private enum Shift { Off, Once, On }

    /// <summary>The language whose letters come first, by its name in the text tables.</summary>
    public static string Language { get; set; } = "English";

    public static bool IsOpen => open.Alive() is not null;

    /// <summary>The languages that have letters here.</summary>
    public static IEnumerable<string> Languages => AllLetters.Value.Keys.Where(static name => name != Signs);

    /// <summary>Shows it for a field that is being typed into.</summary>
    public static void Open(TextInput field)
    {
        if (!field.IsTyping || open.Alive()?.field == field) return;
        field.Select(field.Text.Length, field.Text.Length);
        // Of two canvases with the same order, the later one lies above; dialogs still come over it.
        var canvas = Canvas.Create("Keyboard", field.Object.GetInParents<Canvas>()?.Order ?? 0);
        var made = Area(name: "Keys").Fill().Object.Add<ScreenKeyboard>();
        made.field = field;
        made.Build();
        canvas.Holds(made);
        open = made;
        Focus.Show(made.Home);
    }

    /// <summary>Closes the keyboard (with a field, only that field's) and leaves it to the caller whether the typing goes on.</summary>
    internal static void PutAway(TextInput? of = null)
    {
        if (open.Alive() is not { } shown || (of is not null && of != shown.field)) return;
        var hasFocus = Has(Focus.Current);
        open = null;
        shown.field.SecondLook = null;
        if (hasFocus) Focus.Set(shown.field);
        shown.Transform.Root.Object.Destroy();
    }

    /// <summary>Whether this is one of its keys.</summary>
    internal static bool Has(Control? control) => control is not null && open.Alive() is { } shown && control.Transform.IsBelow(shown.Transform);

    /// <summary>Ends the typing when the focus has left both the field and these keys.</summary>
    internal static void Follow(Control? focused)
    {
        if (open.Alive() is { } shown && focused != shown.field && !Has(focused)) shown.field.StopTyping();
    }

    protected override void OnFrame()
    {
        for (var times = Times(PadButton.West); times > 0; times--) Press(eraseKey);
        for (var times = Times(PadButton.North); times > 0; times--) Press(spaceKey);
        for (var times = Times(PadButton.LeftShoulder); times > 0; times--) field.Take(Key.Left);
        for (var times = Times(PadButton.RightShoulder); times > 0; times--) field.Take(Key.Right);
        if (Devices.WasPressed(PadButton.Start)) Press(doneKey);
    }

    protected override void OnDisabled()
    {
        if (open == this) field.StopTyping();
    }

    private string[] Page => AllLetters.Value[showsSigns ? Signs : languages[language]];

    /// <summary>The middle of the letters, or the first key that this field takes.</summary>
    private Button Home
    {
        get
        {
            var middle = keys[Page[0].Length + Page[1].Length + (Page[2].Length - 1) / 2].Key;
            return middle.Usable ? middle : keys.Find(static key => key.Key.Usable).Key ?? doneKey;
        }
    }

    private void Build()
    {
        languages = [.. Languages.Where(name => field.IsLatin ? name == Latin : Suits(name)).OrderBy(static name => name != Language)];
        if (languages.Length == 0) languages = [Languages.First()];
        var look = TypedLook(field.Look.Hint.Text).Fill(20, 8, 20, 8);
        look.Shown.Size = look.Hint.Size = Theme.Caption;
        if (field.HasLines) look.InLines();
        // Only the lower part of the screen gets darker: what the text is for, such as a number plate on its car, may be seen above the keys.
        this.On(Theme.Ink.WithAlpha(0), catches: true).Object.Get<Image>()!.Bottom = Theme.Ink.WithAlpha(0.75f);
        this.FadeIn(Theme.Quick);
        this.Holds(Column(Gap, 28, name: "Panel").OnPanel().Width(Width).Pin(Place.Bottom, 0, 32).Holds(
            Row(12).Holds(
                Cap(PadButton.LeftShoulder),
                Area(name: "Written").Height(KeyHeight * (field.HasLines ? 2 : 1)).On(Theme.Ink, Theme.CardRadius, 2).Grow().Holds(look),
                count = Text(size: Theme.Small, color: Theme.Muted, name: "Count").Hidden(field.MaxLength > LongLimit),
                Cap(PadButton.RightShoulder),
                SignKey(Icon.Close, field.StopTyping, "Close", PadButton.East).Grow(0).Width(132).AsBack()),
            Area(height: 4),
            rows = Column(Gap, name: "Letters"),
            Row(Gap).Holds(
                signsKey = PlainKey("", () => ShowPage(!showsSigns, language), "Signs", 1.5f).Hidden(!Suits(Signs)),
                languageKey = PlainKey("", () => ShowPage(signs: false, (language + 1) % languages.Length), "Language", 1.5f).Hidden(languages.Length < 2),
                spaceKey = SignKey(Icon.Blank, () => Write(' '), "Space", PadButton.North, 5).Disabled(!field.CanHold(' ')),
                field.HasLines ? SignKey(Icon.Return, () => Write('\n'), "New line") : null,
                doneKey = Main(SignKey(Icon.Check, Finish, "Done", PadButton.Start, 2)))));
        field.SecondLook = look;
        ShowPage(signs: false, next: 0);
    }

    /// <summary>Whether the field takes any sign of this page besides digits.</summary>
    private bool Suits(string page) => AllLetters.Value[page].Any(row => row.Any(letter => !char.IsDigit(letter) && field.CanHold(letter)));

    /// <summary>Makes the keys anew, with signs or with the letters of a language.</summary>
    /// <param name="next">The index of the language. While signs are shown, it is the one that follows them.</param>
    private void ShowPage(bool signs, int next)
    {
        (showsSigns, language, shift) = (signs, next, Shift.Off);
        keys.Clear();
        rows.Object.DestroyChildren();
        shiftKey = SignKey(Icon.Shift, () => Show(shift == Shift.On ? Shift.Off : shift + 1), "Shift", weight: 1.5f).Disabled(signs);
        eraseKey = SignKey(Icon.Erase, Erase, "Erase", PadButton.West, 1.5f);
        foreach (var letters in Page)
        {
            var isLast = letters == Page[^1];
            rows.Holds(Row(Gap).Holds([isLast ? shiftKey : null, .. letters.Select(LetterKey), isLast ? eraseKey : null]));
        }
        signsKey.Text = signs ? Sample(language) : "#+=";
        languageKey.Text = Sample((language + 1) % languages.Length);
        Show(Shift.Off);

        // The first three letters show which alphabet the key leads to.
        string Sample(int of) => string.Concat(AllLetters.Value[languages[of]].SelectMany(static row => row).Where(char.IsLetter).Order().Take(3));
    }

    /// <summary>Sets the shift key, and writes the keys and the count of letters anew.</summary>
    private void Show(Shift next)
    {
        shift = next;
        foreach (var (key, letter) in keys) key.Text = Shifted(letter).ToString();
        shiftKey.Label!.Color = shift == Shift.Off ? Theme.Text : Theme.Accent;
        shiftKey.Object.Get<Image>()!.Edge = shift == Shift.On ? Theme.Accent : Theme.Line;
        count.Text = $"{field.MaxLength - field.Room}/{field.MaxLength}";
    }

    private char Shifted(char letter) => shift == Shift.Off ? letter : char.ToUpperInvariant(letter);

    private Button LetterKey(char letter)
    {
        var key = PlainKey(letter.ToString(), () => Write(Shifted(letter))).Disabled(!field.CanHold(letter));
        keys.Add((key, letter));
        return key;
    }

    private void Write(char letter)
    {
        ((ITypes)field).Write(letter.ToString());
        Show(shift == Shift.Once ? Shift.Off : shift);
    }

    private void Erase()
    {
        field.Take(Key.Backspace);
        Show(shift);
    }

    private void Finish()
    {
        if (!field.HasLines) field.Submit();
        // The keyboard would cover the game's answer to the text, so it closes even where the field would stay open.
        field.StopTyping();
    }

    private static void Press(Button key)
    {
        if (key.IsUsable) key.Activate();
    }

    /// <summary>How often a button was pressed since the last frame; a held button repeats.</summary>
    private int Times(PadButton button)
    {
        var presses = Devices.Presses(button);
        if (presses == 0 && (!Devices.IsHeld(button) || Clock.RealTime < repeatAt)) return 0;
        repeatAt = Clock.RealTime + (presses > 0 ? Focus.FirstRepeat : Focus.NextRepeat);
        return Math.Max(1, presses);
    }

    private static Button PlainKey(string text, Action press, string name = "", float weight = 1)
    {
        var key = Button(text, press, name).Height(KeyHeight).Share(weight);
        key.Object.Get<Flow>()!.Padding = default;
        key.Object.Get<Image>()!.Lean = 0;
        key.Label!.Size = Theme.Caption;
        return key;
    }

    private static Button SignKey(string sign, Action press, string name, PadButton? pad = null, float weight = 1)
    {
        var key = PlainKey(sign, press, name, weight).Holds(pad is { } button ? Cap(button) : null);
        key.Label!.Font = Font.Icons;
        return key;
    }

    private static Button Main(Button key)
    {
        var back = key.Object.Get<Image>()!;
        (back.Color, back.Bottom, back.Border, key.Label!.Color) = (Theme.Accent, Theme.Accent, 0, Theme.Ink);
        return key;
    }

    /// <summary>The button of the gamepad that does the same.</summary>
    private static Component Cap(PadButton button)
    {
        var cap = Row(0, (8, 0), Align.Middle, name: "Cap").On(Theme.Ink, 17).Height(34);
        cap.RectOf().MinWidth = 34;
        return cap.Holds(Text(GamepadKind.SignOf(button), 20, Theme.Muted));
    }
}
