namespace Orvo.Game.Car.Looks;

/// <summary>A rim that shows a picture of its own in place of the player's paint.</summary>
public sealed record TexturedDiskData(int Group, int DiskItem, string Texture);

/// <summary>The rims that cannot be painted, with the paths of their pictures. The table stands in content/CarPainting.</summary>
public sealed record RimsTextureManager(IReadOnlyList<TexturedDiskData> texturedDisks)
{
    private static RimsTextureManager? instance;

    public static RimsTextureManager Instance => instance ??= AssetsLoader.LoadAsset<RimsTextureManager>("CarPainting/RimsTextureManager")!;

    public bool IsDiskTextured(int group, int diskItem) => Find(group, diskItem) is not null;

    /// <returns>Whether the rim has a picture, even if that is missing.</returns>
    public bool TryGetTexture(int group, int index, out Texture? result)
    {
        var found = Find(group, index);
        result = AssetsLoader.LoadAsset<Texture>(found?.Texture);
        return found is not null;
    }

    private TexturedDiskData? Find(int group, int item)
    {
        foreach (var disk in texturedDisks)
            if (disk.Group == group && disk.DiskItem == item) return disk;
        return null;
    }
}
