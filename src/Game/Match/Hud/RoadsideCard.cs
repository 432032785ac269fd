using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>
/// Keeps a card beside the road clear of what one drives by. It ends above the dashboard, and what does not fit is scrolled. While the player looks at the road it is one
/// line. Pedals on the screen lie where it would, so there it is one until it is opened.
/// </summary>
public sealed class RoadsideCard : Component
{
    /// <summary>The scroll bar stands beside what it moves.</summary>
    private const float Bar = 20;

    private Component body = null!;
    private Scroll view = null!;
    private Component? brief;
    private Button opener = null!;
    private Label arrow = null!;
    private bool isOpen;

    private static bool HasPedals => Tarvo_Settings.Instance.mobileController != Tarvo_Settings.MobileController.Joystick;

    /// <summary>For the card's headline.</summary>
    public Component Opener()
    {
        opener = IconButton(Icon.Down, SwitchOpen, "Open the card").With(static button => button.TakesFocus = false).Hidden();
        arrow = opener.Label!;
        return opener;
    }

    /// <summary>What the headline tells besides, while it stands alone.</summary>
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
        this.QuietOnRoad(0.85f, 0.8f);
    }

    /// <summary>Each offer is a line at first.</summary>
    protected override void OnDisabled() => isOpen = false;

    protected override void OnLateFrame()
    {
        var hasPedals = HasPedals;
        isOpen &= !EyesOnRoad.Are;
        (opener.Object.Active, body.Object.Active) = (hasPedals, hasPedals ? isOpen : !EyesOnRoad.Are);
        brief?.Object.Active = !hasPedals && EyesOnRoad.Are;
        arrow.Text = isOpen ? Icon.Up : Icon.Down;
        if (!body.Object.ActiveInTree || UIObject.instance is not { } hud) return;
        var (told, seen) = (view.Content, view.Rect);
        var room = Math.Max(0, hud.RoomForActivity - (this.RectOf().Height - seen.Height));
        var width = seen.Width - (told.Height > room ? Bar : 0);
        if (told.Width != width) told.Width = width;
        seen.Height = Math.Min(told.Height, room);
    }
}
