using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>While somebody types, the control beside his text takes no focus, so that his keys only write. With a gamepad it always takes it.</summary>
internal sealed class NoFocusWhileTyping : Component
{
    private Control control = null!;

    protected override void OnWake()
    {
        control = Object.Get<Control>()!;
        OnFrame();
    }

    protected override void OnFrame() => control.TakesFocus = Devices.Last == DeviceKind.Gamepad || !Focus.IsTyping;
}
