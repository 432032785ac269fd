namespace Orvo.Game.Data;

/// <summary>The names under which the player's choices are stored on this device, and a few things that the game notes itself.</summary>
internal static class SettingKeys
{
    public const string Language = "langNew";
    /// <summary>A newcomer is in the garage for the first time. It ends with the next loading screen, and not with the day.</summary>
    public const string FirstDay = "langSetThisSession";
    public const string Country = "countryID";
    public const string FrameCounter = "frameCounter";
    public const string Miles = "kmMil";
    public const string CameraShake = "cameraShake";
    /// <summary>The place of the player's choice among the frame rates that suit his screen, and not the rate itself.</summary>
    public const string FrameLock = "frameLock";
    public const string VerticalSync = "verticalSync";
    public const string ControlType = "controlType";
    public const string ManualGears = "manualGears";

    public const string EngineVolume = "carVol";
    public const string MusicVolume = "musicVol";
    public const string EffectsVolume = "sfxVol";
    public const string InterfaceVolume = "interfaceVol";
    public const string VoiceVolume = "voiceVol";

    // How clearly the next four kinds of things are seen, 0 to 1.
    public const string ControlsVisibility = "visibilityUIcontrol";
    public const string MenuVisibility = "visibilityUI";
    public const string NameVisibility = "visibilityUiName";
    public const string MarkerVisibility = "visibilityUIChallenge";

    /// <summary>Hides the names of other players altogether, whatever <see cref="NameVisibility"/> says.</summary>
    public const string HideNames = "hideNick";
    public const string NoInvitations = "DisableTaskInvitation";
    public const string Skidmarks = "useSkidmarks";

    /// <summary>The game no longer chooses the picture's quality: the player has chosen it, or the game has measured on two days.</summary>
    public const string FirstPresetDone = "autoFPSdone";
    /// <summary>The day on which the game last measured how smoothly the picture runs.</summary>
    public const string PresetMeasured = "autoFPSday";
    /// <summary>Seconds, over all runs of the game.</summary>
    public const string TimeInGarage = "timeSpentGarage";

    public const string Preset = "graphicsPreset";
    public const string Resolution = "screenResolution";
    public const string AntiAliasing = "antiAliasing";
    public const string Textures = "masterTextureLimit";
    public const string Detailing = "detailingLevel";
    public const string Shadows = "shadows";
    public const string ProjectedShadows = "shadowsP";
    public const string RealtimeLights = "useRealtimeLights";
    public const string Glow = "glow";
    public const string Contrast = "contrast";
    public const string MotionBlur = "motionBlur";
    public const string Vignette = "vignette";
    public const string DepthOfField = "depthOfField";
    public const string RenderDistance = "renderDistance";

    // The next three follow from the level of detail. The flames of the exhaust are always on.
    public const string SimplifiedCars = "useSimplifiedCars";
    /// <summary>The glow of the tool that is chosen in the garage.</summary>
    public const string Outline = "outlineEffect";
    /// <summary>Smoke and dust of other cars' wheels. The player's own car always has them.</summary>
    public const string Particles = "useParticles";
    public const string Exhaust = "useTarvoExhaust";

    public static readonly string[] Graphics =
    [
        Preset, Resolution, AntiAliasing, Textures, Detailing, Shadows, ProjectedShadows, RealtimeLights, Glow, Contrast, MotionBlur,
        Vignette, DepthOfField, RenderDistance,
        SimplifiedCars, Outline, Particles, Exhaust,
    ];
}
