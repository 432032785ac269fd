namespace Orvo.Game.Car.Looks;

/// <summary>A pattern that a rim can carry, by the names of the shop's groups and items.</summary>
public readonly record struct DiskTextureData(string DiskGroupName, string DiskItemName, string Texture);

/// <summary>The patterns of one rim.</summary>
public sealed record DiskTextures(string groupName, string itemName, IReadOnlyList<string> textures);

/// <summary>Which patterns have room on which rim. The table stands in content/CarPainting.</summary>
public sealed record DisksTextureManager(IReadOnlyList<DiskTextures> diskTextures)
{
    private static DisksTextureManager? instance;

    public static DisksTextureManager Instance => instance ??= AssetsLoader.LoadAsset<DisksTextureManager>("CarPainting/DisksTextureManager")!;

    public IEnumerable<DiskTextureData> GetAvailableTexturesOfDisks(string groupName, string itemName) =>
        diskTextures.FirstOrDefault(disk => disk.groupName == groupName && disk.itemName == itemName)?.textures
            .Select(texture => new DiskTextureData(groupName, itemName, texture)) ?? [];
}
