using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell.Promotion;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.SkillsTests;

internal sealed class SkillsTestCard() : ModeCard<SkillsTest>(GameType.SkillsTest)
{
    /// <summary>A course that hardly anybody passes is no quick game.</summary>
    private const float LeastWinRate = 0.2f;

    public override string Sign => Icon.Timer;
    public override bool LendsCars => true;
    public override bool HasCourses => true;
    public override int MostSeats => 10;
    public override EndTexts EndTexts { get; } = new() { Record = "personalRecord", Write = EndTexts.Tried, Second = "respawnsNumber", More = EndTexts.TimesPutBack };

    public override string Cup(PropertyTable room, Medal medal) =>
        OrvoSettings.Instance.CourseOf(MapOf(room), room.Get<int>(RoomPropsKey.PATH_KEY)) is { } course
            ? TimeFor(medal, course.goldMedalTime, course.silverMedalTime, course.bronzeMedalTime)
            : "";

    public override float WorthOf(Maps map, int route, OrvoSettings settings) => settings.CourseOf(map, route)?.awardCoef ?? 1;

    // A player who is alone has nobody to wait for.
    public override int QuickSeats(int online) => online > 1 ? 6 : 1;

    public override IReadOnlyList<int> QuickRoutes(Maps map) =>
        [.. Enumerable.Range(0, ServerRules.Now.SkillTestWinRates?.Length ?? 0).Where(IsForQuickGame)];

    public override RoomModel? Choose(RoomSearch wish, IEnumerable<RoomModel> open) =>
        open.Where(static room => IsForQuickGame(room.PathId)).MaxBy(static room => room.PlayersCount);

    // Before the test, the player may see an offer. At present the server has none.
    public override void BeforeStart(Action goOn) => BannerService.Instance.TryShow(Banner.VelmoraBeforeStart, goOn);

    public override IReadOnlyList<int> RoutesOf(Maps map)
    {
        var courses = OrvoSettings.Instance.mapsSettingsForSkillsTest.Find(entry => entry.map == map)?.pathConfigDatas ?? [];
        return [.. Enumerable.Range(0, courses.Count).Where(course => !courses[course].test)];
    }

    public override string PictureOf(Maps map, int route) => $"PlacePictures/{map}_{route}";
    public override string PlaceOf(Maps map, int route) =>
        LocalizationService.Instance.GetTextOr($"SkillsTest_{route}", base.PlaceOf(map, route));

    /// <summary>The player's best time on a course, and how many of those who try it pass.</summary>
    public override string RecordOf(Maps map, int route)
    {
        var best = Store.Main.GetFloat(SkillsTest.BestTimeKey(map.ToString(), route));
        var own = best > 0 ? $"{Say("myRecord")}: {UIObject.ResultTime(best)}" : Say("didNotPlay");
        return ServerRules.Now.SkillTestWinRates is { } rates && route >= 0 && route < rates.Length
            ? $"{own}\n{Say("SkillTestWinRate")}: {MathF.Round(100 * rates[route])}%"
            : own;
    }

    // Every car of the course for every player: they change from one to the next on the way.
    internal override IEnumerable<CarOrder> CarsOf(Room room)
    {
        var cars = PackCars.OfCourse(room);
        return room.Players.SelectMany(player => cars.Select(car => CarOrder.Lent(car, player)));
    }

    // All courses are on one map.
    private static bool IsForQuickGame(int course) =>
        ServerRules.Now.SkillTestWinRates?.ElementAtOrDefault(course) >= LeastWinRate
        && OrvoSettings.Instance.mapsSettingsForSkillsTest.FirstOrDefault()?.pathConfigDatas.ElementAtOrDefault(course) is { test: false };
}
