using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Cars;

/// <summary>How the wheels stand: each slider moves them while it is drawn, and nothing costs anything.</summary>
[OnScreens(ScreenId.WheelAlignment)]
public sealed class AlignmentScreen : Component, IScreenPart
{
    private readonly List<(Alignment Alignment, Slider Slider)> sliders = [];

    public void Open(ScreenVisit visit)
    {
        if (CarManager.instance is not { currentCarSkin: { } skin } cars) return;
        foreach (var (alignment, slider) in sliders)
        {
            if (alignment == Alignment.Castor) (slider.Min, slider.Max) = (skin.CarConfig.castorAngles.Min, skin.CarConfig.castorAngles.Max);
            slider.SetSilently(cars.Get(alignment));
        }
    }

    protected override void OnWake() => this.Holds(Column(16, (30, 24), name: "Alignment").OnPanel().Width(590).Pin(Place.Right).Holds(
        Heading("frontWheels"),
        Item("wheelOffset", Alignment.FrontOffset), Item("wheelCamber", Alignment.FrontCamber), Item("wheelHeight", Alignment.FrontHeight),
        Item("wheelCastor", Alignment.Castor),
        Line(),
        Heading("rearWheels"),
        Item("wheelOffset", Alignment.RearOffset), Item("wheelCamber", Alignment.RearCamber), Item("wheelHeight", Alignment.RearHeight),
        Line(),
        Item("springStiffness", Alignment.Stiffness)));

    private static Component Heading(string text) => Title(size: Theme.Caption).Says(text);

    private Component Item(string text, Alignment alignment)
    {
        var slider = Slider(0, 1, 0, value => CarManager.instance?.Set(alignment, value), name: alignment.Mark);
        sliders.Add((alignment, slider));
        return Row().Holds(Text(size: Theme.Small, color: Theme.Muted).Says(text).Width(160), slider.Grow());
    }
}
