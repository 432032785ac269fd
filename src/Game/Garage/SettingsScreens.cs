using Orvo.Game.Base;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

/// <summary>Opens the settings as a screen. When the player closes them, he is back where he came from.</summary>
[OnScreens(ScreenId.Settings, ScreenId.ControllerSettings, ScreenId.GamepadHelp)]
public sealed class SettingsScreens : Component, IScreenPart, IRenews
{
    private const int ControlsTab = 3, AccountTab = 4;

    public static bool Has(int screen) => screen is ScreenId.Settings or ScreenId.ControllerSettings or ScreenId.GamepadHelp;

    /// <summary>Closes the settings when another screen opens: they lie over all screens, and would hide half of it.</summary>
    public static void MakeWay(int screen)
    {
        if (!Has(screen)) SettingsManager.Instance?.Close();
    }

    public void Open(ScreenVisit visit)
    {
        if (SettingsManager.Instance is not { } settings) return;
        settings.Open();
        if (visit.Screen != ScreenId.Settings) settings.ChangeTab(ControlsTab);
        // The task that leads here is about the player's name.
        else if (visit.From is ScreenId.Tasks or ScreenId.TasksAtStart) settings.ChangeTab(AccountTab);
    }

    /// <summary>Brings the settings back when a screen that lay over them, such as the shop, closes: <see cref="MakeWay"/> has closed them for it.</summary>
    public void Renew() => SettingsManager.Instance?.OpenAgain();

    protected override void OnEnabled() => SettingsManager.Instance?.Shown += OnShown;

    protected override void OnDisabled()
    {
        if (SettingsManager.Instance is not { } settings) return;
        settings.Shown -= OnShown;
        settings.Close();
    }

    private static void OnShown(bool isOpen)
    {
        // The player has closed them. After MakeWay another screen is the current one already.
        if (!isOpen && UiController.instance is { } screens && Has(screens.currentScreenID)) screens.BackButtonClick();
    }
}
