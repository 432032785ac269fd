namespace Orvo.Game.Games.Toolbox;

/// <summary>The picture of somebody who has no blood left: without colour, but for what the driving camera is told to keep as it is.</summary>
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
            // It tells the player what he is, at every quality.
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
