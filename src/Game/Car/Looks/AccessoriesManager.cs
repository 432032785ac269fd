namespace Orvo.Game.Car.Looks;

/// <summary>What the things on a car's roof allow; they stand in content/cars/accessories.json.</summary>
public sealed class AccessoriesManager(IReadOnlyDictionary<int, AccessoriesManager.AccessoryData> accessories)
{
    /// <param name="OpenHoodAllowed">The bonnet has room to open.</param>
    public sealed record AccessoryData(bool OpenHoodAllowed = true);

    public static AccessoriesManager Instance => field ??= new(DataFile.Read<Dictionary<int, AccessoryData>>("cars/accessories.json"));

    public bool IsOpenHoodAllowed(int accessoryId) => !accessories.TryGetValue(accessoryId, out var accessory) || accessory.OpenHoodAllowed;
}
