using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.VFXControllers;

/// <summary>Nobody can hit the car. Its driver hears how long that lasts.</summary>
public sealed class Shield : VFXController
{
    public override void SetActive(bool isActive)
    {
        if (!Initialized) return;
        base.SetActive(isActive);
        if (!CarVFX.IsLocal) return;
        if (isActive) Current<ICarHud>.It?.PlayLoop(OrvoSettings.Instance.untouchableBoosterDurationClip);
        else Current<ICarHud>.It?.StopLoop();
    }
}
