using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>
/// Everything that can be earned, step by step: a strip of cards over a bar, whose handle tells how far the player is. It opens where he stands and
/// makes only the cards in sight.
/// <code>
/// strip = AwardStrip.Make(AwardCard.Make, (card, step) => card.Show(season.Awards[step]), cardWidth: 220).Grow();
/// strip.Show(season.Targets, points);
/// </code>
/// </summary>
public static class AwardStrip
{
    /// <summary>The room below the cards: for the bar with its targets, and for the scroll bar of the view.</summary>
    public const float BelowCards = Track + ScrollBar;

    internal const float Track = 116;
    private const float ScrollBar = 20;

    public static AwardStrip<TCard> Make<TCard>(Func<TCard> make, Action<TCard, int> fill, float cardWidth, string name = "Awards") where TCard : Component
    {
        var view = Scroll(Area(name: "Steps"), horizontal: true, name: name);
        return view.Object.Add<AwardStrip<TCard>>(strip => strip.Build(view, make, fill, cardWidth));
    }

    /// <summary>How far a value has come, in cards from the start of the first one. At the last target the whole bar is full.</summary>
    /// <param name="markAt">Where a target stands at its card: 0 at the left edge, 0.5 in the middle.</param>
    public static float PlaceOf(long value, IReadOnlyList<long> targets, float markAt)
    {
        if (targets.Count == 0) return 0;
        if (value >= targets[^1]) return targets.Count;
        var next = 0;
        while (value > targets[next]) next++;
        return next == 0
            ? markAt * Part(0, targets[0])
            : markAt + next - 1 + Part(targets[next - 1], targets[next]);

        float Part(long from, long to) => to <= from ? 0 : Math.Clamp((value - from) / (float)(to - from), 0, 1);
    }
}

/// <inheritdoc cref="AwardStrip"/>
public sealed class AwardStrip<TCard> : Component where TCard : Component
{
    // Lead is the room before the first card and after the last.
    private const float Gap = 12, BarHeight = 14, BarFoot = 40, Lead = 24, SecondsOfStep = 0.6f, MostSeconds = 4;

    private readonly Dictionary<int, Slot> shown = [];
    private readonly Stack<Slot> spare = [];
    private Func<TCard> make = null!;
    private Action<TCard, int> fill = null!;
    private float cardWidth;
    private IReadOnlyList<long> targets = [];
    private Rect cards = null!;
    private Rect handle = null!;
    private Flow bubble = null!;
    private Image bar = null!;
    private Image pin = null!;
    private RollingNumber number = null!;
    private Label unit = null!;
    private Color color = Theme.Accent;
    private Tween? motion;
    // The steps whose cards were filled last, and how high the strip was then.
    private (int From, int To, float Height) seen;
    private bool isStale;

    // Where the handle stands, in cards from the start of the first one.
    private float place;
    // The step that comes to the middle as soon as the strip is on show.
    private int? opensAt;

    public Scroll View { get; private set; } = null!;
    public long Value { get; private set; }

    /// <summary>The handle has come to a step on its way.</summary>
    public Signal<int> Reached { get; } = new();

    /// <summary>Where a target stands at its card: 0 at the left edge, 0.5 in the middle.</summary>
    public float MarkAt { get; set; }

    /// <summary>How the value is written, and the targets, too, unless <see cref="WriteTarget"/> is set.</summary>
    public Func<long, string> Write { get => number.Write; set => number.Write = value; }
    public Func<long, string>? WriteTarget { get; set; }

    /// <summary>Follows the value on the handle: the sign of a currency.</summary>
    public string Unit { get => unit.Text; set => unit.Text = value; }

    /// <summary>The colour of bar and handle: that of the season.</summary>
    public Color Color
    {
        get => color;
        set
        {
            color = bar.Color = pin.Color = value;
            bubble.On(value, Theme.CardRadius);
        }
    }

    private float StepWidth => cardWidth + Gap;

