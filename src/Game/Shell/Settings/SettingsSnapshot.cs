using Orvo.Game.Data;

namespace Orvo.Game.Shell.Settings;

/// <summary>The stored settings of one moment, to go back to.</summary>
public sealed class SettingsSnapshot
{
    private const string TrialKey = "settingsTrial";

    /// <summary>What the settings can take back: all that they change but the language, the full screen and what concerns the account.</summary>
    private static readonly string[] Keys =
    [
        .. SettingKeys.Graphics,
        SettingKeys.Country, SettingKeys.FrameCounter, SettingKeys.Miles, SettingKeys.CameraShake, SettingKeys.FrameLock, SettingKeys.VerticalSync,
        SettingKeys.EngineVolume, SettingKeys.MusicVolume, SettingKeys.EffectsVolume, SettingKeys.InterfaceVolume, SettingKeys.VoiceVolume,
        SettingKeys.ControlType, SettingKeys.ManualGears, SettingKeys.ControlsVisibility, SettingKeys.MenuVisibility, SettingKeys.NameVisibility, SettingKeys.MarkerVisibility,
        SettingKeys.HideNames, SettingKeys.NoInvitations,
    ];

    private readonly Dictionary<string, string> values;

    private SettingsSnapshot(Dictionary<string, string> values) => this.values = values;

    public static SettingsSnapshot Take() => new(Keys.Where(Store.Main.Has).ToDictionary(static key => key, static key => Store.Main.GetText(key)));

    /// <summary>Whether nothing has changed since.</summary>
    public bool IsCurrent
    {
        get
        {
            foreach (var key in Keys)
                if (Store.Main.GetText(key) != values.GetValueOrDefault(key, "")) return false;
            return true;
        }
    }

    public void Restore()
    {
        foreach (var key in Keys)
        {
            if (values.TryGetValue(key, out var value)) Store.Main.Set(key, value);
            else Store.Main.Delete(key);
        }
    }

    /// <summary>From now on a change is only tried: if the game ends before it is confirmed, the next start takes it back.</summary>
    public void BeginTrial()
    {
        Store.Main.Set(TrialKey, values);
        Store.Main.Save();
    }

    public static void EndTrial() => Store.Main.Delete(TrialKey);

    /// <summary>Takes back what the last run tried and never confirmed.</summary>
    public static void RestoreAbandoned()
    {
        if (Store.Main.Get<Dictionary<string, string>>(TrialKey) is not { } before) return;
        new SettingsSnapshot(before).Restore();
        EndTrial();
    }
}
