namespace Orvo.Game.Car.Looks;

/// <summary>Gets content for cars by path, where it may be missing: that gives null, and is no error.</summary>
public static class AssetsLoader
{
    public static T? LoadAsset<T>(string? path) where T : class => Assets.LoadIfAny<T>(path);

    /// <summary>Loads in the background. Fails when the path holds something of another type.</summary>
    public static async Task<T?> LoadAssetAsync<T>(string? path) where T : class
    {
        if (string.IsNullOrEmpty(path))
        {
            await Task.Yield();
            return null;
        }
        if (await Task.Run(() => Assets.LoadIfAny<T>(path)) is { } asset) return asset;
        return Assets.Exists(path) ? throw new InvalidCastException($"\"{path}\" is no {typeof(T).Name}.") : null;
    }
}
