using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>
/// What can be hovered, pressed and focused, with the look of each state: lighter under the mouse, sunk and darker while
/// pressed, without colour when it cannot be used. The look covers everything below; only controls inside keep their colour.
/// </summary>
public abstract class Control : Component, IShades, IPressable, IHoverable
{
    /// <summary>Raised when the player has worked a control, after its own listeners. Values set by code are not told here.</summary>
    public static event Action<Feel>? Worked;

    private const float PressSink = 2;

    // How much it shows of each state, 0 to 1.
    private float hover;
    private float press;
    private bool groupUsable = true;
    private bool usable = true;
    /// <summary>How many pointers press it now.</summary>
    private int holds;
    private Pose? pose;

    /// <summary>The control's own switch; a <see cref="Group"/> above can disable it as well.</summary>
    public bool Usable
    {
        get => usable;
        set
        {
            if (usable == value) return;
            usable = value;
            if (!value) LetGo();
        }
    }

    public bool IsUsable => Usable && groupUsable;

    /// <summary>No group above hides it.</summary>
    public bool IsInSight { get; private set; } = true;
    public bool IsHovered { get; private set; }

    /// <summary>The player presses it, or chooses from what it has opened.</summary>
    internal virtual bool IsInUse => holds > 0;

    /// <summary>Whether keyboard and gamepad can reach it.</summary>
    public virtual bool TakesFocus { get; set; } = true;

    /// <summary>The row that the control shares with its caption, if any. Arrow keys find the control as if it filled that row.</summary>
    public Rect? Line { get; set; }

    /// <summary>A press began; it ends with <see cref="Released"/>, also when the control is disabled or hidden meanwhile.</summary>
    public Signal<Pointer?> Pressed { get; } = new();

    /// <summary>Gets no pointer when the press ended because the control was disabled or hidden.</summary>
    public Signal<Pointer?> Released { get; } = new();

    /// <summary>The pointer came (true) or left.</summary>
    public Signal<bool> Hovered { get; } = new();

    public Rect Rect => Object.GetOrAdd<Rect>();

    /// <summary>False for a mere place to press, which does not light up or sink.</summary>
    public bool ShowsState { get; set; } = true;

    /// <summary>Shows the control in a state that it is not in, for pictures of all its states.</summary>
    public void Show(Pose? state)
    {
        pose = state;
        if (state == Pose.Focused) Object.Add<PosedRing>();
    }

    /// <summary>Does what a click does, as Enter and the gamepad ask for.</summary>
    protected internal virtual void Activate() { }

    /// <summary>A key while the control has the focus; true when it is used up.</summary>
    protected internal virtual bool Take(Stroke stroke) => false;

    protected internal virtual void FocusChanged(bool isFocused) { }

    protected virtual void OnClick(Pointer pointer) => Activate();

    /// <summary>Raises <see cref="Worked"/>, which plays a sound, unless this object or one above it has a <see cref="Hush"/>.</summary>
    protected void Answer(Feel feel)
    {
        if (Object.GetInParents<Hush>() is null) Worked?.Invoke(feel);
    }

    protected virtual void OnPress(Pointer pointer) { }

    protected override void OnEnabled() => Canvas.TreeChanged(Rect);

    protected override void OnDisabled()
    {
        Canvas.TreeChanged(Rect);
        IsHovered = false;
        hover = press = 0;
        LetGo();
        Focus.Lost(this);
    }

    void IPressable.Press(Pointer pointer)
    {
        if (!IsUsable) return;
        holds++;
        OnPress(pointer);
        if (holds == 1) Pressed.Raise(pointer);
    }

    void IPressable.Release(Pointer pointer)
    {
        if (holds == 0) return;
        holds--;
        if (holds == 0) Released.Raise(pointer);
    }

    void IPressable.Click(Pointer pointer)
    {
        if (IsUsable) OnClick(pointer);
    }

    void IHoverable.Enter(Pointer pointer)
    {
        IsHovered = true;
        Hovered.Raise(true);
    }

    void IHoverable.Leave(Pointer pointer)
    {
        IsHovered = false;
        Hovered.Raise(false);
    }

    Shade IShades.Apply(in Shade above)
    {
        (groupUsable, IsInSight) = (above.Usable, above.Alpha > 0);
        if (holds > 0 && !IsUsable) LetGo();
        if (!ShowsState) return above;
        var step = Clock.RealFrameTime / Theme.Quick;
        hover = Maths.MoveTowards(hover, (IsHovered && IsUsable) || pose == Pose.Hovered ? 1 : 0, step);
        press = Maths.MoveTowards(press, holds > 0 || pose == Pose.Pressed ? 1 : 0, step * 2);
        return above with
        {
            Light = above.Light + Theme.HoverLight * hover,
            Dark = above.Dark + Theme.PressDark * press,
            Sink = above.Sink + PressSink * press,
            Grey = IsUsable ? 0 : 1,
        };
    }

    private void LetGo()
    {
        if (holds == 0) return;
        holds = 0;
        Released.Raise(null);
    }
}

/// <summary>How a control looks while the player is about to use it.</summary>
public enum Pose { Hovered, Pressed, Focused }

/// <summary>Does something when it is clicked.</summary>
public sealed class Button : Control
{
    public Signal<Button> Clicked { get; } = new();

    /// <summary>Escape and the gamepad's back button press it.</summary>
    public bool GoesBack { get; set; }

    /// <summary>The action that the screen wants: the focus starts here.</summary>
    public bool IsMain { get; set; }

    /// <summary>It stands beside what the screen is about: the focus never starts here.</summary>
    public bool IsAside { get; set; }

    /// <summary>The caption, when the button was made with one.</summary>
    public Label? Label { get; internal set; }

    public string Text
    {
        get => Label?.Text ?? "";
        set
        {
            if (Label is not null) Label.Text = value;
        }
    }

    /// <summary>Calls the listeners as a click does, but without a sound.</summary>
    public void Click() => Clicked.Raise(this);

    protected internal override void Activate()
    {
        Click();
        Answer(GoesBack ? Feel.Back : Feel.Click);
    }
}
