using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>The spray booth.</summary>
[OnScreens(ScreenId.Paint)]
public sealed class PaintScreen : Component, IScreenPart
{
    private PaintLayers layers = null!;

    public void Open(ScreenVisit visit)
    {
        layers.Show();
        if (UiController.instance is { } screens && UiController.currentCar is { } car)
            screens.ClickOnTunningItem(screens.Resume<PaintChoice>(visit) ?? new PaintChoice(car));
    }

    protected override void OnWake()
    {
        this.Holds(Area(name: "Paint").Fill().Holds(layers = PaintLayers.Make(), TuningDecision.Make()));
        // The car may be built again while this screen is open, as when the player's club membership ends and takes the club's paint with it.
        // A choice is only good for the car that it was made for.
        CarManager.instance?.OnCurrentCarChanged.Add(this, () =>
        {
            if (Running) Open(default);
        });
    }
}
