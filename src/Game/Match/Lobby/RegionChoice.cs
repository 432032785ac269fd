using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>The region in which the player meets others: his own choice, until the server's settings for his country change.</summary>
public static class RegionChoice
{
    private const string REGION_PREFS_KEY = "CloudRegionCode";
    private const string REGION_VERSION_PREFS_KEY = "Region_ver_{0}";

    /// <summary>The code of the country from which the player last signed in.</summary>
    public static string? Country => PlayfabController.TryGetUserCountryCode(out var code) ? code : null;

    /// <summary>What is stored; the first region before the first choice.</summary>
    public static CloudRegionCode Stored => TryGetStored(out var region) ? region : CloudRegionCode.eu;

    public static void Keep(CloudRegionCode region) => Store.Main.Set(REGION_PREFS_KEY, region.ToString());

    public static CloudRegionCode Choose()
    {
        if (RemoteConfigProvider.GetConfig<ServerConnectionConfig>() is not { } config) return Stored;
        return Choose(config, Country, PlayfabController.IsNewUser(config.daysForNewPlayer));
    }

    internal static CloudRegionCode Choose(ServerConnectionConfig config, string? country, bool isNewUser)
    {
        var (name, version) = config.GetConnectionRegion(country, isNewUser);
        var versionKey = string.Format(REGION_VERSION_PREFS_KEY, country);
        if (TryGetStored(out var stored) && Store.Main.GetInt(versionKey, -1) >= version) return stored;
        if (!Enum.TryParse<CloudRegionCode>(name, out var region)) return Stored;
        Log.Info($"The region is {region} now, by version {version} of the settings for {country ?? "no country"}.");
        Keep(region);
        Store.Main.Set(versionKey, version);
        return region;
    }

    private static bool TryGetStored(out CloudRegionCode region) =>
        Enum.TryParse(Store.Main.GetText(REGION_PREFS_KEY), out region) && Enum.IsDefined(region);
}
