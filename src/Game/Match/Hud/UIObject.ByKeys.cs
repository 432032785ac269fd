using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;

namespace Orvo.Game.Match.Hud;

// Keys and gamepad drive. For a moment they can walk over the buttons beside the road instead, and the car rolls on.
public sealed partial class UIObject
{
    private const string Known = "knownKeyButtons";
    private const float HalfWay = 0.5f;

    private Component keyToButtons = null!, padToButtons = null!;
    private bool knowsWay = Store.Main.GetBool(Known);
    private bool hasPressed, isGasHeld;
    /// <summary>He has closed the menu, and not moved on since.</summary>
    private bool hasClosed;
    // There while he chooses: the menu may be closed, and he is still beside the road.
    private OverRoad choice = null!;

    private bool isChoosing => choice.Object.Active;

    /// <summary>The menu or something like the emotes lies open and waits for a choice.</summary>
    private Component? OpenPanel => roadMenu.Running ? roadMenu : Panel is Component { Running: true } panel ? panel : null;

    /// <summary>Who drives presses a button beside the road by the key that stands there, and who chooses among them does, too. Then he drives on.</summary>
    public bool Hears(InputAction key)
    {
        if (key.WasPressed) return true;
        if (!isChoosing || !choice.IsUppermost || OpenPanel is not null || !WasStruck(key)) return false;
        SetChoosing(false);
        return true;
    }

    /// <summary>Its key was pressed while the buttons have all keys. The gamepad's cross goes from one to the next there.</summary>
    internal static bool WasStruck(InputAction key)
    {
        return !key.WasPressed && key.Bindings.Exists(static binding => binding.Presses > 0 && !binding.Controls.Any(IsOfCross));

        static bool IsOfCross(Enum control) => control is PadButton.Left or PadButton.Right or PadButton.Up or PadButton.Down;
    }

    private void WalkButtons()
    {
        // Both open where the offers stand.
        rightPanels.Alpha = OpenPanel is null ? 1 : 0;
        // The way there is named until the player has gone it.
        keyToButtons.Object.Active = !knowsWay && Devices.Last == DeviceKind.Keyboard;
        padToButtons.Object.Active = !knowsWay && Devices.Last == DeviceKind.Gamepad;
        // The trigger that is still held on the way here drives nobody away.
        var wasGasHeld = isGasHeld;
        isGasHeld = Devices.Axis(PadAxis.RightTrigger) > HalfWay;
        if (!isChoosing)
        {
            if (IsOnRoad && InputManager.Game.Actions.Buttons.WasPressed) SetChoosing(true);
            return;
        }
        // What has opened meanwhile has the keys for itself.
        if (!choice.IsUppermost)
        {
            SetChoosing(false);
            return;
        }
        var isDone = (OpenPanel is null or RoadMenu) && roadMenu.HearKeys() || Devices.WasPressed(PadButton.South) || Devices.WasPressed(Key.Enter) || Devices.WasPressed(Key.Space);
        var isBack = Devices.WasPressed(PadButton.East) || Devices.WasPressed(Key.Escape);
        // Beside the menu there are offers and players to choose; one step back from there he drives.
        if (isBack && roadMenu.TakeBack())
        {
            Focus.Show(menuButton);
            hasClosed = true;
            return;
        }
        // The way to the menu leads there from beside the road, too.
        var isWay = Devices.WasPressed(Key.Tab) || Devices.WasPressed(PadButton.LeftStick);
        if (isWay && OpenPanel is null)
        {
            SetChoosing(true);
            return;
        }
        // What he has just closed he doesn't want to open again: the key is meant for the car.
        hasClosed = hasClosed && Focus.Current == menuButton;
        if (hasClosed && isDone)
        {
            SetChoosing(false);
            return;
        }
        // The way there leads back too, and who wants to drive on drives on.
        var isLeft = isBack || OpenPanel is null or RoadMenu
            && (isWay || Devices.WasPressed(Key.W) || isGasHeld && !wasGasHeld);
        // What lies beside the menu was chosen in its place.
        if (isLeft || isDone && Focus.Current is { } chosen && chosen != menuButton && !chosen.Transform.IsBelow(roadMenu.Transform)) roadMenu.TakeBack();
        if (isLeft) Panel?.TakeBack();
        // Who opens something with a key goes on in it, as soon as it is laid out.
        if (hasPressed && OpenPanel is { } open) Focus.Begin(open.Transform);
        hasPressed = isDone;
        if (isLeft || isDone && OpenPanel is null) SetChoosing(false);
    }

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
