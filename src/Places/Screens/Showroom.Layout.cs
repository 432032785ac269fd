using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Places.Screens;

public sealed partial class Showroom
{
    private static readonly string[] Classes = ["All", "D", "C", "B", "A", "S"];
    private static readonly Color[] Paints = [.. new[] { "#F2B632", "#D8331E", "#1F6A45", "#2C6FD1", "#E6E8EA", "#14161C" }.Select(Color.Hex)];

    private readonly Progress[] stats = new Progress[4];
    private ToggleGroup cards = null!, paints = null!;
    private RollingNumber silver = null!, gold = null!;
    private Label name = null!, about = null!, note = null!;
    private Button buy = null!;
    private Sparks confetti = null!;

    private Component Layout() => Column(28, (56, 36)).Fill().Holds(
        Row(24).Holds(
            IconButton(Icon.Back, () => Log.Info("Back to the garage")).Tip("To the garage").AsBack(),
            Title("Showroom").Shadowed(),
            Space(),
            Purse("<sprite=4>", out silver),
            Purse("<sprite=6>", out gold)),
        Row(across: Align.Stretch).Grow().Holds(
            Column(20).Width(480).Holds(
                Choices(0, Filter, Classes),
                Scroll(cards = Column(12).OneOf(Choose).Holds([.. Offers.Select(Card)])).Grow()),
            DragArea(finger => turn -= finger.Move.X * 0.3f).Grow(),
            Column(24, 36).OnPanel().Width(520).Holds(
                name = Title(),
                about = Text(color: Theme.Muted),
                Line(),
                Column(12).Holds(Stat(0, "Acceleration"), Stat(1, "Nitro"), Stat(2, "Cooling"), Stat(3, "Control")),
                Line(),
                paints = Row(12).OneOf(index => Show(Paints[index])).Holds([.. Paints.Select(Paint)]),
                Space(),
                note = Text(color: Theme.Muted, align: Align.Middle).Wrapped(),
                buy = MainButton("Buy", Buy),
                confetti = Sparks())));

    private static Component Purse(string icon, out RollingNumber amount) =>
        Row(8, (20, 0)).Height(Theme.Touch).OnPanel().Holds(Text(icon, Theme.Caption), amount = Number(0, Theme.Caption));

    private static Component Card(Offer offer) => ChoiceCard(name: offer.Car.Name).Holds(
        Row().Holds(
            offer.Photo = Picture(null, 180, 100),
            Column(2).Grow().Holds(
                Title(offer.Car.Name, Theme.Caption),
                Text(offer.Car.Kind, Theme.Small, Theme.Muted),
                offer.Mark = Text(offer.Price, Theme.Small))));

    private Component Stat(int index, string name) =>
        Row().Holds(Text(name, Theme.Small, Theme.Muted).Width(140), stats[index] = Progress(0, Theme.Rarity(index)).Grow());

    private static Component Paint(Color paint) => ChoiceCard(padding: 8, name: "Paint").Grow().Holds(Shape(paint, 4).Height(40));
}
