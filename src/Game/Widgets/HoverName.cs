using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>Names a button that has only a sign, when the mouse rests on it.</summary>
public sealed class HoverName : Component
{
    private const float Patience = 0.35f;
    private const float Gap = 8;

    private Control button = null!;
    private Component plate = null!;
    private float rested;

    internal string Text { get; set; } = "";

    protected override void OnWake()
    {
        button = Object.Get<Control>()!;
        button.Holds(plate = Row(0, (16, 8), name: "Name").On(Theme.Ink.WithAlpha(0.92f), Theme.CardRadius)
            .Holds(Kit.Text(size: Theme.Small).Says(Text)).Hidden());
        // Below the button and not beyond its right end: such buttons stand at the right end of the window.
        var rect = plate.RectOf();
        (rect.Free, rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.Position) = (true, new(1, 0), new(1, 0), Vector2.One, new(0, -Gap));
    }

    protected override void OnFrame()
    {
        rested = button.IsHovered && Devices.Last == DeviceKind.Mouse && !Devices.IsHeld(MouseButton.Left) ? rested + Clock.RealFrameTime : 0;
        var isShown = rested > Patience;
        if (isShown != plate.Object.Active) plate.Object.Active = isShown;
    }

    protected override void OnDisabled()
    {
        rested = 0;
        plate.Object.Active = false;
    }
}

public static class HoverNames
{
    /// <param name="key">The text that names the button.</param>
    public static Button Tells(this Button button, string key) => button.And<Button, HoverName>(name => name.Text = key);
}
