using Orvo.Game.Car.Dashboards.Models;

namespace Orvo.Game.Car.Dashboards;

/// <summary>The clusters of all models, as templates "Dashboards/VessariNotturna".</summary>
public static class Clusters
{
    private static readonly Dictionary<string, Action<SceneObject>> Recipes = [];

    static Clusters()
    {
        Add<BrannockDrover>();
        Add<BrannockLongspur>();
        Add<BrannockRampart>();
        Add<BrannockStampede>();
        Add<ElleryHeron>();
        Add<ElleryKestrel>();
        Add<ElleryWren>();
        Add<HalvrenBrisk>();
        Add<HalvrenGale>();
        Add<HalvrenPim>();
        Add<HalvrenSkerry>();
        Add<LunevStepa>();
        Add<OxhornTundrel>();
        Add<TokariAkumo>();
        Add<TokariHayate>();
        Add<TokariPokko>();
        Add<TokariSarn>();
        Add<VessariCometa>();
        Add<VessariFolga>();
        Add<VessariNotturna>();
        Add<VessariOmbra>();
        Add<VessariSerale>();
    }

    public static IReadOnlyCollection<string> Names => Recipes.Keys;

    public static string PathOf(string name) => "Dashboards/" + name;

    public static void Register()
    {
        foreach (var (name, build) in Recipes) Template.Register(PathOf(name), build);
    }

    /// <summary>The name of a car's own cluster: "VESSARI_NOTTURNA" has the one named VessariNotturna.</summary>
    public static string NameFor(string car) => string.Concat(car.Split('_').Select(static word => word[..1] + word[1..].ToLowerInvariant()));

    private static void Add<T>() where T : Cluster, new() => Recipes.Add(typeof(T).Name, Cluster.Build<T>);
}
