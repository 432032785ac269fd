using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Roulettes;

/// <summary>
/// The wheel with its prizes. A hand turns it and can throw it, pegs tick against the pointer, and it stops on the slot that it is told. It knows
/// nothing of prices.
/// </summary>
public sealed class PrizeWheel : Component
{
    public const float Size = 812;

    private const float Rim = 26, Hub = 252;

    /// <summary>Turns a second from which a movement of the hand is a throw.</summary>
    private const float Throw = 0.35f;

    /// <summary>How often the spring clicks until it is wound to the end.</summary>
    private const int Notches = 12;

    /// <summary>How far from the middle of a slot the wheel may stop, as a part of the slot.</summary>
    private const float Aside = 0.3f;

    private readonly ArcSpinner spinner = new();
    private readonly ArcTensioner tensioner = new();
    private readonly List<SlotView> slots = [];
    private Rect disc = null!, pegs = null!;
    private Component pointer = null!;
    private Image rim = null!, glow = null!;
    private Vector2 grip;
    // Degrees by which a peg has lifted the pointer.
    private float flap;
    // The place of the wheel in the last frame.
    private float shownAt;

    /// <summary>Sent when a slot is pressed.</summary>
    public Signal<int> SlotClicked { get; } = new();

    /// <summary>Sent when a hand has thrown the wheel, with the speed in turns a second.</summary>
    public Signal<float> Thrown { get; } = new();

    /// <summary>Sent when the wheel stands where it was told to.</summary>
    public Signal SpinCompleted { get; } = new();

    public bool IsSpinning => spinner.IsSpinning;
    public float CurrentSpeed => spinner.CurrentSpeed;

    /// <summary>The slot at the pointer.</summary>
    public int SlotAtPointer => slots.Count == 0 ? -1 : (int)Maths.Repeat(MathF.Round(-spinner.Value * slots.Count), slots.Count);

    public static PrizeWheel Make()
    {
        var made = New<PrizeWheel>("Wheel").Size(Size, Size);
        var touch = New<TouchArea>("wheelGrip").Fill().Object.Add<Touchable>();
        touch.DragBegan.Bind(made.Grab);
        touch.Dragged.Bind(made.Drag);
        touch.DragEnded.Bind(_ => made.LetGo());
        made.spinner.SpinCompleted += made.SpinCompleted.Raise;
        return made.Holds(
            made.glow = Round(Size + 40, Color.White, "Glow").With(static glow => glow.Soft = 60),
            made.rim = Round(Size, Theme.Raised, "Rim").With(static rim => (rim.Border, rim.Bottom) = (4, Theme.Ink)),
            touch.Holds(made.disc = Area(Size - 2 * Rim, Size - 2 * Rim, "Disc").Pin(Place.Middle), made.pegs = Area(Size, Size, "Pegs").Pin(Place.Middle)),
            Round(Hub + 36, Theme.Ink, "Nave").With(static nave => (nave.Border, nave.Edge, nave.Bottom) = (5, Theme.Line, Theme.Raised)),
            made.pointer = Pointer());
    }

    /// <summary>Puts the prizes of a roulette on it.</summary>
    public void Show(RouletteConfig roulette)
    {
        var look = OrvoSettings.Instance.VisualOf(roulette.id);
        (glow.Color, rim.Edge) = (look.Main.WithAlpha(0.5f), look.Main);
        disc.Object.DestroyChildren();
        pegs.Object.DestroyChildren();
        slots.Clear();
        tensioner.StopPull();
        spinner.StopSpin();
        for (var i = 0; i < roulette.slots.Count; i++)
        {
            var slot = SlotView.Make(roulette, i, Size - 2 * Rim, look);
            var place = i;
            slot.Clicked.Bind(_ => SlotClicked.Raise(place));
            slots.Add(slot);
            var arm = Area(Size, Size, "Peg").Pin(Place.Middle).Holds(Shape(i % 2 == 0 ? look.Main : look.Second, 7, "Bulb").Size(14, 14).Pin(Place.Top, 0, -6));
            arm.Transform.LocalAngles = new Vector3(0, 0, -360f * (i + 0.5f) / roulette.slots.Count);
            pegs.Holds(arm);
        }
        disc.Holds([.. slots]);
        // A car's picture may have to be made first, which takes longest. So it comes last.
        foreach (var (_, slot) in roulette.slots.Zip(slots).OrderBy(static one => one.First.reward.Type == RewardType.CarPack)) slot.Hang().ByItself();
        Refresh(roulette);
    }

    /// <summary>Marks the prizes that the player has won.</summary>
    public void Refresh(RouletteConfig roulette)
    {
        var claimed = RouletteService.ClaimedOf(roulette);
        foreach (var (slot, view) in roulette.slots.Zip(slots)) view.Collected = claimed.Contains(slot.id);
    }

