using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Shell.Promotion;

namespace Orvo.Game.Match.SkillsTests;

// What a finished course is worth.
public sealed partial class SkillsTest
{
    /// <summary>Under this key the player's best time on a course is kept; the rooms' screens read it too.</summary>
    public static string BestTimeKey(string map, int course) => $"{map}{course}BesttimeSkillsTest";

    protected override int GetMedalFromData(PropertyTable data)
    {
        var map = Client.Room?.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Unknown);
        var course = OrvoSettings.Instance.mapsSettingsForSkillsTest.Find(settings => settings.map == map)?.pathConfigDatas.ElementAtOrDefault(mapOption);
        return course is not null && data.TryGet<float>(TimeKey, out var time) ? Medals.For(time, course) : Medals.None;
    }

    protected override void ShowResults()
    {
        base.ShowResults();
        var place = PlaceOf(Client.LocalPlayer);
        var data = endPlayers[place].endData;
        var time = data.Get<float>(TimeKey);
        if (place == 0)
        {
            PlayfabController.UpdatePlayerStatistics("totalskilltestwins", 1);
            PlayfabController.UpdatePlayerStatistics("totalwins", 1);
        }
        PlayfabController.instance?.SetTaskProgress(totalSL, false, "task_9");
        RewardMedal(GetMedalFromData(data));
        var key = BestTimeKey(Scenes.Active.Name, mapOption);
        var best = Store.Main.GetFloat(key);
        if (best <= 0 || time < best) Store.Main.Set(key, best = time);
        PlayfabController.ReportAppMetricaEvent("Skilltest", $"{mapOption}", "Finish");
        BannerService.Instance.TryShow(Banner.VelmoraAfterGame, () =>
        {
            UIObject.instance?.ShowResults(endPlayers, place, totalSL, totalCP, time, best);
            Current<ICareerRewards>.It?.CountRewards(endPlayers);
        });
        Current<IMatchVersus>.It?.OnEndGame();
    }
}
