/*
 * Builds the marker with two faces, of which OnViewFrame shows one at a time: the small one while
 * the target is in sight, else the standard one with arrow and outline. Both have an icon and a
 * distance of their own, and SetType and OnViewFrame fill them in pairs.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

public partial class UIWaypoint
{
    private Component standartWaypoint = null!;
    private Component smallWaypoint = null!;
    /// <summary>
    /// Init decides whether it is shown; its edge is coloured by distance only while it is.
    /// </summary>
    private Image outlineImage = null!;
    private Image iconImage = null!;
    private Image smallImage = null!;
    private Component arrowTransform = null!;
    private Label distanceValueText = null!;
    private Label distanceValueSmallText = null!;
    /// <summary>
    /// Filled only for the Custom type; SetType empties it for the others.
    /// </summary>
    private Label customText = null!;

    /// <summary>A marker for the overlay of a match. <see cref="Init"/> tells it what it points at, and so gives it its icon.</summary>
    public static UIWaypoint Make()
    {
        var made = New<UIWaypoint>("Waypoint").Size(96, 96);
        made.RectOf().Free = true;
        // The point hangs below the middle of the arrow's area, so turning the area carries it
        // round the icon. GoToEdge turns it by 180 degrees for a target straight ahead, which puts
        // the point on top, and by 0 for one right behind, which leaves it below.
        made.standartWaypoint = Area(name: "standart").Fill().Holds(
            made.arrowTransform = Area(name: "arrow").Size(96, 96).Pin(Place.Middle).Holds(
                Sign(Icon.Down, 34, Theme.Accent, "point").Pin(Place.Bottom, 0, -30).With(Legible)),
            made.outlineImage = Shape(Theme.Ink.WithAlpha(0.78f), 48, "outline").Fill().With(ring => ring.Border = 4),
            made.iconImage = Picture(null, name: "icon").Size(50, 50).Pin(Place.Middle, 0, 8),
            made.distanceValueText = Number(20).Pin(Place.Bottom, 0, 10).With(Legible));
        made.smallWaypoint = Area(name: "small").Fill().Holds(
            made.smallImage = Picture(null, name: "icon").Size(44, 44).Pin(Place.Middle, 0, 12),
            made.distanceValueSmallText = Number(24).Pin(Place.Bottom, 0, 0).With(Legible));
        // The custom text lies beside the two faces, not in one of them, so it stays when they
        // change places.
        return made.Holds(
            made.standartWaypoint,
            made.smallWaypoint,
            made.customText = Text("", Theme.Small, align: Align.Middle, name: "customText").Pin(Place.Top, 0, 34).With(Legible));

        static Label Number(float size)
        {
            var label = Title("", size, align: Align.Middle, name: "distance");
            label.FixedDigits = true;
            return label;
        }

        // Over the bright world.
        static void Legible(Label label) => (label.Outline, label.OutlineWidth) = (Theme.Ink, 4);
    }
}
