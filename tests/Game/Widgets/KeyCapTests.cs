/*
 * Checks that the key cap for the gas takes its label from the name of the connected gamepad, and
 * that a cap already on screen changes with it.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Widgets;

public sealed class KeyCapTests : FreshGame
{
    [Theory]
    [InlineData("DualSense Wireless Controller", "R2")]
    [InlineData("Wireless Controller", "R2")]
    [InlineData("Other Wireless Controller", "RT")]
    public void Buttons_are_named_as_on_the_gamepad_in_the_players_hands(string gamepad, string gas)
    {
        var caps = KeyCaps.Of(InputManager.Game.Actions.Gas, DeviceKind.Gamepad);
        Canvas.Create("canvas").Holds(caps);
        Play(2);
        // Before a gamepad is named the cap reads RT. "Other Wireless Controller" keeps it, so
        // containing a known name is not enough.
        Assert.Equal("RT", caps.Object.GetInChildren<Label>().Single().Text);
        Devices.FeedGamepad(gamepad);
        Play(2);
        Assert.Equal(gas, caps.Object.GetInChildren<Label>().Single().Text);
    }
}
