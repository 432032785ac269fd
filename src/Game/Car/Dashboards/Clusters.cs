using Orvo.Game.Car.Dashboards.Models;

namespace Orvo.Game.Car.Dashboards;

/// <summary>The clusters of all models, as templates "Dashboards/VessariNotturna".</summary>
public static class Clusters
{
    // Body kits by their numbers.
    private const int Wide = 1, Track = 2;

    private static readonly Dictionary<string, Action<SceneObject>> Recipes = [];

    /// <summary>Body kits that replace a car's own cluster by another one of the same maker.</summary>
    private static readonly Dictionary<(string Car, int Kit), string> OfKits = new()
    {
        [("BRANNOCK_DROVER", Track)] = nameof(BrannockLongspur),
        [("BRANNOCK_RAMPART", Track)] = nameof(BrannockStampede),
        [("ELLERY_WREN", Wide)] = nameof(ElleryHeron),
        [("ELLERY_WREN", Track)] = nameof(ElleryKestrel),
        [("HALVREN_PIM", Track)] = nameof(HalvrenGale),
        [("HALVREN_SKERRY", Track)] = nameof(HalvrenBrisk),
        [("TOKARI_AKUMO", Track)] = nameof(TokariHayate),
        [("VESSARI_FOLGA", Wide)] = nameof(VessariSerale),
        [("VESSARI_FOLGA", Track)] = nameof(VessariOmbra),
        [("VESSARI_NOTTURNA", Track)] = nameof(VessariCometa),
    };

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

    /// <summary>The body kits of a car that bring another cluster.</summary>
    public static IEnumerable<int> KitsOf(string car) => OfKits.Keys.Where(one => one.Car == car).Select(static one => one.Kit);

    /// <summary>The name of a car's cluster: the one that its body kit brings, else its own, as VessariNotturna for "VESSARI_NOTTURNA".</summary>
    public static string NameFor(string car, int kit = 0) => OfKits.GetValueOrDefault((car, kit)) ?? string.Concat(car.Split('_').Select(static word => word[..1] + word[1..].ToLowerInvariant()));

    private static void Add<T>() where T : Cluster, new() => Recipes.Add(typeof(T).Name, Cluster.Build<T>);
}
