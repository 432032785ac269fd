using System.Text.Json;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Places;
using Orvo.Places.Roads;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>The proving ground to drive on, with panels to tune how the car's engine answers. --car NAME chooses the car.</summary>
[Scene("EngineTuner")]
public static class EngineTuner
{
    public static IEnumerable Build()
    {
        foreach (var step in MapDrive.Open("Gymkhana")) yield return step;
        Canvas.Create("Engine tuner").Holds(
            New<SoundsParameterPanel>("Sound").Size(420, 330).Pin(Place.TopLeft, 24, -110),
            New<FakeRpmConfigurator>("Engine").Size(520, 780).Pin(Place.TopRight, -24, -110));
    }
}

/// <summary>
/// Changes how the car's engine answers, at once. "Save" keeps the values until the game ends, and logs them to be copied into content/settings.
/// </summary>
public sealed class FakeRpmConfigurator : Component
{
    private CarSoundConfig config = new();

    private static Tarvo_CarControllerV3? Car => Tarvo_SceneManager.Instance.activePlayerVehicle.Alive();

    public void SaveConfig()
    {
        if (Car?.Object.Get<Game.Car.Looks.CarSkin>()?.CarName is not { } name) return;
        var all = OrvoSettings.Instance.CarSoundConfigs;
        all.RemoveAll(known => known.carName == name);
        all.Add(new CarSoundData { carName = name, soundConfig = config });
        Log.Info(JsonSerializer.Serialize(all[^1], DataFile.Format));
    }

    protected override void OnStart() => StartRoutine(Begin());

    private IEnumerator Begin()
    {
        while (Car?.Object.FirstInChildren<ExhaustController>() is null) yield return null;
        var known = OrvoSettings.Instance.GetCarSoundConfig(Car.Object.Get<Game.Car.Looks.CarSkin>()!.CarName);
        config = new CarSoundConfig
        {
            engineResponse = known.engineResponse,
            engineResponseCurve = known.engineResponseCurve,
            rpmDropRatio = known.rpmDropRatio,
            rpmLimitRatio = known.rpmLimitRatio,
            rpmDriftLimitRatio = known.rpmDriftLimitRatio,
            gearChangeCurve = known.gearChangeCurve,
            exhaustRange = known.exhaustRange,
        };
        this.Holds(Shape(Theme.Panel, Theme.CardRadius).Fill(), Column(padding: new(24)).Fill().Holds(
            Part("Response", 0.3f, 2, config.engineResponse, value => config.engineResponse = value),
            Part("Drop", 0.3f, 1.6f, config.rpmDropRatio, value => config.rpmDropRatio = value),
            Part("Headroom", 0, 0.4f, config.rpmLimitRatio, value => config.rpmLimitRatio = value),
            Part("Headroom in a drift", 0, 0.5f, config.rpmDriftLimitRatio, value => config.rpmDriftLimitRatio = value),
            Part("Pops from", 0, 4000, config.exhaustRange.X, value => config.exhaustRange.X = value),
            Part("Pops to", 0, 4000, config.exhaustRange.Y, value => config.exhaustRange.Y = value),
            Button("Save", SaveConfig)));
    }

    private Component Part(string name, float least, float most, float value, Action<float> change)
    {
        var label = Text("", Theme.Small);
        Show(value);
        return Column(0).Holds(label, Slider(least, most, value, changed =>
        {
            change(changed);
            Show(changed);
            Apply();
        }));

        void Show(float now) => label.Text = $"{name}: {now:0.##}";
    }

    private void Apply()
    {
        if (Car is not { } car) return;
        car.InitCarSoundConfiguration(config);
        // Both count downwards from the highest revolutions, so "max" is the smaller number.
        foreach (var pipe in car.Object.GetInChildren<ExhaustController>())
            (pipe._maxRpmDelta, pipe._minRpmDelta) = (config.exhaustRange.X, config.exhaustRange.Y);
    }
}

/// <summary>Shows the values by which the sounds of the engine and the tyres are played, live.</summary>
public sealed class SoundsParameterPanel : Component
{
    private const float PressedGas = 0.5f;

    private readonly Label[] values = new Label[6];
    private readonly Image[] lamps = new Image[3];
    /// <summary>As it was in the last frame.</summary>
    private bool _isGasPressed;

    protected override void OnWake()
    {
        this.Holds(Shape(Theme.Panel, Theme.CardRadius).Fill(), Column(4, new(20)).Fill().Holds(
            [.. values.Select((_, i) => values[i] = Text("", Theme.Small)), Row().Holds(
                [.. new[] { "Gear", "Skid", "Blow-off" }.Select((name, i) => lamps[i] = Shape(Theme.Bad, 6, name).Size(110, 44)
                    .Holds(Text(name, Theme.Small, align: Align.Middle).Fill()))])]));
    }

    protected override void OnFrame()
    {
        if (Tarvo_SceneManager.Instance.activePlayerVehicle.Alive() is not { } car) return;
        values[0].Text = $"RPM {car.RelativeRPM:0.0}";
        values[1].Text = $"Load {Math.Clamp(car.gasInput, 0, 1):0.00}";
        values[2].Text = $"Direction {Math.Clamp(car.gearDirection, 0, 1)}";
        values[3].Text = $"RPMDirection {car.DiscreteRpmDirection}";
        values[4].Text = $"Intensity {car.RearLeftWheelCollider.SkidMarkIntensity:0.00}";
        values[5].Text = $"Gas {car.gasInput:0.00}";
        var pressed = car.gasInput > PressedGas;
        // The turbo blows off when the gas is let go.
        foreach (var (i, isOn) in new[] { car.changingGear, car.RearLeftWheelCollider.SkidMarkPlaying, _isGasPressed && !pressed }.Index())
            lamps[i].Color = isOn ? Theme.Good : Theme.Bad;
        _isGasPressed = pressed;
    }
}
