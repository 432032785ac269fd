/*
 * Shows a car shop as one component. OnWake builds the layout, keeps the widgets that change later
 * in fields, and picks the first car. Choose redraws the details of a car and is called at the
 * start, when the toggle group changes and after a purchase. The balance is kept in the rolling
 * number itself: Choose compares it with the price, and Buy lowers it.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Content;

/// <summary>A screen to copy from: fields for what it works with, one layout that reads as the screen looks, and what happens.</summary>
public sealed class ExampleShop : Component
{
    /// <summary>
    /// Rarity picks the colour of the name, while Speed and Grip go to the bars as they stand.
    /// </summary>
    private static readonly (string Name, int Price, int Rarity, float Speed, float Grip)[] Cars =
        [("Kestrel 200", 12_500, 0, 0.45f, 0.6f), ("Brava GT", 48_000, 1, 0.7f, 0.65f), ("Ostro RS", 96_000, 2, 0.85f, 0.8f), ("Lyra", 240_000, 3, 1, 0.9f)];

    private Label name = null!, note = null!;
    private Progress speed = null!, grip = null!;
    private RollingNumber money = null!;
    private Button buy = null!;
    private int chosen;

    [Sample("Example")]
    private static Component Make() => New<ExampleShop>("Shop").Fill(48, 32, 48, 32);

    protected override void OnWake()
    {
        this.Holds(
            Row().Pin(Place.TopRight).Holds(
                Text("<sprite=4>", Theme.Title), money = Number(150_000, Theme.Title),
                IconButton(Icon.Close, () => note.Text = "Good bye").Tip("Leaves the shop").With(close => close.GoesBack = true)),
            Column(12).Width(420).Pin(Place.Left).Holds(
                [.. Cars.Select((car, i) => Choice(car.Name, i == 0))]).And<Flow, ToggleGroup>(group => group.Changed.Bind(Choose)),
            Column(24, 40).OnPanel().Width(640).Pin(Place.Right).Holds(
                name = Title(),
                Row().Holds(Text("Speed", color: Theme.Muted).Width(120), speed = Progress(0).Grow()),
                Row().Holds(Text("Grip", color: Theme.Muted).Width(120), grip = Progress(0, Theme.Info).Grow()),
                Line(),
                note = Text(color: Theme.Muted).Wrapped(),
                buy = MainButton("Buy", Buy)));
        // Comes after the layout, because Choose writes to the labels, bars and button assigned
        // there.
        Choose(0);
    }

    private void Choose(int index)
    {
        chosen = index;
        var car = Cars[index];
        name.Text = car.Name;
        name.Color = Color.Lerp(Theme.Rarity(car.Rarity), Color.White, 0.3f);
        buy.Text = $"Buy for <sprite=4>{RollingNumber.Grouped(car.Price)}";
        // Depends on the balance, so it has to be worked out again after a purchase: 150 000 less
        // 96 000 leaves 54 000, too little for a second Ostro RS.
        buy.Usable = car.Price <= money.Value;
        note.Text = buy.Usable ? "Delivered to your garage at once." : "Win a few races first.";
        Tween.To(() => speed.Value, value => speed.Value = value, car.Speed, Theme.Calm, this).With(Ease.OutCubic);
        Tween.To(() => grip.Value, value => grip.Value = value, car.Grip, Theme.Calm, this).With(Ease.OutCubic);
    }

    private void Buy()
    {
        money.Value -= Cars[chosen].Price;
        // Choose writes a note of its own, so the message about the purchase has to follow it.
        Choose(chosen);
        note.Text = $"{Cars[chosen].Name} is yours!";
        name.Pulse();
    }
}
