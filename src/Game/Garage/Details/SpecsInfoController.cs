/*
 * Shows the current car's four card stats, rating and class on a garage panel, at once or as a
 * timed move, and previews another card. Make builds the panel and fills the per-stat arrays,
 * which share one index with the components of the stats vector. UpdateACOMwoAnim sets the rating
 * and class that Promise compares with, while UpdateACOM starts MoveTo, which works from the
 * numbers on show. Both stop a running move first, so that two never write to the same bars.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Details;

/// <summary>What the car in the garage can do: its class and rating, its four stats, and what another card would change.</summary>
public sealed class SpecsInfoController : Component
{
    /// <summary>Seconds to see what has changed before the bars follow.</summary>
    private const float Pause = 0.8f;
    private const float RunSeconds = 0.6f;

    /// <summary>
    /// The order is fixed: a key's position is also its component in the stats vector and its
    /// sprite number in the row.
    /// </summary>
    private static readonly string[] Stats = ["statAcceleration", "statNitro", "statCooling", "statControl"];

    private readonly ChangeBar[] bars = new ChangeBar[Stats.Length];
    private readonly RollingNumber[] numbers = new RollingNumber[Stats.Length];
    private readonly Label[] changes = new Label[Stats.Length];
    private Label carName = null!, carClass = null!, rateChange = null!;
    private RollingNumber rate = null!;
    private ChangeBar carClassBar = null!;
    private Routine? running;
    /// <summary>
    /// The class on the badge. During a move that changes class it lags behind currentRate until
    /// the old class's bar has run out.
    /// </summary>
    private CarClass currentClass;
    private float currentRate;

    public static SpecsInfoController Make()
    {
        var made = Column(14, (28, 22), name: "Specs").OnPanel().Object.Add<SpecsInfoController>();
        return made.Holds(
            Row(18).Holds(
                Row(0, (16, 0), Align.Middle, name: "Class").On(Theme.Accent, 6).Size(68, 68).With(static badge => badge.Object.Get<Image>()!.Lean = Theme.Lean)
                    .Holds(made.carClass = Title(size: Theme.Title, color: Theme.Ink, align: Align.Middle)),
                Column(4).Grow().Holds(
                    Row(10).Holds(
                        made.carName = Title(size: Theme.Caption, name: "Car name").With(static text => text.Overflow = Overflow.Dots).Grow(),
                        made.rateChange = Text(size: Theme.Small),
                        made.rate = Number(0, Theme.Caption, align: Align.End, name: "Rating")),
                    made.carClassBar = ChangeBar.Make(Theme.Accent, 16))),
            Line(),
            Column(8).Holds([.. Stats.Select(made.Stat)]));
    }

    /// <summary>Shows the car as it is, at once.</summary>
    public void UpdateACOMwoAnim()
    {
        // Stopped before the check for a car, so a move ends even when there is no car and the
        // panel keeps its last values.
        running?.Stop();
        if (CarPark.Now.Current is not { } car) return;
        var stats = CardStats.OfCar(car.carInstalledCards.Values);
        for (var i = 0; i < bars.Length; i++)
        {
            bars[i].Jump(stats[i] / CardStats.Most);
            numbers[i].Jump((long)stats[i]);
        }
        currentRate = CardStats.Rate(stats);
        carClassBar.Jump(FillOf(currentRate));
        rate.Jump(Rounded(currentRate));
        ShowClass(CarClasses.Of(currentRate));
        carName.Text = CarList.Find(car.carName)?.Name ?? car.carName;
        // Comparing the stats with themselves empties the change labels and still refreshes the
        // colours of the numbers.
        ShowChanges(stats, stats);
    }

    /// <summary>Moves the bars and numbers from what they show to what the car is now. An earlier move that still runs is stopped.</summary>
    public void UpdateACOM()
    {
        running?.Stop();
        if (CarPark.Now.Current is { } car) running = StartRoutine(MoveTo(CardStats.OfCar(car.carInstalledCards.Values)));
    }

    /// <summary>Shows what the car would be with another card; with none, what it is.</summary>
    public void Promise(ItemSettings? card)
    {
        // Back to the present state first: this wipes an earlier preview and brings currentRate
        // and currentClass up to date for the comparison below.
        UpdateACOMwoAnim();
        if (card is null || CarPark.Now.Current is not { } car) return;
        var installed = car.carInstalledCards.Values;
        // The new card takes the place of installed cards with its typeID; the others stay and
        // still count.
        var coming = CardStats.OfCar([.. installed.Where(other => other.typeID != card.typeID), card]);
        for (var i = 0; i < bars.Length; i++) bars[i].Promise(coming[i] / CardStats.Most);
        var comingRate = CardStats.Rate(coming);
        // Each class has a bar of its own. If the car would change its class, the present bar is full or empty.
        carClassBar.Promise(CarClasses.Of(comingRate).CompareTo(CarClasses.Of(currentRate)) switch { > 0 => 1, < 0 => 0, _ => FillOf(comingRate) });
        ShowChanges(CardStats.OfCar(installed), coming);
    }

    protected override void OnEnabled() => UpdateACOMwoAnim();

    private static float FillOf(float rating) => CarClasses.Progress(CarClasses.Of(rating), rating);

    private static long Rounded(float rating) => (long)MathF.Round(rating);

    /// <summary>
    /// Zero gives an empty label; 3 gives "+3" and -2 gives "−2".
    /// </summary>
    private static void Write(Label label, long change) =>
        (label.Text, label.Color) = (change == 0 ? "" : $"{change:+0;−0}", change > 0 ? Theme.Good : Theme.Bad);

    private Component Stat(string text, int index) => Row(12).Holds(
        Text($"<sprite={index}>", Theme.Small),
        Text(size: Theme.Small, color: Theme.Muted).Says(text).Width(146),
        bars[index] = ChangeBar.Make(Theme.Text, 12).Grow(),
        changes[index] = Text(size: Theme.Small, align: Align.End).Width(48),
        numbers[index] = Number(0, Theme.Normal, align: Align.End).Width(52));

    private void ShowChanges(Vector4 now, Vector4 coming)
    {
        for (var i = 0; i < changes.Length; i++)
        {
            // Both sides lose their fractions before the subtraction, so the change matches the
            // whole numbers on show: 10.6 to 11.2 reads +1.
            Write(changes[i], (long)coming[i] - (long)now[i]);
            // The colour depends on the present value, not the coming one, so a preview alone
            // doesn't mark a stat as full.
            numbers[i].Color = now[i] >= CardStats.Most ? Theme.Good : Theme.Text;
        }
        Write(rateChange, Rounded(CardStats.Rate(coming)) - Rounded(CardStats.Rate(now)));
    }

    private void ShowClass(CarClass reached) => carClass.Text = (currentClass = reached).ToString();

    private IEnumerator MoveTo(Vector4 stats)
    {
        var goal = CardStats.Rate(stats);
        for (var i = 0; i < bars.Length; i++)
        {
            // The change is measured from the number on show, so it must be read before the next
            // line overwrites it: 40 on show and 43 coming gives +3.
            Write(changes[i], (long)stats[i] - numbers[i].Value);
            numbers[i].Value = (long)stats[i];
            bars[i].Promise(stats[i] / CardStats.Most);
        }
        Write(rateChange, Rounded(goal) - rate.Value);
        rate.Value = Rounded(goal);
        var (before, after) = (currentClass, CarClasses.Of(goal));
        var isRising = after > before;
        // Set before the first wait, so the rating is already the new one if the move is stopped
        // midway.
        currentRate = goal;
        carClassBar.Promise(before == after ? FillOf(goal) : isRising ? 1 : 0);
        yield return Wait.RealSeconds(Pause);
        for (var i = 0; i < bars.Length; i++) bars[i].Settle(stats[i] / CardStats.Most, RunSeconds);
        if (before != after)
        {
            // The old class fills up or drains before the new one begins.
            carClassBar.Settle(isRising ? 1 : 0, RunSeconds);
            // Lasts as long as the bar's run, so the badge changes only when the old class is full
            // or empty.
            yield return Wait.RealSeconds(RunSeconds);
            ShowClass(after);
            carClass.Pulse();
            // A higher class starts from an empty bar and a lower one from a full bar, so the last
            // run continues in the same direction.
            carClassBar.Jump(isRising ? 0 : 1);
        }
        carClassBar.Settle(FillOf(goal), RunSeconds);
        yield return Wait.RealSeconds(RunSeconds);
        ShowChanges(stats, stats);
    }
}
