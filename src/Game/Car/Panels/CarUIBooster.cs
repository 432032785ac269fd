/*
 * Shows a booster's icon within a ring on the car's right canvas; Build makes both images, so it
 * has to run before the setters, which only write to them.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>What the car has picked up, and how long it lasts.</summary>
public sealed class CarUIBooster : CarUIPanel
{
    private Image boosteIconImage = null!;
    private Image progressbarIcon = null!;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.RightCanvas);
    }

    public void SetIcon(Sprite? sprite) => boosteIconImage.Sprite = sprite;

    /// <summary>
    /// From 0 to 1; Dial.Ring makes the ring full, so it stays full until the first call.
    /// </summary>
    public void SetProgressbarFillAmount(float value) => progressbarIcon.Amount = value;

    internal static void Build(CarUIBooster made) => made.Size(190, 190).Pin(Place.Middle).Holds(
        Dial.Ring(190, Theme.Accent, out made.progressbarIcon),
        made.boosteIconImage = Picture(null, name: "icon").Size(108, 108).Pin(Place.Middle));
}
