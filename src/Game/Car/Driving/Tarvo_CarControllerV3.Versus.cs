using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

// What the player's driving earns in the contests between clans.
public sealed partial class Tarvo_CarControllerV3
{
    private const float RecordCheckSeconds = 5;

    private int _lastRecordSpeed;
    private int _maxSpeed;
    private float _timeOnVersusSpeed;

    private void WatchTimeOnSpeed()
    {
        if (MathF.Abs(gasInput) > 0.05f) _maxSpeed = Math.Max(_maxSpeed, (int)Speed);
        if (!IsLocal || Current<IDrivingVersus>.It is not { TimeOnSpeedTarget: { } target } versus) return;
        if (Speed >= target)
        {
            _timeOnVersusSpeed += Clock.FrameTime;
            return;
        }
        if (_timeOnVersusSpeed <= 0) return;
        versus.AddTimeOnSpeed((int)_timeOnVersusSpeed);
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

    private void CheckSpeedRecord()
    {
        if (Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName || Current<IDrivingVersus>.It is not { SpeedRecord: { } points } versus) return;
        var gain = _maxSpeed - Math.Max(_lastRecordSpeed, points);
        if (gain <= 0) return;
        _lastRecordSpeed = _maxSpeed;
        versus.AddSpeedRecord(gain);
    }
}
