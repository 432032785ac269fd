using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Performance;

/// <summary>Picks the colour of the car's headlights. The car shows each colour at once.</summary>
public sealed class LightningPanel : Component
{
    /// <summary>The colour to which the car returns when the player cancels; none for the headlights' own.</summary>
    private Color? _defaultColor;
    private Tarvo_CarControllerV3 _car = null!;
    private CarSkin _looks = null!;
    private LightUIManager _manager = null!;
    private Slider _colorSlider = null!;
    private Component _panel = null!;
    private Button _cancelButton = null!, _openButton = null!;
    /// <summary>A driver is picking, and his car shows the slider's colour. Where the panel is only looked at, the picker is open without one.</summary>
    private bool _isActive;

    /// <summary>Makes the panel, hidden, for the screen of a match.</summary>
    public static LightningPanel Make()
    {
        var made = New<LightningPanel>("LightningPanel").Fill();
        var hues = new Gradient([.. Enumerable.Range(0, 7).Select(static i => new GradientKey(i / 6f, HueAt(i / 6f)))]);
        made.Holds(
            made._openButton = MainButton("", made.OpenLightPanel, "open").Says("lightColor").Pin(Place.Bottom, 0, 150),
            made._panel = Column(16, 28, name: "picker").OnPanel().Width(760).Pin(Place.Bottom, 0, 60).LiesOverRoad().Holds(
                Title().Says("lightColor"), Text(color: Theme.Muted).Says("lightColorHint"),
                Shape(Color.White, 8, "hues").Height(22).With(band => (band.Colors, band.Sideways) = (hues, true)),
                made._colorSlider = Slider(0, 1, 0),
                Row().Holds(
                    made._cancelButton = Button("", made.CancelTuning, "cancel").Says("cancel").AsBack().Grow(),
                    MainButton("", made.SetNewColor, "save").Says("lightColorSave").Grow())));
        made.ShowPicker(false);
        made.Object.Active = false;
        Current<LightningPanel>.It = made;
        return made;
    }

    /// <summary>Once round the colours: red at both ends.</summary>
    public static Color HueAt(float slider) => Color.FromHsv((1 - slider) % 1, 1, 1);

    public void Init(Tarvo_CarControllerV3 car, LightUIManager manager)
    {
        (_car, _looks, _manager) = (car, car.Object.Get<CarSkin>()!, manager);
        _defaultColor = _looks.PickedLight;
    }

    public void SetActiveLightPanel(bool isNeedOpen)
    {
        _isActive = isNeedOpen;
        _manager.cameraLight.Enabled = isNeedOpen;
        ShowPicker(isNeedOpen);
        _manager.IsCarOnTrigger(!isNeedOpen);
    }

    public void OpenLightPanel()
    {
        if (_defaultColor is { } own) _colorSlider.Value = 1 - own.ToHsv().Hue;
        SetActiveLightPanel(true);
        _car.HandbrakeUp();
    }

    public void CancelTuning()
    {
        _looks.PickedLight = _defaultColor;
        SetActiveLightPanel(false);
        _car.DriveOn();
    }

    public void SetNewColor()
    {
        ChangeColor();
        _defaultColor = _looks.PickedLight;
        SetActiveLightPanel(false);
        _car.DriveOn();
        LightUIManager.Save(_looks);
    }

    protected override void OnFrame()
    {
        _openButton.Object.Active = !_panel.Object.Active && !OverRoad.HidesScreen;
        if (_isActive && !_looks.IsDestroyed) ChangeColor();
    }

    private void ChangeColor() => _looks.LightColor = HueAt(_colorSlider.Value);

    /// <summary>Shows the colours, or the button that leads to them.</summary>
    public void ShowPicker(bool isOpen) => _panel.Object.Active = isOpen;
}
