using Orvo.Engine.Physics;
using Orvo.Workshop.Mapmaking.Props;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Matches;

/// <summary>A row of red and white walls across a road.</summary>
internal static class RoadBlock
{
    /// <param name="row">The object that carries the walls: it stands in the middle of the road and looks along it.</param>
    public static void Build(SceneObject row, float width)
    {
        const float High = 1.2f;
        // Solid for 3 m more to both sides than it is seen.
        row.Add<BoxCollider>(wall =>
            (wall.Size, wall.Center, wall.Surface) = (new Vector3(width + 6, High, 0.6f), new Vector3(0, High / 2 - 0.1f, 0), Surface.Named("Barrier")));
        var count = (int)MathF.Ceiling(width / 2);
        for (var i = 0; i < count; i++)
            foreach (var (material, mesh) in PropShop.Find("barrier")[0].Near)
            {
                var part = new SceneObject("Part", row);
                part.Transform.LocalPosition = new Vector3((i - (count - 1) / 2f) * 2.02f, 0, 0);
                part.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (mesh, MapMaterials.Find(material)));
            }
    }
}
