using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;

namespace Orvo.Game.Car.Driving;

/// <summary>What the driving screen shows of the player's car.</summary>
public sealed class Tarvo_DashboardInputs : Component
{
    public Tarvo_CarControllerV3? currentCarController;
    public Image? rpmSlider;
    public Image? OverheatSlider;
    public Image? nitroLineLeft;

    public float RPM;
    public float KMH;
    public int direction = 1;
    public int Gear;
    public bool changingGear;
    public bool NGear;
    public bool ABS;
    public bool ESP;
    public bool Park;
    public bool Headlights;
    public Tarvo_CarControllerV3.IndicatorsOn indicators;

    public void GetVehicle(Tarvo_CarControllerV3 car)
    {
        currentCarController = car;
        foreach (var button in Scenes.All<Tarvo_UIDashboardButton>()) button.Check();
    }

    protected override void OnFrame()
    {
        if (Tarvo_SceneManager.Instance.activePlayerVehicle.Alive() is not { } car) return;
        (RPM, KMH, direction, Gear) = (car.FakeRPM, car.Speed, car.gearDirection, car.currentGear);
        (changingGear, NGear, ABS, ESP) = (car.changingGear, car.NGear, car.ABSAct, car.ESPAct);
        Park = car.handbrakeInput > 0.1f;
        Headlights = car.lowBeamHeadLightsOn || car.highBeamHeadLightsOn;
        indicators = car.indicatorsOn;

        if (rpmSlider is not null) rpmSlider.Amount = (currentCarController.Alive() ?? car).FakeRPM / 9000;
        if (OverheatSlider is not null) OverheatSlider.Amount = car.Tacom.Overheat / 100;
        if (nitroLineLeft is null) return;
        var nitro = car.NosCapacity > 0 ? car.NoS / car.NosCapacity : 0;
        nitroLineLeft.Amount = nitro > 0.03f ? nitro : 0;
    }
}

/// <summary>Speed and gear in figures.</summary>
public sealed class Tarvo_UIDashboardDisplay : Component
{
    private const string reverseValue = "R";
    private const string neutralValue = "N";
    private const float MilesPerKilometre = 0.62f;
    private static readonly string[] Gears = [.. Enumerable.Range(0, 12).Select(gear => (gear + 1).ToString())];

    public Label? KMHLabel;
    public Label? GearLabel;

    private readonly CacheIntString cacheNumberValue = new(number => number, number => number.ToString(), 0, 400, 1);
    private Tarvo_DashboardInputs? inputs;
    private Color usual;

    public void SetKMHColor(Color colour)
    {
        if (KMHLabel is not null) KMHLabel.Color = colour;
    }

    public void ResetKMHColor() => SetKMHColor(usual);

    protected override void OnWake()
    {
        inputs = Object.Get<Tarvo_DashboardInputs>();
        if (KMHLabel is not null) usual = KMHLabel.Color;
        if (inputs is null) Enabled = false;
    }

    protected override void OnLateFrame()
    {
        if (inputs is null || Tarvo_SceneManager.Instance.activePlayerVehicle.Alive() is null) return;
        var speed = PlayfabController.measureUnit ? inputs.KMH * MilesPerKilometre : inputs.KMH;
        if (KMHLabel is not null) KMHLabel.Text = cacheNumberValue[(int)speed];
        if (GearLabel is null) return;
        GearLabel.Text = inputs.NGear || inputs.changingGear ? neutralValue
            : inputs.direction != 1 ? reverseValue
            : Gears[Math.Clamp(inputs.Gear, 0, Gears.Length - 1)];
    }
}

/// <summary>A switch of the dashboard: assistance, lamps, gears.</summary>
public sealed class Tarvo_UIDashboardButton : Component
{
    public enum ButtonType
    {
        Start, ABS, ESP, TCS, Headlights, LeftIndicator, RightIndicator, Gear, Low, Med, High, SH,
        GearUp, GearDown, HazardLights, SlowMo, Record, Replay, Neutral,
    }

    private static readonly Color Off = new(0.25f, 0.25f, 0.25f);

    public ButtonType _buttonType;
    private Slider? gearSlider;
    private int gearDirection;

    private static Tarvo_CarControllerV3? Car => Tarvo_SceneManager.Instance.activePlayerVehicle.Alive();

    public void OnClicked()
    {
        if (Car is { } car) Work(car);
        Check();
    }

    /// <summary>Lights the button when what it switches is on.</summary>
    public void Check()
    {
        if (Object.Get<Image>() is not { } image || Car is not { } car) return;
        bool? on = _buttonType switch
        {
            ButtonType.ABS => car.ABS,
            ButtonType.ESP => car.ESP,
            ButtonType.TCS => car.TCS,
            ButtonType.SH => car.steeringHelper,
            ButtonType.Headlights => car.lowBeamHeadLightsOn || car.highBeamHeadLightsOn,
            _ => null,
        };
        if (on is { } lit) image.Color = lit ? Color.White : Off;
    }

    /// <summary>The lever went to another place: forwards, neutral or backwards.</summary>
    public void ChangeGear()
    {
        if (gearSlider is null || Car is not { } car || (int)MathF.Ceiling(gearSlider.Value * 2) is var place && place == gearDirection) return;
        gearDirection = place;
        car.semiAutomaticGear = true;
        car.NGear = place == 1;
        if (place != 1) car.Shift(place == 0 ? 0 : -1);
    }

    protected override void OnWake() => Object.Get<Button>()?.Clicked.Bind(_ => OnClicked());
    protected override void OnEnabled() => Check();

    protected override void OnStart()
    {
        if (_buttonType != ButtonType.Gear) return;
        gearSlider = Object.FirstInChildren<Slider>();
        gearSlider?.Changed.Bind(_ => ChangeGear());
    }

    private void Work(Tarvo_CarControllerV3 car)
    {
        switch (_buttonType)
        {
            case ButtonType.Start: car.KillOrStartEngine(); break;
            case ButtonType.ABS: car.ABS = !car.ABS; break;
            case ButtonType.ESP: car.ESP = !car.ESP; break;
            case ButtonType.TCS: car.TCS = !car.TCS; break;
            case ButtonType.SH: car.steeringHelper = !car.steeringHelper; break;
            case ButtonType.Headlights: SwitchLamps(car); break;
            case ButtonType.LeftIndicator: car.Indicate(Tarvo_CarControllerV3.IndicatorsOn.Left); break;
            case ButtonType.RightIndicator: car.Indicate(Tarvo_CarControllerV3.IndicatorsOn.Right); break;
            case ButtonType.HazardLights: car.Indicate(Tarvo_CarControllerV3.IndicatorsOn.All); break;
            case ButtonType.GearUp: car.GearShiftUp(); break;
            case ButtonType.GearDown: car.GearShiftDown(); break;
            case ButtonType.Low: Quality.Level = QualityLevel.Low; break;
            case ButtonType.Med: Quality.Level = QualityLevel.Medium; break;
            case ButtonType.High: Quality.Level = QualityLevel.High; break;
            case ButtonType.SlowMo: Clock.Speed = Clock.Speed == 0.2f ? 1 : 0.2f; break;
        }
    }

    // Both off, then the low beam, then both.
    private static void SwitchLamps(Tarvo_CarControllerV3 car) => (car.lowBeamHeadLightsOn, car.highBeamHeadLightsOn) =
        (car.lowBeamHeadLightsOn, car.highBeamHeadLightsOn) switch
        {
            (_, true) => (false, false),
            (true, false) => (true, true),
            _ => (true, false),
        };
}
