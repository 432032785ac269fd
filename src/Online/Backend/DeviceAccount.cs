using System.Security.Cryptography;

namespace Orvo.Online.Backend;

/// <summary>
/// The secrets that open a player's account at the server inside his game; for other servers see <see cref="ServerSecrets"/>. They are made up at
/// random when first needed and belong to this installation; nothing about the machine itself is ever used.
/// </summary>
public static class DeviceAccount
{
    internal const string DeviceKey = "deviceSecret", PlatformKey = "platformSecret";

    /// <summary>Opens this installation's own account.</summary>
    public static string Secret => Get(DeviceKey);

    /// <summary>Stands for a platform account. Written into another installation, it opens the same account there.</summary>
    public static string PlatformSecret => Get(PlatformKey);

    internal static string NewSecret() => Convert.ToHexString(RandomNumberGenerator.GetBytes(32));

    private static string Get(string key)
    {
        if (Store.Device.Has(key)) return Store.Device.GetText(key);
        Store.Device.Set(key, NewSecret());
        Store.Device.Save();
        return Store.Device.GetText(key);
    }
}