    /// <summary>How many steps the handle has passed. The thousandth makes up for rounding.</summary>
    private int Passed => Math.Clamp((int)(place - MarkAt + 1.001f), 0, targets.Count);

    /// <summary>Shows the steps, with the one at the player's value in the middle.</summary>
    public void Show(IReadOnlyList<long> targets, long value)
    {
        this.targets = targets;
        View.Content.Width = 2 * Lead + targets.Count * StepWidth - Gap;
        Value = value;
        number.Jump(value);
        motion?.Stop();
        PutHandle(AwardStrip.PlaceOf(value, targets, MarkAt));
        Refresh();
        ScrollTo((int)place);
    }

    /// <summary>The handle goes on to a new value.</summary>
    public void MoveTo(long value)
    {
        if (value == Value) return;
        number.Value = Value = value;
        motion?.Stop();
        var goal = AwardStrip.PlaceOf(value, targets, MarkAt);
        motion = Tween.To(() => place, Advance, goal, Math.Clamp(SecondsOfStep * (goal - place), 1, MostSeconds), this).With(Ease.InOutCubic).InRealTime();
        Refresh();
    }

    /// <summary>Whether the handle has reached this step. After <see cref="MoveTo"/> it takes a while to get there.</summary>
    public bool IsReached(int step) => step < Passed;

    // A player who has earned much sees one step after the other, and the strip scrolls along.
    private void Advance(float to)
    {
        var before = Passed;
        PutHandle(to);
        if (Passed == before) return;
        Refresh();
        if (View.Rect.Width > 0) View.GoTo(new Vector2(OffsetOf(Passed), 0), glide: true);
        for (var step = before; step < Passed; step++) Reached.Raise(step);
    }

    // How far the view has to be scrolled to show a step in its middle.
    private float OffsetOf(int step) => Lead + step * StepWidth + cardWidth / 2 - View.Rect.Width / 2;

    /// <summary>Fills the cards in sight again.</summary>
    public void Refresh() => isStale = true;

    /// <summary>The card of a step while it is in sight.</summary>
    public TCard? CardOf(int step) => shown.TryGetValue(step, out var slot) ? slot.Card : null;

    /// <summary>Brings a step to the middle, once the strip is on show.</summary>
    public void ScrollTo(int step) => opensAt = Math.Clamp(step, 0, Math.Max(0, targets.Count - 1));

    internal void Build(Scroll view, Func<TCard> make, Action<TCard, int> fill, float cardWidth)
    {
        (View, this.make, this.fill, this.cardWidth) = (view, make, fill, cardWidth);
        view.Content.HugsWidth = false;
        view.Object.Add<PageTurner>();
        bar = Bar(color, "Fill");
        view.Content.Holds(
            Bar(Theme.Ink, "Bar").Fill().With(back =>
            {
                (back.Rect.AnchorMax, back.Rect.Pivot, back.Border) = (Place.BottomRight, Place.BottomLeft, 2);
                (back.Rect.Height, back.Rect.Position) = (BarHeight, new Vector2(0, BarFoot));
            }),
            bar,
            cards = Area(name: "Cards").Fill(),
            handle = Area(2, 2, "Handle").Pin(Place.BottomLeft, 0, BarFoot + BarHeight / 2).Holds(
                pin = Shape(color, 4, "Pin").Size(10, 40).Pin(Place.Middle, 0, 6).With(static pin => (pin.Border, pin.Edge) = (2, Theme.Ink)),
                bubble = Row(6, (14, 0), Align.Middle, name: "Value").On(color, Theme.CardRadius).Height(42).Pin(Place.Bottom, 0, 22).Holds(
                    number = Number(0, Theme.Normal, Theme.Ink),
                    unit = Text("", Theme.Small, Theme.Ink))));
    }

