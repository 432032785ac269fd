using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// An on-screen pedal or button: held, it goes down at a steady rate, and then comes up again by itself. A slider is down as far as the finger pushes
/// it, and up as soon as it is let go.
/// </summary>
public sealed class Tarvo_UIController : Component
{
    private Control? button;
    private Slider? slider;

    /// <summary>0 to 1.</summary>
    public float input { get; private set; }
    public bool pressing { get; private set; }

    /// <summary>Presses it without a finger, as tests do. In the game the button or slider on the same object tells of presses.</summary>
    public void OnPress(bool state) => pressing = state;

    protected override void OnWake()
    {
        slider = Object.Get<Slider>();
        button = Object.Get<Control>();
        button?.Pressed.Bind(_ => pressing = true);
        button?.Released.Bind(_ => pressing = false);
    }

    protected override void OnFrame()
    {
        if (button is { IsUsable: false })
        {
            Rest();
            return;
        }
        if (slider is not null)
        {
            input = pressing ? slider.Value : 0;
            slider.Value = input;
            return;
        }
        var settings = Tarvo_Settings.Instance;
        input = Math.Clamp(input + (pressing ? settings.UIButtonSensitivity : -settings.UIButtonGravity) * Clock.FrameTime, 0, 1);
    }

    protected override void OnDisabled() => Rest();

    private void Rest()
    {
        pressing = false;
        input = 0;
        if (slider is not null) slider.Value = 0;
    }
}
