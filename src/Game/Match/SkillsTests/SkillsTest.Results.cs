using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Shell.Promotion;

namespace Orvo.Game.Match.SkillsTests;

// What a finished course is worth.
public sealed partial class SkillsTest
{
    /// <summary>Under this key the player's best time on a course is kept; the rooms' screens read it too.</summary>
    public static string BestTimeKey(string map, int course) => Identity.Own($"{map}{course}BesttimeSkillsTest");

    protected override float Way => field > 0 ? field : field = skillZoneParameters.Zip(skillZoneParameters.Skip(1))
        .Where(static pair => !pair.First.teleport).Sum(static pair => Vector3.Distance(pair.First.Transform.Position, pair.Second.Transform.Position));

    protected override float LeftOf(LerpCar car) => Way * (totalZones - car.Owner!.GetScore()) / totalZones;
    protected override string RecordKey => BestTimeKey(Scenes.Active.Name, mapOption);
    protected override PropertyTable Reached => new() { [TimeKey] = gameTime, [RespawnsKey] = respawnsNumber };

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        base.EndGame();
        if (localPlayerCar.Alive()?.Controller is { } car) StartRoutine(StayAtFinish(car));
    }

    // Stops the car at the finish, and puts it back when it falls: courses end high up, and nobody steers it any more.
    private IEnumerator StayAtFinish(Tarvo_CarControllerV3 car)
    {
        const float SecondsToStop = 0.7f, Fallen = 3;
        yield return RollOut(car, SecondsToStop);
        while (!car.IsDestroyed)
        {
            if (car.Transform.Position.Y < skillAchievementZone[^1].Transform.Position.Y - Fallen) PutBack();
            yield return Wait.Seconds(0.5f);
        }
    }

    protected override Medal GetMedalFromData(PropertyTable data) =>
        terms is not null && data.TryGet<float>(TimeKey, out var time) ? Medals.For(time, terms) : Medal.None;

    protected override void TellOfMatch(int place)
    {
        PlayfabController.ReportAppMetricaEvent("Skilltest", $"{mapOption}", "Finish");
        if (place != 0) return;
        PlayfabController.UpdatePlayerStatistics("totalskilltestwins", 1);
        PlayfabController.UpdatePlayerStatistics("totalwins", 1);
    }

    protected override void Introduce(Action results) => BannerService.Instance.TryShow(Banner.VelmoraAfterGame, results);
}
