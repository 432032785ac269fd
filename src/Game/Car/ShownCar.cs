using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>What a car wears: the parts of its places, its paint and its wheels.</summary>
public sealed record CarDress
{
    /// <summary>One number for each place; number 1 of them is a body kit, which replaces all others.</summary>
    public int[] Parts { get; init; } = new int[13];

    /// <summary>None for the one it left the works with.</summary>
    public Color? Paint { get; init; }
    public int PaintType { get; init; }
    public Color Rims { get; init; } = new(0.62f, 0.64f, 0.67f);
    public int RimsType { get; init; } = 2;
    public Rim Rim { get; init; }

    /// <summary>0 is nearly clear, 3 nearly black.</summary>
    public int Tint { get; init; } = 1;
    public string Plate { get; init; } = "ORVO 01";

    /// <summary>Simple shapes, for cars that one sees from afar.</summary>
    public bool Low { get; init; }

    /// <summary>A body texture over the paint, by its path.</summary>
    public string? Picture { get; init; }
}

/// <summary>A car as one sees it: body, wheels and its own paint. It does not drive; <see cref="DrivenCar"/> does.</summary>
public sealed class ShownCar : Component
{
    private readonly CarMaterialSet materials = new();
    private CarDress dress = new();

    public CarConfig Config { get; private set; } = null!;
    public CarVisuals Body { get; private set; } = null!;
    public WheelVisuals Wheels { get; private set; } = null!;

    /// <summary>The wheels in the car's order: front right, front left, rear right, rear left.</summary>
    public IReadOnlyList<Transform> WheelObjects => Wheels.VisualsObject.Transform.Children;

    /// <summary>The material with the lamps, this car's alone.</summary>
    public Material Lamps => Body.VisualsObject.Get<Tarvo_LightsController>()!.CarTexturesMat!;

    /// <summary>Builds a car at once. Ask for its configuration beside the game first: a new car takes a while to be made.</summary>
    public static ShownCar Build(string id, CarDress? dress = null, SceneObject? parent = null)
    {
        var config = CarSpawner.ReadCarConfig(id) ?? throw new ArgumentException($"There is no car \"{id}\".", nameof(id));
        var car = new SceneObject(id, parent).Add<ShownCar>();
        car.Config = config;
        car.Make(dress ?? new CarDress());
        return car;
    }

    /// <summary>Bakes another colour into the same car.</summary>
    public void Repaint(Color color) => Paint(dress with { Paint = color });

    /// <summary>Opens the bonnet and raises hidden lamps, 0 to 1.</summary>
    public void Open(float share)
    {
        foreach (var part in Body.MovableParts) part.Place(share);
    }

    protected override void OnDestroyed() => materials.Dispose();

    private void Make(CarDress wanted)
    {
        Paint(wanted);
        var selection = CarSpawner.Validate(Config, wanted.Parts);
        Body = CarSpawner.GetCarVisuals(new BodyVisualsProviderArguments(
            Config, materials.Body, materials.Windows, selection, wanted.Low, false, wanted.Plate, default, 0, default, 0, -1, false), useAsync: false).GetAwaiter().GetResult();
        Body.VisualsObject.Transform.SetParent(Transform, keepWorld: false);

        var (group, number) = wanted.Rim;
        float width = Config.wheelsWidthLimits.Percentage, height = Config.wheelsHeightLimits.Percentage;
        Wheels = CarSpawner.WheelsVisualsProvider.CreateWheelsVisualsSync(new WheelsVisualsProviderArguments(
            Config, materials.FrontRims, materials.RearRims, Config.stockRimsRadius, Config.stockRimsRadius, number, group, group, number,
            Config.stockTires, Config.stockTires, 0, 0, height, height, width, width));
        Wheels.VisualsObject.Transform.SetParent(Transform, keepWorld: false);
        for (var i = 0; i < WheelObjects.Count; i++) WheelObjects[i].LocalPosition = Config.wheels[i]!.position;
        if (wanted.Low) Simplify(Wheels.VisualsObject);
    }

    private void Paint(CarDress wanted)
    {
        dress = wanted;
        CarSpawner.MaterialsDrawingProvider.PaintCarMaterials(materials, new CarPaint
        {
            Body = wanted.Paint ?? Config.DefaultBodyColor,
            BodyType = wanted.PaintType,
            Texture = wanted.Picture,
            FrontRims = wanted.Rims,
            FrontRimsType = wanted.RimsType,
            RearRims = wanted.Rims,
            RearRimsType = wanted.RimsType,
            Rims = new Rims(wanted.Rim, wanted.Rim),
            Windows = new Color(0.03f, 0.035f, 0.04f),
            WindowsTint = wanted.Tint,
        });
    }

    private static void Simplify(SceneObject wheels)
    {
        foreach (var renderer in wheels.GetInChildren<MeshRenderer>(hidden: true))
            if (renderer.Levels.Length > 0) (renderer.Mesh, renderer.Levels) = (renderer.Levels[0].Mesh, []);
    }
}
