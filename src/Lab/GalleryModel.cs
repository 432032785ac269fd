using Orvo.Places;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Lab;

/// <summary>One mesh of several materials, made once and set up often: equal ones are drawn together.</summary>
internal sealed record GalleryModel(Mesh Mesh, Material[] Materials)
{
    private static readonly Material Plain = new Material("Lit") { Name = "Plain" };
    private static readonly Material Bulbs = new Material("Lamp") { Name = "Bulbs" }.Set("_EmissionColor", Color.Hex("#FFD08A")).Set("_ByNight", 0.9f)
        .Set("_Intensity", 0.25f);

    /// <param name="material">Gives the material for the name that a part of the clay has. Where it gives none, lamps shine, and all else is plain.</param>
    public static GalleryModel Of(Action<Clay> shape, Func<string, Material?>? material = null)
    {
        var clay = new Clay();
        shape(clay);
        return Of([.. clay.Parts.Select(part => (material?.Invoke(part.Material) ?? (part.Material == "Lamps" ? Bulbs : Plain), part.Mesh))]);
    }

    public static GalleryModel Of(params (Material Material, Mesh Mesh)[] parts)
    {
        var merged = Mesh.Merge([.. parts.Select(part => (part.Mesh, Matrix4x4.Identity))]);
        var (all, start) = (merged.Triangles[0], 0);
        merged.Triangles = [.. parts.Select(part => all[start..(start += part.Mesh.TriangleCount * 3)])];
        return new GalleryModel(merged, [.. parts.Select(part => part.Material)]);
    }

    public MeshRenderer Put(SceneObject parent, string name, Vector3 place, float turn = 0, Shadows shadows = Shadows.On)
    {
        var renderer = Stagecraft.Put(parent, name, Mesh, Materials[0], place, shadows);
        renderer.Materials = Materials;
        renderer.Transform.LocalAngles = new Vector3(0, turn, 0);
        return renderer;
    }
}
