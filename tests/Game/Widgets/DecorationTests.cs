/*
 * Checks decorations that move or fade by themselves, and rewards whose text flies to a counter.
 * Most are put on a scene object, played for a while and compared with the value expected at that
 * time; several are then switched off, to see what they restore and what they leave. Where a value
 * moves with each frame, the tolerance is a little more than one frame's step.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Widgets.Animates;
using R3;

namespace Orvo.Tests.Game.Widgets;

public class DecorationTests : FreshGame
{
    /// <summary>
    /// The streams must run before a test adds a decoration or starts a reward.
    /// </summary>
    public DecorationTests() => Streams.Start();

    [Fact]
    public void A_jittering_thing_stays_near_its_place_and_returns_to_it()
    {
        var thing = new SceneObject("thing").Add<SharpPosition>();
        thing.Transform.Position = new Vector3(100, 50, 0);
        var places = new HashSet<Vector3>();
        for (var i = 0; i < 50; i++)
        {
            Play();
            places.Add(thing.Transform.Position);
        }
        // It takes another place fifteen times a second.
        Assert.InRange(places.Count, 10, 17);
        // Each axis may stray by 15 at most, so the farthest corner is 15 times the root of 2
        // away.
        Assert.All(places, place => Assert.InRange((place - new Vector3(100, 50, 0)).Length(), 0, 15 * MathF.Sqrt(2)));
        // Switching it off must put the thing back at once, as no frame follows before the check.
        thing.Object.Active = false;
        Assert.Equal(new Vector3(100, 50, 0), thing.Transform.Position);
    }

    [Fact]
    public void A_light_that_is_switched_off_keeps_its_brightness_and_a_streak_returns_to_its_start()
    {
        var canvas = Canvas.Create("canvas");
        var panel = Kit.Area(400, 50);
        var (glow, streak) = (Kit.Shape(Color.White), Kit.Shape(Color.White).Size(100, 50));
        canvas.Holds(panel.Holds(glow, streak));
        // The parts are assigned in the callback, before the first frame plays the animation.
        var light = glow.Object.Add<LightAnimationAsset>(made => (made.Animation.Light, made.Animation.Ease) = (glow, Orvo.Engine.Animation.Ease.Linear));
        var running = streak.Object.Add<RunningLightAnimationAsset>(made =>
            (made.Animation.Light, made.Animation.Panel, made.Animation.FlashCurve) = (streak, panel.RectOf(), Curve.Linear(0, 0, 1, 1)));
        PlaySeconds(0.5);
        Assert.Equal(0.25f, glow.Color.A, 1.5f / 50);
        // The streak is 100 wide and crosses from -100 to 400, so halfway it stands at -100 + 250
        // = 150. One frame moves it by about 10.
        Assert.Equal(150, streak.Rect.Position.X, 12f);
        Assert.Equal(0.5f, streak.Color.A, 1.5f / 50);
        // The two behave differently when switched off: the light stays as bright as it was, while
        // the streak goes back to -100, just outside the left edge of the panel.
        light.Enabled = running.Enabled = false;
        PlaySeconds(0.5);
        Assert.Equal(0.25f, glow.Color.A, 1.5f / 50);
        Assert.Equal(-100, streak.Rect.Position.X);
    }

    [Fact]
    public void A_wave_grows_fades_and_tells_its_end()
    {
        var wave = new SceneObject("wave").Add<SkillWaveAnimation>();
        var ended = 0;
        wave.Play(isOneTime: true, () => ended++);
        PlaySeconds(0.6);
        Assert.InRange(wave.Transform.LocalScale.X, 1.3f, 1.5f);
        Assert.True(wave.IsPlaying);
        PlaySeconds(0.2);
        // A single wave calls back once and also restores its scale, so the object can be played
        // again.
        Assert.Equal((1, false, Vector3.One), (ended, wave.IsPlaying, wave.Transform.LocalScale));
        wave.Play(isOneTime: false);
        PlaySeconds(2);
        Assert.True(wave.IsPlaying);
        // Hiding the object ends the repeating wave. The callback of the first wave must not be
        // called again by that, so the count stays at 1.
        wave.Object.Active = false;
        Assert.Equal((1, false), (ended, wave.IsPlaying));
    }

    [Fact]
    public void Texts_without_room_move_by_themselves()
    {
        var canvas = Canvas.Create("canvas");
        // There is room for 330 units, and nothing moves for a single one more.
        var (text, shortText) = (Kit.Area(500, 30), Kit.Area(331, 30));
        canvas.Holds(text, shortText);
        text.Object.Add<TextMover>();
        shortText.Object.Add<TextMover>();
        PlaySeconds(8.5);
        // A text of 500 has to move by 330 - 500 = -170 before its end can be seen.
        Assert.Equal(-170, text.RectOf().Position.X, 1f);
        PlaySeconds(4.2);
        Assert.Equal((0, 0), (text.RectOf().Position.X, shortText.RectOf().Position.X));
    }

    [Fact]
    public void A_reward_counts_on_from_the_last_one()
    {
        var canvas = Canvas.Create("canvas");
        var (near, far, counter) = (Kit.Area(), Kit.Area(), Kit.Text());
        var reward = AnimationResultFinish.Make();
        canvas.Holds(near, far, counter, reward);
        Play();
        // The same object is started twice. The points are the new total and not an addition, so
        // the second run ends on 120 and not on 170.
        foreach (var points in new[] { 50, 120 })
        {
            reward.StartAnimationResultFinish(canvas.Transform, "+50", Color.White, far, near, points, counter);
            PlaySeconds(1);
            // After one second the text is still flying, so the counter must keep what it had:
            // nothing at first, then the 50.
            Assert.Equal(points == 50 ? "" : "50", counter.Text);
            PlaySeconds(2);
            Assert.Equal($"{points}", counter.Text);
        }
    }

    [Fact]
    public void A_text_that_has_arrived_is_shown_once_however_low_the_frame_rate()
    {
        var canvas = Canvas.Create("canvas");
        var (near, far, counter) = (Kit.Area(), Kit.Area(), Kit.Text());
        var reward = AnimationResultFinish.Make();
        // The target is moved 400 aside, so that a text left at the start and one at the target
        // would have different positions.
        canvas.Holds(near.Pin(Place.Middle, 400), far, counter, reward);
        Play();
        reward.StartAnimationResultFinish(canvas.Transform, "+57 XP", Color.White, far, near, 57, counter);
        Play(frames: 4, seconds: 0.2);
        // Labels with this text may share a place, but a second place would mean that the text is
        // seen twice.
        Assert.Single(reward.Object.GetInChildren<Label>().Where(static text => text.Text == "+57 XP").Select(static text => (int)text.Transform.Position.X).Distinct());
    }
}
