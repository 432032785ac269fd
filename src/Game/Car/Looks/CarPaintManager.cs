using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

/// <summary>The catalogue of paint types, and the details whose picture the player picks from an atlas.</summary>
public class CarPaintManager
{
    private static CarPaintManager? instance;

    public List<CarPaintConfig> allConfigs = [];
    public TexturePaintedDetail[] _texturePaintedDetails = [];

    public static CarPaintManager Instance =>
        instance ??= AssetsLoader.LoadAsset<CarPaintManager>("CarPainting/CarPaintManager")
            ?? throw new InvalidOperationException("The paint catalogue is missing.");

    /// <summary>Returns the model of the car that the garage shows; the garage sets this. The "carId" of the methods below is a car's instance id.</summary>
    public static Func<string?> CurrentCarId { get; set; } = () => null;

    public int GetConfigsCount() => allConfigs.Count;

    public bool IsConfigIndexValid(int index) => index >= 0 && index < allConfigs.Count;

    public CarPaintConfig? GetConfig(int index) => IsConfigIndexValid(index) ? allConfigs[index] : null;

    public List<int> GetValidPaintTypes(CarPaintConfig.PaintingPlace place) =>
        [.. Enumerable.Range(0, allConfigs.Count).Where(index => IsFor(allConfigs[index], place))];

    /// <summary>What an accessory is called here, whichever list it is sold in.</summary>
    public static string AccessoryName(int number) => $"{TunningType.acsry}_0_{number}";

    public bool IsDetailTexturePainted(TunningType type, string detailName) => _texturePaintedDetails.Any(detail => detail.Is(type, detailName));

    /// <summary>Ask only for details that have an atlas.</summary>
    public string GetAtlasForTexturePainted(TunningType type, string detailName) => _texturePaintedDetails.First(detail => detail.Is(type, detailName)).Atlas;

    /// <summary>Under this key only the player's own computer keeps which picture he has chosen for an accessory.</summary>
    public string GetTextureKeyForDetail(string carId, TunningType type, string detailName) => $"{carId}_{type}_{detailName}_textureIndex";

    public int GetInstalledTexture(string carId, TunningType type, string detailName)
    {
        var key = GetTextureKeyForDetail(carId, type, detailName);
        Log.Info("Get: " + key);
        return Store.Main.GetInt(key);
    }

    public void InstallTexture(string carId, TunningType type, string detailName, int texture)
    {
        var key = GetTextureKeyForDetail(carId, type, detailName);
        Log.Info($"Set texture: {key} - {texture}");
        Store.Main.Set(key, texture);
    }

    private static bool IsFor(CarPaintConfig config, CarPaintConfig.PaintingPlace place) =>
        (config.paintingPlace == place || config.paintingPlace == CarPaintConfig.PaintingPlace.all)
        && (!config.onlyForSpecificCars || CurrentCarId() is { } car && config.specificCarIds.Contains(car));
}

/// <summary>A detail that shows one cell of an atlas.</summary>
public class TexturePaintedDetail(TunningType type, string detailName, string atlas)
{
    /// <summary>Nothing in the game reads this, nor the name after it.</summary>
    public TunningType Type => type;
    public string DetailName => detailName;

    /// <summary>Name of the atlas below "Textures/PaintAtlases/".</summary>
    public string Atlas => atlas;

    public bool Is(TunningType kind, string name) => type == kind && detailName == name;
}
