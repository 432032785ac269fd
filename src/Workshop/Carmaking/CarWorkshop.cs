using System.Collections.Concurrent;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// Where cars come from. A car is made once out of its design and then kept on disk, until the design or the workshop changes.
/// </summary>
public static class CarWorkshop
{
    private const string Designs = "cars/designs/";
    private const string PlaceholderEnd = "_Placeholder";

    private static readonly ConcurrentDictionary<string, Lazy<ModelFile>> Models = [];

    public static IReadOnlyList<CarEntry> Cars => CarList.All;

    public static void Register()
    {
        Assets.AddFolder<TuningPart>("Tuning", rest => Part("Tuning/" + rest));
        Assets.AddFolder("CarConfigs", ConfigText, () => Cars.Select(car => car.Id), mayLack: true);
        Assets.AddFolder("Placeholders", name => name.EndsWith(PlaceholderEnd) ? Part($"Tuning/{name[..^PlaceholderEnd.Length]}/Placeholder/0") : null);
        WheelAssets.Register();
        EngineAssets.Register();
        DashboardAssets.Register();
        PaintAssets.Register();
        NeonAssets.Register();
        EffectAssets.Register();
        AccessoryAssets.Register();
        NumberPlate.Register();
        CarPortraits.Register();
        PartPortraits.Register();
    }

    public static CarDesign Design(string id) => CarDesign.Read(id, DesignText(id));

    /// <summary>The configuration of a car, or null when there is no such car.</summary>
    public static CarConfig? Config(string id)
    {
        if (CarConfig.Parse(FindOrMake(id)?.Config) is not { } config) return null;
        // Weight and its place are not stored with the finished car, so that a change of them doesn't build its body again.
        var handling = CarHandling.Of(id);
        var (front, rear) = ((Vector3)config.wheels[0]!.position, (Vector3)config.wheels[2]!.position);
        config.centerOfMass = new TRS(handling.CenterOfMass(front.Z, rear.Z), Quaternion.Identity);
        (config.customMass, config.downForce) = (handling.Mass, handling.DownForce);
        Seating.Fit(config, Design(id));
        return config;
    }

    /// <summary>Makes a car if it is missing on disk. Works before anything is registered.</summary>
    public static void Make(string id) => FindOrMake(id);

    /// <summary>
    /// Makes everything that is needed to put a car together, so that no frame has to wait for it later. May take long: call it on another thread.
    /// </summary>
    public static void Prepare(string id)
    {
        if (CarSpawner.ReadCarConfig(id) is null) return;
        WheelAssets.Prepare(id);
        _ = (DashboardAssets.Meshes(Cars.First(car => car.Id == id)), EffectAssets.CatShape.Value, CarPaintManager.Instance);
    }

    /// <summary>The same for a car that looks like this.</summary>
    public static void Prepare(CarLook look) => Parallel.Invoke(
    [
        () => Prepare(look.Model),
        () => WheelAssets.Prepare(look),
        .. look.Pictures.Select(static picture => (Action)(() => AssetsLoader.LoadAsset<Texture>(picture))),
    ]);

    /// <summary>A part by its path: "Tuning/HALVREN_PIM/_Hood_/1".</summary>
    public static TuningPart? Part(string path)
    {
        var words = path.Split('/');
        return words.Length == 4 && FindOrMake(words[1].Replace("_LOD", "")) is { } model ? model.Part(path) : null;
    }

    /// <summary>Makes the cars that are missing on disk, several at a time.</summary>
    /// <param name="atOnce">0 uses half of the processors.</param>
    public static void MakeAll(int atOnce = 0)
    {
        Parallel.ForEach(Cars, new ParallelOptions { MaxDegreeOfParallelism = atOnce > 0 ? atOnce : Math.Max(1, Environment.ProcessorCount / 2) }, car =>
        {
            if (!ModelFile.IsWhole(PathOf(car))) FindOrMake(car.Id);
        });
    }

    /// <summary>Forgets the cars in memory; those on disk stay.</summary>
    internal static void Forget() => Models.Clear();

    private static string? ConfigText(string id) => Config(id)?.ToJson();

    internal static string DesignText(string id) => File.ReadAllText(Path.Combine(ContentFolder.Path, Designs + id + ".json"));

    private static ModelFile? FindOrMake(string id) =>
        Cars.FirstOrDefault(car => car.Id == id) is { } entry ? Models.GetOrAdd(id, _ => new Lazy<ModelFile>(() => Get(entry))).Value : null;

    private static ModelFile Get(CarEntry entry)
    {
        var file = PathOf(entry);
        var model = ModelFile.Open(file) ?? ModelFile.Save(CarAssembler.Make(entry, Design(entry.Id)), file);
        MadeThings.Use(file);
        return model;
    }

    private static string PathOf(CarEntry entry) => MadeThings.PathOf("cars", entry.Id, entry + DesignText(entry.Id), ".car");
}
