using Orvo.Engine.Input;

namespace Orvo.Game.Widgets;

/// <summary>Shows one hint for gamepads and another for everything else, as the player changes from one to the other.</summary>
public class GamepadButton : Component
{
    // Whether the gamepad's hint is the one in sight; unknown before the first look.
    private bool? _isShown;

    public SceneObject? Default { get; set; }
    public SceneObject? Gamepad { get; set; }

    /// <summary>Inside the gamepad's hint, one for each kind of gamepad. None of the game's own hints sets these two.</summary>
    public SceneObject? DualShockSign { get; set; }
    public SceneObject? XControllerSign { get; set; }

    protected override void OnEnabled() => _isShown = null;

    protected override void OnFrame()
    {
        var isGamepad = Devices.Last == DeviceKind.Gamepad;
        if (_isShown == isGamepad) return;
        _isShown = isGamepad;
        Gamepad?.Active = isGamepad;
        Default?.Active = !isGamepad;
        if (isGamepad) ShowDualShockInfo(GamepadKind.IsDualShock);
    }

    public void ShowDualShockInfo(bool isDualShock)
    {
        if (DualShockSign is not null) DualShockSign.Active = isDualShock;
        if (XControllerSign is not null) XControllerSign.Active = !isDualShock;
    }
}
