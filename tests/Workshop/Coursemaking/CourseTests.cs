using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.SkillsTests;
using Orvo.Online.Rooms;
using Orvo.Places.Roads;
using Orvo.Workshop.Coursemaking;

namespace Orvo.Tests.Workshop.Coursemaking;

/// <summary>Every course of the skills test, played from the countdown to the results.</summary>
public sealed class CourseTests(ITestOutputHelper output) : WholeGame
{
    private const double Step = 0.02, Patience = 200;

    public static TheoryData<int> Courses => [.. Enumerable.Range(0, CourseWorkshop.Courses.Count)];

    private static int Zones => RoomClient.Current.LocalPlayer.GetScore();

    [Theory]
    [MemberData(nameof(Courses))]
    public void A_practised_driver_finishes_without_a_fall_and_just_earns_gold(int course)
    {
        var settings = OrvoSettings.Instance.mapsSettingsForSkillsTest.Single().pathConfigDatas[course];
        var test = Play(course);
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        var (trail, fall) = (new Queue<string>(), "");
        // Teleports put the car back on the road, too, but only a falling car is this fast downwards.
        car.LocalCarRespawned += () =>
        {
            if (car.RigidBody.Velocity.Y < -8) fall = $"after {Zones} zones, on the way {string.Join(" ", trail)}";
        };
        car.Object.Add<CourseDriver>().Follow(Model(course));
        while (test.gameState == GameState.Started && test.gameTime < Patience && fall.Length == 0)
        {
            Loop.Advance(Step);
            if (Clock.PhysicsSteps % 25 != 0) continue;
            trail.Enqueue($"{car.RigidBody.Position:0} {car.Speed:0}");
            if (trail.Count > 8) trail.Dequeue();
        }
        output.WriteLine($"Course {course}: {test.gameTime:0.00} s, {fall}");
        Assert.True(test.gameState == GameState.Ended, $"After {test.gameTime:0} s and {Zones} zones: {fall} {string.Join(" ", trail)}");
        Assert.InRange(test.gameTime, settings.goldMedalTime * 0.85f, settings.goldMedalTime);
        Assert.Equal(settings.IdCar[^1], test.localPlayerCar!.Skin.IdCar);

        var time = test.gameTime;
        Run(4);
        var record = SkillsTest.BestTimeKey("Skilltest", course);
        Assert.Equal(time, Store.Main.GetFloat(record), 0.05f);
        // The next run is measured by the zones of this one.
        Assert.Equal((Zones, time), (Store.Main.Get<List<float>>(record + "Zones")!.Count, Store.Main.Get<List<float>>(record + "Zones")![^1]));
    }

    [Fact]
    public void A_car_that_falls_is_back_at_its_last_zone_within_seconds()
    {
        var test = Play(0);
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        car.Object.Add<CourseDriver>().Follow(Model(0));
        for (var time = 0.0; Zones == 0 && time < Patience; time += Step) Loop.Advance(Step);
        Run(2);
        var zone = Model(0).Zones[0].Place;
        car.Object.Get<CourseDriver>()!.Enabled = false;
        car.RigidBody.Position += new Vector3(0, 0, 22);
        for (var time = 0.0; Probes.Read("test.respawns") == "0" && time < 4; time += Step) Loop.Advance(Step);
        Run(2.5);
        Assert.Equal((1, "1"), (Zones, Probes.Read("test.respawns")));
        Assert.InRange(Vector3.Distance(car.RigidBody.Position, zone.Place), 0, 3);
        Assert.True(car.Transform.Up.Y > 0.95f && test.gameState == GameState.Started);
    }

    /// <summary>A car that is put back needs ground to stand on, and nothing may hang over the road.</summary>
    [Theory]
    [MemberData(nameof(Courses))]
    public void Every_zone_has_ground_and_every_part_of_the_way_has_air_above_it(int course)
    {
        const float Headroom = 5.5f, CarLength = 4;
        Play(course);
        var model = Model(course);
        Assert.All(model.Zones.Select(zone => zone.Place).Concat(model.Starts), place =>
            Assert.All(new[] { -CarLength / 2, CarLength / 2 }, ahead =>
                Assert.True(PhysicsWorld.Ray(place.At(0, 1, ahead), -Vector3.UnitY, 1.6f, out _), $"Nothing to stand on at {place.Place:0}")));
        foreach (var rib in model.Way.Where(rib => rib.Up.Y > 0.7f))
            Assert.False(PhysicsWorld.Ray(rib.At(0, 0.6f), rib.Up, Headroom, out var hit) && hit.Body is null,
                $"Something hangs over the way at {rib.Place:0}");
    }

    private static CourseModel Model(int course) => CourseWorkshop.Get(CourseWorkshop.Courses[course]);

    private static SkillsTest Play(int course)
    {
        var client = RoomClient.Current;
        client.Offline = true;
        client.CreateRoom("Course", new RoomOptions { MaxPlayers = 1 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.SkillsTest,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Skilltest,
            [RoomPropsKey.PATH_KEY] = course,
        });
        CarPark.Now.Lend("HALVREN_PIM");
        Scenes.Load(nameof(Maps.Skilltest));
        Until(static () => GameManager.Instance?.currentGameMode.gameState == GameState.Started);
        return (SkillsTest)GameManager.Instance!.currentGameMode;
    }

    private static void Run(double seconds)
    {
        for (var time = 0.0; time < seconds; time += Step) Loop.Advance(Step);
    }
}
