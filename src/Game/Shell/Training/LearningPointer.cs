using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Training;

/// <summary>
/// Where advice stands: above its button, or below it where the window has no room above. The parameters are for places where that would cover something.
/// </summary>
/// <param name="IsBeside">At the button's inner side.</param>
/// <param name="Lift">How much higher the advice stands, to leave free what belongs to the button. It is then no wider than the button's panel.</param>
/// <param name="KeepsOff">What beside the button it must not cover, by name.</param>
/// <param name="Lowers">What stands below a button at the top and makes room for it, by name.</param>
internal readonly record struct AdvicePlace(bool IsBeside = false, float Lift = 0, string? KeepsOff = null, string[]? Lowers = null);

/// <summary>A line of advice with an arrow at the button that it is about. It is seen while that button is.</summary>
public sealed class LearningPointer : Component
{
    private const double SecondsBetweenLooks = 0.4;
    private const float Margin = 16;
    private const float Swing = 8;
    private const float Arrow = 44;
    /// <summary>How far the arrow is from the left end of advice for which other things were lowered.</summary>
    private const float TipInCorner = 28;

    // The arrows, each for advice at this side of its button. One of them is shown.
    private Label over = null!;
    private Label below = null!;
    private Label beside = null!;
    private readonly List<(Rect Thing, Vector2 Usual)> lowered = [];
    private AdvicePlace stand;
    private Rect? neighbour;
    private Group group = null!;
    private Rect own = null!;
    private Canvas canvas = null!;
    private Button? target;
    private double nextLook;
    // Whether this advice is the one that the player sees now.
    private bool leads;

    public string Target { get; private set; } = "";

    /// <summary>The advice that follows this one. Once its button is in sight too, only that advice is shown.</summary>
    public LearningPointer? Next { get; set; }

    /// <summary>Called when the player presses the button that the advice is about.</summary>
    public Action? Pressed { get; set; }

    private bool IsPointing => target is { Running: true, IsInSight: true };

    internal static LearningPointer Make(string target, string advice, AdvicePlace place)
    {
        var made = Row(12, (28, 18), Align.Middle, name: $"Pointer to {target}").On(Theme.Accent, Theme.CardRadius)
            .Pin(Place.BottomLeft).Object.Add<LearningPointer>();
        (made.Target, made.stand) = (target, place);
        (made.own, made.group) = (made.RectOf(), made.Object.Add<Group>());
        (made.group.Alpha, made.group.CatchesTouches) = (0, false);
        var text = Text(size: Theme.Normal, color: Theme.Ink, align: Align.Middle, name: "advice").Wrapped().Says(advice);
        // Beside a button it is slender, so that it covers little of what stands there.
        text.Rect.MaxWidth = place.IsBeside ? 260 : place is { Lift: 0, Lowers: null } ? 520 : 390;
        return made.Holds(text, made.over = Tip(Icon.TipDown), made.below = Tip(Icon.TipUp), made.beside = Tip(Icon.TipRight).Pin(Place.Right));
    }

    protected override void OnWake() => canvas = Object.GetInParents<Canvas>()!;

    protected override void OnDisabled()
    {
        if (leads) AnimationManager.instance?.KeepNoteOff(0, 0, 0, 0);
        leads = false;
        Follow(null);
    }

    protected override void OnLateFrame()
    {
        if (!IsPointing && Clock.RealTime >= nextLook)
        {
            nextLook = Clock.RealTime + SecondsBetweenLooks;
            Follow(Scenes.All<Button>().Find(button => button.Object.Name == Target));
        }
        var isWanted = IsPointing && Next is not { IsPointing: true };
        // Players without a mouse find the focus on that button.
        if (isWanted && !leads) Focus.Lead(target!);
        if (leads && !isWanted) AnimationManager.instance?.KeepNoteOff(0, 0, 0, 0);
        leads = isWanted;
        group.Alpha = Maths.MoveTowards(group.Alpha, isWanted ? 1 : 0, Clock.RealFrameTime / Theme.Calm);
        if (IsPointing) PutAt(target!.Rect);
        foreach (var (thing, usual) in lowered)
            if (!thing.IsDestroyed) thing.Position = usual - new Vector2(0, (own.Height + Arrow) * group.Alpha);
    }

