using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;

namespace Orvo.Game.Car.Looks;

/// <summary>Makes objects of a car's parts, and lists those that are moved or switched later.</summary>
internal sealed class CarParts(Material body, Material windows, string plateText, CarMerger? merger = null)
{
    private const string LampsShader = "Brenk/CarTexturesShader";

    public List<MovablePart> Movable { get; } = [];
    public List<Tarvo_Exhaust> Exhausts { get; } = [];
    public List<ExhaustController> ExhaustControllers { get; } = [];
    public List<MeshRenderer> Renderers { get; } = [];

    /// <summary>The material with the lamps: a copy of its own for each car, as each switches its own.</summary>
    public Material? Lights { get; set; }

    public SceneObject Add(TuningPart part, SceneObject parent)
    {
        var thing = new SceneObject(part.TuningPointName, parent) { Layer = GameLayers.CarOther };
        thing.Transform.Pose(part.TRS);
        if (part is { UseTRSDelta: true, TRSDelta: { } delta })
            Movable.Add(thing.Add<MovablePart>(moving => moving.SetTRS(delta)));
        foreach (var mesh in part.PaintableMeshes) Draw(thing, mesh, body);
        foreach (var mesh in part.WindowsMeshes) Draw(thing, mesh, windows);
        for (var i = 0; i < part.OtherMeshes.Length; i++) Draw(thing, part.OtherMeshes[i], Own(part.MaterialOf(i)));
        AddRiders(part, thing);
        foreach (var child in part.ChildParts) Add(child, thing);
        return thing;
    }

    /// <summary>Takes over a part that came as an object: paints it, gives it the car's own lamps, and mounts what rides on it.</summary>
    public void Take(SceneObject thing, TuningPart riders)
    {
        foreach (var piece in thing.GetInChildren<PaintablePart>(hidden: true)) piece.ApplyMaterials(body, windows);
        foreach (var renderer in thing.GetInChildren<MeshRenderer>(hidden: true))
        {
            renderer.Materials = [.. renderer.Materials.Select(Own)];
            Renderers.Add(renderer);
        }
        AddRiders(riders, thing);
        Movable.AddRange(thing.GetInChildren<MovablePart>(hidden: true));
        SetLayer(thing);

        static void SetLayer(SceneObject thing)
        {
            thing.Layer = GameLayers.CarOther;
            foreach (var child in thing.Transform.Children) SetLayer(child.Object);
        }
    }

    /// <summary>Mounts what rides on a part: pipes, lamps, plates, mirrors, and what the part carries of its own.</summary>
    public void AddRiders(TuningPart part, SceneObject thing)
    {
        AddExhausts(part, thing);
        foreach (var lamp in part.LightConfigs) AddLamp(thing, lamp);
        for (var i = 0; i < part.Plates.Length; i++) AddPlate(part, thing, i);
        foreach (var mirror in part.Mirrors) new SceneObject("Mirror", thing) { Active = false }.Add<MirrorGlass>().Place(mirror);
        if (part.UsePayloadPrefab) Template.Create(part.PayloadPrefabPath, thing)?.Transform.Pose(part.PayloadPrefabTRS);
    }

    /// <summary>The material that this car uses in place of a shared one: a copy of its own, if lamps are on it.</summary>
    public Material Own(Material material)
    {
        if (material.Shader != LampsShader) return material;
        return Lights ??= material.Copy();
    }

    private void Draw(SceneObject parent, Mesh mesh, Material material)
    {
        if (merger is not null)
        {
            merger.Add(mesh, material, parent);
            return;
        }
        var thing = new SceneObject(mesh.Name, parent) { Layer = GameLayers.CarOther };
        Renderers.Add(thing.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (mesh, material)));
    }

    private void AddExhausts(TuningPart part, SceneObject thing)
    {
        if (part.Exhausts.Length == 0 || part.ExhaustControllers.Length == 0) return;
        var controller = Template.Create("CommonParts/ExhaustController", thing)!;
        controller.Transform.Pose(part.ExhaustControllers[0]);
        ExhaustControllers.Add(controller.Get<ExhaustController>()!);
        for (var i = 0; i < part.Exhausts.Length; i++)
        {
            var exhaust = Template.Create("CommonParts/Exhaust", thing)!;
            exhaust.Name = $"Exhaust {i}";
            exhaust.Transform.Pose(part.Exhausts[i]);
            exhaust.Transform.SetParent(controller.Transform);
            Exhausts.Add(exhaust.Get<Tarvo_Exhaust>()!);
        }
    }

    private static void AddLamp(SceneObject thing, LightConfig config)
    {
        var lamp = Template.Create("CommonParts/CarLightBase", thing)!;
        lamp.Transform.Pose(config.TRS);
        var light = lamp.Get<Tarvo_Light>()!;
        (light.Type, light.VisibilityAngle) = (config.lightType, config.angle);
        CommonParts.Colour(light);
    }

    private void AddPlate(TuningPart part, SceneObject thing, int number)
    {
        if (Template.Create("CommonParts/Plate", thing) is not { } plate) return;
        plate.Name = $"Plate {number}";
        plate.Transform.Pose(part.Plates[number]);
        plate.Get<PlateText>()!.Text = plateText;
        if (part.plateParentTag == "" || Movable.Find(moving => moving.PayloadTag == part.plateParentTag) is not { } lid) return;
        plate.Transform.SetParent(lid.Transform);
    }
}
