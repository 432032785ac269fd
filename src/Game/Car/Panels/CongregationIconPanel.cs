/*
 * Puts a round sign with a people icon on the car's hood canvas and enters it among the map icons
 * for as long as it lives. Its group, made in Build, carries the alpha that the player chose for
 * markers.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>The sign over the bonnet of a car that its owner shows to others at a car meet.</summary>
public sealed class CongregationIconPanel : CarUIPanel, IIconExtension
{
    private Group group = null!;
    private AllMapIcons? icons;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.HoodCanvas);
    }

    public void SetAlpha(float value) => group.Alpha = value;

    protected override void OnStart()
    {
        // Kept, so that OnDestroyed removes the sign from the same instance that it was added to.
        // It may be null, and then the sign is just not listed.
        icons = Current<AllMapIcons>.It;
        icons?.AddIcon(this);
        SetAlpha(Store.Main.GetFloat(SettingKeys.MarkerVisibility, 1));
    }

    protected override void OnDestroyed() => icons.Alive()?.RemoveIcon(this);

    internal static void Build(CongregationIconPanel made)
    {
        made.group = made.Object.Add<Group>();
        // The corner radius of 75 is half the size, which makes the square a disc.
        made.Size(150, 150).Pin(Place.Middle).Holds(
            Shape(Theme.Ink.WithAlpha(0.72f), 75, "disc").Fill().With(static disc => (disc.Border, disc.Edge) = (7, Theme.Accent)),
            Sign(Icon.People, 82, Theme.Text).Pin(Place.Middle));
    }
}
