using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>
/// Keeps a card at the right edge from covering the dashboard: what does not fit above it is scrolled. While the player looks at the road, only the
/// headline is shown, with a short text if there is one. With pedals on the screen, the headline stands alone until he opens the card.
/// </summary>
public sealed class RoadsideCard : Component
{
    /// <summary>Room for the scroll bar, which stands beside the text.</summary>
    private const float Bar = 20;

    private Component body = null!;
    private Scroll view = null!;
    private Component? brief;
    private Button opener = null!;
    private Label arrow = null!;
    private bool isOpen;

    // "Joystick" stands for keyboard and gamepad; with all others the player drives on the screen.
    private static bool HasPedals => Tarvo_Settings.Instance.mobileController != Tarvo_Settings.MobileController.Joystick;

    /// <summary>Makes the button that opens and closes the card, to be put into its headline.</summary>
    public Component Opener()
    {
        opener = IconButton(Icon.Down, SwitchOpen, "Open the card").With(static button => button.TakesFocus = false).Hidden();
        arrow = opener.Label!;
        return opener;
    }

    /// <summary>A short text that stands in for the body while the player looks at the road. With pedals on the screen it is never shown.</summary>
    public Component Brief(Component told) => brief = Row(0, name: "In short").Holds(told).Hidden();

    /// <param name="told">What is scrolled when there is too much of it.</param>
    /// <param name="below">What always stands below it.</param>
    public Component Body(Component told, params ReadOnlySpan<Component?> below) => body = Column(14, name: "Body").Holds(view = Scroll(told)).Holds(below);

    private void SwitchOpen()
    {
        isOpen = !isOpen;
        EyesOnRoad.LookAway();
    }

    // While the player looks at the road, the card shrinks towards the edge of the screen.
    protected override void OnWake()
    {
        this.RectOf().Pivot = Place.TopRight;
        this.QuietOnRoad(alpha: 0.85f, scale: 0.8f);
    }

    /// <summary>The next offer begins closed.</summary>
    protected override void OnDisabled() => isOpen = false;

    protected override void OnLateFrame()
    {
        var hasPedals = HasPedals;
        isOpen &= !EyesOnRoad.Are;
        (opener.Object.Active, body.Object.Active) = (hasPedals, hasPedals ? isOpen : !EyesOnRoad.Are);
        brief?.Object.Active = !hasPedals && EyesOnRoad.Are;
        arrow.Text = isOpen ? Icon.Up : Icon.Down;
        if (!body.Object.ActiveInTree || UIObject.instance is not { } hud) return;
        var (content, window) = (view.Content, view.Rect);
        var room = Math.Max(0, hud.RoomForActivity - (this.RectOf().Height - window.Height));
        var width = window.Width - (content.Height > room ? Bar : 0);
        if (content.Width != width) content.Width = width;
        window.Height = Math.Min(content.Height, room);
    }
}
