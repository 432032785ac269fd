using Orvo.Engine.Ui;
using Orvo.Game.Match.SkillsTests;

namespace Orvo.Tests.Game.Match;

public sealed class HoldButtonTests : World
{
    [Fact]
    public void It_acts_once_when_it_was_held_long_enough_and_rests_before_it_listens_again()
    {
        var bell = Bell.Make();
        Canvas.Create("Bells").Holds(bell);
        Play(1);

        bell.Down();
        PlaySeconds(0.4);
        bell.Exit();
        PlaySeconds(0.5);
        // Its ring has not run back yet.
        bell.Down();
        PlaySeconds(0.7);
        Assert.Equal(0, bell.Rung);

        bell.Down();
        PlaySeconds(2);
        Assert.Equal(1, bell.Rung);
        bell.Exit();
        PlaySeconds(1.1);
        bell.Down();
        PlaySeconds(0.6);
        Assert.Equal(2, bell.Rung);
    }

    private sealed class Bell : HoldButton
    {
        public int Rung { get; private set; }
        protected override bool CanAct => true;

        public static Bell Make() => Make<Bell>(Icon.Bell, "Bell");

        protected override void Act() => Rung++;
    }
}
