/*
 * Carries the state of the player's active car to the driving screen in two stages. Each frame,
 * one component copies the car's values into its public fields and fills the gauges for
 * revolutions, heat and nitro. In the late frame, a second component on the same scene object
 * turns the copied speed and gear into text. With no living active car both return early, so the
 * screen keeps what it showed last.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

/// <summary>What the driving screen shows of the player's car.</summary>
public sealed class Tarvo_DashboardInputs : Component
{
    /// <summary>The car whose revolutions are shown, if not those of the player's car. Nothing in the game sets it.</summary>
    public Tarvo_CarControllerV3? currentCarController;
    public Image? rpmSlider;
    public Image? OverheatSlider;
    public Image? nitroLineLeft;

    /// <summary>Nothing in the game reads this, <see cref="ABS"/>, <see cref="ESP"/>, nor the last three values.</summary>
    public float RPM;
    public float KMH;
    /// <summary>
    /// 1 stands for forward; the gear label shows any other value as reverse.
    /// </summary>
    public int direction = 1;
    public int Gear;
    public bool changingGear;
    public bool NGear;
    public bool ABS;
    public bool ESP;
    public bool Park;
    public bool Headlights;
    public Tarvo_CarControllerV3.IndicatorsOn indicators;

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
        // A capacity of 0 counts as empty, which also avoids dividing by zero.
        var nitro = car.NosCapacity > 0 ? car.NoS / car.NosCapacity : 0;
        // A remnant of 3% or less is drawn as empty: 2 of 100 gives 0.02, so 0.
        nitroLineLeft.Amount = nitro > 0.03f ? nitro : 0;
    }
}

/// <summary>Speed and gear in figures.</summary>
public sealed class Tarvo_UIDashboardDisplay : Component
{
    private const string reverseValue = "R";
    private const string neutralValue = "N";
    /// <summary>
    /// Gears count from 0 in the car but from 1 on screen: index 0 reads "1", index 11 reads "12".
    /// </summary>
    private static readonly string[] Gears = [.. Enumerable.Range(0, 12).Select(gear => (gear + 1).ToString())];

    public Label? KMHLabel;
    public Label? GearLabel;

    private readonly CacheIntString cacheNumberValue = new(number => number, number => number.ToString(), initMin: 0, initMax: 400, initStep: 1);
    private Tarvo_DashboardInputs? inputs;

    protected override void OnWake()
    {
        inputs = Object.Get<Tarvo_DashboardInputs>();
        if (inputs is null) Enabled = false;
    }

    protected override void OnLateFrame()
    {
        if (inputs is null || Tarvo_SceneManager.Instance.activePlayerVehicle.Alive() is null) return;
        if (KMHLabel is not null) KMHLabel.Text = cacheNumberValue[Speeds.Shown(inputs.KMH)];
        if (GearLabel is null) return;
        // Neutral is tested first, so a shift shows N even in reverse. The clamp keeps a gear
        // outside the table from throwing.
        GearLabel.Text = inputs.NGear || inputs.changingGear ? neutralValue
            : inputs.direction != 1 ? reverseValue
            : Gears[Math.Clamp(inputs.Gear, 0, Gears.Length - 1)];
    }
}
