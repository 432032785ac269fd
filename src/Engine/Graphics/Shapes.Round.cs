/*
 * Builds round bodies by turning an outline around the y axis. Sphere and Cylinder only describe
 * the outline, and Turn asks for it ring by ring, sets each ring's corners in a circle and joins
 * neighbouring rings with triangles. Normals come with the outline, so a hard edge takes two rings
 * in one place with different normals.
 */
namespace Orvo.Engine.Graphics;

public static partial class Shapes
{
    public static Mesh Sphere(float radius, int sides = 24)
    {
        // Bands between rings: 24 sides give 12 bands and so 13 rings. A single band would join
        // pole to pole and have no width.
        var rings = Math.Max(2, sides / 2);
        return Turn("Sphere", sides, rings + 1, ring =>
        {
            var angle = MathF.PI * ring / rings;
            var (sin, cos) = MathF.SinCos(angle);
            return (new Vector2(sin, cos) * radius, new Vector2(sin, cos));
        });
    }

    /// <summary>An upright cylinder around the origin; a cone when one end has no width.</summary>
    public static Mesh Cylinder(float bottomRadius, float topRadius, float height, int sides = 20)
    {
        // At a right angle to the side: radii 1 and 0 with height 1 give about (0.71, 0.71).
        var slope = Vector2.Normalize(new Vector2(height, bottomRadius - topRadius));
        var h = height / 2;
        (Vector2, Vector2)[] outline =
        [
            (new(0, h), new(0, 1)), (new(topRadius, h), new(0, 1)), (new(topRadius, h), slope),
            (new(bottomRadius, -h), slope), (new(bottomRadius, -h), new(0, -1)), (new(0, -h), new(0, -1)),
        ];
        return Turn("Cylinder", sides, outline.Length, ring => outline[ring]);
    }

    /// <summary>Turns an outline, given from top to bottom as distance and height with its normal, around the upright axis.</summary>
    public static Mesh Turn(string name, int sides, int rings, Func<int, (Vector2 Point, Vector2 Normal)> outline)
    {
        // The extra corner closes the ring where it began, but with u at 1 instead of 0.
        var positions = new Vector3[(sides + 1) * rings];
        var normals = new Vector3[positions.Length];
        var uv = new Vector2[positions.Length];
        for (var ring = 0; ring < rings; ring++)
        {
            var (point, normal) = outline(ring);
            for (var side = 0; side <= sides; side++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
                var at = ring * (sides + 1) + side;
                positions[at] = new Vector3(cos * point.X, point.Y, sin * point.X);
                normals[at] = new Vector3(cos * normal.X, normal.Y, sin * normal.X);
                // Needs at least two rings; one alone would divide 0 by 0.
                uv[at] = new Vector2((float)side / sides, ring / (rings - 1f));
            }
        }
        var triangles = new List<int>();
        for (var ring = 0; ring < rings - 1; ring++)
            for (var side = 0; side < sides; side++)
            {
                var a = ring * (sides + 1) + side;
                var b = a + sides + 1;
                // Where a ring is a point on the axis, its corners coincide and that half of the
                // patch is left out.
                if (positions[a] != positions[a + 1]) triangles.AddRange([a, a + 1, b + 1]);
                if (positions[b] != positions[b + 1]) triangles.AddRange([a, b + 1, b]);
            }
        return new Mesh { Name = name, Positions = positions, Normals = normals, Uv = uv, Triangles = [[.. triangles]] };
    }
}
