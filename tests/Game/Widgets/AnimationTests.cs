/*
 * Plays animation steps and animated widgets on simulated frames and looks at them in between and
 * at the end. A step does nothing until Run subscribes to it; from then on its values, its end or
 * its error go into the log, and disposing of the subscription cancels it. The widgets are driven
 * through their own methods instead and are read back from their labels, sizes and positions.
 * Times are chosen well away from the moment something changes, so that the length of a frame does
 * not decide the result.
 */
using System.Globalization;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Animates;
using R3;

namespace Orvo.Tests.Game.Widgets;

public class AnimationTests : FreshGame
{
    /// <summary>
    /// Callbacks inside the steps write here as well as Run, so one list shows the order of both.
    /// </summary>
    private readonly List<string> log = [];

    /// <summary>
    /// The streams have to be started before a test subscribes to a step.
    /// </summary>
    public AnimationTests() => Streams.Start();

    /// <summary>
    /// Writes "unit" for each value and "end" for success. A failure arrives as a result and is
    /// written as its message, so it does not throw in the test.
    /// </summary>
    private IDisposable Run(IAnimate step) =>
        step.Animate().Subscribe(_ => log.Add("unit"), result => log.Add(result.IsSuccess ? "end" : result.Exception!.Message));

    [Fact]
    public void A_fade_ends_exactly_and_tells_it_once()
    {
        var group = new SceneObject("panel").Add<Group>();
        Run(new FadeAnimate(null, group, 0, 1, 0.15f));
        // Two thirds of the fade have passed. The range is wide so that neither the easing nor a
        // single frame matters.
        PlaySeconds(0.1);
        Assert.InRange(group.Alpha, 0.4f, 0.9f);
        Assert.Empty(log);
        PlaySeconds(0.1);
        Assert.Equal(1, group.Alpha);
        Assert.Equal(["unit", "end"], log);
    }

    [Fact]
    public void A_sequence_waits_and_a_group_plays_together()
    {
        var filler = new SceneObject("bar").Add<Image>();
        // The whole sequence gives one "unit" and one "end", however many steps are nested in it.
        // The group starts after the delay of one second and lasts as long as its slowest member,
        // about until 1.5 s.
        Run(new CompositeConsistentAnimate(
            new MakeActionAnimate(() => log.Add("action")),
            new DelayAnimate(1),
            new CompositeParallelAnimate(new MakeActionAnimate(() => log.Add("in group")), new FillerAnimate(filler, 0.2f, 0.8f, 0.5f))));
        PlaySeconds(0.9);
        Assert.Equal(["action"], log);
        PlaySeconds(0.4);
        Assert.Equal(["action", "in group"], log);
        PlaySeconds(0.5);
        Assert.Equal(["action", "in group", "unit", "end"], log);
        Assert.Equal(0.8f, filler.Amount, 3);
        // A sequence without steps is refused as soon as it is asked to animate, before anyone
        // subscribes.
        Assert.Throws<InvalidOperationException>(() => new CompositeConsistentAnimate().Animate());
    }

    [Fact]
    public void A_moved_thing_returns_to_its_place_and_one_whose_animation_is_cancelled_stops_there()
    {
        var thing = new SceneObject("thing").Transform;
        thing.LocalPosition = new Vector3(10, 0, 0);
        thing.LocalScale = new Vector3(2);
        // The constant curve holds the thing halfway for the whole run: half of the offset 25 is
        // 12.5. The position can thus be checked at any moment without regard to time.
        var move = new MoveToOriginalAnimate(thing, new Vector3(0, 25, 0), 1, Curve.Constant(0.5f), MoveToOriginalAnimate.SpaceMode.Local, false);
        Run(move);
        Run(new ScaleToOriginalAnimate(thing, 0.4f, 1, 1, null, false));
        Play();
        Assert.Equal(12.5f, thing.LocalPosition.Y);
        // The scale starts at 0.4 of its own 2, which is 0.8, and has grown only a little after
        // one frame.
        Assert.InRange(thing.LocalScale.X, 0.8f, 0.9f);
        PlaySeconds(1);
        // The curve never reaches 1, so the exact place shows that the end is set and not left to
        // the curve.
        Assert.Equal((new Vector3(10, 0, 0), new Vector3(2)), (thing.LocalPosition, thing.LocalScale));

        // The same step is run a second time, which must begin afresh from the thing's own place.
        var running = Run(move);
        PlaySeconds(0.5);
        running.Dispose();
        PlaySeconds(1);
        Assert.Equal(12.5f, thing.LocalPosition.Y);
    }

    [Fact]
    public void A_panel_that_moves_from_its_first_frame_on_ends_at_its_place()
    {
        var panel = Kit.Area(100, 100, "panel").Pin(Place.BottomLeft, 30, 40);
        Canvas.Create("canvas").Holds(panel);
        // The step is started before any frame has been played, so the panel has not been laid out
        // by one yet. It must still end at its pinned place and not at a position taken too early.
        Run(new MoveToOriginalAnimate(panel.Transform, new Vector3(0, -25, 0), 0.2f, null, MoveToOriginalAnimate.SpaceMode.Local, false));
        PlaySeconds(0.3);
        Assert.Equal(new Vector2(30, 40), panel.RectOf().Position);
    }

