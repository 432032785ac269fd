using Orvo.Engine.Ui;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Dashboards.Models;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Car;

/// <summary>The dashboards of cars, and what a driver reads on them.</summary>
public sealed class DashboardTests : TestTrack
{
    private readonly Tarvo_CarControllerV3 car;

    public DashboardTests()
    {
        Clusters.Register();
        Ground();
        car = Car();
    }

    [Fact]
    public void Every_cluster_is_dark_until_somebody_sits_behind_it()
    {
        foreach (var name in Clusters.Names)
        {
            var cluster = (Cluster)Make(name);
            Assert.False(cluster.visuals.Active);
            cluster.CameraChangeCallback(Tarvo_Camera.CameraMode.FPS);
            Assert.True(cluster.visuals.Active);
            cluster.CameraChangeCallback(Tarvo_Camera.CameraMode.CHARACTER);
            Assert.False(cluster.visuals.Active);
        }
    }

    [Fact]
    public void Every_cluster_belongs_to_a_car_or_comes_with_its_body_kit()
    {
        var worn = OrvoSettings.Economy.Cars.SelectMany(static car => Clusters.KitsOf(car.Id).Prepend(0).Select(kit => Clusters.NameFor(car.Id, kit)));
        Assert.Equal(Clusters.Names.Order(), worn.Distinct().Order());
    }

    [Theory]
    [InlineData(false, 99.9f, "99", "KMH")]
    [InlineData(true, 100, "62", "MPH")]
    [InlineData(false, 10001, "10001", "KMH")]
    public void Speed_is_told_in_the_players_unit(bool miles, float speed, string text, string unit)
    {
        GameRun.ImperialUnits = miles;
        var cluster = (TokariSarn)Make(nameof(TokariSarn));
        cluster.SetSpeed(speed);
        cluster.SetTotalKm(100);
        Assert.Equal((text, true), (cluster.Speed!.Text, Texts(cluster).Contains(unit)));
        // The distance driven is told in kilometres in every country.
        Assert.Contains("100", Texts(cluster));

        // The player may choose the other unit on the road.
        GameRun.ImperialUnits = !miles;
        cluster.SetSpeed(100);
        Assert.Equal(miles ? "100" : "62", cluster.Speed.Text);
    }

    [Theory]
    [InlineData("N", 80, 'N'), InlineData("R", 0, 'R'), InlineData("2", 0.04f, 'P'), InlineData("2", 5, 'D')]
    public void A_lever_shows_one_letter(string gear, float speed, char letter) => Assert.Equal(letter, GearSelector.Letter(gear, speed));

    [Fact]
    public void A_gauge_ends_at_its_full_scale()
    {
        var (needle, bar) = (new SceneObject("Needle").Transform, Kit.New<GaugeBar>("Bar"));
        var gauge = new Gauge(7000) { Needle = needle, Angle = (0, -270), Bar = bar, Fill = (0, 0.75f) };
        foreach (var (revs, angle, fill) in new[] { (0f, 0f, 0f), (3500, -135, 0.375f), (8000, -270, 0.75f) })
        {
            gauge.Show(revs);
            Assert.Equal(0, Maths.DeltaAngle(angle, needle.LocalAngles.Z), 0.01f);
            Assert.Equal(fill, bar.Amount, 0.003f);
        }
    }

    [Fact]
    public void A_light_round_a_dial_ends_where_its_needle_points()
    {
        foreach (var name in Clusters.Names)
        {
            var cluster = Make(name);
            var hands = cluster.Object.GetInChildren<Rect>(hidden: true).Where(static rect => rect.Object.Name == "hand").Select(static rect => rect.Transform).ToArray();
            foreach (var light in cluster.Object.GetInChildren<GaugeBar>(hidden: true))
                foreach (var hand in hands.Where(hand => light.Bend is not null && AxleOf(hand).Position == light.Rect.Position))
                    foreach (var share in (float[])[0, 0.3f, 0.6f, 1])
                    {
                        // No engine turns faster than the longest scale reaches.
                        cluster.SetRPM(9000 * share);
                        cluster.SetNos(share);
                        cluster.SetTemperature(share);
                        cluster.SetOilLevel(share);
                        var (start, sweep) = light.Bend!.Value;
                        var needle = MathF.Atan2(hand.Up.X, hand.Up.Y) * Maths.ToDegrees;
                        Assert.True(MathF.Abs(Maths.DeltaAngle(start + sweep * light.Amount, needle)) < 3, $"{name} at {share}: {start + sweep * light.Amount} and {needle}");
                    }
        }

        static Rect AxleOf(Transform hand) => hand.Parent!.Parent!.Object.Get<Rect>()!;
    }

