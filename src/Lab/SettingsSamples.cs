using Orvo.Engine.Ui;
using Orvo.Game.Shell.Settings;

namespace Orvo.Lab;

/// <summary>The settings of the garage and of a map, open.</summary>
internal static class SettingsSamples
{
    [Sample("Settings.Garage")]
    private static Component Garage() => Opened(SettingsManager.Make());

    [Sample("Settings.Map")]
    private static Component Map() => Opened(SettingsManagerGame.Make());

    private static Component Opened(SettingsScreen screen) => screen.And<SettingsScreen, Once>(once => once.Does = _ => screen.Open());
}
