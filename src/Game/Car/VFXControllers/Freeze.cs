using Orvo.Engine.Audio;
using Orvo.Game.Data;

namespace Orvo.Game.Car.VFXControllers;

/// <summary>Ice grows over the car, and melts when the effect ends.</summary>
public sealed class Freeze : VFXController
{
    private const string Cutout = "_Cutout";

    private bool _isFreezed;

    /// <summary>Seconds in which the ice grows, and in which it melts.</summary>
    public float animationTime = 1;

    public override void SetActive(bool isActive)
    {
        if (!isActive && !_isFreezed)
        {
            base.SetActive(false);
            return;
        }
        base.SetActive(true);
        StopRoutines();
        _isFreezed = isActive;
        if (!Running) return;
        StartRoutine(Grow(isActive));
        Sound.Play(OrvoSettings.Instance.iceSolidification2, Object);
    }

    private IEnumerator Grow(bool freezes)
    {
        for (var time = 0f; time < animationTime;)
        {
            time += Clock.FrameTime;
            var share = Math.Clamp(time / animationTime, 0, 1);
            Skin.Material!.Set(Cutout, freezes ? share : 1 - share);
            yield return null;
        }
        if (!freezes) Object.Active = false;
    }
}
