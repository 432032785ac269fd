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
        if (isActive && CarVFX.LerpCar is { HasView: true, IsMine: true })
            Current<ICarHud>.It?.PlayLoop(OrvoSettings.Instance.untouchableBoosterDurationClip);
    }
}
