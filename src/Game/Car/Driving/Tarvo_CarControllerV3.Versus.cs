using Orvo.Contract.Social;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Car.Driving;

// What the player's driving earns in the contests between clans.
public sealed partial class Tarvo_CarControllerV3
{
    private const float RecordCheckSeconds = 5;

    private int _lastRecordSpeed;
    private int _maxSpeed;
    private float _timeOnVersusSpeed;

    private void WatchContestSpeeds()
    {
        if (MathF.Abs(gasInput) > 0.05f) _maxSpeed = Math.Max(_maxSpeed, (int)Speed);
        if (!IsLocal || ClanActivitiesService.Now.TargetOf(ClanVersusTask.TimeOnSpeed) is not { } target) return;
        if (Speed >= target)
        {
            _timeOnVersusSpeed += Clock.FrameTime;
            return;
        }
        if (_timeOnVersusSpeed <= 0) return;
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.TimeOnSpeed, (int)_timeOnVersusSpeed);
        _timeOnVersusSpeed = 0;
    }

    private IEnumerator WatchSpeedRecord()
    {
        while (true)
        {
            yield return Wait.Seconds(RecordCheckSeconds);
            CheckSpeedRecord();
        }
    }

    // The player's points in this contest are his best speed in km/h, so only what he has gained on it is reported.
    private void CheckSpeedRecord()
    {
        if (Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName || ClanActivitiesService.Now.PointsIn(ClanVersusTask.SpeedRecord) is not { } points) return;
        var gain = _maxSpeed - Math.Max(_lastRecordSpeed, points);
        if (gain <= 0) return;
        _lastRecordSpeed = _maxSpeed;
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.SpeedRecord, gain);
    }
}
