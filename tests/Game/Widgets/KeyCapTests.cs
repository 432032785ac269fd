using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Widgets;

public sealed class KeyCapTests : FreshGame
{
    [Fact]
    public void Buttons_are_named_as_on_the_gamepad_in_the_players_hands()
    {
        var caps = KeyCaps.Of(InputManager.Game.Actions.Gas, DeviceKind.Gamepad);
        Canvas.Create("canvas").Holds(caps);
        Play(2);
        Assert.Equal("RT", caps.Object.GetInChildren<Label>().Single().Text);
        Devices.FeedGamepad("DualSense Wireless Controller");
        Play(2);
        Assert.Equal("R2", caps.Object.GetInChildren<Label>().Single().Text);
    }
}
