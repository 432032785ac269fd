using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>Lets a gamepad reach the control beside it. Who has a keyboard writes, and his keys stay with his words.</summary>
internal sealed class PadFocus : Component
{
    private Control control = null!;

    protected override void OnWake()
    {
        control = Object.Get<Control>()!;
        OnFrame();
    }

    protected override void OnFrame() => control.TakesFocus = Devices.Last == DeviceKind.Gamepad;
}