    protected override void OnLateFrame()
    {
        if (View.Rect.Width <= 0) return;
        if (opensAt is { } step)
        {
            // The strip glides in from the side, so that the player sees that it can be moved.
            var goal = OffsetOf(step);
            View.Offset = new Vector2(goal - View.Rect.Width / 2, 0);
            View.GoTo(new Vector2(goal, 0), glide: true);
            opensAt = null;
        }
        // One card more on each side, so that the focus can walk out of the view.
        var from = Math.Max(0, (int)MathF.Floor((View.Offset.X - Lead) / StepWidth) - 1);
        var to = Math.Min(targets.Count, (int)MathF.Ceiling((View.Offset.X + View.Rect.Width) / StepWidth) + 1);
        var now = (from, to, View.Content.Height);
        isStale |= now.Height != seen.Height;
        if (now == seen && !isStale) return;
        foreach (var gone in shown.Keys.Where(at => at < from || at >= to).ToArray())
        {
            shown.Remove(gone, out var slot);
            spare.Push(slot!);
        }
        for (var at = from; at < to; at++)
        {
            var isNew = !shown.TryGetValue(at, out var slot);
            if (isNew) shown[at] = slot = spare.TryPop(out var free) ? free : MakeSlot();
            if (isNew || isStale) Fill(slot!, at, now.Height);
        }
        foreach (var slot in spare) slot.Root.Object.Active = false;
        (seen, isStale) = (now, false);
    }

    private static Image Bar(Color color, string name)
    {
        var bar = Shape(color, BarHeight / 3, name).Size(0, BarHeight).Pin(Place.BottomLeft, 0, BarFoot);
        bar.Lean = Theme.Lean;
        return bar;
    }

    private Slot MakeSlot()
    {
        var slot = new Slot(Area(name: "Step"), make(), Shape(Theme.Line, 3, "Notch").Size(6, BarHeight + 10), Text(size: Theme.Small, align: Align.Middle));
        slot.Target.FixedDigits = true;
        cards.Holds(slot.Root.Pin(Place.TopLeft).Holds(slot.Card.Fill(bottom: AwardStrip.Track), slot.Notch, slot.Target));
        return slot;
    }

    private void Fill(Slot slot, int step, float height)
    {
        var isReached = Value >= targets[step] && IsReached(step);
        // A target at the left edge stands in the gap between two cards.
        var mark = MarkAt * cardWidth - (MarkAt == 0 ? Gap / 2 : 0);
        slot.Root.Object.Active = true;
        slot.Root.Size = new Vector2(cardWidth, height);
        slot.Root.Position = new Vector2(Lead + step * StepWidth, 0);
        slot.Notch.Object.Active = targets[step] > 0;
        slot.Notch.Color = isReached ? color : Theme.Line;
        slot.Notch.Pin(Place.BottomLeft, mark - 3, BarFoot - 5);
        slot.Target.Text = targets[step] > 0 ? (WriteTarget ?? Write)(targets[step]) : "";
        slot.Target.Color = isReached ? Theme.Text : Theme.Muted;
        slot.Target.Width(cardWidth).Pin(Place.BottomLeft, mark - cardWidth / 2, 2);
        fill(slot.Card, step);
    }

    // Moves the handle to a place in cards from the start of the first one, and fills the bar up to there.
    private void PutHandle(float cards)
    {
        place = cards;
        const float HalfNumber = 90;
        var end = View.Content.Width;
        var at = cards >= targets.Count ? end : cards <= 0 ? 0 : Lead + cards * StepWidth - (MarkAt == 0 ? Gap / 2 : 0);
        bar.Width(at);
        handle.Position = new Vector2(Math.Clamp(at, 6, Math.Max(6, end - 6)), handle.Position.Y);
        // The number stays inside at both ends.
        bubble.RectOf().Position = new Vector2(Math.Clamp(at, HalfNumber, Math.Max(HalfNumber, end - HalfNumber)) - at, bubble.RectOf().Position.Y);
    }

    private sealed record Slot(Rect Root, TCard Card, Image Notch, Label Target);
}
