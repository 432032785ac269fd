namespace Orvo.Game.Car.Looks;

/// <summary>A rim that shows a picture of its own in place of the player's paint.</summary>
public sealed record TexturedDiskData(int Group, int DiskItem, Texture? Texture);

/// <summary>The rims that cannot be painted, with their pictures.</summary>
public sealed class RimsTextureManager(params TexturedDiskData[] texturedDisks)
{
    private static RimsTextureManager? instance;

    /// <summary>None while the game has no such rims.</summary>
    public static RimsTextureManager? Instance => instance ??= AssetsLoader.LoadAsset<RimsTextureManager>("CarPainting/RimsTextureManager");

    public bool IsDiskTextured(int group, int diskItem) => Array.Exists(texturedDisks, disk => disk.Group == group && disk.DiskItem == diskItem);

    public bool TryGetTexture(int group, int index, out Texture? result)
    {
        var found = Array.Find(texturedDisks, disk => disk.Group == group && disk.DiskItem == index);
        result = found?.Texture;
        return found is not null;
    }
}
