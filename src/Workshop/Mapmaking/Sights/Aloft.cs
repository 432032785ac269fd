using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>Draws moving things high above a map, in full sunlight and without shadows, which would have to be drawn anew in every frame.</summary>
internal static class Aloft
{
    public static void Draw(SceneObject thing, Clay clay)
    {
        foreach (var (material, mesh) in clay.Parts)
        {
            // Tangents hold the light that falls on each corner: here all of the sun's.
            mesh.Tangents = new Vector4[mesh.Positions.Length];
            Array.Fill(mesh.Tangents, Vector4.UnitX);
            thing.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, MapMaterials.Find(material), Shadows.Off));
        }
    }
}
