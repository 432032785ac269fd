using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

/// <summary>The effects over the picture that the player switched on, with the strength that the scene gives them.</summary>
public static class ChosenEffects
{
    // Megabytes.
    private const long SmallMemory = 1200;
    private const long AmpleMemory = 2200;
    // Depth of field needs the memory, too; the garage and photo mode switch it on themselves.
    private static readonly string[] Keys =
        [SettingKeys.MotionBlur, SettingKeys.Glow, SettingKeys.Contrast, SettingKeys.DepthOfField, SettingKeys.Vignette];

    /// <summary>Whether any of these effects is on, and the computer has the memory for them.</summary>
    public static bool AreNeeded => IsEnough(Megabytes) && Array.Exists(Keys, IsOn);

    public static EffectVolume? Volume
    {
        get => Current<EffectVolume>.It;
        private set => Current<EffectVolume>.It = value;
    }

    private static Effects Profile => (Volume ??= Create()).Profile;

    private static long Megabytes => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    /// <summary>Whether this is enough memory for the effects. 0, from a computer that does not tell, counts as enough.</summary>
    public static bool IsEnough(long megabytes) => megabytes is 0 or > SmallMemory;

    /// <summary>Brings the scene in line with what is stored.</summary>
    public static void Apply()
    {
        if (Quality.IsFixed)
        {
            // The quality that the command line asks for decides what is drawn, not the player's switches. The profile is this scene's own, as the
            // driving camera changes its numbers.
            Volume ??= new SceneObject("PostProcessVolume").Add<EffectVolume>(static made => made.Profile = LookOf(Scenes.Active.Name));
            return;
        }
        Quality.HasEffects = AreNeeded;
        if (!AreNeeded)
        {
            Volume?.Object.Destroy();
            Volume = null;
            return;
        }
        var effects = Profile;
        effects.MotionBlur.IsOn = IsOn(SettingKeys.MotionBlur);
        effects.Bloom.IsOn = IsOn(SettingKeys.Glow);
        effects.Grading.IsOn = IsOn(SettingKeys.Contrast);
        effects.Vignette.IsOn = IsOn(SettingKeys.Vignette);
    }

    /// <summary>The effects with the colours of a scene.</summary>
    public static Effects LookOf(string scene) =>
        new() { Grading = (OrvoSettings.Instance.colorsOfScenes.GetValueOrDefault(scene) ?? new Grading()) with { } };

    /// <summary>Shows how it would look with the glow, which the player has not decided on yet.</summary>
    public static void TryGlow()
    {
        Quality.HasEffects = true;
        Profile.Bloom.IsOn = true;
    }

    private static bool IsOn(string key) => Store.Main.GetInt(key) == 1;

    private static EffectVolume Create()
    {
        var profile = LookOf(Scenes.Active.Name);
        (profile.Bloom.IsOn, profile.Grading.IsOn, profile.Vignette.IsOn) = (false, false, false);
        profile.DepthOfField.IsOn = false;
        profile.ChromaticAberration.IsOn = Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName && Megabytes > AmpleMemory;
        return new SceneObject("PostProcessVolume").Add<EffectVolume>(made => made.Profile = profile);
    }
}
