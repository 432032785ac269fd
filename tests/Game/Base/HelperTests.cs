using Orvo.Game.Base;

namespace Orvo.Tests.Game.Base;

public class HelperTests : FreshGame
{
    private class Rows : IPoolHandler<string>
    {
        public readonly List<string> Log = [];
        private int made;

        public string Preload() => $"row {++made}";
        public void GetAction(string item, Vector3 position) => Log.Add($"get {item} {position.X}");
        public void ReturnAction(string item) => Log.Add($"put {item}");
    }

    [Fact]
    public void A_pool_hands_out_the_longest_idle_and_makes_more_when_it_must()
    {
        var rows = new Rows();
        var pool = new ObjectPool<string>(rows, 2);
        Assert.Equal(["row 1", "row 2", "row 3"], [pool.Get(new Vector3(5, 0, 0)), pool.Get(), pool.Get()]);
        Assert.Equal(["put row 1", "put row 2", "get row 1 5", "get row 2 0", "get row 3 0"], rows.Log);

        pool.Return("row 2");
        pool.Return("row 2");
        pool.ReturnAll();
        pool.ReturnAll();
        Assert.Equal(["row 2", "row 1", "row 3", "row 4"], [pool.Get(), pool.Get(), pool.Get(), pool.Get()]);
    }

    [Fact]
    public void Number_texts_are_made_once()
    {
        var made = 0;
        var texts = new CacheIntString(Math.Abs, number => $"{number} M:{++made}", 0, 10, 5);
        Assert.Equal(3, made);
        Assert.Equal("5 M:2", texts[-5]);
        Assert.Equal("7 M:4", texts[7]);
        Assert.Same(texts[7], texts[7]);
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
        Assert.False(Lamp.IsLive);

        var made = Lamp.Instance;
        Assert.Equal("Lamp", made.Object.Name);
        Scenes.Load("Next");
        Assert.Same(made, Lamp.Instance);

        made.Object.Destroy();
        Assert.False(Lamp.IsLive);
        var placed = new SceneObject("placed").Add<Lamp>();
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
    public void Times_are_told_in_the_player_s_words()
    {
        LocalizationService.Instance.Localization = "English";
        Assert.Equal("1 d", new TimeSpan(1, 2, 0, 0).ToTimerText(useOnlyHour: false));
        Assert.Equal("26 h 0 min", new TimeSpan(1, 2, 0, 0).ToTimerText(useOnlyHour: true));
        Assert.Equal("0 min 59 s", TimeSpan.FromSeconds(59).ToTimerText(useOnlyHour: false));
    }

    [Fact]
    public void Dates_keep_their_moment()
    {
        var moment = new DateTime(2024, 5, 1, 10, 0, 0, 250, DateTimeKind.Utc);
        Assert.Equal(moment, DateTimeExtensions.FromUnixTimestamp(moment.ToUnixTimestamp()));
        Assert.Equal(moment, DateTimeExtensions.PhotonTimeToDateTime(moment.ToUnixTimestamp() / 1000.0));
    }

    [Theory]
    [InlineData("abcdefghijklmnopqrstuvwxy", 10, "abcdefghij\nklmnopqrs\ntuvwxy ")]
    [InlineData("hello world", 20, "hello world ")]
    [InlineData("one two three four five six seven eight", 10, "one two three \nfour five six \nseven eight \n")]
    [InlineData("<b>hi</b> there", 40, "hi there ")]
    public void Long_texts_are_wrapped(string text, int width, string lines) => Assert.Equal(lines, text.WorldWrap(width));
}