    [Fact]
    public void Leading_zeros_fill_a_speed_up_to_three_figures_and_the_highest_is_remembered()
    {
        var hyper = (VessariNotturna)Make(nameof(VessariNotturna));
        // Its leading zeros are as high as the speed. All stand in one box, each at an edge or in the middle of it, so that none covers another.
        foreach (var (speed, zeros) in new[] { (7, 2), (12, 1), (120, 0) })
        {
            hyper.SetSpeed(speed);
            Label[] shown = [.. hyper.Object.GetInChildren<Label>(hidden: true).Where(label => label.Enabled && label.Size == hyper.Speed!.Size)];
            Assert.Equal(zeros, shown.Count(static label => label.Text == "0"));
            Assert.Equal(shown.Length, shown.DistinctBy(static label => label.Align).Count());
        }
        var record = (VessariSerale)Make(nameof(VessariSerale));
        foreach (var speed in (int[])[80, 211, 90]) record.SetSpeed(speed);
        Assert.Equal(("90", "211"), (record.Speed!.Text, record.TopSpeed.Text));
    }

    [Fact]
    public void Time_in_the_air_starts_anew_after_a_day() => Assert.Equal(["00:12:34", "01:00:00"], [Dashboard.CachedTime[754], Dashboard.CachedTime[90000]]);

    [Fact]
    public void A_car_updates_only_visible_dashboards_and_turns_every_steering_wheel()
    {
        StartCam.Create();
        var wheel = new SceneObject("Wheel").Transform;
        var analog = new SceneObject("Dashboard", car.Object).Add<DashboardAnalog>(made => made.steeringWheel = wheel);
        var cluster = (Cluster)Make(nameof(TokariSarn));
        car.Dashboards = [analog, cluster];
        car.InitDashboards(isLocalPlayer: true);
        Tarvo_SceneManager.Instance.RegisterPlayer(car);
        Reach(car, 50);
        Assert.Equal("0", cluster.Speed!.Text);
        Tarvo_Camera.Instance!.ChangeCamera(Tarvo_Camera.CameraMode.FPS);
        var angle = 0f;
        analog.OnSteeringWheelRotate += steered => angle = steered;
        car.steerInput = 1;
        PlaySeconds(0.5);
        Assert.Equal((int)car.Speed, int.Parse(cluster.Speed.Text));
        Assert.True(angle > 5);
        // Seen from the seat, the wheel turns clockwise.
        Assert.True(Maths.DeltaAngle(0, wheel.LocalAngles.Z) < -5);
    }

    [Fact]
    public void Driving_on_makes_no_garbage()
    {
        var all = Clusters.Names.Select(Make).ToArray();
        foreach (var cluster in all) cluster.CameraChangeCallback(Tarvo_Camera.CameraMode.FPS);
        Feed();
        // The runtime makes some garbage of its own now and then.
        var garbage = new long[20];
        for (var i = 0; i < garbage.Length; i++)
        {
            garbage[i] = -GC.GetAllocatedBytesForCurrentThread();
            Feed();
            garbage[i] += GC.GetAllocatedBytesForCurrentThread();
        }
        Assert.Equal(0, garbage.Min());

        void Feed()
        {
            for (var i = 0; i < 50; i++)
                foreach (var cluster in all)
                {
                    cluster.SetSpeed(100 + i * 4);
                    cluster.SetRPM(i * 150);
                    cluster.SetNos(i * 0.02f);
                    cluster.SetTemperature(i * 0.02f);
                    cluster.SetOilLevel(i * 0.02f);
                    cluster.SetTiresCondition(i * 0.02f);
                    cluster.SetTotalKm(i);
                    cluster.SetTotalFlyTime(i);
                    cluster.SetGear("3");
                    cluster.SetDriveMode(i % 2 == 0);
                }
        }
    }

    private Dashboard Make(string name)
    {
        var cluster = Template.Create<Dashboard>(Clusters.PathOf(name))!;
        cluster.Init(car, isLocalPlayer: true);
        return cluster;
    }

    private static IEnumerable<string> Texts(Component cluster) => cluster.Object.GetInChildren<Label>(hidden: true).Select(static label => label.Text);
}
