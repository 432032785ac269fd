/*
 * Holds down a button by pointer, key and gamepad and counts how often it acts. Bell is the button
 * under test: it may act at any time and merely counts, so the timing of HoldButton alone decides
 * the number.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.SkillsTests;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Match;

public sealed class HoldButtonTests : FreshGame
{
    [Fact]
    public void A_hold_button_acts_once_when_held_long_enough_and_rests_before_it_listens_again()
    {
        var bell = Bell.Make();
        Canvas.Create("Bells").Holds(bell);
        Play(1);

        // It acts after half a second, and rests for one.
        // Several taps do not add up to one long press.
        for (var tap = 0; tap < 3; tap++)
        {
            bell.Down();
            PlaySeconds(0.4);
            bell.Exit();
            PlaySeconds(0.1);
        }
        // The taps make 1.2 seconds together, more than the half second needed, so each release
        // must have set the count back to zero.
        Assert.Equal(0, bell.Rung);
        bell.Down();
        // Held far beyond the half second, it still rings once; a new press is needed for more.
        PlaySeconds(2);
        Assert.Equal(1, bell.Rung);

        bell.Exit();
        PlaySeconds(0.1);
        bell.Down();
        // The press is long enough, but it ends 0.8 seconds after the first release, within the
        // rest of one second.
        PlaySeconds(0.7);
        bell.Exit();
        Assert.Equal(1, bell.Rung);
        PlaySeconds(0.4);
        // 1.2 seconds have passed since the first release, so the rest is over and this press
        // counts.
        bell.Down();
        PlaySeconds(0.6);
        Assert.Equal(2, bell.Rung);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_key_of_a_hold_button_is_held_as_long_and_shown_on_it(bool byGamepad)
    {
        if (byGamepad) Devices.FeedGamepad("Gamepad");
        var bell = Bell.Make();
        Canvas.Create("Bells").Holds(bell);
        Feed(true);
        PlaySeconds(0.4);
        Assert.Equal(0, bell.Rung);
        PlaySeconds(0.3);
        Feed(false);
        // The key was down for 0.7 seconds. The wait shows that nothing rings after the release.
        PlaySeconds(1.2);
        Assert.Equal(1, bell.Rung);
        Assert.Equal(byGamepad ? KeyCaps.CrossRight : "0", bell.Object.GetInChildren<Label>().Last().Text);

        void Feed(bool down)
        {
            if (byGamepad) Devices.Feed(PadButton.Right, down);
            else Devices.Feed(Key.D0, down);
            Play(1);
        }
    }

    private sealed class Bell : HoldButton
    {
        public int Rung { get; private set; }
        protected override bool CanAct => true;
        protected override InputAction Key => InputManager.Game.Actions.Respawn;

        public static Bell Make() => Make<Bell>(Icon.Bell, "Bell");

        protected override void Act() => Rung++;
    }
}
