using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Shell.Settings;

public abstract partial class SettingsScreen
{
    /// <summary>The time in which the player can confirm a single effect that he sees.</summary>
    private const float SecondsForEffect = 5;

    /// <summary>A whole preset takes a moment to be drawn, and another one to be judged.</summary>
    private const float SecondsForPreset = 10;

    private DropDown graphicsPresetDD = null!, screenResDD = null!, antiAliasingDD = null!, texturesQualityDD = null!, detailingDD = null!;
    private CustomToogleGame shadowsCT = null!, shadowsPCT = null!, glowCT = null!, contrastCT = null!, motionBlurCT = null!, vignetteCT = null!;
    private Slider renderDistanceS = null!;
    /// <summary>Only in the garage, where parts are looked at closely.</summary>
    private CustomToogleGame? depthOfFieldCT;

    /// <summary>What returns if the player does not confirm the preset that he sees.</summary>
    private SettingsSnapshot? trial;

    /// <summary>Only on maps, and shown only on those where cars light the road with their lamps.</summary>
    public CustomToogleGame? realtimeLightsCT { get; private set; }

    /// <summary>0 to 3 are presets; 4 keeps every option as it is.</summary>
    /// <param name="uiCallback">The player chose it. He is asked whether he wants to keep it; without an answer the old picture returns.</param>
    public void SetGraphicsPreset(int value, bool uiCallback = false)
    {
        var before = trial ?? SettingsSnapshot.Take();
        if (uiCallback) Store.Main.Set(SettingKeys.FirstPresetDone, true);
        GraphicsOptions.Preset = value;
        if (value >= 0 && value < GraphicsOptions.Presets.Count)
        {
            GraphicsOptions.Presets[value].Keep();
            PutIntoEffect();
        }
        ShowGraphics();
        if (!uiCallback || value == GraphicsOptions.Custom) return;
        trial = before;
        trial.BeginTrial();
        AskToKeep(SecondsForPreset, keeps =>
        {
            trial = null;
            SettingsSnapshot.EndTrial();
            if (keeps) return;
            before.Restore();
            PutIntoEffect();
            ShowGraphics();
        });
    }

    // The first picture with a new preset may take seconds, because the driver builds new programs for all that is on show. The player sees the waiting
    // sign meanwhile, so that has to be on the screen before the preset is set.
    private IEnumerator TryPreset(int value)
    {
        const int FramesToShowSign = 3;
        using var sign = AnimationManager.ShowWaiting();
        for (var i = 0; i < FramesToShowSign && Renderer.IsOn; i++) yield return null;
        SetGraphicsPreset(value, uiCallback: true);
        yield return null;
    }

    public void SetScreenResolution(int value) => Change(options => options with { Resolution = value });

    /// <param name="uiCallback">The player chose it: together with the glow it can be more than a graphics card manages, so he has to confirm it.</param>
    public void SetAntiAliasing(int value, bool uiCallback = false)
    {
        var stored = GraphicsOptions.Stored;
        if (!uiCallback || value == 0 || stored.AntiAliasing != 0 || !stored.Glow)
        {
            Change(options => options with { AntiAliasing = value });
            return;
        }
        (stored with { AntiAliasing = value }).Apply();
        AskToKeep(SecondsForEffect, keeps => SetAntiAliasing(keeps ? value : 0));
    }

    public void SetTexturesQuality(int value) => Change(options => options with { Textures = value });
    public void SetDetailingLevel(int value) => Change(options => options with { Detailing = value });
    public void SetShadows(bool value) => Change(options => options with { Shadows = value });

    public void SetProjectorShadows(bool value) => Change(options => options with { ProjectedShadows = value });

    public void SetRealtimeLights(bool value)
    {
        Change(options => options with { RealtimeLights = value });
        foreach (var car in Scenes.All<CarSkin>())
        {
            car.UpdateRealtimeLightsState();
            // Raises hidden headlamps, as on a car that was just built, even if their light is off.
            car.SetHeadlightState(true);
        }
    }

    /// <param name="uiCallback">The player chose it, and has to confirm it.</param>
    public void SetGlow(bool value, bool uiCallback = false)
    {
        if (!uiCallback || !value || GraphicsOptions.Stored.Glow)
        {
            Change(options => options with { Glow = value });
            return;
        }
        ChosenEffects.TryGlow();
        AskToKeep(SecondsForEffect, keeps => SetGlow(keeps));
    }

    public void SetContrast(bool value) => Change(options => options with { Contrast = value });
    public void SetMotionBlur(bool value) => Change(options => options with { MotionBlur = value });
    public void SetVignette(bool value) => Change(options => options with { Vignette = value });
    public void SetDepthOfField(bool value) => Change(options => options with { DepthOfField = value });
    public void SetRenderDistance(float value) => Change(options => options with { RenderDistance = value });

    /// <summary>Shows the stored picture, unless the command line asked for another one.</summary>
    protected void LoadGraphics()
    {
        if (!Quality.IsFixed) PutIntoEffect();
        ShowGraphics();
    }

    // A player who changes a single option has left the presets.
    private void Change(Func<GraphicsOptions, GraphicsOptions> change)
    {
        Store.Main.Set(SettingKeys.FirstPresetDone, true);
        GraphicsOptions.Preset = GraphicsOptions.Custom;
        change(GraphicsOptions.Stored).Keep();
        PutIntoEffect();
        ShowGraphics();
    }

    private static void PutIntoEffect()
    {
        Quality.IsFixed = false;
        GraphicsOptions.Stored.Apply();
    }

    private void ShowGraphics()
    {
        var options = GraphicsOptions.Stored;
        graphicsPresetDD.SetSilently(Math.Clamp(GraphicsOptions.Preset, 0, GraphicsOptions.Custom));
        screenResDD.SetSilently(Math.Clamp(options.Resolution, 0, 3));
        antiAliasingDD.SetSilently(Math.Clamp(options.AntiAliasing, 0, 3));
        texturesQualityDD.SetSilently(Math.Clamp(options.Textures, 0, 1));
        detailingDD.SetSilently(Math.Clamp(options.Detailing, 0, 1));
        shadowsCT.SetValueWithoutNotify(options.Shadows);
        shadowsPCT.SetValueWithoutNotify(options.ProjectedShadows);
        glowCT.SetValueWithoutNotify(options.Glow);
        contrastCT.SetValueWithoutNotify(options.Contrast);
        motionBlurCT.SetValueWithoutNotify(options.MotionBlur);
        vignetteCT.SetValueWithoutNotify(options.Vignette);
        realtimeLightsCT?.SetValueWithoutNotify(options.RealtimeLights);
        depthOfFieldCT?.SetValueWithoutNotify(options.DepthOfField);
        renderDistanceS.SetSilently(options.RenderDistance);
    }
}
