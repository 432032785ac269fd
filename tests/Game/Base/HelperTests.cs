/*
 * Pins down small helpers: the cache of number texts, the component with one shared instance, and
 * the wording of counts, times and dates. Each test prepares its own state, such as the language
 * before times are written, because the expected texts are English.
 */
using Orvo.Game.Base;

namespace Orvo.Tests.Game.Base;

public class HelperTests : FreshGame
{
    [Fact]
    public void Number_texts_are_made_once()
    {
        var made = 0;
        // Ready from the beginning are the texts for 0, 5 and 10.
        var texts = new CacheIntString(Math.Abs, number => $"{number} M:{++made}", 0, 10, 5);
        // The texts for 0, 5 and 10 take the numbers 1 to 3 from the counter, so the next one
        // made, for 7, must carry 4.
        Assert.Equal(3, made);
        // Math.Abs turns the index -5 into 5 before the lookup, which finds the second text.
        Assert.Equal("5 M:2", texts[-5]);
        Assert.Equal("7 M:4", texts[7]);
        Assert.Same(texts[7], texts[7]);
        // A range that starts at 10 and ends at 0 is refused.
        Assert.Throws<ArgumentException>(() => new CacheIntString(n => n, n => "", 10, 0, 1));
    }

    private class Lamp : MonoSingleton<Lamp>;

    [Fact]
    public void The_one_lamp_is_found_or_made_and_outlives_the_scene()
    {
        Scenes.Register("Next", () => { });
        var hidden = new SceneObject("hidden");
        hidden.Active = false;
        hidden.Add<Lamp>();
        // A component on an inactive object does not count as live, so Instance makes a new object
        // and names it after the type.
        Assert.False(Lamp.IsLive);

        var made = Lamp.Instance;
        Assert.Equal("Lamp", made.Object.Name);
        Scenes.Load("Next");
        Assert.Same(made, Lamp.Instance);

        made.Object.Destroy();
        Assert.False(Lamp.IsLive);
        var placed = new SceneObject("placed").Add<Lamp>();
        // Destroying the newcomer must not take the place of the one that was there first.
        new SceneObject("second").Add<Lamp>().Object.Destroy();
        Assert.Same(placed, Lamp.Instance);
    }

    [Theory]
    [InlineData(999, "999", "999")]
    [InlineData(1000, "1 000", "1 000")]
    [InlineData(99999, "99 999", "99 999")]
    [InlineData(100000, "100 000", "100K")]
    [InlineData(1234567890, "1 234 567 890", "1 234 567K")]
    public void Counts_are_grouped(long number, string full, string brief)
    {
        Assert.Equal(full, NumberFormatter.NiceNumber(number));
        Assert.Equal(brief, NumberFormatter.NiceNumberShort(number));
    }

    [Fact]
    public void Times_are_told_in_one_or_two_units()
    {
        LocalizationService.Instance.Localization = "English";
        Assert.Equal("1 d", new TimeSpan(1, 2, 0, 0).ToTimerText(useOnlyHour: false));
        Assert.Equal("1 d", TimeSpan.FromHours(47).ToTimerText(useOnlyHour: false));
        // Days are not simply rounded: 47 hours read as 1 day, yet one second short of 30 days
        // reads as 30.
        Assert.Equal("30 d", (TimeSpan.FromDays(30) - TimeSpan.FromSeconds(1)).ToTimerText(useOnlyHour: false));
        Assert.Equal("26 h 0 min", new TimeSpan(1, 2, 0, 0).ToTimerText(useOnlyHour: true));
        Assert.Equal("0 min 59 s", TimeSpan.FromSeconds(59).ToTimerText(useOnlyHour: false));
    }

    [Fact]
    public void Dates_keep_their_moment()
    {
        var moment = new DateTime(2024, 5, 1, 10, 0, 0, 250, DateTimeKind.Utc);
        // Dividing by 1000.0 rather than 1000 gives seconds with a fraction, which carries the 250
        // milliseconds through.
        Assert.Equal(moment, DateTimeExtensions.PhotonTimeToDateTime(moment.ToUnixTimestamp() / 1000.0));
    }
}