    private static Label Tip(string sign) => Sign(sign, Theme.Title, Theme.Accent).Pin(Place.Bottom);

    private void Follow(Button? next)
    {
        target?.Clicked.Remove(OnPressed);
        target = next;
        foreach (var (thing, usual) in lowered)
            if (!thing.IsDestroyed) thing.Position = usual;
        lowered.Clear();
        if (next is not null)
            foreach (var lower in stand.Lowers ?? [])
                if (Scenes.Find(lower, hidden: true)?.Get<Rect>() is { } thing) lowered.Add((thing, thing.Position));
        neighbour = next is null || stand.KeepsOff is not { } name ? null : Scenes.Find(name, hidden: false)?.Get<Rect>();
        target?.Clicked.Add(OnPressed);
    }

    private void OnPressed(Button button) => Pressed?.Invoke();

    // Keeps the advice inside the window, unless it has to make room for its neighbour.
    private void PutAt(Rect aim)
    {
        var (left, low, width, height) = aim.Local;
        var corner = canvas.Transform.PointToLocal(aim.Transform.PointToWorld(new Vector3(left, low, 0)));
        var (canvasLeft, canvasLow, canvasWidth, canvasHeight) = canvas.Rect.Local;
        beside.Object.Active = stand.IsBeside;
        if (stand.IsBeside)
        {
            (over.Object.Active, below.Object.Active) = (false, false);
            var middle = corner.Y - canvasLow + (height - own.Height) / 2;
            var place = Math.Clamp(middle, Margin, Math.Max(Margin, canvasHeight - own.Height - Margin));
            var isRight = corner.X + width / 2 < canvasLeft + canvasWidth / 2;
            beside.Text = isRight ? Icon.TipLeft : Icon.TipRight;
            beside.Rect.Position = new Vector2(isRight ? 12 - own.Width : Arrow - 12, middle - place);
            own.Position = new Vector2(corner.X - canvasLeft + (isRight ? width + Arrow + Sway() : -own.Width - Arrow - Sway()), place);
            return;
        }
        var x = Math.Clamp(corner.X - canvasLeft + (width - own.Width) / 2, Margin, Math.Max(Margin, canvasWidth - own.Width - Margin));
        var middleX = corner.X - canvasLeft + width / 2;
        // The advice moves aside for its neighbour, as far as its arrow still reaches the button.
        if (neighbour.Alive() is { Running: true } kept)
        {
            var start = canvas.Transform.PointToLocal(kept.Transform.PointToWorld(new Vector3(kept.Local.Left, 0, 0))).X - canvasLeft;
            var reach = (width - Arrow) / 2 - 4;
            x = start < middleX
                ? Math.Max(x, Math.Min(start + kept.Local.Width + Margin, middleX + reach))
                : Math.Min(x, Math.Max(start - Margin, middleX - reach) - own.Width);
        }
        // Such buttons stand at the right of the window: the advice begins at the button and reaches to the right, over the things that were lowered.
        if (stand.Lowers is not null) x = Math.Min(middleX - TipInCorner, canvasWidth - own.Width - Margin);
        var y = corner.Y - canvasLow + height + Arrow + stand.Lift;
        var fits = y + own.Height <= canvasHeight - Margin;
        if (!fits) y = corner.Y - canvasLow - Arrow - own.Height;
        (over.Object.Active, below.Object.Active) = (fits, !fits);
        // The arrow stays at the middle of the button, also where the advice had to give way.
        var aside = Math.Clamp(middleX - x, Arrow / 2, Math.Max(Arrow / 2, own.Width - Arrow / 2)) - own.Width / 2;
        over.Rect.Position = new Vector2(aside, -Arrow + 4);
        below.Rect.Position = new Vector2(aside, own.Height - 12);
        own.Position = new Vector2(x, y + (fits ? Sway() : -Sway()));
        if (leads) AnimationManager.instance?.KeepNoteOff(x, x + own.Width, y, y + own.Height + Swing);
    }

    private static float Sway() => MathF.Abs(MathF.Sin((float)Clock.RealTime * 3)) * Swing;
}