    [Fact]
    public void A_shake_leaves_everything_as_it_was()
    {
        var thing = new SceneObject("thing").Transform;
        thing.Angles = new Vector3(10, 20, 30);
        var start = thing.Rotation;
        Run(new Rotate2DShakerAnimate(thing, 8, 1.5f, 8, null));
        PlaySeconds(0.1);
        Assert.NotEqual(start, thing.Rotation);
        PlaySeconds(1.5);
        Assert.Equal(start, thing.Rotation);
        // Without a target the step reports a failure through the stream. Only the last entry is
        // looked at, because the first shake has written to the same log.
        Run(new Rotate2DShakerAnimate(null, 8, 1, 8, null));
        Assert.Equal("Target transform is null", log[^1]);
    }

    [Fact]
    public void Pictures_follow_each_other_once_or_for_ever()
    {
        var frames = Enumerable.Range(0, 3).Select(i => new Sprite(new Texture(1, 1)) { Name = $"{i}" }).ToArray();
        Run(new FramesAnimate(frames, frame => log.Add(frame.Name), 0.1f, loop: false));
        PlaySeconds(1);
        Assert.Equal(["0", "1", "2", "unit", "end"], log);
        log.Clear();
        // Each round passes on its "unit", but the loop itself does not finish, so there is no
        // "end" before the next "0".
        Run(new LoopedAnimateDecorator(new FramesAnimate(frames, frame => log.Add(frame.Name), 0.1f, loop: false)));
        PlaySeconds(0.45);
        Assert.Equal(["0", "1", "2", "unit", "0"], log);
    }

    [Fact]
    public void An_inverted_curve_runs_backwards_and_upside_down()
    {
        // The slopes at the two keys differ, so an inverse that forgot to swap them would be
        // noticed. At time 0 it gives 1 - 1 = 0 and at time 2 it gives 1 - 0 = 1, so it still
        // rises from 0 to 1.
        var curve = new Curve(new CurveKey(0, 0, 0, 3), new CurveKey(2, 1, 0.5f, 0));
        var inverse = curve.Inverse();
        foreach (var t in new[] { 0, 0.3f, 1, 1.7f, 2 }) Assert.Equal(1 - curve.Evaluate(2 - t), inverse.Evaluate(t), 4);
    }

    /// <summary>
    /// Upwards the digits run past 9 to 0. Downwards the column is still written from the lower
    /// digit to the higher, with the target on top. A blank or a minus has no digits in between and
    /// goes straight to its target.
    /// </summary>
    [Theory]
    [InlineData('8', '2', 1, "8 9 0 1 2")]
    [InlineData('8', '6', -1, "6 7 8")]
    [InlineData(' ', '1', 1, "  1")]
    [InlineData('-', '5', 1, "- 5")]
    public void A_digit_rolls_through_those_between(char from, char to, int direction, string rows) =>
        Assert.Equal(rows, RollingCounter.Column(from, to, direction).Replace('\n', ' '));

    [Fact]
    public void A_counter_ends_on_its_value_whatever_came_between()
    {
        var counter = RollingCounter.Make(98);
        Canvas.Create("canvas").Holds(counter);
        Play();
        counter.SetValue(102);
        PlaySeconds(0.1);
        // A rolling cell holds several rows in one text, so a line break proves that the counter
        // is on its way.
        Assert.Contains('\n', Read(counter));
        // Each cell is as high as its text, or the text would vanish as soon as the cell has left the window.
        var row = counter.Object.Get<Rect>()!.Height;
        Assert.All(counter.Object.GetInChildren<Label>(), cell => Assert.Equal(cell.Text.Split('\n').Length * row, cell.Rect.Height, 1f));
        // The new value arrives while the cells are still rolling, and it has fewer characters and
        // a sign. What is left over from 102 must not remain.
        counter.SetValue(-7);
        PlaySeconds(0.5);
        Assert.Equal("-7", Read(counter));
        // No frame is played before the next check, so the value has to be there at once.
        counter.SetValueInstant(1234);
        Assert.Equal("1234", Read(counter));

        static string Read(RollingCounter counter) => string.Concat(counter.Object.GetInChildren<Label>().Select(cell => cell.Text));
    }

