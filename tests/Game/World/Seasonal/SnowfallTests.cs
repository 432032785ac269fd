using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.World.Seasonal;
using Orvo.Online.Rooms;
using Snowfall = Orvo.Game.World.Seasonal.SnowFallEventActivity.Snowfall;

namespace Orvo.Tests.Game.World.Seasonal;

/// <summary>Presents from the sky, among players of a real room.</summary>
public sealed class SnowfallTests : RoomOfMany
{
    private static readonly SnowFallBaseConfig Quick = new() { SkySpawnOffset = 20, FromSkyMoveSpeed = 40, ToSkyMoveSpeed = 40 };

    [Fact]
    public void All_see_the_same_presents_and_one_that_is_taken_is_gone_everywhere_and_paid_once()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        var (here, there) = (Snow(ann), Snow(bob));
        // One player may be a drop ahead for a moment.
        Until(() => there.Kind == Snowfall.Presents && there.Gifts.Count >= 4 && here.Gifts.Keys.Order().SequenceEqual(there.Gifts.Keys.Order()));
        var point = here.Gifts.Keys.First();
        Until(() => new[] { here, there }.All(snow => ((SnowFallGift)snow.Gifts[point]).Height == 0));

        var before = Earned();
        here.Gifts[point].CollectBy(null!);
        there.Gifts[point].CollectBy(null!);
        Until(() => !here.Gifts.ContainsKey(point) && !there.Gifts.ContainsKey(point));
        PlaySeconds(0.3);
        Assert.Equal(before + here.Config.GiftCollectReward, Earned());

        static int Earned() => Earnings.Now.EventPoints.Underway + Earnings.Now.EventPoints.Next;
    }

    [Fact]
    public void The_snowfall_goes_on_without_the_player_who_began_it_and_a_latecomer_sees_every_present()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        var (first, second) = (Snow(ann), Snow(bob));
        Until(() => second.Gifts.Count > 0);
        first.Object.Destroy();
        Leave(ann);
        var left = second.Gifts.Count;
        Until(() => second.Gifts.Count > left);

        var third = Snow(Enter("cid"));
        // One player may be a drop ahead for a moment.
        Until(() => third.Gifts.Count > 0 && third.Gifts.Keys.Order().SequenceEqual(second.Gifts.Keys.Order()));
        Assert.Equal(Snowfall.Presents, third.Kind);

        Until(() => third.Kind == Snowfall.None);
        Until(() => second.Gifts.Count == 0 && third.Gifts.Count == 0);
        Until(() => third.Kind == Snowfall.Presents && third.Gifts.Count > 0);
    }

    [Fact]
    public void Santa_drives_the_same_way_for_all_ever_faster_and_leaves_by_a_gate()
    {
        var config = new SantaArrivalEventActivityConfig();
        // A cross with four dead ends.
        CurvePath[] ways = [.. new Vector3[] { new(60, 0, 0), new(-60, 0, 0), new(0, 0, 60), new(0, 0, -60) }.Select(static end => new CurvePath { curvePoints = [Vector3.Zero, end / 2, end] })];
        Vector3[] gates = [new(70, 10, 0), new(-70, 10, 0)];
        for (var number = 0; number < 20; number++)
        {
            var (one, other) = (new SantaRide(ways, gates, config, number), new SantaRide(ways, gates, config, number));
            Assert.Contains(one.PlaceAt(0), gates);
            var moved = 0f;
            for (var second = 0f; second < one.Seconds; second += 0.5f)
            {
                var (from, to) = (one.PlaceAt(one.MetresAfter(second)), one.PlaceAt(one.MetresAfter(second + 0.5f)));
                Assert.Equal(from, other.PlaceAt(other.MetresAfter(second)));
                moved = Vector3.Distance(from, to) * 2;
                Assert.InRange(moved, 0, config.SpeedRange.To + 0.01f);
                // Until the end he keeps to the roads.
                if (second is > 6 and < 45) Assert.True(MathF.Min(MathF.Abs(from.X), MathF.Abs(from.Z)) < 0.01f && from.Length() < 61, $"He is at {from}.");
            }
            Assert.Equal(config.SpeedRange.To, moved, 0.1f);
            Assert.True(one.Seconds > config.Duration);
        }
        var ride = new SantaRide(ways, gates, config, 1);
        // The circle behind the sleigh becomes narrower, down to 5 m, each time that Santa becomes faster.
        Assert.Equal([10, 9.5f, 5, 5], new[] { 1f, 6, 51, 90 }.Select(ride.DiameterAfter));
        Assert.Equal((15, 15 + 3.9f), (ride.MetresAfter(5), ride.MetresAfter(6)));
    }

    [Fact]
    public void The_banner_counts_the_last_seconds_tells_of_the_start_and_the_end_and_is_gone_in_between()
    {
        var panel = SnowFallPanelView.Make(UIObject.Create());
        var banner = panel.Transform.Children.First().Object;
        panel.UpdateRemain(16, isStarted: false);
        Assert.False(banner.Active);
        panel.UpdateRemain(15, isStarted: false);
        Assert.True(banner.Active);
        Assert.Contains("0:15", Texts());
        panel.UpdateRemain(1, isStarted: false);
        Assert.Contains("0:01", Texts());

        panel.OnActivityStarted();
        panel.OnActivityEnded();
        Assert.DoesNotContain("0:01", Texts());
        Pass(SnowFallPanelView.ShowSeconds + SnowFallPanelView.HideDelay + SnowFallPanelView.SlideSeconds + 0.2);
        Assert.False(banner.Active);
        // While it snows nothing is counted.
        panel.UpdateRemain(5, isStarted: true);
        Assert.False(banner.Active);

        panel.OnActivityEnded();
        Assert.True(banner.Active);
        Pass(SnowFallPanelView.HideDelay + 2 * SnowFallPanelView.SlideSeconds + 0.2);
        Assert.False(banner.Active);
        panel.UpdateRemain(12, isStarted: false);
        Assert.True(banner.Active);

        string Texts() => string.Join('|', panel.Object.GetInChildren<Label>().Select(static label => label.Text));

        static void Pass(double seconds)
        {
            for (; seconds > 0; seconds -= 0.1) Loop.Advance(0.1);
        }
    }

    private static SnowFallEventActivity Snow(RoomClient client) => As(client, static () => new SceneObject("Snow").Add<NetworkView>(static view => view.Id = 30)
        .Object.Add<SnowFallEventActivity>(static snow =>
        {
            snow.Config = new SnowFallEventActivityConfig { StartActivityIntervalRange = new(1, 1), Duration = 5, GiftSpawnInterval = 0.8f, GiftSpawnCount = 4 };
            (snow.Common, snow.Points) = (Quick, [.. Enumerable.Range(0, 40).Select(static i => new Vector3(i * 10, 0, 0))]);
        }));
}
