using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;

namespace Orvo.Game.Match.Hud;

// Keys and gamepad drive. For a moment they can go through the buttons beside the road instead, while the car rolls on.
public sealed partial class UIObject
{
    private const string Known = "knownKeyButtons";
    private const float HalfWay = 0.5f;

    private Component keyToButtons = null!, padToButtons = null!;
    private bool knowsWay = Store.Main.GetBool(Known);
    /// <summary>In the last frame the player pressed a button by key, or came to the buttons, which opens the menu.</summary>
    private bool hasPressed;
    /// <summary>The gamepad's trigger for the gas is held.</summary>
    private bool isGasHeld;
    /// <summary>The player has closed the menu by keys, and has not gone to another button since.</summary>
    private bool hasClosed;
    // Lies over the road while the player goes through the buttons, whether the menu is open or closed.
    private OverRoad choice = null!;

    /// <summary>The player goes through the buttons by keys.</summary>
    private bool isChoosing => choice.Object.Active;

    /// <summary>The menu or something like the emotes lies open and waits for a choice.</summary>
    private Component? OpenPanel => roadMenu.Running ? roadMenu : Panel is Component { Running: true } panel ? panel : null;

    /// <summary>
    /// Whether the key of a button beside the road was struck, by a driver or by a player who goes through the buttons. The latter then goes back to
    /// driving.
    /// </summary>
    public bool Hears(InputAction key)
    {
        if (key.WasPressed) return true;
        if (!isChoosing || !choice.IsOnTopForKeys || OpenPanel is not null || !WasStruck(key)) return false;
        SetChoosing(false);
        return true;
    }

    /// <summary>The key was struck while the buttons have all keys. The gamepad's cross does not count: it goes from one button to the next there.</summary>
    internal static bool WasStruck(InputAction key)
    {
        return !key.WasPressed && key.Bindings.Exists(static binding => binding.Presses > 0 && !binding.Controls.Any(IsOfCross));

        static bool IsOfCross(Enum control) => control is PadButton.Left or PadButton.Right or PadButton.Up or PadButton.Down;
    }

    /// <summary>Shows the key that leads to the buttons, until the player has used it.</summary>
    private void ShowKeyToButtons()
    {
        keyToButtons.Object.Active = !knowsWay && Devices.Last == DeviceKind.Keyboard;
        padToButtons.Object.Active = !knowsWay && Devices.Last == DeviceKind.Gamepad;
    }

    private void GoThroughButtons()
    {
        // A trigger that was held before the player came to the buttons does not count as a wish to drive on.
        var wasGasHeld = isGasHeld;
        isGasHeld = Devices.Axis(PadAxis.RightTrigger) > HalfWay;
        if (!isChoosing)
        {
            if (IsOnRoad && InputManager.Game.Actions.Buttons.WasPressed) SetChoosing(true);
            return;
        }
        // A panel that has opened meanwhile takes all keys.
        if (!choice.IsOnTopForKeys)
        {
            SetChoosing(false);
            return;
        }
        var isPressed = (OpenPanel is null or RoadMenu) && roadMenu.HearKeys() || Devices.WasPressed(PadButton.South) || Devices.WasPressed(Key.Enter) || Devices.WasPressed(Key.Space);
        var isBack = Devices.WasPressed(PadButton.East) || Devices.WasPressed(Key.Escape);
        // The first step back closes the menu, so that offers and players can be chosen; the second one leads back to the wheel.
        if (isBack && roadMenu.TakeBack())
        {
            Focus.Show(menuButton);
            hasClosed = true;
            return;
        }
        // The key that leads to the menu does so from the other buttons, too.
        var isButtonsKey = Devices.WasPressed(Key.Tab) || Devices.WasPressed(PadButton.LeftStick);
        if (isButtonsKey && OpenPanel is null)
        {
            SetChoosing(true);
            return;
        }
        // A player who has just closed the menu does not want to open it again: the key is meant for the car.
        hasClosed = hasClosed && Focus.Current == menuButton;
        if (hasClosed && isPressed)
        {
            SetChoosing(false);
            return;
        }
        // The key that leads to the buttons leads back, too, and so does the gas.
        var isLeaving = isBack || (OpenPanel is null or RoadMenu) && (isButtonsKey || Devices.WasPressed(Key.W) || isGasHeld && !wasGasHeld);
        // The menu also closes when something beside it was chosen.
        if (isLeaving || isPressed && Focus.Current is { } chosen && chosen != menuButton && !chosen.Transform.IsBelow(roadMenu.Transform)) roadMenu.TakeBack();
        if (isLeaving) Panel?.TakeBack();
        // A player who has opened something by key goes on inside it, as soon as it is laid out.
        if (hasPressed && OpenPanel is { } open) Focus.Begin(open.Transform);
        hasPressed = isPressed;
        if (isLeaving || isPressed && OpenPanel is null) SetChoosing(false);
    }

    /// <summary>Closes the menu or, without one, the panel that lies open. False if nothing was open.</summary>
    private bool TakeBack() => roadMenu.TakeBack() || Panel?.TakeBack() == true;

    private void SetChoosing(bool value)
    {
        choice.Object.Active = value;
        if (value && !knowsWay) Store.Main.Set(Known, knowsWay = true);
        canvas?.TakesFocus = value;
        roadMenu.Object.Active = hasPressed = value;
        hasClosed = false;
    }
}
