using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Hud;

// Keys and gamepad drive. For a moment they can walk over the buttons beside the road instead, and the car rolls on.
public sealed partial class UIObject
{
    private bool isChoosing;

    /// <summary>Something like the emotes lies open and waits for a choice.</summary>
    private bool IsPanelOpen => Panel is Component { Running: true };

    private void WalkButtons()
    {
        if (!isChoosing)
        {
            if (gameUI.Active && isDriving && InputManager.Game.Actions.Buttons.WasPressed) SetChoosing(true);
            return;
        }
        var isDone = Devices.WasPressed(PadButton.South) || Devices.WasPressed(Key.Enter) || Devices.WasPressed(Key.Space);
        var isLeft = Devices.WasPressed(PadButton.East) || Devices.WasPressed(Key.Escape);
        if (isLeft) Panel?.TakeBack();
        if (!gameUI.Active || isLeft || isDone && !IsPanelOpen) SetChoosing(false);
    }

    private void SetChoosing(bool value)
    {
        isChoosing = value;
        // What opened meanwhile has the keys for itself.
        if (value || gameUI.Active) InputManager.Game.Actions.AreOn = !value;
        canvas?.TakesFocus = value;
        if (value) Focus.Begin();
        else Focus.Set(null);
    }
}
