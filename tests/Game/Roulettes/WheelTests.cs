using Orvo.Contract;
using Orvo.Game.Roulettes;

namespace Orvo.Tests.Game.Roulettes;

/// <summary>How a wheel of prizes turns and comes to rest, spun by a button or by hand, and what each spin costs.</summary>
public sealed class WheelTests
{
    [Theory]
    // Speed in turns a second, seconds until the answer comes, and the place where it has to stand.
    [InlineData(1.3f, 0.05, 0.75f)]
    [InlineData(3.1f, 0.4, 0)]
    [InlineData(-2.2f, 1.5, 0.125f)]
    [InlineData(2, 10, 0.6f)]
    public void It_turns_until_it_knows_where_to_stop_and_slows_down_to_exactly_there(float speed, double answer, float target)
    {
        const float Step = 1 / 60f;
        var (wheel, ends, time, last) = (new ArcSpinner(), 0, 0.0, MathF.Abs(speed));
        wheel.SpinCompleted += () => ends++;
        wheel.StartSpin(speed, duration: 1.2f);
        Assert.False(wheel.FinishImmediately());
        while (wheel.IsSpinning && time < 30)
        {
            if (time < answer) Assert.True(MathF.Abs(wheel.CurrentSpeed) > 0.5f);
            else wheel.SetTargetValue(target);
            var before = wheel.Value;
            wheel.Step(Step);
            Assert.True((wheel.Value - before) * speed >= 0);
            // Once let go it never speeds up, except to the pace that keeps it turning.
            Assert.InRange(MathF.Abs(wheel.CurrentSpeed), 0, MathF.Max(last, 1.1f) + 0.001f);
            (last, time) = (MathF.Abs(wheel.CurrentSpeed), time + Step);
        }
        Assert.Equal((1, 0), (ends, wheel.CurrentSpeed));
        Assert.InRange(time - answer, 3, 9);
        Assert.Equal(0, Maths.DeltaAngle(wheel.Value * 360, target * 360), 1f);
    }

    [Fact]
    public void Without_a_prize_it_runs_down_and_reports_no_end()
    {
        var (wheel, ends) = (new ArcSpinner(), 0);
        wheel.SpinCompleted += () => ends++;
        wheel.StartSpin(2, duration: 1);
        wheel.StopSpin();
        for (var i = 0; i < 600; i++) wheel.Step(1 / 60f);
        Assert.Equal((0, 0, false), (ends, wheel.CurrentSpeed, wheel.IsSpinning));
        // A hand can lead it again.
        var before = wheel.Value;
        wheel.Lead(-0.25f, 0.1f);
        Assert.Equal(before - 0.25f, wheel.Value, 4);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(8)]
    [InlineData(4)]
    public void A_hand_throws_it_however_slowly_the_computer_draws_and_holds_it_when_it_rests(int framesPerSecond)
    {
        var (wheel, frame) = (new ArcSpinner(), 1f / framesPerSecond);
        for (var time = 0f; time < 0.5f; time += frame)
        {
            wheel.Lead(0.6f * frame, frame);
            wheel.Step(frame);
        }
        Assert.InRange(wheel.CurrentSpeed, 0.5f, 0.61f);
        for (var time = 0f; time < 0.5f; time += frame) wheel.Step(frame);
        Assert.InRange(wheel.CurrentSpeed, 0, 0.1f);
    }

    /// <summary>The computer hangs while the hand lets go: it moved for a part of that frame only.</summary>
    [Theory]
    [InlineData(0.6f)]
    [InlineData(-0.6f)]
    public void A_long_last_frame_makes_no_throw_slower(float speed)
    {
        const float Frame = 1 / 60f;
        var wheel = new ArcSpinner();
        for (var i = 0; i < 20; i++)
        {
            wheel.Lead(speed * Frame, Frame);
            wheel.Step(Frame);
        }
        wheel.Lead(speed * Frame, 0.15f);
        wheel.LetGo();
        Assert.InRange(wheel.CurrentSpeed / speed, 0.9f, 1.01f);
    }

    [Theory]
    [InlineData(0, 100)]
    [InlineData(1, 200)]
    [InlineData(2, 200)]
    [InlineData(3, null)]
    public void Each_spin_has_its_price_and_the_last_one_goes_on(int won, int? price) =>
        Assert.Equal(price, new RouletteConfig { slots = [new(), new(), new()], prices = [100, 200] }.PriceAfter(won));
}
