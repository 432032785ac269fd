using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Garage.Wheels;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Cars;

/// <summary>
/// Where the player sets how the wheels of his car stand. The car follows each slider at once, and it costs nothing. Only the springs' stiffness changes
/// nothing but its picture here.
/// </summary>
[OnScreens(ScreenId.WheelAlignment)]
public sealed class AlignmentScreen : Component, IScreenPart
{
    private const float PictureSize = 52;

    private readonly List<(Alignment Alignment, Slider Slider)> sliders = [];
    private AdjustingCastor castor = null!;
    private SimpleSpring spring = null!;
    private SteeringRotation steering = null!;

    public void Open(ScreenVisit visit)
    {
        if (CarManager.instance is not { currentCarSkin: { } skin } cars) return;
        foreach (var (alignment, slider) in sliders)
        {
            if (alignment == Alignment.Castor) (slider.Min, slider.Max) = (skin.CarConfig.castorAngles.Min, skin.CarConfig.castorAngles.Max);
            slider.SetSilently(cars.Get(alignment));
        }
        ShowPictures();
        // The front wheels are turned, because only a turned wheel shows how its steering axis leans.
        steering.SetWheelAngle();
    }

    protected override void OnWake()
    {
        steering = Object.Add<SteeringRotation>();
        this.Holds(Layout());
    }

    private Component Layout() => Column(16, (30, 24), name: "Alignment").OnPanel().Width(590).Pin(Place.Right).Holds(
        Heading("frontWheels"),
        Item("wheelOffset", Alignment.FrontOffset), Item("wheelCamber", Alignment.FrontCamber), Item("wheelHeight", Alignment.FrontHeight),
        Item("wheelCastor", Alignment.Castor, CastorPicture()),
        Line(),
        Heading("rearWheels"),
        Item("wheelOffset", Alignment.RearOffset), Item("wheelCamber", Alignment.RearCamber), Item("wheelHeight", Alignment.RearHeight),
        Line(),
        Item("springStiffness", Alignment.Stiffness, SpringPicture()));

    private void ShowPictures()
    {
        castor.RotationOfRackImage(ValueOf(Alignment.Castor));
        spring.SetValue(ValueOf(Alignment.Stiffness));

        float ValueOf(Alignment alignment) => sliders.Find(entry => entry.Alignment == alignment).Slider.Value;
    }

    private static Component Heading(string text) => Title(size: Theme.Caption).Says(text);

    /// <param name="picture">A drawing beside the slider that shows what it changes.</param>
    private Component Item(string text, Alignment alignment, Component? picture = null)
    {
        var slider = Slider(0, 1, 0, value =>
        {
            CarManager.instance?.Set(alignment, value);
            ShowPictures();
        }, name: alignment.Mark);
        sliders.Add((alignment, slider));
        return Row().Holds(Text(size: Theme.Small, color: Theme.Muted).Says(text).Width(160), slider.AtLeast(200).Grow(), picture?.Size(PictureSize, PictureSize));
    }

    private Component CastorPicture() => Area(name: "Castor").Holds(
        Shape(Theme.Line, PictureSize / 2, "Wheel").Fill(),
        Shape(Theme.Accent, 4, "Strut").Size(9, PictureSize + 8).Pin(Place.Middle).With(strut =>
            castor = strut.Object.Add<AdjustingCastor>(rack => rack.suspension = strut)));

    private Component SpringPicture()
    {
        const int Coils = 7;
        var coils = new Image[Coils];
        for (var i = 0; i < Coils; i++) coils[i] = Shape(Theme.Accent, 2, "Coil").Size(PictureSize * 0.7f, 4);
        return Column(4, along: Align.End, across: Align.Middle, name: "Spring").Holds([.. coils])
            .With(column => spring = column.Object.Add<SimpleSpring>(made => made.coils = coils));
    }
}
