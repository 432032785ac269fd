using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

/// <summary>What a merged car is drawn with.</summary>
public sealed class CombineResults
{
    /// <summary>The materials of the merged objects, except the windows.</summary>
    public List<Material> Materials { get; } = [];

    /// <summary>The material with the lamps.</summary>
    public Material? TexturesMaterial { get; set; }
}

/// <summary>
/// Makes a car of many small parts quicker to draw: one object for each material. The parts' own objects stay as bones, so that a bonnet still opens.
/// Only for cars that are made of object templates, of which the game has none: <see cref="CarMerger"/> merges the game's own, which are made of data.
/// </summary>
public sealed class CarMeshesCombineProviderV1
{
    // A material's kind is the last word of its name, after "_".
    private const string Textures = "Textures", Windows = "Window Copy";

    /// <summary>Kinds of materials that take the player's colours later: the merged car uses these themselves, and not copies.</summary>
    private static readonly string[] Painted = ["Brenk/CarShaders/CarPaint", "Brenk/CarShaders/CarWindows"];

    /// <summary>Parts that are not merged: they turn by themselves, break off, or do not belong to the body.</summary>
    private static readonly string[] LooseKinds = ["Break", "Rim", "Tire"], LooseNames = ["Plate", "CarCollider", "shadow"];

    /// <summary>Merges the parts below one object into few, which hang below another.</summary>
    public CombineResults CombineCarMeshes(Transform searchParent, Transform resultsParent)
    {
        var results = new CombineResults();
        var parts = searchParent.Children.SelectMany(static child => child.Object.GetInChildren<MeshRenderer>()).Reverse().Where(CanMerge);
        foreach (var group in parts.GroupBy(static part => part.Material!).ToArray())
        {
            var kind = LastWord(group.Key.Name);
            var material = Painted.Contains(kind) ? group.Key : group.Key.Copy();
            Merge([.. group], material, resultsParent);
            if (kind == Textures) results.TexturesMaterial = material;
            if (kind != Windows) results.Materials.Add(material);
        }
        return results;
    }

    private static bool CanMerge(MeshRenderer part)
    {
        var (thing, above) = (part.Object, part.Transform.Parent?.Object.Name ?? "");
        return part is { Mesh: not null, Material: not null } and not SkinnedRenderer && thing.Active
            && above is not ("CarVFX" or "VFX") && !above.Contains("Dashboard") && part.Transform.Parent?.Parent?.Object.Name.Contains("Dashboard") != true
            && !LooseNames.Contains(thing.Name) && !LooseKinds.Contains(thing.Name.Split('_')[0]);
    }

    private static void Merge(MeshRenderer[] parts, Material material, Transform parent)
    {
        var made = new SceneObject("Combined_" + material.Name, parent.Object) { Layer = GameLayers.CarOther };
        var toMade = made.Transform.WorldInverse;
        var places = parts.Select(part => part.Transform.World * toMade).ToArray();
        var mesh = Mesh.Merge([.. parts.Select((part, i) => (part.Mesh!, places[i]))]);
        mesh.Name = made.Name;
        mesh.Bones = [.. parts.SelectMany(static (part, bone) => Enumerable.Repeat(new BoneWeights(bone), part.Mesh!.Positions.Length))];
        mesh.BindPoses = [.. places.Select(static place => Matrix4x4.Invert(place, out var back) ? back : Matrix4x4.Identity)];
        made.Add<SkinnedRenderer>(merged =>
        {
            (merged.Mesh, merged.Material, merged.Bones) = (mesh, material, [.. parts.Select(static part => part.Object)]);
            (merged.Shadows, merged.ReceivesShadows) = (Shadows.Off, false);
        });
        foreach (var part in parts) part.Destroy();
    }

    private static string LastWord(string name) => name[(name.LastIndexOf('_') + 1)..];
}
