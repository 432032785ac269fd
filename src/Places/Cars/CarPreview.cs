using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking;

namespace Orvo.Places.Cars;

/// <summary>What a car wears: the parts of its slots, its paint and its wheels.</summary>
public sealed record CarDress
{
    /// <summary>One number for each slot; number 1 of them is a body kit, which replaces all others.</summary>
    public int[] Parts { get; init; } = new int[13];
    public Color? Paint { get; init; }
    public int PaintType { get; init; }

    /// <summary>The rims' colour; null for the factory's.</summary>
    public Color? Rims { get; init; }

    /// <summary>A rim's template; null for the car's own.</summary>
    public string? Rim { get; init; }
    public float Tint { get; init; } = 0.4f;
    public string Plate { get; init; } = "ORVO 01";
    public bool Low { get; init; }

    /// <summary>A body texture or vinyl over the paint, by its path.</summary>
    public string? Picture { get; init; }

    /// <summary>Opens the bonnet and raises hidden lamps, 0 to 1.</summary>
    public float Open { get; init; }
}

/// <summary>Puts a car into a scene to look at: no engine, no driver, just the car.</summary>
public static class CarPreview
{
    public static SceneObject Build(string id, CarDress? dress = null, SceneObject? parent = null)
    {
        dress ??= new CarDress();
        var config = CarWorkshop.Config(id) ?? throw new ArgumentException($"There is no car \"{id}\".", nameof(id));
        var car = new SceneObject(id, parent);
        var color = dress.Paint ?? config.DefaultBodyColor;
        var paint = Assets.Load<Texture>(dress.Picture) is { } picture
            ? PaintAssets.Paint(Color.White, dress.PaintType).Set("_MainTex", Over(color, picture))
            : PaintAssets.Paint(color, dress.PaintType);
        var glass = new Material("Brenk/CarShaders/CarWindows").Set("_Color", new Color(0.03f, 0.035f, 0.04f, dress.Tint));
        Put(dress.Low ? config.BasePartsPathLOD : config.BasePartsPath);
        var paths = dress.Low ? config.TuningPartsPathsLOD! : config.TuningPartsPaths!;
        if (dress.Parts[1] > 0) Put(paths[1][dress.Parts[1]]);
        else
            for (var slot = 2; slot < dress.Parts.Length; slot++) Put(paths[slot][dress.Parts[slot]]);
        if (!dress.Low) Template.Create(config.InternalDashboardPath!, car);
        foreach (var front in new[] { true, false })
            for (var side = 0; side < 2; side++) Wheel(car, config, front ? side : 2 + side, dress);
        return car;

        void Put(string? path)
        {
            if (AssetsLoader.LoadAsset<TuningPart>(path) is { } part) Part(car, part, paint, glass, dress);
        }
    }

    // The painter of the game does this on the graphics card.
    private static Texture Over(Color color, Texture picture)
    {
        var pixels = (byte[])picture.Pixels!.Clone();
        ReadOnlySpan<float> paint = [color.R * 255, color.G * 255, color.B * 255];
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var share = pixels[i + 3] / 255f;
            for (var part = 0; part < 3; part++) pixels[i + part] = (byte)(pixels[i + part] * share + paint[part] * (1 - share));
            pixels[i + 3] = 255;
        }
        return new Texture(picture.Width, picture.Height, pixels) { Name = picture.Name, Repeats = false };
    }

    private static void Part(SceneObject parent, TuningPart part, Material paint, Material glass, CarDress dress)
    {
        var thing = new SceneObject(part.TuningPointName, parent);
        thing.Transform.LocalPosition = part.TRS.position;
        thing.Transform.LocalRotation = part.TRSDelta is { } delta ? Quaternion.Slerp(delta.start.rotation, delta.end.rotation, dress.Open) : part.TRS.rotation;
        foreach (var mesh in part.PaintableMeshes) Draw(thing, mesh, paint);
        foreach (var mesh in part.WindowsMeshes) Draw(thing, mesh, glass);
        for (var i = 0; i < part.OtherMeshes.Length; i++) Draw(thing, part.OtherMeshes[i], part.OtherMeshesMaterials[part.OtherMeshesMaterialIndices[i]]);
        foreach (var plate in part.Plates) Plate(parent, plate, dress.Plate);
        foreach (var child in part.ChildParts) Part(parent, child, paint, glass, dress);
    }

    private static MeshRenderer Draw(SceneObject parent, Mesh mesh, Material material)
    {
        var renderer = new SceneObject(mesh.Name, parent).Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, material);
        return renderer;
    }

    private static void Plate(SceneObject car, TRS pose, string text)
    {
        var plate = Draw(car, NumberPlate.Mesh, NumberPlate.Material(text));
        plate.Transform.LocalPosition = pose.position;
        plate.Transform.LocalRotation = pose.rotation;
    }

    private static void Wheel(SceneObject car, CarConfig config, int index, CarDress dress)
    {
        var pose = config.wheels[index]!;
        var design = CarWorkshop.Design(config.CarName);
        var wheel = new SceneObject("Wheel", car);
        wheel.Transform.LocalPosition = pose.position;
        wheel.Transform.LocalScale = pose.scale;
        // Wheels are made for the left side.
        if (index % 2 == 0) wheel.Transform.LocalRotation = Maths.AxisAngle(Vector3.UnitY, 180);
        var kind = design.Trim.Rugged ? TyreKind.Offroad : TyreKind.Common;
        var rim = Template.Create(dress.Rim ?? $"rims/Factory/Rim_{config.CarName}", wheel)!;
        rim.FirstInChildren<BrakeCaliper>()!.IsLeft = index % 2 == 1;
        var scale = new[] { 1, 0.93f, 0.8f, 0.61f }[design.Tyre];
        rim.Transform.LocalScale = new Vector3(1, scale, scale);
        var paint = new Material("Brenk/CarShaders/CarPaint").Set("_Color", dress.Rims ?? Color.Hex(design.Rim.Color)).Set("_Metallic", 0.8f).Set("_Smoothness", 0.8f).Set("_Flakes", 0);
        foreach (var renderer in rim.Get<RimSettings>()!.Renderers) renderer.Material = paint;
        var tyre = Template.Create($"tires/{kind}/Tire_{design.Tyre:00}", wheel)!;
        foreach (var renderer in tyre.Get<TireSettings>()!.Renderers) renderer.Material = WheelAssets.TyreMaterial;
        if (!dress.Low) return;
        foreach (var renderer in wheel.GetInChildren<MeshRenderer>(hidden: true))
            if (renderer.Levels.Length > 0) (renderer.Mesh, renderer.Levels) = (renderer.Levels[0].Mesh, []);
    }
}
