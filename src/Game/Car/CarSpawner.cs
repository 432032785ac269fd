using System.Collections.Concurrent;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>Puts cars together for the garage, the shop and the road: reads their configurations, loads their parts, builds their looks.</summary>
public static class CarSpawner
{
    private const string Configs = "CarConfigs";
    private const string Accessories = "CommonParts/Accesories/";
    private const int Kit = 1;

    /// <summary>The first place for a part of its own, after the accessory and the kit.</summary>
    private const int FirstPart = 2;

    private static readonly ConcurrentDictionary<string, CarConfig> CarConfigsCache = [];

    static CarSpawner() => CommonParts.Register();

    /// <summary>The places of <see cref="FittedParts"/>. A part's object is named after its place; only the accessory, which has the first, is not.</summary>
    public static IReadOnlyList<string> TuningPointsNames { get; } =
    [
        "Base", "_Kit_", "_Front_", "_Rear_", "_Hood_", "_Roof_", "_Side_", "_Spoiler_", "_HL_", "_RL_", "_FWing_", "_RWing_", "_Mirrors_",
    ];

    /// <summary>Bakes the paint of every car.</summary>
    public static CarMaterialsDrawer MaterialsDrawingProvider { get; } = new CarMaterialsDrawer();

    public static WheelsVisualsCreator WheelsVisualsProvider { get; } = new WheelsVisualsCreator();

    /// <summary>The configuration of a car, or null when there is no such car. Names from other players are safe to ask for.</summary>
    public static CarConfig? ReadCarConfig(string name)
    {
        if (CarConfigsCache.TryGetValue(name, out var known)) return known;
        return CarConfig.Parse(Assets.Load<string>($"{Configs}/{name}")) is { } read ? CarConfigsCache.GetOrAdd(name, read) : null;
    }

    /// <summary>Builds a body with everything mounted on it.</summary>
    public static Task<CarVisuals> GetCarVisuals(BodyVisualsProviderArguments arguments, bool useAsync)
    {
        ICarVisualProvider provider = arguments.UseCombine ? new CarVisualProviderFromScriptableObjectsCombined()
            : new CarVisualProviderFromScriptableObjectsSeparated();
        return useAsync ? provider.GetCarVisualsAsync(arguments) : Task.FromResult(provider.GetCarVisualsSync(arguments));
    }

    /// <param name="useLOD">The simpler part that is shown from afar.</param>
    public static string GetTuningPartPath(CarConfig config, int tuningPoint, int part, bool useLOD) =>
        (useLOD ? config.TuningPartsPathsLOD : config.TuningPartsPaths)![tuningPoint][part];

    public static TuningPart? LoadTuningPartDataSync(CarConfig config, int tuningPoint, int part, bool useLOD) =>
        AssetsLoader.LoadAsset<TuningPart>(GetTuningPartPath(config, tuningPoint, part, useLOD));

    public static Task<TuningPart?> LoadTuningPartDataAsync(CarConfig config, int tuningPoint, int part, bool useLOD) =>
        AssetsLoader.LoadAssetAsync<TuningPart>(GetTuningPartPath(config, tuningPoint, part, useLOD));

    /// <summary>Mounts one more part on a body. It wears the body's paint and shares its lamps.</summary>
    public static void SpawnTuningPart(CarConfig config, int tuningPoint, int part, CarVisuals body, string plateText)
    {
        var lamps = body.VisualsObject.Get<Tarvo_LightsController>();
        var parts = new CarParts(body.BodyMaterial, body.WindowsMaterial, plateText) { Lights = lamps?.CarTexturesMat };
        if (!config.IsTuningScriptableObjectsCreated)
        {
            var known = config.tuningPointConfigs[tuningPoint].GetPartConfig(ref part);
            CarVisualProviderFromPrefabs.SpawnTuningPart(config.CarName, known, tuningPoint, part, useLOD: false, parts, body.TuningContainer.Object);
        }
        else if (LoadTuningPartDataSync(config, tuningPoint, part, useLOD: false) is { } data)
        {
            parts.Add(data, body.TuningContainer.Object);
        }
        if (lamps is not null) lamps.CarTexturesMat = parts.Lights;
        body.MovableParts.AddRange(parts.Movable);
        body.Exhausts.AddRange(parts.Exhausts);
        body.ExhaustsControllers.AddRange(parts.ExhaustControllers);
        body.HighQualityRenderers.AddRange(parts.Renderers);
    }

    public static List<TuningPart> LoadAllTuningParts(CarConfig config, FittedParts fitted, bool useLOD) =>
        [.. ChooseParts(fitted).Select(part => LoadTuningPartDataSync(config, part.Point, part.Index, useLOD)).OfType<TuningPart>()];

    // All at once, since waiting for them one by one would take a frame each.
    public static async Task<List<TuningPart>> LoadAllTuningPartsAsync(CarConfig config, FittedParts fitted, bool useLOD) =>
        [.. (await Task.WhenAll(ChooseParts(fitted).Select(part => LoadTuningPartDataAsync(config, part.Point, part.Index, useLOD))))
            .OfType<TuningPart>()];

    /// <summary>Whether these parts leave room for something on the roof.</summary>
    public static bool AllowsAccessory(CarConfig config, FittedParts fitted) => config.RoofOf(fitted).allowAccessory;

    /// <summary>As <see cref="SpawnAccessory"/>, with its pictures loaded in the background: painting them the first time takes a while.</summary>
    public static async Task<SceneObject?> SpawnAccessoryAsync(CarConfig config, int accessoryIndex, SceneObject parent)
    {
        await AssetsLoader.LoadAssetAsync<Material>($"{Accessories}{accessoryIndex}/Material");
        return parent.IsDestroyed ? null : SpawnAccessory(config, accessoryIndex, parent);
    }

    /// <summary>Places a thing on the roof; one that does not exist is replaced by the first.</summary>
    public static SceneObject? SpawnAccessory(CarConfig config, int accessoryIndex, SceneObject parent)
    {
        if (accessoryIndex >= config.accessoriesPoints.Count || !Template.Exists(Accessories + accessoryIndex)) accessoryIndex = 0;
        if (config.accessoriesPoints.Count == 0 || Template.Create(Accessories + accessoryIndex, parent) is not { } accessory) return null;
        accessory.Name = "_Accessory_";
        accessory.Transform.Pose(config.accessoriesPoints[accessoryIndex]);
        return accessory;
    }

    /// <summary>
    /// Makes the parts that a server or another player names valid for a car: the right number of places, and in each a part or kit that the car
    /// has.
    /// </summary>
    public static FittedParts Validate(CarConfig config, IReadOnlyList<int>? wanted) => [.. TuningPointsNames.Select((_, point) =>
        wanted?.ElementAtOrDefault(point) is { } part && part >= 0 && part < config.CountAt(point) ? part : 0)];

    // A kit replaces all separate parts.
    private static IEnumerable<(int Point, int Index)> ChooseParts(FittedParts fitted) =>
        fitted.Kit > 0 ? [(Kit, fitted.Kit)] : fitted.Select(static (part, point) => (point, part)).Skip(FirstPart);
}
