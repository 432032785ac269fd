using System.Collections.Concurrent;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>Rims and tyres as templates, with their materials. Each is shaped when it is first needed.</summary>
public static class WheelAssets
{
    /// <summary>From how many metres on a wheel is drawn in its simpler shape, without grooves and bolts.</summary>
    private const float FarFrom = 12;

    /// <summary>The meshes of everything that was shaped until now, by a name of its own.</summary>
    private static readonly ConcurrentDictionary<string, Lazy<(Finish Finish, Mesh Mesh)[]>> Made = [];
    private static readonly ConcurrentDictionary<string, RimDesign> FactoryRims = [];

    /// <summary>The rims for sale by the paths of their templates, each with the name under which its meshes are kept.</summary>
    private static readonly ConcurrentDictionary<string, (RimDesign Design, string Key)> Sold = [];

    /// <summary>The rims of each group, in the order of their numbers. These begin at 0, but for the common ones at 1: there, 0 is the car's own rim.</summary>
    public static IReadOnlyDictionary<string, RimDesign[]> Rims { get; } = DataFile.Read<Dictionary<string, RimDesign[]>>("cars/rims.json");

    public static Material TyreMaterial { get; } = Rubber("Tire_Common", WheelPictures.Tyre(null));

    public static Material BigfootMaterial { get; } = Rubber("Tire_Bigfoot", WheelPictures.Tyre("BIGFOOT  MUDLORD"));

    internal static void Register()
    {
        foreach (var (group, rims) in Rims)
            for (var i = 0; i < rims.Length; i++)
            {
                var path = $"rims/{group}/Rim_{(group == "Common" ? i + 1 : i):00}";
                Sold[path] = (rims[i], $"rim {group}{i}");
                Template.Register(path, Rim(rims[i], $"rim {group}{i}"));
            }
        // A car's design is read only when its own rims are made.
        foreach (var car in CarWorkshop.Cars)
            Template.Register($"rims/Factory/Rim_{car.Id}", wheel => Rim(FactoryRim(car.Id), car.Id)(wheel));
        foreach (var kind in Enum.GetValues<TyreKind>())
            for (var step = 0; step < 4; step++) Template.Register($"tires/{kind}/Tire_{step:00}", Tyre(kind, step));
        Assets.Add("tires/Common/Tire_Common", () => TyreMaterial);
        Assets.Add("tires/Bigfoot/Tire_Bigfoot", () => BigfootMaterial);
        Assets.AddFolder("tires/labels", WheelPictures.Label);
        Assets.AddFolder("rims/pictures", WheelPictures.Rim);
    }

    // Rubber is set up like dark metal, which reflects little. As an ordinary matt surface it would look like sand in a low sun.
    private static Material Rubber(string name, Texture picture) =>
        new Material("Lit") { Name = name }.Set("_MainTex", picture).Set("_Smoothness", 0.04f).Set("_Metallic", 0.7f);

    /// <summary>Shapes the rims that a car leaves the factory with.</summary>
    internal static void Prepare(string car) => Shape(FactoryRim(car), car);

    /// <summary>Shapes the rims that a car wears, if they were bought.</summary>
    internal static void Prepare(CarLook look)
    {
        foreach (var axle in new[] { look.Front, look.Rear })
            if (Sold.TryGetValue(WheelsVisualsCreator.RimPath(look.Config, axle.Rim), out var rim)) Shape(rim.Design, rim.Key);
    }

    private static RimDesign FactoryRim(string car) => FactoryRims.GetOrAdd(car, static car => CarWorkshop.Design(car).Rim);

    private static ((Finish Finish, Mesh Mesh)[] Near, (Finish Finish, Mesh Mesh)[] Far) Shape(RimDesign design, string key) =>
        (Make(key, () => Wheelwright.Rim(design)), Make(key + " far", () => Wheelwright.Rim(design, far: true)));

    private static Action<SceneObject> Rim(RimDesign design, string key) => wheel =>
    {
        var settings = wheel.Add<RimSettings>();
        var (near, far) = Shape(design, key);
        settings.Renderers = [.. Put(wheel, near, far)];
        var caliper = new SceneObject("Caliper", wheel);
        caliper.Add<BrakeCaliper>(static caliper => caliper.Angle = Wheelwright.CaliperAngle);
        var (_, mesh) = Make($"caliper {design.Caliper}", () => Wheelwright.Caliper(design.Caliper))[0];
        // From twice the distance on, the caliper is not drawn at all.
        caliper.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material, renderer.Shadows, renderer.Levels) = (mesh, CarMaterials.Details, Shadows.Off,
            [new DetailLevel(2 * FarFrom, null)]));
        if (!design.Spinner) return;
        var spinner = new SceneObject("Speener", wheel);
        (settings._speener, settings._shiftedCenterOfGravity) = (spinner.Transform, design.Weighted);
        settings.Renderers = [.. settings.Renderers, .. Put(spinner, Make(key + "spinner", () => Wheelwright.Spinner(design)))];
    };

    private static Action<SceneObject> Tyre(TyreKind kind, int step) => wheel =>
        wheel.Add<TireSettings>().Renderers = [.. Put(wheel, Make($"tyre {kind}{step}", () => Wheelwright.Tyre(kind, step)),
            Make($"tyre {kind}{step} far", () => Wheelwright.Tyre(kind, step, far: true)))];

    // Equal wheels share their meshes, so that they are drawn in one go.
    private static (Finish Finish, Mesh Mesh)[] Make(string key, Func<Solid> make) => Made.GetOrAdd(key, _ => new(() => [.. make().Meshes])).Value;

    // Returns the renderers that take the player's paint, or the tyre's material.
    private static IEnumerable<MeshRenderer> Put(SceneObject parent, (Finish Finish, Mesh Mesh)[] meshes, (Finish Finish, Mesh Mesh)[]? far = null)
    {
        foreach (var (finish, mesh) in meshes)
        {
            var renderer = new SceneObject(finish.ToString(), parent).Add<MeshRenderer>();
            renderer.Mesh = mesh;
            if (far is not null) renderer.Levels = [new DetailLevel(FarFrom, far.FirstOrDefault(simple => simple.Finish == finish).Mesh)];
            renderer.Material = CarMaterials.Details;
            if (finish == Finish.Paint) yield return renderer;
        }
    }
}
