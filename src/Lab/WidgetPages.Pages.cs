/*
 * Builds the pages for buttons, control states, values, texts and lists, each returned as one
 * component for the tabbed page or for showing alone. Controls that a handler must reach are
 * caught in locals by assignments inside the nested expression, and the handlers read those locals
 * only when a player acts. State such as the number of presses lives in these closures, so a page
 * that is built again starts afresh. Small methods make the pieces that repeat, such as cards,
 * dials and cells.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

public static partial class WidgetPages
{
    /// <summary>
    /// The long list and the chat take names by index modulo the length, so they follow when names
    /// are added, but an empty array would make them divide by zero.
    /// </summary>
    private static readonly string[] Cars = ["Kestrel 200", "Brava GT", "Norrland 4x4", "Vesper", "Tarn Coupé", "Ostro RS", "Halden V8", "Mistral", "Corsair",
        "Lyra"];

    [Sample("Widgets.Buttons")]
    private static Component Buttons()
    {
        // Handlers mention this label before the expression has made it, which works because they
        // capture the variable and run only after it is assigned.
        Label said = null!;
        // Raised before it is printed, so the first press says 1.
        var count = 0;
        // The last section switches off three controls at once through a Group on their row, where
        // the other sections call Disabled on the control itself.
        return PageOf("Buttons",
            Column(24).Share().Holds(
                Section("Main action",
                    Row(20).Holds(
                        MainButton("Buy now", () => said.Text = "Bought"),
                        MainButton("<sprite=4> 12 500"),
                        MainButton("Sold out").Disabled())),
                Section("Buttons",
                    Wrap().Holds(
                        Button("Press me", () => said.Text = $"Pressed {++count} times"),
                        Button("With a badge").Holds(Badge(3)),
                        Button("Disabled").Disabled()),
                    Row().Holds(
                        IconButton(Icon.Back, name: "Previous").Tip("Goes one step back"),
                        IconButton(Icon.Settings).Tip("Settings: sound, picture, controls, and what else a player may want to change"),
                        IconButton(Icon.Mail).Holds(Badge(120)),
                        IconButton(Icon.Lock).Disabled()),
                    said = Text("Nothing pressed yet", color: Theme.Muted, name: "Said")),
                Section("One of several",
                    Choices(1, changed: null, "Street", "Track", "Drift", "Off-road"),
                    Row().Holds(
                        Choice("On", true),
                        Choice("Off"),
                        Choice("Disabled", true).Disabled()))),
            Column(24).Share().Holds(
                Section("Switches",
                    Toggle("Engine sounds", true),
                    Toggle("Show names"),
                    Toggle("Needs a microphone").Disabled()),
                Section("A card holds buttons",
                    Row().Holds(
                        CarCard("Kestrel 200", rarity: 0, health: 82, installed: true),
                        CarCard("Brava GT", rarity: 2, health: 100, installed: false))),
                Section("A group switched off",
                    Row().Holds(Button("Repair"), Button("Paint"), Toggle("", true)).With(row => row.Object.Add<Group>().Usable = false))));
    }

    /// <summary>
    /// The card is a button that holds another button, so a press on either can be tried. Health is
    /// divided by a float because 82 / 100 in whole numbers would be 0 and leave the bar empty.
    /// Health of exactly 90 is still gold. When nothing is installed, null takes the place of the
    /// sign.
    /// </summary>
    private static Component CarCard(string name, int rarity, int health, bool installed) =>
        CardButton(name: name).Grow().Holds(
            Row().Holds(
                Title(name, Theme.Caption).Grow(),
                installed ? Sign(Icon.Check, Theme.Normal, Theme.Good) : null),
            Shape(Theme.Rarity(rarity), 2).Height(4),
            Row(8).Holds(
                Progress(health / 100f, health > 90 ? Theme.Good : Theme.Gold).Grow(),
                Text($"{health}%", Theme.Small, Theme.Muted)),
            Button("Repair", name: "Repair " + name));

    [Sample("Widgets.States")]
    private static Component States()
    {
        // Six columns: the name and five states. The order of these captions must match the order
        // of the cells in the local function Line, since nothing else ties a control to its state.
        var table = Grid(6, gap: 20)
            .Holds([.. new[] { "", "At rest", "Mouse over it", "Pressed", "Focused", "Disabled" }.Select(state => Text(state, Theme.Small, Theme.Muted))]);
        // Line is the local function below, which hides the kit's Line in this method.
        Line("Main button", () => MainButton("Race"));
        Line("Button", () => Button("Garage"));
        Line("Icon", () => IconButton(Icon.Wrench));
        Line("Choice", () => Choice("Drift", true));
        Line("Switch", () => Toggle("", true));
        Line("Slider", () => Slider(0, 1, 0.6f).AtLeast(200));
        Line("List", () => DropDown(["Street"]).AtLeast(200));
        Line("Field", () => TextInput("", "Ann").AtLeast(200));
        return PageOf("States", Section("Every control in every state", table).Share());

        // Takes a factory and calls it five times, because a control has one parent and one state,
        // so each cell needs a control of its own. Every call must add exactly six cells, or all
        // later rows shift against the captions.
        void Line(string name, Func<Control> make) => table.Holds(
            Text(name),
            Row().Holds(make()),
            Row().Holds(make().With(control => control.Show(Pose.Hovered))),
            Row().Holds(make().With(control => control.Show(Pose.Pressed))),
            Row().Holds(make().With(control => control.Show(Pose.Focused))),
            Row().Holds(make().Disabled()));
    }

    [Sample("Widgets.Values")]
    private static Component Values()
    {
        // Each slider is made before its label, so its handler would meet null if it ran during
        // construction. The first text of a label is written by hand and has to change together
        // with the slider's start value: 70, 3 and 10-35.
        Label volume = null!, laps = null!, price = null!;
        RollingNumber money = null!;
        Image swatch = null!;
        return PageOf("Values",
            Column(24).Share().Holds(
                Section("Sliders",
                    Row().Holds(Text("Volume").Width(110), Slider(0, 100, 70, value => volume.Text = $"{value:0}", name: "Volume").Share(),
                        volume = Number("70")),
                    Row().Holds(Text("Laps").Width(110), Slider(1, 5, 3, value => laps.Text = $"{value:0}", whole: true, name: "Laps").Share(),
                        laps = Number("3")),
                    Row().Holds(Text("Price").Width(110), RangeSlider(0, 50, (10, 35), value => price.Text = $"{value.Low:0}-{value.High:0}", whole: true,
                        name: "Price").Share(), price = Number("10-35")),
                    Row().Holds(Text("Locked").Width(110), Slider(0, 1, 0.4f).Share().Disabled(), Number(""))),
                Section("Progress",
                    Progress(0.65f),
                    Progress(1, Theme.Good, 28),
                    Progress(0.08f, Theme.Bad, 8),
                    Row(24).Holds(Dial(0.25f, Theme.Info), Dial(0.7f, Theme.Accent), Dial(1, Theme.Good)))),
            Column(24).Share().Holds(
                Section("Colour",
                    ColorPicker(Theme.Accent, color => swatch.Color = color, "Paint"),
                    swatch = Shape(Theme.Accent, Theme.CardRadius, "Swatch").Height(48)),
                Section("Choice from a list",
                    DropDown(Cars, 2, name: "Car"),
                    DropDown(["Nothing else"]).Disabled())),
            Column(24).Share().Holds(
                Section("Fields",
                    TextInput("Your name", maxLength: 16, name: "Name"),
                    TextInput("", "Typed <b>tags</b> stay", name: "Tags"),
                    TextInput("Password", "secret", name: "Password").With(input => input.IsSecret = true)),
                Section("A number that rolls",
                    money = Kit.Number(12500, color: Theme.Gold),
                    Row().Holds(
                        Button("+ 750", () => money.Value += 750, "More").Share(),
                        Button("- 99", () => money.Value -= 99, "Less").Share())),
                Section("Time that is left", Countdown(3725, prefix: "Ends in "))));

        // The fixed width keeps the sliders from changing length as digits come and go, as from 5
        // to 100. The name hides the kit's Number here, which is why the rolling one is called as
        // Kit.Number.
        static Label Number(string text) => Title(text, Theme.Caption, align: Align.End).Width(96);
    }

    /// <summary>
    /// Three layers make a ring, each over the one before: a dark disc, a coloured one filled round
    /// by the amount, and a smaller one, inset by 12, that hides the middle. The radii are half the
    /// sizes, 44 of 88 and 32 of 88 - 24 = 64, so a new size needs new radii to stay round. An
    /// amount of 0.25 is written as 25.
    /// </summary>
    private static Component Dial(float amount, Color color) =>
        Shape(Theme.Ink, 44, "Dial").Size(88, 88).Holds(
            Shape(color, 44).Fill().With(fill => (fill.Way, fill.Amount) = (FillWay.Radial, amount)),
            Shape(Theme.Raised, 32).Fill(12, 12, 12, 12),
            Title($"{amount * 100:0}", Theme.Normal, align: Align.Middle).Fill());

    /// <summary>
    /// The faint text is ended by a second alpha tag with FF, where colours have a closing tag. The
    /// language lines need Cyrillic, Greek and accented Latin letters, so a font that lacks some of
    /// them shows it here.
    /// </summary>
    [Sample("Widgets.Text")]
    private static Component Texts() =>
        PageOf("Texts",
            Column(24).Share().Holds(
                Section("Sizes",
                    Title("88 Big", Theme.Big),
                    Title("Title 52"),
                    Text("Label 36", Theme.Caption),
                    Text("Text 28"),
                    Text("Small 22", Theme.Small, Theme.Muted)),
                Section("Languages",
                    Text("Съешь же ещё этих мягких булок, да выпей чаю. Ґанок, їжак, ўсё.").Wrapped(),
                    Text("Ça, Größe, łódź, señor, çığ, Ελλάδα, Tiếng Việt").Wrapped())),
            Column(24).Share().Holds(
                Section("Tags",
                    Text("<b>Bold</b>, <color=#35C989>green</color>, <#FF4B5C>red</color>, <size=40>large</size>, "
                        + "<alpha=#66>faint<alpha=#FF>, <u>underlined</u>, <s>old price</s>").Wrapped(),
                    Text("<sprite=0> <sprite=1> <sprite=2> <sprite=3>   <sprite=4> 4  <sprite=5> 5  <sprite=6> 6  <sprite=13> 13  "
                        + "<sprite=14> 14  <sprite=15> 15  <sprite=16> 16  <sprite=21> 21  <sprite=30> 30  <sprite=31> 31").Wrapped(),
                    Text("<color=red>Racer</color>").With(text => text.Plain = true)),
                Section("Placing",
                    Text("Left"),
                    Text("Middle", align: Align.Middle),
                    Text("Right", align: Align.End)),
                Section("Struck out", Title("<s><sprite=6> 1 500</s>", Theme.Caption, Theme.Muted))),
            Column(24).Share().Holds(
                Section("Too long for its place",
                    Text("Wraps into several lines where the words end, however many there may be.").Wrapped(),
                    Text("Ends in dots where there is no room left").With(text => text.Overflow = Overflow.Dots),
                    Text("Shrinks until all of it fits into the width").With(text => text.Overflow = Overflow.Shrink)),
                Section("Over a picture",
                    Shape(Theme.Good, Theme.CardRadius).Height(170).With(shape => shape.Bottom = Theme.Info).Holds(
                        Title("Finish!", 72, align: Align.Middle).Fill(bottom: 40).With(text => (text.Outline, text.OutlineWidth) = (Theme.Ink, 4)),
                        Text("with a shadow", align: Align.Middle).Fill(top: 100).With(text => text.Shadow = Theme.Ink)))));

    [Sample("Widgets.Lists")]
    private static Component Lists()
    {
        Label clicked = null!;
        Pages pages = null!;
        // The long list gets a maker of blank rows and a method that fills them by index, whereas
        // the buttons for the cars are all built at once, which suits ten of them but not 10,000.
        return PageOf("Lists",
            Section("10 000 rows",
                List(() => ListButton("", name: "Row"), FillRow, 10_000, name: "Long list").Height(700)).Share(),
            Section("Buttons in a list",
                clicked = Text("Nothing clicked", name: "Clicked"),
                Scroll(Column(12).Holds([.. Cars.Select(car => Button(car, () => clicked.Text = "Clicked " + car))]), name: "Cars").Height(640)).Share(),
            Column(24).Share().Holds(
                Section("Pages",
                    pages = Pages(null, Finish("Matte", Theme.Muted), Finish("Gloss", Theme.Accent), Finish("Pearl", Theme.Premium)).Height(200),
                    Row(along: Align.Middle).Holds(IconButton(Icon.Left, () => pages.GoTo(pages.Current - 1), "Back"), IconButton(Icon.Right, () => pages.GoTo(pages.Current + 1), "Next"))),
                Section("Sideways",
                    Scroll(Row(12).Holds([.. Cars.Select((car, i) => Cell(car, i))]), horizontal: true, name: "Cells").Height(160)),
                Section("A grid that takes what fits",
                    Grid(0, 96, 64, 12).Holds([.. Enumerable.Range(0, 8).Select(i => Shape(Theme.Rarity(i % 4), Theme.CardRadius))]))));

        // Writes the whole text, so nothing of a row's earlier content remains when it is filled
        // again. Index 9999 gives "10000  Lyra", as 9999 % 10 is 9.
        static void FillRow(Button row, int index) => row.Text = $"{index + 1}  {Cars[index % Cars.Length]}";
    }

    /// <summary>
    /// The bottom gets half the colour, so one argument is enough for a gradient.
    /// </summary>
    private static Component Finish(string name, Color color) =>
        Shape(color, Theme.CardRadius, name).With(page => page.Bottom = color * 0.5f).Holds(Title(name, align: Align.Middle).Fill());

    /// <summary>
    /// The remainder keeps the rarity between 0 and 3: the tenth cell, index 9, gets 1.
    /// </summary>
    private static Component Cell(string name, int index) =>
        CardButton(name: "Cell " + name).Size(220, 130).Holds(Text(name, Theme.Small), Shape(Theme.Rarity(index % 4), 2).Height(4));
}
