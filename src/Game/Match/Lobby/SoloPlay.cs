using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match.SkillsTests;
using Orvo.Game.Shell;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>What a player can start at once, whether or not others are online.</summary>
public static class SoloPlay
{
    private const Maps Courses = Maps.Skilltest;

    /// <summary>What a room for one is called; nobody has to read it.</summary>
    internal const string RoomName = "SOLO";

    /// <summary>This challenge begins in the middle of its city, and takes no longer than a minute and a half.</summary>
    private const string Challenge = "Tokyo_Race_00";

    /// <summary>The service knows of nobody but this player.</summary>
    public static bool IsAlone => RoomClient.Current is { Offline: false, IsConnected: true, PlayersOnline: <= 1 };

    /// <summary>The player has never come to the end of the first course.</summary>
    public static bool IsFirstCourseUnfinished => !IsDriven(0);

    /// <summary>
    /// The easiest course that the player has not finished yet; then the easiest one on which he has no gold medal yet; afterwards the one where his own
    /// record is the easiest to beat.
    /// </summary>
    public static int NextCourse => GameManager.Modes[GameType.SkillsTest].RoutesOf(Courses).OrderBy(static course => !IsDriven(course) ? 0 : !IsGold(course) ? 1 : 2)
        .ThenByDescending(static course => IsGold(course) ? BestTime(course) / GoldTime(course) : 0).FirstOrDefault();

    /// <summary>Where the player drives now, or drove until the room ended.</summary>
    internal static Room? PlayedRoom => GameManager.Instance?.currentGameMode.PlayedRoom ?? RoomClient.Current.Room;

    /// <summary>The course that the player drives alone now.</summary>
    public static int? Course =>
        PlayedRoom is { MaxPlayers: 1 } room && room.Properties.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown) == GameType.SkillsTest
            ? room.Properties.Get(RoomPropsKey.PATH_KEY, 0)
            : null;

    /// <summary>The player has gold on the course that he drives now, and there is another one where he has none.</summary>
    public static bool IsNextEarned => Course is { } course && IsGold(course) && !IsGold(NextCourse);

    public static string PictureOf(int course) => GameManager.Modes[GameType.SkillsTest].PictureOf(Courses, course);

    public static string NameOf(int course) => GameManager.Modes[GameType.SkillsTest].PlaceOf(Courses, course);

    /// <summary>Drives a course alone: a room with one seat is full as soon as it is there.</summary>
    public static void TryCourse(int course) => RoomListController.instance?.CreateRoom(
        new CreateRoomSettings(Store.Main.GetInt(SettingKeys.Country), OwnCar.Class.ToString())
        {
            RoomName = RoomName,
            GameType = GameType.SkillsTest,
            Map = Courses,
            PathId = course,
            MaxPlayers = 1,
        });

    /// <summary>Roams a map, with all that its streets offer.</summary>
    public static void Roam(Maps map) => RoomListController.InsteadOfSearch(() => SceneLoader.Open(map.ConvertFromBaseToEventMap().ToString()));

    /// <summary>Opens the city at the start of a street challenge.</summary>
    public static void TryChallenge() => RoomListController.InsteadOfSearch(static () =>
    {
        RoomListController.spawnConfig = Challenge;
        SceneLoader.Open(nameof(Maps.Tokyo));
    });

    private static bool IsDriven(int course) => BestTime(course) > 0;

    private static bool IsGold(int course) => IsDriven(course) && BestTime(course) <= GoldTime(course);

    private static float GoldTime(int course) => OrvoSettings.Instance.CourseOf(Courses, course)?.goldMedalTime ?? 0;

    private static float BestTime(int course) => Store.Main.GetFloat(SkillsTest.BestTimeKey(Courses.ToString(), course));
}
