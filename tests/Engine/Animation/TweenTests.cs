/*
 * Lets tweens and sequences change one number in game time and checks its value, and the order in
 * which the callbacks write into a diary.
 */
using Orvo.Engine.Animation;

namespace Orvo.Tests.Engine.Animation;

public sealed class TweenTests : FreshGame
{
    private readonly List<string> diary = [];
    private float value;

    /// <summary>
    /// The start value is read through the first delegate when the tween begins, not when it is
    /// made.
    /// </summary>
    private Tween To(float goal, float seconds, IMortal? owner = null) => Tween.To(() => value, v => value = v, goal, seconds, owner);

    [Fact]
    public void A_tween_waits_runs_and_reports_its_end_once()
    {
        To(10, 0.5f).After(0.2f).Then(() => diary.Add("done")).Finally(() => diary.Add("over"));
        PlaySeconds(0.1);
        value = 5;
        // After 0.46 s in all the tween has run for 0.26 of its 0.5 s: 5 + 5 × 0.52 = 7.6.
        PlaySeconds(0.36);
        // It has begun at 5 after 0.2 s, and is half way by now.
        Assert.InRange(value, 7.4f, 7.8f);
        Assert.Empty(diary);
        PlaySeconds(1);
        Assert.Equal(10, value);
        Assert.Equal(["done", "over"], diary);
    }

    /// <summary>
    /// Stopping skips Then but still calls Finally. A tween whose owner is destroyed no longer
    /// touches the value.
    /// </summary>
    [Fact]
    public void A_stopped_tween_leaves_its_value_and_a_tween_ends_with_its_owner()
    {
        var owner = new SceneObject("Panel");
        To(10, 1, owner).Then(() => diary.Add("wrong")).Finally(() => diary.Add("over"));
        PlaySeconds(0.5);
        Tween.StopAll(owner);
        var stood = value;
        PlaySeconds(0.5);
        Assert.Equal(stood, value);
        Assert.Equal(["over"], diary);

        To(0, 1, owner);
        owner.Destroy();
        PlaySeconds(0.5);
        Assert.Equal(stood, value);
        Assert.Equal(["over"], diary);
    }

    [Fact]
    public void A_sequence_plays_its_parts_in_order_as_often_as_asked()
    {
        // "b" joins "a" and is shorter, so it ends first. A round takes 0.2 + 0.1 + 0.2 = 0.5 s,
        // and Repeat(2) means two rounds in all. After 0.24 s the first pause is on, with the
        // value at 1.
        new Sequence().Append(To(1, 0.2f).Then(() => diary.Add("a"))).Join(Tween.Run(0.1f, _ => { }).Then(() => diary.Add("b")))
            .Pause(0.1f).Call(() => diary.Add("c")).Append(To(0, 0.2f)).Repeat(2).Then(() => diary.Add("end"));
        PlaySeconds(0.24);
        Assert.Equal(1, value);
        Assert.Equal(["b", "a"], diary);
        PlaySeconds(1);
        Assert.Equal(["b", "a", "c", "b", "a", "c", "end"], diary);
        Assert.Equal(0, value);
    }

    [Fact]
    public void Every_ease_starts_at_nothing_and_ends_at_its_goal()
    {
        // Reflection finds the public static methods that return a float, so a new ease is tested
        // without being listed here; it must take a single float.
        var eases = typeof(Ease).GetMethods().Where(method => method.ReturnType == typeof(float) && method.IsStatic).ToArray();
        Assert.NotEmpty(eases);
        Assert.All(eases, ease =>
        {
            Assert.Equal(0, (float)ease.Invoke(null, [0f])!, 2);
            Assert.Equal(1, (float)ease.Invoke(null, [1f])!, 2);
        });
    }
}
