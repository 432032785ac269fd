namespace Orvo.Game.Data;

/// <summary>
/// Everything that a designer sets: scenes, modes, prices, rewards, sounds, colours. The values stand in content/settings/OrvoSettings; what no
/// file names keeps the default given here. A subsystem adds its own settings in a partial file of its own.
/// Some values are only stored: nothing reads them.
/// </summary>
public partial class OrvoSettings
{
    private static readonly Lazy<OrvoSettings> Loaded = new(Read);

    public static OrvoSettings Instance => Loaded.Value;

    private static OrvoSettings Read()
    {
        var settings = SettingsFolder.Read<OrvoSettings>("settings/OrvoSettings");
        settings.TakePricesAndRewards(Economy);
        return settings;
    }
}
