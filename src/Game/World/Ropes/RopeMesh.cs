/*
 * Wraps a tube of five-cornered rings around the points of a Rope, one ring for each point. OnWake
 * allocates the arrays and fixes the triangles once; Follow then only rewrites positions and
 * normals. Nothing here calls Follow again after waking, so whoever steps the rope has to call it
 * for the tube to move.
 */
namespace Orvo.Game.World.Ropes;

/// <summary>Draws a rope as a tube.</summary>
public sealed class RopeMesh : Component
{
    private const int RadialSubdivision = 5;

    private Mesh tube = null!;

    /// <summary>
    /// Has to be set before the component wakes, because OnWake sizes the mesh by its number of
    /// points.
    /// </summary>
    public Rope Rope { get; set; } = null!;
    /// <summary>
    /// Read once, when OnWake makes the material.
    /// </summary>
    public Color Color { get; set; }

    /// <summary>Leads the tube along the rope as it lies now.</summary>
    public void Follow()
    {
        var points = Rope.Points;
        for (var ring = 0; ring < points.Length; ring++)
        {
            // The direction at a point runs from its previous to its next neighbour, which smooths
            // the bends. At the two ends the point itself stands in for the neighbour it lacks.
            var along = points[Math.Min(ring + 1, points.Length - 1)].Position - points[Math.Max(ring - 1, 0)].Position;
            // Where the rope hangs straight down the cross product is zero and could not be
            // normalised; the tiny push along X gives it a direction.
            var across = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, along) + new Vector3(1e-5f, 0, 0));
            var up = Vector3.Normalize(Vector3.Cross(along, across) + new Vector3(0, 1e-5f, 0));
            for (var corner = 0; corner < RadialSubdivision; corner++)
            {
                var (sin, cos) = MathF.SinCos(corner * MathF.Tau / RadialSubdivision);
                var at = ring * RadialSubdivision + corner;
                tube.Normals[at] = up * cos + across * sin;
                tube.Positions[at] = points[ring].Position + tube.Normals[at] * Rope.Radius;
            }
        }
        tube.Changed();
    }

    protected override void OnWake()
    {
        var corners = Rope.Points.Length * RadialSubdivision;
        tube = new Mesh { Name = "Rope", Positions = new Vector3[corners], Normals = new Vector3[corners], Triangles = [[.. Sides(Rope.Points.Length)]] };
        // Drawn by an object of its own that never moves, as the tube's corners are world positions already.
        var standing = new SceneObject("Rope");
        standing.Add<MeshRenderer>(drawn =>
            (drawn.Mesh, drawn.Material, drawn.Levels) = (tube, new Material("Lit") { Name = "Cable" }.Set("_Color", Color).Set("_Smoothness", 0.4f), [new DetailLevel(140, null)]));
        Follow();
    }

    private static IEnumerable<int> Sides(int rings)
    {
        for (var ring = 0; ring < rings - 1; ring++)
            for (var corner = 0; corner < RadialSubdivision; corner++)
            {
                // The last corner joins up with the first: in ring 0, corner 4 gets next = 0 and
                // the triangles 4, 0, 5 and 4, 5, 9.
                var (a, next) = (ring * RadialSubdivision, (corner + 1) % RadialSubdivision);
                int[] sides = [a + corner, a + next, a + RadialSubdivision + next, a + corner, a + RadialSubdivision + next, a + RadialSubdivision + corner];
                foreach (var side in sides) yield return side;
            }
    }
}