    public void Select(int? slot)
    {
        foreach (var (i, view) in slots.Index()) view.Selected = i == slot;
    }

    /// <summary>Winds the wheel up, until it is let go.</summary>
    public void StartPull()
    {
        if (!IsSpinning) tensioner.StartPull();
    }

    /// <returns>How hard the wheel was wound, 0 to 1.</returns>
    public float StopPull()
    {
        // The wheel goes on from where the spring has drawn it, and does not jump back. Drawn there in a whole second, it hardly moves on by itself.
        spinner.Lead(tensioner.Offset, seconds: 1);
        spinner.LetGo();
        return tensioner.StopPull();
    }

    /// <summary>Lets the wheel run until it is told where to stop.</summary>
    public void StartSpin(float speed)
    {
        spinner.StartSpin(speed, duration: 1.2f);
        foreach (var view in slots) view.Selected = false;
    }

    public void LandOn(int slot) => spinner.SetTargetValue(-(slot + Draw.Float(-Aside, Aside)) / slots.Count);

    /// <summary>Puts the wheel at once where it would stop. False if it does not spin, or has not been told where to stop.</summary>
    public bool FinishImmediately() => spinner.FinishImmediately();

    /// <summary>Lets the wheel run out, as nothing was won.</summary>
    public void StopSpin() => spinner.StopSpin();

    protected override void OnFrame()
    {
        // After a hitch the wheel goes on from where it was last seen.
        var time = MathF.Min(Clock.RealFrameTime, 0.1f);
        var notch = MathF.Floor(tensioner.Tension * Notches);
        tensioner.Step(time);
        // The spring clicks as it is wound.
        if (MathF.Floor(tensioner.Tension * Notches) > notch) SoundManager.instance?.PlayClip(OrvoSettings.Instance.roulette_Tic);
        spinner.Step(time);
        var turn = spinner.Value + (tensioner.IsPulling ? tensioner.Offset : 0);
        Tick(turn, time);
        disc.Transform.LocalAngles = pegs.Transform.LocalAngles = new Vector3(0, 0, -360 * turn);
        pointer.Transform.LocalAngles = new Vector3(0, 0, flap);
        glow.Color = glow.Color.WithAlpha(0.35f + 0.45f * MathF.Min(1, MathF.Abs(spinner.CurrentSpeed) / 2));
    }

    private static Image Round(float size, Color color, string name) => Shape(color, size / 2, name).Size(size, size).Pin(Place.Middle);

    private static Rect Pointer() => Area(2, 2, "Pointer").Pin(Place.Top, 0, 14).Holds(
        Shape(Theme.Text, 5, "Blade").Size(18, 62).Pin(Place.Top).With(static blade => (blade.Border, blade.Edge, blade.Bottom) = (3, Theme.Ink, Theme.Accent)),
        Shape(Theme.Text, 17, "Axle").Size(34, 34).Pin(Place.Middle).With(static axle => (axle.Border, axle.Edge) = (4, Theme.Ink)));

    // Each peg lifts the pointer, which falls back against the next one.
    private void Tick(float turn, float time)
    {
        // Degrees, and how quickly the pointer falls back.
        const float Lift = 24, Stiffness = 13;
        flap *= MathF.Exp(-Stiffness * time);
        if (slots.Count == 0) return;
        var (before, now) = (MathF.Floor(shownAt * slots.Count + 0.5f), MathF.Floor(turn * slots.Count + 0.5f));
        var way = turn - shownAt;
        shownAt = turn;
        // A wheel that jumps to its end, because the player skips the rest, does not tick.
        if (before == now || MathF.Abs(way) > 0.5f) return;
        flap = MathF.CopySign(Lift, -way);
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.roulette_Tic);
    }

    private void Grab(Pointer hand) => grip = FromMiddle(hand);

    private void Drag(Pointer hand)
    {
        var now = FromMiddle(hand);
        // Near the middle of the wheel a small movement would be half a turn.
        if (!IsSpinning && now.Length() > Hub / 3 && grip.Length() > Hub / 3)
            spinner.Lead(Maths.DeltaAngle(AngleOf(grip), AngleOf(now)) / -360, MathF.Min(Clock.RealFrameTime, Clock.LongestFrame));
        grip = now;

        static float AngleOf(Vector2 place) => MathF.Atan2(place.Y, place.X) * Maths.ToDegrees;
    }

    private Vector2 FromMiddle(Pointer hand) => hand.In(this.RectOf()) - this.RectOf().Middle;

    private void LetGo()
    {
        if (IsSpinning) return;
        spinner.LetGo();
        if (MathF.Abs(spinner.CurrentSpeed) > Throw) Thrown.Raise(spinner.CurrentSpeed);
    }
}
