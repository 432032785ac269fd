using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Hud;

// Keys and gamepad drive. For a moment they can walk over the buttons beside the road instead, and the car rolls on.
public sealed partial class UIObject
{
    private const string Known = "knownKeyButtons";
    private const float HalfWay = 0.5f;

    private Component keyToButtons = null!, padToButtons = null!;
    private bool knowsWay = Store.Main.GetBool(Known);
    private bool isChoosing, hasPressed, isGasHeld;

    /// <summary>Something like the emotes lies open and waits for a choice.</summary>
    private bool IsPanelOpen => Panel is Component { Running: true };

    private void WalkButtons()
    {
        // The way there is named until the player has gone it.
        keyToButtons.Object.Active = !knowsWay && Devices.Last == DeviceKind.Keyboard;
        padToButtons.Object.Active = !knowsWay && Devices.Last == DeviceKind.Gamepad;
        // The trigger that is still held on the way here drives nobody away.
        var wasGasHeld = isGasHeld;
        isGasHeld = Devices.Axis(PadAxis.RightTrigger) > HalfWay;
        if (!isChoosing)
        {
            if (gameUI.Active && isDriving && InputManager.Game.Actions.Buttons.WasPressed) SetChoosing(true);
            return;
        }
        var isDone = Devices.WasPressed(PadButton.South) || Devices.WasPressed(Key.Enter) || Devices.WasPressed(Key.Space);
        // The way there leads back too, and who wants to drive on drives on.
        var isLeft = Devices.WasPressed(PadButton.East) || Devices.WasPressed(Key.Escape)
            || !IsPanelOpen && (Devices.WasPressed(Key.Tab) || Devices.WasPressed(Key.W) || Devices.WasPressed(PadButton.LeftStick) || isGasHeld && !wasGasHeld);
        if (isLeft) Panel?.TakeBack();
        // Who opens something with a key goes on in it, as soon as it is laid out.
        if (hasPressed && IsPanelOpen) Focus.Begin((Panel as Component)?.Transform);
        hasPressed = isDone;
        if (!gameUI.Active || isLeft || isDone && !IsPanelOpen) SetChoosing(false);
    }

    private void SetChoosing(bool value)
    {
        isChoosing = value;
        if (value && !knowsWay) Store.Main.Set(Known, knowsWay = true);
        // What opened meanwhile has the keys for itself.
        if (value || gameUI.Active) InputManager.Game.Actions.AreOn = !value;
        canvas?.TakesFocus = value;
        if (value) Focus.Begin();
        else Focus.Set(null);
    }
}
