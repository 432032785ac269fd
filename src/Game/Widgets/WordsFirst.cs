using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>While somebody writes at a keyboard, his keys stay with his words, and the control beside it waits.</summary>
internal sealed class WordsFirst : Component
{
    private Control control = null!;

    protected override void OnWake()
    {
        control = Object.Get<Control>()!;
        OnFrame();
    }

    protected override void OnFrame() => control.TakesFocus = Devices.Last == DeviceKind.Gamepad || !Focus.IsTyping;
}
