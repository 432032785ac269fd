using Orvo.Contract;
using Orvo.Contract.Rooms;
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
    private const int MostFalls = 6;

    public static TheoryData<int> Courses => [.. Enumerable.Range(0, CourseWorkshop.Courses.Count)];

    [Theory]
    [MemberData(nameof(Courses))]
    public void A_practised_driver_finishes_it_and_just_earns_gold(int course)
    {
        var limits = OrvoSettings.Instance.mapsSettingsForSkillsTest.Single().pathConfigDatas[course];
        var test = Play(course);
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        var (way, fallen) = (new Queue<string>(), new List<string>());
        car.LocalCarRespawned += () => fallen.Add($"{test.gameTime:0} s after {RoomClient.Current.LocalPlayer.GetScore()} zones: {string.Join(" ", way)}");
        car.Object.Add<CourseDriver>().Follow(CourseScene.Find(course));
        var (zones, report) = (0, 0f);
        while (test.gameState == GameState.Started && test.gameTime < Patience && fallen.Count < MostFalls)
        {
            Loop.Advance(Step);
            if (RoomClient.Current.LocalPlayer.GetScore() is var now && now != zones) output.WriteLine($"zone {zones = now} at {test.gameTime:0.0} s");
            if (test.gameTime < report) continue;
            report = test.gameTime + 0.5f;
            way.Enqueue($"{car.RigidBody.Position:0} {car.Speed:0}");
            if (way.Count > 8) way.Dequeue();
        }
        output.WriteLine($"Course {course}: {test.gameTime:0.0} s\n{string.Join("\n", fallen)}");
        if (test.gameState == GameState.Started) output.WriteLine($"ends at {string.Join(" ", way)}");
        Assert.Equal(GameState.Ended, test.gameState);
        Assert.InRange(test.gameTime, limits.goldMedalTime * 0.85f, limits.goldMedalTime);
    }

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
        for (var time = 0.0; GameManager.Instance?.currentGameMode.gameState != GameState.Started; time += Step)
        {
            Assert.True(time < Patience, "The match does not begin.");
            Loop.Advance(Step);
        }
        return (SkillsTest)GameManager.Instance.currentGameMode;
    }
}
