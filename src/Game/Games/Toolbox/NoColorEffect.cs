namespace Orvo.Game.Games.Toolbox;

/// <summary>The picture as a zombie sees it: without colour, but for things given to <see cref="Car.Driving.Tarvo_Camera.SetIgnoredByPostEffects"/>.</summary>
public sealed class NoColorEffect
{
    private const string VolumeName = "NoColor";
    private const int OverOthers = 10;

    private EffectVolume? volume;

    public void Enable()
    {
        if (volume.Alive() is null)
        {
            var profile = EffectVolume.Current.Copy();
            var (grading, rim) = (profile.Grading, profile.Vignette);
            // Shown at every quality, as it tells the player that he is a zombie.
            (grading.IsOn, grading.AtEveryQuality, rim.IsOn, rim.AtEveryQuality) = (true, true, true, true);
            (grading.Saturation, grading.Contrast, grading.Exposure) = (0, 1.15f, grading.Exposure + 0.25f);
            (rim.Strength, rim.Smoothness) = (0.55f, 0.7f);
            volume = new SceneObject(VolumeName).Add<EffectVolume>(made => (made.Profile, made.Order) = (profile, OverOthers));
        }
        volume!.Object.Active = true;
    }

    public void Disable()
    {
        if (volume.Alive() is { } shown) shown.Object.Active = false;
    }
}