    [Fact]
    public void Money_runs_through_amounts_that_lie_between_and_waiting_ends_even_when_hidden()
    {
        var text = new SceneObject("text").Add<RouletteText>();
        var label = text.Object.Get<Label>()!;
        text.SetValueForced("9 950");
        var run = text.SetValue("12 300");
        var last = 9950;
        // Read runs after each frame and raises the lower limit to what was shown, so the amount
        // may neither fall nor pass 12 300.
        for (; text.IsPlaying; last = Read()) Play();
        Assert.Equal((true, "12 300"), (run.IsCompleted, label.Text));

        var cut = text.SetValue("999");
        Play(3);
        // A hidden text plays no further. It must jump to its value and complete the task, or
        // whoever awaits it would wait for ever.
        text.Object.Active = false;
        Assert.Equal((true, "999"), (cut.IsCompleted, label.Text));

        int Read()
        {
            // Tags are removed before the digits are collected, since a digit inside a tag would
            // count as part of the amount.
            var shown = int.Parse(new string([.. System.Text.RegularExpressions.Regex.Replace(label.Text, "<.*?>", "").Where(char.IsAsciiDigit)]), CultureInfo.InvariantCulture);
            Assert.InRange(shown, last, 12300);
            return shown;
        }
    }

    [Fact]
    public void A_shake_of_three_parts_lasts_as_long_as_told()
    {
        var thing = new SceneObject("gift").Add<Rect>();
        var shake = new ShakeAnimation { Graphics = thing };
        // It lasts two seconds: to one side, to the other, and back.
        shake.Play();
        PlaySeconds(0.5);
        // The first half second goes to 10 degrees, the next whole second to the other side, where
        // -10 reads as 350, and the last half second goes back.
        Assert.Equal(10, thing.Transform.LocalAngles.Z, 1f);
        PlaySeconds(1);
        Assert.Equal(350, thing.Transform.LocalAngles.Z, 1f);
        PlaySeconds(0.6);
        // The angle may end just below 360, so its distance from 0 is compared and not the number
        // itself.
        Assert.Equal(0, Maths.DeltaAngle(0, thing.Transform.LocalAngles.Z), 2);
        shake.Play();
        PlaySeconds(0.3);
        shake.Kill();
        Assert.Equal(0, thing.Transform.LocalAngles.Z);
    }

    /// <summary>
    /// A career with plain sums in place of the game's own. It starts 200 short of the next level,
    /// so a bonus of 150 stays within it and one of 300 passes it.
    /// </summary>
    private sealed class Career : ICareer
    {
        public int Level { get; set; } = 5;
        public int Experience { get; set; } = 800;
        public int ExperienceOfLevel => 1000;
        public long TotalExperience { get; set; } = 4800;
        public long TotalOfNextLevel => 5000 + (Level - 5) * 1000;

        /// <summary>
        /// Raises the level by one at most in a call, which is enough for a bonus below 1000. With
        /// 300, 800 becomes 1100, which leaves level 6 and 100.
        /// </summary>
        public void AccrualOfBonuses(float value)
        {
            Experience += (int)value;
            TotalExperience += (int)value;
            if (Experience < ExperienceOfLevel) return;
            Experience -= ExperienceOfLevel;
            Level++;
        }
    }

    [Fact]
    public void What_a_player_gains_comes_in_at_its_place_though_the_last_gain_was_still_flying()
    {
        var (row, gain) = (Kit.Area().Pin(Place.TopLeft, 40, 40), AnimationBonus.Make());
        Canvas.Create("canvas").Holds(row, gain);
        Play();
        gain.StartAnimationBonus("+10", Color.White, row);
        PlaySeconds(0.8);
        // The place at this moment is the measure for the second gain. The next check makes sure
        // the text has really left it, or the last one would prove nothing.
        var place = gain.Transform.Position;
        PlaySeconds(0.9);
        Assert.NotEqual(place, gain.Transform.Position);
        gain.StartAnimationBonus("+20", Color.White, row);
        Play();
        Assert.Equal(place, gain.Transform.Position);
    }

    [Theory]
    [InlineData(150, 5, 950, "4 950", "5 000")]
    [InlineData(300, 6, 100, "5 100", "6 000")]
    public void A_bonus_fills_the_career_once(int bonus, int level, int experience, string total, string goal)
    {
        var career = new Career();
        Current<ICareer>.It = career;
        var canvas = Canvas.Create("canvas");
        // The bar begins at 0.8 of its full width, matching the 800 of 1000 the career starts
        // with.
        var (spot, bar, text) = (Kit.Area(), Kit.Area(AnimationBonusFinish.FullBar * 0.8f, 10), Kit.Text());
        var flying = AnimationBonusFinish.Make(spot);
        canvas.Holds(spot, bar, text, flying);
        Play();
        flying.StartAnimationBonus(canvas.Transform, "+XP", Color.White, spot, bonus, bar, text);
        PlaySeconds(6);
        // The bonus must reach the career exactly once; a second time would give 1100 and another
        // level in the first case.
        Assert.Equal((level, experience), (career.Level, career.Experience));
        Assert.Equal(AnimationBonusFinish.FullBar * experience / 1000f, bar.Width, 1f);
        Assert.Equal($"{total} / {goal}", text.Read);
        Assert.True(flying.IsDestroyed);
    }
}
