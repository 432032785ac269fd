using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Bots;
using Orvo.Game.Shell.Settings;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Places.Screens;

public sealed partial class TestDrive
{
    private static readonly Color[] Paints = [.. new[] { "#B3121D", "#F2B632", "#FF7A1A", "#1F6A45", "#2C6FD1", "#E6E8EA", "#14161C" }.Select(Color.Hex)];
    private static readonly (string Scene, string Text)[] Places = [("Desert", "mapDesert"), ("Detroit", "mapDetroit"), ("Gymkhana", "mapProvingGround")];
    private static readonly string[] Stats = ["statAcceleration", "statNitro", "statCooling", "statControl"];

    private readonly Progress[] stats = new Progress[Stats.Length];
    private readonly Image[] views = new Image[Places.Length];
    private ToggleGroup paints = null!, places = null!;
    private Label make = null!, name = null!, about = null!, rank = null!, number = null!;
    private Component page = null!, sheet = null!;

    private Component Layout() => page = Column(24, (48, 40)).Fill().Holds(
        Row(across: Align.Start).Grow().Holds(
            sheet = Column(18, (32, 26)).OnPanel().Width(480).Holds(
                Row(20).Holds(
                    Column(-6).Grow().Holds(make = Text(color: Theme.Muted), name = Title(size: 76)),
                    Row(0, (20, 4), Align.Middle, name: "Class").On(Theme.Accent, 6).Size(72, 72)
                        .With(static badge => badge.Object.Get<Image>()!.Lean = Theme.Lean)
                        .Holds(rank = Title(size: 56, color: Theme.Ink, align: Align.Middle))),
                about = Text(size: Theme.Small, color: Theme.Muted).Wrapped(),
                Line(),
                Column(10).Holds([.. Stats.Select(Stat)]),
                Line(),
                paints = Row(8).Object.Add<ToggleGroup>().Holds([.. Paints.Select(Swatch)])),
            Space(),
            IconButton(Icon.Settings, static () => SettingsManager.Instance?.Open(), "Open settings"),
            IconButton(Icon.Power, AskToLeave, "Leave the game").AsBack()),
        Row(24, across: Align.End).Holds(
            Row(12).OnPanel().Holds(
                IconButton(Icon.Left, () => Next(-1), "Previous car"),
                number = Title(size: Theme.Caption, align: Align.Middle).Width(120),
                IconButton(Icon.Right, () => Next(1), "Next car")),
            Button(" ", ModeWithBots.LoadindTraining, "Training").Says("firstRace").Width(250),
            Button(" ", () => Race?.Invoke(), "Race").Says("raceOnline").Width(280),
            Space(),
            Column(10).Holds(
                Text(size: Theme.Small).Shadowed().Says("whereTo"),
                places = Row(12).Object.Add<ToggleGroup>().Holds([.. Places.Select(Place)])),
            MainButton(" ", Drive, "Drive").Says("drive").Width(300).Height(108)));

    private Component Stat(string text, int index) =>
        Row().Holds(Text(size: Theme.Small, color: Theme.Muted).Says(text).Width(170), stats[index] = Progress(0, Theme.Rarity(index), 14).AtLeast(120).Grow());

    private static Component Swatch(Color paint) => ChoiceCard(padding: 6, name: "Paint").Height(Theme.Touch).Share().Holds(Shape(paint, 4).Height(52));

    private Component Place((string Scene, string Text) place, int index) => ChoiceCard(padding: 6, gap: 4, name: place.Scene).Holds(
        views[index] = Picture(null, 232, 130, "View").With(static view => (view.Color, view.Radius, view.KeepsShape) = (Theme.Ink, 5, false)),
        Text(size: Theme.Small, align: Align.Middle).Says(place.Text));
}
