using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Cars;

/// <summary>Tells what a car is: make and name, class and rating, and its four stats as bars.</summary>
public sealed class CarFacts : Component
{
    /// <summary>Width of the sheet that holds these facts, at the right of a screen.</summary>
    public const float SheetWidth = 470;

    private static readonly string[] Stats = ["statAcceleration", "statNitro", "statCooling", "statControl"];

    private readonly Progress[] bars = new Progress[Stats.Length];
    private readonly RollingNumber[] numbers = new RollingNumber[Stats.Length];
    private Label make = null!, name = null!, about = null!, rank = null!, rate = null!;
    private Component badge = null!;

    /// <summary>Says that a car with front-wheel drive can't take part in drift events.</summary>
    private Component limit = null!;

    public static CarFacts Make()
    {
        var facts = New<CarFacts>("Facts").Hugging();
        facts.Object.Add<Flow>(static column => (column.Kind, column.Spacing, column.Across) = (FlowKind.Column, new Vector2(14), Align.Stretch));
        return facts.Holds(
            Row(20).Holds(
                Column(-8).Grow().Holds(facts.make = Text(color: Theme.Muted), facts.name = Title(size: 68, name: "Car name")),
                facts.badge = Column(-6, (14, 6), across: Align.Middle, name: "Class").On(Theme.Accent, 6)
                    .With(static badge => badge.Object.Get<Image>()!.Lean = Theme.Lean)
                    .Holds(
                        facts.rank = Title(size: Theme.Title, color: Theme.Ink, align: Align.Middle),
                        facts.rate = Title(size: Theme.Small, color: Theme.Ink, align: Align.Middle))),
            facts.about = Text(size: Theme.Small, color: Theme.Muted).Wrapped(),
            facts.limit = Row(10, name: "Limit").Holds(Sign(Icon.Info, Theme.Small, Theme.Info), Text(size: Theme.Small).Wrapped().Says("noDriftWithFWD").Grow()),
            Line(),
            Column(10).Holds([.. Stats.Select(facts.Stat)]));
    }

    /// <summary>Puts the sheet along the right side of the screen; <see cref="Kit.Space"/> in it pushes what follows to the bottom.</summary>
    public static void PutAside(Component sheet)
    {
        var rect = sheet.RectOf();
        rect.Stretch();
        (rect.AnchorMin, rect.Pivot, rect.Width) = (Place.BottomRight, Place.TopRight, SheetWidth);
    }

    /// <summary>Puts a shelf of cars along the bottom, left of the sheet.</summary>
    public static void PutBeside(Component shelf)
    {
        var rect = shelf.RectOf();
        rect.Stretch(right: SheetWidth + Theme.Gap);
        (rect.AnchorMax, rect.HugsHeight, rect.Pivot, rect.Position) = (Place.BottomRight, true, Place.BottomLeft, Vector2.Zero);
    }

    /// <param name="drive">Which wheels are driven; null for those of the model.</param>
    public void Show(string model, IReadOnlyCollection<ItemSettings> cards, WheelType? drive = null)
    {
        var texts = LocalizationService.Instance;
        if (CarList.Find(model) is { } car)
        {
            (make.Text, name.Text) = (car.Make, car.Name);
            drive ??= CarList.DriveOf(model);
            about.Text = $"{car.Era}, {texts.GetTextByKey($"carKind_{model}")}, {texts.GetTextByKey($"drive{drive}")}";
            limit.Object.Active = drive == WheelType.FWD;
        }
        badge.Object.Active = cards.Count > 0;
        var stats = CardStats.OfCar(cards);
        var rating = CardStats.Rate(stats);
        (rank.Text, rate.Text) = (CarClasses.Of(rating).ToString(), $"{MathF.Round(rating):0}");
        for (var i = 0; i < bars.Length; i++)
        {
            bars[i].RunTo(stats[i] / CardStats.Most);
            numbers[i].Value = (long)stats[i];
        }
    }

    // The bars borrow the colours of rarities only to be told apart: they say nothing about how rare anything is.
    private Component Stat(string text, int index) => Row().Holds(
        Text(size: Theme.Small, color: Theme.Muted).Says(text).Width(150),
        bars[index] = Progress(0, Theme.Rarity(index), 14).AtLeast(100).Grow(),
        numbers[index] = Number(0, Theme.Normal, align: Align.End).Width(60));
}
