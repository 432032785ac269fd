using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Game.Shell.Settings;

// Window, language, steering, and what is shown over the road.
public abstract partial class SettingsScreen
{
    /// <summary>The ways to steer. Tilting is one of them only where there is a sensor for it.</summary>
    public static readonly MobileController[] Steerings = InputManager.Accelerometer.IsAvailable
        ? Enum.GetValues<MobileController>()
        : [MobileController.Joystick, MobileController.TouchScreen, MobileController.SteeringWheel];

    /// <summary>The languages by their own names, in the order of the texts' columns.</summary>
    internal static string[] LanguageNames => LocalizationService.Instance.GetValuesByKey("LANG")!;

    private static int PresentLanguage =>
        Math.Max(0, Array.IndexOf(LocalizationService.Instance.GetValuesByKey(LocalizationService.LanguagesKey)!, LocalizationService.Instance.Localization));

    /// <summary>For each list, the keys of its texts.</summary>
    private readonly Dictionary<DropDown, string[]> dropdownsLocalizationKeys = [];
    private DropDown languageDD = null!, frameLockDD = null!, controlTypeDD = null!;
    private CustomToogleGame fullScreenCT = null!, verticalSyncCT = null!, frameCounterCT = null!, speedIn = null!;
    private CustomToogleGame cameraShake = null!, manualGears = null!, hideNickCT = null!, disableInviteCT = null!;
    private Slider visibilityUIcontrol = null!, visibilityUI = null!, visibilityUiName = null!, visibilityUIChallenge = null!;

    /// <param name="value">The place of the language among the columns of the texts.</param>
    public static void SetLanguage(int value)
    {
        var texts = LocalizationService.Instance;
        texts.Localization = texts.GetValuesByKey(LocalizationService.LanguagesKey)![value];
        Store.Main.Set(SettingKeys.Language, value);
    }

    public void SetFullScreen(bool value) => Display.IsFullScreen = value;

    public void SetVerticalSync(bool value)
    {
        Display.WaitsForScreen = value;
        Store.Main.Set(SettingKeys.VerticalSync, value);
    }

    /// <param name="value">The place among the rates that suit the player's screen; a greater number means the last of them.</param>
    public void SetFrameLock(int value)
    {
        var rates = FramerateCalculator.GetTargetFPS(Display.RefreshRate);
        Display.FrameLimit = rates.Count == 0 ? 0 : rates[Math.Clamp(value, 0, rates.Count - 1)];
        Store.Main.Set(SettingKeys.FrameLock, value);
    }

    public void SetFrameCounter(bool value)
    {
        FPSCounter.Instance?.SetVisibility(value);
        Store.Main.Set(SettingKeys.FrameCounter, value ? 1 : 0);
    }

    /// <summary>Miles or kilometres, in every text of the game.</summary>
    public void SetSpeedMeasurementUnits(bool value)
    {
        GameRun.ImperialUnits = value;
        Store.Main.Set(SettingKeys.Miles, value ? 1 : 0);
    }

    /// <param name="firstSetup">The stored choice is only put into effect; the player has not changed it.</param>
    public void SetCameraShake(bool value, bool firstSetup = false)
    {
        if (Tarvo_Camera.Instance is { } camera) camera.CameraShake = value;
        Store.Main.Set(SettingKeys.CameraShake, value ? 1 : 0);
        if (!firstSetup) PlayfabController.ReportAppMetricaEvent("Settings", "CameraShake", value);
    }

    public virtual void SetControlType(int value)
    {
        if (Enum.IsDefined((MobileController)value)) Tarvo.SetMobileController((MobileController)value);
        Store.Main.Set(SettingKeys.ControlType, value);
        // "Joystick" means keyboard and gamepad, which need no buttons on the screen.
        buttonLines.Object.Active = value != (int)MobileController.Joystick;
        controlTypeDD.SetSilently(Math.Max(0, Array.IndexOf(Steerings, (MobileController)value)));
    }

    public void SetManualGears(bool value)
    {
        Tarvo_Settings.Instance.useAutomaticGear = !value;
        Store.Main.Set(SettingKeys.ManualGears, value ? 1 : 0);
    }

    public virtual void SetHideNickCT(bool value) => Store.Main.Set(SettingKeys.HideNames, value ? 1 : 0);
    public void SetDisableInviteCT(bool value) => Store.Main.Set(SettingKeys.NoInvitations, value ? 1 : 0);
    public virtual void SetVisibilityUIcontrol(float value) => Store.Main.Set(SettingKeys.ControlsVisibility, value);
    public virtual void SetVisibilityUI(float value) => Store.Main.Set(SettingKeys.MenuVisibility, value);
    public virtual void SetVisibilityUiName(float value) => Store.Main.Set(SettingKeys.NameVisibility, value);
    public virtual void SetVisibilityUIChallenge(float value) => Store.Main.Set(SettingKeys.MarkerVisibility, value);

    protected void LoadWindow()
    {
        SetVerticalSync(Store.Main.GetBool(SettingKeys.VerticalSync, true));
        var rates = FramerateCalculator.GetTargetFPS(Display.RefreshRate);
        frameLockDD.Options = [.. rates.Select(static rate => rate.ToString())];
        var last = Math.Max(0, rates.Count - 1);
        SetFrameLock(Math.Clamp(Store.Main.GetInt(SettingKeys.FrameLock, last), 0, last));
        frameLockDD.SetSilently(Store.Main.GetInt(SettingKeys.FrameLock));
        ShowWindow();
        Load(frameCounterCT, SettingKeys.FrameCounter, SetFrameCounter);
    }

    protected void LoadPlay()
    {
        SetLanguage(PresentLanguage);
        languageDD.SetSilently(Store.Main.GetInt(SettingKeys.Language));
        Load(speedIn, SettingKeys.Miles, SetSpeedMeasurementUnits);
        Load(cameraShake, SettingKeys.CameraShake, value => SetCameraShake(value, firstSetup: true), fallback: 1);
        SetControlType(Store.Main.GetInt(SettingKeys.ControlType, (int)MobileController.Joystick));
        Load(manualGears, SettingKeys.ManualGears, SetManualGears);
        Load(hideNickCT, SettingKeys.HideNames, SetHideNickCT);
        Load(disableInviteCT, SettingKeys.NoInvitations, SetDisableInviteCT);
        Load(visibilityUIcontrol, SettingKeys.ControlsVisibility, SetVisibilityUIcontrol);
        Load(visibilityUIChallenge, SettingKeys.MarkerVisibility, SetVisibilityUIChallenge);
        Load(visibilityUI, SettingKeys.MenuVisibility, SetVisibilityUI);
        Load(visibilityUiName, SettingKeys.NameVisibility, SetVisibilityUiName);
    }

    private static void Load(CustomToogleGame toggle, string key, Action<bool> set, int fallback = 0)
    {
        var value = Store.Main.GetInt(key, fallback) == 1;
        set(value);
        toggle.SetValueWithoutNotify(value);
    }

    // F11 changes the window too.
    private void ShowWindow()
    {
        fullScreenCT.SetValueWithoutNotify(Display.IsFullScreen);
        verticalSyncCT.SetValueWithoutNotify(Display.WaitsForScreen);
    }

    private void Localize()
    {
        foreach (var (list, keys) in dropdownsLocalizationKeys) list.Options = [.. keys.Select(LocalizationService.Instance.GetTextByKey)];
        languageDD.SetSilently(PresentLanguage);
    }
}
